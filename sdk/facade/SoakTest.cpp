#include <fmt/format.h>
#include <gtest/gtest.h>
#include <sys/resource.h>

#include <csignal>
#include <deque>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "Protobufs/brush_data.pb.h"
#include "engine/core/Log.h"
#include "engine/core/LongRun.h"
#include "engine/core/Loop.h"
#include "engine/core/Waits.h"
#include "engine/device/Phone.h"
#include "engine/storage/DataFolder.h"
#include "engine/storage/Resources.h"
#include "engine/storage/Settings.h"
#include "engine/storage/TemporaryFolder.h"
#include "sdk/core/host/SdkSettings.h"
#include "sdk/facade/BrushSdkController.h"
#include "sim/backend/BackendLine.h"
#include "sim/brush/SimCentral.h"

// Months in a family's bathroom: two children, a brush of each model, bad radio, a phone that is put away
// and restarted, a backend that comes and goes. Every brushing has to arrive, once.
//
// `tools/soak 500` runs a long one.

namespace Molarix::Mobile::UIKit {
namespace {

using namespace std::chrono_literals;
using Engine::AllocatedBytes;
using Engine::NumberFrom;

// While it exists, no file can grow.
class FullDisk {
public:
    explicit FullDisk(bool isFull) {
        std::signal(SIGXFSZ, SIG_IGN);
        getrlimit(RLIMIT_FSIZE, &before);
        if (isFull) SetLimit({0, before.rlim_max});
    }
    ~FullDisk() { SetLimit(before); }

private:
    static void SetLimit(const rlimit& limit) { setrlimit(RLIMIT_FSIZE, &limit); }

    rlimit before{};
};

// One child's brushing, as an onlooker with a watch sees it.
struct Brushing {
    std::string Profile;
    Engine::Duration Connected{};  // while the session ran
    bool MetFullDisk = false;
};

// Brushed while no phone was near: the brush has to remember it.
struct LonelyBrushing {
    Sim::SimBrush* Brush;
    int Seconds;
};

class SoakTest : public testing::Test {
protected:
    static constexpr Engine::Duration ShortestKept = 30s;
    static constexpr Engine::Duration Doubtful = 5s;  // what packets and watches may differ by

    static constexpr std::size_t MostGrowth = 2'000'000;  // bytes; it goes up and down by half of that

    SoakTest() {
        Engine::SetLogSink([](Engine::LogLevel, std::string_view) {});  // a full disk has much to say
        for (int model = 1; model <= SDK::Core::ModelCount; ++model) {
            brushes.push_back(&central.AddBrush({.Model = static_cast<Sim::Model>(model)}));
        }
        StartApp();
    }

    ~SoakTest() override { Engine::SetLogSink({}); }

    void StartApp() {
        app = std::make_unique<BrushSdkController>(SDK::Platform{phone, appFolder, settings, resources, central, line},
                                                   quiet);
        app->Initialise("molarix", "EU", "family", false);
        phone.SetFocus(true);
    }

    // The two brushes of this morning lie beside the phone, the others are in a drawer.
    void TakeBrushes() {
        random.Shuffle(brushes);
        for (Sim::SimBrush* brush : brushes) brush->Rssi = Sim::Peripheral::OutOfReach;
        for (int player = 0; player < 2; ++player) brushes[player]->Rssi = random.Range(-75, -45);
    }

    Engine::Task<> Brush(int player) {
        Brushing& brushing = brushings.emplace_back("child" + std::to_string(brushings.size()));
        for (int tries = 0; app->GetConnectionState(player) != ConnectionState::Ready; ++tries) {
            if (tries == 40) co_return;  // no brushing without a brush
            if (app->GetConnectionState(player) < ConnectionState::Scanning) app->ConnectMolarix(player);
            co_await Engine::Delay(3s);
        }
        const Engine::Duration time = std::chrono::seconds(random.Range(10, 150));
        for (int i = 0; i < 2; ++i) brushes[i]->Hand().SwitchOn().BrushFreely(time, random());
        app->SetUserInfo("family", brushing.Profile, player);
        app->StartOnlineSession(player);
        for (Engine::Duration left = time; left > 0s; left -= 100ms) {
            co_await Engine::Delay(100ms);
            if (app->GetConnectionState(player) >= ConnectionState::Connected) brushing.Connected += 100ms;
        }
        brushing.MetFullDisk = random.Chance(0.1f);
        const FullDisk disk(brushing.MetFullDisk);
        app->EndOnlineSession(player);
    }

