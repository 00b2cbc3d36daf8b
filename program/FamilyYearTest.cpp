#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <cmath>
#include <csignal>

#include "app/profiles/ProfileSync.h"
#include "app/session/MiniGameNuboTokenManagement.h"
#include "app/session/RewardPost.h"
#include "app/shell/AppStartHook.h"
#include "app/shell/GGame_AssetLoader.h"
#include "app/shell/Services.h"
#include "app/shell/Texts.h"
#include "engine/core/EnumName.h"
#include "engine/core/LongRun.h"
#include "engine/storage/Settings.h"
#include "engine/storage/TemporaryFolder.h"
#include "games/dance/Dance_BrusherProfile.h"
#include "games/paint/Paint_PlayerInfo.h"
#include "games/pet/Derizoduve_PlayerData.h"
#include "games/shooter/ShooterChild.h"
#include "games/sky/Sky_BrusherProfile.h"
#include "program/FamilyTest.h"

// Days with three children and two phones: all games, things that are bought, presents, weeks without a
// network, an hour more or less, log-outs, a full disk, an app that is killed, messages that get lost just
// before the other phone is used, phones that send at once, and a backend that is away for hours or put back to an
// older copy. The test keeps a diary of what was played and bought, and compares all that the app shows with it.
//
// `tools/soak` runs a long one.

namespace App {
namespace {

using Dance = Dance_BrusherProfile;
using Moment = Family::Moment;

constexpr std::size_t MostGrowth = 2'000'000;  // bytes, from the middle to the end
constexpr std::array Names{"Leo", "Mia", "Tom"};

// What children have reached, by what it is called.
struct Reached {
    std::map<std::string, double> Sums;  // what is added to, or spent
    std::map<std::string, int> Records;  // what only grows: 1 for a thing that they own
    std::map<std::string, int> Levels;   // the rounds of two phones can lead further than those of either
};

class Diary {
public:
    void Add(const std::string& what, double amount) { known.Sums[what] += amount; }
    void AddRound(const Reached& before, const Reached& after) {
        for (const auto& [what, sum] : after.Sums) known.Sums[what] += sum - before.Sums.at(what);
        for (const auto& [what, record] : after.Records) Raise(known.Records[what], record);
        for (const auto& [what, level] : after.Levels) Raise(known.Levels[what], level);
    }

    // Throws at the first difference.
    void Compare(const Reached& shown) {
        for (const auto& [what, sum] : shown.Sums) {
            constexpr double lastDigits = 0.5;  // of seconds
            if (std::abs(sum - known.Sums[what]) > lastDigits) Fail(what, sum, known.Sums[what]);
        }
        for (const auto& [what, record] : shown.Records) {
            if (record != known.Records[what]) Fail(what, record, known.Records[what]);
        }
        for (const auto& [what, level] : shown.Levels) {
            if (level < known.Levels[what]) Fail(what, level, known.Levels[what]);
            known.Levels[what] = level;
        }
    }

private:
    static void Raise(int& record, int other) { record = std::max(record, other); }
    static void Fail(const std::string& what, double shown, double played) {
        throw std::runtime_error(fmt::format("{}: {} in place of {}", what, shown, played));
    }

