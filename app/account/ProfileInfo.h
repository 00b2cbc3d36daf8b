#pragma once

#include <string>
#include <vector>

#include "app/shell/Namespace.h"
#include "engine/net/Json.h"

namespace App {

// What the parents have answered when they made the profile: the numbers of their choices.
struct profilegoals {
    std::vector<int> brushing_responsibility;
    std::vector<int> device_ownership;
    std::vector<int> educational_objectives;
    std::vector<int> engagement_goals;
    std::vector<int> routine_development;
    std::vector<int> family_involvement;
};
JSON_RECORD(profilegoals, brushing_responsibility, device_ownership, educational_objectives, engagement_goals,
            routine_development, family_involvement)

// A child of the account, as the backend knows it: by name.
struct ProfileInfo {
    std::string name;
    std::vector<std::string> profile_ids;     // what its brushings are filed under; some begin with "offline-"
    std::string profile_birthday;             // yyyy-MM-dd
    std::string gender;                       // a number
    std::vector<profilegoals> profile_goals;  // one, or none
};
JSON_RECORD(ProfileInfo, name, profile_ids, profile_birthday, gender, profile_goals)

// Makes or changes a profile. One with previous names takes over what was filed under them.
struct editProfileJSON {
    std::vector<std::string> previous_names = {};
    std::vector<std::string> profile_ids = {};
    std::string gender = {};
    std::string profile_birthday = {};
    std::vector<profilegoals> profile_goals = {};
};
JSON_RECORD(editProfileJSON, previous_names, profile_ids, gender, profile_birthday, profile_goals)

// A request that leaves the child as it is, for whoever wants to change one thing.
inline editProfileJSON AsItIs(const ProfileInfo& child) {
    return {.profile_ids = child.profile_ids,
            .gender = child.gender,
            .profile_birthday = child.profile_birthday,
            .profile_goals = child.profile_goals};
}

}  // namespace App
