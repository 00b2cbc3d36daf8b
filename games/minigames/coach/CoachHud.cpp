/*
 * Builds and updates the clock, the speaking friend and the buttons around the jaws, with the
 * results as a separate layer beside them. The owner pushes time, friend and flip state in, and
 * gets button presses back as events. Sayings go through a queue: Say adds to it, ShowNext takes
 * from it, and OnFrame decides when the next one is due and when the bubble goes.
 */
#include "games/minigames/coach/CoachHud.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <utility>

#include "app/session/ImpatientHop.h"
#include "app/shell/GlobalSoundManager.h"
#include "app/shell/TimeTexts.h"
#include "app/shell/ToolTipSystem.h"
#include "engine/graphics/Pictures.h"
#include "engine/motion/Tween.h"

namespace App {

namespace {

constexpr float WordSeconds = 2.2f;
// Must stay shorter than WordSeconds, so that a waiting text takes over before the bubble is
// hidden.
constexpr float ReadingSeconds = 1.2f;
constexpr float ClockSize = 250;
constexpr Vector2 FriendsPlace{30, 40};

const char* SoundSign() {
    return GlobalSoundManager::GetAllowSound() ? "icons/sound-on" : "icons/sound-off";
}

}  // namespace

void CoachHud::OnCreated() {
    // Clock, friend and buttons are all put into this box, so ShowLesson hides them together and
    // leaves the results alone. It has to exist before the three Put methods run.
    lesson = &Put<Box>(Fill());
    PutClock();
    PutFriend();
    PutButtons();
    results = &Put<CoachResults>(Fill());
    results->Object().SetActive(false);
}

void CoachHud::PutClock() {
    Image& plate =
        lesson->Put<Image>(At(Anchor::Top, {0, -40}, {ClockSize, ClockSize}), Shapes::Circle(), Palette::Paper);
    // The pale frame lies under the green one and has the same shape, so it shows wherever the
    // green ring is no longer filled.
    plate.Put<Image>(Fill(6), Shapes::Frame(ClockSize / 2 - 6, 26), Palette::Mist);
    ring = &plate.Put<Image>(Fill(6), Shapes::Frame(ClockSize / 2 - 6, 26), Palette::Leaf);
    ring->FillKind = Image::Fill::Round;
    clock = &plate.Put<Label>(Fill(40), Wording(), Texts::Title);
    clock->FitBetween(30, 64);
    for (Image* image : {&plate, ring}) image->CatchesTouches = false;
}

void CoachHud::PutFriend() {
    face = &lesson->Put<Image>(At(Anchor::BottomLeft, FriendsPlace, {230, 230}));
    bubble = &lesson->Put<Image>(At(Anchor::BottomLeft, {270, 90}, {440, 150}), Shapes::Rounded(60), Palette::Paper);
    words = &bubble->Put<Label>(Fill(20), Wording(), Texts::Heading);
    words->FitBetween(28, 44);
    bubble->Object().SetActive(false);
    // Gives the face its first picture; it was put without one.
    ShowFriend(0);
}

void CoachHud::PutButtons() {
    Button& quit = PutIconButton(*lesson, At(Anchor::TopLeft, {40, -40}, {110, 110}), GetPicture("icons/back"));
    quit.Object().Name = "Quit";
    quit.Clicked.Add(this, [this] {
        GlobalSoundManager::PlayButtonSound(false);
        QuitPressed.Raise();
    });
    Button& switchSound = lesson->Put<Button>(At(Anchor::TopRight, {-180, -40}, {110, 110}));
    switchSound.Object().Name = "Sound";
    switchSound.Clicked.Add(this, &CoachHud::ToggleSound);
    sound = &switchSound.Put<Image>(Fill(8), GetPicture(SoundSign()));
    Button& turn = lesson->Put<Button>(At(Anchor::TopRight, {-40, -40}, {120, 120}));
    turn.Object().Name = "Flip";
    turn.Clicked.Add(this, [this] {
        GlobalSoundManager::PlayButtonSound(true);
        FlipPressed.Raise();
    });
    flip = &turn.Put<Image>(Fill());
    ShowFlip(false);
}

void CoachHud::ToggleSound() {
    GlobalSoundManager::ToggleSound();
    // Played after the switch, so that it follows the new setting.
    GlobalSoundManager::PlayButtonSound(true);  // heard by who switches it on
    sound->Sprite = GetPicture(SoundSign());
}

void CoachHud::ShowCountdown(int seconds, float share) {
    clock->SetText(std::to_string(seconds));
    ring->FillAmount = share;
    ring->Tint = Palette::Leaf;
}

void CoachHud::ShowTime(float secondsLeft, float share, bool isOnTheWay) {
    // Cut down to whole seconds and never below zero: 59.9 shows as 59, and -0.2 as 0.
    const int seconds = static_cast<int>(std::max(0.0f, secondsLeft));
    clock->SetText(ClockText(seconds));
    ring->FillAmount = share;
    ring->Tint = isOnTheWay ? Palette::Leaf : Palette::Berry;
}

void CoachHud::Say(Wording text, bool isPraise) {
    waiting.push_back({std::move(text), isPraise});
    // While a bubble is up the text only waits, and OnFrame fetches it. A text that arrives 0.5
    // seconds after the last one appears about 0.7 seconds later.
    if (!bubble->Object().IsActiveItself()) ShowNext();
}

// Needs at least one waiting text, as it takes the front without asking; both callers see to that.
void CoachHud::ShowNext() {
    const Saying saying = std::move(waiting.front());
    waiting.pop_front();
    words->SetText(saying.Text);
    bubble->Tint = Mix(saying.IsPraise ? Palette::Leaf : Palette::Sun, Palette::Paper, 0.5f);
    bubble->Object().SetActive(true);
    wordSeconds = WordSeconds;
    saidSeconds = 0;
    // An earlier pop may still be running and would go on changing the scale that is set next.
    Tweens::Current().KillAllOf(bubble->Object());
    bubble->Object().Transform.SetScale(0.6f);
    Tween::Scale(bubble->Object(), 1, 0.3f).SetCurve(Curve::OutBack);
}

void CoachHud::ShowFriend(std::size_t index) {
    face->Sprite = GetPicture(fmt::format("coach/friend-{:02}", index));
    face->Object().Transform.SetScale(0.5f);
    Tween::Scale(face->Object(), 1, 0.4f).SetCurve(Curve::OutBack);
}

void CoachHud::MoveFriend(bool isBrushing) {
    // Each change starts the time anew, so a friend who begins to wait isn't impatient at once,
    // and both swings start from upright.
    if (std::exchange(isFriendBrushing, isBrushing) != isBrushing) friendsSeconds = 0;
    friendsSeconds += FrameSeconds();
    const float jump = isBrushing ? 0 : ImpatientHop(friendsSeconds);
    // Set from the fixed place each time and not added to the last one, so the jumps can't make
    // the face drift.
    face->GetBox().SetPosition(FriendsPlace + Vector2(0, 50 * jump));
    face->Object().Transform.SetAngle(isBrushing ? 7 * std::sin(9 * friendsSeconds) : 4 * std::sin(2 * friendsSeconds));
}

// The picture shows where a press leads, not the side that is shown now.
void CoachHud::ShowFlip(bool leadsToFront) {
    flip->Sprite = GetPicture(leadsToFront ? "coach/flip-front" : "coach/flip-back");
}

void CoachHud::ExplainFlip() {
    // The flip field is only the picture inside the button, so the tooltip is given the box of its
    // parent.
    ToolTipSystem::ShowTooltip({{.Text = Key("_MenuTutorial_27"),
                                 .Target = *flip->Object().Parent()->Get<Box>(),
                                 .ShowPointer = true,
                                 .PressesTarget = true}});
}

void CoachHud::OnFrame() {
    wordSeconds -= FrameSeconds();
    saidSeconds += FrameSeconds();
    // The next text comes before the check for hiding, because ShowNext sets wordSeconds back to
    // 2.2. The other way round, a long frame could hide the bubble while a text still waits.
    if (!waiting.empty() && saidSeconds >= ReadingSeconds) ShowNext();
    if (wordSeconds < 0) bubble->Object().SetActive(false);
}

}  // namespace App
