#include "app/settings/BrushingTimePage.h"

#include <fmt/format.h>

#include "app/account/TargetDuration.h"
#include "app/shell/Form.h"
#include "app/shell/GlobalSoundManager.h"
#include "app/shell/GlobalUIController.h"
#include "app/shell/UITimeScroller.h"

namespace App {

void BrushingTimePage::OnCreated() {
    Form form(*this);
    const Ground ground = form;
    PutSign(form, form.Next(170), "brushing-time");
    form.PutText(Key("_ParentsMenu_Timer_Header"), Texts::Heading);
    scroller = &ground.Put<UITimeScroller>(form.Next(560, 560));
    PutButton(form, form.Next(130, 560), Key("_SettingsPage_Account_UpdateButton"))
        .Clicked.Add(this, &BrushingTimePage::Button_ActivateTimerSettings);
}

void BrushingTimePage::Button_ActivateTimerSettings() {
    GlobalSoundManager::PlayButtonSound(true);
    const int seconds = scroller->RetrieveValue();
    SetTargetDuration(seconds);
    GlobalUIController::ShowTextAlert(
        Key("_ParentsMenu_Timer_Saved").With("%#TIME#%", fmt::format("{}:{:02}", seconds / 60, seconds % 60)));
}

}  // namespace App
