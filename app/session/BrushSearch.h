#pragma once

#include "app/shell/Namespace.h"
#include "sdk/facade/BrushValues.h"

namespace App {

using Molarix::Mobile::UIKit::ConnectionState;

// How one player's brush is sought.
//
// It may be sought again and again without anybody asking, and quietly. Who taps the button is told
// when there is no brush, with another hint each time; the quiet search goes on after that. A brush
// that was let go rests until somebody asks for it.
class BrushSearch {
public:
    enum class News { Nothing, NotFound, MissingDevice };

    // To be asked in each frame: what the player has to hear. A brush that is on its way back by
    // itself is not lost yet.
    News Follow(ConnectionState state, bool comesBackItself);

    // A tap while it is sought quietly makes that search the player's own. False when there is
    // nothing to begin.
    bool BeginByHand();
    void BeginQuietly() { isSeeking = true; }
    // As if nobody had ever asked.
    void Forget();

    bool IsSeeking() const { return isSeeking; }
    bool IsByHand() const { return isSeeking && isByHand; }
    bool IsAtRest() const { return isAtRest; }
    // Whether somebody has asked since a brush was there.
    bool IsMissed() const { return attempts > 0 && !isAtRest; }
    int GetAttempts() const { return attempts; }  // by hand

private:
    int attempts = 0;
    bool isSeeking = false;
    bool isByHand = false;
    bool isAtRest = false;
};

}  // namespace App
