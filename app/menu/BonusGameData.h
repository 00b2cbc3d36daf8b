#pragma once

#include <string>
#include <vector>

#include "app/shell/Namespace.h"
#include "engine/core/Bytes.h"
#include "engine/core/Time.h"
#include "engine/net/Json.h"

namespace App {

struct BrusherProfile;

// A jigsaw that a child has begun, piece by piece.
struct JigsawData {
    struct Position {
        float x = 0;
        float y = 0;
        bool operator==(const Position&) const = default;
    };

    bool isCompleted = false;
    bool isSeasonal = false;
    WallTime endDate;  // of the season
    std::string name;  // "/" and the name of its picture
    int numOfPieces = 0;
    std::vector<std::string> pieceHolderEMF;  // the edges of each piece, see JigsawCutter
    std::vector<bool> piecesUnlocked;
    std::vector<bool> piecesInPuzzleArea;
    std::vector<Position> piecesPositions;
    WallTime dateUpdated;  // when the last piece of an ordinary puzzle was given
    int lastPieceUnlocked = 0;

    int CountUnlocked() const;
    bool IsWhole() const;  // every list is as long as it must be, and the last piece is one of them
    bool operator==(const JigsawData&) const = default;
};
JSON_RECORD(JigsawData::Position, x, y)
JSON_RECORD(JigsawData, isCompleted, isSeasonal, endDate, name, numOfPieces, pieceHolderEMF, piecesUnlocked,
            piecesInPuzzleArea, piecesPositions, dateUpdated, lastPieceUnlocked)

// All jigsaws of a child.
struct BonusGameData {
    std::vector<JigsawData> jigsaws;
    WallTime eggzDateDisplayed;  // when the eggs were seen last

    JigsawData* Find(std::string_view name);
    bool operator==(const BonusGameData&) const = default;
};
JSON_RECORD(BonusGameData, jigsaws, eggzDateDisplayed)

// Keeps the jigsaws of each child in a file of its own, and the pictures as the backend sent them.
//
// They stay when the family logs out, and go with the child. A child that the backend doesn't know yet
// has a file by its name, which gets the right one later.
// Names of pictures come from outside: what is no picture is neither written nor deleted.
namespace BonusGameDataHandler {

BonusGameData LoadData(const std::string& profileID, const std::string& displayName);
void SaveData(const BonusGameData& data, const std::string& profileID, const std::string& displayName);

bool SavePicture(const std::string& name, ByteView picture);
Bytes LoadPicture(const std::string& name);  // empty when there is none
void DeletePicture(const std::string& name);
// Once a child needs it no more; another one may.
void ReleasePicture(const std::string& name);

void DeleteData(const BrusherProfile& child);
// Before another family comes, whose children may have the same names.
void ForgetNames(const std::vector<BrusherProfile>& children);

}  // namespace BonusGameDataHandler

}  // namespace App
