#include "app/profiles/ProfileIcon.h"

#include <fmt/format.h>

#include "app/profiles/GameData.h"
#include "engine/graphics/Pictures.h"
#include "engine/ui/Look.h"

namespace App {

void ProfileIcon::OnCreated() {
    const Vector2 size = GetBox().GetSize();
    const float circle = std::min(size.X, size.Y - 60);
    Button& button = Put<Button>(Fill());
    button.Clicked.Add(this, [this] { Answer(isAlive ? ProfileIntent::SELECT : ProfileIntent::CREATE); });

    const Ground middle(button.Put<Box>(At(Anchor::Top, {}, {circle, circle})));
    middle.Put<Image>(Fill(), Shapes::Circle(), Palette::Paper);
    ring = &middle.Put<Image>(Fill(circle * 0.04f), Shapes::Circle());
    avatar = &ring->Put<Image>(Fill(), Colors::White);
    const float width = circle * 1.1f;
    decoration = &button.Put<Image>(At(Anchor::Bottom, {0, 84}, {width, width * 0.4f}));

    plate = &button.Put<Image>(At(Anchor::Bottom, {}, {std::min(size.X, circle * 1.1f), 92}), Shapes::Rounded(46));
    name =
        &plate->Put<Label>(Fill({.Left = 28, .Bottom = 8, .Right = 28, .Top = 8}), "", Texts::Heading, Palette::Paper);
    name->FitBetween(28, 48);

    deleteButton =
        &PutIconButton(*this, At(Anchor::TopLeft, {-4, 4}, {104, 104}), GetPicture("icons/trash"), Palette::Berry);
    editButton = &PutIconButton(*this, At(Anchor::TopRight, {4, 4}, {104, 104}), GetPicture("icons/pen"), Palette::Sun);
    deleteButton->Clicked.Add(this, [this] { Answer(ProfileIntent::DELETE); });
    editButton->Clicked.Add(this, [this] { Answer(ProfileIntent::EDIT); });
    ShowEditOptions(false);
}

void ProfileIcon::SetIcon(int from) {
    slot = from;
    isAlive = true;
    const BrusherProfile& profile = GameData::Instance()->Profiles[static_cast<std::size_t>(slot)];
    ring->Tint = profile.GetMainColour();
    avatar->Sprite = AppSystem::GetProfileAvatar(profile.avatarIndex);
    plate->Tint = profile.GetNameTagColour();
    name->SetText(profile.displayName);
    deleteButton->Object().Name = "Delete " + profile.displayName;
    editButton->Object().Name = "Edit " + profile.displayName;
    decoration->Sprite = GetPicture(fmt::format("profiles/decoration-{}", slot));
    decoration->Object().SetActive(true);
    ShowEditOptions(false);
}

void ProfileIcon::SetEmptyProfile(int from) {
    slot = from;
    isAlive = false;
    ring->Tint = Palette::Paper;
    avatar->Sprite = GetPicture("profiles/new");
    plate->Tint = AppSystem::GetProfileNameTagColorFromIndex(0);
    name->SetText(Key("_MainMenu_SelectProfile_New"));
    decoration->Object().SetActive(false);
    ShowEditOptions(false);
}

void ProfileIcon::ShowEditOptions(bool show) {
    deleteButton->Object().SetActive(show && isAlive);
    editButton->Object().SetActive(show && isAlive);
}

}  // namespace App
