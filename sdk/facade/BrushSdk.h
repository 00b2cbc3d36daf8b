#pragma once

#include <memory>
#include <string>

#include "engine/core/Task.h"
#include "sdk/backend/BackendController.h"
#include "sdk/control/BluetoothController.h"
#include "sdk/control/DeviceCalibrationController.h"
#include "sdk/control/FirmwareController.h"
#include "sdk/control/SessionController.h"
#include "sdk/core/host/AppStateController.h"
#include "sdk/core/host/LoggingGateway.h"
#include "sdk/core/host/SdkConfiguration.h"
#include "sdk/facade/Platform.h"

namespace Molarix::Mobile::SDK {

// The SDK, put together: whatever exists once for all brushes.
//
// Each part gets those above it. The order also decides who hears first of what happens: of the
// app's life the brushes, then the log, then the backend.
class BrushSdk {
public:
    BrushSdk(const Platform& platform, const Core::SdkConfiguration& configuration,
             const Core::SdkFeatureFlags& features);

    const Core::SdkConfiguration Configuration;
    const Core::SdkFeatureFlags Features;

    Core::AppStateController AppState;
    Core::UserInfoProvider Users;
    Core::DeviceConfigurationProvider DeviceConfigurations;
    const ConnectionConfiguration Connection;
    BleGateway Gateway;
    BluetoothController Bluetooth;
    DeviceController Devices;
    Core::LoggingGateway Logging;
    Repositories Stores;
    Core::ScreenTimeout ScreenTimeout;
    SessionController Sessions;
    FirmwareController FirmwareUpdates;
    BackendGateway Backend;
    const std::unique_ptr<Persistence::SessionFiles> SessionFiles;
    BackendController BackendSync;
    DeviceCalibrationController Calibration;

    void SetAppInfo(const Core::AppInfo& app);

    // Of a user who leaves for good: the sessions and logs that have not been sent yet never will be.
    void DeleteRecordsOf(const std::string& userId);

private:
    Engine::TaskScope tasks;
};

// As it stands in the app's resource "version".
std::string GetSdkVersion(const Engine::Resources& resources);

}  // namespace Molarix::Mobile::SDK
