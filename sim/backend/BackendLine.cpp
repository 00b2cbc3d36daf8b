#include "sim/backend/BackendLine.h"

#include <algorithm>

#include "engine/core/Waits.h"

namespace Sim {

Engine::Task<Engine::HttpResponse> BackendLine::Send(Engine::HttpRequest request, Engine::CancelToken token) {
    using Engine::HttpError;
    using Engine::HttpResponse;
    const Engine::Duration patience = std::min(request.Timeout, request.LongestSilence);
    const bool isTooSlow = Delay >= patience;
    co_await Engine::Delay(std::min(Delay, patience), token);
    if (IsDown) throw HttpError(HttpError::Reason::NoConnection, "The backend is down");
    if (isTooSlow) throw HttpError(HttpError::Reason::TimedOut, "The backend is slow");
    HttpResponse response = Answer ? *Answer : backend.Answer(request);
    if (LosesAnswers) throw HttpError(HttpError::Reason::TimedOut, "The answer is lost");
    co_return response;
}

}  // namespace Sim
