#pragma once

#include <span>
#include <vector>

namespace Engine {

// Turns the mix down for the moment in which it is too loud, where cutting off its peaks would
// crackle. What is not too loud stays as it is.
class Limiter {
public:
    static constexpr float Loudest = 32000;  // just below what a 16-bit sample can hold

    // Goes through the next stretch, left and right in turns.
    void Apply(std::span<float> mix);

private:
    float gain = 1;
    std::vector<float> gains;  // of each frame
};

}  // namespace Engine
