#pragma once

#include <array>
#include <functional>
#include <optional>
#include <vector>

#include "app/session/RateAppPopup.h"
#include "app/shell/AppState.h"
#include "app/shell/Chronos.h"
#include "engine/ui/Look.h"

namespace App {

class BonusCoinsPage;

// The result page of the race and the game worlds: the points are counted up, while a tube for
// each side fills and up to three stars come; then what has been achieved, and the level.
//
//     page.InputGameData({.SecondsBrushed = seconds, .Score = formula.CalculateScore(seconds, points)});
class ScoreStarSystem final : public Widget {
public:
    static constexpr Vector2 Size{820, 980};

    struct Result {
        std::array<float, SideCount> SecondsBrushed{};
        int PlayTime = Chronos::GetPlayTime();  // of the round, in seconds
        int Score = 0;
        int MaximumPossibleScore = 10000;
        int Achievements = 0;
        int PossibleAchievements = 0;
        int Level = 0;       // 0 shows none
        Wording Place = {};  // of a race, where a level would be
        // Tokens, and the present of the day, go to the first of two players: the other's page leaves them out.
        bool HasTokens = true;
        std::optional<std::array<Color, SideCount>> SideColors = {};  // of a game that has its own
        bool AsksAboutGame = false;  // afterwards; so nobody is asked about the app now
        // Asks the parents, after an especially good one.
        std::function<void()> AskAboutApp = RateAppPopup::ShowRateAppPopup;
    };

    void InputGameData(const Result& result);
    // The child has seen enough.
    Event<> Left;
    // Another way out, beside or below the page: to a gallery, or to another round.
    Button& PutWayOut(Wording caption);
    // For whoever leaves before the present on it was opened.
    void TakeBonus();

    void OnCreated() override;
    void OnFrame() override;

private:
    void PutStars();
    void PutTubes();
    void ShowSideColors(const std::array<Color, SideCount>& colors);
    void PutAchievements();
    void PopStar(std::size_t index);
    void FinishAchievements();

    Result result;
    float seconds = 0;  // since it began to count
    float countingSeconds = 0;
    std::size_t starCount = 0;
    int waysOut = 0;
    bool isDone = true;

    Label* score = nullptr;
    std::array<Image*, 3> stars{};
    std::array<Image*, SideCount> tubes{};
    std::array<Image*, SideCount> signs{};  // on them
    Box* achievements = nullptr;
    Slider* achieved = nullptr;
    Label* level = nullptr;
    Label* tokens = nullptr;
    BonusCoinsPage* bonus = nullptr;
};

}  // namespace App
