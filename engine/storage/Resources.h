#pragma once

#include <filesystem>
#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Bytes.h"
#include "engine/core/Ref.h"

namespace Engine {

// The read-only files that come with the app, named by their path without extension:
// resources.ReadText("firmware") reads firmware.txt.
//
// Further folders, such as downloaded packs, can be laid beside them; where two have a file of
// the same name, the one that was there first counts. The app has one Resources, the first that
// was made; whoever needs it asks for Resources::Current().
class Resources final : public Tracked {
public:
    // The app's own.
    Resources();
    explicit Resources(std::filesystem::path root);

    static Resources& Current() { return *current; }

    void Mount(const std::filesystem::path& folder);
    void Unmount(const std::filesystem::path& folder);
    // Leaves out a folder of the app's own files: it counts only where it is mounted.
    void LeaveOut(const std::string& folder);
    // Another one after each change of the folders, for those who keep what they have read.
    int GetRevision() const { return revision; }

    // The file of that name with the first of these extensions that exists, as {".png", ".jpg"}.
    std::optional<std::filesystem::path> Find(std::string_view name,
                                              std::initializer_list<std::string_view> extensions) const;

    // The names of all files in a folder and below it that have this extension, without it, in order.
    std::vector<std::string> List(std::string_view folder, std::string_view extension) const;

    // A text resource (.txt, .json, .csv, .xml); nothing when there is none.
    std::optional<std::string> ReadText(std::string_view name) const;

    // A binary resource (.bin); nothing when there is none.
    std::optional<Bytes> ReadBytes(std::string_view name) const;

private:
    static inline Ref<Resources> current;

    bool IsLeftOut(const std::filesystem::path& root, std::string_view name) const;

    std::vector<std::filesystem::path> folders;
    std::vector<std::string> leftOut;  // of the first one; each with a last "/"
    int revision = 0;
};

}  // namespace Engine
