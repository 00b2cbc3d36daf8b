#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "app/account/AdultRecords.h"
#include "app/account/BackendClient.h"

namespace App {

// Speaks with the backend of the adults' edition, for the account that is signed in.
//
// A refusal comes with the backend's own words; those that somebody has to understand are below.
class MX_AdultAPIHandler final : public BackendClient<MX_AdultAPIHandler> {
public:
    static constexpr std::string_view unauthorized_error_userExists = "user already exists with email:";
    static constexpr std::string_view unauthorized_error_userOrPasswordIncorrect = "username and password incorrect";
    static constexpr std::string_view unauthorized_error_userNotFound = "no user with that email";
    static constexpr std::string_view unauthorized_error_passwordIncorrect = "password incorrect";

    MX_AdultAPIHandler();

    // Account. The brushing time comes along with the user, and is adopted.
    void RegisterNewUser(RegistrationRequestJSON data, ReplyTo<UserInfoResponseJSON> answer);
    void LoginUser(LoginRequestJSON data, ReplyTo<UserInfoResponseJSON> answer);
    // Whether an e-mail with a link is on its way; false when nobody has that address.
    void ResetPassword(std::string email, ReplyTo<bool> answer);
    void GetUserInfo(ReplyTo<UserInfoResponseJSON> answer);
    void UpdateUserInfo(const UserUpdate& update, ReplyTo<UserInfoResponseJSON> answer);
    void UpdateAccountName(const NameUpdate& update, ReplyTo<UserInfoResponseJSON> answer);
    void UpdateBrushingTimer(const TimerUpdate& update, ReplyTo<UserInfoResponseJSON> answer);
    void UpdateDeviceInfo(const DeviceInfo& phone, ReplyTo<bool> answer = {});
    void SendDeleteAccountRequest(std::string text, ReplyTo<bool> answer);

    // Brushing
    void GetBrushData(int count, ReplyTo<std::vector<BrushDataResponse>> answer);
    void GetBrushDataReport(const BrushDataRequestJSON& days, ReplyTo<BrushReport> answer);
    void GetBrushStreakData(ReplyTo<BrushStreakInfo> answer);
    void GetBenchmarkData(ReplyTo<BenchmarkResponse> answer);
    void GetUserRecommendations(ReplyTo<std::vector<BrushingAdvice>> answer);
    void GetRewardStatus(ReplyTo<PointsBalance> answer);
    // No page has rituals.
    void SendRitualsData(std::string json, ReplyTo<std::string> answer);

    // Games. What they keep is theirs: any JSON.
    // The quiz brings its questions with it: no page asks for others.
    void GetQuizQuestions(int count, std::string language, std::string category,
                          ReplyTo<std::vector<quizQuestionResponse>> answer);
    void RetrieveGameData(std::string game, ReplyTo<std::string> answer);
    void SendGameData(std::string game, std::string json, ReplyTo<bool> answer);
    void RetrieveCurrencyData(ReplyTo<std::string> answer);
    void SendCurrencyData(std::string json, ReplyTo<std::string> answer);

    // The insurance: who is a customer claims a treatment, then sends the dentist's bill.
    void GetInsuranceStatus(ReplyTo<UserEligibility> answer);
    void GetInsurancePolicyDetails(ReplyTo<CreateCustomerResponse> answer);
    void CreateInsurancePolicy(const CreateCustomerRequest& customer, ReplyTo<CreateCustomerResponse> answer);
    void SendInsuranceClaimForm(const ClaimRequest& claim, ReplyTo<ClaimResponse> answer);
    void SendInsuranceClaimInvoice(const InsuranceClaimReceiptData& receipt, ReplyTo<ClaimDocumentResponse> answer);
};

}  // namespace App
