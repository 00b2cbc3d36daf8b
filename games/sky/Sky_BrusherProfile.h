#pragma once

#include <array>

#include "app/profiles/ProfileText.h"
#include "app/shell/AppState.h"
#include "games/frame/DayWindow.h"
#include "games/frame/GameChild.h"
#include "games/sky/VehicleParts.h"

namespace App {

// A child that flies: its look, what it has flown and brushed, and nine rewards with a tier from 0 to
// 10 each.
struct Sky_BrusherProfile final : GameChild {
    // In stored order.
    enum Reward { TwiceDays, Days, Flown, AllSides, Left, Right, Bottom, Top, Stars, RewardCount };
    static constexpr int TopTier = 10;
    static constexpr int DayCount = 100;

    int CharacterNum = 0;
    int HelmetNum = 0;
    int VehicleNum = 0;
    int Distance = 0;  // in metres, as everywhere
    int WeeklyDistance = 0;
    int Star = 0;
    std::array<int, SideCount> BrushTimes{};  // seconds, by Direction
    std::vector<int> brushArray = std::vector<int>(DayCount);
    int twiceBrushedDays = 0;
    WallTime lastBrushDay = Never;
    WallTime firstBrushToday = Never;
    bool checkBrushedTwice = true;  // a second brushing may still count today
    std::vector<int> rewardArray = std::vector<int>(RewardCount);
    std::array<int, SideCount> numSideBrush{};  // rounds with more than 24 seconds on a side
    int numAllBrush = 0;                        // with more than 19 on each
    int QuitNum = 0;
    int QuitTime = 0;

    // Only on the backend.
    std::vector<std::string> FriendsList;
    std::vector<std::string> Blacklist;
    std::string FriendCode;

    static void ForEachField(auto& child, const auto& visit) {
        const auto side = [&child](auto list, Direction which) -> auto& { return ForSide(child.*list, which); };
        constexpr auto times = &Sky_BrusherProfile::BrushTimes;
        constexpr auto rounds = &Sky_BrusherProfile::numSideBrush;
        visit(Capitals(child.Alive));
        visit(child.DeviceIDs);
        visit(child.Name);
        visit(child.CharacterNum);
        visit(child.HelmetNum);
        visit(child.VehicleNum);
        visit(child.Games);
        visit(child.Distance);
        visit(child.Star);
        for (const Direction which : App::AllSides) visit(side(times, which));
        visit(child.brushArray);
        visit(child.twiceBrushedDays);
        visit(child.lastBrushDay);
        visit(child.firstBrushToday);
        visit(child.checkBrushedTwice);
        visit(child.rewardArray);
        for (const auto which : {Direction::LEFT, Direction::RIGHT, Direction::UP, Direction::DOWN}) {
            visit(side(rounds, which));
        }
        visit(child.numAllBrush);
        visit(child.QuitNum);
        visit(child.QuitTime);
        std::string brushingModel;  // always empty
        visit(brushingModel);
        visit(child.WeeklyDistance);
        visit(child.parseID);
        visit(child.Age);
    }

    Outfit GetOutfit() const { return {CharacterNum, VehicleNum, HelmetNum}; }
    void Wear(const Outfit& outfit) {
        CharacterNum = outfit.Character;
        VehicleNum = outfit.Vehicle;
        HelmetNum = outfit.Helmet;
    }

    struct Flight {
        int Distance = 0;
        int Stars = 0;
        std::array<int, SideCount> SideSeconds{};
    };
    void RegisterGameSession(const Flight& flight);
    void RegisterQuitSession(int seconds);
    // From what has been counted. A tier can fall again: days leave their window.
    void WorkOutTiers();
    // A week begins on Sunday.
    void BeginWeek();
    int AddBrushDays() { return DayWindow(brushArray, DayCount).Count(); }

    // How far the next tier of a reward is. At the top it is full, and shows the last threshold.
    struct Progress {
        int Count = 0;
        int Needed = 1;
        bool IsTop = false;

        float Share() const { return IsTop ? 1 : static_cast<float>(Count) / static_cast<float>(Needed); }
        std::string Text() const { return std::to_string(Count) + "/" + std::to_string(Needed); }
    };
    Progress GetProgress(Reward reward);
    // Of the reward that is nearest to its next tier; 1 when all are at the top.
    float RetrieveRewardsMaxPercentage();
    // What opens vehicles and helmets.
    int GetTotalReward() const;

private:
    int CountOf(Reward reward);
};

}  // namespace App
