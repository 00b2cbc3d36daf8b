#pragma once

namespace App {

class AppScenes;

// The pet of each child. Brushing makes it grow, and the tokens of all games feed, dress and house it.
void AddPet(AppScenes& app);

// Its scenes besides the home, to which they lead back. The home hears from where somebody comes by the
// setting "LastScene".
inline constexpr char BathScene[] = "Derizoduve_BathGame";
inline constexpr char TeethScene[] = "Derizoduve_Game";
void OpenBath();
void OpenTeeth();
void ReturnHome(const char* from);

}  // namespace App
