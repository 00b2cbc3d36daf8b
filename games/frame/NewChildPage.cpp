/*
 * Lets a new child be put together on one page and hands it to the ChildStore at the end. The page
 * owns the child until then: typing and the game's own choices change it directly, and DrawFace
 * shows the result each time. Both ways out, Leave and Done, end in Finished, but only Done checks
 * the entries, stores the child and starts the sync.
 */
#include "games/frame/NewChildPage.h"

#include <algorithm>

#include "app/account/UserAccount.h"
#include "app/shell/GlobalSoundManager.h"
#include "app/shell/GlobalUIController.h"
#include "app/shell/Names.h"
#include "app/shell/UIAnimator.h"
#include "engine/graphics/Pictures.h"
#include "engine/ui/BackKey.h"
#include "engine/ui/Sender.h"
#include "games/frame/ChildFace.h"
#include "games/frame/ChildSync.h"
#include "games/frame/WorldGame.h"

namespace App {

namespace {

// Looks through the children in the store and the profiles of the account, as a name may be known
// to just one of them.
bool IsTaken(const std::string& name) {
    const ChildStore& store = *ChildStore::Instance();
    for (int slot = 0; slot < store.Count(); ++slot) {
        if (IsSameName(store.Get(slot).GetDisplayName(), name)) return true;
    }
    return std::ranges::any_of(UserAccount::Instance()->GetProfileInfo(),
                               [&name](const ProfileInfo& child) { return IsSameName(child.name, name); });
}

}  // namespace

void NewChildPage::OnCreated() {
    const auto& putChoices = WorldGame::Instance()->GetParts().Look.PutChoices;
    const bool isWide = GetBox().GetSize().X > GetBox().GetSize().Y;
    // Upright, the choices lie below the rest; lying down, beside it.
    const bool hasChoices = bool(putChoices);
    // Position and size as shares of the panel, counted from the bottom: upright, the person gets
    // the upper 0.55 and the choices the 0.45 below.
    const Rect who = !hasChoices ? Rect{{0, 0}, {1, 1}}
                     : isWide    ? Rect{{0, 0}, {0.5f, 1}}
                                 : Rect{{0, 0.45f}, {1, 0.55f}};
    // Upright and without choices, the panel grows no higher than 940: on a page 1600 high, 620
    // stay free below and 40 above.
    const float below = hasChoices || isWide ? 200 : std::max(200.0f, GetBox().GetSize().Y - 980);
    Image& panel = PutPanel(*this, Fill({.Left = 30, .Bottom = below, .Right = 30, .Top = 40}));
    Box& person = panel.Put<Box>(Part(who, 30));

    // Of the height, 320 are kept for the fields, which take 290 and a gap of 20. A person box 900
    // wide and 700 high gets a circle of 380.
    const float side = std::min({person.GetSize().Y - 320, person.GetSize().X, 560.0f});
    circle = &person.Put<Box>(At(Anchor::Top, {}, {side, side}));
    circle->Put<Image>(Fill(), Shapes::Circle(), Palette::Sky);
    Box& fields = person.Put<Box>(At(Anchor::Top, {0, -side - 20}, {std::min(person.GetSize().X, 800.0f), 290}));
    name = &PutInputField(fields, Along(Anchor::Top, 135), Key("_GenericText_Name"));
    name->MostCharacters = LongestName;
    name->Changed.Add(this, [this](const std::string& typed) {
        // The field is formatted first and then read back, so the child gets the name just as it
        // is shown.
        name->SetText(FormatProfileName(typed));
        child->Name = name->GetText();
        DrawFace();  // who has chosen none gets one that goes with the name
    });
    age =
        &PutInputField(fields, Along(Anchor::Bottom, 135), Key("_ProfileMenu_Edit_EnterAge"), InputField::Kind::Number);
    age->MostCharacters = 2;
    if (hasChoices) {
        const Rect rest = isWide ? Rect{{0.5f, 0}, {0.5f, 1}} : Rect{{0, 0}, {1, 0.45f}};
        // The game changes this very child, so it must stay the same object for as long as the
        // choices can be used.
        putChoices(panel.Put<Box>(Part(rest, 30)), *child, [this] {
            hasNewLook = true;
            DrawFace();
        });
    }
    DrawFace();

    Button& back = PutIconButton(*this, At(Anchor::BottomLeft, {40, 40}, {130, 130}), GetPicture("icons/back"));
    back.Object().Name = "Back";
    back.Clicked.Add(this, &NewChildPage::Leave);
    Object().Add<BackKey>().Pressed.Add(this, &NewChildPage::Leave);
    PutSender(*this, At(Anchor::BottomRight, {-40, 40}, {460, 130}), Key("_NewEditProfilefinishedbutton_"))
        .Clicked.Add(this, &NewChildPage::Done);
}

void NewChildPage::DrawFace() {
    // The face is built anew each time; the old one would stay beneath it. At the first call there
    // is none.
    if (face) face->Destroy();
    Box& box = circle->Put<Box>(Fill(16));
    face = box.Object();
    PutChildFace(box, *child);
}

void NewChildPage::Leave() {
    GlobalSoundManager::PlayButtonSound(false);
    // With neither a name nor a new look there is nothing to keep, so no question is asked.
    if (name->GetText().empty() && !hasNewLook) return Finished.Raise();
    GlobalUIController::ShowConfirmationMessage(Key("_SAVECHANGES"), Receiver(this, &NewChildPage::Answer),
                                                Key("_GenericText_Yes"), Key("_GenericText_No"));
}

void NewChildPage::Answer(PopupAnswer answer) {
    // Goes through the same checks as the button, so the page stays open when an entry is refused.
    if (answer == PopupAnswer::Confirm) Done();
    if (answer == PopupAnswer::Cancel) Finished.Raise();
}

void NewChildPage::Done() {
    // An age that is empty or no number becomes 0 and is refused below like one that is too small.
    const int years = ToNumber<int>(age->GetText()).value_or(0);
    if (name->GetText().empty()) return Refuse(*name, Key("_GenericText_Name"));
    if (years < 1) return Refuse(*age, Key("_ProfileMenu_Edit_EnterAge"));
    if (IsTaken(name->GetText())) return Refuse(*name, Key("_NAMETAKEN"));
    GlobalSoundManager::PlayButtonSound(true);
    child->Name = name->GetText();
    child->Age = years;
    ChildStore& store = *ChildStore::Instance();
    // The child is gone from the page after this, so nothing from here on may draw its face or
    // change it. It has to be in the store before the save and the sync.
    store.Add(std::move(child));
    store.SAVE();
    ChildSync::Instance()->SyncAllProfiles();
    Finished.Raise();
}

// Says what is wrong where it has to be typed.
void NewChildPage::Refuse(InputField& field, Wording reason) {
    GlobalSoundManager::PlayButtonSound(false);
    // The reason stands in the placeholder, which needs an empty field to be seen.
    field.SetText("");
    field.SetPlaceholder(std::move(reason));
    field.Focus();
    UIAnimator::Shake(field.GetBox(), {1, 0}, 0.5f, 10, 25);
}

}  // namespace App
