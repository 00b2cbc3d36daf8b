#pragma once

#include "engine/audio/Speaker.h"
#include "engine/core/Loop.h"
#include "engine/graphics/Screen.h"
#include "engine/graphics/Stage.h"
#include "engine/motion/Tween.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Input.h"

namespace Engine {

// All that a program with a screen runs on, in the order in which it has to be made.
//
//     Runtime runtime({}, {.Title = "Gallery"});
//     runtime.Scene.Load("Menu", BuildMenu);
//     runtime.Loop.Run();
struct Runtime {
    // A hidden screen goes with a silent speaker.
    explicit Runtime(LoopOptions loop = {}, ScreenOptions screen = {})
        : Loop(std::move(loop)), Speaker(screen.IsHidden), Screen(std::move(screen)) {}
    // What lives in the scene needs all the rest to the end.
    ~Runtime() { Scene.Clear(); }

    Engine::Loop Loop;
    Engine::Physics Physics;
    Engine::Speaker Speaker;
    Engine::Tweens Tweens;
    Engine::Scene Scene;
    Engine::Screen Screen;
    Engine::Stage Stage{Scene, Screen};
    Engine::Input Input{Scene, Screen};
};

}  // namespace Engine
