/*
 * Shows a sheet over the page with the goals of a level. Show builds it anew each time and keeps
 * it in sheet, which Hide and IsShown look at. The back key and the close button lead to Close,
 * which hides the sheet and then raises Closed; a caller that uses Hide itself gets no Closed. A
 * tap on a row raises Pressed and leaves the sheet open.
 */
#include "games/frame/GoalsPage.h"

#include "app/shell/GlobalSoundManager.h"
#include "app/shell/GlobalUIController.h"
#include "app/shell/SoundManager.h"
#include "engine/audio/Sounds.h"
#include "engine/graphics/Pictures.h"
#include "engine/motion/Tween.h"
#include "engine/ui/BackKey.h"

namespace App {

namespace {

constexpr Vector2 SheetSize{840, 1180};
constexpr float RowHeight = 230;

}  // namespace

void GoalsPage::Show(int level, bool isTopLevel, std::vector<Goal> goals) {
    Hide();
    Image& shade = Put<Image>(Fill(), Palette::Ink.WithAlpha(0.6f));
    sheet = &shade.Object();
    shade.Object().Add<BackKey>().Pressed.Add(this, &GoalsPage::Close);
    Image& paper = PutPanel(shade, At(Anchor::Center, {}, SheetSize));
    // Lying down there is less height: the same sheet, smaller.
    paper.Object().Transform.SetScale(std::min(1.0f, (GetBox().GetSize().Y - 40) / SheetSize.Y));
    paper.Put<Label>(At(Anchor::Top, {0, -40}, {580, 100}), Key("_REWARD"), Texts::Title)
        .FitBetween(34, Texts::Title.Size);
    paper
        .Put<Label>(At(Anchor::Top, {0, -140}, {700, 70}),
                    Wording("%1 %2").With("%1", Key(LevelName)).With("%2", std::to_string(level)), Texts::Heading)
        .FitBetween(30, Texts::Heading.Size);
    // Rows begin at 230, 476 and 722, so the third ends at 952 of the sheet's 1180. A fourth would
    // end at 1198, below its edge.
    float top = 230;
    int number = 0;
    for (const Goal& goal : goals) {
        PutGoal(paper, goal, top, number++);
        top += RowHeight + 16;
    }
    paper
        .Put<Label>(Along(Anchor::Bottom, 150, 50),
                    Key(isTopLevel ? "_RewardsPanel_Subtext_MaxLevel" : "_RewardsInstruction"), Texts::Centered)
        .FitBetween(28, Texts::Centered.Size);
    PutIconButton(paper, At(Anchor::TopRight, {-24, -24}, {96, 96}), GetPicture("icons/close"), Palette::Mist)
        .Clicked.Add(this, &GoalsPage::Close);
}

void GoalsPage::PutGoal(Ground ground, const Goal& goal, float top, int number) {
    Button& row = ground.Put<Button>(At(Anchor::Top, {0, -top}, {760, RowHeight}));
    // The number is the goal's index in the vector given to Show, from 0.
    row.Clicked.Add(this, [this, number] { Pressed.Raise(number); });
    Image& back = row.Put<Image>(Fill(), Shapes::Rounded(40), Palette::Mist);
    // This image covers the whole button and would keep the touches from it.
    back.CatchesTouches = false;
    Image& picture = back.Put<Image>(At(Anchor::Left, {24, 0}, {150, 150}), goal.Picture);
    picture.KeepsAspect = true;
    back.Put<Label>(Fill({.Left = 196, .Bottom = 92, .Right = 24, .Top = 14}), goal.Text, Texts::Body)
        .FitBetween(28, Texts::Body.Size);
    PutProgressBar(back, At(Anchor::BottomLeft, {196, 30}, {350, 44}),
                   goal.Progress.IsReached() ? Palette::Leaf : Palette::Sun)
        .SetValue(goal.Progress.Share());
    back.Put<Label>(At(Anchor::BottomRight, {-16, 20}, {190, 64}), goal.Progress.Text(), Texts::Centered)
        .FitBetween(28, Texts::Centered.Size);
    if (goal.Progress.IsReached()) {
        Image& check = back.Put<Image>(At(Anchor::Left, {114, -52}, {72, 72}), GetPicture("icons/check"));
        if (goal.IsNew) Tween::PunchScale(check.Object(), {0.8f, 0.8f, 0}, 1, 4);
    }
}

void GoalsPage::Hide() {
    // Show calls this too, when there may be no sheet yet.
    if (sheet) sheet->Destroy();
}

void GoalsPage::Close() {
    GlobalSoundManager::PlayButtonSound(false);
    Hide();
    // Closed comes after Hide, so a listener that calls Show at once does not lose its new sheet.
    Closed.Raise();
}

void ShowLevelUp(Sprite picture, Receiver<PopupAnswer> closed, Wording text) {
    SoundManager::ContinueSound(GetSound("effects/LevelUp"));
    GlobalUIController::ShowPopup({.Text = std::move(text),
                                   .Header = Key("_Hooray"),
                                   .Picture = std::move(picture),
                                   .ConfirmLabel = Key("_LevelupPopupButton")},
                                  std::move(closed));
}

}  // namespace App
