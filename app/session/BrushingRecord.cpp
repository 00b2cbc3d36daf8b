/*
 * Adds up the brushed seconds of each side and answers each report with at most one alert. Wait
 * moves the clocks for idleness and for the pause between words, so it has to be called as time
 * passes. Corrections go through Correct, which keeps that pause; a completed side and a lost
 * brush are told regardless of it, but start it anew.
 */
#include "app/session/BrushingRecord.h"

#include <utility>

namespace App {

namespace {

constexpr float GoodSeconds = 10;
constexpr float GreatSeconds = 20;
constexpr float SecondsToChange = 2;  // that a hand may need

// For how long something goes on before a word about it is due. Too fast and too hard: see HandFaults.
constexpr float IdleSeconds = 2;
constexpr float TooSlowSeconds = 2;
constexpr float DoneSideSeconds = 0.5f;

}  // namespace

BrushAlert BrushingRecord::AddBrushing(Direction direction, float seconds, Direction asked) {
    Side& side = ForSide(sides, direction);
    side.Seconds += seconds;
    idle = 0;
    if (words == Words::None) return BrushAlert::None;

    const bool isWrong = asked != Direction::NONE && asked != direction;
    // The step in which the game changes its wish counts as 0, so the hand gets its time to
    // follow.
    const bool isNew = std::exchange(lastAsked, asked) != asked;
    onWrongSide = isWrong && !isNew ? onWrongSide + seconds : 0;
    const bool isCompleted = side.Seconds >= sideSeconds;
    onCompletedSide = isCompleted && asked == Direction::NONE ? onCompletedSide + seconds : 0;
    // The flag lets this be said once for each side, even on a side that wasn't asked for.
    if (isCompleted && !std::exchange(side.IsCompleted, true)) {
        NoteSpoken();
        return BrushAlert::SideComplete;
    }
    if (isWrong) return Correct(BrushAlert::WrongSide, onWrongSide > SecondsToChange);
    if (isCompleted) return Correct(BrushAlert::ChangeSide, onCompletedSide > DoneSideSeconds);

    return Praise(side);
}

BrushAlert BrushingRecord::Praise(Side& side) const {
    if (words == Words::NoPraise || tooSlow > 0 || !hand.IsFaultless() || side.Seconds < GoodSeconds) {
        return BrushAlert::None;
    }
    const BrushAlert earned = side.Seconds < GreatSeconds ? BrushAlert::GoodBrush : BrushAlert::GreatBrush;
    // Each grade is said once: Good from 10 s, Great from 20 s. Praise doesn't restart the pause,
    // so a correction may follow at once.
    return std::exchange(side.Praise, earned) == earned ? BrushAlert::None : earned;
}

BrushAlert BrushingRecord::NoteSpeed(bool isTooFast, float seconds) {
    if (isTooFast) idle = 0;  // who brushes too fast is told that, even where it doesn't count
    return Correct(BrushAlert::SlowDown, hand.Note(HandFaults::TooFast, isTooFast, seconds, MaySpeak()));
}

BrushAlert BrushingRecord::NoteSlowness(bool isTooSlow, float seconds) {
    tooSlow = isTooSlow ? tooSlow + seconds : 0;
    return Correct(BrushAlert::SpeedUp, tooSlow > TooSlowSeconds);
}

BrushAlert BrushingRecord::NotePressure(bool isTooHard, float seconds) {
    return Correct(BrushAlert::TooHard, hand.Note(HandFaults::TooHard, isTooHard, seconds, MaySpeak()));
}

BrushAlert BrushingRecord::NoteBrush(bool isAway, float seconds) {
    if (isAway) idle = 0;
    // Step comes first so that the watch follows the brush even in a game without words.
    if (!lostBrush.Step(isAway, seconds) || words == Words::None) return BrushAlert::None;
    NoteSpoken();
    return BrushAlert::BrushLost;
}

// Idle time isn't reset by the alert, so it comes again after each pause until something is
// brushed.
BrushAlert BrushingRecord::NoteIdleness() {
    return Correct(BrushAlert::KeepBrushing, idle >= IdleSeconds);
}

void BrushingRecord::Wait(float seconds) {
    idle += seconds;
    sinceSpoken += seconds;
}

std::array<float, SideCount> BrushingRecord::GetAllSeconds() const {
    std::array<float, SideCount> seconds{};
    for (std::size_t i = 0; i < SideCount; ++i) seconds[i] = sides[i].Seconds;
    return seconds;
}

BrushAlert BrushingRecord::Correct(BrushAlert alert, bool isDue) {
    if (words == Words::None || !isDue || !MaySpeak()) return BrushAlert::None;
    NoteSpoken();
    return alert;
}

}  // namespace App
