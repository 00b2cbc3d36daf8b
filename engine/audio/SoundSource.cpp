/*
 * Steers one clip through a voice and keeps a list of one-shots beside it. While enabled, a source
 * is in the speaker's list, and the speaker calls Advance to have its voices added to the mix.
 * Pausing, stopping or restarting a sound that was already heard hands a copy of the voice to the
 * one-shots, where it fades out.
 */
#include "engine/audio/SoundSource.h"

#include <algorithm>

#include "engine/audio/Speaker.h"
#include "engine/scene/GameObject.h"

namespace Engine {

void SoundSource::SetClip(std::shared_ptr<const SoundClip> replacement) {
    if (replacement == clip) return;
    Stop();
    clip = std::move(replacement);
}

void SoundSource::Play() {
    if (clip == nullptr || !CanPlay()) return;
    if (state == State::Playing) {
        LetGo();
        voice.Position = 0;
        voice.IsNew = true;
    }
    voice.Clip = clip;
    // After a pause the voice rises from 0 instead, since going on in the middle of a wave at full
    // loudness would click.
    if (state != State::Paused) voice.Loudness = Volume * Speaker::Current().MasterVolume;
    state = State::Playing;
}

void SoundSource::Pause() {
    if (state != State::Playing) return;
    LetGo();
    voice.Loudness = 0;
    state = State::Paused;
}

void SoundSource::Stop() {
    if (state == State::Playing) LetGo();
    state = State::Stopped;
    voice = {};
}

// A sound that is cut off clicks: it fades within a frame.
void SoundSource::LetGo() {
    // With volume 0 it slides from its present loudness to silence in one stretch, after which
    // Advance drops it.
    if (!voice.IsNew) oneShots.push_back({voice, 0});
}

float SoundSource::GetTime() const {
    return clip != nullptr ? static_cast<float>(voice.Position / clip->Rate()) : 0;
}

void SoundSource::PlayOnce(std::shared_ptr<const SoundClip> once, float volume) {
    if (once == nullptr || !CanPlay()) return;
    oneShots.push_back(
        {{.Clip = std::move(once), .Loudness = volume * Volume * Speaker::Current().MasterVolume}, volume});
}

void SoundSource::FadeTo(float volume, float seconds) {
    fadeTarget = volume;
    fadeSeconds = seconds;
    if (seconds <= 0) Volume = volume;
}

bool SoundSource::CanPlay() const {
    return IsEnabled() && Object().IsActiveOrNew();
}

void SoundSource::OnEnabled() {
    Speaker::Current().sources.push_back(this);
}

void SoundSource::OnDisabled() {
    std::erase(Speaker::Current().sources, this);
    Stop();
    oneShots.clear();
}

void SoundSource::OnFrame() {
    if (fadeSeconds <= 0) return;
    // A share of what is left, so that the steps are even: with 2 s left, a frame of 0.1 s goes 5%
    // of the way, and the next one 0.1 / 1.9 of the rest.
    const float share = std::min(FrameSeconds() / fadeSeconds, 1.0f);
    Volume += (fadeTarget - Volume) * share;
    fadeSeconds -= FrameSeconds();
}

void SoundSource::Advance(int frames, float masterVolume, std::span<float> mix) {
    const float volume = Volume * masterVolume;
    if (state == State::Playing) {
        voice.Loops = Loops;
        if (!voice.Play(frames, Pitch, volume, mix)) Stop();
    }
    std::erase_if(oneShots, [&](OneShot& shot) {
        return !shot.Playing.Play(frames, Pitch, volume * shot.Volume, mix) || shot.Volume == 0;
    });
}

}  // namespace Engine
