/*
 * Builds the ground of a place and puts on it the things that a resource file lists for it. The
 * kind of a thing is looked up in one table, whose function adds the component that brings it to
 * life; the same table answers whether a kind is known. OnCreated does all this once, the ground
 * first, and SetLight may tint that ground afterwards, so it needs OnCreated to have run.
 */
#include "games/shooter/Scenery.h"

#include <algorithm>
#include <utility>

#include "engine/graphics/Pictures.h"
#include "engine/motion/SpriteSequence.h"
#include "engine/net/Json.h"
#include "engine/storage/Resources.h"
#include "games/shooter/Movers.h"

namespace App {

namespace {

// From back to front: the ground, what lies on it, and what flies over it.
constexpr int GroundOrder = -100;
constexpr int ThingOrder = -50;
constexpr int FlyingOrder = 195;

using Build = void (*)(GameObject& object, const Rect& area);

template <typename T>
void Add(GameObject& object, const Rect& /*area*/) {
    object.Add<T>();
}

void AddCrossing(GameObject& object, const Rect& area, SideToSide::Way way) {
    // Set here, so that callers can leave the area out of their braces.
    way.Area = area;
    object.Get<SpriteRenderer>()->OrderInLayer = FlyingOrder;
    object.Add<SideToSide>(way);
}

// They flap their wings in eight pictures, of which they show the first one.
void AddFlying(GameObject& object, const Rect& area) {
    // The name has to end in a one-digit number: a picture "x-0" becomes "x-", to which the
    // numbers of the eight pictures are added.
    std::string name = object.Get<SpriteRenderer>()->Sprite->Name;
    name.pop_back();
    SpriteSequence& flapping = object.Add<SpriteSequence>();
    flapping.Sprites = GetFrames(name, 8);
    flapping.Play();
    AddCrossing(object, area, {.MinJourney = 9, .MaxJourney = 15, .MinRest = 4, .MaxRest = 10, .IsStraight = false});
}

constexpr std::array<std::pair<std::string_view, Build>, 11> Kinds{{
    {"Light", Add<LittleLight>},
    {"Pop", Add<Sparkle>},
    {"Glow", Add<GlowingLight>},
    {"Smoke", Add<SmokePuff>},
    {"Colours", Add<ChangingColour>},
    {"Eyes", Add<BlinkingEyes>},
    {"Turn", Add<Turning>},
    {"Cross", [](GameObject& object, const Rect& area) { AddCrossing(object, area, {.MinRest = 5, .MaxRest = 14}); }},
    {"Bird", AddFlying},
    {"Cloud",
     [](GameObject& object, const Rect& area) {
         object.Get<SpriteRenderer>()->Tint.A = 0.6f;
         AddCrossing(object, area, {.MinJourney = 40, .MaxJourney = 70, .IsCloud = true, .StartsHere = true});
     }},
    {"Snow",
     [](GameObject& object, const Rect& area) {
         // Snow falls over the whole area, so the entry's own picture is hidden, and the position
         // and size that Put has just set are taken back.
         object.Get<SpriteRenderer>()->SetEnabled(false);
         object.Transform = {};
         object.Add<Snowfall>(area);
     }},
}};

}  // namespace

JSON_RECORD(Scenery::Thing, Kind, Picture, X, Y, Size, Color)

Scenery::Places Scenery::ReadPlaces() {
    // A missing or unreadable list gives an empty map, and a place then has its ground alone.
    const std::optional<std::string> text = Resources::Current().ReadText("pictures/shooter/places");
    return text ? FromJson<Places>(*text).value_or(Places()) : Places();
}

bool Scenery::Knows(std::string_view kind) {
    return std::ranges::find(Kinds, kind, &std::pair<std::string_view, Build>::first) != Kinds.end();
}

void Scenery::OnCreated() {
    ground = &Object().AddChild("Ground").Add<SpriteRenderer>(GetPicture(place));
    ground->OrderInLayer = GroundOrder;
    // The height decides and the width follows: a picture 9.6 units high gets scale 2 in an area
    // 19.2 high.
    ground->Object().Transform.SetScale(area.Size.Y / ground->Sprite.Size().Y);
    const Places places = ReadPlaces();
    const auto found = places.find(place);
    if (found == places.end()) return;
    for (const Thing& thing : found->second) Put(thing);
}

void Scenery::Put(const Thing& thing) {
    const auto kind = std::ranges::find(Kinds, thing.Kind, &std::pair<std::string_view, Build>::first);
    // Checked before the child is made, so that an unknown kind leaves no empty object behind.
    if (kind == Kinds.end()) return;
    GameObject& object = Object().AddChild(thing.Kind);
    object.Transform.Position = {thing.X, thing.Y, 0};
    object.Transform.SetScale(thing.Size);
    SpriteRenderer& picture = object.Add<SpriteRenderer>(GetPicture(thing.Picture));
    // White leaves the picture's own colours as they are.
    picture.Tint = Color::Parse(thing.Color).value_or(Colors::White);
    picture.OrderInLayer = ThingOrder;
    // Comes last, because these functions need the renderer and change what was set above: a cloud
    // its alpha, a flyer its order, snow its transform.
    kind->second(object, area);
}

}  // namespace App
