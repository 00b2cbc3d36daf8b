/*
 * Two stress tests for the life of objects and components under random use. The first fills a
 * world with creatures whose routines change the tree at random, folds what happens into a digest,
 * and compares runs by seed. The second lets imps interfere with each other from inside their
 * hooks, while each checks with a small state machine that its own hooks arrive in a legal order.
 * Both run on virtual time, and both count constructions against destructions to show that nothing
 * is left once the scene is gone.
 */
#include <gtest/gtest.h>

#include <cstdint>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "engine/core/Loop.h"
#include "engine/core/Waits.h"
#include "engine/scene/Receiver.h"
#include "engine/scene/Scene.h"

// A thousand creatures that wander, ask, wait, multiply, hide and die, across scene loads.

namespace Engine {
namespace {

// What happened in a run, as one number: two runs alike have the same.
struct Chronicle {
    std::uint64_t digest = 14695981039346656037u;
    int events = 0;
    int living = 0;

    void Note(std::uint64_t what) {
        // Each step multiplies what came before, so the order of events counts as well as their
        // content. Overflow just wraps, as the type is unsigned.
        digest = (digest ^ what) * 1099511628211u;
        ++events;
    }
};

// Answers later, as a backend does, whether or not the one who asked still lives.
class Oracle final : public Tracked {
public:
    // The task belongs to the oracle and not to the asker, so an answer may come due after the
    // asker has gone; the receiver then drops it.
    void Ask(Receiver<int> receiver) { scope.Start(Answer(std::move(receiver))); }

private:
    // Taken by value, so the coroutine holds the receiver across the wait.
    static Task<> Answer(Receiver<int> receiver) {
        const int thought = Loop::Current().GetRandom().Range(1, 2000);
        co_await Delay(std::chrono::milliseconds(thought));
        receiver(thought);
    }

    TaskScope scope;
};

class Creature final : public Component {
public:
    Creature(Chronicle& chronicle, Oracle& oracle, int number) : chronicle(chronicle), oracle(oracle), number(number) {
        ++chronicle.living;
    }
    ~Creature() override { --chronicle.living; }

    void OnStart() override {
        StartRoutine(Live());
        alarm.Start(std::chrono::milliseconds(GetRandom().Range(1, 5000)), [this] { Note(1); });
    }
    void OnFrame() override { ++frames; }
    void OnDestroyed() override { Note(2 + frames); }

private:
    static Random& GetRandom() { return Loop::Current().GetRandom(); }
    // Puts the kind of event above the creature's number: number 5 noting 3 gives 3 * 4096 + 5 =
    // 12293.
    void Note(std::uint64_t what) { chronicle.Note(what * 4096 + number); }
    void Hear(int thought) { Note(thought); }

    Task<> Live() {
        while (true) {
            co_await GameTime(std::chrono::milliseconds(GetRandom().Range(10, 1000)));
            oracle.Ask(Receiver(this, &Creature::Hear));
            switch (GetRandom().Range(0, 12)) {
                case 0:
                    Object().Destroy();
                    break;  // lives on to its next wait
                case 1:
                    Object().AddChild().Add<Creature>(chronicle, oracle, number + 1000);
                    break;
                case 2:
                    // Even this short break clears the routines. Live is started from OnStart,
                    // which runs once, so the creature stops wandering but still counts frames.
                    Object().SetActive(false);
                    Object().SetActive(true);
                    break;
                case 3:
                    if (GameObject* parent = Object().Parent()) parent->SetActive(!parent->IsActiveItself());
                    break;
                case 4:
                    Object().SetParent(nullptr);
                    // About half of those that become roots survive the next load; the others are
                    // destroyed by it.
                    if (GetRandom().Chance(0.5f)) Object().KeepAcrossScenes();
                    break;
                default:
                    co_await NextFrame();
            }
            Note(3);
        }
    }

    Chronicle& chronicle;
    Oracle& oracle;
    int number;
    int frames = 0;
    Timer alarm;
};

Chronicle RunWorld(std::uint64_t seed) {
    // Outlives the block below, because creatures still write to it while the scene is torn down.
    Chronicle chronicle;
    {
        // Comes before the scene, whose constructor registers with Loop::Current.
        Loop loop{{.VirtualTime = true, .Seed = seed}};
        Scene scene;
        Oracle oracle;
        for (int load = 0; load < 4; ++load) {
            // Load only stores the builder; it runs at the end of a frame within RunFor, while the
            // captured locals are still there.
            scene.Load(std::to_string(load), [&](GameObject& root) {
                for (int i = 0; i < 1000; ++i) {
                    // Every seventh creature hangs directly below the root, the others below one
                    // of those. For i = 7 it is the root; for i = 8 the root has two children, and
                    // 8 % 2 = 0 picks the first.
                    GameObject& parent =
                        i % 7 == 0 || root.ChildCount() == 0 ? root : root.Child(i % root.ChildCount());
                    parent.AddChild().Add<Creature>(chronicle, oracle, i);
                }
            });
            loop.RunFor(5s);
        }
    }
    EXPECT_EQ(chronicle.living, 0);
    return chronicle;
}

TEST(Life, AThousandObjectsLiveAndDieAndTheSameSeedTellsTheSameStory) {
    const Chronicle first = RunWorld(7);
    const Chronicle again = RunWorld(7);
    const Chronicle other = RunWorld(8);
    // Without enough events equal digests would prove little, and the other seed shows that the
    // digest does react to a different run.
    EXPECT_GT(first.events, 5000);
    EXPECT_EQ(first.digest, again.digest);
    EXPECT_NE(first.digest, other.digest);
}

// Does whatever comes into its head in each of its hooks, to itself and to others. However wild it
// gets, each is told of its own life, step by step.
class Imp final : public Component {
public:
    struct Den {
        Scene& scene;
        // Separate from the loop's generator, which the test seeds with 1 every time, so the
        // test's seed steers only the mischief.
        Random random;
        std::vector<Ref<Imp>> imps;
        int living = 0;
        int depth = 0;
    };

