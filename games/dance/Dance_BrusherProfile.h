#pragma once

#include <array>
#include <memory>
#include <string>
#include <vector>

#include "app/profiles/ProfileText.h"
#include "app/session/Prices.h"
#include "app/shell/AppState.h"
#include "engine/graphics/Bitmap.h"
#include "games/figure/CharacterLook.h"
#include "games/frame/GameChild.h"
#include "games/frame/LevelRules.h"

namespace App {

// A child of the dance game: its looks, what it has bought, and how it has danced and brushed.
struct Dance_BrusherProfile final : GameChild {
    static constexpr int MaxLevel = 17;
    static constexpr int MoveCount = 12;

    // Places in CharacterOptions. Colours are places in LookColors.
    enum Option {
        BodyType,
        SkinColor,
        HairColor,
        HairStyle,
        TopColor,
        BottomColor,
        ShirtLogo,
        HasPhoto,
        Object,
        EyeColor
    };
    static constexpr std::size_t OptionCount = 10;

    // What coins buy.
    enum class Goods { Top, Bottom, Logo, Hair, Moves = 6 };
    static int GetPrice(const Prices& prices, Goods kind, int item);

    std::vector<int> CharacterOptions = std::vector<int>(OptionCount - 1);
    bool editedProfile = false;
    // Its photo, which is a file of its own; a new one is written when the child is saved.
    Sprite profileImage = {};
    std::shared_ptr<const Bitmap> newPhoto = {};

    int WeeklyScore = 0;
    int HighScore = 0;
    int TotalScore = 0;
    int QuitNum = 0;
    int QuitTime = 0;
    std::vector<int> WinLoss = std::vector<int>(2);
    int multiplayerGames = 0;
    int backGroundIndex = 0;  // the stage that it has chosen
    WallTime lastInterval = Never;
    int intervalPlayCount = 0;

    // Whole seconds of all games, and games with more than 24 seconds on a side.
    std::array<int, SideCount> BrushTimes{};
    std::array<int, SideCount> numBrushes{};
    int numAllBrush = 0;
    // The level, its rewards and what counts for them.
    LevelProgress Progress = {.rewards = std::vector<int>(8),
                              .brushDays = std::vector<int>(100),
                              .lastBrushDay = Never,
                              .lastGoodDay = Never,
                              .firstToday = Never};

    int coins = 0;
    // For each kind of goods a list, as it is stored: flags, but of the moves those that it knows.
    std::vector<std::string> characterUnlocks = {"1|1|1|1|1|1|0|0|0",
                                                 "1|1|1|1|1|1|0|0|0",
                                                 "1|1|0|0|0|0|0|0|0",
                                                 "1|1|1|1|1|1|0|0|0",
                                                 "1|1|1|1|1|1|1|1|1",
                                                 "1|1|1|1|1|1|1|1|1",
                                                 "0|1|2|3"};
    std::vector<int> tutorialViewed = std::vector<int>(16);

    // Of the last dance; not stored.
    std::vector<int> newRewards = {};
    bool levelUp = false;
    bool wonLastBattle = false;
    bool goodBrush = false;

    static void ForEachField(auto& child, const auto& visit) {
        visit(Capitals(child.Alive));
        visit(child.parseID);
        visit(child.DeviceIDs);
        visit(child.Name);
        visit(child.CharacterOptions);
        visit(child.Games);
        visit(child.TotalScore);
        visit(child.WinLoss);
        for (auto& seconds : child.BrushTimes) visit(seconds);
        visit(child.Progress.brushDays);
        visit(child.Progress.twiceDays);
        visit(child.Progress.goodDays);
        visit(child.Progress.lastBrushDay);
        visit(child.Progress.lastGoodDay);
        visit(child.Progress.firstToday);
        visit(child.Progress.isSecondAwaited);
        visit(child.Progress.rewards);
        for (const Direction side : {Direction::LEFT, Direction::RIGHT, Direction::UP, Direction::DOWN}) {
            visit(ForSide(child.numBrushes, side));
        }
        visit(child.numAllBrush);
        visit(child.QuitNum);
        visit(child.QuitTime);
        visit(child.WeeklyScore);
        visit(child.lastInterval);
        visit(child.intervalPlayCount);
        visit(child.Progress.level);
        visit(child.HighScore);
        visit(child.coins);
        visit(child.characterUnlocks);
        visit(child.tutorialViewed);
        visit(child.backGroundIndex);
        visit(child.editedProfile);
        visit(child.multiplayerGames);
        visit(child.m_displayName);
        visit(child.Age);
        visit(child.Progress.thoroughRounds);
    }

    // Gives lists their length and numbers their bounds, wherever the record comes from.
    void Limit();

    CharacterLook GetLook() const;
    bool UsesPhoto() const { return CharacterOptions[HasPhoto] == 1; }
    void RandomiseAppearance(Random& random);

    bool Owns(Goods kind, int item) const;
    std::vector<int> GetMoves() const;  // those it knows, in the order in which it has learned them
    // False when the coins don't suffice.
    bool Buy(const Prices& prices, Goods kind, int item);

    // Books a dance: whole seconds by side.
    void RegisterGameSession(int score, const std::array<int, SideCount>& seconds, int newCoins, WallTime now);
    void RegisterMultiplayerResult(bool playerVictory);
    int GetWeeklyScore(WallTime now) const;  // none yet in a new week

    // What a page or a round explains once, by its number.
    bool HasSeenTip(int id) const;
    void NoteTip(int id);

    // Coins for coming to that level.
    static int GetLevelUpReward(int level);
    int GetLevelUpReward() const { return GetLevelUpReward(Progress.level); }
    // One that has every reward of its level, such as a record from elsewhere, goes on to the next.
    bool RaiseFullLevel();
    int GetMaxPlayableStage() const { return Progress.level - 1; }

    static const LevelRules& Rules();

private:
    void CountInterval(WallTime now);
};

}  // namespace App
