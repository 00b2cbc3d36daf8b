/*
 * Builds a simulated phone, its app, a backend and two brushes into one running system, then
 * drives it by running the event loop until a condition holds. The options are read once, during
 * construction: they decide the folders, the HTTP client, the Bluetooth central and the backend
 * address that the SDK and the app's services share. Scenes start last, when all that they use is
 * in place. After that, Open brings the app to a state and TakeBrush connects a brush; both return
 * only once that is reached, or throw.
 */
#include "sim/world/World.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <stdexcept>
#include <utility>

#include "app/shell/AppSystem.h"
#include "app/shell/Editions.h"
#include "app/shell/GGame_AssetLoader.h"
#include "app/shell/GameLoaderSplash.h"
#include "app/shell/Shell.h"
#include "app/shell/SplashScreen.h"
#include "engine/ble/BluezCentral.h"
#include "engine/core/EnumName.h"
#include "sdk/core/host/SdkSettings.h"
#include "sim/world/FileCamera.h"
#include "sim/world/TaughtRegions.h"

namespace Sim {

namespace {

using Molarix::Mobile::UIKit::BleInterfaceState;
using Molarix::Mobile::UIKit::ConnectionState;

// Passwords and brushings go there.
std::string BackendUrl(const WorldOptions& options) {
    // The domain .test is reserved and belongs to nobody. Network goes by the same emptiness, so
    // this address is only ever used with Line, not with Internet.
    if (options.BackendUrl.empty()) return "https://backend.molarix.test";
    if (!Engine::IsTamperProof(options.BackendUrl)) {
        throw std::runtime_error("a backend on another machine needs https://");
    }
    return options.BackendUrl;
}

Molarix::Mobile::SDK::Core::SdkSettings ReadSdkSettings(const Engine::Resources& resources,
                                                        const WorldOptions& options) {
    auto settings = Molarix::Mobile::SDK::Core::SdkSettings::Parse(resources.ReadText("brushsdksettings").value());
    settings.Configuration.BackendConfiguration.BaseUrl = BackendUrl(options);
    // Only ever switches it on; without the option, what the resource says stays.
    if (options.DetectsRegions) settings.Features.RegionDetection = true;
    return settings;
}

// The same in each run.
BrushOptions FirstBrush(const WorldOptions& options) {
    // Must differ from the second brush's address, which ends in 02.
    if (options.DetectsRegions) return {.Model = Model::Avocet, .Address = "C0:00:00:00:00:03", .Rssi = -50};
    return {.Address = "C0:00:00:00:00:01", .Rssi = -50};
}

// A world that nobody sees is the same on every machine.
Engine::PhoneDescription DescribePhone(const WorldOptions& options) {
    if (options.Screen.IsHidden)
        return {.ProductName = options.Edition, .AppVersion = App::AppVersion, .Region = options.Region};
    return Engine::PhoneDescription::OfThisMachine(options.Edition, App::AppVersion);
}

}  // namespace

// Members are initialised in the order of the header, not of this list. ownFolder comes first, so
// Data can fill it and BackendData can then look whether it was filled. With Folder "/tmp/w" the
// data go to "/tmp/w/phone" and "/tmp/w/backend", but a BackendFolder is taken as it is. Line,
// Internet and Nearby are declared before Sdk and Services, which are handed references to them.
World::World(WorldOptions options)
    : Data((options.Folder.empty() ? ownFolder.emplace().Path() : options.Folder) / "phone"),
      BackendData(!options.BackendFolder.empty() ? options.BackendFolder
                                                 : (ownFolder ? ownFolder->Path() : options.Folder) / "backend"),
      Runtime(std::move(options.Loop), std::move(options.Screen), DescribePhone(options)),
      Adapter(options.UsesBluetooth ? std::make_unique<Engine::BluezCentral>() : nullptr),
      Sdk({Runtime.Phone, Data, Settings, Runtime.Resources,
           Adapter != nullptr ? *Adapter : static_cast<Engine::BleCentral&>(Nearby), Network(options)},
          ReadSdkSettings(Runtime.Resources, options)),
      Services(Runtime.Phone, Data, Settings, Runtime.Resources, Network(options), BackendUrl(options)),
      firstBrush(Nearby.AddBrush(FirstBrush(options))),
      secondBrush(Nearby.AddBrush({.Model = Model::Plover, .Address = "C0:00:00:00:00:02"})) {
    App::AddShell(Scenes);
    for (const auto add : options.Rooms) add(Scenes);
    Runtime.Phone.OpenFrontCamera = [] { return std::make_unique<FileCamera>("avatars/00"); };
    Runtime.Phone.Quitting.Add(&Runtime.Phone, [this] { hasEnded = true; });
    Runtime.Phone.SetFocus(true);
    if (options.DetectsRegions) TeachRegions(*this);
    Scenes.Start();
}

Engine::HttpClient& World::Network(const WorldOptions& options) {
    if (options.BackendUrl.empty()) return Line;
    return Internet;
}

// Clears the scene while every member still lives. Runtime is declared before Sdk and Services and
// so outlives them; what was left in the scene would too.
World::~World() {
    Runtime.Phone.Quit();
    Runtime.Scene.Clear();
}

void World::Open(App::AppState state) {
    const auto isThere = [this, state] {
        // The bigger games may already be in another scene of theirs.
        return App::AppSystem::GetCurrentState() == state &&
               Runtime.Scene.LoadedName().starts_with(Engine::EnumName(state)) && !App::SplashScreen::IsShown() &&
               !App::GameLoaderSplash::IsShown();
    };
    const std::string& scene = Runtime.Scene.LoadedName();
    const auto hasStarted = [&scene] { return !scene.empty() && scene != App::AppScenes::StartName; };
    if (!Runtime.Loop.RunUntil(hasStarted, 1min)) throw std::runtime_error("The app does not start");
    App::AppSystem::ChangeState(state);
    // The first launch of some games only downloads them.
    Runtime.Loop.RunUntil([] { return !App::GGame_AssetLoader::Instance()->IsAtWork(); });
    // The app may have gone elsewhere during the download, so the state is asked for again, but
    // only if it was lost.
    if (App::AppSystem::GetCurrentState() != state) App::AppSystem::ChangeState(state);
    if (!Runtime.Loop.RunUntil(isThere, 1min)) {
        throw std::runtime_error(fmt::format("The app does not come to {}; to be seen: {}", Engine::EnumName(state),
                                             fmt::join(Visitor.Texts(), " | ")));
    }
}

void World::TakeBrush(int player) {
    if (Sdk.GetBleInterfaceState() == BleInterfaceState::None) Sdk.Initialise("molarix", "EU", "", false);
    const auto isReady = [this, player] { return Sdk.GetConnectionState(player) == ConnectionState::Ready; };
    while (!isReady()) {
        // Relies on the order of the enum: up to Disconnected no attempt is under way. A later
        // state is left alone for another 30 seconds rather than connected twice.
        if (Sdk.GetConnectionState(player) <= ConnectionState::Disconnected) Sdk.ConnectMolarix(player);
        if (Runtime.Loop.RunUntil(isReady, 30s)) return;
    }
}

void World::LetPhoneSleep(Engine::Duration time) {
    Runtime.Phone.SetPaused(true);
    // Sets the clock ahead in one step, where Wait would run the loop through that time.
    Runtime.Loop.SetUtc(Runtime.Loop.UtcNow() + std::chrono::duration_cast<Engine::Ticks>(time));
    Runtime.Phone.SetFocus(true);
}

}  // namespace Sim
