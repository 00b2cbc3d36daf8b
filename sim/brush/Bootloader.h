#pragma once

#include <memory>

#include "sim/brush/Channel.h"

namespace Sim {

// Takes a new firmware for the brush, block by block.
//
// Each generation has a language of its own; common to all is that a block which is spoilt or
// comes too early is not written, and that a brush starts only a firmware that is whole.
class Bootloader : public Channel {
public:
    static std::unique_ptr<Bootloader> For(SimBrush& brush);

    void Reset() override;

protected:
    using Channel::Channel;
    bool MakesSense(ByteView request) const override;

    bool IsBlockWhole() const;
    bool WriteBlock();  // and begins the next one

    bool isReady = false;  // has been asked in the right way to take blocks
    Bytes block;           // as far as it has come
};

}  // namespace Sim
