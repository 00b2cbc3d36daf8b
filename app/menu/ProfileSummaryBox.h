/*
 * Declares the box for one child's week, which keeps its own summary and reports a tap through
 * Selected.
 */
#pragma once

#include <array>
#include <string>

#include "app/account/BrushingReports.h"
#include "engine/core/Event.h"
#include "engine/graphics/Color.h"
#include "engine/ui/Widget.h"

namespace Engine {
class Image;
}

namespace App {

// How a child has brushed in this week, in a few words and seven faces.
class ProfileSummaryBox final : public Widget {
public:
    static constexpr float Height = 330;

    ProfileSummaryBox(WeekSummary::profile summary, WallTime weekStart, Color border)
        : summary(std::move(summary)), weekStart(weekStart), border(border) {}

    Event<std::string> Selected;

    const std::string& GetProfileName() const { return summary.name; }
    void SetBorderColour(Color color);
    void HighlightProfile(bool isHighlighted);

    void OnCreated() override;

private:
    const WeekSummary::profile summary;
    const WallTime weekStart;
    // The frame's first tint only; SetBorderColour changes the frame and leaves this as it is.
    Color border;
    // Null until OnCreated, so neither setter may be called before that.
    Image* frame = nullptr;
    Image* highlight = nullptr;
};

}  // namespace App
