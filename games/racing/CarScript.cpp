/*
 * Builds a car out of stacked pictures and dresses it from the race settings. OnCreated makes the
 * parts once and must run before Dress, Spin and ShowFlames, which use the pointers it fills.
 * Dress then only changes pictures, places, sizes and tints. The parts are listed in the order of
 * their making, which SetOrder turns into the drawing order.
 */
#include "games/racing/CarScript.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/graphics/AddPicture.h"
#include "engine/graphics/Pictures.h"
#include "engine/motion/SpriteSequence.h"
#include "games/racing/RacingSettingsHolder.h"

namespace App {

namespace {

constexpr float UnitsPerPixel = 0.01f;
constexpr float DriversFramesPerSecond = 12;
constexpr float FlamesFramesPerSecond = 16;

// Pixels to units: {-120, 40} becomes (-1.2, 0.4). Fewer than two numbers give the middle of the
// body.
Vector3 ToPlace(const std::vector<float>& pixels) {
    return pixels.size() < 2 ? Vector3() : Vector3(pixels[0] * UnitsPerPixel, pixels[1] * UnitsPerPixel);
}

}  // namespace

// The picture's object must already have a SpriteSequence, as the driver's gets in OnCreated,
// because the result of Get is used at once.
void PlayFrames(const SpriteRenderer& picture, const std::string& name, int count) {
    SpriteSequence& sequence = *picture.Object().Get<SpriteSequence>();
    sequence.Sprites = GetFrames(name, count);
    sequence.Play();
}

void CarScript::OnCreated() {
    for (SpriteRenderer*& flame : flames) {
        flame = &AddPart();
        SpriteSequence& burning = flame->Object().Add<SpriteSequence>();
        burning.Sprites = GetFrames("race/flame-", 8);
        burning.FramesPerSecond = FlamesFramesPerSecond;
        flame->Object().SetActive(false);
    }
    propeller = &AddPart(GetPicture("race/propeller"), {-1.75f, -0.2f});
    driver = &AddPart();
    driver->Object().Add<SpriteSequence>().FramesPerSecond = DriversFramesPerSecond;
    body = &AddPart();
    details = &AddPart();
    sticker = &AddPart();
    for (SpriteRenderer*& wheel : wheels) wheel = &AddPart();
}

SpriteRenderer& CarScript::AddPart(Sprite picture, Vector2 position) {
    return *parts.emplace_back(&AddPicture(Object(), std::move(picture), position));
}

void CarScript::Dress(const RaceLoadout& loadout, Color shade) {
    const RacingSettingsHolder& settings = *RacingSettingsHolder::Instance();
    const CarSetting& car = settings.GetCar(loadout.Car);
    const std::string folder = fmt::format("race-cars/{}/", RacingSettingsHolder::CarIDList[loadout.Car]);
    const bool isSubmarine = loadout.Car == RacingSettingsHolder::Submarine;

    body->Sprite = GetPicture(folder + "body");
    details->Sprite = GetPicture(folder + "details");
    PlayFrames(*driver, folder + "driver-", 8);
    driver->Object().Transform.Position = ToPlace(car.driver);
    driver->Object().Transform.SetScale(car.driverSize);
    sticker->Sprite = GetPicture(fmt::format("race-cars/parts/sticker-{}", loadout.Sticker));
    sticker->Object().Transform.Position = ToPlace(car.sticker);
    sticker->Object().Transform.SetScale(car.stickerSize);
    for (std::size_t i = 0; i < wheels.size(); ++i) {
        GameObject& wheel = wheels[i]->Object();
        wheels[i]->Sprite = GetPicture(fmt::format("race-cars/parts/wheel-{}", loadout.Tire));
        // A submarine's wheels are hidden, yet still placed if its setting lists them; the flames
        // below take their position from the wheels.
        wheel.SetActive(i < car.wheels.size() && !isSubmarine);
        if (i < car.wheels.size()) wheel.Transform.Position = ToPlace(car.wheels[i]);
        wheel.Transform.SetScale(car.wheelSize);
        flames[i]->Object().Transform.Position = wheel.Transform.Position + Vector3(-0.75f, 0.1f);
    }
    propeller->Object().SetActive(isSubmarine);
    for (SpriteRenderer* part : parts) part->Tint = shade;
    // Must follow the loop, which has just given the body the plain shade; the other way round the
    // paint would be lost.
    body->Tint = settings.GetPaint(loadout.Colour) * shade;
}

void CarScript::SetOrder(int order) {
    // Nine parts take nine orders in a row: SetOrder(20) uses 20 to 28, so another car must be at
    // least nine away to lie wholly before or behind.
    for (std::size_t i = 0; i < parts.size(); ++i) parts[i]->OrderInLayer = order + static_cast<int>(i);
}

void CarScript::SetLayer(int layer) {
    for (const SpriteRenderer* part : parts) part->Object().Layer = layer;
}

void CarScript::Spin(float degrees) {
    angle = std::fmod(angle + degrees, 360.0f);
    for (const SpriteRenderer* wheel : wheels) wheel->Object().Transform.SetAngle(angle);
    // A sine on the height makes the flat picture seem to turn: the scale is 1 at 45 degrees, 0 at
    // 90 and -1 at 135. It repeats every 180 degrees, so the wrap at 360 causes no jump.
    propeller->Object().Transform.Scale.Y = std::sin(ToRadians(angle * 2));
}

void CarScript::ShowFlames(bool show) const {
    for (const SpriteRenderer* flame : flames) flame->Object().SetActive(show);
}

}  // namespace App
