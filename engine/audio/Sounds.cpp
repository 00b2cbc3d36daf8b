/*
 * Finds sounds by name, reads their files and remembers the clips. Get reads at once, while Load
 * has a worker do it and enters the clip afterwards; both ask Find first and leave the entry to
 * Add. A Sounds and the Resources must exist before the free functions are called.
 */
#include "engine/audio/Sounds.h"

#include "engine/audio/Speaker.h"
#include "engine/core/Log.h"
#include "engine/core/Waits.h"
#include "engine/storage/Files.h"
#include "engine/storage/Resources.h"

namespace Engine {

namespace {

constexpr float LongestKept = 15;  // seconds

Sounds* current = nullptr;

std::filesystem::path FileOf(std::string_view name) {
    return Resources::Current().Find("sounds/" + std::string(name), {".opus", ".wav"}).value_or("");
}

// Decoding takes longer than all else that a game does to begin.
std::shared_ptr<const SoundClip> Read(const std::filesystem::path& file, bool isSilent) {
    if (file.empty()) return nullptr;
    return isSilent ? SoundClip::Measure(ReadFile(file)) : SoundClip::Decode(ReadFile(file));
}

}  // namespace

std::shared_ptr<const SoundClip> GetSound(std::string_view name) {
    return Sounds::Current().Get(name);
}

Task<std::shared_ptr<const SoundClip>> LoadSound(std::string name) {
    return Sounds::Current().Load(std::move(name));
}

Sounds::Sounds() {
    current = this;
}

Sounds::~Sounds() {
    current = nullptr;
}

Sounds& Sounds::Current() {
    return *current;
}

std::shared_ptr<const SoundClip> Sounds::Find(std::string_view name) {
    const int now = Resources::Current().GetRevision();
    // When the resources have changed, names that now lead to another file are forgotten, also
    // those that had none and now have one.
    if (std::exchange(revision, now) != now) {
        std::erase_if(known, [](const auto& entry) { return entry.second.File != FileOf(entry.first); });
    }
    const auto found = known.find(name);
    return found != known.end() ? found->second.Clip.lock() : nullptr;
}

std::shared_ptr<const SoundClip> Sounds::Add(std::string_view name, const std::filesystem::path& file,
                                             std::shared_ptr<const SoundClip> clip) {
    if (clip == nullptr) {
        Log(LogLevel::Error, "There is no sound " + std::string(name));
        // One sample of silence is entered under the name, so callers get no nullptr and asking
        // again does not log again.
        clip = std::make_shared<SoundClip>(std::vector<std::int16_t>(1), 1, 48000);
    }
    known.insert_or_assign(std::string(name), Entry{file, clip, clip->Length() <= LongestKept ? clip : nullptr});
    return clip;
}

std::shared_ptr<const SoundClip> Sounds::Get(std::string_view name) {
    if (auto clip = Find(name)) return clip;
    const std::filesystem::path file = FileOf(name);
    return Add(name, file, Read(file, Speaker::IsSilent()));
}

Task<std::shared_ptr<const SoundClip>> Sounds::Load(std::string name) {
    if (auto clip = Find(name)) co_return clip;
    const std::filesystem::path file = FileOf(name);
    // The path and the silence are settled before the worker starts, so that Read needs to ask
    // neither Resources nor the speaker.
    std::shared_ptr<const SoundClip> read =
        co_await Outside([file, isSilent = Speaker::IsSilent()] { return Read(file, isSilent); });
    // While this one waited, another call may have entered the name; its clip wins, so that both
    // share one.
    if (auto clip = Find(name)) co_return clip;
    co_return Add(name, file, std::move(read));
}

}  // namespace Engine
