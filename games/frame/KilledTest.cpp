/*
 * Checks that rounds survive a phone that dies and a disk that is full, neither lost nor counted
 * twice. Each Phone keeps its things in the folder it is given, so a second Phone on the same
 * folder, or on a copy of it, is the same phone started again.
 */
#include <filesystem>

#include "app/account/BackendTest.h"
#include "app/profiles/Profiles.h"
#include "app/session/Session.h"
#include "engine/storage/TemporaryFolder.h"
#include "games/frame/StarGameTest.h"

namespace App {
namespace {

// An edition of the game with the stars, whose phone and backend keep their things in that folder.
class Phone : public BackendTest {
public:
    explicit Phone(const std::filesystem::path& folder)
        : BackendTest({.Edition = "Glimmora Sky",
                       .Rooms = {AddAccount, AddProfiles, AddSession, AddStarGame},
                       .Folder = folder}) {}

    void Prepare() {
        SignUp();
        AddChild("Mia");
        world.Hook.Reset();
        world.Wait(20s);
    }
    StarChild& Mia() { return static_cast<StarChild&>(*ChildStore::Instance()->FindByName("Mia")); }
    void Play(int stars) {
        ChildStore::Instance()->SetActiveProfile(1, 0);
        Mia().RegisterGame(stars);
        ChildStore::Instance()->SAVE();
        ChildSync::Instance()->SendScore();
    }
    void Wait(Duration time) { world.Wait(time); }

private:
    // GoogleTest leaves TestBody pure virtual. With this empty one a test can make a Phone as an
    // ordinary object, as often as it needs.
    void TestBody() override {}
};

TEST(KilledTest, ARoundCountsOnceWhereverItsWayToTheBackendEnds) {
    constexpr int Moments = 6;
    const Engine::TemporaryFolder folder;
    const auto life = [&folder](int moment) { return folder.Path() / std::to_string(moment); };
    {
        // The block ends this phone before the next one starts, as both reach their children
        // through the same Instance().
        Phone phone(life(0));
        phone.Prepare();
        phone.Play(10);
        phone.Wait(10s);
        phone.Play(7);
        // What the disks hold is all that is left of a phone whose battery is taken out.
        for (int moment = 1; moment <= Moments; ++moment) {
            // Copies are taken after 0, 25, 50 and so on up to 125 ms of waiting, counted from the
            // second round.
            std::filesystem::copy(life(0), life(moment), std::filesystem::copy_options::recursive);
            phone.Wait(25ms);
        }
    }
    for (int moment = 1; moment <= Moments; ++moment) {
        Phone phone(life(moment));
        phone.Wait(30s);
        // 10 + 7. A lost round would leave 10, and one counted twice would give 24.
        EXPECT_EQ(phone.Mia().Stars, 17) << "moment " << moment;
        EXPECT_EQ(phone.Mia().Games, 2) << "moment " << moment;
        phone.Play(1);
        phone.Wait(10s);
        EXPECT_EQ(phone.Mia().Stars, 18) << "moment " << moment;
    }
}

TEST(KilledTest, AFullDiskKeepsTheOldSaveAndTheNextOneHasEverything) {
    const Engine::TemporaryFolder folder;
    {
        Phone phone(folder.Path());
        phone.Prepare();
        phone.Play(10);
        phone.Wait(10s);
        // Not Play, which would save by itself: these 5 stars are only in memory so far.
        phone.Mia().RegisterGame(5);
        folder.LeaveNoSpaceFor("phone/settings");
        EXPECT_FALSE(ChildStore::Instance()->SAVE());
        EXPECT_TRUE(ChildStore::Instance()->SAVE());
    }
    Phone phone(folder.Path());
    phone.Wait(30s);
    EXPECT_EQ(phone.Mia().Stars, 15);
}

}  // namespace
}  // namespace App
