/*
 * Splits the text in one pass, letter by letter, where isQuoted decides whether commas and line
 * ends separate or belong to the cell.
 */
#include "engine/core/Csv.h"

#include <utility>

namespace Engine {

std::vector<std::vector<std::string>> ReadCsv(std::string_view text) {
    if (text.starts_with("\xEF\xBB\xBF")) text.remove_prefix(3);  // spreadsheets like to mark UTF-8
    std::vector<std::vector<std::string>> rows;
    std::vector<std::string> row(1);
    bool isQuoted = false;
    const auto endRow = [&] {
        // A single empty cell is an empty line and is dropped; a line with just a comma has two
        // cells and stays.
        if (row.size() > 1 || !row.front().empty()) rows.push_back(std::move(row));
        row.assign(1, {});
    };
    for (std::size_t i = 0; i < text.size(); ++i) {
        const char letter = text[i];
        if (letter == '"') {
            if (isQuoted && text.substr(i + 1).starts_with('"')) {
                row.back() += text[++i];
            } else {
                isQuoted = !isQuoted;
            }
        } else if (isQuoted) {
            row.back() += letter;
        } else if (letter == ',') {
            row.emplace_back();
        } else if (letter == '\n') {
            endRow();
        } else if (letter != '\r') {
            row.back() += letter;
        }
    }
    // The last line may lack a line end.
    endRow();
    return rows;
}

}  // namespace Engine
