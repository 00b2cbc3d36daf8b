#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <utility>

#include "engine/core/Event.h"
#include "engine/core/Geometry.h"
#include "engine/core/Time.h"

struct SDL_KeyboardEvent;
struct SDL_Window;

namespace Engine {

class Painter;

enum class TouchPhase { Began, Moved, Ended, Cancelled };

// A finger on the screen; a mouse with its button down is one too.
struct Touch {
    std::int64_t Finger = 0;
    TouchPhase Phase = TouchPhase::Began;
    Vector2 Position;  // in pixels from the lower left corner

    bool operator==(const Touch&) const = default;
};

// A mouse's wheel, as far as it was turned in one go.
struct WheelTurn {
    Vector2 Position;     // of the mouse, in pixels from the lower left corner
    float NotchesUp = 0;  // away from the user
};

enum class KeyCode {
    Back,
    Enter,
    Tab,
    Backspace,
    Delete,
    Left,
    Right,
    Up,
    Down,
    Home,
    End,
    SelectAll,
    Copy,
    Cut,
    Paste,
    // For games only; what they write arrives as text.
    Shift,
    Space,
    W,
    A,
    S,
    D,
    Q,
    E,
};

struct KeyPress {
    KeyCode Key;
    bool IsDown = true;
    bool HasShift = false;

    bool operator==(const KeyPress&) const = default;
};

struct ScreenOptions {
    std::string Title = {};
    int Width = 1280;
    int Height = 720;
    // Without a display everything works the same, but nothing is drawn before somebody looks.
    bool IsHidden = false;
    // Resize only turns the picture. In a window that the user has made wider or higher it lies between plain margins.
    bool KeepsShape = false;
};

// The window: what the user does to it, and what is drawn on it.
//
// Scripts and tests raise the same events as the user's fingers. There is one screen at a
// time; whoever needs it asks for Screen::Current().
class Screen final : public Tracked {
public:
    explicit Screen(ScreenOptions options);
    ~Screen();

    static Screen& Current();

    // Of the picture, in pixels.
    Vector2 Size() const { return size; }
    // A hidden screen takes any size at any time. A window that keeps its shape keeps its longer side, too: the picture
    // may be a small part of it just now.
    void Resize(int width, int height);
    bool IsHidden() const { return options.IsHidden; }

    Event<> Resized;
    Event<Touch> Touched;
    Event<WheelTurn> WheelTurned;
    Event<KeyPress> KeyPressed;
    Event<std::string> TextTyped;
    // What an input method is composing, as for Korean or Japanese: each time the whole of it, and nothing once it is
    // done. Only then it is typed.
    Event<std::string> TextComposed;
    // False when the window is minimised, hidden or wholly covered by others. One that has only
    // lost the keyboard to another is still looked at.
    Event<bool> Shown;
    Event<> CloseRequested;
    // Another program of ours is about to take over: when the keyboard goes to it, this window counts as hidden until
    // it gets the keyboard back.
    void MakeWay();

    // Keeps it from going dark by itself.
    void KeepAwake(bool isAwake);

    // Shows the on-screen keyboard where there is one. Without it a number is taken from the keys themselves, as an
    // input method for another script may keep digits for itself.
    void StartTyping(bool isNumber);
    void StopTyping();
    // Types what is still being composed, for a user who goes on elsewhere.
    void EndComposition();
    // Where the next letter will stand: there an input method offers what it may become.
    void SetCaret(const Rect& area);

    // What was copied last, here or in another program; a hidden screen keeps to itself.
    std::string GetClipboard() const;
    void SetClipboard(const std::string& text);

    // Made when it is first needed.
    Painter& GetPainter();
    // Brings what was painted before the user's eyes.
    void Show();
    // Whether the window has to be painted again since it was last asked for: it was covered or changed its size.
    bool HasLostPicture() { return std::exchange(hasLostPicture, false); }

private:
    friend bool IsWatched();

    void NoteUse();
    void Open();
    void Close();
    void Measure();
    void TakeInput();
    void TakeKey(const SDL_KeyboardEvent& event);
    void TakeText(const std::string& text, const SDL_KeyboardEvent* key);
    void Compose(const std::string& text);
    void TypeComposed();
    void TakeWindowEvent(int event);
    void TellShown(bool isShown);

    ScreenOptions options;
    std::string ownClipboard;
    std::string composed;
    std::string typedEarly;  // before the input method was done with it, so that it may send it too
    bool takesDigits = false;
    Rect caret;
    Vector2 size;
    Vector2 corner;  // of the picture in the window
    bool isSizeRefused = false;
    bool hasLostPicture = true;
    bool isKeptAwake = false;
    SteadyTime lastUse;
    std::optional<SteadyTime> successorStart;  // until it has taken over
    bool isLeft = false;
    SDL_Window* window = nullptr;
    void* context = nullptr;
    std::unique_ptr<Painter> painter;
};

}  // namespace Engine
