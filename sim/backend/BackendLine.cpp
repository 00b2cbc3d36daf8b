/*
 * Carries a request to the backend in the same process and lets it fail where it is told to. Send
 * waits first, then looks for an outage, for slowness and for a planned loss, and only then asks
 * the backend. This order decides whether the backend has done its work by the time the app sees
 * an error.
 */
#include "sim/backend/BackendLine.h"

#include <algorithm>

#include "engine/core/Waits.h"

namespace Sim {

Engine::Task<Engine::HttpResponse> BackendLine::Send(Engine::HttpRequest request, Engine::CancelToken token) {
    using Engine::HttpError;
    using Engine::HttpResponse;
    const Engine::Duration patience = std::min(request.Timeout, request.LongestSilence);
    // Settled before the wait, as Delay can change meanwhile. With a patience of 10 s and a Delay
    // of 60 s, the request fails after 10 s.
    const bool isTooSlow = Delay >= patience;
    co_await Engine::Delay(std::min(Delay, patience), token);
    if (IsDown) throw HttpError(HttpError::Reason::NoConnection, "The backend is down");
    if (isTooSlow) throw HttpError(HttpError::Reason::TimedOut, "The backend is slow");
    const std::optional<Loss::What> loss = TakeLoss(request);
    if (loss == Loss::Request) throw HttpError(HttpError::Reason::Interrupted, "The request is lost");
    if (loss == Loss::Patience) {
        Late.push_back(std::move(request));
        throw HttpError(HttpError::Reason::TimedOut, "The request is late");
    }
    HttpResponse response = Answer ? *Answer : backend.Answer(request);
    if (loss == Loss::Answer) throw HttpError(HttpError::Reason::Interrupted, "The answer is lost");
    if (LosesAnswers) throw HttpError(HttpError::Reason::TimedOut, "The answer is lost");
    co_return response;
}

std::optional<Loss::What> BackendLine::TakeLoss(const Engine::HttpRequest& request) {
    const auto found = std::ranges::find_if(Losses, [&request](const Loss& loss) {
        return loss.Method == request.Method && request.Url.find(loss.Path) != std::string::npos;
    });
    if (found == Losses.end()) return std::nullopt;
    // Copied out first, since erasing ends the entry that found points to.
    const Loss::What lost = found->Lost;
    Losses.erase(found);
    return lost;
}

}  // namespace Sim
