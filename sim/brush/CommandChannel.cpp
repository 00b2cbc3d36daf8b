#include "sim/brush/CommandChannel.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/core/Encoding.h"
#include "sim/brush/SimBrush.h"
#include "sim/brush/Uuids.h"

namespace Sim {

using Engine::ByteReader;
using Engine::ByteWriter;

namespace {

constexpr Duration ThinkingTime = 8ms;
constexpr int PieceSize = 16;
constexpr std::size_t CalibrationSize = 28;

bool Any(const ModelFacts&) {
    return true;
}
bool IsEarly(const ModelFacts& model) {
    return model.Generation <= 2;
}
bool IsLate(const ModelFacts& model) {
    return model.Generation >= 3;
}
bool HasMotor(const ModelFacts& model) {
    return model.IsElectric;
}
bool HasLight(const ModelFacts& model) {
    return model.HasLight;
}
bool HasSectorLights(const ModelFacts& model) {
    return model.HasSectorLights;
}

// Of requests that have the right length: there is always another byte.
template <std::integral T = Byte>
T Next(ByteReader& request) {
    return request.Little<T>().value();
}

}  // namespace

struct CommandChannel::Command {
    Byte Opcode;
    std::size_t Length;
    bool (*IsKnownTo)(const ModelFacts&);
    void (CommandChannel::*Execute)(ByteReader& request);
};

const CommandChannel::Command CommandChannel::Commands[] = {
    {0x00, 20, IsEarly, &CommandChannel::StartBootloader},
    {0x10, 2, Any, &CommandChannel::ReadSetting},
    {0x11, 6, Any, &CommandChannel::WriteSetting},
    {0x12, 1, Any, &CommandChannel::SaveSettings},
    {0x15, 1, HasMotor, &CommandChannel::TellCalibration},
    {0x16, 3 + CalibrationSize, IsLate, &CommandChannel::TakeCalibration},
    {0x17, 2, IsLate, &CommandChannel::TellCalibrationVersion},
    {0x1a, 5, Any, &CommandChannel::SetTime},
    {0x1b, 1, Any, &CommandChannel::TellTime},
    {0x20, 2, Any, &CommandChannel::SetOfflineMode},
    {0x21, 1, Any, &CommandChannel::TellOfflineMode},
    {0x30, 1, Any, &CommandChannel::SaveRecords},
    {0x31, 2, Any, &CommandChannel::TellMemoryStatus},
    {0x32, 5, Any, &CommandChannel::SendMemory},
    {0x34, 1, Any, &CommandChannel::TellBootCount},
    {0x35, 1, Any, &CommandChannel::ClearMemory},
    {0x40, 12, HasLight, &CommandChannel::Light},
    {0x41, 9, HasMotor, &CommandChannel::Vibrate},
    {0x42, 5, HasSectorLights, &CommandChannel::LightSectors},
    {0xa0, 7, Any, &CommandChannel::ChangeInterval},
    {0xaa, 1, Any, &CommandChannel::StartTravelling},
};

bool CommandChannel::Receive(ByteView request) {
    current = request;
    if (request.empty()) return false;
    const auto command = std::ranges::find(Commands, request[0], &Command::Opcode);
    if (command == std::end(Commands) || !command->IsKnownTo(brush.Model())) {
        Refuse("unknown");
    } else if (request.size() != command->Length) {
        Refuse("wrong length");
        return false;
    } else if (Engine::Loop::Current().Now() < busyUntil) {
        Refuse("busy");
    } else {
        ByteReader reader(request.subspan(1));
        (this->*command->Execute)(reader);
    }
    return true;
}

void CommandChannel::Stop() {
    answers.Clear();
    sending.Stop();
}

void CommandChannel::Answer(ByteWriter& answer) {
    answers.Add(ThinkingTime, [this, bytes = answer.Take()] { brush.Say(bytes); });
}

void CommandChannel::Refuse(std::string_view why) {
    brush.Complain(fmt::format("{}: {}", why, Engine::ToHex(current)));
}

// The later generations are deaf while they write into their flash.
void CommandChannel::WorkFor(Duration time) {
    busyUntil = Engine::Loop::Current().Now() + time;
}

void CommandChannel::ReadSetting(ByteReader& request) {
    const Byte number = Next(request);
    const std::optional<std::int32_t> value = brush.Settings().Read(number);
    if (!value) return Refuse("no such setting");
    Answer(ByteWriter().Little(current[0]).Little(number).Little(*value));
}

void CommandChannel::WriteSetting(ByteReader& request) {
    const Byte number = Next(request);
    if (!brush.Settings().Write(number, Next<std::int32_t>(request))) Refuse("no such setting");
}

void CommandChannel::SaveSettings(ByteReader&) {
    brush.Settings().Save();
    if (IsLate(brush.Model())) WorkFor(150ms);
}

void CommandChannel::TellCalibration(ByteReader&) {
    Answer(ByteWriter().Little(current[0]).Append(brush.Motor().GetCalibration()));
}

void CommandChannel::TakeCalibration(ByteReader& request) {
    enum { OfAccelerometer = 2, OfMagnetometer = 3 };
    const Byte kind = Next(request);
    const Byte part = Next(request);
    const bool isTaken =
        part == 0 && (kind == OfAccelerometer || (kind == OfMagnetometer && brush.Model().HasMagnetometer));
    if (isTaken) calibrations[kind] = Engine::Copy(*request.Take(CalibrationSize));
    Answer(ByteWriter().Little(current[0]).Little(static_cast<Byte>(isTaken)));
}

void CommandChannel::TellCalibrationVersion(ByteReader& request) {
    const auto found = calibrations.find(Next(request));
    // A calibration begins with its version.
    const Bytes version =
        found != calibrations.end() ? Bytes(found->second.begin(), found->second.begin() + 4) : Bytes(4);
    Answer(ByteWriter().Little(current[0]).Append(version));
}

void CommandChannel::SetTime(ByteReader& request) {
    brush.Clock().Set(Next<std::uint32_t>(request));
}

void CommandChannel::TellTime(ByteReader&) {
    const Clock& clock = brush.Clock();
    Answer(ByteWriter().Little(current[0]).Little(clock.Now()).Little(static_cast<Byte>(clock.IsSet())));
}

void CommandChannel::SetOfflineMode(ByteReader& request) {
    const Byte mode = Next(request);
    if (!OfflineRecorder::KnowsMode(mode)) return Refuse("no such mode");
    brush.Settings().Set(Setting::OfflineMode, mode);
}

void CommandChannel::TellOfflineMode(ByteReader&) {
    Answer(ByteWriter().Little(current[0]).Little(static_cast<Byte>(brush.Settings().Get(Setting::OfflineMode))));
}

void CommandChannel::SaveRecords(ByteReader&) {
    brush.Recorder().Save();
    if (IsLate(brush.Model())) WorkFor(150ms);
}

void CommandChannel::TellMemoryStatus(ByteReader&) {
    const DataMemory& memory = brush.Memory();
    Answer(ByteWriter()
               .Little(current[0])
               .Little(Byte(0))
               .Little(static_cast<std::uint16_t>(memory.GetBytesWritten()))
               .Little(static_cast<Byte>(memory.HasWrapped()))
               .Little(static_cast<Byte>(brush.Recorder().GetBytesWaiting())));
}

void CommandChannel::SendMemory(ByteReader& request) {
    const int length = Next<std::uint16_t>(request);
    const int start = Next<std::uint16_t>(request);
    if (start + length > DataMemory::Size) return Refuse("outside of the memory");
    nextByte = start;
    endOfBytes = start + length;
    sending.Start(ThinkingTime, [this] { SendNextPiece(); });
}

// Several pieces go out at every meeting on the air. All are as long as the longest.
void CommandChannel::SendNextPiece() {
    constexpr Byte MemoryPiece = 0x32;
    if (nextByte >= endOfBytes) return;
    const int length = std::min(PieceSize, endOfBytes - nextByte);
    Bytes piece = ByteWriter()
                      .Little(MemoryPiece)
                      .Little(static_cast<Byte>(length))
                      .Little(static_cast<std::uint16_t>(nextByte))
                      .Append(ByteView(brush.Memory().GetContent()).subspan(nextByte, length))
                      .Take();
    piece.resize(4 + PieceSize);
    brush.Say(std::move(piece));
    nextByte += length;
    sending.Start(brush.GetInterval() / 4, [this] { SendNextPiece(); });
}

void CommandChannel::TellBootCount(ByteReader&) {
    Answer(ByteWriter().Little(current[0]).Little(brush.Recorder().GetBootCount()).Append(Bytes(3)));
}

void CommandChannel::ClearMemory(ByteReader&) {
    brush.Recorder().Clear();
    WorkFor(800ms);
}

void CommandChannel::Light(ByteReader& request) {
    Shown::Light light{};
    light.PeriodMs = Next<std::uint16_t>(request);
    light.Count = Next<std::uint16_t>(request);
    light.DutyPercent = Next(request);
    light.On = Engine::Copy(*request.Take(3));
    light.Off = Engine::Copy(*request.Take(3));
    shown.Lights.push_back(std::move(light));
}

void CommandChannel::Vibrate(ByteReader& request) {
    Shown::Vibration vibration{};
    vibration.PeriodMs = Next<std::uint16_t>(request);
    vibration.Count = Next<std::uint16_t>(request);
    vibration.DutyPercent = Next(request);
    vibration.PowerOn = Next(request);
    vibration.PowerOff = Next(request);
    shown.Vibrations.push_back(vibration);
}

void CommandChannel::LightSectors(ByteReader& request) {
    shown.SectorLights = Engine::Copy(*request.Take(4));
}

void CommandChannel::ChangeInterval(ByteReader& request) {
    const int shortest = Next<std::uint16_t>(request);
    const int longest = Next<std::uint16_t>(request);
    const int timeout = Next<std::uint16_t>(request);
    if (!brush.ChangeInterval(shortest, longest, timeout)) Refuse("impossible interval");
}

void CommandChannel::StartTravelling(ByteReader&) {
    brush.StartTravelling();
}

void CommandChannel::StartBootloader(ByteReader& request) {
    const ByteView rest = *request.Take(request.Left());
    if (std::ranges::any_of(rest, [](Byte byte) { return byte != 0; })) return Refuse("unknown");
    brush.StartBootloader();
}

}  // namespace Sim
