#include "app/profiles/BrusherProfile.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "engine/core/Text.h"

namespace App {

namespace {

constexpr char FieldEnd = '~';
constexpr char EntryEnd = '`';

// Visits the fields in the order in which they are stored.
void ForEachField(auto& profile, const auto& visit) {
    visit(profile.Alive);
    visit(profile.profileID);
    visit(profile.userID);
    visit(profile.gameID);
    visit(profile.DeviceIDs);
    visit(profile.Name);
    visit(profile.displayName);
    visit(profile.avatarIndex);
    visit(profile.highScores);
    visit(profile.tutorialViewed);
    visit(profile.GamesPlayed);
    visit(profile.TotalUpTime);
    visit(profile.TotalDownTime);
    visit(profile.TotalLeftTime);
    visit(profile.TotalRightTime);
    visit(profile.miniGame_PlayCount);
    visit(profile.age);
    visit(profile.BH_CarLoadout);
    visit(profile.BH_CoinsCollected);
    visit(profile.BH_CarsUnlocked);
    visit(profile.BH_WheelsUnlocked);
    visit(profile.BH_StickersUnlocked);
    visit(profile.BH_ColorsUnlocked);
    visit(profile.BH_LevelsUnlocked);
    visit(profile.dateofbirth);
    visit(profile.gender);
}

struct Writer {
    std::string& line;
    char decimalSign;

    void operator()(const auto& value) const {
        Write(value);
        line += FieldEnd;
    }

    void Write(bool value) const { line += value ? "TRUE" : "FALSE"; }
    void Write(int value) const { line += std::to_string(value); }
    void Write(float value) const {
        std::string number = fmt::format("{:.7g}", value);
        std::ranges::replace(number, '.', decimalSign);
        line += number;
    }
    // What separates fields, entries and records has no place in a text.
    void Write(const std::string& value) const {
        for (const char letter : value) {
            if (letter == FieldEnd || letter == EntryEnd) continue;
            line += letter;
            if (line.ends_with("&$!") || line.ends_with("%^*")) line.resize(line.size() - 3);
        }
    }
    template <typename T>
    void Write(const std::vector<T>& values) const {
        for (std::size_t i = 0; i < values.size(); ++i) {
            if (i > 0) line += EntryEnd;
            Write(values[i]);
        }
    }
};

template <typename Number>
bool ReadNumber(std::string text, Number& value) {
    std::ranges::replace(text, ',', '.');
    const std::optional<Number> read = ToNumber<Number>(text);
    if (!read || !std::isfinite(*read)) return false;
    value = *read;
    return true;
}

struct Reader {
    std::vector<std::string_view> fields;
    std::size_t next = 0;

    void operator()(auto& value) { Read(next < fields.size() ? fields[next] : "0", value), ++next; }

    static bool Read(std::string_view text, bool& value) {
        value = text == "TRUE";
        return true;
    }
    static bool Read(std::string_view text, int& value) { return ReadNumber(std::string(text), value); }
    static bool Read(std::string_view text, float& value) { return ReadNumber(std::string(text), value); }
    static bool Read(std::string_view text, std::string& value) {
        value = text;
        return true;
    }
    // A list with an entry that cannot be read stays as it was.
    template <typename T>
    static bool Read(std::string_view text, std::vector<T>& values) {
        std::vector<T> read;
        for (const std::string_view entry : text.empty() ? std::vector<std::string_view>() : Split(text, EntryEnd)) {
            if (!Read(entry, read.emplace_back())) return false;
        }
        if (std::is_same_v<T, std::string> || !read.empty()) values = std::move(read);
        return true;
    }
};

}  // namespace

std::string BrusherProfile::GetDataString(char decimalSign) const {
    std::string line;
    ForEachField(*this, Writer{line, decimalSign});
    line.pop_back();
    return line;
}

BrusherProfile BrusherProfile::FromDataString(std::string_view data) {
    BrusherProfile profile;
    Reader reader{Split(data, FieldEnd)};
    ForEachField(profile, [&reader](auto& value) { reader(value); });
    profile.avatarIndex = std::clamp(profile.avatarIndex, 0, AppSystem::AvatarCount - 1);
    profile.highScores.resize(std::max(profile.highScores.size(), std::size_t{MiniGameCount}));
    profile.miniGame_PlayCount.resize(std::max(profile.miniGame_PlayCount.size(), std::size_t{MiniGameCount}));
    profile.tutorialViewed.resize(std::max(profile.tutorialViewed.size(), BrusherProfile().tutorialViewed.size()));
    return profile;
}

void BrusherProfile::RegisterGameSession(const std::array<float, SideCount>& seconds, AppState game) {
    const auto of = [&seconds](Direction side) { return seconds[static_cast<std::size_t>(side)]; };
    ++GamesPlayed;
    TotalUpTime += of(Direction::UP);
    TotalDownTime += of(Direction::DOWN);
    TotalLeftTime += of(Direction::LEFT);
    TotalRightTime += of(Direction::RIGHT);
    if (IsMiniGame(game)) ++miniGame_PlayCount[static_cast<std::size_t>(GameIndex(game))];
}

void BrusherProfile::RegisterMolarix(const std::string& serial) {
    const bool isKnown = std::ranges::find(DeviceIDs, serial) != DeviceIDs.end();
    if (!serial.empty() && !isKnown) DeviceIDs.push_back(serial);
}

}  // namespace App
