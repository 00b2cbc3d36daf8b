/*
 * Works out what brushing brings a family: points to redeem, puzzles, daily gifts, and the tokens
 * and things of a child's pet. Answer checks the user and the child in the path of a pet before
 * the table of routes leads to a handler, and the handlers rely on that when they use the child
 * without a check for null. Points are counted anew from brushings and puzzles; only the redeemed
 * sum is stored. The handlers change the family in memory, and nothing here writes it to disk.
 */
#include "sim/backend/PrizeService.h"

#include <algorithm>
#include <array>

#include "engine/storage/Files.h"
#include "sim/backend/Belongings.h"
#include "sim/backend/BrushingReport.h"
#include "sim/backend/Clock.h"

namespace Sim {

using Engine::HttpResponse;
using Kind = Engine::HttpRequest::Kind;
using std::chrono::days;

struct TokensBody {
    int nubo_tokens = 0;
};
JSON_RECORD(TokensBody, nubo_tokens)

struct PhaseBody {
    // Optional, so that a body without a phase can be told from one that asks for phase 0.
    std::optional<int> evolution_phase;
    // When true, Evolve sets the phase but leaves its date alone.
    bool evolution_change = false;
};
JSON_RECORD(PhaseBody, evolution_phase, evolution_change)

struct PricedItem {
    std::string name;
    std::string type;
    int price = 0;
    std::string place;
};
JSON_RECORD(PricedItem, name, type, price, place)

struct ItemBody {
    PricedItem item;
};
JSON_RECORD(ItemBody, item)

struct FeaturedGameReply {
    // GetFeaturedGame doesn't set it, so the game stays the same while week and year move on.
    std::string featured_game = "derizoduve";
    int week = 0;
    int year = 0;
};
JSON_RECORD(FeaturedGameReply, featured_game, week, year)

struct StatementReply {
    struct Option {
        std::string name;
        float amount = 0;
        std::string currency;
    };
    int earned = 0;
    int requested = 0;
    int received = 0;
    int available = 0;
    int minimum_points_for_paypal = 0;
    std::vector<Option> redeem_options;
};
JSON_RECORD(StatementReply::Option, name, amount, currency)
JSON_RECORD(StatementReply, earned, requested, received, available, minimum_points_for_paypal, redeem_options)

struct PuzzlesReply {
    struct Puzzle {
        int n_pieces = 0;
        std::string name;
        // Both dates stay empty for a puzzle that belongs to no season.
        std::string season_end;
        std::string season_start;
    };
    std::string upcoming_puzzle_date;
    std::vector<Puzzle> jigsaws;
};
JSON_RECORD(PuzzlesReply::Puzzle, n_pieces, name, season_end, season_start)
JSON_RECORD(PuzzlesReply, upcoming_puzzle_date, jigsaws)

struct TotalReply {
    int total = 0;
};
JSON_RECORD(TotalReply, total)

struct GiftsReply {
    struct Gift {
        // The day of the week of gifts, 1 to 7. Two gifts of the same day share it, so it doesn't
        // identify a single gift.
        int _id = 0;
        int amount = 0;
        std::string type;
        std::string name;
        bool claimed = false;
    };
    // A copy of today's entry in collected_rewards.
    std::vector<Gift> current_reward;
    // Holds seven days, those still to come as well; claimed tells which gifts the child already
    // has.
    std::vector<std::vector<Gift>> collected_rewards;
    int current_streak = 0;
    // Runs from 1 to 7 and starts over, while the streak goes on counting.
    int current_day = 0;
};
JSON_RECORD(GiftsReply::Gift, _id, amount, type, name, claimed)
JSON_RECORD(GiftsReply, current_reward, collected_rewards, current_streak, current_day)

struct PetReply {
    struct Plants {
        int numberoftreeplanted = 0;
    };
    std::string user_id;
    std::string email;
    // The child's name, whereas the profile of a brushing holds the child's id.
    std::string profile;
    int nubo_token_balance = 0;
    Pet derizoduve;
    GiftsReply rewards;
    Plants plants;
};
JSON_RECORD(PetReply::Plants, numberoftreeplanted)
JSON_RECORD(PetReply, user_id, email, profile, nubo_token_balance, derizoduve, rewards, plants)

struct BalanceReply {
    int nubo_token_balance = 0;
};
JSON_RECORD(BalanceReply, nubo_token_balance)

namespace {

constexpr int PointsForMolarix = 50;
constexpr int PointsForPayPal = 100;
constexpr int PuzzlePieces = 25;
constexpr days RestBetweenPuzzles(2);

// The order counts: GetPuzzles gives out the first ones, so moving a name changes which puzzles a
// family has. The names are also those of the picture files.
constexpr std::array Puzzles = {"farm",  "sea",     "town",     "space", "jungle",     "picnic",    "bathroom",
                                "beach", "camping", "building", "fair",  "fairy-tale", "tooth-town"};
struct Season {
    std::string_view Name;
    std::chrono::month_day Start;
    std::chrono::month_day End;
};
// GetPuzzles puts both days into the present year, so a season must not run across New Year: its
// end would come before its start.
constexpr std::array Seasons = {
    Season{"season-carnival", std::chrono::January / 20, std::chrono::February / 17},
    Season{"season-easter", std::chrono::March / 15, std::chrono::April / 12},
    Season{"season-halloween", std::chrono::October / 1, std::chrono::October / 31},
    Season{"season-christmas", std::chrono::November / 25, std::chrono::December / 24},
};

// The gifts of a week; the last one is the largest.
struct Gift {
    std::string_view Name;
    // Zero marks an empty place, which GiftsOf leaves out.
    int Amount;
};
// ClaimGift tells tokens from food by this name.
constexpr std::string_view Tokens = "nubo_tokens";
// A full week brings 1 + 2 + 1 + 3 + 5 = 12 tokens and five pieces of food.
constexpr std::array<std::array<Gift, 2>, 7> GiftsOfWeek = {{{{{Tokens, 1}, {}}},
                                                             {{{"Apple", 1}, {}}},
                                                             {{{Tokens, 2}, {}}},
                                                             {{{"Banana", 1}, {Tokens, 1}}},
                                                             {{{Tokens, 3}, {}}},
                                                             {{{"Carrot", 2}, {}}},
                                                             {{{Tokens, 5}, {"Strawberry", 1}}}}};

// The first ten characters are the date. GetPuzzles compares such texts with < and >, which works
// only while the year comes first and the parts have a fixed width.
std::string DateText(Engine::WallTime day) {
    return Engine::ToWallText(day).substr(0, 10);
}

// A point for every brushing that was long enough.
int PointsOf(const Family& family) {
    const auto count = std::ranges::count_if(family.brushings, &FiledBrushing::IsLongEnough);
    // A finished puzzle counts as much as five brushings: 12 long ones and 2 puzzles make 22
    // points.
    return static_cast<int>(count) + 5 * family.finishedPuzzles;
}

bool HasGiftOfToday(const Child& child) {
    // A streak of 0 means that no gift was claimed yet, whatever the date says.
    return child.giftStreak > 0 && child.lastGift == Today();
}

// Days in a row with the present one, whether its gift was claimed yet or not.
int StreakOf(const Child& child) {
    if (HasGiftOfToday(child)) return child.giftStreak;
    // After a claim yesterday with a streak of 7, today is day 8. A day left out starts again at
    // 1.
    return child.lastGift == Today() - days(1) ? child.giftStreak + 1 : 1;
}

GiftsReply GiftsOf(const Child& child) {
    const int streak = StreakOf(child);
    // The gifts repeat after a week: streak 7 gives index 6, streak 8 gives index 0. StreakOf
    // doesn't return less than 1 for a child whose stored streak isn't negative, which keeps the
    // index in range.
    const int today = (streak - 1) % 7;
    const bool isClaimed = HasGiftOfToday(child);
    GiftsReply reply{.current_streak = streak, .current_day = today + 1};
    for (int day = 0; day < 7; ++day) {
        std::vector<GiftsReply::Gift>& gifts = reply.collected_rewards.emplace_back();
        for (const auto& [name, amount] : GiftsOfWeek[static_cast<std::size_t>(day)]) {
            if (amount == 0) continue;
            // The earlier days of this week count as claimed, because the streak would have
            // started over without them.
            gifts.push_back({._id = day + 1,
                             .amount = amount,
                             .type = name == Tokens ? "token" : "Food",
                             .name = std::string(name),
                             .claimed = day < today || (day == today && isClaimed)});
        }
    }
    reply.current_reward = reply.collected_rewards[static_cast<std::size_t>(today)];
    return reply;
}

}  // namespace

// The stars arrive in the handlers as names, in order: names[0] is the user and names[1] the
// child.
const Route<PrizeService, Family> PrizeService::Routes[] = {
    {Kind::Get, "campaigns", &PrizeService::GetCampaigns},
    {Kind::Get, "popups", &PrizeService::GetPopups},
    {Kind::Get, "data/featured_game", &PrizeService::GetFeaturedGame},
    {Kind::Post, "recommendations/given", &PrizeService::TakeRecommendations},
    {Kind::Get, "rewards/statement", &PrizeService::GetStatement},
    {Kind::Post, "rewards/redeem", &PrizeService::Redeem},
    {Kind::Get, "data/puzzle_pics", &PrizeService::GetPuzzles},
    {Kind::Get, "data/puzzle_reward", &PrizeService::FinishPuzzle},
    {Kind::Get, "data/sharewell", &PrizeService::GetCause},
    {Kind::Get, "game_profile/*/*", &PrizeService::GetPet},
    {Kind::Get, "game_profile/brush_data/*/*", &PrizeService::GetDates},
    {Kind::Post, "game_profile/derizoduve/evolution/*/*", &PrizeService::Evolve},
    {Kind::Post, "game_profile/derizoduve/items/*/*", &PrizeService::Buy},
    {Kind::Post, "game_profile/derizoduve/items/delete/*/*", &PrizeService::Eat},
    {Kind::Post, "game_profile/derizoduve/items/activate_skin/*/*", &PrizeService::Wear},
    {Kind::Post, "game_profile/nubo_tokens/*/*", &PrizeService::AddTokens},
    {Kind::Get, "game_profile/rewards/*/*", &PrizeService::GetGifts},
    {Kind::Post, "game_profile/rewards/*/*", &PrizeService::ClaimGift},
};

std::optional<HttpResponse> PrizeService::Answer(Family& family, const Call& call, std::string_view path) {
    if (path.starts_with("game_profile/")) {  // its last parts always name the user and the child
        const std::vector<std::string_view> parts = Engine::Split(path, '/');
        // The length is checked first, as the next condition reads the part before the last. The
        // user is compared before the child is looked up, so the path of another user gets 403
        // whether that child exists or not.
        if (parts.size() < 3 || DecodeUrl(parts[parts.size() - 2]) != family.id)
            return Refuse(403, "Another one's pet");
        if (family.Find(DecodeUrl(parts.back())) == nullptr) return Refuse(404, "No such child");
    }
    return Follow(Routes, path, *this, family, call);
}

HttpResponse PrizeService::Tell(std::string_view name) const {
    const std::string file = "news/" + std::string(name) + ".json";
    // The file is read anew for each call, so a changed one shows at once. Without a file the
    // answer is an empty object, which is still valid JSON.
    return {.Status = 200, .Body = folder.Exists(file) ? folder.ReadText(file) : "{}"};
}

HttpResponse PrizeService::GetFeaturedGame(Family&, const Call&, const Names&) {
    const std::chrono::year_month_day today(std::chrono::floor<days>(Today()));
    // Weeks are counted from January 1, not from a Monday: January 1 to 7 is week 1, January 8 is
    // 7 / 7 + 1 = week 2, and December 31 falls in week 53.
    const auto dayOfYear = std::chrono::local_days(today) - std::chrono::local_days(today.year() / 1 / 1);
    return Reply(
        FeaturedGameReply{.week = static_cast<int>(dayOfYear / days(7)) + 1, .year = static_cast<int>(today.year())});
}

HttpResponse PrizeService::TakeRecommendations(Family&, const Call& call, const Names&) {
    const auto log = Engine::JsonDocument::Parse(call.Body);
    // Only the form is checked; the list itself isn't kept.
    if (!log || !log->Root().Member("recommendations").IsList()) return Refuse(400, "No recommendations");
    return Reply(true);
}

HttpResponse PrizeService::GetStatement(Family& family, const Call&, const Names&) {
    const int earned = PointsOf(family);
    return Reply(StatementReply{.earned = earned,
                                .requested = family.redeemedPoints,
                                .available = earned - family.redeemedPoints,
                                .minimum_points_for_paypal = PointsForPayPal,
                                .redeem_options = {{"molarix", 5, "EUR"}, {"paypal", 5, "EUR"}}});
}

HttpResponse PrizeService::Redeem(Family& family, const Call& call, const Names&) {
    const std::string method = call.Ask("redeem_method");
    const bool isPayPal = method == "paypal";
    if (!isPayPal && method != "molarix") return Refuse(400, "No such reward");
    if (isPayPal && !IsAddress(call.Ask("redeem_email"))) return Refuse(400, "Not an e-mail address");
    const int price = isPayPal ? PointsForPayPal : PointsForMolarix;
    // Nothing has changed up to here, so a refusal costs no points. With 70 points left, "molarix"
    // at 50 goes through and "paypal" at 100 doesn't.
    if (PointsOf(family) - family.redeemedPoints < price) return Refuse(400, "Not enough points");
    family.redeemedPoints += price;
    return Reply(true);
}

// The next puzzle comes two days after a child has finished one. In a season there is
// one more.
HttpResponse PrizeService::GetPuzzles(Family& family, const Call& call, const Names&) {
    const std::string name = call.Ask("pic_name");
    if (!name.empty()) {
        // Cuts at the first dot, which drops the year of a season too: "season-easter.2030.png"
        // becomes "season-easter". Only a name from the two tables gets into the path of the file
        // below.
        const std::string puzzle = name.substr(0, name.find('.'));
        const bool isKnown = std::ranges::find(Puzzles, puzzle) != Puzzles.end() ||
                             std::ranges::find(Seasons, puzzle, &Season::Name) != Seasons.end();
        if (!isKnown) return Refuse(404, "No such picture");
        return {.Status = 200, .Body = std::string(Engine::ToText(Engine::ReadFile(JIGSAWS "/" + puzzle + ".png")))};
    }

    // A puzzle finished on the 10th makes the 12th the next date: the family waits on the 10th and
    // the 11th, and no longer on the 12th.
    const Engine::WallTime next = std::chrono::floor<days>(family.lastPuzzle) + RestBetweenPuzzles;
    // A clock that was ahead must not keep the next one away for years.
    const bool isWaiting = family.finishedPuzzles > 0 && next > Today() && family.lastPuzzle <= Today();
    // Yesterday's date tells the app that there is nothing to wait for.
    PuzzlesReply reply{.upcoming_puzzle_date = DateText(isWaiting ? next : Today() - days(1))};
    // Finished puzzles stay in the list. After three of them there are three while waiting and
    // four afterwards, but never more than the table holds.
    const std::size_t count =
        std::min(static_cast<std::size_t>(family.finishedPuzzles + (isWaiting ? 0 : 1)), Puzzles.size());
    for (std::size_t i = 0; i < count; ++i)
        reply.jigsaws.push_back({PuzzlePieces, std::string(Puzzles[i]) + ".png", "", ""});
    const std::chrono::year year = std::chrono::year_month_day(std::chrono::floor<days>(Today())).year();
    for (const auto& [season, start, end] : Seasons) {
        const auto dateIn = [year](std::chrono::month_day day) {
            return DateText(std::chrono::local_days(year / day.month() / day.day()));
        };
        // Both ends belong to the season, so October 31 still has its puzzle.
        if (DateText(Today()) < dateIn(start) || DateText(Today()) > dateIn(end)) continue;
        // No child begins one of the same name twice.
        const std::string picture = std::string(season) + "." + std::to_string(static_cast<int>(year)) + ".png";
        // The fields are filled by position, and in Puzzle the end stands before the start.
        reply.jigsaws.push_back({PuzzlePieces, picture, dateIn(end), dateIn(start)});
    }
    return Reply(reply);
}

HttpResponse PrizeService::FinishPuzzle(Family& family, const Call&, const Names&) {
    // Each call counts, even a repeated one: it adds five points through PointsOf and starts the
    // rest between puzzles again from today.
    ++family.finishedPuzzles;
    family.lastPuzzle = Today();
    return Reply(true);
}

HttpResponse PrizeService::GetCause(Family& family, const Call&, const Names&) {
    // Short brushings count here too, unlike in PointsOf.
    return Reply(TotalReply{static_cast<int>(family.brushings.size())});
}

HttpResponse PrizeService::GetPet(Family& family, const Call&, const Names& names) {
    // Taken by reference, since the line below changes the stored pet and not just the reply.
    Child& child = *family.Find(names[1]);
    // An egg has no date, so that the brushing of its first day counts; older ones still had.
    child.pet.evolution_dates.phase_0.clear();
    return Reply(PetReply{.user_id = family.id,
                          .email = family.login.email,
                          .profile = child.name,
                          .nubo_token_balance = child.tokens,
                          .derizoduve = child.pet,
                          .rewards = GiftsOf(child)});
}

HttpResponse PrizeService::GetDates(Family& family, const Call&, const Names& names) {
    std::map<std::string, int> dates;
    for (const FiledBrushing& brushing : family.brushings) {
        // A day with two brushings gets a 2, and a day without one is missing from the reply. The
        // map keeps the dates sorted.
        if (brushing.profile == family.Find(names[1])->id) ++dates[DateText(brushing.Day())];
    }
    return Reply(dates);
}

HttpResponse PrizeService::Evolve(Family& family, const Call& call, const Names& names) {
    const auto body = Engine::FromJson<PhaseBody>(call.Body);
    // The order matters: the phase is read only once it is known to be there. The limits 0 and 3
    // also keep the index into the four dates below in range.
    if (!body || !body->evolution_phase || *body->evolution_phase < 0 || *body->evolution_phase > 3) {
        return Refuse(400, "No such phase");
    }
    Pet& pet = family.Find(names[1])->pet;
    pet.evolution_phase = *body->evolution_phase;
    PetPhases& dates = pet.evolution_dates;
    // The pointers stand in the order of the phases. A further phase needs an entry here and a
    // higher limit above.
    std::string* const date = std::array{&dates.phase_0, &dates.phase_1, &dates.phase_2,
                                         &dates.phase_3}[static_cast<std::size_t>(pet.evolution_phase)];
    if (!body->evolution_change) *date = Engine::ToWallText(Now());
    return Reply(pet);
}

HttpResponse PrizeService::Buy(Family& family, const Call& call, const Names& names) {
    const auto items = Engine::FromJson<std::vector<PricedItem>>(call.Body);
    if (!items) return Refuse(400, "Not a list of things");
    Child& child = *family.Find(names[1]);
    // The things go into a copy, so that a refusal halfway through the list leaves the child's pet
    // as it was.
    Pet pet = child.pet;
    // Wider than int, because 2,148 things at the highest price of 1,000,000 would already
    // overflow one.
    std::int64_t price = 0;
    for (const PricedItem& item : *items) {
        if (item.name.empty() || item.price < 0 || item.price > 1'000'000) return Refuse(400, "No such thing");
        // What is skipped adds nothing to the price, so a repeated order doesn't charge for it
        // again.
        if (HasThing(pet, item.name)) continue;  // another phone was first
        price += item.price;
        AddItem(pet, {.name = item.name,
                      .type = item.type,
                      .place = item.place,
                      .source = "shop",
                      .created_at = Engine::ToWallText(Now())});
    }
    if (price > child.tokens) return Refuse(400, "Not enough tokens");
    // The price is at most child.tokens by now, so it fits into an int.
    child.tokens -= static_cast<int>(price);
    child.pet = std::move(pet);
    return Reply(child.pet);
}

HttpResponse PrizeService::Eat(Family& family, const Call& call, const Names& names) {
    const auto body = Engine::FromJson<ItemBody>(call.Body);
    Pet& pet = family.Find(names[1])->pet;
    // The newest, so that the rest keeps its place on the table.
    const auto food =
        std::ranges::find(pet.items.rbegin(), pet.items.rend(), body ? body->item.name : "", &PetItem::name);
    if (food == pet.items.rend()) return Refuse(404, "There is none left");
    // The base of a reverse iterator lies one place behind its element, hence the step. With
    // apple, banana, apple, food is the last apple, food.base() is the end, and
    // std::next(food).base() is that last apple again.
    pet.items.erase(std::next(food).base());
    return Reply(pet);
}

HttpResponse PrizeService::Wear(Family& family, const Call& call, const Names& names) {
    const auto body = Engine::FromJson<ItemBody>(call.Body);
    Pet& pet = family.Find(names[1])->pet;
    const auto skin = std::ranges::find(pet.items, body ? body->item.name : "", &PetItem::name);
    if (skin == pet.items.end()) return Refuse(404, "No such thing");
    for (PetItem& item : pet.items) {
        // Switches off the others of the same type in the same place. The addresses are compared,
        // not the names, so of two equal things only the first one found becomes active.
        if (item.type == skin->type && item.place == skin->place) item.is_active = &item == &*skin;
    }
    return Reply(pet);
}

HttpResponse PrizeService::AddTokens(Family& family, const Call& call, const Names& names) {
    const auto body = Engine::FromJson<TokensBody>(call.Body);
    constexpr int mostAtOnce = 100;
    // Up to 100 tokens go through at once. Negative numbers are refused, so this route can't take
    // tokens away.
    if (!body || body->nubo_tokens < 0 || body->nubo_tokens > mostAtOnce) return Refuse(400, "Not tokens");
    Child& child = *family.Find(names[1]);
    child.tokens += body->nubo_tokens;
    return Reply(BalanceReply{child.tokens});
}

HttpResponse PrizeService::GetGifts(Family& family, const Call&, const Names& names) {
    // Looking changes nothing; the streak is stored only when ClaimGift is called.
    return Reply(GiftsOf(*family.Find(names[1])));
}

HttpResponse PrizeService::ClaimGift(Family& family, const Call&, const Names& names) {
    Child& child = *family.Find(names[1]);
    if (HasGiftOfToday(child)) return Refuse(400, "reward of today already obtained");
    // Has to come before the new date: with lastGift at today, StreakOf would return the old
    // streak and it would never grow.
    child.giftStreak = StreakOf(child);
    child.lastGift = Today();
    // Made after streak and date are stored, so that the reply already shows today's gifts as
    // claimed.
    const GiftsReply gifts = GiftsOf(child);
    for (const GiftsReply::Gift& gift : gifts.current_reward) {
        if (gift.name == Tokens) {
            child.tokens += gift.amount;
            continue;
        }
        // Two carrots become two items, since Eat removes one item at a time.
        for (int i = 0; i < gift.amount; ++i) {
            // Filled by position: false is is_active, and "gift" is the source, where Buy writes
            // "shop".
            child.pet.items.push_back({gift.name, gift.type, "Kitchen", false, "gift", Engine::ToWallText(Now())});
        }
    }
    return Reply(gifts);
}

}  // namespace Sim
