#pragma once

#include "engine/core/Geometry.h"

namespace Molarix::Mobile::SDK::Core {

// Tells how a brush is turned from where it feels down and the magnetic field. The lengths of
// the two vectors do not count. Without a usable answer it is the identity.
using OrientationEstimator = Engine::Quaternion (*)(Engine::Vector3 acceleration, Engine::Vector3 magneticField);

// Three ways to the same answer. The first two are closed formulas from the literature, the "super-fast
// attitude from accelerometer and magnetometer" and the "fast accelerometer-magnetometer combination".
Engine::Quaternion SaamEstimator(Engine::Vector3 acceleration, Engine::Vector3 magneticField);
Engine::Quaternion FamcEstimator(Engine::Vector3 acceleration, Engine::Vector3 magneticField);
Engine::Quaternion TiltEstimator(Engine::Vector3 acceleration, Engine::Vector3 magneticField);

}  // namespace Molarix::Mobile::SDK::Core
