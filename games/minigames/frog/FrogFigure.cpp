/*
 * Draws a frog out of separate pictures on one object, with its mouth at the origin. Callers only
 * store the face and the place looked at, and OnFrame turns these into a body picture and pupil
 * positions, after it has advanced the clock that breath, blinks and chewing share. The tongue and
 * the swallowing punch take effect as soon as they are called. OnCreated has to come first,
 * because the drawing methods use the pictures it makes.
 */
#include "games/minigames/frog/FrogFigure.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "engine/core/Loop.h"
#include "engine/core/MoveTowards.h"
#include "engine/graphics/Pictures.h"
#include "engine/motion/Tween.h"
#include "games/minigames/Playground.h"

namespace App {

namespace {

// In the frog's picture, from the mouth.
constexpr std::array Eyes{Vector2(-0.42f, 0.68f), Vector2(0.46f, 0.68f)};
constexpr Vector2 BodyMiddle{0, -0.08f};
constexpr Vector2 HatPlace{0, 1.1f};
constexpr float EyeRadius = 0.09f;
constexpr float GazeSpeed = 0.6f;

constexpr int BodyOrder = 30;
constexpr int TongueOrder = 40;

constexpr float BlinkSeconds = 0.28f;
constexpr float ChewingPictures = 10;  // per second
constexpr float LargestBelly = 1.35f;

}  // namespace

void FrogFigure::OnCreated() {
    body = &AddPicture(Object(), GetPicture("frog/frog"), BodyMiddle, BodyOrder);
    for (std::size_t i = 0; i < pupils.size(); ++i)
        pupils[i] = &AddPicture(Object(), GetPicture("frog/pupil"), Eyes[i], BodyOrder + 1);
    for (SpriteRenderer* pupil : pupils) pupil->Size = Vector2(0.17f, 0.17f);
    tongue = &AddPicture(Object(), GetPicture("frog/tongue"), {}, TongueOrder);
    tongueTip = &AddPicture(Object(), GetPicture("frog/tongue-tip"), {}, TongueOrder + 1);
    StretchTongueTo({});
}

void FrogFigure::PutOnHat() {
    AddPicture(Object(), GetPicture("frog/hat"), HatPlace, BodyOrder + 2);
}

void FrogFigure::StretchTongueTo(Vector2 tip) {
    const float length = tip.Length();
    const bool isOut = length > 0.05f;
    tongue->Object().SetActive(isOut);
    tongueTip->Object().SetActive(isOut);
    if (!isOut) return;
    // The tongue picture points up, hence the 90 degrees: a tip at (0, 1) gives 90 - 90 = 0, no
    // turn. Its middle lies at half the way, so that it reaches from the mouth to the tip.
    const float angle = ToDegrees(std::atan2(tip.Y, tip.X)) - 90;
    tongue->Size = Vector2(0.26f, length);
    tongue->Object().Transform.Position = tip / 2;
    tongue->Object().Transform.SetAngle(angle);
    tongueTip->Size = Vector2(0.42f, 0.42f);
    tongueTip->Object().Transform.Position = tip;
    tongueTip->Object().Transform.SetAngle(angle);
}

void FrogFigure::Swallow() {
    belly = std::min(LargestBelly, belly + 0.015f);
    // A punch that is still running would leave the body at some scale in between, so it is
    // stopped and the scale reset before the next one starts.
    Tweens::Current().KillAllOf(body->Object());
    body->Object().Transform.SetScale(1);
    Tween::PunchScale(body->Object(), {0.15f, -0.1f}, 0.5f, 3);
}

void FrogFigure::OnFrame() {
    time += FrameSeconds();
    const float breath = 1 + 0.015f * std::sin(2.5f * time);
    // X is worked out afresh from Y, which stays as it is, so belly and breath don't pile up from
    // frame to frame. The frog grows in width only.
    Object().Transform.Scale.X = Object().Transform.Scale.Y * belly * breath;
    ShowFace();
}

void FrogFigure::ShowFace() {
    // A new blink is drawn only once the last one is over. This goes on with other faces too, so a
    // blink that falls due then is skipped and not made up for.
    if (time > nextBlink + BlinkSeconds) nextBlink = time + Loop::Current().GetRandom().Range(3.0f, 7.0f);
    const bool isBlinking = time > nextBlink && face == Face::Calm;
    std::string picture = std::array{"frog/frog", "frog/open", "frog/dizzy", ""}[static_cast<std::size_t>(face)];
    // Four pictures share 0.28 s, 0.07 s each: 0.15 s into the blink shows number 2. The limit of
    // 3 is for the very end, where the division gives 4.
    if (isBlinking)
        picture = fmt::format("frog/blink-{}", std::min(3, static_cast<int>((time - nextBlink) / BlinkSeconds * 4)));
    if (face == Face::Chewing) picture = fmt::format("frog/chew-{}", static_cast<int>(time * ChewingPictures) % 8);
    body->Sprite = GetPicture(picture);
    MovePupils(!isBlinking && face != Face::Chewing);
}

void FrogFigure::MovePupils(bool areSeen) {
    // Only the direction counts, as the pupils go to the rim of the eye. A place right at the
    // mouth has none, and would divide by zero.
    Vector2 goal = lookedAt.Length() > 0 ? lookedAt * (EyeRadius / lookedAt.Length()) : Vector2();
    if (face == Face::Dizzy) goal = Vector2(std::cos(9 * time), std::sin(9 * time)) * EyeRadius;
    // The dizzy goal circles at 9 * 0.09 = 0.81 units per second, which the calm speed of 0.6
    // couldn't follow.
    MoveTowards(gaze, goal, (face == Face::Dizzy ? 10 : GazeSpeed) * FrameSeconds());
    for (std::size_t i = 0; i < pupils.size(); ++i) {
        pupils[i]->Object().SetActive(areSeen);
        pupils[i]->Object().Transform.Position = Eyes[i] + gaze;
    }
}

}  // namespace App
