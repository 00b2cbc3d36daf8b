/*
 * Shows one of three forms on a sheet, for registration, login or a new password, and carries the
 * answers to the backend. Opening a form clears the one before, puts the fields and then fits the
 * sheet to them. A send button first looks for an error and shows its key; without one it covers
 * the screen with the loading layer and calls the handler for adults or the other one. The
 * response takes the layer away, and a successful login or registration passes through KeepLogin
 * before the account is stored and an event is raised.
 */
#include "app/account/RegistManager.h"

#include <algorithm>
#include <utility>

#include "app/account/LegalLink.h"
#include "app/account/LoginRules.h"
#include "app/account/MX_AdultAPIHandler.h"
#include "app/account/MolarixAPIHandler.h"
#include "app/account/UnsentQuestion.h"
#include "app/account/UserAccount.h"
#include "app/shell/CorporateColors.h"
#include "app/shell/GlobalSoundManager.h"
#include "app/shell/Localization.h"
#include "app/shell/PopupPanel.h"
#include "app/shell/UIAnimator.h"
#include "engine/core/EnumName.h"
#include "engine/core/Text.h"
#include "engine/graphics/Pictures.h"
#include "engine/ui/BackKey.h"
#include "engine/ui/Look.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Sender.h"
#include "sdk/facade/BrushSdkController.h"

