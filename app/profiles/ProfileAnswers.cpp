/*
 * Turns the backend's record of a child into the answers that the pages edit, and turns those
 * answers back into a request. On the way in, numbers that stand for no answer are dropped, so an
 * empty list means unanswered; on the way out, the single choices get such a number again.
 * Comparison works on the cleaned form, so edited answers can be held against those from a record.
 */
#include "app/profiles/ProfileAnswers.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <set>

#include "engine/core/Text.h"

namespace App {

namespace {

using List = std::vector<int> profilegoals::*;
// The constructor and the comparison both walk this table, so a list left out here would keep its
// zeros and its changes would go unnoticed.
constexpr List Lists[] = {&profilegoals::brushing_responsibility, &profilegoals::device_ownership,
                          &profilegoals::educational_objectives,  &profilegoals::engagement_goals,
                          &profilegoals::routine_development,     &profilegoals::family_involvement};
// One choice is to be made there, and the backend knows its absence by a number.
constexpr List SingleChoices[] = {&profilegoals::brushing_responsibility, &profilegoals::device_ownership};
constexpr int NoChoice = 4;

// yyyy-MM-dd; children without a birthday have an empty one, or "null".
std::optional<std::chrono::year_month_day> ReadBirthday(std::string_view text) {
    const auto parts = Split(text, '-');
    // "null" has no dash and ends here.
    if (parts.size() != 3) return std::nullopt;
    std::array<int, 3> numbers{};
    for (std::size_t i = 0; i < parts.size(); ++i) {
        const std::optional<int> number = ToNumber<int>(parts[i]);
        if (!number) return std::nullopt;
        numbers[i] = *number;
    }
    const std::chrono::year_month_day date{std::chrono::year(numbers[0]),
                                           std::chrono::month(static_cast<unsigned>(numbers[1])),
                                           std::chrono::day(static_cast<unsigned>(numbers[2]))};
    // Three numbers needn't make a date: 2025-02-30 is refused here and counts as no birthday.
    return date.ok() ? std::optional(date) : std::nullopt;
}

}  // namespace

ProfileAnswers::ProfileAnswers(const ProfileInfo& record) : Birthday(ReadBirthday(record.profile_birthday)) {
    // A number out of range is moved to the nearest answer, 7 to 3 and -1 to 0; a text without a
    // number leaves NoGender.
    if (const std::optional<int> number = ToNumber<int>(Trim(record.gender))) Gender = std::clamp(*number, 0, NoGender);
    if (!record.profile_goals.empty()) Goals = record.profile_goals.front();
    for (const List list : Lists) std::erase(Goals.*list, 0);  // which older versions have stored
    for (const List list : SingleChoices) std::erase(Goals.*list, NoChoice);
}

editProfileJSON ProfileAnswers::ToRequest(std::vector<std::string> previousNames) const {
    // NoChoice goes into a copy, as in Goals it would make an unanswered question differ from an
    // empty list.
    profilegoals goals = Goals;
    for (const List list : SingleChoices) {
        if ((goals.*list).empty()) (goals.*list).push_back(NoChoice);
    }
    return {.previous_names = std::move(previousNames),
            .gender = std::to_string(Gender),
            .profile_birthday = ToBirthdayText(Birthday),
            .profile_goals = {std::move(goals)}};
}

std::string ToBirthdayText(std::optional<std::chrono::year_month_day> birthday) {
    if (!birthday) return "";
    // 1 June 2025 becomes 2025-06-01, which ReadBirthday can read again.
    return fmt::format("{:04}-{:02}-{:02}", static_cast<int>(birthday->year()),
                       static_cast<unsigned>(birthday->month()), static_cast<unsigned>(birthday->day()));
}

bool ProfileAnswers::operator==(const ProfileAnswers& other) const {
    const auto isSame = [&](List list) {
        const std::vector<int>& ours = Goals.*list;
        const std::vector<int>& theirs = other.Goals.*list;
        // Sets ignore repeats as well as order: {2, 1, 2} equals {1, 2}.
        return std::set(ours.begin(), ours.end()) == std::set(theirs.begin(), theirs.end());
    };
    return Birthday == other.Birthday && Gender == other.Gender && std::ranges::all_of(Lists, isSame);
}

}  // namespace App
