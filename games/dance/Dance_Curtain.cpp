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
        const Place place = Part({{half * 0.5f, 0}, {0.5f, 1}}, -1);  // nobody looks or touches between them
        Image& cloth = canvas.Put<Image>(place, GetPicture("dance/curtain"));
        if (half == 1) cloth.Object().Transform.Scale.X = -1;
        halves[static_cast<std::size_t>(half)] = &cloth;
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
    if (waited > LongestWait) isClosed = false;
    const float step = FrameSeconds() / MovingSeconds;
    share = std::clamp(share + (isClosed ? step : -step), 0.0f, 1.0f);
    const float width = halves[0]->Object().Parent()->Get<Box>()->GetSize().X / 2;
    const float eased = share * share * (3 - 2 * share);
    for (const int half : {0, 1}) {
        Image& cloth = *halves[static_cast<std::size_t>(half)];
        cloth.Object().SetActive(share > 0);
        cloth.GetBox().SetPosition({(half == 0 ? -1.0f : 1.0f) * width * (1 - eased), 0});
    }
}

}  // namespace App
