/*
 * Picks the bootloader for a brush's generation and holds what they share: the block being
 * gathered, the check of its size and its handing over to the firmware.
 */
#include "sim/brush/Bootloader.h"

#include <utility>

#include "sim/brush/BootloaderGen1.h"
#include "sim/brush/BootloaderGen2.h"
#include "sim/brush/BootloaderGen3.h"
#include "sim/brush/SimBrush.h"

namespace Sim {

std::unique_ptr<Bootloader> Bootloader::For(SimBrush& brush) {
    switch (brush.Model().Generation) {
        case 1:
            return std::make_unique<BootloaderGen1>(brush);
        case 2:
            return std::make_unique<BootloaderGen2>(brush);
        default:
            return std::make_unique<BootloaderGen3>(brush);
    }
}

void Bootloader::Reset() {
    Channel::Reset();
    isReady = false;
    block.clear();
}

// It is too simple for values that come in several messages.
bool Bootloader::MakesSense(ByteView request) const {
    // With an MTU of 150, a request may have up to 147 bytes.
    constexpr int MessageHead = 3;
    return !request.empty() && static_cast<int>(request.size()) <= brush.GetMtu() - MessageHead;
}

bool Bootloader::IsBlockWhole() const {
    return static_cast<int>(block.size()) == brush.Firmware().GetBlockSize();
}

bool Bootloader::WriteBlock() {
    const bool isWhole = IsBlockWhole();
    // The block is emptied even when it is not whole, so after a failure it has to be sent again
    // from its start.
    Bytes written = std::exchange(block, {});
    return isWhole && brush.Firmware().Write(std::move(written));
}

}  // namespace Sim
