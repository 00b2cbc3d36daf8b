#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "engine/ble/BleCentral.h"
#include "engine/core/Event.h"
#include "engine/core/Ref.h"
#include "engine/core/Task.h"
#include "engine/core/Time.h"
#include "sdk/core/host/AppState.h"

namespace Molarix::Mobile::SDK {

class BleGateway;

// A brush that was heard by a scan.
struct BlePeripheral {
    std::string Address;
    int Rssi = 0;
    int AdvertisementCount = 1;
    bool IsInBootloader = false;
};

// What somebody hopes to hear.
struct BleWish {
    std::string Address;                                  // empty: any brush will do
    Engine::Duration Patience = Engine::Duration::max();  // after that, any other will do
    // None of these others, though: somebody waits for them.
    std::function<bool(const std::string& address)> IsForbidden = {};

    bool AllowsAny(const std::string& address) const { return !IsForbidden || !IsForbidden(address); }
};

// Finds the brushes nearby, for every connection that looks for one.
//
// There is one scan at a time; another Scan starts it afresh, and all who wait hear its one
// result. It ends early once two brushes, or one brush twice, have been heard, and everybody who
// waits can have the one that is wished for.
class BleScanner final : public Engine::Tracked {
public:
    BleScanner(BleGateway& gateway, Core::AppStateTracker& appState);

    // The brushes found, the strongest first, and how long the scan took.
    Engine::Event<std::vector<BlePeripheral>, Engine::Duration> ScanningFinished;

    bool IsScanning() const { return isScanning; }
    void Scan(Engine::Duration timeout, const Engine::Tracked* listener = nullptr, BleWish wish = {});

    // Takes the listener off ScanningFinished; the scan stops when nobody is left on it.
    void StopWaiting(const Engine::Tracked* listener);

    // Whether the last scan heard the address and the app has not lost the focus since.
    bool WasDiscovered(const std::string& address) const { return peripherals.contains(address); }

private:
    void Cancel();
    Engine::Task<> ScanTask(Engine::Duration timeout);
    bool IsResultClear(Engine::Duration elapsed) const;
    void Finish(Engine::Duration duration);
    void OnAdvertisementReceived(const Engine::BleAdvertisement& advertisement);
    void OnAppStateChanged(const Core::AppStateChange& change);

    BleGateway& gateway;
    std::map<std::string, BlePeripheral> peripherals;
    std::map<const Engine::Tracked*, BleWish> wishes;
    bool isScanning = false;
    Engine::TaskScope tasks;
};

}  // namespace Molarix::Mobile::SDK
