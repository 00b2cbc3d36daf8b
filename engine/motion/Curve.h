#pragma once

namespace Engine {

// How a change is spread over its time.
enum class Curve {
    OutQuadratic,  // starts quickly and arrives gently
    Linear,
    InCubic,  // starts gently and arrives at full speed
};

constexpr float Apply(Curve curve, float share) {
    switch (curve) {
        case Curve::Linear:
            return share;
        case Curve::InCubic:
            return share * share * share;
        case Curve::OutQuadratic:
            break;
    }
    return share * (2 - share);
}

}  // namespace Engine
