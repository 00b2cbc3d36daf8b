/*
 * Describes one shooter as a table of settings and registers it with the app. Magic() owns the
 * table, and its MakeAttack creates a LaneAttack for each level that asks for one. AddMagic passes
 * the table to AddShooter, together with the app's entry, the name of the asset pack and a
 * function that adds the store of the children to an object that is kept.
 */
#include "games/magic/Magic.h"

#include "app/shell/Chronos.h"
#include "games/magic/LaneAttack.h"
#include "games/shooter/Shooter.h"

namespace App {

namespace {

struct Magic_BrusherProfile final : ShooterChild {
    // The shape of a save: MagicTest reads 100 digits for the days, and gets the age 3 from a save
    // that has none.
    static constexpr SaveForm Stored{.Days = 100, .HasModel = true, .UnknownAge = 3};
    static int SecondsOfAGame() { return Chronos::GetPlayTime(); }

    Magic_BrusherProfile() : ShooterChild(Stored) {}
};

using Magic_GameData = ShooterChildren<Magic_BrusherProfile, MXAPI_GameDataModel::GlimmoraMagic>;

const Shooter& Magic() {
    // Built on the first call and alive until the program ends, so references to it stay valid.
    // The designated initialisers must follow the order in which Shooter declares its fields.
    static const Shooter magic{
        .Name = "magic",
        .Prefix = "Magic_",
        .Music = "magic/Magic_Game music",
        .Opening = "effects/Sparkle",
        .MenuShade = Color::Rgb(0xc9b8f2, 0.6f),
        .TipsKey = "INT",
        .TipsOff = 2,
        .AdvertCode = 'M',
        .AdvertPrefix = "Magic_",
        .EmailPrefix = "",
        .MakeAttack = [](Random& random, int level, float) { return std::make_unique<LaneAttack>(random, level); },
        .Places = {"BackgroundLevel05", "BackgroundLevel06", "BackgroundLevel07", "BackgroundLevel08",
                   "BackgroundLevel10", "BackgroundLevel09", "BackgroundLevel04", "BackgroundLevel03",
                   "BackgroundLevel02", "BackgroundLevel01"},
        .SeasonPlace = "BackgroundLevel11",
        .BrightPlace = 5,
        .Enemies = {"magic"},
        .Rules = {.Countdown = 3, .ElectricCountdown = 1, .Finale = ShooterFinale, .CountsFrom = ShooterCountsFrom},
        .Levels = ShooterLevels(100, false),
        .Formula = {.PointsOfAGoodGame = 50, .PointsGrowWithTime = false},
        .LateLight = Color::Rgb(0xd0b8ff),
        .HeroPictures = 21,
        .DoesHasteStun = true,
        .NeedsGoodBeam = true,
        .BeamColors = {Color::Rgb(0xff9fd6), Color::Rgb(0xffe07a), Color::Rgb(0xb06bff), Color::Rgb(0xff68d0),
                       Color::Rgb(0x8ff59a), Color::Rgb(0x7fd0ff), Color::Rgb(0xfdc37b), Color::Rgb(0x3fffd8)},
        .WoundedEnemy = Colors::White,
        .HasArrows = true,
        .HelpsWithSides = true,
        .AnnouncesRewards = true,
        .TokenKill = 0,
        .FadesScenes = true,
        .OffersLanguages = true,
        .IsLevelUpComplete = true,
        .DashboardTakesAllBrushes = false};
    return magic;
}

}  // namespace

void AddMagic(AppScenes& app) {
    // The save key stands here twice, for the app's entry and for the store. Change both together,
    // or they no longer mean the same save.
    AddShooter(app, Magic(),
               {.State = AppState::Magic,
                .Name = "_BundlePage_MAGIC_AppTitle",
                .Picture = "magic",
                .ScreenName = "GLIMMORA MAGIC",
                .Difficulty = DifficultyLevel::MEDIUM,
                .Edition = AppType::MAGIC,
                .SaveKey = "Magic_GameData"},
               "Magic_AssetPack",
               [](GameObject& kept) { kept.Add<Magic_GameData>(ChildStore::SaveFormat{.Key = "Magic_GameData"}); });
}

}  // namespace App
