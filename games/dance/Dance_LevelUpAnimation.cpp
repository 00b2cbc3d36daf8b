/*
 * Shows a headline and the coins of a new level over the stage while the dancer celebrates.
 * OnStart builds the screen and starts Celebrate, which runs beside it. The back key and the
 * button both just raise Left, so leaving is up to whoever listens. The child, the dancer and the
 * stage are borrowed and must outlive this component.
 */
#include "games/dance/Dance_LevelUpAnimation.h"

#include <fmt/format.h>

#include "app/shell/AppCanvas.h"
#include "app/shell/GlobalSoundManager.h"
#include "app/shell/SoundManager.h"
#include "engine/audio/Sounds.h"
#include "engine/core/Waits.h"
#include "engine/graphics/Pictures.h"
#include "engine/motion/Tween.h"
#include "engine/ui/BackKey.h"
#include "engine/ui/Look.h"
#include "games/dance/Dance_BackGroundManager.h"
#include "games/dance/Dance_Dancer.h"

namespace App {

namespace {

// Counted from the start of one move to the start of the next, as the loop does not wait for
// PlaySuper.
constexpr Duration BetweenMoves = 3s;

}  // namespace

void Dance_LevelUpAnimation::OnStart() {
    Object().Add<BackKey>().Pressed.Add(this, [this] { Left.Raise(); });
    const Canvas& canvas = AddCanvas(Object(), Cover::Hud);
    Label& header =
        canvas.Put<Label>(At(Anchor::Top, {0, -50}, {1300, 170}), Key("_LEVELUNLOCKED"), Texts::Title, Palette::Paper);
    header.Outline = 14;
    header.FitBetween(60, 130);
    header.Object().Transform.SetScale(0.3f);
    Tween::Scale(header.Object(), 1, 0.5f);

    Image& bonus = canvas.Put<Image>(At(Anchor::Top, {0, -230}, {430, 110}), Shapes::Rounded(55), Palette::Sun);
    bonus.Put<Image>(At(Anchor::Left, {16, 0}, {86, 86}), GetPicture("icons/coin"));
    // Only shows the reward; nothing is booked here.
    bonus.Put<Label>(Fill({.Left = 110, .Right = 30}), fmt::format("+{}", child.GetLevelUpReward()), Texts::Title);

    Button& next = PutIconButton(canvas, At(Anchor::BottomRight, {-40, 40}, {170, 170}), GetPicture("icons/forward"),
                                 Palette::Leaf);
    next.Object().Name = "Continue";
    next.Clicked.Add(this, [this] {
        GlobalSoundManager::PlayButtonSound(true);
        Left.Raise();
    });
    StartRoutine(Celebrate());
}

Task<> Dance_LevelUpAnimation::Celebrate() {
    const int newStage = child.GetMaxPlayableStage();
    SoundManager::ContinueSound(GetSound("effects/LevelUp"));
    // The song and the moves wait for ShowStage, so that the first super is danced on the new
    // stage. The loop below has no end of its own.
    co_await stage.ShowStage(newStage);
    SoundManager::PlayMusic(co_await LoadSound(Dance_BackGroundManager::GetSong(newStage)), true, 0.8f, 1);
    while (true) {
        dancer.PlaySuper();
        co_await GameTime(BetweenMoves);
    }
}

}  // namespace App