    Reached known;
};

// Coins that a child has earned by dancing, whatever it has bought since. Those for a level count once, also when
// two phones have come to it.
int EarnedByDancing(const Dance& dancer) {
    int coins = dancer.coins;
    for (int level = 2; level <= dancer.Progress.level; ++level) coins -= Dance::GetLevelUpReward(level);
    const Prices prices = Prices::Read();
    for (const int move : dancer.GetMoves()) coins += Dance::GetPrice(prices, Dance::Goods::Moves, move);
    return coins;
}

Reached WhatTheAppKnows() {
    Reached reached;
    for (const std::string name : Names) {
        const BrusherProfile& child = Family::Child(name);
        const auto add = [&](std::string_view what, double sum) {
            reached.Sums[fmt::format("{}'s {}", name, what)] = sum;
        };
        add("brushings", child.GamesPlayed);
        add("seconds on the left", child.TotalLeftTime);
        add("seconds on the right", child.TotalRightTime);
        add("seconds above", child.TotalUpTime);
        add("seconds below", child.TotalDownTime);
        add("race coins", child.BH_CoinsCollected + Family::TrackPrice * (std::ssize(child.BH_LevelsUnlocked) - 1));
        for (std::size_t i = 0; i < child.highScores.size(); ++i) {
            add(fmt::format("rounds of game {}", i), child.miniGame_PlayCount[i]);
            reached.Records[fmt::format("{}'s record in game {}", name, i)] = child.highScores[i];
        }
        for (int track = 1; track < 7; ++track) {
            const bool isOwned = std::ranges::count(child.BH_LevelsUnlocked, track) > 0;
            reached.Records[fmt::format("{}'s track {}", name, track)] = isOwned;
        }
    }
    return reached;
}

// Of all children, in the adventure that is open.
Reached WhatTheAdventureKnows() {
    Reached reached;
    const ChildStore& store = *ChildStore::Instance();
    for (const std::string name : Names) {
        const GameChild* const child = store.FindByName(name);
        Check(child != nullptr, fmt::format("{} has gone from {}", name, store.GetFormat().Key));
        const auto nameOf = [&](std::string_view what) {
            return fmt::format("{}'s {} {}", name, store.GetFormat().Key, what);
        };
        const auto add = [&](std::string_view what, double sum) { reached.Sums[nameOf(what)] = sum; };
        const auto addSides = [&](std::string_view what, const auto& sides) {
            for (std::size_t side = 0; side < sides.size(); ++side) add(fmt::format("{} {}", what, side), sides[side]);
        };
        add("rounds", child->Games);
        if (const auto* dancer = dynamic_cast<const Dance*>(child)) {
            add("coins", EarnedByDancing(*dancer));
            add("points", dancer->TotalScore);
            add("thorough rounds", dancer->numAllBrush);
            addSides("seconds", dancer->BrushTimes);
            addSides("long sides", dancer->numBrushes);
            reached.Records[nameOf("record")] = dancer->HighScore;
            reached.Levels[nameOf("level")] = dancer->Progress.level;
            constexpr int firstForSale = 4;
            for (int move = firstForSale; move < Dance::MoveCount; ++move) {
                reached.Records[nameOf(fmt::format("move {}", move))] = dancer->Owns(Dance::Goods::Moves, move);
            }
        } else if (const auto* painter = dynamic_cast<const Paint_PlayerInfo*>(child)) {
            add("time", painter->totalTimePlayed);
            addSides("seconds", painter->TotalSeconds);
            reached.Levels[nameOf("level")] = painter->Progress.level;
            for (std::size_t i = 0; i < painter->Images.size(); ++i) {
                reached.Records[nameOf(fmt::format("finished picture {}", i))] = painter->Images[i].IsFinished;
                reached.Records[nameOf(fmt::format("picture {}", i))] = painter->Images[i].IsSaved;
            }
        } else if (const auto* hero = dynamic_cast<const ShooterChild*>(child)) {
            add("kills", hero->totalEnemiesKilled);
            add("time", hero->TotalGameTime);
            addSides("seconds", hero->TotalTime);
            addSides("valid seconds", hero->ValidTime);
            reached.Records[nameOf("record")] = hero->Score;
            reached.Levels[nameOf("level")] = hero->Progress.level;
        } else if (const auto* pilot = dynamic_cast<const Sky_BrusherProfile*>(child)) {
            add("distance", pilot->Distance);
            add("stars", pilot->Star);
            add("thorough rounds", pilot->numAllBrush);
            addSides("seconds", pilot->BrushTimes);
            addSides("long sides", pilot->numSideBrush);
        }
    }
    return reached;
}

std::string TokensOf(const std::string& name) {
    return name + "'s tokens";
}

std::string FoodOf(const std::string& name, std::string_view food) {
    return fmt::format("{}'s {}", name, food);
}

Reached WhatThePetHas(const std::string& name) {
    const Derizoduve_PlayerData& pet = *Derizoduve_PlayerData::Instance();
    Check(Engine::Loop::Current().RunUntil([&] { return pet.IsReady(); }, 1min), name + "'s pet does not come");
    Reached reached;
    reached.Sums[TokensOf(name)] = pet.GetOwnedCoins();
    for (const auto& food : pet.itemLibrary.Of(itemType::food)) reached.Sums[FoodOf(name, food.name)] = 0;
    for (const auto& [food, count] : pet.GetFood()) reached.Sums[FoodOf(name, food->name)] = count;
    return reached;
}

std::uintmax_t SizeOf(const std::filesystem::path& folder) {
    std::uintmax_t size = 0;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
        if (entry.is_regular_file()) size += entry.file_size();
    }
    return size;
}

class Year {
public:
    Year(const Engine::TemporaryFolder& disk, std::uint64_t seed, std::chrono::hours pause)
        : disk(disk), family(disk.Path(), seed), pause(pause) {
        family.SignUp({"Mia", "Tom", "Leo"});
        for (const int number : Phones) {
            if (number != Phones.front()) {
                family.TakePhone(number);
                family.LogIn();
            }
            FetchGames(number);
        }
    }

