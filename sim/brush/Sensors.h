#pragma once

#include "engine/core/Geometry.h"
#include "engine/core/Random.h"
#include "sim/brush/BrushModel.h"
#include "sim/brush/Hand.h"
#include "sim/brush/Peripheral.h"

namespace Sim {

// The chips that tell the revisions of a model apart.
enum class Accelerometer { KXTJ3, KX003, LIS2DS12, LIS2DH12 };

// Feels what the hand does, as a brush writes it into its status packets.
class Sensors {
public:
    Sensors(const ModelFacts& model, Accelerometer chip, std::uint64_t seed) : model(model), chip(chip), random(seed) {}

    // One sample. What the motor adds to the shaking counts in thousandths of g.
    void Feel(const Grip& grip, float motorShake);

    // A packet with all that the sensors know; the rest is for motor and battery to fill in.
    Bytes Packet() const;

    float GetDynamics() const { return dynamics; }  // thousandths of g

private:
    Engine::Vector3 FeelNorth(Engine::Vector3 down, float headingDegrees) const;

    const ModelFacts& model;
    Accelerometer chip;
    Engine::Random random;
    bool isForward = false;
    float wobble = 0;  // degrees
    float dynamics = 0;
    float untold = 0;  // the part of the dynamics that whole hundredths could not tell
    Byte toldDynamics = 0;
    Byte force = 0;
    Engine::Vector3 acceleration;  // g
    Engine::Vector3 field;         // microtesla
};

}  // namespace Sim
