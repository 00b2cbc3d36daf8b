#pragma once

#include <map>
#include <string>

#include "engine/core/Ref.h"
#include "engine/core/Time.h"
#include "sdk/brush/DeviceController.h"

namespace Molarix::Mobile::SDK {

// Lets electric brushes answer their users while an online session runs.
//
// Too much pressure or speed makes a kids' brush vibrate and an adults' one light up, though
// never more than once in a while. Brushes with a light for each sector of the mouth show which
// of them have had their share of the time.
class OnlineNotificationsController final : public Engine::Tracked {
public:
    explicit OnlineNotificationsController(DeviceController& devices);

private:
    void OnSessionStateChanged(Device& device, const OnlineSessionStateChange& change);
    void OnStatusUpdated(Device& device, const Core::DeviceStatus& status);
    void ActivateOnlineNotification(Device& device);
    void UpdateSectorLeds(Device& device, const OnlineSession& session);

    std::map<std::string, Engine::SteadyTime> blockedUntil;  // by the brush's serial number
};

}  // namespace Molarix::Mobile::SDK
