/*
 * Stacks things from top to bottom in a scrolling page, and offers the rows, signs and button
 * logging that settings pages share. The field used holds how far down the column is filled: Next
 * places at that depth and then moves it on, so the order of calls is the order on the page.
 */
#include "app/settings/Column.h"

#include <algorithm>
#include <string>

#include "app/shell/AppStartHook.h"
#include "app/shell/AppSystem.h"
#include "engine/graphics/Pictures.h"

namespace App {

// On wide screens it stays as narrow as a page that is easy to read.
Column::Column(Engine::Ground page)
    : view(page.Put<ScrollView>(Fill())),
      width(std::min(view.GetBox().GetSize().X - 80, 1000.0f)),
      margin((view.GetBox().GetSize().X - width) / 2) {}

// Positions count upwards, hence the minus. On a page 1400 wide, width is 1000 and margin 200, so
// the place is 400 narrower than the page. A wanted width is centred and cut to the column's own.
Place Column::Next(float height, float wanted) {
    Place place = Along(Anchor::Top, height);
    place.Position.Y = -used;
    place.Size.X = -2 * margin;
    if (wanted > 0) place = At(Anchor::Top, {0, -used}, {std::min(wanted, width), height});
    Advance(height + Spacing);
    return place;
}

// Tells the view its new height each time, with 20 to spare below the last thing.
void Column::Advance(float height) {
    used += height;
    view.SetContentSize({0, used + 20});
}

Label& Column::PutText(Wording text, const TextStyle& style) {
    // Measured before the label exists, because its place needs the height.
    const float height = TextLayout(text.Text(true), style, width).Size().Y + 4;
    Label& label = view.Content().Put<Label>(Next(height), std::move(text), style);
    label.FitBetween(20, style.Size);  // it may be longer in another language
    return label;
}

ListRow PutListRow(Column& column, std::string_view sign, Wording text) {
    constexpr float Height = 130;
    const Ground ground = column;
    Button& touch = ground.Put<Button>(column.Next(Height));
    Image& sheet = touch.Put<Image>(Fill(), Shapes::Rounded(36), Palette::Paper);
    Image& picture = PutSign(sheet, At(Anchor::Left, {30, 0}, {76, 76}), sign);
    Label& state = sheet.Put<Label>(At(Anchor::Right, {-30, 0}, {150, 80}), "",
                                    TextStyle{.Size = 36, .Alignment = TextAlignment::Right});
    state.FitBetween(22, 36);
    // The text begins at 136: 30 before the sign, 76 for the sign, and 30 after it.
    Label& label = sheet.Put<Label>(Fill({.Left = 136, .Right = 30}), std::move(text), TextStyle{.Size = 42});
    label.FitBetween(28, 42);
    return {touch, sheet, picture, label, state};
}

Sprite GetSign(std::string_view name) {
    return GetPicture((AppStartHook::Current().IsAdultApp() ? "plain/" : "settings/") + std::string(name));
}

Image& PutSign(Ground ground, const Place& at, std::string_view name) {
    // The plain signs take the ink colour, while white leaves the coloured ones as drawn.
    const Color tint = AppStartHook::Current().IsAdultApp() ? Palette::Ink : Colors::White;
    Image& sign = ground.Put<Image>(at, GetSign(name), tint);
    sign.KeepsAspect = true;
    return sign;
}

void LogSettingsButton(std::string_view button, std::string_view subPage) {
    const AppType app = AppStartHook::Current().GetCurrentApp();
    // In other apps the call does nothing, so pages can call it without asking which app runs.
    if (app == AppType::MOLARIXAPP || app == AppType::ADULTAPP) AppSystem::LogButtonEvent(button, "Settings", subPage);
}

}  // namespace App