    void LiveADay() {
        family.Rest(pause);
        const int number = Phones[static_cast<std::size_t>(family.Chance().Range(0, 2))];
        const Family::Records copy = std::exchange(yesterday, records);
        // What gets lost can't be told from what was never sent, while the other phone has something to send.
        const int event = unsent.empty() ? family.Chance().Range(0, 13) : family.Chance().Range(5, 13);
        switch (event) {
            case 0:
            case 1:
                return LoseAMessage(number);
            case 2:
                return family.Chance().Chance(0.5f) ? LogOut(number) : FillTheDisk(number);
            case 3:
                return SendAtOnce(number);
            case 4:
                return copy.empty() ? Play(number) : PutBackTheBackend(copy);
            case 5:
                return DieInARound(number);
            case 6:
                return LiveThroughAnOutage(number);
            default:
                return Play(number);
        }
    }

    // A message that says what a child has reached gets lost, or the answer to it. Before this phone can ask,
    // somebody takes the other one.
    void LoseAMessage(int number) {
        Engine::Random& chance = family.Chance();
        const std::string name = Names[static_cast<std::size_t>(chance.Range(0, 3))];
        const std::optional<AppState> adventure = chance.Chance(0.7f) ? std::optional(AnyAdventure()) : std::nullopt;
        const auto lost = chance.Chance(0.5f) ? Sim::Loss::Request : Sim::Loss::Answer;
        const auto play = [&](const std::function<void()>& atTheEnd = {}) {
            adventure ? PlayAnAdventure(*adventure, name, atTheEnd) : PlayASmallGame(name, atTheEnd);
        };
        family.TakeMoney(false);
        Open(number);
        HearOfTheOtherPhone();
        Tell(fmt::format("{} of {} gets lost", lost == Sim::Loss::Request ? "A message" : "An answer", name));
        {
            const RewardPost::Hold tokensWait;
            play([&] {
                Sim::BackendLine& line = family.World().Line;
                line.Losses = {{lost, "data/scores"}};
                Check(family.World().Runtime.Loop.RunUntil([&] { return line.Losses.empty(); }, 1min),
                      name + "'s round is not sent");
                line.IsDown = true;
            });
        }
        family.CloseApp();

        Open(OtherThan(number));
        chance.Chance(0.6f) ? play() : VisitThePet(name);
        Close();

        Open(number);
        Close();
        Open(number);
        HearOfTheOtherPhone();
        if (adventure) CompareAdventure(*adventure, name);
        Close();
    }

