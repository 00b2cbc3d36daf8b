#pragma once

#include <optional>
#include <string>

#include "engine/core/Bytes.h"

namespace Molarix::Mobile::SDK::Core {

// A brush that advertises nearby.
struct BlePeripheral {
    std::string Name;
    std::string Address;
    int Rssi = 0;
    int AdvertisementCount = 1;
    std::optional<Engine::Bytes> AdvertisementDataRaw;
    std::string Data;  // what it says about itself, see ParseAdvertisementData
    bool IsInBootloader = false;

    BlePeripheral(std::string name, std::string address, int rssi, std::optional<Engine::Bytes> advertisementData);

    // Upper-case hexadecimal digits, without the maker's mark in front. Absent bytes are an
    // empty text.
    static std::string ParseAdvertisementData(Engine::ByteView data);
};

}  // namespace Molarix::Mobile::SDK::Core
