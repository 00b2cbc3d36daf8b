/*
 * Takes the profile store through repeated app starts and checks what is read back. Start tears
 * down the scene and the services and builds them again, while the temporary folder and the
 * settings stay for the whole test, so text written by SAVE or put straight into the settings is
 * what the next start loads. Tests compare two starts, or prepare stored text and look at what
 * becomes of it. A reference returned by Start ends with the following Start.
 */
#include "app/profiles/GameData.h"

#include <gmock/gmock.h>

#include "app/profiles/ProfileText.h"
#include "app/shell/AppStartHook.h"
#include "app/shell/Localization.h"
#include "app/shell/Services.h"
#include "engine/core/Loop.h"
#include "engine/core/Text.h"
#include "engine/device/Phone.h"
#include "engine/graphics/Screen.h"
#include "engine/graphics/Stage.h"
#include "engine/net/CurlClient.h"
#include "engine/scene/Scene.h"
#include "engine/storage/Resources.h"
#include "engine/storage/Settings.h"
#include "engine/storage/TemporaryFolder.h"
#include "engine/ui/Wording.h"

namespace App {
namespace {

using testing::ElementsAre;

// A phone on which the app is started and closed again and again.
class GameDataTest : public testing::Test {
protected:
    // The scene goes before the services, and these before the phone they were built on. Settings
    // must be prepared before the call, since stored data is loaded while GameData is added at the
    // end.
    GameData& Start(const char* language = "en", const char* region = "GB") {
        scene.Clear();
        edition.reset();
        services.reset();
        phone.emplace(PhoneDescription{.AppVersion = "5.24", .Language = language, .Region = region});
        services.emplace(*phone, folder, settings, resources, network, "");
        edition.emplace();
        // A language remembered by an earlier start could otherwise win over the one passed in.
        settings.Delete("LanguageIndex");
        scene.Build(nullptr, [](GameObject& root) { root.Add<Localization>(); });
        scene.Build(nullptr, [](GameObject& root) { root.Add<AppSystem>(); });
        return scene.Build(nullptr, [](GameObject& root) -> GameData& { return root.Add<GameData>(); });
    }

    static BrusherProfile Child(const std::string& name, int games = 0) {
        BrusherProfile child;
        child.Alive = true;
        child.Name = child.displayName = name;
        child.GamesPlayed = games;
        return child;
    }
    static std::vector<std::string> Names(const GameData& data) {
        std::vector<std::string> names;
        for (const BrusherProfile& profile : data.Profiles) names.push_back(profile.displayName);
        return names;
    }

