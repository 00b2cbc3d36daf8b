/*
 * Tells requests apart by their first byte and answers with 0x1a for yes or 0x1b for no. Clear has
 * to come first, as it erases the firmware and lets chunks in; chunks then fill the block, and
 * Commit writes it. MakesSense settles the size of a request beforehand, so that Execute can read
 * its bytes directly.
 */
#include "sim/brush/BootloaderGen2.h"

#include <numeric>

#include "sim/brush/SimBrush.h"
#include "sim/brush/Uuids.h"

namespace Sim {

using Engine::ByteReader;
using Engine::ByteWriter;

namespace {

enum Request : Byte { Connection = 0xe0, Identify = 0xf0, Clear, Chunk, Commit, Reboot, StartBlockAgain };

Byte Checksum(ByteView bytes) {
    return static_cast<Byte>(std::accumulate(bytes.begin(), bytes.end(), 0));
}

}  // namespace

BootloaderGen2::BootloaderGen2(SimBrush& brush) : Bootloader(brush, Uuid::EarlyBootloader) {}

bool BootloaderGen2::MakesSense(ByteView request) const {
    if (!Bootloader::MakesSense(request)) return false;
    switch (request[0]) {
        case Connection:
            return request.size() == 7;
        case Chunk:
            // At an MTU of 150 this is 147 bytes: two of head, up to 144 of data and one of
            // checksum.
            return static_cast<int>(request.size()) == brush.GetMtu() - 3;
        case Commit:
            return request.size() == 6;
        default:
            return request.size() == 1;
    }
}

void BootloaderGen2::Execute(ByteView request, ByteWriter& answer) {
    const auto reply = [&answer](bool isDone) -> ByteWriter& { return answer.Little(Byte(isDone ? 0x1a : 0x1b)); };
    ByteReader arguments(request.subspan(1));
    switch (request[0]) {
        case Identify: {
            const Byte hardware = brush.Model().Model == Model::Plover ? 5 : 1;
            reply(true).Append(Bytes{103, hardware, 1, 0, 1, 0, 0, 0});
            break;
        }
        case Clear:
            brush.Firmware().Erase();
            isReady = true;
            block.clear();
            // The channel holds the answer back until this time is over, and refuses as busy what
            // arrives meanwhile.
            WorkFor(500ms);
            reply(true);
            break;
        case Chunk:
            // The chunk is taken before the size is read, since the object of a call is evaluated
            // before its arguments. The count thus includes this chunk, and after a refusal it
            // tells what the block held already.
            reply(TakeChunk(request)).Little(static_cast<Byte>(block.size()));
            break;
        case Commit:
            reply(WriteBlock()).Little(static_cast<Byte>(brush.Firmware().GetBlocksWritten()));
            break;
        case StartBlockAgain:
            block.clear();
            reply(true);
            break;
        case Connection:
            ChangeInterval(arguments);
            break;
        case Reboot:
            brush.Restart();
            break;
        default:
            Refuse("unknown");
    }
}

// The number of bytes, the bytes, their checksum, and zeros that fill the message.
bool BootloaderGen2::TakeChunk(ByteView request) {
    constexpr std::size_t Head = 2;
    // This is the index of the checksum, 146 for 144 bytes of data. It is compared with the size
    // of the request before anything is read there.
    const std::size_t end = Head + request[1];
    if (!isReady) {
        Refuse("not cleared");
    } else if (end >= request.size() || Checksum(request.first(end)) != request[end]) {
        Refuse("wrong checksum");
    } else if (static_cast<int>(block.size() + request[1]) > brush.Firmware().GetBlockSize()) {
        Refuse("too much for a block");
    } else {
        // A chunk is added whole or not at all, so after a refusal the same one can be sent again.
        block.insert(block.end(), request.begin() + Head, request.begin() + static_cast<std::ptrdiff_t>(end));
        return true;
    }
    return false;
}

}  // namespace Sim
