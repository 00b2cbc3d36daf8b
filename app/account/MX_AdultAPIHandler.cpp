/*
 * Turns calls into HTTP requests to the adults' backend and hands them to BackendClient, in part
 * with a function of its own that reads the answer. Ask builds what the requests have in common,
 * AskForUser adds whose data is meant, and With makes a Post with a body out of either. On the way
 * back, the Read functions turn the text into a record or a Failure, and those for a user also
 * adopt the brushing time. Token, user id and policy id come from UserAccount at the moment of the
 * call, so the account has to be up to date before.
 */
#include "app/account/MX_AdultAPIHandler.h"

#include <fmt/format.h>

#include <map>
#include <utility>

#include "app/account/TargetDuration.h"
#include "app/account/UserAccount.h"
#include "app/shell/Services.h"

namespace App {

using Kind = HttpRequest::Kind;
using Query = std::vector<std::pair<std::string, std::string>>;

struct PasswordResetResponse {
    std::string email;
    bool sent_reset_email = false;
};
JSON_RECORD(PasswordResetResponse, email, sent_reset_email)

struct SupportRequest {
    std::string reason;
    std::string body_text;
};
JSON_RECORD(SupportRequest, reason, body_text)

namespace {

// The query follows the path directly, so FormQuery has to bring the question mark itself. Before
// anybody has signed in there is no token, and the header is left out rather than sent with an
// empty one.
HttpRequest Ask(std::string_view path, const Query& query) {
    HttpRequest request{.Url = fmt::format("{}{}{}", GetAPIRoot(API::Adults), path, FormQuery(query)),
                        .Headers = {{"Content-Type", "application/json"}},
                        .Timeout = timeoutLimit};
    const std::string token = UserAccount::Instance()->GetToken();
    if (!token.empty()) request.Headers.emplace_back("Authorization", "Bearer " + token);
    return request;
}

// The user goes in front of the caller's own entries: for n = 7 the query holds target_user_id
// first and n second. The query is taken by value because it is changed here.
HttpRequest AskForUser(std::string_view path, Query query = {}) {
    query.insert(query.begin(), {"target_user_id", UserAccount::Instance()->GetUserId()});
    return Ask(path, query);
}

// Takes the request by value and gives it back, so it can be wrapped around Ask or AskForUser in
// one expression. Requests that don't pass through here keep the default method.
HttpRequest With(HttpRequest request, std::string body) {
    request.Method = Kind::Post;
    request.Body = std::move(body);
    return request;
}

HttpRequest LoginRequest(const LoginRequestJSON& data) {
    return With(Ask("/user/login/json", {}), ToJson(data));
}

// Failures are passed on as they are. The id is checked before the brushing time is adopted, so an
// answer that turns out to be no user leaves the time on the phone alone.
Reply<UserInfoResponseJSON> ReadUser(const Reply<std::string>& answer) {
    const Reply<UserInfoResponseJSON> reply = ReadAnswer<UserInfoResponseJSON>(answer);
    const UserInfoResponseJSON* user = reply.Value();
    if (user == nullptr) return reply;
    if (user->id.empty()) return Failure{Failure::Reason::Unreachable, "The answer is no user"};
    // The first profile decides; with no profiles, the time stays as it was.
    if (!user->profiles.empty()) TakeTargetDuration(user->profiles[0].target_duration);
    return reply;
}

Reply<UserInfoResponseJSON> ReadLogin(const Reply<std::string>& answer) {
    const Reply<UserInfoResponseJSON> reply = ReadUser(answer);
    const UserInfoResponseJSON* user = reply.Value();
    // Lets failures through, as well as users with both token and address. ReadUser doesn't ask
    // for these two because it also reads answers to requests that are no login.
    if (user == nullptr || (!user->token.empty() && !user->email.empty())) return reply;
    return Failure{Failure::Reason::Unreachable, "The answer is no login"};
}

// Keeps two outcomes apart: a Failure when there is no usable answer, and false when the backend
// did answer but sent no e-mail.
Reply<bool> ReadPasswordReset(const Reply<std::string>& answer) {
    const Reply<PasswordResetResponse> reply = ReadAnswer<PasswordResetResponse>(answer);
    if (!reply.Value()) return reply.Failure();
    return reply.Value()->sent_reset_email;
}

// For what may fail without anybody being signed out.
template <typename T>
Reply<T> ReadGently(const Reply<std::string>& answer) {
    // Carries over the reason and the text but not the Status. The constructor's check goes by
    // Status, so a 401 that has passed through here no longer looks like a login that has run out.
    if (answer.Value()) return ReadAnswer<T>(answer);
    return Failure{answer.Failure().Why, answer.Failure().Text};
}

}  // namespace

MX_AdultAPIHandler::MX_AdultAPIHandler()
    : BackendClient([](const Failure& refusal) {
          // Tells a login that has run out from other refusals. The status alone is not enough: a
          // 401 with "password incorrect" doesn't mention a token and must not count. The search
          // minds upper and lower case.
          return (refusal.Status == 401 || refusal.Status == 403) && refusal.Text.contains("token");
      }) {}

void MX_AdultAPIHandler::RegisterNewUser(RegistrationRequestJSON data, ReplyTo<UserInfoResponseJSON> answer) {
    // Both requests are built before Register is called. The data is copied into them and not
    // moved, because both need the address and password and the order in which arguments are
    // evaluated is not fixed.
    Answer(answer, Register(With(Ask("/user/register", {}), ToJson(data)), LoginRequest({data.email, data.password}),
                            ReadLogin));
}

void MX_AdultAPIHandler::LoginUser(LoginRequestJSON data, ReplyTo<UserInfoResponseJSON> answer) {
    Answer(answer, LoginRequest(data), ReadLogin);
}

void MX_AdultAPIHandler::ResetPassword(std::string email, ReplyTo<bool> answer) {
    // One zero byte, not an empty string: the body has a length of 1. The address itself travels
    // in the query.
    const std::string emptyBody(1, '\0');
    Answer(answer, With(Ask("/user/reset_password", {{"email", std::move(email)}}), emptyBody), ReadPasswordReset);
}

void MX_AdultAPIHandler::GetUserInfo(ReplyTo<UserInfoResponseJSON> answer) {
    Answer(answer, AskForUser("/user/"), ReadUser);
}

void MX_AdultAPIHandler::UpdateUserInfo(const UserUpdate& update, ReplyTo<UserInfoResponseJSON> answer) {
    Answer(answer, With(AskForUser("/user/"), ToJson(update)), ReadUser);
}

void MX_AdultAPIHandler::UpdateAccountName(const NameUpdate& update, ReplyTo<UserInfoResponseJSON> answer) {
    // Holds just the names that are set, so one that is not set doesn't appear in the JSON at all.
    // With first_name "Eva" alone, the body is {"first_name":"Eva"}.
    std::map<std::string, std::string> names;
    if (update.first_name) names["first_name"] = *update.first_name;
    if (update.family_name) names["family_name"] = *update.family_name;
    Answer(answer, With(AskForUser("/user/"), ToJson(names)), ReadUser);
}

void MX_AdultAPIHandler::UpdateBrushingTimer(const TimerUpdate& update, ReplyTo<UserInfoResponseJSON> answer) {
    // The phone takes the new time from the backend's answer, by way of ReadUser, and not from the
    // update. If the request fails, the old time stays.
    Answer(answer, With(AskForUser("/user/"), ToJson(update)), ReadUser);
}

void MX_AdultAPIHandler::UpdateDeviceInfo(const DeviceInfo& phone, ReplyTo<bool> answer) {
    Answer(answer, With(AskForUser("/user/device"), ToJson(phone)));
}

void MX_AdultAPIHandler::SendDeleteAccountRequest(std::string text, ReplyTo<bool> answer) {
    // Nothing is deleted by this call itself: it writes to support with a fixed reason. The query
    // doesn't name the user, so the token is what tells who is asking.
    Answer(answer, With(Ask("/contact/support", {}), ToJson(SupportRequest{"delete_account", std::move(text)})));
}

void MX_AdultAPIHandler::GetBrushData(int count, ReplyTo<std::vector<BrushDataResponse>> answer) {
    Answer(answer, AskForUser("/brush_data/", {{"n", std::to_string(count)}}));
}

void MX_AdultAPIHandler::GetBrushDataReport(const BrushDataRequestJSON& days, ReplyTo<BrushReport> answer) {
    Answer(answer, With(AskForUser("/brush_data/report"), ToJson(days)));
}

void MX_AdultAPIHandler::GetBrushStreakData(ReplyTo<BrushStreakInfo> answer) {
    Answer(answer, AskForUser("/brush_data/streak"));
}

void MX_AdultAPIHandler::GetBenchmarkData(ReplyTo<BenchmarkResponse> answer) {
    Answer(answer, AskForUser("/brush_data/benchmarks"));
}

void MX_AdultAPIHandler::GetUserRecommendations(ReplyTo<std::vector<BrushingAdvice>> answer) {
    Answer(answer, AskForUser("/brush_data/recommendations"));
}

void MX_AdultAPIHandler::GetRewardStatus(ReplyTo<PointsBalance> answer) {
    Answer(answer, AskForUser("/brush_data/rewards"));
}

void MX_AdultAPIHandler::SendRitualsData(std::string json, ReplyTo<std::string> answer) {
    Answer(answer, With(AskForUser("/brush_data/rituals"), std::move(json)));
}

void MX_AdultAPIHandler::GetQuizQuestions(int count, std::string language, std::string category,
                                          ReplyTo<std::vector<quizQuestionResponse>> answer) {
    const Query query{
        {"n", std::to_string(count)}, {"language", std::move(language)}, {"category", std::move(category)}};
    // The questions are not asked for on behalf of a user, so the query has no target_user_id.
    Answer(answer, Ask("/game_data/quiz/questions", query));
}

void MX_AdultAPIHandler::RetrieveGameData(std::string game, ReplyTo<std::string> answer) {
    // Read gently, so a refusal here doesn't end the login. SendGameData has no such reader, and
    // its refusals go through the usual check.
    Answer(answer, AskForUser("/game_data/", {{"game_name", std::move(game)}}), ReadGently<std::string>);
}

void MX_AdultAPIHandler::SendGameData(std::string game, std::string json, ReplyTo<bool> answer) {
    // The JSON is sent as the game wrote it, without being parsed or checked.
    Answer(answer, With(AskForUser("/game_data/", {{"game_name", std::move(game)}}), std::move(json)));
}

void MX_AdultAPIHandler::RetrieveCurrencyData(ReplyTo<std::string> answer) {
    Answer(answer, AskForUser("/game_data/shared"));
}

void MX_AdultAPIHandler::SendCurrencyData(std::string json, ReplyTo<std::string> answer) {
    Answer(answer, With(AskForUser("/game_data/currency"), std::move(json)));
}

void MX_AdultAPIHandler::GetInsuranceStatus(ReplyTo<UserEligibility> answer) {
    Answer(answer, AskForUser("/insurance/eligibility"));
}

void MX_AdultAPIHandler::GetInsurancePolicyDetails(ReplyTo<CreateCustomerResponse> answer) {
    Answer(answer, AskForUser("/insurance/customer/"));
}

void MX_AdultAPIHandler::CreateInsurancePolicy(const CreateCustomerRequest& customer,
                                               ReplyTo<CreateCustomerResponse> answer) {
    Answer(answer, With(AskForUser("/insurance/customer/"), ToJson(customer)));
}

void MX_AdultAPIHandler::SendInsuranceClaimForm(const ClaimRequest& claim, ReplyTo<ClaimResponse> answer) {
    // The policy comes from the account and not from the claim, so the account has to know it
    // before this is called.
    const Query query{{"policy_id", UserAccount::Instance()->insurance.policy_id},
                      {"target_user_id", UserAccount::Instance()->GetUserId()}};
    Answer(answer, With(Ask("/insurance/claim/", query), ToJson(claim)));
}

void MX_AdultAPIHandler::SendInsuranceClaimInvoice(const InsuranceClaimReceiptData& receipt,
                                                   ReplyTo<ClaimDocumentResponse> answer) {
    HttpRequest request = AskForUser("/insurance/claim/doc");
    // Set by hand instead of through With, since the content goes into Parts and there is no body.
    request.Method = Kind::Post;
    // Ask has announced JSON, but a form with several parts needs a type that names the boundary
    // between them, which depends on how the parts are put together. The other headers stay, the
    // token among them.
    std::erase_if(request.Headers, [](const auto& header) { return header.first == "Content-Type"; });
    request.Timeout = std::chrono::minutes(2);  // pictures are large
    // The picture is encoded as PNG whatever its file_name ends in, which is why the type is
    // fixed. The remaining parts are plain form fields, and claim_id says which claim the bill
    // belongs to.
    request.Parts = {{.Name = "file",
                      .Content = std::string(ToText(EncodePng(receipt.receiptImage))),
                      .FileName = receipt.file_name,
                      .ContentType = "image/png"},
                     {.Name = "file_name", .Content = receipt.file_name},
                     {.Name = "file_type", .Content = receipt.file_type},
                     {.Name = "claim_id", .Content = receipt.claim_id}};
    Answer(answer, std::move(request), ReadGently<ClaimDocumentResponse>);
}

}  // namespace App