    // Both phones have read the same when they send a round, so that one writes over the other: this one, whose
    // message is late and finds nobody who waits for an answer, or the other one.
    void SendAtOnce(int number) {
        Engine::Random& chance = family.Chance();
        const std::string name = Names[static_cast<std::size_t>(chance.Range(0, 3))];
        const std::optional<AppState> adventure = chance.Chance(0.7f) ? std::optional(AnyAdventure()) : std::nullopt;
        const auto play = [&](const std::function<void()>& atTheEnd) {
            adventure ? PlayAnAdventure(*adventure, name, atTheEnd) : PlayASmallGame(name, atTheEnd);
        };
        family.TakeMoney(false);
        Open(number);
        HearOfTheOtherPhone();
        Tell(fmt::format("Both phones send a round of {} at once", name));
        std::vector<Engine::HttpRequest> late;
        play([&] {
            Sim::BackendLine& line = family.World().Line;
            line.Losses = {{Sim::Loss::Patience, "data/scores"}};
            Check(family.World().Runtime.Loop.RunUntil([&] { return !line.Late.empty(); }, 1min),
                  name + "'s round is not sent");
            late = std::move(line.Late);
            line.IsDown = true;
        });
        family.CloseApp();

        const bool isLast = chance.Chance(0.5f);
        Open(OtherThan(number));
        play([&] {
            Sim::Backend& backend = family.World().Backend;
            backend.Answered.Add(&backend, [&, isLast](const Sim::Call& call, const Engine::HttpResponse&) {
                const bool isSending = call.Method == Engine::HttpRequest::Kind::Post;
                const bool isIt =
                    call.Path.ends_with("data/scores") && (call.Ask("game_id") != "MiniGames") == adventure.has_value();
                if (late.empty() || !isIt || isSending != isLast) return;
                for (const Engine::HttpRequest& request : std::exchange(late, {})) backend.Answer(request);
            });
            Check(family.World().Runtime.Loop.RunUntil([&] { return late.empty(); }, 1min),
                  name + "'s round is not sent");
        });
        family.World().Wait(1min);
        Close();

        for (const int either : {number, OtherThan(number)}) {
            Open(either);
            adventure ? CompareAdventure(*adventure, name) : HearOfTheOtherPhone();
            Close();
        }
    }

    // By a day. Then each phone sends what it knows of the games.
    void PutBackTheBackend(const Family::Records& copy) {
        Open(Phones.front());
        Tell("The backend is put back");
        family.PutBack(copy);
        family.CloseApp();
        unsent.insert(Phones.begin(), Phones.end());
        for (const int number : Phones) FetchGames(number);
        Open(Phones.front());
        HearOfTheOtherPhone();
        CompareAdventures();
        Close();
    }

    // Children play all the same, leave their games, and begin anew.
    void LiveThroughAnOutage(int number) {
        Engine::Random& chance = family.Chance();
        Tell("The backend is away for hours");
        family.TakeMoney(false);
        isBackendAway = true;
        const int parts = chance.Range(1, 4);
        for (int part = 0; part < parts; ++part) {
            Open(number);
            chance.Chance(0.3f) ? PlayASmallGame() : PlayAnAdventure();
            family.World().Open(AppState::MainMenu);
            family.World().Wait(std::chrono::minutes(chance.Range(1, 90)));
            if (part + 1 < parts) family.CloseApp();
        }
        Tell("The backend is back");
        isBackendAway = false;
        family.World().Line.IsDown = false;
        family.World().Line.Delay = 50ms;
        Close();
    }

    // What has happened last, for whoever looks for a fault.
    std::string TellStory() const { return fmt::format("{}", fmt::join(story, "\n")); }

    std::uintmax_t SizeOfPhones() {
        std::uintmax_t size = 0;
        for (const int number : Phones) {
            family.TakePhone(number);
            // Without the packs: some games are opened late, or never.
            size += SizeOf(family.PhoneFolder()) - SizeOf(family.PhoneFolder() / "phone/content");
        }
        return size;
    }

    // Both phones have been at home for a while, and know everything.
    void End() {
        for (const int number : Phones) {
            Open(number);
            Close();
        }
        for (const int number : Phones) {
            Open(number);
            family.Calm();
            HearOfTheOtherPhone();
            CompareAdventures();
            for (const char* name : Names) {
                family.OpenPet(name);
                diary.Compare(WhatThePetHas(name));
            }
            if (number == Phones.back()) CheckAllBrushings();
            Close();
        }
    }

private:
    static constexpr std::array Phones{1, 2};
    static int OtherThan(int number) { return number == Phones.front() ? Phones.back() : Phones.front(); }

    void CompareAdventure(AppState game, const std::string& name) {
        family.EnterAdventure(game, name);
        diary.Compare(WhatTheAdventureKnows());
    }
    void CompareAdventures() {
        for (const AppState game : Family::Adventures) CompareAdventure(game, Names.front());
    }

    void Tell(std::string event) {
        constexpr std::size_t longest = 30;
        if (story.size() == longest) story.erase(story.begin());
        story.push_back(std::move(event));
    }

