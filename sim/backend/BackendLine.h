#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/core/Time.h"
#include "engine/net/HttpClient.h"
#include "sim/backend/Backend.h"

namespace Sim {

using namespace std::chrono_literals;

// A request that never arrives, one that does while its answer is lost, or one that arrives late, when the app
// has given it up.
struct Loss {
    enum What { Request, Answer, Patience };

    What Lost = Request;
    std::string Path;  // a part of the address, such as "data/scores"
    Engine::HttpRequest::Kind Method = Engine::HttpRequest::Kind::Post;
};

// The way from an app to the backend within one process, with everything that can go wrong on it.
//
// It takes virtual time, so that an hour of outage passes in no time.
//
//     line.Losses = {{Loss::Answer, "data/scores"}};  // the next round arrives, and nobody hears of it
class BackendLine final : public Engine::HttpClient {
public:
    explicit BackendLine(Backend& backend) : backend(backend) {}

    // What single requests lose. The app cannot tell which: for it, the connection broke. Each happens
    // once, and is then gone from here.
    std::vector<Loss> Losses;
    // Those that are still on their way. Whoever lets them arrive, gives them to the backend.
    std::vector<Engine::HttpRequest> Late;

    bool IsDown = false;
    bool LosesAnswers = false;                        // though the backend does what it is asked
    Engine::Duration Delay = 50ms;                    // from question to answer
    std::optional<Engine::HttpResponse> Answer = {};  // to everything, in place of the backend's

    Engine::Task<Engine::HttpResponse> Send(Engine::HttpRequest request, Engine::CancelToken token = {}) override;

private:
    std::optional<Loss::What> TakeLoss(const Engine::HttpRequest& request);

    Backend& backend;
};

}  // namespace Sim
