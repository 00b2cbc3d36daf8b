/*
 * Loads pictures and chapter grounds in routines, so a page can stand before they are ready.
 * Changes that come meanwhile are kept in fields, which the routines read. A sheet stands for a
 * picture that is loading or loaded.
 */
#include "games/paint/Paint_ImageColour.h"

#include <fmt/format.h>

#include <algorithm>

#include "app/shell/AppSystem.h"
#include "app/shell/LoadingRing.h"
#include "engine/graphics/Pictures.h"
#include "engine/ui/Image.h"

namespace App {

namespace {

constexpr Vector2 GroundSize{1440, 1920};
constexpr Color Paper = Color::Rgb(0xe8f6fa);  // until the ground is there

// The largest box of a picture's shape in another one.
Vector2 FittingSize(Vector2 box) {
    return PaintImage::Size * std::min(box.X / PaintImage::Size.X, box.Y / PaintImage::Size.Y);
}

}  // namespace

void Paint_ImageColour::ShowImage(int replacement, const PaintColours& painted) {
    colours = painted;
    // Another number drops the sheet, so that Begin loads anew; the same one only gets new
    // colours.
    if (std::exchange(number, replacement) != replacement && sheet) sheet->Destroy();
    SetColour(painted);
    if (Object().IsActive()) Begin();
}

void Paint_ImageColour::SetColour(const PaintColours& painted) {
    colours = painted;
    for (const auto& [shape, side] : shapes) {
        if (side != Direction::NONE) shape->Tint = colours[SlotOf(side)];
    }
}

void Paint_ImageColour::Begin() {
    if (sheet) return;
    // Without a sheet an older load may still be under way and must not add to the new shapes.
    StopRoutines();
    shapes.clear();
    StartRoutine(Load());
}

Task<> Paint_ImageColour::Load() {
    Box& box = Put<Box>(At(Anchor::Center, {}, FittingSize(GetBox().GetSize())));
    sheet = box.Object();
    GameObject& ring = box.Put<LoadingRing>(At(Anchor::Center, {}, {120, 120})).Object();
    co_await AppSystem::LoadPictures(PaintImage::FolderOf(number), box.GetSize().Y / (100 * PaintImage::Size.Y));
    ring.Destroy();
    for (const PaintImage::Shape& shape : PaintImage::Find(number).Shapes) {
        // Areas are measured from the picture's middle, shares from its corner: position 0 becomes
        // 0.5.
        const Rect share{shape.Area.Position / PaintImage::Size + Vector2(0.5f, 0.5f),
                         shape.Area.Size / PaintImage::Size};
        Image& image = box.Put<Image>(Part(share), shape.Sprite);
        image.CatchesTouches = false;
        shapes.emplace_back(&image, shape.Side);
    }
    // The colours may have changed during the loading.
    SetColour(colours);
}

void Paint_ImageColour::OnLateFrame() {
    if (sheet) sheet->Get<Box>()->SetSize(FittingSize(GetBox().GetSize()));
}

void PaintGround::ShowChapter(int replacement) {
    chapter = replacement;
    // While hidden, only the wish is noted; OnEnabled comes back with it. A chapter already shown
    // or loading is not started again.
    if (!Object().IsActive() || std::exchange(shown, chapter) == chapter) return;
    StopRoutines();
    StartRoutine(Load());
}

// What was there stays until the new one is ready.
Task<> PaintGround::Load() {
    if (picture == nullptr) {
        picture = &Put<Image>(At(Anchor::Center, {}, GroundSize), Paper);
        picture->CatchesTouches = false;
    }
    const std::string folder = fmt::format("paint/grounds/{}", chapter + 1);
    co_await AppSystem::LoadPictures(folder);
    picture->Sprite = GetPicture(folder + "/ground");
    picture->Tint = Colors::White;
}

}  // namespace App
