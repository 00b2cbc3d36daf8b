/*
 * Decides from the brush readings how clean each area gets, when the next one's turn comes and
 * which word the coach says. Step is called once a frame; it lets Follow judge the reading, then
 * runs the clocks and calls GoOn when an area's time is up. It speaks to nobody itself: the caller
 * gets one word at most per step and reads the rest from the state.
 */
#include "games/minigames/coach/CoachLesson.h"

#include <algorithm>
#include <numeric>
#include <utility>

namespace App {

namespace {

constexpr float SecondsToArrive = 2;
constexpr float CleaningShare = 0.8f;  // of an area's time

}  // namespace

CoachLesson::CoachLesson(std::vector<BrushArea> areasToBrush, std::vector<float> cleanBefore, float secondsForArea)
    : areas(std::move(areasToBrush)), secondsForArea(secondsForArea), completions(std::move(cleanBefore)) {
    // Only what is missing gets time: an area that is 0.75 clean gets 2.5 of 10 seconds. The loop
    // reads completions because cleanBefore has been moved from.
    for (const float clean : completions) secondsForEach.push_back((1 - clean) * secondsForArea);
    secondsLeft = secondsForEach.front();
}

float CoachLesson::GetSecondsForAll() const {
    return std::accumulate(secondsForEach.begin(), secondsForEach.end(), 0.0f);
}

CoachLesson::Word CoachLesson::Step(const Reading* reading, bool maySpeak, float seconds) {
    secondsHere += seconds;
    const bool isAway = reading == nullptr;
    Word word = lostBrush.Step(isAway, seconds) ? Word::BrushLost : Word::None;
    if (!isAway) word = Follow(*reading, maySpeak, seconds);

    // The first two seconds are for moving the brush. After that the area's time runs for brushing
    // anywhere, not just in the right place.
    const bool isAreasTime = isBrushing && secondsHere >= SecondsToArrive;
    if (isAreasTime) secondsLeft -= seconds;
    // Before the last area the session's clock gets no more than the area's share, even if the
    // area lasts longer because of the time to arrive. The last area has no such limit and takes
    // up what remains.
    const bool isTimeLeft = position + 1 == areas.size() || secondsOfSession + seconds <= secondsForEach[position];
    isTimeRunning = (isAreasTime || isThere) && isTimeLeft;
    if (isTimeRunning) secondsOfSession += seconds;
    const bool isClean = GetCompletion() >= 1;
    if (isClean) secondsClean += seconds;
    // A clean area ends early, about a second after it became clean. The time is only ever lowered
    // here, so it can still run out.
    if (isClean && secondsClean >= 1 && secondsLeft > 0.1f) secondsLeft = 0.1f;

    if (secondsLeft > 0) return word;
    // On the last area this is reached again in every step, so the exchange keeps the praise to
    // one.
    if (isClean && !isAway && !std::exchange(hasPraisedArea, true)) word = Word::SectionComplete;
    if (position + 1 < areas.size()) GoOn();
    return word;
}

CoachLesson::Word CoachLesson::Follow(const Reading& reading, bool maySpeak, float seconds) {
    Word word = Word::None;
    // A time is set back only when its word is really said. If the coach may not speak yet, the
    // word stays due and comes at the first chance.
    const auto sayAfter = [&](float limit, float& lasting, Word wanted) {
        if (lasting < limit || !maySpeak || word != Word::None) return false;
        lasting = 0;
        word = wanted;
        return true;
    };

    isBrushing = reading.Side != Direction::NONE && !reading.IsSwitchedOff;
    isThere = isBrushing && reading.IsOnArea;
    if (reading.Side == Direction::NONE) {
        elsewhere = 0;
        idle += seconds;
        isAstray = false;
        sayAfter(3, idle, Word::NotBrushing);
    } else if (!reading.IsOnArea || reading.IsSwitchedOff) {
        idle = 0;
        elsewhere += seconds;
        if (sayAfter(3, elsewhere, reading.IsSwitchedOff ? Word::SwitchedOff : Word::ChangeSide)) isAstray = true;
    } else {
        idle = 0;
        elsewhere = 0;
        isAstray = false;
        // Not set back by leaving the area or by GoOn, so praise comes after 15 seconds on the
        // right areas in total.
        onArea += seconds;
        float& completion = completions[position];
        // An area of 10 seconds fills by 0.125 a second and is clean after 8.
        completion = std::min(1.0f, completion + seconds / (secondsForArea * CleaningShare));
        if (!reading.IsTooFast && !reading.IsTooHard) sayAfter(15, onArea, Word::Good);
    }

    const auto correct = [&](HandFaults::Fault fault, bool isSo, Word wanted) {
        // Both faults are noted in every step, even when another word was chosen; the last
        // argument only says whether one may be spoken about.
        if (hand.Note(fault, isSo, seconds, isBrushing && maySpeak && word == Word::None)) word = wanted;
    };
    correct(HandFaults::TooFast, reading.IsTooFast, Word::TooFast);
    correct(HandFaults::TooHard, reading.IsTooHard, Word::TooHard);
    return word;
}

void CoachLesson::GoOn() {
    ++position;
    secondsLeft = secondsForEach[position];
    secondsHere = 0;
    secondsClean = 0;
    secondsOfSession = 0;
    isThere = false;
    // Gives the child the full three seconds to change over before ChangeSide can be said.
    elsewhere = 0;
    hasPraisedArea = false;
}

}  // namespace App
