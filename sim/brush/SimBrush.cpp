/*
 * Runs a brush from a heartbeat that goes on in every state. Each beat passes its time to the hand
 * and obeys the hand's motor switch; while the brush runs, the sensors then feel the grip, and the
 * result goes out as a status packet when connected or to the recorder when not. Restarts take two
 * steps on one timer, and the state they end in decides what is announced and offered.
 */
#include "sim/brush/SimBrush.h"

#include <cmath>

#include "engine/core/Version.h"
#include "sim/brush/Uuids.h"

namespace Sim {

namespace {

constexpr std::string_view ProductName = "Molarix";
// Makes twenty samples a second.
constexpr Duration BetweenSamples = 50ms;
constexpr Duration LastWords = 100ms;  // what it still says before a restart
constexpr Duration StartTime = 500ms;

BrushOptions Complete(BrushOptions options) {
    const ModelFacts& model = ModelFacts::Of(options.Model);
    if (options.ModelNumber.empty()) options.ModelNumber = model.ModelNumber;
    if (options.Firmware.empty()) options.Firmware = model.Firmware;
    if (options.Bootloader.empty()) options.Bootloader = model.Bootloader;
    if (options.SerialNumber.empty()) {
        options.SerialNumber = "MX" + options.Address;  // as real ones begin
        std::erase(options.SerialNumber, ':');
    }
    return options;
}

// The makers' company id, then whatever they have to say.
Bytes MakersData(std::string_view text) {
    Bytes data = {0x54, 0x02};
    data.insert(data.end(), text.begin(), text.end());
    return data;
}

}  // namespace

// The base is initialised before the members, so address and signal strength are read before the
// options are moved from. The members then follow the order of the class: options first, the model
// looked up from them, and after that the parts that take either.
SimBrush::SimBrush(BrushOptions given)
    : Peripheral(given.Address, given.Rssi),
      options(Complete(std::move(given))),
      model(ModelFacts::Of(options.Model)),
      sensors(model, options.Accelerometer, Engine::Loop::Current().GetRandom()()) {
    static constexpr int LargestMtus[] = {23, 150, 247, 247};
    // Generation counts from 1 and must not exceed 4: the second generation has index 1 and so
    // 150.
    LargestMtu = LargestMtus[model.Generation - 1];
    Live();
}

std::optional<Peripheral::Announcement> SimBrush::Announce() const {
    const bool isAwake = state == State::Running || state == State::Bootloader;
    if (IsConnected() || !isAwake) return std::nullopt;
    return Announcement{std::string(ProductName), MakersData(state == State::Bootloader ? model.BootMarker : "app")};
}

std::vector<Characteristic> SimBrush::Describe() {
    const auto text = [](const std::string& words) {
        // Holds a reference, so that a read gives what the options say at that moment, even after
        // a restart has changed the firmware text. The string must therefore be a member and no
        // temporary.
        return [&words] { return std::optional(Engine::Copy(Engine::ToBytes(words))); };
    };
    std::vector<Characteristic> offered = {
        {.Service = Uuid::InformationService, .Uuid = Uuid::ModelNumber, .Read = text(options.ModelNumber)},
        {.Service = Uuid::InformationService, .Uuid = Uuid::SerialNumber, .Read = text(options.SerialNumber)},
        {.Service = Uuid::InformationService, .Uuid = Uuid::FirmwareRevision, .Read = text(options.Firmware)},
        {.Service = Uuid::InformationService, .Uuid = Uuid::SoftwareRevision, .Read = text(options.Bootloader)},
    };
    const bool isEarly = model.IsEarly();
    const auto offer = [&offered](const std::string& service, const std::string& uuid, Channel& channel) {
        const auto write = [&channel](ByteView request) { return channel.Receive(request); };
        offered.push_back({.Service = service, .Uuid = uuid, .Write = write, .Notifies = true});
    };
    if (state == State::Running) {
        offered.push_back({.Service = Uuid::StatusService, .Uuid = Uuid::Status, .Notifies = true});
        if (model.UnderstandsCommands()) {
            offer(isEarly ? Uuid::EarlyCommandService : Uuid::CommandService,
                  isEarly ? Uuid::EarlyCommand : Uuid::Command, commands);
        }
        // Early models keep the bootloader service to themselves while they run; later ones offer
        // it beside the commands.
        if (isEarly) return offered;
    }
    offer(Uuid::BootloaderService, isEarly ? Uuid::EarlyBootloader : Uuid::Bootloader, *bootloader);
    return offered;
}

void SimBrush::OnDisconnected() {
    commands.Reset();
    bootloader->Reset();
}

// For the first 100 ms the brush goes on as before, so that it can still answer; then it falls
// silent for 500 ms. It is back 600 ms after the call, without the settings that were not saved.
void SimBrush::RestartInto(State next) {
    restart.Start(LastWords, [this, next] {
        // Comes before hanging up, so that the brush does not announce itself once the connection
        // is gone.
        state = State::Starting;
        HangUp();
        SwitchMotor(false);
        recorder.Restart();
        clock.Restart();
        settings.Restore();
        selected = MotorMode::None;
        restart.Start(StartTime, [this, next] {
            // A firmware that can't start leads into the bootloader even when a plain restart was
            // asked for.
            state = next == State::Running && !firmware.CanStart() ? State::Bootloader : next;
            const std::optional<Engine::Version> version = firmware.GetVersion();
            if (state == State::Running && version) options.Firmware = version->ToString();
        });
    });
}

// The mode is kept twice, because SendStatus names it only while both agree: once the app sets
// another mode, the packets say None. It isn't saved, so a restart undoes it.
void SimBrush::SelectMode(MotorMode mode) {
    selected = mode;
    settings.Set(Setting::MotorMode, static_cast<int>(mode));
}

void SimBrush::PutOnCharger() {
    SwitchMotor(false);
    battery.SetCharging(true);
    if (state == State::Travelling) Restart();
}

// A moment on the charger is enough, since the restart it sets off runs on after the brush is
// taken away again. In any state but travelling no restart follows.
void SimBrush::WakeUp() {
    if (IsConnected() || Announce()) return;
    PutOnCharger();
    TakeFromCharger();
}

// On the charger or with an empty battery a wish to start becomes a switching off. The load is
// taken from the motor and not from the wish, so a refused start doesn't count as one.
void SimBrush::SwitchMotor(bool on) {
    motor.Switch(on && !battery.IsCharging() && battery.GetCharge() > 0);
    battery.SetLoaded(motor.IsRunning());
}

void SimBrush::Live() {
    // Comes first, so that the return below doesn't end the heartbeat.
    heartbeat.Start(BetweenSamples, [this] { Live(); });
    const Grip grip = hand.Pass(BetweenSamples);
    if (grip.Motor) SwitchMotor(*grip.Motor);
    if (state != State::Running) return;
    sensors.Feel(grip, motor.GetShake());
    if (IsConnected()) {
        SendStatus(grip);
    } else {
        recorder.Watch(grip, sensors.GetDynamics(), BetweenSamples);
    }
}

void SimBrush::SendStatus(const Grip& grip) {
    // The first firmware of this model says everything twice and has the voltage elsewhere.
    const std::optional<Engine::Version> version = Engine::Version::Parse(options.Firmware);
    const bool isOldEgret = model.Model == Model::Egret && version && *version <= Engine::Version(1, 1);

    const float newtons = grip.Direction != Direction::None ? grip.Stroke.Newtons : 0;
    const float current = motor.GetCurrent(newtons, battery.GetVoltage());
    // A current of 200 lowers the voltage that is told by 15.
    const float sag = model.IsAdults() ? 0 : current * 0.075f;
    constexpr int ChargerChip = 10;

    // Has to be at least 20 bytes long, as byte 19 is written below. Bytes 8 and 18 are shared
    // with the sensors and so only get bits added.
    Bytes packet = sensors.Packet();
    packet[isOldEgret ? 7 : 6] = static_cast<Byte>(std::lround(battery.GetVoltage() - sag));
    packet[8] |= static_cast<Byte>(battery.GetStatus() | (motor.IsRunning() ? 1 << 4 : 0));
    packet[9] = static_cast<Byte>(std::lround(current));
    packet[10] = static_cast<Byte>(motor.IsRunning() ? motor.GetPower() : 0);
    packet[18] |= ChargerChip;
    const bool isSelected = static_cast<int>(selected) == settings.Get(Setting::MotorMode);
    packet[19] = static_cast<Byte>(isSelected ? selected : MotorMode::None);
    if (isOldEgret) Notify(Uuid::Status, packet);
    // Only the last call may move the packet, as the one before still needs it whole.
    Notify(Uuid::Status, std::move(packet));
}

}  // namespace Sim
