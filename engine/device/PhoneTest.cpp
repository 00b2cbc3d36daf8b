/*
 * Checks Phone by the events it raises, which the fixture writes into one trace, and by what it
 * leaves in temporary folders. The loop runs in virtual time and only inside RunFor, so answers
 * that Phone posts appear in the trace after that call, not before. The last test reads the
 * description of the real machine.
 */
#include "engine/device/Phone.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <string>
#include <vector>

#include "engine/core/EnumName.h"
#include "engine/core/Loop.h"
#include "engine/storage/TemporaryFolder.h"

namespace Engine {
namespace {

class PhoneTest : public testing::Test, public Tracked {
protected:
    // Declared before the phone, so it is created first and outlives it.
    Loop loop{{.VirtualTime = true, .Seed = 1}};
    Phone phone;
    std::vector<std::string> trace;

    void SetUp() override {
        phone.FocusChanged.Add(this, [this](bool focus) { trace.push_back(focus ? "focus" : "no focus"); });
        phone.PauseChanged.Add(this, [this](bool pause) { trace.push_back(pause ? "pause" : "resume"); });
        phone.Quitting.Add(this, [this] { trace.push_back("quit"); });
        phone.PermissionAnswered.Add(this, [this](const std::string& name, Permission permission) {
            trace.push_back(name + " " + EnumName(permission));
        });
    }
};

// The trace shows both orders: pausing gives "no focus" and then "pause", and the second
// SetFocus(true) ends the pause by itself, giving "resume" and then "focus".
TEST_F(PhoneTest, LosesFocusBeforeAPauseAndRegainsItAfterwards) {
    phone.SetFocus(true);
    phone.SetPaused(true);
    loop.RunFor(1s);
    EXPECT_EQ(loop.FrameCount(), 0) << "a paused app draws nothing";
    phone.SetFocus(true);
    loop.RunFor(1s);
    EXPECT_GT(loop.FrameCount(), 0);
    phone.Quit();
    EXPECT_EQ(trace, (std::vector<std::string>{"focus", "no focus", "pause", "resume", "focus", "quit"}));
}

TEST_F(PhoneTest, AnswersPermissionRequestsOnceTheUserHasDecided) {
    // Raises nothing, since no request for it is open yet.
    phone.SetPermission("scan", Permission::Ask);
    phone.RequestPermission("connect");
    phone.RequestPermission("scan");
    EXPECT_TRUE(trace.empty()) << "no answer comes inside the request";
    // "connect" was never set and so counts as granted; its answer was posted and arrives now.
    // "scan" stands at Ask and waits for SetPermission.
    loop.RunFor(1s);
    EXPECT_EQ(trace, std::vector<std::string>{"connect Granted"});
    phone.SetPermission("scan", Permission::Denied);
    EXPECT_EQ(trace.back(), "scan Denied");
    EXPECT_EQ(phone.GetPermission("scan"), Permission::Denied);
}

// The programs of this machine are not switched on here, so only the verdict on each link is
// tested and nothing is started.
TEST_F(PhoneTest, OpensOnlyLinksThatCannotDoAnythingHere) {
    const std::pair<const char*, bool> links[] = {{"https://example.org/terms", true},
                                                  {"mailto:help@example.org", true},
                                                  {"http://127.0.0.1:5001/terms", true},
                                                  {"tel:+44123456", true},
                                                  {"javascript:alert(1)", false},
                                                  {"file:///etc/passwd", false},
                                                  {"--version", false},
                                                  {"", false}};
    for (const auto& [link, isOpened] : links) EXPECT_EQ(phone.OpenLink(link), isOpened) << link;
}

TEST_F(PhoneTest, SaysWhetherAPictureIsAmongTheUsersOwn) {
    phone.PictureSaved.Add(this, [this](const std::string& name) { trace.push_back(name); });
    // Without the machine's programs nothing is written, yet it counts as saved and raises the
    // event.
    EXPECT_TRUE(phone.SaveToGallery("Album", "first", {}));
    phone.UseProgramsOfThisMachine();
    const TemporaryFolder home;  // of a German
    // GLib reads these once and keeps them, so they must be set before the first picture is really
    // written. The call above doesn't get that far.
    for (const char* name : {"HOME", "XDG_CONFIG_HOME"}) setenv(name, home.Path().c_str(), 1);
    std::ofstream(home.Path() / "user-dirs.dirs") << "XDG_PICTURES_DIR=\"$HOME/Bilder\"\n";
    EXPECT_TRUE(phone.SaveToGallery("Album", "second", {}));
    const std::filesystem::path album = home.Path() / "Bilder" / "Album";
    // True only if the file was there, which proves the place; it also empties the folder, so that
    // the next line can remove it.
    EXPECT_TRUE(std::filesystem::remove(album / "second.png"));
    std::filesystem::remove(album);
    // A file now stands where the folder should be, so the picture can't be opened for writing.
    // "third" must then be missing from the trace.
    std::ofstream(album) << "no folder";
    EXPECT_FALSE(phone.SaveToGallery("Album", "third", {}));
    EXPECT_EQ(trace, (std::vector<std::string>{"first", "second"}));
}

TEST_F(PhoneTest, StartsAnotherEditionWithTheOptionsOfAll) {
    // Only writes down what it is to start.
    const TemporaryFolder folder;
    // Takes the place of the real setsid, as its folder comes first in PATH. The script writes its
    // arguments beside itself, into "setsid.words".
    const std::filesystem::path program = folder.Path() / "setsid";
    std::ofstream(program) << "#!/bin/sh\necho \"$@\" > \"$0.words\"\n";
    std::filesystem::permissions(program, std::filesystem::perms::owner_all);
    setenv("PATH", (folder.Path().string() + ':' + std::getenv("PATH")).c_str(), 1);
    phone.UseProgramsOfThisMachine();
    phone.EditionOptions = {"--bluetooth"};
    phone.StartEdition("paint");
    // Gives the work that StartEdition handed over time to run before its file is read.
    loop.RunFor(1s);
    std::string words;
    std::getline(std::ifstream(program.string() + ".words"), words);
    // Only the end is compared, because the path of the test program comes before it.
    EXPECT_TRUE(words.ends_with(" --edition paint --bluetooth")) << words;
}

TEST(PhoneDescription, NamesThisMachine) {
    const PhoneDescription description = PhoneDescription::OfThisMachine("SKY", "2.1.0");
    EXPECT_EQ(description.ProductName, "SKY");
    EXPECT_FALSE(description.DeviceModel.empty());
    EXPECT_NE(description.OperatingSystem.find("Linux"), std::string::npos);
    // The product's name and version play no part in the id.
    EXPECT_EQ(description.Id, PhoneDescription::OfThisMachine("DANCE", "1.0.0").Id);
}

}  // namespace
}  // namespace Engine
