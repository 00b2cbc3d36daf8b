#pragma once

#include "sdk/facade/BrushSdkController.h"

namespace Molarix::Mobile::UIKit {

// A player's online session that ends with its owner, if not before:
//
//     std::optional<PlayerSession> session;
//     session.emplace(sdk, 1);  // the child brushes
//     session->Pause();
//     session.reset();          // kept and sent, like one whose page was closed
class PlayerSession {
public:
    PlayerSession(BrushSdkController& sdk, int player) : sdk(sdk), player(player) { sdk.StartOnlineSession(player); }
    ~PlayerSession() {
        if (sdk) sdk->EndOnlineSession(player);
    }
    PlayerSession(const PlayerSession&) = delete;
    PlayerSession& operator=(const PlayerSession&) = delete;

    void Pause() {
        if (sdk) sdk->PauseOnlineSession(player);
    }
    void Resume() {
        if (sdk) sdk->ResumeOnlineSession(player);
    }

private:
    const Engine::Ref<BrushSdkController> sdk;
    const int player;
};

}  // namespace Molarix::Mobile::UIKit
