/*
 * Lets four kinds of simulated children play each chosen game and compares what they get. In steps
 * of a quarter of a second, Child::Move reads what the game asks for and lines up a stroke, the
 * world runs for the same time, and Play records how long nothing has changed and which hints
 * appeared. The reward is read when the round is over. The test adds it up over two seeds for each
 * kind, while stillness and hints are checked round by round.
 */
#include <gmock/gmock.h>

#include <algorithm>
#include <charconv>
#include <map>
#include <string>
#include <tuple>

#include "app/session/MiniGameNuboTokenManagement.h"
#include "app/session/PlayTest.h"
#include "engine/core/EnumName.h"
#include "engine/ui/Label.h"
#include "program/Games.h"
#include "program/GamesTest.h"

namespace App {
namespace {

// Does as it is told at once; late, with pauses, and not always; knows one side only; forgets to brush.
enum class Kind { Perfect, Typical, OneSided, Idle };

// Where a child brushes, as each game asks for it: a place in the mouth, a side, or neither.
class Child {
public:
    Child(Kind kind, std::uint64_t seed) : kind(kind), random(seed) {}

    // Lines up a stroke for one Step, so the caller has to let the world run for just as long
    // before the next call.
    void Move(Sim::SimBrush& brush, const UIKit::BrushSdkController& sdk) {
        const auto region = static_cast<Sim::Region>(sdk.GetExpectedRegion(1));
        auto side = static_cast<Sim::Direction>(sdk.GetExpectedDirection(1));
        // A place in the mouth decides the side as well, whatever direction the game reports.
        if (region != Sim::Region{}) side = Sim::Hand::DirectionIn(region);
        // The old request comes back by value, while the right side refers to asked, which holds
        // the new one by the time they are compared.
        const bool isNew = std::exchange(asked, std::pair(region, side)) != asked;
        // A new request replaces the time left until the next decision. At 600 ms the three steps
        // from this one on leave 350, 100 and -150 ms, so the child reacts in the third.
        if (isNew && side != Sim::Direction::None)
            untilNext = kind == Kind::Perfect ? 0s : random.Range(600, 1500) * 1ms;
        if ((untilNext -= Step) <= 0s) Decide();
        // Place and side both have to match. The right side without the place that was asked for
        // does not count as following, and a rest or a wrong stroke starts the time from zero.
        followed = isResting || asked != brushed || side == Sim::Direction::None ? 0s : followed + Step;
        if (isResting) return;
        if (brushed.first != Sim::Region{}) {
            brush.Hand().Brush(brushed.first, Step);
        } else {
            brush.Hand().Brush(brushed.second, Step);
        }
    }
    // Long enough for the brush to have noticed.
    bool Follows() const { return followed > 1500ms; }

    static constexpr Duration Step = 250ms;

private:
    void Decide() {
        using enum Sim::Direction;
        const bool isAsked = asked.second != None;
        untilNext = kind == Kind::Perfect ? 7500ms : random.Range(3000, 12000) * 1ms;
        // The typical child rests at 15 % of its decisions, but not twice in a row. The idle one
        // decides for a rest again and again, every two seconds.
        isResting = kind == Kind::Idle || (kind == Kind::Typical && !isResting && random.Chance(0.15f));
        if (isResting) untilNext = 2s;
        if (kind == Kind::OneSided) {
            brushed = {Sim::Region{}, Left};
        } else if (isAsked && (kind == Kind::Perfect || random.Chance(0.85f))) {
            // Copies the request as it was at this moment. If the game changes its mind, the child
            // goes on with the old one until its next decision.
            brushed = asked;
        } else {
            // The perfect child gets here only when no side is asked for. It then goes round in
            // order, beginning with Up, as turn is raised before it is used.
            turn += kind == Kind::Perfect ? 1 : random.Range(1, SideCount);
            brushed = {Sim::Region{}, std::array{Left, Up, Right, Down}[static_cast<std::size_t>(turn % SideCount)]};
        }
    }

