#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Text.h"
#include "engine/net/Json.h"
#include "sim/backend/Call.h"

namespace Sim {

// Parts of a path that vary, in their order.
using Names = std::vector<std::string>;

// What stands for the stars of the pattern ("account/profiles/*"); nothing when the path is another.
inline std::optional<Names> Match(std::string_view pattern, std::string_view path) {
    const std::vector<std::string_view> wanted = Engine::Split(pattern, '/');
    const std::vector<std::string_view> parts = Engine::Split(path, '/');
    if (wanted.size() != parts.size()) return std::nullopt;
    Names names;
    for (std::size_t i = 0; i < parts.size(); ++i) {
        if (wanted[i] == "*" && !parts[i].empty()) {
            names.push_back(DecodeUrl(parts[i]));
        } else if (wanted[i] != parts[i]) {
            return std::nullopt;
        }
    }
    return names;
}

// A refusal, with the reason as the apps expect it.
Engine::HttpResponse Refuse(int status, std::string_view detail);

template <typename T>
Engine::HttpResponse Reply(const T& record) {
    return {.Status = 200, .Body = Engine::ToJson(record)};
}

// A line in a service's table of what it can be asked by somebody who is logged in.
template <typename Service, typename Account>
struct Route {
    Engine::HttpRequest::Kind Method;
    std::string_view Path;
    Engine::HttpResponse (Service::*Handle)(Account&, const Call&, const Names&);
};

template <typename Service, typename Account, std::size_t Count>
std::optional<Engine::HttpResponse> Follow(const Route<Service, Account> (&routes)[Count], std::string_view path,
                                           Service& service, Account& account, const Call& call) {
    for (const auto& [method, pattern, handle] : routes) {
        if (method != call.Method) continue;
        if (const std::optional<Names> names = Match(pattern, path)) return (service.*handle)(account, call, *names);
    }
    return std::nullopt;
}

}  // namespace Sim
