/*
 * Runs one level, from loading the picture to the question whether to keep it. OnStart sets the
 * scene and OpenPicture loads; Play then paints each piece of brushing and decides whether the
 * level ends or a question comes up. A question pauses the level until Answer, which the popup
 * calls, or Animate when the child brushes on or stays silent. Book puts the finished round into
 * the profile, and ShowResult leads through Cheer and ShowScore to KeepPicture. Paint_GameColor
 * carries the colours in and the news out to the menu.
 */
#include "games/paint/Paint_LevelSceneManager.h"

#include <algorithm>
#include <array>
#include <string>
#include <utility>

#include "app/session/AlertLine.h"
#include "app/session/MiniGameNuboTokenManagement.h"
#include "app/session/ScoreFormula.h"
#include "app/session/Sparks.h"
#include "app/shell/AppCanvas.h"
#include "app/shell/AppSystem.h"
#include "app/shell/GlobalSoundManager.h"
#include "app/shell/GlobalUIController.h"
#include "app/shell/Sdk.h"
#include "app/shell/SoundManager.h"
#include "app/shell/WallClock.h"
#include "engine/audio/Sounds.h"
#include "engine/core/Waits.h"
#include "engine/graphics/MayLeaveScreen.h"
#include "engine/graphics/Pictures.h"
#include "engine/motion/Tween.h"
#include "games/frame/ChildSync.h"
#include "games/frame/RoundHud.h"
#include "games/paint/PaintLevelPages.h"
#include "games/paint/Paint_GameColor.h"
#include "games/paint/Paint_Reward.h"
#include "games/paint/Paint_SaveDataManager.h"

