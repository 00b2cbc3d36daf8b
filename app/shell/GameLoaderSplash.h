#pragma once

#include <map>
#include <string>

#include "app/shell/AppState.h"
#include "engine/core/Task.h"
#include "engine/graphics/Color.h"
#include "engine/graphics/Pictures.h"
#include "engine/graphics/Sprite.h"
#include "engine/scene/SingleInstance.h"

namespace Engine {
class Button;
class Canvas;
class Image;
class Label;
}  // namespace Engine

namespace App {

// Covers the whole screen while the app goes to a game or back to the menu. When that takes more
// than half a minute, it offers to give up.
class GameLoaderSplash final : public SingleInstance<GameLoaderSplash> {
public:
    // Draws what is to be shown for that state, so that the cover comes without a jolt.
    static Task<> Prepare(AppState next);
    static void Show(AppState next);
    static void Hide();    // it fades
    static void Remove();  // at once
    static bool IsShown();
    // The colour behind a game's picture.
    static Color GetColour(AppState game);

    static void SetText(std::string text, bool offersToAbort = false);

    void OnFrame() override;

private:
    void OnFirstCreated() override;

    Canvas* canvas = nullptr;
    std::map<std::string, std::string> colours;  // behind each game, by its pictures' name
    PictureGroup picture;
    Ref<GameObject> cover;
    Label* text = nullptr;
    Button* abort = nullptr;
    float waited = 0;
};

}  // namespace App
