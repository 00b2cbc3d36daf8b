/*
 * Asks the desktop's notification service over the session bus to show one message, and gives up
 * silently when the bus or the service reports an error.
 */
#include "engine/device/DesktopMessage.h"

#include <sdbus-c++/sdbus-c++.h>

#include <cstdint>
#include <map>
#include <vector>

namespace Engine {

void ShowDesktopMessage(const std::string& title, const std::string& text) {
    constexpr std::uint32_t ReplacesNone = 0;
    // The integer types count too: sdbus-c++ derives the call's signature from them, and -1 leaves
    // the duration to the desktop.
    constexpr std::int32_t UsualTime = -1;
    try {
        const auto bus = sdbus::createSessionBusConnection();
        const auto desktop =
            sdbus::createProxy(*bus, "org.freedesktop.Notifications", "/org/freedesktop/Notifications");
        desktop->callMethod("Notify")
            .onInterface("org.freedesktop.Notifications")
            .withArguments("Molarix", ReplacesNone, "", title, text, std::vector<std::string>(),
                           std::map<std::string, sdbus::Variant>(), UsualTime);
    } catch (const sdbus::Error&) {
        // There is no desktop, or it wants to be left in peace.
    }
}

}  // namespace Engine
