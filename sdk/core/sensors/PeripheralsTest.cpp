/*
 * Sends packets through the whole chain of a Brush and checks what the single sensors make of
 * them. Whole recorded brushings are compared as timelines of changes; the other tests build their
 * packets byte by byte with Packet, often repeated by Shake or Press until the filters have
 * settled. Brush joins the sensors to a configuration and answers a change of the motor's mode as
 * an application would. The sensors carry state from packet to packet, so cases that must not
 * influence each other get a Brush of their own.
 */
#include "sdk/core/sensors/Peripherals.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

#include <array>
#include <cmath>
#include <initializer_list>
#include <memory>
#include <optional>
#include <string>
#include <utility>

#include "sdk/core/sensors/RecordedBrushing.h"

namespace Molarix::Mobile::SDK::Core {
namespace {

// Notes every change of a reading with the second of the packet that brought it.
template <typename Enum>
class TimeLine {
public:
    // The first comparison is with Enum{}, so a reading that starts at that value leaves no entry
    // until it changes. This is why the directions below begin with 4.10 Up and not with an entry
    // for second 0.
    void Add(float second, Enum value) {
        if (value == last) return;
        last = value;
        text += fmt::format("{}{:.2f} {}", text.empty() ? "" : ", ", second, Engine::EnumName(value));
    }
    const std::string& Text() const { return text; }

private:
    Enum last{};
    std::string text;
};

// The order of the members matters: Peripherals is built from Features and keeps using the
// Configuration it was initialised with, so both have to be constructed before it and destroyed
// after it. Tests change Features later and expect the sensors to follow.
struct Brush : Engine::Tracked {
    SdkFeatureFlags Features;
    DeviceConfiguration Configuration;
    Core::Peripherals Peripherals{Features};

