#pragma once

#include "app/shell/Namespace.h"
#include "engine/core/Task.h"
#include "engine/scene/Component.h"

namespace App {

// The first scene: does what has to be done before anybody can use the app, while the splash
// shows, and goes on to the scene in which the edition begins.
class RegionLoader final : public Component {
public:
    void OnStart() override { StartRoutine(Load()); }

private:
    Task<> Load();
};

}  // namespace App
