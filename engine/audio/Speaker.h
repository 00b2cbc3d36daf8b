#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "engine/audio/Limiter.h"
#include "engine/core/Event.h"

namespace Engine {

class SoundSource;

// Mixes what the sources play and hands it to the sound device, frame by frame.
//
// Without a device everything takes the same time and ends at the same moment. Sound stands
// still while the app is paused. There is one speaker at a time; make it before the Scene,
// which needs it to the end.
class Speaker final : public Tracked {
public:
    static constexpr int Rate = 48000;

    // A silent one looks for no device.
    explicit Speaker(bool isSilent = false);
    ~Speaker();

    static Speaker& Current();
    // Whether what is played goes nowhere: to no device, and to nobody who listens.
    static bool IsSilent();

    float MasterVolume = 1;

    // What is heard, left and right in turns; for those who want to listen without ears.
    Event<std::span<const std::int16_t>> Heard;

private:
    friend class SoundSource;

    void Step();
    void Queue(std::span<const std::int16_t> samples) const;

    std::vector<SoundSource*> sources;
    std::vector<float> mix;
    Limiter limiter;
    std::vector<std::int16_t> samples;
    std::int64_t nanoseconds = 0;  // played, but too short for a sample
    std::uint32_t device = 0;      // 0: none
};

}  // namespace Engine
