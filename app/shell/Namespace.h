#pragma once

// The app has one flat namespace, and speaks of the engine's things without naming the engine.
namespace Engine {}
namespace App {
using namespace Engine;
}
