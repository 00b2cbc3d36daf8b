/*
 * Takes a request apart into path, query and the headers that services ask for. The address may be
 * a full one or begin with the path; the path stays encoded, while names and values of the query
 * are decoded.
 */
#include "sim/backend/Call.h"

#include <string_view>

#include "engine/core/Encoding.h"
#include "engine/core/Text.h"

namespace Sim {

std::string DecodeUrl(std::string_view text) {
    std::string decoded;
    while (!text.empty()) {
        // A percent sign that does not lead to exactly one byte stays as it is, so "100%" is
        // unchanged, while "%41+b" becomes "A b".
        const auto byte = text.front() == '%' ? Engine::FromHex(text.substr(1, 2)) : std::nullopt;
        if (byte && byte->size() == 1) {
            decoded += Engine::ToText(*byte);
            text.remove_prefix(3);
        } else {
            decoded += text.front() == '+' ? ' ' : text.front();
            text.remove_prefix(1);
        }
    }
    return decoded;
}

Call::Call(const Engine::HttpRequest& request) : Method(request.Method), Body(request.Body), Parts(request.Parts) {
    std::string_view target = request.Url;
    if (const std::size_t host = target.find("://"); host != target.npos) {
        // An address without a slash after its host leaves an empty path.
        target.remove_prefix(std::min(target.find('/', host + 3), target.size()));
    }
    const std::size_t question = std::min(target.find('?'), target.size());
    Path = target.substr(0, question);
    target.remove_prefix(question);
    if (target.size() > 1) {
        for (const std::string_view pair : Engine::Split(target.substr(1), '&')) {
            const std::size_t equals = std::min(pair.find('='), pair.size());
            // Split before decoding, so that "q=a%26b" gives "a&b" for q. A name without "=" gets
            // an empty value, and of repeated names the last one counts.
            Query[DecodeUrl(pair.substr(0, equals))] = DecodeUrl(pair.substr(std::min(equals + 1, pair.size())));
        }
    }
    for (const auto& [name, value] : request.Headers) {
        const std::string header = Engine::ToLower(name);
        if (header == "authorization") Authorization = value;
        if (header == "auth") Auth = value;
        if (header == "content-type") ContentType = value;
    }
}

}  // namespace Sim
