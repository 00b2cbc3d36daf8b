/*
 * Turns the bytes of a sound file into 16-bit samples in one or two channels. Decode looks at the
 * first bytes and reads the file as Opus or, without that mark, as WAV. Measure takes just the
 * length from an Opus file and keeps its bytes; the first call of At then has ReadUnread decode
 * them.
 */
#include "engine/audio/SoundClip.h"

#include <SDL2/SDL.h>
#include <opusfile.h>

#include <algorithm>
#include <array>
#include <cstring>
#include <utility>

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
    // SDL converts in place, so the buffer must first have room for the largest step on the way;
    // 100 bytes of 8-bit mono end as 200.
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

using OpusFile = std::unique_ptr<OggOpusFile, void (*)(OggOpusFile*)>;

// opusfile does not copy the bytes: they must stay in place as long as the file is read.
OpusFile OpenOpus(ByteView opus) {
    return {op_open_memory(opus.data(), opus.size(), nullptr), op_free};
}

int ChannelCount(const OpusFile& file) {
    return op_channel_count(file.get(), -1) == 1 ? 1 : 2;
}

// Nothing when it is damaged.
std::vector<std::int16_t> ReadSamples(const OpusFile& file) {
    const bool isMono = ChannelCount(file) == 1;
    std::vector<std::int16_t> samples;
    std::array<std::int16_t, 2 * OpusRate / 8> stretch{};
    while (samples.size() < MostOpusSamples) {
        // The count is of frames, each with two values whatever the file has; for mono both are
        // the same and the loop below takes the first.
        const int count = op_read_stereo(file.get(), stretch.data(), static_cast<int>(stretch.size()));
        // A gap in the data is skipped, while any other error discards what was read so far.
        if (count == OP_HOLE) continue;
        if (count < 0) return {};
        if (count == 0) break;
        for (int i = 0; i < 2 * count; i += isMono ? 2 : 1) samples.push_back(stretch[static_cast<std::size_t>(i)]);
    }
    return samples;
}

std::shared_ptr<const SoundClip> DecodeOpus(ByteView opus) {
    const OpusFile file = OpenOpus(opus);
    if (file == nullptr) return nullptr;
    std::vector<std::int16_t> samples = ReadSamples(file);
    if (samples.empty()) return nullptr;
    return std::make_shared<SoundClip>(std::move(samples), ChannelCount(file), OpusRate);
}

bool IsOpus(ByteView file) {
    return ToText(file.first(std::min<std::size_t>(file.size(), 4))) == "OggS";
}

}  // namespace

// An incomplete last frame is not counted: 7 samples in stereo make 3 frames.
SoundClip::SoundClip(std::vector<std::int16_t> given, int channels, int rate)
    : samples(std::move(given)),
      channels(std::max(channels, 1)),
      rate(std::max(rate, 1)),
      frameCount(static_cast<int>(samples.size() / static_cast<std::size_t>(this->channels))) {}

std::shared_ptr<const SoundClip> SoundClip::Decode(ByteView file) {
    return IsOpus(file) ? DecodeOpus(file) : DecodeWav(file);
}

std::shared_ptr<const SoundClip> SoundClip::Measure(Bytes file) {
    const OpusFile opus = IsOpus(file) ? OpenOpus(file) : OpusFile(nullptr, op_free);
    const auto length = opus != nullptr ? op_pcm_total(opus.get(), -1) : 0;
    const int channels = opus != nullptr ? ChannelCount(opus) : 1;
    // Where no length is known, or the sound is longer than ReadSamples would go, decoding decides
    // how many frames there are.
    if (length <= 0 || length * channels > static_cast<ogg_int64_t>(MostOpusSamples)) return Decode(file);
    auto clip = std::make_shared<SoundClip>(std::vector<std::int16_t>(), channels, OpusRate);
    clip->frameCount = static_cast<int>(length);
    clip->unread = std::move(file);
    return clip;
}

void SoundClip::ReadUnread() const {
    // The exchange empties unread, so that At does not come here again, and the bytes it returns
    // live until the samples are read. Damage can leave fewer samples than were measured; the
    // resize fills up with silence, which keeps At within bounds.
    samples = ReadSamples(OpenOpus(std::exchange(unread, {})));
    samples.resize(static_cast<std::size_t>(frameCount) * channels);
}

}  // namespace Engine
