#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/core/Bytes.h"
#include "engine/net/Json.h"

namespace Engine {

// A file of a downloadable pack. Where it is fetched from follows from its hash.
struct ContentFile {
    std::string Path;  // among the app's resources, as "pictures/race/car.svg"
    std::uint64_t Size = 0;
    std::string Sha256;
};
JSON_RECORD(ContentFile, Path, Size, Sha256)

// What is fetched together, and what a step of the progress stands for.
struct ContentGroup {
    std::string Address;
    std::vector<ContentFile> Files;
};
JSON_RECORD(ContentGroup, Address, Files)

// What belongs to a downloadable pack.
struct ContentBundleGroupManifest {
    std::string group_name;
    std::vector<ContentGroup> group_assets;
};
JSON_RECORD(ContentBundleGroupManifest, group_name, group_assets)

std::string Sha256(ByteView content);

// Where a server of packs keeps its files, below its own address.
std::string ManifestPath(std::string_view pack);
std::string FilePath(const ContentFile& file);

}  // namespace Engine
