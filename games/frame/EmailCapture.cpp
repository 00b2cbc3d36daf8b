/*
 * Opens a page that asks for an e-mail address, and remembers in two settings how that went. Offer
 * reads them to decide whether it is time, and writes them before it opens the page; Submit
 * overwrites both once the address passes IsAddress, while Close leaves them as they are. Both
 * leave through the PageStack above, so the page has to lie inside one.
 */
#include "games/frame/EmailCapture.h"

#include "app/account/LegalLink.h"
#include "app/shell/GlobalSoundManager.h"
#include "app/shell/PopupPanel.h"
#include "app/shell/Services.h"
#include "engine/core/Text.h"
#include "engine/graphics/Pictures.h"
#include "engine/storage/Settings.h"
#include "engine/ui/Look.h"
#include "engine/ui/PageStack.h"
#include "engine/ui/Sender.h"
#include "games/frame/ChildStore.h"

namespace App {

namespace {

constexpr int GamesBetween = 3;
constexpr std::size_t MostOffers = 4;
constexpr int Given = 1000;  // in place of the number of games at the last offer

std::string StateKey(std::string_view prefix) {
    return std::string(prefix) + "EmailState";
}
// The address, or an "X" for each offer so far.
std::string AddressKey(std::string_view prefix) {
    return std::string(prefix) + "EmailAddress";
}

}  // namespace

void EmailCapture::Offer(PageStack& pages, std::string prefix) {
    Settings& settings = Services::Current().Settings;
    const int state = settings.Get(StateKey(prefix), 0);
    const std::string offers = settings.Get(AddressKey(prefix), "");
    const int games = ChildStore::Instance()->GetTotalGamesForAllProfiles();
    // Before any offer the state is 0, so the first comes at 3 games; with 3 noted, the next is
    // due from 6 on. If the total is 7 when this is called again, 7 is noted and the one after
    // waits for 10. Four X signs end it.
    if (state >= Given || offers.size() >= MostOffers || games < state + GamesBetween) return;
    // Noted before the page opens, so an offer counts even if the page is closed without an
    // address.
    settings.Set(StateKey(prefix), games);
    settings.Set(AddressKey(prefix), offers + "X");
    settings.Save();
    pages.OpenOver([&](Box& page) { page.Put<EmailCapture>(Fill(), prefix); });
}

bool EmailCapture::HasAddress(const std::string& prefix) {
    return Services::Current().Settings.Get(StateKey(prefix), 0) >= Given;
}

bool EmailCapture::IsAddress(std::string_view text) {
    const auto parts = Split(text, '@');
    return parts.size() == 2 && parts[1].contains('.');
}

void EmailCapture::OnCreated() {
    Image& sheet = PutPopupPanel(*this, {PopupWidth(GetBox()), 820}).Panel;
    Button& close = PutIconButton(sheet, At(Anchor::TopRight, {-24, -24}, {100, 100}), GetPicture("icons/close"));
    close.Object().Name = "Close";
    close.Clicked.Add(this, &EmailCapture::Close);
    sheet
        .Put<Label>(Fill({.Left = 60, .Bottom = 470, .Right = 60, .Top = 130}), Key("_EmailCapture_Text"),
                    Texts::Centered)
        .FitBetween(28, 42);
    address = &PutInputField(sheet, At(Anchor::Center, {0, -20}, {PopupWidth(GetBox()) - 50, 120}),
                             Key("_EmailCapture_Hint"), InputField::Kind::Email);
    PutSender(sheet, At(Anchor::Bottom, {0, 150}, {440, 120}), Key("_CONFIRMBUTTON"))
        .Clicked.Add(this, &EmailCapture::Submit);
    Button& terms = sheet.Put<Button>(At(Anchor::Bottom, {0, 40}, {600, 90}));
    terms.Put<Label>(Fill(), Key("_TermsAndConditions"), Texts::Centered).FitBetween(28, 34);
    terms.Object().Add<LegalLink>("terms_and_conditions");
}

void EmailCapture::Submit() {
    const bool isGood = IsAddress(address->GetText());
    GlobalSoundManager::PlayButtonSound(isGood);
    if (!isGood) {
        // The placeholder shows only in an empty field, so the wrong text goes to let the message
        // be seen.
        address->SetText("");
        return address->SetPlaceholder(Key("_EmailCapture_Invalid"));
    }
    Settings& settings = Services::Current().Settings;
    settings.Set(StateKey(prefix), Given);
    settings.Set(AddressKey(prefix), address->GetText());
    settings.Save();
    Object().GetAbove<PageStack>()->Close();
}

void EmailCapture::Close() {
    GlobalSoundManager::PlayButtonSound(false);
    Object().GetAbove<PageStack>()->Close();
}

}  // namespace App
