/*
 * Drives a simulated phone and backend through Family in two tests. The first opens and closes the
 * app within one process and compares the profiles as text across restarts. The second forks a
 * process for each life, which has to end by SIGKILL, while two plain files carry the progress
 * from life to life. Both finish with a calm stretch and count what the backend has received.
 */
#include "program/FamilyTest.h"

#include <gmock/gmock.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cmath>
#include <csignal>

#include "engine/core/LongRun.h"
#include "engine/core/Text.h"
#include "engine/storage/Files.h"
#include "engine/storage/TemporaryFolder.h"

// Days with a family: the app is closed between brushings, or killed at any moment. What the children
// have reached stays, and every brushing arrives, once.
//
// `tools/soak` runs a long one.

namespace App {
namespace {

using Engine::AllocatedBytes;
using Engine::NumberFrom;

using Reached = std::map<std::string, BrusherProfile>;  // by the children's names

// Sums of seconds differ in their last digits, depending on the order in which they were added.
std::string ToLines(const Reached& reached) {
    std::string lines;
    // Copies each entry, so the rounding leaves the caller's map alone.
    for (auto [name, child] : reached) {
        for (float* seconds : {&child.TotalLeftTime, &child.TotalRightTime, &child.TotalUpTime, &child.TotalDownTime}) {
            *seconds = std::round(*seconds);
        }
        lines += child.GetDataString('.') + "\n";
    }
    return lines;
}

Reached FromFile(const std::filesystem::path& file) {
    Reached reached;
    const Engine::Bytes content = exists(file) ? Engine::ReadFile(file) : Engine::Bytes();
    for (const std::string_view line : Engine::Split(Engine::ToText(content), '\n')) {
        const BrusherProfile child = BrusherProfile::FromDataString(line);
        if (child.Alive) reached[child.displayName] = child;
    }
    return reached;
}

Reached GetReached() {
    Reached reached;
    for (const BrusherProfile& child : GameData::Instance()->Profiles) {
        if (child.Alive) reached[child.displayName] = child;
    }
    return reached;
}

constexpr std::size_t MostGrowth = 2'000'000;  // bytes

TEST(FamilyTest, KeepsEverythingForDays) {
    const std::uint64_t seed = NumberFrom("SOAK_SEED", 1);
    const int count = static_cast<int>(NumberFrom("SOAK_FAMILY_BRUSHINGS", 2));
    fmt::print("SOAK_SEED={}\n", seed);
    const Engine::TemporaryFolder folder;
    Family family(folder.Path(), seed);
    family.SignUp({"Mia", "Tom"});
    std::string known;
    std::size_t settled = 0;
    for (int i = 0; i < count; ++i) {
        family.OpenApp();
        if (i > 0) ASSERT_EQ(ToLines(GetReached()), known) << "after " << i << " brushings";
        {
            // Trouble never returns by itself and uses the world, so this scope must close before
            // CloseApp destroys it.
            Engine::TaskScope house;
            if (i % 2 == 1)
                family.BrushInAnAdventure(
                    Family::Adventures[family.Chance().Range(0, 5)]);  // its pack comes over the network
            house.Start(family.Trouble());
            family.Brush();
            family.World().Wait(std::chrono::seconds(family.Chance().Range(0, 90)));
        }
        known = ToLines(GetReached());
        family.CloseApp();
        // Measured with the app closed, as at the end. With 10 brushings this is after the sixth,
        // with the default 2 after the last.
        if (i == count / 2) settled = AllocatedBytes();
    }
    EXPECT_LT(AllocatedBytes(), settled + MostGrowth);
    family.OpenApp();
    family.Calm();
    std::map<std::string, int> played = family.GetAdventures();
    for (const auto& [name, child] : GetReached()) {
        // A zero must not enter the map, since Arrived has no entry for a child without brushings
        // and the maps are compared whole. The default run expects three arrivals: two small games
        // and one adventure.
        if (child.GamesPlayed > 0) played[child.profileID] += child.GamesPlayed;
    }
    EXPECT_EQ(family.Arrived(), played);
}

// What was reached before, or more.
void CheckNothingIsLost(const Reached& before, const Reached& now) {
    for (const auto& [name, old] : before) {
        Check(now.contains(name), name + " has gone");
        const BrusherProfile& child = now.at(name);
        // Buying a track is no loss: 45 coins and one track are worth 85, and so are 5 coins and
        // two tracks.
        const auto worth = [](const BrusherProfile& owner) {
            return owner.BH_CoinsCollected + Family::TrackPrice * static_cast<int>(owner.BH_LevelsUnlocked.size());
        };
        Check(child.GamesPlayed >= old.GamesPlayed, name + " has lost a brushing");
        Check(worth(child) >= worth(old), name + " has lost coins or a track");
        for (std::size_t i = 0; i < old.highScores.size(); ++i) {
            Check(child.highScores[i] >= old.highScores[i], name + " has lost a score");
        }
    }
}

// One run of the app, that ends at once at some moment of it. The diary says what was reached by then.
void LiveUntilKilled(Family& family, const std::filesystem::path& diary, const std::filesystem::path& brushings) {
    Engine::Timer death;
    // The plan runs once the world exists but before its first wait, so the kill can also fall
    // while the app starts.
    family.OpenApp([&](Duration wait) { death.Start(wait, [] { std::raise(SIGKILL); }); });
    while (true) {
        // Compare before overwriting: in the first pass the diary still holds what the previous
        // life wrote.
        CheckNothingIsLost(FromFile(diary), GetReached());
        Engine::WriteFile(diary, Engine::ToBytes(ToLines(GetReached())));
        // Brush returns the id after it has seen the game counted, so a brushing cut short is not
        // listed.
        Engine::AppendToFile(brushings, Engine::ToBytes(family.Brush() + "\n"));
    }
}

TEST(FamilyTest, LosesNothingWhenTheAppIsKilled) {
    const std::uint64_t seed = NumberFrom("SOAK_SEED", 1);
    const std::uint64_t lives = NumberFrom("SOAK_LIVES", 2);
    const Engine::TemporaryFolder folder;
    const std::filesystem::path diary = folder.Path() / "diary";
    const std::filesystem::path brushings = folder.Path() / "brushings";
    Engine::WriteFile(brushings, {});
    Family(folder.Path(), seed).SignUp({"Mia", "Tom"});
    for (std::uint64_t life = 1; life <= lives; ++life) {
        const pid_t process = fork();
        if (process == 0) {
            try {
                // Another seed varies the life, and 6 more hours keep its clock ahead: the second
                // life starts 12 hours after the common start.
                Family family(folder.Path(), seed + life, 6h * life);
                LiveUntilKilled(family, diary, brushings);
            } catch (const std::exception& error) {
                fmt::print(stderr, "{}\n", error.what());
            }
            // The child must not return into the test runner, nor run the destructor of the folder
            // that the parent still uses.
            _exit(1);
        }
        int status = 0;
        waitpid(process, &status, 0);
        ASSERT_TRUE(WIFSIGNALED(status) && WTERMSIG(status) == SIGKILL) << "life " << life << " of seed " << seed;
    }
    Family family(folder.Path(), seed, 6h * (lives + 1));
    family.OpenApp();
    family.Calm();
    const auto arrived = family.Arrived();
    std::map<std::string, int> brushed;
    const Engine::Bytes lines = Engine::ReadFile(brushings);
    for (const std::string_view child : Engine::Split(Engine::ToText(lines), '\n')) ++brushed[std::string(child)];
    brushed.erase("");
    for (const auto& [child, count] : brushed) {
        // At least, not exactly: a kill can fall after a brushing was counted but before its id
        // was written. Arrived itself throws if one comes twice.
        EXPECT_GE(arrived.contains(child) ? arrived.at(child) : 0, count) << child;
    }
}

}  // namespace
}  // namespace App
