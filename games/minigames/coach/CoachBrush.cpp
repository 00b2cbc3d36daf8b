/*
 * Moves the demonstrating brush between its glass and the area being taught. Scrub and Rest only
 * set the goal and may be called every frame; OnFrame does the flying, turning, stroking and
 * foaming.
 */
#include "games/minigames/coach/CoachBrush.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "app/session/ImpatientHop.h"
#include "engine/core/EnumName.h"
#include "engine/core/MoveTowards.h"
#include "engine/graphics/Pictures.h"

namespace App {

namespace {

constexpr Vector2 Glass{3.5f, -7.6f};
constexpr Vector2 RestPlace = Glass + Vector2(-0.4f, 2.45f);  // of the bristles
constexpr float BristlesAbove = 2.15f;                        // the middle of the picture
constexpr float Scale = 0.72f;
constexpr float FlyingSpeed = 16;
constexpr float StrokesPerSecond = 1.6f;
constexpr int BrushOrder = 30;

}  // namespace

void CoachBrush::OnCreated() {
    Object().Transform.Position = RestPlace;
    Object().Transform.SetScale(Scale);
    // The picture hangs below the object's origin, so the origin lies at the bristles. Position,
    // turn and mirroring thus all refer to the place that touches the teeth.
    brush = &AddPicture(Object(), {}, {0, -BristlesAbove}, BrushOrder);
    ground.AddPicture(GetPicture("coach/glass"), Glass, BrushOrder + 1);
}

void CoachBrush::Scrub(BrushArea area, const Jaws::BrushWay& next) {
    const std::string name(EnumName(area));
    // The picture follows from how the enumerator's name begins; whatever is neither SURFACE nor
    // INNER counts as outer.
    side = name.starts_with("SURFACE") ? "surface" : name.starts_with("INNER") ? "inner" : "outer";
    way = next;
    isResting = false;
}

void CoachBrush::OnFrame() {
    time += FrameSeconds();
    Transform& place = Object().Transform;
    const float stroke = 0.5f + 0.5f * std::sin(2 * Pi * StrokesPerSecond * time);
    restingSeconds = isResting ? restingSeconds + FrameSeconds() : 0;
    const float jump = ImpatientHop(restingSeconds);
    // The goal swings between From and To. It moves at up to about 5 times their distance per
    // second, so at FlyingSpeed 16 the brush keeps up with strokes of up to about 3.2 units.
    const Vector2 goal = isResting ? RestPlace + Vector2(0, 0.7f * jump) : way.From + (way.To - way.From) * stroke;
    Vector2 bristles = place.Position.Flat();
    const bool isThere = MoveTowards(bristles, goal, FlyingSpeed * FrameSeconds());
    place.Position = bristles;

    const float turn = isResting ? 8 - 10 * jump : way.Turn;
    // The remainder takes the shorter way round: a difference of 350 degrees becomes -10.
    place.Rotate(std::remainder(turn - place.GetAngle(), 360.0f) * std::min(1.0f, 14 * FrameSeconds()));
    place.Scale.X = !isResting && way.IsFlipped ? -Scale : Scale;
    brush->Sprite =
        GetPicture(fmt::format("coach/{}-{}", isElectric ? "electric" : "manual", isResting ? "rest" : side));

    // This goes on running down in the glass and in flight, so foam can come as soon as the
    // bristles arrive.
    untilFoam -= FrameSeconds();
    if (isResting || !isThere || untilFoam > 0) return;
    untilFoam = 0.3f;
    ground.Burst(goal, GetPicture("frog/bubble"), Colors::White, 3, 0.25f);
}

}  // namespace App
