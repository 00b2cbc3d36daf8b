/*
 * Moves one playing of a clip on by a stretch of speaker frames and, given a mix, adds its samples
 * at the speaker's rate. The position moves on in the same way with or without a mix, so a sound
 * ends at the same time either way.
 */
#include "engine/audio/Voice.h"

#include <algorithm>
#include <cmath>

#include "engine/audio/Speaker.h"

namespace Engine {

bool Voice::Play(int frames, float pitch, float volume, std::span<float> mix) {
    const int length = Clip->FrameCount();
    if (length == 0) return false;
    IsNew = false;
    // A clip of 8000 frames a second at pitch 1 moves by 1/6 of a frame each time.
    const double step = std::max(pitch, 0.0f) * static_cast<double>(Clip->Rate()) / Speaker::Rate;
    const float change = (volume - Loudness) / static_cast<float>(frames);
    float loudness = Loudness;
    Loudness = volume;
    const double start = Position;
    Position += step * frames;
    const bool goesOn = Loops || Position < length;
    if (Loops) Position = std::fmod(Position, length);

    double position = start;
    for (std::size_t i = 0; i < mix.size(); i += 2, position += step, loudness += change) {
        if (position >= length) {
            if (!Loops) break;
            position = std::fmod(position, length);
        }
        const int frame = static_cast<int>(position);
        // When looping, the last frame blends into the first, which leaves no seam; otherwise it
        // is held.
        const int next = frame + 1 < length ? frame + 1 : Loops ? 0 : frame;
        const auto share = static_cast<float>(position - frame);
        for (int channel = 0; channel < 2; ++channel) {
            const float from = Clip->At(frame, channel);
            const float to = Clip->At(next, channel);
            mix[i + channel] += (from + (to - from) * share) * loudness;
        }
    }
    return goesOn;
}

}  // namespace Engine
