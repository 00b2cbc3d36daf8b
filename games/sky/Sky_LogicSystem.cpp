/*
 * Turns brushing into news, one step at a time: time is added to the brushed side, then boosts are
 * paid out from the summed times, then the words are chosen. The order matters, as praise compares
 * the boost counts just raised, and a later line replaces an earlier one in the same News. With
 * SmsBool off, time and boosts still run, but no side is completed and nothing is said.
 */
#include "games/sky/Sky_LogicSystem.h"

#include <algorithm>

namespace App {

namespace {

constexpr std::array<float, 2> BoostThresholds{10, 21};  // seconds on a side
constexpr float BoostSeconds = 5;

}  // namespace

Sky_LogicSystem::News Sky_LogicSystem::Step(Direction side, bool counts, float seconds) {
    News news;
    if (side != Direction::NONE) UpdateLogic(side, counts, seconds, news);
    UpdateBoost(seconds, news);
    if (SmsBool) UpdateMilestone(news);
    return news;
}

void Sky_LogicSystem::UpdateLogic(Direction side, bool counts, float seconds, News& news) {
    const auto brushed = static_cast<std::size_t>(side);
    if (counts) {
        brushTime[brushed] += seconds;
        if (SmsBool && !brushSideComplete[brushed] && brushTime[brushed] > sidesTime) {
            brushSideComplete[brushed] = true;
            repeatTimer[brushed] = RepeatValue;
            news.SideComplete = side;
        }
    }
    // Who returns to a side that is done has a while before the next reminder.
    for (std::size_t i = 0; i < repeatTimer.size(); ++i) {
        float& timer = repeatTimer[i];
        // Each second spent elsewhere gives a timer back 3 seconds, up to 3, so one second away
        // refills an empty one.
        timer = i == brushed ? timer - seconds : std::min(timer + seconds * RepeatValue, RepeatValue);
    }
    if (repeatTimer[brushed] > 0) return;
    repeatTimer[brushed] = brushSideComplete[brushed] ? RepeatValue : 0;
    if (SmsBool && brushSideComplete[brushed]) news.Says = LineFor(BrushAlert::ChangeSide);
}

void Sky_LogicSystem::UpdateBoost(float seconds, News& news) {
    for (std::size_t i = 0; i < brushTime.size(); ++i) {
        const auto earned = static_cast<std::size_t>(boostIndex[i]);
        // With a relativity of 1.5 the boosts come at 15 and 31.5 seconds, each worth 7.5. A side
        // earns at most one per step.
        if (earned >= BoostThresholds.size() || brushTime[i] < BoostThresholds[earned] * relativity) continue;
        boostedSide = static_cast<Direction>(i);
        boostValue += BoostSeconds * relativity;
        ++boostIndex[i];
        ++news.Boosts;
    }
    boostValue = std::max(boostValue - seconds, 0.0f);
}

// Of several words that are due the greatest one is said.
void Sky_LogicSystem::UpdateMilestone(News& news) {
    bool isGreat = false;
    for (std::size_t i = 0; i < boostIndex.size(); ++i) {
        if (praised[i] == boostIndex[i]) continue;
        praised[i] = boostIndex[i];
        isGreat = isGreat || praised[i] > 1;
        news.Says = LineFor(isGreat ? BrushAlert::GreatBrush : BrushAlert::GoodBrush);
    }
    // The lowest count rises only when the last side catches up: 2, 1, 1, 1 gives 1, and 2, 2, 2,
    // 1 is still 1.
    const int onAll = std::ranges::min(boostIndex);
    if (praisedOnAll == onAll) return;
    praisedOnAll = onAll;
    news.Says = AlertLine{"_InGame_BrushAlert_FantasticBrush", GlobalSoundManager::VoiceType::FantasticBrush};
}

}  // namespace App
