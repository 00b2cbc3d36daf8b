/*
 * Checks SoundManager by the samples that reach the speaker. The loop runs in virtual time, so
 * seconds of sound need no real waiting, and the fixture notes the last sample of each batch in
 * heard. With tones of constant height, that number divided by the height is the volume. The tests
 * cover restarting, the limit of the pool, fades, tracks still loading and the presence of the
 * sound files.
 */
#include "app/shell/SoundManager.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <string>
#include <vector>

#include "app/shell/Localization.h"
#include "app/shell/ServicesTest.h"
#include "engine/audio/Sounds.h"
#include "engine/audio/Speaker.h"
#include "engine/core/EnumName.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Wording.h"

namespace App {
namespace {

using SFXType = SoundManager::SFXType;

// Constant height, so that what is heard is the volume.
Sound Tone(std::int16_t height = 1000) {
    // 48000 samples in one channel at 48000 a second: exactly one second, unless it loops.
    return std::make_shared<SoundClip>(std::vector<std::int16_t>(48000, height), 1, 48000);
}

// Raises the count only once FadeOutMusic has returned, so a test can see whether it still waits.
Task<> CountSilence(int* count) {
    co_await SoundManager::FadeOutMusic(2);
    ++*count;
}

class SoundManagerTest : public testing::Test {
protected:
    SoundManagerTest() {
        scene.Build(nullptr, [](GameObject& root) {
            root.Add<Localization>();
            root.Add<SoundManager>();
        });
        speaker.Heard.Add(&scene, [this](std::span<const std::int16_t> samples) { heard = samples.back(); });
    }
    // Lets the time pass and returns the last sample heard by then.
    int HeardAfter(Duration time) {
        services.MainLoop.RunFor(time);
        return heard;
    }

