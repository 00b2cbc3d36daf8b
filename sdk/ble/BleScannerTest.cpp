/*
 * Checks when a scan ends, what counts as a brush and who hears the result. A test starts a scan,
 * feeds advertisements straight to the listener of the simulated central and runs the virtual
 * clock on. The fixture's handler for ScanningFinished keeps the outcome, which the checks then
 * read. Virtual time makes the durations exact enough to compare for equality.
 */
#include "sdk/ble/BleScanner.h"

#include "sdk/ble/BleTest.h"
#include "sim/brush/Uuids.h"

namespace Molarix::Mobile::SDK {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// Joined to the following text at run time: inside one literal the hex escape would also swallow
// the a of app or the B of Boot.
const std::string Maker = "\x54\x02";  // begins a brush's data

class BleScannerTest : public BleTest {
protected:
    BleScanner& scanner = gateway.GetScanner();
    std::vector<std::vector<std::string>> results;  // the addresses of each finished scan
    std::vector<BlePeripheral> found;
    Engine::Duration lasted{};

    void SetUp() override {
        BleTest::SetUp();
        scanner.ScanningFinished.Add(this, &BleScannerTest::OnScanningFinished);
    }
    // Adds a list even for a scan without brushes, so results also counts the scans; found and
    // lasted hold only the last one.
    void OnScanningFinished(const std::vector<BlePeripheral>& brushes, Engine::Duration duration) {
        std::vector<std::string>& addresses = results.emplace_back();
        for (const BlePeripheral& brush : brushes) addresses.push_back(brush.Address);
        found = brushes;
        lasted = duration;
    }
    void Hear(const std::string& address, int rssi, const std::string& data = Maker + "app",
              const std::string& name = "Molarix", std::vector<std::string> services = {}) {
        Central().OnAdvertisement({address, name, rssi, Engine::Copy(Engine::ToBytes(data)), std::move(services)});
    }
};

// The brushes come strongest first: -40, -50, -80. Two different brushes end the scan at 200ms, so
// one heard at 150ms is still included.
TEST_F(BleScannerTest, EndsAsSoonAsTheResultIsClear) {
    scanner.Scan(3000ms);
    Hear("far", -80);
    Hear("near", -50);
    loop.RunFor(150ms);
    Hear("late", -40);
    loop.RunFor(5s);
    EXPECT_THAT(results, ElementsAre(ElementsAre("late", "near", "far")));
    EXPECT_EQ(lasted, 200ms);

    scanner.Scan(3000ms);
    Hear("once", -50);
    loop.RunFor(5s);
    EXPECT_EQ(lasted, 3100ms) << "a brush that is heard once may have a neighbour";

    scanner.Scan(3000ms);
    Hear("twice", -50);
    Hear("twice", -45);
    loop.RunFor(5s);
    EXPECT_EQ(lasted, 200ms);
    EXPECT_EQ(found.front().Rssi, -45);
}

TEST_F(BleScannerTest, WaitsForEverybodysWish) {
    struct : Engine::Tracked {
    } other;
    const struct {
        const char* Who;
        BleWish Wish;
        bool HasSecond;
        Engine::Duration Lasted;
    } cases[] = {
        {"a brush that is not there", {"own"}, false, 3100ms},
        {"one that is preferred for a while", {"own", 1s}, false, 1100ms},
        {"one that is there", {"near"}, false, 200ms},
        {"two players, one brush", {}, true, 3100ms},
        {"any but the one that is there",
         {.IsForbidden = [](auto& address) { return address == "near"; }},
         false,
         3100ms},
    };
    // near is heard twice, which alone would end a scan at 200ms, so any longer time comes from
    // the wishes. Running 5s outlasts the longest scan, 3100ms, before the next case begins.
    for (const auto& [who, wish, hasSecond, expected] : cases) {
        SCOPED_TRACE(who);
        if (hasSecond) scanner.Scan(3000ms, &other);
        scanner.Scan(3000ms, this, wish);
        Hear("near", -50);
        Hear("near", -50);
        loop.RunFor(5s);
        EXPECT_EQ(lasted, expected);
    }
}

// The name is compared as a whole but without regard to case. Boot must be all that follows the
// maker bytes, so Boot2 is a brush but no bootloader. Under another name the services decide, and
// the information service alone is not enough.
TEST_F(BleScannerTest, TellsBrushesAndBootloadersFromOtherThings) {
    const struct {
        std::string name;
        std::string data;
        bool isBrush;
        bool isInBootloader;
        std::vector<std::string> services = {};
    } cases[] = {
        {"Molarix", Maker + "app", true, false},
        {"mOLARIX", Maker + "Boot", true, true},
        {"Molarix", "b4KV", true, true},
        {"Molarix", Maker + "Boot2", true, false},
        {"Molarix", "", true, false},
        {"Molarix 2", Maker + "Boot", false, false},
        {"", Maker + "Boot", false, false},
        {"MX-1", Maker + "app", true, false, {Sim::Uuid::InformationService, Sim::Uuid::StatusService}},
        {"MX-1", Maker + "app", false, false, {Sim::Uuid::InformationService}},
    };
    for (const auto& [name, data, isBrush, isInBootloader, services] : cases) {
        SCOPED_TRACE(name + ' ' + data);
        scanner.Scan(100ms);
        Hear("x", -50, data, name, services);
        // Has the right name but no data at all, which unlike empty data rules it out, so it must
        // never be counted.
        Central().OnAdvertisement({"y", "Molarix", -50, std::nullopt});
        loop.RunFor(1s);
        ASSERT_EQ(found.size(), isBrush ? 1 : 0);
        if (isBrush) EXPECT_EQ(found.front().IsInBootloader, isInBootloader);
    }
}

TEST_F(BleScannerTest, StopsWhenTheLastOneHasGivenUp) {
    struct Waiting : Engine::Tracked {
        int Results = 0;
        void OnScanningFinished() { ++Results; }
    } other;
    scanner.ScanningFinished.Add(&other, &Waiting::OnScanningFinished);
    scanner.Scan(3000ms);
    loop.RunFor(1s);
    // Giving up also takes the caller's handler off ScanningFinished, which is why results stays
    // empty while other is still told.
    scanner.StopWaiting(this);
    EXPECT_TRUE(scanner.IsScanning()) << "somebody else still waits";
    loop.RunFor(5s);
    EXPECT_EQ(other.Results, 1);
    EXPECT_THAT(results, IsEmpty());

    scanner.Scan(3000ms);
    scanner.StopWaiting(&other);
    EXPECT_FALSE(scanner.IsScanning());
    EXPECT_FALSE(central.IsScanning());
    loop.RunFor(5s);
    EXPECT_EQ(other.Results, 1);
}

// old is heard only once, so the first scan still runs after 1s; the second replaces it, and the
// first never reports a result.
TEST_F(BleScannerTest, BeginsAfresh) {
    scanner.Scan(3000ms);
    Hear("old", -50);
    loop.RunFor(1s);
    scanner.Scan(3000ms);
    Hear("new", -50);
    loop.RunFor(5s);
    EXPECT_THAT(results, ElementsAre(ElementsAre("new")));
    EXPECT_FALSE(scanner.WasDiscovered("old"));
    EXPECT_TRUE(scanner.WasDiscovered("new"));
    appState.ChangeAppState(Core::AppState::Defocused);
    EXPECT_FALSE(scanner.WasDiscovered("new"));
}

}  // namespace
}  // namespace Molarix::Mobile::SDK
