/*
 * Builds the scene of a flight and keeps the camera level with the vehicle. The camera comes first
 * because the world is measured by what it sees, then the scenery, whose terrain tells where the
 * pad and the vehicle stand. From then on each frame copies the vehicle's position into the
 * world's origin, from which the camera's place and the distance flown are taken.
 */
#include "games/sky/FlightStage.h"

#include <algorithm>
#include <cmath>

#include "app/session/DayLight.h"
#include "app/session/Sparks.h"
#include "engine/graphics/MeshRenderer.h"
#include "engine/graphics/Pictures.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/physics/Collider.h"
#include "engine/scene/GameObject.h"
#include "games/sky/Sky_CloudManager.h"
#include "games/sky/Sky_SkyController.h"
#include "games/sky/Sky_SkyDecorationManager.h"
#include "games/sky/Sky_StarManager.h"
#include "games/sky/Sky_TerrainManager.h"
#include "games/sky/VehicleLook.h"

namespace App {

namespace {

constexpr float EyeDistance = 20;  // from which the land behind moves slower
constexpr Vector2 PadSize{3.6f, 0.45f};
constexpr int PadOrder = 55;

}  // namespace

void FlightStage::OnCreated() {
    PutCamera();
    world = SkyWorld::OfNow(camera->SeenArea(EyeDistance).Size.X);
    // OfNow gives a whole new world, so this has to follow it, and precede the parts that are
    // handed the world.
    world.Relativity = relativity;
    PutScenery();
    PutPlayer();
    Follow();
}

void FlightStage::PutCamera() {
    GameObject& eye = Object().AddChild("Camera");
    eye.Transform.Position = {0, SkyWorld::VisibleHeight / 2, -EyeDistance};
    camera = &eye.Add<Camera>();
    camera->HasPerspective = true;
    // Half the visible height over the distance is the tangent of half the angle, so the plane of
    // the flight, at depth 0, shows exactly VisibleHeight.
    camera->FieldOfView = 2 * ToDegrees(std::atan(SkyWorld::VisibleHeight / 2 / EyeDistance));
}

void FlightStage::PutScenery() {
    Object().AddChild("Sky").Add<Sky_SkyController>(world, *camera);
    terrain = &Object().AddChild("Land").Add<Sky_TerrainManager>(world);
    Object().AddChild("Clouds").Add<Sky_CloudManager>(world, *camera);
    Object().AddChild("Flyers").Add<Sky_SkyDecorationManager>(world);
    auto& stars = Object().AddChild("Stars").Add<Sky_StarManager>(world, *terrain);
    // Stars are passed on to whoever listens to the stage; tokens are shown right here.
    stars.StarCollected.Add(this, [this] { StarCollected.Raise(); });
    stars.TokenCollected.Add(this, [this](Vector2 place) { ShowToken(Object(), place, SkyWorld::VisibleHeight); });
}

void FlightStage::PutPlayer() {
    const Vector3 ground = terrain->GetLandingPlace({});
    GameObject& pad = Object().AddChild("Pad");
    pad.Layer = SkyWorld::GroundLayer;
    // Raised by half its height, the pad stands on the ground; the vehicle is set a full height
    // up, on its top.
    pad.Transform.Position = ground + Vector3(0, PadSize.Y / 2);
    pad.Add<Collider>(BoxShape{PadSize});
    pad.Add<SpriteRenderer>(GetPicture("sky/pad")).OrderInLayer = PadOrder;

    GameObject& vehicle = Object().AddChild("Vehicle");
    player = &vehicle.Add<Sky_PlayerManager>(world);
    player->BRAKE = true;
    player->RespawnPlayer(ground + Vector3(0, PadSize.Y));
    vehicle.AddChild("Look").Add<VehicleLook>(world, *player, outfit);
}

void FlightStage::OnFrame() {
    // The origin is still that of the last frame, so the vehicle comes back near where it was
    // lost. Follow then takes up the new place within the same frame.
    if (player->SOS) player->RespawnPlayer(terrain->GetLandingPlace(world.Origin));
    Follow();
}

void FlightStage::Follow() {
    world.Origin = player->GetSeenPosition();
    // Only X follows: the camera keeps its height, and a climb is seen as a climb.
    camera->Object().Transform.Position.X = world.Origin.X;
}

Rect FlightStage::SeenArea() const {
    return camera->SeenArea(EyeDistance);
}

void FlightStage::ShowProgress(float progress) {
    if (world.NIGHT) return;
    // Gathered once and kept as bare pointers, so the renderers found here must live as long as
    // the stage uses them.
    if (tints.empty()) tints = FindTints();
    const Color light = DayLight(progress);
    // Each picture keeps its own alpha, or what is half transparent would turn solid.
    for (Color* tint : tints) *tint = light.WithAlpha(tint->A);
}

// Once the flight has begun, no picture comes or goes for good: what lies behind is used again.
std::vector<Color*> FlightStage::FindTints() const {
    std::vector<Color*> found;
    // These names must match the children made in PutScenery, as the result of Find is used
    // unchecked.
    for (const char* part : {"Sky", "Land", "Clouds"}) {
        const GameObject& object = *Object().Find(part);
        for (SpriteRenderer* picture : object.GetBelow<SpriteRenderer>()) found.push_back(&picture->Tint);
        for (MeshRenderer* mesh : object.GetBelow<MeshRenderer>()) found.push_back(&mesh->Tint);
    }
    return found;
}

int FlightStage::GetDistance() const {
    // An origin of 30.8 with a Relativity of 2 gives 15.4, so 15 metres; left of the start it
    // stays 0.
    return std::max(0, static_cast<int>(std::nearbyint(world.Origin.X / world.Relativity)));
}

}  // namespace App
