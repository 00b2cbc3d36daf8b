/*
 * Fits a sheet to the screen, places the boxes below it, draws their graphics and finds the object
 * under a touch. Drawing runs Fit, Arrange and DrawBelow in that order, since each step relies on
 * the sizes the one before has set. ObjectAt walks the same tree from front to back and uses the
 * places of the last Arrange. Opacity and mask bits travel down the tree by value, while the clip
 * and the stencil belong to the painter and have to be put back after each mask.
 */
#include "engine/ui/Canvas.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <typeinfo>

#include "engine/graphics/Painter.h"
#include "engine/graphics/Screen.h"
#include "engine/ui/Button.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Group.h"
#include "engine/ui/Image.h"
#include "engine/ui/Mask.h"
#include "engine/ui/TouchArea.h"

namespace Engine {

namespace {

// What the components of an object mean for the canvas.
struct Parts {
    // Exact types are compared, so a class derived from Button or Mask does not count as one here;
    // this is also what makes the static casts valid.
    explicit Parts(const GameObject& object, const Canvas& canvas) {
        object.ForEachOwn<Component>([&](Component& component) {
            const std::type_info& type = typeid(component);
            if (type == typeid(Box)) {
                box = static_cast<Box*>(&component);
            } else if (type == typeid(Group)) {
                group = static_cast<const Group*>(&component);
            } else if (type == typeid(Mask)) {
                mask = static_cast<const Mask*>(&component);
            } else if (type == typeid(Button)) {
                button = static_cast<const Button*>(&component);
            } else if (type == typeid(Canvas)) {
                isOtherCanvas = &component != &canvas;
            }
        });
    }

