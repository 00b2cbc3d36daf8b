/*
 * Plays one round, from building the world to the page with the result. BuildWorld waits for
 * pictures over several frames and makes the hero last, so a hero that is there means the rest is
 * there too; IsReady and Animate rely on that. Play passes the brushing to the attack and answers
 * its news with sounds, tokens and advice, while Animate moves light, hero and beam. Book has to
 * run before ShowResult, because it works out the score and achievements that the page shows.
 */
#include "games/shooter/ShooterLevel.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "app/session/ImpatientHop.h"
#include "app/session/LocalNotificationController.h"
#include "app/session/MiniGameNuboTokenManagement.h"
#include "app/session/ScoreStarSystem.h"
#include "app/session/Sparks.h"
#include "app/shell/AppCanvas.h"
#include "app/shell/AppSystem.h"
#include "app/shell/Sdk.h"
#include "app/shell/SoundManager.h"
#include "app/shell/WallClock.h"
#include "engine/audio/Sounds.h"
#include "engine/core/Waits.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/MayLeaveScreen.h"
#include "engine/graphics/Pictures.h"
#include "engine/graphics/Screen.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Look.h"
#include "games/frame/ChildSync.h"
#include "games/frame/RoundHud.h"
#include "games/shooter/EnemyFigures.h"
#include "games/shooter/HeroBeam.h"
#include "games/shooter/HeroFigure.h"
#include "games/shooter/Onlookers.h"
#include "games/shooter/Scenery.h"
#include "games/shooter/SideArrows.h"

