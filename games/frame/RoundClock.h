#pragma once

#include <optional>

namespace App {

// The time of a round: the countdown, the play, a finale for the eyes, over.
//
// The countdown says 3, 2, 1 and 0, "go", in steps of a second, as far as its length allows. Who
// brushes with a motor has begun already: there it only says "go".
class RoundClock {
public:
    enum class Phase { Waiting, Countdown, Play, Finale, Over };

    struct Lengths {
        float Countdown = 3;
        float ElectricCountdown = 0.1f;
        float Play = 120;
        float Finale = 0;
        bool HasOpenEnd = false;  // play goes on until somebody ends it
    };

    RoundClock() = default;
    explicit RoundClock(const Lengths& lengths) : lengths(lengths) {}

    void Start(bool isElectric);
    // The number to be said from now on, if it changes with this step.
    std::optional<int> Step(float seconds);
    // Ends the play, with its finale.
    void EndPlay();
    void Stop() { phase = Phase::Over; }

    Phase GetPhase() const { return phase; }
    float GetPlayed() const { return played; }
    // Below 0 once a round with an open end is longer than planned.
    float GetLeft() const { return lengths.Play - played; }

private:
    Lengths lengths;
    Phase phase = Phase::Waiting;
    bool isElectric = false;
    bool isStarting = false;  // the first frame shows the first number
    int number = 4;
    float inPhase = 0;
    float played = 0;
};

}  // namespace App
