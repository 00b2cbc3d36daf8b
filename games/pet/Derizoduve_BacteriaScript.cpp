/*
 * Lets a bacterium be scrubbed away and plays its end. BrushingTooth takes the brushing time off
 * currentdirt, and once that is used up OnFrame calls Die until the burst is over. Then Gone is
 * raised once and the widget stays as a star. Until then OnFrame moves it according to its kind.
 */
#include "games/pet/Derizoduve_BacteriaScript.h"

#include <fmt/format.h>

#include <algorithm>

#include "app/shell/SoundManager.h"
#include "engine/audio/Sounds.h"
#include "engine/graphics/Pictures.h"
#include "engine/ui/Shapes.h"
#include "games/pet/PingPong.h"

namespace App {

namespace {

constexpr int DeathFrames = 9;
// One less than DeathFrames, so the last burst picture stands for two frames, 7 and 8. The whole
// burst takes 0.9 seconds.
constexpr int BurstPictures = 8;
constexpr float FrameTime = 0.1f;
constexpr float HopEvery = 3;
constexpr float HopTime = 0.5f;

}  // namespace

void Derizoduve_BacteriaScript::OnCreated() {
    if (kind == Kind::Tougher) currentdirt = 10;
    glowbacteria = &Put<Image>(Fill(-14), Shapes::Circle(), Color::Rgb(0xfff27a).WithAlpha(0));
    body = &Put<Image>(Fill());
    body->KeepsAspect = true;
    for (Image* image : {glowbacteria, body}) image->CatchesTouches = false;
    LeaveAlone();
}

void Derizoduve_BacteriaScript::LeaveAlone() {
    // The kind picks the picture: Static gives "bacteria/0-0", Jumping "bacteria/4-0". A clean one
    // is left to Die.
    if (!IsClean()) body->Sprite = GetPicture(fmt::format("bacteria/{}-0", static_cast<int>(kind) * 2));
}

// True just for the call that removes the last dirt; later calls return false, so a caller can
// count it once.
bool Derizoduve_BacteriaScript::BrushingTooth(bool isMoving, float seconds) {
    if (IsClean()) return false;
    body->Sprite = GetPicture(fmt::format("bacteria/{}-4", static_cast<int>(kind) * 2));
    if (!isMoving) return false;
    currentdirt -= seconds;
    if (!IsClean()) {
        // The divisor shrinks, so the glow speeds up: a step of 0.1 seconds adds about 0.03 with
        // 2.9 left and 0.2 with 0.5 left. It is above zero here because of the check before.
        glow += seconds / currentdirt;
        glowbacteria->Tint.A = std::min(glow, 1.0f);
    }
    return IsClean();
}

void Derizoduve_BacteriaScript::OnFrame() {
    if (isGone) return;
    if (IsClean()) return Die();
    if (kind == Kind::Static) Object().Transform.SetScale(PingPong(0.8f, 1.2f, 0.5f));
    if (kind != Kind::Jumping) return;
    Object().Transform.SetAngle(PingPong(-10, 0, 1));
    hopcountdown -= FrameSeconds();
    // Below zero the countdown measures the hop: from 0 to -0.5 the last argument of Swing runs
    // from 0 to 2, then the wait of 3 seconds begins again.
    if (hopcountdown <= -HopTime) hopcountdown = HopEvery;
    body->GetBox().SetPosition({0, hopcountdown < 0 ? Swing(0, 40, -hopcountdown / HopTime * 2) : 0});
}

void Derizoduve_BacteriaScript::Die() {
    glowbacteria->Tint.A = 0;
    dying += FrameSeconds();
    const int frame = static_cast<int>(dying / FrameTime);
    if (frame < DeathFrames) {
        // Changes the picture only when a new frame begins. deathFrame starts at -1, so frame 0
        // counts as new too.
        if (std::exchange(deathFrame, frame) == frame) return;
        if (frame == 0) SoundManager::PlaySound(GetSound("pet/pop"));
        body->Sprite = GetPicture(fmt::format("bacteria/burst-{}", std::min(frame, BurstPictures - 1)));
        return;
    }
    // What stays is a sparkling tooth.
    isGone = true;
    body->Sprite = GetPicture("icons/star");
    Object().Transform.SetScale(0.6f);
    // Raised last, when isGone and the star are in place, so a listener finds the finished state.
    Gone.Raise();
}

}  // namespace App
