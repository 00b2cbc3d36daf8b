/*
 * Turns status packets into signals on the brush itself. The constructor hooks two handlers to
 * each brush that is registered. A status packet has to pass the checks in OnStatusUpdated; then
 * it may set off a light or vibration pattern and may change the sector lights. The lights last
 * sent are remembered in the brush's Peripherals and compared before sending, and the start of a
 * session empties that memory. The pause between patterns is kept per serial number in
 * blockedUntil.
 */
#include "sdk/control/OnlineNotificationsController.h"

#include "engine/core/Loop.h"
#include "sdk/core/logging/Logger.h"

namespace Molarix::Mobile::SDK {

using Core::BrushingDirection;
using Core::BrushingSpeed;
using Core::LogDebug;
using Core::MotorMode;

using namespace std::chrono_literals;

namespace {

constexpr Engine::Duration PauseBetweenNotifications = 2500ms;

// Of a motor that hums at its present power, and is felt to stop and start.
float GetVibrationPower(const Core::Motor& motor) {
    const float power = static_cast<float>(motor.GetTargetPowerLevel()) / 100;
    if (motor.GetMode() == MotorMode::Power) return power;
    // A level of 80 gives 0.84 here, where Power gives 0.8. Other modes get full power whatever
    // the level.
    if (motor.GetMode() == MotorMode::Sensitive) return power * 1.05f;
    return 1;
}

}  // namespace

OnlineNotificationsController::OnlineNotificationsController(DeviceController& devices) {
    devices.DeviceRegistered.Add(this, [this](Device& device) {
        device.StatusUpdated.Add(this, &OnlineNotificationsController::OnStatusUpdated);
        device.OnlineSessionStateChanged.Add(this, &OnlineNotificationsController::OnSessionStateChanged);
    });
}

// The brush may still show what was done in a session of yesterday.
void OnlineNotificationsController::OnSessionStateChanged(Device& device, const OnlineSessionStateChange& change) {
    // With nothing remembered, the comparison in UpdateSectorLeds fails, so the first packet of
    // the session sends the lights even if all are dark.
    if (change.PreviousState == SessionState::None) device.Peripherals.Leds.reset();
}

void OnlineNotificationsController::OnStatusUpdated(Device& device, const Core::DeviceStatus& status) {
    const OnlineSession* session = device.OnlineSessions.GetLastOnlineSession();
    // The null check has to stand before GetState. While the session is paused or the motor is
    // off, the sector lights stay as they were.
    if (device.GetConnectionState() != Core::ConnectionState::Ready || !device.GetDeviceInfo().IsElectric() ||
        status.MotorState != Core::MotorState::Running || session == nullptr ||
        session->GetState() != SessionState::InProgress) {
        return;
    }
    const bool isPressedTooHard =
        status.BrushingPressure == Core::BrushingPressure::High && !device.Peripherals.Pressure.IsMuted();
    const bool isTooFast =
        status.BrushingSpeed == BrushingSpeed::Fast || status.BrushingSpeed == BrushingSpeed::VeryFast;
    if (isPressedTooHard || isTooFast) ActivateOnlineNotification(device);

    const Core::DeviceConfiguration* configuration = device.GetConfiguration();
    if (configuration != nullptr && Has(configuration->DeviceFeatures, Core::DeviceFeatures::SectorLeds)) {
        UpdateSectorLeds(device, *session);
    }
}

void OnlineNotificationsController::ActivateOnlineNotification(Device& device) {
    const Core::DeviceInfo& info = device.GetDeviceInfo();
    const Engine::SteadyTime now = Engine::Loop::Current().Now();
    // A new serial number gets a default time here, which does not hold its first pattern back.
    Engine::SteadyTime& blocked = blockedUntil[info.SerialNumber];
    if (now < blocked) return;
    blocked = now + PauseBetweenNotifications;

    LogDebug("Activating online notification.", {{"Status", device.GetStatus()}});
    if (info.IsAdults()) {
        const float green = info.DeviceGeneration < Core::DeviceGeneration::Gen3 ? 0.1f : 0.7f;
        device.Com.SetLedsPattern(2300, 1, 1, {.R = 1, .G = green}, {});
    } else {
        device.Com.SetVibrationPattern(200, 2, 0.5f, GetVibrationPower(device.Peripherals.Motor), 0.05f);
    }
}

// A sector lights up shortly before it has had a quarter of the time.
void OnlineNotificationsController::UpdateSectorLeds(Device& device, const OnlineSession& session) {
    // In whole numbers: 120 s gives 30 - 2 = 28 s, 90 s gives 22 - 2 = 20 s. Below 12 s the
    // threshold is 0 or less, so all four light up at the first packet.
    const auto threshold = static_cast<float>(session.TargetDuration / 4 - 2);
    const auto isDone = [&](BrushingDirection direction) {
        return session.Stats.Direction.GetTime(direction) >= threshold;
    };
    const Core::Leds leds{.SectorTop = isDone(BrushingDirection::Up),
                          .SectorBottom = isDone(BrushingDirection::Down),
                          .SectorLeft = isDone(BrushingDirection::Left),
                          .SectorRight = isDone(BrushingDirection::Right)};
    if (device.Peripherals.Leds == leds) return;
    device.Peripherals.Leds = leds;
    const auto duty = [](bool isLit) -> Engine::Byte { return isLit ? 255 : 0; };
    // The call takes left, bottom, top, right, which is another order than that of the struct
    // above.
    device.Com.SetSectorLedsIntensity(duty(leds.SectorLeft), duty(leds.SectorBottom), duty(leds.SectorTop),
                                      duty(leds.SectorRight));
}

}  // namespace Molarix::Mobile::SDK
