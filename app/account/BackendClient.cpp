#include "app/account/BackendClient.h"

#include <fmt/format.h>

#include <algorithm>

#include "app/account/UserAccount.h"
#include "app/shell/Services.h"
#include "engine/core/Build.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/core/Waits.h"
#include "engine/storage/DataFolder.h"
#include "sdk/facade/BrushSdkController.h"

namespace App {

namespace {

// As if the service had said that it is out of order.
const Failure NotSent{Failure::Reason::Unreachable, "Not sent", 503};

// Queries hold e-mail addresses and names, the ends of long paths too, bodies passwords: none of them
// belongs into a log.
void LogOutcome(const HttpRequest& request, std::string_view outcome) {
    if (IsProductionBuild()) return;
    constexpr int plainParts = 5;  // such as "kids/api/v2/account/profiles"
    std::size_t end = request.Url.find("://") + 2;
    for (int i = 0; i <= plainParts && end != std::string::npos; ++i) end = request.Url.find('/', end + 1);
    Log(LogLevel::Debug, fmt::format("{}: {}", request.Url.substr(0, std::min(end, request.Url.find('?'))), outcome));
}

// The backends explain a refusal in "detail": a text or, where a field is wrong, a list of reasons.
std::string ExplanationIn(const std::string& body) {
    const std::optional<JsonDocument> document = JsonDocument::Parse(body);
    if (!document) return body;
    const JsonValue detail = document->Root().Member("detail");
    if (const auto text = detail.AsText()) return std::string(*text);
    const std::vector<JsonValue> reasons = detail.Items();
    return reasons.empty() ? body : std::string(reasons[0].Member("msg").AsText().value_or(""));
}

// Only testers look at other backends and accounts.
std::string Override(std::string_view file) {
    if (IsProductionBuild()) return {};
    const DataFolder& data = Services::Current().Data;
    const std::string name = fmt::format("config/{}", file);
    return data.Exists(name) ? std::string(Trim(data.ReadText(name))) : "";
}

Task<> UntilNobodyPlays() {
    using Molarix::Mobile::UIKit::BrushSdkController;
    co_await Until([] {
        const BrushSdkController* sdk = BrushSdkController::Instance();
        return sdk == nullptr || !sdk->IsInGameplay();
    });
}

// Adults don't wait for an answer that can't come any more.
Task<> CancelOffline(CancelSource request) {
    co_await Until([] { return !AppStartHook::Current().HasInternetConnection(); });
    request.Cancel();
}

}  // namespace

Task<Reply<std::string>> AskBackend(HttpRequest request) {
    const bool changesSomething = request.Method != HttpRequest::Kind::Get;
    if (!AppStartHook::Current().HasInternetConnection() || (changesSomething && !GetAPIUserIDOverride().empty())) {
        co_await Delay(Duration(0));
        co_return NotSent;
    }
    std::optional<HttpResponse> response;
    std::string error;
    bool isSent = true;
    const CancelSource offline;
    TaskScope watch;
    if (IsAdultApp()) watch.Start(CancelOffline(offline));
    try {
        response = co_await Services::Current().Network.Send(request, offline.Token());
    } catch (const Cancelled&) {
        error = "The network has gone";
    } catch (const HttpError& failure) {
        error = failure.what();
        isSent = failure.GetReason() != HttpError::Reason::NoConnection;
    }
    LogOutcome(request, response ? std::to_string(response->Status) : error);
    if (!isSent) co_return NotSent;
    if (!response) co_return Failure{Failure::Reason::Other, error};
    switch (response->Status / 100) {
        case 2:
            co_return std::move(response->Body);
        case 4:
            // It may tell that the login has run out. Whoever then signs in again loses the present round.
            if (response->Status == 401 || response->Status == 403) co_await UntilNobodyPlays();
            co_return Failure{Failure::Reason::Refused, ExplanationIn(response->Body), response->Status};
        case 5:
            co_return Failure{Failure::Reason::Unreachable, "Out of order", response->Status};
        default:
            co_return Failure{Failure::Reason::Other, "No answer", response->Status};
    }
}

std::string LoginInUse() {
    return UserAccount::Instance()->GetToken();
}

void AskForPassword() {
    UserAccount::Instance()->EndLogin();
}

std::string GetAPIRootOverride() {
    std::string root = Override("ApiRootFile.txt");
    return IsTamperProof(root) ? root : "";
}

std::string GetAPIRoot(API api) {
    const std::string instead = GetAPIRootOverride();
    if (!instead.empty()) return instead;
    return Services::Current().BackendUrl + (api == API::Kids ? "/kids/api/v2" : "/adults/api/v1");
}

std::string GetAPIUserIDOverride() {
    return Override("API_UserID_Override.txt");
}

}  // namespace App
