#include "app/shell/AppCanvas.h"

#include "engine/graphics/Screen.h"

namespace App {

namespace {

constexpr float LongestWide = 1 / 0.55f;  // what is longer keeps its height, not its width

// Follows the phone when it is turned.
class FitsPhone final : public Component {
public:
    explicit FitsPhone(Canvas& canvas) : canvas(canvas) { Fit(); }

    void OnCreated() override { Screen::Current().Resized.Add(this, &FitsPhone::Fit); }

private:
    void Fit() {
        const Vector2 size = Screen::Current().Size();
        const bool isUpright = size.X < size.Y;
        canvas.ReferenceSize = isUpright ? Vector2(1080, 1920) : Vector2(1920, 1080);
        canvas.MatchedHeight = isUpright || size.X / size.Y >= LongestWide ? 1 : 0;
    }

    Canvas& canvas;
};

}  // namespace

Canvas& AddCanvas(GameObject& object, Cover cover) {
    Canvas& canvas = object.Add<Canvas>();
    canvas.OrderInLayer = static_cast<int>(cover);
    object.Add<FitsPhone>(canvas);
    return canvas;
}

}  // namespace App
