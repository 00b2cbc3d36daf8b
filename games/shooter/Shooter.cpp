/*
 * Works out what a shooting game's description leaves open, such as the number of places in the
 * season, and registers the game with the app. AddShooter gives the shared frame the builders of
 * menu and level, and the functions that show a child's face, score and choices. Those functions
 * take the child for a ShooterChild without checking, and the face also needs the current
 * ShooterVisit.
 */
#include "games/shooter/Shooter.h"

#include <fmt/format.h>

#include <utility>

#include "app/shell/AppStartHook.h"
#include "engine/graphics/Pictures.h"
#include "games/frame/WorldGame.h"
#include "games/shooter/ShooterLevel.h"
#include "games/shooter/ShooterMenu.h"

namespace App {

namespace {

void PutFace(Ground box, const GameChild& child) {
    Image& face = box.Put<Image>(
        Fill(), GetPicture(ShooterVisit::Current().GetHero(static_cast<const ShooterChild&>(child).Image) + "/idle/0"));
    face.KeepsAspect = true;
    face.CatchesTouches = false;
}

void PutChoices(Ground box, GameChild& child, std::function<void()> changed) {
    PutHeroChoice(box, static_cast<ShooterChild&>(child), std::move(changed));
}

}  // namespace

int Shooter::GetPlaceCount() const {
    // With eight places there are nine in the season, numbered 0 to 8.
    return static_cast<int>(Places.size()) + (AppStartHook::Current().IsChristmasActive() ? 1 : 0);
}

bool Shooter::IsSeasonPlace(int place) const {
    // The season's place follows the last ordinary one, so with eight places it is number 8.
    return AppStartHook::Current().IsChristmasActive() && place >= static_cast<int>(Places.size());
}

std::string Shooter::GetPlace(int place) const {
    // Numbers beyond the list start again: outside the season, 8 of eight places shows the first
    // one, so a page remembered from the season still has a picture. In the season the check below
    // wins over this index.
    const auto index = static_cast<std::size_t>(place) % Places.size();
    return fmt::format("{}-places/{}/place", Name, IsSeasonPlace(place) ? SeasonPlace : Places[index]);
}

std::string Shooter::GetHero(int image) const {
    return fmt::format("{}-{}", Name, image == 0 ? "boy" : "girl");
}

LevelRules Shooter::GetRules() const {
    // A copy, because the top level changes with the season while the description stays as it is.
    LevelRules::Setting setting = Levels;
    setting.TopLevel = GetPlaceCount();
    return LevelRules(std::move(setting));
}

LevelRules::Setting ShooterLevels(int days, bool countsTwiceDays) {
    // The window and the counting of twice-brushed days are the caller's choice; the other
    // thresholds are the same for whoever calls.
    return {.Rewards = {1, 3, 8},
            .Window = days,
            .DaysNeeded = {{2, 2, 2, 3, 3, 3, 3, 4}},
            .RoundsNeeded = {{2, 2, 2, 3, 3, 3, 3, 4}},
            .SecondsNeeded = {{16, 16, 16, 21}},
            .OwnNeeded = {{90, 180, 280, 420, 460, 710, 840, 1030, 1220, 1410, 1600}},
            .DoesGoodnessBreak = true,
            .CountsTwiceDays = countsTwiceDays,
            .ShowsMoreThanNeeded = true};
}

// The game, the pack and addChildren are moved on, but shooter is captured by reference and then
// held so by ShooterVisit. It has to outlive the app's scenes, so a temporary must not be passed.
void AddShooter(AppScenes& app, const Shooter& shooter, Game game, std::string pack,
                std::function<void(GameObject& kept)> addChildren) {
    const std::string name(shooter.Name);
    // Both heroes, since the children at the login and in the menu can have either.
    const std::vector<ScenePictures> heroes{name + "-boy/idle", name + "-girl/idle"};
    AddWorldGame(app, std::move(game),
                 {.Login = {.Pictures = heroes},
                  .Menu = {.Build = [](GameObject& root) { root.Add<ShooterMenu>(); },
                           .Pictures = heroes,
                           .PictureScale = 1.2f,
                           .UncoversItself = true},
                  .Level = {.Build = [](GameObject& root) { root.Add<ShooterLevel>(); },
                            .Pictures = {"shooter", name + "/beam"},
                            .Sounds = {name + "/Gone", name + "/Lazer"}},
                  .Music = std::string(shooter.Music),
                  .Pack = std::move(pack),
                  .Look = {.Ground = {},
                           .PutFace = PutFace,
                           .Score =
                               [](const GameChild& child) {
                                   return std::to_string(static_cast<const ShooterChild&>(child).Score);
                               },
                           .PutChoices = PutChoices},
                  .Store = std::move(addChildren),
                  .Keep = [&shooter](GameObject& kept) { kept.Add<ShooterVisit>(shooter); },
                  .DashboardTakesAllBrushes = shooter.DashboardTakesAllBrushes});
}

}  // namespace App
