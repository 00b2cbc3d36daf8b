#pragma once

#include <string>

#include "engine/core/Loop.h"
#include "engine/core/Random.h"
#include "sim/brush/Peripheral.h"

namespace Sim {

struct StrangerOptions {
    std::string Name = {};
    std::optional<Bytes> Data = {};
    int Rssi = -75;
    std::string Address = {};
    // Lets a phone connect, claims to have all that a brush has, and talks nonsense.
    bool PretendsToBeABrush = false;

    // One of those that are met in a street.
    static StrangerOptions Any(Engine::Random& random);
};

// Something nearby that is no brush.
class Stranger final : public Peripheral {
public:
    Stranger(StrangerOptions options, std::uint64_t seed);

    std::optional<Announcement> Announce() const override;
    std::vector<Characteristic> Describe() override;

private:
    void OnConnected() override;
    void OnDisconnected() override { babble.Stop(); }
    Bytes Nonsense();

    StrangerOptions options;
    Engine::Random random;
    Engine::Timer babble;
};

}  // namespace Sim
