#pragma once

#include <array>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Random.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/motion/Limb.h"
#include "engine/net/Json.h"
#include "games/minigames/Playground.h"

namespace App {

// One picture of a move. Angles are those of the upper and the lower half of a limb: 0 hangs down,
// 90 points to the right.
struct FigurePose {
    std::vector<std::vector<float>> arms;
    std::vector<std::vector<float>> legs;
    float head = 0;  // turns to the left
    float turn = 0;
    float lift = 0;  // hundredths of a unit

    static FigurePose Between(const FigurePose& from, const FigurePose& to, float share);
};
JSON_RECORD(FigurePose, arms, legs, head, turn, lift)

struct FigureMove {
    float speed = 0;  // pictures a second
    std::vector<FigurePose> pictures;
};
JSON_RECORD(FigureMove, speed, pictures)

// A child made of parts, with hair, skin and clothes of its own, that moves as its moves are named:
// PlayCustom("CharacterDance_6"). It stands on its object's place.
class PlayerCharacterController final : public Component {
public:
    // What it is made of covers everything with an order up to that.
    PlayerCharacterController(Playground& ground, int order) : ground(ground), order(order) {}

    void RandomiseCharacter(Random& random);
    void SetRearView();

    // Goes over to another move, which is repeated or ends in its last pose.
    void PlayCustom(std::string_view move, bool repeats = true);
    // A light and stars all around, for a great moment.
    void PlaySuper();

    void OnCreated() override;
    void OnFrame() override;

private:
    struct Extremity {
        Engine::Limb* Limb;
        SpriteRenderer* End;
    };

    SpriteRenderer& Put(const std::string& picture, Vector2 at, int above);
    Extremity PutLimb(const char* end, Vector2 at, float length, float width, int above);
    static void Bend(const Extremity& limb, const std::vector<float>& angles, float half);
    FigurePose PoseNow() const;
    void Show(const FigurePose& pose);

    Playground& ground;
    const int order;
    std::map<std::string, FigureMove, std::less<>> moves;

    GameObject* whole = nullptr;  // without the shadow
    GameObject* head = nullptr;
    SpriteRenderer* hair = nullptr;
    SpriteRenderer* skull = nullptr;
    SpriteRenderer* eyes = nullptr;
    SpriteRenderer* face = nullptr;
    SpriteRenderer* fringe = nullptr;
    SpriteRenderer* neck = nullptr;
    SpriteRenderer* torso = nullptr;
    SpriteRenderer* logo = nullptr;
    SpriteRenderer* light = nullptr;
    std::array<Extremity, 2> arms{};
    std::array<Extremity, 2> legs{};

    const FigureMove* move = nullptr;
    bool isRepeated = true;
    float moveSeconds = 0;
    FigurePose leftPose;  // from which it goes over
};

}  // namespace App
