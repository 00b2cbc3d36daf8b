#include <gmock/gmock.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <csignal>

#include "app/profiles/ProfileSync.h"
#include "engine/core/LongRun.h"
#include "engine/storage/TemporaryFolder.h"
#include "games/dance/Dance_BrusherProfile.h"
#include "games/paint/Paint_PlayerInfo.h"
#include "games/pet/Derizoduve_PlayerData.h"
#include "games/shooter/ShooterChild.h"
#include "games/sky/Sky_BrusherProfile.h"
#include "program/FamilyTest.h"

// A year with three children and two phones: all games, things that are bought, weeks without a
// network, an hour more or less, and now and then an app that is killed. In the end both phones know
// everything, and everything has counted once.
//
// `tools/soak` runs a long one.

namespace App {
namespace {

using Dance = Dance_BrusherProfile;

constexpr std::size_t MostGrowth = 2'000'000;  // bytes, from the middle to the end

// What children have reached, by what it is called.
struct Reached {
    std::map<std::string, int> Sums;     // what is added to, or spent
    std::map<std::string, int> Records;  // what only grows: 1 for a thing that they own

    void Take(const Reached& before, const Reached& after) {
        for (const auto& [what, sum] : after.Sums) {
            const auto old = before.Sums.find(what);
            Sums[what] += sum - (old != before.Sums.end() ? old->second : 0);
        }
        for (const auto& [what, record] : after.Records) Records[what] = std::max(Records[what], record);
    }

