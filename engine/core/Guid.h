#pragma once

#include <array>
#include <string>

#include "engine/core/Bytes.h"

namespace Engine {

// A 128-bit identity, written as 32 lower-case hexadecimal digits.
class Guid {
public:
    static Guid New();  // drawn at random

    // The same for the same content, on every machine. Not for secrets.
    static Guid Of(ByteView content);

    std::string ToString() const;
    bool operator==(const Guid&) const = default;
    auto operator<=>(const Guid&) const = default;

private:
    std::array<Byte, 16> bytes{};
};

}  // namespace Engine