namespace App {

namespace {

constexpr float LongestPlay = 240;     // then the child is asked whether to stop
constexpr float PatienceSeconds = 60;  // for an answer, and until the next question
constexpr float Forgiven = 2;          // seconds that a side may lack when the time is up
constexpr float NearlyDone = 0.8f;     // of a side: the rest comes by itself
constexpr Color LastPaper = Color::Rgb(0xd6ecfb);
constexpr int SplashOrder = -100;

Paint_PlayerInfo& Child() {
    return *Paint_SaveDataManager::GetActiveProfile();
}

}  // namespace

void BuildPaintLevel(GameObject& root) {
    root.Add<Paint_LevelSceneManager>();
}

void Paint_LevelSceneManager::OnStart() {
    BrushingRound::OnStart();
    // One second less than the full time is enough: 29 where a side has 30.
    sideTarget = GetSidesTime() - 1;
    // A play time of 120 seconds leads to the question at 240, one of 240 to the question at 300,
    // so it never falls together with the end of the play time.
    asksToStopAt = std::max(LongestPlay, GetPlayTime() + PatienceSeconds);
    prompts.emplace(sideTarget);
    GameObject& eye = Object().AddChild("Camera");
    eye.Transform.Position.Z = -10;
    camera = &eye.Add<Camera>();
    camera->HalfHeight = 10;
    camera->ClearColor = Colors::White;
    canvas = &AddCanvas(Object().AddChild("Hud"), Cover::Hud);
    Use(canvas->Put<RoundHud>(Fill(), RoundHud::Look{.HasSides = false}));
    StartRoutine(OpenPicture());
}

Task<> Paint_LevelSceneManager::OpenPicture() {
    // Kept for KeepPicture, because booking the round moves currentImage on.
    painted = Child().currentImage;
    co_await AppSystem::LoadPictures(PaintImage::FolderOf(painted));
    picture = &Object().AddChild("Picture").Add<Paint_PaintController>(painted, GetSidesTime());
    if (!picture->IsSound()) {
        // Tells the menu why the level is over already. Pots and tool are not made in this case.
        Paint_GameColor::Instance()->HasFailed = true;
        Quit();
        co_return;
    }
    const PaintColours colours = Paint_GameColor::Instance()->Colours;
    picture->SetFinalColours(BySide(colours));
    pots = &AddCanvas(Object().AddChild("Pots")).Put<PaintPots>(Fill(), colours);
    tool = &Object().AddChild("Tool").Add<Paint_PaintManager>(*camera, *picture, BySide(colours));
}

// Needs the picture, pots and tool from OpenPicture, so it may only run once that is through.
void Paint_LevelSceneManager::Play(const Brushing& brushing) {
    const SideTimes::Seconds& valid = Sides().GetValid();
    const bool isBrushing = brushing.Side != Direction::NONE;
    const float sideSeconds = isBrushing ? ForSide(valid, brushing.Side) : 0;
    camera->ClearColor = Mix(Colors::White, LastPaper, std::min(1.0f, GetPlayedSeconds() / GetPlayTime()));
    tool->Step(brushing.Side, brushing.IsTooFast, brushing.Seconds, sideSeconds);
    if (isBrushing) pots->SetProgress(brushing.Side, sideSeconds / sideTarget);

    if (!brushing.IsAway) Prompt(brushing);
    // The time before and after this step; the end of the play time lies between the two in one
    // step only, so its question comes once.
    const float before = std::exchange(played, GetPlayedSeconds());
    // Only a brush that rests is asked about again.
    if (isBrushing && before >= std::max(LongestPlay, GetPlayTime())) asksToStopAt = played + PatienceSeconds;
    // The weakest side decides: with a target of 29, sides of 29, 29, 29 and 12 seconds still lack
    // 17.
    const float missing = sideTarget - std::ranges::min(valid);
    if (missing <= 0) {
        EndPlay();
    } else if (before < GetPlayTime() && played >= GetPlayTime()) {
        // With a target of 29, a weakest side of 27 seconds ends the level here, and one of 26
        // leads to the question.
        missing <= Forgiven ? EndPlay() : Ask(false);
    } else if (played >= asksToStopAt) {
        asksToStopAt += PatienceSeconds;  // who wants a little more may put the brush down, too
        Ask(true);
    }
}

void Paint_LevelSceneManager::Prompt(const Brushing& brushing) {
    // Read before Step, which may close the box. The line is silenced only if the box has closed
    // and no new alert takes its place.
    const bool wasBoxShown = prompts->IsBoxShown();
    const PaintPrompts::Prompt prompt = prompts->Step({.Side = brushing.Side,
                                                       .IsTooFast = brushing.IsTooFast,
                                                       .IsTooHard = brushing.IsTooHard,
                                                       .Seconds = Sides().GetValid(),
                                                       .IsBeforeTarget = GetSecondsLeft() > 0},
                                                      brushing.Seconds);
    if (prompt.Alert != BrushAlert::None) {
        Say(prompt);
    } else if (wasBoxShown && !prompts->IsBoxShown()) {
        Hud().Silence();
    }
}

void Paint_LevelSceneManager::Say(const PaintPrompts::Prompt& prompt) {
    const auto [text, voice] = LineFor(prompt.Alert, prompt.Side);
    Hud().Say(Key(std::string(text)));
    GlobalSoundManager::PlayVoiceClip(voice);
    if (prompt.Alert == BrushAlert::SideComplete) {
        SoundManager::ContinueSound(GetSound("effects/Clean"));
        ShowSparks(Object(), tool->GetPosition(), Shapes::Of(Shapes::Icon::Star), Palette::Sun, 16, 0.7f);
    }
    // A finished side and a milestone both leave a blot, but only a milestone goes on to the sound
    // and the token below.
    if (prompt.IsMilestone || prompt.Alert == BrushAlert::SideComplete) Splash(prompt.Side);
    if (!prompt.IsMilestone) return;
    SoundManager::ContinueSound(SoundManager::SFXType::SwitchSide);
    MiniGameNuboTokenManagement& tokens = *MiniGameNuboTokenManagement::Instance();
    if (!tokens.CanCollect()) return;
    tokens.Collect();
    ShowToken(Object(), {0, 0}, camera->HalfHeight);
}

// Places are shares of the visible area and are used in turn, as are the three blot pictures, each
// turned 70 degrees further. The ninth blot is back at the first place, but with picture 2 and at
// 560 degrees, so it does not look like the first.
void Paint_LevelSceneManager::Splash(Direction side) {
    constexpr std::array places{Vector2(0.06f, 0.79f), Vector2(0.95f, 0.7f), Vector2(0.1f, 0.27f),
                                Vector2(0.93f, 0.33f), Vector2(0.7f, 0.88f), Vector2(0.03f, 0.52f),
                                Vector2(0.97f, 0.5f),  Vector2(0.32f, 0.9f)};
    const Rect seen = camera->SeenArea();
    const Color colour = ForSide(BySide(Paint_GameColor::Instance()->Colours), side);
    GameObject& object = Object().AddChild("Splash");
    object.Transform.Position = seen.Position + places[static_cast<std::size_t>(splashes) % places.size()] * seen.Size;
    object.Transform.SetAngle(70 * static_cast<float>(splashes));
    object.Add<MayLeaveScreen>();
    SpriteRenderer& blot = object.Add<SpriteRenderer>(GetPicture("paint/tool/splat-" + std::to_string(splashes % 3)));
    blot.OrderInLayer = SplashOrder;
    blot.Tint = Mix(colour, Colors::White, 0.55f);
    object.Transform.SetScale(0);
    Tween::Scale(object, 1, 0.5f).SetCurve(Curve::OutBack);
    ++splashes;
}

void Paint_LevelSceneManager::Ask(bool toStop) {
    const std::string key = toStop ? "_InGameAlert_OverTime" : "_InGameAlert_TargetTimeReached";
    isStopQuestion = toStop;
    IsPaused = true;
    // Each question gets its full patience, whatever the one before has used up.
    unanswered = 0;
    if (!toStop) GlobalSoundManager::PlayVoiceClip(GlobalSoundManager::VoiceType::QuitGame);
    tool->Pause();
    GlobalUIController::ShowPopup({.Text = Key(key + "_Text"),
                                   .Header = Key(key + "_Header"),
                                   .ConfirmLabel = Key(key + "_Confirm"),
                                   .CancelLabel = Key(key + "_Cancel")},
                                  Receiver(this, &Paint_LevelSceneManager::Answer));
}

void Paint_LevelSceneManager::Answer(PopupAnswer answer) {
    // Only the first answer to a question counts; a later one finds the pause lifted and does
    // nothing.
    if (!std::exchange(IsPaused, false)) return;
    const bool isConfirmed = answer == PopupAnswer::Confirm;
    // The two questions are put the opposite way round: Confirm ends the level when asked whether
    // to stop, and Cancel ends it when asked whether to go on.
    if (isConfirmed == isStopQuestion) EndPlay();
}

// Whoever brushes on wants to go on. Where nobody answers, the level ends, and counts.
void Paint_LevelSceneManager::Animate(float seconds) {
    if (!IsPaused) return;
    const bool isBrushing = SideOf(Sdk().GetDirection(1)) != Direction::NONE;
    // Brushing can answer only the question at the end of the play time; the one whether to stop
    // needs a tap or runs out.
    const bool goesOn = !isStopQuestion && paintsOn.Step(isBrushing, seconds);
    if (!goesOn && (unanswered += seconds) < PatienceSeconds) return;
    GlobalUIController::ForceHideAlertPopup();
    // Brushing on confirms that the child continues. Silence gets the answer that ends the level,
    // which is Confirm for the stop question and Cancel for the other.
    Answer(goesOn || isStopQuestion ? PopupAnswer::Confirm : PopupAnswer::Cancel);
}

void Paint_LevelSceneManager::Book() {
    tool->Pause();
    for (const Direction side : AllSides) {
        // With a target of 29 seconds, a side is completed from 23.2 on. This changes only the
        // picture; the seconds booked below stay those that were brushed.
        if (ForSide(Sides().GetValid(), side) >= NearlyDone * sideTarget) picture->Finish(side);
    }
    SoundManager::ContinueSound(GetSound("effects/LevelUp"));
    const Paint_Reward::Outcome outcome = Paint_Reward::Book(
        Child(), {.Seconds = Sides().GetValid(), .SidesTime = GetSidesTime(), .Played = GetPlayedSeconds()}, Now());
    Paint_GameColor::Instance()->HasNewChapter = outcome.HasNewChapter;
    Paint_GameColor::Instance()->NewRewards = outcome.NewRewards;
    rewards = outcome.Rewards;
    if (!outcome.NewRewards.empty()) GlobalSoundManager::PlayVoiceClip(GlobalSoundManager::VoiceType::NewRewards);
}

void Paint_LevelSceneManager::ShowResult() {
    Hud().Object().SetActive(false);
    pots->Object().SetActive(false);
    tool->Object().SetActive(false);
    StartRoutine(Cheer());
}

// The round is kept; first the child sees what it has painted.
Task<> Paint_LevelSceneManager::Cheer() {
    // Whoever has quit gets no confetti, but still sees the picture and the score.
    if (!HasQuit()) {
        ShowConfetti(Object(), camera->SeenArea());
        SoundManager::PlaySoundEffect(SoundManager::SFXType::Cheer);
    }
    Tween::PunchScale(picture->Object(), {0.08f, 0.08f}, 1.5f, 4);
    co_await GameTime(1800ms);
    ShowScore();
}

void Paint_LevelSceneManager::ShowScore() {
    const auto playTime = static_cast<int>(GetPlayTime());
    result = &canvas->Put<PaintResult>(
        Fill(), ScoreStarSystem::Result{.SecondsBrushed = Sides().GetValid(),
                                        .PlayTime = playTime,
                                        .Score = ScoreFormula().CalculateScore(Sides().GetValid(), 0, playTime),
                                        .Achievements = rewards,
                                        .PossibleAchievements = 9,
                                        .Level = Child().Progress.level,
                                        .AsksAboutGame = AsksForOpinion()});
    // A new chapter is celebrated in the menu, whichever way leads there.
    const Paint_GameColor& visit = *Paint_GameColor::Instance();
    if (!visit.NewRewards.empty() && !visit.HasNewChapter) {
        // The button only notes the wish for the menu. The child still passes the question about
        // the picture.
        result->PutWayOut(Key("_NewReward")).Clicked.Add(this, [] {
            Paint_GameColor::Instance()->GoesToRewards = true;
        });
    }
    // Leaving the score does not leave the level yet: it brings the question, and the answer goes
    // to KeepPicture.
    result->ScoreLeft.Add(this, [this] { result->Ask(Key("_SYITTG")); });
    result->Answered.Add(this, &Paint_LevelSceneManager::KeepPicture);
}

// One that hangs there already is replaced only after a second question.
void Paint_LevelSceneManager::KeepPicture(bool isWanted) {
    Paint_PlayerInfo::Image& image = Child().Images[static_cast<std::size_t>(painted)];
    // The first Yes over a kept picture sets isReplacing and asks again; the second finds it set
    // and goes on. A No goes straight through at either question.
    if (isWanted && image.IsSaved && !std::exchange(isReplacing, true)) return result->Ask(Key("_AYSIW"));
    // The next picture comes in fresh colours.
    const PaintColours colours = std::exchange(Paint_GameColor::Instance()->Colours, Paint_GameColor::Draw());
    // After a No nothing is stored here; the game itself was counted in Book.
    if (isWanted) {
        for (const Direction side : AllSides) picture->Finish(side);  // as it hangs there
        image.IsSaved = true;
        image.Colours = colours;
        ChildStore::Instance()->SAVE();
        ChildSync::Instance()->SendScore();
    }
    LeaveResult();
}

}  // namespace App
