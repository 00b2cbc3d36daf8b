#pragma once

#include "app/shell/Namespace.h"
#include "sdk/facade/BrushValues.h"

namespace App {

using Molarix::Mobile::UIKit::ConnectionState;

// How one player's brush is sought.
//
// It may be sought again and again without anybody asking, and quietly. Who taps the button is told
// when there is no brush, with another hint each time.
class BrushSearch {
public:
    enum class News { Nothing, NotFound, MissingDevice };

    // To be asked in each frame: what the player has to hear. A brush that is on its way back by
    // itself is not lost yet.
    News Follow(ConnectionState state, bool isQuiet, bool comesBackItself);

    // A tap while it is sought quietly makes that search the player's own. False when there is
    // nothing to begin.
    bool BeginByHand();
    void BeginQuietly();
    // As if nobody had ever asked.
    void Forget() { attempts = 0; }

    bool IsSeeking() const { return isSeeking; }
    bool IsByHand() const { return attempts > 0; }
    int GetAttempts() const { return attempts; }  // by hand

private:
    static constexpr int AfterSuccess = 4;

    int attempts = 0;
    bool isSeeking = false;
    bool isTold = false;  // of the end of this search
};

}  // namespace App
