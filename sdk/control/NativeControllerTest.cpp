/*
 * Checks which reports reach the app, and when a failed start is retried. The fixture joins the
 * names of the reported states into one string, so a test compares their order and number at once.
 */
#include "sdk/control/NativeController.h"

#include <string>
#include <utility>

#include "engine/core/EnumName.h"
#include "sdk/brush/DeviceTest.h"

namespace Molarix::Mobile::SDK {
namespace {

class NativeControllerTest : public DeviceTest {
protected:
    NativeControllerTest() {
        native.InterfaceStateChanged.Add(
            this, [this](NativeInterfaceState state) { heard += Engine::EnumName(state) + " "; });
    }
    // Empties the string as it returns it, so each call gives only what came since the last.
    std::string Heard() {
        loop.RunFor(2s);
        return std::exchange(heard, {});
    }

    NativeController native{gateway, appState};
    std::string heard;
};

TEST_F(NativeControllerTest, TellsTheAppHowBluetoothFares) {
    EXPECT_EQ(Heard(), "") << "the app has not asked yet";
    // The controller subscribes in Initialise, so this stop goes unheard.
    gateway.Deinitialise();
    loop.RunFor(1s);
    native.Initialise();
    EXPECT_EQ(Heard(), "Initialised ");
    gateway.Deinitialise();
    EXPECT_EQ(Heard(), "Deinitialised ");
    central.SetAllowed(false);
    native.Initialise();
    EXPECT_EQ(Heard(), "PermissionDenied ");
}

TEST_F(NativeControllerTest, TriesTwiceMoreEachTimeTheAppComesToTheFront) {
    gateway.Deinitialise();
    central.SwitchOff();
    loop.RunFor(1s);
    native.Initialise();
    EXPECT_EQ(Heard(), "Off Off ");
    // Both retries are spent, so this failure stays silent.
    native.Initialise();
    EXPECT_EQ(Heard(), "");

    phone.SetFocus(false);
    loop.RunFor(1s);
    native.Initialise();
    EXPECT_EQ(Heard(), "") << "not in the background";

    // Coming to the front sets the count back, which allows two more.
    phone.SetFocus(true);
    native.Initialise();
    EXPECT_EQ(Heard(), "Off Off ");
    native.Enable();
    EXPECT_THAT(Heard(), testing::StartsWith("Initialised "));
}

}  // namespace
}  // namespace Molarix::Mobile::SDK
