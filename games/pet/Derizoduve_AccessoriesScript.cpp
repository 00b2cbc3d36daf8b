/*
 * Builds the pet from pictures laid out by a table, and lets others change its clothes, dirt,
 * eyes, mouth and pose. OnCreated reads the table and puts the parts in drawing order; the other
 * methods work on the pointers it leaves, so they have to come after it. The phase, fixed at
 * construction, picks the folder of pictures, the size and the clothes that fit. Clothes go
 * through Wear, which turns an item type into a place in the clothes array.
 */
#include "games/pet/Derizoduve_AccessoriesScript.h"

#include <algorithm>

#include "engine/core/EnumName.h"
#include "engine/core/Text.h"
#include "engine/graphics/Pictures.h"
#include "engine/storage/Resources.h"
#include "games/pet/Derizoduve_PlayerData.h"
#include "games/pet/PetGrowth.h"

namespace App {

// Where a part lies on the page of the clothes, from its upper left corner, and around which point it turns.
struct PetPart {
    float x = 0;
    float y = 0;
    float pivotX = 0;
    float pivotY = 0;
};
JSON_RECORD(PetPart, x, y, pivotX, pivotY)

namespace {

constexpr Vector2 Page{260, 275};
// Ages and Sizes are both indexed by phase, without a check, so a phase must lie from 0 to 3 and
// both tables must grow together.
constexpr std::array Ages{"", "baby", "child", "grown"};
constexpr std::array Sizes{1.0f, 0.8f, 0.9f, 1.0f};

// In the order of the clothes: vest, hat, accessory.
constexpr std::array GrownAreas{itemType::clothing_vest, itemType::clothing_hat, itemType::clothing_accessory};
// Same order and length as GrownAreas: Wear uses the position found here as the index into
// clothes, and picks one of the two arrays as a single type.
constexpr std::array BabyAreas{itemType::clothing_babyclothes, itemType::clothing_babyhat,
                               itemType::clothing_babypacifier};

}  // namespace

float Derizoduve_AccessoriesScript::GetShare(int phase) {
    return Sizes[static_cast<std::size_t>(phase)];
}

bool Derizoduve_AccessoriesScript::IsBaby() const {
    return phase == PetGrowth::Baby;
}

// Whatever is put later lies further in front. The head has two boxes for that reason: ears and
// tuft are behind the body, the face is before it. The vest comes between body and face, and the
// hat after the accessory. Moving a Put changes what covers what.
void Derizoduve_AccessoriesScript::OnCreated() {
    age = Ages[static_cast<std::size_t>(phase)];
    using PartsOfAges = std::map<std::string, std::map<std::string, PetPart>>;
    const std::string text = Resources::Current().ReadText("pictures/pet/parts").value_or("");
    // An unreadable table becomes an empty one. at() then throws std::out_of_range, as it does for
    // a single age or part that is missing.
    const PartsOfAges places = FromJson<PartsOfAges>(text).value_or(PartsOfAges());
    const auto putPart = [this, &mine = places.at(age)](Box& ground, const std::string& name) -> Image& {
        return PutPart(ground, name, mine.at(name));
    };
    const float size = GetShare(phase);
    // Keeps the figure in the middle and on the ground: a share of 0.8 starts at x = 0.1 and y =
    // 0. App:: is needed because the member Part hides the function.
    Box& page = Put<Box>(App::Part({{(1 - size) / 2, 0}, {size, size}}));
    for (const char* name : {"wing-left", "wing-right", "tail"}) putPart(page, name);
    head[0] = &page.Put<Box>(Fill());
    for (const char* name : {"ear-left", "ear-right", "tuft"}) putPart(*head[0], name);
    for (const char* name : {"arm-left", "arm-right", "foot-left", "foot-right", "body"}) putPart(page, name);
    clothes[0] = &page.Put<Image>(Fill());
    head[1] = &page.Put<Box>(Fill());
    face = &head[1]->Put<Box>(Fill());
    putPart(*face, "cheeks");
    blush = &putPart(*face, "blush");
    eyes = &putPart(*face, "eyes-open");
    lips = &putPart(*face, "mouth-smile");
    mouth = &lips->GetBox();
    mouth->Object().Name = "Mouth";
    clothes[2] = &head[1]->Put<Image>(Fill());
    clothes[1] = &head[1]->Put<Image>(Fill());
    dirtStains = &page.Put<Image>(Fill(), GetPicture("pet/stains"), Color::Rgb(0x3c3a38));
    // Has to follow the last Put, since it reaches just the images that exist by now.
    for (Image* image : GetBox().Object().GetBelow<Image>()) image->CatchesTouches = false;
    for (Image* cloth : clothes) cloth->Object().SetActive(false);
    SetBlush(false);
    SetDirtDisplay(100);
}

// The table counts y downwards from the top, the box upwards from the bottom, so y is turned over.
// A picture of 52 by 55 at (26, 55) gets the size (0.2, 0.2) and the corner (0.1, 0.6). A pivot at
// (52, 110) becomes (0.5, 0), the middle of its lower edge. As shares of the page, these values
// fit a box of any size.
Image& Derizoduve_AccessoriesScript::PutPart(Box& ground, const std::string& name, const PetPart& part) {
    const Sprite sprite = GetPicture("pet/" + age + "/" + name);
    const Vector2 size = sprite->Part.Size / Page;
    const Vector2 corner{part.x / Page.X, 1 - part.y / Page.Y - size.Y};
    Place place = App::Part({corner, size});
    place.Pivot = (Vector2(part.pivotX / Page.X, 1 - part.pivotY / Page.Y) - corner) / size;
    Image& image = ground.Put<Image>(place, sprite);
    parts[name] = &image.GetBox();
    return image;
}

// The name must be one that PutPart has stored; an unknown one would dereference the end of the
// map. The eyes and the mouth keep their first names, "eyes-open" and "mouth-smile", whatever they
// show.
Box& Derizoduve_AccessoriesScript::Part(std::string_view name) const {
    return *parts.find(name)->second;
}

void Derizoduve_AccessoriesScript::ChangeClothesOnNubo() {
    for (const itemType type : IsBaby() ? BabyAreas : GrownAreas) {
        Wear(type, Derizoduve_PlayerData::Instance()->GetShown(type));
    }
}

void Derizoduve_AccessoriesScript::DisplayObj(const Derizoduve_itemDetails& item) {
    Wear(item.type, &item);
}

void Derizoduve_AccessoriesScript::HidePacifier() {
    if (IsBaby()) Wear(itemType::clothing_babypacifier, nullptr);
}

// A type that doesn't belong to this age is ignored, such as a grown pet's hat on a baby. No item,
// or one without a picture, empties the area.
void Derizoduve_AccessoriesScript::Wear(itemType type, const Derizoduve_itemDetails* item) {
    const auto& areas = IsBaby() ? BabyAreas : GrownAreas;
    const auto area = std::ranges::find(areas, type);
    if (area == areas.end()) return;
    Image& cloth = *clothes[static_cast<std::size_t>(area - areas.begin())];
    const bool isSomething = item != nullptr && !item->picture.empty();
    if (isSomething) cloth.Sprite = GetPicture(item->picture);
    cloth.Object().SetActive(isSomething);
    // Index 1 is the hat. Other clothes stop here, so that changing a vest doesn't bring back ears
    // that a hat hides.
    if (area != areas.begin() + 1) return;
    // Some hats have no room for ears.
    const bool hidesEars = isSomething && ToLower(item->name).ends_with("pajama hat");
    for (const char* ear : {"ear-left", "ear-right"}) Part(ear).Object().SetActive(!hidesEars);
}

void Derizoduve_AccessoriesScript::SetDirtDisplay(float hygiene) {
    // The stains don't fade in from nothing: at 46 they are gone, at 45 they start with an alpha
    // of 0.55, and at 0 they reach 1.
    dirtStains->Tint.A = hygiene <= 45 ? (100 - hygiene) / 100 : 0;
    dirtStains->Object().SetActive(dirtStains->Tint.A > 0);
}

void Derizoduve_AccessoriesScript::SetEyes(Eyes look) {
    // The enumerator's name is part of the picture's name, Glad giving "eyes-glad", so a new one
    // needs a picture for every age. SetMouth works the same way.
    eyes->Sprite = GetPicture("pet/" + age + "/eyes-" + ToLower(EnumName(look)));
}

void Derizoduve_AccessoriesScript::SetMouth(Mouth look) {
    lips->Sprite = GetPicture("pet/" + age + "/mouth-" + ToLower(EnumName(look)));
}

void Derizoduve_AccessoriesScript::SetBlush(bool isBlushing) {
    blush->Object().SetActive(isBlushing);
}

void Derizoduve_AccessoriesScript::SetLid(float closed) {
    // A closed lid keeps a tenth of the height, so a line remains visible; half closed gives 0.55.
    eyes->Object().Transform.Scale.Y = 1 - 0.9f * closed;
}

void Derizoduve_AccessoriesScript::SetHead(Vector2 offset, float angle) {
    // Both boxes move alike, or the ears behind the body would come loose from the face.
    for (Box* part : head) {
        part->SetPosition(offset);
        part->Object().Transform.SetAngle(angle);
    }
}

void Derizoduve_AccessoriesScript::SetFace(Vector2 offset) {
    // The face lies inside the front head box, so this offset adds to that of SetHead and leaves
    // hat and accessory where they are.
    face->SetPosition(offset);
}

}  // namespace App
