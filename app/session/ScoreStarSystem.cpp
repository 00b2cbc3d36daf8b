/*
 * Runs a result page that counts a round's points up. InputGameData copies the result, resets
 * clock and stars and may open the present, which holds OnFrame back while it is active. Then
 * OnFrame drives score, tubes, stars and the achievements bar from one counted share. After two
 * seconds it sets isDone, shows the tokens and leaves the rest to FinishAchievements, which may
 * ask about the app. Until the first InputGameData, isDone keeps the page at rest.
 */
#include "app/session/ScoreStarSystem.h"

#include <fmt/format.h>

#include <algorithm>
#include <string>
#include <utility>

#include "app/session/BonusCoinsPage.h"
#include "app/session/MiniGameNuboTokenManagement.h"
#include "app/session/SharedUI.h"
#include "app/shell/AppStartHook.h"
#include "app/shell/AppSystem.h"
#include "app/shell/GlobalSoundManager.h"
#include "app/shell/NoticeHistory.h"
#include "app/shell/SoundManager.h"
#include "engine/audio/Sounds.h"
#include "engine/graphics/Pictures.h"
#include "engine/motion/Tween.h"

namespace App {

namespace {

constexpr float LongestCounting = 2;  // seconds
constexpr float ShortestCounting = 0.7f;
constexpr float TokenDelay = 2;
// Shares of the maximum that must be passed, not just reached: 5000 of 10000 points bring one
// star, not two.
constexpr std::array StarShares{0.2f, 0.5f, 0.8f};
constexpr int ScoreForBonus = 8;
constexpr float GoodSide = 20;  // seconds

// These reward whoever achieves everything with a question to the parents.
bool AsksAfterAchievements() {
    const AppType app = AppStartHook::Current().GetCurrentApp();
    return app == AppType::PAINT || app == AppType::SKY || app == AppType::DANCE;
}

}  // namespace

void ScoreStarSystem::OnCreated() {
    PutPanel(*this, At(Anchor::Center, {0, 0}, Size));
    PutStars();
    TextStyle large = Texts::Title;
    large.Size = 120;
    score = &Put<Label>(At(Anchor::Center, {0, 130}, {740, 170}), "0", large);
    PutTubes();
    PutAchievements();

    // The label hangs on the token picture, so switching the label's parent shows or hides both.
    Image& token = Put<Image>(At(Anchor::Center, {-320, -400}, {90, 90}), GetPicture("icons/token"));
    tokens = &token.Put<Label>(At(Anchor::Right, {170, 0}, {160, 80}), Wording(), Texts::Body);
    PutButton(*this, At(Anchor::Center, {150, -400}, {420, 120}), Key("_BrushGame_ContinueButton"))
        .Clicked.Add(this, [this] {
            GlobalSoundManager::PlayButtonSound(true);
            Left.Raise();
        });
    bonus = &Put<BonusCoinsPage>(Fill());
    bonus->Object().SetActive(false);
}

// OnCreated must have run, as bonus is used here. Each call takes the next row and none is given
// back, so a way out is put once, not for every result. In portrait the rows are at -580 and -730,
// below the page's edge at -490; otherwise they stand beside it, at 200 and 50.
Button& ScoreStarSystem::PutWayOut(Wording caption) {
    const auto row = static_cast<float>(waysOut++);
    const bool isUpright = AppStartHook::Current().IsPortrait();
    const Vector2 place = isUpright ? Vector2(0, -580 - 150 * row) : Vector2(650, 200 - 150 * row);
    Button& way = PutButton(*this, At(Anchor::Center, place, {isUpright ? 620.0f : 420.0f, 130}), std::move(caption),
                            Palette::Plum);
    way.Clicked.Add(this, [] { GlobalSoundManager::PlayButtonSound(true); });
    // The new button would otherwise lie over the present.
    bonus->Object().MoveToFront();
    return way;
}

void ScoreStarSystem::TakeBonus() {
    bonus->ClosePage();
}

void ScoreStarSystem::PutStars() {
    for (std::size_t i = 0; i < stars.size(); ++i) {
        const bool isMiddle = i == 1;
        const float size = isMiddle ? 210 : 170;
        const Place at =
            At(Anchor::Center, {210 * (static_cast<float>(i) - 1), isMiddle ? 365.0f : 315.0f}, {size, size});
        // Only the full star is kept in stars, so hiding it leaves the empty one to be seen.
        stars[i] = &Put<Image>(at, GetPicture("icons/star-empty")).Put<Image>(Fill(), GetPicture("icons/star"));
    }
}

void ScoreStarSystem::PutTubes() {
    constexpr Vector2 size{110, 220};
    for (int place = 0; place < SideCount; ++place) {
        const Direction side = SharedUI::BarOrder[place];
        const float x = 180 * (static_cast<float>(place) - 1.5f);
        Image& glass = Put<Image>(At(Anchor::Center, {x, -70}, size), Shapes::Rounded(30), Palette::Mist);
        // The box with its margin of 8 lets OnFrame size the drink as a share of the inside of the
        // glass.
        Image& drink = glass.Put<Box>(Fill(8)).Put<Image>(Fill(), Shapes::Rounded(24), AppSystem::DirectionColor(side));
        // BarOrder decides where a tube stands, but it is stored by its side, because OnFrame
        // pairs tubes[i] with SecondsBrushed[i].
        ForSide(signs, side) = &glass.Put<Image>(At(Anchor::Bottom, {0, 14}, {66, 66}), SharedUI::SignOf(side));
        ForSide(tubes, side) = &drink;
    }
}

void ScoreStarSystem::ShowSideColors(const std::array<Color, SideCount>& colors) {
    for (const Direction side : AllSides) {
        const Color color = ForSide(colors, side);
        ForSide(tubes, side)->Tint = color;
        Image& sign = *ForSide(signs, side);
        // The sign becomes a circle with an arrow in the game's colour. The arrow points right by
        // itself, so up needs 90 degrees and left 180.
        sign.Sprite = Shapes::Circle();
        sign.Put<Image>(Fill(10), Shapes::Of(Shapes::Icon::Right), color)
            .Object()
            .Transform.SetAngle(ForSide(std::array{90.0f, 270.0f, 180.0f, 0.0f}, side));
    }
}

void ScoreStarSystem::PutAchievements() {
    achievements = &Put<Box>(At(Anchor::Center, {0, -260}, {740, 100}));
    achievements->Put<Image>(At(Anchor::Left, {0, 0}, {90, 90}), GetPicture("icons/cup"));
    achieved = &PutProgressBar(*achievements, At(Anchor::Left, {110, 0}, {460, 44}), Palette::Sun);
    level = &achievements->Put<Label>(At(Anchor::Right, {0, 0}, {150, 90}), Wording(), Texts::Title);
    level->FitBetween(32, 64);
}

void ScoreStarSystem::InputGameData(const Result& given) {
    result = given;
    const float share = static_cast<float>(result.Score) / static_cast<float>(std::max(1, result.MaximumPossibleScore));
    // Better rounds count longer: 5000 of 10000 points take one second, while 1000 would take 0.4
    // and are raised to 0.7.
    countingSeconds = std::clamp(LongestCounting * share, ShortestCounting, LongestCounting);
    seconds = 0;
    starCount = 0;
    isDone = false;
    for (Image* star : stars) star->Object().SetActive(false);
    if (result.SideColors) ShowSideColors(*result.SideColors);
    achievements->Object().SetActive(result.PossibleAchievements > 0 || result.Level > 0);
    level->SetText("");
    tokens->Object().Parent()->SetActive(false);
    bonus->Object().SetActive(false);
    bonus->Object().MoveToFront();  // over what a game has added
    // Comes after the reset: if the present opens here, OnFrame waits with nothing counted yet.
    if (result.HasTokens && result.Score >= ScoreForBonus) bonus->ShowIfEarned();
}

void ScoreStarSystem::OnFrame() {
    if (isDone || bonus->Object().IsActive()) return;  // the present hides it
    seconds += FrameSeconds();
    const float counted = std::min(1.0f, seconds / countingSeconds);
    const float points = static_cast<float>(result.Score) * counted;
    score->SetText(std::to_string(static_cast<int>(points)));
    for (std::size_t i = 0; i < tubes.size(); ++i) {
        // A side is full with its quarter of the round: of 120 seconds that is 30, so 15 fill the
        // tube to a half, and 40 no more than 30.
        const float filled =
            std::clamp(result.SecondsBrushed[i] * SideCount / static_cast<float>(result.PlayTime), 0.0f, 1.0f) *
            counted;
        tubes[i]->GetBox().SetPlace(Part({{0, 0}, {1, filled}}));
    }
    // At least 1, so that a maximum of 0 doesn't divide by zero. The loop lets several stars come
    // in one frame when the points jump past more than one limit.
    const auto maximum = static_cast<float>(std::max(1, result.MaximumPossibleScore));
    while (starCount < stars.size() && points / maximum > StarShares[starCount]) PopStar(starCount++);

    const auto possible = static_cast<float>(std::max(1, result.PossibleAchievements));
    achieved->SetValue(counted * static_cast<float>(result.Achievements) / possible);
    // Counting never takes longer than TokenDelay, so a weak round counted in 0.7 seconds also
    // ends after two.
    if (seconds < std::max(TokenDelay, countingSeconds)) return;
    // From now on OnFrame returns at once, so the tokens, the sound and the question come once for
    // each result.
    isDone = true;
    const int collected = MiniGameNuboTokenManagement::Instance()->GetCoinsCollected();
    tokens->SetText(fmt::format("{}/{}", collected, MiniGameNuboTokenManagement::MaxTokensADay));
    tokens->Object().Parent()->SetActive(result.HasTokens);
    FinishAchievements();
}

void ScoreStarSystem::PopStar(std::size_t index) {
    GameObject& star = stars[index]->Object();
    star.SetActive(true);
    star.Transform.SetScale(0);
    Tween::Scale(star, 1, 0.5f).SetCurve(Curve::OutBack);
    SoundManager::ContinueSound(GetSound(std::array{"effects/Star1", "effects/Star2", "effects/Star3"}[index]));
}

void ScoreStarSystem::FinishAchievements() {
    // With nothing to achieve, 0 of 0 doesn't count as everything.
    const bool hasAll = result.PossibleAchievements > 0 && result.Achievements >= result.PossibleAchievements;
    const Wording reached = result.Level > 0 ? Wording(std::to_string(result.Level)) : result.Place;
    if (!reached.IsEmpty()) {
        level->SetText(reached);
        level->Object().Transform.SetScale(0);
        Tween::Scale(level->Object(), 1, 0.5f).SetCurve(Curve::OutBack);
        if (hasAll) SoundManager::ContinueSound(GetSound("effects/LevelUp"));
    }
    if (result.AsksAboutGame || !result.HasTokens) return;  // one question for two players
    const bool isThorough = std::ranges::all_of(result.SecondsBrushed, [](float side) { return side >= GoodSide; });
    NoticeHistory history;
    // Rounds that returned above aren't counted. The question comes at exactly two, so a count of
    // three doesn't bring it again.
    if (isThorough) history.goodCoverageCount = history.goodCoverageCount + 1;
    const bool isSecondGoodOne = isThorough && history.goodCoverageCount == 2;
    if ((hasAll && AsksAfterAchievements()) || isSecondGoodOne) result.AskAboutApp();
}

}  // namespace App
