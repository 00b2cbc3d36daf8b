/*
 * Builds the pages that show the interface: places, pictures, texts, buttons, choices, typing,
 * lists and fingers. A builder fills the box it is given, connects its handlers and returns; the
 * pieces live on in the page until the gallery destroys it. Handlers that capture by reference
 * name variables that are themselves references to such pieces, so they still work after the
 * builder has ended. A plain local captured that way would be gone by the first tap. None of these
 * pages puts anything into the world.
 */
#include <fmt/format.h>

#include <array>

#include "engine/gallery/Pages.h"
#include "engine/gallery/Samples.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Group.h"
#include "engine/ui/Mask.h"
#include "engine/ui/PageStrip.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Stack.h"

namespace Engine {

namespace {

// A coloured piece with a name.
Image& PutChip(Ground ground, const Place& at, std::string text, Color color) {
    // The words keep 14 away from the edge and take a size from 16 to 32, so one chip serves short
    // and long names.
    Image& chip = ground.Put<Image>(at, Shapes::Rounded(24), color);
    chip.Put<Label>(Fill(14), std::move(text), Texts::Centered).FitBetween(16, 32);
    return chip;
}

// Rows in the middle of the page.
Box& PutRows(Ground ground, float spacing = 24) {
    // The box is anchored to both sides, so its width is relative: 40 less than the page. The
    // height of 100 is just a start, as the stack fits it to the rows.
    Box& rows = ground.Put<Box>({.AnchorMin = Anchor::Left, .AnchorMax = Anchor::Right, .Size = {-40, 100}});
    rows.Object().Add<Stack>(Stack::Way::Rows, spacing).FitsContent = true;
    return rows;
}

}  // namespace

void BuildPlaces(Box& page, GameObject& /*world*/) {
    const Halves halves = PutHalves(page);
    Image& anchors = PutPanel(halves.First, Fill(12));
    constexpr std::pair<Vector2, const char*> Corners[] = {
        {Anchor::TopLeft, "Top left"},
        {Anchor::Top, "Top"},
        {Anchor::TopRight, "Top right"},
        {Anchor::Left, "Left"},
        {Anchor::Center, "Center"},
        {Anchor::Right, "Right"},
        {Anchor::BottomLeft, "Bottom left"},
        {Anchor::Bottom, "Bottom"},
        {Anchor::BottomRight, "Bottom right"},
    };
    for (const auto& [anchor, name] : Corners) {
        // Points from the anchor to the middle, 40 along each axis that is off centre. Top left is
        // {0, 1}, so it gives (0.5, -0.5) * 80 = {40, -40}, right and down; the center gives
        // nothing.
        const Vector2 inwards = (Anchor::Center - anchor) * 80;
        PutChip(anchors, At(anchor, inwards, {200, 90}), name, Palette::Plum);
    }

    // A part is a start and a size in shares of the parent, counted from the bottom left. This one
    // is the upper half, and the panel with the rows takes the lower.
    Image& stretched = PutPanel(halves.Second, Part({{0, 0.5f}, {1, 0.5f}}, 12));
    PutChip(stretched, Along(Anchor::Top, 90, 40), "Along the top", Palette::Sun);
    // The margin of 140 at the top leaves room for the strip above. The two halves meet in the
    // middle with 10 each, a gap of 20.
    PutChip(stretched, Part({{0, 0}, {0.5f, 1}}, {.Left = 40, .Bottom = 40, .Right = 10, .Top = 140}), "Half",
            Palette::Leaf);
    PutChip(stretched, Part({{0.5f, 0}, {0.5f, 1}}, {.Left = 10, .Bottom = 40, .Right = 40, .Top = 140}),
            "The other half", Palette::Berry);

    Image& stacked = PutPanel(halves.Second, Part({{0, 0}, {1, 0.5f}}, 12));
    Box& rows = stacked.Put<Box>(Fill(40));
    rows.Object().Add<Stack>(Stack::Way::Rows, 16);
    for (const char* word : {"These", "pieces", "lie in", "rows", "as long as", "there is", "room"}) {
        // Wide enough for the word, at 18 a letter: "room" gets 60 + 18 * 4 = 132 and "as long as"
        // gets 240. The uneven widths show how the rows break.
        const float width = 60 + 18 * static_cast<float>(std::string_view(word).size());
        PutChip(rows, At(Anchor::Center, {}, {width, 70}), word, Palette::Sky);
    }
}

void BuildPictures(Box& page, GameObject& /*world*/) {
    constexpr Vector2 Cell{365, 376};
    Box& rows = PutRows(page);
    // The margins in PutCell leave 295 by 256 of this cell. The tooth is drawn 100 by 110, so with
    // its aspect kept it comes out about 233 by 256, while the next one is pulled to the full
    // width.
    PutCell(rows, Cell, "As it is").Put<Image>(Fill(), Tooth()).KeepsAspect = true;
    PutCell(rows, Cell, "Stretched and tinted").Put<Image>(Fill(), Tooth(), Palette::Sun);
    PutCell(rows, Cell, "Corners keep their size").Put<Image>(Fill(10), Shapes::Frame(60, 16), Palette::Leaf);

    // Smaller than its neighbours, because it turns: its diagonal is about 253, which just stays
    // within the 256 of the cell's height.
    Image& turned = PutCell(rows, Cell, "Turned").Put<Image>(At(Anchor::Center, {}, {170, 187}), Tooth());
    // Linear, so that the speed is the same at the end of a round as at the start of the next and
    // the loop has no visible joint.
    Tween::Turn(turned.Object(), 360, 6).SetCurve(Curve::Linear).SetLoops(Tween::Forever);

    // Both fills use the same amount, so that they differ just in the way they are filled.
    const auto fill = [](Image& image, Image::Fill kind) {
        image.KeepsAspect = true;
        image.FillKind = kind;
        image.FillAmount = 0.65f;
    };
    fill(PutCell(rows, Cell, "Filled from below").Put<Image>(Fill(), Tooth()), Image::Fill::FromBottom);
    fill(PutCell(rows, Cell, "Filled all round").Put<Image>(Fill(), Shapes::Circle(), Palette::Berry),
         Image::Fill::Round);

    Image& hole =
        PutCell(rows, Cell, "Seen through a mask").Put<Image>(Fill(), Shapes::Of(Shapes::Icon::Heart), Palette::Plum);
    hole.KeepsAspect = true;
    hole.Object().Add<Mask>();
    // A child of the heart, as the mask works on what lies inside its object. It is moved off the
    // middle, so that the edge of the heart cuts it.
    hole.Put<Image>(At(Anchor::Center, {40, -30}, {200, 220}), Tooth(), Palette::Sun);

    Box& faded = PutCell(rows, Cell, "Faded as a group");
    faded.Object().Add<Group>().Alpha = 0.4f;
    // Two pieces of 180 in a width of 295 overlap by 65 in the middle. The alpha is set once on
    // the group, not on the pictures.
    faded.Put<Image>(At(Anchor::Left, {}, {180, 198}), Tooth());
    faded.Put<Image>(At(Anchor::Right, {}, {180, 198}), Tooth());
}

void BuildTexts(Box& page, GameObject& /*world*/) {
    const Halves halves = PutHalves(page);
    Image& left = PutPanel(halves.First, Fill(12));
    left.Put<Label>(
        Fill(50),
        "Text may be <b>bold</b>, <i>italic</i>, <u>underlined</u> or <color=#c2185b>coloured</color>, "
        "<size=150%>large</size> or <size=70%>small</size>.<br><br>Lines break between words, so that a long "
        "sentence stays inside its box, however wide that is. <nobr>But not here.</nobr>",
        TextStyle{.Size = 44});

    Image& aligned = PutPanel(halves.Second, Part({{0, 0.55f}, {1, 0.45f}}, 12));
    Box& lines = aligned.Put<Box>(Fill(40));
    constexpr std::pair<TextAlignment, const char*> Sides[] = {
        {TextAlignment::Left, "Left"}, {TextAlignment::Center, "Center"}, {TextAlignment::Right, "Right"}};
    // Goes down from the top edge by a third before each line, so the lines start at 2/3, 1/3 and
    // about 0, and "Left" is the highest.
    float top = 1;
    for (const auto& [side, name] : Sides) {
        top -= 1.0f / 3;
        lines.Put<Label>(Part({{0, top}, {1, 1.0f / 3}}), name, TextStyle{.Size = 44, .Alignment = side});
    }

    Image& fitted = PutPanel(halves.Second, Part({{0, 0}, {1, 0.55f}}, 12));
    Label& title = fitted.Put<Label>(Along(Anchor::Top, 130, 30), "Outlined", Texts::Title, Palette::Sun);
    title.Outline = 7;
    // Start and width as shares of the panel. They leave gaps of 0.03: the first box ends at 0.46
    // and the second starts at 0.49. The same words go into ever narrower boxes, so the fitted
    // size differs.
    constexpr std::pair<float, float> Boxes[] = {{0.04f, 0.42f}, {0.49f, 0.28f}, {0.80f, 0.16f}};
    for (const auto& [start, width] : Boxes) {
        Image& box = fitted.Put<Image>(Part({{start, 0.1f}, {width, 0.45f}}), Shapes::Rounded(20), Palette::Mist);
        box.Put<Label>(Fill(12), "As large as fits", Texts::Centered).FitBetween(10, 60);
    }
}

void BuildLanguages(Box& page, GameObject& /*world*/) {
    // Between them the lines need accented Latin letters, Cyrillic, Japanese and Korean, so a font
    // without one of these shows up here at once.
    constexpr std::array Lines = {
        "English: Brush your teeth!",
        "Deutsch: Putz dir gründlich die Zähne!",
        "Français: Brosse-toi bien les dents !",
        "Español: ¡Cepíllate los dientes, niño!",
        "Русский: Чисти зубы, ёжик!",
        "Nederlands: Poets je tanden, één keer!",
        "Polski: Umyj zęby, łobuzie!",
        "日本語：歯をみがこう！",
        "한국어: 이를 닦아요!",
        "Italiano: Lavati i denti, perché no?",
        "Українська: Чисть зуби, їжачку!",
        "Hrvatski: Četkaj zube, đače!",
        "Magyar: Mosd meg a fogad, őrült kölyök!",
    };
    Image& panel = PutPanel(page, Fill(12));
    Box& columns = panel.Put<Box>(Fill(30));
    // Lines lie side by side as long as there is room. Two of 720 and the gap of 12 need 1452, and
    // a narrower panel gets a single column.
    columns.Object().Add<Stack>(Stack::Way::Rows, 12.0f);
    for (const char* text : Lines) {
        Label& line = columns.Put<Label>(At(Anchor::Center, {}, {720, 100}), text, Texts::Body);
        // A line that is too long has to shrink, down to 20, instead of breaking into a second
        // one.
        line.Wraps = false;
        line.FitBetween(20, 40);
    }
}

void BuildButtons(Box& page, GameObject& /*world*/) {
    Box& rows = PutRows(page, 40);
    const Place large = At(Anchor::Center, {}, {440, 140});
    Button& counter = PutButton(rows, large, "Touch me");
    // The count lives inside the handler, which is why it is mutable. It starts again at zero when
    // the page is built anew, and the first tap shows "Touched 1".
    counter.Clicked.Add(
        &counter, [&counter, count = 0]() mutable { counter.Caption->SetText(fmt::format("Touched {}", ++count)); });
    PutButton(rows, large, "Cancel", Palette::Berry);
    PutButton(rows, large, "Open the box", Palette::Sun);
    PutButton(rows, large, "Something else with quite a long name", Palette::Plum);
    PutButton(rows, large, "Not now").IsInteractable = false;

    Button& patient = PutButton(rows, large, "Hold me", Palette::Paper);
    Label& answer = *patient.Caption;
    // The press starts a fade to 0.2 that takes 0.75 seconds, and the words change when it is
    // done. The hold has to last longer than that to get its answer.
    patient.Pressed.Add(
        &patient, [&] { Tween::Fade(answer, 0.2f, 0.75f).Done.Add(&answer, [&] { answer.SetText("Thank you!"); }); });
    // After a full hold the caption stands at 0.2, so it is set back by hand. Killing the tweens
    // first keeps a fade that is still running from writing over that.
    patient.Released.Add(&patient, [&] {
        Tweens::Current().KillAllOf(answer);
        answer.Tint.A = 1;
    });

    using Shapes::Icon;
    constexpr std::pair<Icon, Color> Icons[] = {{Icon::Left, Palette::Plum},   {Icon::Check, Palette::Leaf},
                                                {Icon::Cross, Palette::Berry}, {Icon::Star, Palette::Sun},
                                                {Icon::Heart, Palette::Berry}, {Icon::Right, Palette::Plum}};
    for (const auto& [icon, color] : Icons)
        PutIconButton(rows, At(Anchor::Center, {}, {140, 140}), Shapes::Of(icon), color);
}

void BuildChoices(Box& page, GameObject& /*world*/) {
    Image& panel = PutPanel(page, Fill(12));
    // Puts a name on the left 40% of a line and returns the other 60% for the control. Lines are
    // 120 high and 140 apart, so number 3 starts at -40 - 420 = -460. The number alone decides the
    // place, which is why 4 may be built before 3.
    const auto row = [&](int number, const char* name) -> Box& {
        Box& line = panel.Put<Box>({.AnchorMin = {0, 1},
                                    .AnchorMax = {1, 1},
                                    .Pivot = Anchor::Top,
                                    .Position = {0, -40 - 140 * static_cast<float>(number)},
                                    .Size = {-120, 120}});
        line.Put<Label>(Part({{0, 0}, {0.4f, 1}}), name, Texts::Body);
        return line.Put<Box>(Part({{0.4f, 0}, {0.6f, 1}}));
    };
    Box& first = row(0, "Sound");
    Label& state = first.Put<Label>(At(Anchor::Left, {220, 0}, {300, 100}), "On", Texts::Body);
    // The handler is added after the switch has been made, so the "On" above and the true here
    // must agree by themselves.
    PutSwitch(first, At(Anchor::Left, {}, {180, 96}), true).Changed.Add(&state, [&state](bool isOn) {
        state.SetText(isOn ? "On" : "Off");
    });
    PutCheckBox(row(1, "News"), Fill(), "Write to me now and then", true);

    Box& third = row(2, "Time to brush");
    Label& minutes = third.Put<Label>(At(Anchor::Right, {}, {160, 100}), "2:00", Texts::Heading);
    // Counts in half minutes, so 4 to 10 means 2:00 to 5:00. The slider is 180 narrower than its
    // line and moved left by half of that, which frees the right end for the 160 of the minutes.
    Slider& slider =
        PutSlider(third, {.AnchorMin = {0, 0.5f}, .AnchorMax = {1, 0.5f}, .Position = {-90, 0}, .Size = {-180, 80}},
                  {.Low = 4, .High = 10, .IsWhole = true}, 4);
    Slider& progress = PutProgressBar(row(4, "Done"), Along(Anchor::Center, 44), Palette::Sun);
    slider.Changed.Add(&minutes, [&](float halves) {
        // Whole division gives the minutes and the remainder the half: 7 becomes 7 / 2 = 3 and 7 %
        // 2 * 30 = 30, so "3:30".
        minutes.SetText(fmt::format("{}:{:02}", static_cast<int>(halves) / 2, static_cast<int>(halves) % 2 * 30));
        progress.SetValue(slider.GetShare());
    });
    // Stands after the handler has been added, so that it is there for this first change.
    slider.SetValue(7);

    PutDropDown(row(3, "Language"), Fill(4),
                {"English", "Deutsch", "Français", "Español", "Русский", "Nederlands", "Polski", "日本語", "한국어",
                 "Italiano", "Українська", "Hrvatski", "Magyar"});
}

void BuildTyping(Box& page, GameObject& /*world*/) {
    Image& panel = PutPanel(page, At(Anchor::Center, {}, {780, 740}));
    // Fields are 106 high and 130 apart, which leaves 24 between them. The last, row 3, ends 546
    // below the top of the 740 panel, and the greeting has the rest.
    const auto place = [](int row) { return At(Anchor::Top, {0, -50 - 130 * static_cast<float>(row)}, {660, 106}); };
    InputField& name = PutInputField(panel, place(0), "Your name");
    PutInputField(panel, place(1), "E-mail", InputField::Kind::Email);
    PutInputField(panel, place(2), "Year of birth", InputField::Kind::Number).MostCharacters = 4;
    PutInputField(panel, place(3), "Password", InputField::Kind::Hidden).SetText("secret");
    name.MostCharacters = 11;
    Label& greeting = panel.Put<Label>(Along(Anchor::Bottom, 120, 30), "Who are you?", Texts::Heading);
    // An emptied field brings the question back instead of greeting nobody.
    name.Changed.Add(&greeting, [&](const std::string& text) {
        greeting.SetText(text.empty() ? "Who are you?" : fmt::format("Hello, {}!", text));
    });
}

void BuildLists(Box& page, GameObject& /*world*/) {
    const Halves halves = PutHalves(page);
    Image& left = PutPanel(halves.First, Fill(12));
    ScrollView& list = left.Put<ScrollView>(Fill(30));
    Stack& stack = list.Content().Object().Add<Stack>(Stack::Way::Down, 16.0f);
    // Lets the content grow with its chips. Twenty of 100 with 19 gaps of 16 make 2304, and that
    // height is what there is to scroll.
    stack.FitsContent = true;
    for (int i = 1; i <= 20; ++i) {
        PutChip(list.Content(), Along(Anchor::Top, 100), fmt::format("Number {}", i),
                i % 2 == 0 ? Palette::Sky : Palette::Mist);
    }

    Image& right = PutPanel(halves.Second, Fill(12));
    // The 150 at the bottom is for the number and the two buttons, which reach up to 125.
    PageStrip& strip = right.Put<PageStrip>(Fill({.Left = 30, .Bottom = 150, .Right = 30, .Top = 30}));
    constexpr Color Colors[] = {Palette::Leaf, Palette::Sun, Palette::Berry};
    // The count of pages stands here, in the colours above and in the words "of 3" below, and
    // these have to change together.
    for (int i = 0; i < 3; ++i) {
        Box& inner = strip.AddPage();
        Image& sheet = inner.Put<Image>(Fill(10), Shapes::Rounded(40), Colors[i]);
        sheet.Put<Label>(Along(Anchor::Top, 160), fmt::format("Page {}", i + 1), Texts::Title);
        sheet.Put<Image>(At(Anchor::Center, {0, -50}, {240, 264}), Tooth());
    }
    Label& number = right.Put<Label>(At(Anchor::Bottom, {0, 30}, {300, 90}), "Swipe!", Texts::Heading);
    // Pages count from zero, so the second one arrives as 1 and reads "2 of 3".
    strip.ChangeEnded.Add(&number, [&](int shown) { number.SetText(fmt::format("{} of 3", shown + 1)); });
    // Asks for page -1 when on the first one, and its neighbour for 3 on the last. The ends are
    // left to GoToPage.
    PutIconButton(right, At(Anchor::BottomLeft, {40, 25}, {100, 100}), Shapes::Of(Shapes::Icon::Left))
        .Clicked.Add(&strip, [&] { strip.GoToPage(strip.GetPage() - 1); });
    PutIconButton(right, At(Anchor::BottomRight, {-40, 25}, {100, 100}), Shapes::Of(Shapes::Icon::Right))
        .Clicked.Add(&strip, [&] { strip.GoToPage(strip.GetPage() + 1); });
}

namespace {

// Shows a ring under every finger.
class FingerRings final : public Widget {
public:
    explicit FingerRings(Label& text) : text(text) {}

