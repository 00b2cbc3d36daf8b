#pragma once

#include <functional>
#include <string>

#include "engine/core/Bytes.h"
#include "engine/core/Guid.h"
#include "engine/core/Time.h"
#include "engine/device/Phone.h"
#include "engine/storage/DataFolder.h"
#include "sdk/core/host/AppInfo.h"
#include "sdk/core/host/AppState.h"
#include "sdk/core/host/UserInfoProvider.h"
#include "sdk/core/logging/SdkLoggingConfiguration.h"

namespace Molarix::Mobile::SDK::Core {

// Where the SDK's log lines go: to the console, and to a file that the backend gets later.
//
// A file is open only while the app has focus, and never mixes two users. It ends in ".tmp"
// while it is written; a closed one is handed over, and so is one that a killed run left behind.
class LoggingGateway final : public Engine::Tracked {
public:
    // Takes a closed log for good; one that it throws at is handed over again at the next start.
    using Store = std::function<void(const std::string& name, Engine::ByteView content)>;

    static constexpr std::string_view Directory = "Logs";
    static constexpr std::size_t MaxLogSize = 2 << 20;

    // Without a store, closed files stay where they are, packed, as ".bin".
    LoggingGateway(Engine::DataFolder& folder, const Engine::Phone& phone, SdkLoggingConfiguration configuration,
                   AppStateTracker& appState, UserInfoProvider& users, Store store = nullptr);
    ~LoggingGateway();

    // Opens the first file, which begins with who the app is, as every later one does.
    void Start(const AppInfo& app);

private:
    void Write(const LogEvent& event);
    void WriteToFile(const LogEvent& event);
    void OpenFile();
    void CloseFile();
    void HandOver(const std::string& name);
    void HandOverLeftFiles();
    void OnAppStateChanged(const AppStateChange& change);
    void OnUserInfoChanged(const DeviceHandle& handle, const UserInfo& user);

    Engine::DataFolder& folder;
    const Engine::Phone& phone;
    const SdkLoggingConfiguration configuration;
    const std::string sessionId = Engine::Guid::New().ToString();
    const Store store;
    AppInfo app;
    std::string userId;
    std::string fileName;  // without folder and extension; empty while none is open
    Engine::Instant openedAt{};
    std::size_t fileSize = 0;
    bool hasFailed = false;  // to write into the file
};

}  // namespace Molarix::Mobile::SDK::Core
