/*
 * Turns the connection state of each frame into at most one piece of news per search by hand; two
 * flags hold whether a search runs and whose it is.
 */
#include "app/session/BrushSearch.h"

#include <utility>

namespace App {

BrushSearch::News BrushSearch::Follow(ConnectionState state, bool comesBackItself) {
    constexpr int HintCount = 4;
    switch (state) {
        case ConnectionState::Scanning:
        case ConnectionState::Connecting:
        case ConnectionState::Connected:
            isSeeking = true;
            return News::Nothing;
        case ConnectionState::Ready:
            // A multiple of HintCount starts the hints afresh: the next tap makes 5, and 5 % 4 is
            // 1, so NotFound.
            attempts = HintCount;
            isAtRest = true;
            [[fallthrough]];
        case ConnectionState::Bootloader:
            isSeeking = isByHand = false;
            return News::Nothing;
        default:
            break;
    }
    // The order matters: a brush that comes back itself leaves both flags untouched.
    if (comesBackItself || !std::exchange(isSeeking, false) || !std::exchange(isByHand, false)) return News::Nothing;
    return attempts % HintCount == 0 ? News::MissingDevice : News::NotFound;
}

bool BrushSearch::BeginByHand() {
    if (IsByHand()) return false;
    ++attempts;
    isAtRest = false;
    return isSeeking = isByHand = true;
}

void BrushSearch::Forget() {
    attempts = 0;
    isByHand = isAtRest = false;
}

}  // namespace App
