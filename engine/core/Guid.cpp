/*
 * Makes identities either from the current loop's random numbers, so that a fixed seed repeats
 * them, or from content alone, without a loop.
 */
#include "engine/core/Guid.h"

#include <algorithm>

#include "engine/core/Encoding.h"
#include "engine/core/Loop.h"

namespace Engine {

Guid Guid::New() {
    Guid guid;
    Random& random = Loop::Current().GetRandom();
    for (Byte& byte : guid.bytes) byte = static_cast<Byte>(random() >> 56);
    guid.bytes[6] = (guid.bytes[6] & 0x0f) | 0x40;  // marks it as drawn at random
    guid.bytes[8] = (guid.bytes[8] & 0x3f) | 0x80;
    return guid;
}

Guid Guid::Of(ByteView content) {
    ByteWriter sums;
    // Each byte reseeds the generator with the sum so far, so order counts; starting from 0 and
    // from 1 gives two halves.
    for (std::uint64_t sum : {0, 1}) {
        for (const Byte byte : content) sum = Random(sum ^ byte)();
        sums.Big(Random(sum)());
    }
    Guid guid;
    std::ranges::copy(sums.Written(), guid.bytes.begin());
    return guid;
}

std::string Guid::ToString() const {
    return ToHex(bytes);
}

}  // namespace Engine
