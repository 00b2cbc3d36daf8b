#include "app/settings/BrushingTimePage.h"

#include <fmt/format.h>

#include <cmath>

#include "app/account/TargetDuration.h"
#include "app/shell/Form.h"
#include "app/shell/GlobalSoundManager.h"
#include "app/shell/GlobalUIController.h"
#include "app/shell/UITimeScroller.h"
#include "engine/ui/ScrollView.h"

namespace App {

void BrushingTimePage::OnCreated() {
    Form form(*this);
    const Ground ground = form;
    PutSign(form, form.Next(170), "brushing-time");
    form.PutText(Key("_ParentsMenu_Timer_Header"), Texts::Heading);
    scroller = &ground.Put<UITimeScroller>(form.Next(560, 560));
    FeelSwipes(*scroller);
    FeelSwipes(*scroller->Object().GetAbove<ScrollView>());
    PutButton(form, form.Next(130, 560), Key("_SettingsPage_Account_UpdateButton"))
        .Clicked.Add(this, &BrushingTimePage::Button_ActivateTimerSettings);
}

void BrushingTimePage::FeelSwipes(TouchArea& area) {
    area.DragBegan.Add(this, [this](const Finger&) { way = {}; });
    area.Dragged.Add(this, [this, &area](const Finger& finger) { way += area.WayOf(finger); });
    area.DragEnded.Add(this, [this](const Finger&) {
        if (way.X > 150 && way.X > 2 * std::abs(way.Y)) SwipedAway.Raise();
    });
}

void BrushingTimePage::Button_ActivateTimerSettings() {
    GlobalSoundManager::PlayButtonSound(true);
    const int seconds = scroller->RetrieveValue();
    SetTargetDuration(seconds);
    GlobalUIController::ShowTextAlert(
        Key("_ParentsMenu_Timer_Saved").With("%#TIME#%", fmt::format("{}:{:02}", seconds / 60, seconds % 60)));
}

}  // namespace App
