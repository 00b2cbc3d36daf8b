/*
 * Shows adults their brushing results as a scrolling list of cards. Each question to the backend
 * hangs on a card as Ask, and its answer comes back to one of the Answered methods, which goes
 * through Take: that clears the card for new content or, on failure, has the question asked again
 * later. The report fills two cards, times and sides, so sides has no question of its own.
 * Everything is asked anew after an upload and when the day changes.
 */
#include "app/menu/AdultResults.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>

#include "app/account/MX_AdultAPIHandler.h"
#include "app/menu/BarChartController.h"
#include "app/menu/GraphController.h"
#include "app/menu/Row.h"
#include "app/shell/Chronos.h"
#include "app/shell/CorporateColors.h"
#include "app/shell/Sdk.h"
#include "app/shell/Texts.h"
#include "app/shell/TimeTexts.h"
#include "app/shell/WallClock.h"
#include "engine/core/TimeText.h"
#include "engine/core/Waits.h"
#include "engine/ui/Look.h"
#include "engine/ui/ScrollView.h"

namespace App {

namespace {

using Orientation = BarChartController::Orientation;

constexpr float Margin = 30;
constexpr float TitleHeight = 90;
// Used both to build the advice card and to take its height off the list when it is hidden; the
// two must agree.
constexpr float AdviceHeight = 330;
constexpr float CardGap = 20;
constexpr int ReportDays = 14;
constexpr const char* NoData = "_AdultResults_NoData";
constexpr const char* Unavailable = "_AdultResults_Unavailable";

std::string Percent(float share) {
    // Shares outside 0 to 1 are written as the nearest end, so 1.2 gives 100%; 0.456 is rounded to
    // 46%.
    return fmt::format("{:.0f}%", std::clamp(share, 0.0f, 1.0f) * 100);
}

std::string TimeText(float seconds) {
    // Drops fractions of a second: 119.9 is written as 119 seconds.
    return LengthText(static_cast<int>(seconds));
}

std::string DayText(WallTime day) {
    return Format().Date(std::chrono::year_month_day(std::chrono::floor<std::chrono::days>(day)));
}

// The backend's own text is English.
Wording TextOf(const BrushingAdvice& advice) {
    static constexpr std::pair<std::string_view, const char*> texts[] = {
        {"brush_twice", "_AdultResults_Advice_BrushTwice"},
        {"all_sides", "_AdultResults_Advice_AllSides"},
        {"two_minutes", "_AdultResults_Advice_TwoMinutes"},
    };
    // A code from the table gets the app's translated text; an unknown one still shows the
    // backend's sentence rather than nothing.
    const auto found = std::ranges::find(texts, advice.code, [](const auto& text) { return text.first; });
    return found != std::end(texts) ? Key(found->second) : Wording(advice.sample_text);
}

MX_AdultAPIHandler& Backend() {
    return *MX_AdultAPIHandler::Instance();
}

void PutNumber(Box& card, const std::string& number, Wording below) {
    TextStyle large = Texts::Title;
    large.Size = 110;
    card.Put<Label>(Part({{0, 0.45f}, {1, 0.55f}}), number, large, Palette::Leaf).FitBetween(40, 110);
    card.Put<Label>(Part({{0, 0}, {1, 0.45f}}), std::move(below), Texts::Centered).FitBetween(28, 34);
}

}  // namespace

void AdultResults::OnCreated() {
    Put<Image>(Fill(), Palette::Mist);
    Put<Label>(Row(40, 100, 160), Key("_AdultResults_Header"), Texts::Title).FitBetween(32, 64);
    ScrollView& view = Put<ScrollView>(Fill({.Left = Margin, .Right = Margin, .Top = 170}));
    list = &view.Content();
    Box& top = list->Put<Box>(Row(0, 330));
    const auto putHalf = [&top](float from, const char* title) {
        Image& sheet = PutPanel(top, Part({{from, 0}, {0.5f, 1}}, 10));
        return FillCard(sheet, title, {.Left = 20, .Bottom = 20, .Right = 20, .Top = TitleHeight});
    };
    streak = putHalf(0, "_AdultResults_Streak");
    points = putHalf(0.5f, "_AdultResults_Points");
    // Where the next card begins: the top row's 330 and a gap of 20. PutCard moves it on, so the
    // order of the calls is the order on the page. After the advice it stands at 2200.
    length = 350;
    times = PutCard("_AdultResults_Times", 420);
    sides = PutCard("_AdultResults_Sides", 400);
    comparison = PutCard("_AdultResults_Comparison", 620);
    advice = PutCard("_AdultResults_Advice", AdviceHeight);
    ShowAdvice(true);

    // The questions are set once the cards are complete, since assigning a card from FillCard or
    // PutCard replaces it as a whole.
    streak.Ask = [this] { Backend().GetBrushStreakData(Receiver(this, &AdultResults::StreakAnswered)); };
    points.Ask = [this] { Backend().GetRewardStatus(Receiver(this, &AdultResults::PointsAnswered)); };
    times.Ask = [this] {
        // Both ends count, so 13 days back and today make 14. The range is worked out at each call
        // and thus moves on with the day. Ten characters are the length of a date like 2026-03-14.
        const DateRange days{ToWallText(Today() - std::chrono::days(ReportDays - 1)).substr(0, 10),
                             ToWallText(Today()).substr(0, 10)};
        Backend().GetBrushDataReport({days, days, days, days}, Receiver(this, &AdultResults::ReportAnswered));
    };
    comparison.Ask = [this] { Backend().GetBenchmarkData(Receiver(this, &AdultResults::BenchmarkAnswered)); };
    advice.Ask = [this] { Backend().GetUserRecommendations(Receiver(this, &AdultResults::AdviceAnswered)); };
    AskForAll();
    Sdk().SessionUploaded.Add(this, [this] { pause.Start(1s, [this] { AskForAll(); }); });
}

// Somebody may leave them open overnight.
void AdultResults::OnFrame() {
    // AskForAll notes the day when it asks and not when the answers come, so a new day leads to
    // one round of questions and not one in each frame.
    if (Today() != shownDay) AskForAll();
}

void AdultResults::AskForAll() {
    shownDay = Today();
    for (const Card* card : {&streak, &points, &times, &comparison, &advice}) card->Ask();
}

AdultResults::Card AdultResults::FillCard(const Image& sheet, const char* title, const Borders& inner) {
    sheet.Put<Label>(Along(Anchor::Top, TitleHeight, 10), Key(title), Texts::Heading).FitBetween(28, 44);
    Box& room = sheet.Put<Box>(Fill(inner));
    // Fills the same room as the content that Renew puts in later; an empty wording keeps it out
    // of sight.
    Label& note = room.Put<Label>(Fill(), Wording(), Texts::Centered);
    note.FitBetween(28, 36);
    return {.Room = &room, .Note = &note};
}

AdultResults::Card AdultResults::PutCard(const char* title, float height) {
    Image& sheet = PutPanel(*list, Row(length, height, 10));
    length += height + CardGap;
    return FillCard(sheet, title, {.Left = 36, .Bottom = 30, .Right = 36, .Top = TitleHeight + 10});
}

// Makes room for a fresh answer: the old content goes, the note is blanked and an empty box takes
// its place. Content can be used right after this.
Box& AdultResults::Card::Renew() {
    if (Content) Content->Object().Destroy();
    Note->SetText(Wording());
    Box& content = Room->Put<Box>(Fill());
    Content = content;
    return content;
}

void AdultResults::Card::Miss() const {
    // Figures that are already there stay when a later question fails; only a card that never had
    // an answer says so.
    if (!Content) Note->SetText(Key(Unavailable));
}

// The common way in for an answer. With a value, the card is renewed and the value returned for
// the caller to draw. Without one, the result is null, the card keeps what it has, and the
// question is repeated after ten seconds, and again after each further failure.
template <typename T>
const T* AdultResults::Take(Card& card, const Reply<T>& reply) {
    if (reply.Value()) {
        card.Renew();
    } else {
        card.Miss();
        StartRoutine(AskAgain(card));
    }
    return reply.Value();
}

// Holds the card by reference across the wait, so it has to be one of the widget's members and
// never a local copy.
Task<> AdultResults::AskAgain(const Card& card) {
    co_await GameTime(10s);
    card.Ask();
}

void AdultResults::StreakAnswered(const Reply<BrushStreakInfo>& reply) {
    if (const BrushStreakInfo* info = Take(streak, reply)) {
        PutNumber(*streak.Content, std::to_string(info->days_current_streak),
                  Key("_AdultResults_Best").With("%#DAYS#%", std::to_string(info->days_best_streak)));
    }
}

void AdultResults::PointsAnswered(const Reply<PointsBalance>& reply) {
    if (const PointsBalance* balance = Take(points, reply)) {
        PutNumber(*points.Content, std::to_string(balance->points), Format().Euros(balance->euros, 2));
    }
}

void AdultResults::ReportAnswered(const Reply<BrushReport>& reply) {
    const BrushReport* report = Take(times, reply);
    // Take has already arranged for the report to be asked again through times, so sides needs
    // only its note.
    if (report == nullptr) return sides.Miss();
    Box& room = sides.Renew();
    // Has to return before ShowTimes, which reads the first and the last day. Both cards are
    // renewed by now, so old bars don't stay behind the note.
    if (report->durations.empty()) {
        for (const Card* card : {&times, &sides}) card->Note->SetText(Key(NoData));
        return;
    }
    ShowTimes(report->durations);
    std::vector<BarChartController::Bar> bars;
    for (const auto& [name, share] :
         {std::pair("_AdultResults_Up", report->coverage.up), std::pair("_AdultResults_Down", report->coverage.down),
          std::pair("_AdultResults_Left", report->coverage.left),
          std::pair("_AdultResults_Right", report->coverage.right)}) {
        bars.push_back({Key(name), share, Percent(share), CorporateColors::ZendaRebrandColours::blue});
    }
    room.Put<BarChartController>(Fill(), Orientation::VERTICAL, std::move(bars));
}

void AdultResults::ShowTimes(const std::vector<BrushReport::BrushReportDurations>& days) {
    // The upper edge is a day with two whole brushings, or the longest one, in whole minutes.
    int longest = 2 * Chronos::GetPlayTime();
    for (const auto& day : days) longest = std::max(longest, day.am + day.pm);
    // Rounds up to whole minutes: a longest day of 250 seconds gives (250 + 59) / 60 * 60 = 300,
    // while 240 stays 240. No day can therefore rise above the edge.
    const auto most = static_cast<float>((longest + 59) / 60 * 60);
    std::vector<float> brushed;
    for (const auto& day : days) brushed.push_back(static_cast<float>(day.am + day.pm) / most);
    GraphController& graph =
        times.Content->Put<GraphController>(Fill({.Left = 130, .Bottom = 70, .Right = 60, .Top = 20}));
    for (const float height : {0.0f, 0.5f, 1.0f}) {
        graph.Put<Image>(Part({{0, height}, {1, 0}}, {.Bottom = -2, .Top = -2}), Palette::Mist);
    }
    graph.SetupAxis(GraphController::Axis::Vertical, std::array{TimeText(0), TimeText(most / 2), TimeText(most)});
    graph.SetupAxis(GraphController::Axis::Horizontal,
                    std::array{DayText(days.front().date), DayText(days.back().date)});
    graph.SetLine(std::move(brushed), CorporateColors::ZendaRebrandColours::orange);
}

void AdultResults::BenchmarkAnswered(const Reply<BenchmarkResponse>& reply) {
    const BenchmarkResponse* habits = Take(comparison, reply);
    if (habits == nullptr) return;
    std::vector<BarChartController::Bar> bars;
    // The member pointer picks the same figure from the user's average and the community's, so one
    // call makes the pair of bars.
    const auto add = [&](const char* name, std::optional<float> BenchmarkResponse::BenchmarkStats::* value, float whole,
                         std::string (*write)(float)) {
        const std::optional<float> own = habits->user_average.*value;
        const std::optional<float> all = habits->community_average.*value;
        if (!own && !all) return;
        // Both bars share one scale that grows with the larger value. With a whole of 2, an own
        // 1.5 and the others' 2.5, the bars are 0.6 and 1 long.
        const float longest = std::max({whole, own.value_or(0), all.value_or(0)});
        // If only the own figure is missing, an empty bar with a dash holds its place above that
        // of the others.
        bars.push_back({Key(name), own.value_or(0) / longest, own ? write(*own) : "–",
                        CorporateColors::ZendaRebrandColours::green});
        if (all) bars.push_back({Key("_AdultResults_Others"), *all / longest, write(*all), Palette::Stone});
    };
    using Stats = BenchmarkResponse::BenchmarkStats;
    add("_AdultResults_Frequency", &Stats::frequency, 2, [](float times) { return Format().Number(times, 1); });
    add("_AdultResults_Duration", &Stats::duration, static_cast<float>(Chronos::GetPlayTime()), TimeText);
    add("_AdultResults_Coverage", &Stats::coverage, 1, Percent);
    if (bars.empty()) return comparison.Note->SetText(Key(NoData));
    comparison.Content->Put<BarChartController>(Fill(), Orientation::HORIZONTAL, std::move(bars));
}

// It is the last card of the list.
void AdultResults::ShowAdvice(bool isThere) {
    // The room's parent is the whole panel, so the title is hidden along with the advice.
    advice.Room->Object().Parent()->SetActive(isThere);
    // With the card, the content is 2200 + 30 = 2230 high; without it, 2200 - 330 - 20 + 30 =
    // 1880, so no empty space is left to scroll through.
    const float end = isThere ? length : length - AdviceHeight - CardGap;
    list->Object().GetAbove<ScrollView>()->SetContentSize({0, end + Margin});
}

void AdultResults::AdviceAnswered(const Reply<std::vector<BrushingAdvice>>& reply) {
    constexpr std::size_t most = 3;
    if (Take(advice, reply) == nullptr) return;
    // A copy, because the reply is read-only and the sorting changes the order.
    std::vector<BrushingAdvice> all = *reply.Value();
    ShowAdvice(!all.empty());
    // The smallest priority number comes first; the order among equal ones isn't fixed.
    std::ranges::sort(all, {}, &BrushingAdvice::priority);
    for (std::size_t i = 0; i < std::min(all.size(), most); ++i) {
        advice.Content
            ->Put<Label>(Part({{0, 1 - static_cast<float>(i + 1) / most}, {1, 1.0f / most}}), TextOf(all[i]),
                         Texts::Body)
            .FitBetween(28, 36);
    }
}

}  // namespace App
