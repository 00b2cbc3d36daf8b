/*
 * Builds a panel of switches and buttons over a shaded page. A switch applies its change at once
 * and saves it, so there is nothing to confirm, and the OK button merely goes back. The buttons
 * for larger settings open a page on top, and going back closes that page before the panel itself.
 */
#include "games/sky/Sky_SettingUI.h"

#include "app/account/LanguagePage.h"
#include "app/session/ETB_ModeSelect.h"
#include "app/shell/GlobalSoundManager.h"
#include "app/shell/Services.h"
#include "engine/graphics/Pictures.h"
#include "engine/storage/Settings.h"
#include "engine/ui/BackKey.h"
#include "games/sky/Sky_GameData.h"

namespace App {

namespace {

// The child's name is part of the key, so each name has its own choice about tips.
std::string TutorialKey() {
    return Sky_GameData::GetActiveProfile()->Name + "Sky_INT";
}

}  // namespace

bool Sky_SettingUI::WantsTips() {
    // A child without a stored choice gets tips, since the default is 1.
    return Services::Current().Settings.Get(TutorialKey(), 1) > 0;
}

void Sky_SettingUI::OnCreated() {
    Put<Image>(Fill(), Palette::Ink.WithAlpha(0.5f)).Object().Add<Button>().Clicked.Add(this, &Sky_SettingUI::GoBack);
    const bool hasMotor = CanSetUpBrush();
    // The row for the brushing mode needs 150 more, the same distance as between the other rows
    // (500 to 650).
    Image& panel = PutPanel(GetBox(), At(Anchor::Center, {}, {800, hasMotor ? 1000.0f : 850.0f}));
    panel.Put<Label>(At(Anchor::Top, {0, -40}, {700, 110}), Key("_SettingsPage_Header"), Texts::Title)
        .FitBetween(36, 72);
    PutSwitch(panel, 190, "icons/sound-on", Key("_SettingsPage_General_ButtonLabel_Sound"),
              GlobalSoundManager::GetAllowSound(), &GlobalSoundManager::SetAllowSound);
    PutSwitch(panel, 340, "icons/info", Key("_Sky_Tips"), WantsTips(),
              [](bool isOn) { Services::Current().Settings.Set(TutorialKey(), isOn ? 1 : 0); });
    const auto putWay = [&](float top, const char* text, std::function<void(Ground)> build) {
        // The handler outlives this call, so it keeps its own copy of build.
        PutButton(panel, At(Anchor::Top, {0, -top}, {640, 120}), Key(text), Palette::Plum)
            .Clicked.Add(this, [this, build = std::move(build)] { Open(build); });
    };
    putWay(500, "_SettingsPage_General_ButtonLabel_Language",
           [](Ground ground) { ground.Put<LanguagePage>(Fill({.Top = 160})); });
    if (hasMotor) {
        putWay(650, "_SettingsPage_Main_ButtonLabel_BrushingMode",
               [](Ground ground) { ground.Put<ETB_ModeSelect>(At(Anchor::Center, {}, {840, 1100})); });
    }
    PutButton(panel, At(Anchor::Bottom, {0, 40}, {340, 110}), Key("_GenericText_OK"))
        .Clicked.Add(this, &Sky_SettingUI::GoBack);
    Object().Add<BackKey>().Pressed.Add(this, &Sky_SettingUI::GoBack);
}

void Sky_SettingUI::PutSwitch(Ground panel, float top, const char* picture, Wording text, bool isOn,
                              std::function<void(bool)> changed) {
    Box& row = panel.Put<Box>(At(Anchor::Top, {0, -top}, {680, 130}));
    row.Put<Image>(At(Anchor::Left, {0, 0}, {100, 100}), GetPicture(picture));
    row.Put<Label>(Fill({.Left = 130, .Right = 220}), std::move(text), Texts::Heading).FitBetween(28, 48);
    // The namespace is needed here: the method's own name hides the engine's function.
    Toggle& toggle = Engine::PutSwitch(row, At(Anchor::Right, {0, 0}, {180, 96}), isOn);
    toggle.Changed.Add(this, [changed = std::move(changed)](bool isNowOn) {
        // The change comes first, so that Save finds the new tips value and the button sound
        // follows the new sound setting.
        changed(isNowOn);
        Services::Current().Settings.Save();
        GlobalSoundManager::PlayButtonSound(isNowOn);
    });
}

void Sky_SettingUI::Open(const std::function<void(Ground page)>& build) {
    GlobalSoundManager::PlayButtonSound(true);
    Image& ground = Put<Image>(Fill(), Palette::Sky);
    // GoBack looks at this to tell whether a page or the panel is to be closed.
    page = &ground.Object();
    build(ground);
    PutIconButton(ground, At(Anchor::TopLeft, {30, -30}, {110, 110}), GetPicture("icons/back"))
        .Clicked.Add(this, &Sky_SettingUI::GoBack);
}

void Sky_SettingUI::GoBack() {
    GlobalSoundManager::PlayButtonSound(false);
    if (page) return page->Destroy();
    Closed.Raise();
}

}  // namespace App
