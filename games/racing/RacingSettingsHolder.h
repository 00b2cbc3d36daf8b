#pragma once

#include <array>
#include <string>
#include <string_view>
#include <vector>

#include "app/session/Prices.h"
#include "engine/graphics/Color.h"
#include "engine/graphics/Sprite.h"
#include "engine/scene/SingleInstance.h"
#include "games/racing/CarSetting.h"
#include "games/racing/RaceLoadout.h"

namespace App {

struct BrusherProfile;

// What can be bought for the race.
enum class RaceItem { Car, Paint, Tire, Sticker, Level };

// What the garage hands over to the race, and what the children own. It lives as long as the app
// is in this game. Players count from 1.
class RacingSettingsHolder final : public SingleInstance<RacingSettingsHolder> {
public:
    static constexpr std::array<std::string_view, 10> CarIDList{
        "MiningTrolley", "Beetle", "IceCreamTruck", "SchoolBus", "FireTruck",
        "Brougham",      "Jeep",   "Bike",          "RacingCar", "Submarine"};
    static constexpr std::array<std::string_view, 7> LevelIDList{"Winter", "Lava",   "Pirate",    "Summer",
                                                                 "Jungle", "Clouds", "Underwater"};
    static constexpr int Submarine = 9;
    static constexpr int Underwater = 6;  // where nothing but the submarine drives

    const CarSetting& GetCar(int car) const;
    int GetCount(RaceItem kind) const;
    int GetPrice(RaceItem kind, int item) const;  // 0: free
    // Of everything that somebody owns. Nobody need be in the game.
    static int GetPriceOf(const BrusherProfile& owner);
    Color GetPaint(int colour) const;

    // Despite its name: those that the player has unlocked.
    std::vector<int> GetLocked(RaceItem kind, int player) const;
    bool IsAvailable(RaceItem kind, int item, int player) const;
    int CountAvailable(RaceItem kind, int player) const;
    int GetCoins(int player) const;
    // Pays, and keeps it. False without enough coins, or when the player has it.
    bool Buy(RaceItem kind, int item, int player);
    void Give(RaceItem kind, int item, int player) { Unlock(kind, item, player, 0); }

    // As the player has decorated that car, else as it comes.
    RaceLoadout GetCarLoadout(int player, int car) const;
    void SetCarLoadout(int player, const RaceLoadout& loadout);

    void SetMultiplayer(bool isForTwo);
    bool IsMultiplayer() const { return isMultiplayer; }
    int GetPlayerCount() const { return isMultiplayer ? 2 : 1; }

    // What each player has chosen, and where they race.
    std::array<RaceLoadout, 2> Cars;
    int CurrentLevelIndex = 0;
    // With what a player races there: under water it is always the submarine.
    RaceLoadout GetCarInRace(int player) const;
    std::string_view GetLevel() const { return LevelIDList[static_cast<std::size_t>(CurrentLevelIndex)]; }

    void StartGame();
    static void ExitToTrackSelect();

private:
    void OnFirstCreated() override;
    static bool Unlock(RaceItem kind, int item, int player, int price);

    const CarCatalogue catalogue = CarCatalogue::Read();
    const Prices prices = Prices::Read();
    bool isMultiplayer = false;
};

}  // namespace App
