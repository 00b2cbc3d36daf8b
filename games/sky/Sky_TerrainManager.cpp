/*
 * Sets up the landscape and links its parts: mountains, decoration, distance billboards, and one
 * row each for the ground and the hills. The ground row reports its strips back here, and the
 * manager passes them to the decorator and moves billboards onto them. Questions about the surface
 * go the other way, to the ground row, so they can be answered only after OnCreated.
 */
#include "games/sky/Sky_TerrainManager.h"

#include <fmt/format.h>

#include "engine/graphics/Pictures.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Scene.h"
#include "games/sky/Sky_DistBillboard.h"
#include "games/sky/Sky_MountainManager.h"
#include "games/sky/Sky_PlayerManager.h"
#include "games/sky/Sky_TerrainDecorator.h"
#include "games/sky/Sky_TerrainGenerator.h"

namespace App {

namespace {

// Strips reach beyond both edges of the widest picture: the first one begins this far to the left.
constexpr float FirstStripX = -25;
// Columns stand 0.25 apart, so a strip of the default Width has 201 of them.
constexpr int ColumnsPerUnit = 4;

struct Soil {
    Color Ground;
    Color Hills;
};
Soil SoilOf(const SkyWorld& world) {
    // Christmas is tested first and so wins over night.
    if (world.IsChristmas) return {Color::Rgb(0xa9bede), Color::Rgb(0xd3e2f2)};
    if (world.NIGHT) return {Color::Rgb(0x5b4a7a), Color::Rgb(0x6f74b4)};
    return {Color::Rgb(0xc98f5f), Color::Rgb(0x9bdca8)};
}

// The cap is a picture whose lower edge hangs into the ground and whose upper one grows out of it.
TerrainRow::Template MakeStrip(Color color, std::string cap, float capHeight, float capOffset, int tiles, int order,
                               bool isSolid) {
    // Everything is captured by value, because the row keeps this function and uses it after
    // MakeStrip has returned.
    return [=, cap = std::move(cap)](GameObject& root) {
        // UpdateCollider2D only reshapes a collider that it finds, so this decides whether the
        // strip can be touched. Adding it before Create gives it the first surface at once.
        if (isSolid) root.Add<Collider>(EdgeShape{});
        auto& strip = root.Add<Sky_TerrainEditor2D>();
        strip.Height = 12;
        strip.Resolution = ColumnsPerUnit;
        strip.MainColor = color;
        strip.OrderInLayer = order;
        strip.GenerateCap = true;
        strip.SmartCap = false;
        strip.CapMaterial = GetPicture(cap)->Picture;
        // With a height of 1 and an offset of 0.25 the ground's cap reaches 0.25 above the surface
        // and 0.75 below it; 2 and 1.2 give the hills 1.2 and 0.8.
        strip.CapHeight = capHeight;
        strip.CapOffset = capOffset;
        strip.CapTextureTiling = tiles;
        // Ground at 50 has its cap at 51. Trees at 47 and 48 lie behind both, the other
        // decorations at 52 and 53 in front, and the hills with 40 and 41 behind them all.
        strip.CapOrderInLayer = order + 1;
        strip.Create();
    };
}

}  // namespace

void Sky_TerrainManager::OnCreated() {
    Object().AddChild("Mountains").Add<Sky_MountainManager>(world);
    // Decorator and billboards have to be there before the ground row places a strip, since that
    // calls DecorateGround and SetBillboards. The groups choose in this order, so trees get the
    // first pick of the points.
    decorator = &Object().Add<Sky_TerrainDecorator>(world, std::vector<Sky_TerrainDecorator::Group>{
                                                               {"tree", 6, 5, 8, 0.85f, 47, 0.06f},
                                                               {"small", 8, 8, 12, 0.8f, 52, 0.09f},
                                                               {"below", 6, 3, 5, 0.75f, 52, 0.97f},
                                                           });
    PutBillboards();

    const auto addRow = [this](const char* name, auto mode, Vector3 offset, TerrainRow::Template strip) {
        return &GetScene().Build(&Object(), [&](GameObject& root) -> Sky_TerrainGenerator& {
            root.Name = name;
            auto& row = root.Add<Sky_TerrainGenerator>(mode, world, std::move(strip), this);
            row.Offset = offset;
            row.nextTerrainPos = offset;
            return row;
        });
    };
    using Modes = TerrainRow::Modes;
    const Soil soil = SoilOf(world);
    const std::string ground = fmt::format("sky-{}/grass", world.Mood());
    const std::string hills = fmt::format("sky-{}/wood", world.Mood());
    groundGenerator =
        addRow("Ground", Modes::Ground, {FirstStripX, 0, 0}, MakeStrip(soil.Ground, ground, 1.0f, 0.25f, 12, 50, true));
    // This row is handed the manager too but never calls it, because Placed and Retired return
    // early for hills. Its pointer is not kept, as only the ground is asked for heights.
    addRow("Hills", Modes::Hill, {FirstStripX, -2.2f, 12}, MakeStrip(soil.Hills, hills, 2.0f, 1.2f, 7, 40, false));
}

void Sky_TerrainManager::PutBillboards() {
    GameObject& all = Object().AddChild("Distance Billboards");
    for (int i = 0; i < BillboardCount; ++i) {
        GameObject& object = all.AddChild();
        // A billboard's number and its place differ by the factor Relativity: at 2, the fourth one
        // shows 30 and stands at X 60. It stays hidden at height 0 until a strip reaches it.
        object.Transform.Position = {10 * static_cast<float>(i) * world.Relativity, 0};
        object.Add<Sky_DistBillboard>(world).SetDistanceBillboard(10 * i);
        object.SetActive(false);
        billboards[static_cast<std::size_t>(i)] = &object;
    }
}

Vector3 Sky_TerrainManager::GetGroundZero(Vector3 origin) const {
    return groundGenerator->GetGroundZero(origin);
}

Vector3 Sky_TerrainManager::GetLandingPlace(Vector3 origin) const {
    const Vector3 ground = GetGroundZero(origin);
    const float reach = Sky_PlayerManager::HalfLength;
    // Takes the highest column within half a length on either side, not the height at the middle,
    // so that neither end starts inside a slope. If the ground is 3 high at the middle and 3.4
    // within reach, the result is 3.4.
    return {ground.X, groundGenerator->GetHeight(ground.X - reach, ground.X + reach)};
}

void Sky_TerrainManager::DecorateGround(std::span<const Vector3> path) {
    decorator->DecorateGround(path);
}

void Sky_TerrainManager::CleanGround(std::span<const Vector3> path) {
    decorator->CleanGround(path);
}

void Sky_TerrainManager::SetBillboards(std::span<const Vector3> path) {
    for (GameObject* billboard : billboards) {
        Vector3& place = billboard->Transform.Position;
        // The left end is excluded and the right one included, so a billboard exactly where two
        // strips meet belongs to the left one.
        if (place.X <= path.front().X || place.X > path.back().X) continue;
        // This moves the billboard sideways as well, onto a column. Height counts in the distance,
        // so from height 0 the nearest point need not be the one straight above.
        place = FindNearest(path, place);
        billboard->SetActive(true);
    }
}

}  // namespace App
