#pragma once

#include <map>
#include <string>
#include <vector>

#include "sim/backend/FiledBrushing.h"
#include "sim/backend/Login.h"

namespace Sim {

constexpr int PointsForEachBrushing = 10;
constexpr int CentsForEachPoint = 1;

struct Claim {
    std::string id;
    std::string risk_id;
    int points = 0;
    int year = 0;
    std::string file;  // the dentist's bill
};
JSON_RECORD(Claim, id, risk_id, points, year, file)

// An account of the adults' app, with all that belongs to it.
struct Adult {
    std::string id;
    Login login;
    std::string first_name;
    std::string family_name;
    std::string DOB;
    std::string language;
    std::string country;
    std::string registered_at;
    int target_duration = 120;
    std::vector<FiledBrushing> brushings;
    std::map<std::string, std::string> games;  // what each keeps
    std::string currency = "{}";
    std::string policy;  // of the insurance, once there is one
    std::vector<Claim> claims;

    std::vector<FiledBrushing> WholeBrushings() const { return JoinPieces(brushings); }
    // What the brushings have brought, without what went into claims.
    int Points() const;
};
JSON_RECORD(Adult, id, login, first_name, family_name, DOB, language, country, registered_at, target_duration,
            brushings, games, currency, policy, claims)

}  // namespace Sim
