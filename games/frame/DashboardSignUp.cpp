/*
 * Shows one form at a time, to sign up, to log in or to say that it is done, and sends what was
 * typed to the dashboard's backend. Each handler checks the fields, packs them as JSON and starts
 * Send, which looks the answer up in a table and shows the text that belongs to it. OpenForm
 * replaces the page and carries the email over; the opener then sets the fields that its handlers
 * read. So a handler must only run while its own form is open.
 */
#include "games/frame/DashboardSignUp.h"

#include <array>
#include <utility>
#include <vector>

#include "app/account/AccountInfo.h"
#include "app/account/BackendClient.h"
#include "app/account/LegalLink.h"
#include "app/account/MolarixAPIHandler.h"
#include "app/account/UserAccount.h"
#include "app/shell/BlinkAnimator.h"
#include "app/shell/CorporateColors.h"
#include "app/shell/GlobalSoundManager.h"
#include "app/shell/Localization.h"
#include "app/shell/Services.h"
#include "engine/core/EnumName.h"
#include "engine/core/Text.h"
#include "engine/device/Phone.h"
#include "engine/ui/PageStack.h"
#include "engine/ui/Sender.h"
#include "games/frame/ChildStore.h"
#include "games/frame/WorldGame.h"

namespace App {

// Bodies of requests, as the dashboard names them.

struct DashboardSignUpBody {
    // The members are named like the keys in the JSON text, so renaming one changes the request.
    std::string first_name;
    std::string last_name;
    std::string email;
    // A list in spite of its name: one entry for each brush.
    std::vector<std::string> molarix_id;
    std::string password_input;
    // The number of the language in its enum. Changing the order there changes what the backend is
    // told.
    int languageIndex;
    std::string phoneNumber;
    std::string device_id;
};
// Only what is listed here is written, so a new member has to be added here too.
JSON_RECORD(DashboardSignUpBody, first_name, last_name, email, molarix_id, password_input, languageIndex, phoneNumber,
            device_id)

struct DashboardLoginBody {
    std::string login_email;
    std::string login_password;
};
JSON_RECORD(DashboardLoginBody, login_email, login_password)

struct DashboardResetBody {
    std::string login_email;
};
JSON_RECORD(DashboardResetBody, login_email)

namespace {

constexpr std::string_view SignUpPath = "/api/authenticate/register";
constexpr std::string_view LoginPath = "/dashboard/authenticate";
constexpr std::string_view ResetPath = "/dashboard/reset";

// What it says, and what that means to parents.
struct Answer {
    std::string_view Path;
    std::string_view Body;
    std::string_view Text;
    bool IsGood = false;
};
// An answer is known by its path and its whole text, spaces included. The path is needed because
// the same text means different things: "failure" is a failed registration on one path and a wrong
// login on another. Whatever is not in here ends as "try again later".
constexpr std::array Answers{
    Answer{SignUpPath, R"({"response": "success"})", "_CYEATAPF", true},
    Answer{SignUpPath, R"({"response": "email exists"})", "_Login_Message_AccountExists"},
    Answer{SignUpPath, R"({"response": "failure"})", "_REGISTFAIL"},
    Answer{LoginPath, R"({"response": "success"})", "_Login_Message_LoginSuccess", true},
    Answer{LoginPath, R"({"response": "failure"})", "_Login_Error_IncorrectLogin"},
    Answer{ResetPath, R"({"response": "success"})", "_LOGINAPP6", true},
    Answer{ResetPath, R"({"response": "unknown user"})", "_Login_Error_EmailNotFound"},
};

void OpenDashboard() {
    const std::string language(EnumName(Localization::Instance()->GetLanguage()));
    Services::Current().Phone.OpenLink(MolarixAPIHandler::GetMultiRedirectLink("parents_dashboard", language));
}

}  // namespace

// Only the first guess at what is wanted; links lead from each form to the other.
void DashboardSignUp::OnCreated() {
    Put<Image>(Fill(), Palette::Sky);
    UserAccount::Instance()->IsDeviceRegistered() ? OpenLogin() : OpenSignUp();
}

Form DashboardSignUp::OpenForm(std::string title) {
    // Has to happen before the page goes, as the field goes with it. Setting the pointer to null
    // keeps the next call from reading a field that is gone, as the closing page has no email of
    // its own.
    if (email != nullptr) typedEmail = std::exchange(email, nullptr)->GetText();
    // With the page go all its fields, so the other pointers are of no use until the opener sets
    // them again.
    if (page) page->Destroy();
    Box& box = Put<Box>(Fill({.Top = 20}));
    page = box.Object();
    Form form(box);
    form.PutText(Key(std::move(title)), Texts::Centered);
    return form;
}

// Fills in what was typed on the form before. It doesn't set the member; the caller does that,
// after OpenForm has emptied it.
InputField& DashboardSignUp::PutEmail(Form& form) {
    InputField& field = form.PutField(Key("_EMAIL"), InputField::Kind::Email);
    field.SetText(typedEmail);
    return field;
}

void DashboardSignUp::OpenSignUp() {
    Form form = OpenForm("_SUTPFTMYCTP");
    form.PutNames(firstName, lastName);
    email = &PutEmail(form);
    password = &form.PutPassword(Key("_PASSWORD"));
    Box& row = Ground(form).Put<Box>(form.Next(104));
    // The "+44" is a hint and not a text, so the field counts as empty until FindCountry or
    // somebody fills it.
    countryCode = &PutInputField(row, Part({{0, 0}, {0.28f, 1}}), "+44");
    phone = &PutInputField(row, Part({{0.3f, 0}, {0.7f, 1}}), Key("_PHONE"));
    terms = &PutCheckBox(form, form.Next(88), Key("_IHATPTAC"));
    message = &form.PutMessage();
    // Whatever was complained about, such as the missing consent, disappears once the box is
    // touched.
    terms->Changed.Add(message, [this](bool) { message->SetText(""); });
    PutSender(form, form.Next(120, 560), Key("_CONFIRMBUTTON")).Clicked.Add(this, &DashboardSignUp::SignUp);
    form.PutLink(Key("_Login_Button_AlreadyRegistered")).Clicked.Add(this, &DashboardSignUp::OpenLogin);
    PutLegalLinks(form);
    // Comes last because the routine picks up the field for the country code, which must exist by
    // then.
    StartRoutine(FindCountry());
}

void DashboardSignUp::OpenLogin() {
    Form form = OpenForm("_LOGINAPP8");
    email = &PutEmail(form);
    password = &form.PutPassword(Key("_PASSWORD"));
    message = &form.PutMessage();
    PutSender(form, form.Next(120, 560), Key("_CONFIRMBUTTON")).Clicked.Add(this, &DashboardSignUp::LogIn);
    form.PutLink(Key("_Login_Button_ForgotPassword")).Clicked.Add(this, &DashboardSignUp::Reset);
    form.PutLink(Key("_Login_RegisterHeader")).Clicked.Add(this, &DashboardSignUp::OpenSignUp);
    form.PutLink(Key("_ParentsMenu_OpenDashboard")).Clicked.Add(this, OpenDashboard);
}

// Nobody has to type what the phone's place tells. What somebody has typed meanwhile stays.
Task<> DashboardSignUp::FindCountry() {
    // Held by a Ref because parents may go to the login while the answer is under way. The field
    // is destroyed then, and the check below finds the reference empty.
    const Ref<InputField> field = countryCode;
    const Reply<std::string> reply = co_await AskBackend(
        {.Url = Services::Current().BackendUrl + "/location/json/?fields=2", .Timeout = timeoutLimit});
    // A failed request, a text that isn't JSON and a missing member all end in no country. The
    // field then stays empty, which FindFault accepts.
    const auto document = reply.Value() ? JsonDocument::Parse(*reply.Value()) : std::nullopt;
    const auto country = document ? document->Root().Member("countryCode").AsText() : std::nullopt;
    if (country && field && field->GetText().empty()) field->SetText(DashboardForm::CountryCodeOf(*country));
}

void DashboardSignUp::SignUp() {
    // Names, email and numbers lose the blanks around them, but the password is taken as typed,
    // since blanks may belong to it. The email is put in small letters here, in LogIn and in
    // Reset, so that all three name the same account.
    const DashboardForm typed{.FirstName = std::string(Trim(firstName->GetText())),
                              .LastName = std::string(Trim(lastName->GetText())),
                              .Email = ToLower(Trim(email->GetText())),
                              .Password = password->GetText(),
                              .CountryCode = std::string(Trim(countryCode->GetText())),
                              .Phone = std::string(Trim(phone->GetText())),
                              .AcceptsTerms = terms->IsOn()};
    if (const std::string_view fault = typed.FindFault(); !fault.empty()) return Say(fault);
    const std::vector<std::string> brushes = ChildStore::Instance()->GetBrushes();
    // At least one own brush is needed, even where the game sends all of them further down.
    const std::vector<std::string> ownBrushes = BrushesAmong(brushes);
    if (ownBrushes.empty()) return Say("_ParentsMenu_NoBrushYet");
    const WorldGameParts& game = WorldGame::Instance()->GetParts();
    // Some games want a round to have been played first, by whichever child.
    if (game.DashboardNeedsGame && ChildStore::Instance()->GetTotalGamesForAllProfiles() == 0) {
        return Say("_PPALOGBYR");
    }
    StartRoutine(
        Send(std::string(SignUpPath),
             ToJson(DashboardSignUpBody{.first_name = typed.FirstName,
                                        .last_name = typed.LastName,
                                        .email = typed.Email,
                                        .molarix_id = game.DashboardTakesAllBrushes ? brushes : ownBrushes,
                                        .password_input = typed.Password,
                                        .languageIndex = static_cast<int>(Localization::Instance()->GetLanguage()),
                                        .phoneNumber = typed.PhoneNumber(),
                                        .device_id = UserAccount::GetDeviceID()})));
}

void DashboardSignUp::LogIn() {
    // Only asks for something in both fields. The rules for a new password aren't applied; the
    // backend decides whether it fits.
    if (email->GetText().empty() || password->GetText().empty()) return Say("_PFIARF");
    StartRoutine(
        Send(std::string(LoginPath), ToJson(DashboardLoginBody{ToLower(Trim(email->GetText())), password->GetText()})));
}

// Needs the email alone. The login form stays open, so that parents can log in after the reset.
void DashboardSignUp::Reset() {
    if (email->GetText().empty()) return Say("_Login_Error_InvalidEmail");
    StartRoutine(Send(std::string(ResetPath), ToJson(DashboardResetBody{ToLower(Trim(email->GetText()))})));
}

// Path and text are taken by value, as the routine goes on after its caller has returned.
Task<> DashboardSignUp::Send(std::string path, std::string body) {
    // Checked before the loading layer is shown, so that this way out has nothing to hide again.
    if (!AppStartHook::Current().HasInternetConnection()) co_return Say("_ICR");
    GlobalUIController::ShowLoadingLayer();  // and so nobody signs up twice
    const Reply<std::string> reply = co_await AskBackend({.Method = HttpRequest::Kind::Post,
                                                          .Url = Services::Current().BackendUrl + path,
                                                          .Headers = {{"Content-Type", "application/json"}},
                                                          .Body = std::move(body),
                                                          .Timeout = timeoutLimit});
    // Comes before the answer is looked at, so that the layer is gone on each way out below.
    GlobalUIController::HideLoadingLayer();
    const auto answer = std::ranges::find_if(Answers, [&](const Answer& known) {
        // Without a reply no entry matches, so a timeout is treated like an unknown answer.
        return known.Path == path && reply.Value() && known.Body == *reply.Value();
    });
    if (answer == Answers.end()) co_return Say("_Login_Error_TryAgainLater");
    // Only a finished registration replaces the form. A good login or reset leaves it open and
    // shows its message there.
    if (path == SignUpPath && answer->IsGood) co_return ShowDone(std::string(answer->Text));
    Say(answer->Text, answer->IsGood);
    if (path == LoginPath && answer->IsGood) OpenDashboard();
}

// In place of the form, which nobody needs again.
void DashboardSignUp::ShowDone(std::string text) {
    GlobalSoundManager::PlayButtonSound(true);
    // The key from the table becomes the title. It is passed by value, as the old page is
    // destroyed on the way.
    Form form = OpenForm(std::move(text));
    PutNubo(form, form.Next(480), "cheering");
    PutButton(form, form.Next(120, 560), Key("_GenericText_OK")).Clicked.Add(this, [this] {
        GlobalSoundManager::PlayButtonSound(true);
        // Closes the stack of pages that this one lies in, not just the form.
        Object().GetAbove<PageStack>()->Close();
    });
}

// Sound and colour both follow isGood. The message must belong to the form that is open now.
void DashboardSignUp::Say(std::string_view key, bool isGood) {
    GlobalSoundManager::PlayButtonSound(isGood);
    message->Tint = isGood ? CorporateColors::ZendaRebrandColours::darkGreen : CorporateColors::brivonRed;
    message->SetText(Key(std::string(key)));
    // The message stands below the fields and could be out of sight on a small screen.
    BringIntoView(*message);
}

}  // namespace App
