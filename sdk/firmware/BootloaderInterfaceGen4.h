#pragma once

#include "sdk/core/logging/Logger.h"
#include "sdk/firmware/BootloaderInterfaceGen3.h"

namespace Molarix::Mobile::SDK {

// As the third generation, but with smaller blocks. A brush that can't clear its memory at once
// restarts its bootloader and does it then.
class BootloaderInterfaceGen4 final : public BootloaderInterfaceGen3 {
public:
    using BootloaderInterfaceGen3::BootloaderInterfaceGen3;

    int UploadChunkSize() const override { return 2064; }
    int UploadMaxMTU() const override { return 183; }

    Engine::Task<BootloaderErr> PrepareBootloader() override {
        if (co_await PrepareMemory()) co_return BootloaderErr::Ok;
        Core::LogDebug("[OTA] Rebooting");
        co_return BootloaderErr::Rebooting;
    }
};

}  // namespace Molarix::Mobile::SDK
