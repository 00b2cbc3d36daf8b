#pragma once

#include <filesystem>
#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "engine/audio/SoundClip.h"
#include "engine/core/Ref.h"
#include "engine/core/Task.h"

namespace Engine {

// A sound by its name: GetSound("effects/ding") is resources/sounds/effects/ding.opus, or
// ding.wav. Where there is none it is silence, and the log says so.
std::shared_ptr<const SoundClip> GetSound(std::string_view name);

// The same, read on a worker: for music and everything else that is long.
//
//     music.SetClip(co_await LoadSound("music/race"));
Task<std::shared_ptr<const SoundClip>> LoadSound(std::string name);

// All sounds that were asked for by name. Long ones are kept only while somebody has them. There
// is one at a time; others use the functions above.
class Sounds final : public Tracked {
public:
    Sounds();
    ~Sounds();

    static Sounds& Current();

    std::shared_ptr<const SoundClip> Get(std::string_view name);
    Task<std::shared_ptr<const SoundClip>> Load(std::string name);

private:
    struct Entry {
        std::filesystem::path File;  // empty when there is none
        std::weak_ptr<const SoundClip> Clip;
        std::shared_ptr<const SoundClip> Kept;
    };

    std::shared_ptr<const SoundClip> Find(std::string_view name);
    std::shared_ptr<const SoundClip> Add(std::string_view name, const std::filesystem::path& file,
                                         std::shared_ptr<const SoundClip> clip);

    std::map<std::string, Entry, std::less<>> known;
    int revision = 0;  // of the resources
};

}  // namespace Engine
