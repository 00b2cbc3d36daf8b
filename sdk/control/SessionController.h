#pragma once

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <utility>
#include <vector>

#include "engine/core/Event.h"
#include "engine/core/Task.h"
#include "sdk/control/OnlineNotificationsController.h"
#include "sdk/core/host/AppInfo.h"
#include "sdk/core/host/ScreenTimeout.h"
#include "sdk/core/sensors/MagneticHeadingProvider.h"
#include "sdk/persistence/Repositories.h"

namespace Molarix::Mobile::SDK {

// Runs the brushing sessions of all brushes and stores them for their upload.
//
// An online session lives with its brush: each status packet counts time and adds a sample. A
// brush that is lost meanwhile is connected again, and the session goes on. Whoever leaves the app may
// never come back: what was brushed so far is stored, until the whole takes its place. What a brush has
// recorded by itself stays in its memory until all of it is stored here. While it is linked, it records
// nothing: what is then brushed without a session can be noted in its place.
//
// Operations need a brush that is Ready, unless they say otherwise; they do nothing for others.
class SessionController final : public Engine::Tracked {
public:
    SessionController(DeviceController& devices, const BleGateway& gateway, const Engine::Phone& phone,
                      Core::AppStateTracker& appState, Core::ScreenTimeout& screenTimeout,
                      IBrushingSessionsRepository& brushingSessions, Core::UserInfoProvider& users,
                      const Core::SdkFeatureFlags& features);

    // An online session is over, or a brush's recorded ones have been read: there may be something
    // to upload.
    Engine::Event<> SessionsEnded;

    void StartOnlineSession(const Core::DeviceHandle& handle);
    void PauseOnlineSession(const Core::DeviceHandle& handle);
    void ResumeOnlineSession(const Core::DeviceHandle& handle);
    // Whether the brush is connected or not. A session that was too short is not stored.
    void FinishOnlineSession(const Core::DeviceHandle& handle);
    // In every state of the connection; None without a session.
    SessionState GetOnlineSessionState(const Core::DeviceHandle& handle) const;

    // For apps in which somebody may brush without starting anything. How many seconds that should take is
    // asked for each time; without an answer nothing is noted.
    void NoteUnasked(std::function<int()> targetDuration) { unaskedDuration = std::move(targetDuration); }
    // Stores sessions however short, unless nothing was brushed: for backends that put pieces together.
    void StorePieces() { storesPieces = true; }

    // In seconds: of the brush's last session and, unless that is running, of those that the
    // brush records by itself.
    void SetTargetDuration(const Core::DeviceHandle& handle, int duration);

    // Those for which the disk had no room yet.
    const std::vector<StoredSession>& GetUnstoredSessions() const { return unstored; }
    // Unless it has gone on since.
    void ForgetUnstoredSession(const StoredSession& session);

    // Of a user who leaves for good: what has not been uploaded yet never will be.
    void DeleteSessionsOf(const std::string& userId);

    // Who plays what, as it is stored with the sessions that end from now on.
    void SetAppInfo(const Core::AppInfo& info) { appInfo = info; }
    void SetUserInfo(const Core::DeviceHandle& handle, const Core::UserInfo& userInfo);

    // What the game asks for.
    void SetExpectedRegion(const Core::DeviceHandle& handle, Core::BrushingRegion region);
    void SetExpectedDirection(const Core::DeviceHandle& handle, Core::BrushingDirection direction);

    void SetPressureFeedback(const Core::DeviceHandle& handle, bool enable);  // also while the brush is away
    bool GetPressureMuteState(const Core::DeviceHandle& handle) const;        // true for a brush that is not Ready
    bool IsPressureSensingEnabled(const Core::DeviceHandle& handle) const;
    bool CanSensePressure(const Core::DeviceHandle& handle) const;

    // The initial status for a brush that is not Ready.
    const OfflineSessionsStatus& GetOfflineSessionsStatus(const Core::DeviceHandle& handle) const;
    void RetrieveOfflineSessions(const Core::DeviceHandle& handle);

private:
    // What is brushed without a session, by nobody knows whom.
    struct Unasked {
        std::unique_ptr<OnlineSession> Session;
        std::optional<Engine::SteadyTime> LastBrushed;  // with or without a session
    };

    // The last one of a brush that exists and has come at least that far.
    OnlineSession* FindOnlineSession(const Core::DeviceHandle& handle,
                                     Core::ConnectionState minimum = Core::ConnectionState::None) const;
    int GetMinimumDuration(const Device& device) const;
    void StoreIfLongEnough(Device& device, OnlineSession& session, bool isOver = true);
    void FollowUnasked(Device& device, const Core::DeviceStatus& status, bool hasSession);
    void EndUnasked(Device& device);
    StoredSession Complete(const Device& device, const BrushingSession& session, BrushDataCollector& collector,
                           const std::optional<Core::PressureCalibrationData>& calibration, bool isOver = true) const;
    Engine::Task<> StoreOnlineSession(StoredSession session);
    bool Store(const StoredSession& session);
    Engine::Task<bool> StoreOfflineSessions(Core::DeviceHandle handle, std::vector<BrushingSession> sessions);
    Engine::Task<> AnnounceEnd(Engine::Pending<> retrieval);
    Engine::Task<> Reconnect(Core::DeviceHandle handle, Core::ConnectionState lostBy);

    void OnDeviceRegistered(Device& device);
    void OnStatusUpdated(Device& device, const Core::DeviceStatus& status);
    void OnOnlineSessionStateChanged(Device& device, const OnlineSessionStateChange& change);
    void OnConnectionStateChanged(Device& device, Core::ConnectionState state);
    void OnAppStateChanged(const Core::AppStateChange& change);

    DeviceController& devices;
    const BleGateway& gateway;
    const Core::AppStateTracker& appState;
    Core::ScreenTimeout& screenTimeout;
    IBrushingSessionsRepository& brushingSessions;
    Core::UserInfoProvider& users;
    const Core::SdkFeatureFlags& features;
    Core::MagneticHeadingProvider heading;
    // Hears of each packet first: it judges the session as it was.
    OnlineNotificationsController notifications;
    Core::AppInfo appInfo;
    std::vector<StoredSession> unstored;
    std::function<int()> unaskedDuration;
    bool storesPieces = false;
    std::map<Core::DeviceHandle, Unasked> unasked;
    std::map<Core::DeviceHandle, int> reconnects;  // since the brush was lost
    Engine::TaskScope scope;
};

}  // namespace Molarix::Mobile::SDK
