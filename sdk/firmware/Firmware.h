#pragma once

#include <cstdint>
#include <stdexcept>
#include <string>

#include "engine/core/Bytes.h"
#include "engine/core/Version.h"
#include "sdk/core/device/DeviceInfo.h"

namespace Molarix::Mobile::SDK {

struct InvalidFirmwareException final : std::runtime_error {
    using std::runtime_error::runtime_error;
};

struct FirmwareHeader {
    std::string Id;
    Engine::Version FwVersion;
    Engine::Version BootVersion;
    std::uint16_t Type = 0;
    std::int64_t PackDate = 0;
    std::uint32_t Checksum = 0;    // the sum of all payload bytes
    std::uint32_t TotalBytes = 0;  // of the payload
};

// One firmware image: a header, then the payload that a brush's bootloader is given.
//
// The file name says what the image is for, "hardware~bootloader~firmware", and the content
// has to agree: an image of another model, or a damaged one, is refused.
struct Firmware {
    std::string Filename;
    Core::DeviceInfo DeviceInfo;      // of the brushes it is for
    Engine::Version HwType = {0, 0};  // what a Gen2 bootloader must report
    FirmwareHeader Header;
    Engine::Bytes RawData;  // the whole file

    explicit Firmware(std::string filename = {});

    // Throws InvalidFirmwareException for anything but a sound image of a model that can be
    // updated; the record is of no use then.
    void ParseFirmwareFile(Engine::Bytes file);

    std::string Id() const;
    Engine::ByteView Data() const { return Engine::ByteView(RawData).subspan(RawData.size() - Header.TotalBytes); }
};

}  // namespace Molarix::Mobile::SDK
