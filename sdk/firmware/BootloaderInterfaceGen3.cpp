/*
 * Sends requests that each carry a running number and an opcode. StartBootloader activates the
 * bootloader with the model's code, and PrepareBootloader readies the memory. ProgramBlock then
 * repeats WriteBlock until it yields a block number or the attempts run out. WriteBlock opens the
 * block with RestartBlock, writes the pieces without asking for answers, and learns from
 * FinishBlock whether the brush has taken them. The request counter is shared by all of these
 * steps.
 */
#include "sdk/firmware/BootloaderInterfaceGen3.h"

#include <algorithm>
#include <string_view>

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

// BlockData, StartBlock and EndBlock count on from Prepare as 0xF2, 0xF3 and 0xF4, so their order
// matters.
enum Opcode : Byte {
    ConnectionParameters = 0xA0,
    Prepare = 0xF1,
    BlockData,
    StartBlock,
    EndBlock,
    Reboot = 0xFC,
    Activate = 0xFE,
};

// An answer repeats the first two bytes of its request.
constexpr std::size_t StatusPosition = 2;
constexpr Byte Done = 1;

constexpr int MostAttempts = 5;
constexpr Engine::Duration PauseAfterPiece = 10ms;
constexpr Engine::Duration PauseAfterError = 2000ms;
constexpr int PieceOverhead = 10;  // of a message; more than it takes, but what these brushes expect

// The size must match exactly, so an answer that lost a byte fails, and an empty one is not
// indexed. The repeated request bytes are not compared.
bool IsDone(ByteView answer, std::size_t size = StatusPosition + 1) {
    return answer.size() == size && answer[StatusPosition] == Done;
}

std::string_view TextOf(Byte status) {
    switch (status) {
        case 0xF0:
            return "[OTA] Generic error";
        case 0xF1:
            return "[OTA] Critical error";
        case 0xF2:
            return "[OTA] No data error";
        case 0xF3:
            return "[OTA] CRC check failed";
        case 0xF4:
            return "[OTA] Memory error";
        case 0xFA:
            return "[OTA] Memory error - not cleared";
        case 0xFB:
            return "[OTA] Memory error - missing data";
        default:
            return "[OTA] Unknown error";
    }
}

}  // namespace

Bytes BootloaderInterfaceGen3::Request(Byte opcode, ByteView data) {
    // The number goes up before each use, also for repetitions: a block that is sent again goes
    // out under new numbers.
    return Engine::ByteWriter().Little(++currentRequestID).Little(opcode).Append(data).Take();
}

// Without a code nothing is sent and the brush goes on running its firmware. The code is what sets
// this request apart from the one in EndBootloader.
void BootloaderInterfaceGen3::RebootToBootloader() {
    if (!codes.RebootCode) return LogWarning("The code that starts the bootloader is not set.");
    LogDebug("[OTA] Device reboot - bootloader");
    channel.Send(Request(Reboot, Bytes{*codes.RebootCode}));
}

Task<bool> BootloaderInterfaceGen3::StartBootloader(const Firmware&) {
    LogDebug("Identifying the device.");
    if (!codes.ActivationCode) {
        LogDebug("[OTA] Brush model not recognized");
        co_return false;
    }
    LogDebug("[OTA] Activating bootloader mode...");
    const Byte code = *codes.ActivationCode;
    const Bytes answer = co_await channel.Ask(Request(Activate, Bytes{code}));
    // The answer repeats the code before the status, which therefore stands one place later than
    // IsDone looks: for the code 0x42, the last two bytes are 42 01.
    const bool isActive = answer.size() == 4 && answer[2] == code && answer[3] == Done;
    LogDebug(isActive ? "[OTA] Activated" : "[OTA] Activation failed");
    co_return isActive;
}

// As the result of the write is dropped, an unconfirmed change does not stop the upload.
Task<> BootloaderInterfaceGen3::UpdateConnectionParameters() {
    LogDebug("Updating connection parameters.");
    // The shortest and the longest interval, and the time after which the link counts as lost.
    co_await channel.Write(Request(ConnectionParameters, Bytes{12, 0, 12, 0, 100, 0}));
}

