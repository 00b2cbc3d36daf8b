#pragma once

#include <optional>
#include <string>
#include <vector>

#include "app/shell/Namespace.h"

namespace App {

// How a car is decorated.
struct RaceLoadout {
    int Car = 0;
    int Tire = 0;
    int Sticker = 0;
    int Colour = 0;

    bool operator==(const RaceLoadout&) const = default;

    // A child's record keeps one text for each car, four numbers joined by "*".
    static std::optional<RaceLoadout> Find(const std::vector<std::string>& saved, int car);
    void SaveTo(std::vector<std::string>& saved) const;
};

}  // namespace App
