/*
 * Shows the running app in a header and the other apps as a list of tiles, each with a button that
 * launches its app. OnCreated picks the arrangement from the size the page has at that moment,
 * then calls PutApp for the apps in the list. Titles, descriptions, most picture paths and the
 * logged names are all formed from the enum name, so renaming an AppType value also changes which
 * texts and pictures are looked up.
 */
#include "app/settings/StorePage.h"

#include <algorithm>
#include <array>
#include <string>

#include "app/shell/AppSystem.h"
#include "app/shell/Form.h"
#include "app/shell/GlobalSoundManager.h"
#include "app/shell/StoreManager.h"
#include "engine/core/EnumName.h"
#include "engine/core/Text.h"
#include "engine/graphics/Pictures.h"

namespace App {

namespace {

using enum AppType;
// Sets the order of the tiles and also which apps can appear: one that is missing here gets no
// tile.
constexpr std::array AppOrder{MOLARIXAPP, GLIMMORA, MAGIC, SKY, PAINT, DANCE, ADULTAPP};

Wording TitleOf(AppType app) {
    return Key("_BundlePage_" + std::string(EnumName(app)) + "_AppTitle");
}

// Two apps have fixed paths; the others use their name in small letters, so SKY becomes
// "apps/sky".
Sprite PictureOf(AppType app) {
    if (app == MOLARIXAPP) return GetPicture("brand/app");
    return GetPicture(app == ADULTAPP ? "apps/adult" : "apps/" + ToLower(EnumName(app)));
}

}  // namespace

void StorePage::OnCreated() {
    const AppType running = AppStartHook::Current().GetCurrentApp();
    // Lying down, the app that runs stands beside the others instead of above them.
    const Vector2 size = GetBox().GetSize();
    // A square page counts as upright.
    const bool isWide = size.X > size.Y;
    Box& header = isWide ? Put<Box>(Part({{0.6f, 0}, {0.4f, 1}}, 40)) : Put<Box>(Along(Anchor::Top, 420, 40));
    // Upright, the list starts 470 below the top, clear of the header, which is 420 high.
    Box& list = isWide ? Put<Box>(Part({{0, 0}, {0.6f, 1}})) : Put<Box>(Fill({.Top = 470}));
    header.Put<Image>(Part({{0, 0.3f}, {1, 0.7f}}, 10), PictureOf(running)).KeepsAspect = true;
    header.Put<Label>(Part({{0, 0.15f}, {1, 0.15f}}), Key("_BundlePage_Button_Playing"), Texts::Centered)
        .FitBetween(28, 38);
    header.Put<Label>(Part({{0, 0}, {1, 0.16f}}), TitleOf(running), Texts::Heading).FitBetween(28, 48);

    Form form(list);
    for (const AppType app : AppOrder) {
        if (app != running) PutApp(form, app);
    }
}

void StorePage::PutApp(Form& form, AppType app) {
    const Ground ground = form;
    Image& tile = ground.Put<Image>(form.Next(226), Shapes::Rounded(40), Palette::Paper);
    tile.Put<Image>(At(Anchor::Left, {24, 0}, {150, 150}), PictureOf(app)).KeepsAspect = true;
    const bool isThere = StoreManager::IsAppInstalled(app);
    // The insets keep the text off its neighbours: the picture ends at 24 + 150 = 174 from the
    // left, the button at 24 + 240 = 264 from the right.
    const Ground text = tile.Put<Box>(Fill({.Left = 196, .Bottom = 20, .Right = 280, .Top = 20}));
    text.Put<Label>(Part({{0, 0.66f}, {1, 0.34f}}), TitleOf(app), TextStyle{.Size = 42, .IsBold = true})
        .FitBetween(28, 42);
    text.Put<Label>(Part({{0, 0}, {1, 0.66f}}), Key("_BundlePage_" + std::string(EnumName(app)) + "_AppDescription"),
                    Texts::Small)
        .FitBetween(28, 30);
    // Whether the app is installed changes the wording and colour, not the handler, so LaunchApp
    // is also called for an app that is not there.
    Button& play = PutButton(tile, At(Anchor::Right, {-24, 0}, {240, 110}),
                             Key(!isThere          ? "_BundlePage_Button_ComingSoon"
                                 : app == ADULTAPP ? "_BundlePage_Button_Open"
                                                   : "_BundlePage_Button_Play"),
                             isThere ? Palette::Leaf : Palette::Mist);
    play.Object().Name = EnumName(app);
    // The app is captured by value because the tap comes long after PutApp has returned.
    play.Clicked.Add(this, [app] {
        AppSystem::LogButtonEvent(EnumName(app), "Play", "More Games");
        GlobalSoundManager::PlayButtonSound(true);
        StoreManager::LaunchApp(app);
    });
}

}  // namespace App
