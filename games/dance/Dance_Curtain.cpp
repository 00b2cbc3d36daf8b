/*
 * Moves a curtain of two halves. Close and Open set isClosed, and OnFrame then brings share
 * towards 1 or 0. Close waits until share is 1, so its caller goes on under full cover.
 */
#include "games/dance/Dance_Curtain.h"

#include <algorithm>

#include "app/shell/AppCanvas.h"
#include "app/shell/SoundManager.h"
#include "engine/audio/Sounds.h"
#include "engine/core/Waits.h"
#include "engine/graphics/Pictures.h"

namespace App {

namespace {

constexpr float MovingSeconds = 0.7f;
constexpr float LongestWait = 20;  // then people may see what it takes so long for

}  // namespace

void Dance_Curtain::OnFirstCreated() {
    Canvas& canvas = AddCanvas(Object().AddChild("Curtain"), Cover::Loader);
    ++canvas.OrderInLayer;
    for (const int half : {0, 1}) {
        // They overlap: nobody looks or touches between them.
        Box& cloth = canvas.Put<Box>(Part({{half * 0.5f, 0}, {0.5f, 1}}, -1));
        // The pivots lie at the outer edges, so that the scaling in OnFrame draws the cloth to the
        // sides and not to the middle of each half.
        cloth.SetPivot(half == 0 ? Anchor::Left : Anchor::Right);
        cloth.Put<Image>(Fill(), GetPicture("dance/curtain")).Object().Transform.Scale.X = half == 0 ? 1.0f : -1.0f;
        halves[static_cast<std::size_t>(half)] = &cloth.Object();
        cloth.Object().SetActive(false);
    }
}

Task<> Dance_Curtain::Close() {
    Dance_Curtain& self = *Instance();
    self.isClosed = true;
    self.waited = 0;
    SoundManager::ContinueSound(GetSound("effects/Whoosh"));
    co_await Until([&self] { return self.share >= 1; });
}

void Dance_Curtain::OnFrame() {
    waited += FrameSeconds();
    // Close sets waited to 0, so each closing has its own 20 seconds before the curtain opens by
    // itself.
    if (waited > LongestWait) isClosed = false;
    const float step = FrameSeconds() / MovingSeconds;
    share = std::clamp(share + (isClosed ? step : -step), 0.0f, 1.0f);
    // Open, it hangs in folds at the sides.
    for (GameObject* cloth : halves) {
        cloth->SetActive(share > 0);
        // Eases in and out: a share of 0.25 gives 0.0625 * 2.5, about 0.16 of the width, and 0.5
        // gives half.
        cloth->Transform.Scale.X = share * share * (3 - 2 * share);
    }
}

}  // namespace App
