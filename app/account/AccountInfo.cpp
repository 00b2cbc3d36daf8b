/*
 * Keeps a copy of the account in the settings and puts its list of brushes in order.
 * KeepAccountBackup writes the record as JSON with an emptied token, and ReadAccountBackup parses
 * it and passes it through TidyNamedMolarixes, so that its callers get colours of eight hex
 * digits. Serial numbers are filtered apart from that, by BrushesAmong.
 */
#include "app/account/AccountInfo.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>

#include "app/shell/CorporateColors.h"
#include "app/shell/Services.h"
#include "engine/core/Text.h"
#include "engine/storage/Settings.h"

namespace App {

namespace {

constexpr std::string_view AccountBackupKey = "AccountInfoBackup";

std::string ColourText(Color color) {
    // Adding 0.5 before the cast rounds to the nearest number: a part of 0.5 gives 128, which is
    // written as 80.
    const auto byte = [](float part) { return static_cast<int>(part * 255 + 0.5f); };
    return fmt::format("{:02X}{:02X}{:02X}{:02X}", byte(color.R), byte(color.G), byte(color.B), byte(color.A));
}

// As in web pages, one digit can stand for two of its kind.
std::optional<Color> ReadColour(std::string_view text) {
    if (text.size() != 3 && text.size() != 4) return Color::Parse(text);
    std::string digits;
    // "0f08" becomes "00ff0088".
    for (const char digit : text) digits.append(2, digit);
    return Color::Parse(digits);
}

}  // namespace

std::string FirstColourOfMolarix(std::size_t position) {
    using namespace CorporateColors;
    constexpr std::array palette = {molarixLightBlue, molarixPurple, molarixOrange,
                                    molarixDarkGreen, brivonRed,     molarixGreen};
    // Positions 0 to 5 have colours of their own; from the seventh brush on, all are light grey.
    return ColourText(position < palette.size() ? palette[position] : molarixLightGrey);
}

std::vector<std::string> BrushesAmong(const std::vector<std::string>& serials) {
    std::vector<std::string> brushes;
    for (const std::string& serial : serials) {
        const bool isNew = std::ranges::find(brushes, serial) == brushes.end();
        if (serial.starts_with("MX") && isNew) brushes.push_back(serial);
    }
    return brushes;
}

void TidyNamedMolarixes(AccountInfo& account) {
    std::vector<molarixData> brushes;
    for (std::size_t position = 0; position < account.named_molarixes.size(); ++position) {
        molarixData& brush = account.named_molarixes[position];
        const std::optional<Color> colour = ReadColour(brush.colour);
        if (!ToLower(brush.molarix_id).starts_with("mx")) continue;
        // The position counts the entries that are dropped too, so it is the place in the list as
        // it came in.
        brush.colour = colour ? ColourText(*colour) : FirstColourOfMolarix(position);
        brushes.push_back(std::move(brush));
    }
    account.named_molarixes = std::move(brushes);
}

// Without the login, which has a place of its own and may end before the backup does.
void KeepAccountBackup(const AccountInfo& account) {
    AccountInfo backup = account;
    backup.token.clear();
    Services::Current().Settings.Set(AccountBackupKey, std::string_view(ToJson(backup)));
    Services::Current().Settings.Save();
}

std::optional<AccountInfo> ReadAccountBackup() {
    auto backup = FromJson<AccountInfo>(Services::Current().Settings.Get(AccountBackupKey, ""));
    if (!backup) return std::nullopt;
    // Writing it again takes the token out of the settings, while the record returned here still
    // holds it.
    if (!backup->token.empty()) KeepAccountBackup(*backup);  // of an older version
    TidyNamedMolarixes(*backup);
    return backup;
}

}  // namespace App
