#pragma once

#include <algorithm>
#include <array>
#include <cstddef>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>

namespace Engine {

namespace Detail {

// The compiler's own spelling of an enumerator; of a value without a name, a cast.
template <typename Enum, Enum Value>
consteval std::string_view EnumeratorName() {
    std::string_view name = __PRETTY_FUNCTION__;
    name.remove_suffix(1);
    const std::size_t start = name.rfind("Value = ") + 8;
    name.remove_prefix(start);
    if (name.starts_with('(')) return {};
    return name.substr(name.rfind(':') + 1);
}

template <typename Enum, std::size_t... Values>
consteval auto EnumeratorNames(std::index_sequence<Values...>) {
    return std::array{EnumeratorName<Enum, static_cast<Enum>(Values)>()...};
}

template <typename Enum, std::size_t... Bits>
consteval auto FlagNames(std::index_sequence<Bits...>) {
    return std::array{EnumeratorName<Enum, static_cast<Enum>(1u << Bits)>()...};
}

}  // namespace Detail

// A set of flags says so beside its definition: template <> inline constexpr bool Engine::IsFlags<MyFlags> = true;
template <typename Enum>
inline constexpr bool IsFlags = false;

// How many enumerators there are from 0 to 63.
template <typename Enum>
inline constexpr int EnumCount =
    64 - std::ranges::count(Detail::EnumeratorNames<Enum>(std::make_index_sequence<64>()), std::string_view());

// The name of an enumerator from 0 to 63, of flags the names joined by ", "; a value without
// a name is written as its number.
template <typename Enum>
    requires std::is_enum_v<Enum>
std::string EnumName(Enum value) {
    const auto number = static_cast<long long>(value);
    static constexpr auto names = Detail::EnumeratorNames<Enum>(std::make_index_sequence<64>());
    if constexpr (IsFlags<Enum>) {
        static constexpr auto flags = Detail::FlagNames<Enum>(std::make_index_sequence<31>());
        long long left = number;
        std::string text;
        for (std::size_t bit = 0; bit < flags.size(); ++bit) {
            if ((number >> bit & 1) == 0 || flags[bit].empty()) continue;
            left &= ~(1LL << bit);
            text.append(text.empty() ? "" : ", ").append(flags[bit]);
        }
        if (left == 0 && !text.empty()) return text;
    }
    if (number >= 0 && number < 64 && !names[number].empty()) return std::string(names[number]);
    return std::to_string(number);
}

// The enumerator of that name; nothing for a name that the enumeration lacks.
template <typename Enum>
    requires std::is_enum_v<Enum>
std::optional<Enum> EnumFromName(std::string_view name) {
    static constexpr auto names = Detail::EnumeratorNames<Enum>(std::make_index_sequence<64>());
    for (std::size_t value = 0; value < names.size(); ++value) {
        if (!name.empty() && names[value] == name) return static_cast<Enum>(value);
    }
    return std::nullopt;
}

}  // namespace Engine
