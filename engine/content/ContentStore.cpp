/*
 * Brings a pack from a server to the phone in steps that can be repeated. LoadManifest learns the
 * files, Download gathers the missing ones in a folder beside the pack's own, and Install
 * exchanges the two folders. Files are looked for on disk by size and hash, so a broken-off
 * download goes on from what is there. A failed write leaves Download and Install as FileError,
 * while a failed fetch is logged and becomes false.
 */
#include "engine/content/ContentStore.h"

#include <fcntl.h>

#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <set>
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
constexpr Duration LongestWaitForNews = 2s;  // of a pack that is on the phone
constexpr Duration LongestDownload = 1h;
constexpr std::uint64_t MostBytes = std::uint64_t(64) << 20;  // of one file

// Lets a bad answer take the same way as a failed request: thrown and caught within one method,
// logged there, and not seen by callers.
struct BadContent : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// Names that a server has made up must stay names: of files below a folder, of nothing else.
bool IsSound(const ContentFile& file) {
    const std::filesystem::path path = file.Path;
    // "/etc/passwd" is absolute, "a/" has no file name, "./a" and "a/../../b" change when
    // normalised, and "../settings" is normal already but begins with "..". A zero byte would end
    // the name early for system calls. The test for empty comes first, as begin() of an empty path
    // can't be read.
    const bool isPlain = !file.Path.empty() && path.has_filename() && path.is_relative() &&
                         path.lexically_normal() == path && *path.begin() != ".." &&
                         file.Path.find('\0') == std::string::npos;
    const bool isHash = file.Sha256.size() == 64 && std::ranges::all_of(file.Sha256, [](char digit) {
                            return (digit >= '0' && digit <= '9') || (digit >= 'a' && digit <= 'f');
                        });
    return isPlain && isHash && file.Size <= MostBytes;
}

// One unsound file rejects the whole manifest. The name inside must be the pack asked for, as
// InstallIn takes its folders from it.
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

std::string FolderOf(std::string_view pack) {
    return "content/" + std::string(pack);
}

// Where files wait until all of a newer pack are there.
std::string NewFolderOf(std::string_view pack) {
    return FolderOf(pack) + ".new";
}

constexpr const char* ManifestName = "/manifest.json";  // in the pack's folder

std::optional<ContentBundleGroupManifest> ReadKeptManifest(const DataFolder& data, const std::string& pack) {
    const std::string kept = FolderOf(pack) + ManifestName;
    return data.Exists(kept) ? ReadManifest(data.ReadText(kept), pack) : std::nullopt;
}

// What cannot be read is as good as lost.
bool IsThere(const std::filesystem::path& path, const ContentFile& file) try {
    // The size is compared first, so that a file of the wrong length isn't read and hashed. A
    // missing file makes file_size throw, which ends as false.
    return std::filesystem::file_size(path) == file.Size && Sha256(ReadFile(path)) == file.Sha256;
} catch (const std::exception&) {
    return false;
}

struct PackFolders {
    std::filesystem::path Present;
    std::filesystem::path New;

    bool Have(const ContentFile& file) const {
        return IsThere(New / file.Path, file) || IsThere(Present / file.Path, file);
    }
    std::uint64_t MissingBytes(const ContentBundleGroupManifest& manifest) const;
    bool Exchange(const ContentBundleGroupManifest& manifest) const;
};

std::uint64_t PackFolders::MissingBytes(const ContentBundleGroupManifest& manifest) const {
    std::uint64_t missing = 0;
    for (const ContentGroup& group : manifest.group_assets) {
        for (const ContentFile& file : group.Files) {
            // An empty file counts as one byte: were it the only one missing, a sum of 0 would say
            // that nothing is. With 5 more bytes missing the sum is 6.
            if (!Have(file)) missing += std::max<std::uint64_t>(file.Size, 1);
        }
    }
    return missing;
}

// Makes the new folder whole with what has not changed, and lets it take the old one's place.
bool PackFolders::Exchange(const ContentBundleGroupManifest& manifest) const try {
    namespace fs = std::filesystem;
    std::set<fs::path> named{New.string() + ManifestName};
    for (const ContentGroup& group : manifest.group_assets) {
        for (const ContentFile& file : group.Files) {
            const fs::path path = New / file.Path;
            named.insert(path);
            if (IsThere(path, file)) continue;
            fs::create_directories(path.parent_path());
            fs::copy_file(Present / file.Path, path, fs::copy_options::overwrite_existing);
        }
    }
    // Files that an earlier, uninstalled manifest named. They are removed after the walk, as an
    // iterator may or may not see changes to its tree.
    std::vector<fs::path> leftOver;
    for (const fs::directory_entry& entry : fs::recursive_directory_iterator(New)) {
        if (!entry.is_directory() && !named.contains(entry.path())) leftOver.push_back(entry.path());
    }
    for (const fs::path& path : leftOver) fs::remove(path);
    // The exchange is one step, so the pack's path leads to either the old pack or the new one.
    // Afterwards New holds the old one and is removed below; after the fallback it no longer
    // exists, and remove_all does nothing.
    if (renameat2(AT_FDCWD, New.c_str(), AT_FDCWD, Present.c_str(), RENAME_EXCHANGE) != 0) {
        fs::remove_all(Present);  // there is none, or the disk can't exchange them
        fs::rename(New, Present);
    }
    fs::remove_all(New);
    return true;
} catch (const std::filesystem::filesystem_error& error) {
    // A full disk is told apart, so that Install clears the new folder and passes the error on.
    // Thrown within a handler, it isn't caught by the one below.
    if (error.code() == std::errc::no_space_on_device) throw FileError("write", New, ENOSPC);
    Log(LogLevel::Warning, error.what());
    return false;
} catch (const std::exception& error) {
    Log(LogLevel::Warning, error.what());
    return false;
}

