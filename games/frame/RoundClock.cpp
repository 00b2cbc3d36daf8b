/*
 * Step carries the round from countdown to play, finale and over by the time passed in each frame.
 * inPhase begins at 0 again for play and finale, while played adds up in play alone.
 */
#include "games/frame/RoundClock.h"

#include <utility>

namespace App {

void RoundClock::Start(bool withMotor) {
    phase = Phase::Countdown;
    isElectric = withMotor;
    isStarting = true;
    // One above the first number: the first Step adds no time, finds 3 below 4 and returns it.
    number = 4;
    inPhase = played = 0;
}

std::optional<int> RoundClock::Step(float seconds) {
    if (phase == Phase::Waiting || phase == Phase::Over) return {};
    if (phase == Phase::Countdown) {
        const bool isFirst = std::exchange(isStarting, false);
        if (!isFirst) inPhase += seconds;
        const bool isOver = inPhase >= (isElectric ? lengths.ElectricCountdown : lengths.Countdown);
        const int due = !isElectric ? 3 - static_cast<int>(inPhase) : isOver ? 0 : number;
        if (isOver) {
            phase = Phase::Play;
            inPhase = 0;
        }
        // A number is returned once, when it falls. With a length of 4, due is -1 at the end, a
        // second after the go, so nothing more is said.
        if (due >= number || due < 0) return {};
        return number = due;
    }
    inPhase += seconds;
    if (phase == Phase::Play) {
        played += seconds;
        if (!lengths.HasOpenEnd && played >= lengths.Play) EndPlay();
    } else if (inPhase >= lengths.Finale) {
        phase = Phase::Over;
    }
    return {};
}

void RoundClock::EndPlay() {
    phase = lengths.Finale > 0 ? Phase::Finale : Phase::Over;
    inPhase = 0;
}

}  // namespace App
