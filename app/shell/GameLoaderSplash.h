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
    // The newest call counts; an older one that still waits for its delay does nothing.
    static void Show(AppState next, float delaySeconds = 0);
    // Covers it with what it shows at this moment, until somebody hides or removes that.
    static void ShowStill();
    // Fades out.
    static void Hide(float delaySeconds = 0);
    static void Remove();
    static bool IsShown();
    // The colour behind a game's picture.
    static Color GetColour(AppState game);

    static void SetText(std::string text, bool offersToAbort = false);

    void OnFrame() override;

private:
    void OnFirstCreated() override;
    Image& PutCover(const Sprite& picture, Color colour);
    void Build(AppState next);
    Task<> ShowAfter(AppState next, float delaySeconds);
    Task<> HideAfter(float delaySeconds);

    Canvas* canvas = nullptr;
    std::map<std::string, std::string> colours;  // behind each game, by its pictures' name
    PictureGroup picture;
    Ref<GameObject> cover;
    Label* text = nullptr;
    Button* abort = nullptr;
    float waited = 0;
};

}  // namespace App
