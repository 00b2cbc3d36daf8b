#pragma once

#include <cstdint>
#include <optional>
#include <string_view>
#include <vector>

#include "engine/core/Bytes.h"
#include "sdk/session/BrushingSession.h"

namespace Molarix::Mobile::SDK {

enum class OfflineSessionsState { None, Failed, NotAvailable, Available, Retrieving, Retrieved };

// How far a brush's recorded sessions have been read back; the app polls it.
struct OfflineSessionsStatus {
    OfflineSessionsState State = OfflineSessionsState::None;
    float Progress = -1;                    // from 0 to 1 once the reading has begun
    std::vector<BrushingSession> Sessions;  // of the last retrieval
};

// What a brush hands over when its recorded sessions are read.
struct OfflineMemory {
    int OfflineMode = 0;           // the format of the records
    std::optional<int> BootCount;  // how often the brush was started, modulo 256
    std::uint32_t DeviceTime = 0;  // what its clock shows now
    bool HasOverflowed = false;    // the oldest records have been overwritten
    Engine::Bytes Image;           // of the data memory; zero where nothing was read
};

// The sessions that a brush recorded while no phone was connected, oldest first.
//
// The same session gets the same id each time it is read, so that storing it again makes no
// second one of it. Times that the brush counted since its present start, because nobody had
// set its clock, are moved to where they belong; those of earlier starts can't be.
std::vector<BrushingSession> ReadOfflineSessions(const OfflineMemory& memory, std::string_view serialNumber);

}  // namespace Molarix::Mobile::SDK
