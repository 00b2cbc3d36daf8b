/*
 * Turns the raw bytes a brush advertises into the text by which the rest of the code reads them.
 */
#include "sdk/core/device/BlePeripheral.h"

#include <string_view>
#include <utility>

#include "engine/core/Encoding.h"

namespace Molarix::Mobile::SDK::Core {

BlePeripheral::BlePeripheral(std::string name, std::string address, int rssi,
                             std::optional<Engine::Bytes> advertisementData)
    : Name(std::move(name)),
      Address(std::move(address)),
      Rssi(rssi),
      AdvertisementDataRaw(std::move(advertisementData)),
      Data(AdvertisementDataRaw ? ParseAdvertisementData(*AdvertisementDataRaw) : "") {}

std::string BlePeripheral::ParseAdvertisementData(Engine::ByteView data) {
    constexpr std::string_view makersMark = "5402";
    std::string text = Engine::ToUpperHex(data);
    // Removed once and only in front: 5402AB becomes AB.
    if (text.starts_with(makersMark)) text.erase(0, makersMark.size());
    return text;
}

}  // namespace Molarix::Mobile::SDK::Core
