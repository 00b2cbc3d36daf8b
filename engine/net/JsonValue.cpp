/*
 * Gives typed, read-only access to JSON that nlohmann has parsed. JsonDocument owns the parsed
 * tree, and each JsonValue is a pointer into it, so values and the views they return must not
 * outlive the document. A value of the wrong kind gives nullopt or an empty result instead of an
 * exception.
 */
#include "engine/net/JsonValue.h"

#include <cmath>
#include <nlohmann/json.hpp>
#include <string>

namespace Engine {

bool JsonValue::IsNull() const {
    // A member that does not exist has no pointer and counts as null, so ReadJson leaves its
    // target as it is.
    return value == nullptr || value->is_null();
}

bool JsonValue::IsObject() const {
    return value != nullptr && value->is_object();
}

bool JsonValue::IsList() const {
    return value != nullptr && value->is_array();
}

std::optional<bool> JsonValue::AsBool() const {
    if (value == nullptr || !value->is_boolean()) return std::nullopt;
    return value->get<bool>();
}

std::optional<std::int64_t> JsonValue::AsInteger() const {
    if (value == nullptr || !value->is_number()) return std::nullopt;
    if (value->is_number_float()) {
        const double number = value->get<double>();
        constexpr double limit = 0x1p63;
        // The upper bound is exclusive: 2^63 is one more than the largest int64, while -2^63 just
        // fits. Without the check the cast would be undefined.
        const bool isWhole = number == std::trunc(number) && number >= -limit && number < limit;
        return isWhole ? std::optional(static_cast<std::int64_t>(number)) : std::nullopt;
    }
    // The parser stores whole numbers without a minus as unsigned, so they can exceed INT64_MAX.
    const bool isTooLarge = value->is_number_unsigned() && value->get<std::uint64_t>() > std::uint64_t(INT64_MAX);
    return isTooLarge ? std::nullopt : std::optional(value->get<std::int64_t>());
}

std::optional<double> JsonValue::AsNumber() const {
    if (value == nullptr || !value->is_number()) return std::nullopt;
    return value->get<double>();
}

std::optional<std::string_view> JsonValue::AsText() const {
    if (value == nullptr || !value->is_string()) return std::nullopt;
    return value->get_ref<const std::string&>();
}

// Null both for a missing name and when this is no object.
JsonValue JsonValue::Member(std::string_view name) const {
    if (!IsObject()) return {};
    const auto found = value->find(name);
    return found == value->end() ? JsonValue() : JsonValue(&*found);
}

std::vector<std::pair<std::string_view, JsonValue>> JsonValue::Members() const {
    std::vector<std::pair<std::string_view, JsonValue>> members;
    if (!IsObject()) return members;
    // Names and members refer to the tree itself; nothing is copied.
    for (const auto& [name, member] : value->items()) members.emplace_back(name, JsonValue(&member));
    return members;
}

std::vector<JsonValue> JsonValue::Items() const {
    std::vector<JsonValue> items;
    if (!IsList()) return items;
    items.reserve(value->size());
    for (const nlohmann::json& item : *value) items.push_back(JsonValue(&item));
    return items;
}

std::optional<JsonDocument> JsonDocument::Parse(std::string_view text) {
    // The last argument turns exceptions off; broken text gives a discarded value instead.
    nlohmann::json parsed = nlohmann::json::parse(text, nullptr, false);
    if (parsed.is_discarded()) return std::nullopt;
    return JsonDocument(std::move(parsed));
}

// On the heap the root keeps its address when the document is moved, so pointers to it stay valid.
JsonDocument::JsonDocument(nlohmann::json&& parsed) : content(std::make_unique<nlohmann::json>(std::move(parsed))) {}
JsonDocument::JsonDocument(JsonDocument&&) noexcept = default;
JsonDocument& JsonDocument::operator=(JsonDocument&&) noexcept = default;
JsonDocument::~JsonDocument() = default;

}  // namespace Engine