    // The order of these members counts: folder needs the temporary path, settings and services
    // need folder, and destruction in reverse takes the scene down before the services.
    TemporaryFolder temporary;
    DataFolder folder{temporary.Path()};
    Settings settings{folder};
    Resources resources{temporary.Path()};
    CurlClient network;
    Loop loop{{.VirtualTime = true}};
    Vocabulary vocabulary;
    std::optional<Phone> phone;
    std::optional<Services> services;
    std::optional<AppStartHook> edition;
    Scene scene;
    Screen screen{{.IsHidden = true}};
    Stage stage{scene, screen};
};

TEST_F(GameDataTest, ChildrenComeBackInARegionWithAnotherDecimalSign) {
    GameData& first = Start("de", "DE");
    EXPECT_EQ(first.Profiles.size(), 6u);
    EXPECT_EQ(first.GetActiveProfile(), nullptr);

    BrusherProfile ada = Child("Ada", 3);
    ada.avatarIndex = 7;
    ada.highScores[2] = 1200;
    ada.BH_CarLoadout = {"red", "blue"};
    ada.RegisterMolarix("M1");
    ada.RegisterMolarix("M1");
    ada.RegisterMolarix("");
    ada.RegisterGameSession({30.25f, 31, 29, 28}, AppState::Game3);
    first.Profiles[0] = ada;
    // Taking &$! out of &&$!$! once leaves a new &$!, so a single pass would not be enough to
    // arrive at Bob.
    first.Profiles[1] = Child("~B`o%^*b&&$!$!~");  // nobody should be able to type this
    first.Profiles[2] = Child("Ada", 1);           // two children may have the same name
    first.SAVE();
    EXPECT_THAT(settings.Get("GameData", ""), testing::HasSubstr("~30,25~31~29~28~"));

    const GameData& second = Start();
    EXPECT_THAT(Names(second), ElementsAre("Ada", "Bob", "Ada", "", "", ""));
    EXPECT_EQ(second.Profiles[0].GetDataString('.'), ada.GetDataString('.'));
    EXPECT_EQ(second.Profiles[0].miniGame_PlayCount[2], 1);
    EXPECT_THAT(second.Profiles[0].DeviceIDs, ElementsAre("M1"));
}

TEST_F(GameDataTest, DeletedChildrenStayAway) {
    GameData& first = Start();
    for (const char* name : {"A", "B", "C"}) first.Profiles[name[0] - 'A'] = Child(name);
    first.SAVE();
    // B was already stored, so the second save must drop its record, and Carla then loads into
    // slot 1 instead of 2.
    first.Profiles[1] = {};
    first.Profiles[2].displayName = "Carla";
    first.SAVE();
    EXPECT_THAT(Names(Start()), ElementsAre("A", "Carla", "", "", "", ""));
}

TEST_F(GameDataTest, ReadsWhatOtherVersionsHaveStored) {
    const std::string child = "TRUE~id~~~~Ada~Ada~25~1`2`3~~nonsense~1,5~2.5~nan~4";
    // Here &$! separates the records and %^* their parts; inside a child, ~ separates the values
    // and ` the scores.
    std::string text = "Molarix%^*molarixapp%^*5.1&$!NOTE%^*x%^*keep me&$!broken";
    text += "&$!PROFILE%^*gone%^*true~~~~~gone~gone~0";
    for (int i = 0; i < 7; ++i) text += "&$!PROFILE%^*" + std::to_string(i) + "%^*" + child + std::to_string(i);
    settings.Set("GameData", text);
    settings.Set("LastAppVersion", 5.2f);
    // Of these, 13 survives once: 0, the repetition and 99 are dropped, and adding Sky then gives
    // 13 and 14.
    settings.Set("InstalledGames", "0%^*13%^*13%^*99");
    settings.Set("GlobalTutorialsViewed", "3%^*12%^*x");

    GameData& data = Start();
    EXPECT_TRUE(data.IsPostUpdateFirstRun());
    EXPECT_THAT(data.globalTutorialsViewed, ElementsAre(3, 12));
    EXPECT_THAT(AppSystem::GetDownloadedGames(), ElementsAre(AppState::Magic));
    AppSystem::SetGameDownloadState(AppState::Sky, true);
    EXPECT_EQ(settings.Get("InstalledGames", ""), "13%^*14");
    // Slot 5 holds the child stored as 5, whose last value is 4 followed by 5, so the record
    // called gone has not pushed it back.
    const BrusherProfile& ada = data.Profiles[5];
    EXPECT_EQ(ada.avatarIndex, 17);
    // Missing scores are filled with zeros, nonsense and nan count as 0, and 1,5 and 2.5 are both
    // read in the same region.
    EXPECT_THAT(ada.highScores, ElementsAre(1, 2, 3, 0, 0, 0, 0, 0, 0, 0));
    EXPECT_EQ(ada.GamesPlayed, 0);
    EXPECT_EQ(ada.TotalUpTime, 1.5f);
    EXPECT_EQ(ada.TotalDownTime, 2.5f);
    EXPECT_EQ(ada.TotalLeftTime, 0);
    EXPECT_EQ(ada.TotalRightTime, 45);
    EXPECT_EQ(ada.dateofbirth, "0");
    EXPECT_THAT(settings.Get("GameData", ""), testing::HasSubstr("NOTE%^*x%^*keep me"));
    EXPECT_THAT(settings.Get("GameData", ""), testing::HasSubstr("~46")) << "the seventh child waits for a place";

    settings.Set("LastAppVersion", 5.3f);
    GameData& again = Start();
    EXPECT_FALSE(again.IsPostUpdateFirstRun()) << "5.24 is the older one";
    EXPECT_EQ(again.Profiles[5].TotalRightTime, 45) << "who waits takes nobody's place";
}

TEST_F(GameDataTest, EveryDateComesBack) {
    for (const std::string date : {"01/01/0001 00:00:00", "10/25/2014 07:08:09"}) {
        EXPECT_EQ(ToProfileDate(FromProfileDate(date).value()), date);
    }
}

TEST_F(GameDataTest, KeepsATextThatItCannotRead) {
    // The text lacks the Molarix record in front, so no child is taken from it; it is set aside
    // unchanged and a fresh text takes its place.
    settings.Set("GameData", "PROFILE%^*Ada%^*TRUE~~~~~Ada~Ada");
    EXPECT_THAT(Names(Start()), ElementsAre("", "", "", "", "", ""));
    EXPECT_EQ(settings.Get("GameDataUnreadable", ""), "PROFILE%^*Ada%^*TRUE~~~~~Ada~Ada");
    EXPECT_FALSE(Start().IsPostUpdateFirstRun());
    EXPECT_TRUE(settings.Get("GameData", "").starts_with("Molarix%^*molarixapp%^*5.24"));
}

TEST_F(GameDataTest, WhoeverPlaysGoesOnPlayingWhenTheChildrenAreSorted) {
    GameData& data = Start();
    // Player one stays at index 0, which is three here; the sort moves that child to slot 2 and
    // the index has to follow. The two with 7 games keep their order.
    data.Profiles = {Child("three", 3), {}, Child("seven", 7), Child("also seven", 7), {}, {}};
    data.Player2ActiveProfileIndex = 3;
    data.SortProfileData();
    EXPECT_THAT(Names(data), ElementsAre("seven", "also seven", "three", "", "", ""));
    EXPECT_EQ(data.GetActiveProfile()->displayName, "three");
    EXPECT_EQ(data.GetActiveProfile(2)->displayName, "also seven");
    EXPECT_EQ(data.GetProfileFromName("seven"), &data.Profiles[0]);
    EXPECT_EQ(data.GetProfileFromName("Seven"), nullptr);
}

}  // namespace
}  // namespace App
