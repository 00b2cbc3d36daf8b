/*
 * Draws the week's best places and below them the child's own row. Sorted prepares a board: it
 * brings the list to PlaceCount rows and works in the own score, which may be higher than the one
 * listed. OnCreated draws what board and scoreName hold at that moment, so both have to be set by
 * then.
 */
#include "games/frame/Leaderboard.h"

#include <algorithm>

#include "app/shell/DateTimeExtensions.h"
#include "app/shell/DayNames.h"
#include "app/shell/Texts.h"
#include "app/shell/WallClock.h"
#include "games/frame/SortStably.h"

namespace App {

namespace {

// 27 Dec
Wording DayAndMonth(std::chrono::local_days day) {
    const std::chrono::year_month_day date(day);
    // Month 12 takes entry 11, as the keys count from 0.
    return Key("_Calendar_DayAndMonth")
        .With("%#MONTH#%", Key(ShortMonthInDateKeys[static_cast<unsigned>(date.month()) - 1]))
        .With("%#DAY#%", std::to_string(static_cast<unsigned>(date.day())));
}

}  // namespace

Leaderboard::Board Leaderboard::Sorted(std::vector<Row> places, Row own) {
    // A short list is filled up with empty rows, and a long one loses its end.
    places.resize(PlaceCount);
    bool isListed = false;
    for (Row& row : places) {
        if (row.Name != own.Name) continue;
        // With 120 in the list and an own score of 150, the row shows 150.
        row.Score = std::max(row.Score, own.Score);
        isListed = true;
    }
    // The last place is taken for the lowest, so the list has to come sorted. With 40 there, an
    // own 55 replaces it and is then sorted upwards; an own 40 does not get in.
    if (!isListed && own.Score > places.back().Score) places.back() = own;
    SortStably(places, [](const Row& a, const Row& b) { return a.Score > b.Score; });
    return {std::move(places), std::move(own)};
}

void Leaderboard::OnCreated() {
    using namespace DateTimeExtensions;
    Image& sheet = PutPanel(*this, Fill(30));
    const Wording week = Wording("%1 - %2")
                             .With("%1", DayAndMonth(Vestrin_StartOfWeek(Today())))
                             .With("%2", DayAndMonth(Vestrin_EndOfWeek(Today())));
    sheet.Put<Label>(Along(Anchor::Top, 70, 24), week, Texts::Heading).FitBetween(28, 44);
    Box& rows = sheet.Put<Box>(Fill({.Left = 40, .Bottom = 30, .Right = 40, .Top = 110}));
    const Place head = Part({{0, 11.0f / 12}, {1, 1.0f / 12}});
    Box& header = rows.Put<Box>(head);
    header.Put<Label>(Part({{0.15f, 0}, {0.5f, 1}}), Key("_GenericText_Name"), TextStyle{.Size = 34, .IsBold = true})
        .FitBetween(28, 34);
    header
        .Put<Label>(Part({{0.65f, 0}, {0.32f, 1}}), scoreName,
                    TextStyle{.Size = 34, .IsBold = true, .Alignment = TextAlignment::Right})
        .FitBetween(28, 34);
    for (int line = 0; line < static_cast<int>(PlaceCount); ++line) {
        const Row& row = board.Places[static_cast<std::size_t>(line)];
        PutRow(rows, line, std::to_string(line + 1), row, row == board.Own);
    }
    PutRow(rows, PlaceCount, Text("_Leaderboard_You"), board.Own, true);
}

void Leaderboard::PutRow(Ground sheet, int line, const std::string& place, const Row& row, bool isOwn) {
    const float height = 1.0f / 12;
    Image& ground = sheet.Put<Image>(Part({{0, height * static_cast<float>(10 - line)}, {1, height}}, 3),
                                     Shapes::Rounded(24), isOwn ? Palette::Sun : Palette::Mist);
    ground.Put<Label>(Part({{0.01f, 0}, {0.14f, 1}}), place, Texts::Centered).FitBetween(28, 36);
    // An empty place keeps its ground and its number.
    if (row.Score == 0) return;
    Label& name = ground.Put<Label>(Part({{0.17f, 0}, {0.48f, 1}}), row.Name, Texts::Body);
    name.FitBetween(28, 38);
    name.Shorten();
    ground
        .Put<Label>(Part({{0.65f, 0}, {0.32f, 1}}), Format().Number(row.Score),
                    TextStyle{.Size = 38, .IsBold = true, .Alignment = TextAlignment::Right})
        .FitBetween(28, 38);
}

}  // namespace App
