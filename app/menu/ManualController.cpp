#include "app/menu/ManualController.h"

#include <fmt/format.h>

#include <algorithm>
#include <string>
#include <vector>

#include "app/shell/BlinkAnimator.h"
#include "app/shell/GlobalSoundManager.h"
#include "app/shell/Seasons.h"
#include "app/shell/Services.h"
#include "app/shell/UIAnimator.h"
#include "engine/core/EnumName.h"
#include "engine/graphics/Pictures.h"
#include "engine/storage/Settings.h"
#include "engine/ui/Look.h"
#include "engine/ui/PageStrip.h"
#include "engine/ui/SameSize.h"

namespace App {

namespace {

constexpr const char* ViewedKey = "ViewedMolarixManual";
constexpr float PictureHeight = 460.0f / 700;  // of its width

// How many texts stand on each page. On the second one they are steps with numbers.
const std::vector<int>& TextCounts(ManualController::tMode mode) {
    static const std::vector<int> wader{1, 4, 1, 2, 2, 2};
    static const std::vector<int> kestrel{1, 3, 1, 2, 3};
    return mode == ManualController::tMode::WADER ? wader : kestrel;
}

std::string KeyOf(ManualController::tMode mode, int page, const std::string& suffix) {
    return fmt::format("_MolarixManual_{}_Step{}_{}", EnumName(mode), page + 1, suffix);
}

Wording TextOf(ManualController::tMode mode, int page) {
    const int count = TextCounts(mode)[static_cast<std::size_t>(page)];
    if (count == 1) return Key(KeyOf(mode, page, "Text"));
    std::string layout;
    for (int i = 1; i <= count; ++i) {
        const bool isNumbered = page == 1 && i <= 3;
        layout += fmt::format("{}{}%{}", i > 1 ? "<br>" : "", isNumbered ? fmt::format("{}) ", i) : "", i);
    }
    Wording text(layout);
    for (int i = 1; i <= count; ++i) {
        text = text.With(fmt::format("%{}", i), Key(KeyOf(mode, page, fmt::format("Text_{}", i))));
    }
    return text;
}

}  // namespace

bool ManualController::WasViewed() {
    return Services::Current().Settings.Get(ViewedKey, 0) == 1;
}

void ManualController::PutOnce(Ground page, const std::function<void()>& read) {
    if (WasViewed()) return read();
    ManualController& manual = page.Put<ManualController>(Fill());
    manual.Closed.Add(&manual, read);
}

void ManualController::OnCreated() {
    Put<Image>(Fill(), Palette::Sky);
    ShowModeSelect();
}

void ManualController::ShowModeSelect() {
    modeSelect = &Put<Box>(Fill());
    modeSelect->Put<Label>(Part({{0, 0.82f}, {1, 0.12f}}, 50), Key("_MolarixManual_ModeSelect_Header"), Texts::Title)
        .FitBetween(36, 72);
    modeSelect->Put<Label>(Part({{0, 0.73f}, {1, 0.1f}}, 50), Key("_MolarixManual_ModeSelect_Caption"), Texts::Centered)
        .FitBetween(28, 44);
    float bottom = 0.38f;
    SameSize names;
    for (const tMode mode : {tMode::WADER, tMode::KESTREL}) {
        Button& button = modeSelect->Put<Button>(Part({{0.5f, bottom}, {0, 0.34f}}, {.Left = -340, .Right = -340}));
        PutPanel(button, Fill(10));
        button
            .Put<Image>(Fill({.Left = 60, .Bottom = 130, .Right = 60, .Top = 40}),
                        GetPicture(mode == tMode::WADER ? "manual/sensor" : "manual/electric"))
            .KeepsAspect = true;
        names.Fit(button.Put<Label>(Along(Anchor::Bottom, 90, 30),
                                    Key("_MolarixManual_ModeSelect_DeviceLabel_" + EnumName(mode)), Texts::Heading),
                  28, 48);
        button.Clicked.Add(this, [this, mode] { SelectMode(mode); });
        bottom -= 0.35f;
    }
}

void ManualController::SelectMode(tMode mode) {
    GlobalSoundManager::PlayButtonSound(true);
    currentMode = mode;
    pageCount = static_cast<int>(TextCounts(mode).size());
    modeSelect->Object().Destroy();

    steps = &Put<Box>(Fill());
    stepHeader = &steps->Put<Label>(Along(Anchor::Top, 150, 50), "", Texts::Title);
    stepHeader->FitBetween(36, 72);
    strip = &steps->Put<PageStrip>(Fill({.Bottom = 260, .Top = 220}));
    for (int page = 0; page < pageCount; ++page) {
        Image& sheet = PutPanel(strip->AddPage(), Fill({.Left = 40, .Bottom = 20, .Right = 40, .Top = 20}));
        const std::string picture = fmt::format("manual/{}-{}", mode == tMode::WADER ? "sensor" : "electric", page + 1);
        const Vector2 size = sheet.GetBox().GetSize();
        const float height = std::min((size.X - 80) * PictureHeight, size.Y * 0.54f);
        sheet.Put<Image>(Along(Anchor::Top, height, 40), GetPicture(picture)).KeepsAspect = true;
        const Place below = Fill({.Left = 60, .Bottom = 50, .Right = 60, .Top = height + 100});
        Label& text = sheet.Put<Label>(below, TextOf(mode, page), Texts::Body);
        text.FitBetween(28, 54);
        text.Stands = Label::Row::Top;
    }
    strip->ChangeBegan.Add(this, &ManualController::ShowPage);
    strip->SwipedOut.Add(this, &ManualController::ShowEnd);
    leftArrow = &PutIconButton(*steps, At(Anchor::BottomLeft, {50, 60}, {150, 150}), GetPicture("icons/back"));
    leftArrow->Clicked.Add(this, [this] { SwitchStepPage(-1); });
    PutIconButton(*steps, At(Anchor::BottomRight, {-50, 60}, {150, 150}), GetPicture("icons/forward"), Palette::Leaf)
        .Clicked.Add(this, [this] { SwitchStepPage(1); });
    stepProgress = &steps->Put<Label>(Part({{0, 0}, {1, 0}}, {.Left = 220, .Bottom = 90, .Right = 220, .Top = -180}),
                                      "", Texts::Centered);
    stepProgress->FitBetween(28, 44);
    ShowPage(0);
}

void ManualController::ShowPage(int page) {
    stepHeader->SetText(Key(KeyOf(currentMode, page, "Header")));
    stepProgress->SetText(Wording(fmt::format("%1 {} %2 {}", page + 1, pageCount))
                              .With("%1", Key("_MolarixManual_Step"))
                              .With("%2", Key("_MolarixManual_Of")));
    leftArrow->IsInteractable = page > 0;
}

void ManualController::SwitchStepPage(int amount) {
    GlobalSoundManager::PlayButtonSound(true);
    const int page = strip->GetPage() + amount;
    if (page >= pageCount) return ShowEnd();
    if (page >= 0) strip->GoToPage(page);
}

void ManualController::ShowEnd() {
    steps->Object().Destroy();
    Box& end = Put<Box>(Fill());
    PutLandscape(end);
    end.Put<Image>(At(Anchor::Center, {0, 130}, {1100, 1100}), GetPicture("rewards/rays"));
    end.Put<Label>(Along(Anchor::Top, 260, 100), Key("_MolarixManual_EndHeader"), Texts::Title).FitBetween(40, 96);
    // The brush that was chosen, and the friend who brushes along
    end.Put<Image>(At(Anchor::Center, {300, 110}, {150, 650}),
                   GetPicture(currentMode == tMode::WADER ? "brushes/ibis" : "brushes/kestrel"))
        .KeepsAspect = true;
    Image& nubo = PutNubo(end, At(Anchor::Center, {-70, 90}, {660, 605}), "cheering");
    UIAnimator::Bounce(nubo.GetBox(), {0, 1}, 1.2f, 24);
    PutButton(end, At(Anchor::Center, {0, -400}, {620, 190}), Key("_MolarixManual_EndButton"))
        .Clicked.Add(this, &ManualController::CloseManual);
    PutIconButton(end, At(Anchor::BottomLeft, {50, 60}, {150, 150}), GetPicture("icons/again"))
        .Clicked.Add(this, [this, &end] {
            GlobalSoundManager::PlayButtonSound(true);
            end.Object().Destroy();
            ShowModeSelect();
        });
}

void ManualController::CloseManual() {
    GlobalSoundManager::PlayButtonSound(true);
    Services::Current().Settings.Set(ViewedKey, 1);
    Closed.Raise();
}

}  // namespace App
