#include "games/shooter/ShooterDemo.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>

#include "engine/graphics/Pictures.h"
#include "engine/motion/SpriteSequence.h"
#include "games/frame/BrushingDemo.h"

namespace App {

namespace {

constexpr float PicturesPerSecond = 14;

// In parts of the square that is seen: from its middle towards the side where the enemy comes from.
constexpr float HeroPlace = -0.14f;
constexpr float Start = 0.4f;
constexpr float Reach = 0.28f;

// Where the beam leaves the hero's hand.
constexpr std::array Hands{Vector2(0.09f, 0), Vector2(0.13f, 0), Vector2(0, -0.095f), Vector2(0, -0.095f)};

constexpr float GroundSize = 800;  // of the place's picture
constexpr Vector2 Crossing{720, 1000};

// Seconds at which each part begins.
constexpr float WeakBeam = 1.2f;
constexpr float GoodBeam = 2.2f;
constexpr float Gone = 3.6f;
constexpr float WholeLength = 5;

Vector2 WayOf(Direction side) {
    constexpr std::array ways{Vector2(0, 1), Vector2(0, -1), Vector2(-1, 0), Vector2(1, 0)};
    return ForSide(ways, side);
}

const Sprite& At(const std::vector<Sprite>& pictures, float time) {
    return pictures[static_cast<std::size_t>(time * PicturesPerSecond) % pictures.size()];
}

// The crossing where the hero stands, and what is around it.
Sprite CutGround(const Shooter& game, Vector2 middle, Vector2 size) {
    SpriteInfo info = *GetPicture(game.GetPlace(0)).operator->();
    info.Part = {middle - size / 2, size};
    return Sprite(std::move(info));
}

}  // namespace

void ShooterDemo::OnCreated() {
    const std::string own = fmt::format("{}-{}/", game.Name, heroImage == 0 ? "boy" : "girl");
    const bool isLevel = WayOf(side).Y == 0;
    const std::string way = isLevel ? "side" : side == Direction::UP ? "up" : "down";
    const std::string others(game.Enemies.front());
    idle = GetFrames(own + "idle/", 12);
    shooting = GetFrames(own + way + "/", 8);
    walking = GetFrames(others + "/" + way + "-", 8);
    hurt = GetFrames(others + "/hurt-" + way + "-", 8);
    going = GetFrames(others + "/gone-", 12);

    const Vector2 whole = GetBox().GetSize();
    const float square = std::min(whole.X, whole.Y);
    Put<Image>(Fill(),
               CutGround(game, Crossing - WayOf(side) * (HeroPlace * GroundSize), whole * (GroundSize / square)))
        .CatchesTouches = false;
    Box& stage = Put<Box>(Engine::At(Anchor::Center, {}, {square, square}));
    const auto put = [&](float size) {
        Image& picture = stage.Put<Image>(Engine::At(Anchor::Center, {}, {size * square, size * square}), Sprite());
        picture.KeepsAspect = true;
        picture.CatchesTouches = false;
        return &picture;
    };
    beam = &stage.Put<Image>(Engine::At(Anchor::Center, (WayOf(side) * 0.12f + ForSide(Hands, side)) * square,
                                        {0.08f * square, 0.24f * square}),
                             Shapes::Rounded(18));
    beam->CatchesTouches = false;
    if (isLevel) beam->Object().Transform.SetAngle(90);
    hero = put(0.5f);
    hero->GetBox().SetPosition(WayOf(side) * (HeroPlace * square));
    enemy = put(0.34f);
    const bool isLeft = side == Direction::LEFT;
    hero->Object().Transform.Scale.X = isLeft ? -1 : 1;
    enemy->Object().Transform.Scale.X = isLeft ? -1 : 1;
    // The brush beside it, where nobody walks.
    stage.Put<BrushingDemo>(Engine::At(isLevel ? Anchor::TopLeft : Anchor::Left, {}, {0.3f * square, 0.3f * square}))
        .PlayAnimation(side);
    Show();
}

void ShooterDemo::OnFrame() {
    time += FrameSeconds();
    if (time >= WholeLength) time = 0;
    Show();
}

void ShooterDemo::Show() {
    const float square = hero->GetBox().GetSize().X / 0.5f;
    const bool isShooting = time >= WeakBeam && time < Gone;
    const bool isGood = time >= GoodBeam || game.NeedsGoodBeam;
    const bool isHit = isShooting && time >= GoodBeam;
    hero->Sprite = At(isShooting ? shooting : idle, time);
    beam->Object().SetActive(isShooting && isGood == (time >= GoodBeam));
    beam->Tint = game.BeamColors.front().WithAlpha(isHit ? 0.95f : 0.3f);
    const float way = std::min(time / GoodBeam, 1.0f);
    enemy->GetBox().SetPosition(WayOf(side) * (square * (Start + (Reach - Start) * way)));
    if (time < Gone) {
        enemy->Sprite = At(isHit ? hurt : walking, time);
        return;
    }
    const auto picture = static_cast<std::size_t>((time - Gone) * PicturesPerSecond);
    enemy->Sprite = picture < going.size() ? going[picture] : Sprite();
}

}  // namespace App
