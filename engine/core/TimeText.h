#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/core/Time.h"

namespace Engine {

// Times as ISO 8601 texts with seven digits of a second, as records and backends write them:
// 2024-03-05T10:20:30.1234567+01:00, in universal time with Z for the offset.
std::string ToIsoText(const LocalTime& time);
std::string ToIsoText(Instant utc);

// The same for a file name, which takes neither colons nor points: 2024-03-05T10-20-30_1234567Z.
std::string ToFileNameText(Instant utc);

// Takes any number of digits of a second. A text without an offset is universal time.
std::optional<LocalTime> FromIsoText(std::string_view text);

// A time as it is written, whatever the offset: 2024-03-05T10:20:30. A date alone is its midnight.
std::string ToWallText(WallTime time);
std::optional<WallTime> FromWallText(std::string_view text);

// Spans of time: PT5M7S. Days, hours and parts of a second are read too.
std::string ToSpanText(std::chrono::seconds span);
std::optional<std::chrono::seconds> FromSpanText(std::string_view text);

}  // namespace Engine
