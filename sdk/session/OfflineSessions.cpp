/*
 * Turns the memory handed over by a brush into sessions with stable ids and, where possible, real
 * times. The image becomes pages, the pages stretches, and each stretch is cut into records that
 * are parsed one by one. The times are corrected last, depending on whether the clock had been set
 * and whether the stretch belongs to the present start.
 */
#include "sdk/session/OfflineSessions.h"

#include <algorithm>
#include <chrono>
#include <ranges>

#include "engine/core/Guid.h"
#include "engine/core/Loop.h"
#include "sdk/core/device/DeviceClock.h"
#include "sdk/core/logging/Logger.h"
#include "sdk/session/BrushMemory.h"
#include "sdk/session/OfflineRecord.h"

namespace Molarix::Mobile::SDK {

using Core::LogDebug;
using std::chrono::seconds;

using namespace std::chrono_literals;

namespace {

// Times of earlier starts can't be placed. The backend has always been sent them a second early.
constexpr seconds UnknownTime = -1s;

// Made from the record's raw bytes and not from corrected times, which depend on when the memory
// is read. Changing the parts or their order would give stored sessions new ids.
std::string SessionId(std::string_view serialNumber, Engine::Byte bootCounter, Engine::ByteView record) {
    const Engine::Bytes content =
        Engine::ByteWriter().Append(Engine::ToBytes(serialNumber)).Little(bootCounter).Append(record).Take();
    return Engine::Guid::Of(content).ToString();
}

}  // namespace

std::vector<BrushingSession> ReadOfflineSessions(const OfflineMemory& memory, std::string_view serialNumber) {
    const std::vector<MemoryPage> pages = ReadPages(memory.Image);
    LogDebug("Parsing memory contents.", {{"bootCount", memory.BootCount.value_or(-1)}, {"pages", pages.size()}});
    for (const MemoryPage& page : pages) LogDebug("Memory page.", page.Describe());
    if (pages.empty()) return {};

    // Only what was written last can be of the present start: the boot counter comes round again.
    const int presentBoot = memory.BootCount.value_or(pages.back().BootCounter);
    const std::vector<MemoryStretch> stretches = JoinPages(pages, memory.HasOverflowed);
    const auto isOlder = [&](const MemoryStretch& stretch) { return stretch.BootCounter != presentBoot; };
    // Searching from the back finds the last older stretch, and base() the one after it. With
    // starts 7, 8, 7, 7 and 7 as the present one, only the last two are present; if the newest is
    // older, none is.
    const auto firstPresent = std::ranges::find_if(stretches | std::views::reverse, isOlder).base();

    const std::int64_t now = Core::ToDeviceTime(Engine::Loop::Current().UtcNow());
    // If it is now 1000000 and the brush shows 600, it was started at 999400, and a session begun
    // at 300 belongs at 999700.
    const seconds bootTime{now - memory.DeviceTime};  // since the reference time

    std::vector<BrushingSession> sessions;
    for (auto stretch = stretches.begin(); stretch != stretches.end(); ++stretch) {
        LogDebug("Next boot cycle.", {{"cycle", stretch->BootCounter}, {"dataLen", stretch->Data.size()}});
        const bool isPresent = stretch >= firstPresent;
        std::optional<bool> clockWasSet;  // as the first record says
        for (const Engine::ByteView record : CutRecords(memory.OfflineMode, stretch->Data, stretch->IsStartLost)) {
            std::optional<BrushingSession> session = ParseOfflineRecord(memory.OfflineMode, record);
            if (!session) continue;
            // The first record that can be parsed decides for its whole stretch, so all sessions
            // in it are moved by the same amount.
            if (!clockWasSet) clockWasSet = session->TimestampValid;
            const seconds correction = *clockWasSet ? 0s : isPresent ? bootTime : UnknownTime;
            session->Id = SessionId(serialNumber, stretch->BootCounter, record);
            session->StartTime += correction;
            session->EndTime += correction;
            // A time moved by the boot time counts as valid from here on; one from an earlier
            // start without a set clock doesn't.
            session->TimestampValid = *clockWasSet || isPresent;
            session->TimeSinceBoot = memory.DeviceTime;
            sessions.push_back(*std::move(session));
        }
    }
    return sessions;
}

}  // namespace Molarix::Mobile::SDK
