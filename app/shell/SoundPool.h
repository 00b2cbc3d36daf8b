#pragma once

#include <memory>
#include <vector>

#include "app/shell/Namespace.h"
#include "engine/audio/SoundSource.h"

namespace App {

using Sound = std::shared_ptr<const SoundClip>;

// A few sources on one object that take turns. What finds none free is not heard: a child hears
// eight sounds at once as noise anyway.
class SoundPool {
public:
    SoundPool(GameObject& object, int sourceCount);

    void Play(const Sound& sound, bool loops, float volume);
    // A sound that is being played begins again, instead of playing twice.
    void Continue(const Sound& sound, float volume);
    void Stop(const Sound& sound);

private:
    std::vector<SoundSource*> sources;
};

}  // namespace App
