/*
 * Shows one brush's offline brushings in a box that can be dragged and let go. The constructor
 * makes sure the account has an entry for the brush, OnCreated builds the widgets, and ShowBrush
 * copies name and colour from the account, then and again on BrushRenamed. Hold, Drag and Drop
 * share grip, origin and isHeld.
 */
#include "app/menu/OfflineSummaryBox.h"

#include "app/account/UserAccount.h"
#include "app/menu/OfflineBrushings.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Look.h"

namespace App {

// BrushOf reads this->listName because the parameter has been moved from by then; for that,
// listName must stay declared before id.
OfflineSummaryBox::OfflineSummaryBox(std::string listName, int timesBrushed)
    : listName(std::move(listName)), timesBrushed(timesBrushed), id(OfflineBrushings::BrushOf(this->listName)) {
    UserAccount& account = *UserAccount::Instance();
    if (account.FindMolarix(id) == nullptr) account.AddMolarixDefaultName(id);
}

void OfflineSummaryBox::OnCreated() {
    area = &Put<TouchArea>(Fill());
    PutPanel(*area, Fill());
    frame = &area->Put<Image>(Fill(), Shapes::Frame(40, 8));
    plate = &area->Put<Image>(Along(Anchor::Top, 70, 22), Shapes::Rounded(35));
    label = &PutName(*plate, Fill({.Left = 20, .Right = 20}), "", 38);
    ShowBrush();
    UserAccount::Instance()->BrushRenamed.Add(this, &OfflineSummaryBox::ShowBrush);
    area->Put<Label>(At(Anchor::Bottom, {0, 68}, {Size.X - 50, 44}),
                     Key("_StatsPage_ProfileSelect_Summary_TimesBrushed"), Texts::Centered)
        .FitBetween(28, 28);
    area->Put<Label>(At(Anchor::Bottom, {0, 6}, {Size.X - 50, 66}), std::to_string(timesBrushed), Texts::Heading);
    area->DragBegan.Add(this, &OfflineSummaryBox::Hold);
    area->Dragged.Add(this, &OfflineSummaryBox::Drag);
    area->DragEnded.Add(this, &OfflineSummaryBox::Drop);
}

void OfflineSummaryBox::ShowBrush() {
    const molarixData* brush = UserAccount::Instance()->FindMolarix(id);
    if (brush == nullptr) return;
    brushName = brush->name;
    colour = brush->GetColour();
    area->Object().Name = brushName;
    label->SetText(brushName);
    frame->Tint = plate->Tint = colour;
}

void OfflineSummaryBox::Hold(const Finger& finger) {
    if (!isHeld) origin = GetBox().GetPosition();
    isHeld = true;
    grip = area->ToBox(finger);
    Tweens::Current().KillAllOf(*this);
    Object().MoveToFront();
}

void OfflineSummaryBox::Drag(const Finger& finger) {
    // ToBox measures from the box itself: with grip at x 100 and the finger now at 110, the box
    // moves by 10 and the finger is at 100 again.
    GetBox().SetPosition(GetBox().GetPosition() + area->ToBox(finger) - grip);
}

void OfflineSummaryBox::Drop(const Finger&) {
    constexpr float wayBack = 0.25f;
    // Raised while isHeld is still true and the box still lies where it was let go, so a listener
    // can ask for both.
    Dropped.Raise();
    isHeld = false;
    GetBox().MoveTo(origin, wayBack);
}

}  // namespace App
