/*
 * Holds a version as four numbers in an array, the most significant first, so that comparing the
 * arrays compares the versions.
 */
#pragma once

#include <array>
#include <compare>
#include <optional>
#include <string>
#include <string_view>

namespace Engine {

// A dotted version of two to four components. A missing component counts below 0, so that
// 1.1 < 1.1.0 < 1.1.1.
class Version {
public:
    // 0.0.0 has a build and so is greater than Version(0, 0).
    constexpr Version() : Version(0, 0, 0) {}
    constexpr Version(int major, int minor, int build = Missing, int revision = Missing)
        : components{major, minor, build, revision} {}

    static std::optional<Version> Parse(std::string_view text);

    std::string ToString() const;

    constexpr int Major() const { return components[0]; }
    constexpr int Minor() const { return components[1]; }
    constexpr int Build() const { return components[2]; }
    constexpr int Revision() const { return components[3]; }

    constexpr auto operator<=>(const Version&) const = default;

private:
    // Parse refuses signs, so no text can yield this value.
    static constexpr int Missing = -1;

    std::array<int, 4> components;
};

}  // namespace Engine
