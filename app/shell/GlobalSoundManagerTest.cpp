#include "app/shell/GlobalSoundManager.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cstdlib>

#include "app/shell/Localization.h"
#include "sim/world/World.h"

namespace App {
namespace {

using VoiceType = GlobalSoundManager::VoiceType;

// Somebody who listens to the phone.
class Listener : public Tracked {
public:
    explicit Listener(Sim::World& world) : world(world) { world.Runtime.Speaker.Heard.Add(this, &Listener::Listen); }
    int LoudestWithin(Duration time) {
        loudest = 0;
        world.Wait(time);
        return loudest;
    }

private:
    void Listen(std::span<const std::int16_t> samples) {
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
            const bool isSpoken = language != ELanguage::ja && static_cast<VoiceType>(line) != VoiceType::TooSlow;
            EXPECT_EQ(listener.LoudestWithin(3s) > 3000, isSpoken)
                << EnumName(language) << " " << EnumName(static_cast<VoiceType>(line));
        }
    }
}

TEST(GlobalSoundManager, TheSwitchSilencesAllAndOutlivesTheApp) {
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
    EXPECT_EQ(world.Settings.Get("SoundSetting", 1), 0);
}

}  // namespace
}  // namespace App
