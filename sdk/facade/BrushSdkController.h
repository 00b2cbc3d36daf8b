#pragma once

#include <array>
#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "engine/core/Event.h"
#include "engine/core/Ref.h"
#include "engine/core/Time.h"
#include "sdk/core/device/DeviceHandle.h"
#include "sdk/core/device/DeviceInfo.h"
#include "sdk/core/device/DeviceStatus.h"
#include "sdk/core/host/AppInfo.h"
#include "sdk/facade/BrushValues.h"
#include "sdk/facade/Platform.h"

namespace Molarix::Mobile::SDK {
enum class SessionState;
class BrushSdk;
class Device;
namespace Core {
struct SdkSettings;
}
}  // namespace Molarix::Mobile::SDK

namespace Molarix::Mobile::UIKit {

struct PressureCalibrationData {
    std::string Version;
};

// The app's one door to the SDK.
//
// The app polls it each frame; every call returns at once. Players count from 1, and whoever is
// not player 1 is player 2. Where a player has no brush, or one that is not far enough, a call
// does nothing and answers None, 0, false or an empty record.
//
// Whenever Bluetooth comes up, player 1's brush is sought by itself, and one that player 2 has lost. Who has lost a
// brush within the last minutes gets that one again, if it is nearby; all others, also those who let theirs go, the
// nearest. Where two play, nobody gets the other's, however long theirs was away. Adults keep to their own, and it is
// up to the app to seek that (see KeepTo).
class BrushSdkController final : public Engine::Tracked {
public:
    BrushSdkController(const SDK::Platform& platform, SDK::Core::SdkSettings settings);
    ~BrushSdkController();

    // The one that was made first, for whoever is not given it.
    static BrushSdkController* Instance() { return instance.Get(); }

    // Starts the SDK. A second call only says who plays where now.
    void Initialise(const std::string& appId, const std::string& appRegion, const std::string& userId,
                    bool useStagingBackend);
    void InitialiseBluetooth();
    void EnableBluetooth();
    BleInterfaceState GetBleInterfaceState() const;
    bool IsBluetoothEnabled() const { return IsUsable(GetBleInterfaceState()); }
    bool HasBluetooth() const;  // false once a device is known to lack it

    // Who plays what, as the sessions to come will say.
    void SetAppRegion(const std::string& appRegion);
    void SetMiniGameInfo(const std::string& miniGameName);
    void SetUserInfo(const std::string& userId, const std::string& profileId, int player);

    // Tells of a text field whether it has the input focus: brushes stay connected while its
    // keyboard covers the app.
    void RegisterInputField(std::function<bool()> hasFocus);

    // Always takes a new brush for the player, unless the old one is in a session, in an update or
    // on its way back by itself. One that was just lost goes before all others.
    void ConnectMolarix(int player);
    // Likewise, without anybody asking: while a lost brush may still come back, no other will do.
    void SeekMolarix(int player);
    // Player 1's brush is nobody else's, so that no other is taken without being asked for, however long this
    // one was away: a partner's may lie nearer, and what it remembers would be read for the wrong account. Empty:
    // the next one will be kept to.
    // Until somebody seeks it, it is let go, unless it is being updated: what is brushed meanwhile, it remembers.
    void KeepTo(const std::string& address);
    // By which it is kept to in the next run; empty once it was let go.
    const std::string& GetAddress() const { return ownBrushes[0].Address; }
    // Whether two play. When the second one has left, the brush is free for player 1, also one that was still sought.
    void SetWantMultiplayer(bool isWanted);
    // Also ends an update of the brush's firmware, wherever it is.
    void DisconnectMolarix(int player);
    void ToggleMolarix(int player);
    ConnectionState GetConnectionState(int player) const;
    bool AutoReconnectInProgress(int player) const;
    // Whether the player's last brush has gone without being let go.
    bool HasLostBrush(int player) const;

    SDK::Core::DeviceInfo GetDeviceInfo(int player) const;
    std::string GetSerial(int player) const { return GetDeviceInfo(player).SerialNumber; }
    std::string GetFirmwareRevision(int player) const { return GetDeviceInfo(player).FirmwareVersion.ToString(); }
    bool IsElectric(int player) const { return GetDeviceInfo(player).IsElectric(); }
    bool IsAdults(int player) const { return GetDeviceInfo(player).IsAdults(); }
    bool IsFeatureAvailable(DeviceFeature feature, int player) const;
    // Nothing for a brush without calibration.
    std::optional<PressureCalibrationData> GetPressureCalibrationData(const std::string& serialNumber) const;

