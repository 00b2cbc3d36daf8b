/*
 * Tests Screen by pushing made-up SDL events into the queue and comparing what the screen raises,
 * written down as short strings, with what is expected. The events wait until Said runs the loop,
 * whose input phase takes them. The window is a real one on SDL's offscreen driver, so sizes and
 * text input behave as SDL has them. Time is virtual, so waiting for minutes costs nothing.
 */
#include "engine/graphics/Screen.h"

#include <SDL2/SDL.h>
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <functional>
#include <string>
#include <vector>

#include "engine/core/EnumName.h"
#include "engine/core/Loop.h"

namespace Engine {
namespace {

using testing::ElementsAre;

// A window that nobody sees, to which things happen as to any other.
class ScreenTest : public testing::Test, public Tracked {
protected:
    ScreenTest() {
        screen.Touched.Add(this, [this](const Touch& touch) {
            said.push_back(EnumName(touch.Phase) + " " + std::to_string(std::lround(touch.Position.X)) + ", " +
                           std::to_string(std::lround(touch.Position.Y)));
        });
        screen.KeyPressed.Add(this, [this](const KeyPress& press) {
            said.push_back(EnumName(press.Key) + (press.IsDown ? " down" : " up"));
        });
        screen.TextTyped.Add(this, [this](const std::string& text) { said.push_back("typed " + text); });
    }

    // SDL copies the event into its queue, so the local one may go.
    static void Happen(SDL_Event event) { SDL_PushEvent(&event); }
    static void Happen(SDL_WindowEventID id) {
        SDL_Event event{};
        event.type = SDL_WINDOWEVENT;
        event.window.event = id;
        Happen(event);
    }
    // The scancode stays zero, so such a key counts only by its code and not by its place.
    static void PressKey(std::uint32_t type, SDL_Keycode key, bool isHeld = false) {
        SDL_Event event{};
        event.type = type;
        event.key.keysym.sym = key;
        event.key.repeat = isHeld ? 1 : 0;
        Happen(event);
    }
    static void HoldKey(SDL_Scancode place, SDL_Keycode key, std::uint16_t others = 0) {
        SDL_Event event{};
        event.type = SDL_KEYDOWN;
        // In SDL's order: place, key, modifiers, and a field that is not used.
        event.key.keysym = {place, key, others, 0};
        Happen(event);
    }
    static void Write(const std::string& text) {
        SDL_Event event{};
        event.type = SDL_TEXTINPUT;
        // The event starts zeroed and its last byte is left alone, so the text stays terminated; a
        // longer one is cut.
        text.copy(event.text.text, sizeof(event.text.text) - 1);
        Happen(event);
    }
    static void Compose(const std::string& text) {
        SDL_Event event{};
        event.type = SDL_TEXTEDITING_EXT;
        // Allocated by SDL, because TakeInput frees it with SDL_free.
        event.editExt.text = SDL_strdup(text.c_str());
        Happen(event);
    }
    static void PressMouse(std::uint32_t type, int x, int y) {
        SDL_Event event{};
        event.type = type;
        event.button.button = SDL_BUTTON_LEFT;
        event.button.x = x;
        event.button.y = y;
        Happen(event);
    }
    std::vector<std::string> Said() {
        // Long enough for the input phase to empty the queue. What was said is then handed over
        // and cleared, so each check sees only what is new.
        loop.RunFor(20ms);
        return std::exchange(said, {});
    }

