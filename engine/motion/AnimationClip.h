#pragma once

#include <string>
#include <vector>

#include "engine/core/Geometry.h"

namespace Engine {

// A movement of the parts of a figure, told by what they look like at certain times.
//
//     AnimationClip wave("CharacterWave", 1.5f);
//     wave.Turn("RightArm", {{0, 0}, {0.3f, 140}, {0.6f, 110}, {0.9f, 140}, {1.5f, 0}});
//     wave.Call(0.3f, "Greet");
//
// Everything is relative to how the parts stand by themselves, so that one clip suits many
// figures. Between two times a part speeds up and slows down gently. A part is named like its
// object; without a name it is the Animator's own object.
class AnimationClip {
public:
    struct Place {
        float Time;
        Vector2 Offset;
    };
    struct Number {
        float Time;
        float Value;
    };

    AnimationClip(std::string name, float seconds, bool loops = true)
        : name(std::move(name)), length(seconds), loops(loops) {}

    AnimationClip& Move(std::string part, const std::vector<Place>& places);
    AnimationClip& Turn(std::string part, const std::vector<Number>& degrees);
    AnimationClip& Scale(std::string part, const std::vector<Place>& factors);
    // Any number that the Animator has been told about with Bind.
    AnimationClip& Change(std::string value, const std::vector<Number>& numbers);
    // Raises the Animator's event of that name.
    AnimationClip& Call(float time, std::string event);

    const std::string& Name() const { return name; }
    float Length() const { return length; }
    bool Loops() const { return loops; }

private:
    friend class Animator;

    enum class Kind { Place, Angle, Scale, Number };

    struct Track {
        std::string Part;
        AnimationClip::Kind Kind;
        std::vector<Place> Keys;

        Vector2 At(float time) const;
    };
    struct Event {
        float Time;
        std::string Name;
    };

    AnimationClip& Add(std::string part, Kind kind, std::vector<Place> keys);

    std::string name;
    float length;
    bool loops;
    std::vector<Track> tracks;
    std::vector<Event> events;
};

}  // namespace Engine
