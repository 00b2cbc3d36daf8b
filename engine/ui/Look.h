#pragma once

#include <string>
#include <vector>

#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/DropDown.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Label.h"
#include "engine/ui/Palette.h"
#include "engine/ui/Shapes.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Toggle.h"

// The widgets that all pages share, in one look: large, round and easy to tell apart, for
// fingers of four years and eyes of forty.
//
//     Image& panel = PutPanel(page, At(Anchor::Center, {0, 0}, {900, 600}));
//     panel.Put<Label>(Along(Anchor::Top, 140), "Ready?", Texts::Title);
//     PutButton(panel, At(Anchor::Bottom, {0, 50}, {400, 120}), "Play").Clicked.Add(this, &Menu::Play);

namespace Engine {

namespace Texts {
inline constexpr TextStyle Title{.Size = 72, .IsBold = true, .Alignment = TextAlignment::Center};
inline constexpr TextStyle Heading{.Size = 48, .IsBold = true, .Alignment = TextAlignment::Center};
inline constexpr TextStyle Body{.Size = 38};
inline constexpr TextStyle Centered{.Size = 38, .Alignment = TextAlignment::Center};
inline constexpr TextStyle Small{.Size = 30};
}  // namespace Texts

// Whatever a widget can be put on.
class Ground {
public:
    Ground(Box& box) : box(box) {}
    Ground(const Widget& widget) : box(widget.GetBox()) {}
    Ground(const Canvas& canvas) : box(canvas.GetBox()) {}

    template <std::derived_from<Component> T, typename... Args>
    T& Put(const Place& at, Args&&... args) const {
        return box.Put<T>(at, std::forward<Args>(args)...);
    }

private:
    Box& box;
};

// The name of a child or a thing, in the middle of one line and bold; one that is too long ends with "…".
Label& PutName(Ground ground, const Place& at, std::string name, float size, Color color = Palette::Paper);

// A sheet with round corners and a soft shadow.
Image& PutPanel(Ground ground, const Place& at, Color color = Palette::Paper);

Button& PutButton(Ground ground, const Place& at, Wording text, Color color = Palette::Leaf);
// Of either kind of button: for one that is chosen, or ready.
void SetColor(const Button& button, Color color);
// Round, as wide as it is high; named after its picture.
Button& PutIconButton(Ground ground, const Place& at, Sprite icon, Color color = Palette::Plum);

Toggle& PutSwitch(Ground ground, const Place& at, bool isOn = false);
// A box to tick, with a text that can be touched as well.
Toggle& PutCheckBox(Ground ground, const Place& at, Wording text, bool isOn = false);

Slider& PutSlider(Ground ground, const Place& at, Slider::Range range = {}, float value = 0);
// Shows how far something has come, from 0 to 1, by SetValue.
Slider& PutProgressBar(Ground ground, const Place& at, Color color = Palette::Leaf);

InputField& PutInputField(Ground ground, const Place& at, Wording placeholder,
                          InputField::Kind kind = InputField::Kind::Text);
DropDown& PutDropDown(Ground ground, const Place& at, std::vector<Wording> options, int choice = 0);

}  // namespace Engine
