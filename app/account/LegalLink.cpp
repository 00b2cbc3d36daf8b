/*
 * Puts an age question between a button and a web page, and builds the row with the two links.
 */
#include "app/account/LegalLink.h"

#include <string>

#include "app/account/MolarixAPIHandler.h"
#include "app/shell/GlobalUIController.h"
#include "app/shell/Localization.h"
#include "app/shell/Services.h"
#include "engine/core/EnumName.h"
#include "engine/device/Phone.h"
#include "engine/ui/SameSize.h"

namespace App {

void LegalLink::OnCreated() {
    Object().Get<Button>()->Clicked.Add(
        this, [this] { GlobalUIController::GenericAgeRequest(Receiver(this, &LegalLink::Open)); });
}

void LegalLink::Open(bool isAdult) {
    if (!isAdult) return;
    // Read on opening, so a language chosen since the button was made counts.
    const std::string language(EnumName(Localization::Instance()->GetLanguage()));
    Services::Current().Phone.OpenLink(MolarixAPIHandler::GetMultiRedirectLink(linkType, language));
}

void PutLegalLinks(Form& form) {
    Box& row = Ground(form).Put<Box>(form.Next(88));
    SameSize names;
    const auto put = [&](float left, const char* text, const char* linkType) {
        Button& link = row.Put<Button>(Part({{left, 0}, {0.5f, 1}}, 6));
        link.Caption = &link.Put<Label>(Fill(), Key(text), Texts::Centered, Palette::Ink);
        names.Fit(*link.Caption, 28, 34);
        // It sits on the button's own object, where OnCreated looks for the Button.
        link.Object().Add<LegalLink>(linkType);
    };
    // The halves of the row start at 0 and 0.5. LegalLink keeps the pointer and no copy, so the
    // text must outlive it, as a literal does.
    put(0, "_TermsAndConditions", "terms_and_conditions");
    put(0.5f, "_PrivacyPolicy", "privacy_policy");
}

}  // namespace App
