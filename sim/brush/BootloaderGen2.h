#pragma once

#include "sim/brush/Bootloader.h"

namespace Sim {

// Takes blocks in chunks that fill a message. One byte says what a request is about, and each
// answer begins with a yes or a no.
class BootloaderGen2 final : public Bootloader {
public:
    explicit BootloaderGen2(SimBrush& brush);

private:
    bool MakesSense(ByteView request) const override;
    void Execute(ByteView request, Engine::ByteWriter& answer) override;
    bool TakeChunk(ByteView request);
};

}  // namespace Sim
