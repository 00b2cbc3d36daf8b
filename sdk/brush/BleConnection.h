#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Event.h"
#include "engine/core/Loop.h"
#include "engine/core/Signal.h"
#include "engine/core/Task.h"
#include "sdk/ble/BleGateway.h"
#include "sdk/ble/BleServiceDeviceInfo.h"
#include "sdk/ble/BleServiceStatus.h"
#include "sdk/ble/ConnectionConfiguration.h"
#include "sdk/brush/ConnectionReport.h"
#include "sdk/command/BleServiceCom.h"
#include "sdk/firmware/BleServiceBootloader.h"

namespace Molarix::Mobile::SDK {

// The GATT services of one brush.
struct BrushServices {
    BleServiceDeviceInfo& DeviceInfo;
    BleServiceStatus& Status;
    BleServiceCom& Com;
    BleServiceBootloader& Bootloader;
};

// The connection of one brush, from the search for it to Ready.
//
// A discovery takes the strongest brush nearby that nobody else holds, or one that is preferred to
// all others; from then on this is the connection of that brush. A connected brush is asked who it is, streams its
// status, and gets a few commands before it is Ready; one that is in its bootloader stays there, for an update.
class BleConnection final : public Engine::Tracked {
public:
    // Whether another brush of ours holds the address.
    using IsTaken = std::function<bool(const std::string& address)>;

    static constexpr Engine::Duration BetweenAttempts = std::chrono::seconds(1);

    BleConnection(BleGateway& gateway, const ConnectionConfiguration& configuration, const BrushServices& services,
                  IsTaken isTaken);

    // Carries the new state; GetState still answers the one before it.
    Engine::Event<Core::ConnectionState> StateChanged;

    Core::ConnectionState GetState() const { return state; }
    const std::string& GetAddress() const { return address; }

    // Whom the first discovery takes; else it takes the strongest.
    void Prefer(BleWish brush) { preferred = std::move(brush); }
    void Discover();
    // To the brush of the last discovery; discovers anew if the scanner has forgotten it or
    // somebody else has it now.
    void Connect();
    void ConnectToBootloader();
    void Disconnect();

    // After a pause, for a phone that refuses at once would do so again.
    void ConnectSoon();
    bool WillConnectSoon() const { return nextAttempt.IsRunning(); }

    // Automatic reconnects are counted from one discovery to the next.
    bool IsReconnectionLimitReached() const { return reconnectCount >= configuration.ConnectionRetryMax; }
    void ForceReconnectionLimit();

    // Gives up what is under way: a brush that is sought is NotFound, one that is on its way to
    // Ready a ConnectionError.
    void StopPendingTasks();

private:
    void ChangeState(Core::ConnectionState requested);
    void EndWork();

    void OnScanningFinished(const std::vector<BlePeripheral>& found, Engine::Duration duration);
    void OnLinked(const std::string& linked, Engine::Duration duration);
    void OnServicesDiscovered(const std::string& discovered, Engine::Duration duration);
    void OnDeviceInfoRead(const Core::DeviceInfo& info, Engine::Duration duration);
    void OnDisconnected(const std::string& dropped);

    Engine::Task<> ConnectTask(Engine::CancelToken token);
    Engine::Task<bool> LinkUp(Engine::CancelToken token);
    Engine::Task<bool> EnableNotifications(Engine::CancelToken token);
    Engine::Task<> PrepareBrush(Engine::CancelToken token);
    // False when the step brought nothing within the time.
    Engine::Task<bool> Step(Engine::CancelToken token, Engine::Duration within);
    Engine::Task<bool> Step(Engine::CancelToken token) { return Step(token, configuration.ConnectionTimeout); }
    bool HasCommands() const;
    // What a brush is made of, it says only there.
    Engine::Task<> AwaitStatus(Engine::CancelToken token);
    void Fail(std::string_view reason);
    void GetReady();

    BleGateway& gateway;
    const ConnectionConfiguration configuration;
    const BrushServices services;
    const IsTaken isTaken;

    BleWish preferred;
    std::string address;  // empty until a first scan has chosen a brush, then never changed
    Core::ConnectionState state = Core::ConnectionState::None;
    bool expectsBootloader = false;
    int reconnectCount = -1;                      // attempts since the last discovery, minus one
    std::optional<Engine::SteadyTime> startTime;  // of the way to Ready, however many attempts it takes
    Engine::Timer nextAttempt;
    ConnectionReport report;
    Engine::Signal<> progress;  // the attempt has got one step further
    Engine::Signal<> status;    // a packet has come
    Engine::CancelSource attempt;
    Engine::TaskScope scope;
};

}  // namespace Molarix::Mobile::SDK