    // Makes rings when there are more fingers than before and keeps them for later, so their
    // number is the most fingers seen at once. Rings beyond the present fingers are switched off,
    // not destroyed. A ring belongs to a place in the list, not to a certain finger.
    void OnFrame() override {
        const std::vector<Finger>& fingers = Input::Current().Fingers();
        while (rings.size() < fingers.size()) {
            rings.push_back(&Put<Image>(At(Anchor::Center, {}, {220, 220}), Shapes::Frame(110, 14), Palette::Berry));
            // A ring lies right under the finger and above the tooth, so it must let touches
            // through for the tooth to be dragged.
            rings.back()->CatchesTouches = false;
        }
        for (std::size_t i = 0; i < rings.size(); ++i) {
            rings[i]->Object().SetActive(i < fingers.size());
            if (i < fingers.size()) rings[i]->GetBox().SetPosition(GetBox().FromScreen(fingers[i].Position));
        }
        text.SetText(fingers.empty() ? "Put a finger on the screen, or drag the tooth"
                                     : fmt::format("Fingers: {}", fingers.size()));
    }

private:
    // Belongs to the page, beside this widget. It is written anew in each frame, so words set
    // elsewhere would not last.
    Label& text;
    std::vector<Image*> rings;
};

}  // namespace

void BuildFingers(Box& page, GameObject& /*world*/) {
    Label& text = page.Put<Label>(Along(Anchor::Top, 100), "", Texts::Heading);
    text.FitBetween(20, 44);
    TouchArea& piece = page.Put<TouchArea>(At(Anchor::Center, {}, {260, 286}));
    piece.Put<Image>(Fill(), Tooth());
    // Adds the way of the finger to the place of the tooth instead of moving the tooth to the
    // finger, so it doesn't jump when it is taken by its edge.
    piece.Dragged.Add(&piece, [&](const Finger& finger) {
        Box& box = piece.GetBox();
        box.SetPosition(box.GetPosition() + piece.WayOf(finger));
    });
    // Put last, after the tooth, so that the rings are drawn over it.
    page.Put<FingerRings>(Fill(), text);
}

}  // namespace Engine
