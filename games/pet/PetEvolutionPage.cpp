/*
 * Builds a full page, from back to front: sky, rays, the pet in its new form, a plate with the
 * name of the stage and a button. OnFrame then turns the rays and lets the pet float. The page
 * doesn't take itself away: the button and the back key only raise Closed.
 */
#include "games/pet/PetEvolutionPage.h"

#include <string>

#include "app/shell/GlobalSoundManager.h"
#include "app/shell/SoundManager.h"
#include "engine/audio/Sounds.h"
#include "engine/ui/BackKey.h"
#include "engine/ui/Look.h"
#include "games/pet/Derizoduve_AccessoriesScript.h"
#include "games/pet/Derizoduve_NuboAnimations.h"
#include "games/pet/PingPong.h"

namespace App {

Box& PutRays(const Widget& ground, Vector2 at, float radius) {
    constexpr int count = 12;
    Box& rays = ground.Put<Box>(At(Anchor::Center, at, {2, 2}));
    for (int i = 0; i < count; ++i) {
        // Each ray has its pivot at its lower end, in the middle of the small box. Twelve of them
        // at steps of 30 degrees make a full circle, and turning the box turns them all.
        Image& ray =
            rays.Put<Image>(Place{Anchor::Center, Anchor::Center, Anchor::Bottom, {}, {radius * 0.22f, radius}},
                            Shapes::Rounded(30), Palette::Paper.WithAlpha(0.35f));
        ray.CatchesTouches = false;
        ray.Object().Transform.SetAngle(360.0f / count * static_cast<float>(i));
    }
    return rays;
}

void PetEvolutionPage::OnCreated() {
    Put<Image>(Fill(), Palette::Sky);
    rays = &PutRays(*this, {0, 60}, 1200);
    // The smaller the share, the larger the box: a share of 0.5 would make it 1456 by 1540.
    const Vector2 size = Vector2(728, 770) / Derizoduve_AccessoriesScript::GetShare(phase);
    nubo = &Put<Box>(At(Anchor::Center, {0, 60}, size));
    auto& figure = nubo->Object().Add<Derizoduve_AccessoriesScript>(phase);
    nubo->Object().Add<Derizoduve_NuboAnimations>(Derizoduve_NuboAnimations::Place::Evolution);
    figure.SetMouth(Derizoduve_AccessoriesScript::Mouth::Open);
    Image& plate = Put<Image>(Along(Anchor::Top, 200, 60), Shapes::Rounded(60), Palette::Paper);
    // The key ends in the phase, so each phase that is handed in needs a text of its own.
    plate.Put<Label>(Fill(30), Key("_Derizoduve_Evolution_Stage_" + std::to_string(phase)), Texts::Heading)
        .FitBetween(32, 56);
    Button& close =
        PutButton(*this, At(Anchor::Bottom, {0, 110}, {460, 130}), Key("_Derizoduve_DailyReward_ClaimedRewardExit"));
    close.Clicked.Add(this, [this] {
        GlobalSoundManager::PlayButtonSound(true);
        Closed.Raise();
    });
    Object().Add<BackKey>().Pressed.Add(this, [this] { Closed.Raise(); });
    SoundManager::ContinueSound(GetSound("effects/LevelUp"));
}

void PetEvolutionPage::OnFrame() {
    rays->Object().Transform.Rotate(20 * FrameSeconds());
    // Set from the fixed 60 and not added to the last position, so the pet can't drift away. It
    // floats between -140 and 260.
    nubo->SetPosition({0, 60 + PingPong(-200, 200, 0.5f)});
}

}  // namespace App