    explicit Imp(Den& den) : den(den) {
        ++den.living;
        den.imps.emplace_back(this);
    }
    ~Imp() override {
        --den.living;
        // New is legal here too: a component whose object never became active gets neither
        // OnCreated nor OnDestroyed.
        EXPECT_TRUE(state == State::New || state == State::Gone);
    }

    void OnCreated() override { Turn(State::New, State::Off); }
    void OnEnabled() override {
        EXPECT_TRUE(Object().IsActive());
        lastBreath = Loop::Current().FrameCount();
        // Comes before Turn, whose mischief may switch the object off; the routine must already
        // run by then, so that it is cleared with the rest.
        StartRoutine(Breathe());
        Turn(State::Off, State::On);
    }
    void OnDisabled() override { Turn(State::On, State::Off); }
    void OnDestroyed() override { Turn(State::Off, State::Gone); }
    void OnStart() override {
        EXPECT_FALSE(std::exchange(isStarted, true));
        Turn(State::On, State::On);
    }
    void OnFrame() override {
        EXPECT_TRUE(isStarted);
        // With the last breath in frame 10, frame 12 still passes and frame 13 fails.
        EXPECT_LE(Loop::Current().FrameCount() - lastBreath, 2) << "its routine has ended unnoticed";
        Turn(State::On, State::On);
    }

    static void BuildFamily(GameObject& root, Den& den) {
        root.Add<Imp>(den);
        // Misbehaves in the middle of a build, when the new imps have had no hooks yet.
        root.AddChild().Add<Imp>(den).Misbehave();
    }

private:
    enum class State { New, Off, On, Gone };

    void Turn(State from, State to) {
        EXPECT_EQ(state, from);
        // Set before the mischief, which may call further hooks on this same imp before it
        // returns.
        state = to;
        Misbehave();
    }

    Task<> Breathe() {
        while (true) {
            co_await NextFrame();
            EXPECT_TRUE(Object().IsActive());
            lastBreath = Loop::Current().FrameCount();
            Misbehave();
        }
    }

    Imp& Somebody() {
        // The list keeps entries of imps that are gone. The index must stay below its size, so
        // this counts on Range leaving out the upper bound.
        const Ref<Imp>& other =
            den.imps[static_cast<std::size_t>(den.random.Range(0, static_cast<int>(den.imps.size())))];
        return other ? *other : *this;
    }

    void Misbehave() {
        // Mischief calls hooks that make mischief again; depths 0 to 4 may act, so at most five
        // are nested.
        if (den.depth > 4 || !den.random.Chance(0.2f)) return;
        ++den.depth;
        Imp& victim = den.random.Chance(0.5f) ? *this : Somebody();
        GameObject& object = victim.Object();
        // Captures the den and not this, because the load runs at the end of a frame, when the imp
        // may be gone.
        const auto load = [&den = den](GameObject& root) {
            for (int i = 0; i < 10; ++i) den.scene.Build(&root, BuildFamily, den);
        };
        // From 200 living imps on, the smaller bound cuts off the last cases, which add more, so
        // the population can't run away.
        switch (den.random.Range(0, den.living < 200 ? 12 : 9)) {
            case 0:
                if (den.random.Chance(0.1f)) den.scene.Load("Den", load);
                break;
            case 1:
                if (den.random.Chance(0.02f)) den.scene.Clear();
                break;
            case 2:
                object.Destroy();
                break;
            case 3:
                victim.Destroy();
                break;
            case 4:
                object.KeepAcrossScenes();
                break;
            case 5:
                object.SetActive(!object.IsActiveItself());
                break;
            case 6:
                object.SetActive(true);
                break;
            case 7:
                victim.SetEnabled(!victim.IsEnabled());
                break;
            case 8:
                // May pick the object itself or one below it, which SetParent ignores.
                object.SetParent(&Somebody().Object());
                break;
            case 9:
                object.Add<Imp>(den);
                break;
            case 10:
                object.AddChild().Add<Imp>(den);
                break;
            default:
                den.scene.Build(&object, BuildFamily, den);
        }
        --den.depth;
    }

    Den& den;
    State state = State::New;
    bool isStarted = false;
    std::int64_t lastBreath = 0;
};

TEST(Life, WhateverHooksDoToEachOtherEveryComponentHearsOfItsOwnLife) {
    // Stops after the first seed that fails; the trace names it.
    for (int seed = 1; seed <= 300 && !testing::Test::HasFailure(); ++seed) {
        SCOPED_TRACE(seed);
        Loop loop{{.VirtualTime = true, .Seed = 1}};
        auto scene = std::make_unique<Scene>();
        Imp::Den den{*scene, Random(seed), {}};
        for (int i = 0; i < 10; ++i) scene->Build(nullptr, Imp::BuildFamily, den);
        loop.RunFor(1s);
        // Ends the scene while the den still exists, since the last hooks and the destructors of
        // the imps use it.
        scene.reset();
        EXPECT_EQ(den.living, 0);
    }
}

}  // namespace
}  // namespace Engine
