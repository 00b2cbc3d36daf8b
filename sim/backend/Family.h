#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Time.h"
#include "sim/backend/FiledBrushing.h"
#include "sim/backend/Login.h"

namespace Sim {

struct NamedBrush {
    std::string molarix_id;
    std::string name;
    std::string colour;
};
JSON_RECORD(NamedBrush, molarix_id, name, colour)

struct Goals {
    std::vector<int> brushing_responsibility;
    std::vector<int> device_ownership;
    std::vector<int> educational_objectives;
    std::vector<int> engagement_goals;
    std::vector<int> routine_development;
    std::vector<int> family_involvement;
};
JSON_RECORD(Goals, brushing_responsibility, device_ownership, educational_objectives, engagement_goals,
            routine_development, family_involvement)

struct PetItem {
    std::string name;
    std::string type;
    std::string place;
    bool is_active = false;
    std::string source;
    std::string created_at;
};
JSON_RECORD(PetItem, name, type, place, is_active, source, created_at)

struct PetPhases {
    std::string phase_0;
    std::string phase_1;
    std::string phase_2;
    std::string phase_3;
};
JSON_RECORD(PetPhases, phase_0, phase_1, phase_2, phase_3)

struct Pet {
    int evolution_phase = 0;
    PetPhases evolution_dates;
    std::vector<PetItem> items;
};
JSON_RECORD(Pet, evolution_phase, evolution_dates, items)

struct Child {
    std::string id;
    std::string name;
    std::vector<std::string> profile_ids;
    std::string birthday;
    int age = 0;  // as the game said in which it was made; counts while there is no birthday
    std::string gender;
    std::vector<Goals> goals;
    std::map<std::string, std::string> scores;  // of each game, as it sent them
    Pet pet;
    int tokens = 0;
    int giftStreak = 0;         // days in a row on which the gift was claimed
    Engine::WallTime lastGift;  // the day of the last one
};
JSON_RECORD(Child, id, name, profile_ids, birthday, age, gender, goals, scores, pet, tokens, giftStreak, lastGift)

// An account of the kids' app, with all that belongs to it.
struct Family {
    std::string id;
    Login login;
    std::string first_name;
    std::string last_name;
    int language = 0;
    int target_duration = 120;
    std::string agreed_to_terms_on;
    std::string agreed_to_marketing_on;
    std::string registration_start;
    std::vector<NamedBrush> named_molarixes;
    std::string current_molarix_id;
    std::string current_molarix_name;
    std::vector<std::string> flags;
    std::vector<Child> children;
    std::vector<FiledBrushing> brushings;  // of a child's id, or "offline-" and the brush's
    int redeemedPoints = 0;
    int finishedPuzzles = 0;
    Engine::WallTime lastPuzzle;

    Child* Find(std::string_view name);
    // What a brushing names as its profile, from a name as the app knows it: of a child, or of a brush
    // whose sessions nobody has claimed.
    std::string OwnerNamed(const std::string& name);
};
JSON_RECORD(Family, id, login, first_name, last_name, language, target_duration, agreed_to_terms_on,
            agreed_to_marketing_on, registration_start, named_molarixes, current_molarix_id, current_molarix_name,
            flags, children, brushings, redeemedPoints, finishedPuzzles, lastPuzzle)

// Of a brush whose sessions nobody has claimed.
constexpr std::string_view OfflinePrefix = "offline-";
bool IsOfflineName(std::string_view name);

}  // namespace Sim
