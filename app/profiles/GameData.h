#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "app/profiles/BrusherProfile.h"
#include "app/profiles/ProfileText.h"
#include "engine/core/Time.h"
#include "engine/scene/SingleInstance.h"

namespace App {

// The children of this phone, in six slots, and what the app has to remember besides.
//
//     BrusherProfile* child = GameData::Instance()->GetActiveProfile();
//     child->BH_CoinsCollected += 10;
//     GameData::Instance()->SAVE();
class GameData final : public SingleInstance<GameData> {
public:
    // A slot without a child holds a profile that is not alive.
    std::vector<BrusherProfile> Profiles;
    int ActiveProfileIndex = 0;  // -1 while somebody has to choose
    int Player2ActiveProfileIndex = -1;

    // Tips that were shown once, for all children.
    std::vector<int> globalTutorialsViewed;
    // The first run of a newer version.
    bool IsPostUpdateFirstRun() const { return postUpdateFirstRun; }

    // Nobody while none is chosen. Valid until the slots change.
    BrusherProfile* GetActiveProfile(int player = 1);
    // Nobody when no child is called exactly so.
    BrusherProfile* GetProfileFromName(std::string_view displayName);
    BrusherProfile* GetProfileFromKey(std::string_view key);

    // The children first, those with the most sessions in front. Whoever plays goes on playing.
    void SortProfileData();

    // Writes everything to the disk.
    void SAVE();

    // When the backend was asked last for all children, in this run. While nobody is here, only an answer counts.
    Instant LastSync;

    void OnQuit() override { SAVE(); }

protected:
    void OnFirstCreated() override;

private:
    void Load(std::string_view text);

    std::vector<StoredRecord> otherRecords;  // as stored, the first one says whose text this is
    bool postUpdateFirstRun = false;
};

}  // namespace App
