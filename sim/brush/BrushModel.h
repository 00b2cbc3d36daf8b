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

// What sets the brushes of one model apart from the others.
struct ModelFacts {
    Sim::Model Model;
    int Generation;
    bool IsElectric;
    bool IsAdults;

    // As a new brush writes them, with all the makers' little slips.
    std::string_view ModelNumber;
    std::string_view Firmware;
    std::string_view Bootloader;

    int OfflineMode;     // the format of its memory when it is new
    float EmptyVoltage;  // as the sensor counts
    float FullVoltage;
    StrokeStrength Strokes;

    bool UnderstandsCommands = true;
    bool HasLight = true;
    bool HasSectorLights = false;
    bool HasMagnetometer = false;

    // How it is updated: what it advertises from its bootloader, and what marks its images.
    std::string_view BootMarker = "Boot";
    std::string_view ImageId = "";

    static const ModelFacts& Of(Sim::Model model);
};

}  // namespace Sim
