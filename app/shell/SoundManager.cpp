/*
 * Plays effects through a pool of sources and music through one source of its own. The static
 * methods look up the single instance and do nothing without it. Music ends in two steps: EndMusic
 * starts a fade and sets isMusicEnding, and OnFrame stops the source once its volume has reached
 * 0. A track is prepared first and played later; if it is asked for while still loading,
 * startOfTrack keeps the request until LoadTrack is done.
 */
#include "app/shell/SoundManager.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>

#include "app/shell/Localization.h"
#include "engine/audio/Sounds.h"
#include "engine/core/EnumName.h"
#include "engine/core/Waits.h"
#include "engine/storage/Resources.h"

namespace App {

namespace {

constexpr int SourceCount = 8;

Sound Effect(SoundManager::SFXType effect) {
    return GetSound("effects/" + EnumName(effect));
}

}  // namespace

void SoundManager::OnFirstCreated() {
    pool.emplace(Object(), SourceCount);
    // Apart from the pool, so that effects can't take the source away from the music.
    music = &Object().Add<SoundSource>();
    StartRoutine(LoadEffects());
}

// Has them at hand before they are needed.
Task<> SoundManager::LoadEffects() {
    const std::string root = "sounds/";
    for (const std::string& path : Resources::Current().List(root + "effects", ".opus")) {
        co_await LoadSound(path.substr(root.size()));
    }
}

void SoundManager::ContinueSound(SFXType effect) {
    SoundManager* manager = Instance();
    if (manager == nullptr) return;
    const Localization* localization = Localization::Instance();
    const bool isGerman = localization != nullptr && localization->GetLanguage() == ELanguage::de;
    // Effects chosen by type are louder in German, 1 instead of 0.75; the overload for a Sound
    // makes no such difference.
    manager->pool->Continue(Effect(effect), isGerman ? 1 : 0.75f);
}

void SoundManager::ContinueSound(const Sound& sound) {
    if (SoundManager* manager = Instance()) manager->pool->Continue(sound, 0.75f);
}

void SoundManager::PlaySoundEffect(SFXType effect) {
    if (Instance() != nullptr) PlaySound(Effect(effect), false, 0.5f);
}

void SoundManager::PlaySound(const Sound& sound, bool loops, float volume) {
    if (SoundManager* manager = Instance()) manager->pool->Play(sound, loops, volume);
}

void SoundManager::StopSound(const Sound& sound) {
    if (SoundManager* manager = Instance()) manager->pool->Stop(sound);
}

void SoundManager::StopSound(SFXType effect) {
    if (Instance() != nullptr) StopSound(Effect(effect));
}

void SoundManager::PlayMusic(const Sound& music, bool loops, float volume, float fadeSeconds) {
    SoundManager* manager = Instance();
    // Without a sound to play, the present music simply goes on.
    if (manager == nullptr || music == nullptr) return;
    SoundSource& source = *manager->music;
    source.SetClip(music);
    source.Loops = loops;
    // Silent before Play, so that the fade starts from nothing.
    source.Volume = 0;
    source.Play();
    source.FadeTo(volume, fadeSeconds);
    manager->musicFadeSeconds = fadeSeconds;
    manager->musicSeconds = 0;
    // Tells a waiting FadeOutMusic that its music has been replaced, even if the same sound was
    // started again.
    ++manager->musicCount;
    manager->isMusicEnding = false;
    manager->startOfTrack.reset();
}

void SoundManager::ContinueMusic(const Sound& music, bool loops, float volume, float fadeSeconds) {
    SoundManager* manager = Instance();
    if (manager == nullptr) return;
    const SoundSource& source = *manager->music;
    if (source.GetClip() != music || !source.IsPlaying()) return PlayMusic(music, loops, volume, fadeSeconds);
    // Takes back an ending that is under way; a FadeOutMusic that waits for it then returns.
    manager->isMusicEnding = false;
    manager->startOfTrack.reset();
    manager->music->Loops = loops;
    manager->music->FadeTo(volume, fadeSeconds);
}

// What is stopped while it still fades in ends in the time that it has played.
void SoundManager::StopMusic() {
    if (SoundManager* manager = Instance())
        manager->EndMusic(std::min(manager->musicFadeSeconds, manager->musicSeconds));
}

Task<> SoundManager::FadeOutMusic(float seconds) {
    const Ref<SoundManager> manager = Instance();
    if (!manager) co_return;
    manager->EndMusic(seconds);
    const int count = manager->musicCount;
    co_await Until([manager, count] {
        // The manager may be destroyed during the wait, so the Ref is tested before anything is
        // read through it.
        return !manager || !manager->music->IsPlaying() || !manager->isMusicEnding || manager->musicCount != count;
    });
}

void SoundManager::EndMusic(float seconds) {
    // Comes before the early return: a track still loading must lose its start even when the music
    // is already ending.
    startOfTrack.reset();
    // A second call leaves the running fade as it is, instead of stretching it.
    if (std::exchange(isMusicEnding, true)) return;
    music->FadeTo(0, seconds);
}

void SoundManager::SetBGMVolume(float volume) {
    SoundManager* manager = Instance();
    // A new volume would replace the fade to 0 and keep the ending music alive.
    if (manager != nullptr && !manager->isMusicEnding) manager->music->FadeTo(volume, 0);
}

void SoundManager::OnFrame() {
    musicSeconds += FrameSeconds();
    if (isMusicEnding && music->Volume <= 0) music->Stop();
}

void SoundManager::PrepareMinigameBGM(int gameIndex) {
    // Index 0 gives "Minigame_01_BGM", index 9 "Minigame_10_BGM".
    PrepareNextCustomTrack(fmt::format("Minigame_{:02}_BGM", gameIndex + 1));
}

void SoundManager::PrepareNextCustomTrack(std::string_view name) {
    SoundManager* manager = Instance();
    if (manager == nullptr) return;
    // Drops the earlier load first, since both would write to track, and with it any start
    // requested for the old track.
    manager->trackLoading.Clear();
    manager->startOfTrack.reset();
    manager->isTrackLoading = true;
    const bool isInMusic = !name.contains('/');
    manager->trackLoading.Start(manager->LoadTrack((isInMusic ? "music/" : "") + std::string(name)));
}

Task<> SoundManager::LoadTrack(std::string name) {
    track = co_await LoadSound(std::move(name));
    constexpr float Silence = 0.1f;  // stands in for what cannot be read
    // What is shorter than a tenth of a second counts as unreadable, and the menu's music takes
    // its place.
    if (track->Length() < Silence) track = co_await LoadSound("music/Menu");
    isTrackLoading = false;
    if (startOfTrack) PlayMusic(track, startOfTrack->Loops, startOfTrack->Volume, startOfTrack->FadeSeconds);
}

void SoundManager::PlayMusicTrack(bool loops, float fadeSeconds, float volume) {
    SoundManager* manager = Instance();
    if (manager == nullptr) return;
    if (manager->isTrackLoading) {
        // Start holds the fade before the volume, like the parameters here; PlayMusic takes them
        // the other way round.
        manager->startOfTrack = {loops, fadeSeconds, volume};
    } else {
        PlayMusic(manager->track, loops, volume, fadeSeconds);
    }
}

}  // namespace App
