/*
 * Looks up response headers and percent-encodes text for URLs; paths and queries share Encode and
 * differ only in how a blank is written.
 */
#include "engine/net/HttpClient.h"

#include <strings.h>

#include <algorithm>

#include "engine/core/Encoding.h"

namespace Engine {

namespace {

std::string Encode(std::string_view text, std::string_view blank) {
    constexpr std::string_view plain = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-._~";
    std::string encoded;
    for (const char letter : text) {
        if (plain.contains(letter)) {
            encoded += letter;
        } else if (letter == ' ') {
            encoded += blank;
        } else {
            // Works byte by byte, so a letter of two bytes in UTF-8 becomes two escapes.
            encoded += '%' + ToUpperHex(ToBytes({&letter, 1}));
        }
    }
    return encoded;
}

}  // namespace

std::string_view HttpResponse::Header(std::string_view name) const {
    const auto found = std::ranges::find_if(Headers, [name](const auto& header) {
        // Equal sizes are checked first, which keeps strncasecmp within both texts.
        return header.first.size() == name.size() && strncasecmp(header.first.data(), name.data(), name.size()) == 0;
    });
    // The first of several wins. The view points into Headers and is valid only while they stay
    // unchanged.
    return found == Headers.end() ? std::string_view() : found->second;
}

std::string EncodePathPart(std::string_view text) {
    return Encode(text, "%20");
}

std::string FormQuery(const std::vector<std::pair<std::string, std::string>>& values) {
    std::string query;
    for (const auto& [name, value] : values) {
        query += (query.empty() ? "?" : "&") + Encode(name, "+") + "=" + Encode(value, "+");
    }
    return query;
}

}  // namespace Engine
