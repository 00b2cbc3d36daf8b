#pragma once

#include <algorithm>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Bytes.h"
#include "engine/core/Time.h"
#include "engine/net/Json.h"

namespace Sim {

// What the backends remember of a session that the SDK has sent.
struct FiledBrushing {
    std::string id;
    std::string user;
    std::string profile;  // empty when nobody said who brushed
    std::string molarix_id;
    std::string game;
    Engine::WallTime start;  // as the clock on the wall showed it
    int offset = 0;          // seconds that this clock was ahead of universal time
    int target = 0;          // seconds, as it was asked for
    bool offline = false;    // recorded by the brush alone
    bool dated = true;       // false where the brush did not know what time it was
    // Seconds on each side
    float up = 0;
    float down = 0;
    float left = 0;
    float right = 0;

    // Nothing for what is no session.
    static std::optional<FiledBrushing> Read(Engine::ByteView session);

    float Seconds() const { return up + down + left + right; }
    // Nobody is asked for less than two minutes.
    int WantedSeconds() const { return std::max(target, 120); }
    bool IsLongEnough() const { return Seconds() >= 0.75f * static_cast<float>(WantedSeconds()); }
    // The clock on the wall shows some times twice: in autumn, and on the way west.
    std::chrono::sys_seconds Begin() const {
        return std::chrono::sys_seconds(start.time_since_epoch() - std::chrono::seconds(offset));
    }
    std::chrono::sys_seconds End() const { return Begin() + std::chrono::seconds(static_cast<int>(Seconds())); }
    // Another piece of the same brushing.
    void Add(const FiledBrushing& piece) {
        up += piece.up;
        down += piece.down;
        left += piece.left;
        right += piece.right;
        target = std::max(target, piece.target);
    }
    Engine::WallTime Day() const { return std::chrono::floor<std::chrono::days>(start); }
    bool IsMorning() const { return start - Day() < std::chrono::hours(12); }
};
JSON_RECORD(FiledBrushing, id, user, profile, molarix_id, game, start, offset, target, offline, dated, up, down, left,
            right)

// Where the app was opened late, the link was lost for a while, or a game was followed by another, one
// brushing of somebody has arrived in pieces. What was hardly on the teeth is none.
std::vector<FiledBrushing> JoinPieces(std::vector<FiledBrushing> pieces);

}  // namespace Sim
