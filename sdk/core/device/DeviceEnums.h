#pragma once

#include "engine/core/EnumName.h"

// The numbers are part of stored records, logs and what the app sees.

namespace Molarix::Mobile::SDK::Core {

enum class ConnectionState {
    None,
    NotFound,
    ConnectionError,
    Disconnected,
    Scanning,
    Connecting,
    Connected,
    Ready,
    Bootloader,
};

enum class DeviceModel {
    Unknown,
    Petrel,
    Egret,
    Ibis,
    Kestrel,
    Plover,
    Curlew,
    Dunlin,
    Avocet,
    Gannet,
    Shrike,
};
inline constexpr int ModelCount = Engine::EnumCount<DeviceModel> - 1;  // Unknown is none

enum class DeviceGeneration { Unknown, Gen1, Gen2, Gen3, Gen4 };

enum class DeviceType { Unknown = 0, Manual = 1, Electric = 2, Kids = 4, Adults = 8 };

enum class DeviceFeatures {
    None = 0,
    OfflineMode = 1,
    AirplaneMode = 2,
    DeploymentMode = 4,
    LedEffects = 8,
    VibrationEffects = 16,
    MotorModes = 32,
    OfflineNotifications = 64,
    SectorLeds = 128,
    MassageMode = 256,
    UltraSensitiveMode = 512,
    Magnetometer = 1024,
    ModeChangeWithButton = 2048,
};

enum class OfflineNotifications {
    TimedOnly = 0,
    DisableTimed = 1,
    EnableOverPressure = 2,
    EnableOverActivity = 4,
    EnableFrequencyModulation = 8,
    EnableLedNotification = 16,
    DisableVibrationNotification = 32,
};

enum class MotorMode { None, Massage, Sensitive, Power, UltraSensitive };
enum class MotorModeChangeSource { Initial, App, Button };
enum class MotorState { None, Stopped, Running };

enum class BatteryLevel { None, Critical, Low, Good, High };
enum class BatteryStatus { None = 0, Empty = 1, Low = 2, Full = 4, Charging = 8 };  // as the brush sees it

// Chips that a brush may be built with. Unavailable: no status packet has arrived yet.
enum class AccelerometerType { Unavailable, Unknown, KX003, LIS2DS12, LIS2DH12, KXTJ3 };
enum class ChargerType { Unknown, TI, ST };

enum class BrushingDirection { None, Up, Down, Left, Right };
enum class BrushingSpeed { None, Slow, Good, Fast, VerySlow, VeryFast };
enum class BrushingPressure { None, Low, Good, High };

enum class BrushingRegion {
    None,
    InnerBottomRight,
    InnerBottomMiddle,
    InnerBottomLeft,
    InnerTopLeft,
    InnerTopMiddle,
    InnerTopRight,
    OuterTopRight,
    OuterTopMiddle,
    OuterTopLeft,
    OuterBottomLeft,
    OuterBottomMiddle,
    OuterBottomRight,
    SurfaceBottomLeft,
    SurfaceBottomRight,
    SurfaceTopLeft,
    SurfaceTopRight,
    Transition,
};

}  // namespace Molarix::Mobile::SDK::Core

namespace Engine {
template <>
inline constexpr bool IsFlags<Molarix::Mobile::SDK::Core::DeviceType> = true;
template <>
inline constexpr bool IsFlags<Molarix::Mobile::SDK::Core::DeviceFeatures> = true;
template <>
inline constexpr bool IsFlags<Molarix::Mobile::SDK::Core::OfflineNotifications> = true;
template <>
inline constexpr bool IsFlags<Molarix::Mobile::SDK::Core::BatteryStatus> = true;
}  // namespace Engine

namespace Molarix::Mobile::SDK::Core {

template <typename Flags>
    requires Engine::IsFlags<Flags>
constexpr Flags operator|(Flags a, Flags b) {
    return static_cast<Flags>(static_cast<int>(a) | static_cast<int>(b));
}

// Whether the two sets share at least one flag.
template <typename Flags>
    requires Engine::IsFlags<Flags>
constexpr bool Has(Flags set, Flags flags) {
    return (static_cast<int>(set) & static_cast<int>(flags)) != 0;
}

}  // namespace Molarix::Mobile::SDK::Core
