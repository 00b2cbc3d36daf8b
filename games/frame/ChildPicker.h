#pragma once

#include <vector>

#include "app/profiles/ProfileIcon.h"

namespace Engine {
class Button;
}

namespace App {

// The children of a game as tiles, the first free place with a plus. One tap chooses, and starts.
// Where two play, each of them gets a sign of its own, and a button starts the game.
//
//     ChildPicker& picker = page.Put<ChildPicker>(Fill(), 2);
//     picker.Chosen.Add(this, &Menu::Start);
//
// Who was chosen stands in the ChildStore.
class ChildPicker final : public Widget {
public:
    explicit ChildPicker(int players = 1) : players(players) {}

    Event<> Chosen;    // everybody who plays
    Event<> NewChild;  // somebody has tapped the plus

    Box& GetTile(int slot) const { return icons[static_cast<std::size_t>(slot)]->GetBox(); }

    void OnCreated() override;

private:
    int ColumnCount() const;
    Vector2 TileSize() const;
    Vector2 PlaceOf(int slot, int shown) const;
    void Refresh();
    void PlacePicture(int shown);
    void Answer(ProfileIcon::ProfileIntent intent, int slot);
    void Choose(int slot);
    void MarkPlayers();

    const int players;
    Box* tiles = nullptr;
    Image* picture = nullptr;  // of the game
    std::vector<ProfileIcon*> icons;
    Button* start = nullptr;
};

}  // namespace App