    // The first generation is not asked for what it has recorded.
    static bool CanTell(const Sim::SimBrush& brush) { return brush.Model().Generation > 1; }

    // One of the brushes from the drawer, on a journey without the phone.
    void BrushAlone() {
        Sim::SimBrush* brush = brushes[random.Range(2, SDK::Core::ModelCount)];
        if (!CanTell(*brush)) return;
        const int seconds = 60 + 2 * static_cast<int>(lonely.size() % 50);
        brush->Hand().SwitchOn().Brush(Sim::Direction::Down, std::chrono::seconds(seconds)).SwitchOff();
        loop.RunFor(5min);
        lonely.push_back({brush, seconds});
    }

    // Before the brushes have to forget the oldest.
    void RetrieveAll() {
        central.SetWeather({});
        for (Sim::SimBrush* brush : brushes) {
            if (CanTell(*brush)) Retrieve(*brush);
        }
    }

    // Asks the brush for what it has recorded alone until nothing is left.
    void Retrieve(Sim::SimBrush& brush) {
        for (Sim::SimBrush* other : brushes) other->Rssi = Sim::Peripheral::OutOfReach;
        brush.Rssi = -50;
        app->ConnectMolarix(1);
        ASSERT_TRUE(loop.RunUntil([&] { return app->GetConnectionState(1) == ConnectionState::Ready; }, 1min));
        for (int tries = 0; tries < 5 && app->IsOfflineDataAvailable(1); ++tries) {
            app->RetrieveOfflineData(1);
            loop.RunFor(2min);
        }
        app->DisconnectMolarix(1);
        loop.RunFor(10s);
    }

    // What happens in the house meanwhile.
    Engine::Task<> Trouble() {
        while (true) {
            co_await Engine::Delay(std::chrono::seconds(random.Range(5, 60)));
            switch (random.Range(0, 8)) {
                case 0:
                    central.SetWeather(Sim::Weather::Bad());
                    break;
                case 1:
                    central.SetWeather({.Lost = 0.2f, .DropsPerMinute = 3});
                    break;
                case 2:
                    central.SetWeather({});
                    break;
                case 3:
                    line.IsDown = !line.IsDown;
                    break;
                case 4:
                    line.Delay = std::chrono::milliseconds(random.Range(10, 30000));
                    break;
                case 5:
                    phone.SetFocus(false);
                    co_await Engine::Delay(std::chrono::milliseconds(random.Range(100, 3000)));
                    phone.SetFocus(true);
                    break;
                case 6:
                    brushes[random.Range(0, 2)]->Restart();
                    break;
                case 7:
                    backend.Sdk.ForgetLogins();
                    break;
            }
        }
    }

    // Both children brush; then the app may be killed.
    void BrushTogether() {
        TakeBrushes();
        Engine::TaskScope house;
        Engine::TaskScope children;
        house.Start(Trouble());
        children.Start(Brush(1));
        children.Start(Brush(2));
        ASSERT_TRUE(loop.RunUntil([&] { return children.IsEmpty(); }, 20min));
        house.Clear();
        phone.SetFocus(true);  // trouble may have ended before somebody took the phone again
        for (int player : {1, 2}) app->DisconnectMolarix(player);
        loop.RunFor(std::chrono::seconds(random.Range(60, 600)));
        if (random.Chance(0.2f)) {
            app.reset();
            central.DisconnectAll();  // as a phone does for an app that is gone
            StartApp();
        }
    }

    void Calm() {
        central.SetWeather({});
        line.IsDown = false;
        line.Delay = 50ms;
        for (int i = 0; i < 3; ++i) {  // the phone is looked at now and then
            phone.SetFocus(false);
            loop.RunFor(5s);
            phone.SetFocus(true);
            loop.RunFor(5min);
        }
    }

