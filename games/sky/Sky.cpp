/*
 * Enters the flight game into the app: its scenes with their pictures and sounds, its store, and
 * how a child's face, score and choices are shown. The helpers above AddSky are handed over as
 * functions for the frame to call. Pictures that depend on the world of the moment come from such
 * functions too, beside the fixed lists.
 */
#include "games/sky/Sky.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "engine/graphics/Pictures.h"
#include "engine/ui/Image.h"
#include "games/frame/WorldGame.h"
#include "games/sky/OutfitChooser.h"
#include "games/sky/SkyWorld.h"
#include "games/sky/Sky_GameData.h"
#include "games/sky/Sky_LevelManager.h"
#include "games/sky/Sky_MenuUI.h"

namespace App {

namespace {

// From here on rounding already gives full kilometres: 999,999 m reads "1000 km", while 999,998 m
// still reads "999998 m".
constexpr int FirstInKilometres = 999'999;
constexpr float GroundScale = 1.8f;

ScenePictures GetGround() {
    return {fmt::format("grounds/sky-{}", SkyWorld::OfNow().Mood()), GroundScale};
}

std::vector<ScenePictures> GetLevelPictures() {
    // Mood and light are read from one world, so that both names belong to the same moment.
    const SkyWorld world = SkyWorld::OfNow();
    return {GetGround(), fmt::format("sky-{}", world.Mood()), fmt::format("sky-{}", world.Light())};
}

// The cast is unchecked: only children of this game, kept as Sky_BrusherProfile, may be passed.
const Sky_BrusherProfile& Own(const GameChild& child) {
    return static_cast<const Sky_BrusherProfile&>(child);
}

void PutFace(Ground box, const GameChild& child) {
    box.Put<Image>(Fill(12), GetPicture(fmt::format("sky-menu/face-{}", Own(child).CharacterNum))).KeepsAspect = true;
}

void PutChoices(Ground box, GameChild& child, std::function<void()> changed) {
    auto& pilot = static_cast<Sky_BrusherProfile&>(child);
    // Dressed before the chooser is made, so that it opens with the drawn outfit and the profile
    // holds one even if nothing is tapped. Whatever the profile wore before is replaced.
    pilot.Wear(OutfitChooser::DrawNew());
    auto& chooser = box.Put<OutfitChooser>(Fill(), pilot.GetOutfit(), pilot.GetTotalReward());
    // The profile is captured by reference and must outlive the chooser. It puts on the new outfit
    // before changed is called, so that whoever redraws then sees it.
    chooser.Changed.Add(&chooser, [&chooser, &pilot, changed = std::move(changed)] {
        pilot.Wear(chooser.GetOutfit());
        changed();
    });
}

}  // namespace

std::string DistanceText(int metres) {
    // A distance below zero reads "0 m".
    if (metres < FirstInKilometres) return fmt::format("{} m", std::max(metres, 0));
    // Rounded to the nearest kilometre: 1,500,400 m gives "1500 km".
    return fmt::format("{} km", static_cast<int>(std::nearbyint(static_cast<float>(metres) / 1000)));
}

void AddSky(AppScenes& app) {
    AddWorldGame(app,
                 {.State = AppState::Sky,
                  .Name = "_BundlePage_SKY_AppTitle",
                  .Picture = "sky",
                  .ScreenName = "GLIMMORA SKY",
                  .Difficulty = DifficultyLevel::EASY,
                  .Edition = AppType::SKY,
                  .SaveKey = "Sky_GameData"},
                 {.Login = {.Pictures = {"sky-menu"}},
                  .Menu = {.Build = Sky_MenuUI::Build,
                           .Pictures = {"sky-menu", "sky"},
                           .PicturesOfNow = [] { return std::vector{GetGround()}; },
                           .Sounds = {"sky/joy"}},
                  .Level = {.Build = Sky_LevelManager::Build,
                            .Pictures = {"sky"},
                            .PicturesOfNow = GetLevelPictures,
                            .PictureScale = Sky_LevelManager::PictureScale,
                            .Sounds = {"sky/joy", "sky/engine", "sky/bells", "sky/boost", "sky/star"}},
                  .Music = "sky/joy",
                  .MusicVolume = 0.2f,
                  .Pack = "Sky_AssetPack",
                  .Look = {.Ground = "grounds/sky-welcome",
                           .PutFace = PutFace,
                           .Score = [](const GameChild& child) { return DistanceText(Own(child).Distance); },
                           .PutChoices = PutChoices},
                  .Store = [](GameObject& kept) { kept.Add<Sky_GameData>(); },
                  .DashboardTakesAllBrushes = false});
}

}  // namespace App
