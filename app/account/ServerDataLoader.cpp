#include "app/account/ServerDataLoader.h"

namespace App {

using namespace MXAPI_GameDataModel;

template <typename Record>
void ServerDataLoader::SyncAll(std::vector<Record> records) {
    DataReset();
    if (state == EState::Loading) return;
    if (records.empty()) return GetScoresOf<Record>();
    state = EState::Loading;
    GlobalUIController::ShowLoadingLayer();
    MolarixAPIHandler::Instance()->PostAllGameData(std::move(records),
                                                   Receiver(this, &ServerDataLoader::SyncAllResult<Record>));
}
template void ServerDataLoader::SyncAll(std::vector<GlimmoraSky>);
template void ServerDataLoader::SyncAll(std::vector<GlimmoraDance>);
template void ServerDataLoader::SyncAll(std::vector<GlimmoraPaint>);
template void ServerDataLoader::SyncAll(std::vector<Glimmora>);
template void ServerDataLoader::SyncAll(std::vector<GlimmoraMagic>);

void ServerDataLoader::GetScore() {
    switch (AppStartHook::Current().GetCurrentApp()) {
        case AppType::GLIMMORA:
            return GetScoresOf<Glimmora>();
        case AppType::MAGIC:
            return GetScoresOf<GlimmoraMagic>();
        case AppType::SKY:
            return GetScoresOf<GlimmoraSky>();
        case AppType::PAINT:
            return GetScoresOf<GlimmoraPaint>();
        case AppType::DANCE:
            return GetScoresOf<GlimmoraDance>();
        default:
            return;
    }
}

template <typename Record>
void ServerDataLoader::GetScoresOf() {
    DataReset();
    state = EState::Loading;
    GlobalUIController::ShowLoadingLayer();
    MolarixAPIHandler::Instance()->RetrieveGameData<Record>(Receiver(this, &ServerDataLoader::SyncAllResult<Record>));
}

template <typename Record>
void ServerDataLoader::SyncAllResult(const Reply<std::vector<gameScoreSetJSON<Record>>>& reply) {
    GlobalUIController::HideLoadingLayer();
    state = reply.Value() ? EState::Success : EState::Failed;
    if (reply.Value()) std::get<std::vector<gameScoreSetJSON<Record>>&>(AllScores()) = *reply.Value();
}

void ServerDataLoader::DataReset() {
    std::apply([](auto&... scores) { (scores.clear(), ...); }, AllScores());
}

}  // namespace App
