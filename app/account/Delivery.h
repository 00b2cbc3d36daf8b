#pragma once

#include <set>
#include <utility>
#include <vector>

#include "app/shell/Namespace.h"
#include "engine/core/Loop.h"
#include "engine/core/Time.h"

// Sending what has no number.
//
// The backend takes whole records and plain sums of tokens, and cannot tell a request from its
// repetition: who simply sends again counts something twice, and who doesn't may lose it. So
// everybody who sends such things keeps to this:
//
//   - What the backend shows is read first, and kept on the phone beside what is sent.
//   - An answer ends the doubt, and so does a failure that has certainly done nothing (IsUndone).
//   - After any other failure it is read again, at once and then every few seconds, also when the
//     app was closed meanwhile. What it shows then tells whether the sending has arrived. Until that
//     is clear, nothing more is sent for that child.

namespace App {

// What a child has reached in a game, by what never becomes less: neither by playing nor by
// spending, nor when a week or a level begins.
struct Milestones {
    int Rounds = 0;
    std::vector<double> Totals = {};            // seconds and points of all rounds
    std::vector<int> Best = {};                 // scores
    std::set<std::pair<int, int>> Things = {};  // that it owns: kind and number
    // When it first brushed on its last day: rounds of two phones are often equally long.
    WallTime FirstToday = {};
};

// Whether a record that was sent is in what the backend shows now, whatever other phones have added
// on top. For a record that is no longer the one from before.
bool HasArrived(const Milestones& sent, const Milestones& now);
// Whether two records tell of the same rounds. Looks and ids may differ.
inline bool AreSameRounds(const Milestones& one, const Milestones& other) {
    return HasArrived(one, other) && HasArrived(other, one);
}

// When to read again while something is in doubt.
class Patience {
public:
    bool IsOver() const { return Loop::Current().Now() >= due; }
    // At once for the first time, then after a few seconds.
    void Begin() { Begin(std::exchange(pause, std::chrono::seconds(5))); }
    void Begin(Duration time) { due = Loop::Current().Now() + time; }
    // Everything is clear again.
    void End() { *this = {}; }

private:
    SteadyTime due{};
    Duration pause{};
};

}  // namespace App
