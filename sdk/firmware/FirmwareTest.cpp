#include "sdk/firmware/Firmware.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace Molarix::Mobile::SDK {
namespace {

using Core::DeviceModel;
using Engine::Byte;
using Engine::Bytes;
using Engine::Version;

// A file as the firmware tools pack it, after the id and the two versions.
Bytes Pack(std::string_view start, const Bytes& payload, std::size_t padding, std::uint32_t checksum) {
    return Engine::ByteWriter()
        .Append(Engine::ToBytes(start))
        .Little(std::uint16_t(7))
        .Little(std::int64_t(1) << 62)
        .Little(checksum)
        .Little(static_cast<std::uint32_t>(payload.size()))
        .Append(Bytes(padding))
        .Append(payload)
        .Take();
}

const Bytes Payload = {250, 250, 1};
const Bytes Curlew = Pack("MXVC\1\2\62\1\4\3", Payload, 0, 501);

std::string Refusal(const std::string& name, Bytes file) {
    Firmware firmware(name);
    try {
        firmware.ParseFirmwareFile(std::move(file));
    } catch (const InvalidFirmwareException& error) {
        return error.what();
    }
    return "";
}

TEST(Firmware, ReadsTheHeaderOfEachLayout) {
    const struct {
        Bytes File;
        DeviceModel Model;
        Version HwType;
        Version BootVersion;
    } cases[] = {
        {Pack("MXR07\1\2\62\1\3", Payload, 4, 501), DeviceModel::Ibis, {0, 0}, {1, 3}},
        {Pack("MXRW\1\2\62\1\4\3", Payload, 4, 501), DeviceModel::Plover, {103, 5}, {1, 4, 3}},
        {Pack("MXYQ\1\2\62\1\4\3", Payload, 0, 501), DeviceModel::Gannet, {0, 0}, {1, 4, 3}},
    };
    for (const auto& [file, model, hwType, bootVersion] : cases) {
        Firmware firmware("x");
        firmware.ParseFirmwareFile(file);
        EXPECT_EQ(firmware.DeviceInfo.DeviceModel, model);
        EXPECT_EQ(firmware.HwType, hwType);
        EXPECT_EQ(firmware.Header.FwVersion, Version(1, 2, 50));
        EXPECT_EQ(firmware.Header.BootVersion, bootVersion);
        EXPECT_EQ(firmware.Header.Type, 7);
        EXPECT_TRUE(std::ranges::equal(firmware.Data(), Payload));
        EXPECT_EQ(firmware.RawData, file);
    }
}

TEST(Firmware, IsWhatItsNameSaysIfTheContentAgrees) {
    Firmware firmware("MXT~1.0.2~1.4.7");
    firmware.ParseFirmwareFile(Pack("MXYQ\1\2\62\1\4\3", {}, 0, 0));
    EXPECT_EQ(firmware.Id(), "Shrike~1.0.2~1.4.7");
    EXPECT_TRUE(firmware.Data().empty());

    Firmware nameless("x");
    nameless.ParseFirmwareFile(Pack("MXVF\1\2\62\1\4\3", Payload, 0, 501));
    EXPECT_EQ(nameless.Id(), "Dunlin~0.0.0~0.0.0");
}

TEST(Firmware, RefusesWhatNoBrushCouldUse) {
    const Bytes cut(Curlew.begin(), Curlew.end() - 1);
    const Bytes header(Curlew.begin(), Curlew.begin() + 27);
    const struct {
        std::string_view Why;
        std::string Name;
        Bytes File;
    } cases[] = {
        {"Invalid firmware file length.", "x", {}},
        {"Invalid firmware file length.", "x", header},
        {"Invalid firmware file length.", "x", cut},
        {"Invalid firmware file length.", "x", Pack("MXRT\1\2\62\1\4\3", {}, 3, 0)},
        {"Device model not upgradable.", "x", Pack("MXH2\1\2\62\1\4\3", Payload, 0, 501)},
        {"Device model not upgradable.", "MXH2~1.0.2~1.4.7", Curlew},
        {"Invalid firmware header id.", "MXVF~1.0.2~1.4.7", Curlew},
        {"Invalid firmware header id.", "MXH3~1.0.2~1.4.7", Curlew},
        {"Invalid checksum.", "x", Pack("MXVC\1\2\62\1\4\3", Payload, 0, 502)},
        {"", "MXV~1.0.2~1.4.7", Curlew},
    };
    for (const auto& [why, name, file] : cases) EXPECT_EQ(Refusal(name, file), why) << name;
}

}  // namespace
}  // namespace Molarix::Mobile::SDK
