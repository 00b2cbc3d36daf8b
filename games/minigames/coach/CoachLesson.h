#pragma once

#include <array>
#include <vector>

#include "app/session/AlertWatch.h"
#include "app/session/HandFaults.h"
#include "app/shell/AppState.h"
#include "sdk/facade/BrushArea.h"

namespace App {

using Molarix::Mobile::UIKit::BrushArea;

// The way of a lesson through the mouth, area after area.
//
// Time only passes while the child brushes, and not in the first 2 s of an area, in which the hand
// finds its way there. Brushing the area for most of its time cleans it; then the next one comes a
// little earlier.
//
// The session's clock also runs in those 2 s once the hand is there, so that little time is left over at the
// end. No area but the last takes more of it than its own time: all get their turn.
class CoachLesson {
public:
    using enum BrushArea;
    static constexpr std::array AllAreas{
        SURFACE_TOP_RIGHT,        SURFACE_BOTTOM_RIGHT,  SURFACE_TOP_LEFT,    SURFACE_BOTTOM_LEFT,
        OUTER_TOP_RIGHT,          OUTER_TOP_CENTRE_Left, OUTER_TOP_LEFT,      OUTER_BOTTOM_RIGHT,
        OUTER_BOTTOM_CENTRE_Left, OUTER_BOTTOM_LEFT,     INNER_TOP_LEFT,      INNER_TOP_CENTRE,
        INNER_TOP_RIGHT,          INNER_BOTTOM_LEFT,     INNER_BOTTOM_CENTRE, INNER_BOTTOM_RIGHT};
    static constexpr float SecondsForArea = 7.5f;  // in a brushing of two minutes

    struct Reading {
        Direction Side = Direction::NONE;
        bool IsOnArea = false;
        bool IsSwitchedOff = false;  // an electric brush that does not run
        bool IsTooFast = false;
        bool IsTooHard = false;
    };
    enum class Word { None, BrushLost, SwitchedOff, NotBrushing, ChangeSide, Good, TooFast, TooHard, SectionComplete };

    // Areas that were cleaned in part before need only the rest, and get only its time.
    CoachLesson(std::vector<BrushArea> areas, std::vector<float> completions, float secondsForArea);

    // While the brush is away, the child goes on as before and hears only that. The lesson only asks for the word; who
    // may not speak yet is asked again.
    Word Step(const Reading* reading, bool maySpeak, float seconds);

    const std::vector<BrushArea>& GetAreas() const { return areas; }
    std::size_t GetPosition() const { return position; }
    BrushArea GetArea() const { return areas[position]; }
    // From 0 to 1, by position.
    const std::vector<float>& GetCompletions() const { return completions; }
    float GetCompletion() const { return completions[position]; }
    float GetShareOfTime() const { return 1 - secondsLeft / secondsForEach[position]; }
    float GetSecondsForAll() const;

    bool IsTimeRunning() const { return isTimeRunning; }  // that of the session
    bool IsAstray() const { return isAstray; }            // brushes elsewhere, and has been told
    // In the last 2 s the next area shows itself.
    bool IsNextAreaDue() const { return secondsLeft <= 2 && position + 1 < areas.size(); }

private:
    Word Follow(const Reading& reading, bool maySpeak, float seconds);
    void GoOn();

    std::vector<BrushArea> areas;
    float secondsForArea;
    std::vector<float> secondsForEach;  // by position: only what was still missing
    std::vector<float> completions;
    std::size_t position = 0;
    float secondsLeft;
    float secondsHere = 0;
    float secondsClean = 0;
    float secondsOfSession = 0;  // that the area has taken

    bool isBrushing = false;
    bool isThere = false;
    bool isTimeRunning = false;
    bool isAstray = false;
    bool hasPraisedArea = false;
    float onArea = 0;
    float elsewhere = 0;
    float idle = 0;
    HandFaults hand;
    AlertWatch lostBrush = BrushIsAway;
};

}  // namespace App
