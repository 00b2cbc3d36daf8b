#include "app/menu/AdultResults.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>

#include "app/account/MX_AdultAPIHandler.h"
#include "app/menu/BarChartController.h"
#include "app/menu/GraphController.h"
#include "app/menu/Row.h"
#include "app/shell/AppStartHook.h"
#include "app/shell/Chronos.h"
#include "app/shell/CorporateColors.h"
#include "app/shell/Texts.h"
#include "app/shell/WallClock.h"
#include "engine/core/TimeText.h"
#include "engine/ui/Look.h"
#include "engine/ui/ScrollView.h"

namespace App {

namespace {

using Orientation = BarChartController::Orientation;

constexpr float Margin = 30;
constexpr float TitleHeight = 90;
constexpr int ReportDays = 14;

std::string Percent(float share) {
    return fmt::format("{:.0f}%", std::clamp(share, 0.0f, 1.0f) * 100);
}

std::string TimeText(float seconds) {
    const auto whole = static_cast<int>(seconds);
    return fmt::format("{}:{:02}", whole / 60, whole % 60);
}

std::string DayText(WallTime day) {
    return Format().Date(std::chrono::year_month_day(std::chrono::floor<std::chrono::days>(day)));
}

void PutNothing(Box& card) {
    card.Put<Label>(Fill(), Key("_AdultResults_NoData"), Texts::Centered).FitBetween(28, 36);
}

// The backend's own text is English.
Wording TextOf(const BrushingAdvice& advice) {
    static constexpr std::pair<std::string_view, const char*> texts[] = {
        {"brush_twice", "_AdultResults_Advice_BrushTwice"},
        {"all_sides", "_AdultResults_Advice_AllSides"},
        {"two_minutes", "_AdultResults_Advice_TwoMinutes"},
    };
    const auto found = std::ranges::find(texts, advice.code, [](const auto& text) { return text.first; });
    return found != std::end(texts) ? Key(found->second) : Wording(advice.sample_text);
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
    const auto putHalf = [&top](float from, const char* title) -> Box& {
        Image& sheet = PutPanel(top, Part({{from, 0}, {0.5f, 1}}, 10));
        sheet.Put<Label>(Along(Anchor::Top, TitleHeight, 10), Key(title), Texts::Heading).FitBetween(28, 44);
        return sheet.Put<Box>(Fill({.Left = 20, .Bottom = 20, .Right = 20, .Top = TitleHeight}));
    };
    streak = &putHalf(0, "_AdultResults_Streak");
    points = &putHalf(0.5f, "_AdultResults_Points");
    length = 350;
    times = &PutCard("_AdultResults_Times", 420);
    sides = &PutCard("_AdultResults_Sides", 400);
    comparison = &PutCard("_AdultResults_Comparison", 620);
    advice = &PutCard("_AdultResults_Advice", 330);
    view.SetContentSize({0, length + Margin});

    MX_AdultAPIHandler& backend = *MX_AdultAPIHandler::Instance();
    const DateRange days{ToWallText(Today() - std::chrono::days(ReportDays - 1)).substr(0, 10),
                         ToWallText(Today()).substr(0, 10)};
    backend.GetBrushStreakData(Receiver(this, &AdultResults::StreakAnswered));
    backend.GetRewardStatus(Receiver(this, &AdultResults::PointsAnswered));
    backend.GetBrushDataReport({days, days, days, days}, Receiver(this, &AdultResults::ReportAnswered));
    backend.GetBenchmarkData(Receiver(this, &AdultResults::BenchmarkAnswered));
    backend.GetUserRecommendations(Receiver(this, &AdultResults::AdviceAnswered));
}

Box& AdultResults::PutCard(const char* title, float height) {
    Image& sheet = PutPanel(*list, Row(length, height, 10));
    length += height + 20;
    sheet.Put<Label>(Along(Anchor::Top, TitleHeight, 10), Key(title), Texts::Heading).FitBetween(28, 44);
    return sheet.Put<Box>(Fill({.Left = 36, .Bottom = 30, .Right = 36, .Top = TitleHeight + 10}));
}

void AdultResults::StreakAnswered(const Reply<BrushStreakInfo>& reply) {
    if (!reply.Value()) return PutNothing(*streak);
    PutNumber(*streak, std::to_string(reply.Value()->days_current_streak),
              Key("_AdultResults_Best").With("%#DAYS#%", std::to_string(reply.Value()->days_best_streak)));
}

void AdultResults::PointsAnswered(const Reply<PointsBalance>& reply) {
    if (!reply.Value()) return PutNothing(*points);
    PutNumber(*points, std::to_string(reply.Value()->points),
              AppStartHook::Current().GetCurrencyFormattedString(reply.Value()->euros, 2));
}

void AdultResults::ReportAnswered(const Reply<BrushReport>& reply) {
    const BrushReport* report = reply.Value();
    if (report == nullptr || report->durations.empty()) {
        PutNothing(*times);
        return PutNothing(*sides);
    }
    // Twice the wanted time, as on a day with two brushings, reaches the upper edge.
    const auto most = static_cast<float>(2 * Chronos::GetPlayTime());
    std::vector<float> brushed;
    for (const auto& day : report->durations) brushed.push_back(static_cast<float>(day.am + day.pm) / most);
    GraphController& graph = times->Put<GraphController>(Fill({.Left = 130, .Bottom = 70, .Right = 60, .Top = 20}));
    for (const float height : {0.0f, 0.5f, 1.0f}) {
        graph.Put<Image>(Part({{0, height}, {1, 0}}, {.Bottom = -2, .Top = -2}), Palette::Mist);
    }
    graph.SetupAxis(GraphController::Axis::Vertical, std::array{TimeText(0), TimeText(most / 2), TimeText(most)});
    graph.SetupAxis(GraphController::Axis::Horizontal,
                    std::array{DayText(report->durations.front().date), DayText(report->durations.back().date)});
    graph.SetLine(std::move(brushed), CorporateColors::ZendaRebrandColours::orange);

    std::vector<BarChartController::Bar> bars;
    for (const auto& [name, share] :
         {std::pair("_AdultResults_Up", report->coverage.up), std::pair("_AdultResults_Down", report->coverage.down),
          std::pair("_AdultResults_Left", report->coverage.left),
          std::pair("_AdultResults_Right", report->coverage.right)}) {
        bars.push_back({Key(name), share, Percent(share), CorporateColors::ZendaRebrandColours::blue});
    }
    sides->Put<BarChartController>(Fill(), Orientation::VERTICAL, std::move(bars));
}

void AdultResults::BenchmarkAnswered(const Reply<BenchmarkResponse>& reply) {
    if (!reply.Value()) return PutNothing(*comparison);
    const auto& [own, all] = std::tie(reply.Value()->user_average, reply.Value()->community_average);
    const auto wanted = static_cast<float>(Chronos::GetPlayTime());
    std::vector<BarChartController::Bar> bars;
    const auto add = [&bars](const char* name, float share, std::string value, float others, std::string otherValue) {
        bars.push_back({Key(name), share, std::move(value), CorporateColors::ZendaRebrandColours::green});
        bars.push_back({Key("_AdultResults_Others"), others, std::move(otherValue), Palette::Stone});
    };
    add("_AdultResults_Frequency", own.frequency / 2, fmt::format("{:.1f}", own.frequency), all.frequency / 2,
        fmt::format("{:.1f}", all.frequency));
    add("_AdultResults_Duration", own.duration / wanted, TimeText(own.duration), all.duration / wanted,
        TimeText(all.duration));
    add("_AdultResults_Coverage", own.coverage, Percent(own.coverage), all.coverage, Percent(all.coverage));
    comparison->Put<BarChartController>(Fill(), Orientation::HORIZONTAL, std::move(bars));
}

void AdultResults::AdviceAnswered(const Reply<std::vector<BrushingAdvice>>& reply) {
    constexpr std::size_t most = 3;
    if (!reply.Value() || reply.Value()->empty()) return PutNothing(*advice);
    std::vector<BrushingAdvice> all = *reply.Value();
    std::ranges::sort(all, {}, &BrushingAdvice::priority);
    for (std::size_t i = 0; i < std::min(all.size(), most); ++i) {
        advice
            ->Put<Label>(Part({{0, 1 - static_cast<float>(i + 1) / most}, {1, 1.0f / most}}), TextOf(all[i]),
                         Texts::Body)
            .FitBetween(28, 36);
    }
}

}  // namespace App
