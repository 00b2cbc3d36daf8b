/*
 * Reads the named moves of figures from JSON and works out the pose for any moment of a move. A
 * move is a row of pictures played at a fixed speed; At finds the two around the moment and
 * Between blends them. Mirrored turns a finished pose to the other side.
 */
#include "games/figure/FigureMoves.h"

#include <fmt/format.h>

#include <cmath>

#include "engine/storage/Resources.h"

namespace App {

namespace {

// The result has the shape of the first pose, so the second needs at least as many limbs and
// angles. From 10 to 30 with a share of 0.25 gives 15.
std::vector<std::vector<float>> Mixed(const std::vector<std::vector<float>>& from,
                                      const std::vector<std::vector<float>>& to, float share) {
    std::vector<std::vector<float>> limbs = from;
    for (std::size_t i = 0; i < limbs.size(); ++i) {
        for (std::size_t k = 0; k < limbs[i].size(); ++k) limbs[i][k] += (to[i][k] - from[i][k]) * share;
    }
    return limbs;
}

// Works on its own copy, which must not be empty. {20, 40} and {-10, 0} become {10, 0} and {-20,
// -40}.
std::vector<std::vector<float>> Swapped(std::vector<std::vector<float>> limbs) {
    std::swap(limbs.front(), limbs.back());
    for (std::vector<float>& limb : limbs) {
        for (float& angle : limb) angle = -angle;
    }
    return limbs;
}

}  // namespace

// Angles are blended as plain numbers, not by the shorter way round, so a turn from 0 to 360 is a
// full somersault.
FigurePose FigurePose::Between(const FigurePose& from, const FigurePose& to, float share) {
    return {.arms = Mixed(from.arms, to.arms, share),
            .legs = Mixed(from.legs, to.legs, share),
            .reach = std::lerp(from.reach, to.reach, share),
            .head = std::lerp(from.head, to.head, share),
            .turn = std::lerp(from.turn, to.turn, share),
            .spin = std::lerp(from.spin, to.spin, share),
            .lift = std::lerp(from.lift, to.lift, share),
            .shift = std::lerp(from.shift, to.shift, share)};
}

FigurePose FigurePose::Mirrored() const {
    return {.arms = Swapped(arms),
            .legs = Swapped(legs),
            .reach = reach,
            .head = -head,
            .turn = -turn,
            .spin = -spin,
            .lift = lift,
            .shift = -shift};
}

FigurePose FigureMove::At(float seconds, bool repeats) const {
    const float at = seconds * speed;
    if (!repeats && at >= static_cast<float>(pictures.size() - 1)) return pictures.back();
    const auto index = static_cast<std::size_t>(at) % pictures.size();
    return FigurePose::Between(pictures[index], pictures[(index + 1) % pictures.size()], at - std::floor(at));
}

std::shared_ptr<const FigureMoves> FigureMoves::Read(std::string_view name) {
    auto read = std::make_shared<FigureMoves>();
    const std::string text = Resources::Current().ReadText(fmt::format("pictures/{}", name)).value();
    read->moves = FromJson<decltype(read->moves)>(text).value();
    return read;
}

// The pointer leads into the map, so it is good only as long as these moves are kept.
const FigureMove* FigureMoves::Find(std::string_view name) const {
    const auto found = moves.find(name);
    return found != moves.end() ? &found->second : nullptr;
}

}  // namespace App
