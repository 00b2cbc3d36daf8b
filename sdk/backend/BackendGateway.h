#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/core/Cancel.h"
#include "engine/core/Event.h"
#include "engine/core/Gate.h"
#include "engine/core/Pending.h"
#include "engine/net/HttpClient.h"
#include "sdk/core/host/AppInfo.h"
#include "sdk/core/host/BackendConfiguration.h"
#include "sdk/persistence/Repositories.h"

namespace Molarix::Mobile::SDK {

struct BackendResponse {
    static constexpr int NoAnswer = 418;  // a status that no backend sends

    std::string RequestId;  // by which the backend knows it too
    int StatusCode = NoAnswer;
    std::string Text;
};

// The SDK's client of its own backend.
//
// Every request is sent at once or not at all: while requests are paused, the backend is not
// known to be reachable, or nobody is logged in, there is no Answer. A missing login is made
// up for meanwhile, and UserAuthenticated says when it is worth asking again.
class BackendGateway final : public Engine::Tracked {
public:
    using Answer = Engine::Pending<BackendResponse>;

    BackendGateway(Engine::HttpClient& client, Core::BackendConfiguration configuration);

    Engine::Event<> UserAuthenticated;

    bool IsReachable() const { return isReachable; }
    void SetPauseRequests(bool paused) { pauseRequests = paused; }
    void SetAppInfo(const Core::AppInfo& app) { appInfo = app; }
    void SetUserInfo(const std::string& userId) { configuration.UserId = userId; }

    // Asks the backend whether it is well and, if so, logs in.
    void TestReachability();

    std::optional<Answer> GetPressureCalibrationData(const Core::OnlinePressureCalibrationData& known);
    std::optional<Answer> GetRegionCalibrationData(const Core::OnlineRegionCalibrationData& known);
    // Only from a server that nobody can stand in for.
    std::optional<Answer> GetFirmware(const Firmware& known);
    std::optional<Answer> PostLog(const SdkLog& log);
    std::optional<Answer> PostBrushingSession(const StoredSession& session);

    // What is under way ends without an answer.
    void StopPendingTasks();

private:
    using Parameters = std::vector<std::pair<std::string, std::string>>;

    std::optional<Answer> Get(const std::string& endpoint, const Parameters& parameters);
    std::optional<Answer> Post(const std::string& endpoint, std::string id, Engine::Bytes data);
    bool MaySend();
    void Authenticate();

    Engine::Task<> TestHealth();
    Engine::Task<> LogIn();
    Engine::Task<BackendResponse> Upload(std::string endpoint, std::string id, Engine::Bytes data);
    Engine::Task<BackendResponse> Send(Engine::HttpRequest request, Engine::CancelToken token);
    void OnAccessRefused();

    std::string UrlOf(std::string_view endpoint) const;

    Engine::HttpClient& client;
    Core::BackendConfiguration configuration;
    Core::AppInfo appInfo;
    bool isReachable = false;
    bool isAuthenticated = false;
    bool pauseRequests = false;
    std::string accessToken;
    std::optional<Engine::SteadyTime> lastLogin;
    std::optional<Engine::SteadyTime> lastHealthTest;
    Engine::Gate healthTest;
    Engine::Gate login;
    Engine::CancelSource pendingTasks;
    Engine::TaskScope tasks;
};

}  // namespace Molarix::Mobile::SDK
