#pragma once

#include "app/account/BackendTest.h"
#include "app/profiles/Profiles.h"
#include "app/session/Session.h"
#include "app/shell/AppSystem.h"
#include "app/shell/GGame_AssetLoader.h"
#include "games/shooter/ShooterLevel.h"

namespace App {

// A family whose child Mia plays one of the shooting games inside the kids' app.
class ShooterTest : public BackendTest {
protected:
    ShooterTest(void (*addGame)(AppScenes&), AppState state)
        : BackendTest({.Rooms = {AddAccount, AddProfiles, AddSession, addGame,
                                 [](AppScenes& app) { app.Add(AppState::MainMenu, [](GameObject&) {}); }}}),
          state(state) {
        SignUp();
        AddChild("Mia");
        account().SetActiveProfile("Mia");
    }

    void OpenMenu() {
        OpenGame();
        world.TakeBrush();
    }
    void OpenGame() {
        AppSystem::ChangeState(state);
        // The first time it is only downloaded.
        world.Runtime.Loop.RunUntil([] { return !GGame_AssetLoader::Instance()->IsAtWork(); });
        if (AppSystem::GetCurrentState() != state) AppSystem::ChangeState(state);
        world.Wait(15s);
    }
    void LeaveGame() {
        AppSystem::ReturnToMain();
        world.Wait(10s);
    }
    // Comes to the moment when the brushing begins.
    void Begin() {
        visitor.WaitFor("icons/play");
        visitor.Tap("icons/play");
        while (visitor.Sees("Next")) visitor.Tap("Next");  // a new child is told how it is played
        const auto isPlaying = [this] { return Level() != nullptr && Level()->IsPlaying(); };
        world.Runtime.Loop.RunUntil(isPlaying, 40s);
        ASSERT_TRUE(isPlaying());
    }
    // As a good child does, one side after the other.
    void BrushWell(int seconds) {
        Sim::Hand& hand = world.Brush().Hand().SwitchOn();
        using enum Sim::Direction;
        for (const auto side : {Left, Up, Right, Down}) hand.Brush(side, std::chrono::seconds(seconds) / 4);
        world.Wait(std::chrono::seconds(seconds));
    }

    bool IsMoving() {
        world.Runtime.Stage.TakePicture();
        world.Wait(1s);  // drawings become sharp at their size
        const Bitmap before = world.Runtime.Stage.TakePicture();
        world.Wait(1s);
        return world.Runtime.Stage.TakePicture() != before;
    }

    ShooterLevel* Level() const {
        ShooterLevel* level = nullptr;
        world.Runtime.Scene.ForEachRoot([&level](const GameObject& root) {
            if (auto* found = root.Get<ShooterLevel>()) level = found;
        });
        return level;
    }
    static ShooterChild& Mia() { return *static_cast<ShooterChild*>(ChildStore::Instance()->FindByName("Mia")); }

    const Visitor& visitor = world.Visitor;

private:
    const AppState state;
};

}  // namespace App
