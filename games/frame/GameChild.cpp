/*
 * Picks the name to show for a child, and notes brush serials without repeating one.
 */
#include "games/frame/GameChild.h"

#include <algorithm>

namespace App {

const std::string& GameChild::GetDisplayName() const {
    const bool isNone = m_displayName.empty() || m_displayName == " " || m_displayName == "0";
    return isNone ? Name : m_displayName;
}

bool GameChild::RegisterMolarix(const std::string& serial) {
    // Empty entries go even when the serial is then turned down.
    std::erase(DeviceIDs, "");
    if (serial.empty() || std::ranges::find(DeviceIDs, serial) != DeviceIDs.end()) return false;
    DeviceIDs.push_back(serial);
    return true;
}

}  // namespace App
