/*
 * Defines plain data records and lists the fields of each game's record that go to and from JSON.
 * The games' structs build on GameDataStruct and carry a name in GameId, so code written for any
 * such record can get at both through the type. gameScoreSetJSON wraps a record together with
 * facts about the child, and the aliases at the end name one wrapper for each game. The member
 * names serve as JSON keys, so renaming one changes what is read and written.
 */
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/net/Json.h"

// What the backend keeps of each child's progress: one kind of record for each game that has one
// of its own, and one for the kids app with its small games.
namespace App::MXAPI_GameDataModel {

// The fields that the games share. There is no JSON_RECORD for this struct, so the lists below
// repeat these eight names before the game's own; a field added here has to be added to those
// lists too.
struct GameDataStruct {
    std::string Name;
    std::string displayName;
    std::string _id;
    std::string Region;
    std::string PlayerEmail;
    // Numbers and flags get a starting value, here and in the records below, because a new record
    // would otherwise hold indeterminate ones.
    int GamesPlayed = 0;
    std::vector<std::string> MolarixID;
    std::string AppBuildNumber;
};

struct MolarixApp : GameDataStruct {
    // Not the name of the type, unlike in the other records, so the one can't be derived from the
    // other.
    static constexpr std::string_view GameId = "MiniGames";

    int avatarIndex = 0;
    std::vector<int> highScores;
    std::string userID;
    std::vector<int> tutorialViewed;
    float TotalLeftTime = 0;
    float TotalRightTime = 0;
    float TotalUpTime = 0;
    float TotalDownTime = 0;
    std::vector<int> MiniGame_PlayCount;
    std::vector<std::string> BH_CarLoadout;
    int BH_CoinsCollected = 0;
    // This list and the four after it hold whole numbers, unlike characterUnlock in GlimmoraPaint,
    // which holds flags.
    std::vector<int> BH_CarsUnlocked;
    std::vector<int> BH_WheelsUnlocked;
    std::vector<int> BH_StickersUnlocked;
    std::vector<int> BH_ColorsUnlocked;
    std::vector<int> BH_LevelsUnlocked;
};
// The macro knows just the names it is given. A new member that is not added here compiles all the
// same, but stays out of the JSON.
JSON_RECORD(MolarixApp, Name, displayName, _id, Region, PlayerEmail, GamesPlayed, MolarixID, AppBuildNumber,
            avatarIndex, highScores, userID, tutorialViewed, TotalLeftTime, TotalRightTime, TotalUpTime, TotalDownTime,
            MiniGame_PlayCount, BH_CarLoadout, BH_CoinsCollected, BH_CarsUnlocked, BH_WheelsUnlocked,
            BH_StickersUnlocked, BH_ColorsUnlocked, BH_LevelsUnlocked)

struct Glimmora : GameDataStruct {
    static constexpr std::string_view GameId = "Glimmora";

    std::vector<std::string> BlackList;
    std::string BrushingModel;
    std::vector<int> brushMonth;
    bool checkBrushedTwice = false;
    // Days are kept as text and start out empty. No format is laid down here, so whoever compares
    // them has to agree on one with whoever writes them.
    std::string firstBrushToday;
    std::vector<std::string> FriendsList;
    int goodBrushDay = 0;
    int HighScore = 0;
    int Image = 0;
    std::string InviteCode;
    std::string lastBrushDay;
    std::string lastBrushedTwiceDay;
    std::string lastGoodBrushDay;
    int level = 0;
    std::vector<bool> reward;
    float TotalDownTime = 0;
    // A count held in a float: whole numbers stay exact up to 16,777,216.
    float totalEnemiesKilled = 0;
    float TotalGameTime = 0;
    float TotalLeftTime = 0;
    float TotalRightTime = 0;
    float TotalUpTime = 0;
    int twiceBrushedDays = 0;
    std::string userID;
    float ValidDownTime = 0;
    float ValidLeftTime = 0;
    float ValidRightTime = 0;
    float ValidUpTime = 0;
    int WeeklyHighScore = 0;
    int nCompositeTimesThisLevel = 0;
};
JSON_RECORD(Glimmora, Name, displayName, _id, Region, PlayerEmail, GamesPlayed, MolarixID, AppBuildNumber, BlackList,
            BrushingModel, brushMonth, checkBrushedTwice, firstBrushToday, FriendsList, goodBrushDay, HighScore, Image,
            InviteCode, lastBrushDay, lastBrushedTwiceDay, lastGoodBrushDay, level, reward, TotalDownTime,
            totalEnemiesKilled, TotalGameTime, TotalLeftTime, TotalRightTime, TotalUpTime, twiceBrushedDays, userID,
            ValidDownTime, ValidLeftTime, ValidRightTime, ValidUpTime, WeeklyHighScore, nCompositeTimesThisLevel)

struct GlimmoraSky : GameDataStruct {
    static constexpr std::string_view GameId = "GlimmoraSky";

