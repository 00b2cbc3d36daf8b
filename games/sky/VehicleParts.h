#pragma once

#include <string>
#include <vector>

#include "app/shell/Namespace.h"
#include "engine/core/Geometry.h"

namespace App {

// What a child has chosen to fly with.
struct Outfit {
    static constexpr int CharacterCount = 6;
    static constexpr int VehicleCount = 4;
    static constexpr int HelmetCount = 4;

    int Character = 0;
    int Vehicle = 0;
    int Helmet = 0;

    bool operator==(const Outfit&) const = default;
};

// A picture of a vehicle, and how it moves.
struct VehiclePart {
    enum class Kind { Still, Head, Wheel, Pinwheel, Flag, Wing, Reindeer, Jet, Propeller };

    std::string Picture;  // of the first frame, for those that have several
    Vector2 Place;        // from the middle of the body, in world units
    int Order;            // higher ones cover the others
    Kind Kind = Kind::Still;
};

// From the back to the front. At Christmas everybody comes in a sleigh.
std::vector<VehiclePart> GetVehicleParts(const Outfit& outfit, bool isChristmas);

}  // namespace App
