#pragma once

#include <functional>
#include <string>

#include "app/shell/Namespace.h"
#include "engine/core/Event.h"
#include "engine/graphics/Color.h"
#include "engine/ui/Widget.h"

namespace Engine {
class Button;
class Ground;
class Image;
class Label;
}  // namespace Engine

namespace App {

// A child to choose: its picture in a circle of its colour, and its name on a plate.
//
//     ProfileIcon& icon = page.Put<ProfileIcon>(At(Anchor::Center, {}, {360, 400}));
//     icon.SetIcon(0);
//     icon.Answered.Add(this, &RacerChoice::Take);
class ProfileIcon final : public Widget {
public:
    enum class ProfileIntent { SELECT, DELETE, EDIT, CREATE };

    // The app's child in that slot.
    void SetIcon(int slot);
    // The child of a game, which has a look of its own there.
    struct Child {
        std::string Name;
        std::string Score;                    // below the name, if there is any
        int Colour = 0;                       // as AppSystem counts them
        std::function<void(Ground)> PutFace;  // fills the circle
    };
    void SetIcon(int slot, const Child& child);
    // Marks the child that player 1 or 2 has chosen, by a sign and a colour; 0 takes the mark away.
    void SetPlayer(int player);
    // A plus, for a new child there.
    void SetEmptyProfile(int slot);
    void ShowEditOptions(bool show);

    Event<ProfileIntent, int> Answered;  // with the slot

    void OnCreated() override;

private:
    void Answer(ProfileIntent intent) { Answered.Raise(intent, slot); }
    void Show(int from, const std::string& childName, Color colour, Color plateColour);
    void ShowScore(const std::string& text);

    int slot = 0;
    bool isAlive = false;
    Image* ring = nullptr;
    Image* avatar = nullptr;
    Ref<GameObject> face;  // in place of the avatar
    Image* halo = nullptr;
    Image* playerSign = nullptr;
    Label* playerNumber = nullptr;
    Image* plate = nullptr;
    Label* name = nullptr;
    Label* score = nullptr;
    Image* decoration = nullptr;
    Button* deleteButton = nullptr;
    Button* editButton = nullptr;
};

}  // namespace App
