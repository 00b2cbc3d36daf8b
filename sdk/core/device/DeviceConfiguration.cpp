#include "sdk/core/device/DeviceConfiguration.h"

#include <cstddef>
#include <iterator>

namespace Molarix::Mobile::SDK::Core {

namespace {

using enum MotorMode;

constexpr DeviceFeatures Recorder =
    DeviceFeatures::OfflineMode | DeviceFeatures::AirplaneMode | DeviceFeatures::DeploymentMode;
constexpr DeviceFeatures Electric = Recorder | DeviceFeatures::LedEffects | DeviceFeatures::VibrationEffects |
                                    DeviceFeatures::MotorModes | DeviceFeatures::OfflineNotifications;
constexpr DeviceFeatures Massaging = Electric | DeviceFeatures::SectorLeds | DeviceFeatures::MassageMode;
constexpr DeviceFeatures Complete = Massaging | DeviceFeatures::UltraSensitiveMode;
constexpr DeviceFeatures ManualRecorder = DeviceFeatures::OfflineMode | DeviceFeatures::LedEffects;

struct General {
    DeviceFeatures Features;
    int OfflineMode;
    float SensitiveModeThresholdForce;
    float CleanModeThresholdForce;
};

// One row for each model, in the order of DeviceModel.
// clang-format off

constexpr General Generals[] = {
    //             features              offline  threshold force
    //                                   mode     sensitive  clean
    /* Petrel  */ {DeviceFeatures::None, 2,       3.0f,      1.5f},
    /* Egret   */ {DeviceFeatures::None, 2,       3.0f,      1.5f},
    /* Ibis    */ {Recorder,             2,       3.0f,      1.5f},
    /* Kestrel */ {Electric,             5,       3.0f,      1.5f},
    /* Plover  */ {Massaging,            6,       8.0f,      2.5f},
    /* Curlew  */ {Electric,             6,       8.0f,      2.5f},
    /* Dunlin  */ {Electric,             6,       8.0f,      2.5f},
    /* Avocet  */ {Complete,             6,       8.0f,      2.5f},
    /* Gannet  */ {ManualRecorder,       7,       8.0f,      2.5f},
    /* Shrike  */ {Complete,             7,       8.0f,      2.5f},
};

// The power at the start is not always that of the factory mode: it is what these brushes
// run at until they first report their mode.
constexpr MotorConfiguration Motors[] = {
    //             factory    power of mode                           at the
    //             mode       ultra sensitive  sensitive clean massage start
    /* Petrel  */ {Sensitive, 25,              93,       100,  71,     93},
    /* Egret   */ {Sensitive, 25,              93,       100,  71,     93},
    /* Ibis    */ {Sensitive, 25,              93,       100,  71,     93},
    /* Kestrel */ {Sensitive, 25,              93,       100,  71,     93},
    /* Plover  */ {Sensitive, 25,              30,        60,  41,     30},
    /* Curlew  */ {Sensitive, -1,              90,       100,  -1,     35},
    /* Dunlin  */ {Sensitive, -1,              90,       100,  -1,     35},
    /* Avocet  */ {Sensitive, 25,              35,        60,  41,     35},
    /* Gannet  */ {Sensitive, 25,              35,        60,  41,     35},
    /* Shrike  */ {Power,     60,              80,       100,  80,    100},
};

constexpr SpeedConfiguration Speeds[] = {
    //             none              very  slow              good fast
    //             clean  sensitive  slow  clean  sensitive
    /* Petrel  */ { 30,   30,          0,  120,   120,       650,   0},
    /* Egret   */ { 30,   30,          0,  120,   120,       650,   0},
    /* Ibis    */ { 30,   30,          0,  120,   120,       650,   0},
    /* Kestrel */ { 16,   10,          0,   20,    20,       160,   0},
    /* Plover  */ { 34,   16,          0,   37,    18,       180,   0},
    /* Curlew  */ { 16,   10,          0,   20,    20,       160,   0},
    /* Dunlin  */ { 16,   10,          0,   20,    20,       160,   0},
    /* Avocet  */ {  5,    5,          0,    6,     6,       180,   0},
    /* Gannet  */ { 70,   70,        110,  134,   134,       206, 230},
    /* Shrike  */ { 70,   70,        110,  134,   134,       206, 230},
};

constexpr BatteryConfiguration Batteries[] = {
    //             critical  low  high  hysteresis
    /* Petrel  */ {121,      121, 132,  3},
    /* Egret   */ {132,      132, 139,  3},
    /* Ibis    */ {136,      136, 141,  3},
    /* Kestrel */ {145,      145, 159,  3},
    /* Plover  */ {106,      112, 117,  2},
    /* Curlew  */ {106,      112, 117,  2},
    /* Dunlin  */ {106,      112, 117,  2},
    /* Avocet  */ {106,      112, 117,  2},
    /* Gannet  */ { 38,       41,  45,  2},
    /* Shrike  */ { 38,       41,  45,  2},
};

// clang-format on

static_assert(std::size(Generals) == ModelCount && std::size(Motors) == ModelCount && std::size(Speeds) == ModelCount &&
              std::size(Batteries) == ModelCount);

}  // namespace

DeviceConfiguration::DeviceConfiguration(Core::DeviceModel model)
    : DeviceModel(model), DeviceType(GetTypeFromModel(model)), DeviceGeneration(GetGenerationFromModel(model)) {
    if (model == DeviceModel::Unknown) return;
    const std::size_t row = static_cast<std::size_t>(model) - 1;
    const General& general = Generals[row];
    DeviceFeatures = general.Features;
    OfflineSession.OfflineMode = general.OfflineMode;
    Peripherals.Pressure.SensitiveModeThresholdForce = general.SensitiveModeThresholdForce;
    Peripherals.Pressure.CleanModeThresholdForce = general.CleanModeThresholdForce;
    Peripherals.Motor = Motors[row];
    Peripherals.Speed = Speeds[row];
    Peripherals.Battery = Batteries[row];

    SetMotorMode(Peripherals.Motor.FactoryMotorMode);
    Peripherals.Motor.TargetPowerLevel = Motors[row].TargetPowerLevel;
}

void DeviceConfiguration::SetMotorMode(MotorMode mode) {
    MotorConfiguration& motor = Peripherals.Motor;
    motor.TargetMotorMode = mode;
    switch (mode) {
        case Massage:
            motor.TargetPowerLevel = motor.MassageModePower;
            break;
        case Sensitive:
            motor.TargetPowerLevel = motor.SensitiveModePower;
            break;
        case Power:
            motor.TargetPowerLevel = motor.CleanModePower;
            break;
        case UltraSensitive:
            motor.TargetPowerLevel = motor.UltraSensitiveModePower;
            break;
        default:
            return;
    }
    SpeedConfiguration& speed = Peripherals.Speed;
    speed.TargetNoneLimit = mode == Power ? speed.CleanModeNoneLimit : speed.SensitiveModeNoneLimit;
    speed.TargetSlowLimit = mode == Power ? speed.CleanModeSlowLimit : speed.SensitiveModeSlowLimit;
}

DeviceConfigurationProvider::DeviceConfigurationProvider() {
    for (std::size_t i = 0; i < configurations.size(); ++i) {
        configurations[i] = DeviceConfiguration(static_cast<DeviceModel>(i + 1));
    }
}

DeviceConfiguration* DeviceConfigurationProvider::GetConfiguration(const DeviceInfo& info) {
    if (info.DeviceModel == DeviceModel::Unknown) return nullptr;
    return &configurations.at(static_cast<std::size_t>(info.DeviceModel) - 1);
}

}  // namespace Molarix::Mobile::SDK::Core
