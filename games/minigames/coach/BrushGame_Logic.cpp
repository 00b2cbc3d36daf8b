/*
 * Runs the coach's lesson from countdown to results. OnStart builds jaws, audience, brush and hud,
 * and Prepare makes a CoachLesson of the areas that still need brushing. From then on OnFrame
 * counts down, and Teach hands each frame's brush reading to the lesson, then passes its answer on
 * to jaws, brush, hud and the shared session. The completions map outlives the single lesson,
 * which is how an extra lesson knows what is left. The lesson stays on its last area, so only the
 * session's clock, a long pause or quitting ends it, each through EndSession.
 */
#include "games/minigames/coach/BrushGame_Logic.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "app/profiles/GameData.h"
#include "app/session/AlertLine.h"
#include "app/session/DayLight.h"
#include "app/session/MiniGameNuboTokenManagement.h"
#include "app/shell/AppCanvas.h"
#include "app/shell/AppSystem.h"
#include "app/shell/Chronos.h"
#include "app/shell/Game.h"
#include "app/shell/GlobalSoundManager.h"
#include "app/shell/Sdk.h"
#include "app/shell/SoundManager.h"
#include "app/shell/ToolTipSystem.h"
#include "engine/audio/Sounds.h"
#include "engine/core/EnumName.h"
#include "engine/core/Waits.h"
#include "engine/graphics/Pictures.h"
#include "games/minigames/coach/CoachAudience.h"
#include "games/minigames/coach/CoachBrush.h"
#include "games/minigames/coach/CoachHud.h"
#include "games/minigames/coach/Jaws.h"

