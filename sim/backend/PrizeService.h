#pragma once

#include <optional>
#include <string_view>

#include "engine/storage/DataFolder.h"
#include "sim/backend/Family.h"
#include "sim/backend/Route.h"

namespace Sim {

// What children get for brushing, and what the makers have to tell: points, the pet, its gifts,
// jigsaws, campaigns and news. A part of the kids' backend.
//
// What is in the folder "news" is handed out as it is: campaigns.json, popups.json, versions.json.
class PrizeService {
public:
    explicit PrizeService(const Engine::DataFolder& folder) : folder(folder) {}

    // Nothing when it is asked for something else.
    std::optional<Engine::HttpResponse> Answer(Family& family, const Call& call, std::string_view path);

    // Of news, also for those who are not logged in.
    Engine::HttpResponse Tell(std::string_view name) const;

private:
    static const Route<PrizeService, Family> Routes[];

    Engine::HttpResponse GetCampaigns(Family&, const Call&, const Names&) { return Tell("campaigns"); }
    Engine::HttpResponse GetPopups(Family&, const Call&, const Names&) { return Tell("popups"); }
    Engine::HttpResponse GetFeaturedGame(Family&, const Call&, const Names&);
    Engine::HttpResponse TakeRecommendations(Family&, const Call& call, const Names&);

    Engine::HttpResponse GetStatement(Family& family, const Call&, const Names&);
    Engine::HttpResponse Redeem(Family& family, const Call& call, const Names&);

    Engine::HttpResponse GetPuzzles(Family& family, const Call& call, const Names&);
    Engine::HttpResponse FinishPuzzle(Family& family, const Call&, const Names&);
    Engine::HttpResponse GetCause(Family& family, const Call&, const Names&);

    Engine::HttpResponse GetPet(Family& family, const Call&, const Names& names);
    Engine::HttpResponse GetDates(Family& family, const Call&, const Names& names);
    Engine::HttpResponse Evolve(Family& family, const Call& call, const Names& names);
    Engine::HttpResponse Buy(Family& family, const Call& call, const Names& names);
    Engine::HttpResponse Eat(Family& family, const Call& call, const Names& names);
    Engine::HttpResponse Wear(Family& family, const Call& call, const Names& names);
    Engine::HttpResponse AddTokens(Family& family, const Call& call, const Names& names);
    Engine::HttpResponse GetGifts(Family& family, const Call&, const Names& names);
    Engine::HttpResponse ClaimGift(Family& family, const Call&, const Names& names);

    const Engine::DataFolder& folder;
};

}  // namespace Sim
