#pragma once

#include <concepts>
#include <initializer_list>
#include <ranges>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/core/EnumName.h"
#include "engine/core/Geometry.h"

namespace Molarix::Mobile::SDK::Core {

class LogContext;

// One value of a log line, already in its JSON form.
class LogValue {
public:
    LogValue(std::nullptr_t) : json("null") {}
    LogValue(bool value) : json(value ? "true" : "false") {}
    LogValue(std::string_view text) : json(Quote(text)) {}
    LogValue(const std::string& text) : LogValue(std::string_view(text)) {}
    LogValue(const char* text) : LogValue(std::string_view(text)) {}
    LogValue(const LogContext& context);
    template <std::integral Number>
    LogValue(Number value) : json(std::to_string(value)) {}
    template <std::floating_point Number>
    LogValue(Number value) : json(FormatNumber(value)) {}
    template <typename Enum>
        requires std::is_enum_v<Enum>
    LogValue(Enum value) : json(Quote(Engine::EnumName(value))) {}
    LogValue(const Engine::Vector3& vector);
    LogValue(const Engine::Quaternion& rotation);
    // A record is written as its text.
    template <typename Record>
        requires requires(const Record& record) {
            { record.ToString() } -> std::convertible_to<std::string_view>;
        }
    LogValue(const Record& record) : json(Quote(record.ToString())) {}
    // A list is written as an array.
    template <std::ranges::input_range List>
        requires(!std::convertible_to<List, std::string_view> && !std::same_as<List, LogContext>)
    LogValue(const List& list) : json("[") {
        for (const auto& item : list) json.append(json.size() > 1 ? "," : "").append(LogValue(item).json);
        json += ']';
    }

    const std::string& JSON() const { return json; }

private:
    static std::string Quote(std::string_view text);
    static std::string FormatNumber(float value);
    static std::string FormatNumber(double value);

    std::string json;
};

// The values that go with a log line, as one JSON object in the order in which they are given:
//
//     LogDebug("Motor mode changed.", {{"MotorMode", mode}, {"ChangeSource", source}});
//
// The message stays constant, so that it can be searched and counted in uploaded logs.
class LogContext {
public:
    struct Entry {
        std::string_view Name;
        LogValue Value;
    };

    LogContext() = default;
    LogContext(std::initializer_list<Entry> entries) {
        for (const Entry& entry : entries) Add(entry.Name, entry.Value);
    }

    // A name that the context holds already keeps its first value.
    LogContext& Add(std::string_view name, const LogValue& value);

    bool IsEmpty() const { return names.empty(); }
    std::string JSON() const { return "{" + entries + "}"; }
    std::string ToString() const { return JSON(); }

private:
    std::vector<std::string> names;
    std::string entries;
};

inline LogValue::LogValue(const LogContext& context) : json(context.JSON()) {}

}  // namespace Molarix::Mobile::SDK::Core
