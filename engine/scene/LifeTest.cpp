#include <gtest/gtest.h>

#include <cstdint>
#include <string>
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
        digest = (digest ^ what) * 1099511628211u;
        ++events;
    }
};

// Answers later, as a backend does, whether or not the one who asked still lives.
class Oracle final : public Tracked {
public:
    void Ask(Receiver<int> receiver) { scope.Start(Answer(std::move(receiver))); }

private:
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
                    Object().SetActive(false);
                    Object().SetActive(true);
                    break;
                case 3:
                    if (GameObject* parent = Object().Parent()) parent->SetActive(!parent->IsActiveItself());
                    break;
                case 4:
                    Object().SetParent(nullptr);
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
    Chronicle chronicle;
    {
        Loop loop{{.VirtualTime = true, .Seed = seed}};
        Scene scene;
        Oracle oracle;
        for (int load = 0; load < 4; ++load) {
            scene.Load(std::to_string(load), [&](GameObject& root) {
                for (int i = 0; i < 1000; ++i) {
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
    EXPECT_GT(first.events, 5000);
    EXPECT_EQ(first.digest, again.digest);
    EXPECT_NE(first.digest, other.digest);
}

}  // namespace
}  // namespace Engine