    const Box* box = nullptr;
    const Group* group = nullptr;
    const Mask* mask = nullptr;
    const Button* button = nullptr;
    bool isOtherCanvas = false;
};

// The upright area around a box, in pixels of the target.
Rect PixelArea(const View& view, const Matrix& place, const Rect& area) {
    const Matrix toClip = view.ToClip * place;
    const auto toPixel = [&](Vector2 point) {
        return view.Viewport.Position + ((toClip * point).Flat() + Vector2(1, 1)) * view.Viewport.Size * 0.5f;
    };
    // A turned box may have any of its corners outermost, so all four are needed: a square of 60
    // turned by 45 degrees is about 85 wide.
    const std::array corners = {toPixel(area.Position), toPixel(area.End()), toPixel({area.Position.X, area.End().Y}),
                                toPixel({area.End().X, area.Position.Y})};
    const auto [left, right] = std::ranges::minmax(corners, {}, &Vector2::X);
    const auto [bottom, top] = std::ranges::minmax(corners, {}, &Vector2::Y);
    return {{left.X, bottom.Y}, {right.X - left.X, top.Y - bottom.Y}};
}

// Whole pixels, and room for those that a shape covers in part.
Rect Around(const Rect& pixels) {
    const Vector2 low{std::floor(pixels.Position.X) - 1, std::floor(pixels.Position.Y) - 1};
    return {low, Vector2(std::ceil(pixels.End().X) + 1, std::ceil(pixels.End().Y) + 1) - low};
}

// True if the two axes span no area, as when one scale is 0. ObjectAt asks this before it inverts
// the matrix.
bool IsFlattened(const Matrix& place) {
    return place.At(0, 0) * place.At(1, 1) == place.At(0, 1) * place.At(1, 0);
}

}  // namespace

// What groups and masks do to everything below them.
struct Canvas::Look {
    float Alpha = 1;
    std::uint8_t Masks = 0;  // a bit of the stencil buffer for each one around
};

Box& Canvas::GetBox() const {
    if (box == nullptr) {
        box = Object().Get<Box>();
        if (box == nullptr) box = &Object().Add<Box>();
        // Fit calls GetBox again, so the field must be set by now, or the two would call each
        // other without end.
        Fit();
    }
    return *box;
}

bool Canvas::IsInner() const {
    return Object().Parent() != nullptr && Object().Parent()->GetAbove<Canvas>() != nullptr;
}

float Canvas::PixelsPerUnit(Vector2 pixels) const {
    if (ReferenceSize != Vector2()) {
        const Vector2 ratio = pixels / ReferenceSize;
        // Logarithms let twice as wide and half as high cancel out at 0.5. Ratios of 2 and 1 give
        // 2^0.5 there, about 1.41.
        return std::exp2(std::lerp(std::log2(ratio.X), std::log2(ratio.Y), MatchedHeight));
    }
    return pixels.Y > pixels.X ? pixels.Y / 1920 : std::min(pixels.X / 1920, pixels.Y / 1080);
}

void Canvas::Fit() const {
    const Box& own = GetBox();
    own.isCanvas = !IsInner();
    if (!own.isCanvas) return;
    const Vector2 pixels = Screen::Current().Size();
    const float scale = PixelsPerUnit(pixels);
    // At 1280 x 720 pixels the default scale is 2/3, which makes 1920 x 1080 units; the transform
    // scales them back to pixels.
    own.size = pixels / scale;
    Object().Transform.Position = pixels / 2;
    Object().Transform.SetScale(scale);
}

void Canvas::OnCreated() {
    Fit();
}

// Also without anybody looking, so that physics and games find everything in its place.
void Canvas::OnLateFrame() {
    Fit();
    Arrange(Object());
}

void Canvas::Arrange(const GameObject& object) {
    const Box* around = object.Get<Box>();
    const Rect area = around != nullptr ? Rect{-(around->size * around->place.Pivot), around->size} : Rect();
    for (std::size_t i = 0; i < object.ChildCount(); ++i) {
        const GameObject& child = object.Child(i);
        if (!child.IsActiveItself()) continue;
        // From the top down: a child needs its new size before its own children can follow it.
        if (const Box* inner = child.Get<Box>()) inner->Follow(area);
        Arrange(child);
    }
}

void Canvas::Draw(Painter& painter) {
    Fit();
    Arrange(Object());
    const GameObject* parent = Object().Parent();
    DrawBelow(painter, Object(), parent != nullptr ? parent->ToWorld() : Matrix(), {});
}

void Canvas::DrawBelow(Painter& painter, const GameObject& object, const Matrix& parent, Look look) const {
    if (!object.IsActiveItself()) return;
    const Parts parts(object, *this);
    if (parts.group != nullptr) look.Alpha *= parts.group->Alpha;
    if (parts.button != nullptr) look.Alpha *= parts.button->GetAlpha();
    // Another canvas is a Renderer with a drawing pass of its own, so its tree is left out here.
    // At no opacity the whole branch is skipped.
    if (parts.isOtherCanvas || look.Alpha <= 0) return;

    Matrix place = parent * object.Transform.ToMatrix();
    if (parts.button != nullptr && parts.button->GetScale() != 1) {
        const float scale = parts.button->GetScale();
        const Vector2 middle = parts.button->GetBox().Area().Center();
        // Scales about the middle, which stays where it is: with the middle at 100 and a scale of
        // 0.9, 100 * 0.9 + 10 is 100 again.
        place = place * Matrix::Transform(middle * (1 - scale), {}, {scale, scale, 1});
    }
    Image* shape = nullptr;
    object.ForEachOwn<Graphic>([&](Graphic& graphic) {
        if (parts.mask != nullptr && typeid(graphic) == typeid(Image)) {
            shape = static_cast<Image*>(&graphic);
            if (!parts.mask->ShowsImage) return;
        }
        Engine::Material material = graphic.Material;
        if (look.Masks != 0 && material.Stencil == Stencil()) {
            // A pixel passes if it carries the bits of all masks around it. A material that brings
            // its own stencil keeps that instead.
            material.Stencil = {.Test = StencilTest::Equal, .Reference = look.Masks, .ReadMask = look.Masks};
        }
        graphic.Draw(painter, place, graphic.Tint.WithAlpha(graphic.Tint.A * look.Alpha), material);
    });

    const auto drawChildren = [&](const Look& seen) {
        for (std::size_t i = 0; i < object.ChildCount(); ++i) DrawBelow(painter, object.Child(i), place, seen);
    };
    if (parts.mask == nullptr || parts.box == nullptr) return drawChildren(look);

    const std::optional<Rect> before = painter.GetClip();
    const Rect box = PixelArea(painter.GetView(), place, parts.box->Area());
    // With a shape the stencil does the exact cutting, so the clip is rounded outwards to spare
    // its edge. Without one the clip is the whole mask.
    const Rect area = shape != nullptr ? Around(box) : box;
    painter.SetClip(before ? Common(*before, area) : area);
    if (shape == nullptr) {
        drawChildren(look);
    } else {
        // One more low bit for each level of nesting: 0, 1, 3, 7.
        const std::uint8_t masks = static_cast<std::uint8_t>(look.Masks << 1 | 1);
        const auto drawShape = [&](std::uint8_t left) {
            // Compares only the bits of the outer masks, so a shape changes nothing outside them.
            // From 1 to 3, for example, pixels with bit 1 set are the ones that pass.
            const Stencil writes{.Test = StencilTest::Equal, .Reference = left, .ReadMask = look.Masks, .Writes = true};
            shape->Draw(painter, place, Colors::White, {.WritesColor = false, .Stencil = writes});
        };
        drawShape(masks);
        drawChildren({look.Alpha, masks});
        // Takes the new bit away again, or a later mask at the same level would let through what
        // lies in this shape.
        look.Masks == 0 ? painter.ClearStencil() : drawShape(look.Masks);
    }
    painter.SetClip(before);
}

GameObject* Canvas::ObjectAt(Vector2 screenPoint) const {
    if (!CatchesTouches) return nullptr;
    const GameObject* parent = Object().Parent();
    return ObjectAt(Object(), parent != nullptr ? parent->ToWorld() : Matrix(), screenPoint);
}

GameObject* Canvas::ObjectAt(GameObject& object, const Matrix& parent, Vector3 point) const {
    if (!object.IsActiveItself()) return nullptr;
    const Parts parts(object, *this);
    if (parts.isOtherCanvas || (parts.group != nullptr && !parts.group->CatchesTouches)) return nullptr;
    const Matrix place = parent * object.Transform.ToMatrix();
    if (IsFlattened(place)) return nullptr;
    // The point is taken back into the object's own space, so turned and scaled boxes need no
    // special case. A button's pressed scale is not part of this matrix.
    const bool isInside = parts.box != nullptr && parts.box->Area().Contains((place.AffineInverse() * point).Flat());
    // Beside a mask nothing below it can be touched. Its box decides here, not the shape of its
    // image.
    if (parts.mask != nullptr && !isInside) return nullptr;
    // Children are drawn after their parent and the last one on top, so the search goes the other
    // way round.
    for (std::size_t i = object.ChildCount(); i-- > 0;) {
        if (GameObject* found = ObjectAt(object.Child(i), place, point)) return found;
    }
    bool catches = false;
    if (isInside) {
        // One widget that catches is enough. A graphic has a switch for it; of the other widgets
        // only touch areas count.
        object.ForEachOwn<Widget>([&](const Widget& widget) {
            const auto* graphic = dynamic_cast<const Graphic*>(&widget);
            catches |=
                graphic != nullptr ? graphic->CatchesTouches : dynamic_cast<const TouchArea*>(&widget) != nullptr;
        });
    }
    return catches ? &object : nullptr;
}

}  // namespace Engine
