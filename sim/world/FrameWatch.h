#pragma once

#include <chrono>
#include <string>
#include <vector>

#include "engine/core/Ref.h"
#include "engine/ui/Runtime.h"

namespace Sim {

// Measures frames as long as it lives, and has a hidden screen drawn meanwhile.
//
// A frame lasts as long as the main thread works since the last one, and until everything is drawn. What
// workers do in the background counts only for all processors together, which is also what other programs
// on the machine disturb least.
class FrameWatch final : public Engine::Tracked {
public:
    explicit FrameWatch(Engine::Runtime& runtime);

    // Half of the frames are quicker than the usual one; then how slow the slowest are.
    std::string Report() const;

private:
    struct Frame {
        double Milliseconds;
        double OfProcessors;
        double Second;  // since the beginning
    };

    void NoteWork();
    void NoteFrame();

    Engine::Runtime& runtime;
    const Engine::SteadyTime start;
    double threadBefore;
    double processorsBefore;
    double work = 0;
    std::chrono::steady_clock::time_point drawingSince;
    std::vector<Frame> frames;
};

}  // namespace Sim
