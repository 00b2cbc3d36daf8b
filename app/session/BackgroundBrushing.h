#pragma once

#include <optional>

#include "app/session/Absence.h"
#include "app/shell/KeepAwake.h"
#include "app/shell/Sdk.h"
#include "sdk/facade/PlayerSession.h"

namespace App {

// The brushings of adults, who need no game for them. Whatever player 1's brush does counts.
//
// Recording begins whenever the brush runs, also when the app was opened later or the link was lost
// for a while. What the brush has recorded alone is fetched while it rests.
class BackgroundBrushing {
public:
    // By hand: it may begin before the brush runs. Once ended, it waits until the brush was off or away.
    void Toggle();
    // Each frame.
    void Watch(float seconds);

    bool IsUnderWay() const { return recording.has_value(); }
    // Of the present one, or of the last.
    float GetSeconds() const { return brushed; }

private:
    struct Recording {
        Recording() : Session(Sdk(), 1) {}

        Molarix::Mobile::UIKit::PlayerSession Session;
        KeepAwake Screen;
        float Pause = 0;  // in seconds
        float Rest = 0;   // likewise
        App::Absence Absence;
    };

    void Begin();
    void Follow(bool isReady, bool isBrushing, float seconds);
    void EndIfForgotten(float seconds);
    static void FetchWhatTheBrushRemembers();

    std::optional<Recording> recording;
    float brushed = 0;
    bool isUnwanted = false;  // as long as the brush runs on
};

}  // namespace App
