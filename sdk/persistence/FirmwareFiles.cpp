#include "sdk/persistence/FirmwareFiles.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>

#include "engine/core/Text.h"
#include "sdk/core/logging/Logger.h"

namespace Molarix::Mobile::SDK::Persistence {

namespace {

const std::filesystem::path Index = "Firmware/AvailableFirmware.dat";

std::filesystem::path ImageFile(std::string_view name) {
    return std::filesystem::path("Firmware") / LocalFileGateway::GetSafeName(fmt::format("{}.bin", name));
}

auto FindById(auto& names, std::string_view id) {
    return std::ranges::find(names, id, [](const std::string& name) { return Firmware(name).Id(); });
}

}  // namespace

std::vector<Firmware> FirmwareFiles::GetAll() const {
    std::vector<Firmware> images;
    for (const std::string& name : LoadIndex()) {
        if (std::optional<Firmware> firmware = LoadImage(name)) images.push_back(*std::move(firmware));
    }
    return images;
}

std::vector<std::string> FirmwareFiles::GetIds() const {
    std::vector<std::string> ids;
    for (const std::string& name : LoadIndex()) ids.push_back(Firmware(name).Id());
    return ids;
}

std::optional<Firmware> FirmwareFiles::GetById(std::string_view id) const {
    const Names names = LoadIndex();
    const auto found = FindById(names, id);
    return found != names.end() ? LoadImage(*found) : std::nullopt;
}

void FirmwareFiles::Add(const Firmware& firmware) {
    const Names names = LoadIndex();
    if (FindById(names, firmware.Id()) != names.end()) {
        Core::LogDebug("Firmware already exists.");
    } else {
        Update(firmware);
    }
}

void FirmwareFiles::Update(const Firmware& firmware) {
    Names names = LoadIndex();
    auto stored = FindById(names, firmware.Id());
    // The name of a model that this app doesn't know yet gives another id than the image itself.
    if (stored == names.end()) stored = std::ranges::find(names, firmware.Filename);
    if (stored != names.end()) {
        Core::LogDebug("Updating local firmware.");
        files.Save(ImageFile(*stored), firmware.RawData);
        return;
    }
    const std::string& name = firmware.Filename;
    if (std::ranges::count(name, '~') != 2 || name.find_first_of(",\r\n") != name.npos) {
        Core::LogWarning("Firmware not stored, its name does not tell its versions.", {{"Filename", name}});
        return;
    }
    files.Save(ImageFile(name), firmware.RawData);
    names.push_back(name);
    try {
        SaveIndex(names);
    } catch (const Engine::FileError&) {
        files.Delete(ImageFile(name));
        throw;
    }
}

void FirmwareFiles::Delete(std::string_view id) {
    Names names = LoadIndex();
    const auto found = FindById(names, id);
    if (found == names.end()) {
        Core::LogDebug("Firmware does not exist.");
        return;
    }
    const std::string name = *found;
    names.erase(found);
    SaveIndex(names);
    files.Delete(ImageFile(name));
}

FirmwareFiles::Names FirmwareFiles::LoadIndex() const {
    Names names;
    const Engine::Bytes content = files.Load(Index).value_or(Engine::Bytes());
    for (const std::string_view line : Engine::Split(Engine::ToText(content), '\n')) {
        const std::vector<std::string_view> values = Engine::Split(line, ',');
        if (values.size() != 3) continue;
        names.push_back(
            fmt::format("{}~{}~{}", Engine::Trim(values[0]), Engine::Trim(values[1]), Engine::Trim(values[2])));
    }
    return names;
}

void FirmwareFiles::SaveIndex(const Names& names) {
    std::string text;
    for (const std::string& name : names) text += name + '\n';
    std::ranges::replace(text, '~', ',');
    files.Save(Index, Engine::ToBytes(text));
}

std::optional<Firmware> FirmwareFiles::LoadImage(const std::string& name) const {
    Firmware firmware(name);
    try {
        firmware.ParseFirmwareFile(files.Load(ImageFile(name)).value_or(Engine::Bytes()));
        return firmware;
    } catch (const InvalidFirmwareException&) {
        Core::LogCaught(Core::LogLevel::Warn, "Parsing local firmware file failed.",
                        {{"Filename", name}, {"DeviceInfo", firmware.DeviceInfo}});
        return std::nullopt;
    }
}

}  // namespace Molarix::Mobile::SDK::Persistence
