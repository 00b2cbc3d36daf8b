/*
 * Takes each HTTP request, hands it to the service whose prefix fits the path, and passes call and
 * answer on through Answered. The accounts of kids and adults are refreshed before each request,
 * under a lock on the folder. The path /trouble belongs to the backend itself and sets a delay, a
 * forced status or forgotten logins.
 */
#include "sim/backend/Backend.h"

#include <algorithm>
#include <exception>

#include "engine/core/Log.h"
#include "engine/storage/Files.h"
#include "engine/storage/FolderLock.h"

namespace Sim {

namespace {

constexpr std::string_view TroublePath = "/trouble";

std::string ReadText(const std::filesystem::path& file) {
    return std::string(Engine::ToText(Engine::ReadFile(file)));
}

}  // namespace

Backend::Backend(Engine::DataFolder& folder)
    : Sdk(folder), Kids(folder), Adults(folder), Parents(folder, Kids), Content(PACKS), folder(folder) {
    // The callback keeps this, so the backend has to stay where it was built. A session that can't
    // be read is dropped.
    Sdk.TakeSession = [this](const Engine::Bytes& session) {
        const std::optional<FiledBrushing> brushing = FiledBrushing::Read(session);
        if (!brushing) return;
        Kids.Take(*brushing);
        Adults.Take(*brushing);
    };
}

// A name that is none, or a full disk, are no reason to leave anybody without an answer.
Engine::HttpResponse Backend::Answer(const Engine::HttpRequest& request) {
    const Call call(request);
    Engine::HttpResponse response;
    try {
        response = Ask(call);
    } catch (const std::exception& error) {
        Engine::Log(Engine::LogLevel::Warning, error.what());
        response.Status = 500;
    }
    // By now the request has had its effect; only the answer is replaced. /trouble is spared, so
    // its own answer still comes through.
    if (Status != 0 && call.Path != TroublePath) response = {.Status = Status};
    Answered.Raise(call, response);
    return response;
}

Engine::HttpResponse Backend::Ask(const Call& call) {
    // Held until the answer is ready, so that nobody else who takes this lock can write between
    // reading and saving.
    const Engine::FolderLock lock(folder.PathOf(""));
    Kids.Refresh();
    Adults.Refresh();
    Engine::HttpResponse response{.Status = 404};
    // The tests don't exclude each other: if several fit, the last one wins.
    if (call.Path.starts_with(SdkService::Prefix)) response = Sdk.Answer(call);
    if (call.Path.starts_with(KidsService::Prefix)) response = Kids.Answer(call);
    if (call.Path.starts_with(ContentService::Prefix)) response = Content.Answer(call);
    if (call.Path.starts_with(AdultsService::Prefix)) response = Adults.Answer(call);
    if (call.Path.starts_with(Dashboard::Prefix)) response = Parents.Answer(call);
    if (call.Path == Dashboard::SignUpPath) response = Parents.SignUp(call);
    if (call.Path == "/location/json/") response = {.Status = 200, .Body = R"({"countryCode":"GB"})"};
    if (call.Path == "/countries/v2/all") response = {.Status = 200, .Body = ReadText(COUNTRIES)};
    if (call.Path == TroublePath) response = MakeTrouble(call);
    return response;
}

void Backend::ForgetLogins() {
    Sdk.ForgetLogins();
    Kids.ForgetLogins();
    Adults.ForgetLogins();
}

Engine::HttpResponse Backend::MakeTrouble(const Call& call) {
    constexpr int longest = 3600;
    // What isn't given goes back to 0, so a bare call ends delay and status. 9999 seconds become
    // 3600.
    Delay = std::chrono::seconds(std::clamp(Engine::ToNumber<int>(call.Ask("seconds")).value_or(0), 0, longest));
    Status = Engine::ToNumber<int>(call.Ask("status")).value_or(0);
    if (call.Ask("logins") == "forgotten") ForgetLogins();
    return {.Status = 200};
}

}  // namespace Sim
