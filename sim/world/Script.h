#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "sim/world/FrameWatch.h"
#include "sim/world/World.h"

namespace Sim {

// Plays the app by a script with a command in each line. It is for looking at pages without a
// display, and for telling whole stories:
//
//     go MainMenu
//     tap Play
//     brush 1 up 10
//     picture /tmp/play.png
//
// Help tells all commands. What cannot be done throws, and says what is to be seen instead.
class Script {
public:
    static const char* const Help;

    explicit Script(WorldOptions options);

    // An empty line or one that begins with # does nothing.
    void Run(std::string_view line);

    World& GetWorld() { return *world; }

private:
    struct Command;
    static const Command Commands[];

    // Those of the players, then the others in the order in which they came.
    SimBrush& Brush(std::string_view number);
    void SetBluetooth(std::string_view state);
    void ExpectBrush(std::string_view rest);

    void Restart(std::string_view rest);
    void Film(std::string_view rest);
    void MeasureFrames(std::string_view seconds);

    Engine::TemporaryFolder folder;
    WorldOptions options;
    std::unique_ptr<World> world;
    std::vector<SimBrush*> moreBrushes;
    bool isUpdateOffered = false;
    std::optional<FrameWatch> frames;
};

}  // namespace Sim
