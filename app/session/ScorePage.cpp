/*
 * Shows the result of a game and leads on from it. Show fills in the texts and, after a new high
 * score, lets the bonus page come first; its Closed event then starts ShowPoints, which otherwise
 * follows at once. Continue goes through the recommendation page if an opinion is wanted, and that
 * page's Answered leads to Leave, as Continue itself does otherwise. Leave ends in the referral
 * page or in the main menu.
 */
#include "app/session/ScorePage.h"

#include <fmt/format.h>

#include <memory>
#include <tuple>
#include <utility>

#include "app/profiles/GameData.h"
#include "app/session/BonusCoinsPage.h"
#include "app/session/GameSessionManager.h"
#include "app/session/MiniGameNuboTokenManagement.h"
#include "app/session/RecommendationSystem.h"
#include "app/session/ReferralPrompt.h"
#include "app/shell/AppSystem.h"
#include "app/shell/BlinkAnimator.h"
#include "app/shell/GlobalSoundManager.h"
#include "app/shell/Names.h"
#include "app/shell/SoundManager.h"
#include "app/shell/Texts.h"
#include "engine/graphics/Pictures.h"
#include "engine/motion/Tween.h"
#include "engine/ui/BackKey.h"

namespace App {

namespace {

// The caption and, beside it, the value.
std::pair<Label*, Label*> PutResult(Ground ground, float y, const char* icon) {
    Image& row = ground.Put<Image>(At(Anchor::Center, {0, y}, {660, 116}), Shapes::Rounded(58), Palette::Mist);
    row.Put<Image>(At(Anchor::Left, {20, 0}, {84, 84}), GetPicture(icon));
    Label& caption = row.Put<Label>(Fill({.Left = 126, .Right = 240}), Wording(), Texts::Body);
    caption.FitBetween(28, Texts::Body.Size);
    TextStyle right = Texts::Heading;
    right.Alignment = TextAlignment::Right;
    return {&caption, &row.Put<Label>(Fill({.Left = 400, .Right = 36}), Wording(), right)};
}

}  // namespace

void ScorePage::OnCreated() {
    Put<Image>(Fill(), Palette::Ink.WithAlpha(0.5f));
    panel = &PutPanel(*this, At(Anchor::Center, {0, -60}, {820, 1100}));
    mascot = &PutNubo(*panel, At(Anchor::Top, {0, 250}, {400, 366}));
    scoreCaption = &panel->Put<Label>(At(Anchor::Top, {0, -125}, {700, 76}), Wording(), Texts::Heading);
    TextStyle large = Texts::Title;
    large.Size = 160;
    score = &panel->Put<Label>(At(Anchor::Top, {0, -205}, {740, 235}), Wording(), large);
    std::tie(highScoreCaption, highScore) = PutResult(*panel, 20, "icons/crown");
    const auto [caption, value] = PutResult(*panel, -120, "icons/token");
    caption->SetText(Key("_ScorePage_Tokens"));
    tokens = value;
    award = &panel->Put<Box>(At(Anchor::Top, {270, 60}, {220, 220}));
    award->Put<Image>(Fill(), GetPicture("rewards/medal-high-score"));
    PutButton(*panel, At(Anchor::Bottom, {0, 70}, {500, 150}), Key("_BrushGame_ContinueButton"))
        .Clicked.Add(this, &ScorePage::Continue);
    Object().Add<BackKey>().Pressed.Add(this, &ScorePage::Continue);
    bonus = &Put<BonusCoinsPage>(Fill());
    bonus->Closed.Add(this, &ScorePage::ShowPoints);
    RecommendationSystem::Instance()->Answered.Add(this, [this] {
        // Answered belongs to the one shared instance, so this reacts only while this page is open
        // and has asked.
        if (asksForOpinion && Object().IsActive()) Leave();
    });
}

void ScorePage::Show() {
    const GameSessionManager& session = *GameSessionManager::Instance();
    const bool isBest = session.HasNewHighScore();
    const BrusherProfile* child = GameData::Instance()->GetActiveProfile();
    // Asks after the first game only, that is with a count of 0 or 1. Without a child it is false,
    // and Continue relies on that.
    asksForOpinion = child != nullptr && child->GamesPlayed <= 1;
    mascot->Sprite = GetPicture(isBest ? "nubo/cheering" : "nubo/proud");
    highScore->SetText(std::to_string(child != nullptr ? child->GetHighScore(AppSystem::GetCurrentState()) : 0));
    scoreCaption->SetText(ToUpper(Text("_SCORE")));
    highScoreCaption->SetText(ToUpper(Text("_HIGHSCORE")));
    const auto& collected = *MiniGameNuboTokenManagement::Instance();
    tokens->SetText(fmt::format("{}/{}", collected.GetCoinsCollected(), collected.MaxTokensADay));
    Object().SetActive(true);
    // Hidden first, so that the check at the end is true only if ShowIfEarned has just opened it.
    bonus->Object().SetActive(false);
    if (isBest) {
        SoundManager::ContinueSound(SoundManager::SFXType::HighScore);
        bonus->ShowIfEarned();
    }
    // If the bonus page is open, the points wait until it closes, so that their animation is not
    // missed behind it.
    if (!bonus->Object().IsActive()) ShowPoints();
}

void ScorePage::ShowPoints() {
    const GameSessionManager& session = *GameSessionManager::Instance();
    // Set back at every showing, since the tween has to start from the small size again.
    panel->Object().Transform.SetScale(0.7f);
    Tween::Scale(panel->Object(), 1, 0.4f).SetCurve(Curve::OutBack);
    CountUp(session.GetGameSessionScore());
    award->Object().SetActive(session.HasNewHighScore());
    // Invisible until the delay is over, so the medal pops up while the points, which take 1.2
    // seconds, are still counting.
    award->Object().Transform.SetScale(0);
    Tween::Scale(award->Object(), 1, 0.6f).SetCurve(Curve::OutBack).SetDelay(0.8f);
}

void ScorePage::CountUp(int points) const {
    // The tween goes on after this method has returned, so the number lives on the heap, shared by
    // the function that reads it and the one that writes it.
    const auto shown = std::make_shared<int>(0);
    score->SetText("0");
    Tween::Value(
        *score, [shown] { return *shown; },
        [shown, label = score](int now) {
            *shown = now;
            label->SetText(std::to_string(now));
        },
        points, 1.2f);
}

void ScorePage::Continue() {
    GlobalSoundManager::PlayButtonSound(true);
    if (!asksForOpinion) return Leave();
    // There is a profile here, because asksForOpinion is set only when Show found one.
    const BrusherProfile& child = *GameData::Instance()->GetActiveProfile();
    RecommendationSystem::Instance()->ShowRecommendation(GameSessionManager::Instance()->GetRecord().GetAllSeconds(),
                                                         AppSystem::GetCurrentState(), child.displayName, child.age);
}

void ScorePage::Leave() {
    // Cleared first, so that a later Answered cannot make the page leave a second time.
    asksForOpinion = false;
    // When the referral page opens, the way to the menu is left to whoever offers that page; going
    // there now would take it away at once.
    if (!ReferralPrompt::Instance()->ShowIfDue(GameSessionManager::Instance()->HasNewHighScore())) {
        AppSystem::ReturnToMain();
    }
}

}  // namespace App
