/*
 * Builds the shared widgets out of images, labels and controls, and returns the part that the
 * caller goes on with. Where proportions depend on the size, it is read back from the box once the
 * control is put there, and radii, margins and text sizes follow from it. Controls that move get a
 * look, a function that turns a share from 0 to 1 into positions, colours or lengths. These
 * functions hold references to child images, which must live as long as the look is used.
 */
#include "engine/ui/Look.h"

#include <algorithm>
#include <cmath>

#include "engine/ui/DropShadow.h"

namespace Engine {

namespace {

constexpr float Lip = 10;  // the lower edge that buttons stand on

// A bar with round ends, filled from the left.
struct Track {
    Track(const Widget& widget, const Place& at, Color color)
        : ground(widget.Put<Image>(at, Shapes::Rounded(Radius(widget, at)), Palette::Stone.WithAlpha(0.5f))),
          filled(ground.Put<Image>(Part({{0, 0}, {0, 1}}), ground.Sprite, color)) {
        ground.CatchesTouches = filled.CatchesTouches = false;
    }

    // The place's size counts as a difference from the widget's height: 100 and -60 give a bar 40
    // high and a radius of 20.
    static float Radius(const Widget& widget, const Place& at) { return (widget.GetBox().GetSize().Y + at.Size.Y) / 2; }

    // Never shorter than its ends are round.
    void Fill(float length) const {
        // In a bar 40 high, a length of 10 is drawn as 40, while 0 stays 0 and shows nothing.
        const float height = ground.GetBox().GetSize().Y;
        filled.GetBox().SetPlace({.AnchorMin = {0, 0},
                                  .AnchorMax = {0, 1},
                                  .Pivot = Anchor::Left,
                                  .Size = {length > 0 ? std::max(length, height) : 0, 0}});
    }

