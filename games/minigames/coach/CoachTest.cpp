/*
 * Checks the coach on two levels. The first tests drive a bare CoachLesson in small steps of time
 * with made-up readings and compare its words, clocks and position. The others play the whole game
 * in a simulated world, where a hand brushes, a visitor taps and reads the screen, and the backend
 * keeps the child's scores. Time there passes only as the tests let it, so waits of many seconds
 * and their order are part of what is checked.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <string>
#include <vector>

#include "app/session/MiniGameNuboTokenManagement.h"
#include "app/session/PlayTest.h"
#include "app/shell/AppCanvas.h"
#include "engine/core/EnumName.h"
#include "games/minigames/coach/BrushGame_Logic.h"
#include "games/minigames/coach/CoachLesson.h"
#include "games/minigames/coach/CoachResults.h"
#include "sim/world/SoundCount.h"

namespace App {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

struct CoachLessonTest : testing::Test {
    // Feeds one reading to the lesson again and again and returns what was said, in order, without
    // the silent steps. The lesson may speak at each step, so gaps between words come from the
    // lesson itself. It also goes on from where the last call left it.
    std::vector<std::string> Brush(const CoachLesson::Reading* reading, float seconds) {
        std::vector<std::string> words;
        for (float time = 0; time < seconds; time += 0.02f) {
            const CoachLesson::Word word = lesson.Step(reading, true, 0.02f);
            if (word != CoachLesson::Word::None) words.emplace_back(EnumName(word));
        }
        return words;
    }

    CoachLesson lesson{{BrushArea::SURFACE_TOP_RIGHT, BrushArea::OUTER_TOP_LEFT}, {0, 0}, 7.5f};
    const CoachLesson::Reading onArea{.Side = Direction::UP, .IsOnArea = true};
    const CoachLesson::Reading elsewhere{.Side = Direction::UP};
    const CoachLesson::Reading still{};
};

TEST_F(CoachLessonTest, GoesOnOnceAnAreaIsClean) {
    EXPECT_THAT(Brush(&onArea, 5.9f), IsEmpty());
    EXPECT_EQ(lesson.GetPosition(), 0u);
    // Together that is 7.3 s of the 7.5 s: the area is done a little early, and the steps left
    // over already clean the next one.
    EXPECT_THAT(Brush(&onArea, 1.4f), ElementsAre("SectionComplete"));
    EXPECT_EQ(lesson.GetArea(), BrushArea::OUTER_TOP_LEFT);
    EXPECT_THAT(lesson.GetCompletions(), ElementsAre(1, testing::Gt(0)));
    Brush(&onArea, 60);
    EXPECT_EQ(lesson.GetPosition(), 1u) << "the last one stays";
}

TEST_F(CoachLessonTest, TimePassesOnlyWhileTheChildBrushes) {
    // Standing still costs the area no time, so the next 8 s elsewhere can be measured against its
    // full 7.5 s.
    EXPECT_THAT(Brush(&still, 10), ElementsAre("NotBrushing", "NotBrushing", "NotBrushing"));
    EXPECT_FALSE(lesson.IsTimeRunning());
    EXPECT_THAT(Brush(&elsewhere, 7), ElementsAre("ChangeSide", "ChangeSide"));
    EXPECT_TRUE(lesson.IsTimeRunning());
    EXPECT_TRUE(lesson.IsAstray());
    EXPECT_EQ(lesson.GetCompletion(), 0);
    // Now 8 s have gone by elsewhere. The area ends, but as nothing was cleaned no SectionComplete
    // is heard.
    EXPECT_THAT(Brush(&elsewhere, 1), IsEmpty());
    EXPECT_EQ(lesson.GetPosition(), 1u) << "its time is over all the same";
    // The brush lies on the right area, and still the clock has to stop because it doesn't run.
    const CoachLesson::Reading off{.Side = Direction::UP, .IsOnArea = true, .IsSwitchedOff = true};
    Brush(&off, 2.5f);
    EXPECT_FALSE(lesson.IsTimeRunning());
}

TEST_F(CoachLessonTest, SaysWhatIsReallyWrong) {
    // This brush is on the wrong side as well, but only the switch may be mentioned.
    const CoachLesson::Reading off{.Side = Direction::UP, .IsSwitchedOff = true};
    EXPECT_THAT(Brush(&off, 7), ElementsAre("SwitchedOff", "SwitchedOff"));
    // Without a reading the brush counts as away.
    EXPECT_THAT(Brush(nullptr, 15), ElementsAre("BrushLost", "BrushLost"));
    const CoachLesson::Reading wild{.Side = Direction::UP, .IsOnArea = true, .IsTooFast = true, .IsTooHard = true};
    const std::vector<std::string> words = Brush(&wild, 1);
    // Both faults have to be heard within a second, in whatever order and whatever else is said.
    EXPECT_THAT(words, testing::IsSupersetOf({"TooFast", "TooHard"}));
    EXPECT_THAT(Brush(&wild, 20), testing::Not(testing::Contains("Good")));
}

TEST_F(CoachLessonTest, WhatIsHalfCleanGetsHalfTheTime) {
    lesson = CoachLesson({BrushArea::SURFACE_TOP_RIGHT, BrushArea::OUTER_TOP_LEFT}, {0.5f, 0.8f}, 10);
    // Of 10 s each, the first area needs 0.5 and the second 0.2: 5 s and 2 s.
    EXPECT_FLOAT_EQ(lesson.GetSecondsForAll(), 7);
    Brush(&onArea, 4.5f);
    // GetCompletion speaks of the area in turn. After 4.5 of its 5 s the first one has to be full.
    EXPECT_EQ(lesson.GetCompletion(), 1);
}

TEST_F(CoachLessonTest, TheSessionsClockRunsAsSoonAsTheHandIsThereButNeverLongerThanTheAreasTime) {
    struct Case {
        // These refer to the readings of the fixture, which outlive the table of cases.
        const CoachLesson::Reading& AtFirst;  // while the hand may still be on its way
        const CoachLesson::Reading& Later;
        float Seconds;  // of the session
    };
    for (const auto& [atFirst, later, seconds] : {Case{onArea, onArea, 7.1f},  // it is done a little earlier
                                                  {elsewhere, onArea, 7.1f},
                                                  {onArea, elsewhere, 7.5f},
                                                  {elsewhere, elsewhere, 7.5f},
                                                  {still, elsewhere, 7.5f}}) {
        lesson = CoachLesson({BrushArea::SURFACE_TOP_RIGHT, BrushArea::OUTER_TOP_LEFT}, {0, 0}, 7.5f);
        float counted = 0;
        // It ends when the first area is left. In each case the hand brushes after the first 2 s
        // at the latest, or the time of the area would stand still and the loop go on forever.
        for (float time = 0; lesson.GetPosition() == 0; time += 0.02f) {
            lesson.Step(time < 2 ? &atFirst : &later, true, 0.02f);
            // Asked after the step, so it tells about the step just taken.
            if (lesson.IsTimeRunning()) counted += 0.02f;
        }
        // The tolerance is five steps long.
        EXPECT_NEAR(counted, seconds, 0.1f);
    }
    Brush(&onArea, 60);
    EXPECT_TRUE(lesson.IsTimeRunning()) << "the last area gets what is left";
}

struct CoachGameTest : testing::Test {
    // Brushes what the coach shows, as long as there is something to show.
    void Follow(Duration time = 1h) {
        // Asks the coach anew every quarter of a second, so the hand moves along as soon as the
        // area changes. It stops when the game is finished or the time is used up, whichever comes
        // first.
        const GameSessionManager& session = *GameSessionManager::Instance();
        const auto* coach = play.World.Runtime.Scene.Find("Jaws")->GetAbove<BrushGame_Logic>();
        play.World.Brush().Hand().SwitchOn();
        for (; !session.IsGameFinished() && time > Duration(); time -= 250ms) {
            const auto region = UIKit::GetRegionFromArea(*coach->GetArea());
            play.World.Brush().Hand().Brush(static_cast<Sim::Region>(region), 250ms);
            play.World.Wait(250ms);
        }
    }

    // The main menu is an empty scene: it only has to be there for the game to return to.
    TestPlay play{{[](AppScenes& app) {
        app.Add(AppState::MainMenu, [](GameObject&) {});
        AddCoachGame(app);
    }}};
    const Visitor& visitor = play.World.Visitor;
    // Refers to the game's own list, so that clearing it in a test changes what the game knows.
    // The tip about turning the mouth shows up once it is empty.
    std::vector<int>& tips = GameData::Instance()->globalTutorialsViewed = {27};
};

TEST_F(CoachGameTest, ShowsOnceHowTheMouthIsTurnedUntilTheChildBrushes) {
    // The tip has to go away in both rounds, but only the tap may turn the mouth.
    for (const bool isBrushing : {false, true}) {
        tips.clear();
        play.Enter(AppState::Game6);
        const std::string tip = "Tap up here to see the other side of the teeth!";
        visitor.WaitFor(tip, 1s);
        play.World.Wait(1s);
        const GameObject& flip = *play.World.Runtime.Scene.Find("Flip");
        // A copy of the name, as the button changes its picture when the mouth turns.
        const std::string before = flip.GetBelow<Image>().back()->Sprite->Name;
        if (isBrushing) {
            play.World.Brush().Hand().SwitchOn().Brush(Sim::Direction::Up, 2s);
        } else {
            visitor.TapAt(flip.Get<Box>()->AreaOnScreen().Center());
        }
        play.World.Wait(1s);
        EXPECT_FALSE(visitor.Sees(tip));
        // Reads as: the picture is the same exactly if the child brushed.
        EXPECT_EQ(flip.GetBelow<Image>().back()->Sprite->Name == before, isBrushing) << before;
    }
}

TEST_F(CoachGameTest, LeadsThroughTheWholeMouth) {
    play.Enter(AppState::Game6);
    // Made before the brushing starts, so that it hears the first area too.
    const Sim::SoundCount bells(play.World.Runtime, "effects/Clean");
    Follow();
    EXPECT_EQ(bells.Get(), 16) << "one for each area";
    play.World.Wait(4s);  // everybody cheers
    EXPECT_EQ(MiniGameNuboTokenManagement::Instance()->GetCoinsCollected(), 10);
    visitor.Tap("Continue");
    // The results page doesn't write its percentage while the bonus page is open, so this text
    // also proves that the bonus page has gone.
    visitor.WaitFor("100%");
    EXPECT_FALSE(visitor.Sees("Clean the rest!"));
    EXPECT_EQ(play.Child().GamesPlayed, 1);
    EXPECT_THAT(play.World.Backend.Kids.FindFamily("anna@example.com")->Find("Mia")->scores["MiniGames"],
                testing::HasSubstr("\"GamesPlayed\":1,"));
}

TEST_F(CoachGameTest, ABrushThatStopsByItselfEndsTheLesson) {
    play.Enter(AppState::Game6);
    play.World.Brush().Hand().SwitchOn();
    // 40 s of looking on and 80 s of brushing make the two minutes after which the brush stops.
    play.World.Wait(40s);  // somebody looks on first
    Follow(80s);
    play.World.Brush().Hand().Stop().SwitchOff();  // as many brushes do after two minutes
    visitor.WaitFor("Switch your toothbrush on!");
    play.World.Wait(20s);
    EXPECT_EQ(play.Child().GamesPlayed, 0) << "it may be switched on again";
    // The lesson waits for the brush for more than 20 s, but gives up before 35 s or so.
    play.World.Wait(15s);
    EXPECT_EQ(play.Child().GamesPlayed, 1);

    visitor.Tap("Clean the rest!");
    // The extra lesson has the same patience with a brush that stays off: not over after 30 s, but
    // over after 38 s.
    play.World.Wait(30s);
    EXPECT_FALSE(visitor.Sees("Continue"));
    play.World.Wait(8s);
    EXPECT_TRUE(visitor.Sees("Continue"));
    EXPECT_EQ(play.Child().GamesPlayed, 1) << "nothing more was brushed";
}

TEST_F(CoachGameTest, ALessonThatIsLeftOrClosedCountsAfterAQuarter) {
    struct Case {
        Duration Time;
        bool IsClosed;  // the whole app
        int Played;
    };
    // A quarter of two minutes is 30 s, so 20 s are too few and 40 s enough. Played is the child's
    // running total over all rounds, which is why the last one expects 2.
    for (const auto& [time, isClosed, played] : {Case{20s, false, 0}, {40s, false, 1}, {40s, true, 2}}) {
        play.World.Open(AppState::MainMenu);
        play.Enter(AppState::Game6);
        Follow(time);
        isClosed ? play.World.Runtime.Phone.Quitting.Raise() : visitor.Tap("Quit");
        play.World.Wait(1s);
        EXPECT_EQ(play.Child().GamesPlayed, played);
        EXPECT_TRUE(visitor.Sees("Continue"));
        EXPECT_FALSE(visitor.Sees("Clean the rest!"));
    }
}

TEST_F(CoachGameTest, ItsButtonsClick) {
    play.Enter(AppState::Game6);
    const Sim::SoundCount clicks(play.World.Runtime, "effects/Button");
    const Sim::SoundCount ways(play.World.Runtime, "effects/Alert");
    for (const char* button : {"Flip", "Sound", "Sound"}) {
        visitor.Tap(button);
        play.World.Wait(1s);
    }
    // Counted before Quit is tapped, which is checked by a sound of its own.
    EXPECT_EQ(clicks.Get(), 3);
    visitor.Tap("Quit");
    play.World.Wait(1s);
    EXPECT_EQ(ways.Get(), 1);
}

TEST_F(CoachGameTest, WhoClosesTheAppWhileEverybodyCheersGetsThePresent) {
    play.Enter(AppState::Game6);
    // Returns as soon as the game is finished. Without the 4 s of waiting that other tests add,
    // the app closes in the middle of the cheering.
    Follow();
    play.World.Runtime.Phone.Quitting.Raise();
    play.World.Wait(2s);
    EXPECT_EQ(play.World.Backend.Kids.FindFamily("anna@example.com")->Find("Mia")->tokens, 20);
}

TEST_F(CoachGameTest, PraisesWhoeverCleansThreeQuarters) {
    play.Enter(AppState::Game6);
    play.World.Wait(1s);
    visitor.Tap("Quit");
    // The page is built on its own here, so that it can be given exact shares without brushing for
    // them.
    CoachResults& page = play.World.Runtime.Scene.Build(nullptr, [](GameObject& root) -> CoachResults& {
        return AddCanvas(root, Cover::Global).Put<CoachResults>(Fill());
    });
    // One share lies on each side of both limits, 0.75 and 0.5. All are below 0.8, so no bonus
    // page covers the words.
    for (const auto& [share, words] : {std::pair(0.76f, "Your teeth are shining!"),
                                       {0.74f, "Well done! There is a bit more to find."},
                                       {0.51f, "Well done! There is a bit more to find."},
                                       {0.49f, "A good start! There is more to find."}}) {
        std::map<BrushArea, float> completions;
        // With the same share everywhere, the average over the areas is that share.
        for (const BrushArea area : CoachLesson::AllAreas) completions[area] = share;
        page.Show(completions, false);
        visitor.WaitFor(words, 1s);
    }
}

TEST_F(CoachGameTest, ChewingSurfacesAreSeenFromBothSidesWithAllThatSitsOnThem) {
    play.Enter(AppState::Game6);
    // Bacteria get their first picture in a frame after they are put there. Before that the count
    // by picture name would find none.
    play.World.Wait(1s);
    const auto countGerms = [this] {
        return std::ranges::count_if(
            play.World.Runtime.Scene.Find("Jaws")->GetBelow<SpriteRenderer>(), [](const SpriteRenderer* shown) {
                return shown->Object().IsActive() && shown->Sprite && shown->Sprite->Name.starts_with("bacteria/");
            });
    };
    EXPECT_EQ(countGerms(), 3);
    visitor.Tap("Flip");
    // There is one set of bacteria for both views. They have to move over to the view that is
    // shown, or they would vanish with the hidden one.
    EXPECT_EQ(countGerms(), 3);
}

TEST_F(CoachGameTest, WhatWasMissedIsCleanedInAnExtraLesson) {
    play.Enter(AppState::Game6);
    // Only the upper teeth, whatever the coach says.
    for (int i = 0; i < 40; ++i) play.World.Brush().Hand().SwitchOn().Brush(Sim::Region::SurfaceTopRight, 6s);
    play.World.Runtime.Loop.RunUntil([] { return GameSessionManager::Instance()->IsGameFinished(); }, 4min);
    play.World.Wait(4s);
    EXPECT_FALSE(visitor.Sees("100%"));
    visitor.Tap("Clean the rest!");
    // The extra lesson doesn't start at once. Follow would return without brushing if the old one
    // still counted as finished.
    play.World.Runtime.Loop.RunUntil([] { return !GameSessionManager::Instance()->IsGameFinished(); }, 10s);
    // A fresh hand, with nothing left of the brushing above. Follow switches it on again.
    play.World.Brush().Hand() = {};
    Follow();
    play.World.Wait(4s);
    visitor.Tap("Continue");
    visitor.WaitFor("100%");
    EXPECT_FALSE(visitor.Sees("Clean the rest!"));
}

}  // namespace
}  // namespace App
