#include "sim/backend/Backend.h"

#include <algorithm>

#include "engine/storage/Files.h"
#include "engine/storage/FolderLock.h"

namespace Sim {

namespace {

std::string ReadText(const std::filesystem::path& file) {
    return std::string(Engine::ToText(Engine::ReadFile(file)));
}

}  // namespace

Backend::Backend(Engine::DataFolder& folder)
    : Sdk(folder), Kids(folder), Adults(folder), Parents(folder, Kids), Content(PACKS), folder(folder) {
    Sdk.SessionArrived.Add(this, [this](const Engine::Bytes& session) {
        const std::optional<FiledBrushing> brushing = FiledBrushing::Read(session);
        if (!brushing) return;
        Kids.Take(*brushing);
        Adults.Take(*brushing);
    });
}

Engine::HttpResponse Backend::Answer(const Engine::HttpRequest& request) {
    const Call call(request);
    const Engine::FolderLock lock(folder.PathOf(""));
    Kids.Refresh();
    Adults.Refresh();
    Engine::HttpResponse response{.Status = 404};
    if (call.Path.starts_with(SdkService::Prefix)) response = Sdk.Answer(call);
    if (call.Path.starts_with(KidsService::Prefix)) response = Kids.Answer(call);
    if (call.Path.starts_with(ContentService::Prefix)) response = Content.Answer(call);
    if (call.Path.starts_with(AdultsService::Prefix)) response = Adults.Answer(call);
    if (call.Path.starts_with(Dashboard::Prefix)) response = Parents.Answer(call);
    if (call.Path == Dashboard::SignUpPath) response = Parents.SignUp(call);
    if (call.Path == "/location/json/") response = {.Status = 200, .Body = R"({"countryCode":"GB"})"};
    if (call.Path == "/countries/v2/all") response = {.Status = 200, .Body = ReadText(COUNTRIES)};
    if (Status != 0) response = {.Status = Status};
    if (call.Path == "/trouble") response = MakeTrouble(call);
    Answered.Raise(call, response);
    return response;
}

void Backend::ForgetLogins() {
    Sdk.ForgetLogins();
    Kids.ForgetLogins();
    Adults.ForgetLogins();
}

Engine::HttpResponse Backend::MakeTrouble(const Call& call) {
    constexpr int longest = 3600;
    Delay = std::chrono::seconds(std::clamp(Engine::ToNumber<int>(call.Ask("seconds")).value_or(0), 0, longest));
    Status = Engine::ToNumber<int>(call.Ask("status")).value_or(0);
    if (call.Ask("logins") == "forgotten") ForgetLogins();
    return {.Status = 200};
}

}  // namespace Sim
