/*
 * Unpacks one packet from each request, checks its frame and checksum, and then runs the command
 * on the data inside. Until Enter has come, other commands are refused. After that, Data adds to
 * the block and Program writes it once it has its full size. Sync, Retry, Test and Exit then give
 * no answer.
 */
#include "sim/brush/BootloaderGen1.h"

#include <numeric>

#include "sim/brush/SimBrush.h"
#include "sim/brush/Uuids.h"

namespace Sim {

using Engine::ByteReader;
using Engine::ByteWriter;

namespace {

enum class Status : Byte {
    Done = 0,
    WrongLength = 3,
    WrongData = 4,
    WrongCommand = 5,
    WrongChecksum = 8,
    WrongRow = 10
};

constexpr Byte First = 0x01;
constexpr Byte Last = 0x17;
constexpr std::size_t AfterData = 3;  // the checksum and the last byte

std::uint16_t Checksum(ByteView bytes) {
    // This is the negated sum modulo 65536: 01 38 00 00 adds up to 0x39, which gives 0xffc7, sent
    // as c7 ff.
    return static_cast<std::uint16_t>(-std::accumulate(bytes.begin(), bytes.end(), 0));
}

void Reply(ByteWriter& answer, Status status, ByteView data = {}) {
    answer.Little(First).Little(static_cast<Byte>(status)).Little(static_cast<std::uint16_t>(data.size())).Append(data);
    answer.Little(Checksum(answer.Written())).Little(Last);
}

}  // namespace

BootloaderGen1::BootloaderGen1(SimBrush& brush) : Bootloader(brush, Uuid::EarlyBootloader) {}

void BootloaderGen1::Execute(ByteView request, ByteWriter& answer) {
    ByteReader packet(request);
    const std::optional<Byte> first = packet.Little<Byte>();
    const std::optional<Byte> command = packet.Little<Byte>();
    const std::optional<std::uint16_t> length = packet.Little<std::uint16_t>();
    // A missing length counts as 0 only to let the reading go on; the check of the whole frame
    // below turns such a packet down.
    const std::optional<ByteView> data = packet.Take(length.value_or(0));
    const std::optional<std::uint16_t> checksum = packet.Little<std::uint16_t>();
    const std::optional<Byte> last = packet.Little<Byte>();
    if (packet.HasFailed() || !packet.IsAtEnd() || first != First || last != Last) {
        Refuse("no packet");
        Reply(answer, Status::WrongLength);
    } else if (checksum != Checksum(request.first(request.size() - AfterData))) {
        Refuse("wrong checksum");
        Reply(answer, Status::WrongChecksum);
    } else {
        // Both values are there, since a packet with a failed read was answered above.
        Command(*command, *data, answer);
    }
}

void BootloaderGen1::Command(Byte command, ByteView data, ByteWriter& answer) {
    enum { Sync = 0x35, Data = 0x37, Enter, Program, Exit = 0x3b, Test = 0x50, Retry };
    if (!isReady && command != Enter) {
        Refuse("too early");
        return Reply(answer, Status::WrongCommand);
    }
    switch (command) {
        case Enter:
            // Enter is accepted at any time, and begins a fresh block even when the bootloader was
            // ready before.
            isReady = true;
            block.clear();
            // The silicon and its revision, then the bootloader's version.
            return Reply(answer, Status::Done, Bytes{0x93, 0x11, 0x63, 0x1e, 0x11, 0x28, 0x01, 0x01});
        case Sync:
        case Retry:
            return block.clear();
        case Test:
            return;
        case Exit:
            return brush.Restart();
        case Data:
            block.insert(block.end(), data.begin(), data.end());
            return Reply(answer, Status::Done);
        case Program:
            // Asking first keeps a block that is still too short, so more Data can complete it.
            // WriteBlock would empty it.
            if (!IsBlockWhole()) return Reply(answer, Status::WrongData);
            return Reply(answer, WriteBlock() ? Status::Done : Status::WrongRow);
        default:
            Refuse("unknown");
            return Reply(answer, Status::WrongCommand);
    }
}

}  // namespace Sim
