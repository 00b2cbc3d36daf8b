/*
 * Opens an area for parents behind the age question and closes it again. SwitchParentMenu closes
 * the area if it is shown and otherwise asks; on a yes, Enter builds the stack of pages and the
 * bar above it. Whether the menu is shown is read from area alone, and the pointers into it are of
 * use only while it exists. OnFrame keeps the brush sign current meanwhile.
 */
#include "app/settings/ParentMenuControl.h"

#include "app/session/BatterySign.h"
#include "app/shell/GlobalSoundManager.h"
#include "app/shell/GlobalUIController.h"
#include "app/shell/Sdk.h"
#include "engine/graphics/Pictures.h"
#include "engine/ui/PageStack.h"

namespace App {

using Molarix::Mobile::UIKit::ConnectionState;

namespace {

constexpr float BarHeight = 130;

const char* SignOfBrush() {
    switch (Sdk().GetConnectionState(1)) {
        case ConnectionState::Scanning:
        case ConnectionState::Connecting:
            return "icons/search";
        case ConnectionState::Connected:
        case ConnectionState::Ready:
            return BatterySign(Sdk().GetBatteryLevel(1));
        default:
            return "icons/brush-missing";
    }
}

}  // namespace

void ParentMenuControl::OnCreated() {
    // A button handed to the constructor is used as it is; only without one is a button made here.
    if (way == nullptr) {
        way = &PutIconButton(*this, At(Anchor::TopRight, {-30, -30}, {110, 110}), GetPicture("icons/parents"));
        way->Object().Name = "Parents";
    }
    way->Clicked.Add(this, &ParentMenuControl::SwitchParentMenu);
}

void ParentMenuControl::AskForGrownUp(const Widget& page, Receiver<bool> answered) {
    // Enter puts its pages below this control, so a page that finds one above it has passed the
    // question. The answer then comes before this call returns, and callers must be ready for
    // that.
    if (page.Object().GetAbove<ParentMenuControl>() != nullptr) {
        answered(true);
    } else {
        GlobalUIController::GenericAgeRequest(std::move(answered));
    }
}

void ParentMenuControl::SwitchParentMenu() {
    GlobalSoundManager::PlayButtonSound(!IsShown());
    if (IsShown()) return Close();
    GlobalUIController::GenericAgeRequest(Receiver(this, &ParentMenuControl::Enter));
}

void ParentMenuControl::Enter(bool isAdult) {
    // A second yes while the area is shown must not build another one over it.
    if (!isAdult || IsShown()) return;
    Box& page = Put<Box>(Fill());
    area = page.Object();
    stay.emplace();
    pages = &page.Put<PageStack>(Fill({.Top = BarHeight}));
    pages->Left.Add(this, &ParentMenuControl::SwitchParentMenu);
    pages->Open(first ? first : ParentsEntry::Instance()->PutSettings);
    Image& bar = page.Put<Image>(Along(Anchor::Top, BarHeight), Palette::Paper);
    bar.Put<Label>(Fill({.Left = 150, .Right = 150}), Key("_BundlePage_AgeGate_Header"), Texts::Heading)
        .FitBetween(28, 48);
    Button& connect = PutIconButton(bar, At(Anchor::Left, {30, 0}, {100, 100}), Sprite());
    connect.Object().Name = "Brush";
    connect.Clicked.Add(this, &ParentMenuControl::MXButtonAction);
    connectSign = &connect.Put<Image>(Fill(22));
    // The new image has no picture, but shownSign may still hold the sign of an earlier opening.
    // Null makes UpdateMXButton see a change and set it.
    shownSign = nullptr;
    Button& close = PutIconButton(bar, At(Anchor::Right, {-30, 0}, {100, 100}), GetPicture("icons/close"));
    close.Object().Name = "Close";
    close.Clicked.Add(this, &ParentMenuControl::CloseTopmost);
    UpdateMXButton();
}

void ParentMenuControl::CloseTopmost() {
    // The first page never closes alone: with one page the whole menu goes, with three only the
    // top one. SwitchParentMenu plays its own sound.
    if (pages->Count() == 1) return SwitchParentMenu();
    GlobalSoundManager::PlayButtonSound(false);
    pages->Close();
}

void ParentMenuControl::Close() {
    if (area) area->Destroy();
    stay.reset();
}

void ParentMenuControl::OnFrame() {
    if (IsShown()) UpdateMXButton();
}

void ParentMenuControl::UpdateMXButton() {
    const char* sign = SignOfBrush();
    // Compares addresses, not letters. Equal text at another address only sets the same picture
    // again.
    if (std::exchange(shownSign, sign) != sign) connectSign->Sprite = GetPicture(sign);
}

void ParentMenuControl::MXButtonAction() {
    if (!Sdk().IsBluetoothEnabled() || Sdk().GetConnectionState(1) == ConnectionState::Scanning) return;
    GlobalSoundManager::PlayButtonSound(true);
    Sdk().ToggleMolarix(1);
}

}  // namespace App
