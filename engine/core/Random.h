#pragma once

#include <cstdint>
#include <limits>
#include <utility>

namespace Engine {

// A seeded source of random numbers; the same seed gives the same run on every machine,
// which the standard library's distributions do not promise. Not for secrets.
class Random {
public:
    using result_type = std::uint64_t;

    explicit Random(std::uint64_t seed) : state(seed) {}

    static constexpr result_type min() { return 0; }
    static constexpr result_type max() { return std::numeric_limits<result_type>::max(); }

    result_type operator()() {
        state += 0x9e3779b97f4a7c15;
        std::uint64_t mixed = state;
        mixed = (mixed ^ (mixed >> 30)) * 0xbf58476d1ce4e5b9;
        mixed = (mixed ^ (mixed >> 27)) * 0x94d049bb133111eb;
        return mixed ^ (mixed >> 31);
    }

    // From low (included) to high (not included); low when the range is empty.
    int Range(int low, int high) {
        if (high <= low) return low;
        const auto width = static_cast<std::uint64_t>(static_cast<std::int64_t>(high) - low);
        return static_cast<int>(low + static_cast<std::int64_t>((*this)() % width));
    }

    // From 0 to 1.
    float Unit() { return static_cast<float>((*this)() >> 40) / static_cast<float>((1 << 24) - 1); }
    float Range(float low, float high) { return low + (high - low) * Unit(); }
    bool Chance(float probability) { return Unit() < probability; }

    template <typename Container>
    void Shuffle(Container& items) {
        for (std::size_t left = items.size(); left > 1; --left) std::swap(items[left - 1], items[(*this)() % left]);
    }

private:
    std::uint64_t state;
};

}  // namespace Engine
