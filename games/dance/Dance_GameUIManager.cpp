/*
 * Builds the overlay once in OnCreated and afterwards changes only texts, tints, scales and
 * places, apart from tokens and lesson windows, which come and go. A turn of the arrow takes
 * several frames: UpdateArrow sets the target, OnFrame moves the arrow through TurnArrow, and
 * Arrive recolours it and raises ArrowTurned. The colour that Arrive leaves in the ring is also
 * the one ShowPlayer gives the meter of a player who brushes the shown side. Callers hand in
 * scores and times, and may do so only after OnCreated has made the widgets.
 */
#include "games/dance/Dance_GameUIManager.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "app/shell/AppCanvas.h"
#include "app/shell/SoundButton.h"
#include "app/shell/SoundManager.h"
#include "app/shell/TimeTexts.h"
#include "app/shell/ValuePill.h"
#include "engine/audio/Sounds.h"
#include "engine/graphics/Pictures.h"
#include "engine/motion/Tween.h"
#include "games/frame/BrushingDemo.h"

namespace App {

namespace {

constexpr std::array SideColors{Color::Rgb(0xee2b74), Color::Rgb(0x00b259), Color::Rgb(0x00bce4), Color::Rgb(0x9370b1)};
constexpr std::array SideAngles{0.0f, 180.0f, 90.0f, 270.0f};
constexpr Color BadColor = Color::Rgb(0xff6262);
constexpr Color OtherSideColor{0.5f, 0.5f, 0.5f, 1};

constexpr float TransitionSeconds = 0.5f;
constexpr float StarStep = 36;
constexpr int LastSeconds = 10;

// A triangle wave from 0.8 to 1.2 and back in 2.4 seconds.
float PulseScale(float seconds) {
    // At 0.6 seconds the remainder is 0.5, which gives 0.8 + 0.4 * 0.5 = 1.0 on the way up; at 1.8
    // it is 1.5 and gives 1.0 again on the way down.
    return 0.8f + 0.4f * (1 - std::abs(std::fmod(seconds / 1.2f, 2.0f) - 1));
}

}  // namespace

const std::array<Color, SideCount>& Dance_GameUIManager::GetSideColors() {
    return SideColors;
}

// Returns the inner bar, not the dark frame, so whoever resizes, tints or hides the result leaves
// the frame standing. The inset of 6 takes the corner radius from 25 to 19, which keeps both
// curves parallel.
Image& Dance_GameUIManager::PutSuperMeter(Ground ground, const Place& place) {
    return ground.Put<Image>(place, Shapes::Rounded(25), Palette::Ink.WithAlpha(0.55f))
        .Put<Image>(Fill(6), Shapes::Rounded(19));
}

void Dance_GameUIManager::OnCreated() {
    canvas = &AddCanvas(Object(), Cover::Hud);
    PutArrow();
    PutButtons();
    for (int player = 1; player <= players; ++player) PutPlayer(player);
    // Words and numbers lie above all heads, and beside the arrow once that is there.
    countdown = &PutNotice(At(Anchor::Center, {0, 185}, {640, 190}));
    // Either width starts 125 right of the middle, 10 beyond the edge of the 230 wide arrow. With
    // two players there is less room, as the second panel hangs in the right corner.
    const float room = players == 1 ? 700 : 215;
    notice = &PutNotice(At(Anchor::Top, {125 + room / 2, -30}, {room, 210}));
}

Label& Dance_GameUIManager::PutNotice(const Place& place) const {
    TextStyle huge = Texts::Title;
    huge.Size = 170;
    Label& label = canvas->Put<Label>(place, Wording(), huge, Palette::Paper);
    label.FitBetween(36, huge.Size);
    label.Outline = 12;
    return label;
}

// Later pictures cover earlier ones: the paper disc hides all of the ring but a rim 18 wide, and
// the pulse lies at the very back. The pulse stays clear until Arrive colours it, and the whole
// area stays hidden until the first UpdateArrow.
void Dance_GameUIManager::PutArrow() {
    arrowArea = &canvas->Put<Box>(At(Anchor::Top, {0, -26}, {230, 230}));
    pulse = &arrowArea->Put<Image>(Fill(20), Shapes::Circle(), Colors::Clear);
    arrowArea->Put<Image>(Fill(), Shapes::Circle(), Palette::Ink.WithAlpha(0.45f));
    ring = &arrowArea->Put<Image>(Fill(), Shapes::Circle());
    ring->FillKind = Image::Fill::Round;
    ring->FillAmount = 0;
    arrowArea->Put<Image>(Fill(18), Shapes::Circle(), Palette::Paper);
    arrow = &arrowArea->Put<Image>(Fill(34), GetPicture("dance/arrow"));
    arrowArea->Object().SetActive(false);
}

void Dance_GameUIManager::PutButtons() {
    Image& clock = canvas->Put<Image>(At(Anchor::BottomLeft, {40, 32}, {250, 88}), Shapes::Rounded(44),
                                      Palette::Paper.WithAlpha(0.9f));
    clock.Put<Image>(At(Anchor::Left, {12, 0}, {66, 66}), GetPicture("icons/clock"));
    time = &clock.Put<Label>(Fill({.Left = 84, .Right = 20}), Wording(), Texts::Heading);

    Button& quit = PutIconButton(*canvas, At(Anchor::BottomRight, {-40, 32}, {96, 96}), GetPicture("icons/close"));
    quit.Object().Name = "Quit";
    quit.Clicked.Add(this, [this] { QuitWanted.Raise(); });
    PutSoundButton(*canvas, At(Anchor::BottomRight, {-156, 32}, {96, 96}));
}

// The second player's is the mirror image of the first one's.
void Dance_GameUIManager::PutPlayer(int player) {
    Panel& panel = PanelOf(player);
    const bool isFirst = player == 1;
    const Vector2 corner = isFirst ? Anchor::TopLeft : Anchor::TopRight;
    const float way = isFirst ? 1 : -1;
    Box& area = canvas->Put<Box>(At(corner, {40 * way, -26}, {560, 200}));
    TextStyle style = Texts::Heading;
    style.Alignment = isFirst ? TextAlignment::Left : TextAlignment::Right;
    panel.Name = &area.Put<Label>(At(corner, {0, 0}, {350, 64}), Wording(), style, Palette::Paper);
    panel.Name->FitBetween(28, style.Size);
    panel.Name->Outline = 8;
    const Vector2 end = isFirst ? Anchor::TopRight : Anchor::TopLeft;
    area.Put<Image>(At(end, {-100 * way, 2}, {66, 66}), GetPicture("icons/coin"));
    panel.Coins = &area.Put<Label>(At(end, {0, 0}, {92, 64}), "0", Texts::Heading, Palette::Paper);
    panel.Coins->Outline = 8;

    panel.Super = &PutSuperMeter(area, At(corner, {0, -72}, {560, 50}));
    panel.Super->Object().SetActive(false);
    for (std::size_t i = 0; i < panel.Stars.size(); ++i) {
        // Stars stand 45 apart, so the twelfth starts at 11 * 45 + 4 = 499 and ends at 545, inside
        // the area's 560.
        const float x = way * (StarStep * 1.25f * static_cast<float>(i) + 4);
        panel.Stars[i] = &area.Put<Image>(At(corner, {x, -130}, {46, 46}), GetPicture("icons/star"));
        panel.Stars[i]->Object().Name = fmt::format("SuperStar_{}", i + 1);
        panel.Stars[i]->Object().SetActive(false);
    }

    panel.Alert =
        &canvas->Put<Label>(At(Anchor::Center, {-630 * way, 185}, {480, 170}), Wording(), Texts::Title, Palette::Paper);
    panel.Alert->FitBetween(36, Texts::Title.Size);
    panel.Alert->Outline = 10;
    panel.Alert->Object().Transform.SetAngle(8 * way);
    panel.Alert->Object().SetActive(false);
}

void Dance_GameUIManager::UpdateArrow(Direction side) {
    SoundManager::ContinueSound(SoundManager::SFXType::SwitchSide);
    if (!arrowArea->Object().IsActiveItself()) {
        arrowArea->Object().SetActive(true);
        arrow->Tint = Palette::Stone;
    }
    // Must read the old target before the next line replaces it. The first turn has none and
    // starts from 0.
    fromAngle = target == Direction::NONE ? 0 : ForSide(SideAngles, target);
    target = side;
    turnSeconds = TransitionSeconds;
}

// Blends the angles as plain numbers: from 0 to 180 the arrow stands at 90 after a quarter of a
// second, and from 270 to 0 it goes back through 180. The clamp catches a last frame that runs
// past the end, and the check at the top lets Arrive run once for each finished turn.
void Dance_GameUIManager::TurnArrow() {
    if (turnSeconds <= 0) return;
    turnSeconds -= FrameSeconds();
    const float share = std::clamp(1 - turnSeconds / TransitionSeconds, 0.0f, 1.0f);
    arrow->Object().Transform.SetAngle(std::lerp(fromAngle, ForSide(SideAngles, target), share));
    if (turnSeconds <= 0) Arrive();
}

void Dance_GameUIManager::Arrive() {
    arrow->Tint = ring->Tint = pulse->Tint = ColorOf(target);
    GameObject& wave = pulse->Object();
    // Tweens of an earlier wave would otherwise go on changing the scale that is set anew here.
    Tweens::Current().KillAllOf(wave);
    wave.Transform.SetScale(1);
    Tween::Scale(wave, 4, TransitionSeconds);
    Tween::Fade(*pulse, 0, TransitionSeconds);
    ArrowTurned.Raise(target);
}

void Dance_GameUIManager::ShowCountdown(int number) const {
    Pop(*countdown, number == 0 ? Key("_START") : Wording(std::to_string(number)));
}

void Dance_GameUIManager::Pop(Label& label, Wording text) {
    label.SetText(std::move(text));
    GameObject& object = label.Object();
    Tweens::Current().KillAllOf(object);
    object.Transform.SetScale(0.5f);
    Tween::Scale(object, 1, 0.25f);
}

void Dance_GameUIManager::ShowTimeLeft(float left) {
    // Rounds up, so 9.2 seconds read as 10, and 0 appears only when the time is up.
    const int whole = std::max(0, static_cast<int>(std::ceil(left)));
    // The texts change only with the whole second; otherwise Pop would start its growth again on
    // each call.
    if (std::exchange(shownSeconds, whole) == whole) return;
    time->SetText(LengthText(whole));
    countdown->SetText(Wording());  // has been read by now
    if (whole > 0 && whole <= LastSeconds) return Pop(*notice, std::to_string(whole));
    // The words for the minute stay for two counts, 61 and 60. Any other value clears the notice,
    // including the 1 that still stands there when 0 comes.
    notice->SetText(whole == 60 || whole == 61 ? Key("_ONEMINUTELEFT") : Wording());
}

void Dance_GameUIManager::ShowName(int player, const std::string& name) const {
    panels[static_cast<std::size_t>(player - 1)].Name->SetText(name);
}

void Dance_GameUIManager::ShowPlayer(int player, const Dance_LogicSystem& logic) {
    Panel& panel = PanelOf(player);
    const int coins = logic.GetCoins();
    if (std::exchange(panel.ShownCoins, coins) != coins) {
        panel.Coins->SetText(std::to_string(coins));
        LetJump(*panel.Coins);
    }
    const float share = std::min(logic.GetSuperShare(), 1.0f);
    using enum Dance_LogicSystem::SuccessState;
    // Up to 0.06 the bar would be at most 33.6 of 560 wide, less than the 38 that its two round
    // ends take.
    panel.Super->Object().SetActive(share > 0.06f);
    // The second player's bar grows from the right: a share of 0.25 starts at 0.75.
    panel.Super->GetBox().SetPlace(player == 1 ? Part({{0, 0}, {share, 1}}, 6) : Part({{1 - share, 0}, {share, 1}}, 6));
    panel.Super->Tint = logic.GetScoringState() == GOOD ? ring->Tint
                        : logic.GetScoringState() == OK ? OtherSideColor
                                                        : BadColor;
}

void Dance_GameUIManager::AddStar(int player) {
    Panel& panel = PanelOf(player);
    // StarCount is both the number of stars lit and the index of the next one; after the twelfth,
    // further calls change nothing.
    if (panel.StarCount >= panel.Stars.size()) return;
    Image& star = *panel.Stars[panel.StarCount++];
    star.Object().SetActive(true);
    star.Object().Transform.SetScale(2);
    star.Object().Transform.SetAngle(180);
    star.Tint.A = 0.5f;
    Tween::Scale(star.Object(), 1, 1);
    Tween::Turn(star.Object(), -180, 1);
    Tween::Fade(star, 1, 1);
}

void Dance_GameUIManager::ShowAlert(int player, Wording text) const {
    Label& alert = *panels[static_cast<std::size_t>(player - 1)].Alert;
    alert.Object().SetActive(!text.IsEmpty());
    if (!text.IsEmpty()) alert.SetText(std::move(text));
}

// Spins for 0.9 seconds, then shrinks while it flies to the top edge for another 0.5. The picture
// destroys itself at the end of the flight, so no member has to hold it.
void Dance_GameUIManager::ShowToken() const {
    SoundManager::ContinueSound(GetSound("effects/Token"));
    GameObject& token = canvas->Put<Image>(At(Anchor::Center, {0, 30}, {190, 190}), GetPicture("icons/token")).Object();
    token.Transform.SetScale(0.2f);
    Tween::Scale(token, 1.4f, 0.3f);
    Tween::Turn(token, 360, 0.9f);
    Tween::Scale(token, 0.3f, 0.5f).SetDelay(0.9f);
    Tween& flight = Tween::MoveY(token, canvas->GetBox().GetSize().Y / 2, 0.5f).SetDelay(0.9f);
    flight.Done.Add(&token, [&token] { token.Destroy(); });
}

// Ids count from 0 and the text keys from 1, so id 0 shows _TUTORIAL1. With NONE there is no demo
// and the window is lower. An earlier lesson goes first, as only one window is remembered.
void Dance_GameUIManager::ShowLesson(int id, Direction side) {
    HideLesson();
    // Nobody else's name is there: only who dances alone is taught.
    Image& window =
        PutPanel(*canvas, At(Anchor::TopRight, {-40, -26}, {480, side == Direction::NONE ? 330.0f : 540.0f}));
    lesson = window.Object();
    window.CatchesTouches = false;
    window
        .Put<Label>(Along(Anchor::Bottom, side == Direction::NONE ? 280 : 150, 20),
                    Key(fmt::format("_TUTORIAL{}", id + 1)), Texts::Heading)
        .FitBetween(28, 44);
    if (side != Direction::NONE) window.Put<BrushingDemo>(At(Anchor::Top, {0, -20}, {340, 340})).PlayAnimation(side);
    window.Object().Transform.SetScale(0.6f);
    Tween::Scale(window.Object(), 1, 0.3f);
}

void Dance_GameUIManager::HideLesson() {
    if (lesson) lesson->Destroy();
}

void Dance_GameUIManager::OnFrame() {
    seconds += FrameSeconds();
    TurnArrow();
    for (int player = 1; player <= players; ++player) {
        // One clock drives all alerts, hidden ones too, so they beat in step whenever they appear.
        PanelOf(player).Alert->Object().Transform.SetScale(PulseScale(seconds));
    }
}

}  // namespace App
