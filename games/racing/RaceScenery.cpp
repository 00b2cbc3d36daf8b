/*
 * Builds the landscape behind and before the race out of pictures in layers, and lets it follow
 * the camera. OnCreated sets up the sky, the strips, the weather and a passing guest; OnLateFrame
 * then places them by the area the camera sees. The progress of the session decides the daylight
 * and which guest comes, while the time summed up in seconds drives the guest's way and the
 * showers. Sky and strips are all kept in land, so that one tint reaches them together.
 */
#include "games/racing/RaceScenery.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <memory>

#include "app/session/DayLight.h"
#include "app/session/GameSessionManager.h"
#include "engine/graphics/AddPicture.h"
#include "engine/graphics/Picture.h"
#include "engine/graphics/Pictures.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Look.h"

namespace App {

namespace {

constexpr float StripWidth = 24;
constexpr float RestingCameraY = -1;

// It rains for a while, and then rests.
constexpr float DrySeconds = 16;
// The whole round, dry time included, so each shower lasts 10 seconds.
constexpr float RainRound = 26;

constexpr int GuestCount = 3;
// Between the far strip at -90 and the middle one at -80, so that hills can hide the guest.
constexpr int GuestOrder = -85;
constexpr float CrossingSeconds = 13;

}  // namespace

void RaceScenery::OnCreated() {
    land.push_back(sky = &AddThing(pictures + "sky", -100));
    // Its few pixels are enough for colours that fade: a drawing would be made anew at the size of the screen.
    sky->Sprite = Sprite(std::make_shared<PixelPicture>(sky->Sprite->Picture->Pixels()));
    // The second number is how much of the camera's way a strip passes by: at 0.06 it nearly
    // travels along, at 1 it stands still in the world like the road, and at 1.3 it rushes past
    // faster than the road.
    AddStrip("far", 2.6f, 0.06f, -90);
    AddStrip("middle", 0.1f, 0.25f, -80);
    AddStrip("near", -1.85f, 0.7f, -70);
    AddStrip("road", -4.4f, 1, -60);
    // Has to follow the road's AddStrip directly, as it takes the strip added last.
    for (GameObject* tile : strips.back().Tiles) tile->Transform.Scale.Y = 1.17f;
    AddStrip("front", -5.6f, 1.3f, 100);
    switch (settings.Weather) {
        case LevelSettings::Weathers::Snow:
            weather = &AddWeather("race/snowflake");
            weather->Rate = 9;
            weather->Direction = {240, 300};
            weather->Speed = {0.8f, 1.8f};
            weather->LifeTime = {6, 9};
            weather->Size = {0.4f, 1};
            weather->Spin = {-60, 60};
            break;
        case LevelSettings::Weathers::Rain:
            weather = &AddWeather("race/drop");
            weather->Rate = 45;
            weather->Direction = {262, 266};
            weather->Speed = {11, 14};
            weather->LifeTime = {0.9f, 1.1f};
            // MoveWeather starts and stops the rain by the clock; otherwise it would pour during
            // the first dry time.
            weather->PlaysOnStart = false;
            break;
        default:
            break;
    }
    if (settings.IsUnderwater) AddSeaLife();
    guest = &AddThing("race/air-guest-0", GuestOrder);
    // Left empty so that MoveGuest chooses a picture in the first frame.
    guest->Sprite = {};
}

SpriteRenderer& RaceScenery::AddThing(const std::string& picture, int order) {
    SpriteRenderer& thing = AddPicture(Object(), GetPicture(picture), {}, order);
    thing.Object().Layer = layer;
    return thing;
}

void RaceScenery::AddStrip(const char* name, float y, float nearness, int order) {
    Strip strip{.Tiles = {}, .Y = y, .Nearness = nearness};
    for (GameObject*& tile : strip.Tiles) {
        SpriteRenderer& picture = AddThing(pictures + name, order);
        // A little wider than drawn, so that neighbours overlap and no gap shows.
        picture.Size = picture.Sprite.Size() + Vector2(0.1f, 0);  // their edges are soft
        tile = &picture.Object();
        land.push_back(&picture);
    }
    strips.push_back(strip);
}

ParticleSystem& RaceScenery::AddWeather(const char* picture) {
    GameObject& object = Object().AddChild();
    object.Layer = layer;
    ParticleSystem& particles = object.Add<ParticleSystem>();
    particles.Sprite = GetPicture(picture);
    particles.OrderInLayer = 110;
    particles.BirthArea = {44, 0};
    particles.EndColor = Colors::White;
    return particles;
}

void RaceScenery::AddSeaLife() {
    rays = &AddThing("race/rays", -75);
    rays->Tint.A = 0.5f;
    weather = &AddWeather("race/fish-0");
    weather->BirthArea = {2, 5};
    weather->Rate = 0.35f;
    // About 180 degrees, so the fish swim to the left from the source that MoveWeather keeps
    // beyond the right edge.
    weather->Direction = {175, 185};
    weather->Speed = {0.5f, 2};
    weather->LifeTime = {14, 18};
    weather->Size = {0.5f, 1};
    weather->OrderInLayer = -65;
}

void RaceScenery::OnLateFrame() {
    const Rect seen = camera.SeenArea();
    const Vector2 middle = seen.Center();
    sky->Object().Transform.Position = middle;
    sky->Size = seen.Size + Vector2(0.1f, 0.1f);
    if (rays != nullptr) rays->Object().Transform.Position = middle;
    for (const Strip& strip : strips) {
        // What is far also rises less when the camera looks up.
        const float y = strip.Y + (middle.Y - RestingCameraY) * std::max(0.0f, 1 - strip.Nearness) * 0.1f;
        // Moves the strip back by what the camera has passed, and starts again after one tile,
        // which is unseen because the tiles are alike. With the camera at 100 and a nearness of
        // 0.25, the remainder of 25 by 24 is 1, so the first tile stands at 100 - 1 - 12 = 87 and
        // the next at 111.
        float x = middle.X - std::fmod(middle.X * strip.Nearness, StripWidth) - StripWidth / 2;
        for (GameObject* tile : strip.Tiles) {
            tile->Transform.Position = {x, y};
            x += StripWidth;
        }
    }
    seconds += FrameSeconds();
    const float progress = GameSessionManager::Instance()->GetProgress();
    ShowLight(progress);
    MoveGuest(seen, progress);
    if (weather != nullptr) MoveWeather(seen);
}

// Clouds come with the rain, and go with it.
void RaceScenery::ShowLight(float progress) {
    constexpr float overcastSeconds = 3;
    const bool isRaining = settings.Weather == LevelSettings::Weathers::Rain && weather->IsPlaying();
    // Takes 3 seconds from clear to fully overcast and as long back, so the light never jumps when
    // the rain starts or stops. At its fullest, 30 percent of the ink colour is mixed in.
    overcast = std::clamp(overcast + (isRaining ? 1 : -1) * FrameSeconds() / overcastSeconds, 0.0f, 1.0f);
    const Color light = Mix(DayLight(progress), Palette::Ink, 0.3f * overcast);
    for (SpriteRenderer* picture : land) picture->Tint = light;
}

// Another one in each quarter of the race but the first; it overtakes, and comes again.
void RaceScenery::MoveGuest(const Rect& seen, float progress) {
    constexpr float guestsWidth = 2.8f;
    const float way = std::fmod(seconds, CrossingSeconds) / CrossingSeconds;
    // The way falls back only when a crossing has ended, so a guest in sight is not swapped for
    // another. While there is none, this is tried in each frame.
    if (way < guestsWay || !guest->Sprite) {
        // Progress 0.1 gives -1, so nobody comes; 0.6 gives 1. At the very end 1 gives 3, which is
        // held to the last guest, 2.
        const int number = static_cast<int>(4 * progress) - 1;
        guest->Sprite = number < 0 ? Sprite()
                                   : GetPicture(fmt::format("race/{}-guest-{}", settings.IsUnderwater ? "sea" : "air",
                                                            std::min(number, GuestCount - 1)));
    }
    guestsWay = way;
    // Half the guest's width is added at both ends, so that it starts and ends just out of sight.
    guest->Object().Transform.Position = {seen.Position.X - guestsWidth / 2 + way * (seen.Size.X + guestsWidth),
                                          seen.Center().Y + 0.22f * seen.Size.Y + 0.3f * std::sin(1.3f * seconds)};
    guest->Object().Transform.SetAngle(4 * std::sin(1.7f * seconds));
}

void RaceScenery::MoveWeather(const Rect& seen) const {
    GameObject& source = weather->Object();
    source.Transform.Position = settings.IsUnderwater ? Vector2(seen.End().X + 2, seen.Center().Y + 1)
                                                      : Vector2(seen.Center().X + 6, seen.End().Y + 0.5f);
    // Snow and fish run without a break; only rain is switched.
    if (settings.Weather != LevelSettings::Weathers::Rain) return;
    const bool shouldRain = std::fmod(seconds, RainRound) >= DrySeconds;
    // Play and Stop are called only when the state has to change, not in each frame.
    if (shouldRain == weather->IsPlaying()) return;
    if (shouldRain) {
        weather->Play();
    } else {
        weather->Stop();
    }
}

}  // namespace App
