/*
 * Draws each line as a dot for every point and a turned bar from one point to the next, with
 * labels along the axes. Labels hang on anchors and follow the page by themselves, whereas dots
 * and bars are placed in units of the current size. SetLine therefore keeps the points, and Draw
 * makes the whole drawing anew from them whenever a line is added or OnFrame finds another size.
 */
#include "app/menu/GraphController.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <utility>

#include "engine/ui/Look.h"

namespace App {

namespace {

constexpr float Thickness = 10;
constexpr Vector2 LabelSize{190, 50};

// Where one of several things lies between 0 and 1; a single one in the middle.
float ShareOf(std::size_t index, std::size_t count) {
    // Of five things, the second lies at 1 / 4 = 0.25. A single one would divide by zero.
    return count > 1 ? static_cast<float>(index) / static_cast<float>(count - 1) : 0.5f;
}

}  // namespace

void GraphController::SetupAxis(Axis axis, std::span<const std::string> labels) {
    for (std::size_t i = 0; i < labels.size(); ++i) {
        const float share = ShareOf(i, labels.size());
        const bool isLevel = axis == Axis::Horizontal;
        const Vector2 point = isLevel ? Vector2(share, 0) : Vector2(0, share);
        TextStyle style = Texts::Small;
        style.Alignment = isLevel ? TextAlignment::Center : TextAlignment::Right;
        // On the horizontal axis the pivot moves along with the share: the first label starts at
        // the left edge and the last one ends at the right edge, so neither sticks out sideways.
        Put<Label>({.AnchorMin = point,
                    .AnchorMax = point,
                    .Pivot = isLevel ? Vector2(share, 1) : Anchor::Right,
                    .Position = isLevel ? Vector2(0, -14) : Vector2(-18, 0),
                    .Size = LabelSize},
                   labels[i], style)
            .FitBetween(28, 30);
    }
}

void GraphController::SetLine(std::vector<float> points, Color color) {
    lines.push_back({std::move(points), color});
    Draw();
}

void GraphController::OnFrame() {
    if (GetBox().GetSize() != drawnSize) Draw();
}

void GraphController::Draw() {
    // DrawLine multiplies by this size, so it has to be set before the lines are drawn.
    drawnSize = GetBox().GetSize();
    // Dots and bars are children of this box and go with it; the labels belong to the controller
    // and stay.
    if (drawing != nullptr) drawing->Object().Destroy();
    drawing = &Put<Box>(Fill());
    for (const Line& line : lines) DrawLine(line);
}

void GraphController::DrawLine(const Line& line) {
    const std::vector<float>& points = line.Points;
    const auto at = [&](std::size_t i) {
        // On a page of 400 by 200, the second of three points with the value 0.25 lies at (200,
        // 50). Values outside 0 to 1 are drawn on the edge.
        return Vector2(ShareOf(i, points.size()), std::clamp(points[i], 0.0f, 1.0f)) * drawnSize;
    };
    for (std::size_t i = 0; i < points.size(); ++i) {
        const auto put = [&](Vector2 pivot, Vector2 extent) -> Image& {
            return drawing->Put<Image>({.AnchorMin = Anchor::BottomLeft,
                                        .AnchorMax = Anchor::BottomLeft,
                                        .Pivot = pivot,
                                        .Position = at(i),
                                        .Size = extent},
                                       Shapes::Rounded(Thickness / 2), line.Shown);
        };
        put(Anchor::Center, {2 * Thickness, 2 * Thickness}).Sprite = Shapes::Circle();
        if (i + 1 == points.size()) break;
        const Vector2 way = at(i + 1) - at(i);
        // The bar starts at its point and turns about its left end: a way of (30, 40) gives a
        // length of 50 and an angle of about 53 degrees.
        put(Anchor::Left, {std::hypot(way.X, way.Y), Thickness})
            .Object()
            .Transform.SetAngle(std::atan2(way.Y, way.X) * 180 / std::numbers::pi_v<float>);
    }
}

}  // namespace App
