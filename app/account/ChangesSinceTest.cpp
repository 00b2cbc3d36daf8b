/*
 * Merges small records of a last answer, this phone and the backend by the rules of ChangesSince,
 * and compares what comes out.
 */
#include "app/account/ChangesSince.h"

#include <gtest/gtest.h>

#include <string>

namespace App {
namespace {

struct Purse {
    int Coins = 0;

    bool operator==(const Purse&) const = default;
};

struct Progress : Purse {
    float Seconds = 0;
    std::vector<int> Best{};
    std::vector<bool> Rewards{};
    std::vector<int> Cars{};
    std::string Hat{};
    std::vector<int> Stripes{};  // two on each flag

    bool operator==(const Progress&) const = default;
};

// The merge writes into its third record, so online comes by value: the caller's stays as it was.
Progress Merged(const Progress* last, const Progress& here, Progress online) {
    const ChangesSince changes(last, here, online);
    changes.Add(&Progress::Coins, &Progress::Seconds);
    changes.Raise(&Progress::Best, &Progress::Rewards);
    changes.Unite(&Progress::Cars);
    changes.Choose(&Progress::Hat);
    changes.ChooseGroups<2>(&Progress::Stripes);
    return online;
}

TEST(ChangesSince, WhatTwoPhonesHaveReachedCountsOnce) {
    const Progress last{{10}, 60, {5, 7}, {true}, {0}, "cap", {1, 1, 1, 1}};
    const Progress here{{14}, 90.5, {9, 7}, {true, false, true}, {0, 3}, "cap", {1, 1, 2, 1}};
    const Progress online{{30}, 100, {6, 8, 1}, {true, true}, {0, 2}, "crown", {3, 1, 1, 3}};
    // Coins are 30 + 14 - 10 = 34. The hat hasn't changed here, so the crown wins; of the stripes
    // only the second pair was changed here, so {2, 1} replaces {1, 3}.
    EXPECT_EQ(Merged(&last, here, online),
              (Progress{{34}, 130.5, {9, 8, 1}, {true, true, true}, {0, 2, 3}, "crown", {3, 1, 2, 1}}));
    EXPECT_EQ(Merged(&last, last, online), online) << "nothing is new here";
    EXPECT_EQ(Merged(&last, here, last), here) << "nothing is new there";
    // Without a last answer the larger figure counts: 30 coins, not 44.
    EXPECT_EQ(Merged(nullptr, here, online),
              (Progress{{30}, 100, {9, 8, 1}, {true, true, true}, {0, 2, 3}, "crown", {3, 1, 1, 3}}));
}

TEST(ChangesSince, WhoHasSpentEverythingOnTwoPhonesOwesNothing) {
    const Progress last{{10}};
    // 3 + 2 - 10 is -5, which is cut off at 0.
    EXPECT_EQ(Merged(&last, {{2}}, {{3}}).Coins, 0);
}

}  // namespace
}  // namespace App
