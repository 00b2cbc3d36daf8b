/*
 * Names the byte types and reads and writes integers in either byte order. In ByteReader, Skip,
 * Little and Big all go through Take, which alone checks the bounds and moves the position.
 * ByteWriter is the counterpart and owns the buffer it fills. Views and reader only borrow their
 * bytes, which must outlive them.
 */
#pragma once

#include <algorithm>
#include <concepts>
#include <cstddef>
#include <cstdint>
#include <cstring>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace Engine {

using Byte = std::uint8_t;
using Bytes = std::vector<Byte>;
using ByteView = std::span<const Byte>;

inline ByteView ToBytes(std::string_view text) {
    return {reinterpret_cast<const Byte*>(text.data()), text.size()};
}
inline std::string_view ToText(ByteView bytes) {
    return {reinterpret_cast<const char*>(bytes.data()), bytes.size()};
}
inline Bytes Copy(ByteView bytes) {
    return {bytes.begin(), bytes.end()};
}

// Reads numbers from bytes that somebody else wrote. Past the end there is no value, and
// nothing after it either, so that a record can be read whole and tested once.
class ByteReader {
public:
    explicit ByteReader(ByteView bytes) : bytes(bytes) {}

    std::size_t Position() const { return position; }
    std::size_t Left() const { return bytes.size() - position; }
    bool IsAtEnd() const { return Left() == 0; }
    bool HasFailed() const { return failed; }

    std::optional<ByteView> Take(std::size_t count) {
        // Comparing with Left, instead of adding count to position, cannot overflow however large
        // count is. After one failure even Take(0) gives nothing.
        if (failed || count > Left()) {
            failed = true;
            return std::nullopt;
        }
        position += count;
        return bytes.subspan(position - count, count);
    }
    bool Skip(std::size_t count) { return Take(count).has_value(); }

    template <std::integral T>
    std::optional<T> Little() {
        return Integer<T>(false);
    }
    template <std::integral T>
    std::optional<T> Big() {
        return Integer<T>(true);
    }

private:
    template <std::integral T>
    std::optional<T> Integer(bool bigEndian) {
        const std::optional<ByteView> taken = Take(sizeof(T));
        if (!taken) return std::nullopt;
        std::uint64_t value = 0;
        for (std::size_t i = 0; i < sizeof(T); ++i) {
            // The most significant byte goes in first. For the little-endian bytes 34 12 that is
            // index 1, so value becomes 0x12 and then 0x1234.
            value = value << 8 | (*taken)[bigEndian ? i : sizeof(T) - 1 - i];
        }
        return static_cast<T>(value);
    }

    ByteView bytes;
    std::size_t position = 0;
    bool failed = false;
};

class ByteWriter {
public:
    template <std::integral T>
    ByteWriter& Little(T value) {
        // A negative value is widened with its sign, which leaves its low bytes as they were: -2
        // in 16 bits is written as FE FF.
        for (std::size_t i = 0; i < sizeof(T); ++i) Put(static_cast<std::uint64_t>(value) >> (8 * i));
        return *this;
    }
    template <std::integral T>
    ByteWriter& Big(T value) {
        // The test comes before the decrement, so the body sees sizeof(T) - 1 down to 0 although
        // the counter is unsigned.
        for (std::size_t i = sizeof(T); i-- > 0;) Put(static_cast<std::uint64_t>(value) >> (8 * i));
        return *this;
    }
    ByteWriter& Append(ByteView more) {
        bytes.insert(bytes.end(), more.begin(), more.end());
        return *this;
    }

    const Bytes& Written() const { return bytes; }
    // Moves the buffer out instead of copying it, so it belongs after the last write.
    Bytes Take() { return std::move(bytes); }

private:
    void Put(std::uint64_t value) { bytes.push_back(static_cast<Byte>(value)); }

    Bytes bytes;
};

}  // namespace Engine
