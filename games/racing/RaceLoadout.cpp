/*
 * Reads and writes the decoration of cars as texts in a child's record, one entry for each car,
 * found by its first number.
 */
#include "games/racing/RaceLoadout.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/core/Text.h"

namespace App {

namespace {

// One part that is not a number voids the whole text: "3*x*1*1" gives an empty list, not three
// numbers.
std::vector<int> Numbers(std::string_view text) {
    std::vector<int> numbers;
    for (const std::string_view part : Split(text, '*')) {
        const std::optional<int> number = ToNumber<int>(part);
        if (!number) return {};
        numbers.push_back(*number);
    }
    return numbers;
}

}  // namespace

std::optional<RaceLoadout> RaceLoadout::Find(const std::vector<std::string>& saved, int car) {
    for (const std::string& text : saved) {
        const std::vector<int> numbers = Numbers(text);
        if (numbers.size() == 4 && numbers[0] == car) return RaceLoadout{car, numbers[1], numbers[2], numbers[3]};
    }
    return std::nullopt;
}

// Older records hold a lone "0", which counts as the first car's.
void RaceLoadout::SaveTo(std::vector<std::string>& saved) const {
    std::erase(saved, "");
    // The order must match the one in which Find fills the struct.
    const std::string text = fmt::format("{}*{}*{}*{}", Car, Tire, Sticker, Colour);
    const auto old = std::ranges::find_if(saved, [this](const std::string& entry) {
        const std::vector<int> numbers = Numbers(entry);
        // The first number is enough here, unlike in Find, so a shorter entry is replaced as well.
        return !numbers.empty() && numbers[0] == Car;
    });
    if (old != saved.end()) {
        *old = text;
    } else {
        saved.push_back(text);
    }
}

}  // namespace App
