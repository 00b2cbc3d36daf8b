#pragma once

#include "sim/brush/Bootloader.h"

namespace Sim {

// Of the third and the fourth generation: takes large blocks in pieces without an answer, and
// says at the end of each what became of it. A number that goes up leads every request.
//
// It also listens while the brush runs its firmware, but then only for the word that restarts
// the brush into its bootloader.
class BootloaderGen3 final : public Bootloader {
public:
    explicit BootloaderGen3(SimBrush& brush);

    void Reset() override;

private:
    bool MakesSense(ByteView request) const override;
    void Execute(ByteView request, Engine::ByteWriter& answer) override;
    bool Activate(Byte code);
    bool Prepare();
    Byte FinishBlock();

    bool isActive = false;
};

}  // namespace Sim
