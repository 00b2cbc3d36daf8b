#pragma once

namespace Engine {

// Whether somebody may be looking at the screen: while it is kept awake, and for a minute after that or the last touch.
// What moves only to please rests otherwise, so that a page that is left alone costs next to nothing.
bool IsWatched();

}  // namespace Engine
