/*
 * Puts one button for each option side by side and keeps the chosen values in the caller's list,
 * which must outlive the widget. A tap goes to Choose, which changes the list, and Refresh then
 * derives all colours and ticks from it.
 */
#include "app/profiles/Choices.h"

#include <algorithm>

#include "app/shell/GlobalSoundManager.h"
#include "engine/graphics/Pictures.h"
#include "engine/ui/Look.h"
#include "engine/ui/SameSize.h"

namespace App {

void Choices::OnCreated() {
    constexpr float Gap = 10;
    constexpr float TickSize = 52;
    const float width = 1 / static_cast<float>(options.size());
    SameSize texts;
    for (const Option& option : options) {
        // The number of faces so far is the column: with three options the buttons start at 0, 1/3
        // and 2/3.
        const float left = width * static_cast<float>(faces.size());
        Button& button = Put<Button>(Part({{left, 0}, {width, 1}}, Gap));
        faces.push_back(&button.Put<Image>(Fill(), Shapes::Rounded(32)));
        // Covers the whole button, so it has to let touches through.
        button.Put<Image>(Fill(), Shapes::Frame(32, 5), Palette::Ink).CatchesTouches = false;
        const bool hasPicture = !option.Picture.empty();
        if (hasPicture) {
            button.Put<Image>(Fill({.Left = 16, .Bottom = 112, .Right = 16, .Top = 14}), GetPicture(option.Picture))
                .KeepsAspect = true;
        }
        // Below a picture the words get the lowest 112: on a button 300 high they start 188 from
        // the top and, with 14 free below, have 98.
        const float above = hasPicture ? button.GetBox().GetSize().Y - 112 : 8;
        const Place text = Fill({.Left = 14, .Bottom = hasPicture ? 14.0f : 6, .Right = 14, .Top = above});
        // One SameSize takes all labels, so that they are fitted together and not each for itself.
        texts.Fit(button.Put<Label>(text, option.Text, Texts::Centered), 28, 36);
        ticks.push_back(
            &button.Put<Image>(At(Anchor::TopRight, {14, 14}, {TickSize, TickSize}), Shapes::Circle(), Palette::Ink));
        ticks.back()->Put<Image>(Fill(10), Shapes::Of(Shapes::Icon::Check), Palette::Paper);
        button.Clicked.Add(this, [this, value = option.Value] { Choose(value); });
    }
    // The list may already hold answers when the widget appears.
    Refresh();
}

void Choices::Choose(int value) {
    GlobalSoundManager::PlayButtonSound(true);
    // A tap on a chosen option takes it back, even with Kind::One, so the list can become empty.
    if (std::erase(chosen, value) == 0) {
        // With 2 chosen, a tap on 3 leaves only 3 for Kind::One, but 2 and 3 for Kind::Many.
        if (kind == Kind::One) chosen.clear();
        chosen.push_back(value);
    }
    Refresh();
}

void Choices::Refresh() {
    for (std::size_t i = 0; i < options.size(); ++i) {
        const bool isChosen = std::ranges::find(chosen, options[i].Value) != chosen.end();
        faces[i]->Tint = isChosen ? Palette::Leaf : Palette::Mist;
        ticks[i]->Object().SetActive(isChosen);
    }
}

}  // namespace App
