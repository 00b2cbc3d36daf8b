/*
 * Checks how a tap on a game's tile leads to a download, a start or an alert, in a simulated world
 * with a backend, a line and a disk of its own. The fixture writes raw files, makes packs of them
 * in a served folder and opens the main menu; the tests then cut the line, slow it down or fill
 * the disk. Delays on the line are measured against the time given to world.Wait.
 */
#include "app/shell/GGame_AssetLoader.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "app/shell/AppSystem.h"
#include "app/shell/GlobalUIController.h"
#include "app/shell/Texts.h"
#include "engine/content/PackMaker.h"
#include "sim/world/World.h"

namespace App {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

constexpr std::string_view Car = "pictures/test/car";

// The scenes are empty because the tests ask which one is loaded, not what is in it. Each game has
// its own pack, so that one can go while the other comes.
void AddGame(AppScenes& app) {
    app.Add(AppState::MainMenu, [](GameObject&) {});
    app.Add(AppState::Game9, {.Build = [](GameObject&) {}, .Pictures = {"test"}, .Pack = "Test"});
    app.Add(AppState::Game10, {.Build = [](GameObject&) {}, .Pack = "Other"});
}

// A small game whose pack lies at the makers': two groups, of which the second is large.
struct AssetLoaderTest : testing::Test {
    AssetLoaderTest() {
        packs.Write("Test/pictures/test/car.svg",
                    std::string_view("<svg xmlns='http://www.w3.org/2000/svg' width='9' height='9'/>"));
        // 3 << 20 is 3 * 1048576 = 3145728 bytes, the 3.00MB of the progress texts; the few bytes
        // of the picture vanish in the rounding.
        packs.Write("Test/sounds/test/horn.opus", std::string(3 << 20, 'x'));
        packs.Write("Other/sounds/other/bell.opus", std::string_view("ding"));
        MakePacks(packs.PathOf(""), served.Path());
        world.Backend.Content = Sim::ContentService(served.Path());
        world.Open(AppState::MainMenu);
        GGame_AssetLoader::Instance()->ProgressChanged.Add(
            &world.Scenes, [this](const GGame_AssetLoader::Progress& progress) { shown.push_back(progress.Text); });
    }

    void TapTile() {
        AppSystem::ChangeState(AppState::Game9);
        world.Wait(10s);
    }
    bool IsIn(AppState state) const {
        return AppSystem::GetCurrentState() == state && world.Runtime.Scene.LoadedName() == EnumName(state);
    }
    // Phone and line change together here. Tests that set IsDown alone leave the phone online,
    // which leads to the DownloadFail alert in place of NoInternet.
    void SetOnline(bool isOnline) {
        world.Runtime.Phone.SetOnline(isOnline);
        world.Line.IsDown = !isOnline;
    }
    // DeleteGameAssets first asks in a popup, so this gives it a second to appear and then
    // confirms.
    void Delete(AppState game) {
        GGame_AssetLoader::Instance()->DeleteGameAssets(game);
        world.Wait(1s);
        world.Visitor.Tap(Text("_DELETE"));
    }
    void ExpectAlert(std::string_view key) {
        EXPECT_TRUE(world.Visitor.Sees(Text(key))) << key;
        GlobalUIController::ForceHideAlertPopup();
    }

