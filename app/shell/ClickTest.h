#pragma once

#include <algorithm>

#include "app/shell/GlobalSoundManager.h"
#include "engine/audio/Sounds.h"
#include "engine/scene/GameObject.h"

namespace App {

// Whether the button that was just tapped has clicked.
inline bool HasClicked() {
    const Sound click = GetSound("effects/Button");
    return std::ranges::any_of(GlobalSoundManager::Instance()->Object().GetBelow<SoundSource>(),
                               [&click](const auto* each) { return each->IsPlaying() && each->GetClip() == click; });
}

}  // namespace App
