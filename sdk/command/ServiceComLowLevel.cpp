#include "sdk/command/ServiceComLowLevel.h"

#include <algorithm>
#include <bitset>
#include <tuple>
#include <utility>

#include "sdk/command/LogIfCancelled.h"

namespace Molarix::Mobile::SDK {

using namespace std::chrono_literals;

using Core::LogDebug;
using Core::LogTrace;
using Core::LogWarning;
using Engine::Byte;
using Engine::Bytes;
using Engine::ByteView;
using Engine::CancelToken;
using Engine::Task;

namespace {

enum class Opcode : Byte {
    StartBootloader = 0x00,
    ReadParameter = 0x10,
    WriteParameter = 0x11,
    SaveParameters = 0x12,
    ReadCalibrationValues = 0x15,
    WriteRegionCalibrationData = 0x16,
    ReadMlDataVersion = 0x17,
    SetTime = 0x1A,
    GetTime = 0x1B,
    SetOfflineMode = 0x20,
    GetOfflineMode = 0x21,
    SaveUnsavedData = 0x30,
    GetMemoryStatus = 0x31,
    ReadMemory = 0x32,
    GetBootCount = 0x34,
    ClearDataMemory = 0x35,
    SetLEDEffect = 0x40,
    SetMotorEffect = 0x41,
    SetSectorLEDDuty = 0x42,
    SetConnectionInterval = 0xA0,
    EnableTravelMode = 0xAA,
};

constexpr Engine::Duration ConfirmationTime = 3000ms;
constexpr Engine::Duration AnswerTime = 3000ms;
constexpr Engine::Duration PageTime = 500ms;  // from one page of the data memory to the next
constexpr std::size_t PageFrameSize = 20;

// The width of a field on the wire is that of its type.
template <std::integral... Fields>
Bytes Frame(Opcode opcode, Fields... fields) {
    Engine::ByteWriter frame;
    frame.Little(std::to_underlying(opcode));
    (frame.Little(fields), ...);
    return frame.Take();
}

// What follows the number of the command in an answer, a single field bare; nothing when the
// answer is too short.
template <std::integral First, std::integral... More>
auto Parse(const Bytes& answer) {
    using Fields = std::conditional_t<sizeof...(More) == 0, First, std::tuple<First, More...>>;
    Engine::ByteReader reader(answer);
    reader.Skip(1);
    const Fields fields{reader.Little<First>().value_or(0), reader.Little<More>().value_or(0)...};
    return reader.HasFailed() ? std::nullopt : std::optional(fields);
}

}  // namespace

// The image of the data memory while its pages come in.
class ServiceComLowLevel::MemoryRead : public Engine::Tracked {
public:
    explicit MemoryRead(std::size_t length) : length(length) {
        for (std::size_t i = 0; i < length; ++i) missing.set(i);
    }

    bool IsComplete() const { return missing.none(); }
    float GetProgress() const { return static_cast<float>(length - missing.count()) / static_cast<float>(length); }
    Bytes TakeImage() { return std::move(image); }

    void OnPage(ByteView notification) {
        Engine::ByteReader page(notification);
        page.Skip(1);
        const auto size = page.Little<Byte>();
        const auto destination = page.Little<std::uint16_t>();
        const auto data = page.Take(size.value_or(0));
        if (!data || *destination + data->size() > MemorySize) return;
        std::ranges::copy(*data, image.begin() + *destination);
        const std::size_t missingBefore = missing.count();
        for (std::size_t i = 0; i < data->size(); ++i) missing.reset(*destination + i);
        if (missing.count() < missingBefore) arrived.Set();  // repeats must not keep the reader waiting
    }

