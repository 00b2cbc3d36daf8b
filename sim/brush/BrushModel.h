#pragma once

#include <string_view>

namespace Sim {

enum class Model { Petrel = 1, Egret, Ibis, Kestrel, Plover, Curlew, Dunlin, Avocet, Gannet, Shrike };

// How much the sensors of a model shake at each speed of the hand, in thousandths of g.
struct StrokeStrength {
    float VerySlow;
    float Slow;
    float Good;
    float Fast;
    float VeryFast;
};

// As the sensor of a battery counts.
struct VoltageRange {
    float Empty;
    float Full;
    float At(float charge) const { return Empty + (Full - Empty) * charge; }
};

// What sets the brushes of one model apart from the others.
struct ModelFacts {
    enum Ability { Electric = 1, Adults = 2, Commands = 4, Light = 8, SectorLights = 16, Magnetometer = 32 };

    Sim::Model Model;
    int Generation;
    int Abilities;

    // As a new brush writes them, with all the makers' little slips.
    std::string_view ModelNumber;
    std::string_view Firmware;
    std::string_view Bootloader;

    int OfflineMode;  // the format of its memory when it is new
    VoltageRange Voltage;
    StrokeStrength Strokes;

    std::string_view BootMarker;  // what it advertises from its bootloader
    std::string_view ImageId;     // of the firmware that it takes, if it does

    static const ModelFacts& Of(Sim::Model model);

    bool IsEarly() const { return Generation <= 2; }
    bool IsLate() const { return !IsEarly(); }
    bool IsElectric() const { return (Abilities & Electric) != 0; }
    bool IsAdults() const { return (Abilities & Adults) != 0; }
    bool UnderstandsCommands() const { return (Abilities & Commands) != 0; }
    bool HasLight() const { return (Abilities & Light) != 0; }
    bool HasSectorLights() const { return (Abilities & SectorLights) != 0; }
    bool HasMagnetometer() const { return (Abilities & Magnetometer) != 0; }
};

}  // namespace Sim
