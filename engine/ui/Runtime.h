#pragma once

#include "engine/audio/Sounds.h"
#include "engine/audio/Speaker.h"
#include "engine/core/Loop.h"
#include "engine/device/Phone.h"
#include "engine/graphics/Pictures.h"
#include "engine/graphics/Screen.h"
#include "engine/graphics/Stage.h"
#include "engine/motion/Tween.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Scene.h"
#include "engine/storage/Resources.h"
#include "engine/ui/Input.h"
#include "engine/ui/Wording.h"

namespace Engine {

// All that a program with a screen runs on, in the order in which it has to be made. What happens
// to the window happens to the phone, and every component hears of it.
//
//     Runtime runtime({}, {.Title = "Gallery"});
//     runtime.Scene.Load("Menu", BuildMenu);
//     runtime.Loop.Run();
struct Runtime {
    // A hidden screen goes with a silent speaker.
    explicit Runtime(LoopOptions loop = {}, ScreenOptions screen = {}, PhoneDescription phone = {})
        : Loop(std::move(loop)), Phone(std::move(phone)), Speaker(screen.IsHidden), Screen(std::move(screen)) {
        Screen.Shown.Add(&Phone, [this](bool isShown) { isShown ? Phone.SetFocus(true) : Phone.SetPaused(true); });
        Screen.CloseRequested.Add(&Phone, &Engine::Phone::Quit);
        Phone.EditionStarted.Add(&Screen, &Engine::Screen::MakeWay);
        Phone.SleepTimeoutChanged.Add(&Screen,
                                      [this](int seconds) { Screen.KeepAwake(seconds == Engine::Phone::NeverSleep); });
        Phone.PauseChanged.Add(&Screen, [this](bool isPaused) {
            Screen.KeepAwake(!isPaused && Phone.GetSleepTimeout() == Engine::Phone::NeverSleep);
        });
        Phone.FocusChanged.Add(&Scene, &Engine::Scene::Focus);
        Phone.PauseChanged.Add(&Scene, &Engine::Scene::Pause);
        Phone.Quitting.Add(&Scene, &Engine::Scene::Quit);
    }
    // What lives in the scene needs all the rest to the end.
    ~Runtime() { Scene.Clear(); }

    Engine::Loop Loop;
    Engine::Phone Phone;
    Engine::Resources Resources;
    Engine::Pictures Pictures;
    Engine::Vocabulary Vocabulary;
    Engine::Physics Physics;
    Engine::Speaker Speaker;
    Engine::Sounds Sounds;
    Engine::Tweens Tweens;
    Engine::Scene Scene;
    Engine::Screen Screen;
    Engine::Stage Stage{Scene, Screen};
    Engine::Input Input{Scene, Screen, Stage};
};

}  // namespace Engine