    void TakePhone(int number) {
        phone = number;
        family.TakePhone(number);
        // Tokens may have come after the last look, also in a round in which the app was killed. Its next
        // day begins anew as soon as it is open.
        DataFolder data(family.PhoneFolder() / "phone");
        NoteTokens(Settings(data));
    }

    void Open(int number, bool isOnline = true) {
        Tell(fmt::format("Phone {} is opened{}", number, isOnline ? "" : " without a network"));
        TakePhone(number);
        family.OpenApp([&](Duration) {
            family.World().Runtime.Phone.SetOnline(isOnline);
            if (!isBackendAway) return;
            Sim::BackendLine& line = family.World().Line;
            line.IsDown = family.Chance().Chance(0.5f);
            if (!line.IsDown) line.Delay = 1h;  // it is reached, but doesn't answer
        });
    }

    // Only then they can be played without a network.
    void FetchGames(int number) {
        Open(number);
        for (const AppState game : Family::Adventures) family.EnterAdventure(game, Names.front());
        Close();
    }

    // In the end everything is sent, as before a log-out.
    void Close() {
        family.World().Open(AppState::MainMenu);
        std::vector<std::string> things;
        for (int tries = 0; tries < 60; ++tries) {
            things = AppStartHook::Current().FindUnsent();
            if (things.empty()) break;
            family.World().Wait(5s);
        }
        Tell("Everything is sent");
        Check(things.empty(), fmt::format("Phone {} keeps to itself: {}", phone, fmt::join(things, ", ")));
        unsent.erase(phone);
        NoteTokens();
        if (unsent.empty()) {
            Reached booked;
            for (const std::string name : Names) booked.Sums[TokensOf(name)] = family.CountTokens(name);
            diary.Compare(booked);
            records = family.CopyRecords();
        }
        family.CloseApp();
    }

    // As the list of children does.
    void HearOfTheOtherPhone() {
        Tell("It hears of the other phone");
        ProfileSync::Instance()->SyncAll();
        family.World().Wait(20s);
        if (unsent.empty()) diary.Compare(WhatTheAppKnows());
    }

    // The app counts those of a day.
    void NoteTokens() {
        for (const BrusherProfile& child : GameData::Instance()->Profiles) {
            if (!child.profileID.empty()) ids[child.displayName] = child.profileID;
        }
        NoteTokens(Services::Current().Settings);
    }
    void NoteTokens(const Settings& settings) {
        for (const std::string name : Names) {
            const std::string& id = ids[name];
            const std::string day = settings.Get("currentdatesaved" + id, "");
            const int count = settings.Get("coinscollected" + id, 0) +
                              MiniGameNuboTokenManagement::BonusTokens * settings.Get("bonusearned" + id, 0);
            auto& [lastDay, lastCount] = tokensOfDay[{phone, name}];
            diary.Add(TokensOf(name), day == lastDay ? count - lastCount : count);
            lastDay = day;
            lastCount = count;
        }
    }

    void Play(int number) {
        Engine::Random& chance = family.Chance();
        if (chance.Chance(0.1f)) daysAtTheSea = 7;
        const bool isOnline = daysAtTheSea-- <= 0;
        Open(number, isOnline);
        const bool isInformed = isOnline && chance.Chance(0.5f);
        if (isInformed) HearOfTheOtherPhone();
        family.TakeMoney(isInformed && unsent.empty());
        chance.Chance(0.5f) ? PlayASmallGame() : PlayAnAdventure();
        if (isOnline && chance.Chance(0.5f)) VisitThePet();
        if (isOnline && chance.Chance(0.7f)) return Close();
        family.World().Wait(30s);
        family.CloseApp();
    }

    void PlayASmallGame(const std::string& somebody = {}, const std::function<void()>& atTheEnd = {}) {
        NoteTokens();  // those for the last result, too
        unsent.insert(phone);
        Reached before;
        Engine::Phone& device = family.World().Runtime.Phone;
        const bool isOnline = device.IsOnline();
        const std::string id = family.Brush(
            [&](Moment moment) {
                if (moment == Moment::Begin) {
                    before = WhatTheAppKnows();
                    device.SetOnline(false);  // nothing is heard of the other phone before the round is noted
                } else {
                    diary.AddRound(before, WhatTheAppKnows());
                    device.SetOnline(isOnline);
                    if (atTheEnd) atTheEnd();
                }
            },
            somebody);
        ++brushings[id];
        Tell(fmt::format("{} has played a small game", UserAccount::Instance()->GetActiveProfile()));
        NoteTokens();
    }

