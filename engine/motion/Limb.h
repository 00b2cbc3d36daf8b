#pragma once

#include "engine/core/Geometry.h"
#include "engine/graphics/Color.h"
#include "engine/graphics/Mesh.h"
#include "engine/graphics/Renderer.h"
#include "engine/scene/GameObject.h"

namespace Engine {

// An arm or a leg: from its object, the shoulder, to another one, the hand.
//
// Only the hand has to be moved: the limb follows, stretched or with a bent elbow, round at
// both ends.
class Limb final : public Renderer {
public:
    Ref<GameObject> End;
    float Length = 1;  // of the stretched limb, in the object's own units
    float StartWidth = 0.3f;
    float EndWidth = 0.2f;
    bool BendsLeft = false;  // where the elbow goes, seen from shoulder to hand
    Color Tint;
    float Outline = 0;
    Color OutlineColor = Colors::Black;

    void Draw(Painter& painter) override;

private:
    Vector2 Elbow(Vector2 hand) const;
    // The edge fades over that length to either side.
    void Build(Vector2 hand, float extraWidth, float fade);

    Mesh mesh;
};

}  // namespace Engine
