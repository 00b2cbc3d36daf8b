#pragma once

#include "app/shell/Form.h"
#include "engine/scene/Component.h"

namespace App {

// Lets a button lead to a page of the law on the web. Only grown-ups get there.
//
//     form.PutLink(Key("_PrivacyPolicy")).Object().Add<LegalLink>("privacy_policy");
class LegalLink final : public Component {
public:
    explicit LegalLink(const char* linkType) : linkType(linkType) {}

    void OnCreated() override;

private:
    void Open(bool isAdult);

    const char* const linkType;
};

// To all that somebody accepts who signs up.
void PutLegalLinks(Form& form);

}  // namespace App
