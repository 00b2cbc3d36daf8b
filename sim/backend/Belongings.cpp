/*
 * Settles what the children of a family own, in memory alone: nothing here saves the family. Unite
 * relies on HasThing and AddItem to merge the pets' things, and MendBrushes puts old families
 * right through GiveBrush.
 */
#include "sim/backend/Belongings.h"

#include <algorithm>
#include <utility>

#include "engine/core/Text.h"
#include "engine/net/Json.h"

namespace Sim {

namespace {

constexpr std::string_view Food = "Food";

std::int64_t RoundsIn(const std::string& scores) {
    const auto record = Engine::JsonDocument::Parse(scores);
    return record ? record->Root().Member("GamesPlayed").AsInteger().value_or(0) : 0;
}

}  // namespace

bool HasThing(const Pet& pet, std::string_view name) {
    return std::ranges::any_of(pet.items,
                               [name](const PetItem& item) { return item.type != Food && item.name == name; });
}

void AddItem(Pet& pet, PetItem item) {
    // Replaces whatever is_active the item brings: a thing shown on another pet arrives hidden if
    // this pet already shows one in that place.
    item.is_active = item.type != Food && std::ranges::none_of(pet.items, [&item](const PetItem& other) {
                         return other.is_active && other.place == item.place;
                     });
    pet.items.push_back(std::move(item));
}

// The two must be different children, as one list of items grows while the other is read. On a tie
// in growth, rounds or gift date, child keeps its own.
void Unite(Child& child, const Child& other) {
    child.tokens += other.tokens;
    if (other.pet.evolution_phase > child.pet.evolution_phase) {
        child.pet.evolution_phase = other.pet.evolution_phase;
        child.pet.evolution_dates = other.pet.evolution_dates;
    }
    for (const PetItem& item : other.pet.items) {
        if (!HasThing(child.pet, item.name)) AddItem(child.pet, item);
    }
    for (const auto& [game, record] : other.scores) {
        std::string& own = child.scores[game];
        // An empty record means that child has none for this game, so even one with 0 rounds is
        // taken.
        if (own.empty() || RoundsIn(record) > RoundsIn(own)) own = record;
    }
    for (const std::string& brush : other.profile_ids) {
        if (std::ranges::find(child.profile_ids, brush) == child.profile_ids.end()) child.profile_ids.push_back(brush);
    }
    if (other.lastGift > child.lastGift) {
        child.lastGift = other.lastGift;
        child.giftStreak = other.giftStreak;
    }
}

void GiveBrush(Family& family, const std::string& id, Child& child) {
    for (Child& other : family.children) {
        // This includes child itself, so a brush that it already had is not listed twice.
        std::erase_if(other.profile_ids,
                      [&id](const std::string& known) { return Engine::ToLower(known) == Engine::ToLower(id); });
    }
    child.profile_ids.push_back(id);
}

void MendBrushes(Family& family) {
    for (Child& child : family.children) {
        // Goes through a copy, because GiveBrush changes this very list and would erase the id it
        // was handed. If two children have the id in capitals, the first one keeps it, since the
        // other's is gone before its turn.
        for (const std::string& id : std::vector(child.profile_ids)) {
            if (id != Engine::ToLower(id)) GiveBrush(family, id, child);
        }
    }
}

}  // namespace Sim
