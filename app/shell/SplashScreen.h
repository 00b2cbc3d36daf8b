#pragma once

#include <string>

#include "app/shell/Namespace.h"
#include "engine/core/Task.h"
#include "engine/scene/SingleInstance.h"

namespace Engine {
class Group;
}

namespace App {

// The first thing that one sees of the app. It goes by itself as soon as there is something to
// do: with a login that is remembered it covers the login scene as well.
class SplashScreen final : public SingleInstance<SplashScreen> {
public:
    static bool IsShown();
    // For a page below it that is needed sooner.
    static void Fade();

    // Its picture, also for an edition whose game is still to come.
    static void BuildPicture(GameObject& root);

private:
    void OnFirstCreated() override;
    void OnSceneLoaded(const std::string& scene);
    Task<> FadeAllSplash();

    Group* look = nullptr;
    bool hasSeenFirst = false;  // of the scenes after the start
    bool isFading = false;
};

}  // namespace App
