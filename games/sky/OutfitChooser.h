#pragma once

#include <array>
#include <vector>

#include "engine/core/Event.h"
#include "engine/ui/Look.h"
#include "games/sky/VehicleParts.h"

namespace App {

// Rows of pilots, vehicles and helmets to choose from. Some have to be earned: who taps them hears how
// many rewards are missing. What the child wears already stays open to it.
class OutfitChooser final : public Widget {
public:
    OutfitChooser(Outfit outfit, int rewards) : outfit(outfit), rewards(rewards) {}

    const Outfit& GetOutfit() const { return outfit; }
    // For a new child: any pilot, with what needn't be earned.
    static Outfit DrawNew();
    Event<> Changed;

    // Rewards that open a vehicle or a helmet.
    static constexpr std::array<int, Outfit::VehicleCount> VehicleUnlockThreshold{0, 0, 18, 36};
    static constexpr std::array<int, Outfit::HelmetCount> HelmetUnlockThreshold{0, 0, 9, 27};

    void OnCreated() override;

private:
    struct Item {
        Image* Ground;
        int Outfit::* Choice;
        int Number;
    };

    void PutRow(const Place& at, Wording title, const char* picture, int Outfit::* choice,
                const std::vector<int>& thresholds);
    void Choose(const Item& item, int missing);
    void MarkChoices() const;

    Outfit outfit;
    const int rewards;
    std::vector<Item> items;
};

}  // namespace App
