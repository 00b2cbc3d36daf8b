#pragma once

#include <array>
#include <map>
#include <string>
#include <string_view>

#include "engine/ui/Image.h"
#include "engine/ui/Widget.h"
#include "games/pet/Derizoduve_ItemLibrary.h"

namespace App {

struct PetPart;

// The pet in one of its forms, made of parts that others move, with what it wears and the dirt on it.
// It stands at the bottom of its box, in its middle; younger forms are smaller.
class Derizoduve_AccessoriesScript final : public Widget {
public:
    enum class Eyes { Open, Closed, Glad };
    enum class Mouth { Smile, Open, Chew, No, Sleep, Sad };

    explicit Derizoduve_AccessoriesScript(int phase) : phase(phase) {}

    int GetPhase() const { return phase; }
    // The share of its box that a form fills: for places where all are to be equally large.
    static float GetShare(int phase);
    bool IsBaby() const;

    // Puts on what the pet wears; or one thing instead of what it wears there.
    void ChangeClothesOnNubo();
    void DisplayObj(const Derizoduve_itemDetails& item);
    void HidePacifier();

    // By hygiene: spotless above 45.
    void SetDirtDisplay(float hygiene);

    void SetEyes(Eyes eyes);
    void SetMouth(Mouth mouth);
    void SetBlush(bool isBlushing);
    // A lid that comes down: 0 is open, 1 closed.
    void SetLid(float closed);
    // The face and all that is round it.
    void SetHead(Vector2 offset, float angle);
    // The face on the head.
    void SetFace(Vector2 offset);
    // "wing-left", "tail", "ear-right" and the like; around its own joint.
    Box& Part(std::string_view name) const;
    // Where it eats.
    Box& GetMouth() const { return *mouth; }

    void OnCreated() override;

private:
    Image& PutPart(Box& ground, const std::string& name, const PetPart& part);
    void Wear(itemType type, const Derizoduve_itemDetails* item);

    const int phase;
    std::string age;
    std::map<std::string, Box*, std::less<>> parts;
    std::array<Box*, 2> head{};  // behind the body and before it
    Box* face = nullptr;
    Image* eyes = nullptr;
    Box* mouth = nullptr;
    Image* lips = nullptr;
    Image* blush = nullptr;
    std::array<Image*, 3> clothes{};  // vest, hat, accessory
    Image* dirtStains = nullptr;
};

}  // namespace App
