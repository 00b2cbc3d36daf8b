#pragma once

#include "sdk/firmware/BootloaderChannel.h"
#include "sdk/firmware/BootloaderInterface.h"

namespace Molarix::Mobile::SDK {

// Sends each row in small packets, every one framed, checked and answered, and has it programmed.
class BootloaderInterfaceGen1 final : public IBootloaderInterface {
public:
    explicit BootloaderInterfaceGen1(BootloaderChannel& channel) : channel(channel) {}

    int UploadChunkSize() const override { return 131; }
    int UploadMaxMTU() const override { return 23; }

    Engine::Task<bool> StartBootloader(const Firmware& firmware) override;
    Engine::Task<> UpdateConnectionParameters() override { co_return; }
    Engine::Task<BootloaderErr> PrepareBootloader() override;
    Engine::Task<bool> ProgramBlock(FirmwareBlock block, int mtuSize) override;
    void EndBootloader() override;

private:
    // These give 0 or the number of an error.
    Engine::Task<int> ProgramRow(Engine::ByteView row);
    Engine::Task<int> AskAboutRow(Engine::Bytes packet);

    BootloaderChannel& channel;
};

}  // namespace Molarix::Mobile::SDK
