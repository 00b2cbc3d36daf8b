/*
 * Builds the account page in one pass and leaves the reacting to others. From top to bottom it
 * places a referral button if the account is ready for one, a sheet about the person, a sheet
 * about brush and app, and the support and exit buttons. Taps take one of two ways: the referral
 * and edit buttons raise the page's own events for whoever listens, while the rest call methods of
 * an AccountActions component that the page adds to its own object.
 */
#include "app/settings/Settings_AccountPage.h"

#include <initializer_list>

#include "app/account/UserAccount.h"
#include "app/settings/AccountActions.h"
#include "app/shell/CorporateColors.h"
#include "app/shell/Form.h"
#include "app/shell/GlobalSoundManager.h"
#include "app/shell/Services.h"
#include "engine/device/Phone.h"

namespace App {

namespace {

// An account that has no brush yet carries this in its place.
constexpr std::string_view NoBrush = "123456789";

// Caption is a text key that gets looked up; Value is shown as it stands.
struct Fact {
    const char* Caption;
    std::string Value;
};

// A sheet with what is known; its lower end stays free for buttons.
Image& PutFacts(Form& form, std::initializer_list<Fact> facts, float below = 0) {
    constexpr float RowHeight = 104;
    form.Skip(10);
    // Three facts with 130 below give 3 * 104 + 40 + 130 = 482.
    const float height = RowHeight * static_cast<float>(facts.size()) + 40 + below;
    const Ground ground = form;
    Image& sheet = ground.Put<Image>(form.Next(height), Shapes::Rounded(36), Palette::Paper);
    float y = 20;
    for (const Fact& fact : facts) {
        // Both anchors lie on the sheet's top edge, so the insets alone set the height. The first
        // row has y = 20 and runs from 20 to 124 below that edge.
        Box& row =
            sheet.Put<Box>(Part({{0, 1}, {1, 0}}, {.Left = 36, .Bottom = -y - RowHeight, .Right = 36, .Top = y}));
        row.Put<Label>(Part({{0, 0.56f}, {1, 0.4f}}), Key(fact.Caption), Texts::Small, CorporateColors::mainBlue)
            .FitBetween(28, 30);
        TextStyle plain = Texts::Body;
        // Names and addresses are people's own input, so characters that look like markup must
        // show as typed.
        plain.IsRich = false;
        Label& value = row.Put<Label>(Part({{0, 0.06f}, {1, 0.5f}}), fact.Value, plain);
        value.FitBetween(28, 38);
        value.Shorten();
        y += RowHeight;
    }
    return sheet;
}

}  // namespace

void Settings_AccountPage::OnCreated() {
    const UserAccount& account = *UserAccount::Instance();
    AccountActions& actions = Object().Add<AccountActions>();
    // The inner lambda outlives this call. Its reference is bound to the event passed in, a member
    // of the page, so a local event must not be given here.
    const auto tell = [](const Event<>& event) {
        return [&event] {
            GlobalSoundManager::PlayButtonSound(true);
            event.Raise();
        };
    };
    Form form(*this);
    if (account.IsReferralReady()) {
        PutButton(form, form.Next(130), Key("_SettingsPage_Account_ReferralButton"), Palette::Sun)
            .Clicked.Add(this, tell(ReferralWanted));
    }

    // The password row is a fixed text that tells nothing of the real one. The 130 at the end
    // makes room for the two buttons below.
    const Image& person = PutFacts(
        form,
        {{"_GenericText_Name", account.GetFullName()}, {"_EMAIL", account.GetPlayerEmail()}, {"_PASSWORD", "********"}},
        130);
    Box& buttons = person.Put<Box>(Along(Anchor::Bottom, 110, 24));
    PutButton(buttons, Part({{0, 0}, {0.38f, 1}}, {.Right = 10}), Key("_SettingsPage_Account_ButtonLabel_EditProfile"))
        .Clicked.Add(this, tell(DetailsWanted));
    PutButton(buttons, Part({{0.38f, 0}, {0.62f, 1}}, {.Left = 10}), Key("_Login_Button_ForgotPassword"), Palette::Plum)
        .Clicked.Add(&actions, &AccountActions::Button_Account_ResetPassword);

    const std::string brush = account.lastMolarixDevice;
    // Without a real brush both rows show a dash, even if a firmware text is still stored.
    const bool hasBrush = !brush.empty() && brush != NoBrush;
    PutFacts(form,
             {{"_SettingsPage_Account_MolarixDetails_LastID", hasBrush ? brush : "–"},
              {"_SettingsPage_Account_MolarixDetails_Firmware", hasBrush ? account.lastMolarixFirmware.Get() : "–"},
              {"_SettingsPage_Account_Header_AppVersion", Services::Current().Phone.Description().AppVersion}});

    form.Skip(20);
    form.PutText(Key("_SettingsPage_Account_SupportIntro"), Texts::Centered);
    const auto putAction = [&](const char* text, Color color, void (AccountActions::*action)()) {
        PutButton(form, form.Next(120, 620), Key(text), color).Clicked.Add(&actions, action);
    };
    putAction("_SettingsPage_Account_ButtonLabel_ContactSupport", Palette::Leaf,
              &AccountActions::Button_Account_ContactSupport);
    putAction("_SettingsPage_Account_ButtonLabel_Logout", Palette::Plum, &AccountActions::Button_Account_Logout);
    putAction("_SettingsPage_Account_Main_AccountDeleteButton", Palette::Berry,
              &AccountActions::ButtonAction_TriggerAccountDelete);
}

}  // namespace App
