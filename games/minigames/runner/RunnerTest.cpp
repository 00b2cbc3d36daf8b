/*
 * Checks the track by itself, and the whole game as a simulated hand plays it. The track tests lay
 * rows from fixed seeds and look at gaps and speeds directly, so they see the same rows on each
 * run. The game tests enter Game3, tell the hand which side to brush and for how long, let time
 * pass, and then read the score, the tokens or the side that is asked for.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <bit>

#include "app/session/MiniGameNuboTokenManagement.h"
#include "app/session/PlayTest.h"
#include "games/minigames/runner/RunnerTrack.h"
#include "games/minigames/runner/Runner_Logic.h"

namespace App {
namespace {

TEST(RunnerTrackTest, ThereIsAlwaysAWay) {
    Random random(5);
    // Each bit of done is a lane. The loop runs from 0 to 14, every mix but the one with all four
    // lanes done, where no way could be left.
    for (unsigned done = 0; done + 1 < 1u << SideCount; ++done) {
        RunnerTrack track(random);
        std::array<bool, SideCount> isDone{};
        for (int lane = 0; lane < SideCount; ++lane) isDone[lane] = (done >> lane & 1) != 0;
        int gaps = 0;
        RunnerTrack::Row before{};
        for (int i = 0; i < 2000; ++i) {
            const RunnerTrack::Row row = track.LayRow(isDone);
            const auto inRow = std::ranges::count(row, true, &RunnerTrack::Tile::IsGap);
            EXPECT_LE(inRow, 2);
            EXPECT_TRUE(i >= 3 || inRow == 0) << "one begins on firm ground";
            bool hasWay = false;
            for (int lane = 0; lane < SideCount; ++lane) {
                // A way is a lane that is not done and has no gap in this row or the one before,
                // so that a runner can cross from one to the other on it.
                hasWay |= !isDone[lane] && !row[lane].IsGap && !before[lane].IsGap;
                if (lane + 1 == SideCount) continue;
                EXPECT_FALSE(row[lane].IsGap && before[lane + 1].IsGap) << "a diagonal is closed";
                EXPECT_FALSE(row[lane + 1].IsGap && before[lane].IsGap) << "a diagonal is closed";
            }
            ASSERT_TRUE(hasWay) << "with lanes " << done << " done, before row " << i;
            gaps += static_cast<int>(inRow);
            before = row;
        }
        // With three lanes done, DrawGap finds no other lane to lead around a gap and lays none at
        // all.
        EXPECT_EQ(gaps > 100, std::popcount(done) < SideCount - 1) << "lanes " << done << " done";
    }
}

TEST(RunnerTrackTest, AGapStopsWhoDoesNotChangeLane) {
    Random random(1);
    RunnerTrack track(random);
    int row = 0;
    const auto findGap = [](const RunnerTrack::Row& tiles) {
        return std::ranges::find(tiles, true, &RunnerTrack::Tile::IsGap) - tiles.begin();
    };
    auto lane = findGap(track.LayRow({}));
    // A row without a gap gives SideCount. Row 0 is laid above and the count goes up with each
    // further one, so it ends as the index of the first row with a gap.
    for (; lane == SideCount; ++row) lane = findGap(track.LayRow({}));
    const auto at = static_cast<float>(row);
    EXPECT_EQ(track.GetSpeedFactor(static_cast<int>(lane), at - 1), 1);
    // The reach of 0.3 looks ahead to at - 0.4, which rounds to the row with the gap; from at - 1
    // it still ends in the row before.
    EXPECT_EQ(track.GetSpeedFactor(static_cast<int>(lane), at - 0.7f), 0);
    EXPECT_GT(track.GetSpeedFactor(static_cast<int>((lane + 2) % SideCount), at - 0.7f), 0);
    EXPECT_TRUE(track.IsOpen(static_cast<int>(lane), 0, at - 1));
    EXPECT_FALSE(track.IsOpen(static_cast<int>(lane), 0, at));
}

TEST(RunnerTrackTest, WhoHasBrushedASideFindsNoGapLaidBefore) {
    Random random(7);
    RunnerTrack track(random);
    for (int row = 0; row < 100; ++row) track.LayRow({});
    track.CloseGaps();
    for (int row = 0; row < 100; ++row) {
        for (int lane = 0; lane < SideCount; ++lane) ASSERT_EQ(track.GetSpeedFactor(lane, static_cast<float>(row)), 1);
    }
}

TEST(RunnerGameTest, WhoChangesSidesRunsFurther) {
    std::array<int, 2> scores{};
    for (int i = 0; i < 2; ++i) {
        TestPlay play({AddRunnerGame});
        play.Enter(AppState::Game3);
        // Both hands brush the same two minutes: one round of 30 seconds a side, or fifteen rounds
        // of 2 seconds.
        const Duration each = i == 0 ? 30s : 2s;
        Sim::Hand& hand = play.World.Brush().Hand().SwitchOn();
        using enum Sim::Direction;
        for (Duration time{}; time < 2min; time += 4 * each) {
            for (const auto side : {Left, Up, Down, Right}) hand.Brush(side, each);
        }
        play.World.Wait(121s);
        scores[i] = GameSessionManager::Instance()->GetGameSessionScore();
    }
    EXPECT_GT(scores[0], 100);
    EXPECT_GT(scores[1], 1.5 * scores[0]);
}

TEST(RunnerGameTest, WhoKeepsToTheLeftFindsTokensThere) {
    int tokens = 0;
    for (const std::uint64_t seed : {1, 2, 3}) {
        TestPlay play({AddRunnerGame}, {.VirtualTime = true, .Seed = seed});
        play.Enter(AppState::Game3);
        for (int second = 0; second < 120; ++second) {
            const auto around = static_cast<Sim::Direction>(play.World.Sdk.GetExpectedDirection(1));
            const auto side = around == Sim::Direction::None ? Sim::Direction::Left : around;
            // The stroke is longer than the wait, so the brushing has no pause before the next
            // round replaces it.
            play.World.Brush().Hand().Stop().SwitchOn().Brush(side, 2s);
            play.World.Wait(1s);
        }
        tokens += MiniGameNuboTokenManagement::Instance()->GetCoinsCollected();
    }
    EXPECT_GE(tokens, 5);
}

TEST(RunnerGameTest, WhoStandsBeforeAGapIsAskedForAWayAroundIt) {
    TestPlay play({AddRunnerGame});
    play.Enter(AppState::Game3);
    Sim::Hand& hand = play.World.Brush().Hand().SwitchOn().Brush(Sim::Direction::Up, 2min);
    const auto asked = [&play] { return play.World.Sdk.GetExpectedDirection(1); };
    ASSERT_TRUE(play.World.Runtime.Loop.RunUntil([&] { return asked() != UIKit::BrushingDirection::None; }, 1min));
    const int score = GameSessionManager::Instance()->GetGameSessionScore();
    play.World.Wait(3s);
    // The hand still brushes, but the speed factor before a gap is 0, so there are no rows to
    // score.
    EXPECT_EQ(GameSessionManager::Instance()->GetGameSessionScore(), score);
    hand.Stop().Brush(static_cast<Sim::Direction>(asked()), 1min);
    EXPECT_TRUE(play.World.Runtime.Loop.RunUntil([&] { return asked() == UIKit::BrushingDirection::None; }, 20s));
    EXPECT_GT(GameSessionManager::Instance()->GetGameSessionScore(), score);
}

}  // namespace
}  // namespace App
