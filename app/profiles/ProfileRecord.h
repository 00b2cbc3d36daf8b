#pragma once

#include "app/account/Delivery.h"
#include "app/account/MXAPI_GameDataModel.h"
#include "app/profiles/BrusherProfile.h"

namespace App {

// A child's progress as the backend keeps it.
MXAPI_GameDataModel::MolarixApp BuildGameData(const BrusherProfile& profile);

// The child that the backend tells of. It says nothing of gameID and gender.
BrusherProfile ConvertOnlineData(const MXAPI_GameDataModel::gameScoreSetJSON_MolarixApp& record);

// Whether both have reached and chosen the same, whatever their names are.
bool HasSameProgress(const BrusherProfile& one, const BrusherProfile& other);

Milestones MilestonesOf(const BrusherProfile& child);

// Somebody who owns nothing but what was bought on this phone and on another one since the last
// answer.
BrusherProfile NewOnBoth(const BrusherProfile& last, const BrusherProfile& here, const BrusherProfile& online);

// What the backend knows now, with what was added here since its last answer on top. Without one
// the last is null. Coins that were paid twice for the same come back.
BrusherProfile MergeProgress(const BrusherProfile* last, const BrusherProfile& here, BrusherProfile online,
                             int paidTwice);

}  // namespace App
