/*
 * Turns lines of kind, thing and price into a nested map, which Of and Count search without adding
 * entries.
 */
#include "app/session/Prices.h"

#include "engine/core/Csv.h"
#include "engine/core/Text.h"
#include "engine/storage/Resources.h"

namespace App {

Prices Prices::Read() {
    // Without the resource the list is empty, and everything costs 0.
    return Prices(Resources::Current().ReadText("prices").value_or(""));
}

Prices::Prices(std::string_view csv) {
    for (const auto& row : ReadCsv(csv)) {
        if (row.size() != 3) continue;  // a remark
        const auto price = ToNumber<int>(row[2]);
        // A price that is no number or is negative leaves no entry; of two lines for the same
        // thing the later one holds.
        if (price && *price >= 0) kinds[row[0]][row[1]] = *price;
    }
}

int Prices::Of(std::string_view kind, std::string_view thing) const {
    const auto things = kinds.find(kind);
    if (things == kinds.end()) return 0;
    const auto found = things->second.find(thing);
    return found != things->second.end() ? found->second : 0;
}

int Prices::Count(std::string_view kind) const {
    const auto things = kinds.find(kind);
    return things != kinds.end() ? static_cast<int>(things->second.size()) : 0;
}

}  // namespace App
