#pragma once

#include "engine/core/Geometry.h"

namespace Engine {

// Where an object is, how it is turned and how large, relative to its parent.
class Transform {
public:
    Vector3 Position;
    Quaternion Rotation;
    Vector3 Scale{1, 1, 1};

    // Turns it in the plane of the screen, counter-clockwise.
    void Rotate(float degrees) { Rotation = Quaternion::Flat(degrees) * Rotation; }
    void SetAngle(float degrees) { Rotation = Quaternion::Flat(degrees); }
    float GetAngle() const { return Rotation.FlatAngle(); }
    void SetScale(float scale) { Scale = {scale, scale, scale}; }

    Matrix ToMatrix() const { return Matrix::Transform(Position, Rotation, Scale); }
};

}  // namespace Engine
