/*
 * Runs one round of brushing as a flight. Animate hands the brush's state to the logic and to the
 * vehicle, while Play gives warnings, counts down and moves the progress on. BeginFinale fixes the
 * distance, Book writes the flight to the profile and finds new rewards, and ShowResult shows what
 * these two left in distance, hasNewReward and progress, so they must run in that order.
 */
#include "games/sky/Sky_LevelManager.h"

#include <algorithm>
#include <cmath>

#include "app/session/ScoreStarSystem.h"
#include "app/session/Sparks.h"
#include "app/shell/AppCanvas.h"
#include "app/shell/Sdk.h"
#include "app/shell/SoundManager.h"
#include "engine/audio/Sounds.h"
#include "games/frame/RoundHud.h"
#include "games/sky/FlightStage.h"
#include "games/sky/Sky_GameData.h"

namespace App {

namespace {

constexpr float BelowVehicle = 580;  // on the page, while it flies at the ceiling
constexpr float LastSeconds = 9;
constexpr int GoodDistance = 750;  // of somebody who brushes every side from first to last

int Rounded(float value) {
    return static_cast<int>(std::nearbyint(value));
}

}  // namespace

void Sky_LevelManager::OnStart() {
    BrushingRound::OnStart();
    SoundManager::ContinueMusic(GetSound("sky/joy"), true, 0.2f, 1);
    // The same multiplier goes to the logic and to the stage, so that both agree on how long the
    // brushing is.
    logics = Sky_LogicSystem(GetSidesTime(), GetRelativityMultiplier());
    stage = &Object().AddChild("Stage").Add<FlightStage>(Sky_GameData::GetActiveProfile()->GetOutfit(),
                                                         GetRelativityMultiplier());
    stage->StarCollected.Add(this, &Sky_LevelManager::CollectStar);
    const Canvas& canvas = AddCanvas(Object().AddChild("Hud"), Cover::Hud);
    Use(canvas.Put<RoundHud>(
        Fill(), RoundHud::Look{.ValuePicture = "icons/star", .HasRestart = true, .WordsTop = BelowVehicle}));
}

void Sky_LevelManager::BeginPlay() {
    // The vehicle is held until here, so the flight begins with the play time.
    stage->GetPlayer().BRAKE = false;
    Hud().Say(Key("_Text_LevelMessage_Brush"), 2);
}

void Sky_LevelManager::Play(const Brushing& brushing) {
    Warn(brushing);
    TimerUpdate();
    stage->ShowProgress(std::min(1.0f, GetPlayedSeconds() / GetPlayTime()));
    // The firework's clock runs only in the last nine seconds, because the first condition ends
    // the test before it is reached. After that there is one every half second.
    if (GetSecondsLeft() > LastSeconds || (untilFirework -= brushing.Seconds) > 0) return;
    untilFirework = 0.5f;
    ShowFirework(stage->Object(), stage->SeenArea());
}

// The words stay as long as the child brushes too fast or presses too hard, and a moment longer.
void Sky_LevelManager::Warn(const Brushing& brushing) {
    // Speed goes before pressure when both are wrong, and pressure counts only while the motor
    // runs. Once SmsBool is off there is no warning, which also ends one that is still shown.
    const BrushAlert warning = !logics.SmsBool                                 ? BrushAlert::None
                               : brushing.IsTooFast                            ? BrushAlert::SlowDown
                               : brushing.IsTooHard && Sdk().IsMotorRunning(1) ? BrushAlert::TooHard
                                                                               : BrushAlert::None;
    // Also true when one warning turns into the other: the old words are ended before the new ones
    // can come.
    if (warning != shownWarning && shownWarning != BrushAlert::None) {
        // What has been said since stays.
        const Wording words = Key(std::string(LineFor(shownWarning).Text));
        // Saying the same words again for one second gives them an end, as they were put up with 0
        // seconds.
        if (Hud().IsSaying(words)) Hud().Say(words, 1);
        shownWarning = BrushAlert::None;
    }
    if (!warnings.Step(warning != BrushAlert::None, brushing.Seconds)) return;
    shownWarning = warning;
    Say(LineFor(warning), 0);
}

void Sky_LevelManager::TimerUpdate() {
    using VoiceType = GlobalSoundManager::VoiceType;
    // Rounded up: 8.2 seconds left count as 9, and 9.3 as 10, which is still before the countdown.
    const auto left = static_cast<int>(std::ceil(GetSecondsLeft()));  // as the clock shows
    if (left >= 1 && static_cast<float>(left) <= LastSeconds) {
        // From here on warnings would talk over the countdown.
        logics.SmsBool = false;
        // Called again and again within a second, but each number is spoken once.
        if (std::exchange(lastCount, left) == left) return;
        // The numbers 1 to 9 are used as voice types directly, so those values of the enum must
        // stay the clips for them.
        GlobalSoundManager::PlayVoiceClip(static_cast<VoiceType>(left));
        // Shown together with the voice, under the same once-only check.
        Hud().CountDown(left);
    } else if (left < 60 && !std::exchange(hasSaidOneMinute, true)) {
        // Said once, when 59 seconds or less are left.
        Say({"_InGame_BrushAlert_OneMinuteLeft", VoiceType::OneMinuteLeft});
    }
}

void Sky_LevelManager::Say(const AlertLine& line, float seconds) {
    GlobalSoundManager::PlayVoiceClip(line.Voice);
    Hud().Say(Key(std::string(line.Text)), seconds);
}

void Sky_LevelManager::Animate(float seconds) {
    using Phase = RoundClock::Phase;
    const Direction side = SideOf(Sdk().GetDirection(1));
    const bool isTooFast = Sdk().GetSpeed(1) == UIKit::BrushingSpeed::Fast;
    // The logic goes on through the finale, so what is still brushed there counts for the sides,
    // though the distance is already fixed.
    const bool isRound = GetPhase() == Phase::Play || GetPhase() == Phase::Finale;
    if (isRound) {
        // Pressure is asked only of an electric brush; with any other, speed alone decides whether
        // the brushing is good.
        const bool isTooHard = Sdk().IsElectric(1) && Sdk().GetPressure(1) == UIKit::BrushingPressure::High;
        const Sky_LogicSystem::News news = logics.Step(side, !isTooFast && !isTooHard, seconds);
        if (news.Boosts > 0) SoundManager::PlaySound(GetSound("sky/boost"));
        if (news.SideComplete != Direction::NONE) {
            GlobalSoundManager::PlayVoiceClip(LineFor(BrushAlert::SideComplete, news.SideComplete).Voice);
        }
        if (news.Says) Say(*news.Says);
        Hud().PointAt(logics.GetBoostedSide());
    }
    // Set in every phase, so the vehicle answers the brush outside the round too, only without a
    // boost. It follows the logic's step, so that a boost shows in the same frame.
    stage->GetPlayer().Brush = {
        .IsBrushing = side != Direction::NONE, .IsTooFast = isTooFast, .IsBoosted = isRound && logics.IsBoosted()};
}

void Sky_LevelManager::CollectStar() {
    if (!IsPlaying()) return;  // nor is it heard behind the result
    SoundManager::PlaySound(GetSound("sky/star"), false, 0.5f);
    // Comes before the number is shown, so that the new star is in it.
    stage->CountStar();
    Hud().ShowValue(stage->GetWorld().StarNum);
}

// Who still rolls on flies no farther.
void Sky_LevelManager::BeginFinale() {
    // Book and ShowResult use this value and not the stage's, so the booked and the shown distance
    // are the same.
    distance = stage->GetDistance();
    // Keeps the logic's warnings quiet during the finale, also after a quit that came before the
    // countdown.
    logics.SmsBool = false;
    Hud().Silence();
    // Who has quit gets no cheer and no confetti; the seconds played are noted instead.
    if (!HasQuit()) {
        GlobalSoundManager::PlayVoiceClip(GlobalSoundManager::VoiceType::Finished);
        SoundManager::PlaySoundEffect(SoundManager::SFXType::Cheer);
        ShowConfetti(stage->Object(), stage->SeenArea());
        return;
    }
    Sky_GameData::GetActiveProfile()->RegisterQuitSession(Rounded(GetPlayedSeconds()));
}

void Sky_LevelManager::Book() {
    Sky_BrusherProfile& child = *Sky_GameData::GetActiveProfile();
    // A copy, because booking the flight overwrites the tiers in place.
    const std::vector<int> before = child.rewardArray;
    Sky_GameData::Instance()->IfAfterLevel = true;
    std::array<int, SideCount> seconds{};
    // Whole seconds are what the profile counts, so each side is rounded by itself.
    std::ranges::transform(logics.GetBrushTime(), seconds.begin(), Rounded);
    child.RegisterGameSession({.Distance = distance, .Stars = stage->GetWorld().StarNum, .SideSeconds = seconds});

    // Tiers can also fall.
    auto& isNew = Sky_GameData::Instance()->NewUnlockedRewards;
    // Every entry is set again, so news from an earlier flight that wasn't looked at is gone. A
    // tier that rose from 2 to 4 is one new reward.
    for (std::size_t i = 0; i < isNew.size(); ++i) isNew[i] = child.rewardArray[i] > before[i];
    hasNewReward = std::ranges::find(isNew, true) != isNew.end();
    // A new reward shows a full bar; otherwise it shows the way to the nearest tier, such as 0.83
    // for 250 of 300 stars.
    progress = hasNewReward ? 1 : child.RetrieveRewardsMaxPercentage();
}

void Sky_LevelManager::ShowResult() {
    const Canvas& canvas = AddCanvas(Object().AddChild("Result"), Cover::Hud);
    canvas.Put<Image>(Fill(), Palette::Ink.WithAlpha(0.35f)).CatchesTouches = false;  // the way out lies below
    auto& page = canvas.Put<ScoreStarSystem>(Fill());
    page.Left.Add(this, [this] { LeaveResult(); });
    // Only a flight that raised a tier offers this second way out.
    if (hasNewReward) {
        GlobalSoundManager::PlayVoiceClip(GlobalSoundManager::VoiceType::NewRewards);
        page.PutWayOut(Key("_NewReward")).Clicked.Add(this, &Sky_LevelManager::ShowRewards);
    }
    page.InputGameData({.SecondsBrushed = logics.GetBrushTime(),
                        .PlayTime = static_cast<int>(GetPlayTime()),
                        .Score = distance,
                        .MaximumPossibleScore = std::max(GoodDistance, distance),
                        .Achievements = static_cast<int>(progress * 100),
                        .PossibleAchievements = 100,
                        .Level = Sky_GameData::GetActiveProfile()->GetTotalReward(),
                        .AsksAboutGame = AsksForOpinion()});
}

void Sky_LevelManager::ShowRewards() {
    // Set before leaving, because the menu looks at it when it opens.
    Sky_GameData::Instance()->GoToRewards = true;
    LeaveResult();
}

}  // namespace App
