/*
 * Times each frame in two parts: the main thread's processor time up to the late phase, then real
 * time until the drawing is finished. NoteWork must run before NoteFrame, which adds both parts,
 * stores the frame and sets the marks for the next one.
 */
#include "sim/world/FrameWatch.h"

#include <GLES3/gl3.h>
#include <fmt/format.h>

#include <algorithm>
#include <ctime>
#include <string_view>

namespace Sim {

namespace {

// Two seconds and 500,000,000 nanoseconds give 2500.
double Milliseconds(clockid_t clock) {
    timespec time{};
    clock_gettime(clock, &time);
    return 1e3 * static_cast<double>(time.tv_sec) + 1e-6 * static_cast<double>(time.tv_nsec);
}

}  // namespace

FrameWatch::FrameWatch(Engine::Runtime& runtime)
    : runtime(runtime),
      start(runtime.Loop.Now()),
      threadBefore(Milliseconds(CLOCK_THREAD_CPUTIME_ID)),
      processorsBefore(Milliseconds(CLOCK_PROCESS_CPUTIME_ID)) {
    runtime.Loop.On(Engine::Phase::Late).Add(this, &FrameWatch::NoteWork);
    runtime.Loop.On(Engine::Phase::Draw).Add(this, &FrameWatch::NoteFrame);
}

void FrameWatch::NoteWork() {
    work = Milliseconds(CLOCK_THREAD_CPUTIME_ID) - threadBefore;
    drawingSince = std::chrono::steady_clock::now();
}

void FrameWatch::NoteFrame() {
    if (runtime.Screen.IsHidden()) runtime.Stage.DrawFrame();
    // Waits until the graphics commands are carried out; without it only their issuing would be
    // timed.
    glFinish();
    const std::chrono::duration<double, std::milli> drawing = std::chrono::steady_clock::now() - drawingSince;
    const double processors = Milliseconds(CLOCK_PROCESS_CPUTIME_ID);
    frames.push_back({work + drawing.count(), processors - processorsBefore,
                      std::chrono::duration<double>(runtime.Loop.Now() - start).count()});
    // Read after the drawing, so that its processor time isn't counted again as the next frame's
    // work.
    threadBefore = Milliseconds(CLOCK_THREAD_CPUTIME_ID);
    processorsBefore = processors;
}

std::string FrameWatch::Report() const {
    if (frames.empty()) return {};
    std::string report;
    const auto add = [&](std::string_view what, double Frame::* value) {
        std::vector<Frame> sorted = frames;
        std::ranges::sort(sorted, {}, value);
        // With 200 sorted frames these are numbers 100 and 198, counted from 0, and the last one,
        // whose time tells when the slowest frame came.
        report += fmt::format(
            "{}: {:.1f} ms, of every hundredth frame at least {:.1f} ms, at most {:.1f} ms, after {:.2f} s\n", what,
            sorted[sorted.size() / 2].*value, sorted[sorted.size() * 99 / 100].*value, sorted.back().*value,
            sorted.back().Second);
    };
    add("a frame", &Frame::Milliseconds);
    add("of all processors", &Frame::OfProcessors);
    return report;
}

}  // namespace Sim
