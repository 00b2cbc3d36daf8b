/*
 * Carries brushing from the status packets of a brush to the repository. OnStatusUpdated feeds the
 * open online session, or a piece noted without one. When either ends, or the app is left, it goes
 * through StoreIfLongEnough, which packs it with Complete and hands the bytes to
 * StoreOnlineSession; what can't be written waits in unstored and is tried again. Recorded
 * sessions take a shorter way through StoreOfflineSessions. Coroutines run in scope and look
 * brushes up by handle after a wait, since a brush may be gone by then.
 */
#include "sdk/control/SessionController.h"

#include <algorithm>
#include <chrono>
#include <utility>

#include "engine/core/Waits.h"
#include "sdk/core/logging/Logger.h"

namespace Molarix::Mobile::SDK {

using Core::ConnectionState;
using Core::DeviceHandle;
using Core::LogDebug;

using namespace std::chrono_literals;

namespace {

constexpr Engine::Duration PauseBetweenAttempts = 30s;  // to store a session
constexpr Engine::Duration ShortestPause = 500ms;       // before a lost brush is sought again
constexpr Engine::Duration LongestPause = 5s;
constexpr Engine::Duration LongestRest = 20s;  // within one brushing, as brushes see it
constexpr float ShortestPiece = 1;             // in seconds; a brush that is only taken up moves, too

bool IsOpen(SessionState state) {
    return state == SessionState::InProgress || state == SessionState::Paused;
}

// With a target of 120 s, a session that spans 95 s is early (95 + 20 < 120), one of 100 s is not.
bool HasEndedEarly(const OnlineSession& session) {
    return session.EndTime - session.StartTime + LongestRest < std::chrono::seconds(session.TargetDuration);
}

}  // namespace

SessionController::SessionController(DeviceController& devices, const BleGateway& gateway, const Engine::Phone& phone,
                                     Core::AppStateTracker& appState, Core::ScreenTimeout& screenTimeout,
                                     IBrushingSessionsRepository& brushingSessions, Core::UserInfoProvider& users,
                                     const Core::SdkFeatureFlags& features)
    : devices(devices),
      gateway(gateway),
      appState(appState),
      screenTimeout(screenTimeout),
      brushingSessions(brushingSessions),
      users(users),
      features(features),
      heading(phone),
      notifications(devices) {
    // The member notifications has subscribed in the initialiser list already, so on each brush
    // its handlers are added before the ones of this class.
    devices.DeviceRegistered.Add(this, &SessionController::OnDeviceRegistered);
    appState.AppStateChanged.Add(this, &SessionController::OnAppStateChanged);
}

void SessionController::OnDeviceRegistered(Device& device) {
    LogDebug("New device registered.");
    std::erase_if(unasked, [this](const auto& entry) { return devices.Find(entry.first) == nullptr; });
    device.StatusUpdated.Add(this, &SessionController::OnStatusUpdated);
    device.OnlineSessionStateChanged.Add(this, &SessionController::OnOnlineSessionStateChanged);
    device.ConnectionStateChanged.Add(this, &SessionController::OnConnectionStateChanged);
}

void SessionController::StartOnlineSession(const DeviceHandle& handle) {
    Device* device = devices.Find(handle, ConnectionState::Ready);
    if (device == nullptr) return;
    // Has to come first: a piece still open would go on counting the same packets as the new
    // session, and the brushing would be stored twice.
    EndUnasked(*device);
    // Peripherals outlive a session, so the region asked for last would still be in force.
    SetExpectedRegion(handle, Core::BrushingRegion::None);
    // The phone stands in front of whoever brushes.
    device->Peripherals.Orientation.SetReferenceOrientation(heading.GetMagneticHeading());
    device->OnlineSessions.StartOnlineSession();
    device->OnlineSessions.GetLastOnlineSession()->GetDataCollector().Start();
}

void SessionController::PauseOnlineSession(const DeviceHandle& handle) {
    if (Device* device = devices.Find(handle, ConnectionState::Ready)) device->OnlineSessions.PauseOnlineSession();
}

void SessionController::ResumeOnlineSession(const DeviceHandle& handle) {
    if (Device* device = devices.Find(handle, ConnectionState::Ready)) device->OnlineSessions.ResumeOnlineSession();
}

// Hands the session over for storing first and changes its state afterwards, because the change
// raises SessionsEnded. A session that is no longer open is not stored again. Clearing LastBrushed
// lets FollowUnasked begin a piece at the next stroke, without a rest of 20 s before it.
void SessionController::FinishOnlineSession(const DeviceHandle& handle) {
    Device* device = devices.Find(handle);
    if (device == nullptr) return;
    OnlineSession* session = device->OnlineSessions.GetLastOnlineSession();
    if (session != nullptr && IsOpen(session->GetState())) {
        StoreIfLongEnough(*device, *session);
        // Who leaves a game early and brushes on has yet to brush. Where pieces count, it was stopped on purpose.
        if (!storesPieces && HasEndedEarly(*session)) unasked[handle].LastBrushed.reset();
    }
    device->OnlineSessions.FinishOnlineSession();
    EndUnasked(*device);
}

OnlineSession* SessionController::FindOnlineSession(const DeviceHandle& handle, ConnectionState minimum) const {
    const Device* device = devices.Find(handle, minimum);
    return device != nullptr ? device->OnlineSessions.GetLastOnlineSession() : nullptr;
}

SessionState SessionController::GetOnlineSessionState(const DeviceHandle& handle) const {
    const OnlineSession* session = FindOnlineSession(handle);
    return session != nullptr ? session->GetState() : SessionState::None;
}

void SessionController::SetTargetDuration(const DeviceHandle& handle, int duration) {
    if (OnlineSession* session = FindOnlineSession(handle, ConnectionState::Ready))
        session->SetTargetDuration(duration);
    // With a paused session both the session and the brush's own recordings get the new target.
    // For a brush that is not Ready only the step above is skipped.
    if (GetOnlineSessionState(handle) != SessionState::InProgress) devices.SetOfflineTargetDuration(handle, duration);
}

void SessionController::SetUserInfo(const DeviceHandle& handle, const Core::UserInfo& userInfo) {
    if (!handle) return Core::LogWarning("Couldn't set user info, device handle null.");
    LogDebug("Setting user info.", {{"handle", handle}, {"userInfo", userInfo}});
    users.SetUserInfo(handle, userInfo);
}

void SessionController::SetExpectedRegion(const DeviceHandle& handle, Core::BrushingRegion region) {
    if (OnlineSession* session = FindOnlineSession(handle, ConnectionState::Ready)) {
        session->GetDataCollector().SetExpectedRegion(region);
    }
    if (Device* device = devices.Find(handle, ConnectionState::Ready)) {
        device->Peripherals.Region.SetExpectedRegion(region);
    }
}

void SessionController::SetExpectedDirection(const DeviceHandle& handle, Core::BrushingDirection direction) {
    if (OnlineSession* session = FindOnlineSession(handle, ConnectionState::Ready)) {
        session->GetDataCollector().SetExpectedDirection(direction);
    }
}

void SessionController::SetPressureFeedback(const DeviceHandle& handle, bool enable) {
    Device* device = devices.Find(handle);
    if (device == nullptr) return;
    if (enable) {
        device->Peripherals.Pressure.Unmute();
    } else {
        device->Peripherals.Pressure.Mute();
    }
}

bool SessionController::GetPressureMuteState(const DeviceHandle& handle) const {
    // The first half is true when no Ready brush is found, so Find is not null where it is
    // dereferenced.
    return !IsPressureSensingEnabled(handle) || devices.Find(handle)->Peripherals.Pressure.IsMuted();
}

bool SessionController::IsPressureSensingEnabled(const DeviceHandle& handle) const {
    const Device* device = devices.Find(handle, ConnectionState::Ready);
    return device != nullptr && device->Peripherals.Pressure.IsEnabled();
}

bool SessionController::CanSensePressure(const DeviceHandle& handle) const {
    const Device* device = devices.Find(handle, ConnectionState::Ready);
    return device != nullptr && device->Peripherals.Pressure.CanJudge();
}

const OfflineSessionsStatus& SessionController::GetOfflineSessionsStatus(const DeviceHandle& handle) const {
    static const OfflineSessionsStatus empty;
    const Device* device = devices.Find(handle, ConnectionState::Ready);
    return device != nullptr ? device->Com.GetOfflineSessionsStatus() : empty;
}

void SessionController::RetrieveOfflineSessions(const DeviceHandle& handle) {
    Device* device = devices.Find(handle, ConnectionState::Ready);
    if (device == nullptr) return;
    LogDebug("Retrieving offline sessions.", {{"handle", handle}});
    // The handle is captured, not the Device, as the brush may be gone when the callback runs.
    const Engine::Pending<> retrieval =
        device->Com.RetrieveOfflineSessions([this, handle](std::vector<BrushingSession> sessions) {
            return StoreOfflineSessions(handle, std::move(sessions));
        });
    screenTimeout.DisableWhile([retrieval] { return !retrieval.IsDone(); });
    scope.Start(AnnounceEnd(retrieval));
}

Engine::Task<> SessionController::AnnounceEnd(Engine::Pending<> retrieval) {
    co_await retrieval;
    SessionsEnded.Raise();
}

void SessionController::OnStatusUpdated(Device& device, const Core::DeviceStatus& status) {
    OnlineSession* session = device.OnlineSessions.GetLastOnlineSession();
    const bool hasSession = session != nullptr && IsOpen(session->GetState());
    // Called while a session is open, too: LastBrushed has to move on during it, or the strokes
    // right after it would count as a new brushing.
    if (unaskedDuration) FollowUnasked(device, status, hasSession);
    if (!hasSession) return;
    session->Update(status);
    if (session->GetState() == SessionState::InProgress) session->GetDataCollector().AddDataPoint(device.Peripherals);
}

// A brushing of its own begins after a rest: what goes on after a whole session belongs to that.
void SessionController::FollowUnasked(Device& device, const Core::DeviceStatus& status, bool hasSession) {
    Unasked& own = unasked[device.Handle];
    const Engine::SteadyTime now = Engine::Loop::Current().Now();
    const bool isBrushing = status.BrushingDirection != Core::BrushingDirection::None;
    // Say the last stroke was at 60 s. One at 70 s begins nothing new; if the next then comes at
    // 90 s or later, the old piece is closed and a new one begins with this packet. While an
    // online session is open, no piece begins.
    if (!own.LastBrushed || now - *own.LastBrushed >= LongestRest) {
        // Empties the entry but leaves it in the map, so own stays valid.
        EndUnasked(device);
        if (isBrushing && !hasSession) {
            own.Session = std::make_unique<OnlineSession>(features);
            own.Session->Type = SessionType::Offline;  // like those that the brush records by itself
            own.Session->SetTargetDuration(unaskedDuration());
            own.Session->Start();
            own.Session->GetDataCollector().Start();
        }
    }
    if (isBrushing) own.LastBrushed = now;
    if (!own.Session) return;
    // Between strokes the clock stands still, so a rest below 20 s stays within the piece without
    // adding to its time.
    isBrushing ? own.Session->Update(status) : own.Session->StopClock();
}

void SessionController::EndUnasked(Device& device) {
    const auto own = unasked.find(device.Handle);
    if (own == unasked.end() || !own->second.Session) return;
    // Taken out of the map before storing and raising, so that a listener that comes back here
    // finds nothing to end twice. It lives until the end of this method, and by then Complete has
    // turned it into bytes.
    const std::unique_ptr<OnlineSession> session = std::move(own->second.Session);
    own->second.LastBrushed.reset();  // what goes on when the brush is back is another piece
    StoreIfLongEnough(device, *session);
    SessionsEnded.Raise();
}

void SessionController::OnOnlineSessionStateChanged(Device& device, const OnlineSessionStateChange& change) {
    if (change.State == change.PreviousState) return;
    LogDebug("Online session state changed.");
    // Resuming adds no second function: a paused session counts as open, so the first one still
    // holds the screen. It lets go as well when the Device is gone and the Ref turns false.
    if (change.PreviousState == SessionState::None) {
        screenTimeout.DisableWhile([device = Engine::Ref(device)] {
            return device && IsOpen(device->OnlineSessions.GetLastOnlineSession()->GetState());
        });
    }
    if (change.State == SessionState::Finished) SessionsEnded.Raise();
}

// Of a session that counts, in seconds.
int SessionController::GetMinimumDuration(const Device& device) const {
    if (storesPieces) return 0;
    const Core::DeviceConfiguration* configuration = device.GetConfiguration();
    return (configuration != nullptr ? configuration->OnlineSession : Core::OnlineSessionConfiguration())
        .MinimumValidDuration;
}

// With isOver false the session goes on: its bytes so far are stored and the collector is left
// running. If it is still too short it is left alone, as it may grow.
void SessionController::StoreIfLongEnough(Device& device, OnlineSession& session, bool isOver) {
    const int minimum = GetMinimumDuration(device);
    const float duration = session.GetDuration();
    // Time without a direction does not count: 60 s of which 59.5 s had none leave 0.5 s, too
    // little even where pieces are stored.
    const float onTeeth = duration - session.Stats.Direction.GetTime(Core::BrushingDirection::None);
    if (onTeeth < ShortestPiece || duration < static_cast<float>(minimum)) {
        if (!isOver) return;
        LogDebug("Session too short, aborting.",
                 {{"sessionDuration", duration}, {"timeOnTeeth", onTeeth}, {"MinimumValidDuration", minimum}});
        return session.GetDataCollector().Abort();
    }
    // Complete runs right here, so the coroutine owns its bytes and needs neither the Device nor
    // the session later.
    scope.Start(StoreOnlineSession(Complete(device, session, session.GetDataCollector(),
                                            device.Peripherals.Pressure.GetCalibrationData(), isOver)));
}

// Nobody else has it: while the disk is full, it is kept here, and can be uploaded from here.
Engine::Task<> SessionController::StoreOnlineSession(StoredSession session) {
    const std::string id = session.Id;
    // A later state of the same session replaces the one still waiting, or a retry could write the
    // older bytes over it.
    std::erase_if(unstored, [&id](const StoredSession& earlier) { return earlier.Id == id; });
    if (Store(session)) co_return;
    unstored.push_back(std::move(session));
    while (true) {
        co_await Engine::Delay(PauseBetweenAttempts);
        // Looked up afresh after each wait, as the vector may have changed: the entry may have
        // been stored, dropped, or replaced under the same id. Two coroutines can then wait for
        // one id; the first to store it removes it, and the other ends.
        const auto waiting = std::ranges::find(unstored, id, &StoredSession::Id);
        if (waiting == unstored.end()) co_return;
        if (!Store(*waiting)) continue;
        unstored.erase(waiting);
        co_return;
    }
}

bool SessionController::Store(const StoredSession& session) {
    try {
        brushingSessions.Update(session);
        return true;
    } catch (...) {
        Core::LogCaught(Core::LogLevel::Error, "Online session could not be stored.", {{"SessionId", session.Id}});
        return false;
    }
}

void SessionController::ForgetUnstoredSession(const StoredSession& session) {
    // Removes by equality, not by id, so an entry that holds newer bytes by now stays.
    std::erase(unstored, session);
}

void SessionController::DeleteSessionsOf(const std::string& userId) {
    const auto isTheirs = [&userId](const StoredSession& session) {
        return ReadUserId(session.RawSessionData) == userId;
    };
    // Those in memory go too, or their retry would write them to the repository after the
    // deletion.
    std::erase_if(unstored, isTheirs);
    for (const StoredSession& session : brushingSessions.GetAll()) {
        if (isTheirs(session)) brushingSessions.Delete(session.Id);
    }
}

// App, user and device data are read at this moment, so they are those in force when the session
// is stored. Finish comes after them and before the bytes are taken; a session that goes on skips
// it and keeps collecting.
StoredSession SessionController::Complete(const Device& device, const BrushingSession& session,
                                          BrushDataCollector& collector,
                                          const std::optional<Core::PressureCalibrationData>& calibration,
                                          bool isOver) const {
    collector.SetAppInfo(appInfo);
    const Core::UserInfo* user = users.GetUserInfo(device.Handle);
    collector.SetUserInfo(user != nullptr ? *user : Core::UserInfo());
    collector.SetDeviceInfo(device.GetDeviceInfo());
    collector.SetSessionInfo(session, calibration);
    if (isOver) collector.Finish();
    return {session.Id, session.Type, collector.GetBrushDataBytes()};
}

// A full memory holds hundreds of sessions, so the app goes on between one and the next.
Engine::Task<bool> SessionController::StoreOfflineSessions(DeviceHandle handle, std::vector<BrushingSession> sessions) {
    try {
        for (const BrushingSession& session : sessions) {
            co_await Engine::Delay({});
            // The brush may go during the wait, so it is looked up after it; false then tells the
            // retrieval that not all was stored.
            const Device* device = devices.Find(handle);
            if (device == nullptr) co_return false;
            if (session.GetDuration() < static_cast<float>(GetMinimumDuration(*device))) continue;
            BrushDataCollector collector(features);
            collector.Start();
            // Calls the repository directly, not through Store, so that a failed write throws,
            // ends the loop and gives false.
            brushingSessions.Update(Complete(*device, session, collector, {}));
        }
        co_return true;
    } catch (...) {
        Core::LogCaught(Core::LogLevel::Warn, "Exception during offline sessions handling.");
        co_return false;
    }
}

// Whoever closes the app has brushed all the same. One that is only left may be ended by the system.
void SessionController::OnAppStateChanged(const Core::AppStateChange& change) {
    const bool isQuitting = change.AppState == Core::AppState::Quitting;
    if (!isQuitting && change.AppState != Core::AppState::Defocused) return;
    for (const DeviceHandle& handle : devices.GetHandles()) {
        if (isQuitting) {
            FinishOnlineSession(handle);
        } else if (IsOpen(GetOnlineSessionState(handle))) {
            StoreIfLongEnough(*devices.Find(handle), *FindOnlineSession(handle), false);
        } else {
            EndUnasked(*devices.Find(handle));
        }
    }
    // Tries at once what would else wait for its next attempt. Stored entries drop out, and the
    // coroutines waiting for them find nothing and end.
    std::erase_if(unstored, [this](const StoredSession& session) { return Store(session); });
}

void SessionController::OnConnectionStateChanged(Device& device, ConnectionState state) {
    if (state == ConnectionState::Ready) reconnects.erase(device.Handle);
    if (state <= ConnectionState::Disconnected) EndUnasked(device);
    OnlineSession* session = device.OnlineSessions.GetLastOnlineSession();
    if (session == nullptr || state == ConnectionState::None || state > ConnectionState::Disconnected) return;
    // The time away must not count as brushing. A paused session is not reconnected from here.
    session->StopClock();
    if (session->GetState() == SessionState::InProgress) scope.Start(Reconnect(device.Handle, state));
}

Engine::Task<> SessionController::Reconnect(DeviceHandle handle, ConnectionState lostBy) {
    // Counts the attempts since the brush was last Ready: the first does not wait, then come 1, 2
    // and 4 s, then 5 s each time, as 8 s is cut. The inner min keeps the shift small however long
    // this goes on.
    const int before = reconnects[handle]++;
    co_await Engine::Delay(before == 0 ? Engine::Duration()
                                       : std::min(LongestPause, ShortestPause * (1 << std::min(before, 6))));
    co_await Engine::Until([this] { return IsUsable(gateway.GetInterfaceState()) && appState.IsActive(); });
    // A brush that is gone gives None, so this also guards the dereference of Find below.
    if (GetOnlineSessionState(handle) != SessionState::InProgress) co_return;
    Device& device = *devices.Find(handle);
    if (device.GetConnectionState() > ConnectionState::Disconnected) co_return;
    LogDebug("Reconnecting to device disconnected during an online session.",
             {{"DeviceHandle", handle},
              {"ConnectionState", lostBy},
              {"AppState", appState.GetAppState()},
              {"AppStatePrevious", appState.GetAppStatePrevious()}});
    // The phone may have forgotten the brush: then it has to be heard first.
    before == 0 ? device.Connection.Connect() : device.Connection.Discover();
}

}  // namespace Molarix::Mobile::SDK
