/*
 * Reads the pet's things from JSON into one sorted list per area. The constructor does all the
 * filling; its sort puts a default thing first, and DefaultOf and Defaults rely on that by looking
 * only at the front.
 */
#include "games/pet/Derizoduve_ItemLibrary.h"

#include <algorithm>
#include <tuple>

#include "engine/core/EnumName.h"
#include "engine/core/Text.h"
#include "engine/storage/Resources.h"

namespace App {

Derizoduve_ItemLibrary Derizoduve_ItemLibrary::Read() {
    return Derizoduve_ItemLibrary(Resources::Current().ReadText("pictures/pet-items/items").value_or(""),
                                  Prices::Read());
}

// Sized by evolution, which therefore has to stay the last itemType. Unreadable JSON leaves every
// area present but empty.
Derizoduve_ItemLibrary::Derizoduve_ItemLibrary(std::string_view json, const Prices& prices)
    : areas(static_cast<std::size_t>(itemType::evolution) + 1) {
    const auto document = JsonDocument::Parse(json);
    if (!document) return;
    for (std::size_t i = 0; i < areas.size(); ++i) {
        const auto type = static_cast<itemType>(i);
        // Areas are found by the enumerator's name, so renaming one means renaming it in the JSON
        // too.
        for (const auto& [name, details] : document->Root().Member(EnumName(type)).Members()) {
            auto item = FromJson<Derizoduve_itemDetails>(details);
            if (!item) continue;
            item->name = name;
            item->type = type;
            item->price = prices.Of(EnumName(type), name);
            areas[i].push_back(std::move(*item));
        }
        std::ranges::sort(areas[i], {}, [](const Derizoduve_itemDetails& item) {
            // False sorts before true, so the negated flag brings defaults to the front; equal
            // prices fall back to the name.
            return std::tuple(!item.isDefault, item.price, std::string_view(item.name));
        });
    }
}

const Derizoduve_itemDetails* Derizoduve_ItemLibrary::DefaultOf(itemType type) const {
    return !Of(type).empty() && Of(type).front().isDefault ? &Of(type).front() : nullptr;
}

std::vector<const Derizoduve_itemDetails*> Derizoduve_ItemLibrary::Defaults() const {
    std::vector<const Derizoduve_itemDetails*> found;
    for (const auto& area : areas) {
        if (!area.empty() && area.front().isDefault) found.push_back(&area.front());
    }
    return found;
}

// The pointer leads into this library's own lists and must not outlive it.
const Derizoduve_itemDetails* Derizoduve_ItemLibrary::Find(std::string_view name) const {
    for (const auto& area : areas) {
        for (const Derizoduve_itemDetails& item : area) {
            if (ToLower(item.name) == ToLower(name)) return &item;
        }
    }
    return nullptr;
}

}  // namespace App
