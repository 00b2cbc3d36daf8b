/*
 * Shows a child's medals and, behind a button, the statistics, one page at a time. ShowMedals and
 * ShowStats each build their page anew through OpenPage, which removes the one before. The goals
 * gathered for the medals page are kept, because ShowMedal looks up the pressed one by its index.
 * Leaving the statistics leads back to the medals, and closing the medals raises Left for the
 * owner.
 */
#include "games/dance/Dance_RewardsMenu.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>

#include "app/session/ScorePanelManager.h"
#include "app/shell/Chronos.h"
#include "app/shell/GlobalSoundManager.h"
#include "app/shell/GlobalUIController.h"
#include "app/shell/WallClock.h"
#include "engine/graphics/Pictures.h"
#include "engine/ui/BackKey.h"
#include "games/dance/Dance_GameUIManager.h"
#include "games/dance/Dance_ToolTips.h"

namespace App {

namespace {

// In the order of the rules' goals.
struct Medal {
    const char* Picture;
    // Key of the description; with NAME added it is the key of the title, as "_RW3NAME".
    const char* Text;
    // The number looked for among the child's new rewards, not an amount of coins.
    int Reward;
};
// The position is cast to LevelRules::Goal, so a row moved here would show the progress of another
// goal.
constexpr std::array Medals{Medal{"icons/calendar", "_RW2", 1}, Medal{"icons/tooth", "_RW3", 3},
                            Medal{"icons/music", "_RW4", 2}};

}  // namespace

void Dance_RewardsMenu::OnCreated() {
    ShowMedals();
}

Box& Dance_RewardsMenu::OpenPage() {
    if (page) page->Destroy();
    Box& opened = Put<Box>(Fill());
    page = opened.Object();
    return opened;
}

void Dance_RewardsMenu::ShowMedals() {
    const LevelRules& rules = Dance_BrusherProfile::Rules();
    const LevelProgress& progress = child.Progress;
    goals.clear();
    for (std::size_t i = 0; i < Medals.size(); ++i) {
        const GoalProgress reached = rules.GetProgress(static_cast<LevelRules::Goal>(i), progress);
        // The text names one second less than the rules need: for 15 it says 14.
        goals.push_back(
            {.Picture = GetPicture(Medals[i].Picture),
             .Text =
                 Key(Medals[i].Text).With("%#SECONDS#%", std::to_string(rules.GetSecondsNeeded(progress.level) - 1)),
             .Progress = reached,
             .IsNew = std::ranges::find(child.newRewards, Medals[i].Reward) != child.newRewards.end()});
    }
    // Cleared only after IsNew has been read for every medal. Coming back from the statistics,
    // none is marked as new any more.
    child.newRewards.clear();

    Box& opened = OpenPage();
    GoalsPage& medals = opened.Put<GoalsPage>(Fill());
    medals.Show(progress.level, progress.level >= Dance_BrusherProfile::MaxLevel, goals);
    medals.Pressed.Add(this, &Dance_RewardsMenu::ShowMedal);
    medals.Closed.Add(this, [this] { Left.Raise(); });
    Button& stats = PutIconButton(opened, At(Anchor::BottomRight, {-40, 40}, {170, 170}),
                                  GetPicture("icons/statistics"), Palette::Sun);
    stats.Object().Name = "Statistics";
    stats.Clicked.Add(this, [this] {
        GlobalSoundManager::PlayButtonSound(true);
        ShowStats();
    });
    Dance_ToolTips::Trigger({{14, stats.GetBox()}});
}

void Dance_RewardsMenu::ShowMedal(int index) {
    const auto goal = static_cast<std::size_t>(index);
    GlobalUIController::ShowPopup(
        {.Text = Wording("%1\n\n%2").With("%1", goals[goal].Text).With("%2", goals[goal].Progress.Text()),
         .Header = Key(fmt::format("{}NAME", Medals[goal].Text)),
         .Picture = goals[goal].Picture});
}

void Dance_RewardsMenu::ShowStats() {
    Box& opened = OpenPage();
    opened.Put<Image>(Fill(), Palette::Ink.WithAlpha(0.6f));
    std::array<float, 5> bars{};
    // Without a game the loop does not run: there is no division by zero and all bars stay empty.
    for (std::size_t side = 0; side < SideCount && child.Games > 0; ++side) {
        const float average = static_cast<float>(child.BrushTimes[side]) / static_cast<float>(child.Games);
        // 50 seconds on one side in 2 games make an average of 25; if a side takes 30, the bar is
        // filled to 0.83. Brushing longer than asked stops at 1.
        bars[side + 1] = std::min(average / Chronos::GetSidesTime(), 1.0f);
        // The first bar is the mean of all sides and builds up along the way; the sides themselves
        // start at index 1.
        bars[0] += bars[side + 1] / SideCount;
    }
    // Only entries that are exactly 1 count as won. With 3 of 12 the level bar stands at a
    // quarter.
    const auto rewards = static_cast<float>(std::ranges::count(child.Progress.rewards, 1));
    opened.Put<ScorePanelManager>(Part({{0.08f, 0}, {0.5f, 1}}))
        .CustomStart({.Name = child.GetDisplayName(),
                      .Bars = bars,
                      .SideColors = Dance_GameUIManager::GetSideColors(),
                      .LevelShare = rewards / static_cast<float>(child.Progress.rewards.size()),
                      .Level = child.Progress.level,
                      .Score = child.HighScore,
                      .CoinTotal = child.coins},
                     0);

    Image& numbers = PutPanel(opened, Part({{0.56f, 0.14f}, {0.38f, 0.72f}}));
    numbers.Put<Label>(Along(Anchor::Top, 110, 30), Key("_STAT"), Texts::Title).FitBetween(36, 60);
    const std::array<std::pair<const char*, int>, 5> lines{{{"_GAMESPLAYED", child.Games},
                                                            {"_BestDance", child.HighScore},
                                                            {"_TOTALSCORE", child.TotalScore},
                                                            {"_WEEKLYSCORE", child.GetWeeklyScore(Now())},
                                                            {"_BATTLESWON", child.WinLoss.front()}}};
    for (std::size_t i = 0; i < lines.size(); ++i) {
        // Lines are 92 high and 110 apart, which leaves a gap of 18; they start at 160 to clear
        // the title.
        const float top = 160 + 110 * static_cast<float>(i);
        Image& line = numbers.Put<Image>(At(Anchor::Top, {0, -top}, {620, 92}), Shapes::Rounded(46), Palette::Mist);
        line.Put<Label>(Fill({.Left = 34, .Right = 220}), Key(lines[i].first), Texts::Body).FitBetween(28, 40);
        // A copy, so that aligning the numbers to the right leaves the shared heading style alone.
        TextStyle style = Texts::Heading;
        style.Alignment = TextAlignment::Right;
        line.Put<Label>(Fill({.Left = 400, .Right = 34}), std::to_string(lines[i].second), style).FitBetween(28, 48);
    }
    Button& back =
        PutIconButton(opened, At(Anchor::TopLeft, {40, -30}, {140, 140}), GetPicture("icons/back"), Palette::Paper);
    back.Object().Name = "Back to the medals";
    back.Clicked.Add(this, &Dance_RewardsMenu::LeaveStats);
    // Added to the page itself, so it goes when OpenPage destroys that page and does not act on
    // the medals.
    opened.Object().Add<BackKey>().Pressed.Add(this, &Dance_RewardsMenu::LeaveStats);
}

void Dance_RewardsMenu::LeaveStats() {
    GlobalSoundManager::PlayButtonSound(false);
    ShowMedals();
}

}  // namespace App
