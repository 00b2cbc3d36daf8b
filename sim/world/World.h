#pragma once

#include <filesystem>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "app/shell/AppScenes.h"
#include "app/shell/AppStartHook.h"
#include "app/shell/CloudServices.h"
#include "app/shell/LogRecord.h"
#include "app/shell/Services.h"
#include "engine/ble/BleCentral.h"
#include "engine/net/CurlClient.h"
#include "engine/storage/DataFolder.h"
#include "engine/storage/Settings.h"
#include "engine/storage/TemporaryFolder.h"
#include "engine/ui/Runtime.h"
#include "engine/ui/Visitor.h"
#include "sdk/facade/BrushSdkController.h"
#include "sim/backend/BackendLine.h"
#include "sim/brush/SimCentral.h"

namespace Sim {

struct WorldOptions {
    std::string Edition = "Zenda Molarix";  // the product's name
    std::string Region = "GB";              // of a phone that nobody sees
    // Above the shell, in the order in which they are built.
    std::vector<void (*)(App::AppScenes&)> Rooms = {};
    // Where the phone and the backend keep their data; empty: in a folder that goes with the world.
    std::filesystem::path Folder = {};
    std::filesystem::path BackendFolder = {};  // unless it is in the same

    Engine::LoopOptions Loop = {.VirtualTime = true, .Seed = 1};
    Engine::ScreenOptions Screen = {.Width = 720, .Height = 1280, .IsHidden = true};

    // The first brush has all sensors, and the app tells by them where in the mouth it is.
    bool DetectsRegions = false;

    // In place of what is simulated: this machine's Bluetooth, and a backend that runs elsewhere.
    bool UsesBluetooth = false;
    std::string BackendUrl = {};
};

// The whole app, and the world around it: a phone, a backend and two brushes.
//
//     Sim::World world({.Rooms = {AddProfiles, AddMenu}});
//     world.Open(AppState::MainMenu);
//     world.Visitor.Tap("Play");
//     world.TakeBrush();
//     world.Brush().Hand().Brush(Sim::Direction::Up, 10s);
//     world.Wait(10s);
//     world.SavePicture("/tmp/play.png");
//
// Without other wishes nothing is shown and minutes take no time.
class World {
public:
    explicit World(WorldOptions options = {});
    ~World();

    // Goes there, as the app's own pages do, and waits until everything is there.
    void Open(App::AppState state);
    void Wait(Engine::Duration time) { Runtime.Loop.RunFor(time); }
    // Connects a player's brush, unless it is, and waits until it is ready.
    void TakeBrush(int player = 1);
    // Locks the phone in the midst of whatever is shown, and unlocks it after that time.
    void LetPhoneSleep(Engine::Duration time);
    SimBrush& Brush(int player = 1) { return player == 1 ? firstBrush : secondBrush; }
    // Whether the app has ended itself.
    bool HasEnded() const { return hasEnded; }
    void SavePicture(const std::filesystem::path& png) { Runtime.Stage.SavePicture(png); }

private:
    Engine::HttpClient& Network(const WorldOptions& options);

    std::optional<Engine::TemporaryFolder> ownFolder;

public:
    App::LogRecord RecordedLog;
    Engine::DataFolder Data;
    Engine::DataFolder BackendData;
    Engine::Settings Settings{Data};
    Engine::Runtime Runtime;
    Engine::Visitor Visitor;

    std::unique_ptr<Engine::BleCentral> Adapter;  // a real one
    Engine::CurlClient Internet;
    SimCentral Nearby;
    Sim::Backend Backend{BackendData};
    BackendLine Line{Backend};

    Molarix::Mobile::UIKit::BrushSdkController Sdk;
    App::Services Services;
    App::CloudServices Cloud{Runtime.Phone.IsOnline()};
    App::AppStartHook Hook;
    App::AppScenes Scenes{Runtime.Scene};

private:
    SimBrush& firstBrush;
    SimBrush& secondBrush;
    bool hasEnded = false;
};

}  // namespace Sim
