/*
 * Edits a new or known child and asks the backend before a name or birthday is changed.
 * ConfirmEdit checks the input, AttemptUpdate finds out whether it means a merge, a rename or just
 * another picture, ConfirmUpdate sends the request and EditProfileResult stores the outcome.
 * tempPreviousNames carries the names concerned from AttemptUpdate to the last step, which tells a
 * merge by their number.
 */
#include "app/profiles/EditProfileWindow.h"

#include <algorithm>
#include <utility>

#include "app/account/MolarixAPIHandler.h"
#include "app/account/UserAccount.h"
#include "app/profiles/AvatarChoice.h"
#include "app/profiles/GameData.h"
#include "app/profiles/ProfileAnswers.h"
#include "app/profiles/ProfileSelectUI.h"
#include "app/profiles/ProfileSync.h"
#include "app/shell/AppStartHook.h"
#include "app/shell/AppSystem.h"
#include "app/shell/GlobalSoundManager.h"
#include "app/shell/GlobalUIController.h"
#include "app/shell/LoadingOverlay.h"
#include "app/shell/Names.h"
#include "app/shell/PopupPanel.h"
#include "app/shell/Texts.h"
#include "app/shell/UIAnimator.h"
#include "app/shell/WallClock.h"
#include "engine/core/Text.h"
#include "engine/ui/Look.h"
#include "engine/ui/PageStack.h"
#include "engine/ui/Sender.h"

