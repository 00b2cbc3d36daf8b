#pragma once

#include <vector>

#include "app/account/AccountInfo.h"
#include "app/shell/Localization.h"
#include "engine/scene/Reply.h"
#include "engine/ui/Widget.h"

namespace Engine {
class Image;
}

namespace App {

// Every language by its own name, for whoever cannot read the present one.
class LanguagePage final : public Widget {
public:
    void OnCreated() override;

private:
    struct Choice {
        ELanguage Language;
        Image* Ground;
    };

    void ShowChoice();
    void Button_SelectLanguage(ELanguage next);
    void UpdateLanguageIDResult(const Reply<AccountInfo>& reply);

    std::vector<Choice> choices;
};

}  // namespace App
