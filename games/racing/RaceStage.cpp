/*
 * Builds the garage once, in OnCreated, and hides the stand until Show dresses the car. Outside
 * and inside are two pictures, one over the other, and LookInside fades the inner one in or out.
 * The methods that move the car share its tweens, so each of them first stops what still runs on
 * it. isInside decides at what size the car comes to rest.
 */
#include "games/racing/RaceStage.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/graphics/AddPicture.h"
#include "engine/graphics/Pictures.h"
#include "engine/motion/SpriteSequence.h"
#include "engine/motion/Tween.h"
#include "games/racing/CarScript.h"
#include "games/racing/RacingSettingsHolder.h"

namespace App {

namespace {

// A unit is 100 of the pages' units.
constexpr float HalfWidth = 9.6f;
constexpr float HalfHeight = 5.4f;
constexpr float CarSize = 1.8f;
constexpr float CloserCarSize = 2.2f;
// In which paint and stickers can still be told.
constexpr Color LockedShade{0.62f, 0.66f, 0.8f, 1};

}  // namespace

void RaceStage::OnCreated() {
    GameObject& eye = Object().AddChild("Camera");
    eye.Transform.Position.Z = -10;
    camera = &eye.Add<Camera>();
    camera->HalfHeight = HalfHeight;
    camera->HalfWidth = HalfWidth;
    ground = &AddPicture(Object(), GetPicture("grounds/race-garage-outside"), {0, 0}, -100);
    workshop = &AddPicture(Object(), GetPicture("grounds/race-garage-inside"), {0, 0}, -99);
    // Matches isInside, which starts as false: LookInside(false) would return at once and hide
    // nothing.
    workshop->Tint.A = 0;
    stand = &Object().AddChild("Stand");
    stand->Transform.Position = {-2.7f, -0.6f};
    AddPicture(*stand, GetPicture("race-garage/stand"), {0, -2}, -10).Object().Transform.SetScale(1.45f);
    car = &stand->AddChild("Car").Add<CarScript>();
    car->Object().Transform.SetScale(CarSize);
    driver = &AddPicture(*stand, Sprite(), {-4.4f, -1.2f}, 20);
    driver->Object().Transform.SetScale(1.35f);
    driver->Object().Add<SpriteSequence>().FramesPerSecond = 12;
    Hide();
}

void RaceStage::OnFrame() {
    // Where the camera sees more than 10.8 units of height, both pictures grow with it: 13.5 units
    // give a scale of 1.25. They never shrink below 1.
    const float scale = std::max(1.0f, camera->SeenArea().Size.Y / (2 * HalfHeight));
    ground->Object().Transform.SetScale(scale);
    workshop->Object().Transform.SetScale(scale);
}

void RaceStage::Show(const RaceLoadout& loadout, bool isLocked) {
    stand->SetActive(true);
    car->Dress(loadout, isLocked ? LockedShade : Colors::White);
    PlayFrames(*driver, fmt::format("race-garage/{}-", RacingSettingsHolder::CarIDList[loadout.Car]), 8);
}

void RaceStage::Hide() const {
    stand->SetActive(false);
}

void RaceStage::ComeFrom(float side) const {
    // A stopped tween leaves the car wherever it was, so place and size are set anew. With side -1
    // it starts at -2.5 and slides to 0.
    Tweens::Current().KillAllOf(car->Object());
    car->Object().Transform.Position.X = 2.5f * side;
    car->Object().Transform.SetScale(isInside ? CloserCarSize : CarSize);
    Tween::MoveX(car->Object(), 0, 0.35f);
}

void RaceStage::Jump() const {
    Tweens::Current().KillAllOf(car->Object());
    car->Object().Transform.Position.X = 0;
    car->Object().Transform.SetScale(isInside ? CloserCarSize : CarSize);
    Tween::PunchScale(car->Object(), {0.12f, 0.12f, 0}, 0.4f, 3);
}

void RaceStage::LookInside(bool inside) {
    constexpr float seconds = 1;
    // Asked for the view that is already there, it must not start the fades again.
    if (std::exchange(isInside, inside) == inside) return;
    for (const GameObject* changed : {&workshop->Object(), &driver->Object(), &car->Object()}) {
        Tweens::Current().KillAllOf(*changed);
    }
    // ComeFrom may just have been stopped halfway, and no tween below moves the car sideways. Its
    // size needs no such reset, since the tween ends at the right one.
    car->Object().Transform.Position.X = 0;
    Tween::Fade(*workshop, inside ? 1.0f : 0.0f, seconds);
    Tween::Fade(*driver, inside ? 0.0f : 1.0f, seconds);
    Tween::Scale(car->Object(), inside ? CloserCarSize : CarSize, seconds);
}

}  // namespace App
