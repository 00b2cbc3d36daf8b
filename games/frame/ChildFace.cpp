/*
 * Chooses a child's picture and builds its tile, letting the open game's look replace the app's
 * own avatar and add a score.
 */
#include "games/frame/ChildFace.h"

#include <numeric>

#include "app/profiles/GameData.h"
#include "app/shell/AppSystem.h"
#include "games/frame/WorldGame.h"

namespace App {

namespace {

const GameLook& Look() {
    return WorldGame::Instance()->GetParts().Look;
}

}  // namespace

int AvatarOf(const std::string& name, const std::string& firstName) {
    if (const BrusherProfile* known = GameData::Instance()->GetProfileFromName(name)) return known->avatarIndex;
    // The remainder is taken at every letter, so the sum stays small and ends as a valid index; an
    // empty name gives 0. The cast keeps letters beyond ASCII from counting as negative.
    return std::accumulate(firstName.begin(), firstName.end(), 0, [](int sum, char letter) {
        return (sum * 7 + static_cast<unsigned char>(letter)) % AppSystem::AvatarCount;
    });
}

void PutChildFace(Ground box, const GameChild& child) {
    if (Look().PutFace) return Look().PutFace(box, child);
    const int avatar = AvatarOf(child.GetDisplayName(), child.Name);
    box.Put<Image>(Fill(), AppSystem::GetProfileAvatar(avatar)).CatchesTouches = false;
}

// PutFace holds a reference to the child, which therefore has to outlive every use of that
// function.
ProfileIcon::Child TileOf(const GameChild& child) {
    return {.Name = child.GetDisplayName(),
            .Score = Look().Score ? Look().Score(child) : "",
            .Colour = AvatarOf(child.GetDisplayName(), child.Name),
            .PutFace = [&child](Ground circle) { PutChildFace(circle, child); }};
}

}  // namespace App
