/*
 * Takes one family through two simulated phones in turn and compares the children each shows after
 * syncing. The phones keep their own folders below a common home but share the backend's folder,
 * which is how a change on one reaches the other. Each block of the test switches a phone on, and
 * its end switches it off; building the same kind again continues with what it had stored.
 * AppPhone and SkyPhone offer the same steps, Sync and Play, on top of different stores.
 */
#include "app/account/BackendTest.h"
#include "app/profiles/GameData.h"
#include "app/profiles/ProfileSync.h"
#include "engine/storage/TemporaryFolder.h"
#include "games/frame/ChildStore.h"
#include "games/frame/ChildSync.h"
#include "program/Rooms.h"

// One family, one account: the kids' app on a phone, an adventure on another. Whatever becomes of a
// child on one of them, both end with the account's children, and each of these with its own.

namespace App {
namespace {

using testing::IsEmpty;
using testing::Pair;
using testing::UnorderedElementsAre;

using Rounds = std::vector<std::pair<std::string, int>>;  // by the children's names

// That is used for a while. Only one is on at a time.
struct UsedPhone : BackendTest {
    UsedPhone(const char* edition, const std::filesystem::path& home, const char* name)
        : BackendTest(
              {.Edition = edition, .Rooms = Rooms(), .Folder = home / name, .BackendFolder = home / "backend"}) {}
    // GoogleTest leaves this pure virtual. With an empty one, the fixture can be created as a
    // plain object within a test.
    void TestBody() override {}

    // Asks the backend directly and leaves the phone's own list alone, as if it had happened
    // elsewhere. The next Sync has to find out.
    void Delete(const std::string& name, const std::string& id) {
        EXPECT_TRUE(
            Ask<std::vector<ProfileInfo>>([&](auto answer) { backend().DeleteProfile(name, id, answer); }).Value());
    }
};

struct AppPhone : UsedPhone {
    explicit AppPhone(const std::filesystem::path& home) : UsedPhone("Zenda Molarix", home, "app") {}

    Rounds Sync() {
        world.Open(AppState::MainMenu);
        ProfileSync::Instance()->SyncAll();
        world.Wait(10s);
        Rounds rounds;
        for (const BrusherProfile& child : GameData::Instance()->Profiles) {
            // Profiles that aren't alive keep their place in the list, so they have to be left out
            // here.
            if (child.Alive) rounds.emplace_back(child.displayName, child.GamesPlayed);
        }
        return rounds;
    }
    void Rename(const std::string& from, const std::string& to) {
        EXPECT_TRUE(Ask<std::vector<ProfileInfo>>([&](auto answer) {
                        backend().EditProfile(to, {.previous_names = {from}}, answer);
                    }).Value());
    }
    // Counts on the phone only; Sync is what carries it further. The name has to exist, as the
    // result is used unchecked.
    void Play(const std::string& name) { ++GameData::Instance()->GetProfileFromName(name)->GamesPlayed; }
    using BackendTest::AddChild;
    using BackendTest::SignUp;
};

struct SkyPhone : UsedPhone {
    explicit SkyPhone(const std::filesystem::path& home) : UsedPhone("Glimmora Sky", home, "sky") {
        // Only the first time: later the login comes from the phone's folder. The account is the
        // one that AppPhone's SignUp has made, so that phone has to come first.
        if (!account().IsUserLoggedIn()) {
            const auto reply =
                Ask<AccountInfo>([](auto answer) { backend().UserLoginAccount("ada@example.org", "secret7", answer); });
            account().SetUserAccountLoginData(*reply.Value());
            world.Hook.Reset();
        }
        world.Wait(30s);
    }

    Rounds Sync() {
        ChildSync::Instance()->SyncAllProfiles();
        world.Wait(10s);
        Rounds rounds;
        for (int slot = 0; slot < ChildStore::Instance()->Count(); ++slot) {
            const GameChild& child = ChildStore::Instance()->Get(slot);
            rounds.emplace_back(child.GetDisplayName(), child.Games);
        }
        return rounds;
    }
    // The score goes to the active child, so the child is made active before anything is counted.
    // The count is saved before it is sent.
    void Play(const std::string& name) {
        ChildStore& store = *ChildStore::Instance();
        store.SetActiveProfile(1, store.SlotOf(store.FindByName(name)));
        ++store.GetActiveProfile()->Games;
        store.SAVE();
        ChildSync::Instance()->SendScore();
        world.Wait(10s);
    }
    Sim::World& World() { return world; }
};

TEST(TwoPhonesTest, EndWithTheAccountsChildrenAndEachWithItsOwn) {
    const Engine::TemporaryFolder home;
    // Kept outside the blocks, because names don't last: Mia's goes to another child and Tom's is
    // changed.
    std::string mia;
    std::string tom;
    {
        AppPhone phone(home.Path());
        phone.SignUp();
        for (const char* name : {"Mia", "Tom"}) phone.AddChild(name);
        phone.Sync();
        phone.Play("Mia");
        phone.Play("Tom");
        EXPECT_THAT(phone.Sync(), UnorderedElementsAre(Pair("Mia", 1), Pair("Tom", 1)));
        mia = GameData::Instance()->GetProfileFromName("Mia")->profileID;
        tom = GameData::Instance()->GetProfileFromName("Tom")->profileID;
    }
    {
        SkyPhone phone(home.Path());
        for (const char* name : {"Mia", "Tom", "Tom"}) phone.Play(name);
        // The adventure counts its own rounds: Tom has 2 here, not 3 with the one from the app.
        EXPECT_THAT(phone.Sync(), UnorderedElementsAre(Pair("Mia", 1), Pair("Tom", 2)));
    }
    {
        AppPhone phone(home.Path());
        // The new Mia shares only the name with the old one and must start at 0, while Tim is
        // still Tom and keeps his 1.
        phone.Delete("Mia", mia);
        phone.AddChild("Mia");
        phone.Rename("Tom", "Tim");
        EXPECT_THAT(phone.Sync(), UnorderedElementsAre(Pair("Mia", 0), Pair("Tim", 1)));
    }
    {
        SkyPhone phone(home.Path());
        // The same on the other phone, which has to drop the old Mia's 1 and keep Tom's 2 under
        // his new name.
        EXPECT_THAT(phone.Sync(), UnorderedElementsAre(Pair("Mia", 0), Pair("Tim", 2)));
        EXPECT_THAT(phone.World().Hook.FindUnsent(), IsEmpty());
        phone.Play("Mia");
        EXPECT_THAT(phone.Sync(), UnorderedElementsAre(Pair("Mia", 1), Pair("Tim", 2)));
        // The id belongs to the first Mia, so the second must survive although the name fits.
        phone.Delete("Mia", mia);  // who has gone before
        EXPECT_THAT(phone.Sync(), UnorderedElementsAre(Pair("Mia", 1), Pair("Tim", 2)));
    }
    {
        AppPhone phone(home.Path());
        // Mia's round in the adventure, just played, must not show up here.
        EXPECT_THAT(phone.Sync(), UnorderedElementsAre(Pair("Mia", 0), Pair("Tim", 1)));
        phone.Delete("Tom", tom);  // whatever it is called now
        phone.Delete("Mia", GameData::Instance()->GetProfileFromName("Mia")->profileID);
        EXPECT_THAT(phone.Sync(), IsEmpty());
    }
    // Has slept through the last deletions and must not bring the children back.
    SkyPhone phone(home.Path());
    EXPECT_THAT(phone.Sync(), IsEmpty());
}

}  // namespace
}  // namespace App
