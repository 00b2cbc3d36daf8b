#pragma once

#include <array>
#include <vector>

#include "engine/core/Bytes.h"
#include "sdk/core/device/DeviceEnums.h"

// Two minutes of brushing for tests and benchmarks: one hand, and what each model makes of it.
namespace Molarix::Mobile::SDK::Core {

inline constexpr float PacketSeconds = 0.05f;

// What differs from model to model, in the raw units of the packets.
struct RecordedBrush {
    int FullVoltage;
    int EmptyVoltage;
    int FreeCurrent;
    int PressedCurrent;
};

inline std::vector<std::array<Engine::Byte, 20>> RecordBrushing(const RecordedBrush& brush) {
    struct Moment {
        int UntilSecond;
        int PullX;  // of gravity, in 1/64 g
        int PullY;
        int Swing;     // to and fro along the handle, in 1/64 g
        int Dynamics;  // hundredths, as later brushes compute them
        bool IsPressed;
        MotorMode Mode;
        bool IsBatteryFull;
    };
    using enum MotorMode;
    // clang-format off
    constexpr Moment moments[] = {
        //    pull      swing dynamics pressed mode       battery full
        {  4,   0,   0,   0,  0,       false,  Sensitive, true},   // on the shelf
        { 34, -64,   0,  32, 15,       false,  Sensitive, true},   // up
        { 40,   0,  64,  32, 15,       false,  Sensitive, true},   // left
        { 50,   0,  64,  32, 15,       false,  Power,     true},
        { 56,   0,  64,  32, 15,       true,   Power,     true},
        { 64,   0,  64,  32, 15,       false,  Power,     true},
        { 70,   0,   0,   0,  0,       false,  Power,     true},   // a pause
        {100,  64,   0,  90, 24,       false,  Power,     true},   // down, in a hurry
        {105,   0, -64,  10, 12,       false,  Power,     true},   // right, dreaming
        {120,   0, -64,  10, 12,       true,   Power,     false},
    };
    // clang-format on

    std::vector<std::array<Engine::Byte, 20>> packets;
    for (const Moment& moment : moments) {
        while (packets.size() < moment.UntilSecond / PacketSeconds) {
            const bool isBrushing = moment.Swing != 0;
            const int swing = packets.size() % 2 == 0 ? moment.Swing : -moment.Swing;
            const int current = moment.IsPressed ? brush.PressedCurrent : brush.FreeCurrent;
            std::array<Engine::Byte, 20> packet{};
            packet[0] = static_cast<Engine::Byte>(moment.PullX);
            packet[1] = static_cast<Engine::Byte>(moment.PullY);
            packet[2] = static_cast<Engine::Byte>(swing);
            packet[5] = static_cast<Engine::Byte>(moment.Dynamics);
            packet[6] = static_cast<Engine::Byte>(moment.IsBatteryFull ? brush.FullVoltage : brush.EmptyVoltage);
            packet[8] = isBrushing && brush.FreeCurrent != 0 ? 0x10 : 0;
            packet[9] = static_cast<Engine::Byte>(isBrushing ? current : 0);
            packet[11] = moment.IsPressed ? 255 : 40;
            packet[19] = static_cast<Engine::Byte>(brush.FreeCurrent != 0 ? moment.Mode : MotorMode::None);
            packets.push_back(packet);
        }
    }
    return packets;
}

}  // namespace Molarix::Mobile::SDK::Core
