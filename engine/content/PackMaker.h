#pragma once

#include <filesystem>

namespace Engine {

// Makes of a folder of packs what a server hands out: for each pack its manifest, and all files
// under their hash. Each folder of pictures is fetched as a whole, every other file by itself.
void MakePacks(const std::filesystem::path& packs, const std::filesystem::path& served);

}  // namespace Engine
