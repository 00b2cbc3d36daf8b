#pragma once

#include <memory>
#include <optional>
#include <string>

#include "engine/core/Bytes.h"
#include "sdk/core/device/DeviceConfiguration.h"
#include "sdk/core/host/AppInfo.h"
#include "sdk/core/host/SdkFeatureFlags.h"
#include "sdk/core/sensors/Peripherals.h"
#include "sdk/session/BrushingSession.h"

namespace com::molarix::mobile::sdk {
class BrushData;
class SensorsDataInfo;
}  // namespace com::molarix::mobile::sdk

namespace Molarix::Mobile::SDK {

// Builds the message in which one session is stored and uploaded.
//
// It begins with Start; until then it takes nothing. While a session runs live it gains a
// sample with every status packet. At the end come the app, the user, the brush and the
// session with its statistics; each can be set again, and the last one counts.
class BrushDataCollector {
public:
    explicit BrushDataCollector(const Core::SdkFeatureFlags& features);
    ~BrushDataCollector();

    // The model decides which sensors are described at the start.
    void Initialise(const Core::DeviceConfiguration* deviceConfiguration) { configuration = deviceConfiguration; }

    void Start();
    void AddDataPoint(const Core::Peripherals& peripherals);
    // What the game asks for; written into the samples that follow.
    void SetExpectedDirection(Core::BrushingDirection direction) { expectedDirection = direction; }
    void SetExpectedRegion(Core::BrushingRegion region) { expectedRegion = region; }

    void SetAppInfo(const Core::AppInfo& info);
    void SetUserInfo(const Core::UserInfo& info);
    void SetDeviceInfo(const Core::DeviceInfo& info);
    void SetSessionInfo(const BrushingSession& session,
                        const std::optional<Core::PressureCalibrationData>& calibrationData);

    // Ends the samples. A session that the brush recorded by itself keeps neither game nor profile.
    void Finish();
    // Ends them for a session that will not be stored.
    void Abort();

    Engine::Bytes GetBrushDataBytes() const;

private:
    void DescribeSensors(com::molarix::mobile::sdk::SensorsDataInfo& info) const;
    bool HasMagnetometer() const;

    const Core::SdkFeatureFlags& features;
    const Core::DeviceConfiguration* configuration = nullptr;
    std::unique_ptr<com::molarix::mobile::sdk::BrushData> data;
    bool isCollecting = false;
    Core::BrushingDirection expectedDirection = Core::BrushingDirection::None;
    Core::BrushingRegion expectedRegion = Core::BrushingRegion::None;
};

// Whose brushing the bytes of a finished message tell of; empty when they can't be read.
std::string ReadUserId(Engine::ByteView brushData);

}  // namespace Molarix::Mobile::SDK
