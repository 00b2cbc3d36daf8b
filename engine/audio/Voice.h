#pragma once

#include <memory>
#include <span>

#include "engine/audio/SoundClip.h"

namespace Engine {

// One playing of a clip: where it is, and how it goes into the mix.
struct Voice {
    std::shared_ptr<const SoundClip> Clip;
    double Position = 0;  // in frames of the clip
    bool Loops = false;
    float Loudness = 0;  // at the end of the last stretch, so that changes do not click
    bool IsNew = true;   // nothing of it has been heard yet

    // Plays a stretch of that many frames of the speaker, and adds it to the mix unless that is
    // empty. False when the end is reached.
    bool Play(int frames, float pitch, float volume, std::span<float> mix);
};

}  // namespace Engine
