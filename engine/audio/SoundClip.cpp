#include "engine/audio/SoundClip.h"

#include <SDL2/SDL.h>
#include <opusfile.h>

#include <algorithm>
#include <array>
#include <cstring>

namespace Engine {

namespace {

std::shared_ptr<const SoundClip> DecodeWav(ByteView wav) {
    SDL_RWops* file = SDL_RWFromConstMem(wav.data(), static_cast<int>(wav.size()));
    if (file == nullptr) return nullptr;
    SDL_AudioSpec spec{};
    Uint8* data = nullptr;
    Uint32 size = 0;
    if (SDL_LoadWAV_RW(file, 1, &spec, &data, &size) == nullptr) return nullptr;

    SDL_AudioCVT conversion{};
    Bytes bytes(data, data + size);
    SDL_FreeWAV(data);
    const int channels = std::min<int>(spec.channels, 2);
    if (SDL_BuildAudioCVT(&conversion, spec.format, spec.channels, spec.freq, AUDIO_S16SYS,
                          static_cast<Uint8>(channels), spec.freq) < 0) {
        return nullptr;
    }
    if (conversion.needed != 0) {
        bytes.resize(static_cast<std::size_t>(size) * conversion.len_mult);
        conversion.buf = bytes.data();
        conversion.len = static_cast<int>(size);
        if (SDL_ConvertAudio(&conversion) != 0) return nullptr;
        bytes.resize(conversion.len_cvt);
    }
    std::vector<std::int16_t> samples(bytes.size() / sizeof(std::int16_t));
    if (samples.size() < static_cast<std::size_t>(channels)) return nullptr;
    std::memcpy(samples.data(), bytes.data(), samples.size() * sizeof(std::int16_t));
    return std::make_shared<SoundClip>(std::move(samples), channels, spec.freq);
}

constexpr int OpusRate = 48000;
constexpr std::size_t MostOpusSamples = std::size_t{2} * OpusRate * 60 * 15;  // however small the file

std::shared_ptr<const SoundClip> DecodeOpus(ByteView opus) {
    const std::unique_ptr<OggOpusFile, void (*)(OggOpusFile*)> file(op_open_memory(opus.data(), opus.size(), nullptr),
                                                                    op_free);
    if (file == nullptr) return nullptr;
    const bool isMono = op_channel_count(file.get(), -1) == 1;
    std::vector<std::int16_t> samples;
    std::array<std::int16_t, 2 * OpusRate / 8> stretch{};
    while (samples.size() < MostOpusSamples) {
        const int count = op_read_stereo(file.get(), stretch.data(), static_cast<int>(stretch.size()));
        if (count == OP_HOLE) continue;
        if (count < 0) return nullptr;
        if (count == 0) break;
        for (int i = 0; i < 2 * count; i += isMono ? 2 : 1) samples.push_back(stretch[static_cast<std::size_t>(i)]);
    }
    if (samples.empty()) return nullptr;
    return std::make_shared<SoundClip>(std::move(samples), isMono ? 1 : 2, OpusRate);
}

}  // namespace

SoundClip::SoundClip(std::vector<std::int16_t> given, int channels, int rate)
    : samples(std::move(given)),
      channels(std::max(channels, 1)),
      rate(std::max(rate, 1)),
      frameCount(static_cast<int>(samples.size() / static_cast<std::size_t>(this->channels))) {}

std::shared_ptr<const SoundClip> SoundClip::Decode(ByteView file) {
    return ToText(file.first(std::min<std::size_t>(file.size(), 4))) == "OggS" ? DecodeOpus(file) : DecodeWav(file);
}

}  // namespace Engine
