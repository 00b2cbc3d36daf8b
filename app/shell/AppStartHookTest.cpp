/*
 * Checks the start hook and its neighbours in a simulated world: seasons, screen shape, brushes,
 * settings pages, blinking and snow. Apart from the brush lists and week helpers, which are plain
 * functions, the tests build a Sim::World, set its clock, screen or phone, let time pass with Wait
 * and read back a state or the name of the shown picture. The order matters: the date is set
 * before the object that depends on it is built, and a Wait comes before an animation is looked
 * at.
 */
#include "app/shell/AppStartHook.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "app/shell/AndroidFunctions.h"
#include "app/shell/AppCanvas.h"
#include "app/shell/BlinkAnimator.h"
#include "app/shell/DateTimeExtensions.h"
#include "app/shell/SavedBrushes.h"
#include "app/shell/Seasons.h"
#include "app/shell/Weather.h"
#include "engine/graphics/Pictures.h"
#include "engine/graphics/SpriteRenderer.h"
#include "sim/world/World.h"

namespace App {
namespace {

using namespace std::chrono;
using testing::ElementsAre;
using testing::IsEmpty;

// Christmas holds from the first instant of 1 November until at least 23:00 on 7 January. Easter's
// last instant is midnight at the start of 7 April: one second later it is over.
TEST(AppStartHook, KnowsTheSeasons) {
    Sim::World world;
    struct Case {
        local_seconds Now;
        bool IsChristmas;
        bool IsEaster;
    };
    const Case cases[] = {
        {local_days(2026y / October / 31) + 23h, false, false}, {local_days(2026y / November / 1), true, false},
        {local_days(2027y / January / 7) + 23h, true, false},   {local_days(2027y / January / 8), false, false},
        {local_days(2027y / February / 19), false, true},       {local_days(2027y / April / 7), false, true},
        {local_days(2027y / April / 7) + 1s, false, false},
    };
    // Turned on once, before the loop: from then on the active state has to follow the season by
    // itself, also where the season closes.
    world.Hook.UpdateChristmasActiveState(true);
    for (const Case& expected : cases) {
        // The local time goes in as UTC with the same count of seconds, so the edges are met to
        // the second only if the simulated zone has no offset.
        world.Runtime.Loop.SetUtc(Instant(expected.Now.time_since_epoch()));
        EXPECT_EQ(world.Hook.IsChristmasAvailable(), expected.IsChristmas) << expected.Now.time_since_epoch().count();
        EXPECT_EQ(world.Hook.IsChristmasActive(), expected.IsChristmas);
        EXPECT_EQ(world.Hook.IsEasterAvailable(), expected.IsEaster) << expected.Now.time_since_epoch().count();
    }
}

// The shape follows from the short side over the long one: 1080/1920 = 0.5625 is still WIDE while
// 0.55 is SUPERWIDE, and 0.65 is WIDE while 1536/2048 = 0.75 is BOOK.
TEST(AppStartHook, KnowsTheShapeOfThePhone) {
    Sim::World world;
    for (const auto& [width, height, aspect] :
         {std::tuple(1080, 1920, AspectType::WIDE), std::tuple(1536, 2048, AspectType::BOOK),
          std::tuple(650, 1000, AspectType::WIDE), std::tuple(550, 1000, AspectType::SUPERWIDE)}) {
        world.Runtime.Screen.Resize(width, height);
        EXPECT_EQ(world.Hook.GetDeviceAspect(), aspect) << width << " x " << height;
        // Turning swaps width and height, which must not change the shape: a plain width over
        // height would give 1.78 instead of 0.56 here.
        world.Hook.SetPortrait(false);
        EXPECT_EQ(world.Runtime.Screen.Size(), Vector2(static_cast<float>(height), static_cast<float>(width)));
        EXPECT_EQ(world.Hook.GetDeviceAspect(), aspect);
        // Turned back because the next round resizes to upright measures, which have to meet an
        // upright hook.
        world.Hook.SetPortrait(true);
    }
}

TEST(AppStartHook, BackToOnePlayerLetsGoOfTheSecondBrush) {
    using Molarix::Mobile::UIKit::ConnectionState;
    Sim::World world;
    world.TakeBrush(1);
    world.TakeBrush(2);
    world.Hook.SetSinglePlayer(false);
    // Connecting takes simulated time. Without this check for Ready, the one after going back to
    // one player could pass with a brush that had never connected.
    world.Wait(3s);
    EXPECT_EQ(world.Sdk.GetConnectionState(2), ConnectionState::Ready);
    world.Hook.SetSinglePlayer(true);
    world.Wait(3s);
    EXPECT_NE(world.Sdk.GetConnectionState(2), ConnectionState::Ready);
    EXPECT_EQ(world.Sdk.GetConnectionState(1), ConnectionState::Ready);
}

// Refuses whatever page is asked for, so that the function under test runs through its whole chain
// of fallbacks, and compares the order of the attempts.
TEST(AndroidFunctions, GoFromThePageThatHelpsToMoreGeneralOnes) {
    std::vector<std::string> tried;
    const auto pagesFor = [&tried](const std::string& product, void (*open)()) {
        Sim::World world({.Edition = product});
        tried.clear();
        world.Runtime.Phone.SettingsPages = [&tried](std::string_view page) {
            // Cuts the prefix off by its length without comparing it; a page name shorter than the
            // prefix would make substr throw.
            tried.emplace_back(page.substr(std::string_view("android.settings.").size()));
            return false;
        };
        open();
        // Returned as a copy, so the next call can clear the shared list without touching this
        // result.
        return tried;
    };
    EXPECT_THAT(pagesFor("Zenda Molarix", AndroidFunctions::OpenLocationSettings),
                ElementsAre("LOCATION_SOURCE_SETTINGS", "SETTINGS", "APPLICATION_DETAILS_SETTINGS"));
    EXPECT_THAT(pagesFor("Glimmora Sky", AndroidFunctions::OpenBluetoothSettings),
                ElementsAre("BLUETOOTH_SETTINGS", "APPLICATION_DETAILS_SETTINGS", "APPLICATION_DETAILS_SETTINGS"));
}

// In the first text, brushes stand in the last part of a profile, divided by backquotes. MX2
// belongs to both children but is listed once, AB3 is left out, and the record that is no profile
// adds nothing. The second edition divides its text differently, and an entry without fields is
// passed over. In the third case the expected entry does not occur in the text at all.
TEST(SavedBrushes, AreFoundInTheProfilesOfEachEdition) {
    EXPECT_THAT(FindBrushes("PROFILE%^*0%^*Anna~1~2~3~MX1`MX2`AB3&$!Setting%^*A%^*B&$!PROFILE%^*1%^*Tom~1~2~3~MX2",
                            AppType::MOLARIXAPP),
                ElementsAre("MX1", "MX2"));
    EXPECT_THAT(FindBrushes("Anna&1&MX1%MX2^Tom&1&MX3^broken", AppType::MAGIC), ElementsAre("MX1", "MX2", "MX3"));
    EXPECT_THAT(FindBrushes("PROFILE%^*0&$!%^*&$!", AppType::SKY), ElementsAre("123456789"));
    EXPECT_THAT(FindBrushes("", AppType::PAINT), IsEmpty());
}

// 7 June 2026 is a Sunday. With weeks from Monday it closes the week of 1 June; with the default
// it opens a week of its own, which ends on 13 June.
TEST(DateTimeExtensions, CountWeeksFromSundayOrMonday) {
    using namespace DateTimeExtensions;
    constexpr local_days sunday(2026y / June / 7);
    EXPECT_EQ(Vestrin_StartOfWeek(sunday, Monday), sunday - days(6));
    EXPECT_EQ(Vestrin_StartOfWeek(sunday + days(1), Monday), sunday + days(1));
    EXPECT_EQ(Vestrin_StartOfWeek(sunday), sunday);
    EXPECT_EQ(Vestrin_StartOfWeek(sunday + days(6)), sunday);
    EXPECT_EQ(Vestrin_EndOfWeek(sunday), sunday + days(6));
    // The first date is the present, 10 June. Its week began on 7 June, so 7 June itself does not
    // count as last week, but 6 June does.
    EXPECT_FALSE(Vestrin_IsDateFromLastWeek(sunday + days(3), sunday));
    EXPECT_TRUE(Vestrin_IsDateFromLastWeek(sunday + days(3), sunday - days(1)));
}

TEST(Seasons, TheLastWindowThatIsOpenDecides) {
    using Date = SeasonGraphicSwitch::Date;
    Sim::World world;
    world.Wait(3s);
    const auto picture = [](const char* name) { return GetPicture(name); };
    const auto shownOn = [&](year_month_day day) {
        // Noon keeps the calendar day the same even if the simulated zone is some hours off UTC.
        world.Runtime.Loop.SetUtc(Instant(local_days(day).time_since_epoch()) + 12h);
        GameObject& object = world.Runtime.Scene.Build(nullptr, [&](GameObject& root) {
            root.Add<SpriteRenderer>(picture("nubo/happy"));
            // Dates are given as day, then month. NextYear lets the first window run from 1
            // December over the turn of the year to 7 January. On 24 December both windows are
            // open and the later entry wins; on 31 December the first alone is left.
            root.Add<SeasonGraphicSwitch>(std::vector<SeasonGraphicSwitch::GraphicSwitch>{
                {picture("nubo/waving"), Date{1, 12}, Date{7, 1, Date::NextYear}},
                {picture("nubo/cheering"), Date{24, 12}, Date{24, 12}}});
        });
        world.Wait(100ms);
        return object.Get<SpriteRenderer>()->Sprite->Name;
    };
    EXPECT_EQ(shownOn(2026y / November / 30), "nubo/happy");
    EXPECT_EQ(shownOn(2026y / December / 1), "nubo/waving");
    EXPECT_EQ(shownOn(2026y / December / 24), "nubo/cheering");
    EXPECT_EQ(shownOn(2026y / December / 31), "nubo/waving");
}

// Looks at the direction in which the object's own X axis points: 1 is as built, -1 is mirrored.
TEST(Seasons, AFlippedThingIsMirroredTwiceASecond) {
    Sim::World world;
    world.Wait(3s);
    const GameObject& object = world.Runtime.Scene.Build(
        nullptr, [](GameObject& root) -> GameObject& { return root.Add<AmplitudeFlip>().Object(); });
    for (const float right : {1.0f, -1.0f, 1.0f}) {
        EXPECT_NEAR((object.Transform.Rotation * Vector3(1, 0, 0)).X, right, 0.001f);
        // Half a second and 20 ms more, so that each look falls shortly after a flip: at 0, 520
        // and 1040 ms.
        world.Wait(520ms);
    }
}

TEST(BlinkAnimator, ClosesTheEyesOfWhatIsShownAndOpensThemAgain) {
    Sim::World world;
    world.Wait(3s);
    Image* nubo = nullptr;
    world.Runtime.Scene.Build(
        nullptr, [&](GameObject& root) { nubo = &PutNubo(AddCanvas(root, Cover::Hud), Fill(), "waving"); });
    const auto waitFor = [&](std::string_view picture) {
        // Gives up after 200 steps of 50 ms, ten seconds; the check below then reports the picture
        // that was there instead.
        for (int i = 0; i < 200 && nubo->Sprite->Name != picture; ++i) world.Wait(50ms);
        EXPECT_EQ(nubo->Sprite->Name, picture);
    };
    waitFor("nubo/waving-blink");
    waitFor("nubo/waving");
    waitFor("nubo/waving-blink");
    // The picture is changed while the eyes are closed. When the blink ends, the animator must not
    // put back the waving picture it had covered, and later blinks must use the new one.
    nubo->Sprite = GetPicture("nubo/sad");  // meanwhile
    world.Wait(1s);
    EXPECT_EQ(nubo->Sprite->Name, "nubo/sad");
    waitFor("nubo/sad-blink");
}

// The hat keeps the same dates as the Christmas season: still there on 7 January, gone on the 8th,
// back on 1 November.
TEST(BlinkAnimator, TheMascotGreetsWithAHatWhileItSnows) {
    for (const auto& [day, picture] : {std::pair(2026y / January / 7, "nubo/waving-winter-blink"),
                                       {2026y / January / 8, "nubo/waving-blink"},
                                       {2026y / November / 1, "nubo/waving-winter-blink"}}) {
        Sim::World world;
        world.Runtime.Loop.SetUtc(sys_days(day) + 12h);
        world.Wait(3s);
        const Image& nubo = world.Runtime.Scene.Build(
            nullptr, [](GameObject& root) -> Image& { return PutNubo(AddCanvas(root, Cover::Hud), Fill(), "waving"); });
        // Long enough for the first blink to begin and too short for it to end, so the expected
        // names carry the ending for closed eyes.
        world.Wait(50ms);
        EXPECT_EQ(nubo.Sprite->Name, picture) << "as it blinks at first";
    }
}

// Goes through five months and five hours. Day lasts from 6 to at least 17 o'clock, evening begins
// at 18 and night at 20. November already counts as winter.
TEST(Landscape, FollowsTheYearAndInTheMenuTheHour) {
    Sim::World world;
    const auto look = [&](Light light) {
        Canvas& canvas =
            world.Runtime.Scene.Build(nullptr, [](GameObject& root) -> Canvas& { return AddCanvas(root, Cover::Hud); });
        PutLandscape(canvas, light);
        // Relies on the ground being the first image that PutLandscape adds to the canvas.
        const Sprite& ground = canvas.Object().GetBelow<Image>().front()->Sprite;
        // The size shows that a picture really stands behind the name; comparing names alone would
        // not notice a missing one.
        EXPECT_EQ(ground->Picture->Size(), Vector2(1440, 1920)) << "there is no " << ground->Name;
        return ground->Name;
    };
    for (const auto& [month, season] : {std::pair(January, "winter"),
                                        {April, "spring"},
                                        {July, "summer"},
                                        {October, "autumn"},
                                        {November, "winter"}}) {
        const std::string place = std::string("backgrounds/") + season;
        for (const auto& [hour, light] :
             {std::pair(5h, "-night"), {6h, ""}, {17h, ""}, {18h, "-evening"}, {20h, "-night"}}) {
            world.Runtime.Loop.SetUtc(sys_days(2026y / month / 3) + hour);
            EXPECT_EQ(look(Light::OfTheHour), place + light);
            // Light::Day must ignore the clock, so the name has no ending even at 5 or 20 o'clock.
            EXPECT_EQ(look(Light::Day), place);
        }
    }
}

// Shows one picture after the other, as the games do.
struct Waver final : Component {
    void OnFrame() override {
        // Overwrites the sprite in each frame, closed eyes included, so a blink lasts only if the
        // animator applies it again every time.
        Object().Get<SpriteRenderer>()->Sprite = GetPicture(step++ % 2 == 0 ? "nubo/happy" : "nubo/sad");
    }
    int step = 0;
};

TEST(Weather, SnowsOnlyWhileSomebodyIsThere) {
    Sim::World world;
    world.Wait(10s);
    Weather& snow = world.Runtime.Scene.Build(nullptr, [](GameObject& root) -> Weather& {
        return AddCanvas(root, Cover::Hud).Put<Weather>(Fill(), Weather::Kind::Snow);
    });
    // Compares the places of the flakes one second apart, so asking takes a second of simulated
    // time itself.
    const auto isSnowing = [&] {
        const auto places = [&] {
            std::vector<Vector2> found;
            for (const Image* flake : snow.Object().GetBelow<Image>()) found.push_back(flake->GetBox().GetPosition());
            return found;
        };
        const std::vector<Vector2> before = places();
        world.Wait(1s);
        return places() != before;
    };
    world.Wait(50s);
    EXPECT_TRUE(isSnowing());
    // Nobody has touched the screen since the snow was built, by now for almost four minutes. The
    // 50 seconds before were not yet enough to stop it.
    world.Wait(3min);
    EXPECT_FALSE(isSnowing()) << "the last flakes have fallen";
    world.Runtime.Screen.Touched.Raise({});
    world.Wait(5s);
    EXPECT_TRUE(isSnowing());
}

TEST(BlinkAnimator, ClosesTheEyesForAMomentAlsoInTheMidstOfAMovement) {
    Sim::World world;
    world.Wait(3s);
    const SpriteRenderer& figure = world.Runtime.Scene.Build(nullptr, [](GameObject& root) -> SpriteRenderer& {
        auto& renderer = root.Add<SpriteRenderer>();
        root.Add<BlinkAnimator>();
        root.Add<Waver>();
        return renderer;
    });
    int closed = 0;
    int longest = 0;
    // 600 frames of 17 ms are 10.2 seconds, time enough for a blink to occur.
    for (int i = 0; i < 600; ++i) {  // ten seconds
        world.Wait(17ms);
        // Counts frames in a row: a single frame with open eyes sets the count back to 0, so a
        // blink that flickers through Waver's changes falls short.
        closed = figure.Sprite->Name.ends_with("-blink") ? closed + 1 : 0;
        longest = std::max(longest, closed);
    }
    // 6 to 12 frames of 17 ms, so a blink of about 100 to 200 ms.
    EXPECT_GE(longest, 6);
    EXPECT_LE(longest, 12);
}

}  // namespace
}  // namespace App
