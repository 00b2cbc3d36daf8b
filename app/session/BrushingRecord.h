#pragma once

#include <array>

#include "app/session/AlertWatch.h"
#include "app/session/HandFaults.h"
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
    SpeedUp,
    TooHard,
    KeepBrushing,
    WrongSide,
    BrushLost
};

// What one player has brushed in a session, and when a word about it is due.
//
// A word of correction comes only after half a second, and never within 2 s of the last one. None
// contradicts what the game asks for.
class BrushingRecord {
public:
    using Words = Game::Words;

    explicit BrushingRecord(float sideSeconds = 30, Words words = Words::All)
        : sideSeconds(sideSeconds), words(words) {}

    // The game may ask for a side.
    BrushAlert AddBrushing(Direction side, float seconds, Direction asked = Direction::NONE);
    BrushAlert NoteSpeed(bool isTooFast, float seconds);
    // So slow that nothing moves in this game.
    BrushAlert NoteSlowness(bool isTooSlow, float seconds);
    BrushAlert NotePressure(bool isTooHard, float seconds);
    // While the brush is away, nothing else is due.
    BrushAlert NoteBrush(bool isAway, float seconds);
    // Due when nothing has been brushed for a while.
    BrushAlert NoteIdleness();
    // Time goes by, also while the game is paused.
    void Wait(float seconds);

    std::array<float, SideCount> GetAllSeconds() const;
    bool IsCompleted(Direction side) const { return ForSide(sides, side).IsCompleted; }

    bool MaySpeak() const { return sinceSpoken >= 2; }
    void NoteSpoken() { sinceSpoken = 0; }
    // The next word is the other player's.
    void GiveTurn() { sinceSpoken = -2; }

private:
    struct Side {
        float Seconds = 0;
        bool IsCompleted = false;
        BrushAlert Praise = BrushAlert::None;  // the last that was said
    };

    // Whoever does something wrong at that moment hears it a little later.
    BrushAlert Praise(Side& side) const;
    // The alert, if it is due and may be said.
    BrushAlert Correct(BrushAlert alert, bool isDue);

    float sideSeconds;
    Words words;
    std::array<Side, SideCount> sides;
    float idle = 0;
    Direction lastAsked = Direction::NONE;
    float onWrongSide = 0;
    float onCompletedSide = 0;
    float tooSlow = 0;
    HandFaults hand;
    float sinceSpoken = 0;
    AlertWatch lostBrush = BrushIsAway;
};

}  // namespace App
