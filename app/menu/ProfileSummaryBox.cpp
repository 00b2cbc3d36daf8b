/*
 * Draws one child's week: avatar and name on the left, average time and number of brushings beside
 * them, and a row of day pictures below. The numbers come from the summary given to the
 * constructor, the avatar and colours from the profile of the same name in GameData. One button
 * covers the box and raises Selected with that name. The frame and highlight made in OnCreated are
 * what the two setters change afterwards.
 */
#include "app/menu/ProfileSummaryBox.h"

#include "app/menu/DayLook.h"
#include "app/profiles/GameData.h"
#include "app/shell/DayNames.h"
#include "app/shell/WallClock.h"
#include "engine/ui/Look.h"
#include "engine/ui/SameSize.h"

namespace App {

void ProfileSummaryBox::OnCreated() {
    // A name without a profile falls back to a default BrusherProfile, so the avatar and colours
    // below have something to read.
    const BrusherProfile* child = GameData::Instance()->GetProfileFromName(summary.name);
    const BrusherProfile shown = child != nullptr ? *child : BrusherProfile();

    PutPanel(*this, Fill(6));
    frame = &Put<Image>(Fill(6), Shapes::Frame(40, 8), border);
    highlight = &Put<Image>(Fill(6), Shapes::Rounded(40), Palette::Sun.WithAlpha(0.4f));
    // Only after highlight has been set: HighlightProfile goes through that pointer.
    HighlightProfile(false);
    Button& button = Put<Button>(Fill());
    button.Clicked.Add(this, [this] { Selected.Raise(summary.name); });

    Image& ball =
        button.Put<Image>(At(Anchor::TopLeft, {34, -30}, {190, 190}), Shapes::Circle(), shown.GetMainColour());
    ball.Put<Image>(Fill(), AppSystem::GetProfileAvatar(shown.avatarIndex));
    Image& plate =
        button.Put<Image>(At(Anchor::TopLeft, {24, -236}, {210, 64}), Shapes::Rounded(32), shown.GetNameTagColour());
    PutName(plate, Fill({.Left = 14, .Right = 14}), summary.name, 36);

    // Two numbers side by side, and the week below.
    SameSize captions;
    SameSize numbers;
    const auto putNumber = [&](float from, float to, const char* key, const Wording& value) {
        // The first column starts at 256 to clear the avatar, which ends at 34 + 190 = 224, and
        // the name plate, which ends at 24 + 210 = 234.
        Box& column = button.Put<Box>(Part(
            {{from, 0}, {to - from, 1}}, {.Left = from == 0 ? 256.0f : 10.0f, .Bottom = 164, .Right = 20, .Top = 26}));
        captions.Fit(column.Put<Label>(Part({{0, 0.52f}, {1, 0.48f}}), Key(key), Texts::Small), 28, 32);
        numbers.Fit(column.Put<Label>(Part({{0, 0}, {1, 0.52f}}), value, Texts::Body), 28, 48);
    };
    putNumber(0, 0.62f, "_StatsPage_ProfileSelect_Summary_AverageHeader",
              MinutesText(static_cast<int>(summary.average_brushing_time.count())));
    putNumber(0.62f, 1, "_StatsPage_ProfileSelect_Summary_TimesBrushed", std::to_string(summary.times_brushed));

    const WallTime today = Today();
    Box& week = button.Put<Box>(Along(Anchor::Bottom, 130, 26));
    // Replaces the place given above. In a box of Height 330 the top inset is 160, which leaves
    // 330 - 160 - 24 = 146 for the week.
    week.SetPlace(Fill({.Left = 256, .Bottom = 24, .Right = 24, .Top = Height - 170}));
    SameSize days;
    for (std::size_t day = 0; day < DayNameKeys.size(); ++day) {
        const float width = 1.0f / static_cast<float>(DayNameKeys.size());
        Box& cell = week.Put<Box>(Part({{width * static_cast<float>(day), 0}, {width, 1}}));
        // With weekStart two days before today, days 0 to 2 may show their frequency and the later
        // ones get -1. The size check below keeps a short list from being read past its end.
        const bool isFuture = weekStart + std::chrono::days(day) > today;
        const bool isKnown = day < summary.daily_frequencies.size() && !isFuture;
        cell.Put<Image>(Part({{0, 0.34f}, {1, 0.66f}}, 3),
                        DaySprite(isKnown ? summary.daily_frequencies[day].frequency : -1))
            .KeepsAspect = true;
        TextStyle style = Texts::Small;
        style.Alignment = TextAlignment::Center;
        days.Fit(cell.Put<Label>(Part({{0, 0}, {1, 0.34f}}), Key(DayNameKeys[day]), style), 28, 30);
    }
}

// Needs OnCreated to have run, as frame is null before. The border member keeps the constructor's
// colour.
void ProfileSummaryBox::SetBorderColour(Color color) {
    frame->Tint = color;
}

void ProfileSummaryBox::HighlightProfile(bool isHighlighted) {
    highlight->Object().SetActive(isHighlighted);
}

}  // namespace App
