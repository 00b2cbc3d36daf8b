#include "engine/content/ContentStore.h"

#include <algorithm>
#include <filesystem>
#include <utility>
#include <vector>

#include "engine/core/Log.h"
#include "engine/core/Waits.h"
#include "engine/net/HttpClient.h"
#include "engine/storage/DataFolder.h"
#include "engine/storage/Files.h"
#include "engine/storage/Resources.h"

namespace Engine {

namespace {

constexpr Duration LongestStall = 30s;
constexpr Duration LongestDownload = 1h;
constexpr std::uint64_t MostBytes = std::uint64_t(64) << 20;  // of one file

struct BadContent : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// Names that a server has made up must stay names: of files below a folder, of nothing else.
bool IsSound(const ContentFile& file) {
    const std::filesystem::path path = file.Path;
    const bool isPlain = !file.Path.empty() && path.has_filename() && path.is_relative() &&
                         path.lexically_normal() == path && *path.begin() != ".." &&
                         file.Path.find('\0') == std::string::npos;
    const bool isHash = file.Sha256.size() == 64 && std::ranges::all_of(file.Sha256, [](char digit) {
                            return (digit >= '0' && digit <= '9') || (digit >= 'a' && digit <= 'f');
                        });
    return isPlain && isHash && file.Size <= MostBytes;
}

std::optional<ContentBundleGroupManifest> ReadManifest(const std::string& json, std::string_view pack) {
    auto manifest = FromJson<ContentBundleGroupManifest>(json);
    const bool isSound =
        manifest && manifest->group_name == pack &&
        std::ranges::all_of(manifest->group_assets, [](const ContentGroup& group) {
            return std::ranges::all_of(group.Files, [](const ContentFile& file) { return IsSound(file); });
        });
    if (!isSound) manifest.reset();
    return manifest;
}

std::string KeptManifest(std::string_view pack) {
    return "content/" + ManifestPath(pack);
}

// What cannot be read is as good as lost.
bool IsThere(const std::filesystem::path& path, const ContentFile& file) try {
    return std::filesystem::file_size(path) == file.Size && Sha256(ReadFile(path)) == file.Sha256;
} catch (const std::exception&) {
    return false;
}

std::uint64_t MissingBytes(const std::filesystem::path& folder, const ContentBundleGroupManifest& manifest) {
    std::uint64_t missing = 0;
    for (const ContentGroup& group : manifest.group_assets) {
        for (const ContentFile& file : group.Files) {
            if (!IsThere(folder / file.Path, file)) missing += std::max<std::uint64_t>(file.Size, 1);
        }
    }
    return missing;
}

}  // namespace

ContentStore::ContentStore(DataFolder& data, Resources& resources, HttpClient& network, std::string server)
    : data(data), resources(resources), network(network), server(std::move(server)) {}

Task<std::optional<ContentBundleGroupManifest>> ContentStore::LoadManifest(std::string pack) {
    try {
        if (!IsTamperProof(server)) throw BadContent("Packs come only from where nobody can change them");
        const HttpResponse response = co_await network.Send({.Url = server + "/" + ManifestPath(pack)});
        const auto manifest = ReadManifest(response.Body, pack);
        if (response.Status != 200 || !manifest) throw BadContent("No manifest");
        data.Write(KeptManifest(pack), response.Body);
        co_return manifest;
    } catch (const std::exception& error) {
        Log(LogLevel::Warning, pack + ": " + error.what());
    }
    co_return GetKeptManifest(pack);
}

std::optional<ContentBundleGroupManifest> ContentStore::GetKeptManifest(const std::string& pack) const {
    const std::string kept = KeptManifest(pack);
    return data.Exists(kept) ? ReadManifest(data.ReadText(kept), pack) : std::nullopt;
}

Task<std::uint64_t> ContentStore::GetDownloadSize(ContentBundleGroupManifest manifest) {
    const std::filesystem::path folder = data.PathOf(FolderOf(manifest.group_name));
    co_return co_await Outside([folder, manifest = std::move(manifest)] { return MissingBytes(folder, manifest); });
}

Task<bool> ContentStore::Download(std::string pack, ContentGroup group) {
    std::vector<Task<bool>> fetching;
    for (const ContentFile& file : group.Files) fetching.push_back(Fetch(FolderOf(pack) + "/" + file.Path, file));
    bool isComplete = true;
    for (Task<bool>& task : fetching) isComplete = co_await std::move(task) && isComplete;
    co_return isComplete;
}

Task<bool> ContentStore::Fetch(std::string target, ContentFile file) {
    try {
        const std::filesystem::path path = data.PathOf(target);
        if (co_await Outside([path, file] { return IsThere(path, file); })) co_return true;
        const HttpResponse response = co_await network.Send({.Url = server + "/" + FilePath(file),
                                                             .Timeout = LongestDownload,
                                                             .LongestSilence = LongestStall,
                                                             .MostBytes = file.Size});
        const bool isRight = response.Status == 200 && response.Body.size() == file.Size &&
                             Sha256(ToBytes(response.Body)) == file.Sha256;
        if (!isRight) throw BadContent("not what the manifest names");
        data.Write(target, response.Body);
        co_return true;
    } catch (const std::exception& error) {
        Log(LogLevel::Warning, file.Path + ": " + error.what());
        co_return false;
    }
}

std::filesystem::path ContentStore::PathOf(std::string_view pack) const {
    return data.PathOf(FolderOf(pack));
}

void ContentStore::Mount(const std::string& pack) {
    resources.Mount(PathOf(pack));
}

bool ContentStore::Delete(const std::string& pack) {
    const std::filesystem::path folder = PathOf(pack);
    resources.Unmount(folder);
    std::error_code error;
    std::filesystem::remove_all(folder, error);
    return !error;
}

}  // namespace Engine
