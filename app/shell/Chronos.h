#pragma once

// How long a brushing lasts, as the family has chosen it. Games are made for two minutes; a longer
// brushing plays like a stretched one, so that they scale speeds, timers and points.
namespace App::Chronos {

inline constexpr int DEFAULT_PLAY_TIME = 120;  // seconds; also the shortest
inline constexpr int TOTAL_SIDES = 4;

int GetPlayTime();     // seconds
float GetSidesTime();  // seconds for each side
float GetRelativityMultiplier();

// Adopts another length, also for the next start. One that is too short changes nothing.
void Relativify(int seconds);

}  // namespace App::Chronos
