/*
 * Fills a page with drifting pieces, bubbles, drops or flakes, that are made once and used again.
 * OnCreated scatters them over the page; each fixed step moves them and puts those that have left
 * at one edge back beyond the other. Place holds the reckoned position of a piece, which its box
 * may follow only every few steps.
 */
#include "app/shell/Weather.h"

#include <algorithm>

#include "engine/core/Loop.h"
#include "engine/graphics/Watched.h"
#include "engine/ui/Look.h"
#include "engine/ui/Mask.h"

namespace App {

namespace {

// Speeds are in units for each step of 0.02 s, upwards.
struct WeatherLook {
    int Fewest;
    int Most;
    float Size;
    float Slowest;
    float Fastest;
    float Alpha;
    int StepsOfAMove;
};

const WeatherLook& LookOf(Weather::Kind kind) {
    // Picked by the number of the kind, so the rows must keep the order of Weather::Kind.
    static constexpr WeatherLook Looks[] = {
        {50, 79, 80, 2, 2, 0.5f, 1},
        {70, 99, 25, -50, -0.2f, 0.9f, 1},
        // A flake falls by a pixel of the usual window meanwhile, and each time the whole page is drawn anew.
        {30, 59, 25, -1, -0.2f, 0.9f, 3},
    };
    return Looks[static_cast<std::size_t>(kind)];
}

}  // namespace

float Weather::RandomX() const {
    const float half = GetBox().GetSize().X / 2;
    return Loop::Current().GetRandom().Range(-half, half);
}

void Weather::OnCreated() {
    const WeatherLook& look = LookOf(kind);
    Random& random = Loop::Current().GetRandom();
    Object().Add<Mask>();
    // Put before the pieces, and invisible at first; OnFixedStep darkens it.
    if (kind == Kind::Rain) {
        clouds = &Put<Image>(Fill(), Palette::Ink.WithAlpha(0));
        clouds->CatchesTouches = false;
    }
    const float height = GetBox().GetSize().Y;
    for (int count = random.Range(look.Fewest, look.Most + 1); count > 0; --count) {
        const Vector2 size(kind == Kind::Rain ? look.Size * 0.3f : look.Size, look.Size);
        Image& piece = Put<Image>(At(Anchor::Center, {RandomX(), random.Range(-height / 2, height / 2)}, size),
                                  kind == Kind::Bubbles ? Shapes::Frame(look.Size / 2, 6) : Shapes::Circle(),
                                  Palette::Paper.WithAlpha(look.Alpha));
        piece.CatchesTouches = false;
        pieces.push_back({&piece, piece.GetBox().GetPosition()});
    }
    // The others are all there from the start, while rain begins drop by drop.
    if (kind != Kind::Rain) shownCount = static_cast<float>(pieces.size());
}

void Weather::OnFixedStep() {
    const WeatherLook& look = LookOf(kind);
    Random& random = Loop::Current().GetRandom();
    if (kind == Kind::Rain) {
        constexpr float CloudsAlpha = 0.3f;
        constexpr float CloudSeconds = 3;
        constexpr float SecondsForADrop = 0.01f;
        clouds->Tint.A = std::min(clouds->Tint.A + FixedSeconds() * CloudsAlpha / CloudSeconds, CloudsAlpha);
        // A hundred more drops a second, two in a step of 0.02 s, until all are shown.
        shownCount = std::min(shownCount + FixedSeconds() / SecondsForADrop, static_cast<float>(pieces.size()));
    }
    // A whole piece beyond the edge: on a page 1000 high, 525 for a size of 25. So a piece is out
    // of sight before it changes sides.
    const float end = GetBox().GetSize().Y / 2 + look.Size;
    // Only the box waits for this step; the place changes in between as well, so no distance is
    // lost.
    const bool isMoving = ++steps % look.StepsOfAMove == 0;
    const bool isEnding = kind == Kind::Snow && !IsWatched();
    for (std::size_t i = 0; i < pieces.size(); ++i) {
        auto& [shown, place] = pieces[i];
        shown->Object().SetActive(static_cast<float>(i) < shownCount);
        if (isEnding && place.Y >= end) continue;  // this one waits above the page until somebody is back
        place.Y += random.Range(look.Slowest, look.Fastest);
        // The sign of the fastest speed tells which way the kind moves, and so at which edge it
        // leaves.
        const bool isGone = look.Fastest > 0 ? place.Y > end : place.Y < -end;
        if (isGone) {
            // The random extra keeps pieces from coming back in a row. Snow that is ending spreads
            // over a longer way, from end to three times end, so that it starts again gradually.
            const float away = end + random.Range(0.0f, isEnding ? 2 * end : end / 2);
            place = {RandomX(), look.Fastest > 0 ? -away : away};
        }
        if (isMoving) shown->GetBox().SetPosition(place);
    }
}

}  // namespace App