    const Kind kind;
    Random random;
    std::pair<Sim::Region, Sim::Direction> asked{};
    std::pair<Sim::Region, Sim::Direction> brushed{};
    int turn = 0;
    bool isResting = false;
    Duration untilNext{};
    Duration followed{};
};

struct Round {
    int Reward = 0;
    Duration LongestStill{};  // while nothing was won and nothing new was asked for
    int WrongHints = 0;       // words against what the child was asked to do, and did
};

class FairPlayTest : public testing::TestWithParam<AppState> {
protected:
    static Round Play(Kind kind, std::uint64_t seed) {
        // The seed goes to the world as well as to the child, so a round can be repeated exactly.
        TestPlay play({AddGames}, {.VirtualTime = true, .Seed = seed});
        Begin(play);
        const GameSessionManager& session = *GameSessionManager::Instance();
        const auto& tokens = *MiniGameNuboTokenManagement::Instance();
        Child child(kind, seed);
        Round round;
        Duration still{};
        std::tuple<int, int, UIKit::BrushingRegion> last;
        bool hears = false;
        for (Duration time{}; time < 3min && !session.IsGameFinished(); time += Child::Step) {
            child.Move(play.World.Brush(), play.World.Sdk);
            play.World.Wait(Child::Step);
            const std::tuple now(session.GetGameSessionScore(), tokens.GetCoinsCollected(),
                                 play.World.Sdk.GetExpectedRegion(1));
            // At its last place the coach lets clean teeth shine until the time is up.
            const bool isPolishing = std::get<2>(now) == UIKit::GetRegionFromArea(CoachLesson::AllAreas.back());
            // A change in the score, the coins or the expected place starts the count anew.
            still = std::exchange(last, now) == now && !isPolishing ? still + Child::Step : 0s;
            round.LongestStill = std::max(round.LongestStill, still);
            // A hint stays on the screen for several steps. Only its appearance is counted, and
            // only if the child had been doing what was asked for long enough.
            const bool heardBefore = std::exchange(hears, IsSentElsewhere(play));
            if (hears && !heardBefore && child.Follows()) ++round.WrongHints;
        }
        round.Reward = GetReward(play);
        return round;
    }

private:
    static void Begin(TestPlay& play) {
        play.World.TakeBrush();
        play.World.Open(GetParam());
        play.World.Brush().Hand().SwitchOn();
        for (const char* button : GetParam() == AppState::Game5   ? std::vector{"Robot disco"}
                                  : GetParam() == AppState::Game9 ? std::vector{"One player", "Let's go!", "Winter"}
                                                                  : std::vector<const char*>()) {
            play.World.Visitor.Tap(button);
            play.World.Wait(1s);
        }
        play.World.Runtime.Loop.RunUntil(
            [] { return GameSessionManager::Instance()->GetGamePhase() == GameSessionManager::GameState::INGAME; },
            20s);
    }

    static bool IsSentElsewhere(const TestPlay& play) {
        bool isSo = false;
        play.World.Runtime.Scene.ForEachRoot([&isSo](const GameObject& root) {
            for (const Label* label : root.GetBelow<Label>()) {
                const std::string& text = label->GetText();
                // A hidden label may still hold its last text, so only active ones count.
                isSo |= label->Object().IsActive() && (text == "Now another side!" || text == "This side!");
            }
        });
        return isSo;
    }

    // What the child sees at the end, in numbers.
    static int GetReward(TestPlay& play) {
        // The games keep their result in different places: one in coins, the race in numbers on
        // its last page, the others in the session's score.
        if (GetParam() == AppState::Game6) return MiniGameNuboTokenManagement::Instance()->GetCoinsCollected();
        if (GetParam() != AppState::Game9) return GameSessionManager::Instance()->GetGameSessionScore();
        play.World.Wait(30s);  // the car rolls to the finish
        if (play.World.Visitor.Sees("A present for you!")) play.World.Visitor.Tap("Continue");
        play.World.Wait(5s);
        int most = 0;
        for (const std::string& text : play.World.Visitor.Texts()) {
            int number = 0;
            // Parsing stops at the first character that does not belong to a number, so "120"
            // counts and "2:30" does not. The largest such number on the page is the reward.
            const auto end = std::from_chars(text.data(), text.data() + text.size(), number).ptr;
            if (end == text.data() + text.size()) most = std::max(most, number);
        }
        return most;
    }
};

TEST_P(FairPlayTest, WhoBrushesBetterGetsMoreAndHearsTheRightThing) {
    std::map<Kind, int> rewards;
    for (const Kind kind : {Kind::Perfect, Kind::Typical, Kind::OneSided, Kind::Idle}) {
        for (const std::uint64_t seed : {1, 2}) {
            const Round round = Play(kind, seed);
            SCOPED_TRACE(std::string(Engine::EnumName(kind)) + ", seed " + std::to_string(seed));
            rewards[kind] += round.Reward;
            EXPECT_EQ(round.WrongHints, 0);
            // Relies on the order of Kind: the two who follow the game must not be left without
            // progress for 30 seconds, the other two may be.
            if (kind <= Kind::Typical) EXPECT_LT(round.LongestStill, 30s);
            if (kind == Kind::Idle) EXPECT_EQ(round.Reward, 0);
        }
    }
    for (const auto& [better, worse] : {std::pair(Kind::Perfect, Kind::Typical), {Kind::Typical, Kind::OneSided}}) {
        // Leaves room for luck: against a sum of 200 the better child needs more than 170. Against
        // a sum of 0 it still has to win something.
        EXPECT_GT(rewards[better], 0.85 * rewards[worse]) << Engine::EnumName(better);
    }
}

INSTANTIATE_TEST_SUITE_P(SmallGamesCoachAndRace, FairPlayTest,
                         testing::ValuesIn(SmallGamesWithout({AppState::Game10})),  // no pet
                         [](const auto& game) { return Engine::EnumName(game.param); });

}  // namespace
}  // namespace App
