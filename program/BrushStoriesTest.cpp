/*
 * Runs stories, written as script commands, line by line in a simulated world. Play first takes
 * the resource "trial" up to a marker line and then goes on with the story in the same Script, so
 * each story builds on the state that this beginning leaves behind.
 */
#include <gmock/gmock.h>

#include <sstream>
#include <string>

#include "engine/storage/Resources.h"
#include "program/Rooms.h"
#include "sim/world/Script.h"

// A family's trouble with its brushes, in the words of tools/look.

namespace {

// From the first start to the menu, with a brush.
constexpr std::string_view EndOfArrival = "# It feeds a frog by brushing for two minutes:";

constexpr const char* WrongBrushes = R"(
another Plover
reach 3 -30

# The phone rings; a sibling's brush lies nearer now.
leave 60
has 1 1

# The link breaks off.
lose 1
wait 1
has 1 1

# They change brushes: one is let go, and the nearest comes.
see DisConnButton_0
tap DisConnButton_0
wait 20
see ConnectButton_0
tap ConnectButton_0
has 1 3
wait 5

# That one is left at grandma's: it is waited for, until somebody wants to play.
reach 3 -105
lose 3
wait 20
tap Hungry Frog
has 1 1
)";

constexpr const char* Update = R"(
update
restart
see Cancel
tap OK
wait 8
see Play a quiz while you wait

# The phone rings in the middle of it.
leave 60
see Done! Your brush is up to date.
)";

void Play(const std::string& story) {
    Sim::Script script({.Rooms = Rooms()});
    std::istringstream lines(Engine::Resources::Current().ReadText("trial").value());
    std::string line;
    while (std::getline(lines, line) && line != EndOfArrival) script.Run(line);
    // Without the marker the loop runs to the end of the resource and this fails, rather than the
    // story starting from a wrong place.
    ASSERT_EQ(line, EndOfArrival);
    lines = std::istringstream(story);
    while (std::getline(lines, line)) {
        // Names the script line in a failure, which would otherwise point only to this loop.
        SCOPED_TRACE(line);
        ASSERT_NO_THROW(script.Run(line));
    }
}

TEST(BrushStories, EverybodyKeepsTheOwnBrush) {
    Play(WrongBrushes);
}

TEST(BrushStories, AnUpdateSurvivesACall) {
    Play(Update);
}

}  // namespace