    std::vector<std::string> DifferencesTo(const Reached& other) const {
        std::vector<std::string> differences;
        for (auto values : {&Reached::Sums, &Reached::Records}) {
            std::map<std::string, std::pair<int, int>> both;
            for (const auto& [what, value] : this->*values) both[what].first = value;
            for (const auto& [what, value] : other.*values) both[what].second = value;
            for (const auto& [what, value] : both) {
                if (value.first == value.second) continue;
                differences.push_back(fmt::format("{}: {} in place of {}", what, value.first, value.second));
            }
        }
        return differences;
    }
};

// Coins that a child has earned by dancing, whatever it has bought since. Those for a level, or for a thing
// that was bought on both phones, count once and would spoil the sum.
int EarnedByDancing(const Dance& dancer) {
    int coins = dancer.coins;
    for (int level = 2; level <= dancer.Progress.level; ++level) coins -= Dance::GetLevelUpReward(level);
    for (const int move : dancer.GetMoves()) coins += Dance::GetPrice(Dance::Goods::Moves, move);
    return coins;
}

void AddWhatTheAppKnows(Reached& reached) {
    for (const BrusherProfile& child : GameData::Instance()->Profiles) {
        if (!child.Alive) continue;
        const std::string& name = child.displayName;
        reached.Sums[name + "'s brushings"] = child.GamesPlayed;
        const auto tracks = static_cast<int>(child.BH_LevelsUnlocked.size()) - 1;
        reached.Sums[name + "'s race coins"] = child.BH_CoinsCollected + Family::TrackPrice * tracks;
        for (const int track : child.BH_LevelsUnlocked) {
            if (track > 0) reached.Records[fmt::format("{}'s track {}", name, track)] = 1;
        }
        for (std::size_t i = 0; i < child.highScores.size(); ++i) {
            reached.Records[fmt::format("{}'s record in game {}", name, i)] = child.highScores[i];
        }
    }
}

// Of the child that plays in the adventure that is open.
void AddWhatTheAdventureKnows(Reached& reached) {
    const GameChild& child = *ChildStore::Instance()->GetActiveProfile();
    const std::string owner = fmt::format("{}'s {} ", child.GetDisplayName(), ChildStore::Instance()->GetFormat().Key);
    reached.Sums[owner + "rounds"] = child.Games;
    if (const auto* dancer = dynamic_cast<const Dance*>(&child)) {
        reached.Sums[owner + "coins"] = EarnedByDancing(*dancer);
        reached.Records[owner + "score"] = dancer->HighScore;
        for (const int move : dancer->GetMoves()) {
            if (move > 3) reached.Records[fmt::format("{}move {}", owner, move)] = 1;
        }
    } else if (const auto* painter = dynamic_cast<const Paint_PlayerInfo*>(&child)) {
        for (std::size_t i = 0; i < painter->Images.size(); ++i) {
            if (painter->Images[i].IsSaved) reached.Records[fmt::format("{}picture {}", owner, i)] = 1;
        }
    } else if (const auto* hero = dynamic_cast<const ShooterChild*>(&child)) {
        reached.Sums[owner + "kills"] = hero->totalEnemiesKilled;
        reached.Records[owner + "score"] = hero->Score;
    } else if (const auto* pilot = dynamic_cast<const Sky_BrusherProfile*>(&child)) {
        reached.Sums[owner + "distance"] = pilot->Distance;
    }
}

void AddWhatThePetHas(Reached& reached) {
    for (const auto& [food, count] : Derizoduve_PlayerData::Instance()->GetFood()) {
        reached.Sums[fmt::format("{}'s {}", UserAccount::Instance()->GetActiveProfile(), food->name)] = count;
    }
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
    Year(const std::filesystem::path& folder, std::uint64_t seed, int brushings)
        : family(folder, seed), pause(std::chrono::hours(365 * 24 / brushings)) {
        family.SignUp({"Mia", "Tom", "Leo"});
        for (const int phone : Phones) {
            family.TakePhone(phone);
            if (phone != Phones.front()) family.LogIn();
            family.OpenApp();
            for (const AppState game : Family::Adventures) family.EnterAdventure(game, "Mia");  // over the network
            family.CloseApp();
        }
    }

    void LiveADay() {
        Engine::Random& chance = family.Chance();
        family.Rest(pause);
        family.TakePhone(Phones[static_cast<std::size_t>(chance.Range(0, 2))]);
        if (chance.Chance(0.1f)) return DieInARound();
        if (chance.Chance(0.1f)) daysAtTheSea = 7;
        const bool isOffline = daysAtTheSea-- > 0;
        family.OpenApp([&](Duration) { family.World().Runtime.Phone.SetOnline(!isOffline); });
        HearOfTheOtherPhone();
        if (chance.Chance(0.5f)) {
            Reached before;
            AddWhatTheAppKnows(before);
            ++brushings[family.Brush()];
            Note(before, AddWhatTheAppKnows);
        } else {
            PlayAnAdventure();
        }
        if (!isOffline && chance.Chance(0.3f)) BuyAnApple();
        family.CloseApp();
    }

    std::uintmax_t SizeOfPhones() {
        std::uintmax_t size = 0;
        for (const int phone : Phones) {
            family.TakePhone(phone);
            size += SizeOf(family.PhoneFolder());
        }
        return size;
    }

    // Both phones have been at home for a while.
    void End() {
        for (int visit = 0; visit < 2; ++visit) {
            for (const int phone : Phones) {
                family.TakePhone(phone);
                family.OpenApp();
                family.Calm();
                HearOfTheOtherPhone();
                Reached known;
                AddWhatTheAppKnows(known);
                for (const char* name : Names) {
                    for (const AppState game : Family::Adventures) {
                        family.EnterAdventure(game, name);
                        AddWhatTheAdventureKnows(known);
                    }
                    family.OpenPet(name);
                    AddWhatThePetHas(known);
                }
                if (visit > 0) {
                    EXPECT_THAT(known.DifferencesTo(reached), testing::IsEmpty()) << "phone " << phone;
                }
                if (visit > 0 && phone == Phones.back()) ExpectAllBrushings();
                family.CloseApp();
            }
        }
    }

private:
    static constexpr std::array Phones{1, 2};
    static constexpr std::array Names{"Leo", "Mia", "Tom"};

    // As the list of children does.
    void HearOfTheOtherPhone() {
        ProfileSync::Instance()->SyncAll();
        family.World().Wait(20s);
    }

    void Note(const Reached& before, void (*add)(Reached&)) {
        Reached after;
        add(after);
        reached.Take(before, after);
    }

    void PlayAnAdventure() {
        Reached before;
        const AppState game = Family::Adventures[static_cast<std::size_t>(family.Chance().Range(0, 5))];
        family.BrushInAnAdventure(game, [&](bool isOver) {
            if (!isOver) {
                AddWhatTheAdventureKnows(before);
                if (family.IsShopping()) BuyAMove();
                return;
            }
            Reached after;
            AddWhatTheAdventureKnows(after);
            for (const auto& [what, sum] : after.Sums) {
                Check(!what.ends_with("rounds") || sum == before.Sums[what] + 1, "One round changes " + what);
            }
            reached.Take(before, after);
        });
    }

    // As in the wardrobe.
    static void BuyAMove() {
        auto* dancer = dynamic_cast<Dance*>(ChildStore::Instance()->GetActiveProfile());
        if (dancer == nullptr) return;
        for (int move = 0; move < Dance::MoveCount; ++move) {
            if (dancer->Owns(Dance::Goods::Moves, move) || !dancer->Buy(Dance::Goods::Moves, move)) continue;
            ChildStore::Instance()->SAVE();
            ChildSync::Instance()->SendScore();
            return;
        }
    }

    // Another process opens the app and brushes, but not for long enough.
    void DieInARound() {
        const pid_t process = fork();
        if (process == 0) {
            family.LeaveMoneyAtHome();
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

    // Who has a pet and tokens buys it an apple.
    void BuyAnApple() {
        family.OpenPet(Names[static_cast<std::size_t>(family.Chance().Range(0, 3))]);
        const Derizoduve_PlayerData& pet = *Derizoduve_PlayerData::Instance();
        if (pet.GetPhase() == 0 || pet.GetOwnedCoins() < pet.itemLibrary.Find("Apple")->price) return;
        Reached before;
        AddWhatThePetHas(before);
        for (const char* way : {"Kitchen", "Food store", "Apple"}) family.Tap(way);
        family.World().Wait(3s);
        Note(before, AddWhatThePetHas);
    }

    void ExpectAllBrushings() {
        std::map<std::string, int> played = family.GetAdventures();
        for (const auto& [child, count] : brushings) played[child] += count;
        EXPECT_EQ(family.Arrived(), played);
    }

    Family family;
    const std::chrono::hours pause;
    Reached reached;
    std::map<std::string, int> brushings;  // with small games, by the children's ids
    int daysAtTheSea = 0;
};

TEST(FamilyYearTest, TwoPhonesKnowEverythingOnce) {
    const int count = static_cast<int>(Engine::NumberFrom("SOAK_YEAR_BRUSHINGS", 0));
    if (count == 0) GTEST_SKIP() << "takes minutes: tools/soak";
    const std::uint64_t seed = Engine::NumberFrom("SOAK_SEED", 1);
    fmt::print("SOAK_SEED={}\n", seed);
    const Engine::TemporaryFolder folder;
    Year year(folder.Path(), seed, count);
    std::size_t memory = 0;
    std::uintmax_t files = 0;
    for (int i = 0; i < count; ++i) {
        if (i == count / 2) {
            memory = Engine::AllocatedBytes();
            files = year.SizeOfPhones();
        }
        year.LiveADay();
    }
    EXPECT_LT(Engine::AllocatedBytes(), memory + MostGrowth);
    EXPECT_LT(year.SizeOfPhones(), files + MostGrowth);
    year.End();
}

}  // namespace
}  // namespace App
