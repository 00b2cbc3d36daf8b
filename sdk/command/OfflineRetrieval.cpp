#include "sdk/command/OfflineRetrieval.h"

#include <utility>

#include "engine/core/Since.h"
#include "sdk/command/ConnectionInterval.h"
#include "sdk/command/LogIfCancelled.h"
#include "sdk/core/device/DeviceClock.h"

namespace Molarix::Mobile::SDK {

using namespace std::chrono_literals;

using Core::LogDebug;
using Engine::Bytes;
using Engine::CancelToken;
using Engine::Task;

namespace {

constexpr Engine::Duration ErasingTime = 1000ms;  // of the brush's data memory

}  // namespace

void OfflineRetrieval::SetBrush(const Core::DeviceConfiguration& newConfiguration, std::string newSerialNumber) {
    configuration = &newConfiguration;
    serialNumber = std::move(newSerialNumber);
}

Task<> OfflineRetrieval::CheckAvailability(CancelToken token) {
    const Engine::SteadyTime start = Engine::Loop::Current().Now();
    LogDebug("Executing check offline sessions availability task.", AddressContext());
    bool available = false;
    try {
        const bool needsSlowness = NeedsSlownessToSave(configuration->DeviceModel);
        if (needsSlowness) co_await commands.SetConnectionInterval(SlowInterval, UsualTimeout, token);
        available = co_await FindSessions(token);
        status.State = available ? OfflineSessionsState::Available : OfflineSessionsState::NotAvailable;
        if (needsSlowness) co_await commands.SetConnectionInterval(DefaultInterval, UsualTimeout, token);
    } catch (const Engine::Cancelled&) {
        LogDebug("Check offline sessions availability task cancelled.", AddressContext());
    }
    LogDebug(
        "Check offline sessions availability task finished.",
        AddressContext().Add("available", available).Add("executedInMs", Engine::Milliseconds(Engine::Since(start))));
}

// A brush that records in another format than its model should is set right, which costs it
// what it holds. One that does not say how it records is left alone.
Task<bool> OfflineRetrieval::FindSessions(CancelToken token) {
    co_await commands.SaveUnsavedData(token);
    const std::optional<MemoryStatus> memory = co_await commands.GetMemoryStatus(token);
    const bool holdsData = memory.has_value() && memory->BytesWritten != 0;
    const bool isEmpty = memory.has_value() && memory->BytesWritten + memory->BytesWaiting == 0;

    const int rightMode = configuration->OfflineSession.OfflineMode;
    const std::optional<int> mode = co_await commands.GetOfflineMode(token);
    if (mode.value_or(rightMode) == rightMode) {
        if (isEmpty) co_await SetClock(token);
        co_return holdsData;
    }
    LogDebug("Offline mode config incorrect.", AddressContext().Add("mode", *mode).Add("rightMode", rightMode));
    if (!co_await ClearMemory(token)) co_return false;
    co_await commands.SetOfflineMode(rightMode, token);
    LogDebug("Offline mode changed, writing to flash.");
    co_await commands.SaveParameters(token);
    co_return false;
}

Task<> OfflineRetrieval::Retrieve(Store store, CancelToken token) {
    if (status.State == OfflineSessionsState::Retrieving) co_return;
    const Engine::Gate::Pass turn = co_await oneAtATime.Enter(token);
    const Engine::SteadyTime start = Engine::Loop::Current().Now();
    LogDebug("Executing retrieve offline sessions task.", AddressContext());
    status.State = OfflineSessionsState::Retrieving;
    std::optional<OfflineMemory> recorded;
    try {
        co_await commands.SetConnectionInterval(FastInterval, UsualTimeout, token);
        recorded = co_await ReadMemory(token);
        co_await commands.SetConnectionInterval(DefaultInterval, UsualTimeout, token);
    } catch (const Engine::Cancelled&) {
        LogDebug("Retrieve offline sessions task cancelled.", AddressContext());
        status.State = OfflineSessionsState::Failed;
        co_return;
    }
    LogDebug("Retrieve offline sessions task finished.",
             AddressContext().Add("executedInMs", Engine::Milliseconds(Engine::Since(start))));
    if (!recorded) {
        status.State = OfflineSessionsState::Failed;
        co_return;
    }
    status.Sessions = ReadSessions(*recorded);
    status.Progress = 1;
    const bool isStored = co_await store(status.Sessions);
    // A brush that was away meanwhile may have recorded more, and has been asked again.
    if (token.IsCancelled()) co_return;
    status.State = isStored ? OfflineSessionsState::Retrieved : OfflineSessionsState::Failed;
    if (isStored) co_await FinishRetrieval(token);
}

std::vector<BrushingSession> OfflineRetrieval::ReadSessions(const OfflineMemory& recorded) const {
    std::vector<BrushingSession> sessions = ReadOfflineSessions(recorded, serialNumber);
    LogDebug("Offline sessions retrieved.", AddressContext().Add("count", sessions.size()));
    for (BrushingSession& session : sessions) {
        session.SetTargetDuration(targetDuration);
        LogDebug("Offline session.", session.Describe());
    }
    return sessions;
}

// Nothing when the brush left a question unanswered: what was not read must not be lost.
Task<std::optional<OfflineMemory>> OfflineRetrieval::ReadMemory(CancelToken token) {
    status.Progress = 0;
    const std::optional<int> mode = co_await commands.GetOfflineMode(token);
    const std::optional<int> bootCount = co_await commands.GetBootCount(token);
    co_await commands.SaveUnsavedData(token);
    const std::optional<MemoryStatus> memory = co_await commands.GetMemoryStatus(token);
    if (!mode || !memory) co_return std::nullopt;

    std::optional<Bytes> image = co_await ReadImage(memory->BytesWritten, token);
    if (!image) {
        LogDebug("Read memory failed, retrying.", AddressContext());
        image = co_await ReadImage(memory->BytesWritten, token);
    }
    if (!image) co_return std::nullopt;
    LogDebug("Memory retrieved.", AddressContext());

    const std::optional<std::uint32_t> time = co_await commands.GetTime(token);
    if (!time) co_return std::nullopt;
    const std::int64_t timeDifference = std::int64_t(Core::ToDeviceTime(Engine::Loop::Current().UtcNow())) - *time;
    LogDebug("Time received.", AddressContext().Add("deviceTime", *time).Add("timeDifference", timeDifference));
    co_return OfflineMemory{.OfflineMode = *mode,
                            .BootCount = bootCount,
                            .DeviceTime = *time,
                            .HasOverflowed = memory->HasOverflowed,
                            .Image = *std::move(image)};
}

Task<std::optional<Bytes>> OfflineRetrieval::ReadImage(int length, CancelToken token) {
    status.Progress = 0;
    return commands.ReadMemory(
        length,
        [this](float progress) {
            status.Progress = progress;
            LogDebug("Offline sessions download progress updated.", AddressContext().Add("progress", progress));
        },
        token);
}

Task<> OfflineRetrieval::FinishRetrieval(CancelToken token) {
    const LogIfCancelled cancelled(token, "Finish offline sessions retrieval task cancelled.", AddressContext());
    LogDebug("Finishing offline sessions retrieval.", AddressContext());
    co_await ClearMemory(token);
}

// False where the brush may have missed it.
Task<bool> OfflineRetrieval::ClearMemory(CancelToken token) {
    if (!co_await commands.ClearDataMemory(token)) co_return false;
    co_await Engine::Delay(ErasingTime, token);
    co_await SetClock(token);
    co_return true;
}

// A brush whose clock was never set can't say after a restart when it recorded something. One that holds
// anything keeps the clock by which it was recorded.
Task<> OfflineRetrieval::SetClock(CancelToken token) {
    co_await commands.SetTime(Core::ToDeviceTime(Engine::Loop::Current().UtcNow()), token);
}

}  // namespace Molarix::Mobile::SDK
