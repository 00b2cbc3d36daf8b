/*
 * Plays a loop of five seconds for one side to brush: an enemy walks in, is shot at and vanishes.
 * OnCreated reads the pictures and lays out the images, OnFrame moves the clock while the demo is
 * watched, and Show works out the whole scene from that clock, so starting again needs no tidying
 * up. Sizes and places are parts of a square as wide as the shorter edge of the box.
 */
#include "games/shooter/ShooterDemo.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <cmath>

#include "engine/graphics/Pictures.h"
#include "engine/graphics/Watched.h"
#include "engine/motion/SpriteSequence.h"
#include "games/frame/BrushingDemo.h"
#include "games/shooter/HeroFigure.h"

namespace App {

namespace {

constexpr float PicturesPerSecond = 14;

// In parts of the square that is seen: from its middle towards the side where the enemy comes from.
constexpr float HeroPlace = -0.14f;
// The enemy walks from Start to Reach and stays there when the strong beam hits it.
constexpr float Start = 0.4f;
constexpr float Reach = 0.28f;

constexpr float HeroSize = 0.5f;
constexpr float BeamWidth = 0.2f;

constexpr float GroundSize = 800;  // of the place's picture
constexpr Vector2 Crossing{720, 1000};

// Seconds at which each part begins.
constexpr float WeakBeam = 1.2f;
constexpr float GoodBeam = 2.2f;
constexpr float Gone = 3.6f;
constexpr float WholeLength = 5;

const Sprite& At(const std::vector<Sprite>& pictures, float time) {
    // At 1 s this is picture 14, which is number 6 of eight. The list must not be empty, or the
    // remainder would be taken by zero.
    return pictures[static_cast<std::size_t>(time * PicturesPerSecond) % pictures.size()];
}

// The crossing where the hero stands, and what is around it.
Sprite CutGround(const Shooter& game, Vector2 middle, Vector2 size) {
    // Copies the picture's description, so that the cut stays with this demo and the picture
    // itself remains whole.
    SpriteInfo info = *GetPicture(game.GetPlace(0)).operator->();
    info.Part = {middle - size / 2, size};
    return Sprite(std::move(info));
}

}  // namespace

void ShooterDemo::OnCreated() {
    const std::string own = fmt::format("{}-{}/", game.Name, heroImage == 0 ? "boy" : "girl");
    // Left and right share the "side" pictures, which are mirrored further down.
    const bool isLevel = Towards(side).Y == 0;
    const std::string way = isLevel ? "side" : side == Direction::UP ? "up" : "down";
    const std::string others(game.Enemies.front());
    idle = GetFrames(own + "idle/", 12);
    shooting = GetFrames(own + way + "/", 8);
    walking = GetFrames(others + "/" + way + "-", 8);
    hurt = GetFrames(others + "/hurt-" + way + "-", 8);
    going = GetFrames(others + "/gone-", 12);

    const Vector2 whole = GetBox().GetSize();
    // The square spans 800 units of the ground, so a box of 600 by 400 cuts out 1200 by 800. The
    // hero stands 0.14 of the square off the middle, which is 112 units there; the cut is moved by
    // as much to keep the crossing under its feet.
    const float square = std::min(whole.X, whole.Y);
    Put<Image>(Fill(),
               CutGround(game, Crossing - Towards(side) * (HeroPlace * GroundSize), whole * (GroundSize / square)))
        .CatchesTouches = false;
    Box& stage = Put<Box>(Engine::At(Anchor::Center, {}, {square, square}));
    const auto put = [&](float size) {
        Image& picture = stage.Put<Image>(Engine::At(Anchor::Center, {}, {size * square, size * square}), Sprite());
        picture.KeepsAspect = true;
        picture.CatchesTouches = false;
        return &picture;
    };
    // Needs the idle pictures for its measures, and comes before hero and enemy so that they cover
    // its ends.
    PutBeam(stage, square);
    hero = put(HeroSize);
    hero->GetBox().SetPosition(Towards(side) * (HeroPlace * square));
    enemy = put(0.34f);
    const bool isLeft = side == Direction::LEFT;
    // The pictures look to the right, so a scale of -1 turns them to the left.
    hero->Object().Transform.Scale.X = isLeft ? -1 : 1;
    enemy->Object().Transform.Scale.X = isLeft ? -1 : 1;
    // The brush beside it, where nobody walks.
    stage.Put<BrushingDemo>(Engine::At(isLevel ? Anchor::TopLeft : Anchor::Left, {}, {0.3f * square, 0.3f * square}))
        .PlayAnimation(side);
    // Gives the images their first pictures at once, even if nobody watches yet.
    Show();
}

// From the tip of what the hero holds into the enemy, which hides its end.
void ShooterDemo::PutBeam(Ground stage, float square) {
    shining = GetFrames(std::string(game.Name) + "/beam/", 8);
    // One unit of the picture as a part of the square. GetTip counts in hundreds of them: for a
    // picture 200 high, a tip at 0.5 lies 0.125 of the square from the hero's middle.
    const float pixel = HeroSize / idle.front()->Picture->Size().Y;
    const Vector2 from = Towards(side) * HeroPlace + HeroFigure::GetTip(side) * (100 * pixel);
    const Vector2 way = Towards(side) * Reach - from;
    const float length = way.Length();
    for (Sprite& sprite : shining) {
        SpriteInfo info = *sprite.operator->();
        // Cuts the picture to the proportions of the beam instead of stretching it: a part 100
        // wide, for a beam 0.3 long and 0.2 wide, becomes 150 high.
        info.Part.Size.Y = info.Part.Size.X * length / BeamWidth;
        sprite = Sprite(std::move(info));
    }
    beam =
        &stage.Put<Image>(Engine::At(Anchor::Center, (from + way / 2) * square, {BeamWidth * square, length * square}));
    beam->CatchesTouches = false;
    // The picture of the beam stands upright, so a way straight up needs no turn and one to the
    // right needs -90 degrees.
    beam->Object().Transform.SetAngle(ToDegrees(std::atan2(-way.X, way.Y)));
}

void ShooterDemo::OnFrame() {
    if (!IsWatched()) return;
    time += FrameSeconds();
    if (time >= WholeLength) time = 0;
    Show();
}

void ShooterDemo::Show() {
    // Gets the square back from the hero's size, which was set as HeroSize of it.
    const float square = hero->GetBox().GetSize().X / HeroSize;
    const bool isShooting = time >= WeakBeam && time < Gone;
    const bool isGood = time >= GoodBeam || game.NeedsGoodBeam;
    const bool isHit = isShooting && time >= GoodBeam;
    hero->Sprite = At(isShooting ? shooting : idle, time);
    // At 1.5 s both sides of the comparison are false and the weak beam shows, but with
    // NeedsGoodBeam they differ and it stays hidden. From 2.2 s on both are true.
    beam->Object().SetActive(isShooting && isGood == (time >= GoodBeam));
    beam->Sprite = At(shining, time);
    beam->Tint = game.BeamColors.front().WithAlpha(isHit ? 0.95f : 0.3f);
    // At 1.1 s half the way is done, which puts the enemy at 0.34; from 2.2 s on it stays at 0.28.
    const float way = std::min(time / GoodBeam, 1.0f);
    enemy->GetBox().SetPosition(Towards(side) * (square * (Start + (Reach - Start) * way)));
    // Stays 0 until the enemy goes. Its twelve last pictures then take about 0.86 s, and after
    // them it is hidden until the loop begins again.
    const auto picture = static_cast<std::size_t>(std::max(0.0f, time - Gone) * PicturesPerSecond);
    enemy->Object().SetActive(picture < going.size());
    if (picture < going.size()) enemy->Sprite = time < Gone ? At(isHit ? hurt : walking, time) : going[picture];
}

}  // namespace App
