/*
 * Finds out after the sign-in whether the adult is insured, and offers the insurance if not.
 * InsuranceCheck asks the backend for the status; for the insured it fetches the policy, for
 * others it waits for a quiet moment and opens InsurancePage. The page checks its fields, sends
 * them and raises Closed once the customer has been created or the offer skipped, upon which the
 * stack closes it. Both ways to a policy end in KeepPolicy, which writes it to the shared
 * UserAccount. How often somebody has skipped is kept in the settings and limits further offers.
 */
#include "app/menu/InsurancePage.h"

#include "app/account/LoginRules.h"
#include "app/account/MX_AdultAPIHandler.h"
#include "app/account/UserAccount.h"
#include "app/menu/Row.h"
#include "app/session/MXConnectUI.h"
#include "app/shell/AppStartHook.h"
#include "app/shell/DateField.h"
#include "app/shell/Form.h"
#include "app/shell/GlobalSoundManager.h"
#include "app/shell/GlobalUIController.h"
#include "app/shell/LoadingOverlay.h"
#include "app/shell/Services.h"
#include "app/shell/SplashScreen.h"
#include "app/shell/WallClock.h"
#include "engine/core/Text.h"
#include "engine/core/TimeText.h"
#include "engine/core/Waits.h"
#include "engine/storage/Setting.h"
#include "engine/ui/BackKey.h"
#include "engine/ui/Look.h"
#include "engine/ui/PageStack.h"
#include "engine/ui/Sender.h"

namespace App {

namespace {

constexpr int MostSkips = 3;
constexpr auto PauseAfterSkip = std::chrono::days(30);
constexpr Duration TimeToFindBrush = std::chrono::seconds(10);  // which may be running

struct Skips {
    Setting<int> Count{Services::Current().Settings, "insRegSkipCount"};
    Setting<WallTime> Last{Services::Current().Settings, "lastInsRegSkip"};

