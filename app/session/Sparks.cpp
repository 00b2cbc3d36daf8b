/*
 * Creates short effects as children of a given object. ShowFirework and ShowToken build on
 * ShowSparks, while ShowConfetti sets up particle systems of its own. Each effect's object is
 * destroyed through DestroyAfter once a tween on it is done, so callers get nothing back and
 * needn't tidy up.
 */
#include "app/session/Sparks.h"

#include <array>

#include "app/shell/SoundManager.h"
#include "engine/audio/Sounds.h"
#include "engine/core/Loop.h"
#include "engine/graphics/ParticleSystem.h"
#include "engine/graphics/Pictures.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/motion/Tween.h"
#include "engine/scene/GameObject.h"
#include "engine/ui/Palette.h"
#include "engine/ui/Shapes.h"

namespace App {

namespace {

constexpr int SparkOrder = 30080;
// Above SparkOrder, so that a token is drawn over its own sparks.
constexpr int TokenOrder = 30090;

// The tween serves as the clock, so it must be one that ends no sooner than everything else on the
// object.
void DestroyAfter(Tween& tween, GameObject& object) {
    tween.Done.Add(&object, [&object] { object.Destroy(); });
}

}  // namespace

void ShowSparks(GameObject& parent, Vector2 position, const Sprite& picture, Color tint, int count, float size) {
    GameObject& object = parent.AddChild();
    object.Transform.Position = position;
    ParticleSystem& sparks = object.Add<ParticleSystem>();
    sparks.OrderInLayer = SparkOrder;
    sparks.Sprite = picture;
    sparks.StartColor = tint;
    sparks.Loops = false;
    // No steady stream: all sparks come in the one burst.
    sparks.Rate = 0;
    sparks.Burst = count;
    sparks.Speed = {2, 7};
    sparks.Pull = {0, -9};
    sparks.LifeTime = {0.4f, 0.8f};
    sparks.Size = {0.5f * size, size};
    sparks.EndSize = 0.3f;
    sparks.Spin = {-300, 300};
    // Longer than the 0.8 seconds that a spark lives at most.
    DestroyAfter(Tween::Sequence(object).AppendPause(1), object);
}

void ShowFirework(GameObject& parent, const Rect& area) {
    constexpr std::array colours{Palette::Sun, Palette::Berry, Palette::Leaf, Palette::Plum, Palette::Paper};
    Random& random = Loop::Current().GetRandom();
    // Shares of the area: in one of 10 by 20 that begins at 0, x lies between 1.5 and 8.5 and y
    // between 11 and 16.
    const Vector2 place{random.Range(0.15f, 0.85f), random.Range(0.55f, 0.8f)};
    const Color colour = colours[static_cast<std::size_t>(random.Range(0, static_cast<int>(colours.size())))];
    ShowSparks(parent, area.Position + place * area.Size, Shapes::Of(Shapes::Icon::Star), colour, 30, 1.1f);
}

void ShowConfetti(GameObject& parent, const Rect& area) {
    const std::array pieces{Shapes::Of(Shapes::Icon::Star), Shapes::Circle(), Shapes::Rounded(8)};
    constexpr std::array colours{Palette::Sun, Palette::Berry, Palette::Leaf, Palette::Plum, Palette::Sky};
    // One system for each colour, as each takes a single picture and start colour. The three
    // pieces repeat: star, circle, rounded, star, circle.
    for (std::size_t i = 0; i < colours.size(); ++i) {
        GameObject& object = parent.AddChild();
        object.Transform.Position = {area.Center().X, area.End().Y};
        ParticleSystem& rain = object.Add<ParticleSystem>();
        rain.OrderInLayer = SparkOrder;
        rain.Sprite = pieces[i % pieces.size()];
        rain.StartColor = colours[i];
        rain.Loops = false;
        rain.Length = 1s;
        rain.Burst = 8;
        rain.Rate = 14;
        rain.BirthArea = {area.Size.X, 0.3f * area.Size.Y};
        rain.Direction = {255, 285};
        // Tied to the height, so that confetti falls equally far in areas of different size: at
        // most half the height in a second, and all of it in the longest life of 2 seconds.
        rain.Speed = {0.2f * area.Size.Y, 0.5f * area.Size.Y};
        rain.LifeTime = {1.2f, 2};
        rain.Size = {0.3f, 0.6f};
        rain.EndColor = Colors::White;
        rain.EndSize = 0.2f;
        rain.Spin = {-360, 360};
        // One second of new pieces and up to two seconds of life make three.
        DestroyAfter(Tween::Sequence(object).AppendPause(3), object);
    }
}

void ShowToken(GameObject& parent, Vector2 position, float top) {
    SoundManager::ContinueSound(GetSound("effects/Token"));
    GameObject& object = parent.AddChild();
    object.Transform.Position = position;
    object.Add<SpriteRenderer>(GetPicture("icons/token")).OrderInLayer = TokenOrder;
    object.Transform.SetScale(0.2f);
    Tween::Scale(object, 1.6f, 0.3f);
    Tween::Turn(object, 360, 0.9f);
    Tween::Scale(object, 0.4f, 0.5f).SetDelay(0.5f);
    // The token grows until 0.3 seconds, rests, and flies and shrinks from 0.5 to 1. The turn ends
    // at 0.9, so the flight is the last to end and may destroy the object.
    DestroyAfter(Tween::Move(object, {0, top}, 0.5f).SetCurve(Curve::InCubic).SetDelay(0.5f), object);
    ShowSparks(parent, position, Shapes::Of(Shapes::Icon::Star), Palette::Sun, 10, 0.4f);
}

}  // namespace App
