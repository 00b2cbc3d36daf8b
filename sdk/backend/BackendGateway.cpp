/*
 * Sends the SDK's requests to the backend and keeps track of whether it is reachable and logged
 * in. The way there is fixed: a health test sets the first flag and starts the login, the login
 * sets the second and raises UserAuthenticated, and only then do Get and Post send anything. All
 * requests end in Send, which turns cancellations and network errors into responses without a
 * status from the backend. It also takes the flags back, the first after a failed connection and
 * the second after a 401.
 */
#include "sdk/backend/BackendGateway.h"

#include <utility>

#include "engine/core/Encoding.h"
#include "engine/core/Guid.h"
#include "engine/core/Loop.h"
#include "engine/core/Text.h"
#include "engine/core/Waits.h"
#include "engine/net/Json.h"
#include "sdk/core/logging/Logger.h"

namespace Molarix::Mobile::SDK {

using Core::LogDebug;
using Engine::HttpError;

// The backend's own names.

struct HealthCheckResponse {
    std::string result;
};
JSON_RECORD(HealthCheckResponse, result)

struct ExtraInfo {
    std::string appName;
    std::string appId;
    std::string appVersion;
    std::string brushSdkVersion;
};
JSON_RECORD(ExtraInfo, appName, appId, appVersion, brushSdkVersion)

struct LoginRequest {
    std::string accessKey;
    std::string accessSecret;
    ExtraInfo extraInfo;
};
JSON_RECORD(LoginRequest, accessKey, accessSecret, extraInfo)

struct LoginResponse {
    std::string accessToken;
};
JSON_RECORD(LoginResponse, accessToken)

struct BaseDataUploadRequest {
    std::string id;
    std::string data;
};
JSON_RECORD(BaseDataUploadRequest, id, data)

namespace {

// Measured from the start of the last test. A test may take up to 10 seconds, so after 7 this
// pause is over while the test still runs, and the gate in TestReachability is needed as well.
constexpr Engine::Duration HealthTestPause = std::chrono::seconds(5);
constexpr Engine::Duration HealthTestTimeout = std::chrono::seconds(10);
// Longer than any request takes. A login that is refused before is not worth repeating at once.
constexpr Engine::Duration FreshLogin = std::chrono::minutes(1);
constexpr std::size_t LongestLoggedText = 1024;

bool IsWithin(Engine::Duration span, const std::optional<Engine::SteadyTime>& since) {
    // False if it has never happened. With a span of 5 seconds, 3 seconds ago is within it and
    // exactly 5 seconds ago no longer is.
    return since && Engine::Loop::Current().Now() - *since < span;
}

// What a hotel's network puts in place of the backend's answer. It has taken nothing.
bool IsPage(std::string_view answer) {
    // JSON can't begin with this character, so a real answer is never mistaken for a page.
    return Engine::Trim(answer).starts_with('<');
}

}  // namespace

BackendGateway::BackendGateway(Engine::HttpClient& client, Core::BackendConfiguration configuration)
    : client(client), configuration(std::move(configuration)) {}

void BackendGateway::StopPendingTasks() {
    // Otherwise a test cancelled here would hold up the next one for the rest of the pause.
    lastHealthTest.reset();
    // A new source is put in place before the old one is cancelled, so requests made in response
    // to the cancelling, or later, get a token that is still good.
    std::exchange(pendingTasks, {}).Cancel();
}

void BackendGateway::TestReachability() {
    if (pauseRequests) return LogDebug("Request not allowed.");
    if (isReachable) return LogDebug("Network was available previously.");
    if (IsWithin(HealthTestPause, lastHealthTest)) {
        return LogDebug("Backend connectivity checked recently, skipping.");
    }
    if (!healthTest.IsFree()) return LogDebug("Network test already in progress.");
    // Without a test there is no login after it either, so this setting holds back more than
    // uploads.
    if (configuration.DisableUploads) return;
    lastHealthTest = Engine::Loop::Current().Now();
    tasks.Start(TestHealth());
}

Engine::Task<> BackendGateway::TestHealth() {
    {
        // The pass lives only in this block. The gate is free again before the login starts and
        // its listeners are called.
        const Engine::Gate::Pass pass = co_await healthTest.Enter();
        const BackendResponse response = co_await Send(
            {.Url = UrlOf(configuration.NetworkTestEndpoint), .Timeout = HealthTestTimeout}, pendingTasks.Token());
        const auto health = Engine::FromJson<HealthCheckResponse>(response.Text);
        // Status 200 alone isn't enough, as something between the phone and the backend could have
        // given it.
        if (response.StatusCode != 200 || !health || health->result != "Success") co_return;
    }
    LogDebug("Network available.");
    isReachable = true;
    Authenticate();
}

void BackendGateway::Authenticate() {
    if (!isReachable) return LogDebug("Network not available.");
    if (isAuthenticated) {
        LogDebug("Already authenticated.");
        // Raised although nothing has changed, so that listeners start their work after a repeated
        // test just as after a new login.
        return UserAuthenticated.Raise();
    }
    if (!login.IsFree()) return LogDebug("Login already in progress.");
    if (pauseRequests) return LogDebug("Request not allowed.");
    tasks.Start(LogIn());
}

Engine::Task<> BackendGateway::LogIn() {
    {
        const Engine::Gate::Pass pass = co_await login.Enter();
        const ExtraInfo extraInfo{appInfo.AppName, appInfo.AppId, appInfo.AppVersion, appInfo.BrushSdkVersion};
        LogDebug("Logging into backend.", {{"extraInfo", Engine::ToJson(extraInfo)}});
        const BackendResponse response = co_await Send({.Method = Engine::HttpRequest::Kind::Post,
                                                        .Url = UrlOf(configuration.LoginEndpoint),
                                                        .Body = Engine::ToJson(LoginRequest{.extraInfo = extraInfo})},
                                                       pendingTasks.Token());
        const auto answer = Engine::FromJson<LoginResponse>(response.Text);
        // Nothing is raised on failure. The next request that finds no login tries again through
        // MaySend.
        if (response.StatusCode != 200 || !answer || answer->accessToken.empty()) co_return;
        accessToken = answer->accessToken;
    }
    LogDebug("Login succeed.");
    // Set before the event, because its listeners send requests at once and MaySend would refuse
    // them otherwise.
    isAuthenticated = true;
    lastLogin = Engine::Loop::Current().Now();
    UserAuthenticated.Raise();
}

// A new login is tried before anybody hears of the refusal, but not again and again.
void BackendGateway::OnAccessRefused() {
    // Must come first, or Authenticate would take the old login for a good one. If that login is
    // 20 seconds old, no new one is tried here and the next request has to start it. If it is 5
    // minutes old, it is replaced right away.
    isAuthenticated = false;
    if (!IsWithin(FreshLogin, lastLogin)) Authenticate();
}

std::optional<BackendGateway::Answer> BackendGateway::GetPressureCalibrationData(
    const Core::OnlinePressureCalibrationData& known) {
    // The known version goes along so that the backend can answer 204 when there is nothing newer.
    return Get(configuration.PressureCalibrationEndpoint, {{"user-id", configuration.UserId},
                                                           {"molarix-id", known.DeviceInfo.SerialNumber},
                                                           {"calibration-version", known.Version()}});
}

std::optional<BackendGateway::Answer> BackendGateway::GetRegionCalibrationData(
    const Core::OnlineRegionCalibrationData& known) {
    // Here the user is the one in the stored record, not the one in the configuration.
    return Get(configuration.RegionCalibrationEndpoint, {{"user-id", known.UserInfo.UserId},
                                                         {"molarix-id", known.DeviceInfo.SerialNumber},
                                                         {"calibration-version", known.Version()}});
}

std::optional<BackendGateway::Answer> BackendGateway::GetFirmware(const Firmware& known) {
    // To the caller this looks like any other refusal. It depends on the configuration alone, so
    // asking about further images would give the same result.
    if (!Engine::IsTamperProof(configuration.BaseUrl)) return std::nullopt;
    const Core::DeviceInfo& target = known.DeviceInfo;
    return Get(configuration.FirmwareEndpoint, {{"hardware-version", target.HardwareVersion},
                                                {"bootloader-version", target.BootloaderVersion.ToString()},
                                                {"firmware-version", target.FirmwareVersion.ToString()}});
}

std::optional<BackendGateway::Answer> BackendGateway::PostLog(const SdkLog& log) {
    return Post(configuration.LogsEndpoint, log.Id, log.Data);
}

std::optional<BackendGateway::Answer> BackendGateway::PostBrushingSession(const StoredSession& session) {
    return Post(configuration.BrushingSessionsEndpoint, session.Id, session.RawSessionData);
}

std::optional<BackendGateway::Answer> BackendGateway::Get(const std::string& endpoint, const Parameters& parameters) {
    if (!MaySend()) return std::nullopt;
    // The request runs in the gateway's own scope, so it goes on whether or not the caller is
    // already waiting for the answer.
    return Engine::RunIn(tasks, Send({.Url = UrlOf(endpoint) + Engine::FormQuery(parameters)}, pendingTasks.Token()));
}

std::optional<BackendGateway::Answer> BackendGateway::Post(const std::string& endpoint, std::string id,
                                                           Engine::Bytes data) {
    if (!MaySend()) return std::nullopt;
    return Engine::RunIn(tasks, Upload(endpoint, std::move(id), std::move(data)));
}

bool BackendGateway::MaySend() {
    // The login needs an answer from the network, so the present request is still refused.
    // UserAuthenticated tells the callers when to come back.
    if (!isAuthenticated) Authenticate();
    return isAuthenticated && !pauseRequests;
}

Engine::Task<BackendResponse> BackendGateway::Upload(std::string endpoint, std::string id, Engine::Bytes data) {
    // Taken before the packing. If the tasks are stopped meanwhile, this token is cancelled and
    // the request with it, whereas one taken afterwards would belong to the new source.
    const Engine::CancelToken token = pendingTasks.Token();
    std::string body = co_await Engine::Outside([id = std::move(id), data = std::move(data)] {
        // Zipped first and then encoded, as JSON can't carry raw bytes. This is done on a worker
        // because sessions can be long.
        return Engine::ToJson(BaseDataUploadRequest{id, Engine::ToBase64(Engine::Gzip(data))});
    });
    co_return co_await Send(
        {.Method = Engine::HttpRequest::Kind::Post, .Url = UrlOf(endpoint), .Body = std::move(body)}, token);
}

Engine::Task<BackendResponse> BackendGateway::Send(Engine::HttpRequest request, Engine::CancelToken token) {
    const bool isPost = request.Method == Engine::HttpRequest::Kind::Post;
    // Found out now, since the request is moved away before the answer is logged.
    const bool isLogin = request.Url == UrlOf(configuration.LoginEndpoint);
    // Sent as a header and returned in the response, so the log lines of the handlers can be
    // matched with the request.
    const std::string requestId = Engine::Guid::New().ToString();
    // The query is cut off, which keeps user ids and serial numbers out of the log. Without a
    // question mark the whole URL is kept.
    Core::LogContext context{{"requestId", requestId}, {"url", request.Url.substr(0, request.Url.find('?'))}};
    request.Headers = {{"Accept", "application/json"}, {"X-Request-Id", requestId}};
    if (isPost) request.Headers.emplace_back("Content-Type", "application/json; charset=utf-8");
    if (!accessToken.empty()) request.Headers.emplace_back("Authorization", "Bearer " + accessToken);

    BackendResponse response{.RequestId = requestId};
    try {
        Engine::HttpResponse answer = co_await client.Send(std::move(request), std::move(token));
        context.Add("statusCode", answer.Status);
        // A page with status 200 isn't passed on, so an upload isn't taken for done and its record
        // stays. Other statuses count as failures anyway and keep their text.
        if (answer.Status != 200 || !IsPage(answer.Body)) {
            response.StatusCode = answer.Status;
            response.Text = std::move(answer.Body);
        }
        // The answer to a login holds the access token, which mustn't get into the log.
        if (!isLogin) context.Add("text", std::string_view(response.Text).substr(0, LongestLoggedText));
        LogDebug("Backend response received.", context);
    } catch (const Engine::Cancelled&) {
        LogDebug("Request cancelled.", context);
    } catch (const HttpError& error) {
        Core::LogCaught(Core::LogLevel::Warn,
                        isPost ? "Exception during POST request." : "Exception during GET request.", context);
        // These reasons speak against the connection itself, so the other requests are stopped too
        // and a new health test has to succeed first. A cancelled request says nothing of the kind
        // and leaves the flag alone.
        if (error.GetReason() != HttpError::Reason::Other) {
            isReachable = false;
            StopPendingTasks();
        }
    }
    // A refused login comes by here too. LogIn still holds its gate at that moment, so
    // Authenticate finds it taken and no endless chain of logins begins.
    if (response.StatusCode == 401) OnAccessRefused();
    co_return response;
}

std::string BackendGateway::UrlOf(std::string_view endpoint) const {
    // The parts are joined as they are, so any slashes between them have to be in the
    // configuration.
    return configuration.BaseUrl + configuration.ApiPrefix + std::string(endpoint);
}

}  // namespace Molarix::Mobile::SDK