    // Who has not skipped yet is asked at once. After the first and second skip there are 30 days
    // of rest: skipped on 1 March, the offer may return after 31 March. The third skip ends it for
    // good.
    bool AllowAsking() const { return Count == 0 || (Count < MostSkips && Now() > Last.Get() + PauseAfterSkip); }
};

void KeepPolicy(const CreateCustomerResponse& customer) {
    UserAccount::InsuranceDetails& insurance = UserAccount::Instance()->insurance;
    insurance.bs_customer_id = customer.bs_customer_id;
    insurance.subscription_id = customer.subscription_id;
    insurance.policy_id = customer.policy_id;
}

}  // namespace

void InsurancePage::OnCreated() {
    const AccountInfo& account = UserAccount::Instance()->GetAccountInfo();
    // The back key counts as a skip too, and so uses up one of the three.
    Object().Add<BackKey>().Pressed.Add(this, &InsurancePage::Skip);
    Put<Image>(Fill(), Palette::Mist);
    Put<Label>(Row(50, 110, 60), Key("_Insurance_Header"), Texts::Title).FitBetween(32, 64);
    Form form(Put<Box>(Fill({.Bottom = 30, .Top = 170})));
    form.PutText(Key("_Insurance_Text"), Texts::Centered);
    form.PutNames(firstName, lastName);
    firstName->SetText(account.first_name);
    lastName->SetText(account.last_name);
    email = &form.PutField(Key("_EMAIL"), InputField::Kind::Email);
    email->SetText(UserAccount::Instance()->GetPlayerEmail());
    form.PutText(Key("_Insurance_Birthday"));
    birthday = &Ground(form).Put<DateField>(form.Next(104));
    message = &form.PutMessage();
    for (InputField* field : {firstName, lastName, email}) field->Changed.Add(this, &InsurancePage::CheckAgain);
    birthday->Changed.Add(this, &InsurancePage::CheckAgain);
    PutSender(form, form.Next(140), Key("_Insurance_Send")).Clicked.Add(this, &InsurancePage::Send);
    PutButton(form, form.Next(120), Key("_RateAppPopup_SkipButton"), Palette::Plum)
        .Clicked.Add(this, &InsurancePage::Skip);
}

Wording InsurancePage::FindFault() const {
    // The order here is the order in the message. Blanks alone count as nothing filled in.
    const std::pair<const char*, bool> fields[] = {{"_FN", !Trim(firstName->GetText()).empty()},
                                                   {"_LN", !Trim(lastName->GetText()).empty()},
                                                   {"_EMAIL", !Trim(email->GetText()).empty()},
                                                   {"_Insurance_Birthday", birthday->GetDate().has_value()}};
    Wording missing;
    for (const auto& [name, isThere] : fields) {
        if (isThere) continue;
        // The list grows by wrapping what is there already: without a last name and a birthday,
        // the first is taken as it is and the second is joined to it with a comma.
        missing = missing.IsEmpty() ? Key(name) : Wording("%1, %2").With("%1", missing).With("%2", Key(name));
    }
    if (!missing.IsEmpty()) return Key("_Insurance_Missing").With("%#FIELDS#%", missing);
    // The form of the address is looked at only when no field is empty, so that one kind of fault
    // is told at a time.
    return IsValidEmail(Trim(email->GetText())) ? Wording() : Key("_Login_Error_InvalidEmail");
}

// What has been said goes as soon as it is no longer true.
void InsurancePage::CheckAgain() {
    // As long as there is no message, typing brings none up; the first complaint comes from Send.
    // Afterwards each change checks anew, which also clears an answer of the backend.
    if (!message->GetText().empty()) message->SetText(FindFault());
}

void InsurancePage::Send() {
    const Wording fault = FindFault();
    GlobalSoundManager::PlayButtonSound(fault.IsEmpty());
    // Without a fault this is empty and wipes the message of an earlier try.
    message->SetText(fault);
    BringIntoView(*message);
    if (!fault.IsEmpty()) return;
    LoadingOverlay::Show();
    // The birthday can be dereferenced here because FindFault has just reported nothing missing.
    // Texts are trimmed as they were for the check.
    MX_AdultAPIHandler::Instance()->CreateInsurancePolicy(
        {.first_name = std::string(Trim(firstName->GetText())),
         .family_name = std::string(Trim(lastName->GetText())),
         .email = std::string(Trim(email->GetText())),
         .DOB = ToWallText(std::chrono::local_days(*birthday->GetDate())).substr(0, 10),
         .country = AppStartHook::Current().GetCurrentRegion()},
        Receiver(this, &InsurancePage::CustomerAnswered));
}

void InsurancePage::CustomerAnswered(const Reply<CreateCustomerResponse>& reply) {
    // Comes before the outcome is looked at, since a failure leaves the page open for another try.
    LoadingOverlay::Hide();
    if (!reply.Value()) {
        const bool isRefused = reply.Failure().Why == Failure::Reason::Refused;
        return message->SetText(Key(isRefused ? "_Insurance_Refused" : "_Login_Error_TryAgainLater"));
    }
    KeepPolicy(*reply.Value());
    GlobalUIController::ShowTextAlert(Key("_Insurance_Sent"));
    // Comes last, because the listener closes this page.
    Closed.Raise();
}

void InsurancePage::Skip() {
    GlobalSoundManager::PlayButtonSound(true);
    Skips skips;
    skips.Count = skips.Count + 1;
    skips.Last = Now();
    Closed.Raise();
}

void InsuranceCheck::OnStart() {
    const std::string region = AppStartHook::Current().GetCurrentRegion();
    if (region != "DE" && region != "AT") return;
    MX_AdultAPIHandler::Instance()->GetInsuranceStatus(Receiver(this, &InsuranceCheck::StatusAnswered));
}

void InsuranceCheck::StatusAnswered(const Reply<UserEligibility>& reply) {
    MX_AdultAPIHandler& backend = *MX_AdultAPIHandler::Instance();
    if (!reply.Value()) {
        // Counts down from 3 and tests the value before, so the first request can be followed by
        // three more. PolicyAnswered draws on the same number: after two failed status requests,
        // one retry is left for the policy.
        if (attemptsRemaining-- > 0) backend.GetInsuranceStatus(Receiver(this, &InsuranceCheck::StatusAnswered));
    } else if (reply.Value()->user_is_insured) {
        backend.GetInsurancePolicyDetails(Receiver(this, &InsuranceCheck::PolicyAnswered));
    } else if (Skips().AllowAsking()) {
        StartRoutine(OfferInsurance());
    }
}

Task<> InsuranceCheck::OfferInsurance() {
    co_await GameTime(TimeToFindBrush);
    // Looked at again until everything holds at once. As long as there is no MXConnectUI, that
    // counts as busy, so the offer waits for it as well.
    co_await Until([this] {
        const MXConnectUI* brush = MXConnectUI::Instance();
        const bool isBusy = brush == nullptr || brush->IsBackgroundBrushing() || brush->IsPopupActive();
        return !isBusy && pages.Count() == 1 && !SplashScreen::IsShown() && !GlobalUIController::IsAlertShown();
    });
    pages.OpenOver([this](Box& page) {
        // Sending and skipping both arrive here through Closed.
        page.Put<InsurancePage>(Fill()).Closed.Add(&pages, [this, &page] { pages.Close(page); });
    });
}

void InsuranceCheck::PolicyAnswered(const Reply<CreateCustomerResponse>& reply) {
    if (reply.Value()) {
        KeepPolicy(*reply.Value());
    } else if (attemptsRemaining-- > 0) {
        MX_AdultAPIHandler::Instance()->GetInsurancePolicyDetails(Receiver(this, &InsuranceCheck::PolicyAnswered));
    }
}

}  // namespace App
