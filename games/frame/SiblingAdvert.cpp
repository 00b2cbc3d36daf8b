/*
 * Decides at the opening of a menu whether to show another app, lets a random one be chosen, and
 * stores the answer. Apps go by one-letter codes, and the settings keep a string of those still to
 * be offered, under the game's prefix. Offer counts the start, narrows that string to the apps
 * that are ready and opens the widget over the page; Answer takes an accepted code out of the
 * string. Put makes the widget directly, without count or readiness.
 */
#include "games/frame/SiblingAdvert.h"

#include <algorithm>
#include <array>

#include "app/shell/Game.h"
#include "app/shell/GamePicture.h"
#include "app/shell/GlobalSoundManager.h"
#include "app/shell/PopupPanel.h"
#include "app/shell/Services.h"
#include "app/shell/StoreManager.h"
#include "engine/core/Loop.h"
#include "engine/graphics/Pictures.h"
#include "engine/storage/Settings.h"
#include "engine/ui/PageStack.h"
#include "games/frame/WorldGame.h"

namespace App {

namespace {

// Stored once all codes are used up. It is no code in Siblings, so Offer finds nothing ready and
// shows no advert from then on.
constexpr std::string_view NoGame = "0";
constexpr int LastStart = 100;

struct Sibling {
    char Code;
    AppType App;
};
constexpr std::array Siblings{Sibling{'G', AppType::GLIMMORA}, Sibling{'S', AppType::SKY}, Sibling{'M', AppType::MAGIC},
                              Sibling{'P', AppType::PAINT}, Sibling{'H', AppType::MOLARIXAPP}};

AppType AppOf(char code) {
    // The code must be in Siblings, as the result of find is used unchecked. Offer therefore looks
    // for a code from the settings before it asks GameOf.
    return std::ranges::find(Siblings, code, &Sibling::Code)->App;
}

AppState GameOf(char code) {
    return AppScenes::Current().GetGameOf(AppOf(code));
}

std::string OthersThan(char ownCode) {
    // This app offers only two, and it is the only one to offer H. A code that isn't in the list
    // below leaves all four in place.
    if (ownCode == 'D') return "HP";
    std::string others = "GSMP";
    std::erase(others, ownCode);
    return others;
}

char AnyOf(const std::string& codes) {
    // Needs at least one code; Offer returns early when none is ready.
    return codes[static_cast<std::size_t>(Loop::Current().GetRandom().Range(0, static_cast<int>(codes.size())))];
}

}  // namespace

bool SiblingAdvert::IsDue(int starts) {
    if (starts == 3) return true;
    return starts > 3 && starts <= LastStart && (starts % 10 == 0 || starts % 10 == 8);
}

int SiblingAdvert::CountStart(const std::string& prefix) {
    Settings& settings = Services::Current().Settings;
    const int starts = settings.Get(prefix + "AppUsedCount", 0) + 1;
    settings.Set(prefix + "AppUsedCount", starts);
    settings.Save();
    return starts;
}

SiblingAdvert& SiblingAdvert::Put(Ground page, char ownCode, const std::string& prefix) {
    const std::string codes = OthersThan(ownCode);
    return page.Put<SiblingAdvert>(Fill(), AnyOf(codes), codes, prefix + "AdLiveCode");
}

void SiblingAdvert::Offer(PageStack& pages, char ownCode, std::string prefix) {
    const bool hasAll = AppStartHook::Current().IsMXKidsApp();
    // Returns before the start is counted, so neither the app with all games nor a second call in
    // the same visit moves the count.
    if (hasAll || !WorldGame::Instance()->Once("SiblingAdvert")) return;
    const int starts = CountStart(prefix);
    Settings& settings = Services::Current().Settings;
    const std::string key = prefix + "AdLiveCode";
    // The list is filled only when there is none, so accepted games don't come back.
    if (!settings.Has(key)) settings.Set(key, OthersThan(ownCode));
    settings.Save();
    const std::string codes = settings.Get(key, "");
    std::string ready;
    for (const char code : codes) {
        const bool isKnown = std::ranges::find(Siblings, code, &Sibling::Code) != Siblings.end();
        if (isKnown && AppScenes::Current().IsReady(GameOf(code))) ready += code;
    }
    if (!IsDue(starts) || ready.empty()) return;
    // The choice is made from ready, but the widget gets all of codes: Answer writes that string
    // back, and a game that merely isn't ready today must not drop out of it.
    pages.OpenOver([&](Box& page) { page.Put<SiblingAdvert>(Fill(), AnyOf(ready), codes, key); });
}

void SiblingAdvert::OnCreated() {
    const float width = PopupWidth(GetBox());
    Image& sheet = PutPopupPanel(*this, {width, std::min(GetBox().GetSize().Y - 60, 1100.0f)}).Panel;
    const Sprite picture = AppOf(code) == AppType::MOLARIXAPP ? GetPicture("brand/app") : GetGamePicture(GameOf(code));
    sheet.Put<Image>(Fill({.Left = 50, .Bottom = 340, .Right = 50, .Top = 50}), picture).KeepsAspect = true;
    Label& text = sheet.Put<Label>(Along(Anchor::Bottom, 120, 50), Key("_SiblingAdvert_Text"), Texts::Centered);
    text.GetBox().SetPosition({0, 200});
    text.FitBetween(28, 44);
    for (const bool isYes : {false, true}) {
        PutButton(sheet, At(Anchor::Bottom, {isYes ? width / 4 : -width / 4, 50}, {width / 2 - 60, 130}),
                  Key(isYes ? "_GenericText_Yes" : "_GenericText_No"), isYes ? Palette::Leaf : Palette::Plum)
            .Clicked.Add(this, [this, isYes] { Answer(isYes); });
    }
}

void SiblingAdvert::Answer(bool isYes) {
    GlobalSoundManager::PlayButtonSound(isYes);
    if (isYes) {
        // Only a yes shortens the list. With "GMP" and a yes to M, "GP" is stored; after a no, M
        // can be offered again.
        std::erase(codes, code);
        Services::Current().Settings.Set(key, codes.empty() ? NoGame : std::string_view(codes));
        // Saved before the other app is launched, so the answer is already kept when this one
        // loses the screen.
        Services::Current().Settings.Save();
        Accepted.Raise(code);
        StoreManager::LaunchApp(AppOf(code));
    }
    Object().GetAbove<PageStack>()->Close();
}

}  // namespace App
