/*
 * Plays the small games with a simulated hand and checks that brushing counts for nothing while
 * the brush is out of reach and goes on counting once it is back. The fixture opens the game given
 * as parameter, and Brush() then moves hand and world on in short steps, choosing the side anew
 * for each. A last test compares the registered games with the AllGames list.
 */
#include "program/GamesTest.h"

#include <gmock/gmock.h>

#include <algorithm>
#include <array>
#include <numeric>

#include "app/session/PlayTest.h"
#include "engine/core/EnumName.h"
#include "program/Games.h"

namespace App {
namespace {

using GameState = GameSessionManager::GameState;

// A child that brushes what the game asks for, or a few seconds on each side.
class SmallGamesTest : public testing::TestWithParam<AppState> {
protected:
    SmallGamesTest() {
        play.World.TakeBrush();
        play.World.Open(GetParam());
        if (GetParam() == AppState::Game5) play.World.Visitor.Tap("Robot disco");
        play.World.Runtime.Loop.RunUntil([this] { return session.GetGamePhase() == GameState::INGAME; }, 10s);
        hand.SwitchOn();
    }

    void Brush(Duration time) {
        // Goes in quarter seconds, so 10s makes 40 steps, and stops early once the game is
        // finished.
        for (Duration passed{}; passed < time && !session.IsGameFinished(); passed += 250ms) {
            BrushWhatIsAsked();
            play.World.Wait(250ms);
            ++turn;
        }
    }
    float BrushedSeconds() const {
        const auto sides = session.GetRecord().GetAllSeconds();
        // The start value is a float because accumulate() sums in its type; a plain 0 would cut
        // off fractions at each side.
        return std::accumulate(sides.begin(), sides.end(), 0.0f);
    }

    // Has to stay above the next two members, which are initialised after it and refer to what it
    // has set up.
    TestPlay play{{AddGames}};
    Sim::Hand& hand = play.World.Brush().Hand();
    const GameSessionManager& session = *GameSessionManager::Instance();

private:
    template <typename Game>
    const Game* Find() const {
        // Stays null if no root has such a component, which is how the caller tells the games
        // apart.
        const Game* found = nullptr;
        play.World.Runtime.Scene.ForEachRoot([&](const GameObject& root) {
            if (const auto* game = root.Get<Game>()) found = game;
        });
        return found;
    }

    void BrushWhatIsAsked() {
        using enum Sim::Direction;
        if (const auto* coach = Find<BrushGame_Logic>()) {
            // While the coach names no area the hand gets no new stroke, but time still passes in
            // Brush().
            if (coach->GetArea()) hand.Brush(static_cast<Sim::Region>(GetRegionFromArea(*coach->GetArea())), 250ms);
            return;
        }
        // Each side lasts 20 turns of 250ms, thus 5 seconds: turn 45 gives 45 / 20 = 2, which is
        // Right, and turn 80 starts again at Left.
        Sim::Direction side = std::array{Left, Up, Right, Down}[static_cast<std::size_t>(turn / 20 % 4)];
        if (const auto* music = Find<MusicGame_Logic>()) {
            // Sim::Direction counts one higher than the music game's sides, so its side 0 becomes
            // direction 1. Reordering either enum breaks this.
            side = static_cast<Sim::Direction>(static_cast<int>(music->GetAskedSide()) + 1);
        } else if (GetParam() == AppState::Game7) {
            // Here the wanted side is read off the screen; if none of the names is seen, the timed
            // side stays.
            for (const auto& [name, asked] : {std::pair("Up", Up), {"Down", Down}, {"Left", Left}, {"Right", Right}}) {
                if (play.World.Visitor.Sees(name)) side = asked;
            }
        }
        hand.Brush(side, 250ms);
    }

    int turn = 0;
};

TEST_P(SmallGamesTest, GoOnWhenALostBrushIsBack) {
    Brush(40s);
    play.World.Brush().StartTravelling();  // as if it were far away
    Brush(2s);
    // Read only after two seconds out of reach, so that the loss has taken effect. From then on
    // ten more seconds must add nothing at all, hence the exact comparison below.
    const float whenLost = BrushedSeconds();
    EXPECT_GT(whenLost, 25);
    Brush(10s);
    EXPECT_EQ(BrushedSeconds(), whenLost);

    const int score = session.GetGameSessionScore();
    play.World.Brush().PutOnCharger();
    play.World.Brush().TakeFromCharger();
    play.World.TakeBrush();
    hand.Stop().SwitchOn();
    // An upper limit, as Brush() returns as soon as the game is finished.
    Brush(4min);
    EXPECT_TRUE(session.IsGameFinished());
    EXPECT_GT(BrushedSeconds(), whenLost + 50);
    if (GetParam() != AppState::Game6) EXPECT_GT(session.GetGameSessionScore(), score) << "the coach counts none";
}

// Race and pet have tests of their own.
INSTANTIATE_TEST_SUITE_P(All, SmallGamesTest,
                         testing::ValuesIn(SmallGamesWithout({AppState::Game9, AppState::Game10})));

TEST(AllGames, AreListed) {
    const Sim::World world({.Rooms = {AddGames}});
    std::vector<std::string> missing;
    for (const Game& game : world.Scenes.GetGames()) {
        // Checks one direction only: a registered game must be listed, but a listed game that is
        // not registered goes unnoticed. Names are collected so that a failure shows all that are
        // missing.
        if (std::ranges::count(AllGames, game.State) == 0) missing.push_back(EnumName(game.State));
    }
    EXPECT_THAT(missing, testing::IsEmpty()) << "a new game belongs into the list in GamesTest.h";
}

}  // namespace
}  // namespace App
