/*
 * Shows a family's points and what they are worth, and leads a parent through redeeming them.
 * OnCreated lays out the page with placeholders and disabled buttons, and the summary that OnStart
 * asks for fills in the values and enables them. Redeeming goes from the threshold check through
 * the age question and the confirmation popup to the request, and its result loads the summary
 * anew. The chosen method is kept in selectedMethod between these steps, since each of them
 * answers later through a callback.
 */
#include "app/menu/RewardsMenu.h"

#include <fmt/format.h>

#include <cmath>

#include "app/account/MolarixAPIHandler.h"
#include "app/account/UserAccount.h"
#include "app/menu/MainMenuController.h"
#include "app/menu/Row.h"
#include "app/shell/BlinkAnimator.h"
#include "app/shell/CorporateColors.h"
#include "app/shell/GlobalSoundManager.h"
#include "app/shell/GlobalUIController.h"
#include "app/shell/LoadingOverlay.h"
#include "app/shell/PopupPanel.h"
#include "app/shell/Services.h"
#include "app/shell/UIAnimator.h"
#include "engine/core/Text.h"
#include "engine/device/Phone.h"
#include "engine/graphics/Pictures.h"
#include "engine/ui/BackKey.h"
#include "engine/ui/Look.h"
#include "engine/ui/SameSize.h"
#include "engine/ui/Sender.h"

