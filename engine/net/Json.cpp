/*
 * Appends the texts and numbers for AppendJson, escaped by nlohmann and formatted by fmt.
 */
#include "engine/net/Json.h"

#include <fmt/format.h>

#include <cmath>
#include <iterator>
#include <nlohmann/json.hpp>

namespace Engine::Detail {

namespace {

// JSON knows no infinity; null reads back as the member's default.
template <typename Number>
void AppendNumber(std::string& json, Number number) {
    if (std::isfinite(number)) {
        fmt::format_to(std::back_inserter(json), "{}", number);
    } else {
        json += "null";
    }
}

}  // namespace

void AppendJsonText(std::string& json, std::string_view text) {
    // Bytes that are not UTF-8 become the replacement character; by default dump would throw.
    json += nlohmann::json(text).dump(-1, ' ', false, nlohmann::json::error_handler_t::replace);
}

void AppendJsonNumber(std::string& json, float number) {
    // Stays a float: widened to double, 0.1f would be written as 0.10000000149011612.
    AppendNumber(json, number);
}

void AppendJsonNumber(std::string& json, double number) {
    AppendNumber(json, number);
}

}  // namespace Engine::Detail
