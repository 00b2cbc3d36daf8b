/*
 * Turns the text of the backend's answers into calibrations and firmware, or into nothing if a
 * needed part is missing or unreadable. The JSON is first read into plain records that mirror the
 * answer, then checked, and only then copied into the SDK's own types. Models and firmware images
 * come as Base64 of gzipped bytes and go through one shared unpacking step. The functions keep no
 * state between calls.
 */
#include "sdk/backend/BackendAnswers.h"

#include <string>
#include <vector>

#include "engine/core/Encoding.h"
#include "sdk/persistence/CalibrationJson.h"

namespace Molarix::Mobile::SDK {

// The backend's own names.

struct OnlinePressureCalibrationResponse {
    std::string MolarixID;
    // Optional, so that a part that didn't come can be told from one full of zeros.
    // ReadPressureCalibration insists on both.
    std::optional<Core::PressureCalibrationData> CalibrationData;
    std::optional<Core::PressureCoefficients> PressureCoefficients;
};
JSON_RECORD(OnlinePressureCalibrationResponse, MolarixID, CalibrationData, PressureCoefficients)

struct UserInfoModel {
    std::string UserId;
};
JSON_RECORD(UserInfoModel, UserId)

struct DeviceInfoModel {
    std::string SerialNumber;
};
JSON_RECORD(DeviceInfoModel, SerialNumber)

struct EmbeddedRegionModel {
    std::string Type;
    // The coefficients that belong to these are no member, as they come in two shapes.
    // ReadRegionCalibration takes them from the document itself.
    std::vector<float> LrIntercept;
};
JSON_RECORD(EmbeddedRegionModel, Type, LrIntercept)

struct RegionCalibrationDataModel {
    std::string Version;
    // Packed as Unpack expects it. Empty means that the answer brings no such model, which is no
    // error.
    std::string OnnxModel;
    std::optional<EmbeddedRegionModel> EmbeddedModel;
    bool IsValid = false;
};
JSON_RECORD(RegionCalibrationDataModel, Version, OnnxModel, EmbeddedModel, IsValid)

struct ImuCalibrationDataModel {
    std::string Version;
    std::vector<float> Offset;
    std::vector<float> Scale;
};
JSON_RECORD(ImuCalibrationDataModel, Version, Offset, Scale)

struct OnlineRegionCalibrationResponse {
    UserInfoModel UserInfo;
    DeviceInfoModel DeviceInfo;
    RegionCalibrationDataModel RegionCalibrationData;
    ImuCalibrationDataModel AccelerometerCalibrationData;
    ImuCalibrationDataModel MagnetometerCalibrationData;
};
JSON_RECORD(OnlineRegionCalibrationResponse, UserInfo, DeviceInfo, RegionCalibrationData, AccelerometerCalibrationData,
            MagnetometerCalibrationData)

struct FirmwareResponse {
    std::string filename;
    // Looked at only when there is a filename.
    std::string data;
};
JSON_RECORD(FirmwareResponse, filename, data)

namespace {

// 16 shifted by 20 bits is 16,777,216 bytes, or 16 MiB. The limit is needed because a short
// gzipped text can grow to many times its size.
constexpr std::size_t MostUnpackedBytes = std::size_t(16) << 20;

// Gives nothing both when the text is no Base64 and when the bytes can't be unzipped within the
// limit.
std::optional<Engine::Bytes> Unpack(std::string_view text) {
    const std::optional<Engine::Bytes> packed = Engine::FromBase64(text);
    return packed ? Engine::Gunzip(*packed, MostUnpackedBytes) : std::nullopt;
}

// One row for each region; a model that knows a single one may come without the outer list.
std::vector<std::vector<float>> ReadCoefficients(Engine::JsonValue json) {
    using Rows = std::vector<std::vector<float>>;
    // The flat shape is tried first: [0.1, 0.2] becomes the single row {{0.1, 0.2}}. With [[0.1],
    // [0.2]] that reading fails, because the elements are lists, and the second one gives two
    // rows. If neither fits, there are no rows.
    if (const auto row = Engine::FromJson<std::vector<float>>(json)) return {*row};
    return Engine::FromJson<Rows>(json).value_or(Rows());
}

template <typename Data>
std::optional<Data> ToImuCalibration(const ImuCalibrationDataModel& model) {
    // The conversion below reads the indices 0 to 2 unchecked, so shorter lists must be turned
    // away here. Of longer ones the rest is ignored: with four offsets the first three count.
    if (model.Offset.size() < 3 || model.Scale.size() < 3) return std::nullopt;
    const auto toVector = [](const std::vector<float>& values) {
        return Engine::Vector3(values[0], values[1], values[2]);
    };
    return Data(toVector(model.Offset), toVector(model.Scale), model.Version);
}

}  // namespace

std::optional<Core::OnlinePressureCalibrationData> ReadPressureCalibration(std::string_view answer) {
    const auto response = Engine::FromJson<OnlinePressureCalibrationResponse>(answer);
    // A partial answer is refused as a whole, so that the caller never replaces a stored
    // calibration with half of a new one.
    if (!response || response->MolarixID.empty() || !response->CalibrationData || !response->PressureCoefficients) {
        return std::nullopt;
    }
    Core::OnlinePressureCalibrationData calibration(response->MolarixID);
    calibration.CalibrationData = *response->CalibrationData;
    calibration.Coefficients = *response->PressureCoefficients;
    return calibration;
}

std::optional<OnlineRegionCalibration> ReadRegionCalibration(std::string_view answer) {
    // The parsed document is kept beside the record, since the coefficients are fetched from it
    // further down.
    const auto document = Engine::JsonDocument::Parse(answer);
    const auto response = document ? Engine::FromJson<OnlineRegionCalibrationResponse>(document->Root()) : std::nullopt;
    // The serial number ties all three calibrations to their brush, so an answer without one is of
    // no use.
    if (!response || response->DeviceInfo.SerialNumber.empty()) return std::nullopt;

    const RegionCalibrationDataModel& region = response->RegionCalibrationData;
    const auto accelerometer =
        ToImuCalibration<Core::AccelerometerCalibrationData>(response->AccelerometerCalibrationData);
    const auto magnetometer =
        ToImuCalibration<Core::MagnetometerCalibrationData>(response->MagnetometerCalibrationData);
    // An absent model becomes empty bytes, while one that is there but can't be unpacked becomes
    // nullopt. The check below refuses only the latter.
    const std::optional<Engine::Bytes> onnxModel =
        region.OnnxModel.empty() ? Engine::Bytes() : Unpack(region.OnnxModel);
    if (!accelerometer || !magnetometer || !onnxModel) return std::nullopt;

    OnlineRegionCalibration calibration;
    calibration.Accelerometer.CalibrationData = *accelerometer;
    calibration.Magnetometer.CalibrationData = *magnetometer;
    calibration.Region.CalibrationData = {
        .OnnxModel = *onnxModel, .Version = region.Version, .IsValid = region.IsValid};

    // Another type of embedded model doesn't spoil the answer: its name is passed on for the log
    // and the remaining calibrations are still used.
    if (region.EmbeddedModel && region.EmbeddedModel->Type == "LogisticRegression") {
        const Engine::JsonValue coefficients =
            document->Root().Member("RegionCalibrationData").Member("EmbeddedModel").Member("LrCoefficients");
        calibration.Region.CalibrationData.LogisticRegressionModel = {ReadCoefficients(coefficients),
                                                                      region.EmbeddedModel->LrIntercept};
    } else if (region.EmbeddedModel) {
        calibration.UnsupportedModelType = region.EmbeddedModel->Type;
    }

    // Generic, because the three records are of different types. All of them must get the same
    // owner, as they are stored apart from each other.
    const auto setOwner = [&response](auto& record) {
        record.UserInfo.UserId = response->UserInfo.UserId;
        record.DeviceInfo.SerialNumber = response->DeviceInfo.SerialNumber;
    };
    setOwner(calibration.Region);
    setOwner(calibration.Accelerometer);
    setOwner(calibration.Magnetometer);
    return calibration;
}

std::optional<Firmware> ReadFirmware(std::string_view answer) {
    const auto response = Engine::FromJson<FirmwareResponse>(answer);
    if (!response) return std::nullopt;
    Firmware firmware(response->filename);
    // Returned before the data is touched, so an answer that says there is nothing newer needs no
    // image.
    if (response->filename.empty()) return firmware;
    std::optional<Engine::Bytes> file = Unpack(response->data);
    if (!file) return std::nullopt;
    // Only the complaint about an invalid image is turned into nothing. Other exceptions pass
    // through to the caller.
    try {
        firmware.ParseFirmwareFile(*std::move(file));
    } catch (const InvalidFirmwareException&) {
        return std::nullopt;
    }
    return firmware;
}

}  // namespace Molarix::Mobile::SDK
