#include <fmt/format.h>
#include <gmock/gmock.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <map>
#include <set>

#include "Protobufs/brush_data.pb.h"
#include "app/account/UserAccount.h"
#include "app/profiles/GameData.h"
#include "app/session/GameSessionManager.h"
#include "engine/core/Log.h"
#include "engine/core/LongRun.h"
#include "engine/core/Text.h"
#include "engine/core/Waits.h"
#include "engine/storage/Files.h"
#include "engine/storage/TemporaryFolder.h"
#include "games/frame/ChildStore.h"
#include "program/Rooms.h"
#include "sim/world/World.h"

// Days with a family: two children, three brushes, a network that comes and goes, and an app that
// is closed between brushings, or killed at any moment. What the children have reached stays, and
// every brushing arrives, once.
//
// `tools/soak` runs a long one.

using namespace std::chrono_literals;
using App::AppState;
using App::BrusherProfile;
using Engine::AllocatedBytes;
using Engine::Duration;
using Engine::NumberFrom;

namespace {

void Check(bool isTrue, const std::string& what) {
    if (!isTrue) throw std::runtime_error(what);
}

using Reached = std::map<std::string, BrusherProfile>;  // by the children's names

std::string ToLines(const Reached& reached) {
    std::string lines;
    for (const auto& [name, child] : reached) lines += child.GetDataString('.') + "\n";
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

constexpr int TrackPrice = 40;
constexpr std::size_t MostGrowth = 2'000'000;  // bytes

// The family and its phone. Whatever is not as it should be, throws.
class Family {
public:
    // So long after it has bought its first brush.
    Family(std::filesystem::path folder, std::uint64_t seed, std::chrono::hours later = {})
        : folder(std::move(folder)), random(seed), clock(Start + later) {}

    // Before anything happens, may be told of a random time within the next minutes.
    void OpenApp(const std::function<void(Duration)>& plan = {}) {
        world = std::make_unique<Sim::World>(Sim::WorldOptions{
            .Rooms = Rooms(), .Folder = folder, .Loop = {.VirtualTime = true, .Seed = random() | 1, .Start = clock}});
        if (plan) plan(std::chrono::milliseconds(random.Range(0, 400'000)));
        third = &world->Nearby.AddBrush({.Model = Sim::Model::Petrel});
        world->Wait(10s);
    }

    // At any time after something was reached.
    void CloseApp() {
        world->Wait(std::chrono::seconds(random.Range(0, 60)));
        clock = world->Runtime.Loop.UtcNow() + std::chrono::hours(random.Range(5, 12));
        world.reset();
    }

    void SignUp() {
        OpenApp();
        for (const auto& [field, text] : {std::pair("First name", "Ada"),
                                          {"Last name", "Moore"},
                                          {"E-mail", Email},
                                          {"Password", "Secret-77"},
                                          {"Repeat password", "Secret-77"}}) {
            Tap(field);
            world->Visitor.Type(text);
        }
        Tap("I accept the terms and conditions");
        Tap("Confirm");
        world->Wait(3s);
        world->Visitor.TapAt(world->Runtime.Screen.Size() * 0.5f);  // the account is ready
        Tap("Electric brush");
        for (int step = 0; step < 5; ++step) Tap("icons/forward");
        Tap("Let's start");
        AddChild("Mia");
        world->Wait(3s);
        world->Visitor.TapAt({360, 40});  // sees that the brush is there
        Tap("New");
        AddChild("Tom");
        world->Open(AppState::Game9);  // comes over the network, the first time
        CloseApp();
    }

    // One of them takes some brush and plays one of the bigger games.
    void BrushInAnAdventure() {
        const std::string name = random.Chance(0.5f) ? "Mia" : "Tom";
        Choose(name);
        TakeSomeBrush();
        world->Open(std::array{AppState::Sky, AppState::Magic, AppState::Glimmora}[random.Range(0, 3)]);
        Tap("icons/play");
        world->Wait(3s);
        while (world->Visitor.Sees("1 of 6") || world->Visitor.Sees("Next")) Tap("Next");
        const App::GameChild* child = App::ChildStore::Instance()->GetActiveProfile();
        Check(child != nullptr && child->GetDisplayName() == name, "Somebody else plays in place of " + name);
        const int before = child->Games;
        taken->Hand().SwitchOn();
        for (int seconds = 0; child->Games == before; ++seconds) {
            Check(seconds < 600, fmt::format("{}'s round does not end: {}", name, world->Runtime.Scene.LoadedName()));
            if (taken->Hand().IsDone()) taken->Hand().SwitchOn().BrushTeeth();
            world->Wait(1s);
        }
        taken->Hand().SwitchOff();
        world->Wait(10s);  // a record makes the app ask how the family likes it
        if (world->Visitor.Sees("Not now")) Tap("Not now");
        ++adventures[child->parseID];
    }
    const std::map<std::string, int>& GetAdventures() const { return adventures; }

    // The same with one of the small games. Says who, once the brushing is over.
    std::string Brush() {
        const std::string name = random.Chance(0.5f) ? "Mia" : "Tom";
        Choose(name);
        const int before = Child(name).GamesPlayed;
        TakeSomeBrush();
        if (random.Chance(0.3f)) {
            Race(name);
        } else {
            world->Open(App::GameWithIndex(random.Range(0, 8)));
            taken->Hand().SwitchOn().BrushTeeth();
        }
        const auto& session = *App::GameSessionManager::Instance();
        const auto isOver = [&] { return session.GetGamePhase() == App::GameSessionManager::GameState::POSTGAME; };
        for (int seconds = 0; !isOver(); ++seconds) {
            Check(seconds < 600, fmt::format("{}'s game does not end: {}", name, world->Runtime.Scene.LoadedName()));
            world->Wait(1s);
            for (const char* start : {"Let's go!", "Hello, sun!"}) {
                if (world->Visitor.Sees(start)) world->Visitor.Tap(start);
            }
            if (taken->Hand().IsDone()) taken->Hand().SwitchOn().BrushTeeth();
        }
        taken->Hand().SwitchOff();
        Check(Child(name).GamesPlayed == before + 1, name + "'s game does not count");
        return Child(name).profileID;
    }

    static Reached GetReached() {
        Reached reached;
        for (const BrusherProfile& child : App::GameData::Instance()->Profiles) {
            if (child.Alive) reached[child.displayName] = child;
        }
        return reached;
    }
    static BrusherProfile& Child(const std::string& name) {
        BrusherProfile* child = App::GameData::Instance()->GetProfileFromName(name);
        Check(child != nullptr, name + " has gone");
        return *child;
    }

    // What happens to the internet meanwhile.
    Engine::Task<> Trouble() {
        while (true) {
            co_await Engine::Delay(std::chrono::seconds(random.Range(5, 90)));
            switch (random.Range(0, 5)) {
                case 0:
                    world->Line.IsDown = !world->Line.IsDown;
                    break;
                case 1:
                    world->Runtime.Phone.SetOnline(!world->Runtime.Phone.IsOnline());
                    break;
                case 2:
                    world->Line.Delay = std::chrono::milliseconds(random.Range(10, 20000));
                    break;
                case 3:
                    world->Backend.Sdk.ForgetLogins();
                    break;
                default:
                    world->Line.IsDown = false;
                    world->Runtime.Phone.SetOnline(true);
            }
        }
    }

    // The phone is looked at now and then, with a good network.
    void Calm() {
        for (int i = 0; i < 3; ++i) {
            world->Runtime.Phone.SetFocus(false);
            world->Wait(5s);
            world->Runtime.Phone.SetFocus(true);
            world->Wait(5min);
        }
    }

    // How many brushings of each child have arrived.
    std::map<std::string, int> Arrived() const {
        std::map<std::string, int> arrived;
        std::set<std::string> known;
        for (const std::string& file : world->Backend.Sdk.Sessions()) {
            com::molarix::mobile::sdk::BrushData data;
            const Engine::Bytes content = world->Backend.Sdk.Session(file);
            Check(data.ParseFromArray(content.data(), static_cast<int>(content.size())), file + " can't be read");
            const std::string& id = data.session_info().session_id();
            Check(known.insert(id).second, "A brushing has come twice: " + id);
            ++arrived[data.user_info().profile_id()];
        }
        return arrived;
    }

    Sim::World& World() { return *world; }
    Engine::Random& Chance() { return random; }

private:
    static constexpr const char* Email = "ada@example.org";

    void Tap(std::string_view what) {
        world->Visitor.WaitFor(what, 30s);
        world->Wait(1s);
        world->Visitor.Tap(what);
        world->Wait(600ms);
    }

    void AddChild(const std::string& name) {
        Tap("First name");
        world->Visitor.Type(name);
        Tap("Tap to choose");
        for (const char* button : {"OK", "Next", "Next", "Next", "Done"}) Tap(button);
    }

    // As a tap on its picture does; eggs and other news may lie over that.
    static void Choose(const std::string& name) {
        App::GameData& data = *App::GameData::Instance();
        data.ActiveProfileIndex = static_cast<int>(&Child(name) - data.Profiles.data());
        App::UserAccount::Instance()->SetActiveProfile(name);
    }

    void TakeSomeBrush() {
        const std::array brushes{&world->Brush(1), &world->Brush(2), third};
        taken = brushes[random.Range(0, 3)];
        for (Sim::SimBrush* brush : brushes) brush->Rssi = brush == taken ? -50 : Sim::Peripheral::OutOfReach;
        world->Sdk.DisconnectMolarix(1);
        world->Wait(5s);
        world->TakeBrush();
    }

    void Race(const std::string& name) {
        world->Open(AppState::Game9);
        Tap("One player");
        Tap("Let's go!");
        const BrusherProfile& child = Child(name);
        world->Wait(1s);
        while (world->Visitor.Sees("icons/forward")) Tap("icons/forward");  // reads how to drive
        if (child.BH_CoinsCollected >= TrackPrice && child.BH_LevelsUnlocked.size() == 1) {
            Tap("Pirate");
            Tap("OK");
            Check(child.BH_LevelsUnlocked.size() == 2, name + " can't buy");
        }
        Tap("Winter");
        taken->Hand().SwitchOn().BrushTeeth();
    }

    static constexpr std::chrono::sys_seconds Start = std::chrono::sys_days(std::chrono::year(2026) / 6 / 1) + 8h;

    const std::filesystem::path folder;
    Engine::Random random;
    Engine::Instant clock;
    std::unique_ptr<Sim::World> world;
    Sim::SimBrush* third = nullptr;
    Sim::SimBrush* taken = nullptr;
    std::map<std::string, int> adventures;  // rounds by the children's ids
};

TEST(FamilyTest, KeepsEverythingForDays) {
    const std::uint64_t seed = NumberFrom("SOAK_SEED", 1);
    const int count = static_cast<int>(NumberFrom("SOAK_FAMILY_BRUSHINGS", 2));
    fmt::print("SOAK_SEED={}\n", seed);
    const Engine::TemporaryFolder folder;
    Family family(folder.Path(), seed);
    family.SignUp();
    std::string known;
    std::size_t settled = 0;
    for (int i = 0; i < count; ++i) {
        family.OpenApp();
        if (i > 0) ASSERT_EQ(ToLines(family.GetReached()), known) << "after " << i << " brushings";
        {
            Engine::TaskScope house;
            if (i % 2 == 1) family.BrushInAnAdventure();  // its pack comes over the network
            house.Start(family.Trouble());
            family.Brush();
            family.World().Wait(std::chrono::seconds(family.Chance().Range(0, 90)));
        }
        known = ToLines(family.GetReached());
        family.CloseApp();
        if (i == count / 2) settled = AllocatedBytes();
    }
    EXPECT_LT(AllocatedBytes(), settled + MostGrowth);
    family.OpenApp();
    family.Calm();
    std::map<std::string, int> played = family.GetAdventures();
    for (const auto& [name, child] : family.GetReached()) {
        if (child.GamesPlayed > 0) played[child.profileID] += child.GamesPlayed;
    }
    EXPECT_EQ(family.Arrived(), played);
}

// What was reached before, or more.
void CheckNothingIsLost(const Reached& before, const Reached& now) {
    for (const auto& [name, old] : before) {
        Check(now.contains(name), name + " has gone");
        const BrusherProfile& child = now.at(name);
        const auto worth = [](const BrusherProfile& owner) {
            return owner.BH_CoinsCollected + TrackPrice * static_cast<int>(owner.BH_LevelsUnlocked.size());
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
    family.OpenApp([&](Duration wait) { death.Start(wait, [] { std::raise(SIGKILL); }); });
    while (true) {
        CheckNothingIsLost(FromFile(diary), family.GetReached());
        Engine::WriteFile(diary, Engine::ToBytes(ToLines(family.GetReached())));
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
    Family(folder.Path(), seed).SignUp();
    for (std::uint64_t life = 1; life <= lives; ++life) {
        const pid_t process = fork();
        if (process == 0) {
            try {
                Family family(folder.Path(), seed + life, 6h * life);
                LiveUntilKilled(family, diary, brushings);
            } catch (const std::exception& error) {
                fmt::print(stderr, "{}\n", error.what());
            }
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
        EXPECT_GE(arrived.contains(child) ? arrived.at(child) : 0, count) << child;
    }
}

}  // namespace
