#pragma once

namespace Sim {

class World;

// Lets the backend offer an invented firmware that is newer than what the simulated brushes have.
// Only in a world whose folders go with it: no other brush may ever get it.
void OfferNewFirmware(World& world);

}  // namespace Sim
