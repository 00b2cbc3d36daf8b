#pragma once

#include <cstdint>
#include <set>
#include <string>
#include <vector>

#include "engine/core/Event.h"
#include "engine/core/Geometry.h"
#include "engine/graphics/Screen.h"

namespace Engine {

class Canvas;
class GameObject;
class InputField;
class Scene;
class Stage;
class TouchArea;

// A touch as it is in this frame.
struct Finger {
    std::int64_t Id = 0;
    TouchPhase Phase = TouchPhase::Began;
    Vector2 Position;  // in pixels from the lower left corner of the screen
    Vector2 Movement;  // since the last frame
};

// Brings what the user does to whatever is meant by it: touches to the topmost widget that
// catches them, a mouse's wheel to the list below it, typing to the field that is being edited. Without a finger, Tab
// and Shift+Tab lead from one thing to the next, which gets a frame, and Enter uses it, as Space does with a box to
// tick; in a form Enter leads on, and at the end sends it off.
//
// Games may also look at all fingers, frame by frame. There is one at a time.
class Input final : public Tracked {
public:
    Input(Scene& scene, Screen& screen, const Stage& stage);
    ~Input();

    static Input& Current();
    Scene& GetScene() const { return scene; }

    // Each has one phase in a frame: a tap takes two frames, however short it was. A finger that
    // rests has Moved by nothing.
    const std::vector<Finger>& Fingers() const { return fingers; }

    // Once for each press, however long the key is held; but not while a text field has the focus.
    Event<KeyCode> KeyPressed;

    // The phone's back key; who wants it only while nothing lies above uses a BackKey.
    Event<> BackPressed;
    Event<> BackReleased;

    // The field that is being edited.
    InputField* GetFocus() const;
    void SetFocus(InputField* field);  // nullptr: none
    // Whether a key is meant for a field, or for a box to tick, rather than for a game.
    bool Wants(KeyCode key) const;

    // What a touch there would reach; nothing when it goes through to the game.
    GameObject* ObjectAt(Vector2 screenPoint) const;

    // Those that are shown, the topmost first.
    std::vector<Canvas*> Canvases() const;

private:
    // A finger that went down on the interface.
    struct Press {
        std::int64_t Finger;
        Vector2 Start;
        Ref<TouchArea> Area;  // until it is clear that the finger wants something else
        Ref<TouchArea> DragArea;
        bool IsInside = true;
        bool IsDragging = false;
    };

    void TakeTouch(const Touch& touch);
    void LoseFingers();
    void TakeWheel(const WheelTurn& turn);
    void TakeKey(const KeyPress& press);
    // What Tab stops at, in the order of the page.
    std::vector<TouchArea*> Stops() const;
    void GoTo(TouchArea* stop);
    void GoOn(bool isBackwards);
    void LeaveField();
    void PutFrame(TouchArea* around);
    void TakeText(const std::string& text);
    void TakeComposition(const std::string& text);
    void PressBackKey() const;
    TouchArea* FindWayBack(const Canvas& canvas) const;
    void BeginFrame();
    void Tell(const Finger& finger);
    void Begin(const Finger& finger);
    void Move(Press& press, const Finger& finger);
    void End(Press press, const Finger& finger);

    Scene& scene;
    Screen& screen;
    const Stage& stage;
    std::vector<Touch> arrived;
    std::vector<Finger> fingers;
    std::vector<Press> presses;
    Ref<InputField> focus;
    Ref<TouchArea> chosen;  // by the keyboard, or the field that was left: Tab goes on from there
    Ref<GameObject> frame;
    std::set<KeyCode> heldKeys;
};

}  // namespace Engine
