#pragma once

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <chrono>
#include <filesystem>
#include <functional>
#include <initializer_list>
#include <map>
#include <memory>
#include <numeric>
#include <set>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "Protobufs/brush_data.pb.h"
#include "app/account/UserAccount.h"
#include "app/profiles/GameData.h"
#include "app/session/GameSessionManager.h"
#include "engine/core/Random.h"
#include "engine/core/Waits.h"
#include "games/frame/ChildStore.h"
#include "games/frame/ChildSync.h"
#include "program/Rooms.h"
#include "sim/world/World.h"

namespace App {

using namespace std::chrono_literals;

inline void Check(bool isTrue, const std::string& what) {
    if (!isTrue) throw std::runtime_error(what);
}

// For tests: some children, three brushes, and phones that are used one after the other, with a
// network that comes and goes. Whatever is not as it should be, throws.
class Family {
public:
    static constexpr int TrackPrice = 40;
    static constexpr std::array Adventures{AppState::Sky, AppState::Magic, AppState::Glimmora, AppState::Dance,
                                           AppState::Paint};

    // So long after it has bought its first brush.
    Family(std::filesystem::path folder, std::uint64_t seed, std::chrono::hours later = {})
        : folder(std::move(folder)), random(seed), clock(Start + later) {}

    // Before anything happens, may be told of a random time within the next minutes.
    void OpenApp(const std::function<void(Duration)>& plan = {}) {
        world = std::make_unique<Sim::World>(Sim::WorldOptions{
            .Rooms = Rooms(),
            .Folder = folder / fmt::format("phone{}", phone),
            .BackendFolder = folder / "backend",
            .Loop = {
                .VirtualTime = true, .Seed = random() | 1, .Start = clock, .LocalOffset = &Family::OffsetInLondon}});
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
    void Rest(std::chrono::hours time) { clock += time; }
    void TakePhone(int number) { phone = number; }
    std::filesystem::path PhoneFolder() const { return folder / fmt::format("phone{}", phone); }

    void SignUp(const std::vector<std::string>& children) {
        OpenApp();
        FillIn({{"First name", "Ada"},
                {"Last name", "Moore"},
                {"E-mail", Email},
                {"Password", Password},
                {"Repeat password", Password}});
        Tap("I accept the terms and conditions");
        Tap("Confirm");
        TapAnywhere();  // the account is ready
        Tap("Electric brush");
        for (int step = 0; step < 5; ++step) Tap("icons/forward");
        Tap("Let's start");
        for (const std::string& name : children) {
            if (name != children.front()) Tap("New");
            AddChild(name);
            world->Wait(3s);
            if (name == children.front()) world->Visitor.TapAt({360, 40});  // sees that the brush is there
        }
        world->Open(AppState::Game9);  // comes over the network, the first time
        CloseApp();
    }

    void LogIn() {
        OpenApp();
        TapAny({"Already have an account? <b>Log in</b>"});  // after a log-out it is open
        FillIn({{"E-mail", Email}, {"Password", Password}});
        Tap("Confirm");
        TapAnywhere();
        world->Wait(10s);
        world->Open(AppState::Game9);
        CloseApp();
    }

    // One of them takes some brush and plays one of the bigger games. Whoever asks can look at it in the
    // game's menu, when the round begins, and in the moment in which it counts. Says who.
    enum class Moment { Menu, Begin, End };
    std::string BrushInAnAdventure(AppState game, const std::function<void(Moment)>& look = {},
                                   const std::string& somebody = {}) {
        const std::string name = ChooseSomebody(somebody);
        TakeSomeBrush();
        EnterAdventure(game, name);
        if (look) look(Moment::Menu);
        Tap("icons/play");
        world->Wait(3s);
        while (world->Visitor.Sees("1 of 6") || world->Visitor.Sees("1 of 3") || world->Visitor.Sees("Next"))
            Tap("Next");
        const GameChild* child = ChildStore::Instance()->GetActiveProfile();
        const int before = child->Games;
        if (look) look(Moment::Begin);
        world->Wait(std::chrono::milliseconds(random.Range(0, 10'000)));  // no two rounds are alike
        taken->Hand().SwitchOn();
        const auto isOver = [&] { return child->Games != before; };
        for (int seconds = 0; !world->Runtime.Loop.RunUntil(isOver, 1s); ++seconds) {
            Check(seconds < 600, StillPlays(name));
            if (taken->Hand().IsDone()) taken->Hand().SwitchOn().BrushTeeth();
        }
        if (look) look(Moment::End);
        taken->Hand().SwitchOff();
        ++adventures[child->parseID];
        LeaveResults();
        return name;
    }
    // Up to the game's menu, with that child.
    void EnterAdventure(AppState game, const std::string& name) {
        Choose(name);
        world->Open(game);
        if (game == AppState::Dance) Tap("One player");
        WaitFor("icons/play");
        world->Runtime.Loop.RunUntil([] { return !ChildSync::Instance()->IsSyncing(); }, 1min);
        const GameChild* child = ChildStore::Instance()->GetActiveProfile();
        Check(child != nullptr && child->GetDisplayName() == name, "Somebody else plays in place of " + name);
    }
    // On two phones that don't hear of each other the same coins could be spent twice.
    bool IsShopping() const { return hasMoney && world->Runtime.Phone.IsOnline(); }
    void TakeMoney(bool isTaken) { hasMoney = isTaken; }
    void OpenPet(const std::string& name) {
        Choose(name);
        std::vector<int>& known = GameData::Instance()->globalTutorialsViewed;
        known.resize(120);
        std::iota(known.begin(), known.end(), 0);  // all tips
        world->Open(AppState::Game10);
        world->Wait(5s);
    }
    const std::map<std::string, int>& GetAdventures() const { return adventures; }

    // The same with one of the small games. Says who, once the brushing is over.
    std::string Brush(const std::function<void(Moment)>& look = {}, const std::string& somebody = {}) {
        const std::string name = ChooseSomebody(somebody);
        const int before = Child(name).GamesPlayed;
        TakeSomeBrush();
        if (random.Chance(0.3f)) {
            Race(name);
        } else {
            world->Open(static_cast<AppState>(static_cast<int>(AppState::Game1) + random.Range(0, 8)));
        }
        if (look) look(Moment::Begin);
        taken->Hand().SwitchOn().BrushTeeth();
        const auto& session = *GameSessionManager::Instance();
        const auto isOver = [&] { return session.GetGamePhase() == GameSessionManager::GameState::POSTGAME; };
        for (int seconds = 0; !isOver(); ++seconds) {
            Check(seconds < 600, StillPlays(name));
            world->Wait(1s);
            if (!DismissNews()) TapAny({"Let's go!", "Hello, sun!"});
            if (taken->Hand().IsDone()) taken->Hand().SwitchOn().BrushTeeth();
        }
        if (look) look(Moment::End);
        taken->Hand().SwitchOff();
        Check(Child(name).GamesPlayed == before + 1, name + "'s game does not count");
        return Child(name).profileID;
    }

    static BrusherProfile& Child(const std::string& name) {
        BrusherProfile* child = GameData::Instance()->GetProfileFromName(name);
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

    // That the backend has booked.
    int CountTokens(const std::string& name) const { return world->Backend.Kids.FindFamily(Email)->Find(name)->tokens; }

    // The records of the games, by child and game, as the backend keeps them.
    using Records = std::map<std::string, std::map<std::string, std::string>>;
    Records CopyRecords() const {
        Records records;
        for (const Sim::Child& child : world->Backend.Kids.FindFamily(Email)->children)
            records[child.id] = child.scores;
        return records;
    }
    void PutBack(const Records& records) {
        for (Sim::Child& child : world->Backend.Kids.FindFamily(Email)->children) child.scores = records.at(child.id);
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

    void Tap(std::string_view what) {
        WaitFor(what);
        world->Wait(1s);
        world->Visitor.Tap(what);
        world->Wait(600ms);
    }

private:
    static constexpr const char* Email = "ada@example.org";
    static constexpr const char* Password = "Secret-77";
    static constexpr const char* HappyHolidays =
        "Happy holidays!\n\nThe game can dress up for winter. Try the switch beside the present!";

    // An hour more from the last Sunday of March to that of October.
    static std::chrono::seconds OffsetInLondon(Engine::Instant utc) {
        using namespace std::chrono;
        const year_month_day day(floor<days>(utc));
        const auto changeIn = [&](month month) { return sys_days(day.year() / month / Sunday[last]) + 1h; };
        return utc >= changeIn(March) && utc < changeIn(October) ? 1h : 0h;
    }

    void FillIn(std::initializer_list<std::pair<std::string_view, const char*>> fields) {
        for (const auto& [field, text] : fields) {
            Tap(field);
            world->Visitor.Type(text);
        }
    }

    void WaitFor(std::string_view what) {
        for (int seconds = 0; seconds < 30 && !world->Visitor.Sees(what); ++seconds) {
            DismissNews();
            world->Wait(1s);
        }
        world->Visitor.WaitFor(what);
    }

    // A new brush head is due, say, or a friend asks for colours.
    bool DismissNews() const {
        if (world->Visitor.Sees("Send")) {  // how did you like the game?
            world->Visitor.Tap("ok");
            world->Visitor.Tap("Send");
            return true;
        }
        return TapAny({"Open settings", "Great!", "Let's see!", "Later", "Not now", "No", HappyHolidays, "Close"});
    }

    bool TapAny(std::initializer_list<std::string_view> things) const {
        const auto found =
            std::ranges::find_if(things, [this](std::string_view thing) { return world->Visitor.Sees(thing); });
        if (found == things.end()) return false;
        world->Visitor.Tap(*found);
        return true;
    }

    void TapAnywhere() {
        world->Wait(3s);
        world->Visitor.TapAt(world->Runtime.Screen.Size() * 0.5f);
    }

    void AddChild(const std::string& name) {
        Tap("First name");
        world->Visitor.Type(name);
        Tap("Tap to choose");
        for (const char* button : {"OK", "Next", "Next", "Next", "Done"}) Tap(button);
    }

    std::string StillPlays(const std::string& name) const {
        return fmt::format("{}'s game does not end: {}, {}", name, world->Runtime.Scene.LoadedName(),
                           fmt::join(world->Visitor.Texts(), " | "));
    }

    std::string ChooseSomebody(const std::string& name) {
        if (!name.empty()) {
            Choose(name);
            return name;
        }
        std::vector<std::string> names;
        for (const BrusherProfile& child : GameData::Instance()->Profiles) {
            if (child.Alive) names.push_back(child.displayName);
        }
        return ChooseSomebody(names[static_cast<std::size_t>(random.Range(0, static_cast<int>(names.size())))]);
    }

    // As a tap on its picture does; eggs and other news may lie over that.
    // In the menu: whoever leaves a game there gets its tokens, and is the one who plays until then.
    void Choose(const std::string& name) {
        if (AppSystem::GetCurrentState() != AppState::MainMenu) {
            world->Open(AppState::MainMenu);
            world->Wait(1s);
        }
        GameData& data = *GameData::Instance();
        data.ActiveProfileIndex = static_cast<int>(&Child(name) - data.Profiles.data());
        UserAccount::Instance()->SetActiveProfile(name);
    }

    // Taps on whatever leads on: a picture into the gallery, say, or no opinion of the app.
    void LeaveResults() {
        for (int quietSeconds = 0; quietSeconds < 10; ++quietSeconds) {
            world->Wait(1s);
            if (TapAny({"Not now", "Yes", "Continue"})) quietSeconds = 0;
        }
    }

    void TakeSomeBrush() {
        const std::array brushes{&world->Brush(1), &world->Brush(2), third};
        taken = brushes[static_cast<std::size_t>(random.Range(0, 3))];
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
        if (IsShopping() && child.BH_CoinsCollected >= TrackPrice && child.BH_LevelsUnlocked.size() == 1) {
            Tap("Pirate");
            Tap("OK");
            Check(child.BH_LevelsUnlocked.size() == 2, name + " can't buy");
        }
        Tap("Winter");
    }

    static constexpr std::chrono::sys_seconds Start = std::chrono::sys_days(std::chrono::year(2026) / 6 / 1) + 8h;

    const std::filesystem::path folder;
    Engine::Random random;
    Engine::Instant clock;
    std::unique_ptr<Sim::World> world;
    Sim::SimBrush* third = nullptr;
    Sim::SimBrush* taken = nullptr;
    std::map<std::string, int> adventures;  // rounds by the children's ids
    int phone = 1;
    bool hasMoney = true;
};

}  // namespace App