namespace App {

namespace {

// The sheet takes the whole width up to this limit: a box 720 wide gives a sheet of 720, one of
// 1080 gives 900.
constexpr float MostWidth = 900;

// Brushes are asked for their numbers later; the backend wants one all the same.
constexpr std::string_view PlaceholderMXID = "123456789";
constexpr std::string_view PlaceholderPhoneNumber = "00000000000000";

// The kids' app has rules of its own; all others share theirs.
bool IsKidsApp() {
    // This chooses between the password rules. Which backend is called, and which fields are
    // needed, depends on IsAdultApp instead.
    return AppStartHook::Current().GetCurrentApp() == AppType::MOLARIXAPP;
}

// Requests carry the address in this form, so that " ABC " and "abc" are the same to the backend.
std::string TrimmedEmail(const InputField& field) {
    return ToLower(Trim(field.GetText()));
}

Wording ThenContinue(std::string key) {
    return Wording("%1%\n\n%2%").With("%1%", Key(std::move(key))).With("%2%", Key("_Login_Message_ContinueToGame"));
}

}  // namespace

// The form lies on a sheet, which is no longer than it.
Form RegistManager::OpenForm(std::string header) {
    // This has to come first: it saves what was typed in the old fields and forgets the pointers
    // to them before new ones are put.
    Clear();
    const Vector2 whole = GetBox().GetSize();
    Image& sheet = PutPanel(*this, At(Anchor::Center, {}, {std::min(whole.X, MostWidth), whole.Y}));
    page = sheet.Object();
    sheet.Put<Label>(Along(Anchor::Top, 90, 36), Key(std::move(header)), Texts::Heading).FitBetween(28, 52);
    // The margins of 140 above and 30 below are the 170 that FinishForm adds to the height of the
    // rows.
    Form form(sheet.Put<Box>(Fill({.Left = 8, .Bottom = 30, .Right = 8, .Top = 140})));
    form.Spacing = 18;
    return form;
}

// Call this after the last row, as the height of the form grows with each. Rows of 1000 in a box
// of 1600 give a sheet of 1170; rows of 1500 would need 1670 and get 1600.
void RegistManager::FinishForm(const Form& form) {
    Box& sheet = *page->Get<Box>();
    sheet.SetSize({sheet.GetSize().X, std::min(form.GetHeight() + 170, GetBox().GetSize().Y)});
}

void RegistManager::OnCreated() {
    // Set before a form is opened, because PutEmail fills the field from it. Clear leaves it alone
    // this first time, since there is no email field yet.
    typedEmail = UserAccount::Instance()->GetPlayerEmail();  // of a login that has run out
    if (UserAccount::Instance()->IsDeviceRegistered() || !UserAccount::Instance()->GetPlayerEmail().empty()) {
        OpenLoginPage();
    } else {
        OpenRegistPage();
    }
    // Only a notice: the form stays usable, and the connection is asked about again when it is
    // sent.
    if (!AppStartHook::Current().HasInternetConnection()) GlobalUIController::ShowTextAlert(Key("_YPRAICTL"));
}

// The texts are read before the page is destroyed, as the fields go with it. A null pointer means
// that the form had no such field, so names typed for a registration survive a visit to the login
// form. Passwords are not carried along. The conditions point into the page too, and
// ShowConditions would write to marks that are gone if they stayed.
void RegistManager::Clear() {
    if (firstName != nullptr) typedNames = {firstName->GetText(), lastName->GetText()};
    if (email != nullptr) typedEmail = email->GetText();
    if (page) page->Destroy();
    firstName = lastName = email = password = confirmation = nullptr;
    conditions.clear();
    errorKey.clear();
}

void RegistManager::PutEmail(Form& form) {
    email = &form.PutField(Key("_EMAIL"), InputField::Kind::Email);
    email->SetText(typedEmail);
}

void RegistManager::OpenRegistPage() {
    Form form = OpenForm(IsAdultApp() ? "_Login_RegisterHeader_Plover" : "_Login_RegisterHeader");
    form.PutNames(firstName, lastName);
    firstName->SetText(typedNames.first);
    lastName->SetText(typedNames.second);
    PutEmail(form);
    password = &form.PutPassword(Key("_PASSWORD"));
    // These handlers write to message, which is put further down. That works because they run when
    // somebody leaves a field, after the form is complete. A field that is right passes an empty
    // key, which clears the error shown.
    firstName->Ended.Add(this, [this] { ShowFieldError(Trim(firstName->GetText()).empty() ? "_PFIARF" : ""); });
    email->Ended.Add(this,
                     [this] { ShowFieldError(IsValidEmail(TrimmedEmail(*email)) ? "" : "_Login_Error_InvalidEmail"); });
    if (!IsKidsApp()) {
        form.Spacing = 4;
        // The order of these keys has to match that of areMet in ShowConditions, which pairs them
        // by index.
        for (const char* key : {"_Login_Password_Length", "_Login_Password_UpperCase", "_Login_Password_LowerCase",
                                "_Login_Password_Special"}) {
            Box& row = Ground(form).Put<Box>(form.Next(40));
            conditions.push_back({&row.Put<Image>(At(Anchor::Left, {20, 0}, {32, 32})),
                                  &row.Put<Label>(Fill({.Left = 70}), Key(key), Texts::Small)});
            conditions.back().Text->FitBetween(28, 30);
        }
        // While somebody is typing, what is still missing gets a neutral circle. Crosses appear
        // once they try to sign up.
        password->Changed.Add(this, [this] { ShowConditions(Shapes::Circle()); });
        // Gives the rows their marks and colours before anything has been typed.
        ShowConditions(Shapes::Circle());
        form.Spacing = 18;
        form.Skip(14);
    }
    confirmation = &form.PutPassword(Key("_PASSWORDCONF"));
    terms = &PutCheckBox(form, form.Next(88), Key("_IHATPTAC"));
    // Ticking the box takes back only the complaint about the box; another error stays.
    terms->Changed.Add(this, [this](bool isOn) {
        if (isOn) ForgetError("_PCUATTC");
    });
    if (IsAdultApp()) {  // said by accepting the terms
        const Place line = Fill({.Left = 96});
        Ground(form)
            .Put<Box>(form.Next(80))
            .Put<Label>(line, Key("_Login_AgeConfirm"), Texts::Small)
            .FitBetween(28, 30);
    }
    // Adults don't get this box, so marketing may be read only where IsAdultApp is false, as
    // SignUp does.
    if (!IsAdultApp()) marketing = &PutCheckBox(form, form.Next(88), Key("_Term_CheckBox1"));
    message = &form.PutMessage();
    PutSender(form, form.Next(120), Key(IsAdultApp() ? "_Continue" : "_CONFIRMBUTTON"))
        .Clicked.Add(this, &RegistManager::SignUp);
    form.PutLink(Key("_Login_Button_AlreadyRegistered")).Clicked.Add(this, &RegistManager::OpenLoginPage);
    PutLegalLinks(form);
    FinishForm(form);
}

void RegistManager::OpenLoginPage() {
    Form form = OpenForm("_LOGINAPP8");
    PutEmail(form);
    password = &form.PutPassword(Key("_PASSWORD"));
    message = &form.PutMessage();
    PutSender(form, form.Next(120), Key(IsAdultApp() ? "_Continue" : "_CONFIRMBUTTON"))
        .Clicked.Add(this, &RegistManager::Login);
    form.PutLink(Key("_Login_Button_ForgotPassword")).Clicked.Add(this, &RegistManager::OpenResetPage);
    Button& toRegistration = form.PutLink(Key("_Login_Text_NotRegistered"));
    // Replaces the plain caption that PutLink has set by one of two parts, the second in bold.
    toRegistration.Caption->SetText(Wording("%1% <b>%2%</b>")
                                        .With("%1%", Key("_Login_Text_NotRegistered"))
                                        .With("%2%", Key("_Login_Button_ClickHere")));
    toRegistration.Clicked.Add(this, &RegistManager::OpenRegistPage);
    FinishForm(form);
}

void RegistManager::OpenResetPage() {
    Form form = OpenForm("_LOGINAPP5");
    // It belongs to the page, so it goes when another form is opened.
    page->Add<BackKey>().Pressed.Add(this, &RegistManager::OpenLoginPage);
    PutEmail(form);
    message = &form.PutMessage();
    PutSender(form, form.Next(120), Key(IsAdultApp() ? "_Continue" : "_CONFIRMBUTTON"))
        .Clicked.Add(this, &RegistManager::Reset);
    form.PutLink(Key("_LOGINAPP8")).Clicked.Add(this, &RegistManager::OpenLoginPage);
    FinishForm(form);
}

// The first error found wins, so an empty address is reported as a missing field and not as an
// invalid one. Passwords are not trimmed: spaces count, both here and in the comparison with the
// confirmation. The keys are literals, so the view stays valid after the return.
std::string_view RegistManager::FindRegistrationError() const {
    const auto isBlank = [](const InputField* field) { return Trim(field->GetText()).empty(); };
    // Adults see the field for the last name as well, but may leave it empty.
    const bool needsLastName = !IsAdultApp();
    if (isBlank(firstName) || (needsLastName && isBlank(lastName)) || isBlank(email) || password->GetText().empty())
        return "_PFIARF";
    if (!IsValidEmail(TrimmedEmail(*email))) return "_Login_Error_InvalidEmail";
    if (IsKidsApp() && !IsValidKidsPassword(password->GetText())) return "_Login_Error_PasswordRequirements";
    if (!IsKidsApp() && !PasswordConditions(password->GetText()).AreMet()) return "_Login_Password_Unmet";
    if (confirmation->GetText() != password->GetText()) return "_Login_Error_PasswordConfirmation";
    if (!terms->IsOn()) return "_PCUATTC";
    // Asked last, so that mistakes in the form are shown even without a connection.
    return AppStartHook::Current().HasInternetConnection() ? "" : "_ICR";
}

void RegistManager::SignUp() {
    // From now on unmet conditions are crosses, until the next change of the password turns them
    // into circles again.
    if (!IsKidsApp()) ShowConditions(Shapes::Of(Shapes::Icon::Cross));
    if (ShowError(FindRegistrationError())) return;
    GlobalUIController::ShowLoadingLayer();  // and so nobody signs up twice
    const std::string first(Trim(firstName->GetText()));
    const std::string last(Trim(lastName->GetText()));
    const std::string region = AppStartHook::Current().GetCurrentRegion();
    const ELanguage language = Localization::Instance()->GetLanguage();
    // The two backends want the same facts in different shapes: for adults the language goes by
    // its name and the country in capitals, "de" as "DE"; for the others the language is a number
    // and the region goes as it is.
    if (IsAdultApp()) {
        MX_AdultAPIHandler::Instance()->RegisterNewUser({.email = TrimmedEmail(*email),
                                                         .password = password->GetText(),
                                                         .first_name = first,
                                                         .family_name = last,
                                                         .language = std::string(EnumName(language)),
                                                         .country = ToUpper(region)},
                                                        Receiver(this, &RegistManager::MXA_RegistrationResponse));
    } else {
        MolarixAPIHandler::Instance()->UserRegisterAccount({.first_name = first,
                                                            .last_name = last,
                                                            .email = TrimmedEmail(*email),
                                                            .molarix_id = {std::string(PlaceholderMXID)},
                                                            .password_input = password->GetText(),
                                                            .languageIndex = static_cast<int>(language),
                                                            .phoneNumber = std::string(PlaceholderPhoneNumber),
                                                            .device_id = UserAccount::GetDeviceID(),
                                                            .country = region,
                                                            .has_agreed_to_terms = true,
                                                            .has_agreed_to_marketing = marketing->IsOn()},
                                                           Receiver(this, &RegistManager::SignUpResponse));
    }
}

void RegistManager::ShowRegistrationComplete(const Receiver<PopupAnswer>& closed) {
    GlobalUIController::ShowErrorMessage(ThenContinue("_Login_Message_RegistrationComplete"), closed);
}

void RegistManager::SignUpResponse(const Reply<AccountInfo>& reply) {
    GlobalUIController::HideLoadingLayer();
    if (reply.Value()) {
        // The account is copied into the function, because KeepLogin may have to ask first and
        // call it long after this reply is gone.
        KeepLogin(reply.Value()->user_id, [this, account = *reply.Value()] { FinishSignUp(account); });
    } else if (reply.Failure().Why != Failure::Reason::Refused) {
        // The backend has not turned the registration down here, so another try may succeed.
        ShowError("_Login_Error_TryAgainLater");
    } else {
        // The whole text has to be equal, while the response for adults looks for its error
        // anywhere in the text.
        const bool isKnown = reply.Failure().Text == "An account already exists for this username.";
        ShowError(isKnown ? "_Login_Message_AccountExists" : "_REGISTFAIL");
    }
}

void RegistManager::FinishSignUp(const AccountInfo& account) {
    UserAccount::Instance()->SetUserAccountLoginData(account, true);
    ShowRegistrationComplete(Receiver(this, &RegistManager::TellRegistration));
}

void RegistManager::MXA_RegistrationResponse(const Reply<UserInfoResponseJSON>& reply) {
    GlobalUIController::HideLoadingLayer();
    if (reply.Value()) {
        // Nothing has to be closed here, so the event follows as soon as the account is stored.
        KeepLogin(reply.Value()->id, [this, user = *reply.Value()] {
            UserAccount::Instance()->SetUserAccountLoginData(user);
            Registered.Raise();
        });
    } else if (reply.Failure().Why != Failure::Reason::Refused) {
        ShowError("_Login_Error_TryAgainLater");
    } else {
        const bool isKnown = reply.Failure().Text.contains(MX_AdultAPIHandler::unauthorized_error_userExists);
        ShowError(isKnown ? "_Login_Message_AccountExists" : "_REGISTFAIL");
    }
}

// The password only has to be there. The rules for new ones are not applied, so a login with an
// older, simpler one still reaches the backend.
std::string_view RegistManager::FindLoginError() const {
    if (Trim(email->GetText()).empty() || password->GetText().empty()) return "_PFIARF";
    if (!IsValidEmail(TrimmedEmail(*email))) return "_Login_Error_InvalidEmail";
    return AppStartHook::Current().HasInternetConnection() ? "" : "_ICR";
}

void RegistManager::Login() {
    if (ShowError(FindLoginError())) return;
    GlobalUIController::ShowLoadingLayer();
    if (IsAdultApp()) {
        MX_AdultAPIHandler::Instance()->LoginUser({TrimmedEmail(*email), password->GetText()},
                                                  Receiver(this, &RegistManager::MXA_LoginResponse));
    } else {
        MolarixAPIHandler::Instance()->UserLoginAccount(TrimmedEmail(*email), password->GetText(),
                                                        Receiver(this, &RegistManager::LoginResponse));
    }
}

void RegistManager::LoginResponse(const Reply<AccountInfo>& reply) {
    GlobalUIController::HideLoadingLayer();
    if (!reply.Value()) {
        // Pairs what the backend says with the key to show. ShowRefusal compares the whole text,
        // so these have to match it to the full stop.
        static constexpr std::pair<std::string_view, std::string_view> refusals[] = {
            {"The username incorrect.", "_Login_Error_IncorrectUsernameLogin"},
            {"The password is incorrect.", "_Login_Error_IncorrectPasswordLogin"},
            {"Temporary account. The user has not registered in the app.", "_Login_Error_TempAccount"},
        };
        ShowRefusal(refusals, reply.Failure());
    } else if (reply.Value()->agreed_to_terms_on == WallTime()) {
        // A default time means that no consent is recorded. The account is only put aside here; it
        // is stored once TermsResponse has brought the updated one.
        waitingForTerms = *reply.Value();
        ShowAgreeTermsPopup();
    } else {
        KeepLogin(reply.Value()->user_id, [this, account = *reply.Value()] { FinishLogin(account); });
    }
}

void RegistManager::MXA_LoginResponse(const Reply<UserInfoResponseJSON>& reply) {
    GlobalUIController::HideLoadingLayer();
    if (reply.Value()) {
        KeepLogin(reply.Value()->id, [this, user = *reply.Value()] {
            UserAccount::Instance()->SetUserAccountLoginData(user);
            LoggedIn.Raise();
        });
    } else {
        static constexpr std::pair<std::string_view, std::string_view> refusals[] = {
            {MX_AdultAPIHandler::unauthorized_error_userNotFound, "_Login_Error_IncorrectUsernameLogin"},
            {MX_AdultAPIHandler::unauthorized_error_passwordIncorrect, "_Login_Error_IncorrectPasswordLogin"},
            {MX_AdultAPIHandler::unauthorized_error_userOrPasswordIncorrect, "_Login_Error_IncorrectLogin"},
        };
        ShowRefusal(refusals, reply.Failure());
    }
}

void RegistManager::ShowRefusal(std::span<const std::pair<std::string_view, std::string_view>> refusals,
                                const Failure& failure) {
    // A text that is not in the table, such as that of a broken connection, ends up as the request
    // to try again later.
    const auto found = std::ranges::find(refusals, failure.Text, [](const auto& refusal) { return refusal.first; });
    ShowError(found != refusals.end() ? found->second : "_Login_Error_TryAgainLater");
    // ShowError has just set errorKey, so this tells whether the password was the problem. If so,
    // it is selected from end to end, and the next key typed replaces it.
    if (errorKey != "_Login_Error_IncorrectPasswordLogin") return;
    password->Focus();
    password->Select(0, password->GetText().size());
}

void RegistManager::FinishLogin(const AccountInfo& account) {
    UserAccount::Instance()->SetUserAccountLoginData(account);
    GlobalUIController::ShowErrorMessage(ThenContinue("_Login_Message_LoginSuccess"),
                                         Receiver(this, &RegistManager::TellLogin));
}

// The popup borrows members of the form below. The boxes take over terms and marketing, and
// message moves to a label in the popup, so that ShowError and ForgetError work here unchanged.
// CloseTerms gives the message back.
void RegistManager::ShowAgreeTermsPopup() {
    const PopupPanel popup = PutPopupPanel(*this, {PopupWidth(GetBox()), 1120});
    termsPopup = popup.Ground.Object();
    termsPopup->Add<BackKey>().Pressed.Add(this, &RegistManager::CloseTerms);
    popup.Panel.Put<Label>(Along(Anchor::Top, 90, 40), Key("_Term_Title"), Texts::Heading).FitBetween(28, 48);
    Form form(popup.Panel.Put<Box>(Fill({.Left = 30, .Bottom = 190, .Right = 30, .Top = 140})));
    form.Spacing = 12;
    Ground(form).Put<Label>(form.Next(100), Key("_Term_Text"), Texts::Centered).FitBetween(28, 38);
    terms = &PutCheckBox(form, form.Next(88), Key("_Term_CheckBox2"));
    terms->Changed.Add(this, [this](bool) { ForgetError("_PCUATTC"); });
    privacy = &PutCheckBox(form, form.Next(88), Key("_Term_CheckBox3"));
    privacy->Changed.Add(this, [this](bool) { ForgetError("_Term_PrivacyMissing"); });
    marketing = &PutCheckBox(form, form.Next(88), Key("_Term_CheckBox1"));
    // The new label is put first, then exchange stores it in message and hands the old one to
    // messageBelow.
    messageBelow = std::exchange(message, &form.PutMessage());
    PutLegalLinks(form);
    // Each button gets half of the panel's width, with 40 at the outer edge and 10 at the middle,
    // which leaves 20 between the two. They lie in the 190 that the form above keeps free at the
    // bottom.
    const auto half = [](float from, float left, float right) {
        return Part({{from, 0}, {0.5f, 0}}, {.Left = left, .Bottom = 40, .Right = right, .Top = -160});
    };
    PutButton(popup.Panel, half(0, 40, 10), Key("_GenericPopup_Cancel"), Palette::Plum)
        .Clicked.Add(this, &RegistManager::CloseTerms);
    PutButton(popup.Panel, half(0.5f, 10, 40), Key("_CONFIRMBUTTON")).Clicked.Add(this, &RegistManager::UpdateTerms);
}

// Back to the form as it was.
void RegistManager::CloseTerms() {
    termsPopup->Destroy();
    // This has to come before ShowFieldError, which writes to message: the popup's own label is
    // going away with it. Clearing the error also empties errorKey, so a mistake made in the popup
    // does not count as repeated in the form.
    message = messageBelow;
    ShowFieldError("");
}

void RegistManager::UpdateTerms() {
    // Terms and privacy are both required, and the terms are complained about first. The marketing
    // box is a free choice and is just passed on.
    if (ShowError(!terms->IsOn() ? "_PCUATTC" : !privacy->IsOn() ? "_Term_PrivacyMissing" : "")) return;
    GlobalUIController::ShowLoadingLayer();
    MolarixAPIHandler::Instance()->AcceptTerms(waitingForTerms, marketing->IsOn(),
                                               Receiver(this, &RegistManager::TermsResponse));
}

void RegistManager::TermsResponse(const Reply<AccountInfo>& reply) {
    GlobalUIController::HideLoadingLayer();
    if (!reply.Value()) {
        // The popup stays open with its ticks, so confirming again repeats the request.
        ShowError("_Login_Error_TryAgainLater");
        return;
    }
    CloseTerms();
    // Goes on with the account from the reply and not with waitingForTerms, which still lacks the
    // consent.
    KeepLogin(reply.Value()->user_id, [this, account = *reply.Value()] { FinishLogin(account); });
}

// Calls keep at once if the same person is back or nothing is unsent. Otherwise it waits in
// keepLogin until the question is answered, and until then nothing of the new account is stored.
void RegistManager::KeepLogin(const std::string& userId, std::function<void()> keep) {
    std::vector<std::string> unsent;
    if (UserAccount::Instance()->IsSomebodyElse(userId)) unsent = AppStartHook::Current().FindUnsent();
    if (unsent.empty()) return keep();
    keepLogin = std::move(keep);
    AskToLose(unsent, Receiver(this, &RegistManager::LoseUnsentConfirm), Key("_Continue"));
}

void RegistManager::LoseUnsentConfirm(PopupAnswer answer) {
    // Taken out of the member before it is called, so no old login is left behind whatever the
    // answer. On a refusal it is dropped, and the form stays as it was.
    const std::function<void()> keep = std::exchange(keepLogin, {});
    if (answer == PopupAnswer::Confirm) keep();
}

void RegistManager::Reset() {
    const bool isOnline = AppStartHook::Current().HasInternetConnection();
    if (ShowError(!IsValidEmail(email->GetText()) ? "_Login_Error_InvalidEmail" : isOnline ? "" : "_ICR")) return;
    GlobalUIController::ShowLoadingLayer();
    // One receiver serves both backends, as both answer with a Reply<bool>.
    const Receiver answer(this, &RegistManager::ResetPasswordResponse);
    if (IsAdultApp()) {
        MX_AdultAPIHandler::Instance()->ResetPassword(TrimmedEmail(*email), answer);
    } else {
        MolarixAPIHandler::Instance()->ResetPassword(TrimmedEmail(*email), answer);
    }
}

void RegistManager::ResetPasswordResponse(const Reply<bool>& reply) {
    GlobalUIController::HideLoadingLayer();
    // There are three outcomes: no value means that the request failed, false that the address is
    // unknown, and true that it worked. Hence the test of the value itself before what it holds.
    if (!reply.Value()) {
        ShowError("_Login_Error_TryAgainLater");
    } else if (!*reply.Value()) {
        ShowError("_Login_Error_EmailNotFound");
    } else {
        // The login form opens with the address that was typed for the reset, because Clear has
        // saved it.
        OpenLoginPage();
        GlobalUIController::ShowTextAlert(Key("_LOGINAPP6"));
    }
}

// Text and errorKey change together here, as ForgetError and ShowError rely on the key to know
// what is on display. An empty key clears both.
void RegistManager::ShowFieldError(std::string_view key) {
    message->SetText(key.empty() ? Wording() : Key(std::string(key)));
    errorKey = key;
}

void RegistManager::ForgetError(std::string_view key) {
    if (errorKey == key) ShowFieldError("");
}

bool RegistManager::ShowError(std::string_view key) {
    // An empty key is a success and gets the other sound, so callers also pass the result of a
    // check that found nothing.
    GlobalSoundManager::PlayButtonSound(key.empty());
    // Compared before ShowFieldError overwrites errorKey. Sending an empty form twice sets
    // "_PFIARF" the first time and finds it again the second, so the message pops.
    if (!key.empty() && key == errorKey) UIAnimator::Pop(message->GetBox(), 0.5f, 1, 1.05f);
    ShowFieldError(key);
    if (!key.empty()) BringIntoView(*message);
    return !key.empty();
}

// The sprite for unmet conditions also decides their colour: a circle is grey, anything else
// counts as wrong and is red. If only the third condition fails, its row has a grey circle during
// typing and a red cross after SignUp, while the other three have green checks.
void RegistManager::ShowConditions(const Sprite& unmet) {
    const PasswordConditions now(password->GetText());
    const std::array areMet{now.CharacterCount, now.UpperCase, now.LowerCase, now.SpecialCharacters};
    const bool isWrong = unmet != Shapes::Circle();
    // Runs over the rows and not over areMet, so it does nothing where a form has none.
    for (std::size_t i = 0; i < conditions.size(); ++i) {
        using namespace CorporateColors;
        const Color color = areMet[i] ? ZendaRebrandColours::darkGreen
                            : isWrong ? brivonRed
                                      : ZendaRebrandColours::grey;
        conditions[i].Mark->Sprite = areMet[i] ? Shapes::Of(Shapes::Icon::Check) : unmet;
        conditions[i].Mark->Tint = conditions[i].Text->Tint = color;
    }
}

}  // namespace App
