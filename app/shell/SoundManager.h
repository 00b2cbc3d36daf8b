#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "app/shell/SoundPool.h"
#include "engine/core/Task.h"
#include "engine/scene/SingleInstance.h"

namespace App {

// Effects and music of the games and of the kids' pages.
//
//     SoundManager::ContinueSound(SoundManager::SFXType::Collect);
//     SoundManager::PlayMusic(GetSound("music/Menu"), true, 0.5f, 1);
//
// A sound that does not exist is silent.
class SoundManager final : public SingleInstance<SoundManager> {
public:
    enum class SFXType { Button, Alert, SwitchSide, HighScore, Collect, Hit, Pop, Kick, Cheer, Count };

    // The common way: an effect that is being played begins again.
    static void ContinueSound(SFXType effect);
    static void ContinueSound(const Sound& sound);
    // Also over itself.
    static void PlaySoundEffect(SFXType effect);
    static void PlaySound(const Sound& sound, bool loops = false, float volume = 1);
    static void StopSound(const Sound& sound);
    static void StopSound(SFXType effect);

    // There is one music at a time; it fades in, and out when it ends. One that plays begins anew.
    static void PlayMusic(const Sound& music, bool loops, float volume, float fadeSeconds);
    // The same, but music that plays already goes on at the new volume.
    static void ContinueMusic(const Sound& music, bool loops, float volume, float fadeSeconds);
    static void StopMusic();
    // Ends when nothing is to be heard any more, or another music has begun meanwhile.
    static Task<> FadeOutMusic(float seconds);
    static void SetBGMVolume(float volume);

    // Chooses and loads what PlayMusicTrack will play: the music of a small game by its index, or
    // any other by its name in the folder "music", or by its whole path.
    static void PrepareMinigameBGM(int gameIndex);
    static void PrepareNextCustomTrack(std::string_view name);
    static void PlayMusicTrack(bool loops, float fadeSeconds, float volume);

    void OnFrame() override;

protected:
    void OnFirstCreated() override;

private:
    struct Start {
        bool Loops;
        float FadeSeconds;
        float Volume;
    };

    Task<> LoadEffects();
    void EndMusic(float seconds);
    Task<> LoadTrack(std::string name);

    std::optional<SoundPool> pool;
    SoundSource* music = nullptr;
    float musicFadeSeconds = 0;
    float musicSeconds = 0;  // since it began
    int musicCount = 0;      // in this run
    bool isMusicEnding = false;
    Sound track;
    TaskScope trackLoading;
    bool isTrackLoading = false;
    std::optional<Start> startOfTrack;  // was asked for while it was being loaded
};

}  // namespace App
