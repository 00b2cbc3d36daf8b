#pragma once

#include <vector>

#include "app/shell/AppState.h"
#include "engine/core/Event.h"
#include "engine/core/Random.h"

namespace App {

// The rules of the music game: which side is to be brushed, one note after the other, and how loud
// the band plays.
//
// A note lasts two bars of any song. Every four notes name each side once.
class Choreography : public Tracked {
public:
    static constexpr float NoteSeconds = 5;
    static constexpr int NotesPerToken = 3;

    // Draws the first note at once.
    Choreography(float sessionSeconds, Random& random);

    // Notes so far. The next one is known a good while before it has to be played.
    const std::vector<Direction>& GetNotes() const { return notes; }
    Direction GetCurrent() const { return notes[current]; }

    void Step(Direction brushed, float seconds);

    // Also for a quarter of a second after the child has left the beat.
    bool IsOnBeat() const { return isOnBeat; }
    float GetVolume() const;
    float GetScore() const { return score; }

    Event<Direction> NoteDrawn;

private:
    void DrawNote();
    void Advance(float seconds);

    const float sessionSeconds;
    Random& random;
    std::vector<Direction> notes;
    std::vector<Direction> left;  // of the present four
    std::size_t current = 0;
    float time = 0;    // in the present note
    float played = 0;  // in the session
    float offBeat = 0;
    bool isOnBeat = false;
    float score = 0;
};

}  // namespace App
