#pragma once

#include <limits>
#include <optional>
#include <string>

#include "app/shell/SoundPool.h"
#include "engine/scene/SingleInstance.h"

namespace App {

// What every edition has: the sounds of buttons, the voice that speaks to a brushing child, and
// the switch for all sound.
class GlobalSoundManager final : public SingleInstance<GlobalSoundManager> {
public:
    enum class VoiceType {
        Connecting,
        Countdown_1,  // up to ten, one after the other
        Countdown_2,
        Countdown_3,
        Countdown_4,
        Countdown_5,
        Countdown_6,
        Countdown_7,
        Countdown_8,
        Countdown_9,
        Countdown_10,
        GetReady,
        StartGame,
        SideComplete_Right,
        SideComplete_Left,
        SideComplete_Up,
        SideComplete_Down,
        GoodBrush,
        GreatBrush,
        FantasticBrush,
        OneMinuteLeft,
        WellDone,
        TooFast,
        TooSlow,
        ChangeSide,
        IncorrectSide,
        NotBrushing,
        GameComplete,
        Finished,
        NewHighScore,
        NewRewards,
        QuitGame,
        TooHard,
        Count,
    };

    // Silent in the adults' edition.
    static void PlayButtonSound(bool isPositive);

    // Takes the lines of the present language when a game begins; later they follow the language. The
    // voice speaks English, German, French and Italian, and is silent in other languages.
    static void PrepareVoiceTranslations();
    // There is one voice: a new line takes the place of the last one, but praise and corrections cut nothing off.
    // While numbers are counted, they are left out, and what begins or ends a game waits until the number is said.
    static void PlayVoiceClip(VoiceType line);

    static bool GetAllowSound();
    static void SetAllowSound(bool isAllowed);
    static void ToggleSound() { SetAllowSound(!GetAllowSound()); }

    void OnFrame() override;

protected:
    void OnFirstCreated() override;

private:
    static Task<> LoadVoice(std::string language);
    void Speak(VoiceType line, Sound recorded);
    void Say(Sound recorded);

    std::optional<SoundPool> pool;  // of the buttons
    SoundSource* speech = nullptr;
    Sound afterNumber;
    float sinceNumber = std::numeric_limits<float>::infinity();  // seconds
    bool isVoiceNeeded = false;
    std::string voice;  // the language that is spoken, or nothing
};

}  // namespace App
