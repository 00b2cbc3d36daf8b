#pragma once

#include <optional>

#include "engine/core/Time.h"
#include "engine/net/HttpClient.h"
#include "sim/backend/Backend.h"

namespace Sim {

using namespace std::chrono_literals;

// The way from an app to the backend within one process, with everything that can go wrong on it.
//
// It takes virtual time, so that an hour of outage passes in no time.
class BackendLine final : public Engine::HttpClient {
public:
    explicit BackendLine(Backend& backend) : backend(backend) {}

    bool IsDown = false;
    bool LosesAnswers = false;                        // though the backend does what it is asked
    Engine::Duration Delay = 50ms;                    // from question to answer
    std::optional<Engine::HttpResponse> Answer = {};  // to everything, in place of the backend's

    Engine::Task<Engine::HttpResponse> Send(Engine::HttpRequest request, Engine::CancelToken token = {}) override;

private:
    Backend& backend;
};

}  // namespace Sim
