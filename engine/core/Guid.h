#pragma once

#include <array>
#include <string>

#include "engine/core/Bytes.h"

namespace Engine {

// A random 128-bit identity, written as 32 lower-case hexadecimal digits.
class Guid {
public:
    static Guid New();

    std::string ToString() const;
    bool operator==(const Guid&) const = default;
    auto operator<=>(const Guid&) const = default;

private:
    std::array<Byte, 16> bytes{};
};

}  // namespace Engine
