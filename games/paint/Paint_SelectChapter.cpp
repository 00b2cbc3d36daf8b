/*
 * Shows the chapters as pages, each with a heading and its pictures as cards, and tells through
 * Chosen which open picture was tapped. A page stays empty until ShowChapter comes to it or to its
 * neighbour; FillPage then builds it. Whether a picture is locked, saved or next is looked up
 * while its card is built, so a later change shows only once the page is built again.
 */
#include "games/paint/Paint_SelectChapter.h"

#include <algorithm>

#include "app/shell/GlobalSoundManager.h"
#include "app/shell/GlobalUIController.h"
#include "engine/core/Build.h"
#include "engine/graphics/Pictures.h"
#include "engine/ui/PageStrip.h"
#include "games/paint/Paint_ImageColour.h"
#include "games/paint/Paint_SaveDataManager.h"

namespace App {

namespace {

constexpr Vector2 CardSize{400, 600};

// Looked up anew at each call; a child has to be active while this page is open.
Paint_PlayerInfo& Player() {
    return *Paint_SaveDataManager::GetActiveProfile();
}

}  // namespace

void Paint_SelectChapter::OnCreated() {
    const int chapter = Player().currentImage / PaintChapters::PicturesEach;
    ground = &Put<PaintGround>(Fill(), chapter);
    strip = &Put<PageStrip>(Fill());
    for (int i = 0; i < PaintChapters::Count(); ++i) chapters.push_back(&strip->AddPage());
    PutArrow(Anchor::BottomLeft, "Previous chapter", -1);
    PutArrow(Anchor::BottomRight, "Next chapter", 1);
    // The arrows have to exist by now, since ShowChapter switches them on and off.
    strip->ChangeBegan.Add(this, &Paint_SelectChapter::ShowChapter);
    strip->SetPage(chapter);
    ShowChapter(chapter);
}

void Paint_SelectChapter::PutArrow(Vector2 edge, const char* name, int direction) {
    const float inwards = direction < 0 ? 40 : -40;
    Button& arrow = PutIconButton(*this, At(edge, {inwards, 60}, {140, 140}),
                                  GetPicture(direction < 0 ? "icons/back" : "icons/forward"), Palette::Sun);
    arrow.Object().Name = name;
    arrow.Clicked.Add(this, [this, direction] {
        GlobalSoundManager::PlayButtonSound(true);
        // ShowChapter hides the arrow that would lead past the first or last page, which keeps
        // this number in range.
        strip->GoToPage(strip->GetPage() + direction);
    });
    (direction < 0 ? previous : next) = &arrow;
}

void Paint_SelectChapter::ShowChapter(int chapter) {
    ground->ShowChapter(chapter);
    previous->Object().SetActive(chapter > 0);
    next->Object().SetActive(chapter + 1 < PaintChapters::Count());
    // Neighbours are filled ahead, so that a page has its content before it is turned to. Chapter
    // 0 fills pages 0 and 1, chapter 5 pages 4 to 6. A filled page has at least its heading, so
    // one without children is still to be built.
    for (int near = std::max(0, chapter - 1); near <= std::min(chapter + 1, PaintChapters::Count() - 1); ++near) {
        if (chapters[static_cast<std::size_t>(near)]->Object().ChildCount() == 0) FillPage(near);
    }
}

void Paint_SelectChapter::FillPage(int chapter) {
    Box& page = *chapters[static_cast<std::size_t>(chapter)];
    const std::string number = std::to_string(chapter + 1);
    Image& heading = PutPanel(page, At(Anchor::Top, {0, -40}, {560, 170}));
    heading.Put<Label>(Along(Anchor::Top, 70, 14), Wording("%1 %2").With("%1", Key("_CHAPTER")).With("%2", number),
                       Texts::Centered);
    heading.Put<Label>(Along(Anchor::Bottom, 90, 12), Key("_WORLD_NAME" + number), Texts::Title).FitBetween(36, 64);
    for (int i = 0; i < PaintChapters::PicturesEach; ++i) PutPicture(page, chapter * PaintChapters::PicturesEach + i);
    if (!IsProductionBuild()) {
        PutButton(page, At(Anchor::Top, {0, -222}, {330, 88}), "Unlock all", Palette::Plum)
            .Clicked.Add(this, [this, chapter] { UnlockAllCharacter(chapter); });
    }
    // Chapters count from 0 and levels from 1: level 2 opens chapters 0 and 1, and page 2 gets the
    // notice.
    if (chapter < Player().Progress.level) return;
    Image& notice = PutPanel(page, At(Anchor::Bottom, {0, 36}, {510, 250}), Palette::Sun);
    notice.Put<Label>(Fill(24), Key("_LockedLevelPopup"), Texts::Centered).FitBetween(28, 40);
}

// For testers.
void Paint_SelectChapter::UnlockAllCharacter(int chapter) {
    const auto first = Player().Images.begin() + chapter * PaintChapters::PicturesEach;
    std::for_each(first, first + PaintChapters::PicturesEach, [](auto& image) { image.IsUnlocked = true; });
    Box& page = *chapters[static_cast<std::size_t>(chapter)];
    while (page.Object().ChildCount() > 0) page.Object().Child(page.Object().ChildCount() - 1).Destroy();
    // The level hasn't changed, so a closed chapter keeps its notice though its cards are open
    // now.
    FillPage(chapter);
}

void Paint_SelectChapter::PutPicture(Ground page, int number) {
    const int place = number % PaintChapters::PicturesEach;
    // Two by two, left before right and top before bottom: picture 6 has place 2 and lies at the
    // lower left.
    const Vector2 position{place % 2 == 0 ? -215.0f : 215.0f, place < 2 ? 340.0f : -290.0f};
    const Paint_PlayerInfo::Image& image = Player().Images[static_cast<std::size_t>(number)];
    const bool isNext = number == Player().currentImage;
    Button& card =
        PutButton(page, At(Anchor::Center, position, CardSize), Wording(), isNext ? Palette::Leaf : Palette::Paper);
    card.Object().Name = "Picture " + std::to_string(number + 1);
    Image& paper = card.Put<Image>(Fill({18, 30, 18, 18}), Shapes::Rounded(30), Palette::Paper);
    paper.CatchesTouches = false;
    paper.Put<Paint_ImageColour>(Fill(14), number, image.IsSaved ? image.Colours : Paint_ImageColour::White);
    if (image.IsUnlocked) {
        card.Clicked.Add(this, [this, number] { Chosen.Raise(number); });
        return;
    }
    // Veil and lock let touches through to the card, whose button tells why it is closed.
    paper.Put<Image>(Fill(), Shapes::Rounded(30), Palette::Paper.WithAlpha(0.55f)).CatchesTouches = false;
    paper.Put<Image>(At(Anchor::BottomRight, {-10, 10}, {120, 120}), GetPicture("icons/lock")).CatchesTouches = false;
    // Tells a closed chapter from a single closed picture: at level 2, picture 9 gives 9 / 4 = 2
    // and the text for the chapter, picture 6 gives 1 and the text for the painting.
    const bool isAsleep = number / PaintChapters::PicturesEach >= Player().Progress.level;
    card.Clicked.Add(this, [isAsleep] {
        GlobalSoundManager::PlayButtonSound(false);
        GlobalUIController::ShowTextAlert(Key(isAsleep ? "_LockedLevelPopup" : "_LockedPaintingPopup"));
    });
}

}  // namespace App
