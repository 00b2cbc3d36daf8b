#pragma once

#include <optional>

#include "app/shell/Namespace.h"
#include "engine/ui/Widget.h"

namespace Engine {
class Image;
}

namespace App {

// Small movements of parts of the interface. Each runs by itself; a part that is hidden is at once
// where it would have come to rest.
//
//     UIAnimator::Shake(field.GetBox(), {1, 0}, 0.5f, 10, 25);  // no, that was wrong
class UIAnimator final : public Widget {
public:
    // To and fro by that distance; at a speed of 10 five times a second.
    static void Shake(Box& box, Vector2 direction, float seconds, float speed, float distance);
    // Grows from the smallest scale to the largest and comes to rest at 1. Touches go through
    // meanwhile, and a second pop is ignored.
    static void Pop(Box& box, float seconds, float smallest, float largest);
    // Up and back once in that time, again and again until it is hidden.
    static void Bounce(Box& box, Vector2 direction, float seconds, float distance);
    static void ScaleToSize(Box& box, Vector2 size, float seconds);
    static void DelayShow(GameObject& object, float delay, bool show);

    void OnFrame() override;
    void OnDisabled() override;

private:
    struct Swing {
        Vector2 Way;
        float Seconds = 0;  // how long
        float Speed = 0;    // half swings in a second
        bool IsCentred = false;
        float Time = 0;
    };
    struct Growth {
        float Seconds;
        float Smallest;
        float Largest;
        Ref<Image> CaughtTouches;
        float Time = 0;
    };
    struct Resizing {
        Vector2 From;
        Vector2 To;
        float Seconds;
        float Time = 0;
    };

    static UIAnimator& Of(Box& box);
    void Start(const Swing& next);
    void RestIfHidden();
    void EndSwing();
    void EndPop();

    std::optional<Swing> swing;
    Vector2 origin;  // of what swings
    std::optional<Growth> growth;
    std::optional<Resizing> resizing;
};

}  // namespace App
