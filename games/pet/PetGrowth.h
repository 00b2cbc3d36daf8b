#pragma once

#include <span>
#include <string>

#include "app/account/PetRecords.h"
#include "app/shell/Namespace.h"

namespace App {

// How the pet grows by brushing: from an egg to a baby, a child and a grown pet.
namespace PetGrowth {

inline constexpr int Egg = 0;
inline constexpr int Baby = 1;
inline constexpr int Child = 2;
inline constexpr int Grown = 3;
inline constexpr int EggPictures = 5;

// The highest form that the pet has reached; it may show an earlier one.
int HighestPhase(const DerizoduveDetails& pet);
// When it has reached that one; WallTime() for a time that is not known.
WallTime LastEvolution(const DerizoduveDetails& pet);

// It reaches another one.
void Grow(DerizoduveDetails& pet, int phase, WallTime now);

// Brushings since then, two a day at most. The day of the change itself lies before it.
int CountValidBrushings(std::span<const DerizoduveBrushDates> history, WallTime since);

// How many the next form takes. Who has had an account for long is used to a quicker egg.
int BrushingsNeeded(int phase, WallTime registered);
int EggPicture(int brushings, WallTime registered);

}  // namespace PetGrowth

}  // namespace App
