/*
 * Turns the state of the brushing into the movement, look and sound of the tool. Step runs once a
 * frame: it picks a state, gets three places from the picture (the middle of the stroke and its
 * two ends), and hands them to Stroke, which moves the tool to and fro between the ends. The
 * picture only advances while painting; when brushing is too fast the places are just read and
 * then thrown outwards by Shaken.
 */
#include "games/paint/Paint_PaintManager.h"

#include <algorithm>
#include <string>

#include "engine/audio/Sounds.h"
#include "engine/core/Loop.h"
#include "engine/core/MoveTowards.h"
#include "engine/graphics/MayLeaveScreen.h"
#include "engine/graphics/Pictures.h"
#include "engine/scene/GameObject.h"

namespace App {

namespace {

constexpr Vector2 Rest{0.66f, -7.74f};
constexpr float Speed = 33;  // units a second
constexpr float TrailFadeSeconds = 0.4f;
constexpr int Order = 20000;  // above every shape
constexpr int FrameCount = 8;

std::vector<Sprite> Frames(const std::string& name) {
    std::vector<Sprite> frames;
    for (int i = 0; i < FrameCount; ++i) {
        const Sprite drawn = GetPicture("paint/tool/" + name + "-" + std::to_string(i));
        SpriteInfo info = *drawn.operator->();
        // The pivot is what sits at the object's position, so moving the base moves the bristles
        // and not the middle of the drawing.
        info.Pivot = {0.2f, 0.8f};  // the end of the bristles
        frames.emplace_back(std::move(info));
    }
    return frames;
}

SpriteSequence& AddFrames(GameObject& object, std::vector<Sprite> frames, int order) {
    object.Add<SpriteRenderer>().OrderInLayer = order;
    SpriteSequence& sequence = object.Add<SpriteSequence>();
    sequence.Sprites = std::move(frames);
    sequence.Play();
    return sequence;
}

}  // namespace

void Paint_PaintManager::OnCreated() {
    dice = Random(Loop::Current().GetRandom()());
    base = &Object().AddChild("Tool Base");
    base->Transform.Position = position = Rest;
    base->Add<MayLeaveScreen>();  // with its handle; the bristles always stay
    idleFrames = Frames("idle");
    busyFrames = Frames("brush");
    baseFrames = &AddFrames(*base, idleFrames, Order + 1);
    // Tip and trail are children of the base, so Stroke has to move only that one object.
    tip = &base->AddChild("Tool Tip");
    AddFrames(*tip, Frames("tip"), Order);
    tip->SetActive(false);
    trail = &base->AddChild("Trail").Add<TrailRenderer>();
    trail->OrderInLayer = Order - 1;
    trail->Time = 500ms;
    trail->Look.StartWidth = 0.7f;
    trail->Look.EndWidth = 0.1f;
    trail->IsEmitting = false;
    sound = &Object().Add<SoundSource>(GetSound("paint/Brush"));
    sound->Loops = true;
    sound->Volume = 0.5f;
}

void Paint_PaintManager::SetState(ToolState wanted) {
    if (wanted == state) return;
    const bool wasBusy = state != ToolState::Resting;
    const bool isBusy = wanted != ToolState::Resting;
    state = wanted;
    // Going between Painting and OverBrushing changes nothing but the state, so the frames and the
    // sound run on without a restart.
    if (wasBusy == isBusy) return;
    baseFrames->Sprites = isBusy ? busyFrames : idleFrames;
    baseFrames->Play();
    tip->SetActive(isBusy);
    isBusy ? sound->Play() : sound->Pause();
}

void Paint_PaintManager::TakeColour(Direction side) {
    // With no side the last colour stays, as the trail may still be fading in it.
    if (side == Direction::NONE || side == colouredFor) return;
    colouredFor = side;
    const Color colour = ForSide(colours, side);
    tip->Get<SpriteRenderer>()->Tint = colour;
    trail->Look.Colors = {colour.WithAlpha(0), colour, colour, colour, colour, colour.WithAlpha(0)};
}

void Paint_PaintManager::Step(Direction side, bool isTooFast, float seconds, float sideSeconds) {
    ToolPlaces places{Rest, Rest, Rest};
    const bool canPaint = side != Direction::NONE && picture.CanPaint(side);
    const ToolState wanted = !canPaint ? ToolState::Resting : isTooFast ? ToolState::OverBrushing : ToolState::Painting;
    TakeColour(side);
    SetState(wanted);
    if (wanted == ToolState::OverBrushing) {
        places = Shaken(picture.GetToolPosition(side, Rest), seconds);
        // Refilled on each frame that is too fast, so the trail goes on for 0.4 seconds after the
        // last of them.
        trailSeconds = TrailFadeSeconds;
    } else if (wanted == ToolState::Painting) {
        places = picture.Paint(side, seconds, sideSeconds, Rest);
        swing = 0;
        isSwingingBack = false;
    }
    if (wanted != ToolState::OverBrushing) trailSeconds = std::max(0.0f, trailSeconds - seconds);
    trail->IsEmitting = trailSeconds > 0;
    Stroke(places, seconds, wanted != ToolState::Painting);
}

void Paint_PaintManager::Pause() {
    SetState(ToolState::Resting);
    trailSeconds = 0;
    trail->IsEmitting = false;
}

Paint_PaintManager::ToolPlaces Paint_PaintManager::Shaken(ToolPlaces places, float seconds) {
    // swing climbs from 0 to 1 in a second and falls back in the next; each turn draws a new
    // strength, so that no two swings need be alike.
    swing += isSwingingBack ? -seconds : seconds;
    if (isSwingingBack ? swing <= 0 : swing >= 1) {
        isSwingingBack = !isSwingingBack;
        swingStrength = dice.Range(0.5f, 1.5f);
    }
    for (const int end : {1, 2}) places[end] += (places[end] - places[0]) * 0.5f;
    const Vector2 along = places[2] - places[1];
    const float length = along.Length();
    // Without a length there is no direction to swing in, and the division below would be by zero.
    if (length <= 0.00001f) return places;
    // A stroke 5 units long gives 10 + 40 * 0.25 = 20, so at full swing and strength 1 the ends
    // move 20 * 0.1 = 2 units, at a right angle to the stroke. From a length of 10 on it stays at
    // 50.
    const float amplitude = 10 + 40 * std::min(length * length / 100, 1.0f);
    const Vector2 away = Vector2(along.Y, -along.X) / length * (amplitude * swingStrength * swing * 0.1f);
    for (const int end : {1, 2}) places[end] += away;
    return places;
}

void Paint_PaintManager::Stroke(ToolPlaces places, float seconds, bool isQuick) {
    const Rect seen = camera.SeenArea();
    for (Vector2& place : places) {
        place = {std::clamp(place.X, seen.Position.X, seen.End().X),
                 std::clamp(place.Y, seen.Position.Y, seen.End().Y)};
    }
    strokeSeconds += seconds;
    const float reach = (places[0] - places[1]).Length();
    // One way takes 0.25 to 1 second, or half that when quick. A reach of 2 gives 3.95 / 10 * 0.75
    // + 0.25, about 0.55 seconds.
    const float duration =
        (std::min(std::abs(reach * reach - 0.05f) / 10, 1.0f) * 0.75f + 0.25f) * (isQuick ? 0.5f : 1);
    // strokeEnd is 1 or 2, so 3 - strokeEnd is the opposite end. Both ends are taken anew each
    // frame, which keeps the stroke on the edge while that moves on.
    const Vector2 from = places[3 - strokeEnd];
    const Vector2 goal = from + (places[strokeEnd] - from) * std::clamp(strokeSeconds / duration, 0.0f, 1.0f);
    // Turned only after goal is worked out, so this frame still aims at the full end of the
    // stroke.
    if (strokeSeconds > duration) {
        strokeSeconds = 0;
        strokeEnd = 3 - strokeEnd;
    }
    MoveTowards(position, goal, Speed * seconds);
    base->Transform.Position = position;
}

}  // namespace App
