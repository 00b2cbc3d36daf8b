#pragma once

#include <string>
#include <vector>

#include "app/shell/Namespace.h"
#include "engine/core/Bytes.h"
#include "engine/core/Time.h"
#include "engine/net/Json.h"

namespace App {

// The points that a family has earned by brushing, and what they can be turned into.
struct RewardStatement {
    struct redeemType {
        std::string name;
        float amount = 0;
        std::string currency;  // "EUR"
    };
    int earned = 0;
    int requested = 0;
    int received = 0;
    int available = 0;
    int minimum_points_for_paypal = 0;
    std::vector<redeemType> redeem_options;
};
JSON_RECORD(RewardStatement::redeemType, name, amount, currency)
JSON_RECORD(RewardStatement, earned, requested, received, available, minimum_points_for_paypal, redeem_options)

enum class RedemptionType { MOLARIX, PAYPAL };

// Which game was recommended after which, and what the child thought of the one it had played.
struct Recommendation {
    std::string recommended_game_id;
    std::string user_rating;
    int user_age = 0;
    std::string profile_id;
    std::string played_game_id;
    std::string played_game_difficulty;
    std::string played_game_performance;
};
JSON_RECORD(Recommendation, recommended_game_id, user_rating, user_age, profile_id, played_game_id,
            played_game_difficulty, played_game_performance)

struct campaign {
    WallTime end;
    std::string name;
    WallTime start;
};
JSON_RECORD(campaign, end, name, start)

struct popupContent {
    std::string title;
    std::string text;
    std::string button_text;
    std::string button_link;
    std::vector<std::string> regions;
};
JSON_RECORD(popupContent, title, text, button_text, button_link, regions)

// News that the backend wants to be shown.
struct popupData {
    std::string id;
    std::string name;
    WallTime start_ts;
    WallTime end_ts;  // WallTime::max() for one without end
    int times_to_view = 0;
    std::vector<int> image;  // the bytes of a PNG or JPEG file, or none
    std::vector<popupContent> content;
};
JSON_RECORD(popupData, id, name, start_ts, end_ts, times_to_view, image, content)

struct FeaturedGameJSON {
    std::string featured_game;
    int week = 0;
    int year = 0;
};
JSON_RECORD(FeaturedGameJSON, featured_game, week, year)

struct Jigsaw {
    int n_pieces = 0;
    std::string name;
    std::string season_end;
    std::string season_start;
};
JSON_RECORD(Jigsaw, n_pieces, name, season_end, season_start)

struct JigsawPuzzlesJSON {
    std::string upcoming_puzzle_date;
    std::vector<Jigsaw> jigsaws;
};
JSON_RECORD(JigsawPuzzlesJSON, upcoming_puzzle_date, jigsaws)

}  // namespace App
