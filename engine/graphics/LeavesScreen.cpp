/*
 * Compares in each late frame whether the object overlaps what an active camera sees, and destroys
 * it at the step from seen to unseen, so one that starts outside survives until it has come in.
 */
#include "engine/graphics/LeavesScreen.h"

#include "engine/graphics/Camera.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/scene/Scene.h"

namespace Engine {

void LeavesScreen::OnLateFrame() {
    const bool isSeen = IsSeen();
    if (wasSeen && !isSeen) Object().Destroy();
    wasSeen = isSeen;
}

bool LeavesScreen::IsSeen() const {
    std::vector<Rect> covered;
    Object().ForEachActive<SpriteRenderer>([&](const SpriteRenderer& sprite) { covered.push_back(sprite.Bounds()); });
    // An empty rectangle stands for the object's place.
    if (covered.empty()) covered.push_back({Object().WorldPosition().Flat(), {}});
    bool isSeen = false;
    GetScene().ForEachRoot([&](const GameObject& root) {
        root.ForEachActive<Camera>([&](const Camera& camera) {
            // Each camera is asked for its area at the object's own distance along Z.
            const float depth = Object().WorldPosition().Z - camera.Object().WorldPosition().Z;
            const Rect area = camera.SeenArea(depth);
            for (const Rect& part : covered) isSeen = isSeen || (camera.Sees(Object().Layer) && area.Overlaps(part));
        });
    });
    return isSeen;
}

}  // namespace Engine
