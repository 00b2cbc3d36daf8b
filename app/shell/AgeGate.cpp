/*
 * Puts up a popup that asks for a year of birth and tells all who wait whether it is that of an
 * adult. Ask queues its receiver and builds the popup if none is open. Confirm leads to CheckAge;
 * the back key, the cross and a wrong year end in Refuse. Each way out passes through Answer,
 * which closes the popup and empties the queue.
 */
#include "app/shell/AgeGate.h"

#include <charconv>
#include <utility>

#include "app/shell/GlobalSoundManager.h"
#include "app/shell/PopupPanel.h"
#include "app/shell/UIAnimator.h"
#include "app/shell/WallClock.h"
#include "engine/core/Text.h"
#include "engine/core/Waits.h"
#include "engine/scene/Scene.h"
#include "engine/ui/BackKey.h"
#include "engine/ui/Group.h"
#include "engine/ui/Sender.h"

namespace App {

void AgeGate::Ask(Receiver<bool> answered) {
    waiting.push_back(std::move(answered));
    if (!IsOpen()) Build();
}

void AgeGate::Build() {
    // High enough for the keyboard of a phone below it.
    const PopupPanel popup = PutPopupPanel(*this, {PopupWidth(GetBox()), 760});
    sheet = popup.Ground.Object();
    sheet->Add<BackKey>().Pressed.Add(this, &AgeGate::Refuse);
    panel = &popup.Panel.GetBox();
    const float width = panel->GetSize().X - 120;
    popup.Panel
        .Put<Label>(At(Anchor::Top, {0, -60}, {width - 120, 80}), Key("_BundlePage_AgeGate_Header"), Texts::Heading)
        .FitBetween(28, 54);
    popup.Panel
        .Put<Label>(At(Anchor::Top, {0, -160}, {width, 110}), Key("_ParentsMenu_AgeGate_Desctription"), Texts::Centered)
        .FitBetween(28, 42);
    popup.Panel
        .Put<Label>(At(Anchor::Top, {0, -280}, {width, 110}), Key("_ParentsMenu_AgeGate_Subtext"), Texts::Centered)
        .FitBetween(28, 38);
    field = &PutInputField(popup.Panel, At(Anchor::Top, {0, -410}, {360, 120}), Key("_ParentsMenu_Year"),
                           InputField::Kind::Number);
    field->MostCharacters = 4;
    field->Focus();
    PutSender(popup.Panel, At(Anchor::Bottom, {0, 50}, {420, 120}), Key("_GenericText_Confirm"))
        .Clicked.Add(this, &AgeGate::CheckAge);
    Button& close =
        PutIconButton(popup.Panel, At(Anchor::TopRight, {-24, -24}, {96, 96}), Shapes::Of(Shapes::Icon::Cross));
    close.Object().Name = "Close";
    close.Clicked.Add(this, &AgeGate::Refuse);
}

void AgeGate::CheckAge() {
    const std::string& text = field->GetText();
    // Text of another length or without a number becomes 0, which IsValidYear turns down. In 2030
    // it takes 1880 to 2012, so "1990" passes and "90" doesn't.
    const int year = text.size() == 4 ? ToNumber<int>(text).value_or(0) : 0;
    const std::chrono::year_month_day today(Today());
    const bool isAdult = IsValidYear(year, static_cast<int>(today.year()));
    GlobalSoundManager::PlayButtonSound(isAdult);
    if (isAdult) {
        Answer(true);
    } else {
        StartRoutine(ShakeAndClose());
    }
}

// Nobody gets a second try without asking again.
Task<> AgeGate::ShakeAndClose() {
    // Without it Confirm could be pressed again while the panel shakes.
    sheet->Add<Group>().IsInteractable = false;
    UIAnimator::Shake(*panel, {1, 0}, 0.5f, 10, 25);
    co_await GameTime(600ms);
    Refuse();
}

void AgeGate::Refuse() {
    if (IsOpen()) Answer(false);
}

void AgeGate::Answer(bool isAdult) {
    // Keeps a waiting ShakeAndClose from going on once an answer is given.
    StopRoutines();
    sheet->Destroy();
    // The queue is emptied before the first call, so a receiver may ask again without changing the
    // list being walked.
    for (const Receiver<bool>& receiver : std::exchange(waiting, {})) receiver(isAdult);
}

}  // namespace App
