#pragma once

#include <functional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Bytes.h"
#include "engine/storage/DataFolder.h"
#include "sim/backend/Call.h"

namespace Sim {

// The backend of the brush SDK.
//
// In its folder, "sessions" and "logs" hold what apps have sent, unpacked. From "firmware" it
// offers the images, named hardware~bootloader~firmware, and from "calibration/pressure" and
// "calibration/region" the answers for single brushes, named <serial number>.json.
class SdkService {
public:
    static constexpr std::string_view Prefix = "/brush-sdk/api/v1/";
    // In place of a user's id, in calibrations for everybody.
    static constexpr std::string_view WhoeverAsks = "%USER%";

    explicit SdkService(Engine::DataFolder& folder) : folder(folder) {}

    Engine::HttpResponse Answer(const Call& call);

    // Hears of each session before it is filed. What it throws refuses the session, which comes again.
    std::function<void(const Engine::Bytes& session)> TakeSession = [](const Engine::Bytes&) {};

    // Everybody has to log in anew.
    void ForgetLogins() { tokens.clear(); }

    std::vector<std::string> Sessions() const { return folder.List("sessions"); }
    Engine::Bytes Session(const std::string& id) const { return folder.Read("sessions/" + id); }
    std::vector<std::string> Logs() const { return folder.List("logs"); }

private:
    Engine::HttpResponse LogIn();
    Engine::HttpResponse Keep(const std::string& kind, const Call& call);
    Engine::HttpResponse OfferCalibration(const std::string& kind, const Call& call) const;
    Engine::HttpResponse OfferFirmware(const Call& call) const;

    Engine::DataFolder& folder;
    std::set<std::string> tokens;
};

}  // namespace Sim
