#pragma once

#include "app/shell/Namespace.h"
#include "engine/core/Event.h"
#include "engine/ui/Image.h"
#include "engine/ui/Widget.h"

namespace App {

// Celebrates a new form of the pet.
class PetEvolutionPage final : public Widget {
public:
    explicit PetEvolutionPage(int phase) : phase(phase) {}

    Event<> Closed;

    void OnCreated() override;
    void OnFrame() override;

private:
    const int phase;
    Box* rays = nullptr;
    Box* nubo = nullptr;
};

// Light that turns behind something precious.
Box& PutRays(const Widget& ground, Vector2 at, float radius);

}  // namespace App