    SDK::Core::DeviceStatus GetDeviceStatus(int player) const;
    BatteryLevel GetBatteryLevel(int player) const { return GetDeviceStatus(player).BatteryLevel; }
    BrushingDirection GetDirection(int player) const { return GetDeviceStatus(player).BrushingDirection; }
    BrushingRegion GetRegion(int player) const;
    BrushingSpeed GetSpeed(int player) const;
    BrushingPressure GetPressure(int player) const;
    bool IsPressureSensingEnabled(int player) const;
    bool CanSensePressure(int player) const;  // once it is enabled
    bool IsMotorRunning(int player) const;
    MotorMode GetMotorMode(int player) const;

    void SetMotorMode(MotorMode mode, int player);
    void ActivateAirplaneMode(int player);
    void SetOfflineNotifications(OfflineNotifications notifications, int player);
    void SetTargetSessionDuration(int seconds, int player);

    void StartOnlineSession(int player);
    void PauseOnlineSession(int player);
    void ResumeOnlineSession(int player);
    // A session that was long enough is kept and sent to the backend.
    void EndOnlineSession(int player);
    // Whether some wait for room on the disk.
    bool HasUnstoredSessions() const;
    // The backend has taken one, and counts it from now on.
    Engine::Event<> SessionUploaded;
    // What is brushed without a session, too, as nobody's: a brush remembers nothing while it is linked.
    // Tells how many seconds are wanted; where nothing is to be noted, it is empty.
    void NoteUnaskedBrushing(std::function<int()> targetDuration);
    // Also sessions that are too short for a brushing: the backend puts such pieces together.
    void KeepPieces();
    // Of a user who leaves for good: what has not been sent yet never will be.
    void DeleteRecordsOf(const std::string& userId);
    // What the game asks for, until the session ends: also of a brush that comes, or comes back, later.
    void SetExpectedDirection(BrushingDirection direction, int player);
    void SetExpectedRegion(BrushingRegion region, int player);
    // The last of the two in the present session; None where the player may brush as it likes.
    BrushingDirection GetExpectedDirection(int player) const { return expected[IndexOf(player)].Direction; }
    BrushingRegion GetExpectedRegion(int player) const { return expected[IndexOf(player)].Region; }
    // For both players, also for brushes that come later.
    void SetPressureFeedback(bool enable);
    void SetPressureFeedback(bool enable, int player);

    // What the brush has recorded while it was alone.
    bool IsOfflineDataAvailable(int player) const;
    void RetrieveOfflineData(int player);
    float OfflineDataRetrievalProgress(int player) const;  // 1 only when all is done

    bool IsNewerFirmwareAvailable(int player) const;
    // Takes the newer firmware: the rest of the update follows by itself.
    void RebootToBootloader(int player);
    // While the SDK goes on with it, also when the brush is away or a first try has failed.
    bool IsFirmwareUpdateInProgress(int player) const;
    float FirmwareUpdateProgress(int player) const;
    FirmwareUpdateState GetFirmwareUpdateState(int player) const;

    // Flags of the app that are seen by all its pages.
    bool IsInGameplay() const { return inGameplay; }
    bool BlePermissionDenied = false;
    bool ESCAPE = false;  // somebody wants to go back

private:
    static std::size_t IndexOf(int player) { return player == 1 ? 0 : 1; }
    SDK::Core::DeviceHandle& HandleOf(int player) { return handles[IndexOf(player)]; }
    const SDK::Core::DeviceHandle& HandleOf(int player) const { return handles[IndexOf(player)]; }
    bool IsReady(int player) const { return GetConnectionState(player) == ConnectionState::Ready; }
    SDK::SessionState GetSession(int player) const;
    bool IsOccupied(int player) const;
    void SeekNewBrush(int player, Engine::Duration patience);
    // Whether one that was lost is still the player's.
    bool RemembersBrush(int player) const;
    void ReleaseBrush(int player);
    void OnConnectionStateChanged(const SDK::Device& device, ConnectionState next);
    void OnInterfaceStateChanged(BleInterfaceState state);
    void TellExpectation(int player);

    static inline Engine::Ref<BrushSdkController> instance;

    const SDK::Platform platform;
    const std::unique_ptr<const SDK::Core::SdkSettings> settings;
    std::unique_ptr<SDK::BrushSdk> sdk;
    SDK::Core::AppInfo appInfo;
    // A handle that is not empty also says that there is an SDK.
    std::array<SDK::Core::DeviceHandle, 2> handles;
    struct OwnBrush {
        std::string Address;  // empty once it was let go
        Engine::SteadyTime LastSeen;
        bool IsAwaited = false;  // no other will do
    };
    std::array<OwnBrush, 2> ownBrushes;
    std::optional<std::string> keptBrush;  // the address, also once it was let go; empty: the next one's
    struct Expectation {
        BrushingDirection Direction = BrushingDirection::None;
        BrushingRegion Region = BrushingRegion::None;
    };
    std::array<Expectation, 2> expected;
    bool wantMultiplayer = false;
    bool pressureFeedbackEnabled = true;
    bool inGameplay = false;
};

}  // namespace Molarix::Mobile::UIKit