namespace App {

namespace {

constexpr float Margin = 30;
constexpr int molarixRedeemThreshold = 50;
constexpr const char* QuestionsAndAnswers = "https://shop.molarix.example/pages/faq";

// Asks for no more than an @ and no space; spaces around the address have to be trimmed before.
bool IsValidPayPalAddress(std::string_view email) {
    return email.contains('@') && !email.contains(' ');
}

}  // namespace

std::string RewardValueText(const RewardStatement::redeemType& option) {
    static constexpr std::pair<std::string_view, std::string_view> symbols[] = {
        {"EUR", "€"}, {"GBP", "£"}, {"USD", "$"}};
    std::string text = fmt::format("{}", std::nearbyint(static_cast<double>(option.amount) * 100) / 100);
    // Only euros get a decimal comma, so 2.5 is written as €2,5 but as $2.5.
    if (option.currency == "EUR") Replace(text, ".", ",");
    for (const auto& [currency, symbol] : symbols) {
        if (currency == option.currency) return std::string(symbol) + text;
    }
    // Currencies without a symbol in the table keep their code in front, as in CHF 5.
    return option.currency + " " + text;
}

void RewardsMenu::OnCreated() {
    using namespace CorporateColors;
    Put<Label>(Row(0, 90, Margin), Key("_RewardsPage_SubHeader"), Texts::Heading, molarixOrange).FitBetween(28, 46);
    Image& total = PutPanel(*this, Row(110, 240, Margin));
    total.Put<Image>(At(Anchor::Left, {50, 0}, {170, 170}), GetPicture("rewards/coins-many")).KeepsAspect = true;
    total
        .Put<Label>(Part({{0, 0.58f}, {1, 0.36f}}, {.Left = 250, .Right = 170}), Key("_RewardsPage_Points_Title"),
                    Texts::Body)
        .FitBetween(28, 38);
    points = &total.Put<Label>(Part({{0, 0.08f}, {1, 0.5f}}, {.Left = 250, .Right = 170}), "---",
                               TextStyle{.Size = 90, .IsBold = true});
    PutIconButton(total, At(Anchor::Right, {-36, 0}, {110, 110}), GetPicture("icons/question")).Clicked.Add(this, [] {
        GlobalSoundManager::PlayButtonSound(true);
        Services::Current().Phone.OpenLink(QuestionsAndAnswers);
    });

    Put<Label>(Row(380, 80, Margin), Key("_RewardsPage_Redeem_Header"), Texts::Heading).FitBetween(28, 42);
    constexpr std::array names = {"_RewardsPage_Option_Molarix", "_RewardsPage_Option_PayPal"};
    SameSize texts;
    // The index stands for the method throughout: it is cast to RedemptionType for the button, and
    // it finds the entry in options and in the statement's redeem_options. A change of the order
    // here has to be made in all of them.
    for (std::size_t i = 0; i < names.size(); ++i) {
        Image& row = PutPanel(*this, Row(480 + 200 * static_cast<float>(i), 180, Margin));
        texts.Fit(row.Put<Label>(Part({{0, 0.5f}, {0.5f, 0.42f}}, {.Left = 44}), Key(names[i]), Texts::Body), 28, 36);
        Label& value = row.Put<Label>(Part({{0, 0.06f}, {0.5f, 0.46f}}, {.Left = 44}), "----",
                                      TextStyle{.Size = 56, .IsBold = true});
        Button& redeem =
            PutButton(row, At(Anchor::Right, {-36, 0}, {340, 116}), Key("_RewardsPage_ButtonLabel_Redeem"));
        // The key serves as the name of the button because both buttons bear the same text; tests
        // tap them by it.
        redeem.Object().Name = names[i];
        redeem.Clicked.Add(this, [this, i] { ButtonAction_Redeem(static_cast<RedemptionType>(i)); });
        redeem.IsInteractable = false;  // until the points are known
        options.push_back({&value, &redeem});
    }
    info = &Put<Label>(Row(900, 200, Margin), Key("_RewardsPage_Info_Text_1"), Texts::Centered, brivonBlue);
    info->FitBetween(28, 36);
    float top = 1110;
    if (UserAccount::Instance()->IsReferralReady()) {
        PutButton(*this, Row(top, 110, 100), Key("_SettingsPage_Account_ReferralButton"), Palette::Plum)
            .Clicked.Add(this, [] { MainMenuController::Instance()->FollowLink(MenuLink::ReferAFriend); });
        top += 130;
    }
    constexpr float figure = 330;
    // The figure is left out where it would run into what is above it. It needs a height of 1110 +
    // 330 = 1440 units, or 1570 with the referral button.
    if (GetBox().GetSize().Y < top + figure) return;
    Image& nubo = PutNubo(*this, At(Anchor::Bottom, {0, 10}, {figure * 1.09f, figure}), "cheering");
    nubo.CatchesTouches = false;
    UIAnimator::Bounce(nubo.GetBox(), {0, 1}, 1.8f, 10);
}

// Offline the page keeps its dashes and its disabled buttons, for nothing but a summary enables
// them.
void RewardsMenu::OnStart() {
    if (AppStartHook::Current().HasInternetConnection()) {
        GetRewardsSummary();
    } else {
        GlobalUIController::ShowInternetConnectionError();
    }
}

void RewardsMenu::GetRewardsSummary() {
    LoadingOverlay::Show();
    MolarixAPIHandler::Instance()->RetrieveRewardsSummary(Receiver(this, &RewardsMenu::UpdateRewardsStatus));
}

void RewardsMenu::UpdateRewardsStatus(const Reply<RewardStatement>& reply) {
    // Comes before the check of the reply, or a failed request would leave the overlay over the
    // page.
    LoadingOverlay::Hide();
    if (!reply.Value()) return;
    statement = *reply.Value();
    points->SetText(std::to_string(statement.available));
    // Either list may be the shorter one. A row for which the backend sends no option stays
    // disabled at its dashes.
    for (std::size_t i = 0; i < std::min(options.size(), statement.redeem_options.size()); ++i) {
        options[i].Value->SetText(RewardValueText(statement.redeem_options[i]));
        options[i].Redeem->IsInteractable = true;
    }
}

void RewardsMenu::ButtonAction_Redeem(RedemptionType method) {
    const bool isPayPal = method == RedemptionType::PAYPAL;
    // The minimum for PayPal comes with the statement, the other one is fixed here. Having exactly
    // the threshold is enough: 50 points pass, 49 don't.
    const int threshold = isPayPal ? statement.minimum_points_for_paypal : molarixRedeemThreshold;
    const bool isEnough = statement.available >= threshold;
    GlobalSoundManager::PlayButtonSound(isEnough);
    if (!isEnough) {
        // A refusal is told in the info text of the page itself, and nothing has been chosen or
        // sent by then.
        info->Tint = CorporateColors::brivonRed;
        info->SetText(Key(isPayPal ? "_RewardsPage_Redeem_Fail_PlayPal_Min" : "_RewardsPage_Redeem_Fail_Molarix_Min")
                          .With("#$PTS$#", std::to_string(threshold)));
        return;
    }
    selectedMethod = method;
    GlobalUIController::GenericAgeRequest(Receiver(this, &RewardsMenu::RewardsAgeGateReturn));
}

// A parent's yes opens the popup; after a no the page simply stays as it was.
void RewardsMenu::RewardsAgeGateReturn(bool isAdult) {
    if (isAdult) ShowConfirmationPopup();
}

void RewardsMenu::ShowConfirmationPopup() {
    const bool isPayPal = selectedMethod == RedemptionType::PAYPAL;
    const PopupPanel popup = PutPopupPanel(*this, {PopupWidth(GetBox()), isPayPal ? 700.0f : 520.0f});
    // Kept so that RedeemResult can close the popup, if Cancel or the back key hasn't done so by
    // then.
    confirmPopup = popup.Ground.Object();
    confirmPopup->Add<BackKey>().Pressed.Add(&popup.Ground.Object(), &GameObject::Destroy);
    // Read from the label, so that the question names the very amount that the row shows.
    const std::string value = options[static_cast<std::size_t>(selectedMethod)].Value->GetText();
    const Wording question = Key(isPayPal ? "_RewardsPage_Redeem_ConfirmationPopup_PayPalText"
                                          : "_RewardsPage_Redeem_ConfirmationPopup_MolarixText")
                                 .With("#NaN#", value);
    popup.Panel.Put<Label>(Row(50, 260, Margin), question, Texts::Centered).FitBetween(28, 40);
    // The field of an earlier popup went with it. Null also tells the confirmation that no address
    // has to be typed, and the account's own is taken.
    emailField = nullptr;
    if (isPayPal) {
        popup.Panel
            .Put<Label>(Row(320, 60, Margin), Key("_RewardsPage_Redeem_ConfirmationPopup_ConfirmEmail"),
                        Texts::Centered)
            .FitBetween(28, 34);
        emailField = &PutInputField(popup.Panel, Row(390, 110, Margin), Key("_EMAIL"), InputField::Kind::Email);
    }
    PutButton(popup.Panel, At(Anchor::Bottom, {-195, 40}, {360, 116}), Key("_GenericPopup_Cancel"), Palette::Plum)
        .Clicked.Add(&popup.Ground.Object(), &GameObject::Destroy);
    PutSender(popup.Panel, At(Anchor::Bottom, {195, 40}, {360, 116}), Key("_GenericPopup_Confirm"))
        .Clicked.Add(this, &RewardsMenu::ButtonAction_ConfirmRedeemRequest);
}

void RewardsMenu::ButtonAction_ConfirmRedeemRequest() {
    std::string email = UserAccount::Instance()->GetPlayerEmail();
    if (emailField != nullptr) {
        email = Trim(emailField->GetText());
        // The popup stays open for the address to be corrected. This has to come before isSending
        // is set, which only a result clears: a rejected address would otherwise block every later
        // try.
        if (!IsValidPayPalAddress(email)) return;
    }
    if (std::exchange(isSending, true)) return;  // money is paid once
    LoadingOverlay::Show();
    MolarixAPIHandler::Instance()->RedeemRewards(selectedMethod, email, Receiver(this, &RewardsMenu::RedeemResult));
}

void RewardsMenu::RedeemResult(const Reply<bool>& reply) {
    // Cleared after a failure too, so that the parent can try again.
    isSending = false;
    LoadingOverlay::Hide();
    // The popup may be gone already, as it can be closed while the request is under way.
    if (confirmPopup) confirmPopup->Destroy();
    info->Tint = reply.Value() ? CorporateColors::vantrelGreen : CorporateColors::brivonRed;
    info->SetText(Key(!reply.Value()                             ? "_ServerResponse_Error_Generic"
                      : selectedMethod == RedemptionType::PAYPAL ? "_RewardsPage_Redeem_Success_PayPal"
                                                                 : "_RewardsPage_Redeem_Success_Molarix"));
    // The points are fetched rather than reckoned here, so that the page shows the backend's count
    // whatever became of the request.
    GetRewardsSummary();
}

}  // namespace App
