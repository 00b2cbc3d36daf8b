/*
 * Checks how touches, keys, the wheel and window events reach the widgets. Events are raised on
 * the runtime's screen, by hand or through a Visitor that taps what it finds there. Touches raised
 * by hand are taken up when a frame runs, so RunFrame has to come between raising and checking.
 * Widgets answer into one list of strings, which Said empties as it hands it over, so each check
 * sees only what came since the last. The later tests cover FindFaults, FindHiddenTexts and the
 * way through a form by keys.
 */
#include "engine/ui/Input.h"

#include <SDL2/SDL.h>
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <cstdlib>
#include <map>

#include "engine/graphics/Camera.h"
#include "engine/graphics/MayLeaveScreen.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/ui/BackKey.h"
#include "engine/ui/Group.h"
#include "engine/ui/Look.h"
#include "engine/ui/Mask.h"
#include "engine/ui/PageStack.h"
#include "engine/ui/PageStrip.h"
#include "engine/ui/Runtime.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Sender.h"
#include "engine/ui/Stack.h"
#include "engine/ui/Visitor.h"

namespace Engine {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::SizeIs;

class InputTest : public testing::Test {
protected:
    InputTest() : canvas(AddCanvas()) {}

    Canvas& AddCanvas() {
        return runtime.Scene.Build(nullptr, [](GameObject& root) -> Canvas& { return root.Add<Canvas>(); });
    }
    Button& AddButton(Ground ground, const Place& at, std::string text) {
        Button& button = PutButton(ground, at, text);
        button.Clicked.Add(&runtime.Scene, [this, text] { said.push_back(text); });
        return button;
    }
    // Raises one raw touch and runs no frame, so several can pile up before the input looks at
    // them.
    void Touch(TouchPhase phase, Vector2 point, std::int64_t finger = 1) {
        runtime.Screen.Touched.Raise({finger, phase, point});
    }
    void RunFrame() {
        const std::int64_t frame = runtime.Loop.FrameCount();
        runtime.Loop.RunUntil([&] { return runtime.Loop.FrameCount() > frame; });
    }
    // Leaves the list empty, so a bare call drops what has been said so far.
    std::vector<std::string> Said() { return std::exchange(said, {}); }

