#include "app/menu/AdultStartPage.h"

#include "app/menu/MenuPages.h"
#include "app/session/MXConnectUI.h"
#include "engine/graphics/Pictures.h"
#include "engine/ui/Look.h"
#include "engine/ui/PageStack.h"

namespace App {

void AdultStartPage::OnCreated() {
    Put<Image>(Fill(), Palette::Mist);
    Put<Image>(At(Anchor::Top, {0, -260}, {600, 200}), GetPicture("brand/logo"));
    Put<Image>(At(Anchor::Center, {0, 120}, {700, 487}), GetPicture("connect/wake"));
    brushButton = &PutButton(*this, At(Anchor::Bottom, {0, 360}, {680, 170}), "");
    brushButton->Clicked.Add(this, [] { MXConnectUI::Instance()->ToggleBackgroundBrushing(); });
    PutButton(*this, At(Anchor::Bottom, {0, 150}, {680, 150}), Key("_SettingsPage_Header"), Palette::Plum)
        .Clicked.Add(this, &AdultStartPage::OpenSettings);
    Put<MXConnectUI>(Fill(), MXConnectUI::Menu{.Launch = [] {
                         MXConnectUI& connection = *MXConnectUI::Instance();
                         if (!connection.IsBackgroundBrushing()) connection.ToggleBackgroundBrushing();
                     }});
}

void AdultStartPage::OnFrame() {
    const bool isBrushing = MXConnectUI::Instance()->IsBackgroundBrushing();
    brushButton->Caption->SetText(Key(isBrushing ? "_AdultStart_Stop" : "_AdultStart_Brush"));
}

void AdultStartPage::OpenSettings() {
    if (!MenuPages::Instance()->Has(MenuPage::SETTINGS)) return;
    PageStack& pages = *Object().GetAbove<PageStack>();
    pages.Open([&pages](Box& page) {
        MenuPages::Instance()->Build(MenuPage::SETTINGS, page);
        PutIconButton(page, At(Anchor::TopRight, {-24, -24}, {110, 110}), GetPicture("icons/close"))
            .Clicked.Add(&pages, [&pages] { pages.Close(); });
    });
}

}  // namespace App
