/*
 * Gathers the brushes heard during a scan in a map by address and raises them as one sorted list
 * for all who wait. Scan notes a wish and starts ScanTask, which checks the map every 100 ms and
 * stops early once the wishes can be met; meanwhile OnAdvertisementReceived fills the map, as long
 * as isScanning is set. Finish clears the wishes but keeps the map, from which WasDiscovered
 * answers until the next scan or the loss of focus.
 */
#include "sdk/ble/BleScanner.h"

#include <algorithm>
#include <array>
#include <functional>
#include <ranges>
#include <utility>

#include "engine/core/Encoding.h"
#include "engine/core/Since.h"
#include "engine/core/Text.h"
#include "engine/core/Waits.h"
#include "sdk/ble/BleGateway.h"
#include "sdk/ble/BleServiceStatus.h"
#include "sdk/core/logging/Logger.h"

namespace Molarix::Mobile::SDK {

using Core::LogDebug;
using namespace std::chrono_literals;

namespace {

constexpr Engine::Duration CheckPeriod = 100ms;
constexpr std::string_view ProductName = "molarix";

// The maker's bytes that begin a brush's advertisement data, and what follows them while the
// brush is in its bootloader.
constexpr std::string_view MakerPrefix = "\x54\x02";
constexpr std::array<std::string_view, 6> BootloaderMarkers = {"Boot", "b3KU", "b3KV", "b3WZ", "b3KX", "b4KV"};

// By its advertised name. Of a device that has been linked, a computer may tell another, which is stored in
// it, but also its services.
bool IsMolarix(const Engine::BleAdvertisement& advertisement) {
    return Engine::ToLower(advertisement.Name) == ProductName ||
           std::ranges::find(advertisement.Services, BleServiceStatus::Uuid()) != advertisement.Services.end();
}

}  // namespace

BleScanner::BleScanner(BleGateway& gateway, Core::AppStateTracker& appState) : gateway(gateway) {
    gateway.AdvertisementReceived.Add(this, &BleScanner::OnAdvertisementReceived);
    appState.AppStateChanged.Add(this, &BleScanner::OnAppStateChanged);
}

void BleScanner::Scan(Engine::Duration timeout, const Engine::Tracked* listener, BleWish wish) {
    Cancel();
    // The wishes of the others outlive the cancelled scan, so the new one serves them too. A
    // listener that scans again replaces its own wish.
    wishes.insert_or_assign(listener, std::move(wish));
    tasks.Start(ScanTask(timeout));
}

void BleScanner::StopWaiting(const Engine::Tracked* listener) {
    ScanningFinished.RemoveAll(listener);
    wishes.erase(listener);
    // Anyone still on the event keeps the scan going, even without a wish.
    if (!isScanning || !ScanningFinished.IsEmpty()) return;
    Cancel();
    gateway.StopScan();
}

void BleScanner::Cancel() {
    if (!std::exchange(isScanning, false)) return;
    LogDebug("Scan task cancelled.");
    tasks.Clear();
}

Engine::Task<> BleScanner::ScanTask(Engine::Duration timeout) {
    const Engine::SteadyTime start = Engine::Loop::Current().Now();
    LogDebug("Executing scan task.");
    peripherals.clear();
    isScanning = true;
    gateway.StartScan();

    // Counts whole periods: 1 s gives ten checks, and less than 100 ms gives none.
    for (auto periods = timeout / CheckPeriod; periods > 0; --periods) {
        co_await Engine::Delay(CheckPeriod);
        if (!IsResultClear(Engine::Since(start))) continue;
        LogDebug("Early scanning timeout.");
        break;
    }
    gateway.StopScan();
    // isScanning is still set during this wait, so late advertisements are recorded.
    co_await Engine::Delay(CheckPeriod);  // what was on its way still counts
    Finish(Engine::Since(start));
}

bool BleScanner::IsResultClear(Engine::Duration elapsed) const {
    const auto isFulfilled = [this, elapsed](const BleWish& wish) {
        // While patience lasts only the wished-for address will do; afterwards any brush that is
        // not forbidden does.
        if (!wish.Address.empty() && elapsed < wish.Patience) return peripherals.contains(wish.Address);
        return std::ranges::any_of(peripherals | std::views::keys,
                                   [&wish](const std::string& address) { return wish.AllowsAny(address); });
    };
    // Two wishes cannot both be met by one brush, however often it is heard, so the scan goes on.
    if (peripherals.size() < wishes.size() || !std::ranges::all_of(wishes | std::views::values, isFulfilled))
        return false;
    return peripherals.size() > 1 || (peripherals.size() == 1 && peripherals.begin()->second.AdvertisementCount > 1);
}

void BleScanner::Finish(Engine::Duration duration) {
    LogDebug("Scan task finished.", {{"executedInMs", Engine::Milliseconds(duration)}});
    // Flag and wishes are reset before the event is raised: a listener may call Scan from within
    // it, and its new wish must not be lost.
    isScanning = false;
    wishes.clear();
    const auto found = peripherals | std::views::values;
    std::vector<BlePeripheral> strongestFirst(found.begin(), found.end());
    std::ranges::sort(strongestFirst, std::greater(), &BlePeripheral::Rssi);
    ScanningFinished.Raise(strongestFirst, duration);
}

void BleScanner::OnAdvertisementReceived(const Engine::BleAdvertisement& advertisement) {
    if (!isScanning || !advertisement.Data || !IsMolarix(advertisement)) return;

    const auto [known, isNew] = peripherals.try_emplace(advertisement.Address);
    BlePeripheral& peripheral = known->second;
    // The latest strength counts, not the best. Everything else is taken from the first
    // advertisement.
    peripheral.Rssi = advertisement.Rssi;
    if (!isNew) {
        ++peripheral.AdvertisementCount;
        return;
    }
    std::string_view data = Engine::ToText(*advertisement.Data);
    if (data.starts_with(MakerPrefix)) data.remove_prefix(MakerPrefix.size());
    peripheral.Address = advertisement.Address;
    // The whole rest has to equal a marker: the maker's two bytes followed by "Boot" fit, "Boot1"
    // does not.
    peripheral.IsInBootloader = std::ranges::find(BootloaderMarkers, data) != BootloaderMarkers.end();
    if (peripheral.IsInBootloader) LogDebug("Found a device in bootloader mode.");
    LogDebug("Discovered molarix.",
             {{"Address", peripheral.Address}, {"Data", Engine::ToUpperHex(Engine::ToBytes(data))}});
}

void BleScanner::OnAppStateChanged(const Core::AppStateChange& change) {
    // This also empties the map in the middle of a scan, and brushes then have to be heard anew.
    if (change.AppState == Core::AppState::Defocused) peripherals.clear();
}

}  // namespace Molarix::Mobile::SDK
