/*
 * Decides frame by frame which word a painting child gets. Step first lets the box run down, then
 * asks the watchers in order of urgency: speed, pressure, idleness, the marks of the sides and
 * last a side that is already done. A watcher that has something to say goes through Show, which
 * occupies the box and notes the word, and the later watchers rely on both. Step has to be called
 * each frame, since all pauses are counted down by the seconds it is given.
 */
#include "games/paint/PaintPrompts.h"

#include <algorithm>
#include <utility>

namespace App {

namespace {

constexpr float ShortWord = 1;
constexpr float LongWord = 2;
constexpr float IdleSeconds = 3;
// A child that is too fast reads it until it has been slower for as long.
constexpr float ExcessSeconds = 1;
constexpr float ExcessPause = 5;
constexpr float ChangePause = 5;

}  // namespace

PaintPrompts::Prompt PaintPrompts::Show(Prompt prompt, float seconds) {
    boxSeconds = seconds;
    shown = prompt.Alert;
    return prompt;
}

PaintPrompts::Prompt PaintPrompts::Step(const Reading& reading, float seconds) {
    boxSeconds = std::max(0.0f, boxSeconds - seconds);
    // Has to come before the watchers: WatchExcess would otherwise take a word that has run out
    // for one still showing and open the box again without a prompt.
    if (!IsBoxShown()) shown = BrushAlert::None;
    const bool isBrushing = reading.Side != Direction::NONE;
    const bool isTooFast = isBrushing && reading.IsTooFast;
    const bool isTooHard = isBrushing && reading.IsTooHard && !isTooFast;
    // At most one of these three has something to say, as their conditions exclude each other. All
    // are called regardless, since each also keeps its own time.
    const auto fast = WatchExcess(BrushAlert::SlowDown, fastQuietSeconds, isTooFast, seconds);
    const auto hard = WatchExcess(BrushAlert::TooHard, hardQuietSeconds, isTooHard, seconds);
    const auto idle = WatchIdleness(!isBrushing, seconds);
    if (fast) return *fast;
    if (hard) return *hard;
    if (idle) return *idle;
    if (reading.IsBeforeTarget && !IsBoxShown()) {
        if (const auto side = WatchSides(reading)) return *side;
    }
    return WatchDoneSide(reading, seconds).value_or(Prompt());
}

std::optional<PaintPrompts::Prompt> PaintPrompts::WatchSides(const Reading& reading) {
    const auto secondsOf = [&](std::size_t i) { return static_cast<int>(reading.Seconds[i]); };
    const auto areAllAbove = [&](int least) {
        return std::ranges::all_of(reading.Seconds, [least](float side) { return static_cast<int>(side) > least; });
    };
    for (std::size_t i = 0; i < sides.size(); ++i) {
        // Done sides go first. One that finishes while the box is taken keeps its flag unset and
        // is announced later.
        if (secondsOf(i) < sideTarget) continue;
        const auto side = static_cast<Direction>(i);
        if (!std::exchange(sides[i].IsDone, true)) return Show({BrushAlert::SideComplete, side}, LongWord);
    }
    for (std::size_t i = 0; i < sides.size(); ++i) {
        for (const auto& [mark, isReached] : {std::pair(20, &Side::Has20), std::pair(10, &Side::Has10)}) {
            // A mark holds only during its own second, from 10 up to 11 for the first. If the box
            // is taken all that time, the praise is lost.
            if (secondsOf(i) != mark || std::exchange(sides[i].*isReached, true)) continue;
            // The praise is greater when no side is below the mark, so at 10 each side needs 10
            // full seconds.
            const BrushAlert praise = areAllAbove(mark - 1) ? BrushAlert::GreatBrush : BrushAlert::GoodBrush;
            return Show({praise, static_cast<Direction>(i), true}, ShortWord);
        }
    }
    return std::nullopt;
}

// Whoever stays on a side that is done is sent to another one, as long as one is left.
std::optional<PaintPrompts::Prompt> PaintPrompts::WatchDoneSide(const Reading& reading, float seconds) {
    changeQuietSeconds = std::max(0.0f, changeQuietSeconds - seconds);
    if (reading.Side == Direction::NONE) return std::nullopt;
    const auto isDone = [this](float side) { return static_cast<int>(side) >= sideTarget; };
    if (!isDone(ForSide(reading.Seconds, reading.Side))) {
        // The child has followed the advice, so the box needn't run its time.
        if (shown == BrushAlert::ChangeSide) boxSeconds = 0;
        return std::nullopt;
    }
    if (IsBoxShown() || changeQuietSeconds > 0 || std::ranges::all_of(reading.Seconds, isDone)) return std::nullopt;
    changeQuietSeconds = ChangePause;
    return Show({BrushAlert::ChangeSide, reading.Side}, LongWord);
}

std::optional<PaintPrompts::Prompt> PaintPrompts::WatchIdleness(bool isIdle, float seconds) {
    if (!isIdle) {
        if (std::exchange(isIdleTold, false)) boxSeconds = 0;
        idleSeconds = 0;
        return std::nullopt;
    }
    // Waiting counts only while the box is free, so a word on show puts the reminder off.
    if (!IsBoxShown()) idleSeconds += seconds;
    // Told once per pause from brushing; only brushing sets it up again.
    if (idleSeconds <= IdleSeconds || std::exchange(isIdleTold, true)) return std::nullopt;
    return Show({BrushAlert::KeepBrushing}, ShortWord);
}

std::optional<PaintPrompts::Prompt> PaintPrompts::WatchExcess(BrushAlert alert, float& quietSeconds, bool isSo,
                                                              float seconds) {
    quietSeconds = std::max(0.0f, quietSeconds - seconds);
    if (!isSo) return std::nullopt;
    // Each frame of excess renews the box, so it closes one second after the excess ends. The
    // prompt itself returns only every five seconds.
    if (shown == alert) boxSeconds = ExcessSeconds;
    if (quietSeconds > 0) return std::nullopt;
    quietSeconds = ExcessPause;
    return Show({alert}, ExcessSeconds);
}

}  // namespace App
