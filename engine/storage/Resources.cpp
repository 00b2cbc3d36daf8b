#include "engine/storage/Resources.h"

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
