#pragma once

#include <string>

namespace Molarix::Mobile::SDK::Core {

// Where the SDK's backend lives. An address is BaseUrl + ApiPrefix + endpoint, with nothing
// added in between.
struct BackendConfiguration {
    std::string ProductionBaseUrl = "https://api.molarix.example";
    std::string StagingBaseUrl = "https://staging-api.molarix.example";
    std::string BaseUrl = ProductionBaseUrl;
    bool DisableUploads = false;  // no request of any kind is sent
    std::string ApiPrefix = "/brush-sdk/api/v1/";
    std::string NetworkTestEndpoint = "health";
    std::string LoginEndpoint = "account/login";
    std::string LogsEndpoint = "logs";
    std::string BrushingSessionsEndpoint = "sessions";
    std::string FirmwareEndpoint = "firmware";
    std::string PressureCalibrationEndpoint = "calibration/pressure";
    std::string RegionCalibrationEndpoint = "calibration/region";
    std::string UserId;
    std::string AppId;
};

}  // namespace Molarix::Mobile::SDK::Core
