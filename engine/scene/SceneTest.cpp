/*
 * Checks the order in which a scene runs hooks, routines and phases, and what survives
 * deactivation, destruction and loading. For questions of order, components write short lines into
 * a trace owned by the fixture, the test steps the loop, and the lines since the last look are
 * compared with an exact list. A hook that runs twice, late or not at all therefore changes the
 * result. Builds and activation run their hooks at once, whereas start hooks and steps need the
 * loop to run.
 */
#include "engine/scene/Scene.h"

#include <gtest/gtest.h>

#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "engine/core/Waits.h"
#include "engine/scene/Receiver.h"
#include "engine/scene/Reply.h"
#include "engine/scene/SingleInstance.h"

namespace Engine {
namespace {

using Trace = std::vector<std::string>;

// Says which hook of it runs.
class Actor : public Component {
public:
    Actor(Trace& trace, std::string name) : trace(trace), name(std::move(name)) {}
    void OnCreated() override { Say("created"); }
    void OnEnabled() override { Say("enabled"); }
    void OnDisabled() override {
        Say("disabled");
        // The action is taken out before it runs, so one that switches the object off again, or on
        // and off, does not call itself a second time.
        if (const auto act = std::exchange(Disabled, nullptr)) act();
    }
    void OnStart() override { Say("started"); }
    void OnDestroyed() override { Say("destroyed"); }

    void Say(const char* what) { trace.push_back(name + " " + what); }
    void StartWaiting() { StartRoutine(Wait()); }
    void Hear(const Reply<int>& reply) { trace.push_back(name + " heard " + std::to_string(*reply.Value())); }

    std::function<void()> Disabled;  // what it does then, once

protected:
    // Never ends by itself: after each second of game time it adds a line, so a missing "waited"
    // shows that the routine was ended from outside.
    Task<> Wait() {
        while (true) {
            co_await GameTime(1s);
            Say("waited");
        }
    }

    Trace& trace;
    std::string name;
};

class SceneTest : public testing::Test {
protected:
    // The tests count on 17 ms holding exactly one frame at the loop's default rate.
    void RunFrame() { loop.RunFor(17ms); }
    // Hands over the lines and leaves the trace empty, so the next check sees only what came after
    // this one.
    Trace Said() { return std::exchange(trace, {}); }

    // The order of these three matters: members are destroyed in reverse, so the scene goes first
    // and its components never outlive the trace they refer to.
    Trace trace;
    Loop loop{{.VirtualTime = true, .Seed = 1}};
    Scene scene;
};

void BuildPair(GameObject& root, Trace& trace) {
    root.Add<Actor>(trace, "a");
    root.AddChild("child").Add<Actor>(trace, "b");
}

// Creation runs through the whole tree before the first OnEnabled, and OnStart waits for a frame.
// The component under the inactive child gets no hook at all until its object is switched on, and
// then both at once.
TEST_F(SceneTest, HooksBeginWhenTheOutermostBuildIsDone) {
    scene.Build(nullptr, [&](GameObject& root) {
        scene.Build(&root, BuildPair, trace);
        EXPECT_TRUE(trace.empty());
        root.AddChild("hidden").SetActive(false);
        root.Find("hidden")->Add<Actor>(trace, "h");
    });
    EXPECT_EQ(Said(), (Trace{"a created", "b created", "a enabled", "b enabled"}));
    RunFrame();
    EXPECT_EQ(Said(), (Trace{"a started", "b started"}));
    scene.Find("hidden")->SetActive(true);
    EXPECT_EQ(Said(), (Trace{"h created", "h enabled"}));
}

// Takes part in everything that happens in a frame.
class Clerk final : public Component {
public:
    explicit Clerk(Trace& trace) : trace(trace) {}
    ~Clerk() override { trace.emplace_back("removal"); }

    void OnStart() override {
        trace.emplace_back("start");
        StartRoutine(Work());
    }
    void OnFixedStep() override { trace.emplace_back("fixed step"); }
    void OnFrame() override { trace.emplace_back("frame"); }
    void OnLateFrame() override { trace.emplace_back("late frame"); }

private:
    // Begun in OnStart, which comes before the frame step, so NextFrame resumes in the same frame,
    // right after OnFrame. Destroying the object at the end of the frame lets the destructor's
    // "removal" still fall into that frame.
    Task<> Work() {
        co_await NextFrame();
        trace.emplace_back("routine");
        co_await EndOfFrame();
        trace.emplace_back("end of frame");
        Object().Destroy();
    }

