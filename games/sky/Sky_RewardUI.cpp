/*
 * Lays out a grid of reward cards from the active child's profile and opens a panel over it when a
 * card is tapped. A reward's number picks its tier, its texts and its picture, so the text table
 * has to keep the order of that enum. While the page is built, the cards marked as new are
 * gathered in two lists, which are then animated frame by frame. Every way back runs through one
 * method, which closes an open panel first and the page only after that.
 */
#include "games/sky/Sky_RewardUI.h"

#include <fmt/format.h>

#include <cmath>

#include "app/shell/GlobalSoundManager.h"
#include "app/shell/ValuePill.h"
#include "engine/graphics/Pictures.h"
#include "engine/graphics/Watched.h"
#include "engine/motion/Tween.h"
#include "engine/ui/BackKey.h"
#include "games/sky/Sky_GameData.h"

namespace App {

namespace {

struct RewardText {
    const char* Name;
    const char* Info;
};
// In the order of a child's record.
constexpr std::array<RewardText, Sky_BrusherProfile::RewardCount> RewardTexts{{
    {"_Sky_RW1NAME", "_Sky_RW1"},
    {"_Sky_RW3NAME", "_Sky_RW3"},
    {"_Text_RewardsName_Distance", "_Text_RewardsInfo_Distance"},
    {"_Sky_RW5NAME", "_Sky_RW5"},
    {"_Sky_RW4NAME", "_Sky_RW4"},
    {"_Sky_RW6NAME", "_Sky_RW6"},
    {"_Sky_RW8NAME", "_Sky_RW8"},
    {"_Sky_RW2NAME", "_Sky_RW2"},
    {"_Text_RewardsName_Teeth", "_Text_RewardsInfo_Teeth"},
}};

// A card takes one part in Columns of the height as well as of the width, so the grid has room for
// Columns times Columns cards: 9 with 3.
constexpr int Columns = 3;
constexpr Color NotYet{0.62f, 0.68f, 0.78f, 0.8f};

}  // namespace

void Sky_RewardUI::OnCreated() {
    const Sky_BrusherProfile& child = *Sky_GameData::GetActiveProfile();
    Put<Image>(Fill(), Palette::Sky);
    Put<Label>(At(Anchor::Top, {0, -36}, {600, 110}), Key("_Sky_Rewards"), Texts::Title).FitBetween(36, 80);
    Button& back = PutIconButton(GetBox(), At(Anchor::TopLeft, {30, -30}, {110, 110}), GetPicture("icons/back"));
    back.Object().Name = "Back";
    back.Clicked.Add(this, &Sky_RewardUI::GoBack);
    Object().Add<BackKey>().Pressed.Add(this, &Sky_RewardUI::GoBack);

    PutValuePill(GetBox(), At(Anchor::Top, {0, -170}, {260, 96}), GetPicture("icons/medal"))
        .Value.SetText(std::to_string(child.GetTotalReward()));
    for (int i = 0; i < Sky_BrusherProfile::RewardCount; ++i) {
        PutReward(static_cast<Reward>(i), Sky_GameData::Instance()->NewUnlockedRewards[static_cast<std::size_t>(i)]);
    }
}

void Sky_RewardUI::PutReward(Reward reward, bool isNew) {
    const int tier = Sky_GameData::GetActiveProfile()->rewardArray[reward];
    const float column = static_cast<float>(reward % Columns);
    const float row = static_cast<float>(reward / Columns);
    constexpr float third = 1.0f / Columns;
    Box& area = Put<Box>(Fill({.Left = 16, .Bottom = 60, .Right = 16, .Top = 300}));
    // The corner is counted from below, so row 0 ends up at the top. Reward 5 has column 2 and row
    // 1: its card starts at 2/3 across and 1 - 2/3 = 1/3 up.
    Image& card = area.Put<Image>(Part({{column * third, 1 - (row + 1) * third}, {third, third}}, 10),
                                  Shapes::Rounded(44), Palette::Paper);
    card.Object().Name = fmt::format("Reward {}", static_cast<int>(reward));
    card.Object().Add<Button>().Clicked.Add(this, [this, reward] { ShowInfo(reward); });

    Box& middle = card.Put<Box>(At(Anchor::Center, {0, 40}, {270, 130}));
    if (isNew) {
        Image& shine = middle.Put<Image>(At(Anchor::Center, {}, {236, 236}), GetPicture("rewards/rays"), Palette::Sun);
        // The pictures on a card let touches through, so that a tap on them still reaches the
        // button of the card.
        shine.CatchesTouches = false;
        shining.push_back(&shine.Object());
        // The box around the badge is what pulses, so the rays and the badge in it grow and shrink
        // together.
        pulsing.push_back(&middle.Object());
    }
    Image& badge = middle.Put<Image>(Fill(), GetPicture(fmt::format("sky-menu/reward-{}", static_cast<int>(reward))),
                                     tier > 0 ? Colors::White : NotYet);
    badge.KeepsAspect = true;
    badge.CatchesTouches = false;
    Image& value = card.Put<Image>(At(Anchor::TopRight, {-12, -12}, {84, 84}), Shapes::Circle(),
                                   tier > 0 ? Palette::Sun : Palette::Mist);
    value.CatchesTouches = false;
    value.Put<Label>(Fill(8), std::to_string(tier), Texts::Heading).FitBetween(28, 48);
    names.Fit(card.Put<Label>(Along(Anchor::Bottom, 110, 16), Key(RewardTexts[reward].Name), Texts::Heading), 28, 42);
}

void Sky_RewardUI::OnFrame() {
    // The clock stands still while nobody watches, so the pulse goes on from where it stopped.
    if (!IsWatched()) return;
    time += FrameSeconds();
    // The scale swings between 0.93 and 1.07, once in about 1.3 seconds (2 pi / 4.7).
    for (GameObject* badge : pulsing) badge->Transform.SetScale(1 + 0.07f * std::sin(time * 4.7f));
    for (GameObject* rays : shining) rays->Transform.Rotate(30 * FrameSeconds());
}

void Sky_RewardUI::ShowInfo(Reward reward) {
    GlobalSoundManager::PlayButtonSound(true);
    const auto progress = Sky_GameData::GetActiveProfile()->GetProgress(reward);
    Image& shade = Put<Image>(Fill(), Palette::Ink.WithAlpha(0.5f));
    // The panel is a child of the shade, so GoBack needs to destroy only this one object to close
    // both.
    info = &shade.Object();
    shade.Object().Add<Button>().Clicked.Add(this, &Sky_RewardUI::GoBack);
    Image& panel = PutPanel(shade, At(Anchor::Center, {}, {800, 900}));
    panel
        .Put<Image>(At(Anchor::Top, {0, -60}, {440, 210}),
                    GetPicture(fmt::format("sky-menu/reward-{}", static_cast<int>(reward))))
        .KeepsAspect = true;
    panel.Put<Label>(At(Anchor::Top, {0, -290}, {720, 110}), Key(RewardTexts[reward].Name), Texts::Title)
        .FitBetween(36, 72);
    panel.Put<Label>(At(Anchor::Top, {0, -410}, {700, 200}), Key(RewardTexts[reward].Info), Texts::Centered)
        .FitBetween(30, 42);
    Slider& bar = PutProgressBar(panel, At(Anchor::Top, {0, -640}, {640, 70}), Palette::Sun);
    // The share may exceed 1, and the bar is held at full then. The text on it is not limited.
    bar.SetValue(std::min(progress.Share(), 1.0f));
    bar.Put<Label>(Fill(), progress.Text(), Texts::Heading).FitBetween(28, 44);
    PutButton(panel, At(Anchor::Bottom, {0, 40}, {340, 110}), Key("_GenericText_OK"))
        .Clicked.Add(this, &Sky_RewardUI::GoBack);
    panel.Object().Transform.SetScale(0.8f);
    Tween::Scale(panel.Object(), 1, 0.3f).SetCurve(Curve::OutBack);
}

// Serves the back button, the back key, the shade and the OK button. With a panel open it ends
// after closing that, so leaving the page takes a second call. This relies on info testing false
// once its object is destroyed.
void Sky_RewardUI::GoBack() {
    GlobalSoundManager::PlayButtonSound(false);
    if (info) return info->Destroy();
    // The marks are cleared on leaving, not on opening: the cards read them in OnCreated, and the
    // next visit then shows none as new.
    Sky_GameData::Instance()->NewUnlockedRewards = {};
    Closed.Raise();
}

}  // namespace App
