/*
 * Fills the song chooser with a heading and one card for each song, and raises Chosen with the
 * number of the card that is pressed.
 */
#include "games/minigames/music/SongList.h"

#include <fmt/format.h>

#include "engine/graphics/Pictures.h"
#include "engine/ui/Look.h"
#include "engine/ui/Stack.h"

namespace App {

namespace {

constexpr Vector2 CardSize{360, 420};
constexpr float NameHeight = 110;

}  // namespace

void SongList::OnCreated() {
    Image& panel = PutPanel(GetBox(), Fill());
    panel.Put<Label>(Along(Anchor::Top, 150, 20), Key("_MusicGame_SongSelect_Header"), Texts::Title).FitBetween(40, 72);
    Box& cards = panel.Put<Box>(Fill({.Left = 20, .Bottom = 20, .Right = 20, .Top = 170}));
    for (int song = 0; song < SongCount; ++song) {
        // All cards are put at the same place; the Stack added after the loop arranges them.
        Button& card = cards.Put<Button>(At(Anchor::Top, {0, 0}, CardSize));
        card.Put<Image>(Fill({.Bottom = NameHeight}), GetPicture(fmt::format("music/song-{}", song + 1))).KeepsAspect =
            true;
        card.Put<Label>(Along(Anchor::Bottom, NameHeight), Key(fmt::format("_MusicGame_SongName_{}", song + 1)),
                        Texts::Heading)
            .FitBetween(30, 48);
        // Pictures and names count from 1, Chosen from 0: the first card shows song-1 and raises
        // 0.
        card.Clicked.Add(this, [this, song] { Chosen.Raise(song); });
    }
    cards.Object().Add<Stack>(Stack::Way::Rows, 30.0f);
}

}  // namespace App