    std::vector<std::string> BlackList;
    int CharacterNum = 0;
    int HelmetNum = 0;
    int VehicleNum = 0;
    int Distance = 0;
    int WeeklyDistance = 0;
    int Star = 0;
    // The valid times are whole numbers here, where Glimmora and GlimmoraDance keep fractions: 2.5
    // put in here becomes 2. They can't move to a common base without changing one side.
    int ValidUpTime = 0;
    int ValidDownTime = 0;
    int ValidLeftTime = 0;
    int ValidRightTime = 0;
    std::vector<int> brushArray;
    int twiceBrushedDays = 0;
    std::string InviteCode;
    std::string lastBrushDay;
    std::string firstBrushToday;
    std::vector<std::string> FriendsList;
    // Starts as true, but as false in the other records that have this field, so a shared default
    // would change what a new record says.
    bool checkBrushedTwice = true;
    // Numbers here and in GlimmoraDance, flags in Glimmora and GlimmoraPaint: the same key has a
    // different type from game to game.
    std::vector<int> reward;
    int numLeftBrush = 0;
    int numRightBrush = 0;
    int numTopBrush = 0;
    int numBottomBrush = 0;
    int numAllBrush = 0;
    int QuitNum = 0;
    int QuitTime = 0;
};
JSON_RECORD(GlimmoraSky, Name, displayName, _id, Region, PlayerEmail, GamesPlayed, MolarixID, AppBuildNumber, BlackList,
            CharacterNum, HelmetNum, VehicleNum, Distance, WeeklyDistance, Star, ValidUpTime, ValidDownTime,
            ValidLeftTime, ValidRightTime, brushArray, twiceBrushedDays, InviteCode, lastBrushDay, firstBrushToday,
            FriendsList, checkBrushedTwice, reward, numLeftBrush, numRightBrush, numTopBrush, numBottomBrush,
            numAllBrush, QuitNum, QuitTime)

struct GlimmoraPaint : GameDataStruct {
    static constexpr std::string_view GameId = "GlimmoraPaint";

    std::vector<std::string> BlackList;
    std::vector<int> brushMonth;
    std::vector<bool> characterUnlock;
    bool checkBrushedTwice = false;
    std::string Country;
    std::string firstBrushToday;
    int goodBrushDay = 0;
    int Image = 0;
    // Nothing in the record ties the lengths of its lists to one another, so an index that fits
    // one has to be checked against the next.
    std::vector<bool> imageFinished;
    std::vector<bool> imageSaved;
    std::string lastBrushDay;
    std::string lastGoodBrushDay;
    int level = 0;
    std::vector<bool> reward;
    std::vector<float> savedImageColours;
    std::vector<std::string> savedImagename;
    float TotalDownTime = 0;
    float TotalGameTime = 0;
    float TotalLeftTime = 0;
    float TotalRightTime = 0;
    float TotalUpTime = 0;
    int twiceBrushedDays = 0;
    std::string userID;
    int nCompositeTimesThisLevel = 0;
    std::string lastGoodPositionDate;
};
JSON_RECORD(GlimmoraPaint, Name, displayName, _id, Region, PlayerEmail, GamesPlayed, MolarixID, AppBuildNumber,
            BlackList, brushMonth, characterUnlock, checkBrushedTwice, Country, firstBrushToday, goodBrushDay, Image,
            imageFinished, imageSaved, lastBrushDay, lastGoodBrushDay, level, reward, savedImageColours, savedImagename,
            TotalDownTime, TotalGameTime, TotalLeftTime, TotalRightTime, TotalUpTime, twiceBrushedDays, userID,
            nCompositeTimesThisLevel, lastGoodPositionDate)

struct GlimmoraDance : GameDataStruct {
    static constexpr std::string_view GameId = "GlimmoraDance";

