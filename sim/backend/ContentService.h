#pragma once

#include <filesystem>
#include <string_view>

#include "engine/storage/DataFolder.h"
#include "sim/backend/Call.h"

namespace Sim {

// Hands out the packs that games download, from a folder.
class ContentService {
public:
    static constexpr std::string_view Prefix = "/content/";

    explicit ContentService(const std::filesystem::path& folder) : files(folder) {}

    Engine::HttpResponse Answer(const Call& call) const;

private:
    Engine::DataFolder files;
};

}  // namespace Sim