    // Must be declared before filled, which is put on it: members are set up in the order of their
    // declaration.
    Image& ground;
    Image& filled;
};

// The margin is kept to the left and the right.
void PutFace(const Button& button, Color color, float radius, float margin = 0) {
    // The shaded image goes first and the plain one over it, ending Lip higher, so that a dark
    // edge shows below. SetColor finds the two by this order.
    button.Put<Image>(Fill({.Left = margin, .Right = margin}), Shapes::Rounded(radius), Palette::Shaded(color));
    button.Put<Image>(Fill({.Left = margin, .Bottom = Lip, .Right = margin}), Shapes::Rounded(radius), color);
}

// Buttons of one height on one ground have captions of one size.
void MatchCaption(const Button& button) {
    const GameObject& ground = *button.Object().Parent();
    const float height = button.GetBox().GetSize().Y;
    for (std::size_t i = 0; i < ground.ChildCount(); ++i) {
        const auto* other = ground.Child(i).Get<Button>();
        const bool isAlike = other != nullptr && other != &button && other->Caption != nullptr &&
                             std::abs(other->GetBox().GetSize().Y - height) < 1;
        // The first match is enough: its caption brings along the list of those it already shares
        // with. Buttons without a caption, such as those with icons, are passed over.
        if (isAlike) return button.Caption->ShareSize(*other->Caption);
    }
}

}  // namespace

Image& PutPanel(Ground ground, const Place& at, Color color) {
    constexpr float Radius = 44;
    const DropShadow& shadow = ground.Put<DropShadow>(at, Radius, 24.0f);
    // Added to the shadow's own object instead of put on it, so both have one box and moving the
    // panel moves its shadow.
    return shadow.Object().Add<Image>(Shapes::Rounded(Radius), color);
}

Label& PutName(Ground ground, const Place& at, std::string name, float size, Color color) {
    Label& label = ground.Put<Label>(
        at, std::move(name), TextStyle{.Size = size, .IsBold = true, .Alignment = TextAlignment::Center}, color);
    // A size below 28 would turn the limits around; 24 gives 28 for both.
    label.FitBetween(28, std::max(size, 28.0f));
    label.Shorten();
    return label;
}

Button& PutButton(Ground ground, const Place& at, Wording text, Color color) {
    Button& button = ground.Put<Button>(at);
    const float height = button.GetBox().GetSize().Y;
    // A button 80 high gets a radius of 40 and so round ends; from 96 on the radius stays at 48.
    PutFace(button, color, std::min(height / 2, 48.0f));
    Label& label = button.Put<Label>(Fill({.Left = 24, .Bottom = Lip + 6, .Right = 24, .Top = 6}), std::move(text),
                                     Texts::Heading);
    // Heights of 60, 100 and 140 give largest sizes of 28, 40 and 48.
    label.FitBetween(28, std::clamp(height * 0.4f, 28.0f, Texts::Heading.Size));
    button.Caption = &label;
    // Needs the caption set above, since it is the one that joins the others.
    MatchCaption(button);
    return button;
}

void SetColor(const Button& button, Color color) {
    // Relies on PutFace having put its two images before anything else on the button, which holds
    // for both kinds.
    button.Object().Child(0).Get<Image>()->Tint = Palette::Shaded(color);
    button.Object().Child(1).Get<Image>()->Tint = color;
}

Button& PutIconButton(Ground ground, const Place& at, Sprite icon, Color color) {
    Button& button = ground.Put<Button>(at);
    const float height = button.GetBox().GetSize().Y;
    // The side margins take off as much as the lip does, so the upper face of a square button is a
    // circle: 110 leaves 100 x 100 with a radius of 50.
    PutFace(button, color, (height - Lip) / 2, Lip / 2);
    // Pictures have colours of their own, shapes are white. Without either there is only the button.
    const bool isPicture = icon && !icon->Name.empty();
    // Name and tint are taken from the icon before it is moved into the image.
    if (isPicture) button.Object().Name = icon->Name;
    const Color tint = isPicture ? Colors::White : icon ? Palette::Ink : Colors::Clear;
    Image& image = button.Put<Image>(Fill(height * 0.22f), std::move(icon), tint);
    // Half the lip upwards is the middle of the upper face.
    image.GetBox().SetPosition({0, Lip / 2});
    image.KeepsAspect = true;
    return button;
}

Toggle& PutSwitch(Ground ground, const Place& at, bool isOn) {
    Toggle& toggle = ground.Put<Toggle>(at, isOn);
    const Vector2 size = toggle.GetBox().GetSize();
    const float margin = size.Y * 0.1f;
    const float side = size.Y - 2 * margin;
    Image& track = toggle.Put<Image>(Fill(), Shapes::Rounded(size.Y / 2));
    Image& knob = track.Put<Image>(At(Anchor::Left, {margin, 0}, {side, side}), Shapes::Circle(), Palette::Paper);
    Image& mark = knob.Put<Image>(Fill(side * 0.2f), Shapes::Of(Shapes::Icon::Check), Palette::Ink);
    // At 160 x 80 the margin is 8, the knob 64 and the travel 80: the knob goes from 8 to 88 and
    // ends 8 before the right edge.
    toggle.SetLook([&track, &knob, &mark, margin, travel = size.X - 2 * margin - side](float share) {
        track.Tint = Mix(Palette::Stone, Palette::Leaf, share);
        knob.GetBox().SetPosition({margin + travel * share, 0});
        mark.Tint.A = share;
    });
    return toggle;
}

Toggle& PutCheckBox(Ground ground, const Place& at, Wording text, bool isOn) {
    Toggle& toggle = ground.Put<Toggle>(at, isOn);
    const float side = std::min(toggle.GetBox().GetSize().Y, 72.0f);
    Image& square = toggle.Put<Image>(At(Anchor::Left, {0, 0}, {side, side}), Shapes::Rounded(side * 0.25f));
    square.Put<Image>(Fill(), Shapes::Frame(side * 0.25f, 6), Palette::Ink);
    Image& mark = square.Put<Image>(Fill(side * 0.12f), Shapes::Of(Shapes::Icon::Check), Palette::Ink);
    // The text starts 24 to the right of the square, at 96 when that has its full 72.
    Label& label = toggle.Put<Label>(Fill({.Left = side + 24}), std::move(text), Texts::Body);
    label.FitBetween(28, Texts::Body.Size);
    toggle.SetLook([&square, &mark](float share) {
        square.Tint = Mix(Palette::Paper, Palette::Leaf, share);
        // Grows out of its middle; at share 0 nothing of the mark is left.
        mark.Object().Transform.SetScale(share);
    });
    return toggle;
}

Slider& PutSlider(Ground ground, const Place& at, Slider::Range range, float value) {
    Slider& slider = ground.Put<Slider>(at, range, value);
    const float height = slider.GetBox().GetSize().Y;
    const Track track(slider, Fill({.Bottom = height * 0.3f, .Top = height * 0.3f}), Palette::Leaf);
    Image& knob = slider.Put<Image>(At(Anchor::Left, {0, 0}, {height, height}), Shapes::Circle(), Palette::Ink);
    knob.Put<Image>(Fill(6), Shapes::Circle(), Palette::Paper);
    slider.EndWidth = height / 2;
    // The track is copied, as the local one ends with this function; the copy refers to the same
    // two images. The width is read anew each time, so the slider may be stretched later, but the
    // height stays as it was here.
    slider.SetLook([&slider, track, &knob, height](float share) {
        const float way = (slider.GetBox().GetSize().X - height) * share;
        knob.GetBox().SetPosition({way, 0});
        // The bar ends under the middle of the knob: 500 x 100 at share 0.5 puts the knob at 200
        // and fills 250.
        track.Fill(way + height / 2);
    });
    return slider;
}

Slider& PutProgressBar(Ground ground, const Place& at, Color color) {
    Slider& bar = ground.Put<Slider>(at);
    bar.IsInteractable = false;
    const Track track(bar, Fill(), color);
    // Small shares look alike, since Fill draws at least the bar's height: in 400 x 40, everything
    // above 0 and up to 0.1 shows as 40.
    bar.SetLook([&bar, track](float share) { track.Fill(bar.GetBox().GetSize().X * share); });
    return bar;
}

InputField& PutInputField(Ground ground, const Place& at, Wording placeholder, InputField::Kind kind) {
    Image& sheet = ground.Put<Image>(at, Shapes::Rounded(32), Palette::Paper);
    // The frame covers the whole sheet and must let touches through to the field.
    sheet.Put<Image>(Fill(), Shapes::Frame(32, 6), Palette::Ink).CatchesTouches = false;
    return sheet.Put<InputField>(Fill(), kind, std::move(placeholder));
}

DropDown& PutDropDown(Ground ground, const Place& at, std::vector<Wording> options, int choice) {
    Image& sheet = ground.Put<Image>(at, Shapes::Rounded(32), Palette::Paper);
    sheet.Put<Image>(Fill(), Shapes::Frame(32, 6), Palette::Ink).CatchesTouches = false;
    DropDown& field = sheet.Put<DropDown>(Fill(), std::move(options), choice);
    const float height = field.GetBox().GetSize().Y;
    const float side = height * 0.4f;
    field.Put<Image>(At(Anchor::Right, {-height * 0.3f, 0}, {side, side}), Shapes::Of(Shapes::Icon::Down),
                     Palette::Ink);
    // The arrow takes up 0.3 to 0.7 of the height from the right edge; the text stops at 0.8, so
    // they do not meet.
    Label& shown =
        field.Put<Label>(Fill({.Left = height * 0.3f, .Bottom = 6, .Right = height * 0.8f, .Top = 6}), "", Texts::Body);
    shown.FitBetween(28, std::max(height * 0.36f, 28.0f));
    field.ShowOn(shown);
    return field;
}

}  // namespace Engine
