/*
 * Lets a simulated toddler tap about in each game while another hand brushes, and checks that no
 * error is logged, that the app does not end and that the picture keeps changing. The test's loop
 * alternates between bringing the game back, waiting and playing, and adds up how long the sight
 * has stayed the same. All chance comes from one seed per game, so a failure can be played again.
 */
#include <fmt/format.h>
#include <fmt/ranges.h>
#include <gmock/gmock.h>

#include <algorithm>
#include <array>

#include "app/account/BackendTest.h"
#include "app/shell/AppSystem.h"
#include "app/shell/Game.h"
#include "engine/core/EnumName.h"
#include "engine/core/Log.h"
#include "engine/core/LongRun.h"
#include "engine/core/Waits.h"
#include "program/GamesTest.h"
#include "program/Rooms.h"
#include "sim/world/Toddler.h"

using namespace std::chrono_literals;

namespace App {

namespace {

constexpr Engine::Duration LongestStill = 5min;  // longer than any round, with a hand that brushes

// The other hand brushes, as it comes.
Engine::Task<> Brush(Sim::SimBrush& brush, std::uint64_t seed) {
    // Each round takes 60 s, of which 50 are brushing, and the next seed makes its strokes differ.
    // It never returns; the TaskScope that it was started in ends it.
    for (;; ++seed) {
        brush.WakeUp();
        brush.Hand().Stop().SwitchOn().BrushFreely(50s, seed);
        co_await Engine::Delay(60s);
    }
}

struct ToddlerTest : BackendTest, testing::WithParamInterface<AppState> {
    ToddlerTest() : BackendTest({.Rooms = Rooms()}) {
        SignUp();
        for (const char* child : {"Tom", "Mia"}) AddChild(child);
        world.Runtime.Loop.RunFor(5s);
    }

    // What is to be seen, in words.
    std::string Sight() const {
        return fmt::format("{}\n{}", world.Runtime.Scene.LoadedName(), fmt::join(world.Visitor.Texts(), "\n"));
    }
};

// `tools/soak` lets it play for an hour.
TEST_P(ToddlerTest, NeitherBreaksAGameNorGetsStuckInIt) {
    // Adding the game's number gives each game a seed of its own, while the same settings repeat
    // the same run.
    const std::uint64_t seed = Engine::NumberFrom("SOAK_SEED", 7) + static_cast<std::uint64_t>(GetParam());
    const auto time = std::chrono::seconds(Engine::NumberFrom("SOAK_TODDLER_SECONDS", 20));
    std::vector<std::string> errors;
    Engine::SetLogSink([&errors](Engine::LogLevel level, std::string_view text) {
        if (level == Engine::LogLevel::Error) errors.emplace_back(text);
    });
    Engine::TaskScope bathroom;
    bathroom.Start(Brush(world.Brush(), seed));
    Sim::Toddler toddler(world, seed);
    Engine::Random patience(seed);
    Engine::Duration played{};
    Engine::Duration still{};
    std::string sight;
    while (played < time && still < LongestStill && !world.HasEnded()) {
        // The toddler can leave the game. Clearing the sight makes the next comparison fail, as
        // Sight() holds at least a line break, so the count of still time starts anew.
        if (AppSystem::GetCurrentState() != GetParam()) {
            world.Wait(5s);                     // it may just be going somewhere
            account().SetActiveProfile("Mia");  // whom the toddler may have sent away
            world.Open(GetParam());
            sight.clear();
        }
        // Taken before the waiting, so that waiting counts as played and as still time too.
        const Engine::SteadyTime start = world.Runtime.Loop.Now();
        if (world.Sdk.IsInGameplay()) {
            world.Wait(std::chrono::seconds(patience.Range(0, 180)));  // or no round would come to its end
            toddler.Play(3s);
        } else {
            toddler.Play(20s);
        }
        const Engine::Duration passed = world.Runtime.Loop.Now() - start;
        played += passed;
        // exchange stores the new sight and returns the old one; the right side is a reference,
        // read only afterwards, so old is compared with new. If nothing changed in 280 s and the
        // next 25 s bring nothing either, still is 305 s, and the loop ends with a failure.
        still = std::exchange(sight, Sight()) == sight ? still + passed : Engine::Duration();
    }
    // The sink refers to the local errors, so it has to go before they do.
    Engine::SetLogSink({});
    EXPECT_THAT(errors, testing::IsEmpty());
    EXPECT_LT(still, LongestStill) << "nothing goes on after " << Engine::Seconds(played) << " s:\n" << sight;
    EXPECT_FALSE(world.HasEnded());
}

INSTANTIATE_TEST_SUITE_P(Games, ToddlerTest, testing::ValuesIn(AllGames),
                         [](const auto& game) { return Engine::EnumName(game.param); });

}  // namespace
}  // namespace App
