/*
 * Carries out what a tap on the account page asks for: logging out, resetting the password,
 * writing to support, or deleting the account. Except for support, a tap only opens a question,
 * and the answer comes back through a Receiver to a private method that goes on for
 * PopupAnswer::Confirm alone. Password reset and deletion then send a request under the
 * LoadingOverlay, and their result handlers take the overlay down before they look at the reply.
 * The class has no fields of its own, so each step reads the account afresh from UserAccount.
 */
#include "app/settings/AccountActions.h"

#include <fmt/format.h>

#include "app/account/MX_AdultAPIHandler.h"
#include "app/account/MolarixAPIHandler.h"
#include "app/account/UnsentQuestion.h"
#include "app/account/UserAccount.h"
#include "app/settings/LogSettingsButton.h"
#include "app/shell/AppStartHook.h"
#include "app/shell/Form.h"
#include "app/shell/GlobalSoundManager.h"
#include "app/shell/GlobalUIController.h"
#include "app/shell/LoadingOverlay.h"
#include "app/shell/MailLink.h"
#include "app/shell/Sdk.h"
#include "app/shell/Services.h"
#include "app/shell/Texts.h"
#include "engine/core/Waits.h"
#include "engine/device/Phone.h"

namespace App {

namespace {

constexpr const char* AdultSupport = "https://help.molarix.example/de/support/tickets/new";
constexpr const char* KidsSupport =
    "https://shop.molarix.example/pages/support"
    "?utm_source=kidsapp&utm_medium=supportlink&utm_campaign=support&utm_content=supportrequest";

// Which family of brushes an id belongs to.
std::string_view ModelOf(const std::string& brush) {
    // Without an id there is no family to name, and the line in the mail ends after the bar. The
    // R8 test comes before the prefix, so an id that begins with MXE is still called Avocet when
    // that test holds.
    if (brush.empty()) return "";
    if (UserAccount::Instance()->IsLastBrushR8()) return "Avocet";
    return brush.starts_with("MXE") ? "Kestrel" : "Plover";
}

// Room for the question, and below it what the helper will ask for.
std::string SupportMailBody() {
    const UserAccount& account = *UserAccount::Instance();
    const PhoneDescription& phone = Services::Current().Phone.Description();
    const std::string brush = account.lastMolarixDevice;
    // Three blank lines for the question, then a rule: an empty text padded with "=" to 35
    // characters.
    std::string body = fmt::format("\n \n \n {:=<35}\n", "");
    body += fmt::format("{}: {}\n", Text("_EMAIL"), account.GetPlayerEmail());
    body +=
        fmt::format("{} {} | {}\n", Text("_SettingsPage_Account_ContactSupportEmail_MolarixID"), brush, ModelOf(brush));
    body += fmt::format("{}: {}\n", Text("_SettingsPage_Account_Header_AppVersion"), phone.AppVersion);
    body += fmt::format("{} {}\n", Text("_SettingsPage_Account_ContactSupportEmail_DeviceModel"), phone.DeviceModel);
    body += fmt::format("{} {}", Text("_SettingsPage_Account_ContactSupportEmail_OSVersion"), phone.OperatingSystem);
    return body;
}

}  // namespace

void AccountActions::Button_Account_Logout() {
    GlobalSoundManager::PlayButtonSound(true);
    LogSettingsButton("Logout", "Account");
    GlobalUIController::ShowConfirmationMessage(Key("_ParentsMenu_ConfirmLogout"),
                                                Receiver(this, &AccountActions::AccountLogout_PopupConfirm));
}

void AccountActions::AccountLogout_PopupConfirm(PopupAnswer answer) {
    if (answer == PopupAnswer::Confirm) StartRoutine(SendAndLogOut());
}

// What children have reached goes to the backend first. What can't is named.
Task<> AccountActions::SendAndLogOut() {
    // Looks once a second for what is still unsent, at most ten times. The wait ends early when
    // nothing is left or the connection goes. Without a connection from the start it does not wait
    // at all, and the question below comes at once.
    constexpr int mostSeconds = 10;
    AppStartHook& app = AppStartHook::Current();
    LoadingOverlay::Show();
    std::vector<std::string> unsent = app.FindUnsent();
    for (int second = 0; second < mostSeconds && !unsent.empty() && app.HasInternetConnection(); ++second) {
        co_await Delay(1s);
        unsent = app.FindUnsent();
    }
    // Comes before both ways out, so that the overlay covers neither the question nor what follows
    // the logout.
    LoadingOverlay::Hide();
    if (unsent.empty()) {
        app.LogoutAndReset();
        co_return;
    }
    // Losing data needs a second consent, because the first question was only about logging out.
    AskToLose(unsent, Receiver(this, &AccountActions::LoseUnsentConfirm),
              Key("_SettingsPage_Account_ButtonLabel_Logout"));
}

// The answer has to be tested here, because SignOut takes one but ignores it.
void AccountActions::LoseUnsentConfirm(PopupAnswer answer) {
    if (answer == PopupAnswer::Confirm) SignOut(answer);
}

// Also receives the notice after a deletion request, where any answer leads to the logout. Whoever
// needs consent must check for it before calling this.
void AccountActions::SignOut(PopupAnswer) {
    AppStartHook::Current().LogoutAndReset();
}

void AccountActions::Button_Account_ResetPassword() {
    // Read once, so that the sound and the decision below go by the same state.
    const bool isOnline = AppStartHook::Current().HasInternetConnection();
    GlobalSoundManager::PlayButtonSound(isOnline);
    if (!isOnline) return GlobalUIController::ShowInternetConnectionError();
    LogSettingsButton("Reset Password", "Account");
    // It signs out, which a tap by mistake must not do.
    GlobalUIController::ShowConfirmationMessage(Key("_SettingsPage_Account_ResetPassword_Question")
                                                    .With("%#EMAIL#%", UserAccount::Instance()->GetPlayerEmail()),
                                                Receiver(this, &AccountActions::ResetPassword_PopupConfirm),
                                                Key("_GenericText_Yes"), Key("_GenericText_No"));
}

void AccountActions::ResetPassword_PopupConfirm(PopupAnswer decision) {
    if (decision != PopupAnswer::Confirm) return;
    LoadingOverlay::Show();
    const std::string email = UserAccount::Instance()->GetPlayerEmail();
    const Receiver answer(this, &AccountActions::Account_PasswordResetResult);
    // Both handlers report to the same method, so what follows is alike for families and adults.
    // The overlay stays up until that method hides it.
    IsAdultApp() ? MX_AdultAPIHandler::Instance()->ResetPassword(email, answer)
                 : MolarixAPIHandler::Instance()->ResetPassword(email, answer);
}

// Tells three outcomes apart. No value means there is no usable answer, false that the email was
// not found, and true that the reset went through. The first test must stay first, since the
// second one reads the value.
void AccountActions::Account_PasswordResetResult(const Reply<bool>& reply) {
    LoadingOverlay::Hide();
    if (!reply.Value()) return GlobalUIController::ShowServerFailedResponseError("");
    if (!*reply.Value()) return GlobalUIController::ShowTextAlert(Key("_Login_Error_EmailNotFound"));
    GlobalUIController::ShowErrorMessage(Key("_LOGINAPP6"), Receiver(this, &AccountActions::EndLogin));
}

// Runs only once the notice of success has been answered, so a failed reset leaves the person
// signed in.
void AccountActions::EndLogin(PopupAnswer) {
    UserAccount::Instance()->EndLogin();
}

void AccountActions::Button_Account_ContactSupport() {
    GlobalSoundManager::PlayButtonSound(true);
    Phone& phone = Services::Current().Phone;
    // Readers of German get a web page, chosen by app. All others get a mail that is already
    // filled in with the brush and phone details.
    if (Localization::Instance()->GetLanguage() == ELanguage::de) {
        phone.OpenLink(IsAdultApp() ? AdultSupport : KidsSupport);
    } else {
        phone.OpenLink(MailLink(Text("_ContactEmailAddress_Support"),
                                Text("_SettingsPage_Account_ContactSupportEmail_Subject"), SupportMailBody()));
    }
}

void AccountActions::ButtonAction_TriggerAccountDelete() {
    GlobalSoundManager::PlayButtonSound(true);
    const Wording question = ForReader("_SettingsPage_Account_Main_AccountDelete_ConfirmPopup_Text");
    // The question names the account's email, so that the reader sees which account is meant.
    GlobalUIController::AskToDelete(question.With("%#EMAIL#%", UserAccount::Instance()->GetPlayerEmail()),
                                    Receiver(this, &AccountActions::AccountDeleteConfirmCheckResult),
                                    Key("_SettingsPage_Account_Main_AccountDelete_ConfirmPopup_Confirm"),
                                    Key("_SettingsPage_Account_Main_AccountDelete_ConfirmPopup_Cancel"));
}

void AccountActions::AccountDeleteConfirmCheckResult(PopupAnswer answer) {
    if (answer != PopupAnswer::Confirm) return;
    LoadingOverlay::Show();
    // Always fetched in English, whatever language the app shows, because it is sent with the
    // request and not put on the screen.
    const std::string text = Localization::Instance()->GetLocalization(
        "_SettingsPage_Account_Main_AccountDelete_Email_BodyText", ELanguage::en);
    const Receiver result(this, &AccountActions::AccountDeleteSendRequestResult);
    IsAdultApp() ? MX_AdultAPIHandler::Instance()->SendDeleteAccountRequest(text, result)
                 : MolarixAPIHandler::Instance()->SendDeleteAccountRequest(text, result);
}

void AccountActions::AccountDeleteSendRequestResult(const Reply<bool>& reply) {
    LoadingOverlay::Hide();
    // A missing reply and a refusal end alike: the person stays signed in and the SDK keeps its
    // records.
    if (!reply.Value() || !*reply.Value()) {
        return GlobalUIController::ShowTextAlert(Key("_SettingsPage_Account_Main_AccountDelete_RequestFailed"));
    }
    GlobalUIController::ShowErrorMessage(Key("_SettingsPage_Account_Main_AccountDelete_RequestCompleted"),
                                         Receiver(this, &AccountActions::SignOut));
    // Needs the user id, so it has to run while somebody is still signed in. SignOut comes later,
    // when the notice above is answered.
    Sdk().DeleteRecordsOf(UserAccount::Instance()->GetUserId());
}

}  // namespace App
