#pragma once

#include <chrono>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "app/account/ProfileInfo.h"
#include "app/shell/GenericPopupController.h"
#include "engine/scene/Reply.h"
#include "engine/ui/Widget.h"

namespace Engine {
class InputField;
}

namespace App {

class AvatarChoice;
class ProfileSelectUI;
struct BrusherProfile;

// A child on one sheet: name, age and picture. Two children who get the same name become one, if the
// parents agree.
class EditProfileWindow final : public Widget {
public:
    // The name as it was typed so far, and a birthday that the backend doesn't know yet.
    EditProfileWindow(int slot, ProfileSelectUI& page, std::string name,
                      std::optional<std::chrono::year_month_day> birthday)
        : profileSelectMain(page), editProfileIndex(slot), nameSoFar(std::move(name)), newBirthday(birthday) {}

    void OnCreated() override;

private:
    BrusherProfile& Slot() const;
    void ConfirmEdit();
    void AttemptUpdate();
    void ConfirmUpdate(PopupAnswer answer);
    void EditProfileResult(const Reply<std::vector<ProfileInfo>>& reply);
    void Exit(bool syncs);

    ProfileSelectUI& profileSelectMain;
    const int editProfileIndex;
    const std::string nameSoFar;
    std::optional<std::chrono::year_month_day> newBirthday;
    std::vector<std::string> tempPreviousNames;
    Box* nameBox = nullptr;
    Box* ageBox = nullptr;
    InputField* nameField = nullptr;
    InputField* ageField = nullptr;
    AvatarChoice* avatarChoice = nullptr;
};

}  // namespace App
