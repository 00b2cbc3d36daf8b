#include "engine/audio/Limiter.h"

#include <algorithm>
#include <cmath>

namespace Engine {

void Limiter::Apply(std::span<float> mix) {
    // Each frame: down within a millisecond, up again within half a second.
    constexpr float Fall = 1 / 48.0f;
    constexpr float Rise = 1 / 24000.0f;

    gains.resize(mix.size() / 2);
    float bound = 1;
    for (std::size_t i = gains.size(); i-- > 0;) {  // backwards, to be down when the peak comes
        const float peak = std::max(std::abs(mix[2 * i]), std::abs(mix[2 * i + 1]));
        bound = std::min({1.0f, bound + Fall, Loudest / std::max(peak, Loudest)});
        gains[i] = bound;
    }
    for (std::size_t i = 0; i < gains.size(); ++i) {
        gain = std::min(gain + Rise, gains[i]);
        mix[2 * i] *= gain;
        mix[2 * i + 1] *= gain;
    }
}

}  // namespace Engine
