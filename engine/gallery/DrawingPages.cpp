/*
 * Builds gallery pages that show the app's drawings folder by folder in a scrolling list. Each
 * Build function only names its folders; PutDrawings lists their pictures, finds the steps that
 * make up a move, and has PutDrawing make one cell for each move or single picture. This relies on
 * the steps of a move standing next to each other in the listing.
 */
#include <fmt/format.h>

#include <algorithm>
#include <cctype>
#include <initializer_list>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/gallery/Pages.h"
#include "engine/gallery/Samples.h"
#include "engine/graphics/Pictures.h"
#include "engine/motion/SpriteSequence.h"
#include "engine/storage/Resources.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Stack.h"

// The pictures that were drawn for the app, one page for what belongs together.
namespace Engine {

namespace {

constexpr std::size_t FramesOfAMove = 8;

// "nubo/walk-3" is a step of "nubo/walk".
std::string_view MoveOf(std::string_view name) {
    const std::size_t dash = name.rfind('-');
    // One digit must follow the last dash: "nubo/walk-3" has 11 characters and its dash at 9, so
    // it is a step, while "walk-12" is none. The result points into the name and must not outlive
    // it.
    const bool isStep = dash != std::string_view::npos && dash + 2 == name.size() && std::isdigit(name.back()) != 0;
    return isStep ? name.substr(0, dash) : std::string_view();
}

// Takes one picture or all steps of a move, never an empty span, as the first name is read at
// once.
void PutDrawing(Ground ground, std::span<const std::string> names) {
    Box& cell = ground.Put<Box>(At(Anchor::TopLeft, {}, {210, 250}));
    // A move is labelled without its step, "nubo/walk-1" as "walk"; a single picture keeps its
    // number. Without a slash, npos + 1 is 0 and the whole name stays.
    const std::string_view name = names.size() > 1 ? MoveOf(names.front()) : std::string_view(names.front());
    cell.Put<Label>(Along(Anchor::Bottom, 40), std::string(name.substr(name.rfind('/') + 1)), Texts::Centered)
        .FitBetween(12, 24);
    Image& image = cell.Put<Image>(Fill({.Bottom = 46}), GetPicture(names.front()));
    image.KeepsAspect = true;
    if (names.size() == 1) return;
    SpriteSequence& move = image.Object().Add<SpriteSequence>();
    for (const std::string& step : names) move.Sprites.push_back(GetPicture(step));
    // Holds the image by reference, which works because the sequence is added to that image's own
    // object.
    move.Show = [&image](const Sprite& sprite) { image.Sprite = sprite; };
}

void PutDrawings(Box& page, std::initializer_list<std::string_view> folders) {
    ScrollView& list = page.Put<ScrollView>(Fill());
    list.Content().Object().Add<Stack>(Stack::Way::Rows, 20.0f, 10.0f).FitsContent = true;
    for (const std::string_view folder : folders) {
        std::vector<std::string> names = Resources::Current().List(fmt::format("pictures/{}", folder), ".svg");
        for (std::string& name : names) name.erase(0, std::string_view("pictures/").size());
        for (std::span<const std::string> rest = names; !rest.empty();) {
            const std::string_view move = MoveOf(rest.front());
            // Finds where the run of the same move ends. Pictures that are no steps share the
            // empty move and form a run too, hence the check for an empty one below.
            const auto end = std::ranges::find_if(rest, [&](const auto& name) { return MoveOf(name) != move; });
            const auto steps = static_cast<std::size_t>(end - rest.begin());
            // With five steps instead of eight, the first is shown as a still and the loop returns
            // with four, until each has its own cell. At least one is taken each time, so the loop
            // ends.
            const std::size_t shown = !move.empty() && steps == FramesOfAMove ? steps : 1;
            PutDrawing(list.Content(), rest.first(shown));
            rest = rest.subspan(shown);
        }
    }
}

}  // namespace

void BuildSigns(Box& page, GameObject& /*world*/) {
    PutDrawings(page, {"icons", "settings", "tabs", "apps"});
}

// Each folder is listed by itself, so steps spread over two listings are not joined into one move.
void BuildNubo(Box& page, GameObject& /*world*/) {
    PutDrawings(page, {"nubo", "nubo-moves", "brand", "brand-adult", "home", "splash"});
}

void BuildChildren(Box& page, GameObject& /*world*/) {
    PutDrawings(page, {"avatars", "profiles", "children", "quiz"});
}

void BuildCreatures(Box& page, GameObject& /*world*/) {
    PutDrawings(page, {"teeth", "bacteria", "animals", "vehicles"});
}

void BuildBrushes(Box& page, GameObject& /*world*/) {
    PutDrawings(page, {"brushes", "connect", "manual", "parents"});
}

void BuildGrounds(Box& page, GameObject& /*world*/) {
    PutDrawings(page, {"backgrounds", "grounds"});
}

void BuildGames(Box& page, GameObject& /*world*/) {
    PutDrawings(page, {"tiles", "tutorials", "block", "mix", "runner", "map", "music"});
}

void BuildMoreGames(Box& page, GameObject& /*world*/) {
    PutDrawings(page, {"coach", "frog", "football", "figure"});
}

// The dashes in these folder names make no move, since MoveOf wants a single digit at the very
// end.
void BuildRace(Box& page, GameObject& /*world*/) {
    PutDrawings(page, {"race", "race-cars", "race-garage", "race-tracks"});
}

void BuildPet(Box& page, GameObject& /*world*/) {
    PutDrawings(page, {"pet", "pet-items"});
}

void BuildRewards(Box& page, GameObject& /*world*/) {
    PutDrawings(page, {"rewards", "statistics", "jigsaws"});
}

}  // namespace Engine
