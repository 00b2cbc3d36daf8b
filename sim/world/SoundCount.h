#pragma once

#include <map>
#include <memory>
#include <string>

#include "engine/audio/SoundSource.h"
#include "engine/audio/Sounds.h"
#include "engine/core/Loop.h"
#include "engine/ui/Runtime.h"

namespace Sim {

// Counts how often a sound begins anywhere in the app; one that loops also begins with each round.
//
//     const SoundCount clicks(world.Runtime, "effects/Button");
class SoundCount final : public Engine::Tracked {
public:
    SoundCount(Engine::Runtime& runtime, const std::string& name)
        : scene(runtime.Scene), sound(Engine::GetSound(name)) {
        runtime.Loop.On(Engine::Phase::Removal).Add(this, &SoundCount::Listen);
    }

    int Get() const { return count; }

private:
    void Listen() {
        std::map<const Engine::SoundSource*, float> now;
        scene.ForEachRoot([&](const Engine::GameObject& root) {
            root.ForEachActive<Engine::SoundSource>([&](const Engine::SoundSource& source) {
                if (!source.IsPlaying() || source.GetClip() != sound) return;
                const auto before = times.find(&source);
                if (before == times.end() || source.GetTime() <= before->second) ++count;
                now[&source] = source.GetTime();
            });
        });
        times = std::move(now);
    }

    const Engine::Scene& scene;
    const std::shared_ptr<const Engine::SoundClip> sound;
    std::map<const Engine::SoundSource*, float> times;  // of those that play it
    int count = 0;
};

}  // namespace Sim
