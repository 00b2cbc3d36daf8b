/*
 * Describes one game to the shared shooter code and adds it to the app. The table in World holds
 * its names, pictures, colours and rules, and plugs in PatternAttack as the way enemies come.
 * AddWorld hands over that table with the entry for the app, and a function that attaches the
 * store of the children's data to the object it is given.
 */
#include "games/world/World.h"

#include "games/shooter/Shooter.h"
#include "games/world/PatternAttack.h"

namespace App {

namespace {

struct Glimmora_BrusherProfile final : ShooterChild {
    static constexpr SaveForm Stored{.Days = 30, .HasModel = false, .UnknownAge = 0};
    // Two minutes, the length for which PatternAttack counts its 20 enemies and 3 rounds: 12
    // entries of four, 2.5 s apart, fill exactly 120 s.
    static int SecondsOfAGame() { return 120; }

    Glimmora_BrusherProfile() : ShooterChild(Stored) {}
};

using Glimmora_GameData = ShooterChildren<Glimmora_BrusherProfile, MXAPI_GameDataModel::Glimmora>;

const Shooter& World() {
    // Built at the first call and kept until the program ends, so the reference may be held on to.
    // The named fields have to follow the order of their declaration in Shooter, or this does not
    // compile. MakeAttack passes its Random on by reference, so that has to outlive the attack.
    static const Shooter world{
        .Name = "world",
        .Prefix = "World_",
        .Music = "world/Glimmora_Molarix_MENU MUSIC",
        .MenuShade = Color::Rgb(0xffffff, 0.35f),
        .TipsKey = "Glimmora_INT",
        .TipsOff = 0,
        .AdvertCode = 'G',
        .AdvertPrefix = "",
        .EmailPrefix = "Glimmora_",
        .MakeAttack = [](Random& random, int level,
                         float stretch) { return std::make_unique<PatternAttack>(random, level, stretch); },
        .Places = {"BackgroundLevel01", "BackgroundLevel02", "BackgroundLevel03", "BackgroundLevel04",
                   "BackgroundLevel05", "BackgroundLevel06", "BackgroundLevel07", "BackgroundLevel08",
                   "BackgroundLevel09", "BackgroundLevel10", "BackgroundLevel11"},
        .SeasonPlace = "BackgroundLevel12",
        .SecondEnemiesFrom = 10,
        .Enemies = {"world", "world-2"},
        .Rules = {.Countdown = 2, .ElectricCountdown = 0.2f, .Finale = ShooterFinale, .CountsFrom = ShooterCountsFrom},
        .Levels = ShooterLevels(30, true),
        .Formula = {.PointsOfAGoodGame = 30},
        .LateLight = Color::Rgb(0xffd4a8),
        .HeroPictures = 20,
        .BeamColors = {Color(0.4f, 0.7f, 1, 0.75f)},
        .ChargedBeam = Color(1, 0.3f, 0.5f, 0.75f),
        .WoundedEnemy = Color::Rgb(0xffa5a5),
        .CheersForEntries = true,
        .TokenKill = 1,
        .DoesTokenFly = true,
        .AreSidesCapped = true,
        .IsScoreByNewLevel = true,
        .IsBestByRound = true,
        .DoShortRoundsCount = true};
    return world;
}

}  // namespace

void AddWorld(AppScenes& app) {
    AddShooter(app, World(),
               {.State = AppState::Glimmora,
                .Name = "_BundlePage_GLIMMORA_AppTitle",
                .Picture = "glimmora",
                .ScreenName = "GLIMMORA",
                .Difficulty = DifficultyLevel::HARD,
                .Age = 6,
                .Edition = AppType::GLIMMORA,
                .SaveKey = "Glimmora_GameData"},
               "Glimmora_AssetPack", [](GameObject& kept) {
                   // The key repeats the text of SaveKey above; whoever changes one should look at
                   // the other.
                   kept.Add<Glimmora_GameData>(ChildStore::SaveFormat{.Key = "Glimmora_GameData"});
               });
}

}  // namespace App
