/*
 * Runs one dance for one or two children, from loading the stage to the last result page. During
 * play the choreographer picks the side, the hud turns its arrow, and TakeSide then passes the new
 * side to lights, brushes and lessons; Play feeds each brushing into that player's logic, which
 * steers the dancer and the crowd. Afterwards Book writes the scores into the profiles, and the
 * pages follow as stars, panel, raffle and level-up, with two children paging separately until
 * both are through. The entries in players are shared by all of this and are held by reference in
 * the page callbacks.
 */
#include "games/dance/Dance_GameSessionManager.h"

#include <algorithm>
#include <cmath>

#include "app/session/AlertLine.h"
#include "app/session/MiniGameNuboTokenManagement.h"
#include "app/session/RateAppPopup.h"
#include "app/session/ScoreFormula.h"
#include "app/session/ScorePanelManager.h"
#include "app/session/ScoreStarSystem.h"
#include "app/session/Sparks.h"
#include "app/shell/AppCanvas.h"
#include "app/shell/GameLoaderSplash.h"
#include "app/shell/GlobalSoundManager.h"
#include "app/shell/Sdk.h"
#include "app/shell/SoundManager.h"
#include "app/shell/WallClock.h"
#include "engine/audio/Sounds.h"
#include "engine/core/Waits.h"
#include "engine/graphics/Pictures.h"
#include "engine/graphics/Stage.h"
#include "engine/motion/Tween.h"
#include "engine/ui/BackKey.h"
#include "games/dance/Dance_BackGroundManager.h"
#include "games/dance/Dance_Dancer.h"
#include "games/dance/Dance_GameData.h"
#include "games/dance/Dance_GameUIManager.h"
#include "games/dance/Dance_LevelUpAnimation.h"
#include "games/dance/Dance_RaffleCompWindow.h"
#include "games/dance/Dance_ToolTips.h"

