/*
 * Connects simulated brushes to the controller and reads back, from the device and from the
 * stores, which calibration was taken. The tests change a record between two connections, since
 * the controller chooses when a brush becomes Ready. For the region tests a model is trained on
 * simulated brushings and put into the store, as if the backend had sent it.
 */
#include "sdk/control/DeviceCalibrationController.h"

#include <string>
#include <vector>

#include "sdk/brush/DeviceTest.h"
#include "sdk/core/sensors/OnnxRegionPredictor.h"
#include "sdk/persistence/Stores.h"
#include "sim/backend/RegionModel.h"

namespace Molarix::Mobile::SDK {
namespace {

using Core::ConnectionState;
using Core::DeviceHandle;

class CalibrationTest : public DeviceTest {
protected:
    Device& Connect() { return *devices.Find(DeviceTest::Connect()); }
    // Callers go on with the device returned, as the handle of the one passed in has been
    // released.
    Device& ConnectAgain(Device& device) {
        devices.ReleaseHandle(device.Handle);
        return Connect();
    }

    // Declared before the controller, which keeps a reference to it and therefore has to be made
    // later and destroyed earlier.
    Repositories stores = Persistence::OpenRepositories(folder, true);
    DeviceCalibrationController calibration{devices, stores, users, features};
};

TEST_F(CalibrationTest, JudgesPressureByTheNewestUsableRecord) {
    const struct {
        Sim::Model Model;
        const char* OwnVersion;  // nullptr: it has no pressure sensor
        int OwnCurrent;
    } cases[] = {
        {Sim::Model::Ibis, nullptr, 0},
        {Sim::Model::Kestrel, Core::NoCalibrationVersion, 0x2d},  // tells its own calibration
        {Sim::Model::Curlew, Core::NoCalibrationVersion, 0},
    };
    for (const auto& [model, ownVersion, ownCurrent] : cases) {
        Sim::SimBrush& brush = central.AddBrush({.Model = model});
        Device* device = &Connect();
        auto record = stores.PressureCalibration->GetById(brush.GetSerialNumber());
        ASSERT_EQ(record.has_value(), ownVersion != nullptr);
        EXPECT_EQ(device->Peripherals.Pressure.GetCalibrationData().has_value(), record.has_value());
        // The Ibis ends here: without a pressure sensor it gets neither a calibration nor a
        // record.
        if (!record) continue;
        EXPECT_EQ(record->Version(), ownVersion);
        EXPECT_EQ(record->CalibrationData.UnloadedCurrent, ownCurrent);

        // Stores a record with the given version and force, connects again and returns the current
        // that the sensor ends up with: 60 if the record was taken, the brush's own value if not.
        const auto connectWith = [&](std::string version, float force) {
            record->CalibrationData = {Engine::Bytes{60, 100, 200, 200}, false, std::move(version)};
            record->CalibrationData.CalibrationForce = force;
            stores.PressureCalibration->Update(*record);
            device = &ConnectAgain(*device);
            return device->Peripherals.Pressure.GetCalibrationData()->UnloadedCurrent;
        };
        EXPECT_EQ(connectWith("00000001", 5), 60);
        // The version is newer, but without a force the record isn't usable, so the version alone
        // doesn't decide.
        EXPECT_EQ(connectWith("00000001", 0), ownCurrent) << "no force";
        EXPECT_EQ(connectWith("00000000", 5), ownCurrent) << "no newer";
        // Text that is no hex number must not pass for a newer version.
        EXPECT_EQ(connectWith("newest", 5), ownCurrent) << "no version";
    }
    EXPECT_THAT(stores.RegionCalibration->GetAll(), testing::IsEmpty()) << "regions are not detected";
}

class RegionDetectionTest : public CalibrationTest {
protected:
    // Comes in time although the controller already exists, since that holds a reference to the
    // features and reads the flag at each Ready.
    RegionDetectionTest() { features.RegionDetection = true; }

    // Brushes one region after the other, and notes each that the app sees for a second or more.
    std::string BrushAllRegions(Device& device) {
        std::string seen;
        for (int region = 1; region <= 16; ++region) {
            brush.Hand().Brush(static_cast<Sim::Region>(region), 5s);
            // Four of the five seconds let the detection settle. The region then has to be the
            // same at both ends of the last second, or it is noted as wavering.
            loop.RunFor(4s);
            const Core::BrushingRegion before = device.GetStatus().BrushingRegion;
            loop.RunFor(1s);
            seen += before == device.GetStatus().BrushingRegion ? Engine::EnumName(before) + " " : "wavering ";
        }
        return seen;
    }

