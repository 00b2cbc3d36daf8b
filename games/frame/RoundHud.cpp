/*
 * Builds the widgets over a round once, in OnCreated, and then changes only their texts, scale and
 * visibility as the round reports. The top row, the strip of words and the large number are
 * separate branches, so each can be hidden alone. The strip's active state is also the record of
 * whether something is being said, which Say and IsSpeaking go by. The Show methods and Say use
 * widgets made in OnCreated, so they must come after it.
 */
#include "games/frame/RoundHud.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "app/shell/SoundButton.h"
#include "app/shell/TimeTexts.h"
#include "app/shell/ValuePill.h"
#include "engine/core/Waits.h"
#include "engine/graphics/Pictures.h"
#include "engine/motion/Tween.h"

namespace App {

namespace {

constexpr float Edge = 28;
constexpr float RowHeight = 92;
constexpr float WidestRow = 1080;

Label& PutValue(Ground ground, float left, std::string_view sign) {
    return PutValuePill(ground, At(Anchor::TopLeft, {left, -Edge}, {226, RowHeight}), GetPicture(sign)).Value;
}

}  // namespace

void RoundHud::OnCreated() {
    top = &Put<Box>(Along(Anchor::Top, 300));
    // Lies on the widget's own box and not on top, so that ShowOnlyQuit can hide the whole row and
    // leave this button.
    Button& quit =
        PutIconButton(GetBox(), At(Anchor::TopLeft, {Edge, -Edge}, {RowHeight, RowHeight}), GetPicture("icons/back"));
    quit.Object().Name = "Quit";
    quit.Clicked.Add(this, [this] { QuitWanted.Raise(); });
    time = &PutValue(*top, 140, "icons/clock");
    if (!look.ValuePicture.empty()) {
        value = &PutValue(*top, 384, look.ValuePicture);
        value->SetText("0");
    }

    PutSoundButton(*top, At(Anchor::TopRight, {-Edge, -Edge}, {RowHeight, RowHeight}));
    if (look.HasRestart) {
        Button& restart = PutIconButton(*top, At(Anchor::TopRight, {-Edge - 110, -Edge}, {RowHeight, RowHeight}),
                                        GetPicture("icons/again"));
        restart.Object().Name = "Restart";
        restart.Clicked.Add(this, [this] { RestartWanted.Raise(); });
    }

    if (look.HasSides) {
        const float width = std::min(GetBox().GetSize().X, WidestRow);
        sides = &top->Put<SideBars>(At(Anchor::Top, {0, -Edge - RowHeight - 24}, {width, 64}));
    }
    // With sides, the words begin at 28 + 92 + 120 = 240 from above, below the bars, which end at
    // 208; without them at 144. WordsTop can only move the strip further down.
    const float belowSides = Edge + RowHeight + (look.HasSides ? 120 : 24);
    line = &PutPanel(GetBox(), At(Anchor::Top, {0, -std::max(look.WordsTop, belowSides)}, {830, 120}));
    line->CatchesTouches = false;
    words = &line->Put<Label>(Fill(20), Wording(), Texts::Title);
    words->FitBetween(30, 56);
    line->Object().SetActive(false);
    number = &Put<Label>(At(Anchor::Center, {0, 60}, {700, 600}), Wording(),
                         TextStyle{.Size = 420, .IsBold = true, .Alignment = TextAlignment::Center}, Palette::Paper);
    number->FitBetween(100, 420);
    number->Outline = 18;
    number->Object().SetActive(false);
}

void RoundHud::ShowTime(float secondsLeft) {
    const auto seconds = static_cast<int>(std::ceil(std::max(secondsLeft, 0.0f)));
    // shownSeconds begins at -1, so even a first time of 0 is written. After that the text changes
    // once a second and not in each frame: 59.9 and 59.1 both show as 60.
    if (std::exchange(shownSeconds, seconds) != seconds) {
        time->SetText(LengthText(seconds));
    }
}

void RoundHud::ShowValue(int now) {
    // The label already says 0 from OnCreated and shownValue begins at 0, so a first value of 0
    // makes nothing jump.
    if (value == nullptr || std::exchange(shownValue, now) == now) return;
    value->SetText(std::to_string(now));
    LetJump(*value);
}

void RoundHud::ShowSides(const std::array<float, SideCount>& seconds, float sideSeconds) {
    if (sides != nullptr) sides->ShowBrushed(seconds, sideSeconds);
}

void RoundHud::PointAt(Direction side) const {
    if (sides != nullptr) sides->PointAt(side);
}

void RoundHud::ShowNumber(int now) const {
    number->Object().SetActive(now > 0);
    if (now <= 0) return;
    number->SetText(std::to_string(now));
    number->Object().Transform.SetScale(1.5f);
    Tween::Scale(number->Object(), 1, 0.4f);
}

void RoundHud::Say(Wording text, float seconds, bool replaces) {
    // isTimed stays true after a timed line has gone, so it counts only together with IsSpeaking.
    if (!replaces && isTimed && IsSpeaking()) return;
    // The former line's timer has to go first, or it would hide the new words too early.
    speaking.Clear();
    isTimed = seconds > 0;
    // Must be asked before the strip is switched on. Only a strip that was hidden pops up; words
    // that replace others change in place, so a countdown doesn't bounce with each second.
    const bool isNew = !IsSpeaking();
    words->SetText(std::move(text));
    line->Object().SetActive(true);
    if (isNew) {
        line->Object().Transform.SetScale(0.7f);
        Tween::Scale(line->Object(), 1, 0.3f).SetCurve(Curve::OutBack);
    }
    if (isTimed) speaking.Start(SilenceLater(seconds));
}

void RoundHud::Silence() {
    speaking.Clear();
    line->Object().SetActive(false);
}

Task<> RoundHud::SilenceLater(float seconds) {
    co_await GameTime(std::chrono::duration_cast<Duration>(std::chrono::duration<float>(seconds)));
    line->Object().SetActive(false);
}

void RoundHud::ShowOnlyQuit() const {
    top->Object().SetActive(false);
    line->Object().SetActive(false);
    number->Object().SetActive(false);
}

}  // namespace App
