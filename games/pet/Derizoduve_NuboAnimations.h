#pragma once

#include <array>

#include "app/shell/Namespace.h"
#include "engine/ui/Label.h"
#include "engine/ui/Widget.h"

namespace App {

class Derizoduve_AccessoriesScript;
class Derizoduve_HeartEffects;
class StrokeArea;

// Brings the pet to life: it breathes, flaps, blinks, twitches an ear, and closes its eyes when it is
// petted. How much of it moves depends on where it is.
class Derizoduve_NuboAnimations final : public Widget {
public:
    enum class Place { Room, Kitchen, Bath, Teeth, Evolution, Bed };

    explicit Derizoduve_NuboAnimations(Place place) : place(place) {}

    // Where it feels a finger, in a room.
    StrokeArea& GetFur() const { return *fur; }

    // While the pet does something else, its face rests.
    bool MovesFace = true;

    void OnCreated() override;
    void OnEnabled() override;
    void OnFrame() override;

private:
    void Sway();
    void Blink(float seconds);
    void Twitch(float seconds);
    void Beckon(float seconds);
    void SetPetted(bool isPetted);
    void Sleep();

    const Place place;
    Derizoduve_AccessoriesScript* figure = nullptr;
    Derizoduve_HeartEffects* hearts = nullptr;
    std::array<Label*, 3> Zs{};  // of a sleeper
    float untilBlink = 5;
    // A twitch slows down until it rests.
    struct Twitching {
        float Until = 0;
        float Time = 0;
        bool Step(float seconds);
        float Turned() const;
    };
    Twitching ear;
    Twitching feet{.Until = 10};
    StrokeArea* fur = nullptr;
    bool isPetted = false;
    float aloneSeconds = 0;  // since somebody has petted it
};

}  // namespace App
