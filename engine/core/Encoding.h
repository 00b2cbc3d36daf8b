#pragma once

#include <cstddef>
#include <optional>
#include <string>
#include <string_view>

#include "engine/core/Bytes.h"

namespace Engine {

std::string ToBase64(ByteView bytes);
std::optional<Bytes> FromBase64(std::string_view text);

std::string ToHex(ByteView bytes);  // lower case, no separators
std::string ToUpperHex(ByteView bytes);
std::optional<Bytes> FromHex(std::string_view text);

Bytes Gzip(ByteView bytes);

// Nothing when the data is not a whole gzip file or would unpack to more than the limit.
std::optional<Bytes> Gunzip(ByteView packed, std::size_t mostBytes = std::size_t(64) << 20);

}  // namespace Engine