    Trace& trace;
};

TEST_F(SceneTest, AFrameHasItsOrder) {
    const auto note = [this](const char* what) { return [this, what] { trace.emplace_back(what); }; };
    Timer timer;
    loop.On(Phase::Input).Add(&scene, [&] {
        trace.emplace_back("input");
        // Both are requested during input and yet run in this very frame, ahead of the start
        // hooks.
        loop.Post(note("posted"));
        timer.Start({}, note("timer"));
    });
    loop.On(Phase::Contacts).Add(&scene, note("contacts"));
    loop.On(Phase::Motion).Add(&scene, note("motion"));
    loop.On(Phase::Draw).Add(&scene, note("drawing"));
    // At 50 frames a second a frame lasts 20 ms, so the run below is one frame and each line
    // appears once.
    loop.SetFrameRate(50);
    scene.Build(nullptr, [this](GameObject& root) { root.Add<Clerk>(trace); });
    loop.RunFor(20ms);
    EXPECT_EQ(trace, (Trace{"input", "posted", "timer", "start", "fixed step", "contacts", "frame", "routine", "motion",
                            "late frame", "drawing", "end of frame", "removal"}));
}

// Creates another of its kind when it starts, a few times over.
class Matryoshka final : public Component {
public:
    Matryoshka(Trace& trace, int left) : trace(trace), left(left) {}
    void OnStart() override {
        trace.push_back("start " + std::to_string(left));
        if (left > 0) Object().AddChild().Add<Matryoshka>(trace, left - 1);
    }

private:
    void OnFrame() override { trace.push_back("frame"); }

