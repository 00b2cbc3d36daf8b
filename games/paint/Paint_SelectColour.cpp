/*
 * Lets the child give each side of the current picture a colour. A tap on a side makes it the
 * current slot, a tap on a crayon puts that crayon's colour there, and OnFrame slides the crayon
 * out. The colours live in Paint_GameColor and not in the page, so a choice counts at once,
 * without a step that confirms it.
 */
#include "games/paint/Paint_SelectColour.h"

#include <algorithm>

#include "app/session/SharedUI.h"
#include "app/shell/GlobalSoundManager.h"
#include "engine/graphics/Pictures.h"
#include "games/paint/Paint_GameColor.h"
#include "games/paint/Paint_ImageColour.h"
#include "games/paint/Paint_SaveDataManager.h"

namespace App {

namespace {

constexpr float InPlace = 10;  // how far a crayon lies from its edge of the page
constexpr float Taken = 70;
constexpr float SlideSeconds = 0.5f;

PaintColours& Colours() {
    return Paint_GameColor::Instance()->Colours;
}

}  // namespace

void Paint_SelectColour::OnCreated() {
    const Paint_PlayerInfo& player = *Paint_SaveDataManager::GetActiveProfile();
    Put<PaintGround>(Fill(), player.currentImage / PaintChapters::PicturesEach);
    picture = &Put<Paint_ImageColour>(Fill({.Left = 225, .Bottom = 400, .Right = 225, .Top = 320}), player.currentImage,
                                      Colours());
    Image& bubble = PutPanel(*this, At(Anchor::Top, {0, -160}, {800, 130}));
    tip = &bubble.Put<Label>(Fill(20), Key("_CHOOSECOL"), Texts::Centered);
    tip->FitBetween(28, 46);
    for (std::size_t i = 0; i < crayons.size(); ++i) PutCrayon(i);
    for (std::size_t i = 0; i < sides.size(); ++i) PutSide(i);
    // The rings have to exist before a side can be selected.
    SelectSide(0);
}

void Paint_SelectColour::PutSide(std::size_t place) {
    // Spread evenly around the middle: -307.5, -102.5, 102.5 and 307.5.
    const float x = 205 * (static_cast<float>(place) - 1.5f);
    Button& button = PutButton(*this, At(Anchor::Bottom, {x, 150}, {185, 185}), Wording(), Palette::Paper);
    // The place is an index into Colours too, so BarOrder must run left, up, down, right like
    // PaintColours; otherwise a sign would stand on another side's colour.
    const Direction side = SharedUI::BarOrder[place];
    button.Object().Name = "Side " + std::to_string(place);
    rings[place] = &button.Put<Image>(Fill(-8), Shapes::Frame(44, 14), Palette::Ink);
    sides[place] = &button.Put<Image>(Fill({16, 28, 16, 16}), Shapes::Rounded(34), Colours()[place]);
    Image& disc = sides[place]->Put<Image>(At(Anchor::Center, {}, {112, 112}), Shapes::Circle());
    disc.Put<Image>(Fill(16), SharedUI::SignOf(side)).CatchesTouches = false;
    disc.CatchesTouches = false;
    for (Image* each : {rings[place], sides[place]}) each->CatchesTouches = false;
    button.Clicked.Add(this, [this, place] {
        GlobalSoundManager::PlayButtonSound(true);
        SelectSide(place);
    });
}

void Paint_SelectColour::PutCrayon(std::size_t index) {
    const bool isLeft = index < crayons.size() / 2;
    // Each half starts again at the top: of ten crayons, number 7 would be in row 2 on the right,
    // at 400 - 2 * 165 = 70.
    const float y = 400 - 165 * static_cast<float>(index % (crayons.size() / 2));
    crayons[index] = &Put<Box>(At(isLeft ? Anchor::Left : Anchor::Right, {isLeft ? InPlace : -InPlace, y}, {210, 150}));
    Box& turned = crayons[index]->Put<Box>(At(Anchor::Center, {}, {74, 210}));
    turned.Object().Transform.SetAngle(isLeft ? -90 : 90);
    turned.Put<Image>(Fill(), GetPicture("paint/tool/crayon"), Paint_GameColor::Crayons[index]);
    Button& button = crayons[index]->Object().Add<Button>();
    button.Object().Name = "Crayon " + std::to_string(index);
    button.Clicked.Add(this, [this, index] { SetColor(index); });
}

void Paint_SelectColour::SelectSide(std::size_t place) {
    slot = place;
    for (std::size_t i = 0; i < rings.size(); ++i) rings[i]->Object().SetActive(i == slot);
}

void Paint_SelectColour::SetColor(std::size_t crayon) {
    const Color colour = Paint_GameColor::Crayons[crayon];
    // No crayon may be used for a second side, and the current side's own colour counts as taken
    // too. A refused crayon leaves the colours as they are.
    const bool isTaken = std::ranges::find(Colours(), colour) != Colours().end();
    GlobalSoundManager::PlayButtonSound(!isTaken);
    tip->SetText(Key(isTaken ? "_YCPTSC" : "_CHOOSECOL"));
    if (isTaken) return;
    Colours()[slot] = colour;
    sides[slot]->Tint = colour;
    picture->SetColour(Colours());
    chosen = crayon;
}

void Paint_SelectColour::OnFrame() {
    for (std::size_t i = 0; i < crayons.size(); ++i) {
        const float step = FrameSeconds() / SlideSeconds;
        // Runs from 0, in its place, to 1, drawn out: after 0.25 seconds it is 0.5, and x is 10 +
        // 60 * 0.5 = 40. The crayon chosen before goes back at the same pace, and the clamp stops
        // both at their ends.
        reached[i] = std::clamp(reached[i] + (i == chosen ? step : -step), 0.0f, 1.0f);
        const float x = InPlace + (Taken - InPlace) * reached[i];
        // Measured from the crayon's own edge, so inwards is negative on the right.
        crayons[i]->SetPosition({i < crayons.size() / 2 ? x : -x, crayons[i]->GetPosition().Y});
    }
}

}  // namespace App
