/*
 * Keeps the race's catalogue, price list and current choices, and answers what a player owns, may
 * drive and has to pay. Coins, unlocked things and decorated cars stay in the child's profile,
 * which is looked up by player number in each call that needs it. An empty list in a profile means
 * the defaults: GetLocked fills them in for readers, and Unlock writes them down before adding to
 * them. Changes to a profile are followed by a save and sync. The player count, cars and track
 * have to be chosen before StartGame, which picks the pictures to load from them.
 */
#include "games/racing/RacingSettingsHolder.h"

#include <algorithm>
#include <utility>

#include "app/profiles/GameData.h"
#include "app/session/GameSessionManager.h"
#include "app/shell/AppStartHook.h"
#include "app/shell/AppSystem.h"
#include "app/shell/Sdk.h"
#include "engine/core/EnumName.h"
#include "engine/storage/Resources.h"
#include "games/racing/RacingLogic.h"
#include "games/racing/RacingMenuController.h"

namespace App {

namespace {

BrusherProfile* ProfileOf(int player) {
    return GameData::Instance()->GetActiveProfile(player);
}

// The list is as const as the child: GetPriceOf reads through it, while Unlock changes the
// profile's own list. Level is what default stands for.
auto& UnlockedIn(auto& child, RaceItem kind) {
    switch (kind) {
        case RaceItem::Car:
            return child.BH_CarsUnlocked;
        case RaceItem::Paint:
            return child.BH_ColorsUnlocked;
        case RaceItem::Tire:
            return child.BH_WheelsUnlocked;
        case RaceItem::Sticker:
            return child.BH_StickersUnlocked;
        default:
            return child.BH_LevelsUnlocked;
    }
}

bool Has(const std::vector<int>& items, int item) {
    return std::ranges::find(items, item) != items.end();
}

// Cars and tracks are priced by name, the rest by number: car 2 is looked up as "IceCreamTruck",
// sticker 2 as "2". A number outside the list gives an empty name, and so does a negative one,
// which the cast makes huge.
int PriceOf(const Prices& prices, RaceItem kind, int item) {
    const auto nameIn = [index = static_cast<std::size_t>(item)](const auto& names) {
        return index < names.size() ? std::string(names[index]) : std::string();
    };
    const std::string thing = kind == RaceItem::Car     ? nameIn(RacingSettingsHolder::CarIDList)
                              : kind == RaceItem::Level ? nameIn(RacingSettingsHolder::LevelIDList)
                                                        : std::to_string(item);
    return prices.Of(EnumName(kind), thing);
}

// An empty list stands for what every child has.
std::vector<int> DefaultsOf(RaceItem kind) {
    switch (kind) {
        case RaceItem::Car:
            return {0, 1};
        case RaceItem::Level:
            return {0};
        default:
            return {0, 1, 2};
    }
}

}  // namespace

// If the text is missing or can't be parsed, the catalogue is empty. GetCar then gives its plain
// car, GetPaint white, and GetCount no paints.
CarCatalogue CarCatalogue::Read() {
    const auto text = Resources::Current().ReadText("pictures/race-cars/cars");
    return text ? FromJson<CarCatalogue>(*text).value_or(CarCatalogue()) : CarCatalogue();
}

void RacingSettingsHolder::OnFirstCreated() {
    Object().Name = "RacingGame_RaceSettings";
    // The race reads what the garage has set here, so the object has to outlast the change of
    // scene.
    AppSystem::KeepForGame(Object());
}

// The reference points into the catalogue or to a static, so it is good for as long as the holder
// lives. The number isn't checked and must be a place in CarIDList, from 0 to 9.
const CarSetting& RacingSettingsHolder::GetCar(int car) const {
    static const CarSetting plain{
        .wheels = {{62, -72}, {-62, -72}}, .driver = {0, 20}, .sticker = {0, -40}, .magnet = 120};
    const auto found = catalogue.cars.find(std::string(CarIDList[static_cast<std::size_t>(car)]));
    return found != catalogue.cars.end() ? found->second : plain;
}

int RacingSettingsHolder::GetCount(RaceItem kind) const {
    switch (kind) {
        case RaceItem::Car:
            return static_cast<int>(CarIDList.size());
        case RaceItem::Paint:
            return static_cast<int>(catalogue.paints.size());
        case RaceItem::Level:
            return static_cast<int>(LevelIDList.size());
        default:
            // Tires and stickers have no list of their own here, so the price list tells how many
            // there are.
            return prices.Count(EnumName(kind));
    }
}

int RacingSettingsHolder::GetPrice(RaceItem kind, int item) const {
    return PriceOf(prices, kind, item);
}

// Adds up the stored lists at the prices read now. An empty list adds nothing, although it stands
// for the defaults.
int RacingSettingsHolder::GetPriceOf(const BrusherProfile& owner) {
    const Prices prices = Prices::Read();
    int sum = 0;
    for (const RaceItem kind : {RaceItem::Car, RaceItem::Paint, RaceItem::Tire, RaceItem::Sticker, RaceItem::Level}) {
        for (const int item : UnlockedIn(owner, kind)) {
            // The submarine comes with the Underwater track and isn't charged beside it: with cars
            // 0, 1, 9 and levels 0, 6 the 9 is left out of the sum.
            const bool isGift = kind == RaceItem::Car && item == Submarine && Has(owner.BH_LevelsUnlocked, Underwater);
            if (!isGift) sum += PriceOf(prices, kind, item);
        }
    }
    return sum;
}

Color RacingSettingsHolder::GetPaint(int colour) const {
    // With an empty catalogue the count is 0, so even colour 0 ends here and nothing is indexed.
    if (colour >= GetCount(RaceItem::Paint)) return Colors::White;
    return Color::Parse(catalogue.paints[static_cast<std::size_t>(colour)]).value_or(Colors::White);
}

// Returns a copy, so changing it leaves the profile alone. Without a profile the player has the
// defaults too.
std::vector<int> RacingSettingsHolder::GetLocked(RaceItem kind, int player) const {
    BrusherProfile* child = ProfileOf(player);
    if (child == nullptr || UnlockedIn(*child, kind).empty()) return DefaultsOf(kind);
    return UnlockedIn(*child, kind);
}

bool RacingSettingsHolder::IsAvailable(RaceItem kind, int item, int player) const {
    // What is free needn't be on the player's list, so the list alone doesn't tell.
    return GetPrice(kind, item) == 0 || Has(GetLocked(kind, player), item);
}

int RacingSettingsHolder::CountAvailable(RaceItem kind, int player) const {
    int count = 0;
    for (int item = 0; item < GetCount(kind); ++item) count += IsAvailable(kind, item, player) ? 1 : 0;
    return count;
}

int RacingSettingsHolder::GetCoins(int player) const {
    const BrusherProfile* child = ProfileOf(player);
    return child != nullptr ? child->BH_CoinsCollected : 0;
}

bool RacingSettingsHolder::Buy(RaceItem kind, int item, int player) {
    return Unlock(kind, item, player, GetPrice(kind, item));
}

// Buy comes with the listed price, Give with 0, for which no coins are needed. With 50 coins, no
// tracks stored and a price of 40, track 2 leaves 10 coins and the list 0, 2. The thing and its
// payment are both in the profile before the save, so they are kept together.
bool RacingSettingsHolder::Unlock(RaceItem kind, int item, int player, int price) {
    BrusherProfile* child = ProfileOf(player);
    if (child == nullptr || child->BH_CoinsCollected < price) return false;
    std::vector<int>& unlocked = UnlockedIn(*child, kind);
    // Otherwise the first purchase would make the list non-empty, and the child would lose the
    // defaults.
    if (unlocked.empty()) unlocked = DefaultsOf(kind);
    if (Has(unlocked, item)) return false;
    unlocked.push_back(item);
    child->BH_CoinsCollected -= price;
    GameSessionManager::Instance()->SaveDataToServerAndSync();
    return true;
}

// A saved decoration counts as a whole or not at all: a single tire, sticker or paint out of range
// brings back the car as it comes.
RaceLoadout RacingSettingsHolder::GetCarLoadout(int player, int car) const {
    const RaceLoadout asItComes{.Car = car, .Colour = GetCar(car).paint};
    const BrusherProfile* child = ProfileOf(player);
    const auto saved = child != nullptr ? RaceLoadout::Find(child->BH_CarLoadout, car) : std::nullopt;
    const auto exists = [this](RaceItem kind, int item) { return item >= 0 && item < GetCount(kind); };
    const bool isSound = saved && exists(RaceItem::Tire, saved->Tire) && exists(RaceItem::Sticker, saved->Sticker) &&
                         exists(RaceItem::Paint, saved->Colour);
    return isSound ? *saved : asItComes;
}

void RacingSettingsHolder::SetCarLoadout(int player, const RaceLoadout& loadout) {
    BrusherProfile* child = ProfileOf(player);
    // A car with nothing saved compares unequal, so its first loadout is stored; an unchanged one
    // costs no save.
    if (child == nullptr || RaceLoadout::Find(child->BH_CarLoadout, loadout.Car) == loadout) return;
    loadout.SaveTo(child->BH_CarLoadout);
    GameSessionManager::Instance()->SaveDataToServerAndSync();
}

RaceLoadout RacingSettingsHolder::GetCarInRace(int player) const {
    // Cars stays untouched, so the player's own choice is back on the next track.
    if (CurrentLevelIndex == Underwater) return GetCarLoadout(player, Submarine);
    return Cars[static_cast<std::size_t>(player - 1)];
}

void RacingSettingsHolder::SetMultiplayer(bool isForTwo) {
    // Has to come first, since GetPlayerCount below reads it.
    isMultiplayer = isForTwo;
    AppStartHook::Current().SetSinglePlayer(!isForTwo);
    GameSessionManager::Instance()->PlayerCount = GetPlayerCount();
}

void RacingSettingsHolder::StartGame() {
    const std::string track = "race-tracks/" + std::string(GetLevel());
    std::vector<ScenePictures> pictures{"race", "race-cars/parts", track};
    for (int player = 1; player <= GetPlayerCount(); ++player) {
        // Asks GetCarInRace and not Cars, so that the submarine's pictures are loaded under water.
        pictures.push_back("race-cars/" + std::string(CarIDList[static_cast<std::size_t>(GetCarInRace(player).Car)]));
    }
    AppSystem::LoadSceneAfterClean("Racer_GameplayScene",
                                   {.Build = BuildRace,
                                    .Pictures = std::move(pictures),
                                    .PictureScale = 1.3f,
                                    .Sounds = {"race/sfx/Booster", "race/sfx/Coin Collect 1", "race/sfx/aplause",
                                               "race/sfx/stone/StoneBreaking02"}},
                                   "_GameLoaderSplashScreen_LoadingText_LoadingGame");
}

void RacingSettingsHolder::ExitToTrackSelect() {
    AppSystem::LoadSceneAfterClean("RacingMenu", {.Build = BuildRacingMenu, .Pictures = RacingMenuPictures()});
}

}  // namespace App
