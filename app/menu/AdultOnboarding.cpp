/*
 * Leads adults through a few illustrated pages with a single Continue button and notes in the
 * settings when they have reached the end. IsDue reads that note, OnCreated builds the pages from
 * PageHeads, and Continue turns them or finishes.
 */
#include "app/menu/AdultOnboarding.h"

#include <fmt/format.h>

#include <array>

#include "app/shell/GlobalSoundManager.h"
#include "app/shell/Services.h"
#include "engine/graphics/Pictures.h"
#include "engine/storage/Settings.h"
#include "engine/ui/Look.h"
#include "engine/ui/PageStrip.h"

namespace App {

namespace {

constexpr const char* ViewedKey = "OnboardingViewed";
// Their number is the number of pages. Each one needs texts as well: page 0 takes
// _AdultOnboarding_Header1 and _AdultOnboarding_Text1.
constexpr std::array PageHeads{"manual/electric", "connect/wake", "connect/search"};

}  // namespace

bool AdultOnboarding::IsDue() {
    return Services::Current().Settings.Get(ViewedKey, 0) == 0;
}

void AdultOnboarding::OnCreated() {
    Put<Image>(Fill(), Palette::Mist);
    strip = &Put<PageStrip>(Fill({.Bottom = 260, .Top = 120}));
    for (std::size_t page = 0; page < PageHeads.size(); ++page) {
        Image& sheet = PutPanel(strip->AddPage(), Fill({.Left = 50, .Bottom = 20, .Right = 50, .Top = 20}));
        sheet.Put<Image>(Part({{0, 0.42f}, {1, 0.56f}}, 50), GetPicture(PageHeads[page])).KeepsAspect = true;
        const auto text = [page](const char* kind) {
            return Key(fmt::format("_AdultOnboarding_{}{}", kind, page + 1));
        };
        sheet.Put<Label>(Part({{0, 0.28f}, {1, 0.13f}}, {.Left = 50, .Right = 50}), text("Header"), Texts::Title)
            .FitBetween(34, 68);
        sheet.Put<Label>(Part({{0, 0.04f}, {1, 0.24f}}, {.Left = 50, .Right = 50}), text("Text"), Texts::Centered)
            .FitBetween(28, 46);
    }
    PutButton(*this, At(Anchor::Bottom, {0, 80}, {620, 150}), Key("_Continue"))
        .Clicked.Add(this, &AdultOnboarding::Continue);
}

void AdultOnboarding::Continue() {
    GlobalSoundManager::PlayButtonSound(true);
    // Counts from the page in view. From page 2 of 0 to 2, next is 3, so the note is saved and the
    // widget goes; whoever quits earlier sees it all again.
    const int next = strip->GetPage() + 1;
    if (next < static_cast<int>(PageHeads.size())) return strip->GoToPage(next);
    Services::Current().Settings.Set(ViewedKey, 1);
    Services::Current().Settings.Save();
    Object().Destroy();
}

}  // namespace App
