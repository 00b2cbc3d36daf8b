#pragma once

#include <tuple>
#include <vector>

#include "app/account/MolarixAPIHandler.h"

namespace App {

// Brings the progress of all children in one of the game worlds to the backend and back.
//
// A game starts SyncAll or GetScore, looks at the state each frame, and on Success rebuilds its
// profiles from the scores of its own kind.
class ServerDataLoader final : public SingleInstance<ServerDataLoader> {
public:
    enum class EState { None, Loading, Success, Failed };

    EState state = EState::None;
    std::vector<MXAPI_GameDataModel::gameScoreSetJSON_GlimmoraSky> scores_sky;
    std::vector<MXAPI_GameDataModel::gameScoreSetJSON_GlimmoraDance> scores_dance;
    std::vector<MXAPI_GameDataModel::gameScoreSetJSON_GlimmoraPaint> scores_paint;
    std::vector<MXAPI_GameDataModel::gameScoreSetJSON_Glimmora> scores_glimmora;
    std::vector<MXAPI_GameDataModel::gameScoreSetJSON_GlimmoraMagic> scores_magic;

    // Sends what this phone knows of the children; without any, only asks.
    template <typename Record>
    void SyncAll(std::vector<Record> records);
    // Asks for the records of the game that is running.
    void GetScore();

private:
    template <typename Record>
    void GetScoresOf();
    template <typename Record>
    void SyncAllResult(const Reply<std::vector<MXAPI_GameDataModel::gameScoreSetJSON<Record>>>& reply);
    void DataReset();

    auto AllScores() { return std::tie(scores_sky, scores_dance, scores_paint, scores_glimmora, scores_magic); }
};

}  // namespace App
