/*
 * Builds the page that follows a lesson and brings it to life each time it is shown. OnCreated
 * lays out all the parts once and keeps pointers to those that change. Show works out the coverage
 * from the completions and fills these parts with it. From then on OnFrame lets the ring grow up
 * to the coverage, and Continue uses the same coverage to choose what comes before the main menu.
 */
#include "games/minigames/coach/CoachResults.h"

#include <fmt/format.h>

#include <algorithm>

#include "app/session/BonusCoinsPage.h"
#include "app/session/MiniGameNuboTokenManagement.h"
#include "app/session/RateAppPopup.h"
#include "app/session/ReferralPrompt.h"
#include "app/shell/AppSystem.h"
#include "app/shell/BlinkAnimator.h"
#include "app/shell/CorporateColors.h"
#include "app/shell/GlobalSoundManager.h"
#include "engine/core/EnumName.h"
#include "engine/graphics/Pictures.h"
#include "engine/motion/Tween.h"
#include "engine/ui/BackKey.h"

namespace App {

namespace {

// Shrinks the jaws, the lights on them and the distances between them alike, so that each light
// stays on its area.
constexpr float MouthScale = 0.34f;
constexpr float RingSize = 300;
constexpr float Good = 0.75f;
// Also the share at which the growing ring turns green.
constexpr float Average = 0.5f;
constexpr float ForRating = 0.9f;
constexpr float ForBonus = 0.8f;  // and for recommending the app

}  // namespace

void CoachResults::OnCreated() {
    Put<Image>(Fill(), Palette::Ink.WithAlpha(0.5f));
    panel = &PutPanel(*this, At(Anchor::Center, {0, -60}, {840, 1500}));
    mascot = &PutNubo(*panel, At(Anchor::Top, {0, 210}, {330, 300}));
    panel
        ->Put<Label>(At(Anchor::Top, {0, -100}, {740, 80}), Key("_BrushGame_Results_Header_TotalCoverage"),
                     Texts::Heading)
        .FitBetween(30, Texts::Heading.Size);

    const Place at = At(Anchor::Top, {0, -190}, {RingSize, RingSize});
    const Image& track = panel->Put<Image>(at, Shapes::Frame(RingSize / 2, 36), Palette::Mist);
    ring = &track.Put<Image>(Fill(), Shapes::Frame(RingSize / 2, 36), Palette::Leaf);
    ring->FillKind = Image::Fill::Round;
    percent = &track.Put<Label>(Fill(50), Wording(), Texts::Title);
    message = &panel->Put<Label>(At(Anchor::Top, {0, -510}, {740, 100}), Wording(), Texts::Heading);
    message->FitBetween(30, Texts::Heading.Size);

    const JawPlaces places = JawPlaces::Read();
    PutMouth({-195, -627}, "coach/front", places.front);
    PutMouth({195, -627}, "coach/back", places.back);

    extendMessage = &panel->Put<Label>(At(Anchor::Bottom, {0, 440}, {740, 70}), Key("_BrushGame_ExtendSessionMessage"),
                                       Texts::Centered);
    extendMessage->FitBetween(28, Texts::Centered.Size);
    extend = &PutButton(*panel, At(Anchor::Bottom, {0, 290}, {560, 130}), Key("_BrushGame_ExtendSessionButton"),
                        Palette::Sun);
    // The page only passes the wish on. It neither hides itself nor starts the extra lesson.
    extend->Clicked.Add(this, [this] {
        GlobalSoundManager::PlayButtonSound(true);
        Extended.Raise();
    });
    const Image& token = panel->Put<Image>(At(Anchor::BottomLeft, {60, 100}, {100, 100}), GetPicture("icons/token"));
    tokens = &token.Put<Label>(At(Anchor::Right, {150, 0}, {140, 80}), Wording(), Texts::Body);
    PutButton(*panel, At(Anchor::BottomRight, {-60, 80}, {430, 140}), Key("_BrushGame_ContinueButton"))
        .Clicked.Add(this, &CoachResults::Continue);
    Object().Add<BackKey>().Pressed.Add(this, &CoachResults::Continue);
    bonus = &Put<BonusCoinsPage>(Fill());
}

// An area can lie in both pictures, as the chewing surfaces do. Its name then has two lights,
// which is why they are kept in a multimap.
void CoachResults::PutMouth(Vector2 at, const char* picture, const std::map<std::string, AreaPlace>& places) {
    const Sprite jaws = GetPicture(picture);
    const Image& mouth = panel->Put<Image>(At(Anchor::Top, at, jaws->Picture->Size() * MouthScale), jaws);
    for (const auto& [name, place] : places) {
        const Sprite light = GetPicture(place.picture);
        // Places count from the middle of the unscaled picture: {100, -50} ends up at {34, -17}.
        const Vector2 middle = Vector2(place.at[0], place.at[1]) * MouthScale;
        lights.emplace(name, &mouth.Put<Image>(At(Anchor::Center, middle, light->Picture->Size() * MouthScale), light));
    }
}

// Lights of areas that are not among the completions keep the tint they had.
void CoachResults::Show(const std::map<BrushArea, float>& completions, bool offersMore) {
    coverage = 0;
    for (const auto& [area, completion] : completions) {
        // Each area weighs the same, however large it is. As the division happens inside the loop,
        // an empty map gives a coverage of 0 and divides by nothing.
        coverage += completion / static_cast<float>(completions.size());
        const auto [begin, end] = lights.equal_range(std::string(EnumName(area)));
        for (auto light = begin; light != end; ++light) {
            // What is missing shines: an area that is clean to 0.25 gets a light of 0.75, a
            // finished one gets none.
            light->second->Tint = CorporateColors::molarixPurple.WithAlpha(1 - completion);
        }
    }
    message->SetText(Key(coverage >= Good      ? "_BrushGame_ResultsMessage_Good"
                         : coverage >= Average ? "_BrushGame_ResultsMessage_Average"
                                               : "_BrushGame_ResultsMessage_Bad"));
    mascot->Sprite = GetPicture(coverage >= Good ? "nubo/cheering" : "nubo/happy");
    for (const Widget* part : {static_cast<Widget*>(extend), static_cast<Widget*>(extendMessage)})
        part->Object().SetActive(offersMore);
    // Without the button and its message the panel is 210 shorter.
    panel->GetBox().SetSize({840, offersMore ? 1500.0f : 1290.0f});
    const auto& collected = *MiniGameNuboTokenManagement::Instance();
    tokens->SetText(fmt::format("{}/{}", collected.GetCoinsCollected(), collected.MaxTokensADay));
    Object().SetActive(true);
    // This has to come before ShowIfEarned. A bonus page still open from an earlier time would
    // otherwise stay in front and hold up the ring.
    bonus->Object().SetActive(false);
    if (coverage >= ForBonus) bonus->ShowIfEarned();
    panel->Object().Transform.SetScale(0.7f);
    Tween::Scale(panel->Object(), 1, 0.4f).SetCurve(Curve::OutBack);
    // The ring starts from nothing again whenever the page is shown.
    seconds = 0;
}

// The ring fills in a second, from red to green.
void CoachResults::OnFrame() {
    if (bonus->Object().IsActive()) return;  // it hides the ring
    seconds += FrameSeconds();
    const float shown = std::min(1.0f, seconds) * coverage;
    ring->FillAmount = shown;
    // The colour follows what is shown, not the result. At a coverage of 0.8 the ring is red for
    // about 0.31 s, yellow until about 0.63 s and then green.
    ring->Tint = shown < 0.25f ? Palette::Berry : shown < Average ? Palette::Sun : Palette::Leaf;
    // The cast cuts off decimals, and the sum of many shares may end just below the whole: 0.99999
    // would read 99% without the small addition.
    percent->SetText(fmt::format("{}%", static_cast<int>(shown * 100 + 0.01f)));
}

// The referral comes first and, if it shows, keeps the player here, without rating or menu. The
// rating popup doesn't hold anything up. With 0.85 only the referral is asked for, with 0.95 the
// rating too if no referral was due.
void CoachResults::Continue() {
    GlobalSoundManager::PlayButtonSound(true);
    if (coverage >= ForBonus && ReferralPrompt::Instance()->ShowIfDue(true)) return;
    if (coverage >= ForRating) RateAppPopup::ShowRateAppPopup();
    AppSystem::ReturnToMain();
}

}  // namespace App
