/*
 * Leads through four pages of questions about a child and stores the result in one slot of
 * GameData. OnCreated reads what the account knows into before and copies it to answers, which the
 * pages then change directly. ChangePage moves between the pages; going past the last one leads to
 * AttemptUpdate, which saves a mere change of avatar on the phone and sends anything else to the
 * backend. The slot takes the new name and birthday in EditProfileResult, after the backend has
 * accepted them.
 */
#include "app/profiles/NewEditProfileScript.h"

#include <fmt/format.h>

#include <algorithm>

#include "app/account/MolarixAPIHandler.h"
#include "app/account/UserAccount.h"
#include "app/profiles/AvatarChoice.h"
#include "app/profiles/Choices.h"
#include "app/profiles/EditProfileWindow.h"
#include "app/profiles/GameData.h"
#include "app/profiles/ProfileSelectUI.h"
#include "app/profiles/ProfileSync.h"
#include "app/shell/BlinkAnimator.h"
#include "app/shell/DateField.h"
#include "app/shell/GlobalSoundManager.h"
#include "app/shell/GlobalUIController.h"
#include "app/shell/LoadingOverlay.h"
#include "app/shell/Names.h"
#include "app/shell/Texts.h"
#include "engine/graphics/Pictures.h"
#include "engine/ui/BackKey.h"
#include "engine/ui/Look.h"
#include "engine/ui/PageStack.h"
#include "engine/ui/SameSize.h"
#include "engine/ui/Sender.h"

