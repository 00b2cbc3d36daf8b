#include "engine/storage/Resources.h"

#include <algorithm>
#include <system_error>

#include "engine/storage/Files.h"

namespace Engine {

std::optional<std::filesystem::path> Resources::Find(std::string_view name,
                                                     std::initializer_list<std::string_view> extensions) const {
    for (const std::string_view extension : extensions) {
        const std::filesystem::path path = PathInside(root, std::string(name).append(extension));
        if (std::filesystem::is_regular_file(path)) return path;
    }
    return std::nullopt;
}

std::vector<std::string> Resources::List(std::string_view folder, std::string_view extension) const {
    std::vector<std::string> names;
    std::error_code missing;
    for (const auto& entry : std::filesystem::directory_iterator(PathInside(root, folder), missing)) {
        const std::filesystem::path& path = entry.path();
        if (path.extension() == extension) names.push_back(std::string(folder) + "/" + path.stem().string());
    }
    std::ranges::sort(names);
    return names;
}

std::optional<std::string> Resources::ReadText(std::string_view name) const {
    const auto path = Find(name, {".txt", ".json", ".csv", ".xml"});
    if (!path) return std::nullopt;
    return std::string(ToText(ReadFile(*path)));
}

std::optional<Bytes> Resources::ReadBytes(std::string_view name) const {
    const auto path = Find(name, {".bin"});
    if (!path) return std::nullopt;
    return ReadFile(*path);
}

}  // namespace Engine
