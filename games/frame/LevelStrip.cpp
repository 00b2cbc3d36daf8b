/*
 * Shows levels as pages of a strip, with an arrow on either side. An arrow goes through Step and
 * GoTo to the strip, whose ChangeEnded leads to Settle, and that updates cards and arrows before
 * it raises Settled. SetLevels may be called again with other levels, but not before OnCreated,
 * because it needs the arrows.
 */
#include "games/frame/LevelStrip.h"

#include <algorithm>

#include "app/shell/GlobalSoundManager.h"
#include "engine/graphics/Pictures.h"
#include "engine/motion/Tween.h"
#include "engine/ui/PageStrip.h"

namespace App {

namespace {

constexpr float NameHeight = 90;
constexpr float ArrowSize = 104;
constexpr Color Dark{0.6f, 0.6f, 0.6f, 0.9f};

}  // namespace

void LevelStrip::OnCreated() {
    back = &PutIconButton(GetBox(), At(Anchor::Left, {10, 0}, {ArrowSize, ArrowSize}), GetPicture("icons/back"));
    back->Clicked.Add(this, [this] { Step(-1); });
    forward =
        &PutIconButton(GetBox(), At(Anchor::Right, {-10, 0}, {ArrowSize, ArrowSize}), GetPicture("icons/forward"));
    forward->Clicked.Add(this, [this] { Step(1); });
}

void LevelStrip::SetLevels(std::vector<Level> shown, int first) {
    levels = std::move(shown);
    // These point to buttons within the old strip, so they go before it is destroyed.
    cards.clear();
    if (strip != nullptr) strip->Object().Destroy();
    strip = &Put<PageStrip>(Fill());
    for (const Level& level : levels) {
        Box& page = strip->AddPage();
        if (!level.Name.IsEmpty()) {
            page.Put<Label>(Along(Anchor::Top, NameHeight), level.Name, Texts::Heading).FitBetween(30, 56);
        }
        // Leaves 104 + 24 = 128 free on both sides, so that the arrows do not lie on the card.
        Button& card = page.Put<Button>(Fill({.Left = ArrowSize + 24, .Right = ArrowSize + 24, .Top = NameHeight}));
        Image& picture = card.Put<Image>(Fill(), level.Picture, level.IsLocked ? Dark : Colors::White);
        picture.KeepsAspect = true;
        if (level.IsLocked) card.Put<Image>(At(Anchor::Center, {}, {150, 150}), GetPicture("icons/lock"));
        // The index this card is about to get in cards, and that of its level in levels.
        const int number = static_cast<int>(cards.size());
        card.Clicked.Add(this, [this, number] { Pressed.Raise(number); });
        cards.push_back(&card);
    }
    // The strip was put after the arrows and would otherwise lie over them.
    back->Object().MoveToFront();
    forward->Object().MoveToFront();
    strip->ChangeBegan.Add(this, [this](int) { Moving.Raise(); });
    strip->ChangeEnded.Add(this, &LevelStrip::Settle);
    // Without a level there is no card to settle on, and the upper bound of the clamp below would
    // be -1.
    if (levels.empty()) return;
    const int level = std::clamp(first, 0, static_cast<int>(levels.size()) - 1);
    strip->SetPage(level);
    // Raises Settled before SetLevels returns, so a listener added afterwards does not hear of the
    // first level.
    Settle(level);
}

int LevelStrip::GetLevel() const {
    return strip != nullptr ? strip->GetPage() : 0;
}

void LevelStrip::GoTo(int level) const {
    strip->GoToPage(level);
}

void LevelStrip::Step(int by) const {
    GlobalSoundManager::PlayButtonSound(true);
    const int level = GetLevel() + by;
    if (level >= 0 && level < static_cast<int>(levels.size())) GoTo(level);
}

// The one that can be played breathes: tap me.
void LevelStrip::Settle(int level) {
    // The endless tween has to end before the scale is set, or it would go on changing it.
    for (Button* card : cards) {
        Tweens::Current().KillAllOf(card->Object());
        card->Object().Transform.SetScale(1);
    }
    back->Object().SetActive(level > 0);
    forward->Object().SetActive(level + 1 < static_cast<int>(levels.size()));
    if (!IsLocked(level)) {
        Tween::Scale(cards[static_cast<std::size_t>(level)]->Object(), 1.04f, 0.8f)
            .SetLoops(Tween::Forever, LoopKind::BackAndForth);
    }
    Settled.Raise(level);
}

}  // namespace App
