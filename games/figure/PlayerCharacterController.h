#pragma once

#include <array>
#include <memory>
#include <string>
#include <string_view>

#include "engine/graphics/ParticleSystem.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/motion/Limb.h"
#include "games/figure/CharacterLook.h"
#include "games/figure/FigureMoves.h"

namespace App {

// A child made of parts, with hair, skin and clothes of its own, that moves as its moves are named:
// PlayCustom("CharacterDance_6"). It stands on its object's place and is 1.75 units high.
class PlayerCharacterController final : public Component {
public:
    // What it is made of covers everything with an order up to that.
    PlayerCharacterController(std::shared_ptr<const FigureMoves> moves, int order)
        : moves(std::move(moves)), order(order), random(static_cast<std::uint64_t>(order)) {}

    void SetLook(const CharacterLook& look);
    void SetRearView();
    void TurnAround() { ShowFront(true); }
    // Does everything to the other side.
    bool IsMirrored = false;

    // Goes over to another move, which is repeated or ends in its last pose. It may begin later than
    // at its beginning, to keep time with others.
    void PlayCustom(std::string_view move, bool repeats = true, float begin = 0);
    // A light and stars all around, for a great moment.
    void PlaySuper();

    void OnCreated() override;
    void OnFrame() override;

private:
    struct Extremity {
        Engine::Limb* Limb;
        SpriteRenderer* End;
    };

    SpriteRenderer& Put(GameObject& parent, const std::string& picture, Vector2 at, int above) const;
    Extremity PutLimb(const char* end, Vector2 at, float width, int above) const;
    void PutEffects();
    void ShowFront(bool isSeen);
    void Blink();
    FigurePose PoseNow() const;
    void Show(const FigurePose& pose);

    const std::shared_ptr<const FigureMoves> moves;
    const int order;
    Random random;  // its own: whether it blinks must not change the game

    GameObject* whole = nullptr;  // without the shadow
    GameObject* head = nullptr;
    GameObject* features = nullptr;  // of the face
    SpriteRenderer* hair = nullptr;
    SpriteRenderer* skull = nullptr;
    SpriteRenderer* photo = nullptr;
    SpriteRenderer* eyes = nullptr;
    SpriteRenderer* face = nullptr;
    SpriteRenderer* lids = nullptr;
    SpriteRenderer* fringe = nullptr;
    SpriteRenderer* neck = nullptr;
    SpriteRenderer* torso = nullptr;
    SpriteRenderer* logo = nullptr;
    SpriteRenderer* light = nullptr;
    ParticleSystem* stars = nullptr;
    std::array<Extremity, 2> arms{};
    std::array<Extremity, 2> legs{};

    const FigureMove* move = nullptr;
    bool isRepeated = true;
    float moveSeconds = 0;
    float fadeSeconds = 0;
    FigurePose leftPose;     // from which it goes over
    float blinkSeconds = 0;  // until the next one; below 0 the eyes are closed
    bool isFrontSeen = true;
    bool hasPhoto = false;
};

}  // namespace App
