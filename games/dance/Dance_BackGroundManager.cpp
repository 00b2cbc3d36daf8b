/*
 * Shows a stage as layers of pictures, with lights, beams and a sun that move before it. OnCreated
 * builds the camera and the layers once, and the other methods rely on its pointers. ShowStage
 * merely exchanges the sprites when they have been loaded, while OnFrame moves and tints whatever
 * is there, so the old stage stays alive during a load.
 */
#include "games/dance/Dance_BackGroundManager.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <cmath>

#include "engine/graphics/AddPicture.h"
#include "engine/scene/GameObject.h"
#include "engine/ui/Palette.h"

namespace App {

namespace {

struct StageFacts {
    std::string_view Name;
    std::string_view Turning = {};  // what turns above it, left and right
    bool HasSun = false;
};

// The place in this list is the stage number, so the order must not change: christmas stands at
// 11, as ChristmasStage says. The name leads both to the song and to the folder of pictures.
constexpr std::array<StageFacts, Dance_BackGroundManager::StageCount> Stages{{
    {"pop", "dance/star"},
    {"magic"},
    {"punk"},
    {"tokyo"},
    {"orchestra"},
    {"disco", "dance/ball"},
    {"school"},
    {"beach", {}, true},
    {"club"},
    {"rock"},
    {"techno"},
    {"christmas"},
    {"football", {}, true},
    {"playground", {}, true},
    {"bathroom"},
    {"camp"},
    {"space"},
}};

constexpr Vector2 HalfSize{9.6f, 5.4f};
constexpr float StageWidth = 23.4f;    // of the pictures
constexpr Vector2 SunArc{8.5f, 5.2f};  // from the middle of its path to its ends, and to the top
constexpr float SunBase = -1;
constexpr std::array BeamPlaces{-7.2f, -2.6f, 2.6f, 7.2f};
constexpr float BeamHeight = 1.4f;
constexpr float DegreesPerSecond = 90;

// There is no check of the range: stage must lie from 0 to StageCount - 1.
const StageFacts& Facts(int stage) {
    return Stages[static_cast<std::size_t>(stage)];
}

}  // namespace

std::string Dance_BackGroundManager::GetSong(int stage) {
    return fmt::format("dance/{}", Facts(stage).Name);
}

void Dance_BackGroundManager::OnCreated() {
    GameObject& eye = Object().AddChild("Camera");
    eye.Transform.Position.Z = -10;
    camera = &eye.Add<Camera>();
    camera->HalfWidth = HalfSize.X;
    camera->HalfHeight = HalfSize.Y;
    camera->ClearColor = Palette::Ink;
    // The last number sets the depth, from the far picture at -100 to the beams at -90. The sun
    // lies between far and near so that it can set behind the latter.
    far = &AddPicture(Object(), {}, {}, -100);
    sun = &AddPicture(Object(), GetPicture("dance/sun"), {}, -98);
    near = &AddPicture(Object(), {}, {}, -96);
    // Clear of titles, bars and alerts.
    turning = {&AddPicture(Object(), {}, {-2.5f, 2.1f}, -94), &AddPicture(Object(), {}, {2.5f, 2.1f}, -94)};
    lights = &AddPicture(Object(), {}, {}, -92);
    for (const float x : BeamPlaces) {
        SpriteRenderer& beam = AddPicture(Object(), GetPicture("dance/beam"), {x, BeamHeight}, -90);
        beam.Material.IsAdditive = true;
        beams.push_back(&beam);
    }
    // Both start alike, so that the first frames show no fade.
    color = wantedColor = Palette::Sun;
    SetProgress(0);
}

Task<> Dance_BackGroundManager::ShowStage(int stage) {
    wantedStage = stage;
    const StageFacts& facts = Facts(stage);
    const std::string folder = fmt::format("dance-stages/{}", facts.Name);
    PictureGroup read = co_await LoadPictures(folder);
    // Another stage may have been asked for during the load; then this one is dropped and leaves
    // the layers untouched.
    if (wantedStage != stage) co_return;
    far->Sprite = GetPicture(folder + "/far");
    near->Sprite = facts.HasSun ? GetPicture(folder + "/near") : Sprite();  // what the sun goes down behind
    lights->Sprite = GetPicture(folder + "/lights");
    sun->Object().SetActive(facts.HasSun);
    for (SpriteRenderer* each : turning) {
        each->Object().SetActive(!facts.Turning.empty());
        if (!facts.Turning.empty()) each->Sprite = GetPicture(facts.Turning);
    }
    // Replaced last, so that the old group is held until the layers have turned to the new
    // sprites.
    pictures = std::move(read);
}

void Dance_BackGroundManager::SetProgress(float share) {
    // A share of 0 gives the angle Pi and the place (-8.5, -1), a half gives the top at (0, 4.2),
    // and 1 ends at (8.5, -1). Shares outside that range stay at the ends.
    const float angle = Pi * (1 - std::clamp(share, 0.0f, 1.0f));
    sun->Object().Transform.Position = Vector2(std::cos(angle), std::sin(angle)) * SunArc + Vector2(0, SunBase);
}

void Dance_BackGroundManager::OnFrame() {
    seconds += FrameSeconds();
    // On a screen of another shape there is more to be seen: above and below, or beside it.
    const Vector2 seen = camera->SeenArea().Size;
    // Never shrinks. A view of 19.2 by 14.4 gives 14.4 / 10.8, about 1.33; in width the pictures
    // suffice up to 23.4.
    const float scale = std::max({1.0f, seen.Y / (2 * HalfSize.Y), seen.X / StageWidth});
    for (SpriteRenderer* layer : {far, near, lights}) layer->Object().Transform.SetScale(scale);

    // Covers a tenth of the remaining way in a frame of 1/60 second; the bound keeps a long frame
    // from overshooting.
    color = Mix(color, wantedColor, std::min(1.0f, 6 * FrameSeconds()));
    lights->Tint = Mix(color, Colors::White, 0.25f + 0.25f * std::sin(seconds * Pi * 1.6f));  // with the beat
    for (SpriteRenderer* each : turning) each->Object().Transform.Rotate(-DegreesPerSecond * FrameSeconds());
    for (std::size_t i = 0; i < beams.size(); ++i) {
        // The offset of 1.3 for each beam keeps them from swinging in step.
        const float swing = std::sin(seconds * 0.8f + static_cast<float>(i) * 1.3f);
        beams[i]->Object().Transform.Position = Vector2(BeamPlaces[i] + 1.6f * swing, BeamHeight * scale);
        beams[i]->Object().Transform.SetScale(scale);
        beams[i]->Tint = color.WithAlpha(0.35f);
    }
}

}  // namespace App
