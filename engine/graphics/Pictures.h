#pragma once

#include <filesystem>
#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "engine/core/Ref.h"
#include "engine/core/Task.h"
#include "engine/graphics/Sprite.h"

namespace Engine {

// A picture by its name: GetPicture("icons/back") shows resources/pictures/icons/back.svg, or
// back.png. Where there is none, a puzzled tooth stands in for it, and the log says so.
Sprite GetPicture(std::string_view name);

// Keeps the pictures of a folder as long as it lives. The last one to go releases them all.
class [[nodiscard]] PictureGroup {
public:
    PictureGroup() = default;
    explicit operator bool() const { return hold != nullptr; }

private:
    friend class Pictures;
    struct Hold;
    std::shared_ptr<Hold> hold;
};

// Reads and renders all pictures of a folder, or a single one, on a worker, so that nothing stutters when they
// show:
//
//     pictures = co_await LoadPictures("games/race");  // PictureGroup pictures;
//
// Without a scale they are made for a canvas on which each has the size of its own page.
Task<PictureGroup> LoadPictures(std::string folder, float scale = 1);

// All pictures that were asked for by name. There is one at a time; others use the functions above.
class Pictures final : public Tracked {
public:
    Pictures();
    ~Pictures();

    static Pictures& Current();

    Sprite Get(std::string_view name);
    Task<PictureGroup> Load(std::string folder, float scale);

private:
    friend struct PictureGroup::Hold;

    struct Entry {
        std::filesystem::path File;  // empty when there is none
        Engine::Sprite Sprite;
    };

    // Forgets what other files stand for now.
    void FollowResources();
    Task<> ReadOutside(std::string name, float scale);
    void Release(const std::string& folder);

    std::map<std::string, Entry, std::less<>> known;
    std::map<std::string, std::weak_ptr<PictureGroup::Hold>> groups;
    int revision = 0;  // of the resources
};

}  // namespace Engine