    // The sessions by profile; those that a brush recorded by its number and the seconds on one side.
    std::map<std::string, int> Arrived() const {
        std::map<std::string, int> arrived;
        for (const std::string& id : backend.Sdk.Sessions()) {
            com::molarix::mobile::sdk::BrushData data;
            const Engine::Bytes content = backend.Sdk.Session(id);
            EXPECT_TRUE(data.ParseFromArray(content.data(), static_cast<int>(content.size())));
            if (data.session_info().session_type() == com::molarix::mobile::sdk::SESSION_TYPE_OFFLINE) {
                const auto& times = data.session_info().session_stats().direction_stats().stat_times();
                const float seconds = times[static_cast<int>(BrushingDirection::Down)].time();
                ++arrived[fmt::format("{} {:.0f}", data.device_info().serial_number(), seconds)];
            } else {
                ++arrived[data.user_info().profile_id()];
            }
        }
        return arrived;
    }

    const SDK::Core::SdkSettings quiet{
        .Configuration = {.LoggingConfiguration = {.TargetConsoleLevel = SDK::Core::LogLevel::Off}}};
    const std::uint64_t seed = NumberFrom("SOAK_SEED", 1);
    const std::uint64_t count = NumberFrom("SOAK_BRUSHINGS", 30);
    Engine::TemporaryFolder temporary;
    Engine::DataFolder appFolder{temporary.Path() / "app"};
    Engine::DataFolder backendFolder{temporary.Path() / "backend"};
    Engine::Settings settings{appFolder};
    Engine::Resources resources{appFolder.PathOf("")};
    Engine::Loop loop{{.VirtualTime = true, .Seed = seed, .FrameRate = 10}};
    Engine::Random random{seed};
    Engine::Phone phone;
    Sim::SimCentral central;
    Sim::Backend backend{backendFolder};
    Sim::BackendLine line{backend};
    std::vector<Sim::SimBrush*> brushes;
    std::deque<Brushing> brushings;
    std::vector<LonelyBrushing> lonely;
    std::unique_ptr<BrushSdkController> app;
};

TEST_F(SoakTest, EveryBrushingArrivesOnce) {
    RecordProperty("seed", std::to_string(seed));
    std::printf("SOAK_SEED=%llu\n", static_cast<unsigned long long>(seed));
    std::size_t settled = 0;
    while (brushings.size() < count && !HasFatalFailure()) {
        BrushTogether();
        if (random.Chance(0.2f)) BrushAlone();
        if (brushings.size() % 100 == 0) RetrieveAll();
        if (settled == 0 && brushings.size() >= count / 4) {
            Calm();
            settled = AllocatedBytes();
        }
    }
    RetrieveAll();
    Calm();
    EXPECT_LT(AllocatedBytes(), settled + MostGrowth);

    const std::map<std::string, int> arrived = Arrived();
    std::map<std::string, int> recorded;
    for (const auto& [brush, seconds] : lonely) ++recorded[fmt::format("{} {}", brush->GetSerialNumber(), seconds)];
    for (const auto& [brushing, times] : recorded) {
        EXPECT_EQ(arrived.contains(brushing) ? arrived.at(brushing) : 0, times) << brushing << " s";
    }
    for (const Brushing& brushing : brushings) {
        const auto found = arrived.find(brushing.Profile);
        const int times = found != arrived.end() ? found->second : 0;
        const std::string what = fmt::format("{}, {} s{}", brushing.Profile, Engine::Seconds(brushing.Connected),
                                             brushing.MetFullDisk ? ", on a full disk" : "");
        EXPECT_LE(times, 1) << what;
        if (brushing.Connected >= ShortestKept + Doubtful) EXPECT_EQ(times, 1) << what;
        if (brushing.Connected <= ShortestKept - Doubtful) EXPECT_EQ(times, 0) << what;
    }
    EXPECT_TRUE(appFolder.List("sensorsData").empty());
}

}  // namespace
}  // namespace Molarix::Mobile::UIKit
