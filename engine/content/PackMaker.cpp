/*
 * Turns folders of resources into packs that can be fetched. MakePack lists the files below each
 * folder, hashes their content, stores what is not there yet and gathers the files into groups by
 * address. The manifest is written last, after the files it refers to. ReadPackList reads names
 * and folders for MakePack from JSON, while MakePacks takes them from the directories it finds.
 */
#include "engine/content/PackMaker.h"

#include <algorithm>
#include <map>
#include <vector>

#include "engine/content/ContentManifest.h"
#include "engine/storage/DataFolder.h"
#include "engine/storage/Files.h"

namespace Engine {

namespace {

// The paths are relative to root, not to folder, so files from several folders keep distinct
// addresses. Files ending in .score or .md are left out.
std::vector<std::filesystem::path> FilesBelow(const std::filesystem::path& root, const std::string& folder) {
    std::vector<std::filesystem::path> files;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(root / folder)) {
        const std::string kind = entry.path().extension();
        const bool isSource = kind == ".score" || kind == ".md";
        if (entry.is_regular_file() && !isSource) files.push_back(entry.path().lexically_relative(root));
    }
    // A directory is walked in no fixed order; sorting keeps the manifest the same for the same
    // files.
    std::ranges::sort(files);
    return files;
}

bool IsPicture(const std::filesystem::path& file) {
    return file.extension() == ".svg" || file.extension() == ".png";
}

}  // namespace

void MakePack(const std::string& name, const std::filesystem::path& root, const std::vector<std::string>& folders,
              const std::filesystem::path& served) {
    DataFolder output(served);
    std::map<std::string, std::vector<ContentFile>> groups;
    for (const std::string& folder : folders) {
        for (const std::filesystem::path& path : FilesBelow(root, folder)) {
            const Bytes content = ReadFile(root / path);
            const ContentFile file{path.generic_string(), content.size(), Sha256(content)};
            if (!output.Exists(FilePath(file))) output.Write(FilePath(file), content);
            // A picture ui/a.png joins the group "ui", while ui/theme.json is a group of its own
            // under its full path.
            groups[(IsPicture(path) ? path.parent_path() : path).generic_string()].push_back(file);
        }
    }
    ContentBundleGroupManifest manifest{.group_name = name, .group_assets = {}};
    for (auto& [address, files] : groups) manifest.group_assets.push_back({address, std::move(files)});
    output.Write(ManifestPath(name), ToJson(manifest));
}

void MakePacks(const std::filesystem::path& packs, const std::filesystem::path& served) {
    for (const auto& pack : std::filesystem::directory_iterator(packs)) {
        // The empty folder name stands for the whole directory, since root / "" is root itself.
        if (pack.is_directory()) MakePack(pack.path().filename(), pack.path(), {""}, served);
    }
}

std::map<std::string, std::vector<std::string>> ReadPackList(std::string_view json) {
    return FromJson<std::map<std::string, std::vector<std::string>>>(json).value();
}

}  // namespace Engine
