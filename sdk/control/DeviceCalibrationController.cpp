/*
 * Decides which calibration the sensors of a brush work with whenever it becomes Ready. Every
 * registered device gets a subscription, and its Ready state runs one update per sensor: pressure
 * first, then the three of region detection if that feature is on and the brush has a
 * magnetometer. Pressure weighs the brush's own data against the stored record by version. The
 * other three take the record that FindOrAdd finds or makes for the brush and its user, whatever
 * its version.
 */
#include "sdk/control/DeviceCalibrationController.h"

#include <fmt/format.h>

#include <chrono>
#include <optional>
#include <string>
#include <utility>

#include "engine/core/Loop.h"
#include "sdk/core/logging/Logger.h"

namespace Molarix::Mobile::SDK {

using Core::DeviceConfiguration;
using Core::DeviceFeatures;
using Core::LogDebug;

namespace {

// What is calibrated on the phone has its second as the version.
std::string VersionOfNow() {
    // Seconds since 1970 as eight hex digits, so that a later calibration has the greater version:
    // 1,800,000,000 becomes 6b49d200.
    const auto now = std::chrono::floor<std::chrono::seconds>(Engine::Loop::Current().UtcNow());
    return fmt::format("{:08x}", now.time_since_epoch().count());
}

}  // namespace

DeviceCalibrationController::DeviceCalibrationController(DeviceController& devices, const Repositories& stores,
                                                         const Core::UserInfoProvider& users,
                                                         const Core::SdkFeatureFlags& features)
    : stores(stores), users(users), features(features) {
    devices.DeviceRegistered.Add(this, [this](Device& device) {
        LogDebug("New device registered.");
        device.ConnectionStateChanged.Add(this, &DeviceCalibrationController::OnConnectionStateChanged);
    });
}

void DeviceCalibrationController::OnConnectionStateChanged(Device& device, Core::ConnectionState state) {
    LogDebug("Connection state changed from device calibration controller.");
    const DeviceConfiguration* configuration = device.GetConfiguration();
    // UpdatePressure reads the configuration again without a check and relies on this one.
    if (state != Core::ConnectionState::Ready || configuration == nullptr) return;

    // A store that fails leaves the other sensors their calibrations.
    const auto update = [&](void (DeviceCalibrationController::*sensor)(Device&)) {
        try {
            (this->*sensor)(device);
        } catch (const std::exception&) {
            Core::LogCaught(Core::LogLevel::Error, "Calibration data not available.");
        }
    };
    if (!Has(configuration->DeviceType, Core::DeviceType::Manual)) {
        update(&DeviceCalibrationController::UpdatePressure);
    }
    if (!features.RegionDetection || !Has(configuration->DeviceFeatures, DeviceFeatures::Magnetometer)) return;
    update(&DeviceCalibrationController::UpdateRegion);
    update(&DeviceCalibrationController::UpdateMagnetometer);
    update(&DeviceCalibrationController::UpdateAccelerometer);
}

void DeviceCalibrationController::UpdatePressure(Device& device) {
    const Core::DeviceInfo& info = device.GetDeviceInfo();
    Core::Pressure& pressure = device.Peripherals.Pressure;
    // Only the second generation knows its own calibration.
    if (info.DeviceGeneration != Core::DeviceGeneration::Gen2) {
        // Done at each Ready, so that the comparison below starts from the brush's own state and
        // not from what an earlier connection took from the store.
        pressure.SetCalibrationData({Engine::Bytes(4), false, Core::NoCalibrationVersion});
    } else if (const auto& calibration = device.Com.GetMemory().PressureCalibrationData) {
        LogDebug("Setting pressure calibration data.", {{"DeviceHandle", device.Handle}});
        pressure.SetCalibrationData(*calibration);
    }
    // A Gen2 brush whose memory holds no pressure calibration may leave the sensor without one;
    // the default data then take part in the comparison.
    const Core::PressureCalibrationData current =
        pressure.GetCalibrationData().value_or(Core::PressureCalibrationData());

    const auto stored = stores.PressureCalibration->GetById(info.SerialNumber);
    // The first record is made of what the sensor already uses, so nothing has to be set
    // afterwards.
    if (!stored) {
        Core::OnlinePressureCalibrationData added;
        added.UserInfo = GetUser(device);
        added.DeviceInfo = info;
        added.CalibrationData = current;
        added.Coefficients = pressure.GetCoefficients();
        return stores.PressureCalibration->Add(added);
    }
    const std::uint32_t currentVersion = Core::GetVersionUInt(current.Version);
    const std::uint32_t latestVersion = Core::GetVersionUInt(stored->Version());
    // An equal version changes nothing, so a record made from the brush's own data isn't applied
    // to it again. A stored 00000001 beats a current 0, provided that IsUsable agrees for this
    // kind of brush.
    if (latestVersion <= currentVersion || !stored->IsUsable(device.GetConfiguration()->IsAdults())) return;
    LogDebug("Using online calibration data.", {{"currentVersion", currentVersion}, {"latestVersion", latestVersion}});
    pressure.SetCalibrationData(stored->CalibrationData);
    pressure.SetCoefficients(stored->Coefficients);
    // The sensor is started anew once both the calibration and the coefficients are in place, so
    // that it doesn't start with one new and one old.
    pressure.Disable();
    pressure.Enable();
}

void DeviceCalibrationController::UpdateRegion(Device& device) {
    // For a brush without a record this stores an empty one, which then fails the check for a
    // valid flag and a version other than 0.
    const auto record = FindOrAdd(*stores.RegionCalibration, device, Core::RegionCalibrationData());
    const Core::RegionCalibrationData& data = record.CalibrationData;
    const bool isUsable = data.IsValid && Core::GetVersionUInt(data.Version) != 0;
    LogDebug(isUsable ? "Using online calibration data."
                      : "Online calibration data not available, falling back to accelerometer only region predictor.",
             {{"SerialNumber", record.Id()}, {"Version", data.Version}, {"IsValid", data.IsValid}});
    // The view points into the local record and ends with this method. An empty view also takes
    // away a model that was set before.
    device.Peripherals.SetRegionModel(isUsable ? Engine::ByteView(data.OnnxModel) : Engine::ByteView());
}

void DeviceCalibrationController::UpdateMagnetometer(Device& device) {
    const auto record =
        FindOrAdd(*stores.MagnetometerCalibration, device, Core::MagnetometerCalibrationData(VersionOfNow()));
    device.Peripherals.Magnetometer.SetCalibrationData(record.CalibrationData);
    // Here the data also go out through Com, which UpdateAccelerometer does without.
    device.Com.SendMagnetometerCalibration(record.CalibrationData);
}

void DeviceCalibrationController::UpdateAccelerometer(Device& device) {
    const auto record =
        FindOrAdd(*stores.AccelerometerCalibration, device, Core::AccelerometerCalibrationData(VersionOfNow()));
    device.Peripherals.Accelerometer.SetCalibrationData(record.CalibrationData);
}

// Looks a record up by serial number alone, so a store has one place per brush, whoever uses it.
// If the record found belongs to another user, a new one with the initial data takes that place,
// and the first user begins anew as well when the brush comes back to them.
template <typename Record, typename Data>
Record DeviceCalibrationController::FindOrAdd(IRepository<Record>& store, const Device& device,
                                              Data initialData) const {
    const Core::UserInfo& user = GetUser(device);
    const std::string& serialNumber = device.GetDeviceInfo().SerialNumber;
    LogDebug("Getting calibration data.", {{"userId", user.UserId}, {"serialNumber", serialNumber}});
    std::optional<Record> stored = store.GetById(serialNumber);
    if (stored && stored->UserInfo.UserId == user.UserId) return *std::move(stored);

    Record added(serialNumber);
    added.UserInfo = user;
    added.CalibrationData = std::move(initialData);
    store.Update(added);  // in place of another user's
    return added;
}

// A brush without a user of its own counts as that of the provider's general user.
const Core::UserInfo& DeviceCalibrationController::GetUser(const Device& device) const {
    const Core::UserInfo* user = users.GetUserInfo(device.Handle);
    return user != nullptr ? *user : users.GetUserInfo();
}

}  // namespace Molarix::Mobile::SDK