Task<BootloaderErr> BootloaderInterfaceGen3::PrepareBootloader() {
    if (co_await PrepareMemory()) co_return BootloaderErr::Ok;
    LogDebug("[OTA] Failed");
    LogWarning("Error: preparing memory failed.");
    co_return BootloaderErr::IsNotOk;
}

Task<bool> BootloaderInterfaceGen3::PrepareMemory() {
    LogDebug("[OTA] Preparing memory");
    const bool isPrepared = IsDone(co_await channel.Ask(Request(Prepare)));
    if (isPrepared) LogDebug("[OTA] Memory prepared");
    co_return isPrepared;
}

Task<bool> BootloaderInterfaceGen3::ProgramBlock(FirmwareBlock block, int mtuSize) {
    std::optional<Byte> written = co_await WriteBlock(block.Data, mtuSize);
    // Starts at 2 because the first attempt is made above, which makes five in all. Just a
    // transfer without a block number is repeated, not one that reports the wrong number.
    for (int attempt = 2; !written && attempt <= MostAttempts; ++attempt) {
        LogDebug("Retrying block transfer.");
        co_await RestartBlock();  // clears what went wrong; the attempt itself begins with another
        written = co_await WriteBlock(block.Data, mtuSize);
    }
    if (!written) LogWarning("Error occurred during block transfer.");
    const Core::LogContext context{{"page", block.Number}, {"pages", block.Count}};
    // An empty result equals no number, so a failed transfer ends here as well. The number is
    // compared in one byte: block 258 is expected as 2.
    if (written != static_cast<Byte>(block.Number)) {
        LogWarning("Failed programming page.", context);
        co_return false;
    }
    LogDebug("Page programmed.", context);
    co_return true;
}

Task<std::optional<Byte>> BootloaderInterfaceGen3::WriteBlock(ByteView block, int mtuSize) {
    if (!co_await RestartBlock()) {
        LogDebug("[OTA] Error starting block transfer");
        co_return std::nullopt;
    }
    LogDebug("[OTA] Writing block data...", {{"MTUSize", mtuSize}});
    // An MTU of 100 gives pieces of 90 bytes. The MTU has to be above 10, or there would be no
    // room for data.
    const std::size_t pieceSize = mtuSize - PieceOverhead;
    while (!block.empty()) {
        const ByteView piece = block.first(std::min(pieceSize, block.size()));
        // Waits for the confirmation and no answer. A piece that isn't confirmed gives up the
        // whole block, and the next attempt starts again with the first piece.
        if (!co_await channel.Write(Request(BlockData, piece))) {
            LogDebug("Failed to transfer block part...");
            co_return std::nullopt;
        }
        co_await Engine::Delay(PauseAfterPiece);
        block = block.subspan(piece.size());
    }
    LogDebug("Block transfer complete...");
    co_return co_await FinishBlock();
}

Task<bool> BootloaderInterfaceGen3::RestartBlock() {
    LogDebug("[OTA] Block restart");
    const bool isRestarted = IsDone(co_await channel.Ask(Request(StartBlock)));
    LogDebug(isRestarted ? "[OTA] OK" : "[OTA] Failed");
    co_return isRestarted;
}

Task<std::optional<Byte>> BootloaderInterfaceGen3::FinishBlock() {
    LogDebug("[OTA] Finish block");
    const Bytes answer = co_await channel.Ask(Request(EndBlock));
    // A good answer has a fourth byte, the number of the block, which ProgramBlock compares with
    // its own.
    if (IsDone(answer, 4)) {
        LogDebug("[OTA] OK");
        co_return answer[3];
    }
    // Here the brush did answer, but with an error, so the next attempt is held back for two
    // seconds. When nothing came, the channel's own time limit has already passed.
    if (answer.size() > StatusPosition) {
        LogDebug(TextOf(answer[StatusPosition]));
        co_await Engine::Delay(PauseAfterError);
    }
    LogDebug("[OTA] Failed");
    co_return std::nullopt;
}

void BootloaderInterfaceGen3::EndBootloader() {
    LogDebug("[OTA] Device reboot");
    // With no code after the opcode, the brush restarts into its firmware and not into the
    // bootloader.
    channel.Send(Request(Reboot));
}

}  // namespace Molarix::Mobile::SDK
