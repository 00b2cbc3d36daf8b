#pragma once

#include <chrono>
#include <optional>
#include <string>
#include <vector>

#include "app/account/ProfileInfo.h"

namespace App {

// What parents tell of a child: its birthday, and their answers to a few questions.
struct ProfileAnswers {
    static constexpr int NoGender = 3;  // 0 boy, 1 girl, 2 rather not say

    std::optional<std::chrono::year_month_day> Birthday;
    int Gender = NoGender;
    profilegoals Goals;  // choices count from 1

    ProfileAnswers() = default;
    explicit ProfileAnswers(const ProfileInfo& record);

    editProfileJSON ToRequest(std::vector<std::string> previousNames) const;

    // The order of choices doesn't matter.
    bool operator==(const ProfileAnswers& other) const;
};

// As the backend keeps it; empty for nobody knows when.
std::string ToBirthdayText(std::optional<std::chrono::year_month_day> birthday);

// Set once parents were asked in this run when the child was born, or have said how old it is.
inline std::string BirthdayFlag(const std::string& name) {
    return "AskedForBirthday_" + name;
}

}  // namespace App
