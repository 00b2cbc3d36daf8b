/*
 * Checks the store through a star game: what text a save becomes, what is read from old or broken
 * texts, how sorting and removing treat the players, and that a log out stops the writing. Opening
 * again within a test destroys the first store, so what is found then has come from the settings.
 */
#include "games/frame/ChildStore.h"

#include <gmock/gmock.h>

#include "app/session/PlayTest.h"
#include "games/frame/StarGameTest.h"

namespace App {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

// A game that is open, with nobody in it yet.
struct ChildStoreTest : testing::Test {
    StarStore& Open() {
        if (StarStore* old = static_cast<StarStore*>(ChildStore::Instance())) old->Object().Destroy();
        play.World.Wait(100ms);
        return play.World.Runtime.Scene.Build(nullptr,
                                              [](GameObject& root) -> StarStore& { return root.Add<StarStore>(); });
    }
    static StarChild& AddChild(StarStore& store, std::string name, int stars) {
        // Add must have room, since its result is dereferenced at once. Name and stars are set
        // afterwards, so neither Tidy nor the order of the list has seen them.
        auto& child = static_cast<StarChild&>(*store.Add(store.MakeChild()));
        child.Name = std::move(name);
        child.Stars = stars;
        return child;
    }
    static std::vector<std::string> Names(const ChildStore& store) {
        std::vector<std::string> names;
        for (int slot = 0; slot < store.Count(); ++slot) names.push_back(store.Get(slot).GetDisplayName());
        return names;
    }
    std::string Save() const { return play.World.Settings.Get("Star_GameData", ""); }

    TestPlay play;
};

TEST_F(ChildStoreTest, KeepsChildrenAsTheyAreStored) {
    StarStore& store = Open();
    StarChild& mia = AddChild(store, "Mia", 30);
    mia.DeviceIDs = {"MX1", "MX2"};
    mia.parseID = "abc";
    mia.Medals[2] = 1;
    AddChild(store, "To~m&$!`", 50);  // a name from outside
    store.SAVE();
    // Children stand in the order they were added, 30 stars before 50, as SAVE doesn't sort. In
    // the name, "~", "&$!" and "`" become one "-" apiece, since the save uses them as separators.
    EXPECT_EQ(Save(),
              "Molarix%^*StarGame%^*1.0"
              "&$!PROFILE%^*Mia%^*TRUE~MX1`MX2~Mia~0~30~1~0`0`1`0`0`0`0`0`0~10/10/2014 14:30:00~abc~0~0"
              "&$!PROFILE%^*To-m--%^*TRUE~~To-m--~0~50~1~0`0`0`0`0`0`0`0`0~10/10/2014 14:30:00~~0~0");

    const StarStore& again = Open();
    // Loading sorts: 50 stars come before 30, so Mia is now in slot 1.
    EXPECT_THAT(Names(again), ElementsAre("To-m--", "Mia"));
    EXPECT_EQ(again.Get(1).Medals[2], 1);
    EXPECT_THAT(again.Get(1).DeviceIDs, ElementsAre("MX1", "MX2"));
}

TEST_F(ChildStoreTest, ReadsOlderAndDamagedSaves) {
    play.World.Settings.Set("Star_GameData",
                            "Molarix%^*StarGame%^*1.0&$!None%^*LANGUAGE%^*1"
                            "&$!PROFILE%^*Ada%^*TRUE~~Ada~7"               // from before there were stars
                            "&$!PROFILE%^*Bo%^*TRUE~~Bo~x~-5~99~1`z~soon"  // nonsense
                            "&$!PROFILE%^*Gone%^*FALSE~~Gone~1");
    const StarStore& store = Open();
    ASSERT_THAT(Names(store), ElementsAre("Ada", "Bo"));
    EXPECT_EQ(store.Get(0).Games, 7);
    // From Bo's fields: stars -5 are raised to 0, level 99 is lowered to 9, two medals are filled
    // up to nine, and "soon" becomes Never.
    EXPECT_EQ(store.Get(1).Stars, 0);
    EXPECT_EQ(store.Get(1).Level, 9);
    EXPECT_EQ(store.Get(1).Medals.size(), 9u);
    EXPECT_EQ(store.Get(1).LastDay, GameChild::Never);
    ChildStore::Instance()->SAVE();
    EXPECT_THAT(Save(), HasSubstr("None%^*LANGUAGE%^*1")) << "what nobody asks for stays";

    // The header record is missing, so the whole text is refused, Ada included, and kept under the
    // second key as it was.
    play.World.Settings.Set("Star_GameData", "PROFILE%^*Ada%^*TRUE~~Ada~7");
    EXPECT_EQ(Open().Count(), 0);
    EXPECT_EQ(play.World.Settings.Get("Star_GameDataUnreadable", ""), "PROFILE%^*Ada%^*TRUE~~Ada~7");
}

TEST_F(ChildStoreTest, WhoeverPlaysGoesOnPlaying) {
    StarStore& store = Open();
    AddChild(store, "Mia", 10);
    AddChild(store, "Bo", 30);
    AddChild(store, "Cy", 30);
    store.SetActiveProfile(1, 0);
    store.SetActiveProfile(2, 2);
    store.Sort();
    // Mia falls from slot 0 to 2. Bo and Cy both have 30 and keep their order, so Cy goes from 2
    // to 1.
    EXPECT_THAT(Names(store), ElementsAre("Bo", "Cy", "Mia"));
    EXPECT_EQ(store.GetActiveSlot(1), 2);
    EXPECT_EQ(store.GetActiveSlot(2), 1);
    EXPECT_EQ(UserAccount::Instance()->GetActiveProfile(), "Mia") << "tokens go there";
    store.Remove(2);
    EXPECT_EQ(store.GetActiveSlot(1), -1);
    EXPECT_EQ(store.GetActiveProfile(2)->GetDisplayName(), "Cy");
}

TEST_F(ChildStoreTest, StoresNothingAfterALogOut) {
    StarStore& store = Open();
    AddChild(store, "Ada", 10);
    AppStartHook::Current().LoggingOut.Raise();
    store.SAVE();
    // Add changes the list in memory alone, and SAVE returns before Write, so the key was never
    // set.
    EXPECT_FALSE(play.World.Settings.Has("Star_GameData"));
}

}  // namespace
}  // namespace App
