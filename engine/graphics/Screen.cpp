/*
 * Runs an SDL window with an OpenGL ES context and turns what SDL reports about it into the
 * engine's events. A visible screen opens at once and joins the loop's input phase, where
 * TakeInput empties SDL's queue and passes keys, text and window changes on. A hidden one opens
 * nothing until a painter is asked for, and hears only events that others raise. Measure sets the
 * picture's size and corner, on which touches, caret and frame rely. Text being composed passes
 * through two fields, so that it is typed once even if the input method sends it late.
 */
#include "engine/graphics/Screen.h"

#include <SDL2/SDL.h>
#include <malloc.h>
#include <sys/mman.h>

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <memory>
#include <optional>
#include <stdexcept>
#include <string_view>
#include <utility>

#include "engine/core/Loop.h"
#include "engine/graphics/LostDisplay.h"
#include "engine/graphics/Painter.h"
#include "engine/graphics/Watched.h"
#include "engine/graphics/XWindow.h"

namespace Engine {

namespace {

// Stands in Touch::Finger for the mouse, where real fingers carry the id that SDL gives them.
constexpr std::int64_t MouseFinger = -1;
constexpr Duration LongestStart = 1min;  // of another program; one that failed takes nothing over

// Set while a Screen lives. IsWatched copes with null, Screen::Current() does not.
Screen* current = nullptr;

// On a keyboard for another script, a key counts as the Latin letter that others have in its place.
SDL_Keycode LetterOf(const SDL_Keysym& pressed) {
    // The end of Unicode's Latin Extended-B block, so "à" (0xe0) stays what it is while Cyrillic
    // "ц" (0x446) lies beyond. Keys without a character, such as arrows, have large codes too, but
    // carry the scancode mask, which the next line excludes.
    constexpr SDL_Keycode LastLatin = 0x24f;
    const bool writesOther = pressed.sym > LastLatin && (pressed.sym & SDLK_SCANCODE_MASK) == 0;
    const bool isLetter = pressed.scancode >= SDL_SCANCODE_A && pressed.scancode <= SDL_SCANCODE_Z;
    // Relies on SDL numbering the scancodes from A to Z without gaps: 0x446 on the key of W
    // becomes SDLK_a + 22, which is SDLK_w.
    return writesOther && isLetter ? SDLK_a + (pressed.scancode - SDL_SCANCODE_A) : pressed.sym;
}

// By what the key writes; in the upper row also by its place, as some keyboards write digits only with Shift.
std::optional<char> DigitOf(const SDL_Keysym& pressed) {
    // SDL numbers the digit keys from 1 to 9 with 0 last, in the upper row as on the keypad, so
    // the distance from the 1 is the index here.
    constexpr std::string_view InOrder = "1234567890";
    const SDL_Scancode place = pressed.scancode;
    // With Ctrl or the left Alt a key is a command. The right Alt is not in the mask, as some
    // layouts need it for writing.
    if ((pressed.mod & (KMOD_CTRL | KMOD_LALT)) != 0) return std::nullopt;
    // SDL's codes for digits are their ASCII values, so the cast gives the character.
    if (pressed.sym >= SDLK_0 && pressed.sym <= SDLK_9) return static_cast<char>(pressed.sym);
    if (place >= SDL_SCANCODE_1 && place <= SDL_SCANCODE_0) return InOrder[place - SDL_SCANCODE_1];
    // Without Num Lock these keys are arrows and the like. With it the keypad's 4 stands three
    // places after its 1 and gives '4'.
    const bool isOnKeypad = place >= SDL_SCANCODE_KP_1 && place <= SDL_SCANCODE_KP_0;
    return isOnKeypad && (pressed.mod & KMOD_NUM) != 0 ? std::optional(InOrder[place - SDL_SCANCODE_KP_1])
                                                       : std::nullopt;
}

// With Ctrl, four letters become commands; other keys fall through to the table, so Ctrl+S still
// counts as S. The letter comes from LetterOf, so shortcuts and steering keys work on a Cyrillic
// keyboard, too. Keys in neither list give nothing, though they may still write text.
std::optional<KeyCode> KeyOf(const SDL_Keysym& pressed) {
    const SDL_Keycode letter = LetterOf(pressed);
    if ((pressed.mod & KMOD_CTRL) != 0) {
        switch (letter) {
            case SDLK_a:
                return KeyCode::SelectAll;
            case SDLK_c:
                return KeyCode::Copy;
            case SDLK_x:
                return KeyCode::Cut;
            case SDLK_v:
                return KeyCode::Paste;
            default:
                break;
        }
    }
    static constexpr std::pair<SDL_Keycode, KeyCode> Keys[] = {
        {SDLK_ESCAPE, KeyCode::Back},   {SDLK_AC_BACK, KeyCode::Back},
        {SDLK_RETURN, KeyCode::Enter},  {SDLK_KP_ENTER, KeyCode::Enter},
        {SDLK_TAB, KeyCode::Tab},       {SDLK_BACKSPACE, KeyCode::Backspace},
        {SDLK_DELETE, KeyCode::Delete}, {SDLK_LEFT, KeyCode::Left},
        {SDLK_RIGHT, KeyCode::Right},   {SDLK_UP, KeyCode::Up},
        {SDLK_DOWN, KeyCode::Down},     {SDLK_HOME, KeyCode::Home},
        {SDLK_END, KeyCode::End},       {SDLK_LSHIFT, KeyCode::Shift},
        {SDLK_RSHIFT, KeyCode::Shift},  {SDLK_SPACE, KeyCode::Space},
        {SDLK_w, KeyCode::W},           {SDLK_a, KeyCode::A},
        {SDLK_s, KeyCode::S},           {SDLK_d, KeyCode::D},
        {SDLK_q, KeyCode::Q},           {SDLK_e, KeyCode::E},
    };
    for (const auto& [code, key] : Keys) {
        if (code == letter) return key;
    }
    return std::nullopt;
}

// Has to follow directly on the SDL call that it judges, since another call may replace the
// message that SDL_GetError returns.
void Check(bool isFine, const char* what) {
    if (!isFine) throw std::runtime_error(std::string(what) + ": " + SDL_GetError());
}

// Without a graphics card all pictures are drawn in ordinary memory. Where that comes from the system in small pages,
// at the moment when it is first touched, it costs more than the drawing; on a virtual machine ten times as much. So
// the heap gets large pages, before anybody waits for them, and keeps them.
void PrepareHeap() {
    constexpr std::size_t PageSize = std::size_t(2) << 20;
    constexpr std::size_t Size = 160 * PageSize;  // what the app uses while a large game opens
    // Large blocks then come from the heap too, instead of mappings of their own that go back to
    // the system when freed.
    mallopt(M_MMAP_MAX, 0);
    // Has to be larger than the block below, or freeing that would hand its pages back: 640 MiB
    // against 322.
    mallopt(M_TRIM_THRESHOLD, 2 * Size);
    // One page more than needed, so that an aligned stretch of the full size fits wherever the
    // block begins.
    std::size_t room = Size + PageSize;
    void* heap = std::malloc(room);
    void* pages = heap;
    if (heap == nullptr || std::align(PageSize, Size, pages, room) == nullptr) return;
    madvise(pages, Size, MADV_HUGEPAGE);
    // Freed before it is filled: the addresses stay in the heap, and later allocations find large
    // pages there.
    std::free(heap);
    const auto touch = [pages] {
        for (std::size_t i = 0; i < Size; i += PageSize) {
            // Brings the page into memory without changing what it holds, so the heap may already
            // have put data there. Where the system refuses, the page simply comes when it is
            // first touched.
            madvise(static_cast<std::byte*>(pages) + i, PageSize, MADV_POPULATE_WRITE);
        }
    };
    Loop::Current().RunOutside(touch, [] {});
}

// As large as wished, or as the display has room for beside its panels and a window's title bar. One that may take any
// shape keeps to its size, also on a display that nobody sees.
SDL_Point Fit(const ScreenOptions& options, int display, int width, int height) {
    constexpr int TitleBar = 40;  // above a window in the middle
    SDL_Rect room;
    if (!options.KeepsShape || SDL_GetDisplayUsableBounds(display, &room) != 0) return {width, height};
    // A centred window has the same room below as above, hence two title bars. On a usable area of
    // 1000 x 800 a wish for 1280 x 720 gives min(1, 0.781, 1), so 1000 x 563. The 1 keeps a small
    // wish from growing.
    const double scale = std::min({1.0, double(room.w) / width, double(room.h - 2 * TitleBar) / height});
    if (scale <= 0) return {width, height};  // the display is switched off
    return {static_cast<int>(std::lround(width * scale)), static_cast<int>(std::lround(height * scale))};
}

// Once for the whole program: the driver is slow to load, and leaves things behind when it goes.
void StartVideo() {
    if (SDL_WasInit(SDL_INIT_VIDEO) != 0) return;
    // Otherwise SDL would report a finger a second time as a mouse, and Touched would be raised
    // twice for it.
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");  // interrupting the program is the business of others
    // SDL by itself keeps the display awake; here KeepAwake decides that.
    SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");
    // Long compositions then arrive whole as SDL_TEXTEDITING_EXT, whose text TakeInput has to
    // free.
    SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");
    Check(SDL_InitSubSystem(SDL_INIT_VIDEO) == 0, "No display");
    SDL_StopTextInput();  // else an input method takes the keys that steer games
    // SDL's last resort draws for nobody. Only who asks for it wants that.
    if (SDL_GetHint(SDL_HINT_VIDEODRIVER) == nullptr && SDL_GetCurrentVideoDriver() == std::string_view("offscreen")) {
        throw std::runtime_error("No display");
    }
    // SDL counts the loads of this library. The one made here is not given back, so closing a
    // window does not unload it.
    Check(SDL_GL_LoadLibrary(nullptr) == 0, "No OpenGL");
}

}  // namespace

Screen::Screen(ScreenOptions given)
    : options(std::move(given)), size(static_cast<float>(options.Width), static_cast<float>(options.Height)) {
    current = this;
    NoteUse();
    const auto noteUse = [this] { NoteUse(); };
    // Listening to its own events, the screen counts those that scripts raise as use just like the
    // user's.
    Touched.Add(this, noteUse);
    WheelTurned.Add(this, noteUse);
    KeyPressed.Add(this, noteUse);
    TextTyped.Add(this, noteUse);
    // The field follows the event and not SDL, so a composition raised by a script can be ended as
    // well. An empty text clears it.
    TextComposed.Add(this, [this](const std::string& text) {
        composed = text;
        NoteUse();
    });
    if (options.IsHidden) return;
    // Has to be asked before Open, which starts the video. A later screen in the same program
    // finds it running and leaves the heap alone.
    if (SDL_WasInit(SDL_INIT_VIDEO) == 0) PrepareHeap();
    Open();
    Loop::Current().On(Phase::Input).Add(this, &Screen::TakeInput);
}

Screen::~Screen() {
    Close();
    current = nullptr;
}

// Needs a living Screen; there is no check for null.
Screen& Screen::Current() {
    return *current;
}

void Screen::NoteUse() {
    lastUse = Loop::Current().Now();
}

void Screen::Open() {
    // SDL reads this when the video starts, so it has no effect if an earlier screen has already
    // started it.
    if (options.IsHidden) SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    StartVideo();
    // These attributes count only for windows and contexts made after them.
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    const SDL_Point points = Fit(options, 0, options.Width, options.Height);
    window = SDL_CreateWindow(options.Title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, points.x, points.y,
                              SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
    Check(window != nullptr, "No window");
    context = SDL_GL_CreateContext(window);
    Check(context != nullptr, "No OpenGL ES 3");
    // The loop keeps the frame rate; a wait for the display would keep brushes waiting too.
    SDL_GL_SetSwapInterval(0);
    // A hidden screen keeps the size that it was given; its window never decides it.
    if (options.IsHidden) return;
    WatchCover(window);
    OutliveDisplay(window);
    Measure();
}

// Takes real pixels, which on a dense display are more than the window's points. With KeepsShape
// the picture is the largest of its shape that fits: 200 x 100 in a window of 300 x 400 grows by
// min(1.5, 4) to 300 x 150, with its corner at (0, 125).
void Screen::Measure() {
    int width = 0;
    int height = 0;
    SDL_GL_GetDrawableSize(window, &width, &height);
    const Vector2 whole{static_cast<float>(width), static_cast<float>(height)};
    size = whole;
    if (options.KeepsShape) {
        const Vector2 shape{static_cast<float>(options.Width), static_cast<float>(options.Height)};
        const Vector2 fitting = shape * std::min(whole.X / shape.X, whole.Y / shape.Y);
        // At least one pixel each way, so that a very narrow window leaves no empty picture.
        size = {std::max(1.0f, std::round(fitting.X)), std::max(1.0f, std::round(fitting.Y))};
    }
    corner = {std::floor((whole.X - size.X) / 2), std::floor((whole.Y - size.Y) / 2)};
}

void Screen::Close() {
    // The painter goes while its context still exists, and the context before its window. The null
    // checks let a screen pass that was never opened.
    painter.reset();
    if (context != nullptr) SDL_GL_DeleteContext(std::exchange(context, nullptr));
    // Once the display is lost the window is only forgotten, not destroyed.
    if (window != nullptr && !IsDisplayLost()) SDL_DestroyWindow(window);
    window = nullptr;
}

void Screen::Resize(int width, int height) {
    if (options.IsHidden) {
        size = {static_cast<float>(width), static_cast<float>(height)};
        Resized.Raise();
        return;
    }
    if (options.KeepsShape) {
        // Of the wished size only the orientation counts, so Resize(1, 2) is enough to turn the
        // picture upright. The swap stays in the options, where Measure finds the new shape.
        if ((width > height) != (options.Width > options.Height)) std::swap(options.Width, options.Height);
        SDL_Point before;
        SDL_GetWindowSize(window, &before.x, &before.y);
        // The window's longer side is kept: with 200 x 100 turned to 100 x 200, a window of 300 x
        // 400 gives a scale of 2, and so 200 x 400.
        const double scale = double(std::max(before.x, before.y)) / std::max(options.Width, options.Height);
        width = static_cast<int>(std::lround(options.Width * scale));
        height = static_cast<int>(std::lround(options.Height * scale));
    }
    const SDL_Point fitting = Fit(options, SDL_GetWindowDisplayIndex(window), width, height);
    if (!AskForSize(window, fitting.x, fitting.y)) SDL_SetWindowSize(window, fitting.x, fitting.y);
    SDL_Point granted;
    SDL_GetWindowSize(window, &granted.x, &granted.y);
    // Remembered so that a window that could not change now, as one that fills the display, tries
    // again when it is restored.
    isSizeRefused = granted.x != fitting.x;
    // Measured at once, so that Size() is right for the listeners and on return, before SDL's own
    // event about the change is taken.
    Measure();
    Resized.Raise();
}

// The window comes first, as it brings the OpenGL context. This is where a hidden screen opens.
Painter& Screen::GetPainter() {
    if (window == nullptr) Open();
    if (painter == nullptr) painter = std::make_unique<Painter>();
    return *painter;
}

// Needs GetPainter to have been called before, since neither painter nor window is checked.
void Screen::Show() {
    painter->EndFrame(corner);
    SDL_GL_SwapWindow(window);
}

void Screen::KeepAwake(bool isAwake) {
    isKeptAwake = isAwake;
    // Also when the display may sleep again: the minute in IsWatched then starts now and not at
    // the last touch.
    NoteUse();
    if (!options.IsHidden) (isAwake ? SDL_DisableScreenSaver : SDL_EnableScreenSaver)();
}

// Without a screen the answer is yes. Otherwise it stays yes while kept awake and for less than a
// minute after the last use.
bool IsWatched() {
    return current == nullptr || current->isKeptAwake || Loop::Current().Now() - current->lastUse < 1min;
}

void Screen::StartTyping(bool isNumber) {
    if (options.IsHidden) return;
    // TakeKey then makes the digits itself, and text input stays off so that they do not arrive a
    // second time as text.
    takesDigits = isNumber && SDL_HasScreenKeyboardSupport() == SDL_FALSE;
    (takesDigits ? SDL_StopTextInput : SDL_StartTextInput)();
}

void Screen::StopTyping() {
    takesDigits = false;
    if (!options.IsHidden) SDL_StopTextInput();
}

void Screen::EndComposition() {
    if (composed.empty()) return;
    if (!options.IsHidden) {
        SDL_StopTextInput();  // the input method begins afresh
        SDL_StartTextInput();
    }
    TypeComposed();
}

void Screen::TypeComposed() {
    if (composed.empty()) return;
    // A copy, because raising an empty composition clears the field through the constructor's
    // handler. The second copy lets TakeText recognise the same text if the input method still
    // sends it.
    const std::string text = typedEarly = composed;
    TextComposed.Raise({});
    TextTyped.Raise(text);
}

void Screen::SetCaret(const Rect& area) {
    if (options.IsHidden || caret == area) return;
    caret = area;
    int points = 1;
    SDL_GetWindowSize(window, &points, nullptr);
    // Pixels for each point: picture and both margins together are the width of the whole window.
    const float density = (size.X + 2 * corner.X) / static_cast<float>(points);
    const auto toPoints = [density](float pixels) { return static_cast<int>(std::lround(pixels / density)); };
    // SDL counts from the top left, the picture from the bottom left. With a picture 150 high and
    // a margin of 125, an area at height 10 that is 20 high begins at 125 + 150 - 10 - 20 = 245
    // from the top.
    const SDL_Rect place{toPoints(corner.X + area.Position.X),
                         toPoints(corner.Y + size.Y - area.Position.Y - area.Size.Y), toPoints(area.Size.X),
                         toPoints(area.Size.Y)};
    SDL_SetTextInputRect(&place);
}

std::string Screen::GetClipboard() const {
    if (options.IsHidden) return ownClipboard;
    // SDL hands over a copy that the caller has to free; the string is made from it before that
    // happens.
    const std::unique_ptr<char, void (*)(void*)> text(SDL_GetClipboardText(), SDL_free);
    return text != nullptr ? text.get() : "";
}

void Screen::SetClipboard(const std::string& text) {
    if (options.IsHidden) {
        ownClipboard = text;
    } else {
        SDL_SetClipboardText(text.c_str());
    }
}

void Screen::TakeInput() {
    // Takes fractions of the window from its top left. In a margin the result is negative or
    // beyond the picture's size.
    const auto place = [this](float x, float y) { return Vector2(x, 1 - y) * (size + corner * 2) - corner; };
    const auto mousePlace = [&](int x, int y) {
        int width = 1;
        int height = 1;
        SDL_GetWindowSize(window, &width, &height);
        return place(static_cast<float>(x) / static_cast<float>(width),
                     static_cast<float>(y) / static_cast<float>(height));
    };
    const auto touch = [&](const SDL_TouchFingerEvent& finger, TouchPhase phase) {
        Touched.Raise({finger.fingerId, phase, place(finger.x, finger.y)});
    };
    // Starts empty in each call, so a key counts only for text that comes right after it in the
    // same round. Only its type and key may be read, as the text of an extended composition has
    // been freed by then.
    SDL_Event before{};
    for (SDL_Event event; SDL_PollEvent(&event) != 0; before = event) {
        switch (event.type) {
            case SDL_MOUSEBUTTONDOWN:
            case SDL_MOUSEBUTTONUP:
                if (event.button.button != SDL_BUTTON_LEFT) break;
                Touched.Raise({MouseFinger, event.type == SDL_MOUSEBUTTONDOWN ? TouchPhase::Began : TouchPhase::Ended,
                               mousePlace(event.button.x, event.button.y)});
                break;
            case SDL_MOUSEMOTION:
                // A mouse moved without its left button touches nothing.
                if ((event.motion.state & SDL_BUTTON_LMASK) == 0) break;
                Touched.Raise({MouseFinger, TouchPhase::Moved, mousePlace(event.motion.x, event.motion.y)});
                break;
            case SDL_MOUSEWHEEL:
                WheelTurned.Raise({mousePlace(event.wheel.mouseX, event.wheel.mouseY), event.wheel.preciseY});
                break;
            case SDL_FINGERDOWN:
                touch(event.tfinger, TouchPhase::Began);
                break;
            case SDL_FINGERMOTION:
                touch(event.tfinger, TouchPhase::Moved);
                break;
            case SDL_FINGERUP:
                touch(event.tfinger, TouchPhase::Ended);
                break;
            case SDL_KEYDOWN:
            case SDL_KEYUP:
                TakeKey(event.key);
                break;
            case SDL_TEXTINPUT:
                TakeText(event.text.text, before.type == SDL_KEYDOWN ? &before.key : nullptr);
                break;
            case SDL_TEXTEDITING:
                Compose(event.edit.text);
                break;
            case SDL_TEXTEDITING_EXT:
                Compose(event.editExt.text);
                // In the extended event the text is a block of its own that belongs to the
                // receiver; the short form carries it inside.
                SDL_free(event.editExt.text);
                break;
            case SDL_WINDOWEVENT:
                TakeWindowEvent(event.window.event);
                break;
            case SDL_SYSWMEVENT:
                // An empty answer means that the message says nothing about covering.
                if (const std::optional<bool> isCovered = ReadCover(event)) TellShown(!*isCovered);
                break;
            case SDL_QUIT:
                CloseRequested.Raise();
                break;
            default:
                break;
        }
    }
}

void Screen::TakeKey(const SDL_KeyboardEvent& event) {
    const std::optional<KeyCode> key = KeyOf(event.keysym);
    const bool isDown = event.type == SDL_KEYDOWN;
    if (isDown && SDL_IsTextInputActive() == SDL_TRUE) {
        typedEarly.clear();
        // An input method that has no use for a key sends what it has composed, but only after the key.
        const bool writes = (event.keysym.sym & SDLK_SCANCODE_MASK) == 0;
        // Typed before KeyPressed is raised, so that Enter or an arrow finds the text in its
        // place. Shift, Ctrl alone and function keys leave the composition open.
        if (key != KeyCode::Shift && (key || writes)) TypeComposed();
    }
    if (isDown && takesDigits) {
        if (const std::optional<char> digit = DigitOf(event.keysym)) TextTyped.Raise(std::string(1, *digit));
    }
    // Held down, Back counts once, while others such as Backspace repeat.
    if (!key || (event.repeat != 0 && *key == KeyCode::Back)) return;
    KeyPressed.Raise({*key, isDown, (event.keysym.mod & KMOD_SHIFT) != 0});
}

// What a key writes follows it at once; the rest is an input method's.
void Screen::TakeText(const std::string& text, const SDL_KeyboardEvent* key) {
    // Text equal to what is composed or was typed early is the input method's, even right after a
    // key.
    const bool isOfKey = key != nullptr && text != composed && text != typedEarly;
    // A key's text is dropped with Ctrl, as the "ф" after Ctrl+A. An input method's is dropped
    // while typedEarly is set, since it has already been typed.
    const bool isUnwanted = isOfKey ? (key->keysym.mod & KMOD_CTRL) != 0 : !typedEarly.empty();
    if (isUnwanted) return;
    if (text == composed) TextComposed.Raise({});
    TextTyped.Raise(text);
}

void Screen::Compose(const std::string& text) {
    // Something new being composed ends the wait for the late copy. An empty text does not,
    // because it may come before that copy.
    if (!text.empty()) typedEarly.clear();
    TextComposed.Raise(text);
}

void Screen::TakeWindowEvent(int event) {
    hasLostPicture = true;
    switch (event) {
        case SDL_WINDOWEVENT_SIZE_CHANGED:
            Measure();
            return Resized.Raise();
        case SDL_WINDOWEVENT_FOCUS_LOST:
            // Taken out at the first loss of focus, so one call of MakeWay accounts for one loss
            // only.
            if (const auto start = std::exchange(successorStart, std::nullopt)) {
                // A loss that comes a minute or more after MakeWay is put down to something else,
                // and the window still counts as seen.
                isLeft = Loop::Current().Now() - *start < LongestStart;
                if (isLeft) Shown.Raise(false);
            }
            return;
        case SDL_WINDOWEVENT_FOCUS_GAINED:
            // Has to come before TellShown, which would otherwise report the window as hidden.
            isLeft = false;
            return TellShown(true);
        case SDL_WINDOWEVENT_RESTORED:
            // The options already hold the turned shape, so this repeats the wish that was
            // refused.
            if (isSizeRefused) Resize(options.Width, options.Height);
            return TellShown(true);
        case SDL_WINDOWEVENT_SHOWN:
            return TellShown(true);
        case SDL_WINDOWEVENT_HIDDEN:
        case SDL_WINDOWEVENT_MINIMIZED:
            return TellShown(false);
        default:
            break;
    }
}

// Beside the one that has taken over, it may still be seen.
void Screen::TellShown(bool isShown) {
    Shown.Raise(isShown && !isLeft);
}

// Only notes the time. Nothing is raised until the focus goes, as the other program may never
// appear.
void Screen::MakeWay() {
    successorStart = Loop::Current().Now();
}

}  // namespace Engine
