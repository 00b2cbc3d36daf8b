#pragma once

#include <filesystem>
#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Bytes.h"

namespace Engine {

// The read-only files that come with the app, named by their path without extension:
// resources.ReadText("firmware") reads firmware.txt.
class Resources {
public:
    explicit Resources(std::filesystem::path root) : root(std::move(root)) {}

    // The file of that name with the first of these extensions that exists, as {".png", ".jpg"}.
    std::optional<std::filesystem::path> Find(std::string_view name,
                                              std::initializer_list<std::string_view> extensions) const;

    // The names of all files in a folder that have this extension, without it, in order.
    std::vector<std::string> List(std::string_view folder, std::string_view extension) const;

    // A text resource (.txt, .json, .csv, .xml); nothing when there is none.
    std::optional<std::string> ReadText(std::string_view name) const;

    // A binary resource (.bin); nothing when there is none.
    std::optional<Bytes> ReadBytes(std::string_view name) const;

private:
    std::filesystem::path root;
};

}  // namespace Engine
