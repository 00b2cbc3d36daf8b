/*
 * Builds one player's result panel and plays it as an animation. CustomStart takes the values,
 * makes the coins and sets share, the part of the animation that has passed. OnFrame lets share
 * grow to 1, and Show derives numbers, bars, crown, coins and medals from values and share. Only
 * coinsHeard remembers earlier frames, so that no coin sounds twice. The bars must exist before
 * the first Show, which OnCreated therefore calls last.
 */
#include "app/session/ScorePanelManager.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "app/session/SharedUI.h"
#include "app/shell/AppSystem.h"
#include "app/shell/SoundManager.h"
#include "engine/graphics/Pictures.h"
#include "engine/ui/SameSize.h"

namespace App {

namespace {

constexpr float MedalTilt = 25;  // degrees, as it comes in
constexpr float MedalWay = 120;
// Points that stand for one flying coin; a score below 100 lets none fly.
constexpr int CoinsOfScore = 100;

struct Badge {
    const char* Picture;
    const char* Text;  // empty for a badge that speaks for itself
};
// CustomStart uses the MedalType as the index here, so the rows must keep the order of that enum:
// REWARD is 4 and finds the fifth row.
constexpr std::array Badges{Badge{"rewards/medal-high-score", "_Badge_HighScore"}, Badge{"rewards/medal-winner", ""},
                            Badge{"rewards/medal-great", "_Badge_Great"},
                            Badge{"rewards/medal-level-up", "_Badge_LevelUp"},
                            Badge{"rewards/medal-reward", "_Badge_Reward"}};

}  // namespace

void ScorePanelManager::OnCreated() {
    PutPanel(*this, At(Anchor::Center, {0, 0}, Size));
    name = &Put<Label>(At(Anchor::Center, {0, 420}, {700, 80}), Wording(), Texts::Heading);
    name->FitBetween(30, Texts::Heading.Size);
    TextStyle large = Texts::Title;
    large.Size = 110;
    score = &Put<Label>(At(Anchor::Center, {0, 310}, {700, 155}), "0", large);
    crown = &Put<Image>(At(Anchor::Center, {0, 310}, {110, 110}), GetPicture("icons/crown"));
    PutBars();
    coinRow = &Put<Box>(At(Anchor::Center, {0, -160}, {760, 90}));
    coinRow->Put<Image>(At(Anchor::Center, {200, 0}, {70, 70}), GetPicture("icons/coin"));
    coinArea = &coinRow->Put<Box>(At(Anchor::Center, {-110, 0}, {520, 90}));
    coinTotal = &coinRow->Put<Label>(At(Anchor::Center, {310, 0}, {140, 80}), Wording(), Texts::Heading);
    coinTotal->FitBetween(28, Texts::Heading.Size);
    PutMedals();
    Show();
}

// ShowBars counts on this order: the level at 0, all together at 1, then up, down, left and right.
// One arrow that points right serves all four sides, turned by 90 degrees for up and 180 for left.
void ScorePanelManager::PutBars() {
    PutBar(GetPicture("icons/medal"), Palette::Plum);
    level = &bars.front().Row->Put<Label>(Fill({.Left = 110, .Right = 30}), Wording(), Texts::Body);
    level->FitBetween(28, 36);
    PutBar(GetPicture("icons/tooth"), Palette::Sun);
    for (const float angle : {90.0f, 270.0f, 180.0f, 0.0f}) {
        PutBar(Shapes::Of(Shapes::Icon::Right), Colors::White, angle);
    }
}

void ScorePanelManager::PutBar(const Sprite& sign, Color tint, float angle) {
    Box& row = Put<Box>(At(Anchor::Center, {0, 0}, {720, 58}));
    Image& shown = row.Put<Image>(At(Anchor::Left, {29, 0}, {58, 58}), sign);
    shown.GetBox().SetPivot(Anchor::Center);
    shown.Object().Transform.SetAngle(angle);
    const Image& track = row.Put<Image>(Fill({.Left = 80, .Bottom = 8, .Top = 8}), Shapes::Rounded(21), Palette::Mist);
    bars.push_back({&row, &shown, &track.Put<Image>(Fill(), Shapes::Rounded(21), tint)});
}

void ScorePanelManager::PutMedals() {
    SameSize names;
    for (std::size_t i = 0; i < medals.size(); ++i) {
        const float x = 190 * (static_cast<float>(i) - 1.5f);
        Button& badge = Put<Button>(At(Anchor::Center, {x, -330}, {170, 200}));
        // The index is kept, not the medal, so a press reads what CustomStart gave last. Only
        // badges below Medals.size() become active, which keeps the index in range.
        badge.Clicked.Add(this, [this, i] {
            if (values.Medals[i] == MedalType::REWARD) RewardPressed.Raise();
        });
        medals[i] = {&badge, &badge.Put<Image>(At(Anchor::Top, {0, 0}, {124, 148})),
                     &badge.Put<Label>(At(Anchor::Bottom, {0, -30}, {186, 80}), Wording(), Texts::Centered)};
        medals[i].Name->Stands = Label::Row::Top;
        names.Fit(*medals[i].Name, 28, 34);
        badge.Object().SetActive(false);  // while the panel comes, nothing is earned yet
    }
}

void ScorePanelManager::CustomStart(Values shown, float duration) {
    values = std::move(shown);
    seconds = duration;
    // Without a duration the animation begins at its end, so OnFrame returns before it would
    // divide by zero.
    share = duration > 0 ? 0 : 1;
    name->SetText(values.Name);
    level->SetText(Wording("%1 %2").With("%1", Key("_LevelUp_Level")).With("%2", std::to_string(values.Level)));
    // Clearing the vector drops just the pointers, so the old coins have to be destroyed first.
    for (Image* coin : coins) coin->Object().Destroy();
    coins.clear();
    coinsHeard = 0;
    // A coin flies for each new one, but no more than the score has hundreds: 20 coins with a
    // score of 1250 give 12.
    for (int i = 0; i < std::min(values.Coins, values.Score / CoinsOfScore) && duration > 0; ++i) {
        coins.push_back(&coinArea->Put<Image>(At(Anchor::Left, {0, 0}, {80, 80}), GetPicture("icons/coin")));
    }
    for (std::size_t i = 0; i < medals.size(); ++i) {
        const bool isEarned = i < values.Medals.size();
        medals[i].Badge->Object().SetActive(isEarned);
        if (!isEarned) continue;
        const Badge& badge = Badges[static_cast<std::size_t>(values.Medals[i])];
        medals[i].Picture->Sprite = GetPicture(badge.Picture);
        medals[i].Name->SetText(*badge.Text != 0 ? Key(badge.Text) : Wording());
    }
    Show();
}

void ScorePanelManager::OnFrame() {
    if (IsFinished()) return;
    share = std::min(1.0f, share + FrameSeconds() / seconds);
    Show();
}

void ScorePanelManager::Show() {
    // At share 0.5 a score of 1200 reads 600, and 12 new coins of 340 in all read 334, as counting
    // starts at the 328 from before.
    score->SetText(std::to_string(static_cast<int>(static_cast<float>(values.Score) * share)));
    const int before = values.CoinTotal - values.Coins;
    coinTotal->SetText(std::to_string(before + static_cast<int>(static_cast<float>(values.Coins) * share)));
    ShowBars();
    const bool isRecord = std::ranges::find(values.Medals, MedalType::HIGHSCORE) != values.Medals.end();
    // The crown waits for the second half, then fades in while it moves from the middle of the
    // score to the right: at share 0.75 it is half visible at x 150.
    const float arrival = std::max(0.0f, 2 * share - 1);
    crown->Tint.A = isRecord ? arrival : 0;
    crown->GetBox().SetPosition({300 * arrival, 310});
    MoveCoins();
    ShowMedals();
}

void ScorePanelManager::ShowBars() {
    const bool hasLevel = values.LevelShare.has_value();
    // Who looks back sees no medals, and so there is more room.
    const float step = hasLevel ? 88 : 66;
    coinRow->SetPosition({0, hasLevel ? -360.0f : -160.0f});
    bars.front().Row->Object().SetActive(hasLevel);
    for (std::size_t i = 0; i < bars.size(); ++i) {
        const float whole = i == 0 ? values.LevelShare.value_or(0) : values.Bars[i - 1];
        const float filled = std::clamp(whole, 0.0f, 1.0f) * share;
        if (i > 1) bars[i].Sign->Tint = bars[i].Filled->Tint = values.SideColors[i - 2];
        // Without the level, row 1 takes the top place. The rows then reach from 190 down to -74,
        // with the level down to -250, and the coins move below them.
        bars[i].Row->SetPosition({0, 190 - step * (static_cast<float>(i) - (hasLevel ? 0 : 1))});
        // The track is 640 wide, so at 0.05 the filled part measures 32, less than its two rounded
        // corners of 21 need.
        bars[i].Filled->Object().SetActive(filled > 0.05f);
        bars[i].Filled->GetBox().SetPlace(Part({{0, 0}, {filled, 1}}));
    }
}

// One after the other they cross the strip, each with a little sound.
void ScorePanelManager::MoveCoins() {
    for (std::size_t i = 0; i < coins.size(); ++i) {
        const float start = static_cast<float>(i) / static_cast<float>(coins.size());
        // Each coin needs half of the time for its way. Of 12 coins the seventh starts at share
        // 0.5 and arrives just at the end; later ones are hidden on their way when share reaches
        // 1.
        const float way = (share - start) * 2;
        coins[i]->Object().SetActive(way >= 0 && way < 1 && share < 1);
        coins[i]->GetBox().SetPosition({coinArea->GetSize().X * way, 0});
        if (way < 0 || static_cast<int>(i) < coinsHeard) continue;
        ++coinsHeard;
        SoundManager::ContinueSound(SoundManager::SFXType::Button);
    }
}

// They slide in from both sides and straighten up.
void ScorePanelManager::ShowMedals() {
    for (std::size_t i = 0; i < medals.size(); ++i) {
        // The first medal has arrived at share 0.25, the fourth, held back by 0.45, at about 0.36;
        // the names appear together at 0.25.
        const float arrival = std::clamp(4 * share - 0.15f * static_cast<float>(i), 0.0f, 1.0f);
        const float from = i % 2 == 0 ? -1 : 1;
        medals[i].Picture->Tint.A = arrival;
        medals[i].Picture->GetBox().SetPosition({from * (1 - arrival) * MedalWay, 0});
        medals[i].Picture->Object().Transform.SetAngle(from * (1 - arrival) * MedalTilt);
        medals[i].Name->Object().SetActive(4 * share >= 1);
    }
}

}  // namespace App
