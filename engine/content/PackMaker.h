#pragma once

#include <filesystem>
#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace Engine {

// Makes what a server hands out: the manifest of a pack, and its files under their hash. The pack
// holds some folders below a root. Each folder of pictures is fetched as a whole, every other file
// by itself.
void MakePack(const std::string& name, const std::filesystem::path& root, const std::vector<std::string>& folders,
              const std::filesystem::path& served);

// The same for each folder in that one.
void MakePacks(const std::filesystem::path& packs, const std::filesystem::path& served);

// Which folders of the resources belong to which pack, as their file "packs" says.
std::map<std::string, std::vector<std::string>> ReadPackList(std::string_view json);

}  // namespace Engine
