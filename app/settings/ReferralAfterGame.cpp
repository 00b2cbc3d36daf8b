/*
 * Builds a page of its own that shows the friends' offer below a strip for the back button. Both
 * that button and the phone's back key end in Leave, which goes to the main menu.
 */
#include "app/settings/ReferralAfterGame.h"

#include "app/settings/ReferaFriendScript.h"
#include "app/shell/AppCanvas.h"
#include "app/shell/AppScenes.h"
#include "app/shell/AppSystem.h"
#include "app/shell/GlobalSoundManager.h"
#include "engine/graphics/Pictures.h"
#include "engine/ui/BackKey.h"

namespace App {

namespace {

class ReferralAfterGame final : public Component {
    void OnCreated() override {
        const Canvas& canvas = AddCanvas(Object(), Cover::Loader);
        canvas.Put<Image>(Fill(), Palette::Sky);
        // Read while the page is being built. Coming from Game6, the invitations are counted under
        // coach, from elsewhere under settings_home.
        const bool wasCoached = AppSystem::GetCurrentState() == AppState::Game6;
        canvas.Put<ReferaFriendScript>(Fill({.Top = 150}), wasCoached ? "coach" : "settings_home");
        Object().Add<BackKey>().Pressed.Add(this, &ReferralAfterGame::Leave);
        Button& back = PutIconButton(canvas, At(Anchor::TopLeft, {30, -30}, {100, 100}), GetPicture("icons/back"));
        back.Object().Name = "Back";
        back.Clicked.Add(this, &ReferralAfterGame::Leave);
    }

    void Leave() {
        GlobalSoundManager::PlayButtonSound(false);
        AppSystem::ReturnToMain();
    }
};

}  // namespace

void ShowReferralAfterGame() {
    AppSystem::Instance()->GetScene().Build(nullptr, [](GameObject& page) { page.Add<ReferralAfterGame>(); });
}

}  // namespace App
