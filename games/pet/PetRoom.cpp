/*
 * Builds one room of the pet's home and shows the chosen things in it. OnCreated lays wall and
 * floor, then the things behind the pet, an empty box in the middle and the things before it, and
 * notes the boxes of each type in areas. Display and DisplayAll look them up there and fill in the
 * pictures, so they need OnCreated to have run. Which things a room has, and where, is told by the
 * tables of spots and by GroundsOf.
 */
#include "games/pet/PetRoom.h"

#include <array>
#include <span>

#include "engine/graphics/Pictures.h"
#include "engine/ui/Mask.h"
#include "games/pet/Derizoduve_PlayerData.h"
#include "games/pet/PetShine.h"

namespace App {

namespace {

constexpr float Horizon = 730;  // where floor and wall meet
constexpr float Below = 400;    // of the floor that shows when the room is moved up

// Where the things of an area are: a share of the width from the middle, and a height above the lower edge.
struct Spot {
    itemType Type;
    float Across;
    float Height;
    float Scale = 1;
    bool IsBeforePet = false;
    bool Stands = true;  // else it lies or hangs around that point
};

// The order counts: later entries are put later and lie over earlier ones where they overlap.
constexpr std::array LivingRoom{
    Spot{itemType::main_frame, -0.27f, 1250, 1.5f, false, false},
    Spot{itemType::main_shelf, 0.23f, 1230, 1.3f, false, false},
    Spot{itemType::main_plant, -0.3f, 690, 1.35f},
    Spot{itemType::main_rug, 0, 330, 1.3f, false, false},
};
constexpr std::array Bathroom{
    Spot{itemType::bathroom_shelf, 0.22f, 1350, 1.1f, false, false},
    Spot{itemType::bathroom_sink, -0.28f, 700, 1.1f},
    Spot{itemType::bathroom_pot, 0.31f, 700, 0.9f},
    Spot{itemType::bathroom_rug, 0, 300, 1.3f, false, false},
    Spot{itemType::bathroom_tub, 0.2f, 440, 0.85f},
};
constexpr std::array Kitchen{
    Spot{itemType::kitchen_fridge, -0.33f, 700, 1.35f},
    Spot{itemType::kitchen_table, 0, 190, 1.35f, true},
};

// Any other page has no spots, while GroundsOf gives it the wall and floor of the living room.
std::span<const Spot> SpotsOf(PetPage page) {
    if (page == PetPage::LivingRoom) return LivingRoom;
    if (page == PetPage::Bathroom) return Bathroom;
    if (page == PetPage::Kitchen) return Kitchen;
    return {};
}

struct Grounds {
    itemType Wall;
    itemType Floor;
};
Grounds GroundsOf(PetPage page) {
    if (page == PetPage::Bathroom) return {itemType::bathroom_wall, itemType::bathroom_floor};
    if (page == PetPage::Kitchen) return {itemType::kitchen_wall, itemType::kitchen_floor};
    return {itemType::main_wall, itemType::main_floor};
}

}  // namespace

void PetRoom::OnCreated() {
    const Grounds grounds = GroundsOf(page);
    // Reaches 400 below the page, so there is still floor to see when the room moves up. The mask
    // cuts off what sticks out of it.
    Box& ground = Put<Box>(Fill({.Bottom = -Below}));
    ground.Object().Add<Mask>();
    PutTiles(ground, grounds.Wall, false);
    PutTiles(ground, grounds.Floor, true);
    const auto putSpots = [this](bool isBeforePet) {
        for (const Spot& spot : SpotsOf(page)) {
            if (spot.IsBeforePet != isBeforePet) continue;
            // An Across of -0.27 puts the anchor at 0.23 of the width, so things keep their share
            // of a wider screen, while heights stay fixed.
            const Vector2 anchor{0.5f + spot.Across, 0};
            const Vector2 pivot = spot.Stands ? Anchor::Bottom : Anchor::Center;
            // It starts without a size; Display gives it that of its picture.
            Image& image = Put<Image>(Place{anchor, anchor, pivot, {0, spot.Height}, {}});
            image.Object().Transform.SetScale(spot.Scale);
            image.CatchesTouches = false;
            areas[spot.Type] = {&image.GetBox()};
        }
    };
    putSpots(false);
    // Made between the two rounds, so that what is put into it covers the things behind and is
    // covered by those before it, such as the kitchen table.
    middle = &Put<Box>(Fill());
    putSpots(true);
    // Only the living room has a main_frame among its spots; in another room there would be no
    // such area to ask for.
    if (page == PetPage::LivingRoom) GetArea(itemType::main_frame).Put<PetShine>(Fill(20));
}

// As wide and as high as any phone's.
void PetRoom::PutTiles(Box& ground, itemType type, bool isFloor) {
    constexpr Vector2 Wall{600, 600};
    constexpr Vector2 Floor{600, 300};
    const Vector2 tile = isFloor ? Floor : Wall;
    for (int row = 0; row < (isFloor ? 4 : 2); ++row) {
        for (int column = -1; column <= 1; ++column) {
            // Floor rows go down from the horizon and wall rows go up. The first floor row starts
            // at 430 and ends at 730, where the first wall row begins; the fourth starts at -470,
            // past the 400 that can show. Below is added further down because the ground's own
            // lower edge lies that much deeper.
            const float y =
                isFloor ? Horizon - static_cast<float>(row + 1) * tile.Y : Horizon + static_cast<float>(row) * tile.Y;
            Image& image = ground.Put<Image>(Place{Anchor::Bottom,
                                                   Anchor::Bottom,
                                                   Anchor::Bottom,
                                                   {static_cast<float>(column) * tile.X, y + Below},
                                                   tile});
            image.CatchesTouches = false;
            areas[type].push_back(&image.GetBox());
        }
    }
}

std::vector<itemType> PetRoom::GetAreas() const {
    std::vector<itemType> found;
    for (const auto& [type, boxes] : areas) found.push_back(type);
    return found;
}

void PetRoom::Display(itemType type, const Derizoduve_itemDetails* item) {
    // A type that this room lacks makes at() throw, so callers should take types from GetAreas.
    for (Box* box : areas.at(type)) {
        box->Object().SetActive(item != nullptr);
        // Without an item the boxes are only hidden, and a later call with one shows them again.
        if (item == nullptr) continue;
        Image& image = *box->Object().Get<Image>();
        image.Sprite = GetPicture(item->picture);
        // A single box takes the size of its picture. Walls and floors have several, which must
        // keep the size of a tile or they would no longer meet.
        if (areas.at(type).size() == 1) box->SetSize(image.Sprite->Part.Size);
    }
}

// Takes the last child each time and counts anew, so it relies on Destroy lowering the count at
// once.
void Clear(const Box& box) {
    const GameObject& object = box.Object();
    while (object.ChildCount() > 0) object.Child(object.ChildCount() - 1).Destroy();
}

void PetRoom::DisplayAll() {
    // Covers every area of the room; one for which GetShown gives null is hidden by Display.
    for (const itemType type : GetAreas()) Display(type, Derizoduve_PlayerData::Instance()->GetShown(type));
}

}  // namespace App
