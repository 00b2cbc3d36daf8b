/*
 * Lays out all mountains once, edge to edge and switched off, and then switches them on and off as
 * the world's origin moves along. The check runs about once a second, and its reach of 2.5 screen
 * widths to each side covers the way flown in between.
 */
#include "games/sky/Sky_MountainManager.h"

#include <fmt/format.h>

#include <cmath>

#include "engine/core/Loop.h"
#include "engine/graphics/Pictures.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/scene/GameObject.h"

namespace App {

namespace {

constexpr Vector3 First{-40, -13.5f, 40};
constexpr float Size = 2;
constexpr float EndOfWay = 1000;
constexpr int SpriteCount = 4;
constexpr int Order = 30;
constexpr float UpdateDelay = 1;

}  // namespace

void Sky_MountainManager::OnCreated() {
    Random& random = Loop::Current().GetRandom();
    for (Vector3 place = First; place.X <= EndOfWay * world.Relativity;) {
        GameObject& object = Object().AddChild("Mountain");
        object.Transform.SetScale(Size);
        auto& picture = object.Add<SpriteRenderer>(
            GetPicture(fmt::format("sky-{}/mountain-{}", world.Light(), random.Range(0, SpriteCount))));
        picture.OrderInLayer = Order;
        const Rect bounds = picture.Bounds();
        // The bounds are read before the object is placed, so taking off their corner puts that
        // corner, not the object's origin, at the place.
        object.Transform.Position = place - Vector3(bounds.Position.X, bounds.Position.Y);
        object.SetActive(false);
        mountains.push_back(&object);
        place.X += bounds.Size.X;
    }
    Refresh();
}

void Sky_MountainManager::OnFrame() {
    updateTimer += FrameSeconds();
    if (updateTimer > UpdateDelay) Refresh();
}

void Sky_MountainManager::Refresh() {
    updateTimer = 0;
    const float reach = 2.5f * world.ScreenSize.X;
    std::erase_if(mountains, [&](GameObject* mountain) {
        const float way = mountain->Transform.Position.X - world.Origin.X;
        mountain->SetActive(std::abs(way) < reach);
        // A mountain this far behind has just been switched off and is forgotten for good, so the
        // origin may only move forwards.
        return way <= -reach;
    });
}

}  // namespace App
