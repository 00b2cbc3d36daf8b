#include "sim/backend/FiledBrushing.h"

#include "Protobufs/brush_data.pb.h"

namespace Sim {

namespace Protobufs = com::molarix::mobile::sdk;

std::optional<FiledBrushing> FiledBrushing::Read(Engine::ByteView session) {
    Protobufs::BrushData data;
    if (!data.ParseFromArray(session.data(), static_cast<int>(session.size()))) return std::nullopt;
    const Protobufs::SessionInfo& info = data.session_info();
    if (info.session_id().empty()) return std::nullopt;
    const auto offset = static_cast<int>(info.local_utc_offset().seconds());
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

}  // namespace Sim
