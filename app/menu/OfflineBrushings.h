#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "app/account/BrushingReports.h"

namespace App {

// Brushings that brushes have recorded alone and nobody has claimed yet. The backend lists them like
// those of a child, under a name made of "offline-" and the brush's id.
class OfflineBrushings {
public:
    static bool IsOfflineName(std::string_view name);
    static std::string BrushOf(std::string_view name);  // its id, in upper case

    // Adds what a week's summary says of them.
    void Add(const WeekSummary& week);

    struct OfBrush {
        std::string Name;
        int TimesBrushed = 0;
    };
    const std::vector<OfBrush>& All() const { return brushes; }

private:
    std::vector<OfBrush> brushes;
};

}  // namespace App
