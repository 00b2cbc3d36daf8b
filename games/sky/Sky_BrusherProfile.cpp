/*
 * Books finished flights into a child's running totals and turns these totals into reward tiers.
 * RegisterGameSession adds a flight and ends with WorkOutTiers, which stores the tiers in
 * rewardArray; GetProgress, RetrieveRewardsMaxPercentage and GetTotalReward then read that array.
 * Whoever changes a count elsewhere has to call WorkOutTiers before asking them.
 */
#include "games/sky/Sky_BrusherProfile.h"

#include <algorithm>
#include <numeric>

#include "app/shell/DateTimeExtensions.h"
#include "app/shell/WallClock.h"
#include "games/frame/SideTimes.h"

namespace App {

namespace {

// The least count for each tier.
using Thresholds = std::array<int, Sky_BrusherProfile::TopTier>;
constexpr Thresholds StarThresholds{100, 200, 300, 400, 600, 800, 1000, 1400, 1800, 2200};
constexpr Thresholds DistanceThresholds{1000, 2000, 3000, 4000, 6000, 8000, 10000, 14000, 18000, 22000};
constexpr Thresholds DayThresholds{1, 2, 3, 5, 8, 12, 17, 23, 30, 40};
constexpr Thresholds RoundThresholds{1, 2, 3, 5, 8, 12, 20, 30, 45, 60};

// Has to fit CountOf: a new reward without a case of its own would be measured against rounds
// here, but counted as stars there.
const Thresholds& ThresholdsOf(Sky_BrusherProfile::Reward reward) {
    switch (reward) {
        case Sky_BrusherProfile::TwiceDays:
        case Sky_BrusherProfile::Days:
            return DayThresholds;
        case Sky_BrusherProfile::Flown:
            return DistanceThresholds;
        case Sky_BrusherProfile::Stars:
            return StarThresholds;
        default:
            return RoundThresholds;
    }
}

}  // namespace

void Sky_BrusherProfile::RegisterGameSession(const Flight& flight) {
    // Goes first: the old week's metres are dropped before this flight's are added, and
    // lastBrushDay still tells of the flight before.
    BeginWeek();
    Distance += std::max(flight.Distance, 0);
    WeeklyDistance += std::max(flight.Distance, 0);
    Star += flight.Stars;
    ++Games;
    for (std::size_t i = 0; i < BrushTimes.size(); ++i) {
        BrushTimes[i] += flight.SideSeconds[i];
        if (flight.SideSeconds[i] > LongSide) ++numSideBrush[i];
    }
    // The shortest side decides, so a single neglected side keeps the round from counting.
    if (std::ranges::min(flight.SideSeconds) > LongEverySide) ++numAllBrush;
    if (IsSecondBrushing(firstBrushToday, checkBrushedTwice, Now())) ++twiceBrushedDays;
    DayWindow(brushArray, DayCount).Mark(lastBrushDay, Today());
    // Goes last, because the tiers depend on all the counts above, the marked day included.
    WorkOutTiers();
}

void Sky_BrusherProfile::WorkOutTiers() {
    for (int i = 0; i < RewardCount; ++i) {
        const auto reward = static_cast<Reward>(i);
        const Thresholds& thresholds = ThresholdsOf(reward);
        // The first threshold above the count has the tier as its index: 299 stars give tier 2,
        // 300 give tier 3, and from 2200 on the end of the list gives 10.
        const auto reached = std::ranges::upper_bound(thresholds, CountOf(reward));
        rewardArray[static_cast<std::size_t>(i)] = static_cast<int>(reached - thresholds.begin());
    }
}

// Counts the quit and its seconds only; distance, stars and tiers stay as they are.
void Sky_BrusherProfile::RegisterQuitSession(int seconds) {
    ++QuitNum;
    QuitTime += seconds;
}

void Sky_BrusherProfile::BeginWeek() {
    const auto lastDay = std::chrono::floor<std::chrono::days>(lastBrushDay);
    if (DateTimeExtensions::Vestrin_IsDateFromLastWeek(Today(), lastDay)) WeeklyDistance = 0;
}

int Sky_BrusherProfile::CountOf(Reward reward) {
    const auto rounds = [this](Direction side) { return ForSide(numSideBrush, side); };
    switch (reward) {
        case TwiceDays:
            return twiceBrushedDays;
        case Days:
            return AddBrushDays();
        case Flown:
            return Distance;
        case AllSides:
            return numAllBrush;
        case Left:
            return rounds(Direction::LEFT);
        case Right:
            return rounds(Direction::RIGHT);
        case Bottom:
            return rounds(Direction::DOWN);
        case Top:
            return rounds(Direction::UP);
        default:
            return Star;
    }
}

// With 250 stars and a stored tier of 2, the next threshold is the one at index 2, so it reads
// 250/300. At tier 10 the index is held at 9, the last there is.
Sky_BrusherProfile::Progress Sky_BrusherProfile::GetProgress(Reward reward) {
    const int tier = rewardArray[reward];
    const Thresholds& thresholds = ThresholdsOf(reward);
    return {.Count = CountOf(reward),
            .Needed = thresholds[static_cast<std::size_t>(std::min(tier, TopTier - 1))],
            .IsTop = tier >= TopTier};
}

float Sky_BrusherProfile::RetrieveRewardsMaxPercentage() {
    float nearest = 0;
    bool isAnyLeft = false;
    for (int i = 0; i < RewardCount; ++i) {
        const Progress progress = GetProgress(static_cast<Reward>(i));
        // Rewards at the top have a share of 1 and would hide how far the others are.
        if (progress.IsTop) continue;
        isAnyLeft = true;
        nearest = std::max(nearest, progress.Share());
    }
    // The flag tells a child with nothing counted yet, who gets 0, from one with nothing left to
    // reach.
    return isAnyLeft ? nearest : 1;
}

// With nine rewards of up to ten tiers, this runs from 0 to 90.
int Sky_BrusherProfile::GetTotalReward() const {
    return std::accumulate(rewardArray.begin(), rewardArray.end(), 0);
}

}  // namespace App
