/*
 * Checks who is called by Event, and in what order, by letting handlers append to one string.
 * Listener is the owner that subscriptions depend on. The second test sends the log into the same
 * string, so a caught exception shows up among the calls.
 */
#include "engine/core/Event.h"

#include <gtest/gtest.h>

#include <memory>
#include <stdexcept>
#include <string>

namespace Engine {
namespace {

struct Listener : Tracked {
    explicit Listener(std::string& heard, char name) : heard(heard), name(name) {}
    virtual ~Listener() = default;
    void Hear() { heard += name; }
    virtual void HearNumber(int number) { heard += std::to_string(number); }

    std::string& heard;
    char name;
};

TEST(Event, CountsAMethodOnceAndEndsWithItsOwner) {
    std::string heard;
    Event<int> event;
    Listener first(heard, 'a');
    auto second = std::make_unique<Listener>(heard, 'b');
    event.Add(&first, &Listener::Hear);
    event.Add(&first, &Listener::Hear);
    event.Add(&first, &Listener::HearNumber);
    event.Add(second.get(), &Listener::Hear);
    event.Raise(1);
    EXPECT_EQ(heard, "a1b");
    // From here on HearNumber alone is left: one owner is gone and Hear of the other is removed.
    second.reset();
    event.Remove(&first, &Listener::Hear);
    event.Raise(2);
    EXPECT_EQ(heard, "a1b2");
}

TEST(Event, SurvivesWhateverItsHandlersDo) {
    std::string heard;
    auto event = std::make_unique<Event<>>();
    Listener lasting(heard, 'a');
    auto fleeting = std::make_unique<Listener>(heard, 'b');
    SetLogSink([&](LogLevel, std::string_view text) { heard += text; });
    event->Add(&lasting, [] { throw std::runtime_error("!"); });
    event->Add(&lasting, [&] {
        // Raise is going through the list, so this goes into a copy and adds no "a" in this round.
        event->Add(&lasting, &Listener::Hear);
        // Hear of this owner is still to come in the same round, and is skipped because its owner
        // no longer exists.
        fleeting.reset();
    });
    event->Add(fleeting.get(), &Listener::Hear);
    event->Raise();
    EXPECT_EQ(heard, "Event handler: !");
    event->Clear();
    // Raise holds the list itself, so the next handler still runs and adds "a" after the event is
    // destroyed.
    event->Add(&lasting, [&] { event.reset(); });
    event->Add(&lasting, &Listener::Hear);
    event->Raise();
    EXPECT_EQ(heard, "Event handler: !a");
    // The sink refers to a local string and must not outlive it.
    SetLogSink({});
}

}  // namespace
}  // namespace Engine
