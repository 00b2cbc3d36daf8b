/*
 * Checks the ground of the game, from a single strip to the whole land with a vehicle on it. A
 * strip takes its settings, builds its mesh in Create and can then be randomized or deformed. The
 * generator adds strips ahead of whoever moves and drops old ones, and the land adds signs and
 * landing places. Everything is built into the scene of a hidden runtime, and the loop has to run
 * before the land follows a changed position.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <cmath>

#include "engine/physics/Collider.h"
#include "engine/ui/Runtime.h"
#include "games/sky/Sky_PlayerManager.h"
#include "games/sky/Sky_Terrain2DGenerator.h"
#include "games/sky/Sky_Terrain2DRealtimeDeformer.h"
#include "games/sky/Sky_TerrainDecorator.h"
#include "games/sky/Sky_TerrainEditor2D.h"
#include "games/sky/Sky_TerrainGenerator.h"
#include "games/sky/Sky_TerrainManager.h"

namespace App {
namespace {

using testing::AllOf;
using testing::Each;
using testing::ElementsAre;
using testing::FloatNear;
using testing::Ge;
using testing::IsEmpty;
using testing::Le;
using testing::SizeIs;

// The heights of the columns from left to right. Tests that compare with places in the scene take
// GetPath(false) instead.
std::vector<float> HeightsOf(const Sky_TerrainEditor2D& strip) {
    std::vector<float> heights;
    for (const Vector3 point : strip.GetPath(true)) heights.push_back(point.Y);
    return heights;
}

class SkyTerrainTest : public testing::Test {
protected:
    // The settings are applied before Create, which builds the mesh from them. A strip has Width x
    // Resolution + 1 columns.
    Sky_TerrainEditor2D& AddStrip(int width, int resolution, const std::function<void(Sky_TerrainEditor2D&)>& set) {
        return scene.Build(nullptr, [&](GameObject& root) -> Sky_TerrainEditor2D& {
            auto& strip = root.Add<Sky_TerrainEditor2D>();
            strip.Width = width;
            strip.Resolution = resolution;
            set(strip);
            strip.Create();
            return strip;
        });
    }

    Runtime runtime{{.VirtualTime = true, .Seed = 1}, {.IsHidden = true}};
    Loop& loop = runtime.Loop;
    Scene& scene = runtime.Scene;
};

TEST_F(SkyTerrainTest, AStripIsLevelUntilHillsAreRaised) {
    Sky_TerrainEditor2D& strip = Sky_TerrainEditor2D::InstantiateTerrain2D(scene, {});
    // 51 columns with two vertices each, and 50 fields between them with two triangles, thus six
    // indices, each.
    EXPECT_THAT(strip.GetMesh()->Vertices, SizeIs(102));
    EXPECT_THAT(strip.GetMesh()->Triangles, SizeIs(300));
    EXPECT_FLOAT_EQ(strip.GetMesh()->Uv[2 * 10].X, 3);
    EXPECT_THAT(HeightsOf(strip), Each(25));

    strip.RandomizeTerrain(7);
    const std::vector<float> heights = HeightsOf(strip);
    EXPECT_EQ(heights[0], 7);
    // A hill begins at every tenth column with a level step, so neighbouring hills meet without a
    // kink there.
    for (const std::size_t hill : {0, 10, 20, 30, 40}) EXPECT_EQ(heights[hill], heights[hill + 1]) << hill;
    EXPECT_THAT(heights, Each(AllOf(Ge(0.1f), Le(50))));
}

TEST_F(SkyTerrainTest, FixedSidesStayWhereTheyAre) {
    Sky_TerrainEditor2D& strip = AddStrip(50, 1, [](Sky_TerrainEditor2D& made) { made.FixSides = true; });
    // Set after Create, so it takes effect with the next randomizing.
    strip.LeftFixedPoint = 12;
    strip.RandomizeTerrain();
    EXPECT_EQ(HeightsOf(strip).front(), 12);
    EXPECT_EQ(HeightsOf(strip).back(), strip.RightFixedPoint);
}

TEST_F(SkyTerrainTest, WhatIsDugStaysWithinTheStrip) {
    Sky_TerrainEditor2D& strip = AddStrip(2, 1, [](Sky_TerrainEditor2D& made) { made.RealtimeDeformEnabled = true; });
    // Three columns for a strip of width 2. Heights are held between 0 and 50, and the caller's
    // path is corrected too, so it matches the strip afterwards.
    std::array path{Vector3(0, -3), Vector3(1, 20), Vector3(2, 99)};
    strip.ApplyDeform(path);
    EXPECT_THAT(HeightsOf(strip), ElementsAre(0, 20, 50));
    EXPECT_EQ(path[2].Y, 50);
}

TEST_F(SkyTerrainTest, ASmartCapLiesOnFlatStretchesOnly) {
    struct Case {
        std::vector<float> Heights;
        int Resolution;
        std::vector<float> TileEnds;  // in the picture; nothing: no cap
        bool IsCut;
    };
    const float slope = 10;
    // A flat stretch gets an end piece on each side and tiles between them. At resolution 2 a tile
    // takes two columns: 2 units of flat land give 0.5, 0.875 twice, while 1.5 units give 0.5,
    // 0.875, 0.5, with the last tile cut in the middle. Half a unit is too short for any cap.
    for (const auto& [heights, resolution, tileEnds, isCut] :
         {Case{{0, slope, slope, 0}, 1, {0.125f, 0.875f, 1}, false}, Case{{0, slope, slope, 0, slope}, 2, {}, false},
          Case{{0, 1, 1, 1, 1, 1, slope}, 2, {0.125f, 0.5f, 0.875f, 0.5f, 0.875f, 1}, false},
          Case{{0, 2, 2, 2, 2, slope, 0}, 2, {0.125f, 0.5f, 0.875f, 0.5f, 1}, true}}) {
        Sky_TerrainEditor2D& strip =
            AddStrip(static_cast<int>(heights.size() - 1) / resolution, resolution, [](Sky_TerrainEditor2D& made) {
                made.GenerateCap = true;
                made.RealtimeDeformEnabled = true;
            });
        std::vector<Vector3> path = strip.GetPath(true);
        // Only the heights change; the columns keep their places.
        for (std::size_t i = 0; i < path.size(); ++i) path[i].Y = heights[i];
        strip.ApplyDeform(path);
        const Mesh& cap = *strip.GetCapMesh();
        std::vector<float> found;
        // Each tile has four corners, and the third carries its right end in the picture.
        for (std::size_t i = 2; i < cap.Uv.size(); i += 4) found.push_back(cap.Uv[i].X);
        EXPECT_EQ(found, tileEnds) << heights.size() << " columns";
        EXPECT_EQ(cap.Triangles.size(), 6 * tileEnds.size());
        // Without a cap there need not be an area whose front could be looked at.
        if (tileEnds.empty()) continue;
        EXPECT_EQ(!strip.GetSmartCapAreas().front().CorruptedTilesVertsPoints.empty(), isCut);
    }
}

// A scene of its own: land that goes on, and a hand that digs in it.
TEST_F(SkyTerrainTest, WhoWalksComesToNewLandAndCanDigThere) {
    GameObject& eye = scene.Build(nullptr, [](GameObject& root) { root.Transform.Position.Z = -10; });
    auto& camera = eye.Add<Camera>();
    GameObject& walker = scene.Build(nullptr, [](GameObject&) {});
    auto& land = scene.Build(nullptr, [&](GameObject& root) -> Sky_Terrain2DGenerator& {
        return root.Add<Sky_Terrain2DGenerator>(TerrainRow::Modes::Ground, walker, camera, [](GameObject& made) {
            made.Add<Collider>(EdgeShape{});
            auto& strip = made.Add<Sky_TerrainEditor2D>();
            strip.RealtimeDeformEnabled = true;
            strip.Create();
        });
    });
    // The key is held down for 12 seconds, in which the walker gets to 60, 5 units a second, and
    // the camera follows. It is let go before the digging, so that the land stays the same.
    runtime.Screen.KeyPressed.Raise({.Key = KeyCode::Space});
    loop.RunFor(12s);
    EXPECT_NEAR(walker.Transform.Position.X, 60, 0.5f);
    EXPECT_NEAR(eye.Transform.Position.X, 60, 0.5f);
    EXPECT_EQ(land.GetCreatedTerrains().size(), 3u);
    runtime.Screen.KeyPressed.Raise({.Key = KeyCode::Space, .IsDown = false});

    scene.Build(nullptr, [&](GameObject& root) { root.Add<Sky_Terrain2DRealtimeDeformer>(camera, 2.0f); });
    const Sky_TerrainEditor2D& strip = *land.GetCreatedTerrains()[1];
    const auto surface = [&] { return FindNearest(strip.GetPath(false), {60, 2}); };
    const Vector3 before = surface();
    // Worked out once from the untouched surface, so all touches hit the same spot although its
    // height changes.
    const Vector2 finger = camera.WorldToScreen(before);
    const auto touch = [&](int which, TouchPhase phase) {
        runtime.Screen.Touched.Raise({.Finger = which, .Phase = phase, .Position = finger});
        loop.RunFor(100ms);
    };
    // A finger that moves without having begun must not dig, or the next expectation would see
    // more than 0.25.
    touch(0, TouchPhase::Moved);
    touch(0, TouchPhase::Began);
    EXPECT_FLOAT_EQ(surface().Y, before.Y - 0.25f);
    touch(1, TouchPhase::Began);
    touch(1, TouchPhase::Began);
    // The first finger has taken 0.25 away, and the second adds 0.25 at each of its two touches:
    // -0.25 + 0.5.
    EXPECT_FLOAT_EQ(surface().Y, before.Y + 0.25f);
}

TEST(SkyDecoratorTest, PlacesLieInTheMiddlesOfEqualRuns) {
    std::vector<Vector3> path;
    // 51 points are 50 steps. Five places make runs of ten steps with their middles at 5, 15 and
    // so on. A run needs at least two steps to have a middle, so 100 wanted places become 25.
    for (int i = 0; i < 51; ++i) path.emplace_back(static_cast<float>(i), 0.0f);
    const auto places = [&](int count) {
        std::vector<float> found;
        for (const Vector3 place : Sky_TerrainDecorator::GetDecorPos(path, count)) found.push_back(place.X);
        return found;
    };
    EXPECT_THAT(places(5), ElementsAre(5, 15, 25, 35, 45));
    EXPECT_THAT(places(100), SizeIs(25));
    EXPECT_THAT(places(0), IsEmpty());
}

// Flies over many strips, with the whole land.
class SkyLandTest : public SkyTerrainTest {
protected:
    // Not done in the constructor, since a test may want to change the world first. The scene owns
    // the land, so the pointer holds until the scene is cleared.
    void BuildLand() {
        terrain = &scene.Build(
            nullptr, [this](GameObject& root) -> Sky_TerrainManager& { return root.Add<Sky_TerrainManager>(world); });
    }

    SkyWorld world{10};
    Sky_TerrainManager* terrain = nullptr;
};

TEST_F(SkyLandTest, TheGroundNeverEndsNorHasASplit) {
    BuildLand();
    const Sky_TerrainGenerator& ground = terrain->GetGround();
    for (float x = 0; x < 10'000; x += 5) {
        // The test moves the origin itself and lets one short step of time pass, in which the land
        // has to catch up.
        world.Origin.X = x;
        loop.RunFor(17ms);
        const auto& strips = ground.GetCreatedTerrains();
        ASSERT_LE(strips.size(), 3u);
        // The strips reach from more than 10 behind the origin to more than 40 ahead, with at most
        // three at a time.
        ASSERT_LT(strips.front()->GetPath(false).front().X, x - 10);
        ASSERT_GT(strips.back()->GetPath(false).back().X, x + 40);
        for (std::size_t i = 1; i < strips.size(); ++i) {
            const Vector3 end = strips[i - 1]->GetPath(false).back();
            const Vector3 begin = strips[i]->GetPath(false).front();
            // Neighbours may differ by a rounding error in X, but their heights must be the same,
            // or there would be a step in the ground.
            ASSERT_NEAR(end.X, begin.X, 1e-3f);
            ASSERT_EQ(end.Y, begin.Y);
        }
    }
}

TEST_F(SkyLandTest, SignsStandOnTheGroundWhereTheirDistanceIsReached) {
    // Has to be set before the land is built. The signs are then expected 20 units apart, so sign
    // 7 stands near 140.
    world.Relativity = 2;
    BuildLand();
    for (float x = 0; x < 500; x += 5) {
        world.Origin.X = x;
        loop.RunFor(17ms);
    }
    // The last of these signs is at 380, well within the way that has been covered.
    for (std::size_t i = 0; i < 20; ++i) {
        const GameObject& sign = *terrain->GetBillboards()[i];
        EXPECT_TRUE(sign.IsActiveItself()) << i;
        EXPECT_NEAR(sign.Transform.Position.X, static_cast<float>(i) * 20, 1.5f);
        EXPECT_GT(sign.Transform.Position.Y, 1);
    }
}

TEST_F(SkyLandTest, WhoeverStopsAnywhereIsNeverRescuedForEver) {
    for (int seed = 1; seed <= 3; ++seed) {
        scene.Clear();
        world.Origin = {};
        // Comes before BuildLand, so each seed gives other land, but the same land in every run.
        loop.GetRandom() = Random(static_cast<std::uint64_t>(seed));
        BuildLand();
        auto& vehicle = scene.Build(
            nullptr, [this](GameObject& root) -> Sky_PlayerManager& { return root.Add<Sky_PlayerManager>(world); });
        vehicle.RespawnPlayer(terrain->GetLandingPlace({}));
        int rescues = 0;
        // 400 seconds in rounds of 20: 6 with a boost, 6 of plain brushing and 8 without any, so
        // the vehicle stops at many different places.
        for (int i = 0; i < 20'000; ++i) {
            vehicle.Brush.IsBrushing = i % 1000 < 600;
            vehicle.Brush.IsBoosted = i % 1000 < 300;
            loop.RunFor(20ms);
            // The land grows around the origin, so it has to follow the vehicle in each step. A
            // rescue also looks for its landing place from there.
            world.Origin = vehicle.GetSeenPosition();
            if (!vehicle.SOS) continue;
            ++rescues;
            vehicle.RespawnPlayer(terrain->GetLandingPlace(world.Origin));
        }
        EXPECT_GT(world.Origin.X, 1000) << "seed " << seed;
        // A vehicle set down where it gets stuck at once would be rescued over and over and exceed
        // this, or fail to get 1000 far.
        EXPECT_LT(rescues, 5) << "seed " << seed;
        ASSERT_GT(world.Origin.Y, 1) << "seed " << seed;
    }
}

}  // namespace
}  // namespace App
