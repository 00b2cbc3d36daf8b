/*
 * Sets up the phone's picture of a brush's persistent parameters. The constructor makes an entry
 * for each id and then gives names to those listed in a fixed table.
 */
#include "sdk/command/Memory.h"

#include <string_view>

namespace Molarix::Mobile::SDK {

namespace {

struct ParameterName {
    PersistentParameter Id;
    std::string_view Name;
};

// The order is free, since entries are found by id. An id missing here gets no name from the
// constructor, and for one listed twice the later name would be set last. Names are not unique, as
// both reserved parameters show, so they cannot serve as keys.
constexpr ParameterName ParameterNames[] = {
    {PersistentParameter::LeftRightPressureFactor, "L/R pressure factor"},
    {PersistentParameter::MotionThresholdGen3, "Wakeup motion threshold gen3"},
    {PersistentParameter::MotionThresholdGen2, "Wakeup motion threshold gen2"},
    {PersistentParameter::UpDownMoveTime, "Up/down move time"},
    {PersistentParameter::MotorModulationType, "Motor modulation type/period"},
    {PersistentParameter::TargetSessionDuration, "Target session duration"},
    {PersistentParameter::MotorModulationScaling, "Motor modulation scaling"},
    {PersistentParameter::MiscOptions, "Misc options"},
    {PersistentParameter::TravelSwitchMode, "Travel switch mode"},
    {PersistentParameter::TapThreshold, "Tap - threshold"},
    {PersistentParameter::IntertapMax, "Intertap max."},
    {PersistentParameter::TapMaxTime, "Tap max. time"},
    {PersistentParameter::UpDownTolerance, "Up/down tolerance"},
    {PersistentParameter::UpDownWait, "Up/down wait"},
    {PersistentParameter::DebugMode, "Debug mode"},
    {PersistentParameter::LedDebugMode, "LED Debug mode"},
    {PersistentParameter::ConnectionDebugMode, "Connection Debug mode"},
    {PersistentParameter::OfflineNotifications, "Offline notifications"},
    {PersistentParameter::OfflineActivationTime, "Offline activation time"},
    {PersistentParameter::OfflineStopTime, "Offline stop time"},
    {PersistentParameter::OfflineThreshold, "Offline threshold"},
    {PersistentParameter::OfflineMode, "Offline mode"},
    {PersistentParameter::PressureSensorThreshold, "Pressure sensor threshold"},
    {PersistentParameter::OverActivityThreshold, "Over-activity threshold"},
    {PersistentParameter::DefaultMotorPower, "Default motor power"},
    {PersistentParameter::ClusteringThreshold, "Clustering threshold"},
    {PersistentParameter::SectorLightDifference, "Sector light difference"},
    {PersistentParameter::MotorMode, "Motor mode"},
    {PersistentParameter::Reserved1, "Reserved for future use"},
    {PersistentParameter::IdleTime, "Idle time"},
    {PersistentParameter::Reserved2, "Reserved for future use"},
};

}  // namespace

// The entries are added in the order of their ids, from 0 up to but not including Count, so
// position and id agree. They have to exist before the second loop looks them up to name them. A
// new parameter therefore needs an id below Count.
Memory::Memory() {
    for (int id = 0; id < std::to_underlying(PersistentParameter::Count); ++id) parameters.emplace_back(id);
    for (const ParameterName& parameter : ParameterNames) (*this)[parameter.Id].SetName(parameter.Name);
}

}  // namespace Molarix::Mobile::SDK
