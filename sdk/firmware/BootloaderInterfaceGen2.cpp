/*
 * Sends requests that begin with an opcode and judges the answers by their first byte.
 * StartBootloader asks the brush who it is and refuses firmware for other hardware, then
 * PrepareBootloader clears the memory. For each block, ProgramBlock has TransferBlock bring the
 * data over in chunks and then commits it with a request of its own. An empty answer, which the
 * channel gives after a timeout, counts as not acknowledged.
 */
#include "sdk/firmware/BootloaderInterfaceGen2.h"

#include <algorithm>
#include <numeric>

#include "sdk/core/logging/Logger.h"

namespace Molarix::Mobile::SDK {

using Core::LogDebug;
using Core::LogTrace;
using Core::LogWarning;
using Engine::Byte;
using Engine::Bytes;
using Engine::ByteView;
using Engine::Task;
using Engine::Version;

namespace {

// The values without a number count on from Identify, so Chunk is 0xF2 and RestartBlock 0xF5. The
// brush knows them by value: a new entry in between would shift those after it.
enum Request : Byte {
    ConnectionParameters = 0xE0,
    Identify = 0xF0,
    ClearMemory,
    Chunk,
    WriteBlock,
    Reboot,
    RestartBlock,
};

// The first byte of every answer.
constexpr Byte Acknowledged = 0x1A;
constexpr Byte BootloaderInactive = 0x1B;  // instead, when a brush is asked who it is

constexpr int MostPasses = 3;

bool IsAcknowledged(ByteView answer) {
    return !answer.empty() && answer.front() == Acknowledged;
}

// Fills the message, with zeros after the checksum.
Bytes ChunkRequest(ByteView data, std::size_t messageSize) {
    // Opcode, length and data are followed by their sum in one byte: for the data 01 02 that is F2
    // 02 01 02 and the checksum F7. The data must leave three bytes of the message free, or
    // resizing would cut the checksum off.
    Bytes request = Engine::ByteWriter().Little(Byte(Chunk)).Little(static_cast<Byte>(data.size())).Append(data).Take();
    request.push_back(std::accumulate(request.begin(), request.end(), Byte(0)));
    request.resize(messageSize);
    return request;
}

}  // namespace

Task<bool> BootloaderInterfaceGen2::StartBootloader(const Firmware& firmware) {
    constexpr std::size_t identitySize = 9;
    LogDebug("Identifying the device.");
    const Bytes identity = co_await channel.Ask({Identify});
    const bool isActive = IsAcknowledged(identity);
    // A brush outside its bootloader identifies itself too. It passes here so that its versions
    // are logged and it gets a warning of its own below. The size is checked first because the
    // bytes are read by position.
    if (identity.size() < identitySize || (!isActive && identity[0] != BootloaderInactive)) {
        LogWarning("Failed to identify the device.");
        co_return false;
    }
    const Version hwType(identity[1], identity[2]);
    LogTrace("Device identified.", {{"DeviceHwType", hwType},
                                    {"BootloaderVersion", Version(identity[3], identity[4])},
                                    {"ApplicationVersion", Version(identity[5], identity[6])},
                                    {"BootloaderActive", isActive}});
    if (!isActive) {
        LogWarning("Bootloader is not active.");
        co_return false;
    }
    if (hwType != firmware.HwType) {
        LogWarning("Incompatible update package.", {{"DeviceHwType", hwType}, {"HwType", firmware.HwType}});
        co_return false;
    }
    co_return true;
}

// The result of the write is dropped, so the upload goes on even if the brush has not confirmed
// the new parameters.
Task<> BootloaderInterfaceGen2::UpdateConnectionParameters() {
    // The shortest and the longest interval, and the time after which the link counts as lost.
    co_await channel.Write({ConnectionParameters, 0, 0, 12, 0, 100, 0});
}

// Clearing is tried once; an answer that is late or not an acknowledgement ends the upload.
Task<BootloaderErr> BootloaderInterfaceGen2::PrepareBootloader() {
    LogTrace("Clearing memory.");
    if (IsAcknowledged(co_await channel.Ask({ClearMemory}))) co_return BootloaderErr::Ok;
    LogWarning("Memory clear error.");
    co_return BootloaderErr::IsNotOk;
}

Task<bool> BootloaderInterfaceGen2::ProgramBlock(FirmwareBlock block, int mtuSize) {
    // Up to three passes, each sending the block from its start. RestartBlock goes between them,
    // and its answer is not looked at.
    for (int pass = 1; !co_await TransferBlock(block.Data, mtuSize); ++pass) {
        LogWarning("Error occurred during chunk transfer.");
        if (pass == MostPasses) co_return false;
        LogTrace("Restarting block.");
        co_await channel.Ask({RestartBlock});
    }
    LogTrace("Writing block to memory.");
    // The last byte is again the sum of those before it, which is the opcode itself as the rest
    // are zeros. Unlike the transfer, this request is not repeated.
    const Bytes answer = co_await channel.Ask({WriteBlock, 0, 0, 0, 0, WriteBlock});
    // The brush reports its block number in one byte, so block 258 is expected as 2. A different
    // number means that brush and app disagree on which block this is.
    const bool isCounted = answer.size() > 1 && answer[1] == static_cast<Byte>(block.Number);
    const Core::LogContext context{{"row", block.Number}, {"rows", block.Count}};
    if (!IsAcknowledged(answer) || !isCounted) {
        LogWarning("Failed programming row.", context);
        co_return false;
    }
    LogDebug("Row programmed.", context);
    co_return true;
}

Task<bool> BootloaderInterfaceGen2::TransferBlock(ByteView block, int mtuSize) {
    // Three bytes of the MTU go to the write itself and three more to opcode, length and checksum.
    // An MTU of 150 gives chunks of 144, a whole block; one of 23 gives 17, so nine chunks. The
    // MTU has to be above 6 for a chunk to hold anything.
    const std::size_t messageSize = mtuSize - 3;
    const std::size_t chunkSize = messageSize - 3;
    while (!block.empty()) {
        const ByteView chunk = block.first(std::min(chunkSize, block.size()));
        if (!IsAcknowledged(co_await channel.Ask(ChunkRequest(chunk, messageSize)))) co_return false;
        block = block.subspan(chunk.size());
    }
    co_return true;
}

void BootloaderInterfaceGen2::EndBootloader() {
    LogTrace("Rebooting device.");
    channel.Send(Bytes{Reboot});
}

}  // namespace Molarix::Mobile::SDK
