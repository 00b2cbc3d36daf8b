#include "engine/content/PackMaker.h"

#include <algorithm>
#include <map>
#include <vector>

#include "engine/content/ContentManifest.h"
#include "engine/storage/DataFolder.h"
#include "engine/storage/Files.h"

namespace Engine {

namespace {

std::vector<std::filesystem::path> FilesBelow(const std::filesystem::path& folder) {
    std::vector<std::filesystem::path> files;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
        if (entry.is_regular_file()) files.push_back(entry.path().lexically_relative(folder));
    }
    std::ranges::sort(files);
    return files;
}

bool IsPicture(const std::filesystem::path& file) {
    return file.extension() == ".svg" || file.extension() == ".png";
}

}  // namespace

void MakePacks(const std::filesystem::path& packs, const std::filesystem::path& served) {
    DataFolder output(served);
    for (const auto& pack : std::filesystem::directory_iterator(packs)) {
        if (!pack.is_directory()) continue;
        std::map<std::string, std::vector<ContentFile>> groups;
        for (const std::filesystem::path& path : FilesBelow(pack)) {
            const Bytes content = ReadFile(pack.path() / path);
            const ContentFile file{path.generic_string(), content.size(), Sha256(content)};
            if (!output.Exists(FilePath(file))) output.Write(FilePath(file), content);
            groups[(IsPicture(path) ? path.parent_path() : path).generic_string()].push_back(file);
        }
        ContentBundleGroupManifest manifest{.group_name = pack.path().filename(), .group_assets = {}};
        for (auto& [address, files] : groups) manifest.group_assets.push_back({address, std::move(files)});
        output.Write(ManifestPath(manifest.group_name), ToJson(manifest));
    }
}

}  // namespace Engine
