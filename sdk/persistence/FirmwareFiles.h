#pragma once

#include "sdk/persistence/LocalFileGateway.h"
#include "sdk/persistence/Repositories.h"

namespace Molarix::Mobile::SDK::Persistence {

// Each image is a file of its own, named after the three versions that it is for; an index
// lists those that count.
class FirmwareFiles final : public IFirmwareRepository {
public:
    explicit FirmwareFiles(LocalFileGateway files) : files(files) {}

    std::vector<Firmware> GetAll() const override;
    std::vector<std::string> GetIds() const override;
    std::optional<Firmware> GetById(std::string_view id) const override;
    void Add(const Firmware& firmware) override;
    void Update(const Firmware& firmware) override;
    void Delete(std::string_view id) override;

private:
    using Names = std::vector<std::string>;  // of the image files, without extension

    Names LoadIndex() const;
    void SaveIndex(const Names& names);
    std::optional<Firmware> LoadImage(const std::string& name) const;

    LocalFileGateway files;
};

}  // namespace Molarix::Mobile::SDK::Persistence
