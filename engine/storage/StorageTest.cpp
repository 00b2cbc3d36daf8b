/*
 * Tries files, settings, resources and folder locks on a real disk, in a temporary folder that is
 * new for each test. Most of what is written goes through a DataFolder in its "data" subfolder.
 * Failures are compared by the reason in the FileError, and a full disk is imitated by
 * TemporaryFolder. Whether something was really stored is checked by reading it back through a
 * second object.
 */
#include <gtest/gtest.h>

#include <cstdint>
#include <filesystem>
#include <fstream>
#include <limits>
#include <string>
#include <vector>

#include "engine/storage/DataFolder.h"
#include "engine/storage/FolderLock.h"
#include "engine/storage/Resources.h"
#include "engine/storage/Settings.h"
#include "engine/storage/TemporaryFolder.h"

namespace Engine {
namespace {

using Reason = FileError::Reason;

class StorageTest : public testing::Test {
protected:
    // Must stand before folder, which is built from its path. Members go in reverse order, so the
    // directory is removed last.
    TemporaryFolder temporary;
    DataFolder folder{temporary.Path() / "data"};

    template <typename Action>
    static Reason FailureOf(Action action) {
        try {
            action();
        } catch (const FileError& error) {
            return error.GetReason();
        }
        // Reached only when the action threw nothing. The test has failed by then, whatever reason
        // is returned; exceptions of other types pass through to the test framework.
        ADD_FAILURE() << "nothing failed";
        return Reason::Other;
    }
};

TEST_F(StorageTest, KeepsFilesForTheUserAlone) {
    folder.Write("sensors/one.tmp", "first");
    folder.Append("sensors/one.tmp", ", more");
    folder.Append("sensors/two.bin", "second");
    folder.Move("sensors/one.tmp", "sensors/one.bin");
    EXPECT_EQ(folder.ReadText("sensors/one.bin"), "first, more");
    EXPECT_EQ(folder.List("sensors"), (std::vector<std::string>{"one.bin", "two.bin"}));
    // Compared as a whole, so a single permission for the group or for others fails the test.
    EXPECT_EQ(std::filesystem::status(folder.PathOf("sensors/one.bin")).permissions(),
              std::filesystem::perms::owner_read | std::filesystem::perms::owner_write);

    folder.Delete("sensors/one.bin");
    // Deleting a file that is already gone must not throw.
    folder.Delete("sensors/one.bin");
    EXPECT_FALSE(folder.Exists("sensors/one.bin"));
    EXPECT_TRUE(folder.List("nowhere").empty());
}

TEST_F(StorageTest, TellsWhyAFileCannotBeHad) {
    folder.Write("old", "old");
    folder.Write("new", "new");
    EXPECT_EQ(FailureOf([&] { folder.Read("missing"); }), Reason::NotFound);
    EXPECT_EQ(FailureOf([&] { folder.Move("missing", "other"); }), Reason::NotFound);
    // A move must not replace an existing file; the next line checks that its content was left
    // alone.
    EXPECT_EQ(FailureOf([&] { folder.Move("new", "old"); }), Reason::AlreadyExists);
    EXPECT_EQ(folder.ReadText("old"), "old");
    // One name climbs out at once, one is absolute, and one enters a subfolder first and leaves
    // only with its second step up.
    for (const char* name : {"../secret", "/etc/passwd", "sensors/../../secret"}) {
        EXPECT_EQ(FailureOf([&] { folder.Write(name, "mine"); }), Reason::NotAllowed) << name;
    }
}

TEST_F(StorageTest, AFullDiskLeavesTheOldContentWhole) {
    folder.Write("save", "level 3");
    temporary.LeaveNoSpaceFor("data/save");
    EXPECT_EQ(FailureOf([&] { folder.Write("save", "level 4"); }), Reason::DiskFull);
    EXPECT_EQ(folder.ReadText("save"), "level 3");
    // The same write has to succeed now: a failure must not leave the link to the full device in
    // the way of the next attempt.
    folder.Write("save", "level 4");
    EXPECT_EQ(folder.ReadText("save"), "level 4");
}

TEST_F(StorageTest, WhatAKilledRunWasWritingCanBeRemoved) {
    folder.Write("sensors/one.bin", "first");
    // Written past the DataFolder, to look like a write that was cut short. List must not show it.
    std::ofstream(folder.PathOf("sensors/two.bin.part")) << "sec";
    EXPECT_EQ(folder.List("sensors"), std::vector<std::string>{"one.bin"});
    folder.DeleteUnfinished("sensors");
    folder.DeleteUnfinished("nowhere");
    EXPECT_FALSE(folder.Exists("sensors/two.bin.part"));
    EXPECT_EQ(folder.ReadText("sensors/one.bin"), "first");
}

TEST_F(StorageTest, SettingsComeBackExactly) {
    // Holds both separators of the settings file, a backslash followed by a "t" that must not come
    // back as a tab, and a letter of two bytes. It serves as key and as value, since both are
    // escaped.
    const std::string awkward = "&$!~`|&|\t\\t\n%^*\xc3\xa9";
    {
        // The end of this block saves through the destructor, so the next Settings can only know
        // the values from the disk.
        Settings settings(folder);
        settings.Set("LanguageIndex", std::numeric_limits<std::int32_t>::min());
        settings.Set("volume", 0.1f);
        settings.Set(awkward, awkward);
        settings.Set("name", "");
    }
    Settings settings(folder);
    EXPECT_EQ(settings.Get("LanguageIndex", 0), std::numeric_limits<std::int32_t>::min());
    // Compared exactly, not nearly: the way through text must not change the float.
    EXPECT_EQ(settings.Get("volume", 0.f), 0.1f);
    EXPECT_EQ(settings.Get(awkward, ""), awkward);
    // A stored empty text is a value and must not give way to the default.
    EXPECT_EQ(settings.Get("name", "none"), "");
    EXPECT_EQ(settings.Get("volume", 7), 7) << "a float is no whole number";

    settings.Delete("volume");
    EXPECT_FALSE(settings.Has("volume"));
    settings.DeleteAll();
    EXPECT_TRUE(settings.Save());
    EXPECT_FALSE(Settings(folder).Has("name"));
}

TEST_F(StorageTest, AValueWhoseEndIsMissingIsNone) {
    {
        Settings settings(folder);
        settings.Set("coins", 3);
        settings.Set("save", "Mia~12 stars~her id");
    }
    const std::string whole = folder.ReadText("settings");
    // The map writes its keys in order, so coins comes before save. The cut falls inside the last
    // value and takes its line end along.
    folder.Write("settings", whole.substr(0, whole.find("~her id")));
    // Not "Mia~12 stars", which would look like a complete value.
    EXPECT_EQ(Settings(folder).Get("save", ""), "");
    EXPECT_EQ(Settings(folder).Get("coins", 0), 3);
}

TEST_F(StorageTest, SettingsThatCouldNotBeSavedAreSavedLater) {
    Settings settings(folder);
    settings.Set("coins", 3);
    temporary.LeaveNoSpaceFor("data/settings");
    EXPECT_FALSE(settings.Save());
    // The failed attempt has left the changed flag up. Were it lowered, this call would return
    // true without writing, and the check below would read 0.
    EXPECT_TRUE(settings.Save());
    EXPECT_EQ(Settings(folder).Get("coins", 0), 3);
}

TEST_F(StorageTest, ResourcesAreFoundWithoutTheirExtension) {
    // The name has dots of its own. An extension has to be appended to it, as replacing what
    // follows the last dot would look for "2.3.bin".
    folder.Write("3.1~1.0.0~2.3.4.bin", "image");
    folder.Write("version.txt", "1.2.3\n");
    const Resources resources(folder.PathOf(""));
    EXPECT_EQ(resources.ReadText("version"), "1.2.3\n");
    EXPECT_EQ(resources.ReadBytes("3.1~1.0.0~2.3.4"), Copy(ToBytes("image")));
    EXPECT_EQ(resources.ReadText("3.1~1.0.0~2.3.4"), std::nullopt);
    EXPECT_EQ(resources.Find("version", {".png"}), std::nullopt);

    // Written out of order and with a foreign extension among them, so that List has to sort and
    // to filter.
    for (const char* name : {"texts/shell.csv", "texts/menu.csv", "texts/notes.txt"}) folder.Write(name, "key");
    EXPECT_EQ(resources.List("texts", ".csv"), (std::vector<std::string>{"texts/menu", "texts/shell"}));
    EXPECT_TRUE(resources.List("nowhere", ".csv").empty());
}

TEST_F(StorageTest, OnlyOneHasAFolderForItself) {
    using enum FolderLock::Patience;
    {
        const FolderLock first(folder.PathOf(""), GivesUp);
        EXPECT_TRUE(first.IsHeld());
        // A second lock must fail even within the same process. With GivesUp it reports this
        // through IsHeld instead of waiting.
        EXPECT_FALSE(FolderLock(folder.PathOf(""), GivesUp).IsHeld());
    }
    // The first lock went with its block, so the folder is free again.
    EXPECT_TRUE(FolderLock(folder.PathOf(""), GivesUp).IsHeld());
    // A folder that cannot be locked at all must throw, as IsHeld being false would mean that
    // another holds it.
    EXPECT_THROW(FolderLock("/proc", GivesUp), FileError) << "nobody else is to blame";
}

TEST_F(StorageTest, APackAddsToTheResourcesButReplacesNothing) {
    folder.Write("app/hello.txt", "from the app");
    folder.Write("pack/hello.txt", "from the pack");
    folder.Write("pack/songs/one.txt", "la la");
    Resources resources(folder.PathOf("app"));
    const int before = resources.GetRevision();
    resources.Mount(folder.PathOf("pack"));
    EXPECT_NE(resources.GetRevision(), before);
    EXPECT_EQ(resources.ReadText("hello"), "from the app");
    EXPECT_EQ(resources.ReadText("songs/one"), "la la");
    // Both folders have a "hello", yet it is listed once.
    EXPECT_EQ(resources.List("", ".txt"), (std::vector<std::string>{"hello", "songs/one"}));
    resources.Unmount(folder.PathOf("pack"));
    resources.Unmount(folder.PathOf("app"));
    EXPECT_EQ(resources.ReadText("songs/one"), std::nullopt);
    EXPECT_EQ(resources.ReadText("hello"), "from the app") << "the app's own stay";
}

}  // namespace
}  // namespace Engine
