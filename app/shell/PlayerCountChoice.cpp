/*
 * Puts two cards side by side, 100 apart, and raises Chosen with 1 or 2 when one is clicked, after
 * the sound. The component itself keeps no choice.
 */
#include "app/shell/PlayerCountChoice.h"

#include "app/shell/GlobalSoundManager.h"
#include "engine/graphics/Pictures.h"
#include "engine/ui/Look.h"
#include "engine/ui/SameSize.h"

namespace App {

void PlayerCountChoice::OnCreated() {
    SameSize texts;
    for (const int players : {1, 2}) {
        const bool isOne = players == 1;
        Button& button = PutButton(*this, At(Anchor::Center, {isOne ? -330.0f : 330.0f, -70}, {560, 560}), Wording(),
                                   isOne ? Palette::Leaf : Palette::Sun);
        button.Object().Name = isOne ? "One player" : "Two players";
        Image& picture = button.Put<Image>(Fill({.Left = 80, .Bottom = 160, .Right = 80, .Top = 50}),
                                           GetPicture(isOne ? "players/one" : "players/two"));
        picture.KeepsAspect = true;
        // The picture lies on the button and would otherwise take the touches meant for it.
        picture.CatchesTouches = false;
        // Both labels go through one SameSize, so they match in size.
        texts.Fit(button.Put<Label>(Along(Anchor::Bottom, 120, 30), isOne ? one : two, Texts::Title), 36, 60);
        button.Clicked.Add(this, [this, players] {
            GlobalSoundManager::PlayButtonSound(true);
            Chosen.Raise(players);
        });
    }
}

}  // namespace App