    void PlayAnAdventure() { PlayAnAdventure(AnyAdventure()); }
    void PlayAnAdventure(AppState game, const std::string& somebody = {}, const std::function<void()>& atTheEnd = {}) {
        NoteTokens();
        Reached before;
        const std::string name = family.BrushInAnAdventure(
            game,
            [&](Moment moment) {
                if (moment == Moment::Menu) {
                    if (unsent.empty() && family.World().Runtime.Phone.IsOnline() && !isBackendAway) {
                        diary.Compare(WhatTheAdventureKnows());
                    }
                    unsent.insert(phone);
                    if (family.IsShopping()) BuyAMove();
                } else if (moment == Moment::Begin) {
                    before = WhatTheAdventureKnows();
                } else {
                    diary.AddRound(before, WhatTheAdventureKnows());
                    if (atTheEnd) atTheEnd();
                }
            },
            somebody);
        Tell(fmt::format("{} has played {}", name, Engine::EnumName(game)));
        // Only now a child may have hung its picture in the gallery.
        if (game == AppState::Paint) {
            const Reached now = WhatTheAdventureKnows();
            diary.AddRound(now, now);
        }
        NoteTokens();
    }
    AppState AnyAdventure() { return Family::Adventures[static_cast<std::size_t>(family.Chance().Range(0, 5))]; }

    // As in the wardrobe.
    static void BuyAMove() {
        auto* dancer = dynamic_cast<Dance*>(ChildStore::Instance()->GetActiveProfile());
        if (dancer == nullptr) return;
        const Prices prices = Prices::Read();
        for (int move = 0; move < Dance::MoveCount; ++move) {
            if (dancer->Owns(Dance::Goods::Moves, move) || !dancer->Buy(prices, Dance::Goods::Moves, move)) continue;
            ChildStore::Instance()->SAVE();
            ChildSync::Instance()->SendScore();
            return;
        }
    }

    void LogOut(int number) {
        Open(number);
        PlayAnAdventure();
        Close();
        Open(number);
        Tell("It is logged out");
        AppStartHook::Current().LogoutAndReset({});
        family.World().Wait(10s);
        family.CloseApp();
        family.LogIn();
        FetchGames(number);
    }

    // A game has been deleted, and its way back fills the disk. What is played then is kept all the same.
    void FillTheDisk(int number) {
        Open(number);
        const AppState game = AnyAdventure();
        const auto packs = family.PhoneFolder() / "phone/content";
        const std::string pack = AppScenes::Current().Get(game).Pack;
        std::filesystem::path file;
        for (const auto& entry : std::filesystem::recursive_directory_iterator(packs / pack)) {
            if (entry.is_regular_file() && entry.path().extension() != ".json") file = entry.path();
        }
        GGame_AssetLoader::Instance()->DeleteGameAssets(game);
        family.Tap(Text("_DELETE"));
        Tell("Its disk is full");
        disk.LeaveNoSpaceFor(relative(packs / (pack + ".new") / relative(file, packs / pack), disk.Path()));
        AppSystem::ChangeState(game);
        family.Tap(Text("_MainMenu_GameDownload_NoSpace"));
        Check(!GGame_AssetLoader::Instance()->HasFiles(game), "A part of " + pack + " is left on the full disk");
        PlayASmallGame();
        family.World().Open(AppState::MainMenu);  // with its result, a child gets its tokens
        PlayAnAdventure(game);                    // there is room again
        Close();
    }

