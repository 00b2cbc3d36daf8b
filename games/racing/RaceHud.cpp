/*
 * Draws what lies over the race for one or two players and keeps it up to date. OnCreated builds
 * the labels, bars and meters and stores pointers to them, so the other methods may be called only
 * after it. The time and the brushed seconds are fetched from the session in each frame, while the
 * side, the coins and the booster are handed in by the caller.
 */
#include "games/racing/RaceHud.h"

#include <cmath>

#include "app/profiles/GameData.h"
#include "app/session/GameSessionManager.h"
#include "app/session/SideBars.h"
#include "app/shell/AppCanvas.h"
#include "app/shell/TimeTexts.h"
#include "app/shell/ValuePill.h"
#include "engine/graphics/Pictures.h"

namespace App {

namespace {

// The seconds left, rounded down once the race has begun; 1 until the very end.
int SecondsToShow() {
    // With 59.7 seconds left the nearest number is 60, which lies above, so 59 is shown; 59.3
    // gives 59 directly. At the full session time nothing is taken off, and a 1 is not lowered to
    // 0.
    const GameSessionManager& session = *GameSessionManager::Instance();
    const float left = std::max(0.0f, session.GetRemainingSessionTime());
    const auto rounded = static_cast<int>(std::nearbyint(left));
    const bool isAbove = left <= static_cast<float>(rounded) && left < session.GetMaxSessionTime();
    return isAbove && rounded > 1 ? rounded - 1 : rounded;
}

}  // namespace

void RaceHud::PutNameTag(Ground ground, const Place& at, const BrusherProfile& child) {
    const Image& tag = ground.Put<Image>(at, Shapes::Rounded(32), child.GetNameTagColour());
    PutName(tag, Fill({.Left = 24, .Right = 24}), child.displayName, 38);
}

void RaceHud::OnCreated() {
    const Canvas& canvas = AddCanvas(Object());
    const float share = 1.0f / static_cast<float>(players);
    for (int player = 0; player < players; ++player) {
        Half& half = halves[player];
        // Of two players the first gets the upper half, from 0.5 up, and the second the lower one;
        // a lone player gets it all, since 1 - share is 0.
        Box& ground = canvas.Put<Box>(Part({{0, player == 0 ? 1 - share : 0}, {1, share}}));
        half.Sides = &ground.Put<SideBars>(At(Anchor::Top, {0, -24}, {900, 64}));
        half.Coins =
            &PutValuePill(ground, At(Anchor::TopRight, {-30, -20}, {220, 80}), GetPicture("race/coin-0")).Value;
        half.Coins->SetText("0");
        Image& meter = ground.Put<Image>(At(Anchor::Right, {-40, -40}, {64, 260}), GetPicture("race/meter"));
        half.Meter = &meter.Put<Image>(Fill(), GetPicture("race/meter-fill"));
        half.Meter->FillKind = Image::Fill::FromBottom;
        half.Meter->FillAmount = 0;
        // Profiles count from 1, the halves from 0. Without an active profile the name tag is left
        // out.
        if (const BrusherProfile* child = GameData::Instance()->GetActiveProfile(player + 1)) {
            PutNameTag(ground, At(Anchor::BottomLeft, {30, 24}, {300, 64}), *child);
        }
    }
    if (players > 1) canvas.Put<Image>(Part({{0, 0.5f}, {1, 0}}, {.Bottom = -4, .Top = -4}), Palette::Ink);
    Button& quit = PutIconButton(canvas, At(Anchor::TopLeft, {30, -20}, {96, 96}), GetPicture("icons/back"));
    quit.Object().Name = "Quit";
    quit.Clicked.Add(this, [this] { QuitWanted.Raise(); });
    time = &PutValuePill(canvas, At(Anchor::TopLeft, {150, -28}, {240, 80}), GetPicture("icons/clock")).Value;
}

void RaceHud::OnFrame() {
    const int seconds = SecondsToShow();
    time->SetText(ClockText(seconds));
    for (int player = 0; player < players; ++player) {
        halves[player].Sides->ShowBrushed(GameSessionManager::Instance()->GetRecord(player).GetAllSeconds());
    }
}

void RaceHud::Hide() const {
    Object().SetActive(false);
}

void RaceHud::PointAt(Direction side, int player) const {
    halves[player].Sides->PointAt(side);
}

void RaceHud::ShowCoins(int coins, int player) {
    Half& half = halves[player];
    // Stores the new number and compares the old one in one go, so the label jumps only when the
    // number changes, however often this is called.
    if (std::exchange(half.ShownCoins, coins) == coins) return;
    half.Coins->SetText(std::to_string(coins));
    LetJump(*half.Coins);
}

void RaceHud::ShowMeter(float filled, bool isBoosting, int player) const {
    halves[player].Meter->FillAmount = filled;
    halves[player].Meter->Tint = isBoosting ? Color{1.3f, 1.3f, 1.3f, 1} : Colors::White;
}

}  // namespace App
