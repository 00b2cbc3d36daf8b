#pragma once

#include "app/shell/Namespace.h"
#include "engine/core/Event.h"
#include "engine/ui/Widget.h"

namespace Engine {
class Button;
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

    // The child in that slot.
    void SetIcon(int slot);
    // A plus, for a new child there.
    void SetEmptyProfile(int slot);
    void ShowEditOptions(bool show);

    Event<ProfileIntent, int> Answered;  // with the slot

    void OnCreated() override;

private:
    void Answer(ProfileIntent intent) { Answered.Raise(intent, slot); }

    int slot = 0;
    bool isAlive = false;
    Image* ring = nullptr;
    Image* avatar = nullptr;
    Image* plate = nullptr;
    Label* name = nullptr;
    Image* decoration = nullptr;
    Button* deleteButton = nullptr;
    Button* editButton = nullptr;
};

}  // namespace App
