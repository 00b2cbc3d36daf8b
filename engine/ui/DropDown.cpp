/*
 * Keeps a choice among options and, while open, shows them in a list on a canvas of its own. A
 * click opens the list; a row, a touch beside it or the back key closes it. A row hands its number
 * to Choose, which updates the label and then tells the listeners. The list object itself serves
 * as the mark of being open.
 */
#include "engine/ui/DropDown.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/Scene.h"
#include "engine/ui/BackKey.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Look.h"
#include "engine/ui/ScrollView.h"

namespace Engine {

void DropDown::SetOptions(std::vector<Wording> replacement) {
    // The rows of an open list belong to the old options.
    Close();
    options = std::move(replacement);
    // Five becomes 2 when three options are left, and 0 stands when there are none. Changed is not
    // raised for this.
    choice = std::clamp(choice, 0, std::max(0, static_cast<int>(options.size()) - 1));
    Refresh();
}

void DropDown::Choose(int option) {
    if (option < 0 || option >= static_cast<int>(options.size()) || option == choice) return;
    choice = option;
    Refresh();
    Changed.Raise(choice);
}

void DropDown::OnCreated() {
    Clicked.Add(this, &DropDown::Open);
}

void DropDown::ShowOn(Label& label) {
    shown = &label;
    Refresh();
}

void DropDown::Refresh() {
    // With no options the choice is still 0, so the size has to be checked.
    if (shown != nullptr && choice < static_cast<int>(options.size())) shown->SetText(options[choice]);
}

void DropDown::Open() {
    Canvas* canvas = Object().GetAbove<Canvas>();
    if (IsOpen() || canvas == nullptr || options.empty()) return;
    // Climbs to the outermost canvas, so that the sheet covers all of it and not just an inner
    // part.
    while (Canvas* outer =
               canvas->Object().Parent() != nullptr ? canvas->Object().Parent()->GetAbove<Canvas>() : nullptr) {
        canvas = outer;
    }
    GetScene().Build(&canvas->Object(), [&](GameObject& root) { BuildList(root, *canvas); });
}

void DropDown::Close() {
    if (list) list->Destroy();
}

// A sheet over everything, which a touch beside the list closes, or the back key.
void DropDown::BuildList(GameObject& root, const Canvas& outer) {
    constexpr float Margin = 20;
    list = root;
    Box& sheet = root.Add<Box>(Fill());
    Canvas& layer = root.Add<Canvas>();
    layer.SortingLayer = outer.SortingLayer;
    layer.OrderInLayer = outer.OrderInLayer + 1;
    root.Add<TouchArea>().Clicked.Add(this, &DropDown::Close);
    root.Add<BackKey>().Pressed.Add(this, &DropDown::Close);

    const Rect field = GetBox().AreaIn(sheet);
    const Rect screen = sheet.Area();
    const float row = field.Size.Y;
    const float wanted = row * static_cast<float>(options.size()) + 2 * Margin;
    const float below = field.Position.Y - screen.Position.Y - 2 * Margin;
    const float above = screen.End().Y - field.End().Y - 2 * Margin;
    // Downwards if all rows fit there, or if there is at least as much room as above.
    const bool opensDown = below >= std::min(wanted, above);
    const float room = std::max(below, above);
    // A row that is cut in half says that there is more.
    const float rows = std::floor((room - 2 * Margin) / row - 0.5f) + 0.5f;
    // With rows of 80, ten options and a room of 500, 840 is too much: floor(460 / 80 - 0.5) + 0.5
    // gives 5.5 rows and a height of 480.
    const float height = wanted <= room ? wanted : rows * row + 2 * Margin;
    const float y = opensDown ? field.Position.Y - Margin / 2 : field.End().Y + Margin / 2;

    Image& panel = PutPanel(
        sheet,
        {.Pivot = {0.5f, opensDown ? 1.0f : 0.0f}, .Position = {field.Center().X, y}, .Size = {field.Size.X, height}});
    ScrollView& view = panel.Put<ScrollView>(Fill(Margin));
    view.SetContentSize({0, row * static_cast<float>(options.size())});
    for (int i = 0; i < static_cast<int>(options.size()); ++i) {
        Place place = Along(Anchor::Top, row);
        place.Position.Y = -row * static_cast<float>(i);
        Button& option = view.Content().Put<Button>(place);
        if (i == choice) option.Put<Image>(Fill(4), Shapes::Rounded(20), Palette::Sky);
        Label& label = option.Put<Label>(Fill(16), options[i], Texts::Body);
        label.FitBetween(28, Texts::Body.Size);
        option.Clicked.Add(this, [this, i] {
            Close();
            Choose(i);
        });
    }
    // Leaves one row above the chosen one: choice 4 with rows of 80 scrolls by 240, so row 3 comes
    // first.
    view.SetOffset({0, row * (static_cast<float>(choice) - 1)});
}

}  // namespace Engine
