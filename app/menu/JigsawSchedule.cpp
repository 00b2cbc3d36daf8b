/*
 * Decides which puzzle is on and how many of its pieces are free. EndSeasons has to run before
 * Choose, which takes a begun puzzle without looking at its end date.
 */
#include "app/menu/JigsawSchedule.h"

#include <algorithm>

namespace App::JigsawSchedule {

using std::chrono::days;
using std::chrono::floor;
using std::chrono::local_days;

std::vector<std::string> EndSeasons(BonusGameData& data, local_days today) {
    std::vector<std::string> ended;
    for (JigsawData& jigsaw : data.jigsaws) {
        // The last day still counts: a season that ends on the 24th is closed from the 25th on.
        if (jigsaw.isCompleted || !jigsaw.isSeasonal || floor<days>(jigsaw.endDate) >= today) continue;
        jigsaw.isCompleted = true;
        ended.push_back(jigsaw.name);
    }
    return ended;
}

std::optional<Choice> Choose(BonusGameData& data, const JigsawPuzzlesJSON* offers, local_days today) {
    const auto findBegun = [&](bool isSeasonal) -> std::optional<Choice> {
        for (const JigsawData& jigsaw : data.jigsaws) {
            if (!jigsaw.isCompleted && jigsaw.isSeasonal == isSeasonal) return Choice{jigsaw.name};
        }
        return std::nullopt;
    };
    const auto findNew = [&](bool isSeasonal) -> std::optional<Choice> {
        if (offers == nullptr) return std::nullopt;
        for (const Jigsaw& offer : offers->jigsaws) {
            if (offer.season_end.empty() == isSeasonal || data.Find("/" + offer.name) != nullptr) continue;
            if (isSeasonal) {
                const std::optional<WallTime> end = FromWallText(offer.season_end);
                // A piece a day must be possible up to the end: on the 20th, with the end on the
                // 24th, that takes at least 5 pieces.
                if (!end || *end < today || offer.n_pieces < (floor<days>(*end) + days(1) - today).count()) continue;
            }
            return Choice{"/" + offer.name, &offer};
        }
        return std::nullopt;
    };
    // Seasonal puzzles go first, and within each kind a begun one goes before a new one.
    std::optional<Choice> choice = findBegun(true);
    if (!choice) choice = findNew(true);
    if (!choice) choice = findBegun(false);
    if (!choice) choice = findNew(false);
    return choice;
}

void UnlockAdditionalPieces(JigsawData& jigsaw, const std::vector<int>& tray, WallTime now) {
    const local_days today = floor<days>(now);
    int due = 0;
    if (jigsaw.isSeasonal) {
        const auto daysLeft = static_cast<int>((floor<days>(jigsaw.endDate) - today).count());
        // Makes up for missed days: of 25 pieces with 4 days left and 18 unlocked, 3 are due. On
        // the last day the rest is.
        due = jigsaw.numOfPieces - daysLeft - jigsaw.CountUnlocked();
    } else if (floor<days>(jigsaw.dateUpdated) != today) {
        due = 1;
    }
    // The order of the tray decides which pieces come next; those already unlocked don't use up
    // what is due.
    for (const int piece : tray) {
        const auto index = static_cast<std::size_t>(piece);
        if (due <= 0) break;
        if (jigsaw.piecesUnlocked[index]) continue;
        jigsaw.piecesUnlocked[index] = true;
        jigsaw.lastPieceUnlocked = piece;
        jigsaw.dateUpdated = now;
        --due;
    }
}

}  // namespace App::JigsawSchedule
