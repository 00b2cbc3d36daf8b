#include "app/session/BrushSearch.h"

#include <utility>

namespace App {

BrushSearch::News BrushSearch::Follow(ConnectionState state, bool isQuiet, bool comesBackItself) {
    constexpr int HintCount = 4;
    switch (state) {
        case ConnectionState::Scanning:
        case ConnectionState::Connecting:
        case ConnectionState::Connected:
            isSeeking = true;
            return News::Nothing;
        case ConnectionState::Ready:
            attempts = AfterSuccess;
            [[fallthrough]];
        case ConnectionState::Bootloader:
            isSeeking = false;
            return News::Nothing;
        default:
            break;
    }
    if (comesBackItself || !std::exchange(isSeeking, false)) return News::Nothing;
    if ((isQuiet && attempts == 0) || std::exchange(isTold, true)) return News::Nothing;
    return attempts % HintCount == 0 ? News::MissingDevice : News::NotFound;
}

bool BrushSearch::BeginByHand() {
    if (isSeeking && attempts > 0) return false;
    ++attempts;
    isTold = false;
    return isSeeking = true;
}

void BrushSearch::BeginQuietly() {
    attempts = 0;
    isTold = true;
    isSeeking = true;
}

}  // namespace App
