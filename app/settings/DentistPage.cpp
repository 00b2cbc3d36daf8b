/*
 * Builds the page from whatever the record holds: picture and reminder first, then a sheet if
 * there is a name, then a button for each way to reach the dentist. The record is const, so
 * OnCreated decides the layout once. The buttons only hand a link to the phone, which takes over
 * from there.
 */
#include "app/settings/DentistPage.h"

#include "app/shell/Form.h"
#include "app/shell/GlobalSoundManager.h"
#include "app/shell/MailLink.h"
#include "app/shell/Services.h"
#include "app/shell/Texts.h"
#include "engine/device/Phone.h"
#include "engine/graphics/Pictures.h"

namespace App {

void DentistPage::OnCreated() {
    Form form(*this);
    const Ground ground = form;
    // The name alone decides. A record with an address but no name gets no sheet, so its address
    // is not shown.
    const bool isKnown = !dentist.Name.empty();
    // Alone, the reminder fills the page.
    ground.Put<Image>(form.Next(isKnown ? 340 : 720), GetPicture("parents/dentist")).KeepsAspect = true;
    form.PutText(Key("_SettingsPage_DentistPage_Reminder"), isKnown ? Texts::Centered : Texts::Heading);
    if (isKnown) {
        Image& sheet = ground.Put<Image>(form.Next(220), Shapes::Rounded(36), Palette::Paper);
        sheet.Put<Label>(Part({{0, 0.5f}, {1, 0.45f}}, {.Left = 30, .Right = 30}), dentist.Name, Texts::Heading)
            .FitBetween(28, 48);
        sheet.Put<Label>(Part({{0, 0.05f}, {1, 0.45f}}, {.Left = 30, .Right = 30}), dentist.Address, Texts::Centered)
            .FitBetween(28, 38);
    }
    const auto putButton = [&](Wording text, Color color, void (DentistPage::*action)()) {
        PutButton(form, form.Next(120, 620), std::move(text), color).Clicked.Add(this, action);
    };
    // Each button depends on its own field and not on the name, so neither action runs with an
    // empty number or address.
    if (!dentist.Phone.empty()) putButton(dentist.Phone, Palette::Leaf, &DentistPage::ButtonAction_Call);
    if (!dentist.Email.empty()) {
        putButton(Key("_SettingsPage_DentistPage_ButtonLabel_Email"), Palette::Plum, &DentistPage::ButtonAction_Email);
    }
}

void DentistPage::ButtonAction_Call() {
    GlobalSoundManager::PlayButtonSound(true);
    Services::Current().Phone.OpenLink("tel:" + dentist.Phone);
}

void DentistPage::ButtonAction_Email() {
    GlobalSoundManager::PlayButtonSound(true);
    Services::Current().Phone.OpenLink(MailLink(dentist.Email, Text("_SettingsPage_DentistPage_Email_Subject"),
                                                Text("_SettingsPage_DentistPage_Email_DefaultBody")));
}

}  // namespace App