    // Another process opens the app and brushes, but not for long enough.
    void DieInARound(int number) {
        Tell(fmt::format("Phone {} dies in a round", number));
        TakePhone(number);
        unsent.insert(number);
        const pid_t process = fork();
        if (process == 0) {
            family.TakeMoney(false);
            Engine::Timer death;
            family.OpenApp([&](Duration) { death.Start(70s, [] { std::raise(SIGKILL); }); });
            try {
                family.Brush();
            } catch (const std::exception& error) {
                fmt::print(stderr, "{}\n", error.what());
            }
            _exit(1);
        }
        int status = 0;
        waitpid(process, &status, 0);
        Check(WIFSIGNALED(status) && WTERMSIG(status) == SIGKILL, "Nobody was killed");
    }

    // A pet that has hatched gets its present, or an apple.
    void VisitThePet(const std::string& somebody = {}) {
        const std::string name =
            somebody.empty() ? Names[static_cast<std::size_t>(family.Chance().Range(0, 3))] : somebody;
        family.OpenPet(name);
        const Derizoduve_PlayerData& pet = *Derizoduve_PlayerData::Instance();
        ComparePet(name);
        if (pet.GetPhase() == 0) return;
        const int price = pet.itemLibrary.Find("Apple")->price;
        const bool isPresent = family.World().Visitor.Sees("Open me!");
        if (!isPresent && pet.GetOwnedCoins() < price) return;
        Tell(fmt::format("{}'s pet gets {}", name, isPresent ? "a present" : "an apple"));
        if (isPresent) {
            for (const auto& gift : pet.GetRewards().current_reward) {
                diary.Add(gift.name == "nubo_tokens" ? TokensOf(name) : FoodOf(name, gift.name), gift.amount);
            }
            for (const char* way : {"Gift", "Open", "Great!"}) family.Tap(way);
        } else {
            diary.Add(FoodOf(name, "Apple"), 1);
            diary.Add(TokensOf(name), -price);
            for (const char* way : {"Kitchen", "Food store", "Apple"}) family.Tap(way);
        }
        family.World().Wait(3s);
        ComparePet(name);
    }

    // Tokens may still be on their way.
    void ComparePet(const std::string& name) {
        Reached shown = WhatThePetHas(name);
        if (!unsent.empty()) shown.Sums.erase(TokensOf(name));
        diary.Compare(shown);
    }

    void CheckAllBrushings() {
        std::map<std::string, int> played = family.GetAdventures();
        for (const auto& [child, count] : brushings) played[child] += count;
        Check(family.Arrived() == played, "The backend has other brushings than those that were made");
    }

    const Engine::TemporaryFolder& disk;
    Family family;
    const std::chrono::hours pause;
    Diary diary;
    std::map<std::string, int> brushings;    // with small games, by the children's ids
    std::map<std::string, std::string> ids;  // of the children, by name
    std::map<std::pair<int, std::string>, std::pair<std::string, int>> tokensOfDay;  // by phone and child
    std::set<int> unsent;       // phones that may know something of which the backend hasn't heard
    Family::Records records;    // of the games, when it had heard of everything
    Family::Records yesterday;  // as they were a day ago
    std::vector<std::string> story;
    bool isBackendAway = false;
    int phone = 1;
    int daysAtTheSea = 0;
};

TEST(FamilyYearTest, TwoPhonesKnowEverythingOnce) {
    const std::uint64_t seed = Engine::NumberFrom("SOAK_SEED", 1);
    const int days = static_cast<int>(Engine::NumberFrom("SOAK_DAYS", 1));
    fmt::print("SOAK_SEED={}\n", seed);
    const Engine::TemporaryFolder disk;
    Year year(disk, seed, 12h);
    std::size_t memory = 0;
    std::uintmax_t files = 0;
    for (int day = 1; day <= days; ++day) {
        if (day == days / 2) {
            memory = Engine::AllocatedBytes();
            files = year.SizeOfPhones();
        }
        // The gravest comes first, also for those who have little time.
        ASSERT_NO_THROW(day == 1 ? year.LoseAMessage(1) : year.LiveADay())
            << "day " << day << " of seed " << seed << "\n"
            << year.TellStory();
    }
    if (days > 1) {
        EXPECT_LT(Engine::AllocatedBytes(), memory + MostGrowth);
        EXPECT_LT(year.SizeOfPhones(), files + MostGrowth);
    }
    ASSERT_NO_THROW(year.End()) << "seed " << seed << "\n" << year.TellStory();
}

}  // namespace
}  // namespace App
