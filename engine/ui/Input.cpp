/*
 * Turns what the screen reports into events on widgets. Touches are gathered as they arrive, and
 * once a frame BeginFrame makes them into fingers with one phase each, which Tell passes on to
 * Begin, Move and End. Keys, text and the wheel act at once. Both ways share the focused field,
 * the widget chosen by keyboard and the frame around it, which SetFocus, GoTo and Begin keep in
 * step. Handlers may close pages or destroy widgets, so areas are held as Refs and asked again
 * between events.
 */
#include "engine/ui/Input.h"

#include <algorithm>
#include <array>

#include "engine/core/Loop.h"
#include "engine/graphics/Stage.h"
#include "engine/scene/IsBelow.h"
#include "engine/scene/Scene.h"
#include "engine/ui/BackKey.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Palette.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Sender.h"
#include "engine/ui/Shapes.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/TouchArea.h"

namespace Engine {

namespace {

// How far a finger may stray before it is dragging, as a share of the screen's shorter side.
constexpr float DragDistance = 0.015f;

Input* current = nullptr;

bool HasEnded(TouchPhase phase) {
    return phase == TouchPhase::Ended || phase == TouchPhase::Cancelled;
}

}  // namespace

Input::Input(Scene& scene, Screen& screen, const Stage& stage) : scene(scene), screen(screen), stage(stage) {
    current = this;
    screen.Touched.Add(this, &Input::TakeTouch);
    screen.WheelTurned.Add(this, &Input::TakeWheel);
    screen.KeyPressed.Add(this, &Input::TakeKey);
    screen.TextTyped.Add(this, &Input::TakeText);
    screen.TextComposed.Add(this, &Input::TakeComposition);
    screen.Shown.Add(this, [this](bool isShown) {
        if (!isShown) LoseFingers();
    });
    Loop::Current().On(Phase::Input).Add(this, &Input::BeginFrame);
}

Input::~Input() {
    current = nullptr;
}

// Needs an Input that has been constructed and not yet destroyed.
Input& Input::Current() {
    return *current;
}

InputField* Input::GetFocus() const {
    return focus.Get();
}

// An edited field claims every key. Without one, only Space is claimed, and only while a Toggle is
// chosen.
bool Input::Wants(KeyCode key) const {
    return focus || (key == KeyCode::Space && dynamic_cast<Toggle*>(chosen.Get()) != nullptr);
}

// The new focus is in place before the old field hears EndEditing, so that field already finds
// itself unfocused when it redraws. The field that was left becomes the chosen one, and the frame
// moves to the new field or disappears.
void Input::SetFocus(InputField* field) {
    const Ref<InputField> next = field;
    if (focus && focus != next) screen.EndComposition();  // into the field that is left
    if (focus == next) return;
    const Ref<InputField> before = std::exchange(focus, next);
    chosen = before.Get();
    PutFrame(next.Get());
    if (before) before->EndEditing();
    // Asks the member again and not the argument, as the handlers run by EndEditing may have moved
    // the focus.
    if (focus) {
        screen.StartTyping(focus->GetKind() == InputField::Kind::Number);
        focus->BeginEditing();
    } else {
        screen.StopTyping();
    }
}

void Input::TakeTouch(const Touch& touch) {
    arrived.push_back(touch);
}

// Another window may be told of their end. What they still do here begins with the next touch.
void Input::LoseFingers() {
    // The copy keeps the loop below from running over a list that grows. Known fingers get a
    // Cancelled, and so do those whose Began is still waiting. One too many does no harm:
    // BeginFrame drops it once the finger is gone.
    const std::vector<Touch> last = arrived;
    for (const Finger& finger : fingers) arrived.push_back({finger.Id, TouchPhase::Cancelled, finger.Position});
    for (const Touch& touch : last) {
        if (touch.Phase == TouchPhase::Began) arrived.push_back({touch.Finger, TouchPhase::Cancelled, touch.Position});
    }
}

void Input::TakeWheel(const WheelTurn& turn) {
    const GameObject* below = ObjectAt(turn.Position);
    auto* list = below != nullptr ? below->GetAbove<ScrollView>() : nullptr;
    if (list != nullptr && list->CanBeUsed()) list->Turn(turn.NotchesUp);
}

void Input::PutFrame(TouchArea* around) {
    if (frame) frame->Destroy();
    if (around == nullptr) return;
    const bool isEdgy = dynamic_cast<InputField*>(around) != nullptr || dynamic_cast<Toggle*>(around) != nullptr;
    const float corner = isEdgy ? 32 : 48;
    // The rounding follows the widget at a distance of 8. A button 80 high gets min(40, 48) + 8 =
    // 48, a field of that height min(40, 32) + 8 = 40.
    const float radius = std::min(around->GetBox().GetSize().Y / 2, corner) + 8;
    Image& line = around->Put<Image>(Fill(-8), Shapes::Frame(radius, 8), Palette::Sun);
    // Images catch touches from their constructor on, and this one reaches past the widget it
    // surrounds.
    line.CatchesTouches = false;
    // Some buttons have the colour of the frame.
    line.Put<Image>(Fill(-4), Shapes::Frame(radius + 4, 4), Palette::Ink).CatchesTouches = false;
    frame = line.Object();
}

// A list may have to be scrolled for it. What only surrounds others is no stop.
std::vector<TouchArea*> Input::Stops() const {
    // What lies topmost at the middle of the widget has to be the widget or something within it.
    // So whatever a popup covers there is left out.
    const auto isReached = [this](const Widget& widget) {
        return IsBelow(ObjectAt(widget.GetBox().AreaOnScreen().Center()), widget.Object());
    };
    const auto surroundsOthers = [](const TouchArea& area) {
        int count = 0;
        area.Object().ForEachActive<TouchArea>([&](const TouchArea&) { ++count; });
        return count > 1;
    };
    std::vector<TouchArea*> stops;
    for (const Canvas* canvas : Canvases()) {
        canvas->Object().ForEachActive<TouchArea>([&](TouchArea& area) {
            const auto* field = dynamic_cast<const InputField*>(&area);
            // A field listens to its own Clicked, so that event would make a stop even of one that
            // can't be edited. Other areas count once somebody listens to their click.
            const bool isStop = field != nullptr ? field->IsEditable : !area.Clicked.IsEmpty();
            if (!isStop || !area.CanBeUsed() || surroundsOthers(area)) return;
            const auto* list = area.Object().Parent()->GetAbove<ScrollView>();
            if (isReached(area) || (list != nullptr && isReached(*list))) stops.push_back(&area);
        });
    }
    return stops;
}

void Input::GoTo(TouchArea* stop) {
    auto* field = dynamic_cast<InputField*>(stop);
    // Comes first, as leaving a field makes that field the chosen one and removes the frame. For a
    // stop that is no field, both are then set anew.
    SetFocus(field);
    if (field == nullptr) {
        chosen = stop;
        PutFrame(stop);
    }
    auto* list = stop->Object().Parent()->GetAbove<ScrollView>();
    if (list != nullptr) list->ScrollTo(stop->GetBox(), 0.15f, 60);
}

void Input::GoOn(bool isBackwards) {
    const std::vector<TouchArea*> stops = Stops();
    if (stops.empty()) return;
    const TouchArea* present = focus ? focus.Get() : chosen.Get();
    const auto found = std::ranges::find(stops, present);
    const std::size_t count = stops.size();
    const auto index = static_cast<std::size_t>(found - stops.begin());
    const std::size_t first = isBackwards ? count - 1 : 0;
    // Wraps around at both ends. Of 4 stops, backwards from 0 gives (0 + 3) % 4 = 3, and forwards
    // from 3 gives 4 % 4 = 0. If the present one is no stop, it starts at the first, or backwards
    // at the last.
    GoTo(stops[found == stops.end() ? first : (index + (isBackwards ? count - 1 : 1)) % count]);
}

// On to the next field, or off with the form.
void Input::LeaveField() {
    // Needs a focus. The stops, the place among them and IsAlone are read before SetFocus, which
    // empties it.
    const std::vector<TouchArea*> stops = Stops();
    const auto present = std::ranges::find(stops, focus.Get());
    const bool isAlone = focus->IsAlone;
    SetFocus(nullptr);
    if (present == stops.end() || isAlone) return;
    const auto rest = std::ranges::subrange(present + 1, stops.end());
    const auto isField = [](const TouchArea* stop) { return dynamic_cast<const InputField*>(stop) != nullptr; };
    const auto isSender = [](const TouchArea* stop) { return stop->Object().Get<Sender>() != nullptr; };
    // Only fields further on count, without wrapping around, whereas the sender may stand anywhere
    // on the page.
    if (const auto next = std::ranges::find_if(rest, isField); next != rest.end()) return GoTo(*next);
    const auto sender = std::ranges::find_if(stops, isSender);
    // The list was made before the field was left, and what listens to its Ended may have changed
    // the page since. So the sender is asked again.
    if (sender != stops.end() && (*sender)->Object().IsActive() && (*sender)->CanBeUsed()) (*sender)->Clicked.Raise();
}

void Input::TakeKey(const KeyPress& press) {
    // The set is kept up to date before any return, or a key that a field swallows would seem held
    // later. A repeated press finds its key in the set and isn't new.
    const bool isNew = press.IsDown ? heldKeys.insert(press.Key).second : heldKeys.erase(press.Key) != 0;
    // Does not ask for a new press, so holding Tab runs through the stops.
    if (press.IsDown && press.Key == KeyCode::Tab) return GoOn(press.HasShift);
    if (press.IsDown && press.Key == KeyCode::Enter && focus) return LeaveField();
    const bool isTick = press.Key == KeyCode::Space && !focus && Wants(press.Key);
    if (press.IsDown && (press.Key == KeyCode::Enter || isTick)) {
        // A popup may have come above it.
        const std::vector<TouchArea*> stops = Stops();
        const bool isReached = std::ranges::find(stops, chosen.Get()) != stops.end();
        // Holding Enter clicks once. If nothing can be clicked, the key goes on to the game below.
        if (isNew && frame && isReached) return chosen->Clicked.Raise();
    }
    if (focus) {
        if (!press.IsDown) return;
        // While a field is edited, the back key only leaves it; BackPressed and the pages hear
        // nothing.
        if (press.Key == KeyCode::Back) return SetFocus(nullptr);
        return focus->Press(press);
    }
    if (press.Key == KeyCode::Back) {
        (press.IsDown ? BackPressed : BackReleased).Raise();
        if (press.IsDown) PressBackKey();
    }
    if (press.IsDown && isNew) KeyPressed.Raise(press.Key);
}

// A page that says nothing about the key may have an arrow, which means the same.
TouchArea* Input::FindWayBack(const Canvas& canvas) const {
    constexpr std::array names{"Back", "Quit", "icons/back", "icons/close"};
    TouchArea* found = nullptr;
    canvas.Object().ForEachActive<Button>([&](Button& button) {
        const Vector2 middle = button.GetBox().AreaOnScreen().Center();
        const bool isArrow = std::ranges::find(names, button.Object().Name) != names.end();
        // The last match in the tree wins, as it lies above the earlier ones. An arrow that is
        // covered at its middle doesn't count.
        if (isArrow && button.CanBeUsed() && IsBelow(ObjectAt(middle), button.Object())) found = &button;
    });
    return found;
}

// Goes from the topmost canvas down and stops at the first that has an answer. Within a canvas a
// BackKey comes before an arrow, and the last BackKey before earlier ones.
void Input::PressBackKey() const {
    for (const Canvas* canvas : Canvases()) {
        BackKey* topmost = nullptr;
        canvas->Object().ForEachActive<BackKey>([&](BackKey& key) { topmost = &key; });
        if (topmost != nullptr) return topmost->Pressed.Raise();
        if (TouchArea* arrow = FindWayBack(*canvas)) return arrow->Clicked.Raise();
    }
}

// A page that closes has no use for the word that was being composed.
void Input::TakeText(const std::string& text) {
    if (focus && focus->Object().IsActive()) focus->Type(text);
}

void Input::TakeComposition(const std::string& text) {
    if (focus) focus->Compose(text);
}

void Input::BeginFrame() {
    std::erase_if(fingers, [](const Finger& finger) { return HasEnded(finger.Phase); });
    // Fingers that stay start the frame as Moved by nothing. Touches below add to that.
    for (Finger& finger : fingers) finger = {finger.Id, TouchPhase::Moved, finger.Position, {}};

    // What happened to a finger after it went down or up is told in the next frame.
    std::vector<Touch> later;
    for (const Touch& touch : std::exchange(arrived, {})) {
        const auto known = std::ranges::find(fingers, touch.Finger, &Finger::Id);
        const bool isDelayed = std::ranges::find(later, touch.Finger, &Touch::Finger) != later.end();
        // Several moves and an end fit into one frame, but nothing follows a Began or an end. Once
        // one touch of a finger waits, its later ones wait too, which keeps their order. For a
        // finger that goes down, moves and goes up between two frames, this frame tells Began, the
        // next one the movement together with Ended.
        if (isDelayed || (known != fingers.end() && known->Phase != TouchPhase::Moved)) {
            later.push_back(touch);
        } else if (known != fingers.end()) {
            // A second Began from a finger that is already down counts as a movement.
            known->Phase = touch.Phase == TouchPhase::Began ? TouchPhase::Moved : touch.Phase;
            known->Movement += touch.Position - known->Position;
            known->Position = touch.Position;
        } else if (touch.Phase == TouchPhase::Began) {
            fingers.push_back({touch.Finger, TouchPhase::Began, touch.Position, {}});
        }
    }
    arrived.insert(arrived.begin(), later.begin(), later.end());
    // Told only after all touches are worked in, so a handler that looks at Fingers() finds the
    // whole frame.
    for (const Finger& finger : std::vector(fingers)) Tell(finger);
}

void Input::Tell(const Finger& finger) {
    if (finger.Phase == TouchPhase::Began) return Begin(finger);
    const auto press = std::ranges::find(presses, finger.Id, &Press::Finger);
    // A finger that went down beside the interface has no press. It shows up in Fingers() only.
    if (press == presses.end()) return;
    if (finger.Movement != Vector2()) Move(*press, finger);
    if (!HasEnded(finger.Phase)) return;
    // The press is off the list before handlers run, and End works on its own copy.
    const Press ended = *press;
    presses.erase(press);
    End(ended, finger);
}

void Input::Begin(const Finger& finger) {
    screen.EndComposition();  // the caret goes elsewhere
    GameObject* touched = ObjectAt(finger.Position);
    if (focus && !IsBelow(touched, focus->Object())) SetFocus(nullptr);
    // Stands after SetFocus, which would make the field that was left the chosen one again.
    if (chosen) {
        chosen = nullptr;
        PutFrame(nullptr);
    }
    if (touched == nullptr) return;

    Press press{.Finger = finger.Id, .Start = finger.Position};
    TouchArea* area = touched->GetAbove<TouchArea>();
    if (area != nullptr && area->CanBeUsed()) press.Area = area;
    // Climbs from the touched area to the nearest one that takes drags, which may be the same. A
    // button in a list thus gets the press while the list gets the drag.
    while (area != nullptr && !area->TakesDrags()) {
        const GameObject* above = area->Object().Parent();
        area = above != nullptr ? above->GetAbove<TouchArea>() : nullptr;
    }
    if (area != nullptr && area->CanBeUsed()) press.DragArea = area;
    presses.push_back(press);
    if (press.Area) press.Area->Pressed.Raise(finger);
}

void Input::Move(Press& press, const Finger& finger) {
    const auto isActive = [](const Ref<TouchArea>& area) { return area && area->Object().IsActive(); };
    const Vector2 size = screen.Size();
    // On a screen of 1080 by 1920 a finger has to stray more than 0.015 * 1080 = 16.2 pixels.
    if (!press.IsDragging && isActive(press.DragArea) &&
        (finger.Position - press.Start).Length() > DragDistance * std::min(size.X, size.Y)) {
        press.IsDragging = true;
        if (press.Area != press.DragArea) {
            // The drag belongs to another area, so the pressed one is let go. With Area empty, End
            // can't click it any more.
            const Ref<TouchArea> released = std::exchange(press.Area, nullptr);
            if (isActive(released)) released->Released.Raise(finger);
        }
        // Begins where the finger went down, so the distance up to the threshold isn't lost:
        // Dragged follows at once with the present position.
        if (isActive(press.DragArea)) press.DragArea->DragBegan.Raise({finger.Id, TouchPhase::Moved, press.Start, {}});
    }
    if (press.IsDragging && isActive(press.DragArea)) press.DragArea->Dragged.Raise(finger);
    if (!isActive(press.Area)) return;
    const bool isInside = press.Area->GetBox().Area().Contains(press.Area->ToBox(finger));
    // Raised once for each time the finger leaves. If it comes back before it goes up, the click
    // counts again.
    if (std::exchange(press.IsInside, isInside) && !isInside) press.Area->Exited.Raise(finger);
}

void Input::End(Press press, const Finger& finger) {
    if (press.Area && press.Area->Object().IsActive()) {
        press.Area->Released.Raise(finger);
        const bool isClick = press.IsInside && !press.IsDragging && finger.Phase == TouchPhase::Ended;
        // The handlers of Released may have destroyed or disabled the area, so it is asked again.
        // A cancelled finger gets its Released but no click.
        if (isClick && press.Area && press.Area->Object().IsActive() && press.Area->CanBeUsed())
            press.Area->Clicked.Raise();
    }
    if (press.IsDragging && press.DragArea && press.DragArea->Object().IsActive())
        press.DragArea->DragEnded.Raise(finger);
}

GameObject* Input::ObjectAt(Vector2 screenPoint) const {
    for (const Canvas* canvas : Canvases()) {
        if (GameObject* found = canvas->ObjectAt(screenPoint)) return found;
    }
    return nullptr;
}

std::vector<Canvas*> Input::Canvases() const {
    const auto order = [this](const Canvas* canvas) { return stage.OrderOf(*canvas); };
    std::vector<Canvas*> canvases;
    scene.ForEachRoot([&](const GameObject& root) {
        root.ForEachActive<Canvas>([&](Canvas& canvas) {
            // Canvases of equal order stay in the order of the tree. With A, B and C of orders 0,
            // 1 and 0 the list is A, C, B, and reversed B, C, A: the later of two equals lies
            // above.
            canvases.insert(std::ranges::upper_bound(canvases, order(&canvas), {}, order), &canvas);
        });
    });
    std::ranges::reverse(canvases);
    return canvases;
}

}  // namespace Engine
