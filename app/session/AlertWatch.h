#pragma once

namespace App {

// Says when a child is to hear a word about something that goes on: once it has lasted for a while,
// and again after a longer while. What ends is forgotten.
//
//     if (tooFast.Step(speed == Speed::Fast, seconds)) SayTooFast();
class AlertWatch {
public:
    explicit constexpr AlertWatch(float after, float again) : after(after), again(again), left(after) {}

    bool Step(bool isSo, float seconds) {
        if (!isSo) {
            left = after;
            return false;
        }
        left -= seconds;
        if (left > 0) return false;
        left = again;
        return true;
    }

private:
    float after;
    float again;
    float left;
};

// For a brush that is away. Until it is back, the child hears of nothing else.
//
//     AlertWatch lostBrush = BrushIsAway;
constexpr AlertWatch BrushIsAway{1, 10};

}  // namespace App
