#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "app/shell/Namespace.h"
#include "engine/net/Json.h"

namespace App {

// One picture of a move. Angles are those of the upper and the lower half of a limb: 0 hangs down,
// 90 points to the right.
struct FigurePose {
    std::vector<std::vector<float>> arms;
    std::vector<std::vector<float>> legs;
    float reach = 1;  // how far the arms are stretched
    float head = 0;   // turns to the left
    float turn = 0;
    float spin = 0;   // around its own length
    float lift = 0;   // hundredths of a unit
    float shift = 0;  // to the right

    static FigurePose Between(const FigurePose& from, const FigurePose& to, float share);
    FigurePose Mirrored() const;
};
JSON_RECORD(FigurePose, arms, legs, reach, head, turn, spin, lift, shift)

struct FigureMove {
    float speed = 0;  // pictures a second
    std::vector<FigurePose> pictures;

    FigurePose At(float seconds, bool repeats) const;
};
JSON_RECORD(FigureMove, speed, pictures)

// The moves that figures of one game know, by their names.
class FigureMoves {
public:
    // Of a file among the pictures, such as "figure/moves".
    static std::shared_ptr<const FigureMoves> Read(std::string_view name);

    // Nothing when there is none of that name.
    const FigureMove* Find(std::string_view name) const;

private:
    std::map<std::string, FigureMove, std::less<>> moves;
};

}  // namespace App