    std::vector<std::string> BlackList;
    std::vector<int> CharacterOptions;
    // A single text, where GlimmoraPaint has a list of flags; the record neither splits nor checks
    // it.
    std::string CharacterUnlocks;
    std::vector<int> WinLoss;
    int Score = 0;
    float ValidLeftTime = 0;
    float ValidRightTime = 0;
    float ValidUpTime = 0;
    float ValidDownTime = 0;
    int numLeftBrush = 0;
    int numRightBrush = 0;
    int numTopBrush = 0;
    int numBottomBrush = 0;
    int numAllBrush = 0;
    int twiceBrushedDays = 0;
    std::string InviteCode;
    std::string lastGoodBrushDay;
    std::string lastBrushDay;
    std::string firstBrushToday;
    std::vector<std::string> FriendsList;
    // Has an s at the end, unlike goodBrushDay in Glimmora and GlimmoraPaint, just as Level below
    // is level there. Evening out the spelling would change the JSON keys, and values kept under
    // the old ones would no longer be found.
    int goodBrushDays = 0;
    bool checkBrushedTwice = false;
    std::vector<int> brushArray;
    std::vector<int> reward;
    int QuitNum = 0;
    int QuitTime = 0;
    int WeeklyScore = 0;
    std::string lastInterval;
    int intervalPlayCount = 0;
    int Level = 0;
    int HighScore = 0;
    int Coins = 0;
    std::vector<int> tutorialViewed;
    int backgroundIndex = 0;
    bool EditedProfile = false;
    int MultiplayerGames = 0;
    int nCompositeTimesThisLevel = 0;
};
JSON_RECORD(GlimmoraDance, Name, displayName, _id, Region, PlayerEmail, GamesPlayed, MolarixID, AppBuildNumber,
            BlackList, CharacterOptions, CharacterUnlocks, WinLoss, Score, ValidLeftTime, ValidRightTime, ValidUpTime,
            ValidDownTime, numLeftBrush, numRightBrush, numTopBrush, numBottomBrush, numAllBrush, twiceBrushedDays,
            InviteCode, lastGoodBrushDay, lastBrushDay, firstBrushToday, FriendsList, goodBrushDays, checkBrushedTwice,
            brushArray, reward, QuitNum, QuitTime, WeeklyScore, lastInterval, intervalPlayCount, Level, HighScore,
            Coins, tutorialViewed, backgroundIndex, EditedProfile, MultiplayerGames, nCompositeTimesThisLevel)

struct GlimmoraMagic : Glimmora {
    // Hides the GameId inherited from Glimmora, while the fields stay the same. The static type
    // decides: through a reference to Glimmora the name is still "Glimmora". A field added to this
    // struct would need a JSON_RECORD of its own.
    static constexpr std::string_view GameId = "GlimmoraMagic";
};

// A record on its way, with what the backend knows of the child besides.
template <typename Record>
struct gameScoreSetJSON {
    std::string display_name;
    int age = 0;
    int target_duration = 0;  // seconds
    std::string dateofbirth;
    // Held by value, so the wrapper has its own copy of the record and doesn't depend on the life
    // of another.
    Record scores_data;
};
// One list serves for all the record types, provided that Record can itself be turned into JSON.
// Its fields stay together in an object under scores_data: for GlimmoraDance, Score is found
// inside that object and not beside display_name.
template <typename Record>
JSON_RECORD(gameScoreSetJSON<Record>, display_name, age, target_duration, dateofbirth, scores_data)

using gameScoreSetJSON_MolarixApp = gameScoreSetJSON<MolarixApp>;
using gameScoreSetJSON_Glimmora = gameScoreSetJSON<Glimmora>;
using gameScoreSetJSON_GlimmoraMagic = gameScoreSetJSON<GlimmoraMagic>;
using gameScoreSetJSON_GlimmoraSky = gameScoreSetJSON<GlimmoraSky>;
using gameScoreSetJSON_GlimmoraPaint = gameScoreSetJSON<GlimmoraPaint>;
using gameScoreSetJSON_GlimmoraDance = gameScoreSetJSON<GlimmoraDance>;

}  // namespace App::MXAPI_GameDataModel
