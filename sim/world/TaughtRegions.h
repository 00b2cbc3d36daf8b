#pragma once

namespace Sim {

class World;

// Gives the backend what it would have learnt from many brushings with the first brush: how it is held in each
// region of the mouth. The app fetches that when it meets the brush, and knows the regions from the next connection
// on; so that nobody has to wait for one, the brush is connected anew at once.
void TeachRegions(World& world);

}  // namespace Sim
