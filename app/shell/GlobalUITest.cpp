/*
 * Drives the layer over the scenes the way a person would: a simulated visitor taps, types and
 * presses keys, and the tests check what can be seen and what was answered. The fixture puts a
 * button below the layer, whose count shows whether a touch came through, and an Asker that
 * records the answers. After a popup is shown, most tests wait before they tap, so that the world
 * can run on. Tests about editions build their own worlds, because the edition is given when a
 * world is made.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <algorithm>

#include "app/shell/AppCanvas.h"
#include "app/shell/CountryList.h"
#include "app/shell/DatePicker.h"
#include "app/shell/GlobalUIController.h"
#include "app/shell/LoadingRing.h"
#include "app/shell/Localization.h"
#include "engine/graphics/Fonts.h"
#include "engine/graphics/Stage.h"
#include "engine/ui/Look.h"
#include "sim/world/World.h"

namespace App {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Not;

// Keeps each answer in the order it came. As numbers, -1 is an alert that was closed, 0 is Cancel
// and 1 is Confirm. It is a component of the scene, so a test can destroy it while a question is
// still open.
class Asker final : public Component {
public:
    void OnAnswer(PopupAnswer answer) { Answers.push_back(static_cast<int>(answer)); }
    void OnAge(bool isAdult) { Ages.push_back(isAdult); }
    // Opens the next popup from within the answer to the last one, while that one is still being
    // dealt with.
    void AskOn(PopupAnswer answer) {
        OnAnswer(answer);
        GlobalUIController::ShowTextAlert("And another thing");
    }

    std::vector<int> Answers;
    std::vector<bool> Ages;
};

class GlobalUITest : public testing::Test {
protected:
    void SetUp() override {
        world.Wait(5s);  // the splash goes
        world.Runtime.Scene.Build(nullptr, [this](GameObject& root) {
            // The asker comes first because the button's click is registered in its name. The
            // scene owns it; the fixture only points to it.
            asker = &root.Add<Asker>();
            Canvas& canvas = root.Add<Canvas>();
            PutButton(canvas, At(Anchor::Bottom, {0, 20}, {300, 100}), "Below").Clicked.Add(asker, [this] {
                ++touchesBelow;
            });
        });
    }
    // What a finger does that neither knows nor cares what lies there.
    void TapBelow() { visitor.TapAt({360, 30}); }

    // visitor refers to a part of world, so world has to be declared before it.
    Sim::World world;
    const Visitor& visitor = world.Visitor;
    Asker* asker = nullptr;
    int touchesBelow = 0;
};

TEST_F(GlobalUITest, ADateOfAnotherYearStaysUntilSomebodyChangesIt) {
    using namespace std::chrono;
    DatePicker& picker = world.Runtime.Scene.Build(nullptr, [](GameObject& root) -> DatePicker& {
        return AddCanvas(root).Put<DatePicker>(At(Anchor::Center, {}, {800, 900}));
    });
    const year_month_day birthday = 2019y / 5 / 17;
    picker.Show(birthday, {.AllowsFuture = false});
    EXPECT_EQ(picker.GetDate(), birthday);
    // The first tap opens the choice of years and the second one chooses. Day and month stay, so
    // 17 May 2019 becomes 17 May 2018, a Thursday.
    visitor.Tap("2019");
    visitor.Tap("2018");
    EXPECT_EQ(picker.GetDate(), 2018y / 5 / 17);
    EXPECT_TRUE(visitor.Sees("Thu, May 17"));
    // Eight months on from May 2018 is January 2019. The chosen date stays until a day is tapped,
    // and the 9 then belongs to the month in view: 9 January 2019.
    for (int month = 0; month < 8; ++month) visitor.Tap("icons/forward");
    EXPECT_TRUE(visitor.Sees("Thu, May 17, 2018")) << "looking around chooses nothing";
    EXPECT_EQ(picker.GetDate(), 2018y / 5 / 17);
    visitor.Tap("9");
    EXPECT_EQ(picker.GetDate(), 2019y / 1 / 9);
}

TEST_F(GlobalUITest, AnAlertIsClosedByATapOrTheBackKeyAndTellsSo) {
    GlobalUIController::ShowErrorMessage("Oh no!", Receiver(asker, &Asker::OnAnswer));
    visitor.Wait(500ms);
    visitor.Tap("Oh no!");
    EXPECT_FALSE(visitor.Sees("Oh no!"));
    GlobalUIController::ShowErrorMessage("Oh no!", Receiver(asker, &Asker::OnAnswer));
    visitor.Press(KeyCode::Back);
    EXPECT_FALSE(visitor.Sees("Oh no!"));
    // Both ways of closing give the same answer, and each gives it once.
    EXPECT_THAT(asker->Answers, ElementsAre(-1, -1));

    // The later one counts, and the first asker is forgotten with his message.
    GlobalUIController::ShowErrorMessage("Oh no!", Receiver(asker, &Asker::OnAnswer));
    GlobalUIController::ShowInternetConnectionError();
    visitor.Wait(500ms);
    EXPECT_FALSE(visitor.Sees("Oh no!"));
    // The first tap meets the alert and closes it, so the button counts nothing. The number of
    // answers stays at 2, because the replaced message took its receiver along. The second tap
    // finds nothing in its way.
    TapBelow();
    EXPECT_EQ(touchesBelow, 0);
    EXPECT_EQ(asker->Answers.size(), 2u);
    TapBelow();
    EXPECT_EQ(touchesBelow, 1);
}

TEST_F(GlobalUITest, AQuestionFitsIntoTheWindowThatHasBecomeNarrow) {
    // Gives the width of the widest label in the whole layer, or 0 if there is none.
    const auto widthOfText = [] {
        float width = 0;
        for (const Label* label : GlobalUIController::Instance()->Object().GetBelow<Label>()) {
            width = std::max(width, label->GetBox().GetSize().X);
        }
        return width;
    };
    world.Runtime.Screen.Resize(960, 1280);
    visitor.Wait(500ms);
    GlobalUIController::ShowConfirmationMessage("Delete it?", Receiver(asker, &Asker::OnAnswer));
    visitor.Wait(500ms);
    const float wide = widthOfText();
    // The window shrinks while the question is open, so the layout has to be worked out again. The
    // check against 0 below rules out a text that got narrower by vanishing.
    world.Runtime.Screen.Resize(443, 960);
    visitor.Wait(500ms);
    EXPECT_LT(widthOfText(), wide);
    EXPECT_GT(widthOfText(), 0);
}

TEST_F(GlobalUITest, AQuestionIsAskedUntilItIsAnsweredInWhateverLanguage) {
    GlobalUIController::ShowConfirmationMessage("Delete it?", Receiver(asker, &Asker::OnAnswer));
    visitor.Wait(500ms);
    // Neither a tap beside the question nor the back key may answer it; the single 0 further down
    // proves that both went unheard.
    TapBelow();
    visitor.Press(KeyCode::Back);
    EXPECT_TRUE(visitor.Sees("Delete it?"));
    Localization::Instance()->SwitchLanguage(ELanguage::de);
    // The question was opened before the language changed. Its button had no label of its own, so
    // it carries a key and must now show the German word.
    visitor.Tap("Abbrechen");
    EXPECT_THAT(asker->Answers, ElementsAre(0));

    GlobalUIController::ShowConfirmationMessage("Really?", Receiver(asker, &Asker::AskOn), "Yes", "No");
    visitor.Wait(500ms);
    // AskOn shows a new alert during this tap. There is only one alert, so the question must be
    // closed before its receiver is told, or the closing would take the new message away.
    visitor.Tap("Yes");
    EXPECT_THAT(asker->Answers, ElementsAre(0, 1));
    EXPECT_TRUE(visitor.Sees("And another thing")) << "what the answer has brought stays";

    // One who has gone meanwhile keeps nobody from going on.
    GlobalUIController::ShowConfirmationMessage("Really?", Receiver(asker, &Asker::OnAnswer), "Yes", "No");
    visitor.Wait(500ms);
    // From here on the pointer must not be used, so the test looks only at whether the popup has
    // closed.
    asker->Object().Destroy();
    visitor.Tap("Yes");
    EXPECT_FALSE(visitor.Sees("Really?"));
}

TEST_F(GlobalUITest, AFailureOfTheBackendComesWithItsCodeAndTime) {
    // The clock is set in UTC and the message shows the phone's own time; in the simulated phone
    // the two agree.
    world.Runtime.Loop.SetUtc(std::chrono::sys_days(std::chrono::year(2024) / 3 / 3) + 14h + 5min + 9s);
    GlobalUIController::ShowServerFailedResponseError("500");
    EXPECT_THAT(visitor.Texts(), Contains("Something went wrong. Please try again later.\n500\n\n03/03/2024 14:05:09"));
}

TEST_F(GlobalUITest, TheLoadingLayerKeepsTouchesAwayAsLongAsItIsAsked) {
    struct Case {
        bool Blocks;
        bool IsVisible;
    };
    // With blocking, the count is 0 under the layer and 1 after it has gone; without, it is 1 and
    // then 2. The last case lets touches through, so the count stands at 2 when the loop ends.
    for (const auto& [blocks, isVisible] : {Case{true, true}, Case{true, false}, Case{false, true}}) {
        touchesBelow = 0;
        GlobalUIController::ShowLoadingLayer(blocks, isVisible);
        EXPECT_TRUE(GlobalUIController::IsLoading());
        // The layer appears with a frame and not with the call, so a frame has to pass before the
        // picture and the tap.
        visitor.Wait(100ms);
        const Bitmap loading = world.Runtime.Stage.TakePicture();
        TapBelow();
        EXPECT_EQ(touchesBelow, blocks ? 0 : 1);
        GlobalUIController::HideLoadingLayer();
        visitor.Wait(100ms);
        // The picture taken under the layer differs from the one without it just when the layer
        // was meant to be seen.
        EXPECT_EQ(loading != world.Runtime.Stage.TakePicture(), isVisible);
        TapBelow();
        EXPECT_EQ(touchesBelow, blocks ? 1 : 2);
    }
    // No time passes between the two calls, so the layer never comes up and the tap raises the
    // count from 2 to 3.
    GlobalUIController::ShowLoadingLayer();
    GlobalUIController::HideLoadingLayer();
    TapBelow();
    EXPECT_EQ(touchesBelow, 3);
}

TEST_F(GlobalUITest, OnlyGrownUpsPassTheGate) {
    // Goes through the gate once and hands over the ages recorded since the last time. Emptying
    // the list keeps one year's answer out of the next comparison.
    const auto answer = [&](const std::string& year) {
        visitor.Wait(300ms);
        visitor.Tap("Year");
        visitor.Type(year);
        visitor.Tap("OK");
        visitor.Wait(1s);
        EXPECT_FALSE(visitor.Sees("OK"));
        return std::exchange(asker->Ages, {});
    };
    // It is 2026.
    for (const auto& [year, isAdult] : {std::pair("2009", false),
                                        {"2008", true},
                                        {"1875", false},
                                        {"1876", true},
                                        {"198", false},
                                        {"19a8512", true},
                                        {"", false}}) {
        // The limits are 18 and 150 years: 2026 - 2008 = 18 passes and 17 does not, 2026 - 1876 =
        // 150 passes and 151 does not. "19a8512" passes as 1985, without the letter and cut to
        // four digits. Too short or empty input is refused, but it is answered all the same.
        GlobalUIController::GenericAgeRequest(Receiver(asker, &Asker::OnAge));
        EXPECT_THAT(answer(year), ElementsAre(isAdult)) << year;
    }
    GlobalUIController::GenericAgeRequest(Receiver(asker, &Asker::OnAge));
    // Two requests share one gate, and a single year answers both. Here an earlier asker is kept,
    // whereas a later alert forgets him.
    GlobalUIController::GenericAgeRequest(Receiver(asker, &Asker::OnAge));
    EXPECT_THAT(answer("1980"), ElementsAre(true, true));
    GlobalUIController::GenericAgeRequest(Receiver(asker, &Asker::OnAge));
    visitor.Wait(300ms);
    visitor.Tap("Close");
    EXPECT_THAT(asker->Ages, ElementsAre(false));
}

TEST_F(GlobalUITest, CountriesHaveNamesInEveryLanguage) {
    const std::vector<CountryDetail>& countries = CountryList::Instance()->GetCountries();
    const auto germany = std::ranges::find(countries, "DE", &CountryDetail::alpha2Code);
    // Stops the test before the end of the list could be read as a country.
    ASSERT_NE(germany, countries.end());
    EXPECT_EQ(germany->GetName(ELanguage::fr), "Allemagne");
    EXPECT_EQ(germany->GetName(ELanguage::en), "Germany");
    // A name of nothing but blanks counts as missing, and the English one takes its place.
    EXPECT_EQ(CountryDetail("Germany", "DE", {{"fr", " "}}).GetName(ELanguage::fr), "Germany");
    world.Line.IsDown = true;
    world.Hook.Reset();
    world.Wait(20s);
    // The list is asked for anew after the reset; the reference and the iterator from above belong
    // to the time before it. Without a connection it is empty.
    EXPECT_THAT(CountryList::Instance()->GetCountries(), IsEmpty());
}

TEST(GlobalUI, TheLoadingRingHasTheColourOfTheEdition) {
    for (const auto& [product, color] :
         {std::pair("Zenda Molarix", Color::Rgb(0xfcb61c)), {"Zenda Molarix Adults", Colors::White}}) {
        Sim::World world({.Edition = product});
        world.Wait(5s);
        GlobalUIController::ShowLoadingLayer();
        world.Wait(100ms);
        const auto rings = GlobalUIController::Instance()->Object().GetBelow<LoadingRing>();
        // Guards the access to rings[0] and makes sure that there is no second ring in the layer.
        ASSERT_EQ(rings.size(), 1u);
        // Child 0 is the image that the ring puts below itself when it is created; it carries the
        // colour.
        EXPECT_EQ(rings[0]->Object().Child(0).Get<Image>()->Tint, color) << product;
    }
}

TEST(GlobalUI, AdultsPassTheGateAndReadPlainLetters) {
    // Tells which font face draws a plain "a". Faces are only compared by address, since the first
    // world is gone by the time of the comparison.
    const auto present = [] { return Fonts::Installed().FaceFor(U'a', false, false).Face; };
    std::optional<Sim::World> world(std::in_place);
    const FontFace* childrens = present();
    world.reset();
    world.emplace(Sim::WorldOptions{.Edition = "Zenda Molarix Adults"});
    EXPECT_NE(present(), childrens);
    Asker& asker = world->Runtime.Scene.Build(nullptr, [](GameObject& root) -> Asker& { return root.Add<Asker>(); });
    GlobalUIController::GenericAgeRequest(Receiver(&asker, &Asker::OnAge));
    // No time passes after the request, so the answer must have come within the call itself.
    EXPECT_THAT(asker.Ages, ElementsAre(true));
}

}  // namespace
}  // namespace App
