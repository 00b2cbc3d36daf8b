/*
 * Works out how far the pet has grown from its record and the history of brushing, and keeps no
 * state of its own. Grow writes the phase and its date, which HighestPhase and LastEvolution read
 * back.
 */
#include "games/pet/PetGrowth.h"

#include <algorithm>
#include <array>

#include "engine/core/TimeText.h"

namespace App::PetGrowth {

namespace {

// From this day on an egg takes longer.
constexpr WallTime changeLogicDate = std::chrono::local_days(std::chrono::year(2023) / 6 / 14);

std::array<const std::string*, 4> DatesOf(const DerizoduveDetails& pet) {
    const DerizoduveDetails::EvolutionDate& dates = pet.evolution_dates;
    return {&dates.phase_0, &dates.phase_1, &dates.phase_2, &dates.phase_3};
}

}  // namespace

// The phase is used as an index without a check, so it must lie between Egg and Grown. A date
// already there is overwritten.
void Grow(DerizoduveDetails& pet, int phase, WallTime now) {
    pet.evolution_phase = phase;
    DerizoduveDetails::EvolutionDate& dates = pet.evolution_dates;
    *std::array{&dates.phase_0, &dates.phase_1, &dates.phase_2, &dates.phase_3}[static_cast<std::size_t>(phase)] =
        ToWallText(now);
}

int HighestPhase(const DerizoduveDetails& pet) {
    int highest = std::clamp(pet.evolution_phase, Egg, Grown);
    const auto dates = DatesOf(pet);
    // A date proves that a later form was reached, even across a gap: phase 1 with a date for
    // phase 3 gives 3.
    for (int phase = highest + 1; phase <= Grown; ++phase) {
        if (!dates[static_cast<std::size_t>(phase)]->empty()) highest = phase;
    }
    return highest;
}

WallTime LastEvolution(const DerizoduveDetails& pet) {
    // HighestPhase stays within 0 to 3, so the index fits. An empty or unreadable date gives
    // WallTime().
    return FromWallText(*DatesOf(pet)[static_cast<std::size_t>(HighestPhase(pet))]).value_or(WallTime());
}

int CountValidBrushings(std::span<const DerizoduveBrushDates> history, WallTime since) {
    int count = 0;
    for (const DerizoduveBrushDates& day : history) {
        if (day.date >= since) count += std::clamp(day.amount_brushes, 0, 2);
    }
    return count;
}

int BrushingsNeeded(int phase, WallTime registered) {
    if (phase != Egg) return 20;
    return registered >= changeLogicDate ? 10 : 6;
}

int EggPicture(int brushings, WallTime registered) {
    // With ten brushings to go, each picture lasts for two: 7 show picture 3, and 8 or more the
    // last one, 4.
    return std::clamp(registered >= changeLogicDate ? brushings / 2 : brushings, 0, EggPictures - 1);
}

}  // namespace App::PetGrowth
