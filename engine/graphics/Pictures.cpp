/*
 * Keeps one sprite for each name that was asked for. Get reads a missing one on the spot, while
 * Load reads a folder on workers and then prepares the sprites for the screen over several frames.
 * Both first drop entries that changed resources have made stale. Copies of a group share one
 * Hold, whose end makes Release forget the folder's pictures unless another group covers them. The
 * free functions go through the current Pictures, which has to exist before they are called.
 */
#include "engine/graphics/Pictures.h"

#include <algorithm>
#include <chrono>
#include <vector>

#include "engine/core/Log.h"
#include "engine/core/Waits.h"
#include "engine/graphics/Painter.h"
#include "engine/graphics/Screen.h"
#include "engine/storage/Files.h"
#include "engine/storage/Resources.h"

namespace Engine {

namespace {

constexpr float CanvasLength = 1920;                 // of its longer side
constexpr std::chrono::milliseconds LongestWork{4};  // in a frame

constexpr std::string_view StandIn = R"(<svg xmlns="http://www.w3.org/2000/svg" width="200" height="200">
  <rect x="6" y="6" width="188" height="188" rx="40" fill="#d5bdf0" stroke="#042751" stroke-width="8"
        stroke-dasharray="24 14"/>
  <path d="M100 54C82 38 44 40 44 84c0 32 14 38 18 64 3 18 6 26 14 26 13 0 10-40 24-40s11 40 24 40c8 0 11-8 14-26
           4-26 18-32 18-64 0-44-38-46-56-30z" fill="#fff" stroke="#042751" stroke-width="8" stroke-linejoin="round"/>
  <circle cx="82" cy="88" r="7" fill="#042751"/><circle cx="118" cy="88" r="7" fill="#042751"/>
  <path d="M70 72l16-6M112 64l18 4M88 112c6-8 18-8 24 0" fill="none" stroke="#042751" stroke-width="7"
        stroke-linecap="round"/>
</svg>)";

Pictures* current = nullptr;

std::optional<std::filesystem::path> FileOf(std::string_view name) {
    return Resources::Current().Find("pictures/" + std::string(name), {".svg", ".png"});
}

bool IsIn(std::string_view name, std::string_view folder) {
    // Compares whole parts of a path: "race/car" is in "race", but "racers" is not. The index is
    // valid, as the name is longer than the folder by then.
    return name.starts_with(folder) && (name.size() == folder.size() || name[folder.size()] == '/');
}

std::shared_ptr<Picture> Read(const std::filesystem::path& file) {
    return DecodePicture(ReadFile(file));
}

std::shared_ptr<Picture> ReadAndRender(const std::filesystem::path& file, float scale) {
    std::shared_ptr<Picture> picture = Read(file);
    // A scale of 0 asks for reading alone, as Load does for a hidden screen.
    if (picture != nullptr && scale > 0) picture->RenderAhead(scale);
    return picture;
}

Sprite ToSprite(std::string_view name, std::shared_ptr<const Picture> picture) {
    if (picture == nullptr) {
        Log(LogLevel::Error, "There is no picture " + std::string(name));
        picture = Drawing::Parse(ToBytes(StandIn));
    }
    return Sprite({.Name = std::string(name), .Picture = std::move(picture)});
}

// A few in each frame, so that what shows meanwhile keeps moving.
Task<> BringToScreen(std::vector<Sprite> sprites, float scale) {
    using Clock = std::chrono::steady_clock;
    Clock::time_point start = Clock::now();
    // The vector was passed by value, so the sprites stay alive across the waits below.
    for (const Sprite& sprite : sprites) {
        Screen::Current().GetPainter().Prepare(*sprite->Picture, scale);
        // Checked after the work, so at least one picture is prepared in each round, even one that
        // takes longer than the limit.
        if (Clock::now() - start < LongestWork) continue;
        co_await EndOfFrame();  // begun before a frame, it would go on in the same one else
        start = Clock::now();
    }
}

}  // namespace

struct PictureGroup::Hold {
    explicit Hold(std::string folder) : Folder(std::move(folder)) {}
    Hold(const Hold&) = delete;
    Hold& operator=(const Hold&) = delete;
    ~Hold() {
        // A group may outlive Pictures, and then there is nothing left to release.
        if (current != nullptr) current->Release(Folder);
    }

    const std::string Folder;
};

Sprite GetPicture(std::string_view name) {
    return Pictures::Current().Get(name);
}

Task<PictureGroup> LoadPictures(std::string folder, float scale) {
    return Pictures::Current().Load(std::move(folder), scale);
}

Pictures::Pictures() {
    current = this;
}

Pictures::~Pictures() {
    current = nullptr;
}

Pictures& Pictures::Current() {
    return *current;
}

