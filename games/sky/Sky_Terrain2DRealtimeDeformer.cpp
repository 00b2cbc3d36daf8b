/*
 * Moves a round sensor to wherever the screen is touched and digs or raises the strips of land it
 * overlaps. Contacts keep the list of strips up to date, and a new touch then changes the points
 * within the radius.
 */
#include "games/sky/Sky_Terrain2DRealtimeDeformer.h"

#include "engine/core/Loop.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/scene/GameObject.h"
#include "games/sky/Sky_TerrainEditor2D.h"

namespace App {

void Sky_Terrain2DRealtimeDeformer::OnCreated() {
    Object().Add<Body>(Body::Kind::Kinematic);
    auto& hand = Object().Add<Collider>(CircleShape{radius}, true);
    hand.Entered.Add(this, [this](Collider& other) {
        if (auto* strip = other.Object().Get<Sky_TerrainEditor2D>()) strips.push_back(strip);
    });
    // What is no strip was never in the list, so nothing is erased for it.
    hand.Left.Add(this, [this](Collider& other) { std::erase(strips, other.Object().Get<Sky_TerrainEditor2D>()); });
    Screen::Current().Touched.Add(this, &Sky_Terrain2DRealtimeDeformer::Follow);
}

void Sky_Terrain2DRealtimeDeformer::Follow(const Touch& touch) {
    const float depth = Object().WorldPosition().Z;
    const Vector3 place = camera.ScreenToWorld(touch.Position, depth - camera.Object().WorldPosition().Z);
    Object().SetWorldPosition({place.Flat(), depth});
    // The first finger digs, any other raises. Only the start of a touch deforms; moving on just
    // carries the sensor along.
    if (touch.Phase == TouchPhase::Began) Deform(touch.Finger == 0 ? DeformMode::Dig : DeformMode::Raise);
}

void Sky_Terrain2DRealtimeDeformer::Deform(DeformMode mode) {
    Random& random = Loop::Current().GetRandom();
    const float change = mode == DeformMode::Raise ? DeformerHardness : -DeformerHardness;
    for (Sky_TerrainEditor2D* strip : strips) {
        // Turns a point of the strip into its distance from the hand. With the strip at (10, 0)
        // and the hand at (12, 1), the point (1, 1) becomes (-1, 0), which is 1 away.
        const Vector3 offset = strip->Object().WorldPosition() - Object().WorldPosition();
        std::vector<Vector3> path = strip->GetPath(true);
        for (Vector3& point : path) {
            if ((point + offset).Flat().Length() > radius) continue;
            point.Y += change + 0.25f * random.Range(-DeformerNoise, DeformerNoise);
        }
        strip->ApplyDeform(path);
    }
}

}  // namespace App
