#pragma once

#include <array>
#include <string>
#include <vector>

#include "app/profiles/ProfileAnswers.h"
#include "app/shell/GenericPopupController.h"
#include "engine/scene/Reply.h"
#include "engine/ui/Widget.h"

namespace Engine {
class Button;
class InputField;
class Image;
class Label;
}  // namespace Engine

namespace App {

class AvatarChoice;
class ProfileSelectUI;
struct BrusherProfile;

// Four pages on which a child is made or changed: its name and birthday, its picture, its habits,
// and what the parents hope for. Nothing is sent before the last one.
class NewEditProfileScript final : public Widget {
public:
    NewEditProfileScript(int slot, ProfileSelectUI& page) : profileSelectMain(page), editProfileIndex(slot) {}

    void OnCreated() override;

private:
    static constexpr int PageCount = 4;

    void BuildFrame();
    void BuildNamePage(Box& page);
    void BuildHabitsPage(Box& page);
    void BuildGoalsPage(Box& page);

    void OpenPage(int page);
    void ChangePage(int direction);
    void UpdateNameInputField(const std::string& typed);
    void ShortenForm();  // for whom name, age and picture are enough
    void RefreshNext();

    BrusherProfile& Slot() const;
    // What the backend knows of the child.
    const ProfileInfo* Record() const;
    // A name that nobody has changed stays as it is, even if it couldn't be typed so today.
    std::string ChosenName() const;
    bool IsNameTaken(const std::string& name) const;

    void AttemptUpdate();
    void AskForAnotherName();
    void RenameConflictAlerted(PopupAnswer answer);
    void EditProfileResult(const Reply<std::vector<ProfileInfo>>& reply);
    void Exit(bool syncs);

    ProfileSelectUI& profileSelectMain;
    const int editProfileIndex;
    ProfileAnswers before;
    ProfileAnswers answers;
    std::vector<int> gender;              // one, or none
    std::vector<std::string> knownNames;  // by which the backend may know the child: an answer can get lost

    int currentPage = 0;
    std::array<Box*, PageCount> pages{};
    std::array<Image*, PageCount> markers{};
    Label* title = nullptr;
    Button* nextButton = nullptr;
    InputField* nameField = nullptr;
    AvatarChoice* avatarChoice = nullptr;
};

}  // namespace App