void Pictures::FollowResources() {
    const int now = Resources::Current().GetRevision();
    // Stores the new revision and compares the old one in a single step. Nothing is searched again
    // while the resources stay the same.
    if (std::exchange(revision, now) == now) return;
    std::erase_if(known, [](const auto& entry) {
        return entry.second.File != FileOf(entry.first).value_or(std::filesystem::path());
    });
}

Sprite Pictures::Get(std::string_view name) {
    FollowResources();
    const auto found = known.find(name);
    if (found != known.end()) return found->second.Sprite;
    const std::filesystem::path file = FileOf(name).value_or(std::filesystem::path());
    const Sprite sprite = ToSprite(name, file.empty() ? nullptr : Read(file));
    // Names without a file are kept too, so that they are not searched for and logged at each
    // call.
    known.emplace(name, Entry{file, sprite});
    return sprite;
}

// Every picture is a job of its own, so that several workers share them.
Task<PictureGroup> Pictures::Load(std::string folder, float scale) {
    PictureGroup group;
    // Taken before anything is read: while this task waits, the release of another group spares
    // the names in this folder. The map holds a weak pointer, or the group would never end.
    std::weak_ptr<PictureGroup::Hold>& held = groups[folder];
    group.hold = held.lock();
    // A second load of a folder joins the Hold that is still alive, so both groups have to go
    // before its pictures do.
    if (group.hold == nullptr) held = group.hold = std::make_shared<PictureGroup::Hold>(folder);

    // Nobody looks at a hidden screen, as a rule.
    Screen& screen = Screen::Current();
    // On a screen whose longer side is 960, a scale of 1 becomes 0.5. A result of 0 turns off all
    // rendering below.
    const float pixels = screen.IsHidden() ? 0 : scale * std::max(screen.Size().X, screen.Size().Y) / CanvasLength;
    FollowResources();
    std::vector<std::string> names;
    // The folder may also be the name of a single picture.
    if (FileOf(folder)) names.push_back(folder);
    for (const std::string_view extension : {".svg", ".png"}) {
        for (const std::string& path : Resources::Current().List("pictures/" + folder, extension)) {
            names.push_back(path.substr(std::string_view("pictures/").size()));
        }
    }
    std::vector<Task<>> reading;
    for (const std::string& name : names) {
        const auto found = known.find(name);
        // A known picture is read again when the painter lacks it at this scale; ReadOutside then
        // passes on just the rendering.
        const bool isMissing =
            found == known.end() || (pixels > 0 && screen.GetPainter().Lacks(*found->second.Sprite->Picture, pixels));
        if (isMissing) reading.push_back(ReadOutside(name, pixels));
    }
    for (Task<>& task : reading) co_await std::move(task);
    if (pixels == 0) co_return group;
    std::vector<Sprite> sprites;  // also those that are known: the screen may have dropped them
    for (const std::string& name : names) sprites.push_back(Get(name));
    co_await BringToScreen(std::move(sprites), pixels);
    co_return group;
}

Task<> Pictures::ReadOutside(std::string name, float scale) {
    const std::filesystem::path file = FileOf(name).value_or(std::filesystem::path());
    if (file.empty()) co_return;
    // The worker gets copies and touches no member; the map is changed back here, after the wait.
    std::shared_ptr<Picture> picture = co_await Outside([file, scale] { return ReadAndRender(file, scale); });
    // Searched for after the wait, since Get or another load may have entered the name meanwhile.
    const auto found = known.find(name);
    if (found == known.end()) {
        known.emplace(name, Entry{file, ToSprite(name, std::move(picture))});
    } else if (found->second.File == file && picture != nullptr) {
        // The sprite that others may already hold stays and takes over the rendering. The files
        // are compared because the name may stand for another one by now.
        found->second.Sprite->Picture->TakeRendering(*picture);
    }
}

void Pictures::Release(const std::string& folder) {
    // Has to come first, or the folder would count as its own holder and nothing would be
    // released.
    groups.erase(folder);
    // Shared with the job below, which empties it on the worker, so the sprites' last references
    // from here end there.
    const auto released = std::make_shared<std::vector<Sprite>>();
    std::erase_if(known, [&](auto& entry) {
        const auto holds = [&](const auto& group) { return IsIn(entry.first, group.first); };
        // When "race" is released while "race/trees" is still held, "race/trees/oak" stays and
        // "race/car" goes.
        const bool isReleased = IsIn(entry.first, folder) && std::ranges::none_of(groups, holds);
        if (isReleased) released->push_back(std::move(entry.second.Sprite));
        return isReleased;
    });
    // To free the memory of a whole game takes longer than a frame.
    Loop::Current().RunOutside([released] { released->clear(); }, [] {});
}

}  // namespace Engine
