/*
 * Plays sounds in a simulated world and checks what reaches its speaker, which clip is playing and
 * what the settings keep. Every test builds worlds of its own, asks for a sound and then lets the
 * world run on through Wait while the samples arrive. Listener measures how loud the speaker was,
 * while SpokenLine tells which recording is playing. The voice is tried only after
 * PrepareVoiceTranslations, except where silence is expected; button sounds are played without it.
 */
#include "app/shell/GlobalSoundManager.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <cstdlib>

#include "app/shell/Localization.h"
#include "engine/audio/Sounds.h"
#include "sim/world/World.h"

namespace App {
namespace {

using VoiceType = GlobalSoundManager::VoiceType;

// Somebody who listens to the phone.
class Listener : public Tracked {
public:
    explicit Listener(Sim::World& world) : world(world) { world.Runtime.Speaker.Heard.Add(this, &Listener::Listen); }
    int LoudestWithin(Duration time) {
        // Only the coming stretch of time counts, so the peak of an earlier one is dropped first.
        // While Wait lets the world run, Listen raises the peak with the samples that arrive.
        loudest = 0;
        world.Wait(time);
        return loudest;
    }

private:
    void Listen(std::span<const std::int16_t> samples) {
        // abs works on int here, so even -32768 becomes 32768 without overflow.
        for (const std::int16_t sample : samples) loudest = std::max(loudest, std::abs(sample));
    }

    Sim::World& world;
    int loudest = 0;
};

TEST(GlobalSoundManager, TheVoiceSpeaksFourLanguagesAndIsSilentInOthers) {
    Sim::World world;
    world.Wait(10s);
    Listener listener(world);
    GlobalSoundManager::PlayVoiceClip(VoiceType::WellDone);
    EXPECT_EQ(listener.LoudestWithin(1s), 0) << "no game has begun yet";
    for (const ELanguage language : {ELanguage::en, ELanguage::de, ELanguage::fr, ELanguage::it, ELanguage::ja}) {
        Localization::Instance()->SwitchLanguage(language);
        GlobalSoundManager::PrepareVoiceTranslations();
        for (int line = 0; line < static_cast<int>(VoiceType::Count); ++line) {
            GlobalSoundManager::PlayVoiceClip(static_cast<VoiceType>(line));
            // Japanese has no voice, and TooSlow is silent in all the languages tried here. Silent
            // means a peak of at most 3000 out of 32768, unlike the plain 0 asked for above.
            const bool isSpoken = language != ELanguage::ja && static_cast<VoiceType>(line) != VoiceType::TooSlow;
            EXPECT_EQ(listener.LoudestWithin(3s) > 3000, isSpoken)
                << EnumName(language) << " " << EnumName(static_cast<VoiceType>(line));
        }
    }
}

// The line that is heard, by the number of its recording.
int SpokenLine() {
    // Each playing source with one of these recordings adds two digits: 0 means that none speaks,
    // 3 alone gives 3, and 18 together with 3 gives 1803 or 318. A second voice therefore fails
    // the comparison with a single number.
    int line = 0;
    GlobalSoundManager::Instance()->Object().ForEachOwn<SoundSource>([&line](const SoundSource& source) {
        for (int number = 1; number <= 34 && source.IsPlaying(); ++number) {
            if (number == 24 || number == 31) continue;  // there are none
            if (source.GetClip() == GetSound(fmt::format("voice/EN/{:02}_EN", number))) line = line * 100 + number;
        }
    });
    return line;
}

TEST(GlobalSoundManager, OneVoiceSpeaksAtATimeAndCountsWithoutBeingInterrupted) {
    Sim::World world;
    world.Wait(10s);
    GlobalSoundManager::PrepareVoiceTranslations();
    struct Moment {
        int AtMs;
        VoiceType Says;
        int Heard;  // after a tenth of a second
    };
    using enum VoiceType;
    int nowMs = 0;
    // The 29 heard at 2500 ms is the Finished held back since 2200 ms. The NotBrushing asked for
    // at 2400 ms does not displace it and is heard, as 27, when it is asked for again at 3500 ms.
    for (const Moment& moment : {Moment{0, GoodBrush, 18},    // praise,
                                 {300, ChangeSide, 18},       // which no hint cuts off
                                 {1000, Countdown_2, 3},      // "two"
                                 {1200, GreatBrush, 3},       // can only be read
                                 {1800, TooHard, 0},          // also between two numbers
                                 {2000, Countdown_1, 2},      //
                                 {2200, Finished, 2},         // waits for the end of "one"
                                 {2400, NotBrushing, 29},     //
                                 {3500, NotBrushing, 27}}) {  // all is as before
        // AtMs counts from the start of the loop. The first round ends at 100 ms, so the second
        // waits 300 - 100 = 200 ms, speaks, and looks at 400 ms. Each row must lie at least 100 ms
        // after the one before it.
        world.Wait(std::chrono::milliseconds(moment.AtMs - nowMs));
        // Both button sounds come before each line and must leave the expected numbers as they
        // are.
        for (const bool isPositive : {true, false}) GlobalSoundManager::PlayButtonSound(isPositive);
        GlobalSoundManager::PlayVoiceClip(moment.Says);
        world.Wait(100ms);
        nowMs = moment.AtMs + 100;
        EXPECT_EQ(SpokenLine(), moment.Heard) << "after " << moment.AtMs << " ms";
    }
}

TEST(GlobalSoundManager, TheSwitchSilencesAllAndOutlivesTheApp) {
    // Declared first, so it outlives both worlds. The first world ends with the inner block before
    // the second opens the same folder, as when the app is closed and started again.
    TemporaryFolder folder;
    {
        Sim::World world({.Folder = folder.Path()});
        world.Wait(10s);
        Listener listener(world);
        GlobalSoundManager::PlayButtonSound(true);
        EXPECT_GT(listener.LoudestWithin(1s), 1000);
        GlobalSoundManager::ToggleSound();
        GlobalSoundManager::PlayButtonSound(true);
        EXPECT_EQ(listener.LoudestWithin(1s), 0);
    }
    Sim::World world({.Folder = folder.Path()});
    world.Wait(10s);
    EXPECT_FALSE(GlobalSoundManager::GetAllowSound());
    // The stored choice must also be applied at the start, not just remembered.
    EXPECT_EQ(world.Runtime.Speaker.MasterVolume, 0);
}

TEST(GlobalSoundManager, EditionsDiffer) {
    {
        Sim::World world({.Edition = "Molarix"});
        world.Wait(10s);
        ASSERT_TRUE(IsAdultApp());
        Listener listener(world);
        GlobalSoundManager::PlayButtonSound(true);
        EXPECT_EQ(listener.LoudestWithin(1s), 0);
    }
    Sim::World world({.Edition = "Glimmora Magic"});
    world.Settings.Set("SoundSetting", 0);
    EXPECT_FALSE(GlobalSoundManager::GetAllowSound()) << "as its first version has kept it";
    GlobalSoundManager::ToggleSound();
    EXPECT_TRUE(GlobalSoundManager::GetAllowSound());
    // The default of 1 makes a missing entry fail here: the old entry must still hold its 0
    // although the sound is on again.
    EXPECT_EQ(world.Settings.Get("SoundSetting", 1), 0);
}

}  // namespace
}  // namespace App
