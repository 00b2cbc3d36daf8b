/*
 * Builds the tile of one game and keeps its picture, badge, progress bar and delete button in step
 * with the state of its download. OnCreated puts all the parts once, and later calls only show,
 * hide or tint them. The owner reports downloads through SetDownloadStatus and
 * ShowDownloadProgress and permits deletion through AllowDelete. Touches set a few flags, OnFrame
 * measures how long a press lasts, and Tap uses the result to tell a hold from a wish to play.
 */
#include "app/menu/GameSelectionButton.h"

#include <algorithm>

#include "app/menu/GameLaunch.h"
#include "app/shell/AppScenes.h"
#include "app/shell/GGame_AssetLoader.h"
#include "app/shell/Game.h"
#include "app/shell/GamePicture.h"
#include "engine/core/EnumName.h"
#include "engine/graphics/Pictures.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Look.h"
#include "engine/ui/SameSize.h"

namespace App {

namespace {

constexpr float HoldSeconds = 0.5f;  // more than a child's slow tap

struct Difficulty {
    const char* Text;
    Color Colour;
};

Difficulty DifficultyOf(AppState game) {
    switch (AppScenes::Current().GetGame(game).Difficulty) {
        case DifficultyLevel::MEDIUM:
            return {"_DIFFICULTY_MEDIUM", Palette::Sun};
        case DifficultyLevel::HARD:
            return {"_DIFFICULTY_HARD", Palette::Berry};
        // This also takes in DifficultyLevel::NONE, so such a game gets the same plate as an easy
        // one.
        default:
            return {"_DIFFICULTY_EASY", Palette::Leaf};
    }
}

Wording NameOf(AppState game) {
    return Key(std::string(AppScenes::Current().GetGame(game).Name));
}

// A text on a coloured plate, with an outline like that of the pictures.
Image& PutPlate(Ground ground, const Place& at, Wording text, Color colour) {
    Image& plate = ground.Put<Image>(at, Shapes::Rounded(at.Size.Y / 2), colour);
    plate.CatchesTouches = false;
    // The label has to be the first child: ShowAsLater and SetDownloadStatus find the badge's text
    // with Child(0).
    plate.Put<Label>(Fill({.Left = 12, .Bottom = 4, .Right = 12, .Top = 4}), std::move(text), Texts::Centered)
        .FitBetween(28, 32);
    plate.Put<Image>(Fill(), Shapes::Frame(at.Size.Y / 2, 6), Palette::Ink).CatchesTouches = false;
    return plate;
}

}  // namespace

// The order of the parts counts: the card is built first, so the badge, the bar and its text lie
// over it. OnEnabled uses deleteButton, which gets its value here, so this must have run before.
void GameSelectionButton::OnCreated() {
    Object().Name = EnumName(game);
    button = &Put<Button>(Fill());
    if (isFeatured) {
        BuildFeatured();
    } else {
        BuildCard();
    }
    downloadIcon = &button->Put<Image>(At(Anchor::TopRight, {-16, -16}, {96, 96}), GetPicture("icons/download"));
    badge = &PutPlate(*button, At(Anchor::TopRight, {10, 10}, {190, 56}), "", Palette::Berry);
    bar = &PutProgressBar(*button, Part({{0, 0.24f}, {1, 0}}, {.Left = 30, .Bottom = -18, .Right = 30, .Top = -18}));
    // Above the bar; but on it where the name is in the middle.
    const float above = isFeatured ? -22 : 22;
    // Bottom and Top add up to -44 in both cases, so the text keeps its height and only moves: 22
    // and -66 on a card, -22 and -22 on a featured tile.
    barText =
        &button->Put<Label>(Part({{0, 0.24f}, {1, 0}}, {.Left = 30, .Bottom = above, .Right = 30, .Top = -44 - above}),
                            "", Texts::Centered, Palette::Paper);
    barText->Outline = 6;
    barText->FitBetween(28, Texts::Centered.Size);
    deleteButton =
        &PutIconButton(*this, At(Anchor::Center, {0, 30}, {150, 150}), GetPicture("icons/trash"), Palette::Berry);
    deleteButton->Clicked.Add(this, [this] { GGame_AssetLoader::Instance()->DeleteGameAssets(game); });

    button->Clicked.Add(this, &GameSelectionButton::Tap);
    button->Pressed.Add(this, [this] { BeginHold(); });
    // Letting go or sliding off stops the count but leaves isHeld alone, because Tap still has to
    // know that this press was a hold.
    button->Released.Add(this, [this] { isPressed = false; });
    button->Exited.Add(this, [this] { isPressed = false; });
    // The tile counts as downloaded until somebody reports otherwise. ShowAsLater must follow,
    // since this call would hide its badge and undo its pale tint.
    SetDownloadStatus(true, false);
    if (!AppScenes::Current().IsReady(game)) ShowAsLater();
}

void GameSelectionButton::BuildCard() {
    // Behind what is still pale.
    button->Put<Image>(Fill(8), Shapes::Rounded(48), Palette::Paper);
    card = &button->Put<Image>(Fill(), GetGamePicture(game));
    constexpr float twoLines = 90;
    // The name gets a fifth of the card, but at least 90 units: a card 300 high gives it 0.3, and
    // from 450 on the fifth is enough.
    const float share = std::max(0.2f, twoLines / GetBox().GetSize().Y);
    name = &button->Put<Label>(Part({{0, 0}, {1, share}}, {.Left = 24, .Bottom = 10, .Right = 24, .Top = 2}),
                               NameOf(game), Texts::Heading, Palette::Paper);
    name->Outline = 6;
    const Difficulty difficulty = DifficultyOf(game);
    PutPlate(*button, At(Anchor::TopLeft, {28, 12}, {184, 56}), Key(difficulty.Text), difficulty.Colour);
}

void GameSelectionButton::FitName(SameSize& names) {
    names.Fit(*name, 28, 44);
}

void GameSelectionButton::BuildFeatured() {
    button->Put<Image>(Fill(), Shapes::Rounded(48), Palette::Sun);
    button->Put<Image>(Fill(), Shapes::Frame(48, 8), Palette::Ink);
    // The picture is a square with a margin of 20 above and below. On a tile 320 high it is 280
    // wide, and the name begins at 330.
    const float side = GetBox().GetSize().Y - 40;
    card = &button->Put<Image>(At(Anchor::Left, {20, 0}, {side, side}), GetGamePicture(game));
    name = &button->Put<Label>(Fill({.Left = side + 50, .Bottom = 20, .Right = 30, .Top = 20}), NameOf(game),
                               Texts::Title);
    name->FitBetween(32, 72);
}

void GameSelectionButton::ShowAsLater() {
    card->Tint = Colors::White.WithAlpha(0.5f);
    badge->Tint = Palette::Plum;
    badge->Object().Child(0).Get<Label>()->SetText(Key("_GameMenu_Soon"));
    badge->Object().SetActive(true);
}

// Downloaded means full colour without signs. An update keeps the full colour but adds the icon
// and the badge, and a game not yet loaded is pale with the icon alone. The progress bar goes away
// in every case.
void GameSelectionButton::SetDownloadStatus(bool isDownloaded, bool isUpdate) {
    card->Tint = Colors::White.WithAlpha(isDownloaded || isUpdate ? 1 : 0.5f);
    downloadIcon->Object().SetActive(!isDownloaded);
    badge->Object().Child(0).Get<Label>()->SetText(Key("_MainMenu_GamesMenu_UpdateAvailable"));
    badge->Object().SetActive(!isDownloaded && isUpdate);
    ShowBar(false);
}

void GameSelectionButton::ShowDownloadProgress(float completion, const std::string& text) {
    // A full bar is never shown: at 1 the tile turns straight into a downloaded one.
    if (completion >= 1) {
        SetDownloadStatus(true, false);
        return;
    }
    ShowBar(true);
    bar->SetValue(completion);
    barText->SetText(text);
}

bool GameSelectionButton::IsProgressShown() const {
    return bar->Object().IsActiveItself();
}

// Taking the permission away also hides a delete button that is already there.
void GameSelectionButton::AllowDelete(bool allow) {
    allowDelete = allow && !isFeatured;
    if (!allowDelete) ShowDeleteButton(false);
}

void GameSelectionButton::ShowBar(bool show) {
    bar->Object().SetActive(show);
    barText->Object().SetActive(show);
}

// The click that ends a hold must not count, or it would hide the delete button again at once.
// While that button is there, a tap only puts it away, and during a download a tap does nothing.
void GameSelectionButton::Tap() {
    if (isHeld) return;
    if (deleteButton->Object().IsActive()) {
        ShowDeleteButton(false);
    } else if (!GGame_AssetLoader::Instance()->IsAtWork()) {
        SelectGame(game);
    }
}

void GameSelectionButton::BeginHold() {
    isPressed = true;
    isHeld = false;
    held = 0;
}

void GameSelectionButton::OnFrame() {
    if (!isPressed || !allowDelete || isHeld) return;
    held += FrameSeconds();
    if (held < HoldSeconds) return;
    // This stops the count above, so one press shakes the tile and shows the button only once.
    isHeld = true;
    Tween::ShakeScale(Object(), 0.1f, 0.5f, 8, 65);
    ShowDeleteButton(true);
}

void GameSelectionButton::ShowDeleteButton(bool show) {
    deleteButton->Object().SetActive(show);
}

}  // namespace App
