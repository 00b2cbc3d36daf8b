/*
 * Shows the account's coupon with its reward, expiry and code, and lets the user copy the code or
 * share it by mail. OnCreated lays out the page and keeps pointers to the parts its handlers need
 * later. Sharing requires the tick for the terms: without it ClicktoShare shows the warning and
 * stops, with it the agreement is saved and the mail opened. A saved agreement sets the tick in
 * advance at the next visit.
 */
#include "app/settings/ReferaFriendScript.h"

#include <fmt/chrono.h>

#include "app/account/UserAccount.h"
#include "app/shell/AppStartHook.h"
#include "app/shell/AppSystem.h"
#include "app/shell/CorporateColors.h"
#include "app/shell/Form.h"
#include "app/shell/GlobalSoundManager.h"
#include "app/shell/MailLink.h"
#include "app/shell/Services.h"
#include "app/shell/Texts.h"
#include "app/shell/TimeTexts.h"
#include "engine/core/Text.h"
#include "engine/device/Phone.h"
#include "engine/graphics/Pictures.h"
#include "engine/graphics/Screen.h"
#include "engine/storage/Settings.h"

namespace App {

namespace {

constexpr std::string_view CheckedKey = "CheckedShare";

// The handlers ask again at each tap, so they copy or share the coupon the account holds at that
// moment, not the one the page was built with.
const infoCoupon& Offer() {
    return UserAccount::Instance()->GetAccountInfo().coupon;
}

}  // namespace

// The amount arrives as text. "10" is read as 10 and formatted as currency; text that gives no
// number yields an empty string, which leaves the reward blank in the banner and in the texts.
std::string ReferaFriendScript::GetReward() {
    const auto amount = ToNumber<int>(Offer().reward_amount);
    return amount ? AppStartHook::Current().GetCurrencyFormattedString(static_cast<float>(*amount)) : "";
}

void ReferaFriendScript::OnCreated() {
    const infoCoupon& offer = Offer();
    const std::string reward = GetReward();
    // The intro and the benefits share this, so each of those texts may use either placeholder.
    const auto fill = [&](const char* key) {
        return Key(key).With("%#REWARD#%", reward).With("%#DISCOUNT#%", offer.text);
    };
    Form form(*this);
    const Ground ground = form;
    Image& banner =
        ground.Put<Image>(form.Next(340), Shapes::Rounded(44), CorporateColors::ZendaRebrandColours::paleGreen);
    banner.Put<Image>(At(Anchor::Right, {-20, 0}, {340, 260}), GetPicture("parents/friends")).KeepsAspect = true;
    // The right margin of 370 keeps the words off the picture, which takes 340 and stands 20 from
    // the edge: 360 in all.
    Box& worth = banner.Put<Box>(Fill({.Left = 40, .Bottom = 30, .Right = 370, .Top = 30}));
    worth.Put<Label>(Part({{0, 0.7f}, {1, 0.3f}}), Key("_SettingsPage_ReferralPage_Banner_Header"), Texts::Body)
        .FitBetween(28, 40);
    worth.Put<Label>(Part({{0, 0.3f}, {1, 0.4f}}), reward, TextStyle{.Size = 100, .IsBold = true}).FitBetween(36, 100);
    // A default WallTime stands for no expiry, and the line is left out. Otherwise the date is
    // day, month, year with leading zeros: 5 March 2025 becomes 05.03.2025.
    if (offer.valid_till != WallTime()) {
        const std::string date = fmt::format("{:%d.%m.%Y}", ToCalendar(offer.valid_till));
        worth
            .Put<Label>(Part({{0, 0}, {1, 0.25f}}),
                        Key("_SettingsPage_ReferralPage_Banner_Expiry").With("%#DATE#%", date), Texts::Small)
            .FitBetween(28, 32);
    }
    form.PutText(fill("_SettingsPage_ReferralPage_Intro"), Texts::Centered);

    Image& code = ground.Put<Image>(form.Next(130), Shapes::Rounded(40), Palette::Paper);
    code.Put<Label>(Part({{0, 0}, {0.36f, 1}}, {.Left = 36}), Key("_SettingsPage_ReferralPage_CodeHeader"), Texts::Body)
        .FitBetween(28, 38);
    // Starts at 0.36, where the header ends. The 130 at the right clears the copy button, which
    // needs 100 and its distance of 16.
    code.Put<Label>(Part({{0.36f, 0}, {0.64f, 1}}, {.Left = 10, .Right = 130}), offer.code, Texts::Heading)
        .FitBetween(28, 54);
    Button& copy = code.Put<Button>(At(Anchor::Right, {-16, 0}, {100, 100}));
    copy.Object().Name = "Copy";
    copySign = &copy.Put<Image>(Fill(16), GetPicture("icons/link"));
    copy.Clicked.Add(this, &ReferaFriendScript::CopytoClipboard);

    Box& agreement = ground.Put<Box>(form.Next(96));
    const bool hasAgreed = Services::Current().Settings.Get(CheckedKey, 0) == 1;
    terms = &PutCheckBox(agreement, At(Anchor::Left, {10, 0}, {90, 90}), "", hasAgreed);
    terms->Object().Name = "Agree";
    // warningText is made further down. That works because the handler reads the field only when
    // the tick changes, not while it is being added.
    terms->Changed.Add(this, [this] { warningText->Object().SetActive(false); });
    Button& read = agreement.Put<Button>(Fill({.Left = 110}));
    read.Put<Label>(Fill(), Key("_SettingsPage_ReferralPage_TermsLabel"), Texts::Body).FitBetween(28, 36);
    read.Object().Name = "Terms";
    read.Clicked.Add(this, &ReferaFriendScript::OpenTermsandConditions);
    warningText = &ground.Put<Label>(form.Next(50), Key("_SettingsPage_ReferralPage_Warning"), Texts::Centered,
                                     CorporateColors::brivonRed);
    warningText->FitBetween(28, 36);
    warningText->Object().SetActive(false);
    PutButton(form, form.Next(130, 560), Key("_SettingsPage_ReferralPage_ButtonLabel_ShareCode"))
        .Clicked.Add(this, &ReferaFriendScript::ClicktoShare);

    form.PutText(Key("_SettingsPage_ReferralPage_Benefits_Header"), Texts::Heading);
    for (const char* benefit : {"_SettingsPage_ReferralPage_Benefits_1", "_SettingsPage_ReferralPage_Benefits_2",
                                "_SettingsPage_ReferralPage_Benefits_3"}) {
        form.PutText(fill(benefit), Texts::Centered);
    }
}

void ReferaFriendScript::CopytoClipboard() {
    GlobalSoundManager::PlayButtonSound(true);
    Screen::Current().SetClipboard(Offer().code);
    // The check mark stays until the page is built again; nothing here puts the link sign back.
    copySign->Sprite = GetPicture("icons/check");
}

// A desktop shares by e-mail.
void ReferaFriendScript::ClicktoShare() {
    AppSystem::LogButtonEvent("Pressed Share Button", "At reference Page");
    GlobalSoundManager::PlayButtonSound(terms->IsOn());
    // Set in both cases, so a share with the tick in place also takes away an earlier warning.
    warningText->Object().SetActive(!terms->IsOn());
    if (!terms->IsOn()) return;
    // Stored before the link is opened, since the mail program may take the app's place on the
    // screen. Only an actual share stores the agreement, not the tick alone.
    Services::Current().Settings.Set(CheckedKey, 1);
    Services::Current().Settings.Save();
    // The text with its discount, an empty line, then the link. The campaign follows the link
    // directly, so it must bring any separator itself.
    const std::string message = Text("_SettingsPage_ReferralPage_ShareMessage", "%#DISCOUNT#%", Offer().text) + "\n\n" +
                                Offer().link + campaign;
    // Receiver and subject stay empty for the user to fill in.
    Services::Current().Phone.OpenLink(MailLink("", "", message));
}

void ReferaFriendScript::OpenTermsandConditions() {
    // Only "GB" leads to the British terms; every other region, an empty one included, gets the
    // German page.
    const bool isBritish = AppStartHook::Current().GetCurrentRegion() == "GB";
    Services::Current().Phone.OpenLink(
        std::string("https://eu.molarix.example") +
        (isBritish ? "/en-gb/referral-program-terms-and-conditions" : "/de-eu/agb-empfehlungsprogramm"));
}

}  // namespace App
