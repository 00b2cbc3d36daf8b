#include "sim/backend/Backend.h"

namespace Sim {

Backend::Backend(Engine::DataFolder& folder)
    : Sdk(folder),
      Kids(folder),
      Adults(folder),
      Parents(folder, [this](std::string_view email) { return Kids.FindFamily(email) != nullptr; }),
      Content(PACKS) {
    Sdk.SessionArrived.Add(this, [this](const Engine::Bytes& session) {
        const std::optional<FiledBrushing> brushing = FiledBrushing::Read(session);
        if (!brushing) return;
        Kids.Take(*brushing);
        Adults.Take(*brushing);
    });
}

Engine::HttpResponse Backend::Answer(const Engine::HttpRequest& request) {
    const Call call(request);
    Engine::HttpResponse response{.Status = 404};
    if (call.Path.starts_with(SdkService::Prefix)) response = Sdk.Answer(call);
    if (call.Path.starts_with(KidsService::Prefix)) response = Kids.Answer(call);
    if (call.Path.starts_with(ContentService::Prefix)) response = Content.Answer(call);
    if (call.Path.starts_with(AdultsService::Prefix)) response = Adults.Answer(call);
    if (call.Path.starts_with(Dashboard::Prefix)) response = Parents.Answer(call);
    Answered.Raise(call, response);
    return response;
}

}  // namespace Sim
