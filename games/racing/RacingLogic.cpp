/*
 * Runs a race from the countdown to the results. OnStart builds the track, the players with their
 * cars and cameras, and the first chunks. While the session is in the game, OnFrame lets Race turn
 * each player's brushing into driving, coins and points, then adds chunks ahead and looks whether
 * a car has come to a finish. That, or Quit, leads to End, which starts ShowResults. Several ways
 * lead to ending and to saving, so hasEnded and isResultSent let each happen once.
 */
#include "games/racing/RacingLogic.h"

#include <algorithm>
#include <cmath>

#include "app/profiles/GameData.h"
#include "app/session/GameSessionManager.h"
#include "app/session/ImpatientHop.h"
#include "app/session/MiniGameNuboTokenManagement.h"
#include "app/session/ScoreFormula.h"
#include "app/session/ScoreStarSystem.h"
#include "app/session/SharedUI.h"
#include "app/session/Sparks.h"
#include "app/shell/AppCanvas.h"
#include "app/shell/Chronos.h"
#include "app/shell/GameLoaderSplash.h"
#include "app/shell/GlobalSoundManager.h"
#include "app/shell/Sdk.h"
#include "app/shell/SoundManager.h"
#include "engine/audio/Sounds.h"
#include "engine/core/Loop.h"
#include "engine/core/Waits.h"
#include "engine/graphics/Pictures.h"
#include "engine/motion/Tween.h"
#include "engine/ui/BackKey.h"
#include "games/racing/CarScript.h"
#include "games/racing/ChunkInfoHolder.h"
#include "games/racing/RaceHud.h"
#include "games/racing/RaceScenery.h"
#include "games/racing/RaceTreasure.h"
#include "games/racing/RacingSettingsHolder.h"