    // Members are built from top to bottom and destroyed in reverse: the folders must exist before
    // packs and world take their paths, and must outlast them.
    TemporaryFolder served;
    TemporaryFolder source;
    DataFolder packs{source.Path()};
    TemporaryFolder disk;
    Sim::World world{{.Rooms = {AddGame}, .Folder = disk.Path()}};
    std::vector<std::string> shown;  // on the tile
};

TEST_F(AssetLoaderTest, TheFirstStartDownloadsAndTheNextOneBegins) {
    TapTile();
    EXPECT_TRUE(IsIn(AppState::MainMenu));
    // The tiny picture alone brings half, so the percentage does not go by bytes.
    EXPECT_THAT(shown, ElementsAre("50% / 3.00MB", "100% / 3.00MB"));
    EXPECT_THAT(AppSystem::GetDownloadedGames(), ElementsAre(AppState::Game9));
    SetOnline(false);  // no longer needed
    TapTile();
    EXPECT_TRUE(IsIn(AppState::Game9));
    EXPECT_TRUE(world.Runtime.Resources.Find(Car, {".svg"}));
}

TEST_F(AssetLoaderTest, AGameThatIsOnThePhoneStartsWhateverTheBackendDoes) {
    TapTile();
    world.Line.Delay = 1min;  // it is silent
    AppSystem::ChangeState(AppState::Game9);
    world.Wait(3s);
    // Three seconds are far less than the minute of delay: the loader has stopped waiting for an
    // answer.
    EXPECT_FALSE(GGame_AssetLoader::Instance()->IsAtWork());
    world.Wait(10s);
    EXPECT_TRUE(IsIn(AppState::Game9));

    world.Line.Delay = 0s;
    world.Open(AppState::MainMenu);
    packs.Write("Test/pictures/test/cup.svg", std::string_view("a newer pack, of which the half is missing"));
    MakePacks(packs.PathOf(""), served.Path());
    // The newer pack is published, then its files are taken away: the update cannot be completed
    // and the old pack has to do.
    std::filesystem::remove_all(served.Path() / "files");
    TapTile();
    EXPECT_TRUE(IsIn(AppState::Game9));
}

TEST_F(AssetLoaderTest, WhatIsOnThePhoneCanBeSeenFromTheStart) {
    TapTile();
    Resources& resources = world.Runtime.Resources;
    resources.Unmount(world.Data.PathOf("content/Test"));
    // Without this, the last check could pass on a pack that had never been out of reach.
    ASSERT_FALSE(resources.Find(Car, {".svg"}));
    world.Hook.Reset();
    world.Wait(1s);
    AppSystem::SetGameDownloadState(AppState::Game9, true);  // as the children's store remembers
    EXPECT_TRUE(resources.Find(Car, {".svg"}));
}

TEST_F(AssetLoaderTest, NothingChangesWithoutInternet) {
    SetOnline(false);
    world.Line.Delay = 20s;  // nobody waits for a server that cannot be reached
    // Waits ten seconds, half of the line's delay, so the alert has come without an answer from
    // the server.
    TapTile();
    ExpectAlert("_MainMenu_GameDownload_NoInternet");
    EXPECT_TRUE(IsIn(AppState::MainMenu));
    EXPECT_EQ(world.Hook.GetCurrentApp(), AppType::MOLARIXAPP);
    EXPECT_THAT(AppSystem::GetDownloadedGames(), IsEmpty());
}

TEST_F(AssetLoaderTest, ABrokenDownloadGoesOnWhereItEnded) {
    world.Line.Delay = 1s;
    AppSystem::ChangeState(AppState::Game9);
    // Long enough for the first half and too short for the second, as the texts below show.
    world.Wait(2500ms);
    world.Line.IsDown = true;
    AppSystem::ChangeState(AppState::Game9);  // one is under way
    world.Wait(10s);
    ExpectAlert("_MainMenu_GameDownload_DownloadFail");
    // A single 50% means that the second tap began no download of its own; the empty text clears
    // the tile.
    EXPECT_THAT(shown, ElementsAre("50% / 3.00MB", ""));

    world.Line.IsDown = false;
    TapTile();
    EXPECT_THAT(AppSystem::GetDownloadedGames(), ElementsAre(AppState::Game9));
}

TEST_F(AssetLoaderTest, APhoneThatIsFullKeepsItsLastRoomForOtherThings) {
    // A download is collected in Test.new, beside the folder Test from which a complete pack is
    // mounted.
    disk.LeaveNoSpaceFor("phone/content/Test.new/sounds/test/horn.opus");
    TapTile();
    ExpectAlert("_MainMenu_GameDownload_NoSpace");
    // Unlike a broken line, a full disk leaves nothing of the half behind.
    EXPECT_FALSE(GGame_AssetLoader::Instance()->HasFiles(AppState::Game9));
    TapTile();
    EXPECT_THAT(AppSystem::GetDownloadedGames(), ElementsAre(AppState::Game9)) << "there is room again";
}

TEST_F(AssetLoaderTest, TheHalfOfAGameCanBeDeletedToo) {
    world.Line.Delay = 1s;
    AppSystem::ChangeState(AppState::Game9);
    world.Wait(2500ms);
    world.Line.IsDown = true;
    world.Wait(10s);
    ExpectAlert("_MainMenu_GameDownload_DownloadFail");
    ASSERT_TRUE(GGame_AssetLoader::Instance()->HasFiles(AppState::Game9));
    Delete(AppState::Game9);
    EXPECT_FALSE(GGame_AssetLoader::Instance()->HasFiles(AppState::Game9));
}

TEST_F(AssetLoaderTest, WhileOneGameComesAnotherCanGo) {
    TapTile();
    world.Line.Delay = 5s;
    AppSystem::ChangeState(AppState::Game10);
    // The waits add up to 6 + 1 + 1 seconds by the time Game10 is to be deleted, and on this slow
    // line it is still coming.
    world.Wait(6s);
    Delete(AppState::Game9);
    EXPECT_THAT(AppSystem::GetDownloadedGames(), IsEmpty());
    Delete(AppState::Game10);
    ExpectAlert("_GameMenu_DeleteGameAlert_InUse");
    world.Wait(10s);
    EXPECT_THAT(AppSystem::GetDownloadedGames(), ElementsAre(AppState::Game10));
}

TEST_F(AssetLoaderTest, ParentsGetTheRoomBack) {
    TapTile();
    GGame_AssetLoader::Instance()->DeleteGameAssets(AppState::Game9);
    world.Visitor.WaitFor(Text("_DELETE"));
    world.Visitor.Tap(Text("_GenericPopup_Cancel"));
    world.Wait(1s);
    EXPECT_THAT(AppSystem::GetDownloadedGames(), ElementsAre(AppState::Game9));
    Delete(AppState::Game9);
    world.Wait(1s);
    EXPECT_THAT(AppSystem::GetDownloadedGames(), IsEmpty());
    EXPECT_FALSE(world.Runtime.Resources.Find(Car, {".svg"}));
}

}  // namespace
}  // namespace App