    explicit Brush(DeviceModel model) : Configuration(model) {
        Peripherals.Initialise(Configuration);
        Peripherals.Motor.MotorModeChangedByButton.Add(this, &Brush::OnMotorModeChanged);
    }
    // An adults' brush in another mode than Power has its pressure stage disabled, and the stage
    // does not come back by itself. Enabling it here lets the pressures of the adults' brushes
    // below begin at 40.00.
    void OnMotorModeChanged(MotorMode mode) {
        Configuration.SetMotorMode(mode);
        if (mode == MotorMode::Power) Peripherals.Pressure.Enable();
    }
};

TEST(Peripherals, TellTheStoryOfABrushing) {
    // A turn from one direction to the next takes 11 packets: 9 until the smoothed pull has left
    // the old sector, 2 more for the vote. A battery level takes 16 packets once the smoothed
    // voltage has reached it. Pressing shows after the 10 readings that have to be beyond the
    // limit, plus those that the filters need.
    const struct {
        DeviceModel Model;
        RecordedBrush Recorded;
        Engine::Bytes Calibration;
        std::string Directions, Speeds, Pressures, BatteryLevels;
    } cases[] = {
        {DeviceModel::Petrel,
         {135, 118, 0, 0},
         {},
         "4.10 Up, 34.50 Left, 65.10 None, 70.10 Down, 100.50 Right",
         "4.25 Slow, 4.75 Good, 64.95 Slow, 65.95 None, 70.10 Slow, 70.35 Good, 71.90 Fast, 100.30 Good, 102.35 Slow",
         "",
         "0.75 High, 106.10 Critical"},
        {DeviceModel::Egret,
         {137, 118, 0, 0},
         {},
         "4.10 Up, 34.50 Left, 65.10 None, 70.10 Down, 100.50 Right",
         "4.25 Slow, 4.75 Good, 64.95 Slow, 65.95 None, 70.10 Slow, 70.35 Good, 71.90 Fast, 100.30 Good, 102.35 Slow",
         "",
         "0.75 Good, 105.80 Critical"},
        {DeviceModel::Ibis,
         {137, 118, 0, 0},
         {},
         "4.10 Up, 34.50 Left, 65.10 None, 70.10 Down, 100.50 Right",
         "4.25 Slow, 4.75 Good, 64.95 Slow, 65.95 None, 70.10 Slow, 70.35 Good, 71.90 Fast, 100.30 Good, 102.35 Slow",
         "",
         "0.75 Good, 105.75 Critical"},
        {DeviceModel::Kestrel,
         {155, 130, 50, 130},
         {60, 100, 155, 155},
         "4.10 Up, 34.50 Left, 65.40 None, 70.10 Down, 100.50 Right",
         "4.00 Slow, 4.05 Good, 65.15 Slow, 65.30 None, 70.00 Slow, 70.05 Good, 70.65 Fast, 100.60 Good",
         "4.00 Good, 50.50 High, 56.75 Good, 64.00 None, 70.00 Good, 105.45 High, 106.00 None",
         "0.75 Good, 50.90 High, 57.45 Good, 106.00 Critical"},
        {DeviceModel::Plover,
         {115, 110, 120, 60},
         {120, 80, 115, 115},
         "4.10 Up, 34.50 Left, 65.05 None, 70.10 Down, 100.50 Right",
         "4.05 Good, 64.80 Slow, 64.85 None, 70.05 Slow, 70.10 Good, 70.80 Fast, 100.40 Good",
         "40.00 Good, 51.05 High, 57.20 Good, 64.00 None, 70.00 Good, 105.95 None",
         "0.75 Good, 105.95 Low"},
        {DeviceModel::Curlew,
         {115, 100, 50, 130},
         {60, 100, 115, 115},
         "4.10 Up, 34.50 Left, 65.40 None, 70.10 Down, 100.50 Right",
         "4.00 Slow, 4.05 Good, 65.15 Slow, 65.30 None, 70.00 Slow, 70.05 Good, 70.65 Fast, 100.60 Good",
         "4.00 Good, 50.55 High, 56.70 Good, 64.00 None, 70.00 Good, 105.50 High, 106.05 None",
         "0.75 Good, 50.75 High, 64.85 Good, 106.05 Low"},
        {DeviceModel::Dunlin,
         {115, 100, 50, 130},
         {0, 0, 0, 0},
         "4.10 Up, 34.50 Left, 65.40 None, 70.10 Down, 100.50 Right",
         "4.00 Slow, 4.05 Good, 65.15 Slow, 65.30 None, 70.00 Slow, 70.05 Good, 70.65 Fast, 100.60 Good",
         "4.00 Good, 50.90 High, 56.70 Good, 64.00 None, 70.00 Good, 105.90 High, 106.05 None",
         "0.75 Good, 50.75 High, 64.85 Good, 106.05 Low"},
        {DeviceModel::Avocet,
         {115, 110, 120, 60},
         {120, 80, 115, 115},
         "4.10 Up, 34.50 Left, 65.90 None, 70.10 Down, 100.50 Right",
         "4.00 Good, 65.80 Slow, 66.00 None, 70.00 Good, 70.80 Fast, 100.40 Good",
         "40.00 Good, 51.05 High, 57.20 Good, 64.00 None, 70.00 Good, 105.95 None",
         "0.75 Good, 105.95 Low"},
        {DeviceModel::Gannet,
         {44, 36, 0, 0},
         {},
         "4.20 Up, 34.50 Left, 64.70 None, 70.15 Down, 100.50 Right",
         "4.35 VerySlow, 4.80 Slow, 5.35 Good, 64.05 Slow, 64.15 VerySlow, 64.45 None, 70.20 VerySlow, 70.35 Slow, "
         "70.45 Good, 71.15 Fast, 71.95 VeryFast, 100.00 Fast, 100.15 Good, 101.20 Slow",
         "",
         "0.75 Good, 106.05 Critical"},
        {DeviceModel::Shrike,
         {47, 36, 120, 60},
         {120, 80, 47, 47},
         "4.20 Up, 34.50 Left, 64.70 None, 70.15 Down, 100.50 Right",
         "4.35 VerySlow, 4.80 Slow, 5.35 Good, 64.05 Slow, 64.15 VerySlow, 64.45 None, 70.20 VerySlow, 70.35 Slow, "
         "70.45 Good, 71.15 Fast, 71.95 VeryFast, 100.00 Fast, 100.15 Good, 101.20 Slow",
         "40.00 Good, 51.05 High, 57.20 Good, 64.00 None, 70.00 Good, 106.10 None",
         "0.75 High, 106.10 Critical"},
    };
    for (const auto& expected : cases) {
        // The cases share the same expectations, so a failure has to name its model.
        SCOPED_TRACE(Engine::EnumName(expected.Model));
        Brush brush(expected.Model);
        Core::Peripherals& peripherals = brush.Peripherals;
        // The flag decides how the bytes are understood. The same difference of 40 between the
        // first two bytes is spread over 5 N for kids, which gives 8 for each newton, and over 3 N
        // for adults, which gives 13.3.
        peripherals.Pressure.SetCalibrationData({expected.Calibration, brush.Configuration.IsAdults(), "00000001"});
        // Sets the mode before the first packet, without an event from the motor; later changes
        // arrive through MotorModeChangedByButton.
        brush.OnMotorModeChanged(MotorMode::Sensitive);

        TimeLine<BrushingDirection> directions;
        TimeLine<BrushingSpeed> speeds;
        TimeLine<BrushingPressure> pressures;
        TimeLine<BatteryLevel> batteryLevels;
        int count = 0;
        for (const auto& packet : RecordBrushing(expected.Recorded)) {
            // The first packet counts as second 0. A battery level that needs 16 packets therefore
            // shows at the packet with index 15, which is 0.75.
            const float second = PacketSeconds * count++;
            peripherals.ProcessIncomingPacket(packet);
            // The readings are taken after every single packet, since a value that lasts for just
            // one packet has to appear in the timeline too.
            directions.Add(second, peripherals.Direction.GetBrushingDirection());
            speeds.Add(second, peripherals.Speed.GetBrushingSpeed());
            pressures.Add(second, peripherals.Pressure.GetBrushingPressure());
            batteryLevels.Add(second, peripherals.Battery.GetLevel());
        }
        EXPECT_EQ(directions.Text(), expected.Directions);
        EXPECT_EQ(speeds.Text(), expected.Speeds);
        EXPECT_EQ(pressures.Text(), expected.Pressures);
        EXPECT_EQ(batteryLevels.Text(), expected.BatteryLevels);
    }
}

// A packet of a brush that is held still, with these bytes changed.
using Change = std::pair<std::size_t, int>;
// Bytes that are not named stay 0. Negative values wrap into the byte, so -120 is stored as 0x88
// and is read back as -120 by a sensor with signed bytes. The index is not checked and has to be
// below 20.
std::array<Engine::Byte, 20> Packet(std::initializer_list<Change> changes) {
    std::array<Engine::Byte, 20> packet{};
    for (const auto& [byte, value] : changes) packet[byte] = static_cast<Engine::Byte>(value);
    return packet;
}

TEST(Peripherals, TakeOfACutPacketWhatIsThere) {
    Brush brush(DeviceModel::Petrel);
    Core::Peripherals& peripherals = brush.Peripherals;
    const auto packet = Packet({{0, 0x40}, {1, 0xC0}, {2, 0x40}, {6, 130}, {8, 0x11}, {9, 50}, {10, 90}, {18, 0x4A}});
    const Engine::ByteView whole(packet);

    // The accelerometer needs three bytes. With two it takes nothing, and the speed that is
    // derived from it stays at 0 as well.
    peripherals.ProcessIncomingPacket(whole.first(2));
    EXPECT_EQ(peripherals.Accelerometer.GetAccelerometerType(), AccelerometerType::Unavailable);
    EXPECT_EQ(peripherals.Speed.GetDynamicsFiltered(), 0);

    peripherals.ProcessIncomingPacket(whole.first(3));
    // As signed bytes 0x40 is 64 and 0xC0 is -64, and 64 stands for 1. Each component thus has the
    // size 1, and the signs show how this model's axes are turned.
    EXPECT_EQ(peripherals.Accelerometer.GetRaw(), Engine::Vector3(1, -1, -1));
    EXPECT_EQ(peripherals.Accelerometer.GetAccelerometerType(), AccelerometerType::Unknown);
    EXPECT_GT(peripherals.Speed.GetDynamicsFiltered(), 0);
    // The voltage is in byte 6, beyond the end of this cut.
    EXPECT_EQ(peripherals.Battery.GetVoltageRaw(), 0);

    peripherals.ProcessIncomingPacket(whole.first(10));
    EXPECT_EQ(peripherals.Battery.GetVoltageRaw(), 130);
    EXPECT_EQ(peripherals.Battery.GetStatus(), BatteryStatus::Empty);
    // Bytes 8 and 9 have arrived, but the motor takes nothing from them until the rest of its
    // bytes, such as the power level in byte 10, is there too.
    EXPECT_EQ(peripherals.Motor.GetState(), MotorState::None);

    peripherals.ProcessIncomingPacket(whole);
    EXPECT_EQ(peripherals.Motor.GetState(), MotorState::Running);
    EXPECT_EQ(peripherals.Motor.GetPowerLevel(), 90);
    EXPECT_EQ(peripherals.Accelerometer.GetAccelerometerType(), AccelerometerType::KX003);
    EXPECT_EQ(peripherals.Battery.GetChargerType(), ChargerType::TI);
}

TEST(Peripherals, IgnoreTheModesThatNoBrushHas) {
    Brush brush(DeviceModel::Kestrel);
    // Byte 19 holds the mode. That 0 is ignored matters to the other tests: Packet leaves this
    // byte at 0, and their packets would otherwise undo a mode that was set before.
    for (const int mode : {0, 5, 255}) {
        brush.Peripherals.ProcessIncomingPacket(Packet({{19, mode}}));
        EXPECT_EQ(brush.Peripherals.Motor.GetMode(), MotorMode::Sensitive);
    }
    brush.Peripherals.ProcessIncomingPacket(Packet({{19, 3}}));
    EXPECT_EQ(brush.Peripherals.Motor.GetMode(), MotorMode::Power);
    EXPECT_EQ(brush.Peripherals.Motor.GetTargetPowerLevel(), 100);
}

// Holds the brush at an angle and shakes it along its handle.
void Shake(Core::Peripherals& peripherals, float degrees, int packets) {
    const float angle = Engine::ToRadians(degrees);
    for (int i = 0; i < packets; ++i) {
        // At 60 degrees the first two bytes are -104 and -60. Rounding instead of cutting keeps
        // the angle within the half degree that the tests allow. The third byte alternates between
        // 60 and -60, so the shaking cancels out in the smoothed pull and leaves the tilt alone.
        peripherals.ProcessIncomingPacket(Packet({{0, static_cast<int>(std::lround(-120 * std::sin(angle)))},
                                                  {1, static_cast<int>(std::lround(-120 * std::cos(angle)))},
                                                  {2, i % 2 == 0 ? 60 : -60}}));
    }
}

TEST(Direction, DependsOnTheRegionThatIsBrushed) {
    using enum BrushingDirection;
    // Without a region each direction has a quarter of the circle around its axis, and Transition
    // counts as no region. The other regions move the borders: 60 and 120 degrees would both be
    // Up, but are Right and Left at InnerBottomMiddle; 150 would be Left, but is Up at
    // SurfaceTopRight; 330 would be Right, but is Down at SurfaceBottomRight.
    const struct {
        BrushingRegion region;
        float degrees;
        BrushingDirection direction;
    } cases[] = {
        {BrushingRegion::None, 0, Right},
        {BrushingRegion::None, 90, Up},
        {BrushingRegion::None, 180, Left},
        {BrushingRegion::None, 270, Down},
        {BrushingRegion::None, 330, Right},
        {BrushingRegion::Transition, 60, Up},
        {BrushingRegion::InnerBottomMiddle, 60, Right},
        {BrushingRegion::InnerBottomMiddle, 120, Left},
        {BrushingRegion::SurfaceTopRight, 150, Up},
        {BrushingRegion::SurfaceBottomRight, 330, Down},
    };
    for (const auto& [region, degrees, direction] : cases) {
        Brush brush(DeviceModel::Petrel);
        brush.Peripherals.Region.SetExpectedRegion(region);
        // 40 packets are enough for the smoothed pull to settle and for the vote that follows it.
        Shake(brush.Peripherals, degrees, 40);
        EXPECT_NEAR(brush.Peripherals.Direction.GetBrushingAngle(), degrees, 0.5f);
        EXPECT_EQ(brush.Peripherals.Direction.GetBrushingDirection(), direction) << degrees;
    }
}

TEST(Direction, DoesNotFlickerAtABorder) {
    Brush brush(DeviceModel::Petrel);
    const Core::Direction& direction = brush.Peripherals.Direction;
    for (const BrushingDirection side : {BrushingDirection::Up, BrushingDirection::Left}) {
        Shake(brush.Peripherals, side == BrushingDirection::Up ? 90 : 180, 100);
        // The border between Up and Left is at 135 degrees, and these angles lie 2 degrees to
        // either side. The side that was reached first has to hold at both. Since each angle lasts
        // for 100 packets, it is a margin at the border that holds it and not the slowness of the
        // filter.
        for (const float degrees : {133, 137, 133, 137}) {
            Shake(brush.Peripherals, degrees, 100);
            EXPECT_EQ(direction.GetBrushingDirection(), side);
        }
    }
}

TEST(Direction, DropsEveryOtherSampleOfOldFirmware) {
    Brush brush(DeviceModel::Egret);
    brush.Peripherals.Direction.SetDropEveryOtherSample(true);
    float before = 0;
    for (const bool isDropped : {true, false, true, false}) {
        Shake(brush.Peripherals, 90, 1);
        const float now = brush.Peripherals.Direction.GetDynamicsFiltered();
        // The exact comparison of floats is intended: a dropped sample must leave the filter
        // untouched, while one that is taken moves it. The first sample is dropped, so the value
        // is still 0 after it.
        EXPECT_EQ(now == before, isDropped);
        before = now;
    }
}

TEST(Speed, ScoresACalmSteadyPaceBest) {
    // The best pace is 17, and the score falls equally to both sides: 12 and 22 are 5 away and
    // give 81, 8 and 26 are 9 away and give 56. The far ends, 5 and 40, both give 50.
    for (const auto& [dynamics, score] :
         {std::pair{5, 50}, {8, 56}, {12, 81}, {17, 100}, {22, 81}, {26, 56}, {40, 50}}) {
        Brush brush(DeviceModel::Kestrel);
        // Byte 5 brings the dynamics of this model. 300 equal packets let the filtered value reach
        // it, whatever it started from.
        for (int i = 0; i < 300; ++i) brush.Peripherals.ProcessIncomingPacket(Packet({{5, dynamics}}));
        EXPECT_NEAR(brush.Peripherals.Speed.GetCurrentTechnicalScore(), score, 1) << dynamics;
    }
}

TEST(Battery, ReadsTheVoltageWhereOldFirmwarePutsIt) {
    Brush brush(DeviceModel::Egret);
    brush.Peripherals.Battery.SetByteLocation(7);
    // Byte 6, where the voltage is found by default, holds a different value, so that reading the
    // wrong place shows.
    brush.Peripherals.ProcessIncomingPacket(Packet({{6, 1}, {7, 135}}));
    EXPECT_EQ(brush.Peripherals.Battery.GetVoltageRaw(), 135);
}

// An electric brush with a full battery, running in the mode Power.
struct PressedBrush : Brush {
    explicit PressedBrush(DeviceModel model, PressureCalibrationData calibration) : Brush(model) {
        // Calls the handler directly instead of sending a packet with the mode. The packets of
        // Press carry 0 in the mode's byte, which is ignored, so Power stays.
        OnMotorModeChanged(MotorMode::Power);
        Peripherals.Pressure.SetCalibrationData(calibration);
    }
    // Returns the pressure after 200 packets with the same current, enough to push the readings of
    // an earlier call out of the window. The default voltage is 10 above the 200 of the
    // calibrations used here. Byte 8 lets the motor count as running, without which the pressure
    // would be None, and the first byte holds the brush at 90 degrees, as the limit of an adults'
    // brush depends on the direction.
    BrushingPressure Press(int current, int voltage = 210) {
        for (int i = 0; i < 200; ++i) {
            Peripherals.ProcessIncomingPacket(
                Packet({{0, -120}, {2, i % 2 * 120}, {6, voltage}, {8, 0x10}, {9, current}}));
        }
        return Peripherals.Pressure.GetBrushingPressure();
    }
};

TEST(Pressure, IsHighBeyondTheCalibratedCurrent) {
    // 60 unloaded and 8 more for each newton make 72 at the 1.5 N of this mode; the battery adds
    // 10 * 0.328 and the mode 3 %: 77.
    PressedBrush kids(DeviceModel::Kestrel, {Engine::Bytes{60, 100, 200, 200}, false, "00000001"});
    // The limit itself is not beyond the limit, so 76 and 78 enclose it closely.
    EXPECT_EQ(kids.Press(76), BrushingPressure::Good);
    EXPECT_EQ(kids.Press(78), BrushingPressure::High);

    // 120 unloaded and 13.3 less for each newton make 77 at 3.2 N; the battery adds 10 * 0.5: 82.
    PressedBrush adults(DeviceModel::Avocet, {Engine::Bytes{120, 80, 200, 200}, true, "00000001"});
    // The order is reversed here: the current of an adults' brush falls under pressure, so the
    // smaller one is too hard.
    EXPECT_EQ(adults.Press(84), BrushingPressure::Good);
    EXPECT_EQ(adults.Press(80), BrushingPressure::High);
}

TEST(Pressure, IsGoodAsLongAsNoLimitIsKnown) {
    for (const DeviceModel model : {DeviceModel::Kestrel, DeviceModel::Avocet}) {
        PressureCalibrationData calibration;
        calibration.IsValid = true;
        PressedBrush brush(model, calibration);
        // The calibration is marked as valid but has no usable force, so no limit comes out. 255
        // and 1 are far on the side that would be too hard for the respective brush, and still
        // nothing may be called High.
        EXPECT_EQ(brush.Press(model == DeviceModel::Kestrel ? 255 : 1), BrushingPressure::Good);
    }
}

TEST(Pressure, StaysOffAfterALowBatteryUntilItIsEnabled) {
    PressedBrush brush(DeviceModel::Kestrel, {Engine::Bytes{60, 100, 200, 200}, false, "00000001"});
    EXPECT_EQ(brush.Press(130), BrushingPressure::High);
    // The voltage of 100 brings the battery level down far enough to disable the stage, which also
    // resets the pressure to None.
    EXPECT_EQ(brush.Press(130, 100), BrushingPressure::None);
    // The battery is good again, yet the stage skips its evaluation until Enable is called.
    EXPECT_EQ(brush.Press(130), BrushingPressure::None);
    brush.Peripherals.Pressure.Enable();
    EXPECT_EQ(brush.Press(130), BrushingPressure::High);
}

TEST(Accelerometer, KnowsWhereDownIsOnceCalibrated) {
    Brush brush(DeviceModel::Gannet);
    Core::Accelerometer& accelerometer = brush.Peripherals.Accelerometer;
    const auto packet = Packet({{0, 32}, {1, 64}});
    brush.Peripherals.ProcessIncomingPacket(packet);
    EXPECT_EQ(accelerometer.GetGravity(), Engine::Vector3());

    brush.Features.RegionDetection = true;
    accelerometer.SetCalibrationData({{0.5f, 0, 0}, {1, 2, 1}, "00000001"});
    // The calibration has to reach the configuration too, not just the sensor.
    EXPECT_EQ(brush.Configuration.Peripherals.Accelerometer.CalibrationData.Version, "00000001");
    // A vector of length zero has no direction and can't be normalised. It goes first to show that
    // it does not spoil the gravity of the next packet.
    brush.Peripherals.ProcessIncomingPacket(Packet({{0, 32}}));  // calibrated to no vector at all
    brush.Peripherals.ProcessIncomingPacket(packet);
    // 32 of 64 reads as 0.5, which the calibration's 0.5 cancels. What is left points along Y
    // alone, while GetRaw still gives the uncalibrated 0.5.
    EXPECT_NEAR(accelerometer.GetGravity().Y, 1, 1e-5f);
    EXPECT_NEAR(accelerometer.GetAngles()[0], 0.5f, 1e-5f);
    EXPECT_EQ(accelerometer.GetRaw(), Engine::Vector3(0.5f, 1, 0));
}

TEST(Magnetometer, MakesItselfKnownAndIsTurnedLikeTheAccelerometer) {
    using Engine::Vector3;
    const auto packet = Packet({{8, 0x20}, {12, 0xFF}, {13, 0x8F}, {14, 0xFF}, {15, 0x7F}, {16, 0xFF}, {17, 0x6F}});
    // The same packet gives two components of size 375 and one of 0 for each model; just their
    // places and signs differ with the way the sensor is built in.
    for (const auto& [model, field] : {std::pair{DeviceModel::Plover, Vector3(375, 0, -375)},
                                       {DeviceModel::Gannet, Vector3(-375, 375, 0)},
                                       {DeviceModel::Avocet, Vector3(-375, 0, -375)}}) {
        Brush brush(model);
        brush.Peripherals.ProcessIncomingPacket(packet);
        // Without region detection the packet is passed over, and the configuration does not learn
        // of the sensor.
        EXPECT_FALSE(Has(brush.Configuration.DeviceFeatures, DeviceFeatures::Magnetometer));
        brush.Features.RegionDetection = true;
        brush.Peripherals.ProcessIncomingPacket(packet);
        EXPECT_TRUE(Has(brush.Configuration.DeviceFeatures, DeviceFeatures::Magnetometer));
        EXPECT_LT((brush.Peripherals.Magnetometer.GetRaw() - field).Length(), 0.01f);
    }
}

TEST(Gyroscope, IsReadOnlyWhereRegionsAreDetected) {
    Brush brush(DeviceModel::Gannet);
    const auto packet = Packet({{6, 0xFF}, {7, 0}, {8, 2}});
    brush.Peripherals.ProcessIncomingPacket(packet);
    EXPECT_EQ(brush.Peripherals.Gyroscope.GetRaw(), Engine::Vector3());
    brush.Features.RegionDetection = true;
    brush.Peripherals.ProcessIncomingPacket(packet);
    // Each step of a signed byte is 15.625: 0xFF is -1 and gives -15.625, 2 gives 31.25. The
    // literals are what float arithmetic makes of these products.
    EXPECT_EQ(brush.Peripherals.Gyroscope.GetRaw(), Engine::Vector3(-15.624999f, 0, 31.249998f));
}

TEST(Region, KeepsItsValueWhileThePredictorCannotDecide) {
    struct Doubtful : RegionPredictor {
        std::optional<BrushingRegion> Predict() override {
            // Answers the first question with a region and each later one with nothing.
            return ++asked == 1 ? std::optional(BrushingRegion::OuterTopLeft) : std::nullopt;
        }
        int asked = 0;
    };
    Brush brush(DeviceModel::Gannet);
    brush.Peripherals.Region.SetPredictor(std::make_unique<Doubtful>());
    for (int i = 0; i < 3; ++i) {
        // Even an empty packet gets as far as the region stage. The first one brings the region,
        // and the next two must not clear it.
        brush.Peripherals.ProcessIncomingPacket({});
        EXPECT_EQ(brush.Peripherals.Region.GetBrushingRegion(), BrushingRegion::OuterTopLeft);
    }
}

}  // namespace
}  // namespace Molarix::Mobile::SDK::Core
