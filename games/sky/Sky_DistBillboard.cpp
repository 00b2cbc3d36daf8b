/*
 * Builds a sign from a board and three digit pictures, and sets a number on it. OnCreated must
 * have made the digits before SetDistanceBillboard fills them.
 */
#include "games/sky/Sky_DistBillboard.h"

#include <fmt/format.h>

#include "engine/graphics/AddPicture.h"
#include "engine/graphics/Pictures.h"

namespace App {

namespace {

constexpr int Order = 54;
constexpr float SignHeight = 0.76f;  // of its middle, over the ground
constexpr float DigitWidth = 0.3f;
constexpr float DigitHeight = 1.03f;

}  // namespace

void Sky_DistBillboard::OnCreated() {
    AddPicture(Object(), GetPicture(fmt::format("sky-{}/board", world.Mood())), {0, SignHeight}, Order);
    for (SpriteRenderer*& digit : digits) digit = &AddPicture(Object(), {}, {0, DigitHeight}, Order + 1);
}

void Sky_DistBillboard::SetDistanceBillboard(int distance) {
    const auto digit = [](int value) { return GetPicture(fmt::format("sky/digit-{}", value)); };
    // Below 100 the first place stays empty, but the tens are always drawn: 7 reads 07.
    digits[0]->Sprite = distance < 100 ? Sprite() : digit(distance / 100);
    digits[1]->Sprite = digit(distance % 100 / 10);
    digits[2]->Sprite = digit(distance % 10);
    // Centres what is seen: three digits stand at -0.3, 0 and 0.3, two at -0.15 and 0.15.
    const float middle = distance < 100 ? 1.5f : 1;
    for (std::size_t i = 0; i < digits.size(); ++i) {
        digits[i]->Object().Transform.Position.X = (static_cast<float>(i) - middle) * DigitWidth;
    }
}

}  // namespace App