namespace App {

namespace {

using GameState = GameSessionManager::GameState;
using Input = RaceDrive::Input;

// Counted from the leader's chunk. The more there are, the earlier an open side has to be decided,
// and the less brushing is known by then.
constexpr int ChunksAhead = 2;
constexpr int FirstChunks = 4;
constexpr float FinishSeconds = 6;  // before the end it comes in sight
constexpr float CarSize = 1.25f;
// From the middle of the car to its front: 1.6 * 1.25 = 2 units.
constexpr float CarsFront = 1.6f * CarSize;
constexpr float PointsOfACoin = 5;
constexpr float PointsOfAJump = 10;

// Nobody's own car hides behind the other one.
constexpr int OthersCarOrder = 10;
constexpr int OwnCarOrder = 30;

GameSessionManager& Session() {
    return *GameSessionManager::Instance();
}

RacingSettingsHolder& Settings() {
    return *RacingSettingsHolder::Instance();
}

// At a scale of 1.25 the car also grows downwards, by a quarter of GroundBelow. The shift keeps
// its wheels on the road.
Vector2 GetCarPlace(const RaceDrive& drive) {
    return {drive.GetX(), drive.GetY() + CarScript::GroundBelow * (CarSize - 1)};
}

// Logs the speed as well, so it should be called once per player and frame. Too fast counts as
// FAST, whatever the side. The cast needs the sides to have the same numbers in Input as in
// Direction.
Input ReadInput(int player) {
    const UIKit::BrushingSpeed speed = Sdk().GetSpeed(player + 1);
    Session().LogSpeed(speed, player);
    if (speed == UIKit::BrushingSpeed::Fast) return Input::FAST;
    const Direction side = SideOf(Sdk().GetDirection(player + 1));
    return side == Direction::NONE ? Input::IDLE : static_cast<Input>(side);
}

}  // namespace

void BuildRace(GameObject& root) {
    root.Add<RacingLogic>();
}

void RacingLogic::OnStart() {
    const int level = Settings().CurrentLevelIndex;
    playerCount = Settings().GetPlayerCount();
    Session().Reset();
    SharedUI::Instance()->SetUIPhase(SharedUI::UIPhase::GAME);
    MiniGameNuboTokenManagement::Instance()->VerifyDateAndCoinsCollected();
    SoundManager::PrepareNextCustomTrack("race/" + std::string(LevelSettings::Of(level).Music));
    boostSound = GetSound("race/sfx/Booster");

    // The order matters from here on: drives and chunks take the track, and PlaceChunks needs the
    // players and the treasure.
    track = std::make_unique<RaceTrack>(static_cast<float>(Chronos::GetPlayTime()), playerCount);
    treasure = &Object().AddChild("Treasure").Add<RaceTreasure>();
    // The listeners in AddPlayer hold references to the elements. Without the room reserved,
    // adding the second player could move the first one and leave them dangling.
    players.reserve(static_cast<std::size_t>(playerCount));
    for (int index = 0; index < playerCount; ++index) AddPlayer(index);
    PlaceChunks();
    AddFinish(track->GetFirstFinish());
    hud = &Object().AddChild("Hud").Add<RaceHud>(playerCount);
    hud->QuitWanted.Add(this, &RacingLogic::Quit);
    // Puts cars and cameras in place for the countdown, during which Race does not run yet.
    for (Player& player : players) ShowPlayer(player);
}

void RacingLogic::AddPlayer(int index) {
    Player& player = players.emplace_back();
    player.Index = index;
    const CarSetting& setting = Settings().GetCar(Settings().GetCarInRace(index + 1).Car);
    player.Drive = std::make_unique<RaceDrive>(*track, index, setting.magnet * CarSize / 100);
    player.Booster = std::make_unique<RaceBooster>();
    // Two players make four cars: each car exists once for each viewer, on that viewer's layer,
    // since it must look different in the two halves of the screen.
    for (int viewer = 0; viewer < playerCount; ++viewer) {
        CarScript& car = *player.Cars.emplace_back(&Object().AddChild("PlayerCar").Add<CarScript>());
        car.Object().Transform.SetScale(CarSize);
        // The other player's car is pale beside one's own.
        car.Dress(Settings().GetCarInRace(index + 1), Colors::White.WithAlpha(viewer == index ? 1 : 0.5f));
        car.SetLayer(ChunkInfoHolder::PlayersLayers[static_cast<std::size_t>(viewer)]);
        car.SetOrder(viewer == index ? OwnCarOrder : OthersCarOrder);
    }
    AddCamera(player);
    AddMagnet(player);

    player.Drive->JumpPassed.Add(this, [index] { Session().AddScore(PointsOfAJump, index); });
    player.Drive->EnteredChunk.Add(this, [this, &player] { OnChunkEntered(player); });
    // Once an obstacle is gone, another side may be wanted without a new chunk being entered, so
    // sign and session are told again.
    player.Drive->ObstacleCleared.Add(this, [this, &player] { OnChunkEntered(player); });
    player.Booster->Began.Add(this, [this, &player] {
        for (const CarScript* car : player.Cars) car->ShowFlames(true);
        // No chunk has this number, so Boost fills the current one even if the last boost ended in
        // it.
        player.ShoweredChunk = -1;
        SoundManager::PlaySound(boostSound, false, 0.5f);
    });
    player.Booster->Ended.Add(this, [&player] {
        for (const CarScript* car : player.Cars) {
            car->ShowFlames(false);
            // Boost may have left a tween on the colour, which would go on and paint over the one
            // set next.
            Tweens::Current().KillAllOf(*car);
            car->SetColor(Settings().GetPaint(Settings().GetCarInRace(player.Index + 1).Colour));
        }
    });
}

void RacingLogic::AddCamera(Player& player) {
    const bool isAlone = playerCount == 1;
    const int ownLayer = ChunkInfoHolder::PlayersLayers[static_cast<std::size_t>(player.Index)];
    const int othersLayer = ChunkInfoHolder::PlayersLayers[static_cast<std::size_t>(1 - player.Index)];
    Camera& camera = Object().AddChild("PlayerCamera").Add<Camera>();
    camera.HalfHeight = isAlone ? 5 : 4;
    // Everything is seen except what belongs to the other player, so track and finish appear to
    // both.
    camera.LayerMask = ~(1u << othersLayer);
    if (!isAlone) camera.Viewport = {{0, player.Index == 0 ? 0.5f : 0}, {1, 0.5f}};
    player.Camera = &camera;
    const int level = Settings().CurrentLevelIndex;
    Object().AddChild("Scenery").Add<RaceScenery>(Settings().GetLevel(), LevelSettings::Of(level), camera, ownLayer);
}

void RacingLogic::AddMagnet(Player& player) {
    player.Magnet = &Object().AddChild("Magnet").Add<SpriteRenderer>();
    player.Magnet->OrderInLayer = OwnCarOrder + 15;
}

// Keeps the road built ahead of the leader, and clears it behind the last car. Calling it in every
// frame is fine, as it does nothing while no car has moved on far enough.
void RacingLogic::PlaceChunks() {
    int leader = 0;
    // Starts at the upper end, so that the first player's chunk can lower it.
    int last = track->GetCount();
    for (const Player& player : players) {
        leader = std::max(leader, player.Drive->GetChunk());
        last = std::min(last, player.Drive->GetChunk());
    }
    // With the leader in chunk 0 this is max(3, 4) = 4, so chunks 0 to 3 are built. In chunk 1
    // nothing is added, and in chunk 2 the end becomes 5. It never passes the end of the track.
    const int end = std::min(std::max(leader + ChunksAhead + 1, FirstChunks), track->GetCount());
    for (; nextChunk < end; ++nextChunk) {
        // Has to come before the chunk is built, which needs a side. It leaves chunks alone that
        // already have one, as all have where two play.
        track->Decide(nextChunk, Session().GetRecord().GetAllSeconds(), Chronos::GetSidesTime());
        ChunkInfoHolder& chunk =
            Object().AddChild().Add<ChunkInfoHolder>(*track, nextChunk, Settings().CurrentLevelIndex, playerCount);
        chunks.push_back(&chunk);
        for (int player = 0; player < playerCount; ++player) {
            const std::vector<Vector2> spots = chunk.GetCoinSpots(player);
            // One coin for each player, at a spot drawn for that player alone. The list of spots
            // must not be empty.
            treasure->AddCoin(
                spots[static_cast<std::size_t>(Loop::Current().GetRandom().Range(0, static_cast<int>(spots.size())))],
                player);
        }
        if (track->GetSide(nextChunk) == Direction::UP) treasure->PlaceToken(track->GetBegin(nextChunk));
    }
    std::erase_if(chunks, [last](ChunkInfoHolder* chunk) {
        // With the last car in chunk 5, chunks 0 to 3 go. Chunk 4 stays, since the camera also
        // shows some road behind the car.
        if (chunk->GetChunk() >= last - 1) return false;
        chunk->Object().Destroy();
        return true;
    });
}

void RacingLogic::AddFinish(float x) {
    SpriteRenderer& finish = Object().AddChild("FINISH").Add<SpriteRenderer>(GetPicture("race/finish"));
    finish.Object().Transform.Position = {x, -2.55f};
    finish.OrderInLayer = 1;
    // More than one finish can stand: the one from the start, and the one that comes as the time
    // runs out. OnFrame looks at all of them.
    finishes.push_back(x);
    for (const float place : {-3.2f, -1.6f, 4.6f, 6.2f, 7.8f}) {
        ChunkInfoHolder::AddFan(Object(), Settings().CurrentLevelIndex, x + place);
    }
}

void RacingLogic::OnFrame() {
    GameSessionManager& session = Session();
    // Comes before the look at hasEnded, because the cars go on cheering after the race has ended.
    if (cheerSeconds > 0) return Cheer();
    if (hasEnded) return;
    if (session.GetGamePhase() == GameState::NONE && !GameLoaderSplash::IsShown()) {
        session.StartCountdown(3);
    } else if (session.GetGamePhase() == GameState::PREGAME && session.IsCountdownComplete()) {
        session.StartNewSession();
        SoundManager::PlayMusicTrack(true, 1, 0.5f);  // leaves room for the sounds of the road
        // Nobody has entered the first chunk by driving, so its side is asked for here.
        for (const Player& player : players) OnChunkEntered(player);
    }
    if (session.GetGamePhase() != GameState::INGAME) return;

    if (session.IsGameFinished()) {
        // Both calls repeat in each further frame and guard themselves. Closing comes first: no
        // coin can be picked up any more, so the number that is saved is final.
        treasure->Close();
        SendResult();  // nobody knows whether the phone stays open until the finish
    }
    // Drives before the chunks and the finish are looked at, so that both go by the new places.
    for (Player& player : players) Race(player);
    PlaceChunks();
    if (session.GetFinale() > 0) LightFireworks();
    if (!isFinishInSight && session.GetRemainingSessionTime() <= FinishSeconds) {
        isFinishInSight = true;
        int leader = 0;
        for (const Player& player : players) leader = std::max(leader, player.Drive->GetChunk());
        // For two players with the leader in chunk 2 of a longer track, chunk 3 begins at -1 + 25
        // + 5 + 25 = 54. It is a jump, so the finish stands at 54 + 15 = 69.
        AddFinish(track->GetFinishAfter(leader));
    }
    const bool isThere = std::ranges::any_of(players, [this](const Player& player) {
        // Counts from the line to 4 units behind it: for a finish at 69 the middle of the car is
        // from 67 to just under 71. One that lies farther back is not taken for reached.
        return std::ranges::any_of(
            finishes, [x = player.Drive->GetX() + CarsFront](float finish) { return x >= finish && x < finish + 4; });
    });
    if (isThere) {
        SoundManager::PlaySound(GetSound("race/sfx/aplause"), false, 0.5f);
        for (const Player& player : players) ShowConfetti(Object(), player.Camera->SeenArea());
        // Has to come before End: ShowResults only waits for the cheering if cheerSeconds is above
        // 0.
        Cheer();
        End();
    }
}

void RacingLogic::Race(Player& player) {
    const Input input = ReadInput(player.Index);
    // FAST brings no brushing time. The real input is counted here, even when the car rolls by
    // itself below.
    if (input < Input::FAST) {
        Session().IncrementBrushTime(static_cast<Direction>(input), FrameSeconds(), player.Index);
    }
    RaceDrive& drive = *player.Drive;
    // Who has brushed long enough rolls to the finish.
    drive.Step(Session().IsGameFinished() ? static_cast<Input>(drive.GetWantedSide()) : input, FrameSeconds());
    player.Booster->Step(drive.GetSpeed() == 1, FrameSeconds());
    if (player.Booster->IsActive()) Boost(player);
    // Only a car that stands still without the right brushing is waiting. As soon as it rolls or
    // is brushed well, the time starts again from 0, and Fidget with it.
    const bool isWaiting = drive.GetSpeed() == 0 && !drive.IsBrushingWell();
    player.WaitingSeconds = isWaiting ? player.WaitingSeconds + FrameSeconds() : 0;
    for (ChunkInfoHolder* chunk : chunks) {
        // The list holds the chunks around both cars; only the one that this car is in may call
        // for its player.
        if (chunk->GetChunk() != drive.GetChunk()) continue;
        chunk->Call(player.Index, !drive.IsBrushingWell());
        const bool hasChanged = chunk->ShowObstacle(player.Index, drive.GetObstacleGone());
        const bool isRock = LevelSettings::Of(Settings().CurrentLevelIndex).Obstacle == "rock";
        if (hasChanged && isRock) SoundManager::PlaySound(GetSound("race/sfx/stone/StoneBreaking02"), false, 0.5f);
    }
    // Needs the place after the step. Three coins bring 15 points, and add 3 to what the child can
    // spend later.
    const int coins = treasure->PickUp({drive.GetX(), drive.GetY()}, player.Index);
    player.Coins += coins;
    Session().AddScore(PointsOfACoin * static_cast<float>(coins), player.Index);
    ShowPlayer(player);
}

void RacingLogic::OnChunkEntered(const Player& player) {
    const Direction side = player.Drive->GetWantedSide();
    hud->PointAt(side, player.Index);
    Session().AskFor(side, player.Index);
}

// The car shines in all colours, and every chunk that it comes to is full of coins.
void RacingLogic::Boost(Player& player) {
    Random& random = Loop::Current().GetRandom();
    // Counts half seconds, to find the frame in which a new one begins: 3.48 seconds give 6 and
    // 3.51 give 7, so a colour is drawn. Each tween lasts half a second too, so one colour flows
    // into the next.
    const auto time = static_cast<int>(Seconds(Loop::Current().GameTime()) * 2);
    const auto before = static_cast<int>((Seconds(Loop::Current().GameTime()) - FrameSeconds()) * 2);
    if (time != before) {
        const Color next{random.Range(0.3f, 1.0f), random.Range(0.3f, 1.0f), random.Range(0.3f, 1.0f), 1};
        for (CarScript* car : player.Cars) {
            Tween::Value(
                *car, [car] { return car->GetColor(); }, [car](Color color) { car->SetColor(color); }, next, 0.5f);
        }
    }
    const int current = player.Drive->GetChunk();
    // Once for each chunk; otherwise every frame of the boost would lay the same coins again.
    if (std::exchange(player.ShoweredChunk, current) == current) return;
    const auto chunk = std::ranges::find(chunks, current, &ChunkInfoHolder::GetChunk);
    if (chunk == chunks.end()) return;
    for (const Vector2 spot : (*chunk)->GetCoinSpots(player.Index)) {
        // Spots beside or behind the car are left out, since it could hardly pick up anything
        // there.
        if (spot.X > player.Drive->GetX() + 2) treasure->AddCoin(spot, player.Index);
    }
}

// A car that waits for the brush shakes, and makes a little jump now and then.
Vector2 RacingLogic::Fidget(const Player& player) {
    if (player.WaitingSeconds < 1) return {};
    const float hop = 0.4f * ImpatientHop(player.WaitingSeconds);
    // The higher of the two counts, not their sum, so the shaking of at most 0.03 is not seen on
    // top of a hop.
    return {0, std::max(hop, 0.03f * std::abs(std::sin(40 * player.WaitingSeconds)))};
}

void RacingLogic::LightFireworks() {
    // Counts down to the next firework, so they come half a second apart, however many frames that
    // takes.
    if ((untilFirework -= FrameSeconds()) > 0) return;
    untilFirework = 0.5f;
    for (const Player& player : players) ShowFirework(Object(), player.Camera->SeenArea());
}

// Behind the finish the cars roll out and jump for joy.
void RacingLogic::Cheer() {
    cheerSeconds += FrameSeconds();
    for (const Player& player : players) {
        // Fast at first, then ever slower towards 2.5 units: after one second it is about 2.16.
        // The wheels slow down by the same curve. Only the pictures move; the drives keep their
        // places, which ShowResults compares.
        const float way = 2.5f * (1 - std::exp(-2 * cheerSeconds));
        const float jump = std::abs(std::sin(6 * cheerSeconds));
        for (CarScript* car : player.Cars) {
            car->Object().Transform.Position = GetCarPlace(*player.Drive) + Vector2(way, 0.9f * jump);
            car->Object().Transform.SetAngle(10 * std::sin(6 * cheerSeconds));
            car->Spin(-720 * std::exp(-2 * cheerSeconds) * FrameSeconds());
        }
    }
}

void RacingLogic::ShowPlayer(Player& player) {
    const RaceDrive& drive = *player.Drive;
    for (CarScript* car : player.Cars) {
        car->Object().Transform.Position = GetCarPlace(drive) + Fidget(player);
        car->Object().Transform.SetAngle(drive.GetAngle());
        car->Spin(-720 * drive.GetSpeed() * FrameSeconds());
    }

    const bool isUnderwater = LevelSettings::Of(Settings().CurrentLevelIndex).IsUnderwater;
    player.Magnet->Sprite = GetPicture(isUnderwater              ? "race/seahorse"
                                       : drive.IsMagnetPulling() ? "race/magnet-0"
                                                                 : "race/magnet-1");
    player.Magnet->Object().Transform.Position = {drive.GetX(), drive.GetY() + drive.GetMagnetHeight()};

    const float width = player.Camera->SeenArea().Size.X;
    // The camera looks ahead, so the car stands left of the middle: with 20 units in view it is
    // 5.2 ahead, and 4.8 are left behind the car.
    player.Camera->Object().Transform.Position = {drive.GetX() + width * 0.26f, drive.GetCameraY(), -10};
    hud->ShowCoins(player.Coins, player.Index);
    hud->ShowMeter(player.Booster->GetMeter(), player.Booster->IsActive(), player.Index);
}

// Too early, the race counts for nothing.
void RacingLogic::Quit() {
    if (hasEnded) return;
    GlobalSoundManager::PlayButtonSound(false);
    // If the session says that the round counts, the results follow as after a finish. Otherwise
    // it goes straight back to the choice of tracks, and hasEnded stops OnFrame in the meantime.
    if (Session().QuitSession()) return End();
    hasEnded = true;
    RacingSettingsHolder::ExitToTrackSelect();
}

// The round and its coins are sent together: another phone could write over what comes a moment later.
void RacingLogic::SendResult() {
    // Reached from OnFrame once the time is up, and again from ShowResults. A second run would add
    // the same coins to the profile twice.
    if (std::exchange(isResultSent, true)) return;
    for (const Player& player : players) {
        // A player without a profile is passed over. The coins must be added before the saving
        // below, which sends them.
        if (BrusherProfile* child = GameData::Instance()->GetActiveProfile(player.Index + 1)) {
            child->BH_CoinsCollected += player.Coins;
        }
    }
    GameSessionManager::SaveDataToServerAndSync();
}

void RacingLogic::End() {
    if (std::exchange(hasEnded, true)) return;
    for (Player& player : players) {
        // Drives are stopped and tweens killed here, because Race no longer runs and would not
        // correct them.
        player.Drive->Stop();
        for (const CarScript* car : player.Cars) {
            car->ShowFlames(false);
            Tweens::Current().KillAllOf(*car);
        }
    }
    StartRoutine(ShowResults());
}

Task<> RacingLogic::ShowResults() {
    GameSessionManager& session = Session();
    // A car can reach the first finish before the time is up. The session is then still open, and
    // is quit before the result is saved.
    if (!session.IsGameFinished()) session.QuitSession();
    SendResult();
    session.EndSession();
    hud->Hide();
    SharedUI::Instance()->SetUIPhase(SharedUI::UIPhase::NONE);
    // Leaves time to see the cars jump. After Quit nobody has cheered, so the results come at
    // once.
    if (cheerSeconds > 0) co_await GameTime(1800ms);
    if (playerCount == 1) {
        // Place 0 means that there was nobody to compare with; the page then gets an empty text
        // for it.
        ShowResult(0, 0);
    } else {
        const bool isFirstAhead = players[0].Drive->GetX() > players[1].Drive->GetX();
        const bool isSecondAhead = players[1].Drive->GetX() > players[0].Drive->GetX();
        ShowResult(0, isFirstAhead ? 1 : 2);
        ShowResult(1, isSecondAhead ? 1 : 2);
    }
    SoundManager::PlayMusic(co_await LoadSound("race/Menu_Happy Kids 03"), true, 0.5f, 1);
}

void RacingLogic::ShowResult(int player, int place) {
    const Canvas& canvas = AddCanvas(Object().AddChild("Result"), Cover::Hud);
    // With two players each page gets half the width, and the second one begins at 0.5.
    const float share = 1.0f / static_cast<float>(playerCount);
    Box& side = canvas.Put<Box>(Part({{share * static_cast<float>(player), 0}, {share, 1}}));
    ScoreStarSystem& page = side.Put<ScoreStarSystem>(Fill());
    // Each child looks at its own as long as it likes.
    page.Left.Add(this, [this, &page, &side] {
        page.TakeBonus();
        // Hidden, the page cannot be left a second time, which would count one child twice.
        page.Object().SetActive(false);
        side.Put<Image>(At(Anchor::Center, {}, {260, 260}), GetPicture("icons/check"));
        // With two players the first to leave only gets the check mark; the second one closes the
        // race for both.
        if (++resultsSeen < playerCount) return;
        if (asksAboutApp) RateAppPopup::ShowRateAppPopup();
        RacingSettingsHolder::ExitToTrackSelect();
    });
    // The back key goes the same way as the page's own button, so the bonus is taken there too.
    page.Object().Add<BackKey>().Pressed.Add(&page, [&page] { page.Left.Raise(); });
    const BrusherProfile* child = GameData::Instance()->GetActiveProfile(player + 1);
    if (child != nullptr && playerCount > 1)
        RaceHud::PutNameTag(side, At(Anchor::Center, {-262, 476}, {290, 64}), *child);  // also above a present

    Image& earned = page.Put<Image>(At(Anchor::Center, {0, 236}, {230, 84}), Shapes::Rounded(42), Palette::Sun);
    earned.Put<Image>(At(Anchor::Left, {10, 0}, {66, 66}), GetPicture("race/coin-0"));
    earned.Put<Label>(Fill({.Left = 84, .Right = 16}), "+" + std::to_string(players[player].Coins), Texts::Heading)
        .FitBetween(28, Texts::Heading.Size);

    const std::array<float, SideCount> seconds = Session().GetRecord(player).GetAllSeconds();
    std::array<float, SideCount> counted = seconds;
    const auto playTime = static_cast<int>(Session().GetMaxSessionTime());
    // No side counts for more than its share: of 120 seconds with four sides that is 30, so 50
    // seconds on one side do not make up for a side left out.
    for (float& side : counted) side = std::clamp(side, 0.0f, static_cast<float>(playTime) / SideCount);
    // AskAboutApp only makes a note. The question is put when the last page is left, so it does
    // not cover the page that the other child still looks at.
    page.InputGameData({.SecondsBrushed = counted,
                        .PlayTime = playTime,
                        .Score = ScoreFormula().CalculateScore(counted, 0, playTime),
                        .Achievements = Settings().CountAvailable(RaceItem::Level, player + 1),
                        .PossibleAchievements = Settings().GetCount(RaceItem::Level),
                        .Place = place == 0 ? Wording() : Key("_VevozUdov_Place_" + std::to_string(place)),
                        .HasTokens = player == 0,
                        .AskAboutApp = [this] { asksAboutApp = true; }});
}

}  // namespace App
