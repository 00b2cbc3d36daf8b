#pragma once

#include <initializer_list>
#include <optional>

#include "sdk/core/device/DeviceConfiguration.h"
#include "sdk/firmware/BootloaderChannel.h"
#include "sdk/firmware/BootloaderInterface.h"

namespace Molarix::Mobile::SDK {

// Sends large blocks in pieces that are not answered, and hears at the end of each block what
// became of it.
//
// A running brush listens on the same channel for the code that restarts it into its
// bootloader, and the bootloader does nothing before it has heard the code of the model.
class BootloaderInterfaceGen3 : public IBootloaderInterface {
public:
    BootloaderInterfaceGen3(BootloaderChannel& channel, const Core::BootloaderConfiguration& codes)
        : channel(channel), codes(codes) {}

    int UploadChunkSize() const override { return 4112; }
    int UploadMaxMTU() const override { return 242; }

    void RebootToBootloader() override;
    Engine::Task<bool> StartBootloader(const Firmware& firmware) override;
    Engine::Task<> UpdateConnectionParameters() override;
    Engine::Task<BootloaderErr> PrepareBootloader() override;
    Engine::Task<bool> ProgramBlock(FirmwareBlock block, int mtuSize) override;
    void EndBootloader() override;

protected:
    Engine::Task<bool> PrepareMemory();

private:
    // A number that goes up leads every request.
    Engine::Bytes Request(Engine::Byte opcode, Engine::ByteView data = {});
    Engine::Task<bool> RestartBlock();
    // These give the number of blocks that the brush has written; nothing when they fail.
    Engine::Task<std::optional<Engine::Byte>> WriteBlock(Engine::ByteView block, int mtuSize);
    Engine::Task<std::optional<Engine::Byte>> FinishBlock();

    BootloaderChannel& channel;
    const Core::BootloaderConfiguration& codes;
    Engine::Byte currentRequestID = 0;
};

}  // namespace Molarix::Mobile::SDK
