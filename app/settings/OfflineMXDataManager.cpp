/*
 * Lists the linked brushes, each on a sheet with a name field and a choice of owner, and sends
 * changes to the account. A new owner goes from ReassignMolarix through ChildRead to
 * ReassignMolarixResult, a new name from FinishEditName to MXNameUpdateResult. Both results end in
 * Setup, which builds the list anew from UserAccount, so after a reply the page shows what the
 * account holds and not what was typed or chosen.
 */
#include "app/settings/OfflineMXDataManager.h"

#include <utility>

#include "app/account/MolarixAPIHandler.h"
#include "app/account/OfflinePrefix.h"
#include "app/account/UserAccount.h"
#include "app/profiles/ChildLookup.h"
#include "app/shell/CorporateColors.h"
#include "app/shell/Form.h"
#include "app/shell/GlobalSoundManager.h"
#include "app/shell/GlobalUIController.h"
#include "app/shell/LoadingOverlay.h"
#include "app/shell/Names.h"
#include "engine/core/Text.h"
#include "engine/graphics/Pictures.h"

namespace App {

namespace {

constexpr std::string_view NameOfNewBrushes = "mx-";  // they are numbered

}  // namespace

void OfflineMXDataManager::Setup() {
    if (page != nullptr) page->Object().Destroy();
    page = &Put<Box>(Fill());
    Form form(*page);
    form.PutText(Key("_SettingsPage_OfflineData_Intro"), Texts::Centered);
    form.PutText(Key("_SettingsPage_OfflineData_Instruction_1"), Texts::Centered);
    for (const auto& [id, owner] : UserAccount::Instance()->GetLinkedMolarixes()) PutBrush(form, id, owner);
}

void OfflineMXDataManager::PutBrush(Form& form, const std::string& id, const std::string& owner) {
    // A brush without an entry in the account shows its id in capitals as the name, and a standard
    // colour.
    const molarixData* named = UserAccount::Instance()->FindMolarix(id);
    const std::string name = named != nullptr ? named->name : ToUpper(id);
    const Color colour = named != nullptr ? named->GetColour() : CorporateColors::brivonBlue;

    form.Skip(10);
    const Ground ground = form;
    Image& sheet = ground.Put<Image>(form.Next(310), Shapes::Rounded(40), Palette::Paper);
    sheet.Put<Image>(Fill(), Shapes::Frame(40, 10), colour).CatchesTouches = false;
    Image& circle = sheet.Put<Image>(At(Anchor::Left, {36, 0}, {150, 150}), Shapes::Circle(), colour.WithAlpha(0.3f));
    circle.Put<Image>(Fill(28), GetPicture("icons/brush")).KeepsAspect = true;

    Box& lines = sheet.Put<Box>(Fill({.Left = 216, .Bottom = 36, .Right = 36, .Top = 36}));
    InputField& field = PutInputField(lines, Along(Anchor::Top, 110), Key("_GenericText_Name"));
    field.IsAlone = true;
    field.MostCharacters = LongestName;
    field.SetText(name);
    // The id and name are copied, since the references passed in belong to the loop in Setup. The
    // name is kept as the old one to compare with and to go back to.
    field.Ended.Add(this, [this, id, name, &field] { FinishEditName(id, name, field); });

    std::vector<Wording> choice;
    int present = 0;
    for (const ProfileInfo& child : UserAccount::Instance()->GetProfileInfo()) {
        // The size before adding is the index this child will get: with Ann, Ben and Cleo and the
        // owner Ben, present becomes 1. Without a match it stays 0, the first entry.
        if (child.name == owner) present = static_cast<int>(choice.size());
        choice.emplace_back(child.name);
    }
    DropDown& owners = PutDropDown(lines, Along(Anchor::Bottom, 110), choice, present);
    owners.IsInteractable = choice.size() > 1;
    owners.Changed.Add(
        this, [this, id, choice](int chosen) { ReassignMolarix(id, choice[static_cast<std::size_t>(chosen)].Text()); });
}

void OfflineMXDataManager::ReassignMolarix(const std::string& id, const std::string& name) {
    GlobalSoundManager::PlayButtonSound(true);
    // The lookup replies with the child alone, so the brush has to wait here until ChildRead needs
    // it.
    reassigned = id;
    ChildLookup::Instance()->Ask(name, Receiver(this, &OfflineMXDataManager::ChildRead));
}

void OfflineMXDataManager::ChildRead(const Reply<ProfileInfo>& reply) {
    if (!reply.Value()) return ReassignMolarixResult(reply.Failure());
    editProfileJSON request = AsItIs(*reply.Value());
    // The list sent holds just this brush, as the prefix followed by the id in capitals: "ab12" is
    // sent as the prefix and "AB12".
    request.profile_ids = {std::string(OfflinePrefix) + ToUpper(reassigned)};
    LoadingOverlay::Show();
    MolarixAPIHandler::Instance()->EditProfile(reply.Value()->name, std::move(request),
                                               Receiver(this, &OfflineMXDataManager::ReassignMolarixResult));
}

void OfflineMXDataManager::ReassignMolarixResult(const Reply<std::vector<ProfileInfo>>& reply) {
    LoadingOverlay::Hide();
    // The account gets the reply whether it succeeded or not, and before Setup, which reads the
    // owners from it.
    UserAccount::Instance()->ProfileInfoResponse(reply);
    if (!reply.Value()) GlobalUIController::ShowServerFailedResponseError("");
    Setup();
}

void OfflineMXDataManager::FinishEditName(const std::string& id, const std::string& oldName, InputField& field) {
    // Untouched text skips the formatting. Otherwise merely leaving the field could count as a new
    // name if FormatProfileName changes the old one.
    const std::string typed = field.GetText() == oldName ? oldName : FormatProfileName(field.GetText());
    // The old name comes back if nothing is left, nothing changed, or the name starts like a new
    // brush in upper or lower case: "MX-7" becomes "mx-7" and is turned down.
    if (typed.empty() || typed == oldName || ToLower(typed).starts_with(NameOfNewBrushes)) {
        return field.SetText(oldName);
    }
    LoadingOverlay::Show();
    UserAccount& account = *UserAccount::Instance();
    // The brush needs an entry in the account before it can be renamed.
    if (account.FindMolarix(id) == nullptr) account.AddMolarixDefaultName(ToUpper(id));
    account.RenameMolarix(id, typed, Receiver(this, &OfflineMXDataManager::MXNameUpdateResult));
}

void OfflineMXDataManager::MXNameUpdateResult(const Reply<AccountInfo>& reply) {
    LoadingOverlay::Hide();
    // Only a refusal brings up the message; other failures pass without one.
    const bool isRefused = !reply.Value() && reply.Failure().Why == Failure::Reason::Refused;
    if (isRefused) GlobalUIController::ShowServerFailedResponseError("");
    Setup();
}

}  // namespace App