    TestServices services;
    Speaker speaker{true};
    Sounds sounds;
    Vocabulary vocabulary;
    Scene scene;
    int heard = 0;
};

TEST_F(SoundManagerTest, ASoundThatPlaysBeginsAgainInsteadOfPlayingTwice) {
    const Sound tone = Tone();
    SoundManager::ContinueSound(tone);
    EXPECT_NEAR(HeardAfter(800ms), 750, 1);
    SoundManager::ContinueSound(tone);
    // 1.6 seconds after the first start a tone of one second would be over; it is heard because it
    // began again at 0.8. That run ends at 1.8, hence the silence at 2.0.
    EXPECT_NEAR(HeardAfter(800ms), 750, 1);
    EXPECT_EQ(HeardAfter(400ms), 0);
}

TEST_F(SoundManagerTest, OfMoreThanEightSoundsTheLastAreNotHeard) {
    for (int i = 0; i < 10; ++i) SoundManager::PlaySound(Tone(), true, 0.5f);
    // Eight sources at 1000 * 0.5 make 4000; all ten sounds would make 5000.
    EXPECT_NEAR(HeardAfter(3s), 4000, 8);
}

TEST_F(SoundManagerTest, MusicFadesInAndOut) {
    const Sound music = Tone(10000);
    SoundManager::PlayMusic(music, true, 0.8f, 2);
    // Half of the two-second fade to 0.8 is over: 10000 * 0.4.
    EXPECT_NEAR(HeardAfter(1s), 4000, 150);
    EXPECT_NEAR(HeardAfter(1100ms), 8000, 1);
    SoundManager::SetBGMVolume(0.5f);
    EXPECT_NEAR(HeardAfter(100ms), 5000, 1);
    SoundManager::StopMusic();
    // The music has played longer than its fade of 2 seconds, so it also takes 2 to end, and after
    // one of them half of 5000 is left.
    EXPECT_NEAR(HeardAfter(1s), 2500, 150);
    SoundManager::SetBGMVolume(1);
    EXPECT_EQ(HeardAfter(1100ms), 0) << "what ends is not woken by a game that still sets its volume";
    SoundManager::PlayMusic(music, true, 1, 0);
    EXPECT_NEAR(HeardAfter(100ms), 10000, 1);
}

TEST_F(SoundManagerTest, MusicGoesOnOrMakesRoom) {
    const auto rising = [] {
        std::vector<std::int16_t> samples(480000);
        // Each sample holds the milliseconds since the beginning, so what is heard tells the
        // position in the music: 1000 after one second.
        for (std::size_t i = 0; i < samples.size(); ++i) samples[i] = static_cast<std::int16_t>(i / 48);
        return std::make_shared<SoundClip>(std::move(samples), 1, 48000);
    };
    const Sound first = rising();
    SoundManager::PlayMusic(first, true, 1, 0);
    EXPECT_NEAR(HeardAfter(1s), 1000, 40);
    SoundManager::ContinueMusic(first, true, 0.5f, 0);
    // Two seconds in, the sample is 2000, and half the volume makes 1000 of it; starting over
    // would have given 500.
    EXPECT_NEAR(HeardAfter(1s), 1000, 40) << "further on, at half the volume";
    SoundManager::PlayMusic(first, true, 1, 0);
    EXPECT_NEAR(HeardAfter(1s), 1000, 40) << "from the beginning";

    int told = 0;
    TaskScope waiting;
    waiting.Start(CountSilence(&told));
    HeardAfter(1s);
    EXPECT_EQ(told, 0);
    // The fade would need another second; the waiting ends now because new music has begun.
    SoundManager::PlayMusic(rising(), true, 1, 0);
    HeardAfter(100ms);
    EXPECT_EQ(told, 1) << "another one plays";
    // Shows that the waiting follows the volume of the source and not what the speaker gives out.
    speaker.MasterVolume = 0;
    waiting.Start(CountSilence(&told));
    HeardAfter(3s);
    EXPECT_EQ(told, 2);
    waiting.Start(CountSilence(&told));
    HeardAfter(100ms);
    EXPECT_EQ(told, 3) << "nothing plays";
}

TEST_F(SoundManagerTest, ATrackThatIsStillBeingReadBeginsWhenItIsThere) {
    const auto loudest = [this](Duration time) {
        int peak = 0;
        // Real music swings around 0, so one sample could be small by chance; the largest of many,
        // 50 ms apart, can be relied on.
        for (Duration passed{}; passed < time; passed += 50ms) peak = std::max(peak, std::abs(HeardAfter(50ms)));
        return peak;
    };
    SoundManager::PrepareMinigameBGM(0);
    // Asked for right after the preparation, before the loop has run.
    SoundManager::PlayMusicTrack(true, 0, 1);
    EXPECT_GT(loudest(3s), 300);
    SoundManager::StopMusic();
    // This track was started with a fade of 0, so it also stops without one.
    EXPECT_EQ(loudest(1s), 0);
    SoundManager::PrepareNextCustomTrack("Minigame_05_BGM_01");
    SoundManager::PlayMusicTrack(true, 0, 1);
    // The music is already ending from the earlier StopMusic, so this call has only the waiting
    // start to cancel.
    SoundManager::StopMusic();
    EXPECT_EQ(loudest(3s), 0) << "the game was left before its music was there";
    SoundManager::PrepareNextCustomTrack("Nothing");
    SoundManager::PlayMusicTrack(true, 0, 1);
    EXPECT_GT(loudest(3s), 300) << "instead of one that is missing";
}

TEST_F(SoundManagerTest, EveryEffectAndTrackExists) {
    std::vector<std::string> names;
    // Count stands last in the enum and marks its end; it has no file.
    for (int effect = 0; effect < static_cast<int>(SFXType::Count); ++effect) {
        names.push_back("effects/" + EnumName(static_cast<SFXType>(effect)));
    }
    for (const char* track : {"01", "02", "03", "04", "07", "08", "09", "10"}) {
        names.push_back("music/Minigame_" + std::string(track) + "_BGM");
    }
    names.emplace_back("music/Coach");
    for (const std::string& name : names) {
        EXPECT_TRUE(Resources::Current().Find("sounds/" + name, {".opus"})) << name;
    }
}

}  // namespace
}  // namespace App
