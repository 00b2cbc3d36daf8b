/*
 * Lets four animals appear beside the hero as the game goes on, and hop and sway there. OnCreated
 * makes them all but leaves them hidden, Come shows those whose turn it is, and OnFrame sets
 * picture, place and angle anew from one running time. Places, Names and friends belong together
 * by index.
 */
#include "games/shooter/Onlookers.h"

#include <cmath>
#include <string>

#include "engine/graphics/Pictures.h"
#include "engine/motion/Tween.h"
#include "engine/scene/GameObject.h"

namespace App {

namespace {

// Beside the crossing where the hero stands; in shares of the place.
constexpr std::array Places{Vector2(0.2f, 0.35f), Vector2(0.8f, 0.65f), Vector2(0.8f, 0.35f), Vector2(0.2f, 0.65f)};
constexpr std::array Names{"fox", "panda", "rabbit", "bear"};
constexpr float Size = 0.85f;
constexpr int Order = -30;

}  // namespace

void Onlookers::OnCreated() {
    for (std::size_t i = 0; i < friends.size(); ++i) {
        GameObject& object = Object().AddChild(Names[i]);
        friends[i] = &object.Add<SpriteRenderer>(GetPicture(std::string("animals/") + Names[i]));
        friends[i]->OrderInLayer = Order;
        object.SetActive(false);
    }
}

// The animals come at 0.23, 0.46, 0.69 and 0.92. It may be called as often as wanted: those
// already there are passed over, so their growing does not start again, and none leaves if
// progress falls.
void Onlookers::Come(float progress) {
    for (std::size_t i = 0; i < friends.size(); ++i) {
        GameObject& object = friends[i]->Object();
        if (object.IsActiveItself() || progress < 0.23f * static_cast<float>(i + 1)) continue;
        object.SetActive(true);
        object.Transform.SetScale(0);
        Tween::Scale(object, Size, 0.5f).SetCurve(Curve::OutBack);
    }
}

void Onlookers::OnFrame() {
    time += FrameSeconds();
    for (std::size_t i = 0; i < friends.size(); ++i) {
        // Shifted by 0.9 seconds from one to the next, so that they take turns being glad.
        const float phase = time + 0.9f * static_cast<float>(i);
        const bool isGlad = isCheering || std::fmod(phase, 3.0f) < 0.8f;
        // One hop takes 0.4 seconds, as the absolute value turns each half wave upwards. While
        // cheering the hops are three times as high and do not pause.
        const float jump = isGlad ? (isCheering ? 0.9f : 0.3f) * std::abs(std::sin(2.5f * Pi * phase)) : 0;
        friends[i]->Sprite = GetPicture(std::string("animals/") + Names[i] + (isGlad ? "-happy" : ""));
        // Worked out from the fixed place each time, so the jumps do not add up.
        friends[i]->Object().Transform.Position = area.Position + Places[i] * area.Size + Vector2(0, jump);
        friends[i]->Object().Transform.SetAngle(3 * std::sin(2 * phase));
    }
}

}  // namespace App
