#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/net/HttpClient.h"

namespace Sim {

// A request as a service reads it.
struct Call {
    explicit Call(const Engine::HttpRequest& request);

    Engine::HttpRequest::Kind Method;
    std::string Path;                          // "/brush-sdk/api/v1/health"
    std::map<std::string, std::string> Query;  // decoded
    std::string Authorization;
    std::string Auth;  // as the kids' backend wants it
    std::string ContentType;
    std::string Body;
    std::vector<Engine::HttpPart> Parts;  // of a form

    std::string Ask(const std::string& name) const {
        const auto found = Query.find(name);
        return found != Query.end() ? found->second : "";
    }
};

std::string DecodeUrl(std::string_view text);

}  // namespace Sim
