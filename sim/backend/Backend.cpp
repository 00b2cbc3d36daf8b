#include "sim/backend/Backend.h"

namespace Sim {

Engine::HttpResponse Backend::Answer(const Engine::HttpRequest& request) {
    const Call call(request);
    Engine::HttpResponse response{.Status = 404};
    if (call.Path.starts_with(SdkService::Prefix)) response = Sdk.Answer(call);
    if (call.Path.starts_with(KidsService::Prefix)) response = Kids.Answer(call);
    Answered.Raise(call, response);
    return response;
}

}  // namespace Sim
