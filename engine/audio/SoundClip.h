#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "engine/core/Bytes.h"

namespace Engine {

// A recorded sound, kept as the 16-bit samples of its file.
class SoundClip {
public:
    // Reads an Opus or a WAV file; nullptr when it is not sound.
    static std::shared_ptr<const SoundClip> Decode(ByteView file);
    // The same, but of an Opus file only the length is read before somebody listens.
    static std::shared_ptr<const SoundClip> Measure(Bytes file);

    // With two channels, samples for left and right take turns.
    SoundClip(std::vector<std::int16_t> samples, int channels, int rate);

    int FrameCount() const { return frameCount; }
    int Rate() const { return rate; }
    float Length() const { return static_cast<float>(frameCount) / static_cast<float>(rate); }  // seconds

    // The sample of channel 0 or 1 at that frame; a single channel is heard on both sides.
    std::int16_t At(int frame, int channel) const {
        if (!unread.empty()) ReadUnread();
        return samples[static_cast<std::size_t>(frame) * channels + (channels > 1 ? channel : 0)];
    }

private:
    void ReadUnread() const;

    mutable std::vector<std::int16_t> samples;
    mutable Bytes unread;
    int channels;
    int rate;
    int frameCount;
};

}  // namespace Engine
