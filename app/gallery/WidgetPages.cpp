/*
 * Builds the sample pages on which the app's shared widgets can be seen and tried. Each builder
 * fills the box it is given with one widget or a small group, and the table at the end pairs the
 * builders with their titles. What has to react later is wired to Clicked while the page is built.
 * The tests find their way by the titles, labels and object names given here, so a changed name
 * has to be changed there too.
 */
#include "app/gallery/WidgetPages.h"

#include "app/shell/AgeGate.h"
#include "app/shell/BackButton.h"
#include "app/shell/BlinkAnimator.h"
#include "app/shell/DatePicker.h"
#include "app/shell/GenericPopupController.h"
#include "app/shell/LoadingRing.h"
#include "app/shell/SlideToggle.h"
#include "app/shell/TargetMark.h"
#include "app/shell/ToolTipSystem.h"
#include "app/shell/UIAnimator.h"
#include "app/shell/UITimeScroller.h"
#include "app/shell/Weather.h"
#include "engine/graphics/Pictures.h"
#include "engine/ui/Mask.h"
#include "engine/ui/PageStack.h"
#include "engine/ui/Stack.h"

namespace App {

namespace {

void BuildMessage(Box& page, GameObject& /*world*/) {
    // The barest popup: a text alone, without header, picture or labels of its own.
    page.Put<GenericPopupController>(Fill()).Show({.Text = Key("_ICR")});
}

// The popup with a header and both labels, so that two buttons have to share the room.
void BuildQuestion(Box& page, GameObject& /*world*/) {
    page.Put<GenericPopupController>(Fill()).Show({.Text = Key("_ServerResponse_Error_Generic"),
                                                   .Header = Key("_BundlePage_AgeGate_Header"),
                                                   .ConfirmLabel = Key("_CONFIRMBUTTON"),
                                                   .CancelLabel = Key("_GenericText_Cancel")});
}

void BuildPictureMessage(Box& page, GameObject& /*world*/) {
    page.Put<GenericPopupController>(Fill()).Show(
        {.Text = Key("_Text_MenuMessage_ToothbrushReminder_Alert_Kids"),
         .Header = Key("_Text_MenuMessage_ToothbrushReminder_Header_Alert"),
         .Picture = GetPicture("nubo/waving"),
         .ConfirmLabel = Key("_Text_MenuMessage_ToothbrushReminder_ContinueButton")});
}

void BuildAgeGate(Box& page, GameObject& /*world*/) {
    page.Put<AgeGate>(Fill()).Ask({});
}

void BuildDates(Box& page, GameObject& /*world*/) {
    using namespace std::chrono;
    Image& panel = PutPanel(page, At(Anchor::Center, {}, {800, 860}));
    // A fixed day, so that the picker opens on the same date in every run.
    panel.Put<DatePicker>(Fill(40)).Show(2026y / March / 14, {.AllowsFuture = false});
}

void BuildTimes(Box& page, GameObject& /*world*/) {
    Image& panel = PutPanel(page, At(Anchor::Center, {}, {700, 700}));
    // The name by which the drum's test finds it in the scene.
    panel.Put<UITimeScroller>(Fill(60)).Object().Name = "Time";
}

void BuildSwitches(Box& page, GameObject& /*world*/) {
    Image& panel = PutPanel(page, At(Anchor::Center, {}, {700, 700}));
    // The three switches hang from the top edge in steps of 150; at a height of 100 that leaves 50
    // between them.
    PutSlideToggle(panel, At(Anchor::Top, {0, -80}, {280, 100}), true).Object().Name = "Sound";
    PutSlideToggle(panel, At(Anchor::Top, {0, -230}, {280, 100}), false);
    // Wider than the others, as it carries words of its own, and in its own colours.
    PutSlideToggle(
        panel, At(Anchor::Top, {0, -380}, {400, 100}), true,
        {.OnText = "Player 1", .OffText = "Player 2", .OnColour = Palette::Leaf, .OffColour = Palette::Plum});
    panel.Put<LoadingRing>(At(Anchor::Bottom, {0, 50}, {110, 110}));
}

void BuildPages(Box& page, GameObject& /*world*/) {
    PageStack& pages = page.Put<PageStack>(Fill());
    pages.SlideSeconds = 0.3f;
    // The second page isn't built until Settings is tapped, and Back closes it again. The handlers
    // capture the PageStack itself and not the local name for it, so they stay good after this
    // function has returned.
    pages.Open([&pages](Box& first) {
        Image& panel = PutPanel(first, Fill(20));
        PutButton(panel, At(Anchor::Center, {}, {420, 130}), "Settings").Clicked.Add(&pages, [&pages] {
            pages.Open([&pages](Box& second) {
                Image& sheet = PutPanel(second, Fill(20), Palette::Plum);
                PutButton(sheet, At(Anchor::Center, {}, {420, 130}), "Back", Palette::Paper)
                    .Clicked.Add(&pages, [&pages] { pages.Close(); });
            });
        });
    });
}

void BuildWeather(Box& page, GameObject& /*world*/) {
    constexpr std::pair<Weather::Kind, Color> Kinds[] = {{Weather::Kind::Bubbles, Color::Rgb(0x57b8e8)},
                                                         {Weather::Kind::Rain, Color::Rgb(0x7fa3b8)},
                                                         {Weather::Kind::Snow, Color::Rgb(0x9ec4e0)}};
    // Left edge of the next panel as a share of the page: 0, then 1/3, then 2/3.
    float left = 0;
    for (const auto& [kind, color] : Kinds) {
        Image& panel = page.Put<Image>(Part({{left, 0}, {1.0f / 3, 1}}, 12), Shapes::Rounded(44), color);
        // The weather is put into the masked panel as its child, so that nothing falls outside the
        // rounded corners.
        panel.Object().Add<Mask>();
        panel.Put<Weather>(Fill(), kind);
        left += 1.0f / 3;
    }
}

void BuildMovements(Box& page, GameObject& /*world*/) {
    Box& rows = page.Put<Box>({.AnchorMin = Anchor::Left, .AnchorMax = Anchor::Right, .Size = {-40, 100}});
    rows.Object().Add<Stack>(Stack::Way::Rows, 60.0f).FitsContent = true;
    // Takes a plain function pointer, so the movements below can't capture anything; they get the
    // button's box as their argument.
    const auto put = [&](const char* name, void (*move)(Box&)) {
        // The stack arranges the cells, while the movements act on the button inside. Thus a
        // shaking or shrinking button doesn't push its neighbours about.
        Box& cell = rows.Put<Box>(At(Anchor::Center, {}, {360, 160}));
        Button& button = PutButton(cell, Fill(10), name, Palette::Sun);
        button.Clicked.Add(&button, [&button, move] { move(button.GetBox()); });
    };
    put("Shake", [](Box& box) { UIAnimator::Shake(box, {1, 0}, 0.5f, 10, 25); });
    put("Pop", [](Box& box) { UIAnimator::Pop(box, 0.6f, 0, 1.3f); });
    put("Bounce", [](Box& box) { UIAnimator::Bounce(box, {0, 1}, 1, 25); });
    // The button fills its cell less 10 on each side, 340 by 140, so the new size is visibly
    // smaller.
    put("Shrink", [](Box& box) { UIAnimator::ScaleToSize(box, {240, 110}, 0.5f); });
    put("Hide", [](Box& box) {
        box.Object().SetActive(false);
        // Brings the button back after a second; without it the page could show this only once.
        UIAnimator::DelayShow(box.Object(), 1, true);
    });
}

void BuildSigns(Box& page, GameObject& /*world*/) {
    Image& panel = PutPanel(page, At(Anchor::Center, {}, {700, 700}));
    PutNubo(panel, At(Anchor::Top, {0, -30}, {260, 240}));
    Slider& bar = PutProgressBar(panel, At(Anchor::Center, {0, 20}, {560, 50}));
    bar.SetValue(0.4f);
    // Set apart from the bar's value of 0.4, so that mark and filling can be told from each other.
    PutTargetMark(bar, 0.75f, Palette::Leaf);
    const Button& back = PutBackButton(panel, At(Anchor::BottomLeft, {70, 70}, {140, 140}));
    // The back button is shown from here through ShowBackButton, so the page needs both.
    PutButton(panel, At(Anchor::BottomRight, {-70, 75}, {340, 130}), "Way out", Palette::Sun)
        .Clicked.Add(&back, [&back] { ShowBackButton(back); });
}

void BuildTips(Box& page, GameObject& /*world*/) {
    Button& high = PutButton(page, At(Anchor::TopLeft, {30, -30}, {360, 120}), "Play", Palette::Leaf);
    // The tips' test looks up the explained button by this name.
    high.Object().Name = "Play";
    Button& low = PutIconButton(page, At(Anchor::BottomRight, {-30, 30}, {140, 140}), GetPicture("icons/star"));
    using Tips = ToolTipSystem;
    PutButton(page, At(Anchor::Center, {}, {420, 130}), "Explain", Palette::Sun).Clicked.Add(&high, [&high, &low] {
        // The steps are put together at each tap. The first names its shape, the second leaves it
        // at the default, and the last has neither target nor hole, for words that belong to
        // nothing on the page.
        Tips::ShowTooltip({
            {.Text = "Here the games begin. Choose one and brush your teeth with it!",
             .Target = high.GetBox(),
             .Shape = Tips::maskShape::SQUARE,
             .ShowPointer = true},
            {.Text = "And here are your stars.", .Target = low.GetBox(), .ShowPointer = true},
            {.Text = "Have fun!", .Shape = Tips::maskShape::NONE},
        });
    });
}

}  // namespace

std::span<const GalleryPage> WidgetPages() {
    // Static, because the span that is returned only points at the table. The order is that of
    // leafing, and a title should be seen on its own page alone, as the tests stop at the first
    // page that shows it.
    static constexpr GalleryPage Pages[] = {
        {"Message", BuildMessage},     {"Question", BuildQuestion}, {"Reminder", BuildPictureMessage},
        {"Age gate", BuildAgeGate},    {"Dates", BuildDates},       {"Times", BuildTimes},
        {"Switches", BuildSwitches},   {"Pages", BuildPages},       {"Weather", BuildWeather},
        {"Movements", BuildMovements}, {"Tips", BuildTips},         {"Signs", BuildSigns},
    };
    return Pages;
}

}  // namespace App
