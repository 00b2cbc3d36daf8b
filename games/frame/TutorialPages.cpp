/*
 * Lays explanation pages out on a strip and raises Finished at most once, however the reader gets
 * out. The arrows and the dots all go through Turn, which moves the strip or ends the tutorial.
 * The strip's ChangeBegan then calls ShowPage, which brings dots, step text, left arrow and close
 * button in line with the new page. Where the pages lead to a round, OnFrame ends them as well
 * once a brush has been running long enough.
 */
#include "games/frame/TutorialPages.h"

#include <algorithm>
#include <utility>

#include "app/shell/GlobalSoundManager.h"
#include "app/shell/Sdk.h"
#include "engine/graphics/Pictures.h"
#include "engine/ui/Look.h"
#include "engine/ui/PageStrip.h"
#include "games/frame/BrushingDemo.h"

namespace App {

void TutorialPages::OnCreated() {
    constexpr float Below = 190;
    const bool isWide = GetBox().GetSize().X > GetBox().GetSize().Y;
    Image& sheet = PutPanel(*this, Fill({.Left = 30, .Bottom = Below, .Right = 30, .Top = 30}));
    strip = &sheet.Put<PageStrip>(Fill(20));
    for (const Page& page : pages) {
        // A page's own Show goes before its Side, and Side before its Picture, so a page that sets
        // two of them shows only the first.
        Box& ground = strip->AddPage();
        // Lying down, the words stand beside the picture.
        const Rect show = isWide ? Rect{{0, 0}, {0.5f, 1}} : Rect{{0, 0.4f}, {1, 0.6f}};
        const Rect words = isWide ? Rect{{0.5f, 0}, {0.5f, 1}} : Rect{{0, 0}, {1, 0.4f}};
        if (page.Show) {
            page.Show(ground.Put<Box>(Part(show, 40)));
        } else if (page.Side != Direction::NONE) {
            ground.Put<BrushingDemo>(Part(show, 40)).PlayAnimation(page.Side);
        } else {
            Image& picture = ground.Put<Image>(Part(show, 40), page.Picture);
            picture.KeepsAspect = true;
            picture.CatchesTouches = false;
        }
        Box& text = ground.Put<Box>(Part(words, 30));
        text.Put<Label>(Along(Anchor::Top, 110), page.Title, Texts::Title).FitBetween(30, 56);
        text.Put<Label>(Fill({.Top = page.Title.IsEmpty() ? 0.0f : 120.0f}), page.Text, Texts::Centered)
            .FitBetween(28, 44);
    }
    strip->ChangeBegan.Add(this, &TutorialPages::ShowPage);

    left = &PutIconButton(*this, At(Anchor::BottomLeft, {40, 40}, {120, 120}), GetPicture("icons/back"));
    left->Object().Name = "Previous";
    left->Clicked.Add(this, [this] { Turn(-1); });
    Button& right = PutIconButton(*this, At(Anchor::BottomRight, {-40, 40}, {120, 120}), GetPicture("icons/forward"),
                                  Palette::Leaf);
    right.Object().Name = "Next";
    right.Clicked.Add(this, [this] { Turn(1); });
    close = &PutIconButton(*this, At(Anchor::TopRight, {-20, -20}, {100, 100}), GetPicture("icons/close"));
    close->Object().Name = "Close";
    close->Clicked.Add(this, [this] {
        GlobalSoundManager::PlayButtonSound(false);
        Finish();
    });
    // Before a round the button stays hidden until ShowPage reaches the last page.
    close->Object().SetActive(!leadsToRound);
    PutMarks();
    step = &Put<Label>(At(Anchor::Bottom, {0, 44}, {400, 50}), "", Texts::Centered);
    // Has to come last, as it uses the marks, step, left and close. With a single page it also
    // brings out the close button at once.
    ShowPage(0);
}

void TutorialPages::PutMarks() {
    constexpr Vector2 touched{76, 96};  // as much room as seven leave each other
    // Centres the row: four pages give a middle of 1.5, and so marks at -114, -38, 38 and 114.
    const float middle = static_cast<float>(pages.size() - 1) / 2;
    for (std::size_t i = 0; i < pages.size(); ++i) {
        const float x = (static_cast<float>(i) - middle) * touched.X;
        Button& mark = Put<Button>(At(Anchor::Bottom, {x, 84}, touched));
        mark.Object().Name = "Page " + std::to_string(i + 1);
        // Turn wants a distance, not a page. From page 0 the fourth mark gives 3; a mark can't
        // reach PageCount, so none of them ends the tutorial.
        mark.Clicked.Add(this, [this, i] { Turn(static_cast<int>(i) - strip->GetPage()); });
        marks.push_back(&mark.Put<Image>(At(Anchor::Center, {}, {34, 34}), Shapes::Circle()));
    }
}

bool TutorialPages::IsBrushRunning() {
    return Sdk().IsMotorRunning(1) || Sdk().GetSpeed(1) != Molarix::Mobile::UIKit::BrushingSpeed::None;
}

void TutorialPages::OnFrame() {
    if (leadsToRound && brushing.Step(IsBrushRunning(), FrameSeconds())) Finish();
}

void TutorialPages::Finish() {
    // The flag is set before the event goes out, so a handler that leads back here, or a brush
    // that runs on, raises nothing more.
    if (!std::exchange(isDone, true)) Finished.Raise();
}

void TutorialPages::Turn(int by) {
    GlobalSoundManager::PlayButtonSound(by > 0);
    const int next = strip->GetPage() + by;
    // One step past the end leads out: with three pages, 2 + 1 is 3. Below zero nothing happens
    // but the sound.
    if (next == strip->PageCount()) return Finish();
    if (next >= 0) strip->GoToPage(next);
}

void TutorialPages::ShowPage(int number) {
    const int count = static_cast<int>(pages.size());
    step->SetText(
        Key("_Tutorial_Step").With("%#STEP#%", std::to_string(number + 1)).With("%#COUNT#%", std::to_string(count)));
    for (int i = 0; i < count; ++i)
        marks[static_cast<std::size_t>(i)]->Tint = i == number ? Palette::Leaf : Palette::Stone;
    left->IsInteractable = number > 0;
    if (number == count - 1) close->Object().SetActive(true);  // and stays
}

}  // namespace App
