#pragma once

#include <string>

#include "app/shell/AppState.h"
#include "engine/ui/Widget.h"

namespace Engine {
class Button;
class Image;
class Label;
class SameSize;
class Slider;
}  // namespace Engine

namespace App {

// A game on the games page: its card, how hard it is, and whether it is on this phone.
//
// A tap starts it. Whoever holds a game that was downloaded may delete it.
class GameSelectionButton final : public Widget {
public:
    // A featured one is wide, and nobody deletes it there.
    explicit GameSelectionButton(AppState game, bool isFeatured = false) : game(game), isFeatured(isFeatured) {}

    AppState GetGame() const { return game; }

    void SetDownloadStatus(bool isDownloaded, bool isUpdate);
    // From 0 to 1, with a text beside the bar.
    void ShowDownloadProgress(float completion, const std::string& text);
    bool IsProgressShown() const;
    void AllowDelete(bool allow);
    // Among the cards beside it; a featured one has its own.
    void FitName(SameSize& names);

    void OnCreated() override;
    void OnEnabled() override { ShowDeleteButton(false); }
    void OnFrame() override;

private:
    void BuildCard();
    void BuildFeatured();
    void ShowAsLater();
    void ShowBar(bool show);

    void Tap();
    void BeginHold();
    void ShowDeleteButton(bool show);

    const AppState game;
    const bool isFeatured;
    bool allowDelete = false;
    bool isPressed = false;
    bool isHeld = false;  // long enough to mean something else than a tap
    float held = 0;       // seconds

    Button* button = nullptr;
    Image* card = nullptr;
    Label* name = nullptr;
    Image* badge = nullptr;  // of an update, or of a game that is still to come
    Image* downloadIcon = nullptr;
    Slider* bar = nullptr;
    Label* barText = nullptr;
    Button* deleteButton = nullptr;
};

}  // namespace App
