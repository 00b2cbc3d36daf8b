#include <fmt/format.h>

#include <optional>
#include <string_view>

#include "engine/core/Loop.h"
#include "engine/device/Phone.h"
#include "engine/storage/DataFolder.h"
#include "engine/storage/Settings.h"
#include "engine/storage/TemporaryFolder.h"

// The program. With --trial it runs for two minutes of virtual time in a folder of its own and
// ends, which needs neither display nor patience.
int main(int count, char** arguments) {
    using namespace Engine;

    const bool isTrial = count > 1 && std::string_view(arguments[1]) == "--trial";
    std::optional<TemporaryFolder> trialFolder;
    if (isTrial) trialFolder.emplace();

    Loop loop({.VirtualTime = isTrial});
    Phone phone(PhoneDescription::OfThisMachine("Zenda Molarix", "1.0.0"));
    DataFolder data(isTrial ? trialFolder->Path() : DataFolder::PathForApp("molarix"));
    Settings settings(data);

    const int starts = settings.Get("starts", 0) + 1;
    settings.Set("starts", starts);
    fmt::print("{} {} on {}, start {}\n", phone.Description().ProductName, phone.Description().AppVersion,
               phone.Description().DeviceModel, starts);

    phone.SetFocus(true);
    if (isTrial) {
        loop.RunFor(2min);
        phone.Quit();
    } else {
        loop.Run();
    }
    fmt::print("{} frames\n", loop.FrameCount());
}
