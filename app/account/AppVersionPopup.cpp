/*
 * Decides whether the store offers a newer version, and builds the popup that says so. IsNewer
 * picks the version that counts for a language and compares it number by number. OnCreated lays
 * out the texts of that language and wires the buttons; whether the update is mandatory, read
 * there first, settles which ways out exist. Update leads to the store, and Exit tells the
 * listeners and removes the popup.
 */
#include "app/account/AppVersionPopup.h"

#include <vector>

#include "app/shell/AppStartHook.h"
#include "app/shell/PopupPanel.h"
#include "app/shell/Services.h"
#include "app/shell/TimeTexts.h"
#include "engine/core/Text.h"
#include "engine/device/Phone.h"
#include "engine/ui/BackKey.h"
#include "engine/ui/Look.h"
#include "engine/ui/ScrollView.h"

namespace App {

namespace {

// Without the zeros at its end; what cannot be read counts as one.
std::vector<int> NumbersOf(std::string_view version) {
    // Zeros at the end have to go because a longer list counts as greater when it begins with the
    // shorter one: "2.1.0" and "2.1" both become {2, 1} and are equal. A part in the middle keeps
    // its place, so "1.x.2" gives {1, 0, 2}.
    std::vector<int> numbers;
    for (const std::string_view part : Split(Trim(version), '.')) numbers.push_back(ToNumber<int>(part).value_or(0));
    while (!numbers.empty() && numbers.back() == 0) numbers.pop_back();
    return numbers;
}

// Returns a reference into the store's data, which must outlive it. Languages without a case get
// the English texts.
const PopupVersionLocalisation& TextsFor(const PopupVersionPlatformGoogle& store, ELanguage language) {
    switch (language) {
        case ELanguage::de:
            return store.DE;
        case ELanguage::fr:
            return store.FR;
        case ELanguage::ru:
            return store.RU;
        case ELanguage::it:
            return store.IT;
        case ELanguage::ja:
            return store.JA;
        case ELanguage::ko:
            return store.KO;
        default:
            return store.EN;
    }
}

}  // namespace

bool IsNewer(const PopupVersionPlatformGoogle& store, ELanguage language, std::string_view ownVersion) {
    // A mandatory version, unless blank, goes before that of any language. Otherwise Russian and
    // Italian are measured by the English version.
    const bool hasVersionOfItsOwn = language != ELanguage::ru && language != ELanguage::it;
    const std::string& newest = !Trim(store.latest_mandatory_version).empty()
                                    ? store.latest_mandatory_version
                                    : (hasVersionOfItsOwn ? TextsFor(store, language) : store.EN).latest_version_id;
    // Vectors compare from the first number on. A blank version becomes an empty list, which is
    // never greater, so no update is announced.
    return NumbersOf(newest) > NumbersOf(ownVersion);
}

void AppVersionPopup::OnCreated() {
    const PopupVersionLocalisation& texts = TextsFor(store, Localization::Instance()->GetLanguage());
    isMandatory = texts.is_update_mandatory;
    const bool isKidsApp = AppStartHook::Current().GetCurrentApp() == AppType::MOLARIXAPP;

    const PopupPanel popup = PutPopupPanel(*this, {PopupWidth(GetBox()), 1000});
    // A strip across the panel, 60 in from either side, with its distance from the top given as a
    // positive number. The heading takes 50 to 140, the intro 150 to 260, the header of the notes
    // 280 to 340, and the notes begin at 360.
    const auto row = [](float top, float height) {
        return Place{Anchor::TopLeft, Anchor::TopRight, Anchor::Top, {0, -top}, {-120, height}};
    };
    popup.Panel
        .Put<Label>(
            row(50, 90),
            Key(isMandatory ? "_AppVersionControlPopup_Header_Required" : "_AppVersionControlPopup_Header_Available"),
            Texts::Heading)
        .FitBetween(28, 48);
    popup.Panel
        .Put<Label>(row(150, 110),
                    Key(isKidsApp ? "_AppVersionControlPopup_Intro_Kids" : "_AppVersionControlPopup_Intro_Adults"),
                    Texts::Centered)
        .FitBetween(28, 38);
    popup.Panel.Put<Label>(row(280, 60), Key("_AppVersionControlPopup_VersionNotes_Header"), Texts::Heading)
        .FitBetween(28, 40);

    // The 200 below are for the buttons, which reach up to 50 + 120 = 170.
    ScrollView& notes = popup.Panel.Put<ScrollView>(Fill({.Left = 60, .Bottom = 200, .Right = 60, .Top = 360}));
    // A copy, since the store's data is const and the line breaks are replaced in place.
    std::string releaseNotes = texts.latest_version_release_notes;
    Replace(releaseNotes, "<br/>", "\n");
    Replace(releaseNotes, "<br>", "\n");
    const Wording details =
        Key("_AppVersionControlPopup_VersionNotes_ReleaseDetails")
            .With("%#VERSION#%", texts.latest_version_id)
            .With("%#DATE#%", DateText(std::chrono::floor<std::chrono::days>(texts.latest_version_release_date)));
    Label& text = notes.Content().Put<Label>(
        Fill(), Wording("<b>%1%</b>\n\n%2%").With("%1%", details).With("%2%", releaseNotes), Texts::Body);
    text.Stands = Label::Row::Top;
    // Can be measured only now that the wording is set, as the height depends on how the text
    // wraps at the width of the view.
    notes.SetContentSize({0, text.HeightForWidth(notes.GetBox().GetSize().X)});

    // A single button stands in the middle. Two stand 190 to either side, which leaves 380 - 350 =
    // 30 between them.
    const float side = isMandatory ? 0 : 190;
    PutButton(popup.Panel, At(Anchor::Bottom, {side, 50}, {350, 120}), Key("_AppVersionControlPopup_UpdateButton"))
        .Clicked.Add(this, &AppVersionPopup::Update);
    // Everything below leads to Exit, so a mandatory update gets none of it: no Cancel, no back
    // key, no tap beside the panel.
    if (isMandatory) return;
    PutButton(popup.Panel, At(Anchor::Bottom, {-side, 50}, {350, 120}), Key("_GenericPopup_Cancel"), Palette::Mist)
        .Clicked.Add(this, &AppVersionPopup::Exit);
    popup.Ground.Object().Add<BackKey>().Pressed.Add(this, &AppVersionPopup::Exit);
    popup.Ground.Object().Add<TouchArea>().Clicked.Add(this, &AppVersionPopup::Exit);
    popup.Panel.Object().Add<TouchArea>();  // only outside of it
}

void AppVersionPopup::Update() {
    Services::Current().Phone.OpenLink(AppStartHook::Current().GetStoreLink());
    // A mandatory popup stays, so whoever comes back from the store without the update still finds
    // it.
    if (!isMandatory) Exit();
}

void AppVersionPopup::Exit() {
    // Raised while the popup still exists. With a mandatory update this never happens, so nobody
    // may wait for it to go on.
    Dismissed.Raise();
    Object().Destroy();
}

}  // namespace App
