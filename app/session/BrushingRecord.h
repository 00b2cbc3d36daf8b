#pragma once

#include <array>

#include "app/session/AlertWatch.h"
#include "app/shell/AppState.h"
#include "app/shell/Game.h"

namespace App {

// What there is to say to a child that brushes.
enum class BrushAlert {
    None,
    GoodBrush,
    GreatBrush,
    SideComplete,
    ChangeSide,
    SlowDown,
    TooHard,
    KeepBrushing,
    WrongSide,
    BrushLost
};

// What one player has brushed in a session, and when a word about it is due.
//
// A word of correction comes only after half a second, and never within 2 s of the last one.
class BrushingRecord {
public:
    using Words = Game::Words;

    explicit BrushingRecord(float sideSeconds = 30, Words words = Words::All)
        : sideSeconds(sideSeconds), words(words) {}

    BrushAlert AddBrushing(Direction side, float seconds);
    BrushAlert NoteSpeed(bool isTooFast, float seconds);
    BrushAlert NotePressure(bool isTooHard, float seconds);
    // Another side than the one that the game asks for.
    BrushAlert NoteSide(bool isWrong, float seconds);
    // While the brush is away, nothing else is due.
    BrushAlert NoteBrush(bool isAway, float seconds);
    // Due when nothing has been brushed for 2 s.
    BrushAlert NoteIdleness();
    // Time goes by, also while the game is paused.
    void Wait(float seconds);

    std::array<float, SideCount> GetAllSeconds() const;
    bool IsCompleted(Direction side) const { return ForSide(sides, side).IsCompleted; }

    bool MaySpeak() const { return sinceSpoken >= 2; }
    void NoteSpoken() { sinceSpoken = 0; }

private:
    struct Side {
        float Seconds = 0;
        bool IsCompleted = false;
    };

    // The alert once something has gone on for half a second, and may be said.
    BrushAlert SayAfterHalfASecond(BrushAlert alert, float& lasting);

    float sideSeconds;
    Words words;
    std::array<Side, SideCount> sides;
    float idle = 0;
    float tooFast = 0;
    float onWrongSide = 0;
    float tooHard = 0;
    float onCompletedSide = 0;
    float sinceSpoken = 0;
    AlertWatch lostBrush = BrushIsAway;
};

}  // namespace App
