#pragma once

#include <functional>
#include <vector>

#include "app/shell/Namespace.h"
#include "engine/core/Task.h"
#include "engine/graphics/Color.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/scene/GameObject.h"

// Things that bring a place to life by themselves. Each moves or colours the picture on its own
// object, from how that was put there.
namespace App {

// One that changes as long as it is there.
class Mover : public Component {
public:
    void OnStart() override;

protected:
    // What it does, as long as it is there.
    virtual Task<> Live() = 0;

    SpriteRenderer& Picture() const { return *Object().Get<SpriteRenderer>(); }
    static Task<> Wait(float seconds);
    // Calls show with a share that grows from 0 to 1.
    static Task<> Blend(float seconds, std::function<void(float share)> show);
    Task<> FadeTo(Color color, float seconds);
};

// Drifts about its place, larger and smaller.
class LittleLight final : public Mover {
    Task<> Live() override;
};

// Fades in while it grows, and out while it grows on.
class Sparkle final : public Mover {
    Task<> Live() override;
};

// Glows up, holds and fades, each in a time of its own.
class GlowingLight final : public Mover {
    Task<> Live() override;
};

// Comes slowly and goes quickly.
class SmokePuff final : public Mover {
    Task<> Live() override;
};

// Goes from yellow to another colour and back.
class ChangingColour final : public Mover {
    Task<> Live() override;
};

// Open for a while, shut for a shorter one.
class BlinkingEyes final : public Mover {
    Task<> Live() override;
};

// Like a wheel.
class Turning final : public Component {
public:
    float DegreesPerSecond = 40;

    void OnFrame() override { Object().Transform.Rotate(DegreesPerSecond * FrameSeconds()); }
};

// Crosses the place from one side to the other, rests beyond its edge, and comes back.
class SideToSide final : public Mover {
public:
    struct Way {
        Rect Area;  // of the place
        float MinJourney = 12;
        float MaxJourney = 20;
        float MinRest = 1;
        float MaxRest = 6;
        bool IsStraight = true;  // at one height
        bool FacesRight = true;  // as it is drawn
        bool IsCloud = false;    // now and then before everything else
        bool StartsHere = false;
    };

    explicit SideToSide(const Way& way) : way(way) {}

private:
    Task<> Live() override;
    Vector2 PointBeyond(bool isRight) const;

    const Way way;
};

// Flakes that fall from above, one unit a second, and begin anew.
class Snowfall final : public Component {
public:
    explicit Snowfall(const Rect& area) : area(area) {}

    void OnStart() override;
    void OnFrame() override;

private:
    void Drop(SpriteRenderer& flake, float lowest) const;

    const Rect area;
    std::vector<SpriteRenderer*> flakes;
};

}  // namespace App
