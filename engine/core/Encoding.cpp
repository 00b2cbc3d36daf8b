/*
 * Converts bytes to and from Base64, hexadecimal digits and gzip. The decoders return nothing for
 * input they cannot accept, while a zlib stream that cannot be set up throws. Both hexadecimal
 * writers share one helper and differ only in their digits. In Gzip and Gunzip a guard releases
 * what zlib has allocated on every way out, whether by return or by exception.
 */
#include "engine/core/Encoding.h"

#include <zlib.h>

#include <array>
#include <memory>
#include <stdexcept>

namespace Engine {

namespace {

constexpr std::string_view Base64Letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
constexpr int GzipWindow = 15 + 16;  // the largest window, with a gzip header

std::string Hex(ByteView bytes, std::string_view digits) {
    std::string text;
    text.reserve(bytes.size() * 2);
    for (const Byte byte : bytes) {
        text += digits[byte >> 4];
        text += digits[byte & 15];
    }
    return text;
}

std::optional<unsigned> HexDigit(char letter) {
    if (letter >= '0' && letter <= '9') return letter - '0';
    if (letter >= 'a' && letter <= 'f') return letter - 'a' + 10;
    if (letter >= 'A' && letter <= 'F') return letter - 'A' + 10;
    return std::nullopt;
}

}  // namespace

std::string ToBase64(ByteView bytes) {
    std::string text;
    // Every three bytes, or a begun three, become four letters: 4 bytes need (4 + 2) / 3 * 4 = 8.
    text.reserve((bytes.size() + 2) / 3 * 4);
    for (std::size_t i = 0; i < bytes.size(); i += 3) {
        const std::size_t left = bytes.size() - i;
        // Missing bytes count as zero. The single byte 0x4D gives the group 0x4D0000, whose first
        // two sixes of bits are 19 and 16, so the text is "TQ==".
        const unsigned group = bytes[i] << 16 | (left > 1 ? bytes[i + 1] << 8 : 0) | (left > 2 ? bytes[i + 2] : 0);
        text += Base64Letters[group >> 18];
        text += Base64Letters[group >> 12 & 63];
        text += left > 1 ? Base64Letters[group >> 6 & 63] : '=';
        text += left > 2 ? Base64Letters[group & 63] : '=';
    }
    return text;
}

std::optional<Bytes> FromBase64(std::string_view text) {
    if (text.size() % 4 != 0) return std::nullopt;
    std::size_t padding = 0;
    // At most two signs are taken as padding. A third one stays in the text and is refused below,
    // as it is no Base64 letter.
    while (padding < 2 && text.ends_with('=')) {
        text.remove_suffix(1);
        ++padding;
    }
    Bytes bytes;
    bytes.reserve(text.size() * 3 / 4);
    unsigned group = 0;
    unsigned bits = 0;
    for (const char letter : text) {
        const std::size_t value = Base64Letters.find(letter);
        if (value == std::string_view::npos) return std::nullopt;
        // Old bits need no clearing, because the cast to Byte cuts them off. For "TQ==" the group
        // is 19 * 64 + 16 = 1232 with 12 bits; shifted right by the 4 left over it gives 77, which
        // is 0x4D.
        group = group << 6 | static_cast<unsigned>(value);
        bits += 6;
        if (bits >= 8) {
            bits -= 8;
            bytes.push_back(static_cast<Byte>(group >> bits));
        }
    }
    return bytes;
}

std::string ToHex(ByteView bytes) {
    return Hex(bytes, "0123456789abcdef");
}

std::string ToUpperHex(ByteView bytes) {
    return Hex(bytes, "0123456789ABCDEF");
}

std::optional<Bytes> FromHex(std::string_view text) {
    if (text.size() % 2 != 0) return std::nullopt;
    Bytes bytes;
    bytes.reserve(text.size() / 2);
    for (std::size_t i = 0; i < text.size(); i += 2) {
        const auto high = HexDigit(text[i]);
        const auto low = HexDigit(text[i + 1]);
        if (!high || !low) return std::nullopt;
        bytes.push_back(static_cast<Byte>(*high << 4 | *low));
    }
    return bytes;
}

Bytes Gzip(ByteView bytes) {
    z_stream stream{};
    if (deflateInit2(&stream, Z_BEST_SPEED, Z_DEFLATED, GzipWindow, 8, Z_DEFAULT_STRATEGY) != Z_OK) {
        throw std::runtime_error("gzip could not start");
    }
    const std::unique_ptr<z_stream, int (*)(z_stream*)> guard(&stream, deflateEnd);
    // deflateBound is the most that the packed data can take, so a single call with Z_FINISH has
    // room to reach the end.
    Bytes packed(deflateBound(&stream, bytes.size()));
    // zlib only reads through next_in; the cast merely satisfies its type.
    stream.next_in = const_cast<Byte*>(bytes.data());
    stream.avail_in = static_cast<uInt>(bytes.size());
    stream.next_out = packed.data();
    stream.avail_out = static_cast<uInt>(packed.size());
    if (deflate(&stream, Z_FINISH) != Z_STREAM_END) throw std::runtime_error("gzip failed");
    packed.resize(stream.total_out);
    return packed;
}

std::optional<Bytes> Gunzip(ByteView packed, std::size_t mostBytes) {
    z_stream stream{};
    if (inflateInit2(&stream, GzipWindow) != Z_OK) throw std::runtime_error("gunzip could not start");
    const std::unique_ptr<z_stream, int (*)(z_stream*)> guard(&stream, inflateEnd);
    stream.next_in = const_cast<Byte*>(packed.data());
    stream.avail_in = static_cast<uInt>(packed.size());
    Bytes bytes;
    std::array<Byte, 16384> part;
    int result = Z_OK;
    // Z_OK means that there may be more to unpack. Input that breaks off makes inflate report an
    // error once it can get no further, which ends the loop without Z_STREAM_END.
    while (result == Z_OK) {
        stream.next_out = part.data();
        stream.avail_out = part.size();
        result = inflate(&stream, Z_NO_FLUSH);
        const std::size_t unpacked = part.size() - stream.avail_out;
        // Tested before the part is added, so a small file that unpacks to a huge one costs no
        // more memory than the limit and one part.
        if (bytes.size() + unpacked > mostBytes) return std::nullopt;
        bytes.insert(bytes.end(), part.begin(), part.begin() + unpacked);
    }
    if (result != Z_STREAM_END) return std::nullopt;
    return bytes;
}

}  // namespace Engine