    // Members are made in this order: the driver has to be chosen before the screen starts the
    // video, and the loop has to exist before the screen joins it.
    const bool isOffscreen = setenv("SDL_VIDEODRIVER", "offscreen", 1) == 0;
    Loop loop{{.VirtualTime = true, .Seed = 1}};
    // Not hidden, as a hidden screen would take no input from SDL.
    Screen screen{{.Width = 200, .Height = 100, .KeepsShape = true}};
    std::vector<std::string> said;
};

TEST_F(ScreenTest, AMouseIsAFingerWhileItsButtonIsDown) {
    PressMouse(SDL_MOUSEBUTTONDOWN, 50, 10);
    PressMouse(SDL_MOUSEBUTTONUP, 60, 20);
    // SDL counts from the top and the picture from the bottom: in a height of 100, 10 becomes 90.
    EXPECT_THAT(Said(), ElementsAre("Began 50, 90", "Ended 60, 80"));
}

TEST_F(ScreenTest, AHeldKeyTypesOnButGoesBackOnce) {
    // Escape stands for Back, whose repeat is dropped; Backspace shows that other keys go on.
    for (const SDL_Keycode key : {SDLK_ESCAPE, SDLK_BACKSPACE}) {
        PressKey(SDL_KEYDOWN, key);
        PressKey(SDL_KEYDOWN, key, true);
        PressKey(SDL_KEYUP, key);
    }
    EXPECT_THAT(Said(), ElementsAre("Back down", "Back up", "Backspace down", "Backspace down", "Backspace up"));
}

TEST_F(ScreenTest, AKeyThatWritesCyrillicCountsByItsPlace) {
    HoldKey(SDL_SCANCODE_W, 0x446);
    Write("ц");
    // With Ctrl the key is a command, so the "ф" that follows it must not be typed.
    HoldKey(SDL_SCANCODE_A, 0x444, KMOD_LCTRL);
    Write("ф");
    // A Latin letter counts by what it writes, so the place of Q gives A here.
    HoldKey(SDL_SCANCODE_Q, SDLK_a);  // as in France
    EXPECT_THAT(Said(), ElementsAre("W down", "typed ц", "SelectAll down", "A down"));
}

// As input methods do it, some of which learn of the end only afterwards.
TEST_F(ScreenTest, WhatIsComposedIsTypedOnceAndInItsPlace) {
    const struct {
        const char* Name;
        std::function<void()> GoOn;
        std::vector<std::string> Typed;
    } cases[] = {
        {"another syllable",
         [] {
             // The text equals the composition and therefore ends it; nothing has been typed
             // early.
             Write("녕");
             Compose("하");
             Compose("");
         },
         {"typed 녕"}},
        {"elsewhere",
         [this] {
             // Types the syllable at once, so the input method's own copy, sent last, has to be
             // dropped.
             screen.EndComposition();
             Compose("");
             Write("녕");
         },
         {"typed 녕"}},
        {"a blank",
         [] {
             // The blank ends the composition before it is typed itself. The late copy arrives
             // after an empty composition, which must not make the screen forget that it has typed
             // it.
             HoldKey(SDL_SCANCODE_SPACE, SDLK_SPACE);
             Write(" ");
             Compose("");
             Write("녕");
         },
         {"typed 녕", "Space down", "typed  "}},
        {"Ctrl+A",
         [] {
             // Ctrl alone leaves the composition open; only the A after it types the syllable, so
             // that it is part of what gets selected.
             HoldKey(SDL_SCANCODE_LCTRL, SDLK_LCTRL, KMOD_LCTRL);
             HoldKey(SDL_SCANCODE_A, SDLK_a, KMOD_LCTRL);
             Write("녕");
         },
         {"typed 녕", "SelectAll down"}},
        {"Ctrl+A that the input method keeps",
         [] {
             HoldKey(SDL_SCANCODE_LCTRL, SDLK_LCTRL, KMOD_LCTRL);
             // Follows a key with Ctrl held, yet is typed, because it equals the composition and
             // so is not taken for the key's own text.
             Write("녕");
         },
         {"typed 녕"}},
    };
    // Keys end a composition only while text input is active.
    screen.StartTyping(false);
    for (const auto& [name, goOn, typed] : cases) {
        Compose("녕");
        EXPECT_THAT(Said(), testing::IsEmpty());
        goOn();
        EXPECT_EQ(Said(), typed) << name;
        // A new key ends the wait for a late copy, so the same syllable is welcome again. F is not
        // among the KeyCodes and adds nothing to the list.
        HoldKey(SDL_SCANCODE_F, SDLK_f);
        Write("녕");
        EXPECT_THAT(Said(), ElementsAre("typed 녕")) << "the same once more, after " << name;
    }
}

TEST_F(ScreenTest, ANumberIsTypedWithoutAnInputMethod) {
    screen.StartTyping(true);
    EXPECT_FALSE(SDL_IsTextInputActive());
    HoldKey(SDL_SCANCODE_7, SDLK_7);
    // Neither Latin digit nor other script: the place in the upper row decides.
    HoldKey(SDL_SCANCODE_0, 0xe0, KMOD_LSHIFT);  // beside "à", as in France
    // Here the place is no digit's, and what the key writes decides.
    HoldKey(SDL_SCANCODE_GRAVE, SDLK_0);         // as in Hungary
    HoldKey(SDL_SCANCODE_KP_4, SDLK_KP_4);       // an arrow
    HoldKey(SDL_SCANCODE_KP_4, SDLK_KP_4, KMOD_NUM);
    HoldKey(SDL_SCANCODE_F, SDLK_f);
    EXPECT_THAT(Said(), ElementsAre("typed 7", "typed 0", "typed 0", "typed 4"));
    screen.StartTyping(false);
    // With text input on, the key itself gives no digit; only the text after it does.
    HoldKey(SDL_SCANCODE_7, SDLK_7);
    Write("7");
    EXPECT_THAT(Said(), ElementsAre("typed 7")) << "once";
}

TEST_F(ScreenTest, AWindowIsLeftForAnotherProgramOnlyWhenThatTakesOver) {
    // Opening the window has queued events of its own, which would otherwise mix with those below.
    Said();  // once it has opened
    screen.Shown.Add(this, [this](bool isShown) { said.push_back(isShown ? "shown" : "left"); });
    Happen(SDL_WINDOWEVENT_FOCUS_LOST);
    EXPECT_THAT(Said(), testing::IsEmpty()) << "it is still looked at";
    screen.MakeWay();
    EXPECT_THAT(Said(), testing::IsEmpty()) << "the other may fail to start";
    Happen(SDL_WINDOWEVENT_FOCUS_LOST);
    Happen(SDL_WINDOWEVENT_RESTORED);
    Happen(SDL_WINDOWEVENT_FOCUS_GAINED);
    Happen(SDL_WINDOWEVENT_FOCUS_LOST);
    // RESTORED would mean shown, but the window is still left and says so again. Only the focus
    // brings it back. The last loss says nothing, as the first has used up MakeWay.
    EXPECT_THAT(Said(), ElementsAre("left", "left", "shown"));
    screen.MakeWay();
    // Longer than the minute within which another program may take over.
    loop.RunFor(2min);
    Happen(SDL_WINDOWEVENT_FOCUS_LOST);
    EXPECT_THAT(Said(), testing::IsEmpty()) << "the other has failed";
}

TEST_F(ScreenTest, APictureThatIsTurnedIsAsLongAsItsWindow) {
    // Opening the screen has made its context current, so this is the screen's own window.
    SDL_Window* window = SDL_GL_GetCurrentWindow();
    SDL_SetWindowSize(window, 300, 400);
    Said();
    // The size event has been taken in Said: 200 x 100 grows by min(300 / 200, 400 / 100) = 1.5.
    EXPECT_EQ(screen.Size(), Vector2(300, 150)) << "between margins";
    screen.Resize(150, 300);
    // The longer side, 400, is kept, whatever numbers were asked for.
    EXPECT_EQ(screen.Size(), Vector2(200, 400));

    SDL_Rect room;
    SDL_GetDisplayUsableBounds(0, &room);
    // Twice as wide as the display is high, so that turned upright it could not fit.
    SDL_SetWindowSize(window, room.h * 2, room.h);
    screen.Resize(2, 1);
    screen.Resize(1, 2);
    EXPECT_LT(screen.Size().Y, room.h) << "which is too long for the display";
    // Each side is rounded by itself, so the shape may be off by a pixel.
    EXPECT_NEAR(screen.Size().X, screen.Size().Y / 2, 1);
}

TEST_F(ScreenTest, AWindowThatCouldNotBeTurnedIsTurnedOnceItMay) {
    SDL_Window* window = SDL_GL_GetCurrentWindow();
    // The turned window would be 100 wide, but gets 200 and becomes 200 x 200. The picture stands
    // in the middle of it.
    SDL_SetWindowMinimumSize(window, 200, 100);  // as one that fills the display
    screen.Resize(1, 2);
    EXPECT_EQ(screen.Size(), Vector2(100, 200)) << "between margins";
    SDL_SetWindowMinimumSize(window, 1, 1);
    // Repeats the refused size, which the smaller minimum now allows.
    Happen(SDL_WINDOWEVENT_RESTORED);
    Said();
    int width = 0;
    SDL_GetWindowSize(window, &width, nullptr);
    EXPECT_EQ(width, 100);
}

}  // namespace
}  // namespace Engine