namespace App {

namespace {

int AgeOf(std::chrono::year_month_day birthday) {
    const std::chrono::year_month_day today(Today());
    // Compares month before day. For a birthday on 20 June 2015, 19 June 2024 gives 9 - 1 = 8, and
    // a day later it is 9.
    const bool isBeforeBirthday = std::pair(today.month(), today.day()) < std::pair(birthday.month(), birthday.day());
    // Never below 0 for a birthday in the future, and never more than the two digits that the age
    // field takes.
    return std::clamp(static_cast<int>((today.year() - birthday.year()).count()) - (isBeforeBirthday ? 1 : 0), 0, 99);
}

}  // namespace

// Doesn't check the index, so the window must be opened for a slot that exists.
BrusherProfile& EditProfileWindow::Slot() const {
    return GameData::Instance()->Profiles[static_cast<std::size_t>(editProfileIndex)];
}

void EditProfileWindow::OnCreated() {
    // A slot that isn't alive means a new child, which alone may have its age typed in.
    const bool isKnown = Slot().Alive;
    Image& sheet = PutPopupPanel(*this, {846, 1500}).Panel;
    nameBox = &sheet.Put<Box>(Part({{0, 1}, {0.62f, 0}}, {.Left = 40, .Bottom = -180, .Right = 10, .Top = 50}));
    ageBox = &sheet.Put<Box>(Part({{0.62f, 1}, {0.38f, 0}}, {.Left = 10, .Bottom = -180, .Right = 40, .Top = 50}));
    nameField = &PutInputField(*nameBox, Fill(), Key("_GenericText_Name"));
    nameField->MostCharacters = LongestName;
    nameField->SetText(nameSoFar);
    // Formats the name while it is typed, so that the later comparisons get it in that form.
    nameField->Changed.Add(this, [this](const std::string& typed) { nameField->SetText(FormatProfileName(typed)); });
    ageField = &PutInputField(*ageBox, Fill(), Key("_ProfileMenu_Edit_EnterAge"), InputField::Kind::Number);
    ageField->MostCharacters = 2;
    // A new birthday goes before the stored age; a new child without one starts with an empty
    // field.
    ageField->SetText(newBirthday ? std::to_string(AgeOf(*newBirthday)) : isKnown ? std::to_string(Slot().age) : "");
    ageField->IsEditable = !isKnown;
    // Added after the field has been filled, so that it answers to later changes.
    ageField->Changed.Add(this, [this] { newBirthday.reset(); });  // it was another day
    avatarChoice = &sheet.Put<AvatarChoice>(Fill({.Left = 40, .Bottom = 220, .Right = 40, .Top = 220}),
                                            isKnown ? Slot().avatarIndex : AvatarChoice::ForNewChild());
    PutButton(sheet, Part({{0, 0}, {0.5f, 0}}, {.Left = 40, .Bottom = 40, .Right = 10, .Top = -170}),
              Key("_GenericPopup_Cancel"), Palette::Plum)
        .Clicked.Add(this, [this] { Exit(false); });
    PutSender(sheet, Part({{0.5f, 0}, {0.5f, 0}}, {.Left = 10, .Bottom = 40, .Right = 40, .Top = -170}),
              Key("_GenericPopup_Confirm"))
        .Clicked.Add(this, &EditProfileWindow::ConfirmEdit);
}

void EditProfileWindow::ConfirmEdit() {
    bool isComplete = true;
    // Goes through both fields even if the first is empty, so that each gap shakes.
    for (const auto& [field, box] : {std::pair(nameField, nameBox), std::pair(ageField, ageBox)}) {
        if (!field->GetText().empty()) continue;
        UIAnimator::Shake(*box, {1, 0}, 0.5f, 10, 25);
        // The exchange yields true only once: with both fields empty, the name gets the focus.
        if (std::exchange(isComplete, false)) field->Focus();
    }
    GlobalSoundManager::PlayButtonSound(isComplete);
    if (!isComplete) return;
    // Applies to a mere change of picture too, although that sends no request of its own from
    // here.
    if (!AppStartHook::Current().HasInternetConnection()) {
        GlobalUIController::ShowInternetConnectionError();
        return;
    }
    AttemptUpdate();
}

void EditProfileWindow::AttemptUpdate() {
    const std::string& name = nameField->GetText();
    const bool isKnown = Slot().Alive;
    // An earlier attempt that was declined has left its names here.
    tempPreviousNames.clear();
    // The child's own name has to be first, because the question about a merge names the front one
    // as the loss.
    if (isKnown) tempPreviousNames.push_back(Slot().displayName);
    for (const BrusherProfile& other : GameData::Instance()->Profiles) {
        // The address leaves out the slot itself, as the child may keep its own name.
        if (&other != &Slot() && other.Alive && IsSameName(other.displayName, name)) {
            tempPreviousNames.push_back(other.displayName);
        }
    }
    // A new child has no name in the list yet, so any entry is somebody else's. Only known
    // children can be merged.
    if (!isKnown && !tempPreviousNames.empty()) {
        GlobalUIController::ShowTextAlert(Key("_NewEditProfile_Error_ExistingProfileName"));
        return;
    }
    const Receiver answered(this, &EditProfileWindow::ConfirmUpdate);
    // More than one name means that another child has it too. If A is renamed to B and B exists,
    // the list is A, B; the question joins them with an ampersand and warns of the loss of A.
    if (tempPreviousNames.size() > 1) {
        std::string question = Text("_MainMenu_SelectProfile_Alert_Merge") + " " + tempPreviousNames.front();
        for (std::size_t i = 1; i < tempPreviousNames.size(); ++i) question += " & " + tempPreviousNames[i];
        question += ".\n\n" + Text("_MainMenu_SelectProfile_Alert_MergeLoss", "%#NAME#%", tempPreviousNames.front());
        GlobalUIController::ShowConfirmationMessage(question, answered);
    } else if (isKnown && name != Slot().displayName) {
        // Compares exactly, so a change of capitals alone is a rename as well.
        GlobalUIController::ShowConfirmationMessage(Text("_MainMenu_SelectProfile_Alert_Rename"), answered);
    } else if (isKnown && !newBirthday) {
        // Only the picture can differ here: the name is the same, the age can't be edited and
        // there is no new birthday. So it is saved without asking the backend for an edit.
        Slot().avatarIndex = avatarChoice->GetAvatar();
        GameData::Instance()->SAVE();
        Exit(true);
    } else {
        // A new child, or a known one with a new birthday under the same name, needs no question.
        ConfirmUpdate(PopupAnswer::Confirm);
    }
}

void EditProfileWindow::ConfirmUpdate(PopupAnswer answer) {
    // Any other answer leaves the sheet open with all that was typed.
    if (answer != PopupAnswer::Confirm) return;
    LoadingOverlay::Show();
    MolarixAPIHandler::Instance()->EditProfile(
        nameField->GetText(), {.previous_names = tempPreviousNames, .profile_birthday = ToBirthdayText(newBirthday)},
        Receiver(this, &EditProfileWindow::EditProfileResult));
}

void EditProfileWindow::EditProfileResult(const Reply<std::vector<ProfileInfo>>& reply) {
    LoadingOverlay::Hide();
    // After a failure the slot is left as it was, and the sheet closes without a sync.
    if (!reply.Value()) {
        GlobalSoundManager::PlayButtonSound(false);
        GlobalUIController::ShowServerFailedResponseError("");
        Exit(false);
        return;
    }
    UserAccount::Instance()->ProfileInfoResponse(reply);
    // Fetched only after the account has handled the reply, so that no reference is held across
    // that call.
    BrusherProfile& child = Slot();
    if (tempPreviousNames.size() > 1) {
        // An empty profile frees the slot, and SAVE leaves it out.
        child = {};  // the other one has taken over
    } else {
        const std::string& name = nameField->GetText();
        // Has to be read before TakeName is handed the child, so that it tells how the slot was
        // until now.
        const bool isNew = !child.Alive;
        ProfileSync::Instance()->TakeName(child, name);
        child.age = ToNumber<int>(ageField->GetText()).value_or(0);
        // Without a new birthday the stored one stays.
        if (newBirthday) child.dateofbirth = Format().Date(*newBirthday);
        if (isNew) AppSystem::SetSessionFlag(BirthdayFlag(name), 1);
        child.avatarIndex = avatarChoice->GetAvatar();
    }
    GameData::Instance()->SAVE();
    Exit(true);
}

void EditProfileWindow::Exit(bool syncs) {
    Object().GetAbove<PageStack>()->Close();
    if (syncs) profileSelectMain.SyncAndRefreshProfiles();
}

}  // namespace App
