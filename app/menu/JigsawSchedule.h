#pragma once

#include <optional>
#include <string>
#include <vector>

#include "app/account/RewardRecords.h"
#include "app/menu/BonusGameData.h"

namespace App::JigsawSchedule {

// Seasonal puzzles that were not finished in time count as completed. Gives back their names.
std::vector<std::string> EndSeasons(BonusGameData& data, std::chrono::local_days today);

// Which puzzle it is time for: a seasonal one before others, one that was begun before a new one.
struct Choice {
    std::string Name;             // as stored
    const Jigsaw* New = nullptr;  // what the backend offers, when the child has not begun it
    bool operator==(const Choice&) const = default;
};
std::optional<Choice> Choose(BonusGameData& data, const JigsawPuzzlesJSON* offers, std::chrono::local_days today);

// Gives the pieces that are due, in the order of the tray. An ordinary puzzle gives one each day on
// which it is looked at, a seasonal one so many that all are there on its last day.
void UnlockAdditionalPieces(JigsawData& jigsaw, const std::vector<int>& tray, WallTime now);

}  // namespace App::JigsawSchedule
