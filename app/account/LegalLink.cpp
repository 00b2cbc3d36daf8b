#include "app/account/LegalLink.h"

#include <string>

#include "app/account/MolarixAPIHandler.h"
#include "app/shell/GlobalUIController.h"
#include "app/shell/Localization.h"
#include "app/shell/Services.h"
#include "engine/core/EnumName.h"
#include "engine/device/Phone.h"

namespace App {

void LegalLink::OnCreated() {
    Object().Get<Button>()->Clicked.Add(
        this, [this] { GlobalUIController::GenericAgeRequest(Receiver(this, &LegalLink::Open)); });
}

void LegalLink::Open(bool isAdult) {
    if (!isAdult) return;
    const std::string language(EnumName(Localization::Instance()->GetLanguage()));
    Services::Current().Phone.OpenLink(MolarixAPIHandler::GetMultiRedirectLink(linkType, language));
}

void PutLegalLinks(Form& form) {
    form.PutLink(Key("_TermsAndConditions")).Object().Add<LegalLink>("terms_and_conditions");
    form.PutLink(Key("_PrivacyPolicy")).Object().Add<LegalLink>("privacy_policy");
}

}  // namespace App
