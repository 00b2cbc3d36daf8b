#pragma once

#include <span>

#include "app/shell/Namespace.h"
#include "engine/gallery/Gallery.h"

namespace App {

// One for each widget that the app's pages share.
std::span<const GalleryPage> WidgetPages();

}  // namespace App
