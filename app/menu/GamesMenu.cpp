/*
 * Sorts the games by age into two drawers that slide open and shut inside one scroller. OnCreated
 * builds both drawers with their cards, and ShowGamesPage then opens what suits the active child.
 * A tap on a header only flips IsOpen: OnFrame moves Share towards it, and Arrange turns Share
 * into places, heights and the length of the scroller. So Arrange has to run after a change of
 * Share, or nothing moves on the screen.
 */
#include "app/menu/GamesMenu.h"

#include <algorithm>
#include <string>

#include "app/menu/GameSelectionButton.h"
#include "app/menu/TrainingPage.h"
#include "app/profiles/GameData.h"
#include "app/session/GameAdvice.h"
#include "app/shell/AppScenes.h"
#include "app/shell/AppStartHook.h"
#include "app/shell/Game.h"
#include "app/shell/GlobalSoundManager.h"
#include "engine/graphics/Pictures.h"
#include "engine/ui/Look.h"
#include "engine/ui/Mask.h"
#include "engine/ui/SameSize.h"
#include "engine/ui/ScrollView.h"

namespace App {

namespace {

constexpr float HeaderHeight = 240;
constexpr float Gap = 20;
constexpr float OpeningSeconds = 1.0f / 3;

}  // namespace

void GamesMenu::OnCreated() {
    miniGameArea = &Put<ScrollView>(Fill());
    std::array<std::vector<AppState>, 2> games;
    for (const Game& game : AppScenes::Current().GetGames()) {
        const bool hasOwnPage = game.State == TrainingPage::Coach;
        if (!hasOwnPage) games[game.Age < BigChild ? 0 : 1].push_back(game.State);
    }
    drawers = {MakeDrawer(3, games[0]), MakeDrawer(BigChild, games[1])};
    // The handlers keep references into the member array, so they are added only once the finished
    // drawers are in it.
    for (Drawer& drawer : drawers) {
        drawer.Header->Clicked.Add(this, [&drawer] {
            GlobalSoundManager::PlayButtonSound(true);
            drawer.IsOpen = !drawer.IsOpen;
        });
    }
    ShowGamesPage();
}

GamesMenu::Drawer GamesMenu::MakeDrawer(int age, const std::vector<AppState>& games) {
    const Ground ground(miniGameArea->Content());
    const bool isSmall = age < BigChild;
    Drawer drawer;
    drawer.Header = &ground.Put<Button>(Along(Anchor::Top, HeaderHeight, Gap));
    drawer.Header->Put<Image>(Fill(), Shapes::Rounded(48), isSmall ? Palette::Sun : Palette::Plum);
    const std::string season = AppStartHook::Current().IsChristmasAvailable() ? "-winter" : "";
    drawer.Header
        ->Put<Image>(At(Anchor::Left, {30, 0}, {220, 220}), GetPicture("home/age-" + std::to_string(age) + season))
        .KeepsAspect = true;
    Label& title = drawer.Header->Put<Label>(
        Fill({.Left = 260, .Right = 130}), Key(isSmall ? "_AgeHeader_threePlus" : "_AgeHeader_sixPlus"), Texts::Title);
    title.Wraps = false;
    title.FitBetween(32, 64);
    Place arrow = At(Anchor::Right, {-85, 0}, {70, 70});
    arrow.Pivot = Anchor::Center;  // about which it turns
    drawer.Arrow = &drawer.Header->Put<Image>(arrow, Shapes::Of(Shapes::Icon::Down), Palette::Ink);

    drawer.Content = &ground.Put<Box>(Along(Anchor::Top, 0, Gap));
    // While a drawer moves, its content is lower than its cards need; the mask cuts off what hangs
    // out.
    drawer.Content->Object().Add<Mask>();
    const float width = drawer.Content->GetSize().X;
    const std::size_t columns = width > 1200 ? 3 : 2;
    // The gaps between the columns come off first: a width of 1240 gives three columns of (1240 -
    // 40) / 3 = 400.
    const float side = (width - Gap * static_cast<float>(columns - 1)) / static_cast<float>(columns);
    SameSize names;
    for (std::size_t i = 0; i < games.size(); ++i) {
        const float left = static_cast<float>(i % columns) * (side + Gap);
        // The gap above belongs to the drawer: a card's tab reaches into it.
        const float top = Gap + static_cast<float>(i / columns) * (side + Gap);
        drawer.Content->Put<GameSelectionButton>(At(Anchor::TopLeft, {left, -top}, {side, side}), games[i])
            .FitName(names);
        // Each card overwrites this, and the last one stands in the lowest row. Five cards of 400
        // in three columns end at 440 + 400 = 840; without games it stays 0.
        drawer.Height = top + side;
    }
    return drawer;
}

void GamesMenu::ShowGamesPage() {
    const BrusherProfile* child = GameData::Instance()->GetActiveProfile();
    const int age = child != nullptr ? child->age : 0;
    drawers[0].IsOpen = age < BigChild;
    // Without an active child the age counts as 0, which opens both drawers.
    drawers[1].IsOpen = age < 1 || age >= BigChild;
    // Share jumps to its end here, so OnFrame will see no change and Arrange must be called
    // directly.
    for (Drawer& drawer : drawers) drawer.Share = drawer.IsOpen ? 1 : 0;
    Arrange();
}

void GamesMenu::OnFrame() {
    // At 60 frames a second this is 0.05, so that a drawer needs 20 frames.
    const float step = FrameSeconds() / OpeningSeconds;
    bool isMoving = false;
    for (Drawer& drawer : drawers) {
        const float before = drawer.Share;
        drawer.Share = std::clamp(drawer.Share + (drawer.IsOpen ? step : -step), 0.0f, 1.0f);
        // The clamp lets Share come to rest at exactly 0 or 1, and from then on the layout is left
        // alone.
        isMoving = isMoving || drawer.Share != before;
    }
    if (isMoving) Arrange();
}

void GamesMenu::Arrange() {
    float top = Gap;
    for (const Drawer& drawer : drawers) {
        drawer.Header->GetBox().SetPosition({0, -top});
        drawer.Arrow->Object().Transform.SetAngle(180 * drawer.Share);
        top += HeaderHeight;
        const float height = drawer.Height * drawer.Share;
        drawer.Content->SetPosition({0, -top});
        drawer.Content->SetSize({drawer.Content->GetSize().X, height});
        drawer.Content->Object().SetActive(drawer.Share > 0);
        top += height + Gap;
    }
    // With both drawers shut, top has grown from 20 to 280 to 540, and the content is 560 high.
    miniGameArea->SetContentSize({0, top + Gap});
}

}  // namespace App
