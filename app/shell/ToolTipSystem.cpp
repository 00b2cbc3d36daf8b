/*
 * Walks through a queue of explanations, one sheet at a time. ShowTooltip fills the queue; Next
 * destroys the present sheet, takes the first step off the queue and has Build put up a new sheet,
 * and a tap or the back key leads to Next again through Dismiss. The raw pointers to cutout,
 * window, text and pointer belong to the present sheet and may be used only while it lives. Place
 * lays all of them out anew in each late frame, so they follow a target that moves.
 */
#include "app/shell/ToolTipSystem.h"

#include <algorithm>
#include <utility>

#include "app/shell/AppCanvas.h"
#include "app/shell/GlobalSoundManager.h"
#include "app/shell/UIAnimator.h"
#include "engine/graphics/Pictures.h"
#include "engine/scene/Scene.h"
#include "engine/ui/BackKey.h"
#include "engine/ui/Look.h"

namespace App {

namespace {

constexpr std::uint8_t HoleMark = 128;  // masks on pages count from the other end
constexpr float Margin = 40;
constexpr float DemoHeight = 420;
constexpr float PointerSize = 210;
constexpr float PointerReach = 80;  // into a large hole
constexpr float PointerWay = 25;    // to and fro

}  // namespace

void ToolTipSystem::OnFirstCreated() {
    Object().Name = "ToolTips";
    canvas = &AddCanvas(Object(), Cover::Tooltip);
    GetScene().SceneLoaded.Add(this, &ToolTipSystem::ForceDismiss);
}

void ToolTipSystem::ShowTooltip(std::vector<ToolTipConfig> steps) {
    ToolTipSystem* self = Instance();
    if (self == nullptr) return;
    self->steps = std::move(steps);
    // Without clearing these two, a first step that names no target would light up the last one of
    // an earlier tour.
    self->hole.reset();
    self->target = {};
    self->Next();
}

void ToolTipSystem::Dismiss() {
    if (!IsActive()) return;
    // Taken out before Next, because Build overwrites the member with the callback of the
    // following step. It runs last, so a tour that it starts itself stays up; run before Next,
    // that tour would lose its first step at once.
    const std::function<void()> dismissed = std::exchange(Instance()->dismissed, {});
    Instance()->Next();
    if (dismissed) dismissed();
}

void ToolTipSystem::Tap(bool pressesTarget) {
    // Copied before Dismiss, since the next step may put another target in the member.
    const Ref<Box> meant = pressesTarget && isFingerOnTarget ? target : Ref<Box>();
    GlobalSoundManager::PlayButtonSound(true);
    Dismiss();
    // Raised only after the sheet has made way. A step that presses its target needs a button
    // there, as front() must not be called on an empty list.
    if (meant) meant->Object().GetBelow<Button>().front()->Clicked.Raise();
}

void ToolTipSystem::ForceDismiss() {
    if (IsActive()) Instance()->sheet->Destroy();
}

bool ToolTipSystem::IsActive() {
    // Nothing here clears the sheet after Destroy: this relies on the reference turning empty by
    // itself.
    return Instance() != nullptr && Instance()->sheet;
}

void ToolTipSystem::Next() {
    ForceDismiss();
    if (steps.empty()) return;
    // A copy, because the erase below would leave a reference to the front on the wrong step or on
    // none.
    const ToolTipConfig step = steps.front();
    steps.erase(steps.begin());
    Build(step);
}

// The hole is drawn first and leaves a mark, which the shade spares.
void ToolTipSystem::Build(const ToolTipConfig& step) {
    if (step.Target) target = step.Target;
    shape = step.Shape;
    pointsFromSide = step.PointsFromSide;
    TouchArea& touch = canvas->Put<TouchArea>(Fill());
    sheet = touch.Object();
    dismissed = step.Dismissed;
    // The click brings no position with it, so the press notes whether the finger was on the
    // target, and Tap reads that later.
    touch.Pressed.Add(this, [this](const Finger& finger) {
        isFingerOnTarget = target && target->Area().Contains(target->FromScreen(finger.Position));
    });
    touch.Clicked.Add(this, [this, presses = step.PressesTarget] { Tap(presses); });
    // Moves on as a tap does, but does not press the target.
    sheet->Add<BackKey>().Pressed.Add(this, &ToolTipSystem::Dismiss);
    cutout = &touch.Put<Image>(At(Anchor::Center, {}, {}),
                               shape == maskShape::CIRCLE ? Shapes::Circle() : Shapes::Rounded(36));
    // Writes only the mark and no colour. It has to come before the shade, whose test lets it
    // paint just where the bit of 128 is not set; the read mask keeps the lower bits out of that
    // comparison.
    cutout->Material = {.WritesColor = false, .Stencil = {.Reference = HoleMark, .Writes = true}};
    Image& shade = touch.Put<Image>(Fill(), Palette::Ink.WithAlpha(0.7f));
    shade.Material.Stencil = {.Test = StencilTest::NotEqual, .Reference = HoleMark, .ReadMask = HoleMark};
    // Those of the step before went with its sheet, and Place takes anything but null here for a
    // live part.
    pointer = nullptr;
    window = nullptr;
    if (!step.Text.IsEmpty() || step.PutDemo) PutWindow(step);
    if (step.ShowPointer) {
        // Two boxes, because two hands move the pointer: Place sets position and angle of the
        // outer one, while the bounce moves the picture inside. Turned with the outer box, the
        // bounce still runs along the pointer.
        Box& place = touch.Put<Box>(At(Anchor::Center, {}, {PointerSize, PointerSize}));
        pointer = &place.Put<Image>(Fill(), GetPicture("icons/pointer"));
    }
    Place();
    if (pointer != nullptr) UIAnimator::Bounce(pointer->GetBox(), {0, 1}, 1, PointerWay);
}

void ToolTipSystem::PutWindow(const ToolTipConfig& step) {
    const float width = std::min(canvas->GetBox().GetSize().X - 2 * Margin, 720.0f);
    demo = step.PutDemo ? DemoHeight : 0;
    // The height of 200 is only provisional; Place sets the real one from the text.
    Image& panel = PutPanel(*sheet->Get<TouchArea>(), At(Anchor::Center, {}, {width, 200}));
    text = &panel.Put<Label>(Fill({.Left = 50, .Bottom = 50, .Right = 50, .Top = 50 + demo}), step.Text,
                             TextStyle{.Size = 42, .Alignment = TextAlignment::Center});
    window = &panel.GetBox();
    if (step.PutDemo) step.PutDemo(panel.Put<Box>(Along(Anchor::Top, demo, 30)));
}

Rect ToolTipSystem::HoleFor(const Box& part) const {
    constexpr Vector2 Air{10, 10};
    const Rect area = part.AreaIn(canvas->GetBox());
    // Moves the origin to the middle of the canvas and adds 10 units on each side: a part of 100
    // by 60 gets a hole of 120 by 80.
    return {area.Position - canvas->GetBox().Area().Center() - Air, area.Size + Air * 2};
}

void ToolTipSystem::OnLateFrame() {
    if (sheet) Place();
}

// The page may still be on its way to where it stays.
void ToolTipSystem::Place() {
    // While the target is hidden or gone, the hole that was measured last stays, even one from an
    // earlier step.
    if (target && target->Object().IsActive()) hole = HoleFor(*target);
    const bool hasHole = hole && shape != maskShape::NONE;
    cutout->Object().SetActive(hasHole);
    const Rect area = hasHole ? *hole : Rect();
    // A circle goes round the whole of it.
    const float round = std::max(area.Size.Length() * 0.9f, area.Size.X + 20);
    // An area of 200 by 200 gets a circle of about 255, from its diagonal; one of 300 by 100 gets
    // 320, from its width.
    const Vector2 size = shape == maskShape::CIRCLE ? Vector2(round, round) : area.Size;
    cutout->GetBox().SetPosition(area.Center());
    cutout->GetBox().SetSize(size);

    // The window goes where there is more room.
    const Vector2 screen = canvas->GetBox().GetSize();
    const bool isBelow = area.Center().Y >= 0;
    // The edge of the hole that faces the window: with a centre at 300 and a height of 200, the
    // window goes below and this is 200.
    const float edge = area.Center().Y + (isBelow ? -size.Y : size.Y) / 2;
    // Of what is small it leaves most free: there may be a number.
    const float reach = std::min(PointerReach, size.Y / 4 - PointerWay);
    // How far the window makes way for the pointer. A hole 200 high gives a reach of 200 / 4 - 25
    // = 25, so 185 here; at the peak of its bounce the pointer is then a quarter of the hole deep.
    // Under a height of 100 the reach is negative and the pointer rests outside.
    const float pointed = pointer != nullptr ? PointerSize - reach : 0;
    if (pointer != nullptr) {
        Box& place = *pointer->Object().Parent()->Get<Box>();
        // Beside a corner it stays on the screen.
        const float farthest = (screen.X - PointerSize) / 2;
        const float side = area.Center().X > 0 ? -1 : 1;
        Vector2 middle{area.Center().X, edge + (isBelow ? -1 : 1) * (PointerSize / 2 - reach)};
        if (pointsFromSide) middle = area.Center() + Vector2(side * (area.Size.X + PointerSize) / 2, 0);
        place.SetPosition({std::clamp(middle.X, -farthest, farthest), middle.Y});
        place.Object().Transform.SetAngle(pointsFromSide ? 90 * side : isBelow ? 0 : 180);
    }
    if (window == nullptr) return;
    const float width = window->GetSize().X;
    // The 100 are the label's insets of 50 on the left and right; they have to change together
    // with those in PutWindow.
    const float height = text->GetText().empty() ? 0 : text->HeightForWidth(width - 100);
    window->SetSize({width, std::max(height + demo + 104, 180.0f)});  // as the language needs
    // How far the window's centre may go from the middle and still leave the margin. On a canvas
    // 750 wide the window takes 670, which leaves (750 - 670) / 2 - 40 = 0: it stays centred
    // sideways.
    const Vector2 room = (screen - window->GetSize()) / 2 - Vector2(Margin, Margin);
    const float y = edge + (isBelow ? -1 : 1) * (window->GetSize().Y / 2 + Margin + pointed);
    window->SetPosition(hasHole ? Vector2(std::clamp(area.Center().X, -room.X, room.X), std::clamp(y, -room.Y, room.Y))
                                : Vector2());
}

}  // namespace App
