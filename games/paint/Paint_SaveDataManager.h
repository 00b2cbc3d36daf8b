#pragma once

#include <string_view>

#include "games/frame/GameChildren.h"
#include "games/paint/Paint_SaveFile.h"

namespace App {

// The children that paint. They are kept in a file of their own, not in the settings.
class Paint_SaveDataManager final : public GameChildren<Paint_PlayerInfo, MXAPI_GameDataModel::GlimmoraPaint> {
public:
    // Tells the rest of the app that there is a file.
    static constexpr std::string_view ReadyKey = "Paint_SaveFileReady";

    Paint_SaveDataManager() : GameChildren({.Key = std::string(ReadyKey)}) {}

    // After a log-out, whether the game is open or not.
    static void DeleteData();

    // Shown before a child's first picture; the child can switch that off.
    bool IsTutorialOff() const { return file.isTutorialOff; }
    void SetTutorialOff(bool isOff) { file.isTutorialOff = isOff; }
    // Which of the three other games somebody has gone to look at.
    void SetAdShowed(std::size_t game) { file.isAdShowed.at(game) = true; }

private:
    bool Load() override;
    void Write() override;

    void buildGameData(const Paint_PlayerInfo& child, Record& record) const override;
    void ConvertOnlineData(const Record& record, Paint_PlayerInfo& child) const override;
    void Merge(const ChangesSince<Record>& changes) const override;
    void CountReached(const Record& record, Milestones& reached) const override;
    void Limit(Paint_PlayerInfo& child) const override { child.Limit(); }

    Paint_SaveFile file;  // without its children
};

}  // namespace App
