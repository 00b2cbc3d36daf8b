#pragma once

#include <filesystem>
#include <map>
#include <optional>
#include <string>
#include <string_view>

#include "engine/content/ContentManifest.h"
#include "engine/core/Task.h"

namespace Engine {

class DataFolder;
class HttpClient;
class Resources;

// Downloadable packs: fetched from a server, kept in the app's folder, and laid beside the
// resources that came with the app.
//
// What a server says is not trusted: a file counts only with the size and hash that its manifest
// names, and no name leads out of the pack's folder. The manifests themselves have to come by a
// way on which nobody can change them.
class ContentStore {
public:
    // The server's address, without a last "/".
    ContentStore(DataFolder& data, Resources& resources, HttpClient& network, std::string server);

    // The newest manifest or, when the server does not answer, the one of last time; nothing when
    // there is none.
    Task<std::optional<ContentBundleGroupManifest>> LoadManifest(std::string pack);
    // The one of last time, without asking.
    Task<std::optional<ContentBundleGroupManifest>> LoadKeptManifest(std::string pack);

    // How much of it is missing on this phone, or damaged.
    Task<std::uint64_t> GetDownloadSize(ContentBundleGroupManifest manifest);

    // Fetches what is missing of a group. False when that fails, or stalls for half a minute; what
    // has come by then stays. Nobody sees the new files until all are there.
    //
    // Where nothing can be written, as on a full disk, this and Install remove what has come of the new
    // pack, and throw FileError: whatever else the app has to keep needs the room.
    Task<bool> Download(std::string pack, ContentGroup group);
    // Puts the whole pack in place of an older one.
    Task<bool> Install(ContentBundleGroupManifest manifest);

    // Lays the pack beside the app's resources.
    void Mount(const std::string& pack);
    // Also of one that has not come as a whole.
    bool HasFiles(const std::string& pack) const;
    // False when something of it is still there.
    bool Delete(const std::string& pack);
    // Where its files lie.
    std::filesystem::path PathOf(std::string_view pack) const;

private:
    Task<bool> Fetch(std::string pack, ContentFile file);
    // What has come of a newer pack.
    void DeleteNew(const std::string& pack);

    DataFolder& data;
    Resources& resources;
    HttpClient& network;
    const std::string server;
};

}  // namespace Engine