namespace App {

namespace {

using GameState = GameSessionManager::GameState;
using VoiceType = GlobalSoundManager::VoiceType;

constexpr float CountdownSeconds = 3;
// Kept just below 1, so that an area at 0.995 counts as whole and gets no few hundredths of a
// second in an extra lesson.
constexpr float Clean = 0.99f;
constexpr int GermsPerToken = 4;
constexpr float PatientSeconds = 2;
constexpr float LongestPause = 30;
constexpr Vector2 Basin{0, -7.2f};
constexpr int BubbleOrder = -20;
constexpr Vector2 JawsPlace{0, -0.3f};
constexpr float JawsScale = 1.1f;  // at most
constexpr float JawsWidth = 9;

GameSessionManager& Session() {
    return *GameSessionManager::Instance();
}

}  // namespace

void BrushGame_Logic::Build(GameObject& root) {
    root.Add<BrushGame_Logic>(root.Add<Playground>("grounds/coach"));
}

void BrushGame_Logic::OnStart() {
    MiniGameNuboTokenManagement::Instance()->VerifyDateAndCoinsCollected();
    GameObject& mouth = ground.Object().AddChild("Jaws");
    mouth.Transform.Position = JawsPlace;
    // Narrow screens shrink the jaws, wide ones stop at JawsScale: a width of 9 gives 1, a width
    // of 12 would give 1.33 and is held at 1.1.
    mouth.Transform.SetScale(std::min(JawsScale, Playground::Area().Size.X / JawsWidth));
    jaws = &mouth.Add<Jaws>();
    jaws->GermGone.Add(this, &BrushGame_Logic::OnGermGone);
    audience = &mouth.AddChild("Audience").Add<CoachAudience>(*jaws);
    PutBubbles();
    brush = &ground.Object().AddChild("Brush").Add<CoachBrush>(ground, Sdk().IsElectric(Player));

    hud = &AddCanvas(ground.Object().AddChild("Hud")).Put<CoachHud>(Fill());
    hud->QuitPressed.Add(this, [this] { EndSession(true); });
    hud->FlipPressed.Add(this, [this] {
        jaws->Flip();
        hud->ShowFlip(!jaws->IsFrontShown());
    });
    // The session is reset before Prepare, which starts its next countdown. The completions stay
    // as they are, since Prepare picks the areas by them.
    hud->GetResults().Extended.Add(this, [this] {
        isExtra = true;
        Session().Reset();
        Prepare();
    });
    // With every area at 0 the first Prepare takes them all, so this has to come before it.
    for (const BrushArea area : CoachLesson::AllAreas) completions[area] = 0;
    Prepare();
}

void BrushGame_Logic::PutBubbles() {
    bubbles = &ground.AddRising(GetPicture("frog/bubble"), {Basin - Vector2(2.5f, 0.2f), {5, 0.4f}}, BubbleOrder);
    bubbles->Speed = {1, 3};
    bubbles->LifeTime = {3, 6};
    bubbles->Size = {0.25f, 0.8f};
}

std::optional<BrushArea> BrushGame_Logic::GetArea() const {
    return Session().GetGamePhase() == GameState::INGAME ? std::optional(lesson->GetArea()) : std::nullopt;
}

// A lesson of all that isn't clean yet; the rest counts as whole.
void BrushGame_Logic::Prepare() {
    // Both lists run in parallel: entry i of cleanBefore belongs to entry i of areas. At least one
    // area must be below Clean, because the lesson reads its first entry at once. Cheer asks for
    // an extension only when that holds.
    std::vector<BrushArea> areas;
    std::vector<float> cleanBefore;
    for (const BrushArea area : CoachLesson::AllAreas) {
        if (completions[area] >= Clean) {
            completions[area] = 1;
            continue;
        }
        areas.push_back(area);
        cleanBefore.push_back(completions[area]);
    }
    lesson.emplace(std::move(areas), std::move(cleanBefore),
                   CoachLesson::SecondsForArea * Chronos::GetRelativityMultiplier());
    // A value above 0 is what puts OnFrame into the countdown, and what tells EndSession that no
    // lesson has begun.
    untilStart = CountdownSeconds;
    stillSeconds = 0;
    // From here the traces of a finished lesson are undone: the cheering, the results and the
    // hidden lesson view.
    audience->SetCheering(false);
    hud->GetResults().Object().SetActive(false);
    hud->ShowLesson(true);
    hud->Say(Key("_BrushGame_GetReady"), true);
    // It only lends its voice: the number is shown here.
    Session().StartCountdown(CountdownSeconds);
}

void BrushGame_Logic::OnFrame() {
    if (untilStart > 0) return CountDown();
    if (Session().GetGamePhase() != GameState::INGAME) return;
    // Asked before Teach, so that no further step is taken once the session's time is over.
    if (Session().IsGameFinished()) return EndSession(false);
    Teach();
}

void BrushGame_Logic::CountDown() {
    untilStart -= FrameSeconds();
    // Rounding up shows 3 for the whole first second and 1 until the end: 2.98 gives 3, 0.4 gives
    // 1.
    hud->ShowCountdown(static_cast<int>(std::ceil(untilStart)), untilStart / CountdownSeconds);
    if (untilStart <= 0) StartSession();
}

void BrushGame_Logic::StartSession() {
    // An extra lesson is as long as its areas still need together; an ordinary one passes 0.
    Session().StartNewSession(isExtra ? lesson->GetSecondsForAll() : 0);
    // Set before ShowArea, which asks for the area only if the brush is ready. Otherwise Teach
    // asks as soon as the brush appears.
    wasReady = IsBrushReady();
    ShowArea();
    ExplainFlip();
}

// Once on each phone, to somebody who doesn't brush yet.
void BrushGame_Logic::ExplainFlip() const {
    constexpr int Tutorial = 27;
    std::vector<int>& viewed = GameData::Instance()->globalTutorialsViewed;
    // Who brushes already leaves here before the number is stored, so the explanation can still
    // come at a later start.
    if (std::ranges::find(viewed, Tutorial) != viewed.end() || Sdk().IsMotorRunning(Player)) return;
    viewed.push_back(Tutorial);
    GameData::Instance()->SAVE();
    hud->ExplainFlip();
}

void BrushGame_Logic::ShowArea() {
    const BrushArea area = lesson->GetArea();
    // At position 3 the friend of area 2 joins the audience: the one whose area has just ended.
    // The first area has nobody to send.
    if (lesson->GetPosition() > 0) audience->Join(lesson->GetPosition() - 1);
    jaws->ShowArea(area, lesson->GetCompletion());
    hud->ShowFlip(!jaws->IsFrontShown());
    hud->ShowFriend(lesson->GetPosition());
    hasFlashed = false;
    hasRung = false;
    SoundManager::PlaySoundEffect(SoundManager::SFXType::SwitchSide);
    Sdk().SetExpectedRegion(UIKit::GetRegionFromArea(area), Player);
    if (wasReady) AskForArea();
}

void BrushGame_Logic::AskForArea() const {
    // The key is put together from the enumerator's name, so renaming a BrushArea needs its text
    // renamed too.
    hud->Say(Key("_BrushGame_" + std::string(EnumName(lesson->GetArea()))), true);
}

bool BrushGame_Logic::IsBrushReady() {
    return Sdk().GetConnectionState(Player) == UIKit::ConnectionState::Ready;
}

// Most electric brushes stop by themselves after two minutes.
bool BrushGame_Logic::IsSwitchedOff() {
    // A manual brush has no motor to ask about and so never counts as switched off.
    return Sdk().IsElectric(Player) && !Sdk().IsMotorRunning(Player);
}

// Nothing at all means that there is no connection, which the lesson treats differently from a
// brush that is there but idle. Pressure counts for electric brushes only.
std::optional<CoachLesson::Reading> BrushGame_Logic::ReadBrush() const {
    if (!IsBrushReady()) return std::nullopt;
    return CoachLesson::Reading{
        .Side = SideOf(Sdk().GetDirection(Player)),
        .IsOnArea = Sdk().GetRegion(Player) == UIKit::GetRegionFromArea(lesson->GetArea()),
        .IsSwitchedOff = IsSwitchedOff(),
        .IsTooFast = Sdk().GetSpeed(Player) == UIKit::BrushingSpeed::Fast,
        .IsTooHard = Sdk().IsElectric(Player) && Sdk().GetPressure(Player) == UIKit::BrushingPressure::High};
}

// One frame of the lesson. The order matters: the brush is read first, then the lesson steps, and
// then everything that shows its state is brought up to date. Changing the area comes near the
// end, so that the old area still gets its last completion.
void BrushGame_Logic::Teach() {
    const std::optional<CoachLesson::Reading> reading = ReadBrush();
    // Whose brush is back hears again where to go on.
    if (!std::exchange(wasReady, reading.has_value()) && reading) AskForArea();
    ShowProgress();
    // Kept from before the step, because Step may already move on to the next area. The completion
    // read below must be that of the area just brushed.
    const BrushArea area = lesson->GetArea();
    const std::size_t position = lesson->GetPosition();
    Say(lesson->Step(reading ? &*reading : nullptr, Session().MaySpeak(), FrameSeconds()));
    const float completion = lesson->GetCompletions()[position];
    completions[area] = completion;
    jaws->SetCompletion(area, completion);

    if (reading && reading->Side != Direction::NONE) ToolTipSystem::ForceDismiss();
    const bool isThere = reading && reading->Side != Direction::NONE && reading->IsOnArea && !reading->IsSwitchedOff;
    if (isThere) {
        Session().IncrementBrushTime(reading->Side, FrameSeconds());
        brush->Scrub(area, jaws->GetBrushWay(area));
        if (completion >= 1) Polish();
    } else {
        brush->Rest();
    }
    // Any frame on the area sets this back to 0, so the teasing begins only after more than two
    // seconds away without a break.
    awaySeconds = isThere ? 0 : awaySeconds + FrameSeconds();
    jaws->Tease(awaySeconds > PatientSeconds);
    hud->MoveFriend(isThere);
    // The session's clock follows the lesson's: it stands still while the lesson doesn't count the
    // time.
    Session().IsPaused = !lesson->IsTimeRunning();
    hud->ShowTime(Session().GetRemainingSessionTime(), lesson->GetShareOfTime(), !lesson->IsAstray());
    // Called exactly once a frame, since it also counts the still seconds. A second call would
    // make the pause run out twice as fast.
    if (HasGivenUp()) return EndSession(false);
    if (lesson->GetPosition() != position) return ShowArea();
    // The exchange lets the next area flash once; ShowArea allows it again.
    if (lesson->IsNextAreaDue() && !std::exchange(hasFlashed, true)) jaws->Flash(lesson->GetAreas()[position + 1]);
}

// Evening comes, and the basin foams over at the end.
void BrushGame_Logic::ShowProgress() const {
    const float progress = Session().GetProgress();
    ground.SetLight(DayLight(0.6f * progress));  // there is a lamp
    // Halfway through the rate is 2.5, just before the finale it nears 5, and then it jumps to 20.
    bubbles->Rate = Session().GetFinale() > 0 ? 20 : 5 * progress;
}

// Who stops for so long has done enough: of a lesson what counts, of an extra one whatever it is.
bool BrushGame_Logic::HasGivenUp() {
    stillSeconds = lesson->IsTimeRunning() ? 0 : stillSeconds + FrameSeconds();
    return stillSeconds > LongestPause && (isExtra || Session().IsLongEnough());
}

// Clean teeth shine under the brush, and a bell says so.
void BrushGame_Logic::Polish() {
    // This runs down only while a clean area is being brushed, as Teach calls it in no other case.
    // The stars then come every half second, the bell once for each area.
    untilShine -= FrameSeconds();
    if (untilShine > 0) return;
    untilShine = 0.5f;
    ground.Burst(brush->Object().Transform.Position.Flat(), GetPicture("icons/star"), Colors::White, 4, 0.35f);
    if (!std::exchange(hasRung, true)) SoundManager::ContinueSound(GetSound("effects/Clean"));
}

// Corrections are noted in the session, on which the next MaySpeak can depend; praise isn't noted,
// so it doesn't hold back a correction.
void BrushGame_Logic::Say(CoachLesson::Word word) const {
    const auto say = [this](const AlertLine& line, bool isPraise) {
        hud->Say(Key(std::string(line.Text)), isPraise);
        GlobalSoundManager::PlayVoiceClip(line.Voice);
        if (!isPraise) Session().NoteSpoken();
    };
    using enum CoachLesson::Word;
    switch (word) {
        case None:
            return;
        case BrushLost:
            return say(LineFor(BrushAlert::BrushLost), false);
        case SwitchedOff:  // which the voice has no line for
            Session().NoteSpoken();
            return hud->Say(Key("_VevozUdov_MotorOff"), false);
        // The text can name the motor as the reason, while the voice says the same in both cases.
        case NotBrushing:
            return say({IsSwitchedOff() ? "_VevozUdov_MotorOff" : "_BrushGame_ProgressAlert_NotBrushing",
                        VoiceType::NotBrushing},
                       false);
        case ChangeSide:
            return say(LineFor(BrushAlert::ChangeSide), false);
        case TooFast:
            return say({"_BrushGame_ProgressAlert_TooFast", VoiceType::TooFast}, false);
        case TooHard:
            return say(LineFor(BrushAlert::TooHard), false);
        case Good:
            return say({"_BrushGame_ProgressAlert_Good", VoiceType::GoodBrush}, true);
        case SectionComplete:
            return hud->Say(Key("_BrushGame_ProgressAlert_SectionComplete"), true);
    }
}

// Every way out of the lesson comes through here. During the countdown there is nothing to show,
// so it goes straight back to the main screen. Later the session is closed first and the results
// follow: at once for somebody who quits, after the cheering otherwise.
void BrushGame_Logic::EndSession(bool hasQuit) {
    if (untilStart > 0) {
        Session().EndSessionEarly();
        return AppSystem::ReturnToMain();
    }
    // A long pause or the quit button can end the lesson while the session still has time left;
    // then it is marked as quit before it is closed.
    if (!Session().IsGameFinished()) Session().QuitSession();
    Session().EndSession();
    brush->Rest();
    hud->ShowLesson(false);
    if (hasQuit) return hud->GetResults().Show(completions, false);
    StartRoutine(Cheer());
}

// Who closes the app has left the lesson. The results bring the present of the day.
void BrushGame_Logic::OnQuit() {
    if (Session().GetGamePhase() == GameState::INGAME) return EndSession(true);
    // Cheer may still be in its wait of 1.6 seconds, and the results would otherwise not have been
    // shown yet.
    if (Session().GetGamePhase() == GameState::POSTGAME) hud->GetResults().Show(completions, false);
}

// The result is kept; everybody is glad before it is shown.
Task<> BrushGame_Logic::Cheer() {
    jaws->Tease(false);
    audience->SetCheering(true);
    ground.Celebrate();
    co_await GameTime(1600ms);
    // Going on is offered only after an ordinary lesson that left some area below Clean, so an
    // extra lesson is never followed by another.
    const bool isAllClean = std::ranges::all_of(completions, [](const auto& area) { return area.second >= Clean; });
    hud->GetResults().Show(completions, !isAllClean && !isExtra);
}

void BrushGame_Logic::OnGermGone(Vector2 place) {
    ground.Burst(place, GetPicture("icons/star"), Colors::White, 5, 0.4f);
    // The 4th, 8th and 12th germ bring a token. The count isn't set back by Prepare, so it carries
    // over into an extra lesson.
    if (++germCount % GermsPerToken == 0) ground.GiveToken(place);
}

void AddCoachGame(AppScenes& app) {
    app.Add({.State = AppState::Game6,
             .Scene = {.Build = BrushGame_Logic::Build,
                       .Pictures = {"grounds/coach", "coach", "bacteria"},
                       .PictureScale = 1.2f},
             .Name = "_Minigame_Game6_Name",
             .Picture = "coach",
             .ScreenName = "Brushing Coach",
             .Needs = Game::Need::Brush,
             .Music = "Coach",
             .Tutorial = "_GameTutorial_Coach",
             .Says = Game::Words::None,  // the coach speaks itself
             .ShowsOwnResults = true});
}

}  // namespace App
