/*
 * Declares the channel over which the app commands the brush, and the record of lights and
 * vibrations that come of it. The private overrides are reached through the base class; from there
 * a table leads to one handler for each command. All handlers share one signature, even where they
 * leave a parameter unused, because the table stores them as pointers of one type.
 */
#pragma once

#include <map>
#include <string>
#include <vector>

#include "sim/brush/Channel.h"

namespace Sim {

// What the brush has shown its owner because the app wanted it to.
struct Shown {
    struct Light {
        int PeriodMs;
        int Count;
        int DutyPercent;
        Bytes On;  // red, green, blue
        Bytes Off;
        // Compares member by member, so a whole light can be checked against an expected one.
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
// Answers begin with the same byte.
class CommandChannel final : public Channel {
public:
    explicit CommandChannel(SimBrush& brush);

    void Reset() override;
    const Shown& GetShown() const { return shown; }

private:
    struct Command;
    // Row type and number of rows are known only where the table is defined, so only code there
    // can search it.
    static const Command Commands[];
    // Null if no row has the opcode.
    static const Command* Find(ByteView request);

    bool MakesSense(ByteView request) const override;
    void Execute(ByteView request, Engine::ByteWriter& answer) override;

    void ReadSetting(Engine::ByteReader& request, Engine::ByteWriter& answer);
    void WriteSetting(Engine::ByteReader& request, Engine::ByteWriter& answer);
    void SaveSettings(Engine::ByteReader& request, Engine::ByteWriter& answer);
    void TellCalibration(Engine::ByteReader& request, Engine::ByteWriter& answer);
    void TakeCalibration(Engine::ByteReader& request, Engine::ByteWriter& answer);
    void TellCalibrationVersion(Engine::ByteReader& request, Engine::ByteWriter& answer);
    void SetTime(Engine::ByteReader& request, Engine::ByteWriter& answer);
    void TellTime(Engine::ByteReader& request, Engine::ByteWriter& answer);
    void SetOfflineMode(Engine::ByteReader& request, Engine::ByteWriter& answer);
    void TellOfflineMode(Engine::ByteReader& request, Engine::ByteWriter& answer);
    void SaveRecords(Engine::ByteReader& request, Engine::ByteWriter& answer);
    void TellMemoryStatus(Engine::ByteReader& request, Engine::ByteWriter& answer);
    void SendMemory(Engine::ByteReader& request, Engine::ByteWriter& answer);
    void TellBootCount(Engine::ByteReader& request, Engine::ByteWriter& answer);
    void ClearMemory(Engine::ByteReader& request, Engine::ByteWriter& answer);
    void Light(Engine::ByteReader& request, Engine::ByteWriter& answer);
    void Vibrate(Engine::ByteReader& request, Engine::ByteWriter& answer);
    void LightSectors(Engine::ByteReader& request, Engine::ByteWriter& answer);
    void ChangeConnection(Engine::ByteReader& request, Engine::ByteWriter& answer);
    void StartTravelling(Engine::ByteReader& request, Engine::ByteWriter& answer);
    void StartBootloader(Engine::ByteReader& request, Engine::ByteWriter& answer);

    void SendNextPiece();
    Duration FlashTime() const;

    // Runs only while a part of the memory is being sent.
    Engine::Timer sending;
    // What is still to send reaches from here up to, but not including, endOfBytes, which is at
    // most DataMemory::Size. Both are equal when all is sent.
    int nextByte = 0;
    int endOfBytes = 0;
    // Grows with each light and vibration; Reset does not empty it.
    Shown shown;
    // By kind: 2, or 3 on models with a magnetometer. Each entry has 28 bytes, the first four of
    // which are read as its version.
    std::map<Byte, Bytes> calibrations;
};

}  // namespace Sim
