/*
 * Lays out one row or column for each bar, in the order of the list, and lets the bars grow to
 * their share of the longest one possible. All of it happens once, on creation, with the size the
 * widget has then.
 */
#include "app/menu/BarChartController.h"

#include <algorithm>

#include "app/shell/UIAnimator.h"
#include "engine/ui/Look.h"
#include "engine/ui/SameSize.h"

namespace App {

namespace {

constexpr float Thickness = 44;
constexpr float NameShare = 0.36f;  // of the width of a row
constexpr float ValueWidth = 130;
constexpr float TextHeight = 50;

// The values are there once the bars have grown to their length.
void Grow(const Image& bar, Vector2 size, const Label& value) {
    // Used for the growth and for the delay, so the value appears just as its bar is complete.
    constexpr float seconds = 0.6f;
    UIAnimator::ScaleToSize(bar.GetBox(), size, seconds);
    value.Object().SetActive(false);
    UIAnimator::DelayShow(value.Object(), seconds, true);
}

}  // namespace

void BarChartController::OnCreated() {
    // Names and values are fitted apart, each kind through one object that all bars share.
    SameSize names;
    SameSize values;
    // At least 1, so that an empty list doesn't divide by zero. Four bars get 0.25 each.
    const float step = 1 / static_cast<float>(std::max<std::size_t>(bars.size(), 1));
    for (std::size_t i = 0; i < bars.size(); ++i) {
        const Bar& bar = bars[i];
        const float share = std::clamp(bar.Share, 0.0f, 1.0f);
        const float place = static_cast<float>(i) * step;
        if (orientation == Orientation::HORIZONTAL) {
            // Heights count from the bottom, so the place is turned round: of four rows the first
            // starts at 0.75 and the last at 0.
            Box& row = Put<Box>(Part({{0, 1 - place - step}, {1, step}}));
            const Vector2 size = row.GetSize();
            // What name and value leave: a row 1000 wide keeps 640 beside the name, and 510
            // without the value.
            const float longest = size.X * (1 - NameShare) - ValueWidth;
            names.Fit(row.Put<Label>(Part({{0, 0}, {NameShare, 1}}, {.Right = 16}), bar.Name, Texts::Body), 28, 34);
            const Image& line = row.Put<Image>(At(Anchor::Left, {size.X * NameShare, 0}, {0, Thickness}),
                                               Shapes::Rounded(Thickness / 2), bar.Colour);
            Label& value = row.Put<Label>(At(Anchor::Right, {}, {ValueWidth, size.Y}), bar.Value, Texts::Centered);
            values.Fit(value, 28, 34);
            Grow(line, {longest * share, Thickness}, value);
        } else {
            Box& column = Put<Box>(Part({{place, 0}, {step, 1}}, {.Left = 6, .Right = 6}));
            // One text height is for the name below, one for the value above a full bar. A column
            // 500 high leaves 400; a share of 0.5 makes the bar 200 high and puts its value at
            // 250.
            const float longest = column.GetSize().Y - 2 * TextHeight;
            const float height = longest * share;
            const Image& line = column.Put<Image>(At(Anchor::Bottom, {0, TextHeight}, {Thickness, 0}),
                                                  Shapes::Rounded(Thickness / 2), bar.Colour);
            names.Fit(column.Put<Label>(Along(Anchor::Bottom, TextHeight), bar.Name, Texts::Centered), 28, 32);
            Label& value = column.Put<Label>({.AnchorMin = {0, 0},
                                              .AnchorMax = {1, 0},
                                              .Pivot = Anchor::Bottom,
                                              .Position = {0, TextHeight + height},
                                              .Size = {0, TextHeight}},
                                             bar.Value, Texts::Centered);
            values.Fit(value, 28, 32);
            Grow(line, {Thickness, height}, value);
        }
    }
}

}  // namespace App
