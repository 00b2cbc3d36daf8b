/*
 * Decodes the requests that the app writes, carries them out on the simulated brush and composes
 * the answers. One table gives for each opcode the length, the handler and the models that know
 * it; MakesSense holds a request against the length, and Execute then runs the handler on the
 * bytes after the opcode. That is why handlers read their arguments without checking that they are
 * there. A handler that writes nothing, because it refuses or has nothing to tell, causes no
 * answer. SendMemory works differently: it sets a range, which a timer then sends piece by piece.
 */
#include "sim/brush/CommandChannel.h"

#include <algorithm>

#include "sim/brush/SimBrush.h"
#include "sim/brush/Uuids.h"

namespace Sim {

using Engine::ByteReader;
using Engine::ByteWriter;

namespace {

constexpr int PieceSize = 16;
constexpr std::size_t CalibrationSize = 28;

// Of requests that have the right length: there is always another byte.
template <std::integral T = Byte>
T Next(ByteReader& request) {
    return request.Little<T>().value();
}

}  // namespace

struct CommandChannel::Command {
    Byte Opcode;
    // Counts the opcode too: 0x16 has one byte each for opcode, kind and part and 28 of
    // calibration, 31 in all. A handler may read Length - 1 bytes and no more.
    std::size_t Length;
    void (CommandChannel::*Execute)(ByteReader& request, ByteWriter& answer);
    bool (ModelFacts::*IsKnownTo)() const = &ModelFacts::UnderstandsCommands;
};

const CommandChannel::Command CommandChannel::Commands[] = {
    {0x00, 20, &CommandChannel::StartBootloader, &ModelFacts::IsEarly},
    {0x10, 2, &CommandChannel::ReadSetting},
    {0x11, 6, &CommandChannel::WriteSetting},
    {0x12, 1, &CommandChannel::SaveSettings},
    {0x15, 1, &CommandChannel::TellCalibration, &ModelFacts::IsElectric},
    {0x16, 3 + CalibrationSize, &CommandChannel::TakeCalibration, &ModelFacts::IsLate},
    {0x17, 2, &CommandChannel::TellCalibrationVersion, &ModelFacts::IsLate},
    {0x1a, 5, &CommandChannel::SetTime},
    {0x1b, 1, &CommandChannel::TellTime},
    {0x20, 2, &CommandChannel::SetOfflineMode},
    {0x21, 1, &CommandChannel::TellOfflineMode},
    {0x30, 1, &CommandChannel::SaveRecords},
    {0x31, 2, &CommandChannel::TellMemoryStatus},
    {0x32, 5, &CommandChannel::SendMemory},
    {0x34, 1, &CommandChannel::TellBootCount},
    {0x35, 1, &CommandChannel::ClearMemory},
    {0x40, 12, &CommandChannel::Light, &ModelFacts::HasLight},
    {0x41, 9, &CommandChannel::Vibrate, &ModelFacts::IsElectric},
    {0x42, 5, &CommandChannel::LightSectors, &ModelFacts::HasSectorLights},
    {0xa0, 7, &CommandChannel::ChangeConnection},
    {0xaa, 1, &CommandChannel::StartTravelling},
};

CommandChannel::CommandChannel(SimBrush& brush)
    : Channel(brush, brush.Model().IsEarly() ? Uuid::EarlyCommand : Uuid::Command) {}

// Reads the first byte unasked, so the request must not be empty; MakesSense sees to that. The
// first row that fits wins, so an opcode may stand in the table only once.
const CommandChannel::Command* CommandChannel::Find(ByteView request) {
    const auto found = std::ranges::find(Commands, request[0], &Command::Opcode);
    return found != std::end(Commands) ? found : nullptr;
}

bool CommandChannel::MakesSense(ByteView request) const {
    if (request.empty()) return false;
    const Command* const command = Find(request);
    // An opcode without a row passes, so that Execute can refuse it as unknown. A lone 10 fails
    // here, because its length is 1 and not 2.
    return command == nullptr || request.size() == command->Length;
}

void CommandChannel::Execute(ByteView request, ByteWriter& answer) {
    const Command* const command = Find(request);
    if (command == nullptr || !(brush.Model().*command->IsKnownTo)()) return Refuse("unknown");
    ByteReader arguments(request.subspan(1));
    // Handlers write into a buffer of their own, so that the opcode goes in front only if there is
    // something to tell. A handler must therefore refuse before it writes, or its refusal would
    // still send an answer.
    ByteWriter told;
    (this->*command->Execute)(arguments, told);
    if (!told.Written().empty()) answer.Little(command->Opcode).Append(told.Written());
}

void CommandChannel::Reset() {
    Channel::Reset();
    // Only the sending ends. What was shown and the calibrations that were taken stay.
    sending.Stop();
}

void CommandChannel::ReadSetting(ByteReader& request, ByteWriter& answer) {
    const Byte number = Next(request);
    const std::optional<std::int32_t> value = brush.Settings().Read(number);
    if (!value) return Refuse("no such setting");
    answer.Little(number).Little(*value);
}

void CommandChannel::WriteSetting(ByteReader& request, ByteWriter&) {
    // Read in a statement of its own, because C++ leaves open in which order the arguments of one
    // call are evaluated.
    const Byte number = Next(request);
    // Write says no to a value as well as to a number: 300 for setting 0x2e gets the same refusal.
    if (!brush.Settings().Write(number, Next<std::int32_t>(request))) Refuse("no such setting");
}

void CommandChannel::SaveSettings(ByteReader&, ByteWriter&) {
    brush.Settings().Save();
    WorkFor(FlashTime());
}

void CommandChannel::TellCalibration(ByteReader&, ByteWriter& answer) {
    answer.Append(brush.Motor().GetCalibration());
}

void CommandChannel::TakeCalibration(ByteReader& request, ByteWriter& answer) {
    enum { OfAccelerometer = 2, OfMagnetometer = 3 };
    const Byte kind = Next(request);
    const Byte part = Next(request);
    const bool isKnown = kind == OfAccelerometer || (kind == OfMagnetometer && brush.Model().HasMagnetometer());
    // Only part 0 is taken. A wrong kind or part is no refusal: the app gets a 0 as its answer
    // instead of a 1.
    const bool isTaken = isKnown && part == 0;
    if (isTaken) calibrations[kind] = Engine::Copy(*request.Take(CalibrationSize));
    answer.Little(static_cast<Byte>(isTaken));
}

// A calibration begins with its version.
void CommandChannel::TellCalibrationVersion(ByteReader& request, ByteWriter& answer) {
    // Looks with find and not with [], which would leave an empty entry for a kind that was never
    // taken, too short for first(4). The four zeros for such a kind live until the end of the
    // return statement, long enough for Append to read them.
    const auto found = calibrations.find(Next(request));
    answer.Append(found != calibrations.end() ? ByteView(found->second).first(4) : ByteView(Bytes(4)));
}

void CommandChannel::SetTime(ByteReader& request, ByteWriter&) {
    brush.Clock().Set(Next<std::uint32_t>(request));
}

void CommandChannel::TellTime(ByteReader&, ByteWriter& answer) {
    answer.Little(brush.Clock().Now()).Little(static_cast<Byte>(brush.Clock().IsSet()));
}

void CommandChannel::SetOfflineMode(ByteReader& request, ByteWriter&) {
    const Byte mode = Next(request);
    if (!OfflineRecorder::KnowsMode(mode)) return Refuse("no such mode");
    // Goes into the settings without saving them; that takes command 0x12.
    brush.Settings().Set(Setting::OfflineMode, mode);
}

void CommandChannel::TellOfflineMode(ByteReader&, ByteWriter& answer) {
    answer.Little(static_cast<Byte>(brush.Settings().Get(Setting::OfflineMode)));
}

void CommandChannel::SaveRecords(ByteReader&, ByteWriter&) {
    brush.Recorder().Save();
    WorkFor(FlashTime());
}

void CommandChannel::TellMemoryStatus(ByteReader&, ByteWriter& answer) {
    const DataMemory& memory = brush.Memory();
    answer.Little(Byte(0))
        .Little(static_cast<std::uint16_t>(memory.GetBytesWritten()))
        .Little(static_cast<Byte>(memory.HasOverflowed()))
        .Little(static_cast<Byte>(brush.Recorder().GetBytesWaiting()));
}

void CommandChannel::SendMemory(ByteReader& request, ByteWriter&) {
    // Held as int so that the sum of both cannot wrap at 16 bits. 321000f83f asks for 16 bytes
    // from 16376 on, which would end at 16392, beyond the 16384 there are.
    const int length = Next<std::uint16_t>(request);
    const int start = Next<std::uint16_t>(request);
    if (start + length > DataMemory::Size) return Refuse("outside of the memory");
    nextByte = start;
    endOfBytes = start + length;
    SendNextPiece();
}

// Several pieces go out at every meeting on the air. All are as long as the longest.
void CommandChannel::SendNextPiece() {
    // Holds at once for a length of zero, so such a request sends nothing.
    if (nextByte >= endOfBytes) return sending.Stop();
    // Each call sets the timer for one piece, and that piece sets it for the next. The content is
    // read when a piece leaves, not when it was asked for.
    sending.Start(brush.GetInterval() / 4, [this] {
        constexpr Byte MemoryPiece = 0x32;
        const int length = std::min(PieceSize, endOfBytes - nextByte);
        ByteWriter piece;
        piece.Little(MemoryPiece).Little(static_cast<Byte>(length)).Little(static_cast<std::uint16_t>(nextByte));
        piece.Append(ByteView(brush.Memory().GetContent()).subspan(nextByte, length));
        piece.Append(Bytes(PieceSize - length));
        Say(piece.Take());
        nextByte += length;
        SendNextPiece();
    });
}

void CommandChannel::TellBootCount(ByteReader&, ByteWriter& answer) {
    // Three zeros fill the count up to four bytes: 3401000000 after one restart.
    answer.Little(brush.Recorder().GetBootCount()).Append(Bytes(3));
}

void CommandChannel::ClearMemory(ByteReader&, ByteWriter&) {
    brush.Recorder().Clear();
    WorkFor(800ms);
}

void CommandChannel::Light(ByteReader& request, ByteWriter&) {
    Shown::Light light{};
    // The order of these reads is the layout of the request; moving a line would give the fields
    // each other's bytes.
    light.PeriodMs = Next<std::uint16_t>(request);
    light.Count = Next<std::uint16_t>(request);
    light.DutyPercent = Next(request);
    light.On = Engine::Copy(*request.Take(3));
    light.Off = Engine::Copy(*request.Take(3));
    shown.Lights.push_back(std::move(light));
}

void CommandChannel::Vibrate(ByteReader& request, ByteWriter&) {
    Shown::Vibration vibration{};
    vibration.PeriodMs = Next<std::uint16_t>(request);
    vibration.Count = Next<std::uint16_t>(request);
    vibration.DutyPercent = Next(request);
    vibration.PowerOn = Next(request);
    // The request has one more byte, its ninth with the opcode, which stays unread.
    vibration.PowerOff = Next(request);
    shown.Vibrations.push_back(vibration);
}

void CommandChannel::LightSectors(ByteReader& request, ByteWriter&) {
    // Replaces the last ones, while lights and vibrations are collected.
    shown.SectorLights = Engine::Copy(*request.Take(4));
}

void CommandChannel::ChangeConnection(ByteReader& request, ByteWriter&) {
    ChangeInterval(request);
}

void CommandChannel::StartTravelling(ByteReader&, ByteWriter&) {
    brush.StartTravelling();
}

void CommandChannel::StartBootloader(ByteReader& request, ByteWriter&) {
    const ByteView rest = *request.Take(request.Left());
    // All 19 bytes after the opcode must be zero. The refusal reads the same as on a model that
    // does not know the command.
    if (std::ranges::any_of(rest, [](Byte byte) { return byte != 0; })) return Refuse("unknown");
    brush.StartBootloader();
}

// The early generations write their flash while they listen.
Duration CommandChannel::FlashTime() const {
    return brush.Model().IsEarly() ? 0ms : 150ms;
}

}  // namespace Sim
