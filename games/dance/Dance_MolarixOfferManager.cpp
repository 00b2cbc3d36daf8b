/*
 * Builds one page when it is created, with a picture beside a column of words, and its button
 * opens the shop's address on the phone.
 */
#include "games/dance/Dance_MolarixOfferManager.h"

#include "app/shell/GlobalSoundManager.h"
#include "app/shell/Services.h"
#include "engine/device/Phone.h"
#include "engine/graphics/Pictures.h"
#include "engine/storage/Settings.h"
#include "engine/ui/Look.h"
#include "games/frame/ChildStore.h"

namespace App {

namespace {

constexpr const char* Shop = "https://shop.molarix.example/store";

}  // namespace

void Dance_MolarixOfferManager::OnCreated() {
    Put<Image>(Fill(), Palette::Sky);
    Image& panel = PutPanel(*this, Fill({.Left = 60, .Bottom = 50, .Right = 60, .Top = 40}));
    // Part takes a corner and a size as shares of the panel: the picture has the left 0.34, and
    // the words begin there and fill the other 0.66.
    panel
        .Put<Image>(Part({{0, 0}, {0.34f, 1}}, {.Left = 50, .Bottom = 50, .Right = 20, .Top = 50}),
                    GetPicture("connect/two-brushes"))
        .KeepsAspect = true;
    Box& words = panel.Put<Box>(Part({{0.34f, 0}, {0.66f, 1}}));
    words.Put<Label>(Along(Anchor::Top, 130, 40), Key("_MolarixOffer1"), Texts::Title).FitBetween(36, 64);
    // The digits are placeholders, each replaced by a translated paragraph; the blank lines
    // between them stay.
    words
        .Put<Label>(Fill({.Left = 40, .Bottom = 210, .Right = 40, .Top = 180}),
                    Wording("1\n\n2\n\n3")
                        .With("1", Key("_MolarixOffer2_1"))
                        .With("2", Key("_MolarixOffer2_2"))
                        .With("3", Key("_MolarixOffer2_3")),
                    Texts::Body)
        .FitBetween(28, 64);
    PutButton(words, At(Anchor::Bottom, {0, 50}, {560, 130}), Key("_MolarixOffer3")).Clicked.Add(this, [] {
        GlobalSoundManager::PlayButtonSound(true);
        Services& services = Services::Current();
        // Noted on the tap, not when the page is shown, and before the link takes the family out
        // of the app.
        services.Settings.Set(ChildStore::Instance()->KeyOf("ViewedMolarixOffer"), true);
        services.Phone.OpenLink(Shop);
    });
}

}  // namespace App
