/*
 * Runs the device information service against simulated brushes that report chosen texts, good and
 * broken. Read adds a brush, connects to it, points the service at it and lets a pass finish in
 * virtual time. One service object serves a whole test, so values left by an earlier brush are
 * visible to the next, which one test relies on.
 */
#include "sdk/ble/BleServiceDeviceInfo.h"

#include "sdk/ble/BleTest.h"

namespace Molarix::Mobile::SDK {
namespace {

using Core::DeviceInfo;
using namespace std::string_literals;

class BleServiceDeviceInfoTest : public BleTest {
protected:
    BleServiceDeviceInfo service{gateway};
    std::vector<DeviceInfo> read;
    Engine::Duration lasted{};

    void SetUp() override {
        BleTest::SetUp();
        service.DeviceInfoRead.Add(this, [this](const DeviceInfo& info, Engine::Duration duration) {
            read.push_back(info);
            lasted = duration;
        });
    }
    // What the service makes of a new brush that says this of itself.
    DeviceInfo Read(const Sim::BrushOptions& options) {
        const Sim::SimBrush& brush = central.AddBrush(options);
        Connect(brush);
        service.SetAddress(brush.GetAddress());
        service.ReadDeviceInfo();
        loop.RunFor(2s);
        return service.GetDeviceInfo();
    }
};

TEST_F(BleServiceDeviceInfoTest, ReadsWhoABrushIs) {
    const DeviceInfo info = Read({.Model = Sim::Model::Dunlin, .SerialNumber = "D1", .Firmware = "2.1.0"});
    ASSERT_EQ(read.size(), 1);
    EXPECT_EQ(read.front(), info);
    EXPECT_EQ(info.SerialNumber, "D1");
    EXPECT_EQ(info.DeviceModel, Core::DeviceModel::Dunlin);
    EXPECT_EQ(info.DeviceGeneration, Core::DeviceGeneration::Gen4);
    EXPECT_TRUE(info.IsElectric());
    EXPECT_EQ(info.FirmwareVersion, Engine::Version(2, 1, 0));
    EXPECT_GT(lasted, 10ms);
}

TEST_F(BleServiceDeviceInfoTest, RepairsWhatBrushesAreKnownToMisspell) {
    const struct {
        std::string sent;
        std::string understood;
    } models[] = {
        {"MolarixElectric", "MolarixElectric"},
        {"MolariXElectric", "MolarixElectric"},  // one flipped bit
        {"MolarixElectrib", "MolarixElectric"},
        {"MolarixElectriz", "MolarixElectriz"},
        {"molarixelectric", "molarixelectric"},
        {"MXV\0\0\0"s, "MXV"},
        {"M\x01V1", "MbV1"},
    };
    // The s suffix on the MXV text keeps its zeros, which a plain literal would lose from the
    // first one on.
    for (const auto& [sent, understood] : models) {
        EXPECT_EQ(Read({.ModelNumber = sent}).HardwareVersion, understood);
    }

    const struct {
        std::string sent;
        std::string understood;
    } versions[] = {
        {"v1.2.3", "1.2.3"}, {"1.2.3.", "1.2.3"},        {"1.2", "1.2"}, {"7", "0.0.0"}, {"1..2", "0.0.0"},
        {"..", "0.0.0"},     {"99999999999.1", "0.0.0"},
    };
    // A lone number, an empty part between dots and a part of eleven digits are no versions, so
    // the default 0.0.0 results.
    for (const auto& [sent, understood] : versions) {
        EXPECT_EQ(Read({.Firmware = sent}).FirmwareVersion.ToString(), understood) << sent;
    }

    const struct {
        Sim::Model model;
        std::string sent;
        std::string understood;
    } bootloaders[] = {
        {Sim::Model::Plover, "A.6.12", "9.7.14"},
        {Sim::Model::Curlew, "1.0.0", "1.0"},
        {Sim::Model::Kestrel, "1.0.0", "1.0.0"},
    };
    // Compared as text, since that tells 1.0 from 1.0.0; Kestrel shows a model that keeps what it
    // sent.
    for (const auto& [model, sent, understood] : bootloaders) {
        EXPECT_EQ(Read({.Model = model, .Bootloader = sent}).BootloaderVersion.ToString(), understood) << sent;
    }
}

TEST_F(BleServiceDeviceInfoTest, LeavesAFieldAsItWasWhenTheAnswerIsUnreadable) {
    Read({.Model = Sim::Model::Ibis});
    // Two zero bytes clean to an empty text, so the model stays Ibis from the brush before, yet
    // the pass goes on and is reported.
    const DeviceInfo info = Read({.SerialNumber = "next", .ModelNumber = "\0\0"s});
    EXPECT_EQ(info.DeviceModel, Core::DeviceModel::Ibis);
    EXPECT_EQ(info.SerialNumber, "next");
    EXPECT_EQ(read.size(), 2);
}

TEST_F(BleServiceDeviceInfoTest, TellsOnlyTheResultOfTheLastPass) {
    Read({});
    read.clear();
    service.ReadDeviceInfo();
    // Stops the first pass silently, so one event is left although both have sent a request.
    service.ReadDeviceInfo();
    loop.RunFor(2s);
    EXPECT_EQ(read.size(), 1);
    service.ReadDeviceInfo();
    // Short enough to stop the pass midway, so read must stay at one entry.
    loop.RunFor(20ms);
    service.StopPendingTasks();
    loop.RunFor(2s);
    EXPECT_EQ(read.size(), 1);
}

}  // namespace
}  // namespace Molarix::Mobile::SDK
