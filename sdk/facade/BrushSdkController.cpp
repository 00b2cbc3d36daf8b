/*
 * Lets an app use up to two brushes by player number, 1 or 2, on top of a BrushSdk that Initialise
 * creates. SeekNewBrush gives a player a handle, which leads to the brush's device, session and
 * firmware update; without one, queries about the brush give a neutral value such as None or
 * false. Beside the handle, ownBrushes remembers which brush a player had, and expected what the
 * game wants of it, so both outlast a lost connection. Connection events bring ownBrushes up to
 * date and have the expectation told again when a brush becomes Ready.
 */
#include "sdk/facade/BrushSdkController.h"

#include <algorithm>
#include <source_location>
#include <string_view>
#include <utility>

#include "engine/core/Build.h"
#include "engine/core/Loop.h"
#include "engine/device/Phone.h"
#include "sdk/core/host/SdkSettings.h"
#include "sdk/core/logging/Logger.h"
#include "sdk/facade/BrushSdk.h"

namespace Molarix::Mobile::UIKit {

using SDK::OfflineSessionsState;
using SDK::OfflineSessionsStatus;
using SDK::Core::DeviceHandle;

namespace {

// How long a lost brush still belongs to its player when neither a kept brush nor multiplayer
// makes that last; see RemembersBrush.
constexpr Engine::Duration LostBrushMemory = std::chrono::minutes(5);
constexpr Engine::Duration Impatience = std::chrono::seconds(3);  // of somebody who asks for a brush
constexpr Engine::Duration Endless = Engine::Duration::max();

void Log(std::string_view message, const SDK::Core::LogContext& context = {},
         std::source_location callsite = std::source_location::current()) {
    if (Engine::IsProductionBuild()) return;
    SDK::Core::LogDebug("[BrushSdkController] " + std::string(message), context, callsite);
}

}  // namespace

BrushSdkController::BrushSdkController(const SDK::Platform& platform, SDK::Core::SdkSettings settings)
    : platform(platform), settings(std::make_unique<SDK::Core::SdkSettings>(std::move(settings))) {
    // The first controller becomes the shared instance; later ones leave it alone.
    if (!instance) instance = this;
}

// Defined here because BrushSdk is a complete type in this file, which the unique_ptr needs in
// order to delete it.
BrushSdkController::~BrushSdkController() = default;

void BrushSdkController::Initialise(const std::string& appId, const std::string& appRegion, const std::string& userId,
                                    bool useStagingBackend) {
    Log("Initialise");
    const Engine::PhoneDescription& phone = platform.Phone.Description();
    appInfo = {.AppId = appId,
               .AppName = phone.ProductName,
               .AppVersion = phone.AppVersion,
               .AppRegion = appRegion,
               .BrushSdkVersion = SDK::GetSdkVersion(platform.Resources)};
    // The SDK is built once. A second call keeps the first configuration, with its backend
    // address, and only passes on the new app info and user below.
    if (sdk == nullptr) {
        SDK::Core::SdkConfiguration configuration = settings->Configuration;
        SDK::Core::BackendConfiguration& backend = configuration.BackendConfiguration;
        backend.AppId = appId;
        backend.UserId = userId;
        if (useStagingBackend) backend.BaseUrl = backend.StagingBaseUrl;
        sdk = std::make_unique<SDK::BrushSdk>(platform, configuration, settings->Features);
        sdk->Bluetooth.InterfaceStateChanged.Add(this, &BrushSdkController::OnInterfaceStateChanged);
        // Subscribes to each device as it is registered, so that the player who holds its handle
        // can be found when its connection changes.
        sdk->Devices.DeviceRegistered.Add(this, [this](SDK::Device& device) {
            device.ConnectionStateChanged.Add(this, &BrushSdkController::OnConnectionStateChanged);
        });
        sdk->Bluetooth.PermissionDenied.Add(this, [this] { BlePermissionDenied = true; });
        sdk->BackendSync.SessionUploaded.Add(this, [this] { SessionUploaded.Raise(); });
    } else {
        SDK::Core::LogWarning("Brush SDK should be initialised only once.");
    }
    sdk->SetAppInfo(appInfo);
    sdk->Users.SetUserInfo({userId, ""});
    // This edition asks for Bluetooth itself, after its introduction.
    if (phone.ProductName != "Zenda WADER") InitialiseBluetooth();
}

void BrushSdkController::InitialiseBluetooth() {
    if (sdk == nullptr) return;
    sdk->Bluetooth.Initialise();
    sdk->Bluetooth.Enable();
}

void BrushSdkController::EnableBluetooth() {
    Log("EnableBluetooth");
    if (sdk != nullptr) sdk->Bluetooth.Enable();
}

BleInterfaceState BrushSdkController::GetBleInterfaceState() const {
    return sdk != nullptr ? sdk->Gateway.GetInterfaceState() : BleInterfaceState::None;
}

bool BrushSdkController::HasBluetooth() const {
    // True as long as there is no SDK to ask, so that nobody is told that Bluetooth is missing
    // before that is known.
    return sdk == nullptr || sdk->Gateway.HasAdapter();
}

void BrushSdkController::OnInterfaceStateChanged(BleInterfaceState state) {
    if (state != BleInterfaceState::Initialised) return;
    bool isAnyoneBrushing = false;
    for (const int player : {1, 2}) {
        // A session fetches its own brush, unless it is paused.
        const SDK::SessionState session = GetSession(player);
        // GetSession gives None to a player without a handle, so a paused session means that there
        // is a handle to look for.
        if (session == SDK::SessionState::Paused) sdk->Devices.Discover(HandleOf(player));
        isAnyoneBrushing |= session == SDK::SessionState::Paused || session == SDK::SessionState::InProgress;
    }
    if (isAnyoneBrushing) return;  // whose session may be waiting for the nearest brush
    if (wantMultiplayer && HasLostBrush(2)) SeekNewBrush(2, Endless);  // first, as player 1 may take any
    if (!keptBrush) SeekNewBrush(1, Endless);
}

void BrushSdkController::SetAppRegion(const std::string& appRegion) {
    Log("SetAppRegion");
    // Initialise fills appInfo anew, so call this after it for the region to last.
    appInfo.AppRegion = appRegion;
    if (sdk != nullptr) sdk->Sessions.SetAppInfo(appInfo);
}

void BrushSdkController::SetMiniGameInfo(const std::string& miniGameName) {
    Log("SetMiniGameInfo");
    appInfo.MiniGameName = miniGameName;
    if (sdk != nullptr) sdk->Sessions.SetAppInfo(appInfo);
}

void BrushSdkController::SetUserInfo(const std::string& userId, const std::string& profileId, int player) {
    const SDK::Core::UserInfo user{userId, profileId};
    Log("SetUserInfo.", {{"userId", userId}, {"profileId", profileId}});
    if (sdk == nullptr) return;
    sdk->Users.SetUserInfo(user);
    // Without a handle only the general user changes, as there is no brush whose session could get
    // this one.
    if (const DeviceHandle& handle = HandleOf(player)) sdk->Sessions.SetUserInfo(handle, user);
}

void BrushSdkController::RegisterInputField(std::function<bool()> hasFocus) {
    Log("RegisterInputField");
    if (sdk != nullptr) sdk->AppState.RegisterInputField(std::move(hasFocus));
}

void BrushSdkController::ConnectMolarix(int player) {
    Log("ConnectMolarix", {{"player", player}});
    // An endless search for a known brush may be given up for a short one that takes any brush, as
    // long as it is still scanning. Otherwise a reconnect, an update or a running session keeps
    // the brush from being replaced.
    const bool isAwaited =
        ownBrushes[IndexOf(player)].IsAwaited && GetConnectionState(player) == ConnectionState::Scanning;
    if (isAwaited || !IsOccupied(player)) SeekNewBrush(player, Impatience);
}

void BrushSdkController::SeekMolarix(int player) {
    Log("SeekMolarix", {{"player", player}});
    if (!IsOccupied(player)) SeekNewBrush(player, Endless);
}

void BrushSdkController::KeepTo(const std::string& address) {
    // The exchange stores the new address and compares the old one in a single step. Asking again
    // for the same brush must not break off its firmware update; in every other case the player
    // starts afresh.
    if (std::exchange(keptBrush, address) == address && IsFirmwareUpdateInProgress(1)) return;
    ReleaseBrush(1);
    // Must follow ReleaseBrush, which clears this entry.
    ownBrushes[0] = {.Address = address};
}

void BrushSdkController::SetWantMultiplayer(bool isWanted) {
    wantMultiplayer = isWanted;
    if (!isWanted) ReleaseBrush(2);
}

void BrushSdkController::ReleaseBrush(int player) {
    ownBrushes[IndexOf(player)] = {};
    if (!HandleOf(player)) return;
    // The session has to end while the handle is still there, because EndOnlineSession looks it up
    // by player.
    EndOnlineSession(player);
    // The exchange empties the player's handle before the release runs, so whatever the release
    // sets off no longer finds this player holding it.
    sdk->Devices.ReleaseHandle(std::exchange(HandleOf(player), {}));
}

bool BrushSdkController::IsOccupied(int player) const {
    return AutoReconnectInProgress(player) || IsFirmwareUpdateInProgress(player) ||
           GetSession(player) == SDK::SessionState::InProgress;
}

void BrushSdkController::SeekNewBrush(int player, Engine::Duration patience) {
    // Handles are handed out only past this line, so elsewhere a handle that is set means that sdk
    // exists too.
    if (sdk == nullptr) return;
    DeviceHandle& handle = HandleOf(player);
    sdk->Sessions.FinishOnlineSession(handle);  // a paused one would go with its brush
    sdk->Devices.ReleaseHandle(handle);
    OwnBrush& own = ownBrushes[IndexOf(player)];
    // The search aims at the player's own brush while that is remembered. An endless one falls
    // back on the kept brush; a short one without a remembered address is open to any.
    std::string lost = RemembersBrush(player) ? own.Address : "";
    if (lost.empty() && patience == Endless) lost = keptBrush.value_or("");
    // Marks an endless search for one particular brush, which ConnectMolarix may replace by a
    // short one.
    own.IsAwaited = patience == Endless && !lost.empty();
    const int other = player == 1 ? 2 : 1;
    handle = sdk->Devices.GetDevice({lost, patience, [this, other](const std::string& address) {
                                         // Singles out the brush of the other player for as long
                                         // as that player is remembered as its owner. It is
                                         // evaluated during the search, so it follows changes made
                                         // in the meantime.
                                         return address == ownBrushes[IndexOf(other)].Address && RemembersBrush(other);
                                     }});
    sdk->Devices.Discover(handle);
}

bool BrushSdkController::RemembersBrush(int player) const {
    return keptBrush || wantMultiplayer ||
           Engine::Loop::Current().Now() - ownBrushes[IndexOf(player)].LastSeen < LostBrushMemory;
}

void BrushSdkController::OnConnectionStateChanged(const SDK::Device& device, ConnectionState next) {
    for (const int player : {1, 2}) {
        if (HandleOf(player) != device.Handle) continue;
        OwnBrush& own = ownBrushes[IndexOf(player)];
        // Next is the state to come, while the device still reports the one it is leaving. This
        // assignment resets the whole entry, IsAwaited included, so it must stand before the line
        // that sets LastSeen.
        if (next >= ConnectionState::Ready) own = {.Address = device.Connection.GetAddress()};
        // A kept brush follows the one that really connected, so later searches aim at that
        // address.
        if (next >= ConnectionState::Ready && keptBrush) keptBrush = own.Address;
        // Goes by the state being left: when a ready brush drops out, its time of memory starts at
        // that moment.
        if (device.GetConnectionState() >= ConnectionState::Ready) own.LastSeen = Engine::Loop::Current().Now();
        if (next != ConnectionState::Ready) continue;
        // Deferred until the change is complete, as the brush isn't Ready yet during this event.
        // The controller may be gone by then, hence the weak reference and the check.
        Engine::Loop::Current().Post([self = Engine::Ref(this), player] {  // once it can be told
            if (self) self->TellExpectation(player);
        });
    }
}

bool BrushSdkController::HasLostBrush(int player) const {
    // An address without a ready connection means that the player had a brush, or was given one by
    // KeepTo, and doesn't have it now.
    return GetConnectionState(player) < ConnectionState::Ready && !ownBrushes[IndexOf(player)].Address.empty();
}

void BrushSdkController::DisconnectMolarix(int player) {
    Log("DisconnectMolarix");
    // Comes before the check of the connection, so an update is cancelled whatever state the brush
    // is in at the moment.
    if (const DeviceHandle& handle = HandleOf(player)) sdk->FirmwareUpdates.CancelFirmwareUpdate(handle);
    if (GetConnectionState(player) <= ConnectionState::Connected) return;
    // Forgetting the address makes this a parting on purpose: HasLostBrush is then false, and the
    // next search isn't bound to this brush unless one is kept.
    ownBrushes[IndexOf(player)] = {};
    sdk->Devices.Disconnect(HandleOf(player));
}

void BrushSdkController::ToggleMolarix(int player) {
    if (GetConnectionState(player) < ConnectionState::Ready) {
        // May do nothing if the player is occupied, for instance by a reconnect under way.
        ConnectMolarix(player);
    } else {
        DisconnectMolarix(player);
    }
}

ConnectionState BrushSdkController::GetConnectionState(int player) const {
    const DeviceHandle& handle = HandleOf(player);
    return handle ? sdk->Devices.GetConnectionState(handle) : ConnectionState::None;
}

bool BrushSdkController::AutoReconnectInProgress(int player) const {
    const DeviceHandle& handle = HandleOf(player);
    return handle && sdk->Devices.AutoReconnectInProgress(handle);
}

SDK::SessionState BrushSdkController::GetSession(int player) const {
    const DeviceHandle& handle = HandleOf(player);
    return handle ? sdk->Sessions.GetOnlineSessionState(handle) : SDK::SessionState::None;
}

SDK::Core::DeviceInfo BrushSdkController::GetDeviceInfo(int player) const {
    const DeviceHandle& handle = HandleOf(player);
    return handle ? sdk->Devices.GetDeviceInfo(handle) : SDK::Core::DeviceInfo();
}

bool BrushSdkController::IsFeatureAvailable(DeviceFeature feature, int player) const {
    const DeviceHandle& handle = HandleOf(player);
    return handle && sdk->Devices.IsFeatureAvailable(handle, feature);
}

std::optional<PressureCalibrationData> BrushSdkController::GetPressureCalibrationData(
    const std::string& serialNumber) const {
    if (sdk == nullptr) return std::nullopt;
    const auto calibration = sdk->Stores.PressureCalibration->GetById(serialNumber);
    // A stored entry with the version for no calibration counts as none, just like a missing
    // entry. No brush has to be connected, as the serial number is the key.
    if (!calibration || calibration->Version() == SDK::Core::NoCalibrationVersion) return std::nullopt;
    return PressureCalibrationData{calibration->Version()};
}

SDK::Core::DeviceStatus BrushSdkController::GetDeviceStatus(int player) const {
    return IsReady(player) ? sdk->Devices.GetStatus(HandleOf(player)) : SDK::Core::DeviceStatus();
}

BrushingRegion BrushSdkController::GetRegion(int player) const {
    const BrushingRegion region = GetDeviceStatus(player).BrushingRegion;
    // The games know no state between two regions, so a change from one to the next looks like no
    // region.
    return region == BrushingRegion::Transition ? BrushingRegion::None : region;
}

BrushingSpeed BrushSdkController::GetSpeed(int player) const {
    const BrushingSpeed speed = GetDeviceStatus(player).BrushingSpeed;
    // Reduces the classes to those that the games use: the fastest joins Fast, while the slowest
    // counts as not brushing.
    if (speed == BrushingSpeed::VeryFast) return BrushingSpeed::Fast;
    return speed == BrushingSpeed::VerySlow ? BrushingSpeed::None : speed;
}

BrushingPressure BrushSdkController::GetPressure(int player) const {
    const DeviceHandle& handle = HandleOf(player);
    // A player without a brush counts as muted, so the pressure is None in both cases.
    const bool isMuted = !handle || sdk->Sessions.GetPressureMuteState(handle);
    return isMuted ? BrushingPressure::None : GetDeviceStatus(player).BrushingPressure;
}

bool BrushSdkController::IsPressureSensingEnabled(int player) const {
    const DeviceHandle& handle = HandleOf(player);
    return handle && sdk->Sessions.IsPressureSensingEnabled(handle);
}

bool BrushSdkController::CanSensePressure(int player) const {
    const DeviceHandle& handle = HandleOf(player);
    return handle && sdk->Sessions.CanSensePressure(handle);
}

bool BrushSdkController::IsMotorRunning(int player) const {
    return GetDeviceStatus(player).MotorState == SDK::Core::MotorState::Running;
}

MotorMode BrushSdkController::GetMotorMode(int player) const {
    return IsReady(player) ? sdk->Devices.GetMotorMode(HandleOf(player)) : MotorMode::None;
}

void BrushSdkController::SetMotorMode(MotorMode mode, int player) {
    Log("SetMotorMode");
    if (IsReady(player)) sdk->Devices.SetMotorMode(HandleOf(player), mode);
}

void BrushSdkController::ActivateAirplaneMode(int player) {
    Log("ActivateAirplaneMode");
    if (IsReady(player)) sdk->Devices.ActivateAirplaneMode(HandleOf(player));
}

void BrushSdkController::SetOfflineNotifications(OfflineNotifications notifications, int player) {
    Log("SetOfflineNotifications");
    if (IsReady(player)) sdk->Devices.SetOfflineNotifications(HandleOf(player), notifications);
}

void BrushSdkController::SetTargetSessionDuration(int seconds, int player) {
    Log("SetTargetSessionDuration");
    if (IsReady(player)) sdk->Sessions.SetTargetDuration(HandleOf(player), seconds);
}

void BrushSdkController::StartOnlineSession(int player) {
    Log("StartOnlineSession");
    const DeviceHandle& handle = HandleOf(player);
    if (!handle) return Log("StartOnlineSession: handle null.");
    // Switching feedback off reaches only the brushes held at that moment. One that came later
    // hears of it here, before its session starts.
    if (!pressureFeedbackEnabled) SetPressureFeedback(false, player);
    inGameplay = true;
    sdk->Sessions.StartOnlineSession(handle);
    // The expectation may have been set before there was a brush or a session, so it is passed on
    // again now.
    TellExpectation(player);
}

void BrushSdkController::PauseOnlineSession(int player) {
    Log("PauseOnlineSession");
    const DeviceHandle& handle = HandleOf(player);
    if (!handle) return Log("PauseOnlineSession: handle null.");
    sdk->Sessions.PauseOnlineSession(handle);
}

void BrushSdkController::ResumeOnlineSession(int player) {
    Log("ResumeOnlineSession");
    const DeviceHandle& handle = HandleOf(player);
    if (!handle) return Log("ResumeOnlineSession: handle null.");
    sdk->Sessions.ResumeOnlineSession(handle);
}

void BrushSdkController::EndOnlineSession(int player) {
    Log("EndOnlineSession");
    // Cleared even without a brush, or the expectation of a finished game would be told to the
    // next brush that gets ready.
    expected[IndexOf(player)] = {};
    const DeviceHandle& handle = HandleOf(player);
    if (!handle) return;
    inGameplay = false;
    sdk->Sessions.FinishOnlineSession(handle);
}

bool BrushSdkController::HasUnstoredSessions() const {
    return sdk != nullptr && !sdk->Sessions.GetUnstoredSessions().empty();
}

void BrushSdkController::NoteUnaskedBrushing(std::function<int()> targetDuration) {
    if (sdk != nullptr) sdk->Sessions.NoteUnasked(std::move(targetDuration));
}

void BrushSdkController::KeepPieces() {
    if (sdk != nullptr) sdk->Sessions.StorePieces();
}

void BrushSdkController::DeleteRecordsOf(const std::string& userId) {
    Log("DeleteRecordsOf");
    if (sdk != nullptr) sdk->DeleteRecordsOf(userId);
}

void BrushSdkController::SetExpectedDirection(BrushingDirection direction, int player) {
    Log("SetExpectedDirection");
    // Replaces the whole entry, so an expected region is dropped; SetExpectedRegion does the
    // reverse. It is kept without a brush too, and TellExpectation passes it on later.
    expected[IndexOf(player)] = {.Direction = direction};
    if (const DeviceHandle& handle = HandleOf(player)) sdk->Sessions.SetExpectedDirection(handle, direction);
}

void BrushSdkController::SetExpectedRegion(BrushingRegion region, int player) {
    Log("SetExpectedRegion.", {{"player", player}, {"region", region}});
    expected[IndexOf(player)] = {.Region = region};
    if (const DeviceHandle& handle = HandleOf(player)) sdk->Sessions.SetExpectedRegion(handle, region);
}

void BrushSdkController::TellExpectation(int player) {
    const Expectation& wanted = expected[IndexOf(player)];
    // Sends both values, the unset one with its default, so nothing from an earlier expectation
    // remains. It doesn't check the handle, so callers must know that there is one.
    sdk->Sessions.SetExpectedDirection(HandleOf(player), wanted.Direction);
    sdk->Sessions.SetExpectedRegion(HandleOf(player), wanted.Region);
}

void BrushSdkController::SetPressureFeedback(bool enable) {
    Log("SetPressureFeedback");
    // Remembered for brushes that come later; the two calls below reach those that are there
    // already.
    pressureFeedbackEnabled = enable;
    SetPressureFeedback(enable, 1);
    SetPressureFeedback(enable, 2);
}

void BrushSdkController::SetPressureFeedback(bool enable, int player) {
    Log("SetPressureFeedback", {{"player", player}, {"enable", enable}});
    if (const DeviceHandle& handle = HandleOf(player)) sdk->Sessions.SetPressureFeedback(handle, enable);
}

bool BrushSdkController::IsOfflineDataAvailable(int player) const {
    return IsReady(player) &&
           sdk->Sessions.GetOfflineSessionsStatus(HandleOf(player)).State == OfflineSessionsState::Available;
}

void BrushSdkController::RetrieveOfflineData(int player) {
    Log("RetrieveOfflineData");
    if (IsReady(player)) sdk->Sessions.RetrieveOfflineSessions(HandleOf(player));
}

float BrushSdkController::OfflineDataRetrievalProgress(int player) const {
    if (!IsReady(player)) return 0;
    const OfflineSessionsStatus& status = sdk->Sessions.GetOfflineSessionsStatus(HandleOf(player));
    // Shows 1 only once the state says Retrieved. Until then a full progress of 1 appears as
    // 0.999, and the lower bound keeps 0 from turning into -0.001.
    return status.State == OfflineSessionsState::Retrieved ? 1 : std::max(status.Progress - 0.001f, 0.0f);
}

bool BrushSdkController::IsNewerFirmwareAvailable(int player) const {
    return GetConnectionState(player) >= ConnectionState::Ready &&
           GetFirmwareUpdateState(player) == FirmwareUpdateState::Available;
}

void BrushSdkController::RebootToBootloader(int player) {
    Log("RebootToBootloader");
    // Starts nothing unless an update is on offer, so a repeated call while one is running has no
    // effect.
    if (IsReady(player) && IsNewerFirmwareAvailable(player)) sdk->FirmwareUpdates.StartFirmwareUpdate(HandleOf(player));
}

bool BrushSdkController::IsFirmwareUpdateInProgress(int player) const {
    const DeviceHandle& handle = HandleOf(player);
    return handle && sdk->FirmwareUpdates.IsUpdating(handle);
}

float BrushSdkController::FirmwareUpdateProgress(int player) const {
    // Below Ready the progress reads 0, even if an update is still under way;
    // IsFirmwareUpdateInProgress tells that without looking at the connection.
    if (GetConnectionState(player) < ConnectionState::Ready) return 0;
    return sdk->FirmwareUpdates.GetFirmwareUpdateStatus(HandleOf(player)).Progress;
}

FirmwareUpdateState BrushSdkController::GetFirmwareUpdateState(int player) const {
    const DeviceHandle& handle = HandleOf(player);
    return handle ? sdk->FirmwareUpdates.GetFirmwareUpdateStatus(handle).State : FirmwareUpdateState::None;
}

}  // namespace Molarix::Mobile::UIKit
