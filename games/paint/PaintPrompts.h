#pragma once

#include <array>
#include <optional>

#include "app/session/BrushingRecord.h"

namespace App {

// What a painting child hears and reads, and when: praise after 10 and 20 seconds on a side, a word
// for each side that is done, and help when it stays there, stops, hurries or presses too hard.
//
// There is one box for all words. What is due while another word shows is left out, but for too much
// speed or pressure: that takes the box at once.
class PaintPrompts {
public:
    struct Reading {
        Direction Side = Direction::NONE;
        bool IsTooFast = false;
        bool IsTooHard = false;
        std::array<float, SideCount> Seconds{};  // that count, by side
        bool IsBeforeTarget = true;
    };
    struct Prompt {
        BrushAlert Alert = BrushAlert::None;
        Direction Side = Direction::NONE;
        bool IsMilestone = false;  // which is worth a token
    };

    explicit PaintPrompts(float sideTarget) : sideTarget(static_cast<int>(sideTarget)) {}

    // What is to be said from this frame on.
    Prompt Step(const Reading& reading, float seconds);
    bool IsBoxShown() const { return boxSeconds > 0; }

private:
    struct Side {
        bool IsDone = false;
        bool Has10 = false;
        bool Has20 = false;
    };

    Prompt Show(Prompt prompt, float seconds);
    std::optional<Prompt> WatchSides(const Reading& reading);
    std::optional<Prompt> WatchDoneSide(const Reading& reading, float seconds);
    std::optional<Prompt> WatchIdleness(bool isIdle, float seconds);
    std::optional<Prompt> WatchExcess(BrushAlert alert, float& quietSeconds, bool isSo, float seconds);

    const int sideTarget;
    std::array<Side, SideCount> sides;
    float boxSeconds = 0;
    float idleSeconds = 0;
    bool isIdleTold = false;
    BrushAlert shown = BrushAlert::None;  // in the box
    float fastQuietSeconds = 0;           // before it may be said again
    float hardQuietSeconds = 0;
    float changeQuietSeconds = 0;
};

}  // namespace App
