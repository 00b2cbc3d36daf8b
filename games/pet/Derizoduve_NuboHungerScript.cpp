/*
 * Keeps the pet's belly, happiness and hygiene for one profile, and lets them sink by a tenth of
 * their full value per hour. Every change is written to the settings with the time, so that the
 * constructor can take off what was lost while nobody played. Step does the same during play, in
 * portions of one minute. The time comes from the caller.
 */
#include "games/pet/Derizoduve_NuboHungerScript.h"

#include <algorithm>

#include "app/profiles/ProfileText.h"
#include "engine/storage/Settings.h"

namespace App {

namespace {

constexpr char BellyKey[] = "Derizoduve_Belly_Amount_";
constexpr char HappinessKey[] = "Derizoduve_Happy_Amount_";
constexpr char HygieneKey[] = "Derizoduve_Hygiene_Amount_";
constexpr char TimeKey[] = "Derizoduve_Belly_TimePassed_";
constexpr float SharePerHour = 0.1f;
constexpr float DecaySeconds = 60;

}  // namespace

Derizoduve_NuboHungerScript::Derizoduve_NuboHungerScript(Settings& settings, std::string profile, WallTime now)
    : settings(settings),
      profile(std::move(profile)),
      belly(settings.Get(BellyKey + this->profile, 0.0f)),
      happiness(settings.Get(HappinessKey + this->profile, 0.0f)),
      hygiene(settings.Get(HygieneKey + this->profile, 0.0f)),
      lastWritten(now) {
    const std::string key = TimeKey + this->profile;
    // Without a stored time there is nothing to catch up on, and the values stay as they were
    // read.
    if (!settings.Has(key)) return;
    // A time that nobody can read must not starve the pet. Where the clock was set back, it gains.
    lastWritten = ReadProfileDate(settings.Get(key, "")).value_or(now);
    CatchUp(now);
}

void Derizoduve_NuboHungerScript::CatchUp(WallTime now) {
    // The share is the hours passed times 0.1: after five hours each need loses half of its full
    // value, after ten it is empty from any level.
    Decay(std::chrono::duration<float, std::ratio<3600>>(now - lastWritten).count() * SharePerHour, now);
}

void Derizoduve_NuboHungerScript::SetCurrentBellyState(float value, WallTime now) {
    belly = std::clamp(value, 0.0f, fullbelly);
    Store(BellyKey, belly, now);
}

void Derizoduve_NuboHungerScript::SetHappinessAmount(float value, WallTime now) {
    happiness = std::clamp(value, 0.0f, 1.0f);
    Store(HappinessKey, happiness, now);
}

void Derizoduve_NuboHungerScript::SetHygieneAmount(float value, WallTime now) {
    hygiene = std::clamp(value, 0.0f, FullHygiene);
    Store(HygieneKey, hygiene, now);
}

void Derizoduve_NuboHungerScript::Store(const char* key, float value, WallTime now) {
    // One time serves all three needs. Writing a single one therefore moves it for the others too.
    lastWritten = now;
    settings.Set(key + profile, value);
    settings.Set(TimeKey + profile, std::string_view(ToProfileDate(now)));
}

void Derizoduve_NuboHungerScript::Decay(float share, WallTime now) {
    // The setters limit the results, so a long absence ends at zero and a negative share at full.
    // The share was worked out before the first of them moves lastWritten.
    SetHygieneAmount(hygiene - share * FullHygiene, now);
    SetCurrentBellyState(belly - share * fullbelly, now);
    SetHappinessAmount(happiness - share, now);
    settings.Save();
}

bool Derizoduve_NuboHungerScript::Step(float seconds, WallTime now) {
    constexpr auto Nap = std::chrono::minutes(2);  // longer than any pause between two writes
    // During play Decay writes once a minute, so a larger gap means that no frames ran, as when
    // the device slept. The whole gap is then taken off at once.
    if (now - lastWritten > Nap) {
        CatchUp(now);
        return true;
    }
    untilDecay -= seconds;
    if (untilDecay > 0) return false;
    // Added rather than set, so that the overshoot counts: from -0.02 the next wait is 59.98
    // seconds.
    untilDecay += DecaySeconds;
    // One minute takes off about 0.0017 of the full value.
    Decay(SharePerHour * DecaySeconds / 3600, now);
    return true;
}

// Works on the settings alone, for callers without an object of this class. It leaves the stored
// time as it is, so the next constructor still takes off the whole absence. The sum is not limited
// here; SetHygieneAmount does that at the next decay.
void Derizoduve_NuboHungerScript::AddHygiene(Settings& settings, const std::string& profile, float amount) {
    settings.Set(HygieneKey + profile, settings.Get(HygieneKey + profile, 0.0f) + amount);
    settings.Save();
}

}  // namespace App
