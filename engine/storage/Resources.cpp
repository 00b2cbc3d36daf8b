/*
 * Looks up resource files by name without extension in an ordered list of folders. The first
 * folder is the base given at construction and stays for good; mounted ones follow in the order
 * they were added, and the first match wins. Parts of the base can be left out, which lets a
 * mounted folder supply those names instead. The revision rises when the set of folders or
 * exclusions changes, and not when a call has no effect.
 */
#include "engine/storage/Resources.h"

#include <algorithm>
#include <set>
#include <system_error>

#include "engine/storage/Files.h"

namespace Engine {

Resources::Resources() : Resources(std::filesystem::path(RESOURCES)) {}

Resources::Resources(std::filesystem::path root) {
    folders.push_back(std::move(root));
    if (!current) current = this;
}

void Resources::Mount(const std::filesystem::path& folder) {
    if (std::ranges::find(folders, folder) != folders.end()) return;
    folders.push_back(folder);
    ++revision;
}

void Resources::Unmount(const std::filesystem::path& folder) {
    // Starts behind the base folder, which therefore cannot be unmounted.
    const auto found = std::find(folders.begin() + 1, folders.end(), folder);
    if (found == folders.end()) return;
    folders.erase(found);
    ++revision;
}

void Resources::LeaveOut(const std::string& folder) {
    // The slash keeps "art" from also covering "artist/x". With "art/" left out, "art/ui/" is
    // already covered and adds nothing.
    if (IsLeftOut(folders.front(), folder + "/")) return;
    leftOut.push_back(folder + "/");
    ++revision;
}

bool Resources::IsLeftOut(const std::filesystem::path& root, std::string_view name) const {
    return root == folders.front() &&
           std::ranges::any_of(leftOut, [name](const std::string& folder) { return name.starts_with(folder); });
}

std::optional<std::filesystem::path> Resources::Find(std::string_view name,
                                                     std::initializer_list<std::string_view> extensions) const {
    // Folders come before extensions: a .csv in an earlier folder beats a .txt in a later one.
    for (const std::filesystem::path& folder : folders) {
        if (IsLeftOut(folder, name)) continue;
        for (const std::string_view extension : extensions) {
            // Appended, not replaced, so "v1.2" becomes "v1.2.json" and keeps its own dot.
            const std::filesystem::path path = PathInside(folder, std::string(name).append(extension));
            if (std::filesystem::is_regular_file(path)) return path;
        }
    }
    return std::nullopt;
}

std::vector<std::string> Resources::List(std::string_view folder, std::string_view extension) const {
    // A name found in several folders, or left over from several files, appears once, and the
    // result is sorted.
    std::set<std::string> names;
    for (const std::filesystem::path& root : folders) {
        std::error_code missing;
        for (const auto& entry : std::filesystem::recursive_directory_iterator(PathInside(root, folder), missing)) {
            const std::filesystem::path& file = entry.path();
            if (file.extension() != extension) continue;
            // Gives the form that Find takes: /r/ui/ok.png below /r becomes "ui/ok".
            const std::string name = file.lexically_relative(root).replace_extension().generic_string();
            if (!IsLeftOut(root, name)) names.insert(name);
        }
    }
    return {names.begin(), names.end()};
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
