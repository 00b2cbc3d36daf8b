/*
 * Fills the page with one row for each field, checks what has been typed and sends the changes to
 * the server. SaveChanges copies the inputs into form and stops at the first fault. A new password
 * is sent on its own, and UpdatePasswordResponse goes on with the other changes through
 * UpdateUserInfo. LoadingOverlay shows from each request until its reply. isNewLoginNeeded and
 * changesEmail outlive the single request and decide how it ends: with a logout, or with fresh
 * account info and then Finished.
 */
#include "app/settings/UserDetailsPage.h"

#include <array>
#include <utility>

#include "app/account/MX_AdultAPIHandler.h"
#include "app/account/UserAccount.h"
#include "app/settings/AccountActions.h"
#include "app/shell/CorporateColors.h"
#include "app/shell/Form.h"
#include "app/shell/GlobalSoundManager.h"
#include "app/shell/GlobalUIController.h"
#include "app/shell/LoadingOverlay.h"
#include "app/shell/Names.h"
#include "engine/core/Text.h"
#include "engine/core/Waits.h"
#include "engine/graphics/Pictures.h"
#include "engine/ui/Sender.h"

namespace App {

namespace {

struct FieldInfo {
    const char* Caption;
    const char* Help;
    InputField::Kind Kind;
};
// PutField looks a row up by the value of AccountForm::Field, so the order here has to be that of
// the enum.
constexpr std::array Infos{
    FieldInfo{"_FN", nullptr, InputField::Kind::Text},
    FieldInfo{"_LN", nullptr, InputField::Kind::Text},
    FieldInfo{"_EMAIL", nullptr, InputField::Kind::Email},
    FieldInfo{"_SettingsPage_Account_UserDetails_NewPassword_Header",
              "_SettingsPage_Account_UserDetails_NewPassword_Info", InputField::Kind::Hidden},
    FieldInfo{"_SettingsPage_Account_UserDetails_ConfirmPassword_Header", nullptr, InputField::Kind::Hidden},
    FieldInfo{"_SettingsPage_Account_UserDetails_CurrentPassword_Header",
              "_SettingsPage_Account_UserDetails_CurrentPassword_Info", InputField::Kind::Hidden},
};

}  // namespace

void UserDetailsPage::OnCreated() {
    form.NeedsLastName = !IsAdultApp();
    Form rows(*this);
    // For adults the loop below starts and ends at Email, so that they get the two name rows and
    // no other field.
    const int count = IsAdultApp() ? AccountForm::Email : AccountForm::FieldCount;
    std::array<AccountForm::Field, 2> names{AccountForm::FirstName, AccountForm::LastName};
    // Swaps the places on the page only; each input is still filed under its own field.
    if (IsFamilyNameFirst()) std::swap(names[0], names[1]);
    for (const AccountForm::Field name : names) PutField(rows, name);
    for (int i = AccountForm::Email; i < count; ++i) PutField(rows, static_cast<AccountForm::Field>(i));
    // Both FindFault and FindChanges compare with this copy, so it stays as it is while people
    // type.
    shown = UserAccount::Instance()->GetAccountInfo();
    fields[AccountForm::FirstName].Input->SetText(shown.first_name);
    fields[AccountForm::LastName].Input->SetText(shown.last_name);
    if (!IsAdultApp()) fields[AccountForm::Email].Input->SetText(shown.email);

    PutSender(rows, rows.Next(130, 560), Key("_SettingsPage_Account_UpdateButton"))
        .Clicked.Add(this, &UserDetailsPage::SaveChanges);
    AccountActions& actions = Object().Add<AccountActions>();
    PutButton(rows, rows.Next(110, 560), Key("_Login_Button_ForgotPassword"), Palette::Plum)
        .Clicked.Add(&actions, &AccountActions::Button_Account_ResetPassword);
}

void UserDetailsPage::PutField(Form& rows, AccountForm::Field field) {
    const FieldInfo& info = Infos[field];
    const Ground ground = rows;
    ground.Put<Label>(rows.Next(46), Key(info.Caption), TextStyle{.Size = 36, .IsBold = true}).FitBetween(28, 36);
    if (info.Help != nullptr) rows.PutText(Key(info.Help), Texts::Small);
    Box& row = ground.Put<Box>(rows.Next(110));
    const bool isHidden = info.Kind == InputField::Kind::Hidden;
    // The eye button, 100 wide, needs the 120 left free at the right.
    InputField& input = PutInputField(row, Fill({.Right = isHidden ? 120.0f : 0}), Key(info.Caption), info.Kind);
    input.Object().Name = info.Caption;
    if (field == AccountForm::Email) {  // is shown only
        input.IsEditable = input.IsInteractable = false;
        input.Object().Parent()->Get<Image>()->Tint = Palette::Mist;
    }
    if (isHidden) {
        Button& eye = PutIconButton(row, At(Anchor::Right, {0, 0}, {100, 100}), GetPicture("icons/eye-closed"));
        eye.Object().Name = "Show password";
        eye.Clicked.Add(this, &UserDetailsPage::TogglePasswordVisibility);
        eyes.push_back(eye.Object().GetBelow<Image>().back());
    }
    Label& fault =
        ground.Put<Label>(rows.Next(isHidden ? 76 : 44), Wording(), Texts::Small, CorporateColors::brivonRed);
    fault.FitBetween(28, Texts::Small.Size);
    // Fields without a row keep null pointers, which SaveChanges and TogglePasswordVisibility
    // skip.
    fields[field] = {&input, &fault};
}

// One state for all password fields: a click on one eye opens or closes every one of them.
void UserDetailsPage::TogglePasswordVisibility() {
    arePasswordsShown = !arePasswordsShown;
    for (Image* eye : eyes) eye->Sprite = GetPicture(arePasswordsShown ? "icons/eye" : "icons/eye-closed");
    for (const TypedField& field : fields) {
        if (field.Input != nullptr) field.Input->Reveal(arePasswordsShown);
    }
}

// Call it only for a field that has a row, as both of its pointers are followed. The message stays
// until the next SaveChanges.
void UserDetailsPage::HighlightErrorField(const AccountForm::Fault& fault) {
    GlobalSoundManager::PlayButtonSound(false);
    const TypedField& field = fields[fault.Field];
    field.Fault->SetText(Key(fault.Text));
    field.Input->Focus();
    BringIntoView(*field.Fault);
}

void UserDetailsPage::SaveChanges() {
    form.Typed[AccountForm::Email] = shown.email;  // unless it can be changed here
    for (std::size_t i = 0; i < fields.size(); ++i) {
        if (fields[i].Input == nullptr) continue;
        form.Typed[i] = fields[i].Input->GetText();
        fields[i].Fault->SetText(Wording());
    }
    if (const auto fault = form.FindFault(shown)) return HighlightErrorField(*fault);
    GlobalSoundManager::PlayButtonSound(true);
    const std::string& oldPassword = form.Typed[AccountForm::CurrentPassword];
    // The password goes first and alone. Names and address follow from UpdatePasswordResponse once
    // it has been accepted, hence the return.
    if (form.HasNewPassword()) {
        LoadingOverlay::Show();
        MolarixAPIHandler::Instance()->UpdatePassword(oldPassword, form.Typed[AccountForm::NewPassword],
                                                      Receiver(this, &UserDetailsPage::UpdatePasswordResponse));
        return;
    }
    const auto changes = form.FindChanges(shown);
    UpdateUserInfo(changes && changes->email ? std::optional(oldPassword) : std::nullopt);
}

// The old password only where it has to be asked for.
void UserDetailsPage::UpdateUserInfo(std::optional<std::string> oldPassword) {
    const auto changes = form.FindChanges(shown);
    if (!changes) {
        // Comes here after a password change without other changes, which still has to be
        // confirmed. With no such change before, the click ends without a popup.
        if (isNewLoginNeeded) ShowSaved();
        return;
    }
    // The reply doesn't tell what was sent, so this is noted for UpdateUserInfoResponse and the
    // logout.
    changesEmail = changes->email.has_value();
    LoadingOverlay::Show();
    if (IsAdultApp()) {
        MX_AdultAPIHandler::Instance()->UpdateAccountName({changes->first_name, changes->last_name},
                                                          Receiver(this, &UserDetailsPage::AdultAccountUpdateResponse));
    } else {
        MolarixAPIHandler::Instance()->UpdateSubscriptionManagementUserInfo(
            *changes, std::move(oldPassword), Receiver(this, &UserDetailsPage::UpdateUserInfoResponse));
    }
}

// Says what has gone wrong, if anything has.
bool UserDetailsPage::IsDone(const Reply<AccountChange>& reply) {
    LoadingOverlay::Hide();
    if (!reply.Value()) {
        GlobalUIController::ShowServerFailedResponseError("");
    } else if (*reply.Value() == AccountChange::WrongPassword) {
        HighlightErrorField(
            {AccountForm::CurrentPassword, "_SettingsPage_Account_UserDetails_Alert_InvalidExistingPasswordError"});
    } else if (*reply.Value() == AccountChange::EmailInUse) {
        HighlightErrorField({AccountForm::Email, "_SettingsPage_Account_UserDetails_Alert_EmailAlreadyInUseError"});
    }
    return reply.Value() && *reply.Value() == AccountChange::Done;
}

void UserDetailsPage::UpdatePasswordResponse(const Reply<AccountChange>& reply) {
    if (!IsDone(reply)) return;
    // Set before the rest is sent: if that fails, the password has changed all the same and a new
    // login is still due.
    isNewLoginNeeded = true;
    // Should the rest fail, a second try doesn't change the password again.
    fields[AccountForm::NewPassword].Input->SetText("");
    fields[AccountForm::ConfirmPassword].Input->SetText("");
    // From now on the new password is the current one. It comes from form, as the input has held
    // the old one until now.
    fields[AccountForm::CurrentPassword].Input->SetText(form.Typed[AccountForm::NewPassword]);
    UpdateUserInfo(std::nullopt);
}

void UserDetailsPage::UpdateUserInfoResponse(const Reply<AccountChange>& reply) {
    if (!IsDone(reply)) return;
    // Adds to what is known: a password changed just before keeps it true even if only the name
    // was sent now.
    isNewLoginNeeded |= changesEmail;
    ShowSaved();
}

// Here it is enough that the reply has a value; what is in it isn't looked at.
void UserDetailsPage::AdultAccountUpdateResponse(const Reply<UserInfoResponseJSON>& reply) {
    LoadingOverlay::Hide();
    if (!reply.Value()) return GlobalUIController::ShowServerFailedResponseError("");
    ShowSaved();
}

// Text and receiver hang on the same flag and have to change together, or people would be told one
// thing and get the other.
void UserDetailsPage::ShowSaved() {
    GlobalUIController::ShowPopup(
        {.Text = Key(isNewLoginNeeded ? "_SettingsPage_Account_UserDetails_Alert_LogoutRequired"
                                      : "_SettingsPage_Account_UserDetails_Alert_DetailsUpdated"),
         .ConfirmLabel = Key("_GenericText_OK")},
        isNewLoginNeeded ? Receiver(this, &UserDetailsPage::LogoutRequiredPopupDismissed)
                         : Receiver(this, &UserDetailsPage::DetailsUpdatedPopupDismissed));
}

void UserDetailsPage::LogoutRequiredPopupDismissed(PopupAnswer) {
    UserAccount& account = *UserAccount::Instance();
    // The new address is handed over as typed, but without outer spaces and in lower case.
    changesEmail ? account.EndLogin(ToLower(Trim(form.Typed[AccountForm::Email]))) : account.EndLogin();
}

void UserDetailsPage::DetailsUpdatedPopupDismissed(PopupAnswer) {
    UserAccount::Instance()->RefreshAccountInfo();
    StartRoutine(WaitForAccountInfoUpdate());
}

Task<> UserDetailsPage::WaitForAccountInfoUpdate() {
    // Finished comes a second after the popup at the earliest, even when the account info is there
    // sooner.
    co_await GameTime(1s);
    co_await Until(
        [] { return !UserAccount::Instance()->IsWaitingForAccountInfo() && !GlobalUIController::IsLoading(); });
    Finished.Raise();
}

}  // namespace App
