#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <string>
#include <vector>

#include "engine/core/Encoding.h"
#include "engine/core/Loop.h"
#include "engine/core/Text.h"
#include "engine/storage/TemporaryFolder.h"
#include "sdk/backend/BackendController.h"
#include "sdk/core/host/AppStateController.h"
#include "sdk/persistence/Stores.h"
#include "sdk/session/BrushingSession.h"
#include "sim/backend/BackendLine.h"
#include "sim/brush/Firmware.h"
#include "sim/brush/SimCentral.h"

// A phone with stored records, and a backend that is not always there.

namespace Molarix::Mobile::SDK {
namespace {

using namespace std::chrono_literals;
using testing::ElementsAre;
using testing::IsEmpty;

class BackendTest : public testing::Test {
protected:
    struct Run {
        Run(Engine::DataFolder& folder, Engine::HttpClient& client, const Core::SdkFeatureFlags& features)
            : stores(Persistence::OpenRepositories(folder, features.RegionDetection)),
              sessionFiles(Persistence::LocalFileGateway(folder)),
              settings(folder),
              devices({bluetooth, connection, configurations, features}, appState, users, settings),
              gateway(client, {.BaseUrl = "http://localhost", .UserId = "anna"}),
              controller({gateway, phone, bluetooth, appState, users, devices, stores, sessionFiles, features}) {}

        Engine::Phone phone;
        Core::AppStateController appState{phone};
        Core::UserInfoProvider users{"anna"};
        Sim::SimCentral central;
        BleGateway bluetooth{central, phone, appState};
        Core::DeviceConfigurationProvider configurations;
        ConnectionConfiguration connection = ConnectionConfiguration::For(33);
        Repositories stores;
        Persistence::Legacy::BrushingSessionsRepository sessionFiles;
        Engine::Settings settings;
        DeviceController devices;
        BackendGateway gateway;
        BackendController controller;
    };

    BackendTest() {
        backend.Answered.Add(&watcher, [this](const Sim::Call& call, const Engine::HttpResponse& response) {
            asked.push_back(call.Path.substr(Sim::SdkService::Prefix.size()) + " " + std::to_string(response.Status));
        });
    }

    Run& Start() { return run.emplace(phoneFolder, line, features); }
    std::vector<std::string> Asked() { return std::exchange(asked, {}); }
    static Engine::Bytes ToData(std::string_view text) { return Engine::Copy(Engine::ToBytes(text)); }

    Engine::TemporaryFolder temporary;
    Engine::DataFolder phoneFolder{temporary.Path() / "phone"};
    Engine::DataFolder backendFolder{temporary.Path() / "backend"};
    Engine::Loop loop{{.VirtualTime = true, .Seed = 3}};
    Sim::Backend backend{backendFolder};
    Sim::BackendLine line{backend};
    Core::SdkFeatureFlags features;
    std::vector<std::string> asked;
    struct : Engine::Tracked {
    } watcher;
    std::optional<Run> run;
};

TEST_F(BackendTest, SendsWhatIsStoredAndKeepsOnlyWhatWasRefused) {
    Run& app = Start();
    app.stores.BrushingSessions->Add({"session1", SessionType::Online, ToData("brushed")});
    app.stores.BrushingSessions->Add({"session2", SessionType::Offline, ToData("brushed alone")});
    app.stores.Logs->Add({"log1", ToData("a line\n")});
    loop.RunFor(5s);
    EXPECT_THAT(Asked(), ElementsAre("health 200", "account/login 200", "logs 200", "sessions 200", "sessions 200"));
    EXPECT_EQ(Engine::ToText(backend.Sdk.Session("session2")), "brushed alone");
    EXPECT_THAT(app.stores.BrushingSessions->GetAll(), IsEmpty());
    EXPECT_THAT(app.stores.Logs->GetAll(), IsEmpty());
}

}  // namespace
}  // namespace Molarix::Mobile::SDK
