/*
 * In the draw phase Step turns the time that has passed into a number of sound frames, has each
 * source add them to the mix, limits it and hands it to listeners and the device. Sources enter
 * themselves in the list when they are enabled. When nobody hears them they still advance, but
 * with an empty mix.
 */
#include "engine/audio/Speaker.h"

#include <SDL2/SDL.h>

#include <algorithm>
#include <cmath>

#include "engine/audio/SoundSource.h"
#include "engine/core/Loop.h"

namespace Engine {

namespace {

constexpr std::uint32_t BytesPerFrame = 2 * sizeof(std::int16_t);
// Sound is handed over this far ahead, so that an uneven frame leaves no gap.
constexpr std::uint32_t Ahead = Speaker::Rate / 20 * BytesPerFrame;

Speaker* current = nullptr;

}  // namespace

Speaker::Speaker(bool isSilent) {
    current = this;
    Loop::Current().On(Phase::Draw).Add(this, &Speaker::Step);
    if (isSilent || SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) return;
    SDL_AudioSpec wanted{};
    wanted.freq = Rate;
    wanted.format = AUDIO_S16SYS;
    wanted.channels = 2;
    wanted.samples = 512;
    // Without a callback the device plays what Queue gives it.
    device = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
    if (device != 0) SDL_PauseAudioDevice(device, 0);
}

Speaker::~Speaker() {
    if (device != 0) SDL_CloseAudioDevice(device);
    current = nullptr;
}

Speaker& Speaker::Current() {
    return *current;
}

bool Speaker::IsSilent() {
    return current != nullptr && current->device == 0 && current->Heard.IsEmpty();
}

void Speaker::Step() {
    constexpr std::int64_t Second = std::chrono::nanoseconds(1s).count();
    nanoseconds += Loop::Current().UnscaledFrameTime().count();
    // The rest too short for a sample is carried over: 16666667 ns give 800 frames and leave 1 ns.
    const auto frames = static_cast<int>(nanoseconds * Rate / Second);
    nanoseconds -= frames * Second / Rate;
    if (frames <= 0) return;

    const bool isHeard = !IsSilent();
    mix.assign(isHeard ? static_cast<std::size_t>(frames) * 2 : 0, 0);
    for (SoundSource* source : sources) source->Advance(frames, MasterVolume, mix);
    if (!isHeard) return;
    limiter.Apply(mix);
    samples.resize(mix.size());
    // The limiter has left nothing beyond 32000, so the cast cannot overflow.
    std::ranges::transform(mix, samples.begin(),
                           [](float sample) { return static_cast<std::int16_t>(std::nearbyint(sample)); });
    Heard.Raise(samples);
    if (device != 0) Queue(samples);
}

// The device's clock and ours drift apart slowly: silence fills the one case, and what would
// only add delay is left out in the other.
void Speaker::Queue(std::span<const std::int16_t> heard) const {
    const std::uint32_t waiting = SDL_GetQueuedAudioSize(device);
    // Ahead is 9600 bytes or 50 ms: a stretch is dropped when more than 150 ms are waiting, and 50
    // ms of silence go first when the queue has run dry.
    if (waiting > 3 * Ahead) return;
    if (waiting == 0) {
        const std::vector<std::int16_t> silence(Ahead / sizeof(std::int16_t));
        SDL_QueueAudio(device, silence.data(), Ahead);
    }
    SDL_QueueAudio(device, heard.data(), static_cast<std::uint32_t>(heard.size_bytes()));
}

}  // namespace Engine
