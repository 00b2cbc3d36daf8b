/*
 * Answers the SDK's requests by the path behind the prefix. Health and login come first, and
 * everything else needs a token that LogIn has handed out and that is kept in memory only. Uploads
 * arrive as base64 of gzip inside JSON and are filed unpacked, while firmware goes out packed the
 * same way. Calibrations and firmware are offered only when they are newer than what the caller
 * says it has.
 */
#include "sim/backend/SdkService.h"

#include <optional>

#include "engine/core/Encoding.h"
#include "engine/core/Text.h"
#include "engine/core/Version.h"
#include "engine/net/Json.h"
#include "sim/backend/Secret.h"

namespace Sim {

using Engine::HttpResponse;

struct Upload {
    std::string id;
    std::string data;
};
JSON_RECORD(Upload, id, data)

struct FirmwareOffer {
    std::string filename;
    std::string data;
};
JSON_RECORD(FirmwareOffer, filename, data)

namespace {

std::string Pack(Engine::ByteView content) {
    return Engine::ToBase64(Engine::Gzip(content));
}

// Undoes Pack in reverse order; nothing when the text is not base64 or the content does not
// unpack.
std::optional<Engine::Bytes> Unpack(std::string_view text) {
    const std::optional<Engine::Bytes> packed = Engine::FromBase64(text);
    return packed ? Engine::Gunzip(*packed) : std::nullopt;
}

// Calibrations of both kinds carry the version one level down.
std::string VersionOf(const std::string& calibration) {
    const std::optional<Engine::JsonDocument> document = Engine::JsonDocument::Parse(calibration);
    if (!document) return {};
    for (const char* part : {"CalibrationData", "RegionCalibrationData"}) {
        if (const auto version = document->Root().Member(part).Member("Version").AsText()) return std::string(*version);
    }
    // The empty text sorts before every other, so OfferCalibration never takes such a calibration
    // for newer.
    return {};
}

}  // namespace

HttpResponse SdkService::Answer(const Call& call) {
    const bool isPost = call.Method == Engine::HttpRequest::Kind::Post;
    // Cuts by length without comparing, so callers may pass only paths that begin with Prefix.
    const std::string_view endpoint = std::string_view(call.Path).substr(Prefix.size());
    if (endpoint == "health") return {.Status = 200, .Body = R"({"result":"Success"})"};
    if (endpoint == "account/login" && isPost) return LogIn();
    // Has to stay below the login, which nobody could reach otherwise.
    if (!tokens.contains(call.Authorization)) return {.Status = 401};
    if (endpoint == "sessions" && isPost) return Keep("sessions", call);
    if (endpoint == "logs" && isPost) return Keep("logs", call);
    if (endpoint == "firmware") return OfferFirmware(call);
    // The endpoint is also the name of the folder that holds the answers.
    if (endpoint == "calibration/pressure" || endpoint == "calibration/region") {
        return OfferCalibration(std::string(endpoint), call);
    }
    return {.Status = 404};
}

HttpResponse SdkService::LogIn() {
    const std::string token = NewSecret();
    // Kept with the scheme in front, as the whole Authorization value is looked up; the app gets
    // the bare token.
    tokens.insert("Bearer " + token);
    return {.Status = 200, .Body = R"({"accessToken":")" + token + R"("})"};
}

HttpResponse SdkService::Keep(const std::string& kind, const Call& call) {
    const std::optional<Upload> upload = Engine::FromJson<Upload>(call.Body);
    if (!upload || upload->id.empty()) return {.Status = 400};
    const std::optional<Engine::Bytes> content = Unpack(upload->data);
    if (!content) return {.Status = 400, .Body = "Delete corrupted file"};
    // Before the write, so that a session refused by an exception leaves no file behind.
    if (kind == "sessions") TakeSession(*content);
    folder.Write(kind + "/" + upload->id, *content);
    return {.Status = 200};
}

HttpResponse SdkService::OfferCalibration(const std::string& kind, const Call& call) const {
    const std::string name = kind + "/" + call.Ask("molarix-id") + ".json";
    if (!folder.Exists(name)) return {.Status = 204};
    std::string calibration = folder.ReadText(name);
    // Changes only the copy in memory; the file keeps its placeholder for the next user.
    Engine::Replace(calibration, WhoeverAsks, call.Ask("user-id"));
    // An equal version is nothing new either.
    if (VersionOf(calibration) <= call.Ask("calibration-version")) return {.Status = 204};
    return {.Status = 200, .Body = calibration};
}

HttpResponse SdkService::OfferFirmware(const Call& call) const {
    FirmwareOffer offer;
    // Starting from the caller's own version leaves only newer images. If it cannot be parsed,
    // newest is empty and every parsed version counts as greater. From 1.2.0, with 1.3.0 and 1.4.0
    // in the folder, 1.4.0 wins in whichever order they are listed.
    std::optional<Engine::Version> newest = Engine::Version::Parse(call.Ask("firmware-version"));
    for (const std::string& name : folder.List("firmware")) {
        const std::vector<std::string_view> parts = Engine::Split(name, '~');
        if (parts.size() != 3 || parts[0] != call.Ask("hardware-version")) continue;
        if (parts[1] != call.Ask("bootloader-version")) continue;
        const std::optional<Engine::Version> version = Engine::Version::Parse(parts[2]);
        if (!version || version <= newest) continue;
        newest = version;
        offer.filename = name;
    }
    // Only the winner is read and packed. Without one the reply is still 200, with both fields
    // empty.
    if (!offer.filename.empty()) offer.data = Pack(folder.Read("firmware/" + offer.filename));
    return {.Status = 200, .Body = Engine::ToJson(offer)};
}

}  // namespace Sim
