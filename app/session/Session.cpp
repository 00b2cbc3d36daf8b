/*
 * Adds the ten component types behind a brushing session to the app's lasting ones, with
 * AddSession as the single way in and no wiring between them here.
 */
#include "app/session/Session.h"

#include "app/session/FeedBack.h"
#include "app/session/GameSessionManager.h"
#include "app/session/LocalNotificationController.h"
#include "app/session/MiniGameNuboTokenManagement.h"
#include "app/session/ParentsEntry.h"
#include "app/session/RateAppPopup.h"
#include "app/session/RecommendationSystem.h"
#include "app/session/ReferralPrompt.h"
#include "app/session/RewardPost.h"
#include "app/session/SharedUI.h"
#include "app/shell/AppScenes.h"

namespace App {

// The calls run in this order, so GameSessionManager is added last, after SharedUI and the rest.
void AddSession(AppScenes& app) {
    app.AddLasting<RewardPost>();
    app.AddLasting<MiniGameNuboTokenManagement>();
    app.AddLasting<FeedBack>();
    app.AddLasting<LocalNotificationController>();
    app.AddLasting<ParentsEntry>();
    app.AddLasting<RateAppPopup>();
    app.AddLasting<ReferralPrompt>();
    app.AddLasting<RecommendationSystem>();
    app.AddLasting<SharedUI>();
    app.AddLasting<GameSessionManager>();
}

}  // namespace App