    Trace& trace;
    int left;
};

// Three objects come from the count 2: each start makes the next one, and the new start hooks join
// the same round. Only then do the steps begin, so all three get their OnFrame in the frame in
// which they were made.
TEST_F(SceneTest, StartHooksDrainBeforeAnyStep) {
    scene.Build(nullptr, [&](GameObject& root) { root.Add<Matryoshka>(trace, 2); });
    RunFrame();
    EXPECT_EQ(Said(), (Trace{"start 2", "start 1", "start 0", "frame", "frame", "frame"}));
}

// Disabling a component and deactivating its object differ. The disabled one still hears answer 1
// and its routine goes on, with lines after about 1 s and 2 s. Deactivating the object ends the
// routine and drops answer 2, and activating it again brings back neither. Having been disabled on
// its own, "a" then stays silent, and at the end it is destroyed without a second "disabled".
TEST_F(SceneTest, AnInactiveObjectLosesItsRoutinesForGoodAndHearsNoAnswer) {
    GameObject& object = scene.Build(nullptr, BuildPair, trace);
    Actor& actor = *object.Get<Actor>();
    const Receiver answer(&actor, &Actor::Hear);
    actor.StartWaiting();
    Said();
    loop.RunFor(1100ms);
    actor.SetEnabled(false);
    answer(Reply(1));
    loop.RunFor(1s);
    EXPECT_EQ(Said(), (Trace{"a started", "b started", "a waited", "a disabled", "a heard 1", "a waited"}));
    object.SetActive(false);
    answer(Reply(2));
    object.SetActive(true);
    loop.RunFor(5s);
    EXPECT_EQ(Said(), (Trace{"b disabled", "b enabled"}));
    object.Destroy();
    answer(Reply(3));
    EXPECT_EQ(Said(), (Trace{"a destroyed", "b disabled", "b destroyed"}));
}

// The routine of "a" survives from the builder into the running scene. The one of "h" was started
// under an inactive object, so no "h waited" follows, even though the object is switched on before
// the loop runs.
TEST_F(SceneTest, ABuilderMayStartRoutinesOfWhatWillBeActive) {
    scene.Build(nullptr, [this](GameObject& root) {
        root.Add<Actor>(trace, "a").StartWaiting();
        GameObject& hidden = root.AddChild("hidden");
        hidden.SetActive(false);
        hidden.Add<Actor>(trace, "h").StartWaiting();
    });
    scene.Find("hidden")->SetActive(true);
    Said();
    loop.RunFor(1100ms);
    EXPECT_EQ(Said(), (Trace{"a started", "h started", "a waited"}));
}

// The memory is freed only at the end of the frame, but no frame runs here: the references to the
// child and its component are empty as soon as the parent is destroyed.
TEST_F(SceneTest, DestroyingIsKnownToEveryRefAtOnce) {
    GameObject& object = scene.Build(nullptr, BuildPair, trace);
    const Ref<GameObject> child = object.Find("child");
    const Ref<Actor> actor = child->Get<Actor>();
    object.Destroy();
    EXPECT_FALSE(child);
    EXPECT_FALSE(actor);
    EXPECT_EQ(scene.Find("child"), nullptr);
}

// The first hook reactivates the object while it is still being switched off. "b" must
// nevertheless go through both disabled and enabled, and lose its routine, instead of being passed
// over because the object is active again.
TEST_F(SceneTest, AnObjectThatItsOwnHookSwitchesOnAgainStartsAnewAsAWhole) {
    Actor* second = nullptr;
    GameObject& object = scene.Build(nullptr, [&](GameObject& root) {
        root.Add<Actor>(trace, "a").Disabled = [&root] { root.SetActive(true); };
        second = &root.Add<Actor>(trace, "b");
    });
    second->StartWaiting();
    RunFrame();
    Said();
    object.SetActive(false);
    EXPECT_EQ(Said(), (Trace{"a disabled", "a enabled", "b disabled", "b enabled"}));
    loop.RunFor(2s);
    EXPECT_EQ(Said(), Trace{}) << "the routine has ended";
}

TEST_F(SceneTest, WhatAHookBuildsIsCompleteEvenWithinAnotherBuild) {
    // The written return type keeps the reference; a deduced one would make the lambda return by
    // value.
    Actor& actor = scene.Build(nullptr, [&](GameObject& root) -> Actor& { return root.Add<Actor>(trace, "a"); });
    actor.Disabled = [&] {
        scene.Build(nullptr, BuildPair, trace);
        trace.emplace_back("complete");
    };
    Said();
    scene.Build(nullptr, [&](GameObject& root) {
        root.Add<Actor>(trace, "late");
        // Switching the object off here calls the hook above in the middle of a build. The pair
        // made by the hook gets its hooks before "complete", while "late" has to wait until this
        // outer build ends.
        actor.Object().SetActive(false);
    });
    EXPECT_EQ(Said(), (Trace{"a disabled", "a created", "b created", "a enabled", "b enabled", "complete",
                             "late created", "late enabled"}));
}

class Jukebox final : public SingleInstance<Jukebox> {};

TEST_F(SceneTest, LoadingReplacesWhatIsNotKept) {
    scene.SceneLoaded.Add(&scene, [&](const std::string& name) { trace.push_back("loaded " + name); });
    const auto build = [&](GameObject& root) {
        root.Add<Actor>(trace, "a");
        root.AddChild("box").Add<Jukebox>();
    };
    // Log lines go into the trace as well, which puts the duplicate's warning in its place among
    // the hooks.
    SetLogSink([&](LogLevel, std::string_view text) { trace.emplace_back(text); });
    scene.Load("Login", build);
    RunFrame();
    const Jukebox* first = Jukebox::Instance();
    scene.Load("Menu", build);
    RunFrame();
    // The sink refers to this fixture, so it has to be gone before the test ends.
    SetLogSink({});
    // The load happens at the end of a frame, so "a started" follows one frame after "loaded
    // Login" and is still absent after "loaded Menu". The second box reports itself as a
    // duplicate, and the first stays the instance.
    EXPECT_EQ(Said(), (Trace{"a created", "a enabled", "loaded Login", "a started", "a disabled", "a destroyed",
                             "a created", "Duplicate box", "a enabled", "loaded Menu"}));
    EXPECT_NE(first, nullptr);
    EXPECT_EQ(Jukebox::Instance(), first);
}

// The child's (1, 0) is scaled to (2, 0), turned to (0, 2) and moved to (10, 2). Backwards, (10,
// 4) less the parent's place is (0, 4), turned back (4, 0), and halved (2, 0).
TEST_F(SceneTest, PlacesFollowTheirParents) {
    GameObject& parent =
        scene.Build(nullptr, [](GameObject& root) { root.AddChild("child").Transform.Position = {1, 0}; });
    parent.Transform.Position = {10, 0};
    parent.Transform.SetAngle(90);
    parent.Transform.SetScale(2);
    GameObject& child = *parent.Find("child");
    EXPECT_NEAR(child.WorldPosition().X, 10, 1e-5);
    EXPECT_NEAR(child.WorldPosition().Y, 2, 1e-5);
    child.SetWorldPosition({10, 4});
    EXPECT_NEAR(child.Transform.Position.X, 2, 1e-5);
    EXPECT_NEAR(child.Transform.Position.Y, 0, 1e-5);
}

}  // namespace
}  // namespace Engine
