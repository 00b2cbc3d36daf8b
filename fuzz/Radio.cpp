/*
 * Runs the gateway and the device controller against a central that takes its answers from the
 * input. Requests are answered by tasks posted to the loop, not from within the call, and each
 * answer with data cuts the next piece from one shared script, so the order of the requests
 * decides which bytes go where. Time is virtual, so the seconds of scanning and connecting need
 * not be waited for.
 */
#include <cstddef>
#include <cstdint>
#include <set>
#include <string>

#include "engine/ble/BleCentral.h"
#include "engine/core/Bytes.h"
#include "engine/core/Loop.h"
#include "engine/core/Task.h"
#include "engine/core/Waits.h"
#include "engine/storage/DataFolder.h"
#include "engine/storage/Settings.h"
#include "engine/storage/TemporaryFolder.h"
#include "sdk/brush/DeviceController.h"
#include "sdk/core/host/AppStateController.h"

// Something that calls itself a brush and answers whatever it likes to whatever it is asked.

using namespace Molarix::Mobile::SDK;
using Engine::BleCharacteristic;

namespace {

// A central whose one peripheral speaks the fuzzer's bytes.
class HostileCentral final : public Engine::BleCentral {
public:
    explicit HostileCentral(Engine::ByteView script) : script(script) {}

    void SetListener(Engine::BleListener* newListener) override { listener = newListener; }
    void Enable() override {}
    void Initialise() override {
        Say([this] { listener->OnReady(); });
    }
    void ShutDown() override {}
    // The advertising never ends by itself; clearing the scope in StopScan is what stops it.
    void StartScan() override { scope.Start(Advertise()); }
    void StopScan() override { scope.Clear(); }
    void Connect(const std::string& address) override {
        Say([this, address] {
            constexpr const char* services[][2] = {
                {"0000180a-0000-1000-8000-00805f9b34fb", "00002a24-0000-1000-8000-00805f9b34fb"},
                {"54022202-0200-afb1-e511-542660cd3e69", "5402e628-0200-afb1-e511-542660cd3e69"},
            };
            // The connection is told first, and each service before its characteristic, all within
            // one task.
            listener->OnConnected(address);
            for (const auto& [service, characteristic] : services) {
                listener->OnServiceDiscovered(address, service);
                listener->OnCharacteristicDiscovered({address, service, characteristic});
            }
        });
    }
    void Disconnect(const std::string& address) override {
        Say([this, address] { listener->OnDisconnected(address); });
    }
    void DisconnectAll() override {}
    void SetHighConnectionPriority(bool) override {}
    void Read(const BleCharacteristic& characteristic) override {
        Say([this, characteristic] { listener->OnRead(characteristic, Next()); });
    }
    void Write(const BleCharacteristic& characteristic, Engine::ByteView value) override {
        // The value is only a view and may be gone when the task runs, so its first byte is copied
        // now. An empty value counts as command 0.
        Say([this, characteristic, command = value.empty() ? 0 : value[0]] {
            listener->OnWritten(characteristic);
            Engine::Bytes answer = Next();
            // A first byte of 5 leaves 1 and is replaced by the command; a first byte of 8 leaves
            // 0 and stays as it is.
            if (!answer.empty() && answer[0] % 4 != 0) answer[0] = command;  // mostly a likely answer
            listener->OnNotification(characteristic, answer);
        });
    }
    void Subscribe(const BleCharacteristic& characteristic) override {
        Say([this, characteristic] {
            listener->OnSubscribed(characteristic);
            for (int i = 0; i < 8; ++i) listener->OnNotification(characteristic, Next());
        });
    }
    void RequestMtu(const std::string& address, int size) override {
        Say([this, address, size] { listener->OnMtuChanged(address, size); });
    }

private:
    // Takes a length byte and then that many bytes, at most 39 and no more than are left: a length
    // byte of 45 gives 5. Once the script has run out the answers go on, but empty.
    Engine::Bytes Next() {
        const std::size_t length = std::min<std::size_t>(script.Little<std::uint8_t>().value_or(0) % 40, script.Left());
        return Engine::Copy(script.Take(length).value_or(Engine::ByteView()));
    }
    void Say(std::function<void()> what) {
        Engine::Loop::Current().Post([this, what = std::move(what)] {
            // Asked when the task runs and not when it is posted, as the listener may have been
            // taken away in between.
            if (listener != nullptr) what();
        });
    }
    Engine::Task<> Advertise() {
        while (true) {
            co_await Engine::Delay(std::chrono::milliseconds(20));
            // Adverts use up the script too, so a longer scan leaves less of it for the answers
            // after connecting.
            listener->OnAdvertisement({.Address = "A", .Name = "Molarix", .Rssi = -50, .Data = Next()});
        }
    }

    Engine::ByteReader script;
    Engine::BleListener* listener = nullptr;
    Engine::TaskScope scope;
};

Engine::Task<bool> KeepNothing(std::vector<BrushingSession> /*sessions*/) {
    co_return true;
}

}  // namespace

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    static Engine::TemporaryFolder temporary;
    Engine::DataFolder folder(temporary.Path());
    Engine::Settings settings(folder);
    // The objects from here on are built anew for each input, while the folder above is made once
    // for the process. Many of them are handed references to earlier ones, so they must be
    // declared in this order and are destroyed in the reverse one.
    Engine::Loop loop{{.VirtualTime = true, .Seed = 1, .FrameRate = 1}};
    HostileCentral central({data, size});
    Engine::Phone phone;
    Core::AppStateController appState(phone);
    Core::UserInfoProvider users("anna");
    const Core::SdkFeatureFlags features;
    Core::DeviceConfigurationProvider configurations;
    const ConnectionConfiguration connection;
    BleGateway gateway(central, phone, appState);
    DeviceController devices({gateway, connection, configurations, features}, appState, users, settings);

    gateway.Initialise();
    phone.SetFocus(true);
    // Gives what was posted during the start its turn before the search begins.
    loop.RunFor(std::chrono::milliseconds(100));
    const Core::DeviceHandle handle = devices.GetDevice();
    devices.Discover(handle);
    loop.RunFor(std::chrono::seconds(20));
    // Find gives null unless the script has brought the device as far as Ready; then the last
    // minute passes without this request.
    if (Device* device = devices.Find(handle, Core::ConnectionState::Ready)) {
        device->Com.RetrieveOfflineSessions(KeepNothing);
    }
    loop.RunFor(std::chrono::seconds(60));
    return 0;
}
