/*
 * Builds a row for each language the app offers and colours the one in use. A click on another one
 * switches at once and repaints the rows; in one edition it also updates the account at the
 * backend, under an overlay that stays until the reply comes. The colours follow what Localization
 * says, not the click.
 */
#include "app/account/LanguagePage.h"

#include <array>

#include "app/account/MolarixAPIHandler.h"
#include "app/shell/AppStartHook.h"
#include "app/shell/Form.h"
#include "app/shell/GlobalSoundManager.h"
#include "app/shell/LoadingOverlay.h"
#include "engine/core/EnumName.h"
#include "engine/graphics/Pictures.h"

namespace App {

namespace {

// Indexed by the value of ELanguage, so the order must match it: value 1 gives German and the key
// _ParentMenu_Button_German. For a value beyond the last entry at() throws.
constexpr std::array Names{"English",  "German", "French",  "Spanish",   "Russian",  "Dutch",    "Polish",
                           "Japanese", "Korean", "Italian", "Ukrainian", "Croatian", "Hungarian"};

}  // namespace

void LanguagePage::OnCreated() {
    Form form(*this);
    form.PutText(Key("_SettingsPage_Language_IntroText"), Texts::Centered);
    for (const ELanguage language : AppStartHook::Current().GetAppLanguages()) {
        const std::string name = Names.at(static_cast<std::size_t>(language));
        const ListRow row = PutListRow(form, "language", Key("_ParentMenu_Button_" + name));
        row.Sign.Sprite = GetPicture("settings/language-" + std::string(EnumName(language)));
        row.Sign.Tint = Colors::White;
        row.Touch.Clicked.Add(this, [this, language] { Button_SelectLanguage(language); });
        choices.push_back({language, &row.Ground});
    }
    ShowChoice();
}

void LanguagePage::ShowChoice() {
    const ELanguage present = Localization::Instance()->GetLanguage();
    for (const Choice& choice : choices) {
        choice.Ground->Tint = choice.Language == present ? Palette::Leaf : Palette::Paper;
    }
}

void LanguagePage::Button_SelectLanguage(ELanguage next) {
    const bool isNew = next != Localization::Instance()->GetLanguage();
    GlobalSoundManager::PlayButtonSound(isNew);
    if (!isNew) return;
    Localization::Instance()->SwitchLanguage(next);
    // Only after the switch, as it asks Localization for the present language.
    ShowChoice();
    if (AppStartHook::GetEdition() != AppType::MOLARIXAPP) return;
    LoadingOverlay::Show();
    MolarixAPIHandler::Instance()->UpdateAccountInfo(Receiver(this, &LanguagePage::UpdateLanguageIDResult));
}

// It comes along with the next change, should the backend not have heard of it.
void LanguagePage::UpdateLanguageIDResult(const Reply<AccountInfo>&) {
    // Also after a failure, or the overlay would stay.
    LoadingOverlay::Hide();
}

}  // namespace App
