/*
 * Builds the start page of the paint game from the active child's profile and reports where the
 * child wants to go. Nothing here opens a page: the buttons, the picture and the connect panel
 * raise Taken with a Way, and the listener decides. OnCreated sets up the widgets; Refresh fills
 * them again from the profile when the store reports a change or the page is enabled, and needs
 * the pointers that OnCreated has set.
 */
#include "games/paint/Paint_StartMenuManager.h"

#include <array>

#include "app/session/MXConnectUI.h"
#include "engine/graphics/Pictures.h"
#include "games/paint/Paint_GameColor.h"
#include "games/paint/Paint_ImageColour.h"
#include "games/paint/Paint_SaveDataManager.h"

namespace App {

namespace {

// Looked up anew at every call, so a change of the active profile is noticed. Null isn't checked:
// a profile has to be active while this page is in use.
const Paint_PlayerInfo& Child() {
    return *Paint_SaveDataManager::GetActiveProfile();
}

}  // namespace

void Paint_StartMenuManager::OnCreated() {
    ground = &Put<PaintGround>(Fill(), Child().currentImage / PaintChapters::PicturesEach);
    Image& paper = PutPanel(*this, At(Anchor::Center, {0, 150}, {770, 1120}));
    paper.Object().Name = "Today's picture";
    picture = &paper.Put<Paint_ImageColour>(Fill(30), Child().currentImage, Paint_GameColor::Instance()->Colours);
    paper.Object().Add<Button>().Clicked.Add(this, [this] { Taken.Raise(Way::Pictures); });

    Image& plate = PutPanel(*this, At(Anchor::Top, {0, -36}, {450, 176}));
    plate.Put<Label>(Along(Anchor::Top, 76, 10), Child().GetDisplayName(), Texts::Heading).FitBetween(30, 50);
    progress = &plate.Put<Label>(Along(Anchor::Bottom, 90, 8), Wording(), Texts::Centered);
    progress->FitBetween(28, 34);
    PutButtons();
    ChildStore::Instance()->Changed.Add(this, &Paint_StartMenuManager::Refresh);
    Put<MXConnectUI>(Fill(), MXConnectUI::Menu{.Launch = [this] { Taken.Raise(Way::Level); }});
}

void Paint_StartMenuManager::PutButtons() {
    struct PageButton {
        Way To;
        const char* Name;
        const char* Icon;
        Color Ground;
    };
    constexpr std::array buttons{PageButton{Way::Pictures, "Pictures", "icons/jigsaw", Palette::Sun},
                                 PageButton{Way::Colours, "Colours", "icons/pen", Palette::Berry},
                                 PageButton{Way::Gallery, "Gallery", "icons/heart", Palette::Paper},
                                 PageButton{Way::Goals, "Goals", "icons/medal", Palette::Paper},
                                 PageButton{Way::Settings, "Settings", "icons/settings", Palette::Plum}};
    const auto put = [this](const PageButton& button, const Place& at) {
        Button& made = PutIconButton(*this, at, GetPicture(button.Icon), button.Ground);
        made.Object().Name = button.Name;
        // The target is copied into the listener, because button refers to an entry that is gone
        // once PutButtons has returned.
        made.Clicked.Add(this, [this, to = button.To] { Taken.Raise(to); });
    };
    put({Way::Back, "Back", "icons/back", Palette::Plum}, At(Anchor::TopLeft, {30, -30}, {120, 120}));
    for (std::size_t i = 0; i < buttons.size(); ++i) {
        // The five buttons lie around the middle: i from 0 to 4 gives x = -330, -165, 0, 165 and
        // 330, which leaves 20 between buttons that are 145 wide.
        put(buttons[i], At(Anchor::Bottom, {165 * (static_cast<float>(i) - 2), 50}, {145, 145}));
    }
}

void Paint_StartMenuManager::Refresh() {
    // The division turns the picture's number into its chapter, counted from 0.
    ground->ShowChapter(Child().currentImage / PaintChapters::PicturesEach);
    picture->ShowImage(Child().currentImage, Paint_GameColor::Instance()->Colours);
    progress->SetText(Wording("%1 %2\n%3 %4")
                          .With("%1", Key("_CHAPTER"))
                          .With("%2", std::to_string(Child().Progress.level))
                          .With("%3", Key("_Paint_Painted"))
                          .With("%4", std::to_string(Child().Games)));
}

}  // namespace App
