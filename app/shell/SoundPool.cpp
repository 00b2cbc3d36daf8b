/*
 * Shares a fixed set of sources, added to one object, among sounds. The pool doesn't own them, so
 * it must not be used after the object is gone. Nothing is queued: a sound that finds no free
 * source is dropped.
 */
#include "app/shell/SoundPool.h"

#include <algorithm>

#include "engine/scene/GameObject.h"

namespace App {

SoundPool::SoundPool(GameObject& object, int sourceCount) {
    for (int i = 0; i < sourceCount; ++i) sources.push_back(&object.Add<SoundSource>());
}

void SoundPool::Play(const Sound& sound, bool loops, float volume) {
    const auto free = std::ranges::find_if_not(sources, &SoundSource::IsPlaying);
    if (sound == nullptr || free == sources.end()) return;
    SoundSource& source = **free;
    source.SetClip(sound);
    source.Loops = loops;
    source.Volume = volume;
    source.Play();
}

void SoundPool::Continue(const Sound& sound, float volume) {
    const auto isPlayingIt = [&](const SoundSource* source) {
        return source->IsPlaying() && source->GetClip() == sound;
    };
    const auto playing = std::ranges::find_if(sources, isPlayingIt);
    // The volume counts only for a new start; a sound already playing keeps its own volume and
    // looping.
    if (playing == sources.end()) return Play(sound, false, volume);
    (*playing)->Play();
}

void SoundPool::Stop(const Sound& sound) {
    // Goes through all sources, since Play may have put the same sound on several.
    for (SoundSource* source : sources) {
        if (source->GetClip() == sound) source->Stop();
    }
}

}  // namespace App
