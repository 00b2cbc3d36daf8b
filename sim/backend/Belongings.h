#pragma once

#include <string>
#include <string_view>

#include "sim/backend/Family.h"

// What belongs to whom in a family.
namespace Sim {

// Of food a pet can have much, of everything else one.
bool HasThing(const Pet& pet, std::string_view name);
// In a bare place it shows at once; food is only kept.
void AddItem(Pet& pet, PetItem item);

// Two children become one. Tokens, things and brushes come together; the pet that has grown more stays,
// and of each game the record with more rounds.
void Unite(Child& child, const Child& other);

// What a brush without a phone remembers belongs to one child, in whatever case the brush's id is written.
void GiveBrush(Family& family, const std::string& id, Child& child);
// Once a brush could stay with two. The one whose id is in capitals has got it later.
void MendBrushes(Family& family);

}  // namespace Sim