namespace App {

namespace {

constexpr float DancerSize = 2.8f;
constexpr float PlaceOfTwo = 3;
constexpr int DancerOrder = 100;

constexpr int CrowdSize = 5;
constexpr float CrowdScale = 1.3f;
// Near enough to the middle that nobody's hands leave the stage.
constexpr std::array CrowdPlaces{Vector2(-7.1f, -3.3f), Vector2(3.7f, -3.3f)};
// Five dancers span 4 * 0.85 = 3.4, so the groups reach from -7.1 to -3.7 and from 3.7 to 7.1,
// mirror images of each other. Change this together with CrowdPlaces and CrowdSize.
constexpr float CrowdDistance = 0.85f;

constexpr ScoreFormula Formula{.PointsOfAGoodGame = 1100, .PointsGrowWithTime = false};

// What each side's lesson is filed under; and that about the super meter.
constexpr std::array SideLessons{5, 4, 2, 3};
constexpr int SuperLesson = 6;
// Per dance, and without the one about the super meter.
constexpr int MostLessons = 4;
// A side's lesson ends after this time at the latest, or sooner once GoodSecondsOfLesson have been
// brushed well.
constexpr float LongestLesson = 10;
constexpr float SuperLessonSeconds = 4;
constexpr float GoodSecondsOfLesson = 3;

constexpr float WrongSideSeconds = 2.5f;

constexpr float ZoomSeconds = 1.5f;
// Where two look at their stars, their names stand above them.
constexpr float SmallPage = 0.9f;
constexpr float NameHeight = 50;
constexpr float NameSize = 72;

// Asked anew at many places, from the constructor to TakeSide, so the choice between one and two
// must not change while a round lives.
int PlayerCount() {
    return Dance_GameData::IsSinglePlayer() ? 1 : 2;
}

// Two children and their admirers dance in step; one child never repeats itself.
int DrawSharedMove() {
    return PlayerCount() == 1 ? -1 : Loop::Current().GetRandom().Range(0, Dance_Dancer::SideMoveCount);
}

// Without one there is nothing to learn.
bool HasBrush() {
    return Sdk().GetConnectionState(1) == UIKit::ConnectionState::Ready;
}

bool KnowsSides(const Dance_BrusherProfile& child) {
    return std::ranges::all_of(SideLessons, [&child](int id) { return child.HasSeenTip(id); });
}

std::array<int, SideCount> Rounded(const SideTimes::Seconds& seconds) {
    std::array<int, SideCount> whole{};
    // Halves go to the even number in the usual rounding mode: 2.5 becomes 2 and 3.5 becomes 4.
    std::ranges::transform(seconds, whole.begin(), [](float side) { return static_cast<int>(std::nearbyint(side)); });
    return whole;
}

}  // namespace

Dance_GameSessionManager::Dance_GameSessionManager()
    : BrushingRound(
          {.Countdown = 3, .ElectricCountdown = 0.1f, .IsRecordedWithCountdown = false, .Players = PlayerCount()}) {}

void Dance_GameSessionManager::OnStart() {
    BrushingRound::OnStart();
    SoundManager::StopMusic();
    // Stage and hud come before the dancers, because PutPlayers writes names on the hud. PutCrowd
    // has to follow PutPlayers, since it assigns each group to an existing player.
    stage = &Object().AddChild("Stage").Add<Dance_BackGroundManager>();
    hud = &Object().AddChild("Hud").Add<Dance_GameUIManager>(PlayerCount());
    hud->QuitWanted.Add(this, &Dance_GameSessionManager::Quit);
    hud->ArrowTurned.Add(this, &Dance_GameSessionManager::TakeSide);
    hud->ShowTimeLeft(GetPlayTime());
    choreographer.emplace(GetPlayTime(), GetSidesTime(), PlayerCount() == 1, Loop::Current().GetRandom()());
    PutPlayers();
    PutCrowd();
    StartRoutine(Load());
}

void Dance_GameSessionManager::PutPlayers() {
    const int count = PlayerCount();
    // Drawn once before the loop, so that two children get the same number.
    const int sharedMove = DrawSharedMove();
    for (int player = 1; player <= count; ++player) {
        const float x = count == 1 ? 0 : player == 1 ? -PlaceOfTwo : PlaceOfTwo;
        Dance_BrusherProfile* child = Dance_GameData::GetActiveProfile(player);
        Dance_Dancer& dancer = PutDancer(Object(), {x, Dance_BackGroundManager::FloorHeight}, DancerSize,
                                         DancerOrder + 20 * player, sharedMove);
        dancer.SetCharacterFromProfile(*child);
        // The list is complete after this loop and must not grow or be reordered later: the
        // buttons of the result pages keep references to its entries.
        players.push_back({.Child = child, .Dancer = &dancer, .Logic = Dance_LogicSystem(GetRelativityMultiplier())});
        hud->ShowName(player, child->GetDisplayName());
    }
}

// Two groups; where one child dances, both copy it.
void Dance_GameSessionManager::PutCrowd() {
    const int sharedMove = DrawSharedMove();
    for (std::size_t group = 0; group < CrowdPlaces.size(); ++group) {
        // With one child both groups get index 0; with two, the left group follows the first and
        // the right group the second.
        Player& admired = players[std::min(group, players.size() - 1)];
        for (int i = 0; i < CrowdSize; ++i) {
            const bool isInFront = i % 2 == 0;
            const Vector2 place =
                CrowdPlaces[group] + Vector2(CrowdDistance * static_cast<float>(i), isInFront ? -0.5f : 0);
            // Comes to 60 for the front row (i = 0, 2, 4) and 35 for the back row (i = 1, 3). Both
            // stay below the children, who stand at 120 and 140.
            const int order = (isInFront ? 60 : 20) + 15 * (i % 2);
            Dance_Dancer& member = PutDancer(Object(), place, CrowdScale, order, sharedMove);
            Dance_BrusherProfile somebody;
            somebody.RandomiseAppearance(Loop::Current().GetRandom());
            member.SetCharacterFromProfile(somebody);
            admired.Crowd.push_back(&member);
        }
    }
}

Task<> Dance_GameSessionManager::Load() {
    const int level = Dance_GameData::Instance()->currentLevel;
    co_await stage->ShowStage(level);
    song = co_await LoadSound(Dance_BackGroundManager::GetSong(level));
    // Waits until the stage has finished preparing, so the curtain does not open on a half-made
    // picture.
    co_await Until([] { return !Stage::Current().IsPreparing(); });
    GameLoaderSplash::Remove();  // nobody sees it behind the curtain
    Dance_Curtain::Open();
    // Set last, when stage, song and pictures are all there.
    isLoaded = true;
}

// With a motor the song begins at once.
void Dance_GameSessionManager::Count(int number) {
    // Neither number nor sound then; the constructor shortens that countdown to 0.1.
    if (Sdk().IsElectric(1)) return;
    hud->ShowCountdown(number);
    SoundManager::ContinueSound(GetSound(number == 0 ? "effects/Go" : "effects/Countdown"));
}

void Dance_GameSessionManager::BeginPlay() {
    SoundManager::PlayMusic(song, true, 0.8f, 3);
    // The first side takes the same way as later ones, through the arrow.
    Announce(choreographer->Start(Ranking()));
}

void Dance_GameSessionManager::Announce(Direction side) {
    // Only the hud hears of the new side here. Choreographer, lights and brushes change in
    // TakeSide, which hangs on the hud's ArrowTurned.
    hud->UpdateArrow(side);
}

void Dance_GameSessionManager::TakeSide(Direction side) {
    choreographer->ChangeDirection(side);
    stage->SetLightColor(Dance_GameUIManager::ColorOf(side));
    // Each brush has to be told, as both children follow the same arrow.
    for (int player = 1; player <= PlayerCount(); ++player) Sdk().SetExpectedDirection(DirectionOf(side), player);
    // Lessons are for a child dancing alone; two would not be at the same point.
    if (PlayerCount() == 1) Teach(side);
}

void Dance_GameSessionManager::Play(const Brushing& brushing) {
    // The choreographer and the shared displays move with the first player's brushing alone. If
    // the second player's did so too, the dance would run at double speed for two.
    if (brushing.Player == 1) {
        if (const std::optional<Direction> next = choreographer->Step(brushing.Seconds, Ranking())) Announce(*next);
        hud->ShowInterval(choreographer->GetIntervalShare());
        hud->ShowTimeLeft(GetSecondsLeft());
        stage->SetProgress(GetPlayedSeconds() / GetPlayTime());
    }
    Player& player = Of(brushing.Player);
    // Brushing that does not count is passed on as no side, yet its seconds still reach the logic.
    const Direction side = IsValid(brushing) ? brushing.Side : Direction::NONE;
    const bool isSuperDue = player.Logic.Step(brushing.Seconds, side, choreographer->GetCurrentDirection());
    if (isSuperDue) DoSuper(brushing.Player);
    // During a super move the dancer is left alone, so that the next brushing does not cut the
    // move short. The crowd dances on regardless.
    if (!player.Logic.IsSuperPlaying()) {
        player.Dancer->UpdateCharacterState(player.Logic.GetDirection(), GetPlayedSeconds());
        ShowAlert(brushing, player.Logic);
    }
    for (Dance_Dancer* member : player.Crowd) {
        member->UpdateCharacterState(player.Logic.GetDirection(), GetPlayedSeconds());
    }
    hud->ShowPlayer(brushing.Player, player.Logic);
}

void Dance_GameSessionManager::DoSuper(int number) {
    Player& player = Of(number);
    player.Logic.AddSuperBonus(player.Dancer->PlaySuper());
    hud->AddStar(number);
    // Clears the present warning. Play shows no alerts while the super move runs, so an old one
    // would stay on the screen.
    hud->ShowAlert(number, {});
    SoundManager::ContinueSound(GetSound("effects/Applause"));
    // Everything below concerns the token; what belongs to every super move has to stand above
    // this line.
    if (!MiniGameNuboTokenManagement::Instance()->CanCollect()) return;
    MiniGameNuboTokenManagement::Instance()->Collect();
    hud->ShowToken();
}

void Dance_GameSessionManager::ShowAlert(const Brushing& brushing, const Dance_LogicSystem& logic) const {
    // Nobody is warned in the first second, when brushing has hardly begun.
    if (GetPlayedSeconds() < 1) return;
    if (brushing.IsAway) {
        // The notice about a lost brush goes away after its time even if the brush stays away, and
        // then an empty wording clears the line.
        const bool isTold = GetPlayedSeconds() < players[static_cast<std::size_t>(brushing.Player - 1)].LostUntil;
        return hud->ShowAlert(brushing.Player,
                              isTold ? Key(std::string(LineFor(BrushAlert::BrushLost).Text)) : Wording());
    }
    const bool isOnOtherSide = logic.GetScoringState() == Dance_LogicSystem::SuccessState::OK;
    // The first case that fits wins, so speed and pressure come before the wrong side. One second
    // on the wrong side gives no warning yet; from 2.5 seconds on it does. As long as the logic
    // has a direction the line stays empty, and only without one is the child urged to go on.
    const char* words = brushing.IsTooFast                                             ? "_SLOWDOWN"
                        : brushing.IsTooHard                                           ? "_InGame_BrushAlert_TooHard"
                        : isOnOtherSide && logic.GetWrongSeconds() >= WrongSideSeconds ? "_WRONGDIRECTION"
                        : logic.GetDirection() != Direction::NONE                      ? nullptr
                        : brushing.Speed == UIKit::BrushingSpeed::Slow                 ? "_BrushAlert_SpeedUp"
                                                                                       : "_KEEPBRUSHING";
    hud->ShowAlert(brushing.Player, words != nullptr ? Key(words) : Wording());
}

void Dance_GameSessionManager::TellLostBrush(int player) {
    BrushingRound::TellLostBrush(player);
    // Measured in played time, as ShowAlert compares it: a brush lost at second 20 is reported
    // until second 23.
    Of(player).LostUntil = GetPlayedSeconds() + 3;
}

void Dance_GameSessionManager::Animate(float seconds) {
    StepLesson(seconds);
}

// The super meter comes once all sides are known, in whichever dance that is.
void Dance_GameSessionManager::Teach(Direction side) {
    if (!KnowsSides(*players.front().Child)) {
        // Lessons count when they are shown, not when they are learnt, so a child who finishes
        // none still sees no more than four in one dance.
        if (lessonsShown < MostLessons) Explain(ForSide(SideLessons, side), side);
    } else if (!lesson) {
        Explain(SuperLesson, Direction::NONE);
    }
}

void Dance_GameSessionManager::Explain(int id, Direction side) {
    // Teach may ask for a lesson at every turn of the arrow; those already learnt are sorted out
    // here.
    if (players.front().Child->HasSeenTip(id) || !HasBrush()) return;
    if (id != SuperLesson) ++lessonsShown;
    // A fresh lesson starts both of its clocks at zero and replaces one still running, which then
    // is not noted as seen.
    lesson = {.Id = id};
    hud->ShowLesson(id, side);
}

void Dance_GameSessionManager::StepLesson(float seconds) {
    if (!lesson) return;
    const bool isLast = lesson->Id == SuperLesson;
    lesson->Seconds += seconds;
    if (players.front().Logic.GetScoringState() == Dance_LogicSystem::SuccessState::GOOD)
        lesson->GoodSeconds += seconds;
    // A child who brushes well for 3 of the first 5 seconds is through after 5; one who never does
    // waits the full 10. The super lesson takes 4 seconds, however the brushing goes.
    const bool isOver = lesson->Seconds >= (isLast ? SuperLessonSeconds : LongestLesson) ||
                        (!isLast && lesson->GoodSeconds >= GoodSecondsOfLesson);
    if (!isOver && IsPlaying() && HasBrush()) return;
    // Copied because the reset takes the lesson away, while its number is still needed for the
    // note.
    const int id = lesson->Id;
    lesson.reset();
    hud->HideLesson();
    if (!isOver) return;  // it comes again another day
    players.front().Child->NoteTip(id);
    // Needs the tip noted first. After the last side this opens the super lesson at once; after
    // the super lesson itself Explain finds it seen and does nothing.
    if (KnowsSides(*players.front().Child)) Explain(SuperLesson, Direction::NONE);
}

void Dance_GameSessionManager::Book() {
    for (Player& player : players) {
        Dance_BrusherProfile& child = *player.Child;
        const SideTimes::Seconds& seconds = player.Logic.GetSideSeconds();
        // The score uses seconds capped at the time planned for a side, so brushing one side
        // longer earns nothing extra. The profile is given the uncapped seconds, rounded.
        player.FinalScore = Formula.CalculateScore(SideTimes::Capped(seconds, GetSidesTime()), player.Logic.GetScore(),
                                                   static_cast<int>(GetPlayTime()));
        // Compared before RegisterGameSession takes in the new score. Only the first child
        // decides, and equalling the old best is no record.
        if (&player == &players.front()) isRecord = player.FinalScore > child.HighScore;
        // Cleared for everyone, as a lone dance or a draw registers no winner below and would
        // otherwise leave an old win standing.
        child.wonLastBattle = false;
        child.RegisterGameSession(player.FinalScore, Rounded(seconds), player.Logic.GetCoins(), Now());
        if (!child.levelUp) continue;
        // With this list empty, ShowPanel gives the level-up medal and none for single rewards.
        child.newRewards.clear();
        child.coins += child.GetLevelUpReward();
        child.backGroundIndex = child.GetMaxPlayableStage();
    }
    // A draw goes into neither child's results.
    if (players.size() < 2 || players[0].FinalScore == players[1].FinalScore) return;
    const bool isFirstAhead = players[0].FinalScore > players[1].FinalScore;
    players[0].Child->RegisterMultiplayerResult(isFirstAhead);
    players[1].Child->RegisterMultiplayerResult(!isFirstAhead);
}

void Dance_GameSessionManager::ShowResult() {
    hud->Object().SetActive(false);
    // A dance that was broken off goes to its results without the cheering.
    if (HasQuit()) return OpenResults();
    StartRoutine(Cheer());
}

// The dance is kept; first everybody is happy about it.
Task<> Dance_GameSessionManager::Cheer() {
    ShowConfetti(Object(), stage->SeenArea());
    ShowFirework(Object(), stage->SeenArea());
    SoundManager::PlaySoundEffect(SoundManager::SFXType::Cheer);
    for (const Player& player : players) {
        player.Dancer->ShowMove(0);
        for (Dance_Dancer* member : player.Crowd) member->UpdateCharacterState(Direction::UP, 0);
    }
    co_await GameTime(1500ms);
    OpenResults();
}

void Dance_GameSessionManager::OpenResults() {
    for (const Player& player : players) {
        // Stops the moves started in Cheer, so that everybody stands still behind the pages.
        player.Dancer->UpdateCharacterState(Direction::NONE, 0);
        for (Dance_Dancer* member : player.Crowd) member->UpdateCharacterState(Direction::NONE, 0);
    }
    results = Object().AddChild("Results");
    results->Add<BackKey>().Pressed.Add(this, &Dance_GameSessionManager::Quit);
    const Canvas& canvas = AddCanvas(*results, Cover::Hud);
    const float share = 1.0f / static_cast<float>(players.size());
    for (std::size_t i = 0; i < players.size(); ++i) {
        // One child gets the whole width. For two the share is 0.5, so the second box starts in
        // the middle and each fills its half.
        players[i].Results = &canvas.Put<Box>(Part({{share * static_cast<float>(i), 0}, {share, 1}}));
        ShowStars(players[i]);
    }
}

Box& Dance_GameSessionManager::OpenPage(Player& player) {
    // A player has one page at a time. Widgets of the earlier page must not be used after this
    // call.
    if (player.Page) player.Page->Destroy();
    Box& page = player.Results->Put<Box>(Fill());
    player.Page = page.Object();
    return page;
}

void Dance_GameSessionManager::ShowStars(Player& player) {
    const Dance_BrusherProfile& child = *player.Child;
    Box& opened = OpenPage(player);
    const bool isAlone = players.size() == 1;
    // For two, a box 1000 high gives (1000 + 100) / 0.9, about 1222, which the scale brings back
    // to 1100. Moved down by 50, the page keeps its upper edge at that of the box, and its
    // contents sit lower to leave room for the name.
    const Vector2 room = opened.GetSize() + Vector2(0, 2 * NameHeight);
    ScoreStarSystem& page =
        opened.Put<ScoreStarSystem>(isAlone ? Fill() : At(Anchor::Center, {0, -NameHeight}, room / SmallPage));
    if (!isAlone) {
        page.Object().Transform.SetScale(SmallPage);
        Label& name = PutName(opened, At(Anchor::Center, {0, 470}, {700, 96}), child.GetDisplayName(), NameSize);
        name.Outline = 10;
        if (child.wonLastBattle) {
            // The crown is centred 60 beyond the left end of the name. A text 300 wide puts it at
            // -210, and as it is 84 wide, a gap of 18 remains.
            const float besideName = -name.TextArea().Size.X / 2 - 60;
            opened.Put<Image>(At(Anchor::Center, {besideName, 470}, {84, 84}), GetPicture("icons/crown"))
                .Object()
                .Name = "Winner";
        }
    }
    page.Left.Add(this, [this, &player] { ShowPanel(player); });
    // With two children the other may still be looking at the stars, so the wish is only
    // remembered until Celebrate.
    const std::function<void()> later = [this] { asksAboutApp = true; };
    // After a level-up all 8 achievements are shown as reached; otherwise the rewards marked 1 are
    // counted. Tokens appear on the first player's page alone.
    page.InputGameData(
        {.SecondsBrushed = SideTimes::Capped(player.Logic.GetSideSeconds(), GetSidesTime()),
         .PlayTime = static_cast<int>(GetPlayTime()),
         .Score = player.FinalScore,
         .Achievements = child.levelUp ? 8 : static_cast<int>(std::ranges::count(child.Progress.rewards, 1)),
         .PossibleAchievements = 8,
         .Level = child.Progress.level,
         .HasTokens = &player == &players.front(),
         .SideColors = Dance_GameUIManager::GetSideColors(),
         .AsksAboutGame = AsksForOpinion(),
         .AskAboutApp = isAlone ? RateAppPopup::ShowRateAppPopup : later});
}

void Dance_GameSessionManager::ShowPanel(Player& player) {
    const Dance_BrusherProfile& child = *player.Child;
    const bool isAlone = players.size() == 1;
    using enum ScorePanelManager::MedalType;
    std::vector<ScorePanelManager::MedalType> medals;
    // The order matters for REWARD, whose tip below points at the first medal. It and WINNER
    // exclude each other, and Book empties newRewards on a level-up, so REWARD and LEVELUP do not
    // meet either.
    if (!isAlone && child.wonLastBattle) medals.push_back(WINNER);
    if (isAlone && !child.newRewards.empty()) medals.push_back(REWARD);
    // Equalling the best score is enough for this medal, but a score of zero is not.
    if (player.FinalScore > 0 && child.HighScore == player.FinalScore) medals.push_back(HIGHSCORE);
    if (child.levelUp) medals.push_back(LEVELUP);
    if (isAlone && child.goodBrush) medals.push_back(GOOD);

    std::array<float, 5> bars{};
    for (std::size_t s = 0; s < SideCount; ++s) {
        // The first bar is the average of the others. With 30 seconds planned for a side, 30, 15,
        // 45 and 0 give 1, 0.5, 1 and 0, and so 0.625. Capping before averaging keeps a long side
        // from making up for a missed one.
        bars[s + 1] = std::min(player.Logic.GetSideSeconds()[s] / GetSidesTime(), 1.0f);
        bars[0] += bars[s + 1] / SideCount;
    }
    // Book has already added the reward to the coins. A child alone with 120 coins, 50 of them for
    // the level, sees 70 here; two children get no level-up page and see the whole sum at once.
    const int coinsToCome = isAlone && child.levelUp ? child.GetLevelUpReward() : 0;  // on the next page
    ScorePanelManager& panel = OpenPage(player).Put<ScorePanelManager>(Fill());
    panel.RewardPressed.Add(this, [this] {
        // Kept in the game data because the menu reads it after this scene; it has to be set
        // before leaving.
        Dance_GameData::Instance()->showPostGameRewards = true;
        LeaveResult();
    });
    // Where the fourth medal would be; nobody earns more than three.
    Button& next =
        PutIconButton(panel, At(Anchor::Center, {285, -330}, {150, 150}), GetPicture("icons/forward"), Palette::Leaf);
    next.Object().Name = "Continue";
    next.Clicked.Add(this, [this, &player] {
        GlobalSoundManager::PlayButtonSound(true);
        LeavePanel(player);
    });

    panel.Object().Transform.SetScale(0);
    // The panel grows from nothing and gets its values only when it has full size. They are
    // captured by value, since this method has long returned by then.
    Tween::Scale(panel.Object(), 1, ZoomSeconds)
        .Done.Add(&panel,
                  [&panel, values = ScorePanelManager::Values{.Name = child.GetDisplayName(),
                                                              .Bars = bars,
                                                              .SideColors = Dance_GameUIManager::GetSideColors(),
                                                              .Score = player.FinalScore,
                                                              .Coins = player.Logic.GetCoins(),
                                                              .CoinTotal = child.coins - coinsToCome,
                                                              .Medals = std::move(medals)}] {
                      panel.CustomStart(values);
                      if (!values.Medals.empty() && values.Medals.front() == REWARD)
                          Dance_ToolTips::Trigger({{7, panel.GetFirstMedal()}});
                  });
}

void Dance_GameSessionManager::LeavePanel(Player& player) {
    player.HasSeenAll = true;
    // A child alone passes straight on. With two, the first to finish gets a waiting page, and the
    // second one's press leads both to the raffle.
    if (std::ranges::all_of(players, &Player::HasSeenAll)) return OfferRaffle();
    Box& waiting = OpenPage(player);
    PutName(waiting, At(Anchor::Center, {0, 190}, {800, 110}), player.Child->GetDisplayName(), NameSize).Outline = 10;
    waiting.Put<Image>(At(Anchor::Center, {0, 360}, {220, 220}), GetPicture("icons/check"));
}

void Dance_GameSessionManager::OfferRaffle() {
    // Ends the pages of all players. From here on results holds whichever single page comes next.
    results->Destroy();
    // For two children, too, the first one's brushing decides.
    const auto due = Dance_RaffleComp::Instance()->GetDueAfterDance(players.front().Child->goodBrush);
    if (!due) return Celebrate();
    results = Object().AddChild("Raffle");
    AddCanvas(*results, Cover::Hud).Put<Dance_RaffleCompWindow>(Fill(), *due).Closed.Add(this, [this] {
        results->Destroy();
        Celebrate();
    });
}

// The last step on the way out, reached with or without a raffle. The request for a rating comes
// after a record of the first child or when a stars page for two has asked for it, but not in a
// round that already asks for an opinion on the game.
void Dance_GameSessionManager::Celebrate() {
    // A good moment to ask the parents.
    if ((isRecord || asksAboutApp) && !AsksForOpinion()) RateAppPopup::ShowRateAppPopup();
    const Dance_BrusherProfile& child = *players.front().Child;
    // Two children go straight back, even if one has risen; their panels have already shown the
    // medal and the full sum of coins.
    if (players.size() > 1 || !child.levelUp) return LeaveResult();
    results = Object().AddChild("LevelUp");
    // The animation borrows the child's own dancer and the stage, so both must stay until Left is
    // raised.
    results->Add<Dance_LevelUpAnimation>(child, *players.front().Dancer, *stage).Left.Add(this, [this] {
        LeaveResult();
    });
}

}  // namespace App
