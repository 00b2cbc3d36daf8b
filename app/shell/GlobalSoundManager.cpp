/*
 * Plays button sounds from a pool and spoken lines from a source of their own, so that neither
 * takes the other's place. PlayVoiceClip finds the recording, Speak decides whether the line is
 * said, dropped or kept for later, and Say plays it. OnFrame measures the time since the last
 * number and releases the line that waits. The voice is silent until PrepareVoiceTranslations has
 * chosen a language.
 */
#include "app/shell/GlobalSoundManager.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <utility>

#include "app/shell/AppStartHook.h"
#include "app/shell/Localization.h"
#include "engine/audio/Sounds.h"
#include "engine/audio/Speaker.h"
#include "engine/storage/Settings.h"
#include "engine/ui/Wording.h"

namespace App {

namespace {

constexpr int SourceCount = 2;
// Numbers of a countdown begin a second apart.
constexpr float CountdownPause = 1.1f;

// The numbers of the recorded files, for each line; 0: not recorded.
constexpr std::array<int, static_cast<std::size_t>(GlobalSoundManager::VoiceType::Count)> Recordings = {
    1,  2,  3,  4,  5,  6,  7, 8,  9,  10, 11, 12, 13,  // looking for the brush, up to ten, get ready, go
    15, 16, 17, 14,                                     // right, left, top and bottom are done
    18, 19, 20, 21, 22, 23, 0, 25, 26, 27, 28, 29, 30, 32, 33, 34};

std::string FileOf(const std::string& language, int recording) {
    // Countdown_3 has recording 4, so in German it is "voice/DE/04_DE".
    return fmt::format("voice/{0}/{1:02}_{0}", language, recording);
}

bool IsNumber(GlobalSoundManager::VoiceType line) {
    using enum GlobalSoundManager::VoiceType;
    // Needs the ten numbers to stay next to each other in VoiceType.
    return line >= Countdown_1 && line <= Countdown_10;
}

// What begins or ends something: it waits for a number, while all else is left out.
bool IsNews(GlobalSoundManager::VoiceType line) {
    using enum GlobalSoundManager::VoiceType;
    constexpr std::array news{GetReady, StartGame,    WellDone,   GameComplete,
                              Finished, NewHighScore, NewRewards, QuitGame};
    return std::ranges::find(news, line) != news.end();
}

// Praise and corrections, which can be read as well.
bool IsHint(GlobalSoundManager::VoiceType line) {
    using enum GlobalSoundManager::VoiceType;
    constexpr std::array hints{GoodBrush, GreatBrush, FantasticBrush, TooFast,
                               TooSlow,   TooHard,    ChangeSide,     NotBrushing};
    return std::ranges::find(hints, line) != hints.end();
}

// The folder of the language's recordings.
std::string VoiceOf(ELanguage language) {
    switch (language) {
        case ELanguage::en:
            return "EN";
        case ELanguage::de:
            return "DE";
        case ELanguage::fr:
            return "FR";
        case ELanguage::it:
            return "IT";
        default:
            // Nothing is loaded or said for an empty folder name.
            return {};
    }
}

}  // namespace

void GlobalSoundManager::OnFirstCreated() {
    pool.emplace(Object(), SourceCount);
    speech = &Object().Add<SoundSource>();
    Speaker::Current().MasterVolume = GetAllowSound() ? 1 : 0;
    Vocabulary::Current().Changed.Add(this, [this] {
        if (isVoiceNeeded) PrepareVoiceTranslations();
    });
}

void GlobalSoundManager::PlayButtonSound(bool isPositive) {
    GlobalSoundManager* manager = Instance();
    if (manager == nullptr || IsAdultApp()) return;
    manager->pool->Continue(GetSound(isPositive ? "effects/Button" : "effects/Alert"), 1);
}

void GlobalSoundManager::PrepareVoiceTranslations() {
    GlobalSoundManager* manager = Instance();
    if (manager == nullptr) return;
    // From now on, a change of language loads the new recordings; before that, the listener does
    // nothing.
    manager->isVoiceNeeded = true;
    manager->voice = VoiceOf(Localization::Instance()->GetLanguage());
    if (!manager->voice.empty()) manager->StartRoutine(LoadVoice(manager->voice));
}

// Has them at hand before they are needed.
Task<> GlobalSoundManager::LoadVoice(std::string language) {
    for (const int recording : Recordings) {
        if (recording != 0) co_await LoadSound(FileOf(language, recording));
    }
}

void GlobalSoundManager::PlayVoiceClip(VoiceType line) {
    GlobalSoundManager* manager = Instance();
    // The table follows the order of VoiceType, so a new line needs its number at the same
    // position. TooSlow has 0 and is never heard.
    const int recording = Recordings.at(static_cast<std::size_t>(line));
    if (manager == nullptr || manager->voice.empty() || recording == 0) return;
    manager->Speak(line, GetSound(FileOf(manager->voice, recording)));
}

void GlobalSoundManager::Speak(VoiceType line, Sound recorded) {
    // Counting lasts 1.1 seconds from the last number. Half a second after one, GoodBrush is
    // dropped, while GetReady waits if the number still sounds and is said at once if not. A
    // further number goes straight through.
    const bool isCounting = sinceNumber < CountdownPause;
    if (isCounting && !IsNumber(line)) {
        if (!IsNews(line)) return;
        if (speech->IsPlaying()) {
            // There is room for one line: later news replaces what was waiting.
            afterNumber = std::move(recorded);
            return;
        }
    }
    if (IsHint(line) && speech->IsPlaying()) return;
    // A number starts the pause anew; another line ends the counting, so that hints are heard
    // again.
    sinceNumber = IsNumber(line) ? 0 : CountdownPause;
    Say(std::move(recorded));
}

void GlobalSoundManager::Say(Sound recorded) {
    // Whatever is said now also discards the waiting line, so a further number drops the news that
    // waited for the one before.
    afterNumber = nullptr;
    speech->SetClip(std::move(recorded));
    speech->Play();
}

void GlobalSoundManager::OnFrame() {
    sinceNumber += FrameSeconds();
    if (afterNumber == nullptr || speech->IsPlaying()) return;
    // Ends the counting before the news is said, or lines right after it could still be taken for
    // part of a countdown.
    sinceNumber = CountdownPause;
    Say(std::exchange(afterNumber, nullptr));
}

bool GlobalSoundManager::GetAllowSound() {
    const Settings& settings = Settings::Current();
    // The magic game once kept the switch under a key of its own.
    const bool hasOldKey = !settings.Has("SoundOn") && AppStartHook::Current().GetCurrentApp() == AppType::MAGIC;
    // Sound is on until somebody has stored a choice. SetAllowSound writes "SoundOn", after which
    // the old key is no longer read.
    return settings.Get(hasOldKey ? "SoundSetting" : "SoundOn", 1) != 0;
}

void GlobalSoundManager::SetAllowSound(bool isAllowed) {
    Settings::Current().Set("SoundOn", isAllowed ? 1 : 0);
    Settings::Current().Save();
    Speaker::Current().MasterVolume = isAllowed ? 1 : 0;
}

}  // namespace App
