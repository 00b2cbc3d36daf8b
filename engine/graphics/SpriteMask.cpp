/*
 * Cuts out shapes with the stencil buffer: a mask takes a free number, its shape writes that
 * number, and the renderers under it are given a test against it. Update drives this: it finds
 * level and number, sets the shape's material and then walks down the tree with Tell, which lets
 * an enabled inner mask run its own Update. All masks share one table of numbers, so a mask has to
 * give its number back when it is switched off or destroyed.
 */
#include "engine/graphics/SpriteMask.h"

#include <algorithm>
#include <bitset>

#include "engine/core/Log.h"
#include "engine/graphics/MeshRenderer.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/scene/GameObject.h"

namespace Engine {

namespace {

// The numbers that some mask holds.
std::bitset<256>& Taken() {
    static std::bitset<256> taken;
    return taken;
}

// The corners run clockwise from the top left, with the pivot at the origin: size 4 x 2 and pivot
// 0.5, 0.5 reach from -2, -1 to 2, 1.
Mesh Quad(Vector2 size, Vector2 pivot) {
    const Vector2 low = -(pivot * size);
    const Vector2 high = low + size;
    return {.Vertices = {{low.X, high.Y}, high, {high.X, low.Y}, low},
            .Triangles = {0, 1, 2, 2, 3, 0},
            .Uv = {{0, 1}, {1, 1}, {1, 0}, {0, 0}}};
}

}  // namespace

// Asks the owner, not this component, so objects masked from elsewhere follow the mask's own
// switch.
bool SpriteMaskingComponent::IsMasking() const {
    return Owner && Owner->IsEnabled();
}

SpriteMask::SpriteMask(Vector2 size, Vector2 pivot)
    : SpriteMaskingComponent(this), kind(Shape::Rectangle), size(size), pivot(pivot) {}

SpriteMask::SpriteMask(Engine::Sprite shape)
    : SpriteMaskingComponent(this), kind(shape ? Shape::Sprite : Shape::None), sprite(std::move(shape)) {}

SpriteMask::SpriteMask(std::shared_ptr<const Picture> texture, Vector2 size, Vector2 pivot)
    : SpriteMaskingComponent(this), kind(Shape::Texture), texture(std::move(texture)), size(size), pivot(pivot) {}

SpriteMask::~SpriteMask() {
    GiveBack();
}

// With Shape::None no renderer is made and `shape` stays empty, which is why its users check it.
void SpriteMask::OnCreated() {
    if (kind == Shape::Sprite) {
        shape = &Object().Add<SpriteRenderer>(sprite);
    } else if (kind != Shape::None) {
        MeshRenderer& quad = Object().Add<MeshRenderer>();
        quad.Mesh = Quad(size, pivot);
        quad.Picture = texture;
        shape = &quad;
    }
}

void SpriteMask::OnEnabled() {
    // Must go before Update, since ForMasked prefers this number to the mask's own.
    idAbove.reset();
    if (shape) shape->SetEnabled(true);
    Update();
}

// What lies below now falls to the nearest enabled mask above, whose number is kept in idAbove;
// without one, ForMasked lets it be drawn everywhere.
void SpriteMask::OnDisabled() {
    GiveBack();
    if (!Object().IsActive()) return;
    if (shape) shape->SetEnabled(false);
    if (const SpriteMask* above = MaskAbove(Object())) idAbove = above->id;
    TakeIn(Object());
}

void SpriteMask::SetInverted(bool invert) {
    if (invert == isInverted) return;
    isInverted = invert;
    // Number and shape stay the same, so only the test of the masked objects has to be handed out
    // again.
    TakeIn(Object());
}

void SpriteMask::ShowShape(bool show) {
    isShapeShown = show;
    Update();
}

void SpriteMask::SetSize(Vector2 newSize, Vector2 newPivot) {
    // Gives null for a sprite's renderer and also when there is no shape at all.
    MeshRenderer* quad = dynamic_cast<MeshRenderer*>(shape.Get());
    if (quad == nullptr) {
        Log(LogLevel::Warning, "Size change not supported on mask type: Sprite");
        return;
    }
    size = newSize;
    pivot = newPivot;
    quad->Mesh = Quad(size, pivot);
}

SpriteMaskingComponent* SpriteMask::MaskingOf(const GameObject& object) {
    SpriteMaskingComponent* found = nullptr;
    for (SpriteMaskingComponent* each : object.GetBelow<SpriteMaskingComponent>()) {
        // The search also reaches objects further down, which have to be left out here.
        if (&each->Object() != &object) continue;
        if (found != nullptr) return nullptr;  // two cancel each other
        found = each;
    }
    return found;
}

// Masks that are off are passed over, so the search goes on to the next one further up. The result
// may sit elsewhere in the tree, when the object found only carries a component owned by it.
SpriteMask* SpriteMask::MaskAbove(const GameObject& object) {
    for (const GameObject* above = object.Parent(); above != nullptr; above = above->Parent()) {
        const SpriteMaskingComponent* masking = MaskingOf(*above);
        if (masking != nullptr && masking->IsMasking()) return masking->Owner.Get();
    }
    return nullptr;
}

// The mask above keeps its number; only this object and what lies below it are told.
SpriteMask* SpriteMask::UpdateFor(GameObject& object) {
    SpriteMask* above = MaskAbove(object);
    if (above != nullptr) above->Tell(object, above->ForMasked());
    return above;
}

void SpriteMask::FindNumber() {
    int depth = 0;
    for (const GameObject* above = Object().Parent(); above != nullptr; above = above->Parent()) {
        const SpriteMaskingComponent* masking = MaskingOf(*above);
        if (masking != nullptr && masking->IsMasking()) ++depth;
    }
    if (depth >= MostLevels) {
        Log(LogLevel::Error, "Maximum number of mask levels has been exceeded: max=" + std::to_string(MostLevels - 1) +
                                 " current=" + std::to_string(depth));
    }
    level = std::min(depth, MostLevels - 1);

    // Comes before the search, so that the mask can get its old number again, and because the loop
    // runs only while id is 0.
    GiveBack();
    for (int i = 0; i < MostOfALevel && id == 0; ++i) {
        // Level 0 has 128 to 158, level 1 has 64 to 94 and level 2 has 32 to 62, so the ranges
        // never meet.
        const int number = (128 >> level) + i;
        if (!Taken()[number]) id = number;
    }
    if (id == 0) {
        Log(LogLevel::Error, "Maximum number of mask per levels has been exceeded: " + std::to_string(MostOfALevel));
        return;
    }
    Taken().set(id);
}

// Does nothing when id is 0, so it can run on disabling, on destruction and in the destructor one
// after the other.
void SpriteMask::GiveBack() {
    if (id > 0) Taken().reset(id);
    id = 0;
}

void SpriteMask::Update() {
    if (!IsEnabled() || !Object().IsActive()) return;
    FindNumber();
    // An inner shape draws only where its number is less than what the buffer holds: 64 passes on
    // 128, but not on 0. On level 2 the read mask is 127, which hides the top bit: 32 passes on
    // 64, but 128 reads as 0 and fails. So the third mask needs the second one beneath it, not
    // just the first.
    material = {.WritesColor = isShapeShown,
                .Stencil = {.Test = level == 0 ? StencilTest::Always : StencilTest::Less,
                            .Reference = static_cast<std::uint8_t>(id),
                            .ReadMask = static_cast<std::uint8_t>(level > 0 ? 255 >> (level - 1) : 255),
                            .Writes = true},
                .Queue = Queue()};
    if (shape) shape->Material = material;
    // After the material is set, because Tell copies it to the objects with a SpriteMaskingPart.
    TakeIn(Object());
    for (const Ref<GameObject>& each : MaskedObjects) {
        if (!each || each == &Object()) continue;
        SpriteMaskingComponent* masking = MaskingOf(*each);
        // The component marks the object as owned by this mask. An object that already has another
        // owner is left to that one.
        if (masking == nullptr) masking = &each->Add<SpriteMaskingComponent>(this);
        if (!masking->Owner) masking->Owner = this;
        if (masking->Owner == this) TakeIn(*each);
    }
    std::erase_if(MaskedObjects, [this](const Ref<GameObject>& each) { return !each || each == &Object(); });
}

// An inverted inner mask must still stay inside the outer one: with 64 in 128, Less passes where
// the buffer holds 128, but fails on 64 inside the inner mask and on 0 outside both. On level 0
// nothing lies around it, so NotEqual is enough.
Stencil SpriteMask::ForMasked() const {
    if (idAbove) return {.Test = StencilTest::Equal, .Reference = static_cast<std::uint8_t>(*idAbove)};
    const StencilTest outside = level == 0 ? StencilTest::NotEqual : StencilTest::Less;
    return {.Test = !IsEnabled()  ? StencilTest::Always
                    : !isInverted ? StencilTest::Equal
                                  : outside,
            .Reference = static_cast<std::uint8_t>(id)};
}

void SpriteMask::TakeIn(GameObject& object) {
    Tell(object, ForMasked());
}

// Walks down from the object. SkipMasking and SpriteMaskingPart end the walk at their object, so
// nothing below them is reached either. A mask that is off is walked through as if it were an
// ordinary object.
void SpriteMask::Tell(GameObject& object, const Stencil& stencil) {
    if (object.Get<SkipMasking>() != nullptr) return;
    Renderer* renderer = object.Get<Renderer>();
    if (object.Get<SpriteMaskingPart>() != nullptr) {
        if (renderer != nullptr) renderer->Material = material;
        return;
    }
    const SpriteMaskingComponent* masking = MaskingOf(object);
    const bool isForeign = masking != nullptr && masking->Owner && masking->Owner != this;
    SpriteMask* inner = isForeign ? masking->Owner.Get() : nullptr;
    if (isForeign && masking->IsMasking()) {
        // Only the mask's own object sets off its Update; an object that merely carries its
        // component is left alone, as the owner tells it.
        if (&inner->Object() == &object) inner->Update();
        return;
    }
    // The renderer on a mask's object is its shape, which has to keep the material that writes the
    // number.
    const bool isShape = masking != nullptr && dynamic_cast<const SpriteMask*>(masking) != nullptr;
    if (renderer != nullptr && !isShape) {
        renderer->Material.Stencil = stencil;
        // 3000, 3100 or 3200 by level: within a sorting layer, the contents of inner masks are
        // drawn after the outer shapes have written their numbers.
        renderer->Material.Queue = Queue();
    }
    for (std::size_t i = 0; i < object.ChildCount(); ++i) Tell(object.Child(i), stencil);
}

void PutStencilEraser(GameObject& object, Vector2 size, Vector2 pivot) {
    MeshRenderer& eraser = object.Add<MeshRenderer>();
    eraser.Mesh = Quad(size, pivot);
    // High, to come after the others of the same sorting layer and queue.
    eraser.OrderInLayer = 10000;
    eraser.Material = {.WritesColor = false, .Stencil = {.Writes = true}};
}

}  // namespace Engine
