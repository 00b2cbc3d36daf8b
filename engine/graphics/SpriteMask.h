#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "engine/graphics/Material.h"
#include "engine/graphics/Picture.h"
#include "engine/graphics/Renderer.h"
#include "engine/graphics/Sprite.h"

namespace Engine {

class SpriteMask;

// Puts what its object shows, and what lies below that, behind the mask that owns it.
class SpriteMaskingComponent : public Component {
public:
    explicit SpriteMaskingComponent(SpriteMask* owner = nullptr) : Owner(owner) {}

    Ref<SpriteMask> Owner;
    bool IsMasking() const;
};

// Makes the renderer of its object a part of the mask's shape.
class SpriteMaskingPart final : public Component {};

// Its object, and what lies below that, is never masked.
class SkipMasking final : public Component {};

// A shape that is not seen itself: everything below its object is drawn only inside it, or only
// outside.
//
//     SpriteMask& window = object.Add<SpriteMask>(GetPicture("race/window"));
//     window.Update();  // after things below it have come or changed their places
//
// Masks lie in each other up to three levels deep. Each leaves a number of its own in the stencil
// buffer; a level has 31, all larger than those of the next one, so that an inner mask draws where
// the buffer holds more than its own number.
//
// At present only the gallery shows masks.
class SpriteMask final : public SpriteMaskingComponent {
public:
    enum class Shape { Rectangle, Sprite, Texture, None };  // None: only its number
    static constexpr int MostLevels = 3;
    static constexpr int MostOfALevel = 31;

    explicit SpriteMask(Vector2 size, Vector2 pivot = {0.5f, 0.5f});
    explicit SpriteMask(Sprite shape);
    // A rectangle with a picture whose opaque parts count.
    SpriteMask(std::shared_ptr<const Picture> texture, Vector2 size, Vector2 pivot = {0.5f, 0.5f});
    ~SpriteMask() override;

    // Objects elsewhere in the scene that it masks as well.
    std::vector<Ref<GameObject>> MaskedObjects;

    void SetInverted(bool invert);
    void ShowShape(bool show);
    // Of a rectangle; a sprite has its own.
    void SetSize(Vector2 size, Vector2 pivot = {0.5f, 0.5f});

    int GetLevel() const { return level; }
    int GetStencilId() const { return id; }  // 0: none was free

    // Finds its level and number anew, and tells everything that it masks.
    void Update();
    // For something that has come under a mask: the mask that it lies in learns of it.
    static SpriteMask* UpdateFor(GameObject& object);

    void OnCreated() override;
    void OnStart() override { Update(); }
    void OnEnabled() override;
    void OnDisabled() override;
    void OnDestroyed() override { GiveBack(); }

private:
    friend class SpriteMaskingComponent;

    static SpriteMaskingComponent* MaskingOf(const GameObject& object);
    static SpriteMask* MaskAbove(const GameObject& object);

    void FindNumber();
    void GiveBack();
    void TakeIn(GameObject& object);
    void Tell(GameObject& object, const Stencil& stencil);
    Stencil ForMasked() const;
    int Queue() const { return 3000 + 100 * level; }

    Shape kind;
    Engine::Sprite sprite;
    std::shared_ptr<const Picture> texture;
    Vector2 size;
    Vector2 pivot;
    bool isInverted = false;
    bool isShapeShown = false;
    int level = 0;
    int id = 0;
    std::optional<int> idAbove;  // while it is off: of the mask around it
    Ref<Renderer> shape;
    Material material;
};

// Makes the stencil forget every mask within a rectangle, for what is drawn later.
void PutStencilEraser(GameObject& object, Vector2 size, Vector2 pivot = {0.5f, 0.5f});

}  // namespace Engine
