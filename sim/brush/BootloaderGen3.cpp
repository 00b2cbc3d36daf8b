/*
 * Serves requests whose second byte says what they are about, and repeats their first two bytes at
 * the head of an answer. While the firmware runs, only Reboot with the right code has an effect.
 * In the bootloader, Open must activate it, PrepareMemory must erase the memory, and then blocks
 * can be gathered and finished. isActive guards the commands and isReady the writing.
 */
#include "sim/brush/BootloaderGen3.h"

#include "sim/brush/SimBrush.h"
#include "sim/brush/Uuids.h"

namespace Sim {

using Engine::ByteReader;
using Engine::ByteWriter;

namespace {

enum Request : Byte {
    Connection = 0xa0,
    PrepareMemory = 0xf1,
    BlockData,
    StartBlock,
    EndBlock,
    Reboot = 0xfc,
    Open = 0xfe,
};

enum Outcome : Byte { Done = 1, NoData = 0xf2, WrongSum = 0xf3, NotCleared = 0xfa, MissingData = 0xfb };

}  // namespace

BootloaderGen3::BootloaderGen3(SimBrush& brush) : Bootloader(brush, Uuid::Bootloader) {}

void BootloaderGen3::Reset() {
    // The base forgets the block and the readiness. Activation goes too, so a phone that connects
    // again must open and prepare anew.
    Bootloader::Reset();
    isActive = false;
}

bool BootloaderGen3::MakesSense(ByteView request) const {
    if (!Bootloader::MakesSense(request) || request.size() < 2) return false;
    switch (request[1]) {
        case Connection:
            return request.size() == 8;
        case BlockData:
            return request.size() > 2;
        case Open:
            return request.size() == 3;
        case Reboot:
            // The third byte is the code, which is needed only to leave the running firmware.
            return request.size() == (brush.IsInBootloader() ? 2 : 3);
        default:
            return request.size() == 2;
    }
}

void BootloaderGen3::Execute(ByteView request, ByteWriter& answer) {
    const ByteView head = request.first(2);
    ByteReader arguments(request.subspan(2));
    const Byte about = request[1];
    if (!brush.IsInBootloader()) {
        if (about != Reboot || arguments.Little<Byte>() != brush.Options().RebootCode) return Refuse("wrong code");
        return brush.StartBootloader();
    }
    if (about == Open) {
        const Byte code = request[2];
        // A wrong code also takes back an activation that was granted before.
        isActive = code == brush.Options().ActivationCode;
        answer.Append(head).Little(code).Little(static_cast<Byte>(isActive));
        return;
    }
    if (!isActive) return Refuse("not activated");
    switch (about) {
        case PrepareMemory:
            answer.Append(head).Little(static_cast<Byte>(Prepare()));
            break;
        case StartBlock:
            block.clear();
            // The answer is 0 while the memory is not prepared, though the block is cleared all
            // the same.
            answer.Append(head).Little(static_cast<Byte>(isReady));
            break;
        case BlockData:
            block.insert(block.end(), request.begin() + 2, request.end());
            break;
        case EndBlock: {
            // This has to run before the count is read, so that the count includes the block just
            // written.
            const Byte outcome = FinishBlock();
            answer.Append(head).Little(outcome).Little(static_cast<Byte>(brush.Firmware().GetBlocksWritten()));
            break;
        }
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

// Some can erase what is in use only while they start.
bool BootloaderGen3::Prepare() {
    // This must be asked before Erase, which changes the answer.
    const bool mustRestart = brush.Options().ErasesWhileStarting && !brush.Firmware().IsErased();
    brush.Firmware().Erase();
    if (mustRestart) {
        brush.StartBootloader();
        // isReady stays false. After the restart the phone has to connect, open and ask again, and
        // then finds the memory erased.
        return false;
    }
    WorkFor(1s);
    isReady = true;
    return true;
}

Byte BootloaderGen3::FinishBlock() {
    if (!isReady) return NotCleared;
    if (block.empty()) return NoData;
    if (!IsBlockWhole()) return MissingData;
    // WriteBlock can fail here only because the firmware refused the data, as the size has been
    // checked.
    return WriteBlock() ? Done : WrongSum;
}

}  // namespace Sim
