#pragma once

#include <map>
#include <string>
#include <vector>

#include "sim/brush/InOrder.h"
#include "sim/brush/Peripheral.h"

namespace Sim {

class SimBrush;

// What the brush has shown its owner because the app wanted it to.
struct Shown {
    struct Light {
        int PeriodMs;
        int Count;
        int DutyPercent;
        Bytes On;  // red, green, blue
        Bytes Off;
        bool operator==(const Light&) const = default;
    };
    struct Vibration {
        int PeriodMs;
        int Count;
        int DutyPercent;
        int PowerOn;  // percent
        int PowerOff;
        bool operator==(const Vibration&) const = default;
    };
    std::vector<Light> Lights;
    std::vector<Vibration> Vibrations;
    Bytes SectorLights = Bytes(4);  // left, bottom, top, right
};

// Understands the app's commands: one byte that says what it is about, then what belongs to it.
//
// Answers begin with the same byte. What is no command of this length is refused at once; to
// what it can't or won't do the brush says nothing, and while it writes into its flash it
// doesn't listen.
class CommandChannel {
public:
    explicit CommandChannel(SimBrush& brush) : brush(brush) {}

    bool Receive(ByteView request);
    void Stop();

    const Shown& GetShown() const { return shown; }

private:
    struct Command;
    static const Command Commands[];

    void ReadSetting(Engine::ByteReader& request);
    void WriteSetting(Engine::ByteReader& request);
    void SaveSettings(Engine::ByteReader&);
    void TellCalibration(Engine::ByteReader&);
    void TakeCalibration(Engine::ByteReader& request);
    void TellCalibrationVersion(Engine::ByteReader& request);
    void SetTime(Engine::ByteReader& request);
    void TellTime(Engine::ByteReader&);
    void SetOfflineMode(Engine::ByteReader& request);
    void TellOfflineMode(Engine::ByteReader&);
    void SaveRecords(Engine::ByteReader&);
    void TellMemoryStatus(Engine::ByteReader&);
    void SendMemory(Engine::ByteReader& request);
    void TellBootCount(Engine::ByteReader&);
    void ClearMemory(Engine::ByteReader&);
    void Light(Engine::ByteReader& request);
    void Vibrate(Engine::ByteReader& request);
    void LightSectors(Engine::ByteReader& request);
    void ChangeInterval(Engine::ByteReader& request);
    void StartTravelling(Engine::ByteReader&);
    void StartBootloader(Engine::ByteReader& request);

    void Answer(Engine::ByteWriter& answer);
    void SendNextPiece();
    void WorkFor(Duration time);
    void Refuse(std::string_view why);

    SimBrush& brush;
    ByteView current;  // the request that is being looked at
    InOrder answers;
    Engine::SteadyTime busyUntil{};
    Engine::Timer sending;
    int nextByte = 0;
    int endOfBytes = 0;
    Shown shown;
    std::map<Byte, Bytes> calibrations;
};

}  // namespace Sim
