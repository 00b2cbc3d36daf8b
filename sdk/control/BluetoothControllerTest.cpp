/*
 * Notes each event of the controller as a word in one string, and compares that with what a
 * simulated phone should bring about.
 */
#include "sdk/control/BluetoothController.h"

#include <string>
#include <utility>

#include "engine/core/EnumName.h"
#include "sdk/brush/DeviceTest.h"

namespace Molarix::Mobile::SDK {
namespace {

class BluetoothControllerTest : public DeviceTest {
protected:
    BluetoothControllerTest() {
        bluetooth.InterfaceStateChanged.Add(
            this, [this](BleInterfaceState state) { heard += Engine::EnumName(state) + " "; });
        bluetooth.PermissionDenied.Add(this, [this] { heard += "PermissionDenied "; });
    }
    // Gives the reports two seconds to arrive and empties the record, so that each check sees just
    // what came since the last.
    std::string Heard() {
        loop.RunFor(2s);
        return std::exchange(heard, {});
    }

    BluetoothController bluetooth{gateway, appState};
    std::string heard;
};

TEST_F(BluetoothControllerTest, TellsTheAppHowBluetoothFares) {
    EXPECT_EQ(Heard(), "") << "the app has not asked yet";
    // Goes unheard, since the controller subscribes to the gateway in Initialise.
    gateway.Deinitialise();
    loop.RunFor(1s);
    bluetooth.Initialise();
    EXPECT_EQ(Heard(), "Initialised ");
    gateway.Deinitialise();
    EXPECT_EQ(Heard(), "Deinitialised ");
    central.SetAllowed(false);
    bluetooth.Initialise();
    EXPECT_EQ(Heard(), "PermissionDenied ");
}

TEST_F(BluetoothControllerTest, TriesTwiceMoreEachTimeTheAppComesToTheFront) {
    gateway.Deinitialise();
    central.SwitchOff();
    loop.RunFor(1s);
    bluetooth.Initialise();
    // The first error and that of the first retry each raise Off; that of the second finds the
    // count at 2 and is dropped.
    EXPECT_EQ(Heard(), "Off Off ");
    bluetooth.Initialise();
    EXPECT_EQ(Heard(), "");

    phone.SetFocus(false);
    loop.RunFor(1s);
    bluetooth.Initialise();
    EXPECT_EQ(Heard(), "") << "not in the background";

    phone.SetFocus(true);
    bluetooth.Initialise();
    EXPECT_EQ(Heard(), "Off Off ");
    // Works with the retries used up, because the limit concerns OnError alone.
    bluetooth.Enable();
    EXPECT_THAT(Heard(), testing::StartsWith("Initialised "));
}

}  // namespace
}  // namespace Molarix::Mobile::SDK