    // Stands before the runtime and so outlives it: members go in reverse order, and components
    // and listeners in the scene write here.
    std::vector<std::string> said;
    Runtime runtime{{.VirtualTime = true, .Seed = 1}, {.Width = 1920, .Height = 1080, .IsHidden = true}};
    Canvas& canvas;
    Visitor visitor;
};

TEST_F(InputTest, ADragCountsFromWhereTheFingerWentDown) {
    TouchArea& area = canvas.Put<TouchArea>(Fill());
    std::vector<Vector2> way;
    const auto follow = [&way](const Finger& finger) { way.push_back(finger.Position); };
    area.DragBegan.Add(&runtime.Scene, follow);
    area.Dragged.Add(&runtime.Scene, follow);
    Touch(TouchPhase::Began, {100, 100});
    // The move comes before any frame has run. The drag still begins at {100, 100} and the move is
    // told after that, so whoever follows it loses nothing of the way.
    Touch(TouchPhase::Moved, {500, 300});
    RunFrame();
    RunFrame();
    EXPECT_THAT(way, ElementsAre(Vector2(100, 100), Vector2(500, 300)));
}

TEST_F(InputTest, AFingerHasOnePhaseInAFrame) {
    const auto phases = [&] {
        RunFrame();
        std::vector<std::pair<TouchPhase, float>> seen;
        for (const Finger& finger : runtime.Input.Fingers()) seen.emplace_back(finger.Phase, finger.Movement.X);
        return seen;
    };
    // Five events wait for the next frames. The first frame takes the Began alone; the second
    // joins both moves and the end into one Ended that went from 10 to 30, hence 20; the third
    // sees the finger come down anew.
    Touch(TouchPhase::Began, {10, 10});
    Touch(TouchPhase::Moved, {15, 10});
    Touch(TouchPhase::Moved, {25, 10});
    Touch(TouchPhase::Ended, {30, 10});
    Touch(TouchPhase::Began, {100, 10});
    EXPECT_THAT(phases(), ElementsAre(std::pair(TouchPhase::Began, 0)));
    EXPECT_THAT(phases(), ElementsAre(std::pair(TouchPhase::Ended, 20)));
    EXPECT_THAT(phases(), ElementsAre(std::pair(TouchPhase::Began, 0)));
    Touch(TouchPhase::Began, {500, 500}, 2);
    EXPECT_THAT(phases(), ElementsAre(std::pair(TouchPhase::Moved, 0), std::pair(TouchPhase::Began, 0)));
    Touch(TouchPhase::Cancelled, {100, 10});
    Touch(TouchPhase::Ended, {500, 500}, 2);
    EXPECT_EQ(phases().size(), 2u);
    EXPECT_THAT(phases(), IsEmpty());
}

TEST_F(InputTest, TheTopmostThatCatchesTouchesWins) {
    AddButton(canvas, At(Anchor::Center, {}, {400, 200}), "Below");
    const Vector2 middle{960, 540};
    visitor.TapAt(middle);
    EXPECT_THAT(Said(), ElementsAre("Below"));
    Canvas& upper = AddCanvas();
    // Nearly see-through, yet it keeps touches off what lies below. Its faintness lets nothing
    // through; clearing CatchesTouches does.
    Image& sheet = upper.Put<Image>(Fill(), Palette::Paper.WithAlpha(0.1f));
    visitor.TapAt(middle);
    EXPECT_THAT(Said(), IsEmpty());
    sheet.CatchesTouches = false;
    visitor.TapAt(middle);
    EXPECT_THAT(Said(), ElementsAre("Below"));
    Button& above = AddButton(upper, At(Anchor::Center, {}, {400, 200}), "Above");
    visitor.TapAt(middle);
    EXPECT_THAT(Said(), ElementsAre("Above"));
    above.IsInteractable = false;
    visitor.TapAt(middle);
    EXPECT_THAT(Said(), IsEmpty()) << "one that rests still keeps touches off";
    upper.OrderInLayer = -1;
    visitor.TapAt(middle);
    EXPECT_THAT(Said(), ElementsAre("Below"));
    canvas.CatchesTouches = false;
    above.IsInteractable = true;
    visitor.TapAt(middle);
    EXPECT_THAT(Said(), ElementsAre("Above"));
    canvas.CatchesTouches = true;
    // Later names lie above earlier ones, so the upper canvas wins in spite of its order of -1.
    runtime.Stage.SortingLayers = {"Default", "Popups"};
    upper.SortingLayer = "Popups";
    visitor.TapAt(middle);
    EXPECT_THAT(Said(), ElementsAre("Above")) << "layers count more than the order";
}

TEST_F(InputTest, GroupsSwitchOffOrLetThroughAllThatIsInThem) {
    Box& page = canvas.Put<Box>(Fill());
    AddButton(page, At(Anchor::Center, {}, {400, 200}), "Play");
    Group& group = page.Object().Add<Group>();
    // A group that is switched off still swallows the touch, while one that does not catch touches
    // is passed over together with its button: ObjectAt then finds nothing at all.
    group.IsInteractable = false;
    visitor.Tap("Play");
    EXPECT_THAT(Said(), IsEmpty());
    group.IsInteractable = true;
    group.CatchesTouches = false;
    EXPECT_EQ(runtime.Input.ObjectAt({960, 540}), nullptr);
}

TEST_F(InputTest, AFingerThatLeavesOrIsTakenAwayDoesNotClick) {
    Button& button = AddButton(canvas, At(Anchor::Center, {}, {400, 200}), "Play");
    button.Pressed.Add(&button, [this] { said.emplace_back("pressed"); });
    button.Released.Add(&button, [this] { said.emplace_back("released"); });
    button.Exited.Add(&button, [this] { said.emplace_back("left"); });
    // The button reaches 100 up and down from its middle, so 400 leaves it: it is released without
    // a click. The 50 sideways further on stay within its 200 and do click.
    visitor.DragFrom({960, 540}, {0, 400});
    EXPECT_THAT(Said(), ElementsAre("pressed", "left", "released"));
    visitor.DragFrom({960, 540}, {50, 0});
    EXPECT_THAT(Said(), ElementsAre("pressed", "released", "Play"));
    Touch(TouchPhase::Began, {960, 540});
    RunFrame();
    Touch(TouchPhase::Cancelled, {960, 540});
    RunFrame();
    EXPECT_THAT(Said(), ElementsAre("pressed", "released"));
    Touch(TouchPhase::Began, {960, 540});
    RunFrame();
    // A button switched off under the finger is told nothing more, not even Released. Whoever
    // undoes in Released what Pressed began cannot count on it here.
    button.Object().SetActive(false);
    Touch(TouchPhase::Ended, {960, 540});
    RunFrame();
    EXPECT_THAT(Said(), ElementsAre("pressed"));
}

TEST_F(InputTest, NoFingerOutlastsTheWindow) {
    AddButton(canvas, At(Anchor::Center, {}, {400, 200}), "Play");
    Touch(TouchPhase::Began, {960, 540}, 1);
    RunFrame();
    // No frame runs before the window goes away, so this touch is still waiting while the first is
    // already held. Both have to be forgotten, the waiting one too.
    Touch(TouchPhase::Began, {100, 100}, 2);
    runtime.Screen.Shown.Raise(false);
    runtime.Screen.Shown.Raise(true);
    RunFrame();
    RunFrame();
    RunFrame();
    EXPECT_THAT(runtime.Input.Fingers(), IsEmpty()) << "nobody may ever tell that they have gone";
    Touch(TouchPhase::Moved, {960, 540}, 1);
    Touch(TouchPhase::Ended, {960, 540}, 1);
    RunFrame();
    EXPECT_THAT(Said(), IsEmpty());
    visitor.Tap("Play");
    EXPECT_THAT(Said(), ElementsAre("Play"));
}

TEST_F(InputTest, AButtonInAListLetsTheListScroll) {
    ScrollView& list = canvas.Put<ScrollView>(At(Anchor::Center, {}, {600, 500}));
    // Ten rows of 100 make 1000 of content in a view of 500, which leaves 500 to scroll.
    list.Content().Object().Add<Stack>(Stack::Way::Down, 0.0f).FitsContent = true;
    for (int i = 1; i <= 10; ++i) AddButton(list.Content(), Along(Anchor::Top, 100), std::to_string(i));
    RunFrame();
    EXPECT_EQ(list.LargestOffset(), Vector2(0, 500));
    visitor.Drag("4", {0, 250}, 1s);
    EXPECT_THAT(Said(), IsEmpty());
    EXPECT_NEAR(list.GetOffset().Y, 250, 30);
    // About 250 plus 300 would pass the end at 500 even without the speed of the flick; the offset
    // still stops there.
    visitor.DragFrom({960, 400}, {0, 300}, 100ms);
    visitor.Wait(3s);
    EXPECT_EQ(list.GetOffset(), Vector2(0, 500)) << "a flick goes to the end and no further";
    EXPECT_FALSE(list.IsMoving());
    visitor.Tap("10");
    EXPECT_THAT(Said(), ElementsAre("10"));
    EXPECT_FALSE(visitor.Sees("1")) << "it is above the view";
    list.ScrollTo({}, 0.5f);
    visitor.Wait(600ms);
    visitor.Tap("1");
    EXPECT_THAT(Said(), ElementsAre("1"));
    const auto turnWheel = [&](Vector2 position, float notchesUp) {
        runtime.Screen.WheelTurned.Raise({position, notchesUp});
        RunFrame();
    };
    // Negative notches turn downwards. Two of them make 400, so one is worth 200; the third is
    // turned at x = 20, left of the list that begins at 660, and does nothing to it.
    turnWheel({960, 400}, -1);
    turnWheel({960, 400}, -1);
    turnWheel({20, 400}, 1);
    visitor.Wait(300ms);
    EXPECT_EQ(list.GetOffset(), Vector2(0, 400)) << "two notches of the wheel, and one beside the list";
    list.SetOffset({});
    list.SetEnabled(false);
    visitor.DragFrom({960, 400}, {0, 300});
    turnWheel({960, 400}, -1);
    EXPECT_EQ(list.GetOffset(), Vector2());
}

TEST_F(InputTest, WhatGoesUnderTheFingerLetsGoOfIt) {
    ScrollView& list = canvas.Put<ScrollView>(Part({{0, 0}, {0.5f, 1}}));
    list.SetContentSize({0, 5000});
    PageStrip& strip = canvas.Put<PageStrip>(Part({{0.5f, 0}, {0.5f, 1}}));
    strip.AddPage();
    strip.AddPage();
    // Both widgets are dragged and then switched off before the finger ends, so they do not see
    // the end of their drag. They must drop the finger by themselves, or they would still hold it
    // once they are switched on again.
    for (const auto& [widget, point] : {std::pair<TouchArea*, Vector2>(&list, {500, 500}), {&strip, {1500, 500}}}) {
        Touch(TouchPhase::Began, point);
        RunFrame();
        Touch(TouchPhase::Moved, point + Vector2(-100, 100));
        RunFrame();
        widget->Object().SetActive(false);
        Touch(TouchPhase::Ended, point);
        RunFrame();
        widget->Object().SetActive(true);
    }
    list.ScrollTo({0, 1000}, 0.5f);
    strip.ChangeEnded.Add(&strip, [this](int page) { said.push_back(std::to_string(page)); });
    strip.GoToPage(1);
    visitor.Wait(2s);
    EXPECT_EQ(list.GetOffset().Y, 1000);
    EXPECT_THAT(Said(), ElementsAre("1"));

    // A row that closes its list as soon as the finger lets go of it to scroll.
    Button& row = AddButton(list.Content(), At(Anchor::Top, {0, -1200}, {400, 100}), "Row");
    // The row is released in the midst of the list's taking over the finger, so the list has to
    // bear being destroyed while it handles a drag. The row at 1200 is in view because the list
    // stands at 1000.
    row.Released.Add(&row, [&] { list.Object().Destroy(); });
    visitor.Drag("Row", {0, 300});
    EXPECT_FALSE(visitor.Sees("Row"));
}

TEST_F(InputTest, AListFollowsTheSizeOfItsView) {
    ScrollView& list = canvas.Put<ScrollView>(Fill());
    list.SetContentSize({0, 1500});
    EXPECT_EQ(list.LargestOffset().Y, 420);
    // The limit is the content less the height of the view: 1500 - 1080 = 420. Afterwards it is
    // 60, so the view has become 1440 units high: the canvas keeps its 1920 units across, and 1080
    // pixels turn into 1080 * 1920 / 1440.
    runtime.Screen.Resize(1440, 1080);
    RunFrame();
    EXPECT_EQ(list.LargestOffset().Y, 60);
}

TEST_F(InputTest, PagesFollowTheSwipeOneAtATime) {
    PageStrip& strip = canvas.Put<PageStrip>(Fill());
    for (int i = 1; i <= 4; ++i) strip.AddPage().Put<Label>(Fill(), "Page " + std::to_string(i), Texts::Title);
    strip.ChangeBegan.Add(&strip, [&](int page) { said.push_back("to " + std::to_string(page)); });
    strip.ChangeEnded.Add(&strip, [&](int page) { said.push_back("at " + std::to_string(page)); });
    // SetPage jumps and tells nothing; GoToPage and swipes travel and tell both the beginning and
    // the end.
    strip.SetPage(1);
    EXPECT_TRUE(visitor.Sees("Page 2"));
    EXPECT_THAT(Said(), IsEmpty());
    visitor.DragFrom({1800, 500}, {-1700, 0}, 100ms);
    visitor.WaitFor("Page 3");
    visitor.Wait(2s);
    EXPECT_THAT(Said(), ElementsAre("to 2", "at 2")) << "however quick the swipe";
    // Moves 200 of 1920 in two seconds, so the strip goes back. Whatever it tells on the way is
    // dropped below by the bare Said.
    visitor.DragFrom({1800, 500}, {-200, 0}, 2s);
    visitor.Wait(2s);
    EXPECT_EQ(strip.GetPage(), 2) << "too short and too slow";
    Said();
    strip.GoToPage(0);
    visitor.Wait(2s);
    EXPECT_THAT(Said(), ElementsAre("to 0", "at 0"));
    visitor.DragFrom({200, 500}, {1500, 0});
    visitor.Wait(2s);
    EXPECT_TRUE(visitor.Sees("Page 1"));

    strip.SetPage(2);
    strip.SwipedOut.Add(&strip, [&] { said.emplace_back("out"); });
    Said();
    // The first swipe leads from page 2 to 3. The second has no page to go to: the strip tells 3
    // as its goal again, then SwipedOut, and comes to rest where it was.
    for (int i = 0; i < 2; ++i) {
        visitor.DragFrom({1800, 500}, {-1700, 0}, 100ms);
        visitor.Wait(2s);
    }
    EXPECT_THAT(Said(), ElementsAre("to 3", "at 3", "to 3", "out", "at 3")) << "the last page is seen first";
}

TEST_F(InputTest, ChoicesTellTheirChanges) {
    Toggle& toggle = PutSwitch(canvas, At(Anchor::Top, {0, -20}, {180, 96}));
    toggle.Object().Name = "Switch";
    toggle.Changed.Add(&toggle, [&](bool isOn) { said.emplace_back(isOn ? "on" : "off"); });
    visitor.Tap("Switch");
    // Set tells a change just as a tap does, but only when there is one: the switch is on already,
    // so this says nothing.
    toggle.Set(true);
    toggle.Set(false);
    EXPECT_THAT(Said(), ElementsAre("on", "off"));

    Slider& slider = PutSlider(canvas, At(Anchor::Center, {}, {1080, 80}), {.Low = 2, .High = 5, .IsWhole = true}, 2);
    slider.Changed.Add(&slider, [&](float value) { said.push_back(std::to_string(static_cast<int>(value))); });
    // The slider reaches from 420 to 1500, so 1110 is about 0.64 of the way: 2 + 0.64 * 3 = 3.9,
    // which rounds to 4. The drag starts on that value, so it says nothing until 5, and past the
    // right end it is held there.
    visitor.TapAt({960 + 150, 540});
    visitor.DragFrom({960 + 150, 540}, {600, 300});
    EXPECT_THAT(Said(), ElementsAre("4", "5"));

    DropDown& languages =
        PutDropDown(canvas, At(Anchor::Bottom, {0, 20}, {500, 100}), {"English", "Deutsch", "日本語"});
    languages.Changed.Add(&languages, [&](int choice) { said.push_back(languages.GetOptions()[choice].Text()); });
    visitor.Tap("English");
    visitor.Tap("Deutsch");
    visitor.Tap("Deutsch");
    EXPECT_TRUE(languages.IsOpen());
    visitor.TapAt({100, 1000});
    EXPECT_FALSE(languages.IsOpen());
    // Would say "left" if the key got past the open list.
    canvas.Object().Add<BackKey>().Pressed.Add(&canvas, [this] { said.emplace_back("left"); });
    visitor.Tap("Deutsch");
    visitor.Press(KeyCode::Back);
    EXPECT_FALSE(languages.IsOpen()) << "before its page";
    EXPECT_THAT(Said(), ElementsAre("Deutsch"));
}

TEST_F(InputTest, TheBackKeyFirstEndsTyping) {
    InputField& field = PutInputField(canvas, At(Anchor::Center, {}, {600, 100}), "Name");
    runtime.Input.BackPressed.Add(&field, [this] { said.emplace_back("down"); });
    runtime.Input.BackReleased.Add(&field, [this] { said.emplace_back("up"); });
    visitor.Tap("Name");
    EXPECT_TRUE(field.IsFocused());
    // Raised by hand, so that the state between going down and coming up can be checked. The field
    // uses up the press, and BackPressed stays silent.
    runtime.Screen.KeyPressed.Raise({KeyCode::Back, true});
    EXPECT_FALSE(field.IsFocused());
    EXPECT_THAT(Said(), IsEmpty());
    runtime.Screen.KeyPressed.Raise({KeyCode::Back, false});
    Said();
    visitor.Press(KeyCode::Back);
    EXPECT_THAT(Said(), ElementsAre("down", "up"));
}

TEST_F(InputTest, TheBackKeyReachesOnlyTheTopmostPage) {
    PageStack& pages = canvas.Put<PageStack>(Fill());
    pages.Left.Add(&pages, [this] { said.emplace_back("left"); });
    const auto show = [this](const char* text) {
        return [this, text](Box& page) { AddButton(page, At(Anchor::Center, {}, {400, 100}), text); };
    };
    pages.Open(show("Menu"));
    pages.Open(show("Settings"));
    pages.OpenOver([](Box& sheet) { sheet.Put<Image>(Fill(200), Palette::Paper).Put<Label>(Fill(), "Really?"); });
    EXPECT_FALSE(visitor.Sees("Menu"));
    // Counts the buttons of Menu and Settings: the page that is out of sight is kept, not
    // destroyed.
    EXPECT_THAT(pages.Top().Object().Parent()->GetBelow<Button>().size(), 2u);
    // Another layer is asked first, wherever its canvas stands in the tree.
    Canvas& alert = AddCanvas();
    alert.OrderInLayer = 5;
    alert.Object().Add<BackKey>().Pressed.Add(&alert, [&] { alert.Object().Destroy(); });

    // Each press goes to one receiver: first the alert, then the sheet, then Settings. On the last
    // page Back closes nothing and Left is told instead; CloseAll takes that page too.
    visitor.Press(KeyCode::Back);
    EXPECT_TRUE(visitor.Sees("Really?"));
    visitor.Press(KeyCode::Back);
    EXPECT_FALSE(visitor.Sees("Really?"));
    visitor.Tap("Settings");
    visitor.Press(KeyCode::Back);
    visitor.Tap("Menu");
    visitor.Press(KeyCode::Back);
    EXPECT_THAT(Said(), ElementsAre("Settings", "Menu", "left"));
    EXPECT_TRUE(visitor.Sees("Menu"));
    pages.CloseAll();
    EXPECT_EQ(pages.Count(), 0u);
}

TEST_F(InputTest, PagesMaySlide) {
    PageStack& pages = canvas.Put<PageStack>(Fill());
    pages.SlideSeconds = 0.5f;
    const auto show = [this](const char* text) {
        return [this, text](Box& page) { AddButton(page, At(Anchor::Center, {}, {400, 100}), text); };
    };
    const Box& menu = pages.Open(show("Menu"));
    pages.Open(show("Settings"));
    visitor.Wait(250ms);
    EXPECT_LT(menu.GetPosition().X, -500);
    EXPECT_GT(pages.Top().GetPosition().X, 100);
    // Pressed halfway through the slide, when neither Back nor touches are taken: Settings is
    // still on top when its button is tapped later on.
    visitor.Press(KeyCode::Back);
    visitor.Tap("Settings");
    EXPECT_THAT(Said(), IsEmpty()) << "it is not there yet";
    visitor.Wait(500ms);
    visitor.Tap("Settings");
    EXPECT_FALSE(menu.Object().IsActive());

    // A Ref turns empty when its object is destroyed. It shows that the closing page lives on
    // while it slides out and is gone afterwards.
    const Ref<GameObject> settings = pages.Top().Object();
    visitor.Press(KeyCode::Back);
    EXPECT_TRUE(settings);
    EXPECT_LT(menu.GetPosition().X, -500) << "it comes back from where it has gone";
    visitor.Wait(600ms);
    EXPECT_FALSE(settings);
    visitor.Tap("Menu");
    EXPECT_THAT(Said(), ElementsAre("Settings", "Menu"));
    // Whoever is quicker than the slide.
    pages.Open(show("Settings"));
    // Calls from code, unlike the Back key, are not turned away during a slide. Whatever was under
    // way, just the last page may be left in view.
    pages.Close();
    pages.Open(show("Account"));
    visitor.Wait(600ms);
    EXPECT_THAT(visitor.Texts(), ElementsAre("Account"));
}

TEST_F(InputTest, KeysAreSilentWhileHeldAndWhileSomebodyTypes) {
    runtime.Input.KeyPressed.Add(&canvas,
                                 [this](KeyCode key) { said.push_back(key == KeyCode::Space ? "space" : "?"); });
    const auto press = [this](KeyCode key, bool isDown) { runtime.Screen.KeyPressed.Raise({key, isDown}); };
    press(KeyCode::Up, true);
    press(KeyCode::Up, true);
    press(KeyCode::Space, true);
    InputField& field = PutInputField(canvas, At(Anchor::Center, {}, {600, 100}), "Name");
    field.Focus();
    press(KeyCode::W, true);
    // Typing keeps the key silent, but its release still counts, so Space is told again when it
    // next goes down. Up was not let go of in the meantime and stays silent.
    press(KeyCode::Space, false);
    runtime.Input.SetFocus(nullptr);
    press(KeyCode::Up, true);
    press(KeyCode::Space, true);
    EXPECT_THAT(Said(), ElementsAre("?", "space", "space"));
}

TEST_F(InputTest, WhatIsShownFollowsTheLanguage) {
    std::map<std::string, std::string, std::less<>> texts{{"_Play", "Play"}, {"_Hello", "Hi %NAME%, %NAME%!"}};
    runtime.Vocabulary.Use([&](std::string_view key) { return texts.find(key)->second; });
    Button& play = AddButton(canvas, At(Anchor::Top, {}, {400, 100}), "x");
    play.Caption->SetText(Key("_Play"));
    PutInputField(canvas, At(Anchor::Bottom, {}, {600, 100}), Key("_Play"));
    // A name may look like a tag or like a mark: it is only a name.
    Label& label = canvas.Put<Label>(At(Anchor::Center, {}, {900, 100}), Key("_Hello").With("%NAME%", "<b>%NAME%"));
    EXPECT_TRUE(visitor.Sees("Play"));
    // As many letters as the literal has characters: "<b>" is not taken for a tag, and the %NAME%
    // within the name is not replaced a second time.
    EXPECT_EQ(TextLayout(label.GetText(), {}).Letters().size(), std::string_view("Hi <b>%NAME%, <b>%NAME%!").size());
    const float width = label.WidthOfOneLine();
    // Texts made from a Key are looked up anew, with nothing set again. Caption and placeholder
    // both become "Spiel", and the label shrinks from a greeting with the name twice to the name
    // alone.
    runtime.Vocabulary.Use([](std::string_view key) { return key == "_Play" ? "Spiel" : "%NAME%"; });
    EXPECT_FALSE(visitor.Sees("Play"));
    EXPECT_EQ(std::ranges::count(visitor.Texts(), "Spiel"), 2);
    EXPECT_LT(label.WidthOfOneLine(), width);
}

// Writes down what happens to the whole app.
class Witness final : public Component {
public:
    explicit Witness(std::vector<std::string>& said) : said(said) {}
    void OnFocus(bool hasFocus) override { said.emplace_back(hasFocus ? "focus" : "no focus"); }
    void OnPause(bool isPaused) override { said.emplace_back(isPaused ? "pause" : "resume"); }
    void OnQuit() override { said.emplace_back("quit"); }

private:
    // Held by reference, so the list has to outlive the component.
    std::vector<std::string>& said;
};

TEST_F(InputTest, ComponentsHearWhatHappensToTheWindow) {
    canvas.Object().Add<Witness>(said);
    runtime.Screen.Shown.Raise(true);
    runtime.Screen.Shown.Raise(false);
    const Duration before = runtime.Loop.GameTime();
    // Time passes for the loop, but the game's clock stands still as long as the window is away.
    runtime.Loop.RunFor(1s);
    EXPECT_EQ(runtime.Loop.GameTime(), before);
    runtime.Screen.Shown.Raise(true);
    runtime.Screen.CloseRequested.Raise();
    EXPECT_THAT(Said(), ElementsAre("focus", "no focus", "pause", "resume", "focus", "quit"));
}

TEST(RuntimeTest, RestsOnceAnotherEditionHasTakenOver) {
    // Must be set before the runtime starts SDL. They let a window that is not hidden run without
    // a screen or sound, and stay set for the rest of the process.
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    Runtime runtime({.VirtualTime = true, .Seed = 1}, {.Width = 200, .Height = 100});
    // Puts a window event into SDL's own queue, gives the loop 100 ms to take it up and answers
    // whether the loop is paused then.
    const auto happen = [&runtime](SDL_WindowEventID id) {
        SDL_Event event{};
        event.type = SDL_WINDOWEVENT;
        event.window.event = id;
        SDL_PushEvent(&event);
        runtime.Loop.RunFor(100ms);
        return runtime.Loop.IsPaused();
    };
    happen(SDL_WINDOWEVENT_FOCUS_GAINED);
    runtime.Phone.HoldAwake();  // as in a round
    // Starting the other edition makes the next loss of focus a pause, which lets the screen sleep
    // in spite of HoldAwake. Once the focus is back, the hold is in force again, and a further
    // loss does not pause.
    runtime.Phone.StartEdition("paint");
    EXPECT_TRUE(happen(SDL_WINDOWEVENT_FOCUS_LOST));
    EXPECT_TRUE(SDL_IsScreenSaverEnabled()) << "a battery would run down";
    EXPECT_FALSE(happen(SDL_WINDOWEVENT_FOCUS_GAINED));
    EXPECT_FALSE(SDL_IsScreenSaverEnabled());
    EXPECT_FALSE(happen(SDL_WINDOWEVENT_FOCUS_LOST)) << "it is still looked at";
}

TEST_F(InputTest, AVisitorSaysWhatIsToBeSeen) {
    AddButton(canvas, At(Anchor::Center, {}, {400, 200}), "Play");
    // An act that throws nothing gives an empty string, which fails the checks for words in the
    // message.
    const auto failure = [&](auto act) -> std::string {
        try {
            act();
        } catch (const std::runtime_error& error) {
            return error.what();
        }
        return "";
    };
    EXPECT_THAT(failure([&] { visitor.Tap("Stop"); }), HasSubstr("Play"));
    EXPECT_THAT(failure([&] { visitor.WaitFor("Stop", 1s); }), HasSubstr("Play"));
    canvas.Put<Label>(At(Anchor::Top, {}, {400, 100}), "Only a text", Texts::Small);
    EXPECT_THAT(failure([&] { visitor.Tap("Only a text"); }), HasSubstr("cannot be touched"));
}

TEST_F(InputTest, FaultsOfAPageAreFound) {
    Label& label = canvas.Put<Label>(At(Anchor::Center, {}, {500, 60}), "A text that is fine", Texts::Body);
    AddButton(canvas, At(Anchor::Bottom, {0, 50}, {400, 120}), "Play");
    EXPECT_THAT(FindFaults(), IsEmpty());
    // Each fault is made by itself and undone before the next, so that Contains speaks of the new
    // one.
    label.GetBox().SetSize({200, 60});
    EXPECT_THAT(FindFaults(), Contains(HasSubstr("leaves its box")));
    label.GetBox().SetSize({500, 60});
    label.FitBetween(10, 20);
    EXPECT_THAT(FindFaults(), Contains(HasSubstr("too small to read")));
    label.FitBetween(28, 38);
    label.GetBox().SetPosition({1000, 0});
    EXPECT_THAT(FindFaults(), Contains(HasSubstr("leaves the screen")));
    label.GetBox().SetPosition({0, 0});
    Label& other = canvas.Put<Label>(At(Anchor::Center, {100, 10}, {500, 60}), "Another one", Texts::Body);
    EXPECT_THAT(FindFaults(), Contains(HasSubstr("runs into")));
    other.Object().Destroy();
    // Play covers -200 to 200 about the middle and Stop 100 to 500, so they share 100.
    Button& stop = AddButton(canvas, At(Anchor::Bottom, {300, 50}, {400, 120}), "Stop");
    EXPECT_THAT(FindFaults(), Contains(HasSubstr("runs into")));
    stop.Object().Destroy();
    Image& panel = PutPanel(canvas, At(Anchor::Right, {80, 0}, {200, 200}));
    EXPECT_THAT(FindFaults(), Contains(HasSubstr("cut off")));
    panel.GetBox().SetPlace(Fill(-100));
    panel.Object().MoveToBack();
    EXPECT_THAT(FindFaults(), IsEmpty()) << "a ground may be larger";
    GameObject& eye = canvas.GetScene().Build(nullptr, [](GameObject& root) { root.Add<Camera>(); });
    GameObject& cloud = eye.AddChild();
    // Two wide around 8.5, the cloud covers 7.5 to 9.5, and the edge of what the camera sees runs
    // through it. MayLeaveScreen excuses it without moving it.
    cloud.Transform.Position = {8.5f, 0, 10};
    cloud.Add<SpriteRenderer>(Shapes::Circle()).Size = Vector2(2, 2);
    EXPECT_THAT(FindFaults(), Contains(HasSubstr("cut off")));
    cloud.Add<MayLeaveScreen>();
    EXPECT_THAT(FindFaults(), IsEmpty()) << "it is on its way";
    AddCanvas().Put<Image>(Fill());
    EXPECT_THAT(FindFaults(), IsEmpty()) << "nobody sees them";
}

TEST_F(InputTest, TextsUnderPicturesAreFound) {
    Image& ground = canvas.Put<Image>(Fill(), Palette::Sky);
    Label& label = canvas.Put<Label>(At(Anchor::Center, {}, {700, 60}), "Up and down, left and right", Texts::Body);
    // 90 high and 100 away from the middle, it begins at 55, clear of the label that ends at 30.
    // Moved onto the label it hides part of the text, although it catches no touches.
    Image& hand = canvas.Put<Image>(At(Anchor::Center, {0, 100}, {90, 90}), Shapes::Circle(), Palette::Paper);
    hand.CatchesTouches = false;
    EXPECT_THAT(FindHiddenTexts(), IsEmpty());
    hand.GetBox().SetPosition({20, 0});
    EXPECT_THAT(FindHiddenTexts(), ElementsAre(HasSubstr("Up and down")));
    hand.Object().Destroy();
    // Half-transparent ink on a ground of ink: a text can be hidden with nothing in front of it.
    label.Tint = Palette::Ink.WithAlpha(0.5f);
    ground.Tint = Palette::Ink;
    EXPECT_THAT(FindHiddenTexts(), SizeIs(1)) << "dark on dark";
    label.Tint = Color::Rgb(0x26336f);
    EXPECT_THAT(FindHiddenTexts(), ElementsAre(HasSubstr("hardly differs"))) << "as on a night sky";
    Box& list = canvas.Put<Box>(At(Anchor::Center, {}, {800, 400}));
    list.Object().Add<Mask>();
    // Reaches from -150 to 750 up and down, and the mask cuts it at 200. What is left covers the
    // whole label from -30 to 30, and a text that is covered entirely is no fault, unlike one
    // covered in part.
    list.Put<Image>(At(Anchor::Center, {0, 300}, {800, 900}), Palette::Paper);
    EXPECT_THAT(FindHiddenTexts(), IsEmpty()) << "it lies under another page, whose panel is half scrolled away";
}

TEST_F(InputTest, AFormIsFilledInWithoutAFinger) {
    InputField& name = PutInputField(canvas, At(Anchor::Center, {0, 300}, {600, 100}), "Name");
    InputField& email = PutInputField(canvas, At(Anchor::Center, {0, 150}, {600, 100}), "E-mail");
    Toggle& terms = PutCheckBox(canvas, At(Anchor::Center, {0, 0}, {600, 80}), "I agree");
    AddButton(canvas, At(Anchor::Center, {0, -150}, {400, 100}), "Cancel");
    Button& sender = AddButton(canvas, At(Anchor::Center, {0, -300}, {400, 100}), "Send");
    // Marks the button that Enter in the last field presses; Cancel comes earlier in the order and
    // must not be taken.
    sender.Object().Add<Sender>();

    visitor.Press(KeyCode::Tab);
    visitor.Type("Ada");
    visitor.Press(KeyCode::Tab);
    visitor.Type("ada@");
    visitor.Press(KeyCode::Tab);
    visitor.Press(KeyCode::Enter);
    EXPECT_TRUE(terms.IsOn());
    visitor.Press(KeyCode::Space);
    EXPECT_FALSE(terms.IsOn());
    visitor.Press(KeyCode::Space);
    visitor.Press(KeyCode::Tab, true);
    EXPECT_TRUE(email.IsFocused());
    visitor.Press(KeyCode::Tab, true);
    // Two steps backwards have led to the first field. Enter in a field that has another after it
    // leads there and sends nothing.
    visitor.Press(KeyCode::Enter);
    EXPECT_TRUE(email.IsFocused()) << "on to the next field";
    visitor.Type("x.org");
    sender.IsInteractable = false;
    visitor.Press(KeyCode::Enter);
    EXPECT_THAT(Said(), IsEmpty());
    sender.IsInteractable = true;
    email.Focus();
    visitor.Press(KeyCode::Enter);
    EXPECT_EQ(name.GetText() + " " + email.GetText(), "Ada ada@x.org");
    EXPECT_THAT(Said(), ElementsAre("Send"));
    visitor.Press(KeyCode::Tab);
    visitor.Press(KeyCode::Enter);
    EXPECT_FALSE(terms.IsOn()) << "after a refusal one goes on from the last field";
    visitor.Press(KeyCode::Tab);

    runtime.Scene.Build(nullptr, [&](GameObject& root) {
        Canvas& popup = root.Add<Canvas>();
        popup.OrderInLayer = 1;
        popup.Put<Image>(Fill(), Palette::Paper);
        AddButton(popup, At(Anchor::Center, {}, {400, 100}), "OK");
    });
    visitor.Press(KeyCode::Enter);
    EXPECT_THAT(Said(), IsEmpty()) << "what is covered is not pressed";
    // OK is all that can be reached now, so the second Tab comes back to it.
    visitor.Press(KeyCode::Tab);
    visitor.Press(KeyCode::Tab);
    visitor.Press(KeyCode::Enter);
    EXPECT_THAT(Said(), ElementsAre("OK")) << "what is covered is not reached";
}

TEST_F(InputTest, TabLeadsToAllThatCanBeUsed) {
    // The inner button fills the outer one but is switched off, so it neither gets a turn nor
    // counts as covering "New".
    AddButton(canvas, At(Anchor::Center, {}, {400, 400}), "New").Put<Button>(Fill()).Object().SetActive(false);
    Canvas& bar = AddCanvas();
    bar.OrderInLayer = 1;
    AddButton(bar, At(Anchor::TopRight, {}, {200, 100}), "Parents");
    // Two buttons on two canvases and three rounds: the third shows that Tab starts over after the
    // last.
    for (int i = 0; i < 3; ++i) {
        visitor.Press(KeyCode::Tab);
        visitor.Press(KeyCode::Enter);
    }
    EXPECT_THAT(Said(), ElementsAre("Parents", "New", "Parents"));
}

}  // namespace
}  // namespace Engine
