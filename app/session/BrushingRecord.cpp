#include "app/session/BrushingRecord.h"

#include <utility>

namespace App {

namespace {

constexpr float GoodSeconds = 10;
constexpr float GreatSeconds = 20;

}  // namespace

BrushAlert BrushingRecord::AddBrushing(Direction direction, float seconds) {
    Side& side = ForSide(sides, direction);
    const float before = std::exchange(side.Seconds, side.Seconds + seconds);
    idle = 0;
    if (words == Words::None) return BrushAlert::None;

    const auto hasPassed = [&](float mark) { return before < mark && side.Seconds >= mark; };
    if (side.Seconds >= sideSeconds) {
        onCompletedSide += seconds;
        if (!std::exchange(side.IsCompleted, true)) {
            NoteSpoken();
            return BrushAlert::SideComplete;
        }
        return SayAfterHalfASecond(BrushAlert::ChangeSide, onCompletedSide);
    }
    onCompletedSide = 0;
    if (words == Words::NoPraise) return BrushAlert::None;
    if (hasPassed(GreatSeconds)) return BrushAlert::GreatBrush;
    if (hasPassed(GoodSeconds)) return BrushAlert::GoodBrush;
    return BrushAlert::None;
}

BrushAlert BrushingRecord::NoteSpeed(bool isTooFast, float seconds) {
    tooFast = isTooFast ? tooFast + seconds : 0;
    if (isTooFast) idle = 0;  // who brushes too fast is told that, even where it doesn't count
    return SayAfterHalfASecond(BrushAlert::SlowDown, tooFast);
}

BrushAlert BrushingRecord::NotePressure(bool isTooHard, float seconds) {
    tooHard = isTooHard ? tooHard + seconds : 0;
    return SayAfterHalfASecond(BrushAlert::TooHard, tooHard);
}

BrushAlert BrushingRecord::NoteSide(bool isWrong, float seconds) {
    onWrongSide = isWrong ? onWrongSide + seconds : 0;
    // A hand needs a moment to change sides.
    return onWrongSide > 1.2f ? SayAfterHalfASecond(BrushAlert::WrongSide, onWrongSide) : BrushAlert::None;
}

BrushAlert BrushingRecord::NoteBrush(bool isAway, float seconds) {
    if (isAway) idle = 0;
    if (!lostBrush.Step(isAway, seconds) || words == Words::None) return BrushAlert::None;
    NoteSpoken();
    return BrushAlert::BrushLost;
}

BrushAlert BrushingRecord::NoteIdleness() {
    if (words == Words::None || idle < 2 || !MaySpeak()) return BrushAlert::None;
    idle = 0;
    NoteSpoken();
    return BrushAlert::KeepBrushing;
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

BrushAlert BrushingRecord::SayAfterHalfASecond(BrushAlert alert, float& lasting) {
    if (words == Words::None || lasting <= 0.5f || !MaySpeak()) return BrushAlert::None;
    lasting = 0;
    NoteSpoken();
    return alert;
}

}  // namespace App
