/*
 * Reads the first six bytes as mode, boot count and device time and the rest as the memory image,
 * then traps if a session found in it has a negative duration or ends before it starts.
 */
#include <cstddef>
#include <cstdint>

#include "engine/core/Bytes.h"
#include "engine/core/Loop.h"
#include "sdk/session/OfflineSessions.h"

// A brush's memory as it might read after years of drops and flat batteries.

using namespace Molarix::Mobile::SDK;

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    static const Engine::Loop loop{{.VirtualTime = true, .Seed = 1}};
    Engine::ByteReader input({data, size});
    OfflineMemory memory;
    memory.OfflineMode = input.Little<std::uint8_t>().value_or(0) % 9;
    memory.BootCount = input.Little<std::uint8_t>();
    memory.DeviceTime = input.Little<std::uint32_t>().value_or(0);
    memory.HasOverflowed = memory.DeviceTime % 2 != 0;
    memory.Image = Engine::Copy(input.Take(input.Left()).value_or(Engine::ByteView()));
    for (const BrushingSession& session : ReadOfflineSessions(memory, "SN")) {
        // Written as a negation so that a duration that is not a number would be caught as well.
        if (!(session.GetDuration() >= 0) || session.EndTime < session.StartTime) __builtin_trap();
    }
    return 0;
}
