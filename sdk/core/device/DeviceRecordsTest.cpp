#include <gtest/gtest.h>

#include <vector>

#include "sdk/core/device/CalibrationData.h"
#include "sdk/core/device/DeviceParameter.h"
#include "sdk/core/device/LedColor.h"

namespace Molarix::Mobile::SDK::Core {
namespace {

TEST(DeviceParameter, ShowsItsValueAsWideAsItIs) {
    const struct {
        int index;
        int value;
        std::string_view text;
    } cases[] = {
        {30, 255, "(L/R):                                255 / 0xFF [8 bit]"},
        {29, 10, "(L/R):                                 10 / 0x000A [16 bit]"},
        {19, -1, "(L/R):                                 -1 / 0xFFFFFFFF [32 bit]"},
    };
    for (const auto& [index, value, text] : cases) {
        DeviceParameter parameter(index);
        parameter.SetName("L/R");
        EXPECT_EQ(parameter.ToString(), "(L/R):                       ?");
        parameter.SetValue(value);
        EXPECT_EQ(parameter.ToString(), text);
    }
}

TEST(LedColor, IgnoresWhatNoEyeSees) {
    EXPECT_EQ(LedColor(1, 0.1f, 0), LedColor(1, 0.10005f, 0));
    EXPECT_NE(LedColor(1, 0.1f, 0), LedColor(1, 0.1002f, 0));
}

TEST(PressureCalibrationData, TakesTheAnswerOfEitherKindOfBrush) {
    const struct {
        Engine::Bytes answer;
        bool isAdults;
        bool isValid;
    } cases[] = {
        {{0x15, 10, 20, 30, 40}, false, true}, {{10, 20, 30, 40}, false, true},
        {{0x15, 10, 20, 30, 40}, true, false}, {{0x15, 20, 10, 30, 40}, true, true},
        {{0, 0, 0, 0}, false, false},          {{0, 0, 0, 0}, true, false},
        {{0x15, 10, 20}, false, false},        {{}, false, false},
    };
    for (const auto& [answer, isAdults, isValid] : cases) {
        const PressureCalibrationData data(answer, isAdults, NoCalibrationVersion);
        EXPECT_EQ(data.IsValid, isValid);
        EXPECT_EQ(data.CalibrationForce, isAdults ? 3 : 5);
    }
    const PressureCalibrationData data(Engine::Bytes{0x15, 10, 20, 30, 40}, false, "5e0be100");
    EXPECT_EQ(data.ToString(),
              R"({"UnloadedCurrent":10,"LoadedCurrent":20,"UnloadedVoltage":30,"LoadedVoltage":40,)"
              R"("Version":"5e0be100","CalibrationForce":5,"IsValid":true,"OnlineCalibrationProgress":0})");
}

TEST(CalibrationData, ComparesVersionsAsNumbers) {
    EXPECT_EQ(GetVersionUInt("0000001F"), 31);
    EXPECT_EQ(GetVersionUInt("ffffffffAB"), 0xffffffff);
    EXPECT_EQ(GetVersionUInt("1"), 1);
    for (const char* text : {"", "version", "12 4", "-1"}) EXPECT_EQ(GetVersionUInt(text), 0) << text;
}

TEST(OnlinePressureCalibrationData, IsRefusedWhenNoBrushCouldBeJudgedByIt) {
    OnlinePressureCalibrationData record("A1");
    record.CalibrationData = {Engine::Bytes{60, 100, 200, 190}, false, "00000001"};
    EXPECT_TRUE(record.IsUsable(false));
    record.Coefficients.PastSamplesCount = 2'000'000'000;
    EXPECT_TRUE(record.IsUsable(false));
    EXPECT_FALSE(record.IsUsable(true));
    record.CalibrationData.CalibrationForce = 0;
    EXPECT_FALSE(record.IsUsable(false));
}

}  // namespace
}  // namespace Molarix::Mobile::SDK::Core
