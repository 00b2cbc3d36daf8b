/*
 * Asks for one to five stars and leads on according to their number. ShowRateAppPopup decides from
 * the stored history whether to ask, and Build then puts a new page below the single instance. The
 * star buttons set starRating, which ButtonAction_Continue reads. An accepted answer, skipping,
 * the back key and Hide all end in ClosePopup, which destroys the page but leaves the instance for
 * the next time.
 */
#include "app/session/RateAppPopup.h"

#include "app/session/RecommendationSystem.h"
#include "app/shell/AppCanvas.h"
#include "app/shell/AppStartHook.h"
#include "app/shell/BlinkAnimator.h"
#include "app/shell/CorporateColors.h"
#include "app/shell/GlobalSoundManager.h"
#include "app/shell/MailLink.h"
#include "app/shell/NoticeHistory.h"
#include "app/shell/PopupPanel.h"
#include "app/shell/Services.h"
#include "app/shell/WallClock.h"
#include "engine/device/Phone.h"
#include "engine/graphics/Pictures.h"
#include "engine/ui/BackKey.h"

namespace App {

namespace {

// Four and five stars lead to the store, one to three to the e-mail.
constexpr int StarsForTheStore = 4;
constexpr std::chrono::days Pause{90};  // before somebody is asked again
// One face for each number of stars, so it needs as many entries as MostStars.
constexpr std::array Faces{"nubo/sad", "nubo/worried", "nubo/thinking", "nubo/happy", "nubo/cheering"};

}  // namespace

void RateAppPopup::ShowRateAppPopup() {
    NoticeHistory history;
    // Somebody asked on 1 January of a common year is left alone until 1 April.
    const bool isTooSoon = Now() < history.rateAppViewDate.Get() + Pause;
    if (history.ratedApp || isTooSoon || (!IsAdultApp() && RecommendationSystem::IsOpen())) return;
    // Noted before there is an answer, so that skipping starts the pause as well.
    history.rateAppViewCount = history.rateAppViewCount + 1;
    history.rateAppViewDate = Today();
    Instance()->Build();
}

void RateAppPopup::Hide() {
    // The instance outlives its popup, so page has to tell whether one is open.
    if (Instance() != nullptr && Instance()->page) Instance()->ClosePopup();
}

void RateAppPopup::Build() {
    // The instance may still hold the stars of an earlier popup.
    starRating = 0;
    page = Object().AddChild();
    const Canvas& canvas = AddCanvas(*page, Cover::Global);
    const PopupPanel popup = PutPopupPanel(canvas, {PopupWidth(canvas.GetBox()), 1130});
    popup.Ground.Object().Add<BackKey>().Pressed.Add(this, &RateAppPopup::ClosePopup);
    const float width = popup.Panel.GetBox().GetSize().X - 100;
    nubo = &PutNubo(popup.Panel, At(Anchor::Top, {0, -50}, {width, 300}));
    nubo->KeepsAspect = true;
    popup.Panel.Put<Label>(At(Anchor::Top, {0, -370}, {width, 80}), Key("_RateAppPopup_Header"), Texts::Heading)
        .FitBetween(30, 54);
    popup.Panel.Put<Label>(At(Anchor::Top, {0, -450}, {width, 100}), Key("_RateAppPopup_SubHeader"), Texts::Centered)
        .FitBetween(28, 40);

    const float step = width / MostStars;
    for (int i = 0; i < MostStars; ++i) {
        // Centres the row: the first star lies two steps left of the middle, the third in it, the
        // fifth two steps right. With a width of 800 that is -320, 0 and 320.
        const float x = step * (static_cast<float>(i) - static_cast<float>(MostStars - 1) / 2);
        Button& star = popup.Panel.Put<Button>(At(Anchor::Top, {x, -570}, {step - 10, 130}));
        star.Object().Name = "Star " + std::to_string(i + 1);
        star.Clicked.Add(this, [this, i] { ButtonAction_StarClick(i + 1); });
        // Refers to the slot in the array, so that the new picture is kept there for
        // ButtonAction_StarClick to tint.
        Image*& picture = stars[static_cast<std::size_t>(i)];
        picture = &star.Put<Image>(Fill(6), Shapes::Of(Shapes::Icon::Star), CorporateColors::molarixLightGrey);
        picture->KeepsAspect = true;
    }
    errorMessage =
        &popup.Panel.Put<Label>(At(Anchor::Top, {0, -710}, {width, 80}), Key("_RateAppPopup_NotSelectedError"),
                                Texts::Centered, CorporateColors::brivonRed);
    errorMessage->FitBetween(28, 36);
    errorMessage->Object().SetActive(false);
    PutButton(popup.Panel, At(Anchor::Bottom, {0, 190}, {460, 130}), Key("_RateAppPopup_ContinueButton"))
        .Clicked.Add(this, &RateAppPopup::ButtonAction_Continue);
    PutButton(popup.Panel, At(Anchor::Bottom, {0, 50}, {460, 110}), Key("_RateAppPopup_SkipButton"), Palette::Mist)
        .Clicked.Add(this, &RateAppPopup::ClosePopup);
}

// Takes 1 to 5; a 0 would reach before the first face.
void RateAppPopup::ButtonAction_StarClick(int star) {
    constexpr Color Chosen = Color::Rgb(0xfff17c);
    starRating = star;
    nubo->Sprite = GetPicture(Faces[static_cast<std::size_t>(star - 1)]);
    // Tints every star anew, so that going from five down to three takes the colour from the last
    // two.
    for (int i = 0; i < MostStars; ++i) {
        stars[static_cast<std::size_t>(i)]->Tint = i < star ? Chosen : CorporateColors::molarixLightGrey;
    }
    errorMessage->Object().SetActive(false);
}

void RateAppPopup::ButtonAction_Continue() {
    GlobalSoundManager::PlayButtonSound(starRating > 0);
    // Without a star the popup stays open and shows the message, which the next tap on a star
    // hides.
    if (starRating == 0) return errorMessage->Object().SetActive(true);
    if (starRating >= StarsForTheStore) {
        // Set only on the way to the store: whoever gave few stars may be asked again after the
        // pause.
        NoticeHistory().ratedApp = true;
        Services::Current().Phone.OpenLink(AppStartHook::Current().GetStoreLink());
    } else {
        Services::Current().Phone.OpenLink(FeedbackMailLink());
    }
    ClosePopup();
}

void RateAppPopup::ClosePopup() {
    page->Destroy();
}

}  // namespace App
