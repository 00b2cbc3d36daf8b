#include "app/account/Delivery.h"

#include <algorithm>
#include <cmath>
#include <ranges>

namespace App {

namespace {

// Seconds lose their last digits on the way.
bool IsSame(double one, double other) {
    return std::abs(one - other) <= 0.001 + 1e-6 * std::abs(one);
}

}  // namespace

bool HasArrived(const Milestones& sent, const Milestones& now) {
    if (now.Rounds < sent.Rounds || !std::ranges::includes(now.Things, sent.Things)) return false;
    if (now.Totals.size() < sent.Totals.size() || now.Best.size() < sent.Best.size()) return false;
    // As many rounds, but others: the last one was played on another phone.
    const bool mayBeMore = now.Rounds > sent.Rounds;
    if (!mayBeMore && now.FirstToday != sent.FirstToday) return false;
    for (std::size_t i = 0; i < sent.Totals.size(); ++i) {
        if (!IsSame(sent.Totals[i], now.Totals[i]) && !(mayBeMore && now.Totals[i] > sent.Totals[i])) return false;
    }
    for (std::size_t i = 0; i < sent.Best.size(); ++i) {
        if (now.Best[i] != sent.Best[i] && !(mayBeMore && now.Best[i] > sent.Best[i])) return false;
    }
    return true;
}

std::optional<std::string> FindWrittenOver(std::vector<Arrival>& arrivals, const Milestones& written,
                                           const Milestones& now,
                                           const std::function<Milestones(const std::string&)>& read) {
    if (HasArrived(written, now)) {
        std::erase_if(arrivals, &Arrival::IsSafe);
        return std::nullopt;
    }
    // The other phone has read before one of them. A record that lacks also what was there before the first
    // comes from elsewhere: nobody knows what it has.
    for (const Arrival& arrival : std::exchange(arrivals, {}) | std::views::reverse) {
        if (HasArrived(read(arrival.Shown), now)) return arrival.Last;
    }
    return std::nullopt;
}

}  // namespace App
