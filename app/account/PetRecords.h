/*
 * Plain records, without behaviour of their own, for a pet's growth, wardrobe, gifts and token
 * balance and for the things on sale. DerizoduveProfileData is the outermost: it nests the pet's
 * details and the rewards, so one reply can fill them all. The JSON_RECORD lines list the fields
 * that take part in JSON, so a new field has to be named there as well as in its struct.
 */
#pragma once

#include <string>
#include <vector>

#include "app/shell/Namespace.h"
#include "engine/core/Time.h"
#include "engine/net/Json.h"

namespace App {

// The pet of each child, which lives on the backend, and the Nubo tokens that buy its things.

struct DerizoduveDetails {
    struct itemDetails {
        std::string name;
        std::string type;
        std::string place;
        bool is_active = false;
        std::string source;
        std::string created_at;
    };
    struct EvolutionDate {
        // These dates are text, unlike the WallTime in DerizoduveBrushDates, so they have to be
        // parsed before they can be compared with one.
        std::string phase_0;
        std::string phase_1;
        std::string phase_2;
        std::string phase_3;
    };
    int evolution_phase = 0;
    EvolutionDate evolution_dates;
    std::vector<itemDetails> items;
};
JSON_RECORD(DerizoduveDetails::itemDetails, name, type, place, is_active, source, created_at)
JSON_RECORD(DerizoduveDetails::EvolutionDate, phase_0, phase_1, phase_2, phase_3)
JSON_RECORD(DerizoduveDetails, evolution_phase, evolution_dates, items)

// The gifts for brushing day after day.
struct DerizoduveGetRewardList {
    struct rewardItem {
        int _id = 0;
        int amount = 0;
        std::string type;
        std::string name;
        bool claimed = false;
    };
    // A list, because one day can bring several gifts; collected_rewards holds such a list for
    // each day.
    std::vector<rewardItem> current_reward;
    std::vector<std::vector<rewardItem>> collected_rewards;  // of each day of this week
    int current_streak = 0;
    // The initial 0 is therefore no day at all.
    int current_day = 0;  // of the week, from 1
};
JSON_RECORD(DerizoduveGetRewardList::rewardItem, _id, amount, type, name, claimed)
JSON_RECORD(DerizoduveGetRewardList, current_reward, collected_rewards, current_streak, current_day)

struct DerizoduveProfileData {
    struct Plants {
        int numberoftreeplanted = 0;
    };
    std::string user_id;
    std::string email;
    std::string profile;
    int nubo_token_balance = 0;
    DerizoduveDetails derizoduve;
    DerizoduveGetRewardList rewards;
    Plants plants;
};
JSON_RECORD(DerizoduveProfileData::Plants, numberoftreeplanted)
JSON_RECORD(DerizoduveProfileData, user_id, email, profile, nubo_token_balance, derizoduve, rewards, plants)

struct DerizoduveBrushDates {
    // There is no JSON_RECORD for this type, so it can't be read or written like its neighbours.
    WallTime date;
    int amount_brushes = 0;
};

struct DerizoduveEvolutionStateUpdate {
    int evolution_phase = 0;
    bool evolution_change = false;
};
JSON_RECORD(DerizoduveEvolutionStateUpdate, evolution_phase, evolution_change)

// Something to buy.
struct ItemStruct {
    std::string name;
    std::string type;
    int price = 0;  // tokens
    std::string place;
};
JSON_RECORD(ItemStruct, name, type, price, place)

// Something to wear.
struct DerizoduveDisplaySkin {
    // The same fields as in ItemStruct, but without a price.
    std::string name;
    std::string type;
    std::string place;
};
JSON_RECORD(DerizoduveDisplaySkin, name, type, place)

}  // namespace App
