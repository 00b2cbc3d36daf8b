/*
 * Lets the family pick a brushing time and saves it at the tap of a button. The page is built from
 * top to bottom, and the picker takes the height that is left. Swipes are summed up in one shared
 * field and raise SwipedAway when they go far enough to the right.
 */
#include "app/settings/BrushingTimePage.h"

#include <algorithm>
#include <cmath>

#include "app/account/TargetDuration.h"
#include "app/shell/Form.h"
#include "app/shell/GlobalSoundManager.h"
#include "app/shell/GlobalUIController.h"
#include "app/shell/TimeTexts.h"
#include "app/shell/UITimeScroller.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/ScrollView.h"

namespace App {

void BrushingTimePage::OnCreated() {
    constexpr float ButtonHeight = 130;
    const float height = GetBox().GetSize().Y;
    Form form(*this);
    const Ground ground = form;
    if (height > 1000) PutSign(form, form.Next(170), "brushing-time");  // a page that lies down needs the room
    form.PutText(Key("_ParentsMenu_Timer_Header"), Texts::Heading);
    // What the header, the button and two gaps leave over. The clamp below turns 300 into 360 and
    // 900 into 560.
    const float left = height - form.GetHeight() - ButtonHeight - 2 * form.Spacing;
    scroller = &ground.Put<UITimeScroller>(form.Next(std::clamp(left, 360.0f, 560.0f), 560));
    FeelSwipes(*scroller);
    // A finger may come down beside the picker, so the view around it is listened to as well.
    FeelSwipes(*scroller->Object().GetAbove<ScrollView>());
    PutButton(form, form.Next(ButtonHeight, 560), Key("_SettingsPage_Account_UpdateButton"))
        .Clicked.Add(this, &BrushingTimePage::Button_ActivateTimerSettings);
}

void BrushingTimePage::FeelSwipes(TouchArea& area) {
    area.DragBegan.Add(this, [this](const Finger&) { way = {}; });
    area.Dragged.Add(this, [this, &area](const Finger& finger) { way += area.WayOf(finger); });
    area.DragEnded.Add(this, [this](const Finger&) {
        // On a canvas 1000 wide, 360 to the right with 100 down counts. With 200 down it does not,
        // as 360 is less than twice 200.
        const float least = 0.35f * Object().GetAbove<Canvas>()->GetBox().GetSize().X;
        if (way.X > least && way.X > 2 * std::abs(way.Y)) SwipedAway.Raise();
    });
}

void BrushingTimePage::Button_ActivateTimerSettings() {
    GlobalSoundManager::PlayButtonSound(true);
    const int seconds = scroller->RetrieveValue();
    SetTargetDuration(seconds);
    GlobalUIController::ShowTextAlert(Key("_ParentsMenu_Timer_Saved").With("%#TIME#%", LengthText(seconds)));
}

}  // namespace App
