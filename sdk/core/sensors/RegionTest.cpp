/*
 * Feeds packets from simulated sensors through the SDK's stages and checks what comes out, from
 * orientation and magnetic calibration to the region of the mouth. HeldBrush joins the two sides:
 * Hold makes the sensors feel a direction and heading, passes each packet to Peripherals and
 * returns the region after the last one. The stages keep state between packets, so a test holds
 * the brush for many packets to let them settle, or for a single one to let a new setting take
 * effect.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <limits>
#include <vector>

#include "engine/core/Loop.h"
#include "sdk/core/sensors/MagneticHeadingProvider.h"
#include "sdk/core/sensors/OnnxRegionPredictor.h"
#include "sdk/core/sensors/Peripherals.h"
#include "sim/backend/RegionModel.h"
#include "sim/brush/Sensors.h"

// From down and north to the region of the mouth.

namespace Molarix::Mobile::SDK::Core {
namespace {

using namespace std::chrono_literals;
using Engine::Quaternion;
using Engine::Vector3;

// The sensors of a brush that detects regions, in a hand.
struct HeldBrush {
    SdkFeatureFlags Features{.RegionDetection = true};
    DeviceConfiguration Configuration{DeviceModel::Gannet};
    // Members are made in the order they stand in, and Peripherals takes Features, so Features has
    // to stay above it.
    Core::Peripherals Peripherals{Features};
    Sim::Sensors Sensors{Sim::ModelFacts::Of(Sim::Model::Gannet), Sim::Accelerometer::KXTJ3, 1};

    HeldBrush() { Peripherals.Initialise(Configuration); }

    BrushingRegion Hold(Sim::Direction direction, float heading = 0, int packets = 60) {
        for (int i = 0; i < packets; ++i) {
            Sensors.Feel({.Direction = direction, .Heading = heading}, 0);
            Peripherals.ProcessIncomingPacket(Sensors.Packet());
        }
        return Peripherals.Region.GetBrushingRegion();
    }
    Sim::RegionSample Sample(int region) const {
        return {region, OnnxRegionPredictor::GetFeatures(Peripherals.Accelerometer, Peripherals.Orientation)};
    }
};

float Difference(const Quaternion& a, const Quaternion& b) {
    // W of the rotation from a to b is the cosine of half the angle between them. Its sign is
    // dropped because a quaternion and its negative are the same rotation, and the cap at 1 keeps
    // a rounding error from making the arccosine NaN.
    const float cosine = std::abs((a.Inverse() * b).W);
    return Engine::ToDegrees(2 * std::acos(std::min(cosine, 1.0f)));
}

TEST(Orientation, DoesNotDependOnTheWayThatTheFaceLooks) {
    HeldBrush north;
    north.Hold(Sim::Direction::Right, 30);
    for (const OrientationEstimator estimator : {SaamEstimator, FamcEstimator, TiltEstimator}) {
        for (const float face : {0.0f, 90.0f, 200.0f}) {
            HeldBrush brush;
            Orientation& orientation = brush.Peripherals.Orientation;
            orientation.SetEstimator(estimator);
            orientation.SetReferenceOrientation(face);
            brush.Hold(Sim::Direction::Right, face + 30);
            // Brush and face turn together, so face 200 with heading 230 must give the same
            // relative orientation as heading 30 towards north, within 3 degrees for each
            // estimator.
            EXPECT_LT(Difference(orientation.GetRelative(), north.Peripherals.Orientation.GetAbsolute()), 3) << face;
            EXPECT_GE(orientation.GetRelative().W, 0);

            const Quaternion fromFace = orientation.GetRelative();
            orientation.SetReferenceOrientation(Quaternion::Flat(face), OrientationReferenceType::MirrorToFace);
            // One more packet is enough to recompute the orientation with the new reference;
            // mirroring must turn it by half a turn against the one saved before.
            brush.Hold(Sim::Direction::Right, face + 30, 1);
            EXPECT_NEAR(Difference(orientation.GetRelative(), fromFace), 180, 3);
        }
    }
}

TEST(Orientation, IsTheIdentityWhereItCannotBeTold) {
    constexpr float nan = std::numeric_limits<float>::quiet_NaN();
    const Vector3 down(0, 0.6f, 0.8f);
    for (const OrientationEstimator estimator : {SaamEstimator, FamcEstimator, TiltEstimator}) {
        EXPECT_EQ(estimator({}, {1, 0, 0}), Quaternion());
        EXPECT_EQ(estimator({nan, 0, 1}, {1, 0, 0}), Quaternion());
    }
    EXPECT_EQ(SaamEstimator(down, {}), Quaternion());
    EXPECT_EQ(FamcEstimator(down, {}), Quaternion());
    // Without a magnetic field the heading is unknown, but gravity alone still fixes the tilt, so
    // this estimator must at least turn down onto the Z axis.
    EXPECT_LT((TiltEstimator(down, {}) * down - Vector3(0, 0, 1)).Length(), 1e-5f) << "levelled at least";
    EXPECT_EQ(SaamEstimator({0, 0, 1}, {0, 1, 1}), Quaternion()) << "its answer has no length here";

    const float half = std::sqrt(0.5f) + 1e-7f;  // a little longer than a rotation
    // Here 2 * half * half is slightly above 1, where an arcsine would give NaN. The pitch must
    // come out as exactly 0.5 all the same.
    EXPECT_EQ(Orientation::ToRollPitchYaw({0, half, 0, half})[1], 0.5f);
}

TEST(MagneticHeading, IsTheMeanOfTheLastMoments) {
    Engine::Loop loop{{.VirtualTime = true, .Seed = 1}};
    Engine::Phone phone;
    const MagneticHeadingProvider provider(phone);
    loop.RunFor(1s);
    EXPECT_EQ(provider.GetMagneticHeading(), 0) << "no compass";
    for (int i = 0; i < 100; ++i) {
        // 170 and -170 lie 20 degrees apart across the back. A plain mean of the numbers would be
        // 0, the opposite way; the right answer is 180 with either sign, hence the absolute value
        // below.
        phone.SetMagneticHeading(i % 2 == 0 ? 170 : -170);
        loop.RunFor(50ms);
    }
    EXPECT_NEAR(std::abs(provider.GetMagneticHeading()), 180, 5);
    phone.SetMagneticHeading(-90);
    // Within these two seconds the old headings must have left the mean completely, or it would
    // miss -90 by more than the narrow tolerance.
    loop.RunFor(2s);
    EXPECT_NEAR(provider.GetMagneticHeading(), -90, 0.01f);
}

TEST(Magnetometer, DropsACalibrationThatCannotBeRight) {
    HeldBrush brush;
    Magnetometer& magnetometer = brush.Peripherals.Magnetometer;
    // A reference into the brush's own configuration, so it shows what the magnetometer has stored
    // there after each step.
    const MagnetometerCalibrationData& kept = brush.Configuration.Peripherals.Magnetometer.CalibrationData;
    MagnetometerCalibrationData calibration({3, -2, 1}, {1.1f, 1, 0.9f}, "00000001");
    calibration.IsValid = true;
    magnetometer.SetCalibrationData(calibration);
    brush.Hold(Sim::Direction::Up);
    EXPECT_EQ(kept.Version, "00000001");

    // Only the scale changes; the data still claims to be valid. A single packet must be enough to
    // find it out and put the neutral calibration in its place.
    calibration.Scale = {9, 9, 9};
    magnetometer.SetCalibrationData(calibration);
    brush.Hold(Sim::Direction::Up, 0, 1);
    EXPECT_EQ(kept.Version, NoCalibrationVersion);
    EXPECT_TRUE(kept.IsPerfect());
}

TEST(Region, IsTheExpectedOneWhereTheDirectionFits) {
    HeldBrush brush;
    const struct {
        BrushingRegion expected;
        Sim::Direction direction;
        bool fits;
    } cases[] = {
        {BrushingRegion::InnerTopMiddle, Sim::Direction::Left, true},
        {BrushingRegion::InnerTopMiddle, Sim::Direction::Down, false},
        {BrushingRegion::SurfaceBottomLeft, Sim::Direction::Down, true},
        {BrushingRegion::OuterTopRight, Sim::Direction::None, false},
        {BrushingRegion::None, Sim::Direction::Up, false},
        {BrushingRegion::Transition, Sim::Direction::Up, false},
    };
    // No model is set, so the region can only come from the expected one and the direction. One
    // brush serves all cases, and the 60 packets of Hold must outweigh the direction of the case
    // before.
    for (const auto& [expected, direction, fits] : cases) {
        brush.Peripherals.Region.SetExpectedRegion(expected);
        EXPECT_EQ(brush.Hold(direction), fits ? expected : BrushingRegion::None) << Engine::EnumName(expected);
    }
}

TEST(Region, IsWhatTheModelMostlySaysUnlessItWavers) {
    HeldBrush brush;
    std::vector<Sim::RegionSample> samples;
    for (const auto& [direction, region] :
         {std::pair{Sim::Direction::Right, 0}, {Sim::Direction::Up, 4}, {Sim::Direction::Left, 15}}) {
        // Settles the readings first, so that none of the 100 samples still carries the previous
        // direction under the new label.
        brush.Hold(direction);
        for (int i = 0; i < 100; ++i) {
            brush.Hold(direction, 0, 1);
            samples.push_back(brush.Sample(region));
        }
    }
    for (const Sim::RegionAnswer answer : {Sim::RegionAnswer::Label, Sim::RegionAnswer::Probabilities}) {
        brush.Peripherals.SetRegionModel(Sim::TrainRegionModel(samples, answer));
        EXPECT_EQ(brush.Hold(Sim::Direction::Right), BrushingRegion::InnerBottomRight);
        // With 30 answers counted, 14 for the new region can't outnumber the 16 older ones, so the
        // region stays.
        EXPECT_EQ(brush.Hold(Sim::Direction::Up, 0, 14), BrushingRegion::InnerBottomRight);
        EXPECT_EQ(brush.Hold(Sim::Direction::Left, 0, 17), BrushingRegion::InnerBottomRight) << "three in 30 answers";
        // The first 17 packets to the left left three regions among the answers, which counts as
        // wavering. After 34 of them the region may change.
        EXPECT_EQ(brush.Hold(Sim::Direction::Left, 0, 17), BrushingRegion::SurfaceTopRight);
        EXPECT_EQ(brush.Hold(Sim::Direction::Up), BrushingRegion::InnerTopMiddle);
    }
}

TEST(Region, GoesOnWithoutAModelThatCannotBeUsed) {
    HeldBrush brush;
    // Trained on one sample with label 0, the model answers InnerBottomRight even when the brush
    // points up, which tells its answers apart from those made without a model.
    const Engine::Bytes model = Sim::TrainRegionModel(std::vector{brush.Sample(0)});
    Engine::Bytes cut(model.begin(), model.end() - 40);
    Engine::Bytes stranger = model;
    std::ranges::replace(stranger, 'X', 'Y');  // wants another input
    brush.Peripherals.Region.SetExpectedRegion(BrushingRegion::SurfaceTopLeft);
    for (const Engine::Bytes& unusable : {Engine::Bytes{1, 2, 3}, cut, stranger, {}}) {
        // The working model goes in again each round, so that every unusable one has something to
        // replace. Afterwards the region must be the expected one again, which fits the direction
        // Up.
        brush.Peripherals.SetRegionModel(model);
        EXPECT_EQ(brush.Hold(Sim::Direction::Up), BrushingRegion::InnerBottomRight);
        brush.Peripherals.SetRegionModel(unusable);
        EXPECT_EQ(brush.Hold(Sim::Direction::Up), BrushingRegion::SurfaceTopLeft);
    }
}

}  // namespace
}  // namespace Molarix::Mobile::SDK::Core
