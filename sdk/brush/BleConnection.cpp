/*
 * Takes one brush from scan to ready and keeps its connection state. Discover scans and chooses a
 * brush, Connect starts ConnectTask, and that coroutine brings up the link, reads the device info,
 * enables notifications, prepares the brush and waits for a first status. Events from the
 * connector and the services reach it through the signal progress, of which each step takes one,
 * so the steps must run in the order in which their events come. Changes of state go through
 * ChangeState, and states are also compared by their order in the enumeration.
 */
#include "sdk/brush/BleConnection.h"

#include <algorithm>
#include <utility>

#include "engine/core/Since.h"
#include "sdk/command/LogIfCancelled.h"
#include "sdk/core/logging/Logger.h"

namespace Molarix::Mobile::SDK {

using Core::ConnectionState;
using Core::DeviceGeneration;
using Core::DeviceModel;
using Core::LogDebug;
using namespace std::chrono_literals;

namespace {

// Linked or about to be, but not yet of use.
bool IsOnTheWay(ConnectionState state) {
    return state == ConnectionState::Connecting || state == ConnectionState::Connected;
}

// What a requested change comes to. A link that drops on the way up is an error, of which
// nobody needs to hear twice.
ConnectionState Process(ConnectionState current, ConnectionState requested) {
    // A drop while Connecting becomes ConnectionError; a Disconnected that follows then yields
    // None, which ChangeState skips.
    if (IsOnTheWay(current) && requested == ConnectionState::Disconnected) return ConnectionState::ConnectionError;
    if (current == ConnectionState::ConnectionError &&
        (requested == ConnectionState::Disconnected || requested == ConnectionState::Connected)) {
        return ConnectionState::None;
    }
    return requested;
}

constexpr Engine::Duration LongestSilence = 1s;  // of a brush whose status is streamed

}  // namespace

BleConnection::BleConnection(BleGateway& gateway, const ConnectionConfiguration& configuration,
                             const BrushServices& services, IsTaken isTaken)
    : gateway(gateway), configuration(configuration), services(services), isTaken(std::move(isTaken)) {
    BleConnector& connector = gateway.GetConnector();
    connector.HardwareConnected.Add(this, &BleConnection::OnLinked);
    connector.Connected.Add(this, &BleConnection::OnServicesDiscovered);
    connector.Disconnected.Add(this, &BleConnection::OnDisconnected);
    services.DeviceInfo.DeviceInfoRead.Add(this, &BleConnection::OnDeviceInfoRead);
    services.Status.NotificationsEnabled.Add(this, [this] { progress.Set(); });
    services.Status.NotificationReceived.Add(this, [this] { status.Set(); });
    services.Com.NotificationsEnabled.Add(this, [this] { progress.Set(); });
}

void BleConnection::ChangeState(ConnectionState requested) {
    const ConnectionState next = Process(state, requested);
    if (next == ConnectionState::None || next == state) {
        LogDebug("Skipping ConnectionStateChanged event.",
                 {{"address", address}, {"ConnectionState", state}, {"newState", requested}});
        return;
    }
    // Ends the attempt before the handlers are told, so that it does not run on while they react.
    if (next <= ConnectionState::Disconnected) EndWork();
    StateChanged.Raise(next);
    const ConnectionState previous = std::exchange(state, next);
    LogDebug("Connection state changed.",
             {{"address", address}, {"previousState", previous}, {"ConnectionState", state}});
}

void BleConnection::EndWork() {
    attempt.Cancel();
    services.DeviceInfo.StopPendingTasks();
    services.Com.StopPendingTasks();
}

void BleConnection::ConnectSoon() {
    // Connect, Discover, StopPendingTasks and ForceReconnectionLimit each stop this timer, so a
    // planned attempt does not compete with a newer request.
    nextAttempt.Start(BetweenAttempts, [this] { Connect(); });
}

void BleConnection::ForceReconnectionLimit() {
    nextAttempt.Stop();
    reconnectCount = configuration.ConnectionRetryMax;
}

void BleConnection::Discover() {
    nextAttempt.Stop();
    // Connect adds one, so the first attempt after a discovery counts 0, and with a limit of 2 the
    // second retry reaches it.
    reconnectCount = -1;
    if (state >= ConnectionState::Scanning) {
        LogDebug("Already scanning or connecting, skipping scanning request.", {{"ConnectionState", state}});
        return;
    }
    LogDebug("Discovering nearby BLE devices.",
             {{"scanningTimeout", Engine::Milliseconds(configuration.ScanningTimeout)}});
    ChangeState(ConnectionState::Scanning);
    startTime = Engine::Loop::Current().Now();
    report = {};
    BleScanner& scanner = gateway.GetScanner();
    // Added before the scan begins and removed by the handler, because the scanner is shared and
    // would otherwise report other scans here too.
    scanner.ScanningFinished.Add(this, &BleConnection::OnScanningFinished);
    scanner.Scan(configuration.ScanningTimeout, this, address.empty() ? preferred : BleWish{address});
}

void BleConnection::OnScanningFinished(const std::vector<BlePeripheral>& found, Engine::Duration duration) {
    gateway.GetScanner().ScanningFinished.RemoveAll(this);
    if (state != ConnectionState::Scanning) return;
    report.Set(ConnectionEvent::Scanning, duration);
    LogDebug("BLE scanning finished.", {{"molarixesFound", found.size()}});

    // One that was lost stays the only one, however near others are.
    const auto find = [&](const std::string& wanted) {
        return std::ranges::find_if(found, [&](const BlePeripheral& brush) {
            // wanted is empty when any allowed brush will do. A brush that is taken is passed over
            // even if it is the wanted one.
            const bool isWanted = wanted.empty() ? preferred.AllowsAny(brush.Address) : brush.Address == wanted;
            return isWanted && !isTaken(brush.Address);
        });
    };
    auto chosen = find(address.empty() ? preferred.Address : address);
    // With a preferred brush and a patience of 1s, a scan of 1100ms may fall back to any allowed
    // brush, while one that ended at 200ms may not. The first match is the strongest, as the
    // scanner lists the strongest first.
    if (chosen == found.end() && address.empty() && duration >= preferred.Patience) chosen = find("");
    if (chosen == found.end()) return ChangeState(ConnectionState::NotFound);
    LogDebug("Strongest BLE device chosen.", {{"address", chosen->Address}, {"Rssi", chosen->Rssi}});
    address = chosen->Address;
    expectsBootloader = chosen->IsInBootloader;
    Connect();
}

void BleConnection::ConnectToBootloader() {
    // Holds only if Connect goes straight ahead; after a new discovery the flag is set from the
    // advertisement instead.
    expectsBootloader = true;
    Connect();
}

void BleConnection::Connect() {
    nextAttempt.Stop();
    if (state >= ConnectionState::Connecting) {
        LogDebug("Already connecting, skipping connection request.", {{"address", address}});
        return;
    }
    // The scanner forgets its brushes when the app loses focus or a new scan begins. Discover then
    // leads back here through OnScanningFinished if the brush is found.
    if (!gateway.GetScanner().WasDiscovered(address) || isTaken(address)) {
        LogDebug("Need to rediscover device first.", {{"address", address}});
        return Discover();
    }
    // Already set after a scan, so the time to ready includes the scan; a plain reconnect starts
    // counting here.
    if (!startTime) startTime = Engine::Loop::Current().Now();
    ChangeState(ConnectionState::Connecting);
    services.Com.AcceptCommands();
    // EndWork may have cancelled the former source, so each attempt gets a new one before its
    // token is taken.
    attempt = {};
    scope.Start(ConnectTask(attempt.Token()));
    ++reconnectCount;
}

void BleConnection::Disconnect() {
    LogDebug("Disconnecting from a BLE device.", {{"address", address}});
    // Leaves state alone; it changes when the connector's event arrives in OnDisconnected.
    gateway.GetConnector().Disconnect(address);
}

void BleConnection::OnDisconnected(const std::string& dropped) {
    // While the brush is sought, only a link that was given up can still end.
    if (dropped != address || state == ConnectionState::Scanning) return;
    if (state > ConnectionState::Connecting) expectsBootloader = false;  // else it is tried again
    ChangeState(ConnectionState::Disconnected);
}

// A stopped scan no longer reports to this object, so without the change posted here state would
// stay Scanning and Discover would refuse to start. A brush that is ready or in its bootloader
// keeps its link.
void BleConnection::StopPendingTasks() {
    nextAttempt.Stop();
    EndWork();
    gateway.GetScanner().StopWaiting(this);
    const auto endWith = [this](ConnectionState end) {
        Engine::Loop::Current().Post([self = Engine::Ref(this), stopped = state, end] {
            // By the time this runs the object may be gone, or the drop of the link may have
            // changed state already; then nothing is left to do.
            if (self && self->state == stopped) self->ChangeState(end);
        });
    };
    if (state == ConnectionState::Scanning) return endWith(ConnectionState::NotFound);
    if (!IsOnTheWay(state)) return;
    gateway.GetConnector().Disconnect(address);
    endWith(ConnectionState::ConnectionError);
}

void BleConnection::OnLinked(const std::string& linked, Engine::Duration duration) {
    if (linked != address) return;
    report.Set(ConnectionEvent::Connecting, duration);
    progress.Set();
}

void BleConnection::OnServicesDiscovered(const std::string& discovered, Engine::Duration duration) {
    if (discovered != address) return;
    report.Set(ConnectionEvent::ServicesDiscovery, duration);
    progress.Set();
}

void BleConnection::OnDeviceInfoRead(const Core::DeviceInfo&, Engine::Duration duration) {
    report.Set(ConnectionEvent::ReadingDeviceInfo, duration);
    progress.Set();
}

// The way from a found brush to a ready one. It is cancelled as soon as the link drops.
Engine::Task<> BleConnection::ConnectTask(Engine::CancelToken token) {
    LogDebug("Connecting to a BLE device.", {{"address", address}});
    if (!co_await LinkUp(token)) co_return Fail("Connecting timed out.");

    const Core::DeviceInfo info = services.DeviceInfo.GetDeviceInfo();
    LogDebug("Device info read.", {{"address", address}, {"DeviceInfo", info}});
    // Comes before the check of the model, so a brush in its bootloader passes even if its model
    // is unknown.
    if (expectsBootloader) co_return ChangeState(ConnectionState::Bootloader);
    if (info.DeviceModel == DeviceModel::Unknown) {
        // Uses up the retries before Fail announces the error.
        ForceReconnectionLimit();
        co_return Fail("Brush of an unknown model.");
    }
    ChangeState(ConnectionState::Connected);
    if (!co_await EnableNotifications(token)) co_return Fail("Connecting timed out.");
    co_await PrepareBrush(token);
    co_await AwaitStatus(token);
    GetReady();
}

Engine::Task<bool> BleConnection::LinkUp(Engine::CancelToken token) {
    // Drops a signal left by an earlier attempt, which the first step would take for the link.
    progress.Reset();
    gateway.GetConnector().Connect(address);
    if (!co_await Step(token)) co_return false;                                         // the link is up
    if (!co_await Step(token, configuration.ServiceDiscoveryTimeout)) co_return false;  // the services are known
    LogDebug("Connected to a BLE device.", {{"address", address}});
    // The services match events by address, so they need it before the read below.
    services.DeviceInfo.SetAddress(address);
    services.Status.SetAddress(address);
    services.Com.SetAddress(address);
    services.Bootloader.SetAddress(address);
    services.DeviceInfo.ReadDeviceInfo();
    co_return co_await Step(token);
}

Engine::Task<bool> BleConnection::EnableNotifications(Engine::CancelToken token) {
    // Cleared before notifications are enabled, so that AwaitStatus does not take an old packet
    // for a new one; a packet that arrives during PrepareBrush counts.
    status.Reset();
    services.Status.EnableNotifications();
    if (!co_await Step(token)) co_return false;
    LogDebug("Status service notifications enabled.");
    if (!HasCommands()) co_return true;
    services.Com.EnableNotifications();
    if (!co_await Step(token)) co_return false;
    LogDebug("Com service notifications enabled.");
    co_return true;
}

Engine::Task<bool> BleConnection::Step(Engine::CancelToken token, Engine::Duration within) {
    // No value means that the signal did not come in time; a signal taken is used up, so the next
    // step waits for its own.
    co_return (co_await progress.Take(within, token)).has_value();
}

// What every brush that takes commands is asked and told before it is used. A command that
// fails has said so; the next one follows all the same.
Engine::Task<> BleConnection::PrepareBrush(Engine::CancelToken token) {
    if (!HasCommands()) co_return;
    const Engine::SteadyTime start = Engine::Loop::Current().Now();
    const LogIfCancelled cancelled(token, "Pre-ready task cancelled.", {{"address", address}});
    LogDebug("Executing pre-ready task.", {{"address", address}});
    BleServiceCom& com = services.Com;
    const Core::DeviceInfo info = services.DeviceInfo.GetDeviceInfo();

    // The fast interval is set first and the default one restored last, so a new command belongs
    // in between.
    co_await com.SetFastConnectionInterval().Result(token);
    if (info.IsElectric()) {
        co_await com.GetMotorMode().Result(token);
        co_await com.FixDefaultMotorMode().Result(token);
        co_await com.GetOfflineNotifications().Result(token);
        if (info.DeviceGeneration == DeviceGeneration::Gen2) {
            co_await com.GetPressureCalibrationData().Result(token);
        }
    }
    co_await com.GetOfflineTargetDuration().Result(token);
    if (info.DeviceModel == DeviceModel::Gannet || info.DeviceModel == DeviceModel::Shrike) {
        co_await com.SetOfflineThreshold(8).Result(token);
    }
    co_await com.SetDefaultParameters().Result(token);
    co_await com.CheckOfflineSessionsAvailability().Result(token);
    co_await com.SetDefaultConnectionInterval().Result(token);

    const Engine::Duration executedIn = Engine::Since(start);
    LogDebug("Pre-ready task finished.", {{"address", address}, {"executedInMs", Engine::Milliseconds(executedIn)}});
    report.Set(ConnectionEvent::PreReadyTask, executedIn);
}

// The first models only stream their status.
bool BleConnection::HasCommands() const {
    const DeviceModel model = services.DeviceInfo.GetDeviceInfo().DeviceModel;
    return model != DeviceModel::Petrel && model != DeviceModel::Egret;
}

Engine::Task<> BleConnection::AwaitStatus(Engine::CancelToken token) {
    // A missing status is only logged and does not fail the attempt; a packet received earlier
    // ends the wait at once.
    if (!co_await status.Take(LongestSilence, token))
        Core::LogWarning("Ready without a status.", {{"address", address}});
}

void BleConnection::Fail(std::string_view reason) {
    Core::LogWarning(reason, {{"address", address}, {"ConnectionState", state}});
    // If the drop is reported during this call, OnDisconnected has already set ConnectionError and
    // the change below is skipped as a repeat.
    gateway.GetConnector().Disconnect(address);
    ChangeState(ConnectionState::ConnectionError);
}

void BleConnection::GetReady() {
    ChangeState(ConnectionState::Ready);
    // Emptied so that the next attempt without a scan starts its own clock; Connect has made sure
    // that it holds a value.
    const Engine::Duration readyIn = Engine::Since(*std::exchange(startTime, std::nullopt));
    report.Finish(address, readyIn);
    gateway.SetConnectionPriority(false);
    LogDebug("Device is ready to use.", {{"address", address}, {"readyInMs", Engine::Milliseconds(readyIn)}});
}

}  // namespace Molarix::Mobile::SDK
