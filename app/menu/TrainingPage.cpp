/*
 * Lays out the introduction to the coach and waits for the user to begin. OnCreated builds the
 * button that OnStart and OnFrame use. A tap and the routine StartCoachGame both end in the same
 * SelectGame call.
 */
#include "app/menu/TrainingPage.h"

#include "app/menu/GameLaunch.h"
#include "app/menu/MenuTutorial.h"
#include "app/shell/Sdk.h"
#include "engine/core/Waits.h"
#include "engine/graphics/Pictures.h"
#include "engine/ui/Look.h"

namespace App {

namespace {

using Molarix::Mobile::UIKit::ConnectionState;

bool IsBrushReady() {
    return Sdk().GetConnectionState(1) == ConnectionState::Ready;
}

}  // namespace

void TrainingPage::OnCreated() {
    const float width = GetBox().GetSize().X;
    // Leaves 60 on each side: a width of 750 gives 630, and from 820 on it stays 700.
    const float side = std::min(width - 120, 700.0f);
    // On top, where the tip about the button covers no words.
    Image& panel = PutPanel(*this, Part({{0, 1}, {1, 0}}, {.Left = 60, .Bottom = -330, .Right = 60}));
    panel.Put<Label>(Fill(40), Key("_TrainingPage_IntroText"), Texts::Centered).FitBetween(28, 48);
    Put<Image>(At(Anchor::Top, {0, -370}, {side, side}), GetPicture("splash/coach")).KeepsAspect = true;
    startTrainingButton = &PutButton(*this, At(Anchor::Bottom, {0, 50}, {600, 170}), Key("_TrainingPage_Start"));
    startTrainingButton->Clicked.Add(this, [] { SelectGame(Coach, "Coach"); });
}

void TrainingPage::OnStart() {
    ShowMenuTutorial(MenuTutorial::Coach, startTrainingButton->GetBox());
    StartRoutine(StartCoachGame());
}

// Green as soon as the brush is ready.
void TrainingPage::OnFrame() {
    // The colour is only a hint; a tap selects the game in either state.
    SetColor(*startTrainingButton, IsBrushReady() ? Palette::Leaf : Palette::Stone);
}

Task<> TrainingPage::StartCoachGame() {
    // Waits before the first look, so the page stays for at least a second even if the motor is
    // already running.
    do {
        co_await GameTime(1s);
    } while (!IsBrushReady() || !Sdk().IsElectric(1) || !Sdk().IsMotorRunning(1));
    SelectGame(Coach, "Coach");
}

}  // namespace App
