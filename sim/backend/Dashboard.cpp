/*
 * Answers the dashboard's requests from the kids' accounts and from a folder of known phones.
 * Outcomes such as a wrong password are told in the text of an answer with status 200; other
 * statuses are left for requests that cannot be read or have no known path.
 */
#include "sim/backend/Dashboard.h"

namespace Sim {

// Apps compare these answers letter by letter.
namespace {

// The text goes in unescaped, so it must not contain quotes or backslashes.
Engine::HttpResponse Say(std::string_view answer) {
    return {.Status = 200, .Body = R"({"response": ")" + std::string(answer) + R"("})"};
}

}  // namespace

Engine::HttpResponse Dashboard::Answer(const Call& call) {
    const std::string_view path = std::string_view(call.Path).substr(Prefix.size());
    const std::optional<Engine::JsonDocument> body = Engine::JsonDocument::Parse(call.Body);
    if (!body || call.Method != Engine::HttpRequest::Kind::Post) return Refuse(400, "Not JSON");
    const auto ask = [&](std::string_view name) {
        // A missing field reads as empty text instead of failing.
        return std::string(body->Root().Member(name).AsText().value_or(""));
    };
    const Family* family = kids.FindFamily(ask("login_email"));
    if (path == "passwordreset" || path == "reset") return Say(family != nullptr ? "success" : "unknown user");
    if (path == "authenticate") {
        return Say(family != nullptr && family->login.IsPassword(ask("login_password")) ? "success" : "failure");
    }
    if (path == "update") return Say("success");
    // Encoded, so that the id makes a single file name below phones.
    const std::string phone = "phones/" + Engine::EncodePathPart(ask("device_id"));
    if (path == "heartbeat") {  // somebody has an account there
        // The file is empty because its existence is all that counts. "device" looks for it but
        // does not write it, so a phone is known only after a heartbeat.
        if (!folder.Exists(phone)) folder.Write(phone, "");
        return Say("success");
    }
    if (path == "device") return Say(folder.Exists(phone) ? "device exists" : "device registered");
    return Refuse(404, "Not found");
}

Engine::HttpResponse Dashboard::SignUp(const Call& call) {
    const int status = kids.Register(call).Status;
    if (status == 200) return Say("success");
    return Say(status == 409 ? "email exists" : "failure");
}

}  // namespace Sim
