#pragma once

#include <optional>
#include <string>

#include "engine/core/Loop.h"
#include "sim/brush/Battery.h"
#include "sim/brush/BrushModel.h"
#include "sim/brush/Hand.h"
#include "sim/brush/Motor.h"
#include "sim/brush/Peripheral.h"
#include "sim/brush/Sensors.h"
#include "sim/brush/Settings.h"

namespace Sim {

// What is left empty is as the model has it. Texts go out byte for byte, whatever they hold.
struct BrushOptions {
    Sim::Model Model = Model::Kestrel;
    std::string SerialNumber = {};
    std::string ModelNumber = {};
    std::string Firmware = {};
    std::string Bootloader = {};

    std::string Address = {};
    int Rssi = -60;
    float Charge = 0.9f;
    Sim::Accelerometer Accelerometer = Accelerometer::LIS2DH12;
};

// A toothbrush, from the bristles to the radio.
class SimBrush final : public Peripheral {
public:
    explicit SimBrush(BrushOptions options);

    // The brush in somebody's hand.
    Sim::Hand& Hand() { return hand; }
    void PressButton() { SwitchMotor(!motor.IsRunning()); }
    void SelectMode(MotorMode mode);  // with a long press, where the model can
    void PutOnCharger();
    void TakeFromCharger() { battery.SetCharging(false); }

    Sim::Battery& Battery() { return battery; }
    Sim::Settings& Settings() { return settings; }
    const Sim::Motor& Motor() const { return motor; }
    const ModelFacts& Model() const { return model; }

    const std::string& GetSerialNumber() const { return options.SerialNumber; }
    const std::string& GetFirmware() const { return options.Firmware; }

    std::optional<Announcement> Announce() const override;
    std::vector<Characteristic> Describe() override;

private:
    void Live();
    void SwitchMotor(bool on);
    void SendStatus(const Grip& grip);

    BrushOptions options;
    const ModelFacts& model;
    Sim::Hand hand;
    Sim::Settings settings{model};
    Sim::Battery battery{model, options.Charge};
    Sim::Motor motor{model, settings};
    Sensors sensors;
    MotorMode selected = MotorMode::None;  // with the button, until the app sets another
    Engine::Timer heartbeat;
};

}  // namespace Sim
