#pragma once

#include <algorithm>
#include <concepts>
#include <optional>
#include <ranges>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>

#include "engine/core/TimeText.h"
#include "engine/net/JsonValue.h"

// Plain records as JSON. One line beside a record, in its namespace, names its members:
//
//     struct LoginRequest {
//         std::string accessKey;
//         std::string accessSecret;
//         LoginDetails extraInfo;
//     };
//     JSON_RECORD(LoginRequest, accessKey, accessSecret, extraInfo)
//
//     const std::string body = ToJson(request);
//     const std::optional<LoginResponse> answer = FromJson<LoginResponse>(text);
//
// Members are written compactly, in the order given, floats as short as they can be read back.
// Reading ignores unknown names and leaves a member as it is where the text has none or null;
// a value of another kind, or text that is no JSON, makes the whole record unreadable.
//
// A member may be a record, text, number, enumeration (as its number), list, map by text, or an
// optional value, which is null when empty. A date and time or a span of seconds is a text too; one
// that cannot be read leaves the member as it is.
//
// It defines a function that visits the members; a tuple of them takes the compiler twice as long.
#define JSON_RECORD(Type, ...)                                         \
    constexpr void ForEachJsonMember(const Type*, const auto& visit) { \
        JSON_SCAN(JSON_EACH(Type, __VA_ARGS__))                        \
    }

// The preprocessor expands a macro once in each scan: these are enough for 255 members.
#define JSON_SCAN(...) JSON_SCAN3(JSON_SCAN3(JSON_SCAN3(JSON_SCAN3(__VA_ARGS__))))
#define JSON_SCAN3(...) JSON_SCAN2(JSON_SCAN2(JSON_SCAN2(JSON_SCAN2(__VA_ARGS__))))
#define JSON_SCAN2(...) JSON_SCAN1(JSON_SCAN1(JSON_SCAN1(JSON_SCAN1(__VA_ARGS__))))
#define JSON_SCAN1(...) __VA_ARGS__
#define JSON_EACH(Type, member, ...) \
    visit(#member, &Type::member);   \
    __VA_OPT__(JSON_NEXT JSON_BRACKETS(Type, __VA_ARGS__))
#define JSON_NEXT() JSON_EACH
#define JSON_BRACKETS ()

namespace Engine {

namespace Detail {

void AppendJsonText(std::string& json, std::string_view text);
void AppendJsonNumber(std::string& json, float number);
void AppendJsonNumber(std::string& json, double number);

template <typename T>
concept JsonRecord = requires(const T* record) { ForEachJsonMember(record, 0); };
template <typename T>
concept JsonMap = std::ranges::range<T> && requires { typename T::mapped_type; };
template <typename T>
inline constexpr bool IsOptional = false;
template <typename T>
inline constexpr bool IsOptional<std::optional<T>> = true;

template <typename T>
void AppendJson(std::string& json, const T& value) {
    auto separate = [&json, first = true]() mutable {
        if (!std::exchange(first, false)) json += ',';
    };
    if constexpr (std::same_as<T, bool>) {
        json += value ? "true" : "false";
    } else if constexpr (std::is_enum_v<T>) {
        json += std::to_string(std::to_underlying(value));
    } else if constexpr (std::integral<T>) {
        json += std::to_string(value);
    } else if constexpr (std::floating_point<T>) {
        AppendJsonNumber(json, value);
    } else if constexpr (std::convertible_to<T, std::string_view>) {
        AppendJsonText(json, value);
    } else if constexpr (std::same_as<T, WallTime>) {
        AppendJsonText(json, value == T() ? "" : ToWallText(value));
    } else if constexpr (std::same_as<T, std::chrono::seconds>) {
        AppendJsonText(json, ToSpanText(value));
    } else if constexpr (IsOptional<T>) {
        if (value) {
            AppendJson(json, *value);
        } else {
            json += "null";
        }
    } else if constexpr (JsonRecord<T>) {
        json += '{';
        ForEachJsonMember(&value, [&](std::string_view name, auto member) {
            separate();
            json.append("\"").append(name).append("\":");
            AppendJson(json, value.*member);
        });
        json += '}';
    } else if constexpr (JsonMap<T>) {
        json += '{';
        for (const auto& [name, item] : value) {
            separate();
            AppendJsonText(json, name);
            json += ':';
            AppendJson(json, item);
        }
        json += '}';
    } else {
        json += '[';
        for (const auto& item : value) {
            separate();
            AppendJson(json, item);
        }
        json += ']';
    }
}

template <typename T, typename Source>
bool Take(const std::optional<Source>& source, T& value) {
    if (source) value = static_cast<T>(*source);
    return source.has_value();
}

// False when the JSON value is of another kind; null leaves the value as it is.
template <typename T>
bool ReadJson(const JsonValue& json, T& value) {
    if (json.IsNull()) return true;
    if constexpr (std::same_as<T, bool>) {
        return Take(json.AsBool(), value);
    } else if constexpr (std::is_enum_v<T>) {
        std::underlying_type_t<T> number{};
        const bool readable = ReadJson(json, number);
        if (readable) value = static_cast<T>(number);
        return readable;
    } else if constexpr (std::integral<T>) {
        const std::optional<std::int64_t> number = json.AsInteger();
        return number && std::in_range<T>(*number) && Take(number, value);
    } else if constexpr (std::floating_point<T>) {
        return Take(json.AsNumber(), value);
    } else if constexpr (std::same_as<T, std::string>) {
        return Take(json.AsText(), value);
    } else if constexpr (std::same_as<T, WallTime>) {
        if (json.AsText()) Take(FromWallText(*json.AsText()), value);
        return json.AsText().has_value();
    } else if constexpr (std::same_as<T, std::chrono::seconds>) {
        if (json.AsText()) Take(FromSpanText(*json.AsText()), value);
        return json.AsText().has_value();
    } else if constexpr (IsOptional<T>) {
        return ReadJson(json, value.emplace());
    } else if constexpr (JsonRecord<T>) {
        bool readable = json.IsObject();
        ForEachJsonMember(&value, [&](std::string_view name, auto member) {
            readable = readable && ReadJson(json.Member(name), value.*member);
        });
        return readable;
    } else if constexpr (JsonMap<T>) {
        value.clear();
        return json.IsObject() && std::ranges::all_of(json.Members(), [&value](const auto& member) {
                   return ReadJson(member.second, value[std::string(member.first)]);
               });
    } else {
        value.clear();
        return json.IsList() && std::ranges::all_of(json.Items(), [&value](const JsonValue& item) {
                   typename T::value_type element{};  // a list of flags has none to refer to
                   const bool readable = ReadJson(item, element);
                   value.push_back(std::move(element));
                   return readable;
               });
    }
}

}  // namespace Detail

template <typename T>
std::string ToJson(const T& value) {
    std::string json;
    Detail::AppendJson(json, value);
    return json;
}

template <typename T>
std::optional<T> FromJson(const JsonValue& json) {
    std::optional<T> value(std::in_place);
    if (json.IsNull() || !Detail::ReadJson(json, *value)) return std::nullopt;
    return value;
}

template <typename T>
std::optional<T> FromJson(std::string_view text) {
    const std::optional<JsonDocument> document = JsonDocument::Parse(text);
    return document ? FromJson<T>(document->Root()) : std::nullopt;
}

}  // namespace Engine