namespace App {

using namespace std::chrono;

namespace {

Wording Numbered(std::string_view key, int number) {
    return Key(fmt::format("{}{}", key, number));
}

// A question with its answers below.
void PutQuestion(Ground ground, const Place& at, Wording text, std::vector<Choices::Option> options,
                 std::vector<int>& chosen, Choices::Kind kind = Choices::Kind::One) {
    Box& box = ground.Put<Box>(at);
    const float heading = std::min(90.0f, box.GetSize().Y * 0.35f);
    box.Put<Label>(Along(Anchor::Top, heading, 6), std::move(text), Texts::Heading).FitBetween(28, 40);
    // chosen is the caller's own list and receives the answers, so it has to outlive the page.
    box.Put<Choices>(Fill({.Top = heading}), std::move(options), chosen, kind);
}

}  // namespace

// Looked up anew at each call instead of being kept, as Profiles may be replaced or sorted in
// between. The index has to lie within Profiles.
BrusherProfile& NewEditProfileScript::Slot() const {
    return GameData::Instance()->Profiles[static_cast<std::size_t>(editProfileIndex)];
}

// Null for an empty slot and for a child the account does not know by name. If several records
// match, the last one wins.
const ProfileInfo* NewEditProfileScript::Record() const {
    const ProfileInfo* found = nullptr;
    for (const ProfileInfo& record : UserAccount::Instance()->GetProfileInfo()) {
        if (Slot().Alive && IsSameName(record.name, Slot().displayName)) found = &record;
    }
    return found;
}

void NewEditProfileScript::OnCreated() {
    // before stays as loaded so that AttemptUpdate can tell whether anything was changed; without
    // a record it keeps its defaults.
    if (const ProfileInfo* record = Record()) before = ProfileAnswers(*record);
    answers = before;
    if (answers.Gender != ProfileAnswers::NoGender) gender = {answers.Gender};
    // The frame has to come first, because it makes the pages that the builders fill, and OpenPage
    // last, because it needs the name field and the button.
    BuildFrame();
    BuildNamePage(*pages[0]);
    avatarChoice =
        &pages[1]->Put<AvatarChoice>(Fill(), Slot().Alive ? Slot().avatarIndex : AvatarChoice::ForNewChild());
    BuildHabitsPage(*pages[2]);
    BuildGoalsPage(*pages[3]);
    OpenPage(0);
}

void NewEditProfileScript::BuildFrame() {
    Put<Image>(Fill(), Palette::Sky);
    SameSize names;
    for (int i = 0; i < PageCount; ++i) {
        constexpr float width = 1.0f / PageCount;
        Box& step = Put<Box>(Part({{width * static_cast<float>(i), 1}, {width, 0}}, {.Bottom = -230, .Top = 50}));
        // The line runs from the middle of the step before to the middle of this one, 50 short at
        // each end. The circles have a radius of 42, so 8 stay free. The first step has nothing to
        // join.
        if (i > 0) {
            step.Put<Image>(Part({{-0.5f, 0.66f}, {1, 0}}, {.Left = 50, .Bottom = -5, .Right = 50, .Top = -5}),
                            Shapes::Rounded(5), Palette::Stone);
        }
        Image& circle = step.Put<Image>(At({0.5f, 0.66f}, {}, {84, 84}), Shapes::Circle(), Palette::Stone);
        circle.GetBox().SetPivot(Anchor::Center);
        markers[i] = &circle.Put<Image>(Fill(), Shapes::Circle(), Palette::Leaf);
        circle.Put<Label>(Fill(10), std::to_string(i + 1), Texts::Heading);
        names.Fit(step.Put<Label>(Along(Anchor::Bottom, 56, 6), Numbered("_NewEditProfileStep_", i), Texts::Centered),
                  28, 36);
    }

    Image& panel = PutPanel(*this, Fill({.Left = 30, .Bottom = 220, .Right = 30, .Top = 260}));
    title = &panel.Put<Label>(Along(Anchor::Top, 130, 20), "", Texts::Title);
    title->FitBetween(36, 64);
    for (Box*& page : pages) page = &panel.Put<Box>(Fill({.Left = 40, .Bottom = 40, .Right = 40, .Top = 160}));

    PutIconButton(*this, At(Anchor::BottomLeft, {40, 50}, {140, 140}), GetPicture("icons/back"))
        .Clicked.Add(this, [this] { ChangePage(-1); });
    Object().Add<BackKey>().Pressed.Add(this, [this] { ChangePage(-1); });
    // Stretched to the full width less 240 and moved right by 80, it begins at 200 and ends 40
    // before the right edge. The back button ends at 180, so 20 stay free between them.
    nextButton = &PutSender(
        *this,
        {.AnchorMin = {0, 0}, .AnchorMax = {1, 0}, .Pivot = Anchor::Bottom, .Position = {80, 50}, .Size = {-240, 140}},
        "");
    nextButton->Clicked.Add(this, [this] { ChangePage(1); });
}

void NewEditProfileScript::BuildNamePage(Box& page) {
    PutNubo(page, Part({{0, 0.52f}, {1, 0.48f}}, 20), "waving");
    // Each field hangs 200 down from top: 60 for the caption and 140 for the input.
    const auto putField = [&page](float top, std::string key) -> Box& {
        Box& field = page.Put<Box>(Part({{0, top}, {1, 0}}, {.Bottom = -200}));
        field.Put<Label>(Along(Anchor::Top, 60), Key(std::move(key)), Texts::Body);
        return field.Put<Box>(Along(Anchor::Bottom, 140));
    };
    nameField = &PutInputField(putField(0.5f, "_GenericText_Name"), Fill(), Key("_NewEditProfileplaceholderusername_"));
    nameField->MostCharacters = LongestName;
    // Set before Changed is connected and left unformatted, so a stored name survives an untouched
    // form; see ChosenName.
    if (Slot().Alive) nameField->SetText(Slot().displayName);
    nameField->Changed.Add(this, &NewEditProfileScript::UpdateNameInputField);

    DateField& birthday = putField(0.28f, "_NewEditProfileselecteddate_").Put<DateField>(Fill());
    birthday.SetDate(answers.Birthday);
    birthday.Changed.Add(this, [this, &birthday] {
        answers.Birthday = birthday.GetDate();
        RefreshNext();
    });
    PutButton(page, At(Anchor::Bottom, {}, {460, 110}), Key("_NewEditProfile_Short"), Palette::Plum)
        .Clicked.Add(this, &NewEditProfileScript::ShortenForm);
}

void NewEditProfileScript::BuildHabitsPage(Box& page) {
    page.Put<Label>(Along(Anchor::Top, 100), Key("_NewEditProfilehelpuscostumise_"), Texts::Centered)
        .FitBetween(28, 36);
    Box& questions = page.Put<Box>(Fill({.Top = 110}));
    // Choices works on a list while answers holds one number, so gender stands in between until
    // AttemptUpdate copies it over.
    PutQuestion(questions, Part({{0, 0.62f}, {1, 0.38f}}, 6), Key("_NewEditProfileyourchildgender_"),
                {{0, Numbered("_NewEditProfileygenders_", 0), "profiles/boy"},
                 {1, Numbered("_NewEditProfileygenders_", 1), "profiles/girl"},
                 {2, Key("_NewEditProfileprefernottosayText_"), "profiles/other"}},
                gender);
    const auto options = [](std::string_view key) {
        std::vector<Choices::Option> made;
        // The same number is stored as the answer and ends the key, so changing the order of the
        // texts changes what an answer means.
        for (int i = 1; i <= 3; ++i) made.push_back({i, Numbered(key, i)});
        return made;
    };
    PutQuestion(questions, Part({{0, 0.31f}, {1, 0.28f}}, 6), Key("_NewEditProfileWhoBrushesTeeth_"),
                options("_NewEditProfilebrushingresponsibility_"), answers.Goals.brushing_responsibility);
    PutQuestion(questions, Part({{0, 0}, {1, 0.28f}}, 6), Key("_NewEditProfilewhosedevice_"),
                options("_NewEditProfilewhosedevice_"), answers.Goals.device_ownership);
}

void NewEditProfileScript::BuildGoalsPage(Box& page) {
    page.Put<Label>(Along(Anchor::Top, 110), Key("_NewEditProfilewhataregoals_"), Texts::Centered).FitBetween(28, 42);
    Box& sections = page.Put<Box>(Fill({.Top = 120}));
    const auto put = [&](int section, std::vector<Choices::Option> options, std::vector<int>& chosen) {
        PutQuestion(sections, Part({{0, 0.75f - 0.25f * static_cast<float>(section)}, {1, 0.25f}}, 6),
                    Numbered("_NewEditProfilecellsectionsTitles_", section), std::move(options), chosen,
                    Choices::Kind::Many);
    };
    profilegoals& goals = answers.Goals;
    put(0, {{1, Key("_NewEditProfiledentaleducation_")}}, goals.educational_objectives);
    put(1, {{1, Key("_NewEditProfilemakebrushingfun_")}, {2, Key("_NewEditProfilegamesandrewards_")}},
        goals.engagement_goals);
    put(2, {{1, Key("_NewEditProfiletimedbrushing_")}, {2, Key("_NewEditProfilebuildhabit_")}},
        goals.routine_development);
    put(3, {{1, Key("_NewEditProfilebrushingwithmychild_")}, {2, Key("_NewEditProfilefamilydentalhealth_")}},
        goals.family_involvement);
}

void NewEditProfileScript::OpenPage(int page) {
    currentPage = page;
    for (int i = 0; i < PageCount; ++i) {
        markers[i]->Object().SetActive(currentPage >= i);
        pages[i]->Object().SetActive(i == currentPage);
    }
    title->SetText(Numbered("_NewEditProfile_Header_Page", currentPage + 1));
    const bool isLast = currentPage == PageCount - 1;
    nextButton->Caption->SetText(Key(isLast ? "_NewEditProfilefinishedbutton_" : "_NewEditProfilenext_"));
    RefreshNext();
}

void NewEditProfileScript::ChangePage(int direction) {
    GlobalSoundManager::PlayButtonSound(direction > 0);
    const int page = currentPage + direction;
    // The name is checked on the way forward from its page, so coming back from page 2 is not held
    // up. The tests for both ends stand before OpenPage, which uses the number as an index.
    if (page == 1 && direction > 0 && IsNameTaken(ChosenName())) {
        AskForAnotherName();
    } else if (page < 0) {
        Exit(false);
    } else if (page == PageCount) {
        AttemptUpdate();
    } else {
        OpenPage(page);
    }
}

void NewEditProfileScript::UpdateNameInputField(const std::string& typed) {
    nameField->SetText(FormatProfileName(typed));
    RefreshNext();
}

void NewEditProfileScript::RefreshNext() {
    // Name and birthday are required; the later pages can be left without an answer.
    nextButton->IsInteractable = currentPage > 0 || (!nameField->GetText().empty() && answers.Birthday);
}

void NewEditProfileScript::ShortenForm() {
    GlobalSoundManager::PlayButtonSound(true);
    PageStack& stack = *Object().GetAbove<PageStack>();
    // A birthday that was not touched is passed on as nothing, which keeps it apart from a new
    // one.
    const auto newBirthday = answers.Birthday != before.Birthday ? answers.Birthday : std::nullopt;
    // Slot, name and birthday are copied beforehand, because Close takes this page and its name
    // field away before build runs.
    const auto build = [slot = editProfileIndex, name = nameField->GetText(), newBirthday,
                        &children = profileSelectMain](Box& page) {
        page.Put<EditProfileWindow>(Fill(), slot, children, name, newBirthday);
    };
    stack.Close();
    stack.OpenOver(build);
}

std::string NewEditProfileScript::ChosenName() const {
    const std::string& typed = nameField->GetText();
    // An untouched name goes back exactly as stored, even if formatting would alter it; otherwise
    // merely confirming the form could rename the child.
    return Slot().Alive && typed == Slot().displayName ? typed : FormatProfileName(typed);
}

// A sibling for whom this phone has no place counts, too: under one name, they would become one.
bool NewEditProfileScript::IsNameTaken(const std::string& name) const {
    const bool isOnPhone = std::ranges::any_of(GameData::Instance()->Profiles, [&](const BrusherProfile& other) {
        return &other != &Slot() && other.Alive && IsSameName(other.displayName, name);
    });
    // The account may list this child under its present name or one sent earlier from this form,
    // and neither counts as a sibling. A new child is checked against the phone alone.
    const bool isOwn = IsSameName(Slot().displayName, name) || std::ranges::count(knownNames, name) > 0;
    if (isOnPhone || isOwn || !Slot().Alive) return isOnPhone;
    return std::ranges::any_of(UserAccount::Instance()->GetProfileInfo(),
                               [&name](const ProfileInfo& other) { return IsSameName(other.name, name); });
}

void NewEditProfileScript::AttemptUpdate() {
    const std::string name = ChosenName();
    if (IsNameTaken(name)) return AskForAnotherName();  // another phone may have given it to a sibling
    // Has to be copied before the comparison below, or a changed gender would go unnoticed.
    answers.Gender = gender.empty() ? ProfileAnswers::NoGender : gender.front();
    BrusherProfile& child = Slot();
    const bool hasChanged =
        !child.Alive || Record() == nullptr || answers != before || !IsSameName(name, child.displayName);
    // The avatar is not among the answers compared above, so a new one alone is saved on the phone
    // without a request to change the child.
    if (!hasChanged) {
        const bool hasNewAvatar = child.avatarIndex != avatarChoice->GetAvatar();
        child.avatarIndex = avatarChoice->GetAvatar();
        GameData::Instance()->SAVE();
        Exit(hasNewAvatar);
        return;
    }
    // Going from Ada to Eva sends Eva with Ada in the list of known names. Eva joins the list
    // after the request is made, so if that fails and Ida is tried next, the list holds both
    // earlier names.
    if (child.Alive) knownNames.push_back(child.displayName);
    std::erase(knownNames, name);
    LoadingOverlay::Show();
    MolarixAPIHandler::Instance()->EditProfile(name, answers.ToRequest(knownNames),
                                               Receiver(this, &NewEditProfileScript::EditProfileResult));
    knownNames.push_back(name);
}

void NewEditProfileScript::AskForAnotherName() {
    GlobalUIController::ShowErrorMessage(Text("_NewEditProfile_Error_ExistingProfileName"),
                                         Receiver(this, &NewEditProfileScript::RenameConflictAlerted));
}

void NewEditProfileScript::RenameConflictAlerted(PopupAnswer /*answer*/) {
    OpenPage(0);
    nameField->Focus();
}

// What the child has reached stays with it, whatever its name is now.
void NewEditProfileScript::EditProfileResult(const Reply<std::vector<ProfileInfo>>& reply) {
    LoadingOverlay::Hide();
    // The form stays open with its answers, so another attempt can follow.
    if (!reply.Value()) {
        GlobalSoundManager::PlayButtonSound(false);
        GlobalUIController::ShowServerFailedResponseError("");
        return;
    }
    UserAccount& account = *UserAccount::Instance();
    BrusherProfile& child = Slot();
    // The name and the active profile are settled while the slot still carries the old name, as
    // both are compared with it; TakeName has to come later.
    const std::string name = ChosenName();
    if (child.Alive && account.GetActiveProfile() == child.displayName) account.SetActiveProfile(name);
    account.ProfileInfoResponse(reply);
    ProfileSync::Instance()->TakeName(child, name);
    child.avatarIndex = avatarChoice->GetAvatar();
    if (answers.Birthday) child.dateofbirth = Format().Date(*answers.Birthday);
    GameData::Instance()->SAVE();
    Exit(true);
}

// syncs is true after an accepted answer or a new avatar; going back from the first page or
// confirming without a change asks for nothing.
void NewEditProfileScript::Exit(bool syncs) {
    Object().GetAbove<PageStack>()->Close();
    if (syncs) profileSelectMain.SyncAndRefreshProfiles();
}

}  // namespace App
