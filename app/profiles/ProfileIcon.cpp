/*
 * Draws one tile for a child or for a free slot and reports taps on it. OnCreated builds the parts
 * once and has to run before anything else, since the other methods change those parts through the
 * stored pointers. SetIcon and SetEmptyProfile then refill the tile, and may do so repeatedly.
 * They also set slot and isAlive, from which a tap later takes its intent and its number.
 */
#include "app/profiles/ProfileIcon.h"

#include <fmt/format.h>

#include "app/profiles/GameData.h"
#include "app/shell/CorporateColors.h"
#include "engine/graphics/Pictures.h"
#include "engine/ui/Look.h"

namespace App {

namespace {

// Without a score; ShowScore makes the plate 32 higher.
constexpr float PlateHeight = 92;

}  // namespace

void ProfileIcon::OnCreated() {
    const Vector2 size = GetBox().GetSize();
    // The plate needs room below the circle. A tile of 360 x 400 gets a circle of 340, which the
    // plate of 92 overlaps by 32.
    const float circle = std::min(size.X, size.Y - 60);
    Button& button = Put<Button>(Fill());
    // isAlive is read at the tap, so one handler serves the tile however often it is refilled.
    button.Clicked.Add(this, [this] { Answer(isAlive ? ProfileIntent::SELECT : ProfileIntent::CREATE); });

    const Ground middle(button.Put<Box>(At(Anchor::Top, {}, {circle, circle})));
    // The negative margin lets the halo stand out around the circle, by 17 for a circle of 340. It
    // is put first, to lie behind the paper.
    halo = &middle.Put<Image>(Fill(circle * -0.05f), Shapes::Circle());
    middle.Put<Image>(Fill(), Shapes::Circle(), Palette::Paper);
    ring = &middle.Put<Image>(Fill(circle * 0.04f), Shapes::Circle());
    avatar = &ring->Put<Image>(Fill(), Colors::White);
    const float width = circle * 1.1f;
    // Put before the plate, which therefore covers its lower edge.
    decoration = &button.Put<Image>(At(Anchor::Bottom, {0, PlateHeight - 8}, {width, width * 0.4f}));

    plate =
        &button.Put<Image>(At(Anchor::Bottom, {}, {std::min(size.X, circle * 1.1f), PlateHeight}), Shapes::Rounded(46));
    name =
        &plate->Put<Label>(Fill({.Left = 28, .Bottom = 8, .Right = 28, .Top = 8}), "", Texts::Heading, Palette::Paper);
    name->FitBetween(28, 48);
    score = &plate->Put<Label>(Along(Anchor::Bottom, 44, 8), "", Texts::Centered, Palette::Paper);
    score->FitBetween(28, 34);

    playerSign = &middle.Put<Image>(At(Anchor::TopRight, {}, {circle * 0.38f, circle * 0.38f}));
    playerNumber = &playerSign->Put<Label>(Fill(circle * 0.06f), "", Texts::Title, Palette::Paper);
    playerNumber->FitBetween(28, 72);

    deleteButton =
        &PutIconButton(button, At(Anchor::TopLeft, {-4, 4}, {104, 104}), GetPicture("icons/trash"), Palette::Berry);
    editButton =
        &PutIconButton(button, At(Anchor::TopRight, {4, 4}, {104, 104}), GetPicture("icons/pen"), Palette::Sun);
    deleteButton->Clicked.Add(this, [this] { Answer(ProfileIntent::DELETE); });
    editButton->Clicked.Add(this, [this] { Answer(ProfileIntent::EDIT); });
    ShowEditOptions(false);
    SetPlayer(0);
}

void ProfileIcon::Show(int from, const std::string& childName, Color colour, Color plateColour) {
    slot = from;
    isAlive = true;
    ring->Tint = colour;
    plate->Tint = plateColour;
    // SetEmptyProfile switches this off, and the same tile may have been empty before.
    name->Shorten();
    name->SetText(childName);
    // The two icons have no text, so the object's name is what tells the buttons of different
    // children apart.
    deleteButton->Object().Name = "Delete " + childName;
    editButton->Object().Name = "Edit " + childName;
    decoration->Sprite = GetPicture(fmt::format("profiles/decoration-{}", slot));
    decoration->Object().SetActive(true);
    ShowEditOptions(false);
}

// The slot must be a valid index into Profiles; it isn't checked here.
void ProfileIcon::SetIcon(int from) {
    const BrusherProfile& profile = GameData::Instance()->Profiles[static_cast<std::size_t>(from)];
    avatar->Sprite = AppSystem::GetProfileAvatar(profile.avatarIndex);
    Show(from, profile.displayName, profile.GetMainColour(), profile.GetNameTagColour());
}

void ProfileIcon::SetIcon(int from, const Child& child) {
    Show(from, child.Name, AppSystem::GetProfileColorFromIndex(child.Colour),
         AppSystem::GetProfileNameTagColorFromIndex(child.Colour));
    avatar->Object().SetActive(false);
    // A second call replaces the face instead of laying another one over it.
    if (face) face->Destroy();
    Box& circle = ring->Put<Box>(Fill());
    face = circle.Object();
    child.PutFace(circle);
    ShowScore(child.Score);
}

// Without one there is a line less on the plate.
void ProfileIcon::ShowScore(const std::string& text) {
    const bool hasScore = !text.empty();
    // With a score the plate is 124 high, the decoration moves up to 116, and the name keeps 50
    // free below it for the second line.
    const float height = hasScore ? PlateHeight + 32 : PlateHeight;
    plate->GetBox().SetSize({plate->GetBox().GetSize().X, height});
    decoration->GetBox().SetPosition({0, height - 8});  // grows from behind the plate
    name->GetBox().SetPlace(Fill({.Left = 28, .Bottom = hasScore ? 50.0f : 8.0f, .Right = 28, .Top = 8}));
    score->SetText(text);
}

// The signs differ in their shape too.
void ProfileIcon::SetPlayer(int player) {
    halo->Object().SetActive(player != 0);
    playerSign->Object().SetActive(player != 0);
    // Sign and number keep their old look while hidden; they are set anew before they can be seen
    // again. A number other than 0 and 1 gets the look of player 2.
    if (player == 0) return;
    const Color colour = player == 1 ? CorporateColors::brivonRed : CorporateColors::brivonBlue;
    halo->Tint = playerSign->Tint = colour;
    playerSign->Sprite = player == 1 ? Shapes::Circle() : Shapes::Of(Shapes::Icon::Star);
    playerNumber->SetText(std::to_string(player));
}

void ProfileIcon::SetEmptyProfile(int from) {
    slot = from;
    isAlive = false;
    ring->Tint = Palette::Paper;
    // What an earlier child may have left is undone from here on: its face, the hidden avatar, its
    // score and its mark.
    if (face) face->Destroy();
    avatar->Object().SetActive(true);
    avatar->Sprite = GetPicture("profiles/new");
    ShowScore("");
    SetPlayer(0);
    plate->Tint = AppSystem::GetProfileNameTagColorFromIndex(0);
    name->Shorten(false);
    name->SetText(Key("_MainMenu_SelectProfile_New"));
    decoration->Object().SetActive(false);
    ShowEditOptions(false);
}

// A free slot has nothing to edit or delete, so isAlive has the last word. Filling a tile hides
// both buttons, so they must be asked for after SetIcon, not before.
void ProfileIcon::ShowEditOptions(bool show) {
    deleteButton->Object().SetActive(show && isAlive);
    editButton->Object().SetActive(show && isAlive);
}

}  // namespace App
