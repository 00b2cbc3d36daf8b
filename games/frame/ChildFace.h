#pragma once

#include "app/profiles/ProfileIcon.h"
#include "games/frame/GameLook.h"

namespace App {

// The picture in the app of a child with that name; where that doesn't know it, always the same one, whatever the
// child is called later.
int AvatarOf(const std::string& name, const std::string& firstName);

// Fills a square with the child's picture, as the open game draws its children.
void PutChildFace(Ground box, const GameChild& child);

// The child as a tile: its face, its name and what it has reached.
ProfileIcon::Child TileOf(const GameChild& child);

}  // namespace App