    // What the backend gets to know from brushings in which the app said where to brush.
    Engine::Bytes LearnRegions(Device& device) {
        std::vector<Sim::RegionSample> samples;
        int region = 0;
        bool isThere = false;
        // The callback holds references to local variables, which is why it is removed before the
        // method returns.
        device.StatusUpdated.Add(this, [&] {
            if (!isThere) return;
            samples.push_back({region, Core::OnnxRegionPredictor::GetFeatures(device.Peripherals.Accelerometer,
                                                                              device.Peripherals.Orientation)});
        });
        // Eight rounds through 16 regions at 4 seconds each take 512 seconds. The samples are
        // labelled 0 to 15, while the simulated regions start at 1, hence the region + 1 below.
        for (int i = 0; i < 8 * 16; ++i) {
            region = i % 16;
            brush.Hand().Brush(static_cast<Sim::Region>(region + 1), 4s);
            // The first second of each region isn't sampled, so that the hand's move from the
            // region before isn't learnt under the new label.
            isThere = false;
            loop.RunFor(1s);
            isThere = true;
            loop.RunFor(3s);
        }
        device.StatusUpdated.RemoveAll(this);
        return Sim::TrainRegionModel(samples);
    }

    void StoreModel(const Device& device, Engine::Bytes model) {
        Core::OnlineRegionCalibrationData record(device.GetDeviceInfo().SerialNumber);
        // The user has to be the one of the brush, or FindOrAdd would replace the record with an
        // empty one at the next connection.
        record.UserInfo = users.GetUserInfo();
        // UpdateRegion needs both the flag and a version other than 0 to use the model.
        record.CalibrationData = {.OnnxModel = std::move(model), .Version = "0000000a", .IsValid = true};
        stores.RegionCalibration->Update(record);
    }

    Sim::SimBrush& brush = central.AddBrush({.Model = Sim::Model::Gannet});
};

TEST_F(RegionDetectionTest, KnowsAllRegionsByTheStoredModelOfTheUser) {
    Device& stranger = Connect();
    const auto record = stores.RegionCalibration->GetById(brush.GetSerialNumber());
    ASSERT_TRUE(record) << "so that the backend is asked for a model";
    EXPECT_EQ(record->UserInfo.UserId, "anna");
    EXPECT_FALSE(record->CalibrationData.IsValid);

    StoreModel(stranger, LearnRegions(stranger));
    std::string all;
    // Relies on both enums numbering the regions alike from 1 to 16, in the order in which
    // BrushAllRegions goes through them.
    for (int region = 1; region <= 16; ++region) {
        all += Engine::EnumName(static_cast<Core::BrushingRegion>(region)) + " ";
    }
    EXPECT_EQ(BrushAllRegions(ConnectAgain(stranger)), all);
}

TEST_F(RegionDetectionTest, GivesTheSensorsTheCalibrationsOfTheUser) {
    Device& stranger = Connect();
    auto record = stores.MagnetometerCalibration->GetById(brush.GetSerialNumber());
    ASSERT_TRUE(record);
    EXPECT_TRUE(record->CalibrationData.IsPerfect());
    // 0x6a000000 is 1,778,384,896 seconds after 1970, which a version taken from the clock has to
    // exceed.
    EXPECT_GT(Core::GetVersionUInt(record->Version()), 0x6a000000u) << "the time of its making";

    // Differs from a perfect calibration, so that the stored record can be told from a newly made
    // one.
    record->CalibrationData = {{1, 2, 3}, {1, 1, 1}, "7fffffff"};
    stores.MagnetometerCalibration->Update(*record);
    Device& device = ConnectAgain(stranger);
    EXPECT_EQ(device.GetConfiguration()->Peripherals.Magnetometer.CalibrationData.Version, "7fffffff");

    // The record now belongs to another user, so FindOrAdd puts a perfect one in its place.
    users.SetUserInfo({"berta", ""});
    const Device& another = ConnectAgain(device);
    EXPECT_TRUE(another.GetConfiguration()->Peripherals.Magnetometer.CalibrationData.IsPerfect()) << "another hand";
}

TEST_F(RegionDetectionTest, GoesOnWithoutACorruptModel) {
    Device& stranger = Connect();
    // The record counts as valid and has a version, so these three bytes get past the check in
    // UpdateRegion and reach SetRegionModel. The region must be seen all the same.
    StoreModel(stranger, {1, 2, 3});
    Device& device = ConnectAgain(stranger);
    device.Peripherals.Region.SetExpectedRegion(Core::BrushingRegion::SurfaceTopLeft);
    brush.Hand().Brush(Sim::Region::SurfaceTopLeft, 4s);
    loop.RunFor(3s);
    EXPECT_EQ(device.GetStatus().BrushingRegion, Core::BrushingRegion::SurfaceTopLeft);
}

}  // namespace
}  // namespace Molarix::Mobile::SDK
