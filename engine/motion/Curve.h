#pragma once

namespace Engine {

// How a change is spread over its time.
enum class Curve {
    OutQuadratic,  // starts quickly and arrives gently
    Linear,
    InCubic,  // starts gently and arrives at full speed
    OutBack,  // goes a little too far and comes back
};

constexpr float Apply(Curve curve, float share) {
    switch (curve) {
        case Curve::Linear:
            return share;
        case Curve::InCubic:
            return share * share * share;
        case Curve::OutBack:
            return 1 + (share - 1) * (share - 1) * (2.7f * (share - 1) + 1.7f);
        case Curve::OutQuadratic:
            break;
    }
    return share * (2 - share);
}

}  // namespace Engine
