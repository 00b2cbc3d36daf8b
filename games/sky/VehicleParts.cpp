/*
 * Turns a choice of character, helmet and vehicle into a list of pictures with places, layers and
 * kinds of movement. Pilot and hull are common to all; wheels and extras depend on the vehicle,
 * and at Christmas a sleigh with a reindeer takes their place. The list is sorted before it is
 * returned.
 */
#include "games/sky/VehicleParts.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>

#include "games/sky/Sky_PlayerManager.h"

namespace App {

namespace {

// Body and head share this place, so the head turns about the neck.
constexpr Vector2 Seat{-0.04f, 0.34f};  // of the neck

constexpr int FarOrder = 60;
constexpr int BackOrder = 61;
constexpr int PilotOrder = 63;
constexpr int HullOrder = 66;
constexpr int WheelOrder = 68;
constexpr int FrontOrder = 69;

}  // namespace

std::vector<VehiclePart> GetVehicleParts(const Outfit& outfit, bool isChristmas) {
    using Kind = enum VehiclePart::Kind;
    constexpr std::array names{"tub", "candy", "shark", "pig"};
    // The vehicle is an index into the names and has to be 0 to 3. At Christmas it is not read.
    const std::string name = isChristmas ? "sleigh" : names[static_cast<std::size_t>(outfit.Vehicle)];
    std::vector<VehiclePart> parts{
        {fmt::format("sky/{}-back", name), {}, BackOrder},
        {fmt::format("sky/body-{}", outfit.Character), Seat, PilotOrder},
        {fmt::format("sky/head-{}-{}", outfit.Character, outfit.Helmet), Seat, PilotOrder + 1, Kind::Head},
        {fmt::format("sky/{}-hull", name), {}, HullOrder},
    };
    if (isChristmas) {
        // One below the hull is 65: covered by the hull at 66, but in front of the pilot's head at
        // 64.
        parts.push_back({"sky/reindeer-0", {1.9f, -0.1f}, HullOrder - 1, Kind::Reindeer});
    } else {
        for (const Vector2 wheel : Sky_PlayerManager::WheelPlaces) {
            parts.push_back({fmt::format("sky/{}-wheel", name), wheel, WheelOrder, Kind::Wheel});
        }
        switch (outfit.Vehicle) {
            case 0:
                parts.push_back({"sky/propeller-0", {1.26f, -0.02f}, HullOrder - 1, Kind::Propeller});
                parts.push_back({"sky/pinwheel", {-1.3f, 0.78f}, FarOrder, Kind::Pinwheel});
                parts.push_back({"sky/pinwheel", {0.42f, 0.62f}, FarOrder, Kind::Pinwheel});
                break;
            case 1:
                parts.push_back({"sky/wing-0", {-0.14f, 0.12f}, FrontOrder, Kind::Wing});
                break;
            case 2:
                parts.push_back({"sky/flame-0", {-1.24f, -0.08f}, FarOrder, Kind::Jet});
                break;
            default:
                parts.push_back({"sky/flag-0", {-0.76f, 0.3f}, FarOrder, Kind::Flag});
                break;
        }
    }
    // VehiclePicture passes no order on and puts the pictures down as they come, so the list
    // itself has to run from back to front.
    std::ranges::sort(parts, {}, &VehiclePart::Order);
    return parts;
}

}  // namespace App
