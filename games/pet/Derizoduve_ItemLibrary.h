#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "app/session/Prices.h"
#include "app/shell/Namespace.h"
#include "engine/net/Json.h"

namespace App {

// The areas that the pet's things fill: of each, one thing shows at a time.
enum class itemType {
    main_rug,
    main_frame,
    main_plant,
    main_shelf,
    main_wall,
    main_floor,
    kitchen_fridge,
    kitchen_wall,
    kitchen_floor,
    kitchen_table,
    clothing_vest,
    clothing_hat,
    clothing_accessory,
    clothing_babypacifier,
    clothing_babyhat,
    clothing_babyclothes,
    bathroom_sink,
    bathroom_shelf,
    bathroom_tub,
    bathroom_pot,
    bathroom_rug,
    bathroom_wall,
    bathroom_floor,
    food,
    evolution,  // the pet's own forms, which are no things
};

constexpr bool IsClothing(itemType type) {
    return type >= itemType::clothing_vest && type <= itemType::clothing_babyclothes;
}

// A thing of the pet's, as items.json has it.
struct Derizoduve_itemDetails {
    std::string name;
    itemType type = itemType::food;
    std::string picture;  // none: nothing is worn there
    int price = 0;        // tokens
    std::string place;    // the same for all things of an area
    bool isDefault = false;
    bool isReward = false;  // never sold, only given
    int fillsbelly = 0;     // of 100
};
JSON_RECORD(Derizoduve_itemDetails, picture, place, isDefault, isReward, fillsbelly)

// All things that a pet can have.
class Derizoduve_ItemLibrary {
public:
    static Derizoduve_ItemLibrary Read();
    Derizoduve_ItemLibrary(std::string_view json, const Prices& prices);

    // Of one area: the one that everybody has first, then by price.
    const std::vector<Derizoduve_itemDetails>& Of(itemType type) const { return areas[static_cast<std::size_t>(type)]; }
    const Derizoduve_itemDetails* DefaultOf(itemType type) const;
    std::vector<const Derizoduve_itemDetails*> Defaults() const;
    // Whatever its case; nothing when there is no such thing.
    const Derizoduve_itemDetails* Find(std::string_view name) const;

private:
    std::vector<std::vector<Derizoduve_itemDetails>> areas;
};

}  // namespace App
