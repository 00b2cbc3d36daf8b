#pragma once

#include <functional>
#include <string>
#include <vector>

#include "app/session/AlertWatch.h"
#include "app/shell/AppState.h"
#include "engine/graphics/Sprite.h"
#include "engine/ui/Look.h"
#include "engine/ui/Wording.h"

namespace Engine {
class Button;
class Image;
class Label;
class PageStrip;
}  // namespace Engine

namespace App {

// Explains a game page by page, to be swiped or tapped through. The last page leads out, and a button
// does: from the first page on for who has asked, and as soon as the last one was seen before a first
// round. There a running brush leads on, too: nobody who brushes has a finger left.
//
//     page.Put<TutorialPages>(Fill(), std::vector<TutorialPages::Page>{
//         {.Title = Key(…), .Text = Key(…), .Picture = GetPicture("sky/tip-1")},
//         {.Text = Key(…), .Side = Direction::LEFT}}).Finished.Add(this, &Menu::CloseTutorial);
class TutorialPages final : public Widget {
public:
    struct Page {
        Wording Title = {};
        Wording Text = {};
        Sprite Picture = {};
        Direction Side = Direction::NONE;                      // shows how it is brushed, in place of a picture
        std::function<void(Engine::Ground ground)> Show = {};  // puts something of the game's own there
    };

    explicit TutorialPages(std::vector<Page> pages, bool leadsToRound = false)
        : pages(std::move(pages)), leadsToRound(leadsToRound) {}

    // With it a round begins without explanations.
    static bool IsBrushRunning();

    Event<> Finished;

    void OnCreated() override;
    void OnFrame() override;

private:
    void PutMarks();
    void Turn(int by);
    void ShowPage(int number);
    void Finish();

    const std::vector<Page> pages;
    const bool leadsToRound;
    AlertWatch brushing{1, 1};  // a second tells it from a brush that is picked up
    bool isDone = false;
    PageStrip* strip = nullptr;
    Label* step = nullptr;
    Button* left = nullptr;
    Button* close = nullptr;
    std::vector<Image*> marks;
};

}  // namespace App