namespace App {

namespace {

constexpr float WorldHeight = 19.2f;
constexpr float HeroSize = 0.25f / 2.2f;  // of the screen's width, for one unit of its picture
constexpr float HeroHeight = 0.4f;        // above the middle, so that its arms are there

constexpr float LongestCharge = 5;
constexpr float PraiseUntil = 110;  // seconds
constexpr float SecondsPerPraise = 7;
constexpr int KillsPerToken = 5;
constexpr float AMoment = 1.1f;  // for which words stay after their reason has gone
constexpr float TopScoreLevel = 13;

Rect SeenArea() {
    const Vector2 screen = Screen::Current().Size();
    // The height is fixed and the width follows the screen: 1080 by 1920 gives a world 10.8 wide.
    const float width = WorldHeight * screen.X / screen.Y;
    return {{-width / 2, -WorldHeight / 2}, {width, WorldHeight}};
}

// At which pictures are read ahead, for a scale in the world.
float ToPageScale(float scale, const Rect& area) {
    // Measures against the longer edge: on a tall screen the scale stays as it is, while an area
    // of 25.6 by 19.2 turns 1 into 0.75.
    return scale * WorldHeight / std::max(area.Size.X, area.Size.Y);
}

}  // namespace

void ShooterLevel::OnStart() {
    BrushingRound::OnStart();
    canvas = &AddCanvas(Object().AddChild("Hud"), Cover::Hud);
    Use(canvas->Put<RoundHud>(Fill(), RoundHud::Look{.ValuePicture = GetEnemyFolder() + "/up-0", .HasSides = false}));
    if (game.FadesScenes) {
        // Begins black, clears within a second and then removes itself; touches pass through it
        // meanwhile.
        Image& cover = canvas->Put<Image>(Fill(), Colors::Black);
        cover.CatchesTouches = false;
        Tween::Fade(cover, 0, 1).Done.Add(&cover, [&cover] { cover.Object().Destroy(); });
    }
    // Returns before the world stands, so what runs in the next frames must expect a missing hero.
    StartRoutine(BuildWorld());
}

std::string ShooterLevel::GetEnemyFolder() const {
    // Places are counted from 0. A game with one kind of enemy can leave SecondEnemiesFrom at its
    // high default, but the list needs at least one entry.
    const bool isFar = ShooterVisit::Instance()->CurrentSelectedLevel >= game.SecondEnemiesFrom;
    return std::string(isFar ? game.Enemies.back() : game.Enemies.front());
}

// Only with the pictures of this hero and this place, which are read meanwhile.
Task<> ShooterLevel::BuildWorld() {
    const int place = ShooterVisit::Instance()->CurrentSelectedLevel;
    const std::string heroFolder = game.GetHero(ShooterVisit::Child().Image);
    const std::string placePicture = game.GetPlace(place);
    const Rect area = SeenArea();
    // A picture 2.2 units wide takes a quarter of the screen's width; in a world 10.8 wide the
    // scale is about 1.23.
    const float heroScale = HeroSize * area.Size.X;
    const float enemyScale = EnemyFigures::GetLargestScale(area);
    co_await AppSystem::LoadPictures(heroFolder, ToPageScale(heroScale, area));
    co_await AppSystem::LoadPictures(GetEnemyFolder(), ToPageScale(enemyScale, area));
    co_await AppSystem::LoadPictures("shooter-shock", ToPageScale(enemyScale, area));
    // Takes the last part off the path, since GetPlace names a picture and here its folder is
    // wanted.
    co_await AppSystem::LoadPictures(placePicture.substr(0, placePicture.rfind('/')));

    const int level = ShooterVisit::Child().Progress.level;
    // Has to be there before the enemy figures, which are built on it.
    attack = game.MakeAttack(Loop::Current().GetRandom(), level, GetRelativityMultiplier());
    GameObject& eye = Object().AddChild("Camera");
    eye.Transform.Position.Z = -10;
    // Half the height that SeenArea reckons with, so that the area and the screen match.
    eye.Add<Camera>().HalfHeight = WorldHeight / 2;
    GameObject& ground = Object().AddChild("Place");
    ground.Add<MayLeaveScreen>();  // at its edges, where enemies come from
    scenery = &ground.Add<Scenery>(placePicture, area);
    onlookers = &ground.AddChild("Onlookers").Add<Onlookers>(area);
    figures = &ground.AddChild("Enemies").Add<EnemyFigures>(
        *attack,
        EnemyFigures::Look{.Pictures = GetEnemyFolder(), .Wounded = game.WoundedEnemy, .Shock = GetBeamColor()}, area);
    beam = &Object().AddChild("Beam").Add<HeroBeam>(std::string(game.Name));
    if (game.HasArrows) {
        const Color tint = place == game.BrightPlace ? Color(0.2f, 0.2f, 0.3f, 0.75f) : Colors::White;
        arrows = &Object().AddChild("Arrows").Add<SideArrows>(area, tint);
    }
    GameObject& middle = Object().AddChild("Hero");
    middle.Transform.Position = {0, HeroHeight, 0};
    middle.Transform.SetScale(heroScale);
    // Set after the last wait and after everything that Animate uses. Made any earlier, it would
    // let the countdown begin in an unfinished world.
    hero = &middle.Add<HeroFigure>(heroFolder, game.HeroPictures);
    if (!game.Opening.empty()) SoundManager::ContinueSound(GetSound(std::string(game.Opening)));
}

// A moment to look around before the countdown.
bool ShooterLevel::IsReady() {
    if (hero == nullptr) return false;
    // Starts with the finished world, so slow loading doesn't eat up this second.
    readySeconds += FrameSeconds();
    return readySeconds >= 1;
}

void ShooterLevel::Count(int number) {
    BrushingRound::Count(number);
    if (number > 0) Hud().Say(Key("_Shooter_GETREADY"));
}

void ShooterLevel::BeginPlay() {
    // Takes away the words that the countdown has put up.
    Hud().Silence();
}

void ShooterLevel::Play(const Brushing& brushing) {
    const bool isGood = brushing.Speed == UIKit::BrushingSpeed::Good;
    // One step can bring several pieces of news, and each is answered in turn.
    for (const Attack::News& news : attack->Step({.Seconds = brushing.Seconds,
                                                  .Side = brushing.Side,
                                                  .IsGood = isGood,
                                                  .IsHeroReady = hero->IsReady(),
                                                  .Brushed = Sides().GetAll(),
                                                  .SideSeconds = GetSidesTime()})) {
        if (news.Fate == Attack::Fate::Beaten) {
            Beat(news.Enemy);
        } else {
            hero->Hurt();
            SoundManager::ContinueSound(SoundManager::SFXType::Hit);
        }
    }
    // Advice follows the news in a fixed order: Warn comes before HelpWithSides and so sees what
    // that has decided one step earlier.
    Charge(brushing);
    Praise();
    Warn(brushing);
    if (game.HelpsWithSides && !brushing.IsAway) HelpWithSides(brushing);
    WatchClock();
    // Games without arrows are done here.
    if (arrows == nullptr) return;
    std::array<float, SideCount> left{};
    // A side brushed for 7.5 of 30 s has 0.75 left. Brushing beyond its share brings the value
    // below zero.
    for (std::size_t side = 0; side < left.size(); ++side) left[side] = 1 - Sides().GetAll()[side] / GetSidesTime();
    arrows->SetValues(left);
}

void ShooterLevel::Beat(std::size_t enemy) {
    SoundManager::ContinueSound(GetSound(game.GetPath("Gone")));
    // Beating the last of a group is praised in the games that want it, and not in the late part
    // of the scene.
    if (attack->GetEnemies()[enemy].EndsEntry && game.CheersForEntries && sceneSeconds < PraiseUntil) {
        Hud().Say(Wording("%1 +100").With("%1", Key("_Shooter_WELLDONE")), 2, false);
        GlobalSoundManager::PlayVoiceClip(VoiceType::WellDone);
        SoundManager::ContinueSound(GetSound("effects/Clean"));
    }
    ++kills;
    Hud().ShowValue(kills);
    // With TokenKill 1 the kills 1, 6 and 11 bring a token, with 0 the kills 5, 10 and 15. The
    // count is raised first, so it is never 0 here.
    if (kills % KillsPerToken == game.TokenKill) GiveToken(enemy);
}

void ShooterLevel::GiveToken(std::size_t enemy) {
    // When no more may be collected, no token is shown either.
    if (!MiniGameNuboTokenManagement::Instance()->CanCollect()) return;
    MiniGameNuboTokenManagement::Instance()->Collect();
    ShowToken(Object(), game.DoesTokenFly ? figures->GetPlace(enemy) : Vector2(0, HeroHeight), WorldHeight / 2);
}

void ShooterLevel::Charge(const Brushing& brushing) {
    // Five seconds of good brushing fill the charge. Without a side a full one is gone after 1 s,
    // at a wrong speed after about 1.7 s. The side is asked first, so the speed doesn't matter
    // when there is none.
    const float change = brushing.Side == Direction::NONE               ? -5.0f
                         : brushing.Speed == UIKit::BrushingSpeed::Good ? 1.0f
                                                                        : -3.0f;
    charge = std::clamp(charge + change * brushing.Seconds, 0.0f, LongestCharge);
}

Color ShooterLevel::GetBeamColor() const {
    // Levels count from 1 and colours from 0: with three colours, level 4 has the first one again.
    const auto level = static_cast<std::size_t>(ShooterVisit::Child().Progress.level - 1);
    const Color color = game.BeamColors[level % game.BeamColors.size()];
    // Without a charged colour this mixes the colour with itself and changes nothing. With one, a
    // charge of 2.5 s stands halfway.
    return Mix(color, game.ChargedBeam.value_or(color), charge / LongestCharge);
}

void ShooterLevel::Animate(float seconds) {
    if (hero == nullptr) return;
    ShowArc();
    const RoundClock::Phase phase = GetPhase();
    // Counts the countdown too, so the limit for praise is measured from its start and not from
    // the first brushing.
    if (phase == RoundClock::Phase::Countdown || phase == RoundClock::Phase::Play) sceneSeconds += seconds;
    // Relies on the order of the phases: those before the finale let the hero follow the brush.
    if (phase < RoundClock::Phase::Finale) return FollowBrush();
    beam->Stop();
    if (phase == RoundClock::Phase::Finale) attack->Rest(seconds);
}

void ShooterLevel::ShowArc() const {
    const float progress = std::min(1.0f, GetPlayedSeconds() / GetPlayTime());
    // The square holds the evening back: at half the round a quarter of the late light is there,
    // at 0.9 about four fifths.
    scenery->SetLight(Mix(Colors::White, game.LateLight, progress * progress));
    onlookers->Come(progress);
}

// The hero answers from the first moment on, also while the numbers are counted
// down.
void ShooterLevel::FollowBrush() {
    const Direction side = SideOf(Sdk().GetDirection(1));
    const UIKit::BrushingSpeed speed = Sdk().GetSpeed(1);
    hero->Face(side);
    // It hops now and then while it waits for the brush.
    waiting = side == Direction::NONE ? waiting + FrameSeconds() : 0;
    // Reckoned from HeroHeight each time, so that hops don't add up.
    hero->Object().Transform.Position.Y = HeroHeight + 0.5f * ImpatientHop(waiting);
    // Without asking whether the hero is ready, stun and sound would start again in every frame of
    // fast brushing.
    if (game.DoesHasteStun && speed == UIKit::BrushingSpeed::Fast && hero->IsReady()) {
        hero->Hurt(true);
        SoundManager::ContinueSound(SoundManager::SFXType::Alert);
    }
    // Three cases: no side stops the beam, a wrong speed only hums where a good beam is needed,
    // and otherwise it shines, told whether the brushing is good.
    if (side == Direction::NONE) return beam->Stop();
    const bool isGood = speed == UIKit::BrushingSpeed::Good;
    if (game.NeedsGoodBeam && !isGood) return beam->Hum();
    beam->Shine(hero->Object().Transform.Position.Flat() + hero->GetAim(side), side, isGood, GetBeamColor());
}

void ShooterLevel::Say(const AlertLine& line, float seconds) const {
    Hud().Say(Key(std::string(line.Text)), seconds);
    GlobalSoundManager::PlayVoiceClip(line.Voice);
}

// When every side has been brushed well for 7, 14 and 21 s.
void ShooterLevel::Praise() {
    const std::array lines{LineFor(BrushAlert::GoodBrush), LineFor(BrushAlert::GreatBrush),
                           AlertLine{"_InGame_BrushAlert_FantasticBrush", VoiceType::FantasticBrush}};
    // Each line is said once, and this also keeps the index below within the list.
    if (static_cast<std::size_t>(praises) == lines.size() || sceneSeconds >= PraiseUntil) return;
    const float due = SecondsPerPraise * static_cast<float>(praises + 1);
    // The side with the least good brushing decides: 20, 20, 20 and 6 s bring no praise yet. One
    // line at most comes in a step, so a second one that is due waits for the next.
    if (std::ranges::min(Sides().GetValid()) <= due) return;
    Say(lines[static_cast<std::size_t>(praises++)], 2);
    SoundManager::ContinueSound(GetSound("effects/Clean"));
}

// The words stay as long as it goes on; the voice leaves a pause. No line cuts another one off: so who does both hears
// of them in turn, and who is to change the side hears of nothing else.
void ShooterLevel::Warn(const Brushing& brushing) {
    // HelpWithSides sets this after Warn has run, so it holds the answer of the step before.
    if (isToldToChange) return;
    if (brushing.IsTooFast) Hud().Say(Key("_BrushAlert_SlowDown"), AMoment);
    if (brushing.IsTooHard) Hud().Say(Key("_InGame_BrushAlert_TooHard"), AMoment);
    // The words above are renewed in every step, the voice waits for badHand to allow it.
    if (!badHand.Step(brushing.IsTooFast || brushing.IsTooHard, brushing.Seconds)) return;
    // Remembers which of the two was said. While both go on, the voice says too hard, then too
    // fast, then too hard again; with one fault alone it names that one.
    hasSaidTooHard = brushing.IsTooHard && !(brushing.IsTooFast && hasSaidTooHard);
    GlobalSoundManager::PlayVoiceClip(hasSaidTooHard ? VoiceType::TooHard : VoiceType::TooFast);
}

void ShooterLevel::HelpWithSides(const Brushing& brushing) {
    for (const Direction side : AllSides) {
        // Passes over sides already announced and those that still lack time.
        if (ForSide(isSideDone, side) || ForSide(Sides().GetAll(), side) < GetSidesTime()) continue;
        ForSide(isSideDone, side) = true;
        Say(LineFor(BrushAlert::SideComplete, side), 2);
        SoundManager::ContinueSound(SoundManager::SFXType::SwitchSide);
        // One side a step: if two are done at once, the second is announced in the next.
        return;
    }
    // With no side left to change to, the reminders end.
    if (std::ranges::all_of(isSideDone, std::identity())) return;
    const bool isWrong = brushing.Side != Direction::NONE && ForSide(isSideDone, brushing.Side);
    const bool isSlow = brushing.Speed == UIKit::BrushingSpeed::Slow;
    const bool isIdle = brushing.Speed == UIKit::BrushingSpeed::None;
    const bool isReminder = wrongSide.Step(isWrong, brushing.Seconds);
    // Begins with the first reminder and lasts until the child leaves the finished side, so the
    // words stay between two reminders.
    isToldToChange = isWrong && (isToldToChange || isReminder);
    if (isReminder) {
        GlobalSoundManager::PlayVoiceClip(LineFor(BrushAlert::ChangeSide).Voice);
        SoundManager::ContinueSound(SoundManager::SFXType::Alert);
    }
    // Slowness on a finished side doesn't count, since there the child has to change first.
    const bool isTooSlow = tooSlow.Step(isSlow && !isWrong, brushing.Seconds);
    // Stepped here and not inside the condition below, where a true isTooSlow would skip it and
    // its time would stand still.
    const bool isWaiting = idle.Step(isIdle, brushing.Seconds);
    sinceReminder += brushing.Seconds;
    if (isToldToChange) {
        Hud().Say(Key(std::string(LineFor(BrushAlert::ChangeSide).Text)), AMoment);
    } else if ((isTooSlow || isWaiting) && sinceReminder >= SecondsPerReminder) {
        sinceReminder = 0;
        Say(LineFor(BrushAlert::KeepBrushing), 1.25f);
    }
}

void ShooterLevel::WatchClock() {
    const float left = GetSecondsLeft();
    // Said once, within ten seconds: a round that starts with 50 s or less says nothing.
    if (!isLastMinute && left <= 60 && left > 50) {
        isLastMinute = true;
        Say({"_InGame_BrushAlert_OneMinuteLeft", VoiceType::OneMinuteLeft}, 2);
    }
    // Rounds up, so 2.3 s left is spoken as 3.
    const int seconds = static_cast<int>(std::ceil(left));
    // A number is spoken when it is smaller than the last one, so frames within the same second
    // stay silent. The start value of spokenSeconds sets where the counting begins.
    if (left <= 0 || seconds >= spokenSeconds) return;
    spokenSeconds = seconds;
    Hud().CountDown(seconds);
    // Needs the countdown voices to follow one another in VoiceType, from 1 upwards: 3 is two
    // after Countdown_1.
    GlobalSoundManager::PlayVoiceClip(static_cast<VoiceType>(static_cast<int>(VoiceType::Countdown_1) + seconds - 1));
}

void ShooterLevel::BeginFinale() {
    beam->Stop();
    Hud().Say(Key(HasQuit() ? "_Shooter_MISSIONAB" : "_Shooter_MISSONA"));
    // A round that was broken off gets other words, and neither fleeing enemies nor confetti; the
    // hero cheers in both cases.
    if (!HasQuit()) {
        GlobalSoundManager::PlayVoiceClip(VoiceType::Finished);
        figures->Flee();
        onlookers->Cheer();
        ShowConfetti(Object(), SeenArea());
    }
    hero->Cheer();
    SoundManager::ContinueSound(SoundManager::SFXType::Cheer);
}

SideTimes::Seconds ShooterLevel::GetValidSeconds() const {
    // With capped sides, long brushing on one side can't make up for another in the goals.
    return game.AreSidesCapped ? GetCountedSeconds() : Sides().GetValid();
}

LevelRules::Outcome ShooterLevel::BookKills() {
    ShooterChild& child = ShooterVisit::Child();
    ShooterVisit& visit = *ShooterVisit::Instance();
    // Has to come before the rules, which get the progress and the present time. Once a new time
    // stood there, last week's score would look like one of this week.
    child.ForgetLastWeek();
    // Added before booking, because the rules are given the total with this round's kills.
    child.totalEnemiesKilled += kills;
    const LevelRules rules = game.GetRules();
    LevelRules::Outcome outcome =
        rules.Book(child.Progress, {.SideSeconds = GetValidSeconds(), .AllSeconds = SideTimes::Sum(Sides().GetAll())},
                   Now(), child.totalEnemiesKilled);
    outcome.NewRewards = rules.OfGoals(std::move(outcome.NewRewards));
    visit.NewLevelUnlocked = outcome.HasLevelRisen;
    // When the level has risen, the visit keeps that news alone and leaves the rewards out.
    visit.NewRewards = outcome.HasLevelRisen ? std::vector<int>() : outcome.NewRewards;
    return outcome;
}

void ShooterLevel::Book() {
    ShooterChild& child = ShooterVisit::Child();
    // Level and rewards are read before BookKills, which can change both.
    const int levelBefore = child.Progress.level;
    const auto rewardsBefore = std::ranges::count(child.Progress.rewards, 1);
    const LevelRules::Outcome outcome = BookKills();

    const auto level = static_cast<float>(game.IsScoreByNewLevel ? child.Progress.level : levelBefore);
    // A copy, as the highest score is lowered for this round's level.
    ScoreFormula formula = game.Formula;
    // The possible score grows with the level up to 13: of 1300 points, level 4 can reach 400, and
    // from level 13 on all of them.
    formula.MaximumPossibleScore = static_cast<int>(
        std::nearbyint(std::min(level / TopScoreLevel, 1.0f) * static_cast<float>(formula.MaximumPossibleScore)));
    bestPossibleScore = formula.MaximumPossibleScore;
    score = formula.CalculateScore(GetCountedSeconds(), kills, static_cast<int>(GetPlayTime()));

    // Read before the round is registered, which may raise it.
    const int best = child.Score;
    // Where rounds don't count for the best, Score holds the enemies of all rounds, and no high
    // score is announced.
    const int points = game.IsBestByRound ? score : child.totalEnemiesKilled;
    child.RegisterBrushSession(points, score, Sides().GetAll(), GetValidSeconds(), GetPlayedSeconds());
    ShooterVisit::Instance()->NewHighScore = game.IsBestByRound && child.Score > best;

    const auto rewards = std::ranges::count(child.Progress.rewards, 1);
    // Without a new level this is the count after the round. With one it is either the whole list
    // or the count from before, as the game chooses.
    achievements =
        static_cast<int>(!outcome.HasLevelRisen   ? rewards
                         : game.IsLevelUpComplete ? static_cast<std::ptrdiff_t>(child.Progress.rewards.size())
                                                  : rewardsBefore);
    if (game.AnnouncesRewards && !outcome.NewRewards.empty()) GlobalSoundManager::PlayVoiceClip(VoiceType::NewRewards);
}

void ShooterLevel::ShowResult() {
    const ShooterChild& child = ShooterVisit::Child();
    ScoreStarSystem& page = canvas->Put<ScoreStarSystem>(Fill());
    page.Left.Add(this, [this, &page] {
        page.TakeBonus();
        // The bonus is taken first in either case; then the page leaves at once or after the fade.
        if (!game.FadesScenes) return LeaveResult();
        StartRoutine(FadeAway());
    });
    page.InputGameData({.SecondsBrushed = GetCountedSeconds(),
                        .PlayTime = static_cast<int>(GetPlayTime()),
                        .Score = score,
                        .MaximumPossibleScore = bestPossibleScore,
                        .Achievements = achievements,
                        .PossibleAchievements = static_cast<int>(child.Progress.rewards.size()),
                        .Level = child.Progress.level,
                        .AsksAboutGame = AsksForOpinion()});
}

Task<> ShooterLevel::FadeAway() {
    // Begins with alpha 0 and becomes opaque within a second.
    constexpr Color green{0, 0.788f, 0.388f, 0};
    Tween::Fade(canvas->Put<Image>(Fill(), green), 1, 1);
    // Takes longer than the picture's fade, so the screen is fully covered before it changes.
    co_await SoundManager::FadeOutMusic(1.5f);
    LeaveResult();
}

void ShooterLevel::Drop() {
    // Games that don't count short rounds, and rounds without any play, leave it to the general
    // way.
    if (!game.DoShortRoundsCount || GetPlayedSeconds() <= 0) return BrushingRound::Drop();
    // Books enemies and goals but doesn't register a session, so the number of rounds, the
    // brushing times and the best score stay as they were.
    BookKills();
    ChildStore::Instance()->SAVE();
    ChildSync::Instance()->SendScore();
    LocalNotificationController::SetPostGameNotifications();
    Hud().Say(Key("_Shooter_MISSIONAB"));
    hero->Cheer();
    StartRoutine(LeaveLater());
}

Task<> ShooterLevel::LeaveLater() {
    // Leaves time for the words and the hero's cheer before the menu opens.
    co_await GameTime(2s);
    WorldGame::Open(WorldScene::Menu);
}

}  // namespace App
