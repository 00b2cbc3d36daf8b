#pragma once

#include <string>
#include <string_view>
#include <type_traits>
#include <utility>

#include "engine/core/TimeText.h"
#include "engine/storage/Settings.h"

namespace Engine {

// One value of the settings, used like a variable. A change is on the disk at once.
//
//     Setting<int> viewCount{settings, "rateAppViewCount"};
//     viewCount = viewCount + 1;
//
// It may be a number, a flag, a text, or a date and time.
template <typename T>
class Setting {
public:
    Setting(Settings& settings, std::string key, T otherwise = {})
        : settings(settings), key(std::move(key)), otherwise(std::move(otherwise)) {}
    Setting(const Setting&) = delete;

    T Get() const {
        if constexpr (std::is_same_v<T, std::string>) {
            return settings.Get(key, std::string_view(otherwise));
        } else if constexpr (std::is_same_v<T, WallTime>) {
            return FromWallText(settings.Get(key, std::string_view())).value_or(otherwise);
        } else if constexpr (std::is_same_v<T, float>) {
            return settings.Get(key, otherwise);
        } else {
            return static_cast<T>(settings.Get(key, static_cast<std::int32_t>(otherwise)));
        }
    }
    operator T() const { return Get(); }

    Setting& operator=(const T& value) {
        if constexpr (std::is_same_v<T, std::string>) {
            settings.Set(key, std::string_view(value));
        } else if constexpr (std::is_same_v<T, WallTime>) {
            settings.Set(key, std::string_view(ToWallText(value)));
        } else if constexpr (std::is_same_v<T, float>) {
            settings.Set(key, value);
        } else {
            settings.Set(key, static_cast<std::int32_t>(value));
        }
        settings.Save();
        return *this;
    }
    Setting& operator=(const Setting& other) { return *this = other.Get(); }

private:
    Settings& settings;
    const std::string key;
    const T otherwise;
};

}  // namespace Engine
