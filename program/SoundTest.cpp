/*
 * Plays whole games with sound and checks what comes out of the mixer. An Ear is called with each
 * block of samples, notes the loudest one and looks through the scene for sources that play at
 * that moment. The test brushes through a round and then judges the Ear's totals, and SeamOf
 * measures whether looping clips join smoothly.
 */
#include <fmt/format.h>
#include <gmock/gmock.h>

#include <set>

#include "app/account/BackendTest.h"
#include "app/shell/SoundManager.h"
#include "engine/audio/SoundSource.h"
#include "engine/audio/Sounds.h"
#include "engine/core/EnumName.h"
#include "program/Rooms.h"

using namespace std::chrono_literals;

namespace App {
namespace {

// Listens to all that the mixer puts out, and looks at who is playing.
class Ear : public Engine::Tracked {
public:
    explicit Ear(Sim::World& world) : scene(world.Runtime.Scene) {
        // Numbers have two digits, so 7 becomes "voice/EN/07_EN". Gaps in the numbering are
        // skipped, as only files that exist are loaded.
        for (int line = 1; line <= 34; ++line) {
            const std::string name = fmt::format("voice/EN/{:02}_EN", line);
            if (Engine::Resources::Current().Find("sounds/" + name, {".opus"})) lines.insert(Engine::GetSound(name));
        }
        world.Runtime.Speaker.Heard.Add(this, &Ear::Listen);
    }

    int Loudest = 0;
    std::size_t MostVoices = 0;
    std::set<Sound> Spoken;
    std::set<Sound> GoingRound;

private:
    // Loops are noted before the filter for spoken lines, so that music counts among them. The
    // returns leave only the inner function, that is, skip one source.
    void Listen(std::span<const std::int16_t> samples) {
        for (const std::int16_t sample : samples) Loudest = std::max(Loudest, std::abs(sample));
        std::size_t voices = 0;
        scene.ForEachRoot([&](const Engine::GameObject& root) {
            root.ForEachActive<Engine::SoundSource>([&](const Engine::SoundSource& source) {
                if (!source.IsPlaying()) return;
                if (source.Loops) GoingRound.insert(source.GetClip());
                if (!lines.contains(source.GetClip())) return;
                Spoken.insert(source.GetClip());
                ++voices;
            });
        });
        MostVoices = std::max(MostVoices, voices);
    }

    const Engine::Scene& scene;
    std::set<Sound> lines;
};

// How much steeper the way from the last sample to the first is than any other.
float SeamOf(const SoundClip& clip) {
    const auto step = [&clip](int from, int to) { return std::abs(clip.At(from, 0) - clip.At(to, 0)); };
    // Starts at 1 so that a silent clip does not divide by zero. Samples 0, 10, 20, 5 have a
    // steepest step of 15 and a seam of 5, which gives 0.33; with 0, 10, 20, 30 the seam is 30
    // against 10, which gives 3, and that clicks.
    int steepest = 1;
    for (int frame = 1; frame < clip.FrameCount(); ++frame) steepest = std::max(steepest, step(frame - 1, frame));
    return static_cast<float>(step(clip.FrameCount() - 1, 0)) / static_cast<float>(steepest);
}

struct SoundTest : BackendTest, testing::WithParamInterface<AppState> {
    SoundTest() : BackendTest({.Rooms = Rooms()}) {
        SignUp();
        AddChild("Mia");
        account().SetActiveProfile("Mia");
    }
};

TEST_P(SoundTest, OneVoiceSpeaksAndNothingCracklesOrClicks) {
    const std::string_view music = AppScenes::Current().GetGame(GetParam()).Music;
    if (!music.empty()) SoundManager::PrepareNextCustomTrack(music);  // as the menu does
    world.Open(GetParam());
    world.Wait(12s);
    world.TakeBrush();
    Ear ear(world);
    // Taps as long as the button is there, since several pages may follow each other with the same
    // one.
    for (const char* button : {"icons/play", "Next"}) {
        for (; world.Visitor.Sees(button); world.Wait(3s)) world.Visitor.Tap(button);
    }
    Sim::Hand& hand = world.Brush().Hand().SwitchOn();
    using enum Sim::Direction;
    // Four sides of 28 s make 112 s, which fits into the 135 s waited below.
    for (const auto side : {Left, Up, Down, Right}) hand.Brush(side, 28s);
    world.Wait(135s);

    // Exactly 1, as 0 would mean that nobody spoke.
    EXPECT_EQ(ear.MostVoices, 1);
    EXPECT_GT(ear.Spoken.size(), 8) << "too little to tell";
    // A sample at the limit of 16 bits is taken for one that was cut off.
    EXPECT_LT(ear.Loudest, 32767);
    EXPECT_FALSE(ear.GoingRound.empty());
    for (const Sound& sound : ear.GoingRound) EXPECT_LE(SeamOf(*sound), 1) << sound->Length() << " s";
}

INSTANTIATE_TEST_SUITE_P(Games, SoundTest, testing::Values(AppState::Game2, AppState::Sky, AppState::Magic),
                         [](const auto& game) { return Engine::EnumName(game.param); });

}  // namespace
}  // namespace App
