#pragma once

#include "sim/brush/Bootloader.h"

namespace Sim {

// Takes rows in small packets, each between a first and a last byte and with a checksum. A row
// is programmed over what was there before.
class BootloaderGen1 final : public Bootloader {
public:
    explicit BootloaderGen1(SimBrush& brush);

private:
    void Execute(ByteView request, Engine::ByteWriter& answer) override;
    void Command(Byte command, ByteView data, Engine::ByteWriter& answer);
};

}  // namespace Sim
