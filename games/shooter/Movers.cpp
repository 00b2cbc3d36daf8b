/*
 * Small animations for the scenery. A Mover starts its Live routine once, and that loops without
 * end, made up of Wait, Blend and FadeTo, which hand control back until later frames. Each takes
 * the picture's tint, scale or place at the start as its measure, so these must be set before
 * OnStart. Snowfall needs no routine and moves its flakes in OnFrame.
 */
#include "games/shooter/Movers.h"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <utility>

#include "engine/core/Loop.h"
#include "engine/core/Waits.h"
#include "engine/graphics/Pictures.h"

namespace App {

namespace {

constexpr int MostFlakes = 50;
constexpr float FlakesAtOnce = 0.75f;
// Still below the hero's 200, so neither flakes nor clouds cover it by their order.
constexpr int NearOrder = 190;
constexpr int FarOrder = -40;

Random& Dice() {
    return Loop::Current().GetRandom();
}

}  // namespace

void Mover::OnStart() {
    StartRoutine(Live());
}

Task<> Mover::Wait(float seconds) {
    co_await GameTime(std::chrono::duration_cast<Duration>(std::chrono::duration<float>(seconds)));
}

// The function is taken by value, so it lives on in the routine while that waits between frames.
Task<> Mover::Blend(float seconds, std::function<void(float share)> show) {
    for (float time = 0; time < seconds; time += FrameSeconds()) {
        show(time / seconds);
        co_await NextFrame();
    }
    // The loop stops short of the end, so this sets the final state exactly. With zero seconds the
    // loop is skipped and nothing is divided by zero.
    show(1);
}

Task<> Mover::FadeTo(Color color, float seconds) {
    SpriteRenderer& picture = Picture();
    // Read when the fade begins, so it starts from whatever is shown at that moment without a
    // jump.
    const Color from = picture.Tint;
    co_await Blend(seconds, [&picture, from, color](float share) { picture.Tint = Mix(from, color, share); });
}

Task<> LittleLight::Live() {
    SpriteRenderer& picture = Picture();
    Transform& place = Object().Transform;
    // Every goal is measured from these first values and not from the last goal; otherwise the
    // light would wander off and shrink away.
    const Vector3 home = place.Position;
    const float size = place.Scale.X;
    const float alpha = picture.Tint.A;
    while (true) {
        const Vector3 fromPlace = place.Position;
        const float fromSize = place.Scale.X;
        const float fromAlpha = picture.Tint.A;
        const Vector3 toPlace = home + Vector3(Dice().Range(-2.5f, 2.5f), Dice().Range(-2.5f, 2.5f));
        const float toSize = size * Dice().Range(0.25f, 1.0f);
        const float toAlpha = alpha * Dice().Range(0.5f, 1.0f);
        // Start and goal are copied, while place and picture are references to parts of the same
        // object.
        co_await Blend(Dice().Range(7.5f, 15.0f), [=, &place, &picture](float share) {
            place.Position = fromPlace + (toPlace - fromPlace) * share;
            place.SetScale(std::lerp(fromSize, toSize, share));
            picture.Tint.A = std::lerp(fromAlpha, toAlpha, share);
        });
    }
}

Task<> Sparkle::Live() {
    SpriteRenderer& picture = Picture();
    Transform& place = Object().Transform;
    const float whole = place.Scale.X;
    // Hidden before the first wait, which differs in length so that several do not sparkle
    // together.
    picture.Tint.A = 0;
    co_await Wait(static_cast<float>(Dice().Range(0, 5)));
    while (true) {
        const auto seconds = static_cast<float>(Dice().Range(1, 3));
        const auto show = [&place, &picture](float size, float alpha) {
            place.SetScale(size);
            picture.Tint.A = alpha;
        };
        co_await Blend(seconds, [=](float share) { show(whole * std::lerp(0.25f, 0.5f, share), share); });
        // Out in a third of the time: 2 seconds in, 0.66 out. It ends with alpha 0, so the jump
        // back to a quarter of the size is not seen.
        co_await Blend(0.33f * seconds, [=](float share) { show(whole * std::lerp(0.5f, 1.0f, share), 1 - share); });
        co_await Wait(static_cast<float>(Dice().Range(2, 7)));
    }
}

Task<> GlowingLight::Live() {
    const Color on = Picture().Tint;
    // An alpha of 0.9 goes down to about 0.3, so the light never goes out altogether.
    const Color off = on.WithAlpha(0.33f * on.A);
    Picture().Tint = off;
    while (true) {
        co_await FadeTo(on, Dice().Range(0.25f, 1.0f));
        co_await Wait(Dice().Range(0.25f, 1.0f));
        co_await FadeTo(off, Dice().Range(0.25f, 1.0f));
    }
}

Task<> SmokePuff::Live() {
    const Color visible = Picture().Tint;
    // The same colour with no alpha, so only the opacity changes and not the hue.
    const Color hidden = visible.WithAlpha(0);
    Picture().Tint = hidden;
    co_await Wait(static_cast<float>(Dice().Range(0, 4)));
    while (true) {
        const auto seconds = static_cast<float>(Dice().Range(7, 9));
        co_await FadeTo(visible, seconds);
        // A puff that took 8 seconds to come is gone in 4.
        co_await FadeTo(hidden, seconds / 2);
        co_await Wait(static_cast<float>(Dice().Range(4, 6)));
    }
}

Task<> ChangingColour::Live() {
    constexpr Color yellow{1, 0.92156863f, 0.015686275f, 1};
    constexpr std::array colours{Color::Rgb(0x7fd6f5), Color::Rgb(0xff9fd0), Color::Rgb(0xa98be8),
                                 Color::Rgb(0x9be36a)};
    // Kept through all the changes, so a faint light stays faint.
    const float alpha = Picture().Tint.A;
    while (true) {
        // The upper end must be left out by Range, as the number is used as an index.
        const auto next = static_cast<std::size_t>(Dice().Range(0, static_cast<int>(colours.size())));
        co_await FadeTo(colours[next].WithAlpha(alpha), Dice().Range(1.5f, 3.0f));
        co_await FadeTo(yellow.WithAlpha(alpha), Dice().Range(1.5f, 3.0f));
    }
}

Task<> BlinkingEyes::Live() {
    bool isOpen = Dice().Chance(0.5f);
    while (true) {
        isOpen = !isOpen;
        // Only the picture is switched and not the object, which carries this routine.
        Picture().SetEnabled(isOpen);
        co_await Wait(isOpen ? Dice().Range(1.0f, 5.5f) : Dice().Range(0.5f, 2.5f));
    }
}

// In an area 20 wide this is 12.5 from the middle, 2.5 beyond the edge. The picture must be narrow
// enough to be hidden there.
Vector2 SideToSide::PointBeyond(bool isRight) const {
    constexpr float beyond = 1.25f;
    const Vector2 corner = way.Area.Size / 2 * beyond;
    return way.Area.Center() + Vector2(isRight ? corner.X : -corner.X, Dice().Range(-corner.Y, corner.Y));
}

Task<> SideToSide::Live() {
    SpriteRenderer& picture = Picture();
    Transform& place = Object().Transform;
    bool isFirst = way.StartsHere;
    if (!isFirst) {
        // It has not been put beyond the edge yet, so it would be seen standing about during the
        // wait.
        picture.SetEnabled(false);
        co_await Wait(Dice().Range(0.0f, way.MinRest));
        picture.SetEnabled(true);
        place.Position = PointBeyond(Dice().Chance(0.5f));
    }
    while (true) {
        const bool isRight = place.Position.X > way.Area.Center().X;
        // Only a first journey with StartsHere begins where the object stands. The others get a
        // new height on the same side, a jump that happens beyond the edge.
        const Vector2 start = std::exchange(isFirst, false) ? place.Position.Flat() : PointBeyond(isRight);
        Vector2 end = PointBeyond(!isRight);
        if (way.IsStraight) end.Y = start.Y;
        // Mirrored only when the direction differs from the drawn one: going left with FacesRight
        // set, for example.
        picture.FlipX = (end.X > start.X) != way.FacesRight;
        // Chosen anew for each crossing, while the cloud is out of sight, so it does not change
        // layers in view.
        if (way.IsCloud) picture.OrderInLayer = Dice().Chance(0.5f) ? FarOrder : NearOrder;
        co_await Blend(Dice().Range(way.MinJourney, way.MaxJourney),
                       [&place, start, end](float share) { place.Position = start + (end - start) * share; });
        co_await Wait(Dice().Range(way.MinRest, way.MaxRest));
    }
}

void Snowfall::OnStart() {
    const Sprite flake = GetPicture("shooter/flake");
    for (int i = 0; i < MostFlakes; ++i) {
        SpriteRenderer& shown = *flakes.emplace_back(&Object().AddChild("Flake").Add<SpriteRenderer>(flake));
        shown.OrderInLayer = NearOrder;
        // 50 * 0.75 is 37.5, rounded to 38 flakes that begin in view. The other 12 wait above.
        const bool isThere = i < std::nearbyint(MostFlakes * FlakesAtOnce);
        Drop(shown, isThere ? area.Position.Y : area.End().Y * 1.1f);
    }
}

// Expects an area around zero, since the sign of lowest tells a start above the view from one
// within it. From -10 to 10, the first flakes lie between -10 and 11, later ones between 11 and
// 15.
void Snowfall::Drop(SpriteRenderer& flake, float lowest) const {
    const float highest = area.End().Y * (lowest > 0 ? 1.5f : 1.1f);
    flake.Object().Transform.Position = {Dice().Range(area.Position.X, area.End().X), Dice().Range(lowest, highest), 0};
    flake.Object().Transform.SetScale(Dice().Range(0.75f, 1.25f));
}

void Snowfall::OnFrame() {
    for (SpriteRenderer* flake : flakes) {
        float& height = flake->Object().Transform.Position.Y;
        height -= FrameSeconds();
        // The new heights differ too, so flakes that went out together do not return in a row.
        if (height < area.Position.Y * 1.1f) Drop(*flake, area.End().Y * 1.1f);
    }
}

}  // namespace App
