#pragma once

#include <string>

#include "app/shell/Namespace.h"
#include "engine/core/Time.h"

namespace Engine {
class Settings;
}

namespace App {

// What the pet needs: food, love and soap. Each need loses a tenth of its full range in an hour, also
// while nobody looks. They live only on this phone, for each child.
class Derizoduve_NuboHungerScript {
public:
    static constexpr float fullbelly = 100;
    static constexpr float FullHygiene = 100;

    // Takes what is stored, less what has been used up since.
    Derizoduve_NuboHungerScript(Settings& settings, std::string profile, WallTime now);

    float GetCurrentBellyState() const { return belly; }    // up to 100
    float GetHappinessAmount() const { return happiness; }  // up to 1
    float GetHygieneAmount() const { return hygiene; }      // up to 100
    void SetCurrentBellyState(float value, WallTime now);
    void SetHappinessAmount(float value, WallTime now);
    void SetHygieneAmount(float value, WallTime now);
    bool IsBellyFull() const { return belly >= fullbelly; }
    float FeedingCompletion() const { return belly / fullbelly; }

    // While the home is open, once a minute, and after the phone has slept; tells whether something was
    // used up.
    bool Step(float seconds, WallTime now);

    // For the bath and the teeth, where the needs rest: neither bounded nor dated, so that the time
    // spent there counts as well.
    static void AddHygiene(Settings& settings, const std::string& profile, float amount);

private:
    void CatchUp(WallTime now);
    void Decay(float share, WallTime now);
    void Store(const char* key, float value, WallTime now);

    Settings& settings;
    const std::string profile;
    float belly;
    float happiness;
    float hygiene;
    float untilDecay = 60;
    WallTime lastWritten;
};

}  // namespace App
