/*
 * Keeps the names of brushes that the service may not know yet. Names given automatically are
 * remembered by id in unsentFirst, names chosen by the user as JSON in the settings. Change and
 * AddFirst note what is unsent, AddUnsentTo puts it back into a list that lacks it, and ForgetSent
 * drops it once the stored names agree.
 */
#include "app/account/BrushNames.h"

#include <algorithm>
#include <ranges>

#include "app/shell/Services.h"
#include "engine/core/Text.h"

namespace App {

namespace {

// Holds a lower-case copy of the id, so the view may end before the test is used, and upper and
// lower case don't matter.
auto IsOf(std::string_view id) {
    return [id = ToLower(id)](const molarixData& brush) { return ToLower(brush.molarix_id) == id; };
}

}  // namespace

BrushNames::BrushNames(std::vector<molarixData>& brushes)
    : brushes(brushes), unsentChosen(Services::Current().Settings, "UnsentBrushNames") {}

// The last entry wins where an id occurs twice. The pointer leads into the vector, so adding a
// brush may make it invalid.
const molarixData* BrushNames::Find(std::string_view id) const {
    const auto newestFirst = brushes | std::views::reverse;
    const auto found = std::ranges::find_if(newestFirst, IsOf(id));
    return found != newestFirst.end() ? &*found : nullptr;
}

void BrushNames::AddFirst(const std::string& id) {
    // The size is read before the brush is added: with two in the list, the third becomes "MX-3".
    // Callers check for duplicates themselves.
    brushes.push_back({.molarix_id = id,
                       .name = "MX-" + std::to_string(brushes.size() + 1),
                       .colour = FirstColourOfMolarix(brushes.size())});
    unsentFirst.insert(ToLower(id));
}

BrushNames::Name BrushNames::Change(const std::string& id, const std::string& name) {
    // What was there is read before it is overwritten, so that handing the result to Restore
    // undoes the change. An empty Unsent means that no chosen name was waiting.
    Name before;
    if (const molarixData* brush = Find(id)) before.Shown = brush->name;
    const std::vector<molarixData> chosen = GetChosen();
    const auto unsent = std::ranges::find_if(chosen, IsOf(id));
    if (unsent != chosen.end()) before.Unsent = unsent->name;
    Restore(id, {name, name});
    return before;
}

void BrushNames::Restore(const std::string& id, const Name& name) {
    SetName(id, name.Shown);
    SetChosen(id, name.Unsent);
}

void BrushNames::AddUnsentTo(const std::vector<molarixData>& known) {
    for (const molarixData& brush : known) {
        const bool isUnsent = unsentFirst.contains(ToLower(brush.molarix_id));
        if (isUnsent && Find(brush.molarix_id) == nullptr) AddFirst(brush.molarix_id);  // another may have its number
    }
    // Comes second, so that a chosen name replaces the automatic one just given above.
    for (molarixData& chosen : GetChosen()) {
        if (Find(chosen.molarix_id) == nullptr) {
            brushes.push_back(std::move(chosen));
        } else {
            SetName(chosen.molarix_id, chosen.name);
        }
    }
}

void BrushNames::ForgetSent(const std::vector<molarixData>& stored) {
    for (const molarixData& brush : stored) {
        const molarixData* own = Find(brush.molarix_id);
        // If the user has renamed the brush since it was sent, the names differ and the newer one
        // stays unsent.
        if (own == nullptr || own->name != brush.name) continue;
        unsentFirst.erase(ToLower(brush.molarix_id));
        SetChosen(brush.molarix_id, "");
    }
}

void BrushNames::SetName(std::string_view id, const std::string& name) {
    for (molarixData& brush : brushes | std::views::filter(IsOf(id))) brush.name = name;
}

std::vector<molarixData> BrushNames::GetChosen() const {
    return FromJson<std::vector<molarixData>>(unsentChosen.Get()).value_or(std::vector<molarixData>());
}

void BrushNames::SetChosen(const std::string& id, const std::string& name) {
    std::vector<molarixData> chosen = GetChosen();
    // Removing first leaves one entry at most for an id. An empty name or an unknown brush
    // therefore just deletes. The colour is saved too, as AddUnsentTo may have to add the whole
    // brush again.
    std::erase_if(chosen, IsOf(id));
    const molarixData* brush = Find(id);
    if (!name.empty() && brush != nullptr) chosen.push_back({brush->molarix_id, name, brush->colour});
    unsentChosen = chosen.empty() ? "" : ToJson(chosen);
}

}  // namespace App
