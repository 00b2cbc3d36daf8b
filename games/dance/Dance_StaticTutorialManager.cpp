/*
 * Steps through a fixed table of tutorial slides on a panel and also hands out a short choice of
 * them as pages for first-time players. Both ways read the same table and take the wording from a
 * slide's Id. OnCreated builds the panel and keeps pointers to its picture area, text and counter;
 * DisplaySlide refills these for the current slide, so it can only run after they are set. The
 * buttons change the current place and then call DisplaySlide again.
 */
#include "games/dance/Dance_StaticTutorialManager.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <cmath>

#include "app/shell/BlinkAnimator.h"
#include "app/shell/GlobalSoundManager.h"
#include "engine/graphics/Pictures.h"
#include "engine/graphics/Watched.h"
#include "games/dance/Dance_GameUIManager.h"
#include "games/frame/BrushingDemo.h"

namespace App {

namespace {

// A slide shows a picture, how a side is brushed, the super meter, or the mascot.
struct Slide {
    // Makes the text key and is not the place in the table: the ids jump from 8 to 12, so place 8
    // holds Id 12.
    int Id;
    const char* Picture = nullptr;
    Direction Side = Direction::NONE;
    bool HasMeter = false;
};

// The order here is the order on screen. An entry with no picture, side or meter, like Id 15,
// falls through to the mascot in DisplaySlide.
constexpr std::array Slides{Slide{1, "tiles/dance"},
                            Slide{2, "dance/arrow"},
                            Slide{3, nullptr, Direction::LEFT},
                            Slide{4, nullptr, Direction::RIGHT},
                            Slide{5, nullptr, Direction::DOWN},
                            Slide{6, nullptr, Direction::UP},
                            Slide{.Id = 7, .HasMeter = true},
                            Slide{8, "icons/speed-fast"},
                            Slide{12, "icons/coin"},
                            Slide{13, "rewards/medal-level-up"},
                            Slide{14, "connect/two-brushes"},
                            Slide{15}};
// These are Ids 1, 2, 7, 8, 12 and 13, and they shift when the table is reordered. Only slides
// with a picture or the meter belong here, since GetFirstSteps does not look at Side and would
// pass on a null Picture.
constexpr std::array FirstSteps{0, 1, 6, 7, 8, 9};  // places among the slides

// It fills up again and again, each time for a star.
class SuperMeterDemo final : public Widget {
public:
    void OnCreated() override {
        star = &Put<Image>(At(Anchor::Center, {0, 110}, {200, 200}), GetPicture("dance/star")).Object();
        meter = &Dance_GameUIManager::PutSuperMeter(*this, {{0, 0.5f}, {1, 0.5f}, Anchor::Center, {0, -50}, {0, 56}});
        meter->Tint = Dance_GameUIManager::ColorOf(Direction::UP);
    }
    void OnFrame() override {
        // The clock stands still while nobody watches, so the bar goes on from where it stopped.
        if (!IsWatched()) return;
        seconds += FrameSeconds();
        // One round takes 4 seconds: the bar fills for 3 and stays full for the last. At 1.5
        // seconds the share is 0.5, at 3.5 it is capped at 1, and at 4.5 it is back at about 0.17.
        const float share = std::min(1.0f, std::fmod(seconds, 4.0f) / 3);
        // The bar keeps at least a tenth of its width, even at the start of a round.
        meter->GetBox().SetPlace(Part({{0, 0}, {std::max(share, 0.1f), 1}}, 6));
        // The exact comparison works because min returns 1.0f itself once 3 seconds of the round
        // are over.
        star->SetActive(share == 1);
    }

private:
    GameObject* star = nullptr;
    Image* meter = nullptr;
    float seconds = 0;
};

Wording TextOf(const Slide& slide) {
    return Key(fmt::format("_TUTORIALSTATIC{}", slide.Id));
}

}  // namespace

std::vector<TutorialPages::Page> Dance_StaticTutorialManager::GetFirstSteps() {
    std::vector<TutorialPages::Page> pages;
    for (const int step : FirstSteps) {
        const Slide& slide = Slides[static_cast<std::size_t>(step)];
        TutorialPages::Page page{.Text = TextOf(slide)};
        if (slide.HasMeter) {
            // It captures nothing, so the page can be shown long after this function has returned.
            page.Show = [](Ground ground) { ground.Put<SuperMeterDemo>(Fill()); };
        } else {
            page.Picture = GetPicture(slide.Picture);
        }
        pages.push_back(std::move(page));
    }
    return pages;
}

void Dance_StaticTutorialManager::OnCreated() {
    Put<Image>(Fill(), Palette::Ink.WithAlpha(0.5f));
    Image& panel = PutPanel(*this, At(Anchor::Center, {0, 0}, {1380, 860}));
    panel.Put<Label>(Along(Anchor::Top, 110, 24), Key("_TUTORIALHEADER"), Texts::Title).FitBetween(40, 64);
    picture = &panel.Put<Box>(At(Anchor::Top, {0, -140}, {420, 420}));
    text = &panel.Put<Label>(At(Anchor::Bottom, {0, 80}, {1040, 190}), Wording(), Texts::Heading);
    text->FitBetween(30, 44);
    count = &panel.Put<Label>(At(Anchor::Bottom, {0, 24}, {200, 50}), Wording(), Texts::Centered);
    for (const int way : {-1, 1}) {
        Button& button = PutIconButton(
            panel, At(way < 0 ? Anchor::Left : Anchor::Right, {-30.0f * static_cast<float>(way), 0}, {130, 130}),
            GetPicture(way < 0 ? "icons/back" : "icons/forward"));
        // The way is copied, for the loop variable is gone when the button is clicked.
        button.Clicked.Add(this, [this, way] { ButtonNextSlide(way); });
    }
    Button& close =
        PutIconButton(panel, At(Anchor::TopRight, {30, 30}, {110, 110}), GetPicture("icons/close"), Palette::Paper);
    close.Object().Name = "Close tutorial";
    // Closing only raises the event; taking the page away is left to whoever listens.
    close.Clicked.Add(this, [this] { Left.Raise(); });
    DisplaySlide();
}

void Dance_StaticTutorialManager::ButtonNextSlide(int way) {
    GlobalSoundManager::PlayButtonSound(way > 0);
    const int slides = static_cast<int>(Slides.size());
    // Adding the number of slides keeps the remainder from going negative: back from 0 gives (0 -
    // 1 + 12) % 12 = 11, and forward from 11 gives 24 % 12 = 0.
    currentSlide = (currentSlide + way + slides) % slides;
    DisplaySlide();
}

void Dance_StaticTutorialManager::DisplaySlide() {
    const Slide& slide = Slides[static_cast<std::size_t>(currentSlide)];
    text->SetText(TextOf(slide));
    count->SetText(fmt::format("{} / {}", currentSlide + 1, Slides.size()));
    // Everything on a slide goes into one box, so destroying that box clears the whole slide. On
    // the first call there is none yet.
    if (shown) shown->Destroy();
    Box& content = picture->Put<Box>(Fill());
    shown = content.Object();
    // The cases are tried in this order: side, meter, missing picture, picture. GetPicture is
    // reached only with a name that is not null.
    if (slide.Side != Direction::NONE) {
        content.Put<BrushingDemo>(Fill()).PlayAnimation(slide.Side);
        return;
    }
    if (slide.HasMeter) return void(content.Put<SuperMeterDemo>(Fill()));
    if (slide.Picture == nullptr) return void(PutNubo(content, Fill(), "cheering"));
    content.Put<Image>(Fill(), GetPicture(slide.Picture)).KeepsAspect = true;
}

}  // namespace App
