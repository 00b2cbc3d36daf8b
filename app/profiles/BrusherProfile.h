#pragma once

#include <array>
#include <string>
#include <string_view>
#include <vector>

#include "app/shell/AppState.h"
#include "app/shell/AppSystem.h"

namespace App {

// A child: who it is, what it has reached in each game, and how long it has brushed.
//
// The phone keeps each child as one line of fields.
struct BrusherProfile {
    bool Alive = false;     // an empty slot holds a profile that isn't
    std::string userID;     // of the account
    std::string profileID;  // of the child's record on the backend
    std::string gameID;
    std::vector<std::string> DeviceIDs;  // serial numbers of the brushes it has used
    std::string Name;                    // what its record is filed under; stays when it is renamed
    std::string displayName;             // what everybody sees, and the backend knows it by
    int age = 0;
    std::string dateofbirth;  // as received
    int gender = 0;
    int avatarIndex = 0;

    int GamesPlayed = 0;
    // Seconds of all sessions.
    float TotalLeftTime = 0;
    float TotalRightTime = 0;
    float TotalUpTime = 0;
    float TotalDownTime = 0;
    // By GameIndex. They grow with games that came later.
    static constexpr std::size_t MiniGameCount = 10;
    std::vector<int> highScores = std::vector<int>(MiniGameCount);
    std::vector<int> miniGame_PlayCount = std::vector<int>(MiniGameCount);
    std::vector<int> tutorialViewed = std::vector<int>(17);  // 1 once a game has explained itself

    // Of the race.
    std::vector<std::string> BH_CarLoadout;  // one text for each car
    int BH_CoinsCollected = 0;
    std::vector<int> BH_CarsUnlocked{0};
    std::vector<int> BH_WheelsUnlocked{0};
    std::vector<int> BH_StickersUnlocked{0};
    std::vector<int> BH_ColorsUnlocked{0};
    std::vector<int> BH_LevelsUnlocked{0};

    // The decimal sign is that of the phone's region; both are read in every region. What cannot be
    // read has the value of a new profile.
    std::string GetDataString(char decimalSign) const;
    static BrusherProfile FromDataString(std::string_view data);
    // Lists of older versions get their length, and the child a picture that exists.
    void Limit();

    // Adds a finished session: the seconds brushed on each side.
    void RegisterGameSession(const std::array<float, SideCount>& seconds, AppState game);
    void RegisterMolarix(const std::string& serial);  // the brush it has used
    int GetHighScore(AppState game) const;
    // True for a score that is better than all before.
    bool RegisterScore(AppState game, int score);
    bool HasSeenTutorial(AppState game) const;
    void SetTutorialSeen(AppState game);

    // By which others remember it: its id, and its name only until it has one.
    const std::string& GetKey() const { return profileID.empty() ? displayName : profileID; }

    bool operator==(const BrusherProfile&) const = default;

    Color GetMainColour() const { return AppSystem::GetProfileColorFromIndex(avatarIndex); }
    Color GetNameTagColour() const { return AppSystem::GetProfileNameTagColorFromIndex(avatarIndex); }
};

}  // namespace App
