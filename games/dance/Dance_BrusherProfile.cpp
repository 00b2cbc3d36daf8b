/*
 * Keeps what a child of the dance game owns and has achieved, and books new dances into it. Limit
 * brings a record into the shape that the other methods count on, so it belongs before them when a
 * record has been read. RegisterGameSession adds a dance to the totals and passes its seconds to
 * the level rules, which work on the shared Progress; what the dance brought is left in levelUp,
 * newRewards and goodBrush. Purchases live as text in characterUnlocks, which is parsed for each
 * question and written back by Buy.
 */
#include "games/dance/Dance_BrusherProfile.h"

#include <fmt/ranges.h>

#include <algorithm>

#include "app/shell/DateTimeExtensions.h"
#include "engine/core/EnumName.h"
#include "games/frame/DayWindow.h"
#include "games/frame/SideTimes.h"

namespace App {

namespace {

constexpr auto Interval = std::chrono::hours(6);

// Starts with the bonus for level 2, as nobody rises to level 1.
constexpr std::array LevelUpBonus{50, 75, 100, 125, 150, 200, 250, 300, 350, 400, 450, 500, 500};

std::vector<int> ReadItems(std::string_view text) {
    std::vector<int> items;
    // An item that is no number becomes 0 instead of being left out, so the later ones keep their
    // places.
    for (const std::string_view item : Split(text, '|')) items.push_back(ToNumber<int>(item).value_or(0));
    return items;
}

template <std::size_t Count>
Color ColorAt(const std::array<std::uint32_t, Count>& colors, int index) {
    return Color::Rgb(colors[static_cast<std::size_t>(std::clamp(index, 0, static_cast<int>(Count) - 1))]);
}

}  // namespace

// A thorough dance has more than 15 seconds on every side, later on more than 20.
const LevelRules& Dance_BrusherProfile::Rules() {
    static const std::vector steps{1, 1, 1, 1, 2, 2, 2, 2, 3, 3, 3, 3, 4};
    // Built once, at the first call. The 8 rewards and the window of 100 days must agree with the
    // lengths that Limit gives to rewards and brushDays.
    static const LevelRules rules({.RewardCount = 8,
                                   .Rewards = {1, 3, 2},
                                   .Window = 100,
                                   .DaysNeeded = steps,
                                   .RoundsNeeded = steps,
                                   .SecondsNeeded = std::vector{16, 16, 16, 16, 21},
                                   .OwnNeeded = steps,
                                   .TopLevel = MaxLevel,
                                   .CountsTwiceDays = true});
    return rules;
}

int Dance_BrusherProfile::GetPrice(const Prices& prices, Goods kind, int item) {
    // Moves have a price each, under their number; of the other goods all items of a kind cost the
    // same. The enumerator's name is the key, so renaming one changes which price is looked up.
    return kind == Goods::Moves ? prices.Of("Moves", std::to_string(item)) : prices.Of("Dance", EnumName(kind));
}

void Dance_BrusherProfile::Limit() {
    // The default list has one place fewer than there are options; the eye colour is added here as
    // 0.
    CharacterOptions.resize(OptionCount);
    WinLoss.resize(2);
    Progress.brushDays.resize(100);
    Progress.rewards.resize(8);
    for (int& flag : Progress.rewards) flag = std::clamp(flag, 0, 1);
    Progress.level = std::clamp(Progress.level, 1, MaxLevel);
    tutorialViewed.resize(std::max(tutorialViewed.size(), std::size_t{18}));
    // With another number of lists the places could not be matched to the goods, so the whole set
    // goes back to what a new child has.
    if (characterUnlocks.size() != 7) characterUnlocks = Dance_BrusherProfile().characterUnlocks;
    backGroundIndex = std::clamp(backGroundIndex, 0, MaxLevel - 1);
    for (int* count : {&coins, &TotalScore, &HighScore, &WeeklyScore}) *count = std::max(*count, 0);
    // Comes last because it needs the flags at their full length and the level within its bounds.
    RaiseFullLevel();
}

bool Dance_BrusherProfile::HasSeenTip(int id) const {
    const auto index = static_cast<std::size_t>(id);
    // An id beyond the list counts as not seen, so tips added later need no change to old records.
    return index < tutorialViewed.size() && tutorialViewed[index] == 1;
}

void Dance_BrusherProfile::NoteTip(int id) {
    const auto index = static_cast<std::size_t>(id);
    tutorialViewed.resize(std::max(tutorialViewed.size(), index + 1));
    tutorialViewed[index] = 1;
}

bool Dance_BrusherProfile::RaiseFullLevel() {
    // At the top level the flags stay set. Below it one missing reward is enough to stay.
    if (Progress.level >= MaxLevel || std::ranges::count(Progress.rewards, 0) > 0) return false;
    ++Progress.level;
    // The new level starts without rewards, so a second call right after this one changes nothing.
    std::ranges::fill(Progress.rewards, 0);
    return true;
}

CharacterLook Dance_BrusherProfile::GetLook() const {
    // A list that has not been through Limit may be too short; a missing option counts as 0.
    const auto at = [this](Option option) { return option < CharacterOptions.size() ? CharacterOptions[option] : 0; };
    return {.IsBoy = at(BodyType) != 0,
            .HairStyle = std::clamp(at(HairStyle), 0, CharacterLook::HairStyleCount - 1),
            .Hair = ColorAt(LookColors::Hair, at(HairColor)),
            .Skin = ColorAt(LookColors::Skin, at(SkinColor)),
            .Eyes = ColorAt(LookColors::Eyes, at(EyeColor)),
            .Top = ColorAt(LookColors::Top, at(TopColor)),
            .Bottom = ColorAt(LookColors::Bottom, at(BottomColor)),
            .Logo = std::min(at(ShirtLogo), CharacterLook::LogoCount - 1),
            .Photo = at(HasPhoto) == 1 ? profileImage : Sprite()};
}

void Dance_BrusherProfile::RandomiseAppearance(Random& random) {
    // The values follow the order of Option, so a new option must be added at the same place here.
    // The two fixed zeros are HasPhoto and Object: a random look shows no photo.
    CharacterOptions = {random.Range(0, 2),
                        random.Range(0, 6),
                        random.Range(0, 6),
                        random.Range(0, 2),
                        random.Range(0, 6),
                        random.Range(0, 6),
                        random.Range(0, 2),
                        0,
                        0,
                        random.Range(0, 6)};
}

bool Dance_BrusherProfile::Owns(Goods kind, int item) const {
    const std::vector<int> items = ReadItems(characterUnlocks[static_cast<std::size_t>(kind)]);
    // Moves are listed by number, the other goods as flags by place. In "0|1|2|3" move 2 is known
    // because a 2 occurs; in "1|1|0" item 2 is not owned because the third flag is 0.
    if (kind == Goods::Moves) return std::ranges::find(items, item) != items.end();
    return static_cast<std::size_t>(item) < items.size() && items[static_cast<std::size_t>(item)] == 1;
}

std::vector<int> Dance_BrusherProfile::GetMoves() const {
    std::vector<int> moves = ReadItems(characterUnlocks[static_cast<std::size_t>(Goods::Moves)]);
    // Numbers outside 0 to 11 may stand in a stored record but have no move to show.
    std::erase_if(moves, [](int move) { return move < 0 || move >= MoveCount; });
    return moves;
}

bool Dance_BrusherProfile::Buy(const Prices& prices, Goods kind, int item) {
    const int price = GetPrice(prices, kind, item);
    if (coins < price) return false;
    std::string& text = characterUnlocks[static_cast<std::size_t>(kind)];
    std::vector<int> items = ReadItems(text);
    if (kind == Goods::Moves) {
        items.push_back(item);
    } else {
        // The list grows if the item lies beyond its end. Item 7 turns "1|1|1|1|1|1|0|0|0" into
        // "1|1|1|1|1|1|0|1|0", while move 5 is appended: "0|1|2|3|5".
        items.resize(std::max(items.size(), static_cast<std::size_t>(item) + 1));
        items[static_cast<std::size_t>(item)] = 1;
    }
    text = fmt::format("{}", fmt::join(items, "|"));
    coins -= price;
    return true;
}

void Dance_BrusherProfile::RegisterGameSession(int score, const std::array<int, SideCount>& seconds, int newCoins,
                                               WallTime now) {
    // Must come before CountInterval, which can set lastInterval to now; last week's points would
    // then pass for this week's and be added to.
    WeeklyScore = GetWeeklyScore(now) + score;
    CountInterval(now);
    HighScore = std::max(HighScore, score);
    TotalScore += score;
    // The bonus for a new level is not included; GetLevelUpReward tells it to whoever pays it out.
    coins += newCoins;
    ++Games;
    for (std::size_t side = 0; side < seconds.size(); ++side) {
        BrushTimes[side] += seconds[side];
        if (seconds[side] > LongSide) ++numBrushes[side];
    }
    // The side with the least time decides for the whole dance, so one neglected side is enough to
    // miss both marks.
    const int least = std::ranges::min(seconds);
    if (least > LongEverySide) ++numAllBrush;
    goodBrush = least > LongSide;

    SideTimes::Seconds sides{};
    std::ranges::copy(seconds, sides.begin());
    const LevelRules::Outcome outcome =
        Rules().Book(Progress, {.SideSeconds = sides, .AllSeconds = SideTimes::Sum(sides)}, now);
    levelUp = outcome.HasLevelRisen;
    newRewards = Rules().OfGoals(outcome.NewRewards);
}

void Dance_BrusherProfile::RegisterMultiplayerResult(bool playerVictory) {
    // Place 0 counts the wins, place 1 the losses.
    ++WinLoss[playerVictory ? 0 : 1];
    wonLastBattle = playerVictory;
    ++multiplayerGames;
}

int Dance_BrusherProfile::GetWeeklyScore(WallTime now) const {
    // Also a dance that was too short for a brushing has its points.
    const WallTime last = std::max(Progress.lastBrushDay, lastInterval);
    const bool isOld = DateTimeExtensions::Vestrin_IsDateFromLastWeek(DayOf(now), DayOf(last));
    // Nothing is reset here; the stored score is replaced when the next dance is booked.
    return isOld ? 0 : WeeklyScore;
}

// Up to three dances belong to one time of the day.
void Dance_BrusherProfile::CountInterval(WallTime now) {
    // lastInterval is the start of the interval, not the latest dance. After one at 8:00, another
    // at 13:59 still belongs to it, and one at 14:00 starts anew with a count of 1. A new day does
    // so too, even minutes after midnight. From the fourth dance on the count stays at 3.
    if (now - lastInterval >= Interval || DayOf(now) != DayOf(lastInterval)) {
        lastInterval = now;
        intervalPlayCount = 0;
    }
    intervalPlayCount = std::min(intervalPlayCount + 1, 3);
}

int Dance_BrusherProfile::GetLevelUpReward(int level) {
    // Level 2 gets the first entry, 50, and level 14 the last, 500; the levels above it get 500 as
    // well.
    const int index = std::clamp(level - 2, 0, static_cast<int>(LevelUpBonus.size()) - 1);
    return LevelUpBonus[static_cast<std::size_t>(index)];
}

}  // namespace App