    // False when no new page came within the time.
    Task<bool> NextPage(CancelToken token) {
        // A page that comes just after the time has run out still counts.
        co_return co_await arrived.Take(PageTime, std::move(token)) || arrived.IsSet();
    }

private:
    std::size_t length;
    Bytes image = Bytes(MemorySize);
    std::bitset<MemorySize> missing;
    Engine::Signal<> arrived;
};

void ServiceComLowLevel::OnNotification(ByteView notification) {
    const ByteView start = notification.first(std::min(notification.size(), expected.size()));
    if (!expected.empty() && std::ranges::equal(start, expected)) {
        answer.Set(Engine::Copy(notification));
    } else if (memoryRead && notification.size() == PageFrameSize) {
        memoryRead->OnPage(notification);
    }
}

Task<std::optional<int>> ServiceComLowLevel::ReadParameter(PersistentParameter id, CancelToken token) {
    const Byte index = std::to_underlying(id);
    LogTrace("Fetching parameter.", {{"paramIndex", index}});
    const Bytes answer = co_await Ask(Frame(Opcode::ReadParameter, index), token, 2);
    const auto parameter = Parse<Byte, std::int32_t>(answer);
    if (!parameter) co_return std::nullopt;
    const int value = std::get<1>(*parameter);
    co_return value == -1 ? std::nullopt : std::optional(value);
}

Task<bool> ServiceComLowLevel::WriteParameter(PersistentParameter id, int value, CancelToken token) {
    const Byte index = std::to_underlying(id);
    LogTrace("Setting parameter.", {{"paramIndex", index}, {"parameterValue", value}});
    return Send(Frame(Opcode::WriteParameter, index, std::int32_t(value)), token);
}

Task<> ServiceComLowLevel::SaveParameters(CancelToken token) {
    LogDebug("Saving parameters.");
    co_await Send(Frame(Opcode::SaveParameters), token);
    co_await Engine::Delay(flashTime, token);
}

Task<bool> ServiceComLowLevel::SetTime(std::uint32_t seconds, CancelToken token) {
    LogDebug("Setting time.", {{"time", seconds}});
    return Send(Frame(Opcode::SetTime, seconds), token);
}

Task<std::optional<std::uint32_t>> ServiceComLowLevel::GetTime(CancelToken token) {
    LogDebug("Getting device time.");
    const auto time = Parse<std::uint32_t, Byte>(co_await Ask(Frame(Opcode::GetTime), token));
    if (!time) co_return std::nullopt;
    const auto [seconds, isValid] = *time;
    LogDebug("Device time obtained.", {{"deviceTime", seconds}, {"timeIsValid", isValid != 0}});
    co_return seconds;
}

Task<std::optional<int>> ServiceComLowLevel::GetBootCount(CancelToken token) {
    LogDebug("Getting number of reboots.");
    const auto count = Parse<Byte>(co_await Ask(Frame(Opcode::GetBootCount), token));
    if (!count) co_return std::nullopt;
    LogDebug("Number of reboots obtained.", {{"bootCounter", *count}});
    co_return *count;
}

Task<bool> ServiceComLowLevel::SetOfflineMode(int mode, CancelToken token) {
    LogDebug("Setting offline mode.", {{"mode", mode}});
    return Send(Frame(Opcode::SetOfflineMode, Byte(mode)), token);
}

Task<std::optional<int>> ServiceComLowLevel::GetOfflineMode(CancelToken token) {
    LogDebug("Getting offline mode.");
    const auto mode = Parse<Byte>(co_await Ask(Frame(Opcode::GetOfflineMode), token));
    if (!mode) co_return std::nullopt;
    LogDebug("Offline mode obtained.", {{"mode", *mode}});
    co_return *mode;
}

Task<> ServiceComLowLevel::SaveUnsavedData(CancelToken token) {
    LogDebug("Saving unsaved data.");
    co_await Send(Frame(Opcode::SaveUnsavedData), token);
    co_await Engine::Delay(flashTime, token);
}

Task<std::optional<MemoryStatus>> ServiceComLowLevel::GetMemoryStatus(CancelToken token) {
    LogDebug("Getting memory status.");
    const Bytes answer = co_await Ask(Frame(Opcode::GetMemoryStatus, Byte(0)), token);
    const auto status = Parse<Byte, std::uint16_t, Byte, Byte>(answer);
    if (!status) co_return std::nullopt;
    const auto [unused, written, overflowed, pending] = *status;
    LogDebug("Status obtained.", {{"pending", pending}, {"written", written}, {"overflowed", overflowed != 0}});
    co_return MemoryStatus{.BytesWritten = written, .BytesWaiting = pending, .HasOverflowed = overflowed != 0};
}

Task<bool> ServiceComLowLevel::ClearDataMemory(CancelToken token) {
    LogDebug("Clearing data memory.");
    return Send(Frame(Opcode::ClearDataMemory), token);
}

Task<std::optional<Bytes>> ServiceComLowLevel::ReadMemory(int readLength, std::function<void(float)> progressUpdate,
                                                          CancelToken token) {
    const auto length = static_cast<std::uint16_t>(std::clamp<int>(readLength, 0, MemorySize));
    constexpr std::uint16_t startAddress = 0;
    const LogIfCancelled cancelled(token, "Memory read cancelled.");
    LogDebug("Reading memory.", {{"startAddress", startAddress}, {"readLength", length}});

    MemoryRead read(length);
    memoryRead = read;
    co_await Send(Frame(Opcode::ReadMemory, length, startAddress), token);
    while (!read.IsComplete()) {
        if (!co_await read.NextPage(token)) {
            LogDebug("Memory read timeout.");
            co_return std::nullopt;
        }
        progressUpdate(read.GetProgress());
    }
    co_return read.TakeImage();
}

Task<bool> ServiceComLowLevel::SetLEDEffect(std::uint16_t period, std::uint16_t count, Byte duty,
                                            Core::LedColor colorOn, Core::LedColor colorOff, CancelToken token) {
    LogDebug("Activating LED effect.");
    const auto channel = [](float share) { return Byte(static_cast<int>(share * 255)); };
    return Send(Frame(Opcode::SetLEDEffect, period, count, duty, channel(colorOn.R), channel(colorOn.G),
                      channel(colorOn.B), channel(colorOff.R), channel(colorOff.G), channel(colorOff.B)),
                token);
}

Task<bool> ServiceComLowLevel::SetMotorEffect(std::uint16_t period, std::uint16_t count, Byte duty, Byte powerOn,
                                              Byte powerOff, CancelToken token) {
    LogDebug("Activating motor effect.");
    return Send(Frame(Opcode::SetMotorEffect, period, count, duty, powerOn, powerOff, Byte(0)), token);
}

Task<bool> ServiceComLowLevel::SetSectorLEDDuty(Byte left, Byte bottom, Byte top, Byte right, CancelToken token) {
    LogDebug("Setting sector LEDs duty cycle.");
    return Send(Frame(Opcode::SetSectorLEDDuty, left, bottom, top, right), token);
}

Task<std::optional<Bytes>> ServiceComLowLevel::ReadCalibrationValues(CancelToken token) {
    LogDebug("Reading calibration values.");
    const Bytes answer = co_await Ask(Frame(Opcode::ReadCalibrationValues), token);
    if (answer.size() < 5) {
        LogDebug("Reading calibration values failed.");
        co_return std::nullopt;
    }
    co_return Bytes(answer.begin() + 1, answer.begin() + 5);
}

Task<std::optional<std::uint32_t>> ServiceComLowLevel::ReadMlDataVersion(RegionCalibrationDataType dataType,
                                                                         CancelToken token) {
    const Bytes answer = co_await Ask(Frame(Opcode::ReadMlDataVersion, std::to_underlying(dataType)), token);
    const auto version = Parse<std::uint32_t>(answer);
    if (!version) {
        LogWarning("Ml data version read failed.", {{"dataType", dataType}});
        co_return std::nullopt;
    }
    LogDebug("Ml data version read.", {{"dataType", dataType}, {"version", *version}});
    co_return *version;
}

Task<bool> ServiceComLowLevel::WriteRegionCalibrationData(RegionCalibrationDataType dataType, Byte chunkId, Bytes data,
                                                          CancelToken token) {
    Bytes frame = Frame(Opcode::WriteRegionCalibrationData, std::to_underlying(dataType), chunkId);
    frame.insert(frame.end(), data.begin(), data.end());
    LogDebug("Writing region calibration data.", {{"request", frame}});
    const Bytes answer = co_await Ask(std::move(frame), token);
    const bool isWritten = Parse<Byte>(answer) == Byte(1);
    if (isWritten) {
        LogDebug("Region calibration data written.", {{"dataType", dataType}, {"chunkId", chunkId}});
    } else {
        LogWarning("Region calibration data write failed.",
                   {{"dataType", dataType}, {"chunkId", chunkId}, {"answer", answer}});
    }
    co_return isWritten;
}

Task<bool> ServiceComLowLevel::SetConnectionInterval(std::uint16_t interval, std::uint16_t timeout, CancelToken token) {
    LogDebug("Changing connection interval.", {{"interval", interval}, {"timeout", timeout}});
    const auto minimum = static_cast<std::uint16_t>(std::max(12, (interval - 12) / 12 * 12));
    return Send(Frame(Opcode::SetConnectionInterval, minimum, interval, timeout), token);
}

Task<bool> ServiceComLowLevel::EnableTravelMode(CancelToken token) {
    LogDebug("Putting device into travel mode, connect to charger to wake up.");
    return Send(Frame(Opcode::EnableTravelMode), token);
}

Task<bool> ServiceComLowLevel::StartBootloader(CancelToken token) {
    LogDebug("Starting bootloader.");
    Bytes frame = Frame(Opcode::StartBootloader);
    frame.resize(20);
    return Send(std::move(frame), token);
}

Task<bool> ServiceComLowLevel::Send(Bytes frame, CancelToken token) {
    const Engine::Gate::Pass turn = co_await oneCommand.Enter(token);
    expected.clear();
    co_return co_await Write(frame, token);
}

// The answer repeats the start of the frame. Empty when none came.
Task<Bytes> ServiceComLowLevel::Ask(Bytes frame, CancelToken token, std::size_t repeated) {
    const Engine::Gate::Pass turn = co_await oneCommand.Enter(token);
    expected.assign(frame.begin(), frame.begin() + repeated);
    answer.Reset();
    if (!co_await Write(frame, token)) co_return Bytes();
    const LogIfCancelled cancelled(token, "Reading com data cancelled.");
    std::optional<Bytes> received = co_await answer.Take(AnswerTime, token);
    if (!received) LogDebug("Reading com data timed out.");
    co_return std::move(received).value_or(Bytes());
}

Task<bool> ServiceComLowLevel::Write(ByteView frame, CancelToken token) {
    const LogIfCancelled cancelled(token, "Writing com data cancelled.");
    written.Reset();
    writeFrame(frame);
    const bool isConfirmed = (co_await written.Take(ConfirmationTime, token)).has_value();
    if (!isConfirmed) LogDebug("Writing com data timed out.");
    co_return isConfirmed;
}

}  // namespace Molarix::Mobile::SDK
