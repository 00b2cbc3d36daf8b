/*
 * Gathers from the weekly summaries how often each brush was used without a child, one entry for
 * each name.
 */
#include "app/menu/OfflineBrushings.h"

#include <algorithm>

#include "app/account/OfflinePrefix.h"
#include "app/shell/Namespace.h"
#include "engine/core/Text.h"

namespace App {

bool OfflineBrushings::IsOfflineName(std::string_view name) {
    return ToLower(name).contains(OfflinePrefix);
}

std::string OfflineBrushings::BrushOf(std::string_view name) {
    std::string id = ToLower(name);
    // With the prefix "offline-", "Offline-ab12" becomes "AB12".
    Replace(id, OfflinePrefix, "");
    return ToUpper(id);
}

void OfflineBrushings::Add(const WeekSummary& week) {
    for (const WeekSummary::profile& profile : week.profiles) {
        if (!IsOfflineName(profile.name) || profile.times_brushed <= 0) continue;
        const auto known = std::ranges::find(brushes, profile.name, &OfBrush::Name);
        if (known != brushes.end()) {
            // Weeks add up: 2 brushings in one and 3 in the next make 5.
            known->TimesBrushed += profile.times_brushed;
        } else {
            brushes.push_back({profile.name, profile.times_brushed});
        }
    }
}

}  // namespace App