PackFolders FoldersOf(const DataFolder& data, std::string_view pack) {
    return {data.PathOf(FolderOf(pack)), data.PathOf(NewFolderOf(pack))};
}

bool InstallIn(DataFolder data, const ContentBundleGroupManifest& manifest) {
    const std::string& pack = manifest.group_name;
    const PackFolders folders = FoldersOf(data, pack);
    const std::string json = ToJson(manifest);
    const auto kept = ReadKeptManifest(data, pack);
    // The same manifest isn't enough to stop here: a damaged file may have been fetched again, and
    // it waits in the new folder for the exchange.
    if (kept && ToJson(*kept) == json && !std::filesystem::exists(folders.New)) return true;
    data.Write(NewFolderOf(pack) + ManifestName, json);
    return folders.Exchange(manifest);
}

}  // namespace

ContentStore::ContentStore(DataFolder& data, Resources& resources, HttpClient& network, std::string server)
    : data(data), resources(resources), network(network), server(std::move(server)) {}

Task<std::optional<ContentBundleGroupManifest>> ContentStore::LoadManifest(std::string pack) {
    const auto kept = co_await LoadKeptManifest(pack);
    try {
        // The manifest's hashes vouch for the pack's files, but nothing vouches for the manifest
        // except the way it comes.
        if (!IsTamperProof(server)) throw BadContent("Packs come only from where nobody can change them");
        HttpRequest request{.Url = server + "/" + ManifestPath(pack)};
        // With a kept manifest to fall back on, a slow server is given up after 2 seconds;
        // otherwise the request keeps its usual time.
        if (kept) request.Timeout = LongestWaitForNews;
        HttpResponse response = co_await network.Send(std::move(request));
        const auto manifest =
            co_await Outside([json = std::move(response.Body), pack] { return ReadManifest(json, pack); });
        if (response.Status != 200 || !manifest) throw BadContent("No manifest");
        co_return manifest;
    } catch (const std::exception& error) {
        Log(LogLevel::Warning, pack + ": " + error.what());
    }
    co_return kept;
}

Task<std::optional<ContentBundleGroupManifest>> ContentStore::LoadKeptManifest(std::string pack) {
    co_return co_await Outside([folder = data, pack] { return ReadKeptManifest(folder, pack); });
}

Task<std::uint64_t> ContentStore::GetDownloadSize(ContentBundleGroupManifest manifest) {
    // Captures are set in order: the folders take the name before the manifest is moved.
    co_return co_await Outside([folders = FoldersOf(data, manifest.group_name), manifest = std::move(manifest)] {
        return folders.MissingBytes(manifest);
    });
}

Task<bool> ContentStore::Download(std::string pack, ContentGroup group) {
    std::vector<Task<bool>> fetching;
    for (const ContentFile& file : group.Files) fetching.push_back(Fetch(pack, file));
    bool isComplete = true;
    std::optional<FileError> unwritten;
    for (Task<bool>& task : fetching) {
        try {
            // Awaits before it combines, so that a failed file doesn't leave later ones unawaited.
            isComplete = co_await std::move(task) && isComplete;
        } catch (const FileError& error) {
            // Kept until all fetches have ended, as a later one could still write into the folder
            // that DeleteNew clears.
            unwritten = error;
        }
    }
    if (unwritten) {
        DeleteNew(pack);
        throw FileError(*unwritten);
    }
    co_return isComplete;
}

Task<bool> ContentStore::Install(ContentBundleGroupManifest manifest) {
    try {
        co_return co_await Outside([folder = data, manifest] { return InstallIn(folder, manifest); });
    } catch (const FileError&) {
        DeleteNew(manifest.group_name);
        throw;
    }
}

Task<bool> ContentStore::Fetch(std::string pack, ContentFile file) {
    try {
        if (co_await Outside([folders = FoldersOf(data, pack), file] { return folders.Have(file); })) co_return true;
        HttpResponse response = co_await network.Send({.Url = server + "/" + FilePath(file),
                                                       .Timeout = LongestDownload,
                                                       .LongestSilence = LongestStall,
                                                       .MostBytes = file.Size});
        const bool isRight = response.Status == 200 && response.Body.size() == file.Size &&
                             Sha256(ToBytes(response.Body)) == file.Sha256;
        if (!isRight) throw BadContent("not what the manifest names");
        co_await Outside([folder = data, name = NewFolderOf(pack) + "/" + file.Path,
                          body = std::move(response.Body)]() mutable { folder.Write(name, body); });
        co_return true;
    } catch (const FileError&) {
        // This handler has to come first: in the one below, a full disk would look like a failed
        // fetch.
        throw;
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

bool ContentStore::HasFiles(const std::string& pack) const {
    const PackFolders folders = FoldersOf(data, pack);
    return std::filesystem::exists(folders.Present) || std::filesystem::exists(folders.New);
}

// Errors are dropped, not thrown: Download and Install call this just before they pass on a
// FileError, which another exception would replace.
void ContentStore::DeleteNew(const std::string& pack) {
    std::error_code error;
    std::filesystem::remove_all(data.PathOf(NewFolderOf(pack)), error);
}

bool ContentStore::Delete(const std::string& pack) {
    const std::filesystem::path folder = PathOf(pack);
    // Unmounted first, so that no resource is looked up in a folder that is half gone.
    resources.Unmount(folder);
    DeleteNew(pack);
    std::error_code error;
    std::filesystem::remove_all(folder, error);
    return !error;
}

}  // namespace Engine
