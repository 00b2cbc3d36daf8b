#pragma once

#include <memory>
#include <span>
#include <vector>

#include "engine/audio/SoundClip.h"
#include "engine/audio/Voice.h"
#include "engine/scene/Component.h"

namespace Engine {

// Plays sounds: one clip that can be steered, and any number of one-shots over it.
//
// Silent as soon as it or its object is switched off. What its builder plays is heard as soon as
// the object is there.
class SoundSource final : public Component {
public:
    SoundSource() = default;
    explicit SoundSource(std::shared_ptr<const SoundClip> clip) : clip(std::move(clip)) {}

    float Volume = 1;
    float Pitch = 1;
    bool Loops = false;

    // Another clip stops the present one.
    void SetClip(std::shared_ptr<const SoundClip> replacement);
    const std::shared_ptr<const SoundClip>& GetClip() const { return clip; }

    void Play();  // goes on after a pause, else begins anew
    void Pause();
    void Stop();  // back to the beginning
    bool IsPlaying() const { return state == State::Playing; }

    // Seconds from the beginning of the clip.
    float GetTime() const;

    // Plays a clip once beside everything else, at a share of the volume.
    void PlayOnce(std::shared_ptr<const SoundClip> once, float volume = 1);

    // Changes the volume evenly over a span of game time.
    void FadeTo(float volume, float seconds);

    void OnEnabled() override;
    void OnDisabled() override;
    void OnFrame() override;

private:
    friend class Speaker;

    enum class State { Stopped, Playing, Paused };
    struct OneShot {
        Voice Playing;
        float Volume;
    };

    bool CanPlay() const;
    void LetGo();
    void Advance(int frames, float masterVolume, std::span<float> mix);

    std::shared_ptr<const SoundClip> clip;
    State state = State::Stopped;
    Voice voice;
    std::vector<OneShot> oneShots;
    float fadeTarget = 0;
    float fadeSeconds = 0;  // left
};

}  // namespace Engine
