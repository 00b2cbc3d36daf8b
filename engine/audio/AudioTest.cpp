/*
 * Runs sounds through a loop in virtual time and checks what a listener on the speaker receives.
 * The fixture has a speaker without a device and a scene with one source; its tests start sounds,
 * let the loop run, then look at the source, at the last sample heard or at a whole recording.
 * Without a listener the speaker just moves positions on, so tests of loudness subscribe first.
 * The remaining tests read a handmade WAV file and sounds from the resources.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <numeric>

#include "engine/audio/SoundSource.h"
#include "engine/audio/Sounds.h"
#include "engine/audio/Speaker.h"
#include "engine/core/Loop.h"
#include "engine/scene/Scene.h"
#include "engine/storage/Files.h"
#include "engine/storage/Resources.h"

namespace Engine {
namespace {

// A tone of constant height, so that what is heard is the volume.
std::shared_ptr<const SoundClip> Tone(float seconds, std::int16_t height = 10000, int rate = 8000) {
    return std::make_shared<SoundClip>(std::vector<std::int16_t>(static_cast<std::size_t>(seconds * rate), height), 1,
                                       rate);
}

class AudioTest : public testing::Test {
protected:
    AudioTest() {
        scene.Build(nullptr, [this](GameObject& root) { source = &root.Add<SoundSource>(); });
    }
    // Keeps the last sample of each stretch, which is the right side of its last frame. With a
    // handler on Heard the speaker no longer counts as silent and mixes for real.
    void Listen() {
        speaker.Heard.Add(&scene, [this](std::span<const std::int16_t> samples) { heard = samples.back(); });
    }

    // What is heard on the left from then on.
    template <typename Play>
    std::vector<int> Record(const Play& play) {
        // The handler writes to a local vector, so it is registered under an object of the same
        // scope and not under the scene.
        struct Listener : Tracked {
        } listener;
        std::vector<int> played;
        speaker.Heard.Add(&listener, [&](std::span<const std::int16_t> frames) {
            for (std::size_t i = 0; i < frames.size(); i += 2) played.push_back(frames[i]);
        });
        play();
        loop.RunFor(1s);
        return played;
    }

    // The order matters: the speaker registers with the current loop when it is made, and the
    // scene's sources need the speaker to the end, so the scene is made after both and destroyed
    // before them.
    Loop loop{{.VirtualTime = true, .Seed = 1}};
    Speaker speaker{true};
    Scene scene;
    SoundSource* source = nullptr;
    int heard = 0;
};

TEST_F(AudioTest, AClipPlaysForItsLengthWhetherOrNotAnybodyListens) {
    for (const bool hasListener : {false, true}) {
        if (hasListener) Listen();
        source->SetClip(nullptr);
        source->SetClip(Tone(1));
        source->Pitch = 1;
        source->Play();
        loop.RunFor(900ms);
        EXPECT_TRUE(source->IsPlaying());
        EXPECT_NEAR(source->GetTime(), 0.9f, 0.02f);
        loop.RunFor(150ms);
        EXPECT_FALSE(source->IsPlaying());
        source->Pitch = 2;
        source->Play();
        loop.RunFor(550ms);
        EXPECT_FALSE(source->IsPlaying());
    }
}

TEST_F(AudioTest, PausingKeepsThePlaceAndStoppingForgetsIt) {
    source->SetClip(Tone(2));
    source->Play();
    loop.RunFor(1s);
    source->Pause();
    loop.RunFor(5s);
    EXPECT_FALSE(source->IsPlaying());
    source->Play();
    EXPECT_NEAR(source->GetTime(), 1, 0.02f);
    source->Play();
    EXPECT_EQ(source->GetTime(), 0) << "a sound that plays begins anew";
    source->Loops = true;
    // Five seconds in a clip of two: twice round, and one second into the third.
    loop.RunFor(5s);
    EXPECT_NEAR(source->GetTime(), 1, 0.02f);
    source->Object().SetActive(false);
    source->Object().SetActive(true);
    EXPECT_FALSE(source->IsPlaying());
    EXPECT_EQ(source->GetTime(), 0);
}

TEST_F(AudioTest, WhatLoopsGoesRoundWithoutASeam) {
    // 16007 samples, each one higher than the last, so that a skipped or repeated one shows. At
    // the speaker's own rate nothing is interpolated, all stay below the limiter's bound, and a
    // second goes round just under three times.
    std::vector<std::int16_t> samples(Speaker::Rate / 3 + 7);
    std::iota(samples.begin(), samples.end(), 1);
    source->SetClip(std::make_shared<SoundClip>(samples, 1, Speaker::Rate));
    source->Loops = true;
    const std::vector<int> played = Record([&] { source->Play(); });
    ASSERT_GT(played.size(), 2 * samples.size());
    for (std::size_t i = 0; i < played.size(); ++i) ASSERT_EQ(played[i], samples[i % samples.size()]) << i;
}

TEST_F(AudioTest, OneShotsAddUpAndVolumesMultiply) {
    Listen();
    speaker.MasterVolume = 0.5f;
    source->Volume = 0.8f;
    source->PlayOnce(Tone(0.5f));
    loop.RunFor(100ms);
    // 10000 * 0.5 * 0.8 is 4000; the second one adds half of that. After 700 ms the first, half a
    // second long, is over and 2000 remain.
    EXPECT_NEAR(heard, 4000, 1);
    source->PlayOnce(Tone(1), 0.5f);
    loop.RunFor(100ms);
    EXPECT_NEAR(heard, 6000, 1);
    loop.RunFor(500ms);
    EXPECT_NEAR(heard, 2000, 1);
}

TEST_F(AudioTest, WhatIsTooLoudGetsSofterWithoutBeingCutOff) {
    std::vector<std::int16_t> wave(Speaker::Rate / 2);
    for (std::size_t i = 0; i < wave.size(); ++i) {
        wave[i] = static_cast<std::int16_t>(30000 * std::sin(0.02 * static_cast<double>(i)));
    }
    const auto clip = std::make_shared<SoundClip>(wave, 1, Speaker::Rate);
    std::vector<int> played = Record([&] { source->PlayOnce(clip); });
    ASSERT_TRUE(std::equal(wave.begin(), wave.end(), played.begin())) << "what is not too loud stays";

    // Together they would reach 30000 * 1.6 = 48000, which the limiter has to bring down to about
    // 32000.
    played = Record([&] {
        source->PlayOnce(clip);
        source->PlayOnce(clip, 0.6f);
    });
    EXPECT_GT(std::ranges::max(played), 31000);
    EXPECT_LT(std::ranges::max(played), 32767);
    // Peaks that were cut off would be rows of equal samples. Rounding can make neighbours equal
    // on a round top too, so anything below 1200 of them passes.
    int flat = 0;
    for (std::size_t i = 1; i < played.size(); ++i) flat += played[i] == played[i - 1] && played[i] > 31000 ? 1 : 0;
    EXPECT_LT(flat, static_cast<int>(wave.size() / 20)) << "its waves have lost their tops";
}

TEST_F(AudioTest, WhatIsCutShortDoesNotClick) {
    source->SetClip(Tone(1));
    const std::vector<int> played = Record([&] {
        source->Play();
        loop.RunFor(100ms);
        source->Pause();
        loop.RunFor(100ms);
        source->Play();
        loop.RunFor(100ms);
        source->Stop();
    });
    EXPECT_EQ(played.back(), 0);
    // A sudden stop would be a step of 10000; with steps below 100, each fade is spread over more
    // than 100 samples. The first sample has no neighbour before it, so the clip may start at full
    // height.
    for (std::size_t i = 1; i < played.size(); ++i) ASSERT_LT(std::abs(played[i] - played[i - 1]), 100) << i;
}

TEST_F(AudioTest, WhatBeginsAgainWithinAFrameIsHeardOnce) {
    source->SetClip(Tone(0.5f, 3000));
    // A voice that is replaced before it was mixed leaves nothing behind to fade out; otherwise
    // the copies would add up to more than 3000.
    const auto playEightTimes = [&] {
        for (int times = 0; times < 8; ++times) source->Play();
    };
    EXPECT_EQ(std::ranges::max(Record(playEightTimes)), 3000);
    const auto stopAtOnce = [&] {
        source->Play();
        source->Stop();
    };
    EXPECT_EQ(std::ranges::max(Record(stopAtOnce)), 0);
}

TEST_F(AudioTest, WhatABuilderPlaysIsHeardButNothingFromHiddenObjects) {
    GameObject& object = scene.Build(nullptr, [this](GameObject& root) {
        source = &root.Add<SoundSource>(Tone(1));
        source->Play();
    });
    loop.RunFor(100ms);
    EXPECT_TRUE(source->IsPlaying());
    object.SetActive(false);
    // Play is ignored here, not put off until the object is shown.
    source->Play();
    object.SetActive(true);
    EXPECT_FALSE(source->IsPlaying());
}

TEST_F(AudioTest, AFadeTakesGameTime) {
    Listen();
    source->SetClip(Tone(1));
    source->Loops = true;
    source->Volume = 0;
    source->Play();
    source->FadeTo(1, 2);
    loop.RunFor(1s);
    EXPECT_NEAR(source->Volume, 0.5f, 0.02f);
    // The fade stands still with game time, but the speaker counts unscaled time, so the clip goes
    // on.
    loop.SetTimeScale(0);
    loop.RunFor(1s);
    EXPECT_NEAR(source->Volume, 0.5f, 0.02f);
    EXPECT_TRUE(source->IsPlaying());
    loop.SetTimeScale(1);
    loop.RunFor(1100ms);
    EXPECT_EQ(source->Volume, 1);
    EXPECT_NEAR(heard, 10000, 1);
}

TEST(SoundClip, ReadsWavFilesAndRefusesAnythingElse) {
    ByteWriter wav;
    // PCM in two channels, 22050 frames a second of 4 bytes each, which makes 88200 bytes a
    // second; the 8 bytes of data are two frames. The size after RIFF leaves out the first 8 bytes
    // of the file, hence 36 + 8.
    wav.Append(ToBytes("RIFF")).Little<std::uint32_t>(36 + 8).Append(ToBytes("WAVEfmt ")).Little<std::uint32_t>(16);
    wav.Little<std::uint16_t>(1).Little<std::uint16_t>(2).Little<std::uint32_t>(22050).Little<std::uint32_t>(88200);
    wav.Little<std::uint16_t>(4).Little<std::uint16_t>(16).Append(ToBytes("data")).Little<std::uint32_t>(8);
    for (const std::int16_t sample : {1, -2, 3, -4}) wav.Little(sample);
    const auto clip = SoundClip::Decode(wav.Written());
    ASSERT_NE(clip, nullptr);
    EXPECT_EQ(clip->FrameCount(), 2);
    EXPECT_EQ(clip->Rate(), 22050);
    EXPECT_EQ(clip->At(1, 0), 3);
    EXPECT_EQ(clip->At(1, 1), -4);
    EXPECT_EQ(SoundClip::Decode({}), nullptr);
    EXPECT_EQ(SoundClip::Decode(ToBytes("RIFF....WAVEfmt ")), nullptr);
    EXPECT_EQ(SoundClip::Decode(ByteView(wav.Written()).first(30)), nullptr);
}

TEST(Sounds, GoByTheirNamesAndAreReadOnce) {
    // Without a speaker IsSilent is false, so these clips are decoded in full when they are read.
    Loop loop{{.VirtualTime = true, .Seed = 1}};
    Resources resources;
    Sounds sounds;
    const auto pop = GetSound("effects/Pop");
    EXPECT_EQ(pop->Rate(), 48000);
    EXPECT_GT(pop->Length(), 0.05f);
    int loudest = 0;
    for (int i = 0; i < pop->FrameCount(); ++i) loudest = std::max<int>(loudest, std::abs(pop->At(i, 0)));
    EXPECT_GT(loudest, 1000);
    EXPECT_EQ(GetSound("effects/Pop"), pop);

    const Task<std::shared_ptr<const SoundClip>> loaded = LoadSound("music/Menu");
    EXPECT_FALSE(loaded.IsDone()) << "it is read outside";
    loop.RunFor(1s);
    ASSERT_TRUE(loaded.IsDone());
    EXPECT_GT(GetSound("music/Menu")->Length(), 30);
    EXPECT_LT(GetSound("effects/Nowhere")->Length(), 0.01f) << "silence";

    const Bytes file = ReadFile(*resources.Find("sounds/effects/Pop", {".opus"}));
    EXPECT_EQ(SoundClip::Decode(ByteView(file).first(60)), nullptr);
}

TEST(SoundClip, IsTheSameWhetherOrNotItWaitsForSomebodyWhoListens) {
    const Resources resources;
    for (const char* name : {"sounds/effects/Pop", "sounds/music/Menu"}) {
        const Bytes file = ReadFile(*resources.Find(name, {".opus"}));
        const auto read = SoundClip::Decode(file);
        // The lengths are compared before At is called on this clip, so that checks the measured
        // length; the first call of At then decodes the samples.
        const auto measured = SoundClip::Measure(file);
        ASSERT_EQ(measured->FrameCount(), read->FrameCount());
        int differences = 0;
        for (int frame = 0; frame < read->FrameCount(); ++frame) {
            for (const int channel : {0, 1}) differences += measured->At(frame, channel) != read->At(frame, channel);
        }
        EXPECT_EQ(differences, 0) << name;
    }
    EXPECT_EQ(SoundClip::Measure({}), nullptr);
}

}  // namespace
}  // namespace Engine
