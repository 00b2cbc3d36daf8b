/*
 * Builds a dimmed panel with a picture, a sentence and a start button once, then fills it anew for
 * the game at hand. Show looks up the sentence by the game's index without a check, so Has must
 * have said yes first. The button hides the popup and then raises Closed.
 */
#include "app/session/GameTutorialPopup.h"

#include <array>

#include "app/shell/GamePicture.h"
#include "app/shell/SoundManager.h"
#include "engine/motion/Tween.h"

namespace App {

namespace {

// The place in this list is the game's index: a new key goes where its game stands, and a mini
// game with index 8 has no tutorial.
constexpr std::array TextKeys{"_GameTutorial_Blocks",   "_GameTutorial_Bars",  "_GameTutorial_Runner",
                              "_GameTutorial_Lines",    "_GameTutorial_Music", "_GameTutorial_Coach",
                              "_GameTutorial_Football", "_GameTutorial_Frog"};

}  // namespace

bool GameTutorialPopup::Has(AppState game) {
    return IsMiniGame(game) && GameIndex(game) < static_cast<int>(TextKeys.size());
}

void GameTutorialPopup::OnCreated() {
    Put<Image>(Fill(), Palette::Ink.WithAlpha(0.5f));
    panel = &PutPanel(*this, At(Anchor::Center, {0, 0}, {820, 1080}));
    picture = &panel->Put<Image>(At(Anchor::Top, {0, -60}, {520, 520}));
    text = &panel->Put<Label>(At(Anchor::Center, {0, -190}, {700, 260}), Wording(), Texts::Heading);
    text->FitBetween(30, Texts::Heading.Size);
    PutButton(*panel, At(Anchor::Bottom, {0, 60}, {460, 140}), Key("_GameTutorial_Start"))
        .Clicked.Add(this, &GameTutorialPopup::Close);
}

void GameTutorialPopup::Show(AppState game) {
    picture->Sprite = GetGamePicture(game);
    text->SetText(Key(TextKeys[static_cast<std::size_t>(GameIndex(game))]));
    Object().SetActive(true);
    panel->Object().Transform.SetScale(0.7f);
    Tween::Scale(panel->Object(), 1, 0.35f).SetCurve(Curve::OutBack);
}

void GameTutorialPopup::Close() {
    SoundManager::PlayButtonSound(true);
    Object().SetActive(false);
    // Raised last, so that a listener that shows the popup again is not undone by the hiding.
    Closed.Raise();
}

}  // namespace App
