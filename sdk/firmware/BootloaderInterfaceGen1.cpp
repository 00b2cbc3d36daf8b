/*
 * Gives a brush its firmware in framed packets that fit a message of 20 bytes. Packet builds the
 * requests, and Check reduces each answer to one number: Success, a fault of the frame, or the
 * brush's own error. A row passes from ProgramBlock, which repeats it as a whole, to ProgramRow,
 * which sends it in pieces and has it programmed, and on to AskAboutRow for each exchange.
 * StartBootloader and PrepareBootloader come before the first row, EndBootloader after the last.
 */
#include "sdk/firmware/BootloaderInterfaceGen1.h"

#include <algorithm>
#include <numeric>
#include <utility>

#include "engine/core/Waits.h"
#include "sdk/core/logging/Logger.h"

namespace Molarix::Mobile::SDK {

using namespace std::chrono_literals;

using Core::LogDebug;
using Core::LogWarning;
using Engine::Byte;
using Engine::Bytes;
using Engine::ByteView;
using Engine::Task;

namespace {

// EnterBootloader, SendData and ProgramRow are sent with Ask and need a valid answer. For Sync,
// Test and RowRetry the confirmation of the write is enough, and ExitBootloader waits for nothing.
enum class Command : Byte {
    Sync = 0x35,
    SendData = 0x37,
    EnterBootloader = 0x38,
    ProgramRow = 0x39,
    ExitBootloader = 0x3B,
    Test = 0x50,
    RowRetry = 0x51,
};

// A brush's own error comes as BrushError + its number.
enum Code { Success = 0, WrongLength = 3, WrongChecksum = 8, Unknown = 15, BrushError = 0x4000 };

constexpr Byte Start = 0x01;
constexpr Byte Stop = 0x17;
constexpr std::size_t HeadSize = 4;  // start, command or status, length of the data
// The other three bytes are the checksum, which takes two, and the stop byte. A frame without data
// thus has 7 bytes.
constexpr std::size_t FrameSize = HeadSize + 3;

// 20 - 7 leaves 13, so a row of 131 bytes goes out as ten pieces of 13 and one of 1.
constexpr std::size_t PieceSize = 20 - FrameSize;  // what one message has room for
constexpr Engine::Duration PauseAfterPiece = 5ms;
constexpr int MostAttempts = 5;

// The negated sum, cut to 16 bits, so that sum and checksum add up to 0. Sync without data is 01
// 35 00 00 with the sum 0x36, which gives 0xFFCA.
std::uint16_t Checksum(ByteView bytes) {
    return static_cast<std::uint16_t>(-std::accumulate(bytes.begin(), bytes.end(), 0));
}

Bytes Packet(Command command, ByteView data = {}) {
    Engine::ByteWriter packet;
    packet.Little(Start).Little(std::to_underlying(command));
    packet.Little(static_cast<std::uint16_t>(data.size())).Append(data);
    // The checksum covers what has been written by then: start, command, length and data, but
    // neither itself nor the stop byte.
    return packet.Little(Checksum(packet.Written())).Little(Stop).Take();
}

// The sizes are checked first, as the later steps read at positions that depend on them.
int Check(ByteView answer, std::size_t expectedSize = 0) {
    if (answer.empty()) {
        LogWarning("No response.");
        return Unknown;
    }
    if (answer.size() < FrameSize) {
        LogWarning("Packet too short.", {{"length", answer.size()}});
        return Unknown;
    }
    if (answer.front() != Start) {
        LogWarning("Missing START byte.");
        return Unknown;
    }
    Engine::ByteReader reader(answer.subspan(1));
    const Byte status = reader.Little<Byte>().value_or(0);
    const std::size_t size = reader.Little<std::uint16_t>().value_or(0);
    // The length the frame states and the one it has must both fit: for 8 bytes of data the answer
    // has 15.
    if (size != expectedSize || answer.size() != FrameSize + expectedSize) {
        LogWarning("Wrong packet size.", {{"size", size}, {"expectedSize", expectedSize}});
        return WrongLength;
    }
    reader.Skip(size);
    if (reader.Little<std::uint16_t>() != Checksum(answer.first(HeadSize + size))) {
        LogWarning("Wrong checksum.");
        return WrongChecksum;
    }
    if (answer.back() != Stop) {
        LogWarning("Missing STOP byte.");
        return Unknown;
    }
    // The offset keeps the brush's numbers apart from the codes above: its error 3 becomes 0x4003,
    // while WrongLength stays 3. AskAboutRow tells the two kinds apart by it.
    return status == 0 ? Success : BrushError + status;
}

}  // namespace

Task<bool> BootloaderInterfaceGen1::StartBootloader(const Firmware&) {
    constexpr std::size_t identitySize = 8;  // silicon and bootloader version
    LogDebug("Entering bootloader.");
    int code = Check(co_await channel.Ask(Packet(Command::EnterBootloader)), identitySize);
    if (code == Success) co_return true;
    LogWarning("Failed to enter the bootloader.", {{"code", code}});
    code = Check(co_await channel.Ask(Packet(Command::EnterBootloader)), identitySize);
    if (code == Success) {
        LogDebug("Retry was successful.");
    } else {
        LogWarning("Failed starting the bootloader.", {{"code", code}});
    }
    co_return code == Success;
}

// Success here means that the write was confirmed; no answer to Sync is awaited.
Task<BootloaderErr> BootloaderInterfaceGen1::PrepareBootloader() {
    LogDebug("Syncing bootloader.");
    if (co_await channel.Write(Packet(Command::Sync))) co_return BootloaderErr::Ok;
    LogWarning("Failed to sync the bootloader.");
    if (co_await channel.Write(Packet(Command::Sync))) {
        LogDebug("Retry was successful.");
        co_return BootloaderErr::Ok;
    }
    LogWarning("Failed syncing the bootloader.");
    co_return BootloaderErr::IsNotOk;
}

Task<bool> BootloaderInterfaceGen1::ProgramBlock(FirmwareBlock block, int) {
    // A code of 0 ends the loop. The fifth failure gives up before another RowRetry is sent, so a
    // row is repeated four times at most.
    for (int attempt = 1; const int code = co_await ProgramRow(block.Data); ++attempt) {
        if (attempt == MostAttempts) {
            LogWarning("Programming failed.");
            co_return false;
        }
        LogWarning("Failed programming row, retrying.",
                   {{"code", code}, {"row", block.Number - 1}, {"rows", block.Count}, {"failures", attempt}});
        co_await channel.Write(Packet(Command::RowRetry));
    }
    LogDebug("Row programmed.", {{"row", block.Number}, {"rows", block.Count}});
    co_return true;
}

Task<int> BootloaderInterfaceGen1::ProgramRow(ByteView row) {
    while (!row.empty()) {
        const ByteView piece = row.first(std::min(PieceSize, row.size()));
        if (const int code = co_await AskAboutRow(Packet(Command::SendData, piece))) co_return code;
        co_await Engine::Delay(PauseAfterPiece);
        row = row.subspan(piece.size());
    }
    // Carries no data: it is about the pieces sent before, so it may follow only when each of them
    // was accepted.
    co_return co_await AskAboutRow(Packet(Command::ProgramRow));
}

// An exchange that broke off is closed by a test request, to which nothing is answered.
Task<int> BootloaderInterfaceGen1::AskAboutRow(Bytes packet) {
    const int code = Check(co_await channel.Ask(std::move(packet)));
    // An error from the brush came in a whole frame, so that exchange is complete and needs no
    // closing.
    if (code != Success && code < BrushError) co_await channel.Write(Packet(Command::Test));
    co_return code;
}

void BootloaderInterfaceGen1::EndBootloader() {
    channel.Send(Packet(Command::ExitBootloader));
}

}  // namespace Molarix::Mobile::SDK
