/*
 * Stands between the SDK and the phone's Bluetooth central: calls go down to the central, and its
 * news comes back through the listener overrides and is raised as events. One stored state tells
 * how far the interface has come; scanning and connecting are not kept in it but asked of the
 * scanner and the connector. Initialise has to pass the permission check before it starts the
 * central, and the interface counts as initialised only when OnReady arrives. Error texts become
 * types by way of a table, and some of them also switch the state to Off.
 */
#include "sdk/ble/BleGateway.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "engine/core/Text.h"
#include "sdk/core/logging/Logger.h"

namespace Molarix::Mobile::SDK {

using Core::LogDebug;
using Core::LogWarning;

namespace {

// What a central's error text means; the first match counts. The texts that switch the
// interface off are compared whole, the others may stand anywhere in any letter case.
struct ErrorRule {
    std::string_view Text;
    BleErrorType Type;
    bool IsOff = false;
};
// The order decides when a text fits several rules: one that tells of a failed read and a failed
// write counts as a read error, because ReadFailed stands before WriteFailed.
constexpr ErrorRule ErrorRules[] = {
    {Engine::BleErrorText::NotEnabled, BleErrorType::BluetoothOff, true},
    {Engine::BleErrorText::NotFound, BleErrorType::BluetoothOff, true},
    {Engine::BleErrorText::NotAuthorized, BleErrorType::PermissionDenied, true},
    {Engine::BleErrorText::ReadFailed, BleErrorType::CharacteristicReadError},
    {Engine::BleErrorText::SubscribeFailed, BleErrorType::NotificationEnablingError},
    {Engine::BleErrorText::DescriptorWriteFailed, BleErrorType::NotificationEnablingError},
    {Engine::BleErrorText::NotFoundForSubscribe, BleErrorType::CharacteristicNotFoundError},
    {Engine::BleErrorText::WriteFailed, BleErrorType::CharacteristicWriteError},
};

constexpr int LargestMtu = 517;

// What a phone of this API level wants to be asked for before it lets an app use Bluetooth.
std::vector<std::string> PermissionsFor(int apiLevel) {
    // Android has had separate Bluetooth permissions since API level 31. From 23 to 30 a scan
    // needs the location permission, granted at run time. Below 23 permissions are granted on
    // installation, so the list is empty and HasPermissions succeeds without asking.
    if (apiLevel > 30) return {"android.permission.BLUETOOTH_SCAN", "android.permission.BLUETOOTH_CONNECT"};
    if (apiLevel >= 23) return {"android.permission.ACCESS_FINE_LOCATION"};
    return {};
}

}  // namespace

// The scanner and the connector get this gateway while it is still being built. They are declared
// as the last members, so the events already exist when the scanner's constructor adds itself to
// AdvertisementReceived. The central is given its listener in the body, when every member is ready
// for news.
BleGateway::BleGateway(Engine::BleCentral& central, Engine::Phone& phone, Core::AppStateTracker& appState)
    : central(central), phone(phone), scanner(*this, appState), connector(*this) {
    central.SetListener(this);
    phone.PermissionAnswered.Add(this, &BleGateway::OnPermissionAnswered);
}

// The central is only referred to and may live on, so it has to forget this listener before the
// members go.
BleGateway::~BleGateway() {
    central.SetListener(nullptr);
}

// Scanning and connecting are told only while the interface is usable, so that neither hides
// that it has been switched off or is being restarted.
BleInterfaceState BleGateway::GetInterfaceState() const {
    if (state != BleInterfaceState::Initialised) return state;
    if (scanner.IsScanning()) return BleInterfaceState::Scanning;
    return connector.IsConnecting() ? BleInterfaceState::Connecting : state;
}

void BleGateway::Initialise() {
    if (state == BleInterfaceState::Initialised) return LogWarning("BLE interface already initialised.");
    if (state == BleInterfaceState::Initialising) return LogWarning("BLE interface already initialising.");
    if (!HasPermissions()) {
        LogDebug("Required permissions not granted yet, aborting initialisation.");
        // This calls HandleError and not OnError, so the state becomes Off but no Error event is
        // raised. Off is not one of the states turned away above, so a later Initialise gets
        // through to the check again.
        HandleError(Engine::BleErrorText::NotAuthorized);
        return;
    }
    // Set before the central is called, so that an answer from within the call is not overwritten.
    state = BleInterfaceState::Initialising;
    LogDebug("BLE interface initialising.");
    central.Initialise();
}

bool BleGateway::HasPermissions() {
    const std::vector<std::string> permissions = PermissionsFor(phone.Description().ApiLevel);
    bool areGranted = true;
    for (const std::string& permission : permissions) {
        if (phone.GetPermission(permission) == Engine::Permission::Granted) continue;
        LogDebug("Runtime permission unauthorized.", {{"permission", permission}});
        areGranted = false;
    }
    if (areGranted) return true;
    // The first refusal sets the flag and goes on to ask; any later one finds it set and only
    // reports failure. The flag is never reset, so one gateway asks once in its life.
    if (std::exchange(hasAskedForPermissions, true)) {
        LogDebug("Maximum permission request attempt count reached.", {{"permissions", permissions}});
        return false;
    }
    LogDebug("Asking for runtime permissions.", {{"permissions", permissions}});
    for (const std::string& permission : permissions) phone.RequestPermission(permission);
    return false;
}

void BleGateway::OnPermissionAnswered(const std::string& name, Engine::Permission answer) {
    const std::vector<std::string> permissions = PermissionsFor(phone.Description().ApiLevel);
    // Answers about other permissions are passed over. Even a fitting one is only logged, as
    // HasPermissions reads the phone's permissions afresh each time.
    if (std::ranges::find(permissions, name) == permissions.end()) return;
    LogDebug(answer == Engine::Permission::Granted  ? "Runtime permission granted."
             : answer == Engine::Permission::Denied ? "Runtime permission denied and don't ask again."
                                                    : "Runtime permission denied.",
             {{"permission", name}});
}

void BleGateway::Deinitialise() {
    if (state == BleInterfaceState::Deinitialised) return LogWarning("BLE interface already deinitialised.");
    if (state == BleInterfaceState::Deinitialising) return LogWarning("BLE interface already deinitialising.");
    // Reached from Off and None as well. The state stays here until OnShutDown.
    state = BleInterfaceState::Deinitialising;
    LogDebug("BLE interface deinitialising.");
    central.ShutDown();
}

void BleGateway::StartScan() {
    LogDebug("Starting BLE scan.");
    central.StartScan();
}

void BleGateway::StopScan() {
    LogDebug("Stopping BLE scan.");
    central.StopScan();
}

void BleGateway::ConnectToDevice(const std::string& address) {
    LogDebug("Connecting to device.", {{"address", address}});
    SetConnectionPriority(true);
    central.Connect(address);
}

void BleGateway::DisconnectDevice(const std::string& address) {
    LogDebug("Disconnecting device.", {{"address", address}});
    central.Disconnect(address);
}

void BleGateway::DisconnectAll() {
    LogDebug("Disconnecting all devices.");
    // The connector drops its attempts first, so GetInterfaceState stops telling Connecting at
    // once, without waiting for the central's news.
    connector.GiveUpAll();
    central.DisconnectAll();
}

void BleGateway::SetConnectionPriority(bool high) {
    LogDebug(high ? "Setting high connection priority." : "Setting balanced connection priority.");
    central.SetHighConnectionPriority(high);
}

void BleGateway::RequestMtuChange(const std::string& address, int size) {
    // A wish for 600 is sent as 517, one for 23 as it is.
    central.RequestMtu(address, std::min(size, LargestMtu));
}

void BleGateway::OnReady() {
    LogDebug("BLE interface initialised.");
    // A central that is ready has an adapter, which takes back what an earlier NotFound error
    // noted. Both fields are set before the event, as listeners may start a scan from within it.
    hasAdapter = true;
    state = BleInterfaceState::Initialised;
    Initialised.Raise();
}

void BleGateway::OnShutDown() {
    LogDebug("Deinitialised BLE interface.");
    state = BleInterfaceState::Deinitialised;
    Deinitialised.Raise();
}

void BleGateway::OnError(std::string_view text) {
    // HandleError runs before the event goes out, so listeners already see the state that the
    // error brought about.
    Error.Raise(HandleError(text));
}

BleErrorType BleGateway::HandleError(std::string_view text) {
    LogDebug("BLE plugin error.", {{"text", text}});
    const std::string lower = Engine::ToLower(text);
    for (const ErrorRule& rule : ErrorRules) {
        // Skips the rules that do not match. "bluetooth le not enabled" differs from its rule in
        // letter case alone, yet it stays Unknown and leaves the state as it was.
        if (rule.IsOff ? text != rule.Text : !lower.contains(Engine::ToLower(rule.Text))) continue;
        if (rule.IsOff) {
            state = BleInterfaceState::Off;
            // Only NotFound means that there is no adapter; the other two texts speak of one that
            // is switched off or barred to the app.
            hasAdapter = text != Engine::BleErrorText::NotFound;
        }
        return rule.Type;
    }
    return BleErrorType::Unknown;
}

// From here on news is passed on unchanged and touches no state of the gateway.
void BleGateway::OnAdvertisement(const Engine::BleAdvertisement& advertisement) {
    AdvertisementReceived.Raise(advertisement);
}

void BleGateway::OnConnected(const std::string& address) {
    Connected.Raise(address);
}

void BleGateway::OnServiceDiscovered(const std::string& address, const std::string& service) {
    ServiceDiscovered.Raise(address, service);
}

void BleGateway::OnCharacteristicDiscovered(const Engine::BleCharacteristic& characteristic) {
    CharacteristicDiscovered.Raise(characteristic);
}

void BleGateway::OnDisconnected(const std::string& address) {
    Disconnected.Raise(address);
}

void BleGateway::OnRead(const Engine::BleCharacteristic& characteristic, Engine::ByteView value) {
    CharacteristicRead.Raise(characteristic, value);
}

void BleGateway::OnWritten(const Engine::BleCharacteristic& characteristic) {
    CharacteristicWritten.Raise(characteristic);
}

void BleGateway::OnSubscribed(const Engine::BleCharacteristic& characteristic) {
    NotificationsEnabled.Raise(characteristic);
}

void BleGateway::OnNotification(const Engine::BleCharacteristic& characteristic, Engine::ByteView value) {
    NotificationReceived.Raise(characteristic, value);
}

void BleGateway::OnMtuChanged(const std::string& address, int mtu) {
    MtuChanged.Raise(address, mtu);
}

}  // namespace Molarix::Mobile::SDK
