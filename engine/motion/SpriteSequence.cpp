/*
 * Picks the sprite to show from the time since Play, so that a slow frame skips sprites rather
 * than delaying them. OnFrame adds up the time and ShowFrame hands the sprite to Show or, without
 * it, to the object's SpriteRenderer.
 */
#include "engine/motion/SpriteSequence.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/graphics/Pictures.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/graphics/Watched.h"
#include "engine/scene/GameObject.h"

namespace Engine {

std::vector<Sprite> GetFrames(const std::string& name, int count, int digits) {
    std::vector<Sprite> frames;
    // The number is filled up with zeros: 7 with three digits gives "007".
    for (int i = 0; i < count; ++i) frames.push_back(GetPicture(fmt::format("{}{:0{}}", name, i, digits)));
    return frames;
}

void SpriteSequence::Play() {
    time = 0;
    isPlaying = !Sprites.empty();
    if (isPlaying) ShowFrame(0);
}

void SpriteSequence::OnFrame() {
    // Only a loop rests while unwatched. A sequence with an end runs on, so that it does end.
    if (!isPlaying || Sprites.empty() || (Loops && !IsWatched())) return;
    time += FrameSeconds();
    const auto frame = static_cast<std::size_t>(std::max(0.0f, time * FramesPerSecond));
    if (!Loops && frame >= Sprites.size()) isPlaying = false;
    // Of three sprites, frame 4 is index 1 in a loop and stays at index 2 otherwise.
    const std::size_t index = Loops ? frame % Sprites.size() : std::min(frame, Sprites.size() - 1);
    if (index != shown) ShowFrame(index);
}

void SpriteSequence::ShowFrame(std::size_t index) {
    shown = index;
    if (Show) {
        Show(Sprites[index]);
    } else if (auto* renderer = Object().Get<SpriteRenderer>()) {
        renderer->Sprite = Sprites[index];
    }
}

}  // namespace Engine
