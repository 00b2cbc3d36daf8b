#pragma once

#include <optional>
#include <vector>

#include "engine/core/Bytes.h"
#include "sdk/session/BrushingSession.h"

namespace Molarix::Mobile::SDK {

// The formats in which brushes write down a session, by their offline mode:
//
//   2  start, end, and the time in each of the four directions
//   3  a mark, the start, and speed and direction of every second
//   5  as 2, with the time brushed too fast
//   6  as 2, with the time of high pressure in each direction
//   7  as 6, with a score for each direction

// The records in what a brush wrote between two starts; none for an unknown mode. When the
// beginning is lost, they begin where most of them make sense.
std::vector<Engine::ByteView> CutRecords(int mode, Engine::ByteView data, bool isStartLost);

// The session of one record, its times as the brush counted them; nothing for a record that
// is shorter than its format.
std::optional<BrushingSession> ParseOfflineRecord(int mode, Engine::ByteView record);

}  // namespace Molarix::Mobile::SDK
