/*
 * Asks for a rating of the game just played and turns it, with the brushing times and the age,
 * into a suggestion for another game. One page holds two panels, of which one shows at a time.
 * ShowRecommendation stores the session and opens the first, a face sets the selection, and
 * FeedbackResponse either leaves or ends in Recommend, which logs and swaps the panels. The later
 * steps read the stored session, so it has to be set before the page opens. Exit raises Answered;
 * going on to the recommended game does not.
 */
#include "app/session/RecommendationSystem.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>

#include "app/account/MolarixAPIHandler.h"
#include "app/shell/AppCanvas.h"
#include "app/shell/AppScenes.h"
#include "app/shell/AppSystem.h"
#include "app/shell/BlinkAnimator.h"
#include "app/shell/GamePicture.h"
#include "app/shell/GlobalSoundManager.h"
#include "app/shell/Localization.h"
#include "app/shell/StoreManager.h"
#include "app/shell/UIAnimator.h"
#include "engine/core/Loop.h"
#include "engine/graphics/Pictures.h"
#include "engine/ui/BackKey.h"
#include "engine/ui/Group.h"
#include "engine/ui/SameSize.h"

namespace App {

namespace {

struct Choice {
    std::string_view Logged;
    std::string_view Text;
    std::string_view Face;
    Color Color;
};

// In the order of Rating, whose value is the index here: Easy is 0, Ok 1 and Hard 2. Rating::None
// is 3 and has no entry, so it must not be looked up.
constexpr std::array Choices{
    Choice{"easy", "_Recommendation_Feedback_Button_Easy", "happy", Palette::Leaf},
    Choice{"ok", "_Recommendation_Feedback_Button_OK", "cheeky", Palette::Sun},
    Choice{"hard", "_Recommendation_Feedback_Button_Hard", "worried", Palette::Berry},
};
constexpr float FaceStep = 250;

// A key and not yet a text: Key() shows it in the language of the app, LoggedName looks it up in
// English.
std::string NameKey(AppState game) {
    return std::string(AppScenes::Current().GetGame(game).Name);
}

// As the backend knows a game: its English name without blanks.
std::string LoggedName(AppState game) {
    std::string name = Localization::Instance()->GetLocalization(NameKey(game), ELanguage::en);
    std::erase(name, ' ');
    return name;
}

// The value of the level is the index, so it has to lie between 0 and 3 and keep this order.
std::string_view LoggedLevel(DifficultyLevel level) {
    return std::array{"none", "easy", "medium", "hard"}[static_cast<std::size_t>(level)];
}

// Old reports are read so: who has brushed most did "bad".
std::string_view LoggedPerformance(DifficultyLevel level) {
    return std::array{"", "good", "medium", "bad"}[static_cast<std::size_t>(level)];
}

}  // namespace

bool RecommendationSystem::IsOpen() {
    // May be asked before there is an instance, hence the check for null first.
    return Instance() != nullptr && Instance()->page->Object().IsActive();
}

void RecommendationSystem::OnFirstCreated() {
    Object().Name = "Recommendation";
    page = &AddCanvas(Object(), Cover::Global).Put<Box>(Fill());
    page->Object().Add<BackKey>().Pressed.Add(this, &RecommendationSystem::Exit);
    page->Put<Image>(Fill(), Palette::Ink.WithAlpha(0.6f));
    PutFeedbackPanel(*page);
    PutAdvicePanel(*page);
    page->Object().SetActive(false);
}

void RecommendationSystem::PutFeedbackPanel(Ground ground) {
    feedback = &PutPanel(ground, At(Anchor::Center, {0, 0}, {840, 900}));
    question = &feedback->Put<Label>(Along(Anchor::Top, 200, 40), Wording(), Texts::Heading);
    question->FitBetween(30, Texts::Heading.Size);
    faces = &feedback->Put<Box>(At(Anchor::Center, {0, 60}, {760, 240}));
    SameSize texts;
    for (std::size_t i = 0; i < buttons.size(); ++i) {
        // Centres the three faces: x is -250, 0 and 250. The index becomes a float before 1 is
        // taken off, since an unsigned 0 would wrap around.
        const float x = FaceStep * (static_cast<float>(i) - 1);
        Button& button = faces->Put<Button>(At(Anchor::Center, {x, 0}, {220, 220}));
        button.Object().Name = Choices[i].Logged;
        button.Clicked.Add(this, [this, i] { ChangeSelection(static_cast<Rating>(i)); });
        // Kept is the coloured ground and not the button, because ChangeSelection tints and lifts
        // it, and the face that is put on it.
        buttons[i] = &button.Put<Image>(Fill(), Shapes::Rounded(60), Palette::Mist);
        PutNubo(*buttons[i], Fill(12), Choices[i].Face);
        texts.Fit(faces->Put<Label>(At(Anchor::Center, {x, -160}, {240, 80}), Key(std::string(Choices[i].Text)),
                                    Texts::Heading),
                  28, 44);
    }
    Button& submit = PutButton(*feedback, At(Anchor::Bottom, {0, 70}, {480, 140}), Key("_Recommendation_Submit"));
    submit.Clicked.Add(this, &RecommendationSystem::FeedbackResponse);
    // Only dims the button while nothing is picked. A press still reaches FeedbackResponse, which
    // then shakes the faces.
    submitLook = &submit.Object().Add<Group>();
}

void RecommendationSystem::PutAdvicePanel(Ground ground) {
    advice = &PutPanel(ground, At(Anchor::Center, {0, 0}, {840, 1050}));
    advice->Put<Label>(Along(Anchor::Top, 130, 50), Key("_ThankYouForYourFeedBack"), Texts::Heading)
        .FitBetween(30, Texts::Heading.Size);
    gamePicture = &advice->Put<Image>(At(Anchor::Top, {0, -180}, {350, 350}));
    reasonText = &advice->Put<Label>(At(Anchor::Center, {0, -140}, {720, 240}), Wording(), Texts::Centered);
    reasonText->FitBetween(30, 44);
    PutButton(*advice, At(Anchor::Bottom, {0, 70}, {480, 140}), Key("_BrushGame_ContinueButton"))
        .Clicked.Add(this, &RecommendationSystem::ContinueToRecommendedGame);
    PutIconButton(*advice, At(Anchor::TopRight, {-24, -24}, {100, 100}), GetPicture("icons/close"), Palette::Mist)
        .Clicked.Add(this, &RecommendationSystem::Exit);
}

void RecommendationSystem::ShowRecommendation(const std::array<float, SideCount>& seconds, AppState game,
                                              std::string child, int ageOfChild) {
    secondsBrushed = seconds;
    played = game;
    profile = std::move(child);
    age = ageOfChild;
    // Clears the pick of an earlier time, which would otherwise still be lit and could be
    // submitted. None also keeps this silent.
    ChangeSelection(Rating::None);
    question->SetText(Key("_Game_feedback_Header").With("%#GamePlayed#%", Key(NameKey(game))));
    feedback->Object().SetActive(true);
    advice->Object().SetActive(false);
    page->Object().SetActive(true);
}

void RecommendationSystem::ChangeSelection(Rating rating) {
    selection = rating;
    submitLook->Alpha = rating == Rating::None ? 0.4f : 1;
    for (std::size_t i = 0; i < buttons.size(); ++i) {
        // With None no index matches, so all three fall back to grey and to their place.
        const bool isPicked = static_cast<Rating>(i) == rating;
        buttons[i]->Tint = isPicked ? Choices[i].Color : Palette::Mist;
        buttons[i]->GetBox().MoveTo({0, isPicked ? 15.0f : 0.0f}, 0.15f);
    }
    if (rating != Rating::None) GlobalSoundManager::PlayButtonSound(true);
}

void RecommendationSystem::FeedbackResponse() {
    GlobalSoundManager::PlayButtonSound(selection != Rating::None);
    // Easy looks for a game by how well was brushed, Ok only logs and leaves, and Hard looks for
    // something easier. Without a pick the page stays open.
    switch (selection) {
        case Rating::Easy:
            return ShowMiniGameRecommendation(PerformanceCheck(secondsBrushed));
        case Rating::Ok:
            LogRecommendation("NA");
            return Exit();
        case Rating::Hard:
            // Paint is the first choice after a game that was too hard, unless it was that very
            // game or is not ready; then any easy one will do.
            if (played != AppState::Paint && AppScenes::Current().IsReady(AppState::Paint)) {
                return Recommend(AppState::Paint, Key("_Recommendation_Header_TooHard"));
            }
            return RecommendOneOf({.Target = DifficultyLevel::EASY}, Key("_Recommendation_Header_TooHard"));
        case Rating::None:
            UIAnimator::Shake(*faces, {1, 0}, 0.5f, 10, 10);
    }
}

void RecommendationSystem::ShowMiniGameRecommendation(DifficultyLevel wanted) {
    // Weighs the difficulty of the game played against the level reached by brushing and the age.
    // The result also decides which reason is shown.
    const GameAdvice target = GameAdvice::For(AppScenes::Current().GetGame(played).Difficulty, wanted, age);
    RecommendOneOf(target,
                   Key(target.WasTooEasy ? "_Recommendation_Header_TooEasy" : "_Recommendation_Header_SameLevel"));
}

void RecommendationSystem::RecommendOneOf(const GameAdvice& target, Wording reason) {
    const std::vector<AppState> choice = target.GetChoice(AppScenes::Current().GetGames(), played);
    // Nothing fits, so the page closes without advice and without a log entry. The draw below
    // needs at least one game.
    if (choice.empty()) return Exit();
    const AppState next =
        choice[static_cast<std::size_t>(Loop::Current().GetRandom().Range(0, static_cast<int>(choice.size())))];
    Recommend(next, std::move(reason));
}

void RecommendationSystem::Recommend(AppState game, Wording reason) {
    recommended = game;
    // Logged as soon as it is shown, whether or not the child then goes there.
    LogRecommendation(LoggedName(game));
    reasonText->SetText(Wording("%1 %2 <b>%3</b>")
                            .With("%1", std::move(reason))
                            .With("%2", Key("_Recommendation_Header_TryGame_Prefix"))
                            .With("%3", Key(NameKey(game))));
    gamePicture->Sprite = GetGamePicture(game);
    feedback->Object().SetActive(false);
    advice->Object().SetActive(true);
}

// Needs a real rating, as the selection is used as an index into Choices. FeedbackResponse sees to
// that: its branch for None does not log.
void RecommendationSystem::LogRecommendation(std::string game) const {
    MolarixAPIHandler::Instance()->LogRecommendationEvent(
        {{.recommended_game_id = std::move(game),
          .user_rating = std::string(Choices[static_cast<std::size_t>(selection)].Logged),
          .user_age = age,
          .profile_id = profile,
          .played_game_id = LoggedName(played),
          .played_game_difficulty = std::string(LoggedLevel(AppScenes::Current().GetGame(played).Difficulty)),
          .played_game_performance = std::string(LoggedPerformance(PerformanceCheck(secondsBrushed)))}});
}

// Does not raise Answered, since whoever listens would go on from the old place while this already
// leads to another one.
void RecommendationSystem::ContinueToRecommendedGame() {
    GlobalSoundManager::PlayButtonSound(true);
    page->Object().SetActive(false);
    if (AppStartHook::Current().IsMXKidsApp()) {
        // Set before the return, so that the main scene can find it.
        AppSystem::Instance()->GameToShow = recommended;
        AppSystem::ReturnToMain();
    } else if (recommended != AppSystem::GetCurrentState()) {
        StoreManager::LaunchApp(AppScenes::Current().GetGame(recommended).Edition);
    }
}

void RecommendationSystem::Exit() {
    // Hidden before the event, so that listeners already find IsOpen() false.
    page->Object().SetActive(false);
    Answered.Raise();
}

}  // namespace App
