#pragma once

#include <string_view>

#include "app/account/VersionInfo.h"
#include "app/shell/Localization.h"
#include "app/shell/Namespace.h"
#include "engine/core/Event.h"
#include "engine/ui/Widget.h"

namespace App {

// Whether the store has a newer version for people of that language. Versions count number by
// number: 1.10 is newer than 1.9.
bool IsNewer(const PopupVersionPlatformGoogle& store, ELanguage language, std::string_view ownVersion);

// Tells of a newer version and leads to the store. There is no way past one that is mandatory.
class AppVersionPopup final : public Widget {
public:
    explicit AppVersionPopup(const PopupVersionPlatformGoogle& store) : store(store) {}

    Event<> Dismissed;

    void OnCreated() override;

private:
    void Update();
    void Exit();

    const PopupVersionPlatformGoogle store;
    bool isMandatory = false;
};

}  // namespace App
