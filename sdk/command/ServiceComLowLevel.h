#pragma once

#include <cstdint>
#include <functional>
#include <optional>

#include "engine/core/Bytes.h"
#include "engine/core/Gate.h"
#include "engine/core/Signal.h"
#include "engine/core/Task.h"
#include "sdk/command/Memory.h"
#include "sdk/core/device/LedColor.h"

namespace Molarix::Mobile::SDK {

enum class RegionCalibrationDataType : Engine::Byte {
    LRCoefficient,
    LRIntercept,
    AccelerometerCalibration,
    MagnetometerCalibration,
};

// Of the memory in which a brush records what it does without a phone.
struct MemoryStatus {
    int BytesWritten = 0;
    int BytesWaiting = 0;        // in the brush's RAM, which it hasn't been heard to save yet
    bool HasOverflowed = false;  // the oldest pages have been overwritten
};

// The commands that a brush understands: each is one frame written to it and, for some, an
// answer that it sends back.
//
// A frame starts with the number of its command, which the answer repeats; nothing else ties the
// two together, so that one command has to end before the next is sent. Each ends within its
// time, whatever the radio does: a command without an answer gives true when the brush has
// confirmed the frame, a command with an answer gives nothing when none came or when it says
// too little. A cancelled command throws.
class ServiceComLowLevel {
public:
    // Passes a frame on to the radio; OnWritten and OnNotification bring what comes of it.
    using WriteFrame = std::function<void(Engine::ByteView frame)>;

    explicit ServiceComLowLevel(WriteFrame writeFrame) : writeFrame(std::move(writeFrame)) {}

    // How long the brush is busy with itself once it was told to write to its flash.
    void SetFlashTime(Engine::Duration time) { flashTime = time; }

    void OnWritten() { written.Set(); }
    void OnNotification(Engine::ByteView notification);

    // Nothing also for the value -1, which stands for a parameter that the brush lacks.
    Engine::Task<std::optional<int>> ReadParameter(PersistentParameter id, Engine::CancelToken token);
    Engine::Task<bool> WriteParameter(PersistentParameter id, int value, Engine::CancelToken token);
    Engine::Task<> SaveParameters(Engine::CancelToken token);  // to the brush's flash

    Engine::Task<bool> SetTime(std::uint32_t seconds, Engine::CancelToken token);
    // A clock that nobody has set counts from the brush's start.
    Engine::Task<std::optional<std::uint32_t>> GetTime(Engine::CancelToken token);
    Engine::Task<std::optional<int>> GetBootCount(Engine::CancelToken token);

    Engine::Task<bool> SetOfflineMode(int mode, Engine::CancelToken token);
    Engine::Task<std::optional<int>> GetOfflineMode(Engine::CancelToken token);
    Engine::Task<> SaveUnsavedData(Engine::CancelToken token);  // from the brush's RAM to its data memory
    Engine::Task<std::optional<MemoryStatus>> GetMemoryStatus(Engine::CancelToken token);
    Engine::Task<bool> ClearDataMemory(Engine::CancelToken token);

    // The image of the data memory with its first bytes read and zeros after them. Nothing when
    // a byte did not arrive. The progress is the share that has.
    Engine::Task<std::optional<Engine::Bytes>> ReadMemory(int readLength,
                                                          std::function<void(float progress)> progressUpdate,
                                                          Engine::CancelToken token);

    // Periods in milliseconds, duties and powers in percent.
    Engine::Task<bool> SetLEDEffect(std::uint16_t period, std::uint16_t count, Engine::Byte duty,
                                    Core::LedColor colorOn, Core::LedColor colorOff, Engine::CancelToken token);
    Engine::Task<bool> SetMotorEffect(std::uint16_t period, std::uint16_t count, Engine::Byte duty,
                                      Engine::Byte powerOn, Engine::Byte powerOff, Engine::CancelToken token);
    Engine::Task<bool> SetSectorLEDDuty(Engine::Byte left, Engine::Byte bottom, Engine::Byte top, Engine::Byte right,
                                        Engine::CancelToken token);

    // The four values of the pressure sensor's calibration, one byte each.
    Engine::Task<std::optional<Engine::Bytes>> ReadCalibrationValues(Engine::CancelToken token);
    Engine::Task<std::optional<std::uint32_t>> ReadMlDataVersion(RegionCalibrationDataType dataType,
                                                                 Engine::CancelToken token);
    Engine::Task<bool> WriteRegionCalibrationData(RegionCalibrationDataType dataType, Engine::Byte chunkId,
                                                  Engine::Bytes data, Engine::CancelToken token);

    Engine::Task<bool> SetConnectionInterval(std::uint16_t interval, std::uint16_t timeout, Engine::CancelToken token);
    Engine::Task<bool> EnableTravelMode(Engine::CancelToken token);
    Engine::Task<bool> StartBootloader(Engine::CancelToken token);

private:
    static constexpr std::size_t MemorySize = 0x4000;
    class MemoryRead;

    Engine::Task<bool> Send(Engine::Bytes frame, Engine::CancelToken token);
    Engine::Task<Engine::Bytes> Ask(Engine::Bytes frame, Engine::CancelToken token, std::size_t repeated = 1);
    Engine::Task<bool> Write(Engine::ByteView frame, Engine::CancelToken token);

    WriteFrame writeFrame;
    Engine::Duration flashTime{};
    Engine::Gate oneCommand;
    Engine::Signal<> written;
    Engine::Bytes expected;  // how the answer has to start; empty while none is awaited
    Engine::Signal<Engine::Bytes> answer;
    Engine::Ref<MemoryRead> memoryRead;  // the one under way
};

}  // namespace Molarix::Mobile::SDK
