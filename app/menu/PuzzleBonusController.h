#pragma once

#include <array>
#include <set>
#include <string>

#include "app/account/RewardRecords.h"
#include "app/menu/BonusGameData.h"
#include "app/menu/JigsawSchedule.h"
#include "engine/graphics/Sprite.h"
#include "engine/scene/Reply.h"
#include "engine/ui/Widget.h"

namespace Engine {
class Button;
class Image;
class Label;
}  // namespace Engine

namespace App {

// The jigsaw that a child gets piece by piece for looking in every day. It lies over the games page:
// a button that shows how many pieces there are, and a sheet with eggs to open, the board, or the
// time until the next puzzle. The sheet opens by itself once in each run.
class PuzzleBonusController final : public Widget {
public:
    // Whether the sheet is still about to open by itself, or it isn't known yet.
    bool IsExpected() const { return isExpected; }

    void OnStart() override;
    void OnDestroyed() override;

private:
    // Which puzzle it is time for, and its picture
    void DBJigsawInformationInput(const Reply<JigsawPuzzlesJSON>& reply);
    void Choose(const JigsawPuzzlesJSON* offers);
    void DownloadCompleted(const Reply<std::string>& reply);
    Task<> Begin(std::string name, Bytes file);

    // The time until the next puzzle; none while there is one.
    std::chrono::seconds TimeToNext() const;
    void OpenAutomatically();
    Task<> OpenOnceNothingIsExplained();
    void UpdatePuzzleButtonState();
    void PuzzleCountdownButton();

    // The sheet
    Image& OpenSheet(const char* title);
    void CloseJigsawPopup();
    void DisplayEggs();
    void OpenEgg(Button& egg, int kind);
    Task<> HatchAndShow(Ref<GameObject> egg, int kind);
    void DisplayJigsaw();
    void DisplayCountDownPopup();
    void Complete();
    void DisplayCompletion();
    void PuzzleCompletionConfirmed();
    // The next picture may have come by then.
    void SaveImageToGallery(const Sprite& picture, const std::string& name);

    bool IsSameChild() const;
    void Save();

    std::string profileID;
    std::string displayName;
    BonusGameData data;
    std::string jigsawName;  // of the one in play
    Sprite icon;
    struct {
        std::string Name;
        bool IsSeasonal = false;
        WallTime EndDate;
        int Pieces = 0;
    } wanted;  // its picture is on the way
    std::set<std::string> failedPictures;
    WallTime upcoming;

    Button* continuationButton = nullptr;
    Label* continuationLabel = nullptr;
    Ref<GameObject> sheet;
    std::array<Ref<GameObject>, 3> eggs;
    bool isHatching = false;
    bool isExpected = true;
};

}  // namespace App
