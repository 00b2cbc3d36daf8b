/*
 * Turns the protobuf message of a session into a FiledBrushing and joins brushings that arrived in
 * pieces. Read keeps the start as local time together with its offset, and JoinPieces relies on
 * Begin and End, which take the offset off again, to compare pieces in universal time.
 */
#include "sim/backend/FiledBrushing.h"

#include <string_view>
#include <utility>

#include "Protobufs/brush_data.pb.h"

namespace Sim {

namespace Protobufs = com::molarix::mobile::sdk;

std::optional<FiledBrushing> FiledBrushing::Read(Engine::ByteView session) {
    Protobufs::BrushData data;
    if (!data.ParseFromArray(session.data(), static_cast<int>(session.size()))) return std::nullopt;
    const Protobufs::SessionInfo& info = data.session_info();
    // A field missing from the message reads as empty, so this also refuses data that parses but
    // names no session.
    if (info.session_id().empty()) return std::nullopt;
    const auto offset = static_cast<int>(info.local_utc_offset().seconds());
    // With a start at 10:00 universal time and an offset of 7200 seconds, start becomes 12:00 and
    // Begin gives 10:00 again.
    FiledBrushing brushing{.id = info.session_id(),
                           .user = data.user_info().user_id(),
                           .profile = data.user_info().profile_id(),
                           .molarix_id = data.device_info().serial_number(),
                           .game = data.app_info().mini_game_name(),
                           .start = Engine::WallTime(std::chrono::seconds(info.start_time().seconds() + offset)),
                           .offset = offset,
                           .target = info.target_duration(),
                           .offline = info.session_type() == Protobufs::SESSION_TYPE_OFFLINE,
                           .dated = info.timestamp_valid()};
    // Adds up, as a direction may be listed more than once; other directions don't count towards
    // Seconds.
    for (const auto& side : info.session_stats().direction_stats().stat_times()) {
        switch (side.stat()) {
            case Protobufs::BRUSHING_DIRECTION_UP:
                brushing.up += side.time();
                break;
            case Protobufs::BRUSHING_DIRECTION_DOWN:
                brushing.down += side.time();
                break;
            case Protobufs::BRUSHING_DIRECTION_LEFT:
                brushing.left += side.time();
                break;
            case Protobufs::BRUSHING_DIRECTION_RIGHT:
                brushing.right += side.time();
                break;
            default:
                break;
        }
    }
    return brushing;
}

std::vector<FiledBrushing> JoinPieces(std::vector<FiledBrushing> pieces) {
    constexpr std::chrono::minutes longestPause{5};
    constexpr float shortestBrushing = 30;
    // The loop compares a piece with the last entry alone, so pieces of one brush must be
    // neighbours, in order of time.
    std::ranges::sort(pieces, {}, [](const FiledBrushing& piece) {
        return std::pair<std::string_view, std::chrono::sys_seconds>(piece.molarix_id, piece.Begin());
    });
    std::vector<FiledBrushing> whole;
    std::chrono::sys_seconds end;
    for (const FiledBrushing& piece : pieces) {
        // After a piece that ended at 8:02, one beginning at 8:07 still goes on and one at 8:08
        // starts anew. An undated piece starts its own entry.
        const bool goesOn = !whole.empty() && piece.dated && whole.back().molarix_id == piece.molarix_id &&
                            piece.Begin() <= end + longestPause;
        // The later end counts, because a short piece can lie within a longer one.
        end = goesOn ? std::max(end, piece.End()) : piece.End();
        if (goesOn) {
            whole.back().Add(piece);
        } else {
            whole.push_back(piece);
        }
    }
    // Done after joining: two pieces of 20 seconds make 40 and stay, while a single one is
    // dropped.
    std::erase_if(whole, [](const FiledBrushing& brushing) { return brushing.Seconds() < shortestBrushing; });
    return whole;
}

}  // namespace Sim
