/*
 * Turns brushing into falling blocks and shows the field in which they lie. Play collects brushing
 * time until a block is due and drives the ticks of the field; Animate then lets the pictures
 * follow what the field says. Picture and links of a block are made when it is first seen and kept
 * under its address, until OnBursting removes them. Marked groups bring tokens, burst ones bring
 * points. The field decides by rows and ticks, while pictures glide between them, so a block may
 * already rest in the field before its picture has landed.
 */
#include "games/minigames/block/BlockGame_Logic.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <utility>

#include "app/session/DayLight.h"
#include "app/shell/AppSystem.h"
#include "app/shell/BlinkAnimator.h"
#include "app/shell/Chronos.h"
#include "app/shell/Game.h"
#include "app/shell/SoundManager.h"
#include "engine/audio/Sounds.h"
#include "engine/core/Loop.h"
#include "engine/graphics/Pictures.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Palette.h"
#include "engine/ui/Shapes.h"

namespace App {

namespace {

// Of brushing. With few columns and so many blocks, changing sides brings as much as staying on one, and
// something bursts at least every 20 s or so.
constexpr float SecondsPerBlock = 0.75f;
// During steady brushing this makes about three ticks for each new block, so the last one has left
// the entry row when the next comes.
constexpr float TickSeconds = 0.25f;
constexpr float PointsPerBlock = 100;  // in a session of two minutes
constexpr float WordsHeight = 1.2f;    // above everything that moves

constexpr int HelperOrder = 5;  // hides no block that falls
constexpr int LinkOrder = 12;
constexpr int BlockOrder = 10;
constexpr int NextOrder = 20;

Sprite PictureOf(Direction side) {
    // The names stand in the order up, down, left, right that ForSide picks from.
    return GetPicture(ForSide(std::array{"block/up", "block/down", "block/left", "block/right"}, side));
}

Color ColorOf(const Block& block) {
    // A group that is going loses the colour of its side, whichever it was.
    if (block.Look == BlockLook::Going) return Palette::Stone;
    return AppSystem::DirectionColor(block.Side).WithAlpha(block.Look == BlockLook::Pale ? 0.75f : 1);
}

}  // namespace

void BlockGame_Logic::Build(GameObject& root) {
    root.Add<BlockGame_Logic>(root.Add<Playground>("grounds/block"));
}

void BlockGame_Logic::OnStart() {
    area = Playground::Area();
    blockSize = area.Size.X / BlockField::ColumnCount;
    // The longer the session, the less a block counts: a multiplier of 2 gives 50, one of 1.5
    // gives 66.7, rounded to 67.
    pointsOfBlock = static_cast<int>(std::nearbyint(PointsPerBlock / Chronos::GetRelativityMultiplier()));
    Random& random = Loop::Current().GetRandom();
    // Part of a row is cut off. On a screen half as wide as high the area is 9.6 wide and a block
    // 1.6, so 18 / 1.6 = 11.25 makes 11 rows; blocks enter in row 7, above the four rows of the
    // start.
    field.emplace(static_cast<int>((area.Size.Y - WordsHeight) / blockSize), BlockField::FourRows(random), random);
    field->Marked.Add(this, &BlockGame_Logic::OnMarked);
    field->Bursting.Add(this, &BlockGame_Logic::OnBursting);

    marker = &ground.AddPicture(GetPicture("block/marker"), {}, NextOrder);
    marker->Size = Vector2(blockSize, blockSize);
    next = &ground.AddPicture({}, {}, NextOrder + 1);
    next->Size = Vector2(blockSize, blockSize);
    helper = &ground.AddPicture({}, {}, HelperOrder);
    helper->Size = Vector2(2.4f, 2.6f);
    helper->Object().Add<BlinkAnimator>();
    // Hangs on the picture of the next block, so it goes where that goes. ShowNext starts and
    // stops it.
    foam = &next->Object().AddChild().Add<ParticleSystem>();
    foam->OrderInLayer = NextOrder + 2;
    foam->Sprite = Shapes::Circle();
    foam->PlaysOnStart = false;
    foam->Rate = 26;
    foam->BirthArea = {blockSize, 0.3f};
    foam->Direction = {30, 150};
    foam->Speed = {0.5f, 2};
    foam->Pull = {0, -5};
    foam->Size = {0.1f, 0.32f};
    MiniGame::OnStart();
}

Vector2 BlockGame_Logic::PlaceOf(int column, float row) const {
    // The middle of a cell, counted from the lower left corner of the area. With blocks of 1.6 in
    // an area 9.6 wide, column 0 of row 0 lies at (-4.8 + 0.8, -9.6 + 0.8) = (-4, -8.8).
    return area.Position + Vector2(static_cast<float>(column) + 0.5f, row + 0.5f) * blockSize;
}

void BlockGame_Logic::Play(const Brushing& brushing) {
    isBrushing = brushing.Side != Direction::NONE;
    if (isBrushing) {
        brushed += brushing.Seconds;
        if (side != brushing.Side) Tween::PunchScale(next->Object(), {0.3f, 0.3f}, 0.3f, 2);
        // Stays when brushing stops. Time already collected survives a change of side too, and the
        // block takes the side that was brushed last.
        side = brushing.Side;
    }
    if (brushed >= SecondsPerBlock) {
        if (field->Drop(side)) {
            brushed = 0;
            SoundManager::ContinueSound(GetSound("effects/Drop"));
        } else {
            // The brushed time is kept, so the following calls try again. Until a tick has let the
            // blocks sink, the lowest row is empty and no second one bursts.
            field->BurstLowestRow();
        }
    }
    untilTick -= brushing.Seconds;
    if (untilTick <= 0) {
        // Adds instead of setting, so that the excess counts: 0.05 s left and a step of 0.1 s give
        // -0.05, then 0.2. There is one tick per call at most; after a long step the next calls
        // catch up.
        untilTick += TickSeconds;
        field->Tick();
    }
}

void BlockGame_Logic::Animate(float seconds) {
    time += seconds;
    ground.SetLight(DayLight(0.8f * GetProgress()));
    // Pictures come from what the field holds now, so a new block gets its own here, in the first
    // frame after its drop.
    field->ForEach([&](const Block& block) { Follow(block, Show(block), seconds); });
    ShowNext(seconds);
    // Comes after ShowNext, which moves and hides the marker that the helper goes by.
    ShowHelper();
}

BlockGame_Logic::Shown& BlockGame_Logic::Show(const Block& block) {
    if (const auto found = blocks.find(&block); found != blocks.end()) return found->second;
    const Vector2 place = PlaceOf(block.Column, static_cast<float>(block.Row));
    // Starting from the state of the block keeps those that lie there from the beginning from
    // landing with a sound.
    Shown shown{.Picture = &ground.AddPicture(PictureOf(block.Side), place, BlockOrder), .HasLanded = block.IsResting};
    shown.Picture->Size = Vector2(blockSize, blockSize) * 0.95f;
    const auto addLink = [&](Vector2 way, float angle) {
        SpriteRenderer& link =
            AddPicture(shown.Picture->Object(), GetPicture("block/link"), way * blockSize / 2, LinkOrder);
        link.Object().Transform.SetAngle(angle);
        link.Size = Vector2(0.4f, 1) * blockSize;
        link.Object().SetActive(false);
        return &link;
    };
    // A block has links to the right and above only; those to the left and below belong to its
    // neighbours, so a pair never gets two.
    shown.LinkToRight = addLink({1, 0}, 0);
    shown.LinkAbove = addLink({0, 1}, 90);
    return blocks.emplace(&block, shown).first->second;
}

void BlockGame_Logic::Follow(const Block& block, Shown& shown, float seconds) const {
    GameObject& object = shown.Picture->Object();
    const Vector2 place = PlaceOf(block.Column, static_cast<float>(block.Row));
    const bool isGoing = block.Look == BlockLook::Going;
    // One block height per tick, the pace of the field: 1.6 / 0.25 = 6.4 units a second. The
    // maximum stops the picture at its cell.
    const float height = std::max(place.Y, object.Transform.Position.Y - blockSize / TickSeconds * seconds);
    object.Transform.Position = {place.X + (isGoing ? 0.05f * std::sin(time * 50) : 0), height};
    // All blocks of the side that is brushed feel the brush.
    const bool isBrushed = isBrushing && block.Side == side && block.IsResting;
    object.Transform.SetAngle(isBrushed ? 7 * std::sin(time * 16 + place.X) : 0);

    // At the end a light runs over all of them.
    const float shimmer = std::max(0.0f, std::sin(4 * time - place.X - 0.6f * place.Y)) * GetFinale();
    shown.Picture->Tint = Mix(ColorOf(block), Colors::White, 0.6f * shimmer);
    // The exact comparison works because the maximum above yields place.Y itself once the picture
    // has arrived.
    const bool hasLanded = block.IsResting && height == place.Y;
    Join(block, hasLanded, field->At(block.Column + 1, block.Row), *shown.LinkToRight);
    Join(block, hasLanded, field->At(block.Column, block.Row + 1), *shown.LinkAbove);
    // True only in the frame of landing, as the exchange notes it at once.
    if (hasLanded && !std::exchange(shown.HasLanded, hasLanded)) {
        Tween::PunchScale(object, {0.15f, -0.2f}, 0.35f, 3);
        SoundManager::ContinueSound(GetSound("effects/Land"));
    }
    // Also clears the mark when the block falls again, so that its next landing shows and sounds
    // as well.
    shown.HasLanded = hasLanded;
}

// Blocks that belong together hold hands, and are glad of it.
void BlockGame_Logic::Join(const Block& block, bool hasLanded, const Block* other, SpriteRenderer& link) const {
    const bool isJoined =
        hasLanded && block.Look != BlockLook::Pale && other != nullptr && other->Side == block.Side && other->IsResting;
    // Sound and stars belong to the moment of joining; later frames find the link active and skip
    // them.
    if (isJoined && !link.Object().IsActive()) {
        SoundManager::ContinueSound(GetSound("effects/Bubble"));
        ground.Burst(link.Object().WorldPosition().Flat(), Shapes::Of(Shapes::Icon::Star), Palette::Sun, 6, 0.3f);
    }
    link.Object().SetActive(isJoined);
    link.Tint = ColorOf(block);
}

// The block to come lies in the marker and grows with every moment of brushing.
void BlockGame_Logic::ShowNext(float seconds) {
    const bool isPlaying =
        Session().GetGamePhase() == GameSessionManager::GameState::INGAME && field->GetNextColumn() >= 0;
    marker->Object().SetActive(isPlaying);
    next->Object().SetActive(isPlaying && side != Direction::NONE);
    // Leaves before PlaceOf, as the column may be -1 here.
    if (!isPlaying) return;
    const Vector2 place = PlaceOf(field->GetNextColumn(), static_cast<float>(field->GetEntryRow()));
    Vector3& at = marker->Object().Transform.Position;
    // At its first showing the marker jumps to its place; later it glides, by a fifth of the way
    // in a frame of 1/60 s. The limit of 1 keeps it from overshooting in frames longer than 1/12
    // s.
    at = at == Vector3() ? Vector3(place) : at + (Vector3(place) - at) * std::min(1.0f, 12 * seconds);
    next->Object().Transform.Position = at;
    // Nothing has been brushed yet, so there is no side to take a picture or a colour from.
    if (side == Direction::NONE) return;
    const float growth = std::min(1.0f, brushed / SecondsPerBlock);
    next->Sprite = PictureOf(side);
    next->Tint = AppSystem::DirectionColor(side);
    // Grows from 0.3 to 0.95 of a cell, the size in which Show draws the dropped block; after
    // 0.375 s of brushing it is 0.625.
    next->Size = Vector2(blockSize, blockSize) * (0.3f + 0.65f * growth);
    next->Object().Transform.SetAngle(isBrushing ? 8 * std::sin(time * 18) : 0);
    foam->StartColor = Mix(next->Tint, Colors::White, 0.5f);
    // Asked first, so that Play isn't called anew in each frame of brushing.
    if (isBrushing && !foam->IsPlaying()) foam->Play();
    if (!isBrushing) foam->Stop();
}

// Nubo brushes along, and jumps when something bursts.
void BlockGame_Logic::ShowHelper() {
    const Vector3& at = marker->Object().Transform.Position;
    helper->Object().SetActive(HasEnded() || marker->Object().IsActive());
    // Stands on the side of the marker that faces the middle, and so stays within the picture near
    // the edges too.
    helper->Object().Transform.Position = at + Vector3(at.X > 0 ? -1.7f : 1.7f, -0.35f);
    helper->FlipX = at.X > 0;
    // Ten pictures a second, numbered 0 to 7 and then from the start.
    const int picture = static_cast<int>(time * 10) % 8;
    // Jumping goes before brushing, so a burst shows even while the child brushes on.
    helper->Sprite = GetPicture(HasEnded() || time < cheersUntil ? fmt::format("nubo-moves/jump-{}", picture)
                                : isBrushing                     ? fmt::format("nubo-moves/brush-{}", picture)
                                                                 : fmt::format("nubo-moves/wave-{}", picture));
}

void BlockGame_Logic::Cheer() {
    ground.Celebrate();
    for (const auto& [block, shown] : blocks) Tween::PunchScale(shown.Picture->Object(), {0.3f, 0.3f}, 1.2f, 4);
}

void BlockGame_Logic::OnMarked(const BlockField::Group& group) {
    // The first block of a group is the leftmost in its lowest row, as the field searches from
    // there. Once no token can be collected, GiveToken shows nothing and the group goes on as
    // usual.
    ground.GiveToken(PlaceOf(group.front()->Column, static_cast<float>(group.front()->Row)));
}

void BlockGame_Logic::OnBursting(const BlockField::Group& group) {
    SoundManager::ContinueSound(SoundManager::SFXType::SwitchSide);
    cheersUntil = time + 1.6f;
    Vector2 middle;
    for (const Block* block : group) {
        const Vector2 place = PlaceOf(block->Column, static_cast<float>(block->Row));
        // Adds up to the mean of the places, where the points will rise.
        middle = middle + place / static_cast<float>(group.size());
        ground.Burst(place, Shapes::Circle(), AppSystem::DirectionColor(block->Side), 8, 0.35f);
        // The entry has to go now: the block is deleted after this call, and a later one could get
        // the same address and find the old picture. It is missing if the block burst before a
        // frame showed it.
        const auto shown = blocks.extract(block);
        if (!shown.empty()) shown.mapped().Picture->Object().Destroy();
    }
    // Seven blocks at 100 points bring 700. A lowest row that bursts to make room comes through
    // here too and is paid the same way.
    const int points = pointsOfBlock * static_cast<int>(group.size());
    AddScore(static_cast<float>(points));
    ground.ShowPoints(middle, points);
}

void AddBlockGame(AppScenes& app) {
    // The pictures that the game asks for by name begin with one of the entries under Pictures, so
    // both have to be kept in step.
    app.Add({.State = AppState::Game1,
             .Scene = {.Build = BlockGame_Logic::Build, .Pictures = {"grounds/block", "block", "nubo-moves"}},
             .Name = "_Minigame_Game1_Name",
             .Picture = "block",
             .ScreenName = "DUZIVAZA ZUVOROZ",
             .Difficulty = DifficultyLevel::HARD,
             .Age = 6,
             .Needs = Game::Need::Brush,
             .Music = "Minigame_01_BGM",
             .Tutorial = "_GameTutorial_Blocks",
             .Hud = {}});
}

}  // namespace App
