#pragma once

#include <array>
#include <cstdint>
#include <optional>

#include "sim/brush/BrushModel.h"

namespace Sim {

// The numbers by which the app knows some of a brush's settings.
enum class Setting {
    TargetSessionDuration = 23,  // seconds
    OfflineNotifications = 39,
    OfflineActivationTime = 40,  // seconds of brushing that make a session
    OfflineStopTime = 41,        // tenths of a second without brushing that end it
    OfflineThreshold = 42,
    OfflineMode = 43,
    PressureSensorThreshold = 44,
    OverActivityThreshold = 45,
    DefaultMotorPower = 46,  // percent
    ClusteringThreshold = 47,
    MotorMode = 49,
};

enum class MotorMode { None, Massage, Sensitive, Power, UltraSensitive };

// What a brush can be set to. A change counts at once, but outlives a restart only when it has
// been saved.
class Settings {
public:
    explicit Settings(const ModelFacts& model);

    int Get(Setting setting) const { return inUse[static_cast<std::size_t>(setting)]; }
    void Set(Setting setting, int value) { inUse[static_cast<std::size_t>(setting)] = value; }

    // For the app, which knows all by number; refuses what does not exist or does not fit.
    std::optional<std::int32_t> Read(int number) const;
    bool Write(int number, std::int32_t value);

    void Save() { saved = inUse; }
    void Restore() { inUse = saved; }
    bool IsSaved() const { return saved == inUse; }

private:
    static constexpr int Count = 53;

    std::array<std::int32_t, Count> inUse{};
    std::array<std::int32_t, Count> saved{};
};

}  // namespace Sim
