/*
 * Plays a Bluetooth neighbour that is no brush. Any draws one from the caller's generator,
 * Announce shows it until somebody connects, and Describe lists either nothing or a brush's
 * characteristics, which answer with random bytes. While the connection lasts, babble sends more
 * of them unasked.
 */
#include "sim/brush/Stranger.h"

#include "sim/brush/Uuids.h"

namespace Sim {

namespace {

// The bound is most + 1 so that the full length can come up too; an empty result is possible as
// well.
Bytes AnyBytes(Engine::Random& random, int most) {
    Bytes bytes(random.Range(0, most + 1));
    for (Byte& byte : bytes) byte = static_cast<Byte>(random());
    return bytes;
}

}  // namespace

StrangerOptions StrangerOptions::Any(Engine::Random& random) {
    StrangerOptions stranger{.Data = AnyBytes(random, 27), .Rssi = random.Range(-100, -70)};
    switch (random.Range(0, 5)) {
        case 0:
            // No data at all, which differs from the empty data that AnyBytes can give.
            stranger.Data.reset();
            break;
        case 1:
            stranger.Name = "Kitchen scales";
            break;
        case 2:
            stranger.Name = "Molarix Fan Club";
            break;
        case 3:
            stranger.Name = std::string(Engine::ToText(AnyBytes(random, 248)));
            break;
        case 4:
            stranger.Name = "mOLARIX";
            stranger.Data = AnyBytes(random, 512);
            stranger.PretendsToBeABrush = true;
            break;
    }
    return stranger;
}

// The base is built before the members, so it reads the address and signal strength while given is
// still whole; only then is given moved from.
Stranger::Stranger(StrangerOptions given, std::uint64_t seed)
    : Peripheral(given.Address, given.Rssi), options(std::move(given)), random(seed) {}

std::optional<Peripheral::Announcement> Stranger::Announce() const {
    if (IsConnected()) return std::nullopt;
    return Announcement{options.Name, options.Data};
}

std::vector<Characteristic> Stranger::Describe() {
    if (!options.PretendsToBeABrush) return {};
    std::vector<Characteristic> pretended;
    for (const std::string& uuid :
         {Uuid::ModelNumber, Uuid::SerialNumber, Uuid::FirmwareRevision, Uuid::SoftwareRevision}) {
        pretended.push_back({.Service = Uuid::InformationService, .Uuid = uuid, .Read = [this] { return Nonsense(); }});
    }
    const std::pair<std::string, std::string> talking[] = {{Uuid::StatusService, Uuid::Status},
                                                           {Uuid::EarlyCommandService, Uuid::EarlyCommand},
                                                           {Uuid::CommandService, Uuid::Command},
                                                           {Uuid::BootloaderService, Uuid::EarlyBootloader},
                                                           {Uuid::BootloaderService, Uuid::Bootloader}};
    for (const auto& [service, uuid] : talking) {
        // The uuid is captured by value because talking ends with this method, while the answer is
        // called later.
        const auto answer = [this, uuid](ByteView) {
            Notify(uuid, Nonsense());
            return true;
        };
        pretended.push_back({.Service = service, .Uuid = uuid, .Write = answer, .Notifies = true});
    }
    return pretended;
}

void Stranger::OnConnected() {
    // Each round starts the next one, so a notification goes out every 50 ms until OnDisconnected
    // stops the timer.
    babble.Start(50ms, [this] {
        Notify(Uuid::Status, Nonsense());
        OnConnected();
    });
}

Bytes Stranger::Nonsense() {
    return AnyBytes(random, 512);
}

}  // namespace Sim
