/*
 * Shows the goals, the asked side with the seconds left, and a bar of brushed time with a ball at
 * the mark for a goal. OnCreated builds the parts and keeps pointers to those that change;
 * SetDirection takes a new question and Show the current numbers. Show compares them with what it
 * displayed before, so its animations start on a change and not on each call.
 */
#include "games/minigames/football/Scoreboard.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <utility>

#include "app/shell/AppSystem.h"
#include "engine/graphics/Pictures.h"
#include "engine/motion/Tween.h"
#include "games/minigames/football/FootballMatch.h"

namespace App {

namespace {

struct Side {
    const char* Name;
    const char* Arrow;
};
// In the order up, down, left, right, like the Corners of the game.
constexpr std::array Sides{Side{"_RW8NAME", "icons/side-up"}, Side{"_RW7NAME", "icons/side-down"},
                           Side{"_RW5NAME", "icons/side-left"}, Side{"_RW6NAME", "icons/side-right"}};

constexpr TextStyle Caption{.Size = 34, .IsBold = true, .Alignment = TextAlignment::Center};
constexpr TextStyle Digits{.Size = 90, .IsBold = true, .Alignment = TextAlignment::Center};

}  // namespace

void Scoreboard::OnCreated() {
    Put<Image>(Fill(), GetPicture("football/board")).CatchesTouches = false;
    Box& left = Put<Box>(At(Anchor::TopLeft, {50, -48}, {325, 184}));
    left.Put<Label>(Along(Anchor::Top, 48, 6), Key("_FootballGame_GoalsHeader"), Caption, Palette::Paper)
        .FitBetween(28, Caption.Size);
    goals = &left.Put<Label>(Fill({.Top = 56}), "00", Digits, Palette::Sun);

    asked = &Put<Box>(At(Anchor::TopRight, {-50, -48}, {325, 184}));
    name = &asked->Put<Label>(Along(Anchor::Top, 48, 6), Wording(), Caption, Palette::Paper);
    name->FitBetween(28, Caption.Size);
    arrow = &asked->Put<Image>(At(Anchor::BottomLeft, {24, 4}, {116, 116}));
    // Nothing is asked before the first SetDirection, which turns this on.
    asked->Object().SetActive(false);
    seconds = &asked->Put<Label>(At(Anchor::BottomRight, {-10, 0}, {170, 128}), Wording(), Digits, Palette::Paper);

    const Image& track = Put<Image>(At(Anchor::Bottom, {0, 38}, {700, 50}), Shapes::Rounded(25), Palette::Ink);
    Box& hollow = track.Put<Box>(Fill(7));
    brushed = &hollow.Put<Image>(Fill(), Shapes::Rounded(18));
    // 6 / 10 = 0.6 of the width. Ball and bar share one parent, so the bar reaches the middle of
    // the ball when the brushing is enough.
    constexpr float enough = FootballMatch::SecondsForGoal / FootballMatch::IntervalSeconds;
    const Place at{.AnchorMin = {enough, 0.5f}, .AnchorMax = {enough, 0.5f}, .Size = {78, 78}};
    ball = &hollow.Put<Image>(at, GetPicture("football/ball"));
    Show(0, 0, 0);
}

void Scoreboard::SetDirection(Direction side) {
    const Side& shown = ForSide(Sides, side);
    name->SetText(Key(shown.Name));
    arrow->Sprite = GetPicture(shown.Arrow);
    asked->Object().SetActive(true);
    arrow->Object().Transform.SetScale(0.2f);
    Tween::Scale(arrow->Object(), 1, 0.4f).SetCurve(Curve::OutBack);
    brushed->Tint = AppSystem::DirectionColor(side);
}

void Scoreboard::Show(float brushedShare, int secondsLeft, int goalCount) {
    const std::string count = fmt::format("{:02}", goalCount);
    if (goals->GetText() != count) {
        goals->SetText(count);
        Tween::PunchScale(goals->Object(), {0.15f, 0.15f}, 0.6f, 3);  // below its caption
    }
    seconds->SetText(fmt::format("{:02}", secondsLeft));
    // Hidden for the first 0.4 of the ten seconds, when the bar would be very narrow.
    brushed->Object().SetActive(brushedShare > 0.04f);
    brushed->GetBox().SetPlace(Part({{0, 0}, {std::min(1.0f, brushedShare), 1}}));
    const bool willBeGoal = brushedShare * FootballMatch::IntervalSeconds >= FootballMatch::SecondsForGoal;
    // exchange keeps the new state for the next call. The ball jumps only on the step from below
    // six seconds to six or more; going back to none for a new side passes without a jump.
    if (std::exchange(isGoal, willBeGoal) == willBeGoal || !willBeGoal) return;
    Tween::PunchScale(ball->Object(), {0.6f, 0.6f}, 0.6f, 3);
}

}  // namespace App
