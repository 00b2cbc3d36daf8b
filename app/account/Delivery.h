#pragma once

#include <functional>
#include <optional>
#include <set>
#include <string>
#include <utility>
#include <vector>

#include "app/account/BackendClient.h"
#include "app/shell/WallClock.h"
#include "engine/core/Time.h"
#include "engine/net/Json.h"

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
//   - What has arrived isn't safe yet, as the backend keeps what was written last: another phone that has
//     read before us may write after us. So the state from before a sending is kept until the backend has
//     shown it once more, half a minute later: who has read before us has written by then. If it is missing
//     in a record that has grown since, that state is agreed on again, and what was sent is news. Much later
//     nobody could tell: two rounds of the other phone look as if ours were among them.
//   - This holds only where the backend keeps figures as they are sent. One that changes them by itself
//     shows so in its answer, and then the state from before is not kept: a round with other figures
//     would look like one that is missing, and count twice.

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

// Something sent has arrived, but a phone that has read before may still write over it. Records are texts.
struct Arrival {
    WallTime Time;
    std::string Shown;  // by the backend before
    std::string Last;   // as it was agreed on then

    bool IsSafe() const { return abs(Now() - Time) >= WritingTime; }  // the clock may also have been put back
    static constexpr Duration WritingTime = 2 * timeoutLimit;
};
JSON_RECORD(Arrival, Time, Shown, Last)

// What is agreed on again if another phone has written over what arrived lately, the newest last. Then, and
// once they are safe, the arrivals are forgotten. The newest has brought what was written.
std::optional<std::string> FindWrittenOver(std::vector<Arrival>& arrivals, const Milestones& written,
                                           const Milestones& now,
                                           const std::function<Milestones(const std::string&)>& read);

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
