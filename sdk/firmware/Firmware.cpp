#include "sdk/firmware/Firmware.h"

#include <fmt/format.h>

#include <algorithm>
#include <numeric>
#include <string_view>
#include <utility>

#include "engine/core/EnumName.h"
#include "engine/core/Text.h"

namespace Molarix::Mobile::SDK {

namespace {

using Core::DeviceModel;
using Engine::Version;

struct Layout {
    DeviceModel Model;
    std::string_view Id;
    std::size_t BootVersionBytes;
    std::size_t Padding;  // between the last field and the payload
    Version HwType = {0, 0};
};
// An image whose id belongs to two models counts as the first one's, unless its name says otherwise.
constexpr Layout Layouts[] = {
    {DeviceModel::Ibis, "MXR07", 2, 4},
    {DeviceModel::Kestrel, "MXRT", 3, 4, {103, 1}},
    {DeviceModel::Plover, "MXRW", 3, 4, {103, 5}},
    {DeviceModel::Curlew, "MXVC", 3, 0},
    {DeviceModel::Dunlin, "MXVF", 3, 0},
    {DeviceModel::Avocet, "MXHZ", 3, 0},
    {DeviceModel::Gannet, "MXYQ", 3, 0},
    {DeviceModel::Shrike, "MXYQ", 3, 0},
};
constexpr std::size_t LongestId = 5;

template <typename Test>
const Layout& FindLayout(Test test) {
    const Layout* found = std::ranges::find_if(Layouts, test);
    if (found == std::end(Layouts)) throw InvalidFirmwareException("Device model not upgradable.");
    return *found;
}

Version ReadVersion(Engine::ByteReader& reader, std::size_t count) {
    const auto bytes = reader.Take(count);
    if (!bytes) return {};
    return count == 2 ? Version((*bytes)[0], (*bytes)[1]) : Version((*bytes)[0], (*bytes)[1], (*bytes)[2]);
}

FirmwareHeader ReadHeader(Engine::ByteReader& reader, const Layout& layout) {
    FirmwareHeader header;
    header.Id = Engine::ToText(reader.Take(layout.Id.size()).value_or(Engine::ByteView()));
    header.FwVersion = ReadVersion(reader, 3);
    header.BootVersion = ReadVersion(reader, layout.BootVersionBytes);
    header.Type = reader.Little<std::uint16_t>().value_or(0);
    header.PackDate = reader.Little<std::int64_t>().value_or(0);
    header.Checksum = reader.Little<std::uint32_t>().value_or(0);
    header.TotalBytes = reader.Little<std::uint32_t>().value_or(0);
    reader.Skip(layout.Padding);
    return header;
}

}  // namespace

Firmware::Firmware(std::string filename) : Filename(std::move(filename)) {
    const auto parts = Engine::Split(Filename, '~');
    if (parts.size() == 3) DeviceInfo = Core::DeviceInfo({}, std::string(parts[0]), parts[1], parts[2]);
}

void Firmware::ParseFirmwareFile(Engine::Bytes file) {
    RawData = std::move(file);
    Header = {};
    if (RawData.size() < LongestId) throw InvalidFirmwareException("Invalid firmware file length.");

    const std::string_view text = Engine::ToText(RawData);
    const Layout& layout = FindLayout([&](const Layout& known) { return text.starts_with(known.Id); });
    if (DeviceInfo.DeviceModel == DeviceModel::Unknown) DeviceInfo = Core::DeviceInfo(layout.Model);
    const Layout& expected = FindLayout([&](const Layout& known) { return known.Model == DeviceInfo.DeviceModel; });

    Engine::ByteReader reader(RawData);
    const FirmwareHeader header = ReadHeader(reader, layout);
    if (reader.HasFailed()) throw InvalidFirmwareException("Invalid firmware file length.");
    if (header.Id != expected.Id) throw InvalidFirmwareException("Invalid firmware header id.");
    if (header.TotalBytes != reader.Left()) throw InvalidFirmwareException("Invalid firmware file length.");
    const auto payload = Engine::ByteView(RawData).last(reader.Left());
    if (std::accumulate(payload.begin(), payload.end(), std::uint32_t(0)) != header.Checksum) {
        throw InvalidFirmwareException("Invalid checksum.");
    }
    HwType = layout.HwType;
    Header = header;
}

std::string Firmware::Id() const {
    return fmt::format("{}~{}~{}", Engine::EnumName(DeviceInfo.DeviceModel), DeviceInfo.BootloaderVersion.ToString(),
                       DeviceInfo.FirmwareVersion.ToString());
}

}  // namespace Molarix::Mobile::SDK
