/*
 * Holds the pieces that several pages share: the tooth, a page split into halves, a framed cell
 * with a caption, and a caption that follows an object in the world. The last two kinds of layout
 * depend on the screen or the camera, so small components work them out again late in each frame.
 * The Put functions create the boxes and attach those components.
 */
#include "engine/gallery/Samples.h"

#include <algorithm>

#include "engine/graphics/Camera.h"
#include "engine/graphics/Screen.h"
#include "engine/scene/Scene.h"

namespace Engine {

namespace {

// Its size is 100 by 110, and pages place it in the same proportion, such as 260 by 286. Another
// shape here would distort it there.
constexpr std::string_view ToothDrawing = R"(<svg xmlns="http://www.w3.org/2000/svg" width="100" height="110">
  <path d="M50 16C38 4 8 4 8 38c0 22 10 26 13 46 2 14 4 20 10 20 9 0 7-30 19-30s10 30 19 30c6 0 8-6 10-20 3-20 13-24
           13-46C92 4 62 4 50 16z" fill="#fff" stroke="#042751" stroke-width="5" stroke-linejoin="round"/>
  <circle cx="36" cy="42" r="5" fill="#042751"/><circle cx="64" cy="42" r="5" fill="#042751"/>
  <path d="M38 54c6 9 18 9 24 0" fill="none" stroke="#042751" stroke-width="5" stroke-linecap="round"/>
  <circle cx="25" cy="53" r="5" fill="#ff8fa0"/><circle cx="75" cy="53" r="5" fill="#ff8fa0"/>
</svg>)";

class HalvesFollower final : public Component {
public:
    // Follows at once, so that the halves have their places before the first frame.
    explicit HalvesFollower(Halves halves) : halves(halves) { Follow(); }

    void OnLateFrame() override { Follow(); }

private:
    void Follow() {
        const Vector2 screen = Screen::Current().Size();
        // A tablet of 1440 by 1080 gets the halves side by side, an upright one has the first
        // above the second. A square screen counts as upright.
        const bool isWide = screen.X > screen.Y;
        halves.First.SetPlace(Part(isWide ? Rect{{0, 0}, {0.5f, 1}} : Rect{{0, 0.5f}, {1, 0.5f}}));
        halves.Second.SetPlace(Part(isWide ? Rect{{0.5f, 0}, {0.5f, 1}} : Rect{{0, 0}, {1, 0.5f}}));
    }

    Halves halves;
};

class Caption final : public Widget {
public:
    Caption(GameObject& object, float distance) : object(object), distance(distance) {}

    void OnEnabled() override { Follow(); }
    void OnLateFrame() override { Follow(); }

private:
    void Follow() {
        // The object may be destroyed before its caption, which then stays where it was.
        if (!object) return;
        const Camera& camera = *GetScene().Find("Camera")->Get<Camera>();
        const Vector2 pixel = camera.WorldToScreen(object->WorldPosition() - Vector3(0, distance));
        const Box& ground = *Object().Parent()->Get<Box>();
        GetBox().SetPosition(ground.FromScreen(pixel) - ground.Area().Center());
        // The width of one world unit on the ground, measured between two points because it
        // changes with the camera and the screen.
        const float unit =
            ground.FromScreen(camera.WorldToScreen({1, 0})).X - ground.FromScreen(camera.WorldToScreen({0, 0})).X;
        // Is 2.7 units wide but at most 400: a unit of 100 gives 270, and one of 150 would give
        // 405 and is cut.
        GetBox().SetSize({std::min(400.0f, 2.7f * unit), 90});
    }

    Ref<GameObject> object;
    float distance;
};

}  // namespace

Sprite Tooth() {
    // Parsed once, at the first call; later calls copy the same sprite.
    static const Sprite tooth(Drawing::Parse(ToBytes(ToothDrawing)));
    return tooth;
}

Halves PutHalves(Box& page) {
    const Halves halves{page.Put<Box>(Fill()), page.Put<Box>(Fill())};
    page.Object().Add<HalvesFollower>(halves);
    return halves;
}

Box& PutCell(Ground ground, Vector2 size, std::string caption) {
    Image& panel = PutPanel(ground, At(Anchor::Center, {}, size));
    panel.Put<Label>(Along(Anchor::Bottom, 60, 12), std::move(caption), Texts::Centered).FitBetween(20, 34);
    // What is left for the content: the 85 at the bottom keeps it clear of the caption.
    return panel.Put<Box>(Fill({.Left = 35, .Bottom = 85, .Right = 35, .Top = 35}));
}

void PutCaption(Ground ground, GameObject& object, float distance, std::string text) {
    Label& label = ground.Put<Label>(At(Anchor::Center, {}, {400, 90}), std::move(text), Texts::Centered);
    label.FitBetween(16, Texts::Centered.Size);
    label.Object().Add<Caption>(object, distance);
}

}  // namespace Engine
