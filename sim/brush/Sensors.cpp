/*
 * Turns what the hand does into the readings of a motion sensor and packs them into 20 bytes. Feel
 * takes one sample: it works out gravity, shaking, magnetic field and force and keeps them in
 * members, from which Packet only reads. Direction of shaking, wobble and the untold rest of the
 * dynamics carry over from one sample to the next, so the number and order of the calls to Feel
 * matter.
 */
#include "sim/brush/Sensors.h"

#include <algorithm>
#include <cmath>

namespace Sim {

namespace {

// Half of what a hand shakes from sample to sample is lost on an app that smooths its samples.
constexpr float ShakePerDynamics = 1 / 0.524f;
constexpr float LeastShake = 0.1f;  // g, of a hand that brushes at all

float AngleOf(Direction direction) {
    switch (direction) {
        case Direction::Up:
            return 90;
        case Direction::Left:
            return 180;
        case Direction::Down:
            return 270;
        default:
            return 0;
    }
}

float StrengthOf(const StrokeStrength& strokes, Speed speed) {
    switch (speed) {
        case Speed::VerySlow:
            return strokes.VerySlow;
        case Speed::Slow:
            return strokes.Slow;
        case Speed::Good:
            return strokes.Good;
        case Speed::Fast:
            return strokes.Fast;
        case Speed::VeryFast:
            return strokes.VeryFast;
    }
    return 0;
}

Byte InCountsOfAcceleration(float g) {
    // 64 counts make 1 g in a signed byte, so it ends just short of 2 g; -1 g becomes -64, stored
    // as 0xc0.
    return static_cast<Byte>(std::clamp(std::lround(g * 64), -128L, 127L));
}

std::uint16_t InCountsOfField(float microtesla) {
    constexpr float MicroteslaPerCount = 3000.0f / 32768;
    // No field lies at 32767: 43 microtesla are 470 counts more, 33237.
    return static_cast<std::uint16_t>(std::clamp(32767 + std::lround(microtesla / MicroteslaPerCount), 0L, 65535L));
}

}  // namespace

void Sensors::Feel(const Grip& grip, float motorShake) {
    isForward = !isForward;
    dynamics = motorShake;
    Engine::Vector3 down = {0, 0, 1};  // it lies on the table
    float shake = 0;
    if (grip.Direction != Direction::None) {
        dynamics += StrengthOf(model.Strokes, grip.Stroke.Speed);
        // A random walk in degrees, by at most 2 for each sample and never beyond 8 from the true
        // angle.
        wobble = std::clamp(wobble + random.Range(-2.0f, 2.0f), -8.0f, 8.0f);
        const float angle = Engine::ToRadians(AngleOf(grip.Direction) + wobble);
        // Gravity seen from the brush: up, at 90 degrees, gives -1 along X, and left, at 180,
        // gives 1 along Y.
        down = {-std::sin(angle), -std::cos(angle)};
        // Dynamics of 200 are 0.2 g, which become about 0.38 g to make up for the smoothing.
        shake = std::max(dynamics / 1000, LeastShake) * ShakePerDynamics;
    }
    // The sign changes with each sample, so the shaking cancels out on average and leaves gravity.
    acceleration = down + Engine::Vector3(0, 0, isForward ? shake : -shake);
    field = FeelNorth(down, grip.Heading);

    constexpr float NewtonsPerCount = 4.0f / 180;
    const bool isPressed = grip.Direction != Direction::None;
    // Limited before the cast, as a larger number would not fit into a byte; 2 N are about 90
    // counts.
    force = static_cast<Byte>(isPressed ? std::min(grip.Stroke.Newtons / NewtonsPerCount, 255.0f) : 0);

    untold += dynamics / 10;
    toldDynamics = static_cast<Byte>(std::clamp(untold, 0.0f, 255.0f));
    // The packet takes whole hundredths of g, and the rest waits: 18.5 thousandths each time are
    // told as 1, then 2, then 2, with 0.55 left over.
    untold -= toldDynamics;
}

// The field dips steeply, as it does far from the equator.
Engine::Vector3 Sensors::FeelNorth(Engine::Vector3 down, float headingDegrees) const {
    constexpr float Level = 20;
    constexpr float Downwards = 43;
    // Ahead must be at right angles to down, or the turn by the heading would change the strength
    // of the level part. Lying flat, down is along Z, so X serves instead.
    const Engine::Vector3 ahead = down.Z == 0 ? Engine::Vector3(0, 0, 1) : Engine::Vector3(1, 0, 0);
    const float heading = Engine::ToRadians(headingDegrees);
    const Engine::Vector3 north = ahead * std::cos(heading) - Engine::Cross(down, ahead) * std::sin(heading);
    const Engine::Vector3 felt = down * Downwards + north * Level;
    // The chip does not sit in all models alike.
    if (model.Model == Model::Gannet) return {felt.Y, felt.Z, felt.X};
    if (model.Model == Model::Avocet) return {-felt.Z, felt.Y, felt.X};
    return felt;
}

Bytes Sensors::Packet() const {
    Bytes packet(20);
    packet[0] = InCountsOfAcceleration(acceleration.X);
    packet[1] = InCountsOfAcceleration(acceleration.Y);
    packet[2] = InCountsOfAcceleration(-acceleration.Z);  // the chip lies on its back
    packet[5] = toldDynamics;
    packet[11] = force;
    // The chip's number goes into the upper two bits, so it has to be below 4.
    packet[18] = static_cast<Byte>(static_cast<int>(chip) << 6);
    // Without a magnetometer, byte 8 and the field's bytes 12 to 17 stay zero.
    if (!model.HasMagnetometer()) return packet;
    packet[8] = 1 << 5;
    for (int axis = 0; const float part : {field.X, field.Y, field.Z}) {
        const std::uint16_t counts = InCountsOfField(part);
        // Each axis takes two bytes, the lower one first.
        packet[12 + axis] = static_cast<Byte>(counts);
        packet[13 + axis] = static_cast<Byte>(counts >> 8);
        axis += 2;
    }
    return packet;
}

}  // namespace Sim
