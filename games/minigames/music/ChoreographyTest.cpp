/*
 * Steps the rules of the music game through time in small frames and checks the order of the
 * notes, how early they are known, the score and the volume. The last test reads the song files
 * instead, because a looping song stays with the notes only if its length is a whole number of
 * them.
 */
#include "games/minigames/music/Choreography.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

#include <cmath>
#include <set>

#include "engine/core/Bytes.h"
#include "engine/storage/Files.h"
#include "engine/storage/Resources.h"

namespace App {
namespace {

// A power of two, so 160 frames add up to one note of five seconds without rounding.
constexpr float Frame = 1.0f / 32;  // exact

TEST(Choreography, NamesEachSideOnceInFourNotesAndIsKnownInTime) {
    for (const float length : {120.0f, 240.0f}) {
        Random random(11);
        Choreography dance(length, random);
        for (float time = 0; time < length; time += Frame) {
            const auto note = static_cast<std::size_t>(time / Choreography::NoteSeconds);
            if (std::fmod(time, Choreography::NoteSeconds) > 2) {
                EXPECT_GE(dance.GetNotes().size(), std::min<std::size_t>(note + 2, length / 5)) << time;
            }
            dance.Step(dance.GetCurrent(), Frame);
        }
        // Has to hold before the loop below, which goes in steps of four and would run past the
        // end with 23 notes.
        ASSERT_EQ(dance.GetNotes().size(), length / Choreography::NoteSeconds);
        for (auto four = dance.GetNotes().begin(); four != dance.GetNotes().end(); four += 4) {
            EXPECT_EQ(std::set(four, four + 4).size(), 4u);
        }
        // The side is read before Step moves on, so a change of notes can cost one frame. In 120
        // seconds that is at most 23 * 10 / 32, about 7 points.
        EXPECT_NEAR(dance.GetScore(), 1200, 10) << "however long it lasts";
    }
}

TEST(Choreography, TheBandPlaysSoftlyForWhoeverLeavesTheBeat) {
    Random random(11);
    Choreography dance(120, random);
    const auto side = dance.GetCurrent();
    const auto other = side == Direction::UP ? Direction::DOWN : Direction::UP;
    const auto stepFor = [&](Direction brushed, float seconds) {
        // Stopping half a frame early rounds to whole frames: 0.2 seconds become 6 and 1.1 become
        // 35.
        for (float time = 0; time < seconds - Frame / 2; time += Frame) dance.Step(brushed, Frame);
    };
    stepFor(side, 1);
    EXPECT_EQ(dance.GetVolume(), 1);
    stepFor(other, 0.2f);
    EXPECT_EQ(dance.GetVolume(), 1);
    EXPECT_TRUE(dance.IsOnBeat());
    stepFor(Direction::NONE, 1.1f);
    EXPECT_NEAR(dance.GetVolume(), 0.125f, 0.01f);
    EXPECT_FALSE(dance.IsOnBeat());
    const float score = dance.GetScore();
    stepFor(other, 1);
    EXPECT_EQ(dance.GetScore(), score);
    // Only about 3.3 seconds have passed by now, so the first note is still the current one.
    stepFor(side, Frame);
    EXPECT_EQ(dance.GetVolume(), 1) << "and at once again with it";
}

// The last page of an Opus file tells at which sample it ends.
float LengthOf(std::string_view song) {
    const Bytes file = ReadFile(*Resources::Current().Find(song, {".opus"}));
    ByteReader page(ByteView(file).subspan(ToText(file).rfind("OggS")));
    // Passes over the four letters, the version and the type of the page. The position that
    // follows counts 48000 samples a second in Opus.
    page.Skip(6);
    return static_cast<float>(page.Little<std::int64_t>().value()) / 48000;
}

TEST(Choreography, EverySongComesBackToItsStartAsANoteBegins) {
    const Resources resources;
    for (int song = 1; song <= 5; ++song) {
        const float length = LengthOf(fmt::format("sounds/music/Minigame_05_BGM_{:02}", song));
        EXPECT_GT(length, 60) << song;
        // The remainder is taken to the nearest multiple: 79.995 gives -0.005, where fmod would
        // give 4.995.
        EXPECT_NEAR(std::remainder(length, Choreography::NoteSeconds), 0, 0.01f) << song;
    }
}

}  // namespace
}  // namespace App
