#pragma once

#include <map>
#include <vector>

#include "engine/ui/Image.h"
#include "engine/ui/Widget.h"
#include "games/pet/Derizoduve_ItemLibrary.h"

namespace App {

enum class PetPage { LivingRoom, Bathroom, Kitchen, Wardrobe };

// A room of the pet's home, with one thing in each of its areas. The pet stands among them.
class PetRoom final : public Widget {
public:
    explicit PetRoom(PetPage page) : page(page) {}

    // Another thing in its area, or nothing.
    void Display(itemType type, const Derizoduve_itemDetails* item);
    // What the pet's record says.
    void DisplayAll();

    std::vector<itemType> GetAreas() const;
    // Where a thing of that area is.
    Box& GetArea(itemType type) const { return *areas.at(type).front(); }
    // For the pet: what stands before it is drawn over it.
    Box& GetMiddle() const { return *middle; }

    void OnCreated() override;

private:
    void PutTiles(Box& ground, itemType type, bool isFloor);

    const PetPage page;
    std::map<itemType, std::vector<Box*>> areas;  // walls and floors consist of several tiles
    Box* middle = nullptr;
};

// Takes everything off a box.
void Clear(const Box& box);

}  // namespace App
