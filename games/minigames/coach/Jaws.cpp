/*
 * Draws the mouth from two sides and shows on it how far the cleaning has come. Each view is an
 * object of its own with a light and stains for each of its areas, and only one view is active at
 * a time. ShowArea chooses the lit area and sets bacteria on it, SetCompletion fades the stains
 * and marks bacteria as dying, and OnFrame plays all of it out. Lights and stains are found by
 * area name, and a name may occur in both views.
 */
#include "games/minigames/coach/Jaws.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "app/shell/CorporateColors.h"
#include "app/shell/SoundManager.h"
#include "engine/core/EnumName.h"
#include "engine/core/Loop.h"
#include "engine/graphics/Pictures.h"
#include "engine/motion/Tween.h"
#include "engine/storage/Resources.h"
#include "engine/ui/Palette.h"
#include "games/minigames/Playground.h"

namespace App {

namespace {

constexpr Color Light = CorporateColors::molarixPurple;
constexpr Color Stain = Color::Rgb(0xd7c796);
constexpr float GermSize = 1.05f;
// Includes the swelling, so the burst gets the second half.
constexpr float DyingSeconds = 0.9f;  // it swells, and bursts
constexpr float SwellingSeconds = 0.45f;
constexpr float FlashSeconds = 2;

constexpr int JawsOrder = -50;
constexpr int LightOrder = -40;
constexpr int StainsOrder = -30;
constexpr int GermOrder = 0;

// {250, -40} becomes {2.5, -0.4}.
Vector2 ToUnits(const std::vector<float>& place) {
    return Vector2(place[0], place[1]) / 100;
}

std::string NameOf(BrushArea area) {
    return std::string(EnumName(area));
}

}  // namespace

JawPlaces JawPlaces::Read() {
    return FromJson<JawPlaces>(Resources::Current().ReadText("pictures/coach/places").value()).value();
}

// The places stay in the member because PlaceOf looks them up later. Both views have to exist
// before ShowView, which switches each of them.
void Jaws::OnCreated() {
    places = JawPlaces::Read();
    PutView(0, "coach/front", places.front);
    PutView(1, "coach/back", places.back);
    ShowView(0);
}

void Jaws::PutView(int index, const char* picture, const std::map<std::string, AreaPlace>& own) {
    views[index] = &Object().AddChild(picture);
    const auto put = [&](const std::string& name, Vector2 at, int order) {
        return &AddPicture(*views[index], GetPicture(name), at, order);
    };
    put(picture, {}, JawsOrder);
    for (const auto& [name, place] : own) {
        Area& area = areas[index][name];
        area = {put(place.picture, ToUnits(place.at), LightOrder),
                put(place.picture + "-stains", ToUnits(place.at), StainsOrder)};
        area.Light->Tint = Light.WithAlpha(0);
        area.Stains->Tint = Stain;
    }
}

// The bacteria move along only if the lit area can be seen in this view too. Otherwise they stay
// with the view that is now hidden, and come back with it.
void Jaws::ShowView(int index) {
    view = index;
    for (int i = 0; i < 2; ++i) views[i]->SetActive(i == view);
    if (!areas[view].contains(lit)) return;
    for (const Germ& germ : germs) germ.Body->Object().SetParent(views[view]);
}

// Prefers the view that is shown, as an area may lie elsewhere in the other. An area that is in
// neither throws.
const AreaPlace& Jaws::PlaceOf(BrushArea area) const {
    const auto& own = view == 0 ? places.front : places.back;
    const auto found = own.find(NameOf(area));
    return found != own.end() ? found->second : (view == 0 ? places.back : places.front).at(NameOf(area));
}

void Jaws::ShowArea(BrushArea area, float cleanBefore) {
    lit = NameOf(area);
    flashing.clear();
    completion = cleanBefore;
    // The mouth turns only if it has to. This comes before PutGerms, which takes both the spots
    // and the parent from the view that is shown.
    if (!areas[view].contains(lit)) ShowView(1 - view);
    PutGerms(PlaceOf(area));
    // Needs all bacteria in place, since IsOver divides by their number. Those already over are
    // hidden at once, without a pop or an event, and the 0 keeps SetCompletion from letting them
    // die again.
    for (std::size_t i = 0; i < germs.size(); ++i) {
        if (!IsOver(i, cleanBefore)) continue;
        germs[i].DyingSeconds = 0;
        germs[i].Body->Object().SetActive(false);
    }
}

void Jaws::PutGerms(const AreaPlace& place) {
    for (const Germ& germ : germs) germ.Body->Object().Destroy();
    germs.clear();
    Random& random = Loop::Current().GetRandom();
    std::vector<std::vector<float>> spots = place.germs;
    // Bacteria go in the order of the list, so shuffling a copy of the spots makes them vanish in
    // a different order each time.
    random.Shuffle(spots);
    for (const std::vector<float>& spot : spots) {
        SpriteRenderer& body = AddPicture(*views[view], {}, ToUnits(spot), GermOrder);
        body.Object().Transform.SetScale(0);
        Tween::Scale(body.Object(), GermSize, 0.5f).SetCurve(Curve::OutBack);
        germs.push_back({&body, random.Range(0, 6)});
    }
}

// The last bacterium goes a little before the area is clean.
bool Jaws::IsOver(std::size_t germ, float share) const {
    // With three bacteria they go above shares of about 0.27, 0.53 and 0.8.
    return share > 0.8f / static_cast<float>(germs.size()) * static_cast<float>(germ + 1);
}

void Jaws::SetCompletion(BrushArea area, float share) {
    // Stains fade in both views, so that turning the mouth shows the same state. The bacteria
    // below belong to the lit area alone.
    for (auto& own : areas) {
        const auto found = own.find(NameOf(area));
        if (found != own.end()) found->second.Stains->Tint.A = 1 - share;
    }
    if (NameOf(area) != lit) return;
    completion = share;
    for (std::size_t i = 0; i < germs.size(); ++i) {
        // One that is dying already isn't started again, and none comes back if the share falls.
        if (IsOver(i, share) && germs[i].DyingSeconds < 0) germs[i].DyingSeconds = 0;
    }
}

void Jaws::Flash(BrushArea area) {
    flashing = NameOf(area);
    flashSeconds = 0;
}

Jaws::BrushWay Jaws::GetBrushWay(BrushArea area) const {
    const AreaPlace& place = PlaceOf(area);
    const Vector2 middle = Object().Transform.Position.Flat();
    const float scale = Object().Transform.Scale.X;
    // Places are relative to the jaws, so the points follow when the mouth is moved or scaled.
    // Only the scale in X counts, for both directions.
    return {middle + ToUnits(place.brush[0]) * scale, middle + ToUnits(place.brush[1]) * scale, place.turn, place.flip};
}

void Jaws::OnFrame() {
    time += FrameSeconds();
    flashSeconds += FrameSeconds();
    const float breath = 0.006f * std::sin(1.8f * time);
    for (GameObject* shown : views) shown->Transform.Scale = {1 - breath, 1 + breath, 1};
    for (auto& own : areas) {
        for (auto& [name, area] : own) {
            // Lit in the first half of each second, so it blinks twice. While on, it takes the
            // place of the glow.
            const bool isFlashing =
                name == flashing && flashSeconds < FlashSeconds && std::fmod(flashSeconds, 1.0f) < 0.5f;
            // Pulses between 0.55 and 0.95 when nothing is clean, half as strongly at a completion
            // of 0.5, and is gone at 1.
            const float glow = name == lit ? (1 - completion) * (0.75f + 0.2f * std::sin(5 * time)) : 0;
            area.Light->Tint.A = isFlashing ? 0.8f : glow;
        }
    }
    for (Germ& germ : germs) MoveGerm(germ);
}

void Jaws::MoveGerm(Germ& germ) {
    GameObject& object = germ.Body->Object();
    // Switched off once it has burst, or from the start if its part was clean.
    if (!object.IsActiveItself()) return;
    if (germ.DyingSeconds < 0) {
        // Ten pictures a second out of eight, shifted by the kind so that different kinds don't
        // move in step.
        const int picture = static_cast<int>(time * 10 + static_cast<float>(germ.Kind)) % 8;
        germ.Body->Sprite = GetPicture(fmt::format("bacteria/{}-{}", germ.Kind, picture));
        const float beat = std::sin(7 * time + static_cast<float>(germ.Kind));
        object.Transform.SetScale(GermSize * (isTeasing ? 1.15f + 0.2f * std::abs(beat) : 1));
        object.Transform.SetAngle(isTeasing ? 14 * beat : 0);
        return;
    }
    const float before = germ.DyingSeconds;
    germ.DyingSeconds += FrameSeconds();
    if (germ.DyingSeconds < SwellingSeconds) {
        object.Transform.SetScale(GermSize * (1 + 0.5f * germ.DyingSeconds / SwellingSeconds));
        object.Transform.SetAngle(12 * std::sin(50 * time));
        return;
    }
    // True in just one frame, the one that crosses the limit, so each bacterium pops and is
    // reported once.
    if (before < SwellingSeconds) {
        SoundManager::PlaySoundEffect(SoundManager::SFXType::Pop);
        GermGone.Raise(object.WorldPosition().Flat());
    }
    const float burst = (germ.DyingSeconds - SwellingSeconds) / (DyingSeconds - SwellingSeconds);
    // Half way through the burst it is picture 4. The last frame may reach 1 or more, which
    // without the limit would ask for a picture after 7.
    germ.Body->Sprite = GetPicture(fmt::format("bacteria/burst-{}", std::min(7, static_cast<int>(burst * 8))));
    if (burst >= 1) object.SetActive(false);
}

}  // namespace App
