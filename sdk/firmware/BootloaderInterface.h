#pragma once

#include "engine/core/Bytes.h"
#include "engine/core/Task.h"
#include "sdk/firmware/Firmware.h"

namespace Molarix::Mobile::SDK {

// Rebooting: the brush has to start its bootloader once more before it can go on.
enum class BootloaderErr { Ok, IsNotOk, Rebooting };

// One of the equal parts in which a brush takes its firmware.
struct FirmwareBlock {
    Engine::ByteView Data;
    int Number = 0;  // from 1
    int Count = 0;
};

// How the brushes of one generation are given new firmware: the steps of an upload, in their
// order. Each step logs why it fails.
class IBootloaderInterface {
public:
    virtual ~IBootloaderInterface() = default;

    virtual int UploadChunkSize() const = 0;  // of a block
    virtual int UploadMaxMTU() const = 0;

    // Restarts a brush that runs its firmware. The first two generations take that as a command.
    virtual void RebootToBootloader() {}

    virtual Engine::Task<bool> StartBootloader(const Firmware& firmware) = 0;
    virtual Engine::Task<> UpdateConnectionParameters() = 0;
    // From here on the old firmware may be gone.
    virtual Engine::Task<BootloaderErr> PrepareBootloader() = 0;
    virtual Engine::Task<bool> ProgramBlock(FirmwareBlock block, int mtuSize) = 0;

    // Restarts the brush into whatever firmware it has.
    virtual void EndBootloader() = 0;
};

}  // namespace Molarix::Mobile::SDK
