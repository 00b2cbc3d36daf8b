#pragma once

#include "sdk/firmware/BootloaderChannel.h"
#include "sdk/firmware/BootloaderInterface.h"

namespace Molarix::Mobile::SDK {

// Clears the memory, then sends each block in chunks that fill a message, and commits it.
class BootloaderInterfaceGen2 final : public IBootloaderInterface {
public:
    explicit BootloaderInterfaceGen2(BootloaderChannel& channel) : channel(channel) {}

    int UploadChunkSize() const override { return 144; }
    int UploadMaxMTU() const override { return 150; }

    Engine::Task<bool> StartBootloader(const Firmware& firmware) override;
    Engine::Task<> UpdateConnectionParameters() override;
    Engine::Task<BootloaderErr> PrepareBootloader() override;
    Engine::Task<bool> ProgramBlock(FirmwareBlock block, int mtuSize) override;
    void EndBootloader() override;

private:
    Engine::Task<bool> TransferBlock(Engine::ByteView block, int mtuSize);

    BootloaderChannel& channel;
};

}  // namespace Molarix::Mobile::SDK
