#pragma once

#include "engine/core/Ref.h"
#include "sdk/brush/DeviceController.h"
#include "sdk/persistence/Repositories.h"

namespace Molarix::Mobile::SDK {

// Gives the sensors of a brush their calibrations, each time it becomes Ready.
//
// They come from the brush itself or from the stores, where the backend puts newer ones. A brush
// that is seen for the first time gets its records here: the backend is asked about those that
// exist.
class DeviceCalibrationController final : public Engine::Tracked {
public:
    DeviceCalibrationController(DeviceController& devices, const Repositories& stores,
                                const Core::UserInfoProvider& users, const Core::SdkFeatureFlags& features);

private:
    void OnConnectionStateChanged(Device& device, Core::ConnectionState state);

    void UpdatePressure(Device& device);
    void UpdateRegion(Device& device);
    void UpdateMagnetometer(Device& device);
    void UpdateAccelerometer(Device& device);

    // The record of the brush's user for this brush; a new one begins with these data.
    template <typename Record, typename Data>
    Record FindOrAdd(IRepository<Record>& store, const Device& device, Data initialData) const;
    const Core::UserInfo& GetUser(const Device& device) const;

    const Repositories& stores;
    const Core::UserInfoProvider& users;
    const Core::SdkFeatureFlags& features;
};

}  // namespace Molarix::Mobile::SDK
