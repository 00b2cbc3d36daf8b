#pragma once

#include "app/account/MXAPI_GameDataModel.h"
#include "app/profiles/BrusherProfile.h"

namespace App {

// A child's progress as the backend keeps it.
MXAPI_GameDataModel::MolarixApp BuildGameData(const BrusherProfile& profile);

// The child that the backend tells of. It says nothing of gameID and gender.
BrusherProfile ConvertOnlineData(const MXAPI_GameDataModel::gameScoreSetJSON_MolarixApp& record);

}  // namespace App
