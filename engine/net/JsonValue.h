#pragma once

#include <nlohmann/json_fwd.hpp>

#include <cstdint>
#include <memory>
#include <optional>
#include <string_view>
#include <utility>
#include <vector>

namespace Engine {

// A look at one value inside a JsonDocument. A member that is not there reads as null.
class JsonValue {
public:
    JsonValue() = default;

    bool IsNull() const;
    bool IsObject() const;
    bool IsList() const;

    // Nothing when the value is of another kind or, for a whole number, too large.
    std::optional<bool> AsBool() const;
    std::optional<std::int64_t> AsInteger() const;
    std::optional<double> AsNumber() const;
    std::optional<std::string_view> AsText() const;

    JsonValue Member(std::string_view name) const;
    std::vector<std::pair<std::string_view, JsonValue>> Members() const;
    std::vector<JsonValue> Items() const;

private:
    friend class JsonDocument;
    explicit JsonValue(const nlohmann::json* value) : value(value) {}

    const nlohmann::json* value = nullptr;
};

// Text that somebody else wrote, read as JSON. For plain records there is FromJson.
class JsonDocument {
public:
    // Nothing when the text is no JSON.
    static std::optional<JsonDocument> Parse(std::string_view text);

    JsonDocument(JsonDocument&& other) noexcept;
    JsonDocument& operator=(JsonDocument&& other) noexcept;
    ~JsonDocument();

    JsonValue Root() const { return JsonValue(content.get()); }

private:
    explicit JsonDocument(nlohmann::json&& parsed);

    std::unique_ptr<nlohmann::json> content;
};

}  // namespace Engine
