/*
 * Draws the notes of the music game ahead of time and judges the brushing against the present one.
 * Step first moves the clock through Advance, which may draw a note or go on to the next, so the
 * side is compared with the note after that move. The volume follows from the time spent off the
 * beat.
 */
#include "games/minigames/music/Choreography.h"

#include <algorithm>

namespace App {

namespace {

constexpr float DrawnAt = 0.35f * Choreography::NoteSeconds;
constexpr float Patience = 0.25f;  // seconds off the beat that nobody hears
constexpr float SoftestVolume = 0.125f;
constexpr float PointsInAll = 1200;

}  // namespace

Choreography::Choreography(float sessionSeconds, Random& random) : sessionSeconds(sessionSeconds), random(random) {
    DrawNote();
}

void Choreography::DrawNote() {
    if (left.empty()) left.assign(AllSides.begin(), AllSides.end());
    const auto drawn = left.begin() + random.Range(0, static_cast<int>(left.size()));
    notes.push_back(*drawn);
    left.erase(drawn);
    // The first note is raised inside the constructor, before anyone can listen.
    NoteDrawn.Raise(notes.back());
}

void Choreography::Advance(float seconds) {
    time += seconds;
    played += seconds;
    const bool isNextKnown = notes.size() > current + 1;
    // With 120 seconds the drawing ends at 24 notes, and the last one then stays current.
    const bool isLast = static_cast<float>(notes.size()) * NoteSeconds >= sessionSeconds;
    if (time >= DrawnAt && !isNextKnown && !isLast) DrawNote();
    if (time >= NoteSeconds && notes.size() > current + 1) {
        // What goes beyond five seconds counts for the next note.
        time -= NoteSeconds;
        ++current;
    }
}

void Choreography::Step(Direction brushed, float seconds) {
    Advance(seconds);
    if (brushed == GetCurrent()) {
        isOnBeat = true;
        offBeat = 0;
        score += PointsInAll / sessionSeconds * seconds;
    } else {
        offBeat += seconds;
        if (offBeat > Patience) isOnBeat = false;
    }
}

float Choreography::GetVolume() const {
    // After 0.25 seconds off the beat this is still 1, after 0.75 it is 0.5625, and from 1.25 on
    // 0.125.
    return 1 - (1 - SoftestVolume) * std::clamp(offBeat - Patience, 0.0f, 1.0f);
}

}  // namespace App
