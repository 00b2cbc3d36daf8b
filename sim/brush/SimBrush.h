#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Loop.h"
#include "sim/brush/Battery.h"
#include "sim/brush/Bootloader.h"
#include "sim/brush/BrushModel.h"
#include "sim/brush/Clock.h"
#include "sim/brush/CommandChannel.h"
#include "sim/brush/DataMemory.h"
#include "sim/brush/Firmware.h"
#include "sim/brush/Hand.h"
#include "sim/brush/Motor.h"
#include "sim/brush/OfflineRecorder.h"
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

    // Of the third generation on: the words by which a brush restarts into its bootloader and
    // lets itself be updated. Without them it never does.
    std::optional<Byte> RebootCode = {};
    std::optional<Byte> ActivationCode = {};
    // Answers even before the phone hears that its request has arrived.
    bool AnswersAtOnce = false;
    // Its bootloader can't erase the old firmware without another restart.
    bool ErasesWhileStarting = false;
};

// A toothbrush, from the bristles to the radio.
class SimBrush final : public Peripheral {
public:
    explicit SimBrush(BrushOptions options);

    // The brush in somebody's hand.
    Sim::Hand& Hand() { return hand; }
    void PressButton() { SwitchMotor(!motor.IsRunning()); }
    void SelectMode(MotorMode mode);  // with a long press
    void PutOnCharger();
    void TakeFromCharger() { battery.SetCharging(false); }
    void WakeUp();  // if it was sent on a journey
    void Restart() { RestartInto(State::Running); }

    // What it consists of.
    const ModelFacts& Model() const { return model; }
    Sim::Battery& Battery() { return battery; }
    Sim::Clock& Clock() { return clock; }
    Sim::Settings& Settings() { return settings; }
    const Sim::Motor& Motor() const { return motor; }
    DataMemory& Memory() { return memory; }
    OfflineRecorder& Recorder() { return recorder; }
    FirmwareMemory& Firmware() { return firmware; }
    const Shown& GetShown() const { return commands.GetShown(); }
    const BrushOptions& Options() const { return options; }
    bool IsInBootloader() const { return state == State::Bootloader; }

    const std::string& GetSerialNumber() const { return options.SerialNumber; }
    const std::string& GetFirmwareVersion() const { return options.Firmware; }

    // What the app has asked of it that no brush does: "busy: 1031".
    const std::vector<std::string>& GetComplaints() const { return complaints; }

    // For its command channel and its bootloader.
    void Complain(std::string complaint) { complaints.push_back(std::move(complaint)); }
    void StartTravelling() { RestartInto(State::Travelling); }
    void StartBootloader() { RestartInto(State::Bootloader); }

    std::optional<Announcement> Announce() const override;
    std::vector<Characteristic> Describe() override;

private:
    enum class State { Running, Bootloader, Travelling, Starting };

    void OnConnected() override { recorder.Finish(); }
    void OnDisconnected() override;

    void Live();
    void RestartInto(State next);
    void SwitchMotor(bool on);
    void SendStatus(const Grip& grip);

    BrushOptions options;
    const ModelFacts& model;
    Sim::Hand hand;
    Sim::Settings settings{model};
    Sim::Battery battery{model, options.Charge};
    Sim::Motor motor{model, settings};
    Sensors sensors;
    Sim::Clock clock;
    DataMemory memory;
    OfflineRecorder recorder{settings, clock, memory};
    FirmwareMemory firmware{model};
    CommandChannel commands{*this};
    std::unique_ptr<Bootloader> bootloader = Bootloader::For(*this);

    State state = State::Running;
    MotorMode selected = MotorMode::None;  // with the button
    std::vector<std::string> complaints;
    Engine::Timer heartbeat;
    Engine::Timer restart;
};

}  // namespace Sim
