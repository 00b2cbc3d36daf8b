/*
 * Plays whole scenes of connecting, updating and setting up a toothbrush in a simulated world of
 * brushes, Bluetooth, phone and backend, and checks what a visitor would see. A small menu holds
 * the brush page and counts the launches and refreshes that it asks for. A typical test brings a
 * brush, opens that menu, taps what is written on the screen and lets simulated time pass. The
 * fixtures hold the shared steps; those for adults also register a user and read back which
 * brushings reached the backend. Firmware is offered before the menu opens, so that the first
 * connection already finds it.
 */
#include <gmock/gmock.h>

#include "app/account/BackendTest.h"
#include "app/account/MX_AdultAPIHandler.h"
#include "app/session/ETB_CalibrationMenu.h"
#include "app/session/ETB_ModeSelect.h"
#include "app/session/MXConnectUI.h"
#include "app/session/QuizController.h"
#include "app/session/RateAppPopup.h"
#include "app/session/ScorePanelManager.h"
#include "app/shell/AppCanvas.h"
#include "app/shell/AppStartHook.h"
#include "app/shell/AppSystem.h"
#include "app/shell/Chronos.h"
#include "app/shell/Game.h"
#include "app/shell/GlobalUIController.h"
#include "app/shell/LoadingOverlay.h"
#include "engine/device/Phone.h"
#include "engine/storage/TemporaryFolder.h"
#include "engine/ui/BackKey.h"
#include "engine/ui/Look.h"
#include "sim/backend/FiledBrushing.h"
#include "sim/brush/Firmware.h"
#include "sim/world/EveryLanguage.h"
#include "sim/world/NewFirmware.h"

// Connecting, updating and setting up a brush, as a family sees it.

namespace App {
namespace {

using Sim::FaultsInEveryLanguage;
using testing::AllOf;
using testing::Each;
using testing::ElementsAre;
using testing::Field;
using testing::FloatNear;
using testing::IsEmpty;
using testing::Property;

// A menu that has nothing but the brushes, and the two pages about them.
struct Menu final : Widget {
    // The two pages about brushes start hidden, and a test activates the one it needs. Launch and
    // Refresh do nothing but count, so a test can tell that a game would have begun without
    // leaving the menu. The back key counts too, which shows whether a popup above let the key
    // through.
    void OnCreated() override {
        Put<Image>(Fill(), Palette::Sky);
        Object().Add<BackKey>().Pressed.Add(this, [this] { ++ways; });
        modes = &Put<ETB_ModeSelect>(At(Anchor::Center, {}, {840, 1100})).Object();
        calibration = &Put<ETB_CalibrationMenu>(At(Anchor::Center, {}, {840, 1300})).Object();
        modes->SetActive(false);
        calibration->SetActive(false);
        Put<MXConnectUI>(Fill(),
                         MXConnectUI::Menu{.Launch = [this] { ++launches; }, .Refresh = [this] { ++refreshes; }});
        current = this;
    }

    // Set whenever a menu is built, so after a scene is loaded anew it refers to the latest one.
    // It has to be set before menu() is called, which means after OpenMenu.
    static inline Ref<Menu> current;
    GameObject* modes = nullptr;
    GameObject* calibration = nullptr;
    int launches = 0;
    int refreshes = 0;
    int ways = 0;  // back
};

// Both states get the same menu. Tests open MainMenu to look at the brush page alone, and Glimmora
// where switching the brush on is to launch a game.
void AddMenu(AppScenes& app) {
    app.Add(AppState::Login, [](GameObject&) {});  // which would look for brushes at once
    const auto build = [](GameObject& root) { AddCanvas(root).Put<Menu>(Fill()); };
    app.Add(AppState::MainMenu, build);
    app.Add({.State = AppState::Glimmora, .Scene = {.Build = build}, .Edition = AppType::GLIMMORA});
}

// Common ground for the scenes below. Both brushes begin out of reach, so nothing connects until a
// test calls Bring or adds another brush.
class BrushPagesTest : public BackendTest {
protected:
    // With virtual time a test may wait an hour without taking one, and the fixed seed makes each
    // run the same. A derived fixture can pass another edition or a start date.
    explicit BrushPagesTest(std::string edition = "Zenda Molarix",
                            Engine::LoopOptions loop = {.VirtualTime = true, .Seed = 1})
        : BackendTest({.Edition = std::move(edition), .Rooms = {AddAccount, AddMenu}, .Loop = std::move(loop)}) {
        // The adults' edition is left without an account here; its fixture registers a user of its
        // own.
        if (!IsAdultApp()) SignUp();
        for (const int player : {1, 2}) world.Brush(player).Rssi = Sim::Peripheral::OutOfReach;
    }

    // The SDK is initialised before the page opens, because the brush page uses it from its first
    // frame on.
    void OpenMenu(AppState page = AppState::MainMenu) {
        world.Sdk.Initialise("molarix", "EU", "", false);
        world.Open(page);
    }
    void Bring(int player = 1) { world.Brush(player).Rssi = -50; }
    // The button for disconnecting appears once the first slot has its brush, so it serves as the
    // sign of a connection. The second after it leaves time for whatever follows on connecting.
    void OpenMenuWithBrush() {
        Bring();
        OpenMenu();
        visitor().WaitFor("DisConnButton_0", 1min);
        world.Wait(1s);
    }
    // Makes the SDK know a newer firmware for the first brush.
    void OfferFirmware() {
        // The same name stands in the list and on the image file, and its last part agrees with
        // the version inside the image. Whoever changes one of them has to change the others, and
        // the tests that expect "2.0.0".
        const std::string name = "MolarixElectric~1.0.0~2.0.0";
        folder.Write("firmware.txt", name + "\n");
        folder.Write("firmware/" + name + ".bin",
                     Sim::FirmwareImage{.Model = Sim::Model::Kestrel, .Version = {2, 0, 0}}.GetFile());
        world.Runtime.Resources.Mount(folder.PathOf(""));
    }
    // Leaves the test with more than 0.3 of the update done and its popup still open, so that an
    // interruption hits a transfer under way. The expectation fails if that point isn't reached
    // within five minutes.
    void ComeToTheMiddleOfAnUpdate() {
        OfferFirmware();
        OpenMenuWithBrush();
        visitor().WaitFor("OK", 1min);
        visitor().Tap("OK");
        EXPECT_TRUE(world.Runtime.Loop.RunUntil([this] { return world.Sdk.FirmwareUpdateProgress(1) > 0.3f; }, 5min));
    }
    // Waits for a popup, checks its page for faults in every language, taps the button and expects
    // the popup to be gone a second later. It therefore doesn't suit a popup whose text comes back
    // at once.
    void Close(std::string_view popup, std::string_view button = "OK") {
        visitor().WaitFor(popup, 2min);
        EXPECT_THAT(FaultsInEveryLanguage(), IsEmpty());
        visitor().Tap(button);
        world.Wait(1s);
        EXPECT_FALSE(visitor().Sees(popup));
    }

    Visitor& visitor() { return world.Visitor; }
    static Menu& menu() { return *Menu::current; }

private:
    // Must be declared before the folder, whose constructor takes its path; members are built in
    // the order of their declaration.
    Engine::TemporaryFolder temporary;
    Engine::DataFolder folder{temporary.Path()};
};

// Follows a family from a search that finds nothing to a named brush with a low battery. Popups
// answer a tap: without one, two minutes pass in silence.
TEST_F(BrushPagesTest, HelpsToFindABrushAndShowsIt) {
    OpenMenu();
    world.Wait(2min);
    EXPECT_FALSE(MXConnectUI::Instance()->IsPopupActive()) << "nobody has asked for a brush";

    // Each tap that finds nothing brings the next hint, in this order. After a hint is closed the
    // search goes on for a minute without another word.
    for (const char* hint : {"I can't find your brush.\nIs it switched on and close to you?",
                             "Still nothing! Switch the brush off and on again, then try once more.",
                             "Maybe the brush is just hungry. Charge it for ten minutes and try again."}) {
        visitor().Tap("ConnectButton_0");
        Close(hint);
        world.Wait(1min);
        EXPECT_FALSE(MXConnectUI::Instance()->IsPopupActive()) << "it is sought on, quietly";
    }
    std::string link;
    world.Runtime.Phone.LinkOpened.Add(&menu(), [&link](const std::string& opened) { link = opened; });
    // The fourth tap offers the website. The fifth, further down, shows the third hint again, so
    // the series doesn't start from the beginning.
    visitor().Tap("ConnectButton_0");
    Close(
        "Do you have a Molarix brush? Then switch it on and hold it close.\n\nNo brush yet? Our website tells you "
        "more.",
        "Learn more");
    EXPECT_THAT(link, testing::StartsWith("https://"));
    visitor().Tap("ConnectButton_0");
    constexpr const char* hungry = "Maybe the brush is just hungry. Charge it for ten minutes and try again.";
    visitor().WaitFor(hungry, 1min);
    // The slow discovery keeps the hint on the screen while the brush is already near. The hint
    // then has to vanish by itself, with no tap on its button.
    world.Nearby.SetWeather({.Discovery = 40s});  // of a brush that this computer has never seen
    Bring();
    visitor().WaitFor("MX-1", 1min);
    EXPECT_FALSE(visitor().Sees(hungry)) << "here it is";
    EXPECT_THAT(FaultsInEveryLanguage(), IsEmpty());
    EXPECT_EQ(account().lastMolarixDevice.Get(), world.Brush().GetSerialNumber());
    // The new name goes to the backend, and the label must follow its answer without a new
    // connection.
    Ask<AccountInfo>([this](auto answer) { account().RenameMolarix(world.Sdk.GetSerial(1), "Flash", answer); });
    EXPECT_TRUE(visitor().Sees("Flash"));

    // While another alert is open the warning about the battery has to wait. It may not be lost
    // either: once the alert is hidden, it must still come.
    GlobalUIController::ShowTextAlert("One thing at a time");
    world.Brush().Battery().SetCharge(0.02f);
    world.Wait(1min);
    EXPECT_FALSE(MXConnectUI::Instance()->IsPopupActive());
    GlobalUIController::ForceHideAlertPopup();
    constexpr const char* tired = "Your brush is tired. Please charge it soon.";
    visitor().WaitFor(tired, 2min);
    EXPECT_THAT(FaultsInEveryLanguage(), IsEmpty());
    world.Brush().Battery().SetCharge(0.9f);
    world.Wait(1min);
    EXPECT_FALSE(visitor().Sees(tired)) << "it is charged";
    // A second fall of the charge during the same connection brings no second warning.
    world.Brush().Battery().SetCharge(0.02f);
    world.Wait(1min);
    EXPECT_FALSE(MXConnectUI::Instance()->IsPopupActive()) << "once is enough";

    visitor().Tap("DisConnButton_0");
    visitor().WaitFor("ConnectButton_0");
}

// Bluetooth that goes off is no reason for a popup until somebody taps. After "No" it is quiet
// again, and after "Yes" the brush connects without another tap.
TEST_F(BrushPagesTest, AsksForBluetoothAndGoesOnWithIt) {
    OpenMenuWithBrush();
    world.Nearby.SwitchOff();
    world.Wait(1min);
    EXPECT_FALSE(MXConnectUI::Instance()->IsPopupActive()) << "it comes back by itself";
    visitor().Tap("ConnectButton_0");
    Close("Bluetooth is off. Shall I switch it on?", "No");
    world.Wait(1min);
    EXPECT_FALSE(MXConnectUI::Instance()->IsPopupActive());
    visitor().Tap("ConnectButton_0");
    EXPECT_TRUE(MXConnectUI::Instance()->IsPopupActive());
    // The question has to give way to the loading overlay, and it doesn't come back when that is
    // hidden; the next tap asks anew.
    LoadingOverlay::Show();
    world.Wait(1s);
    EXPECT_FALSE(MXConnectUI::Instance()->IsPopupActive()) << "a page waits for the backend";
    LoadingOverlay::Hide();
    visitor().Tap("ConnectButton_0");
    Close("Bluetooth is off. Shall I switch it on?", "Yes");
    visitor().WaitFor("DisConnButton_0", 1min);

    world.Wait(5s);
    // This holds back what would come unasked. A tap on the button still gets its question.
    MXConnectUI::Instance()->AllowPopups = false;  // as beside the results
    world.Nearby.SwitchOff();
    world.Wait(1min);
    EXPECT_FALSE(MXConnectUI::Instance()->IsPopupActive());
    visitor().Tap("ConnectButton_0");
    world.Wait(1s);
    Close("Bluetooth is off. Shall I switch it on?", "Yes");
    visitor().WaitFor("DisConnButton_0", 1min);
}

// Two causes with two messages. In both cases the app first asks whether to switch Bluetooth on,
// and learns what stands in the way by trying.
TEST_F(BrushPagesTest, SaysWhatKeepsBluetoothOff) {
    constexpr const char* blocked =
        "Bluetooth can't be switched on. Perhaps flight mode is on, or a switch on this device blocks it.";
    constexpr const char* forbidden =
        "This app may not use Bluetooth. That can be changed in the settings of this device.";
    OpenMenuWithBrush();
    world.Nearby.SetBlocked(true);
    world.Wait(2s);
    visitor().Tap("ConnectButton_0");
    Close("Bluetooth is off. Shall I switch it on?", "Yes");
    Close(blocked);

    // The block is lifted and the permission is taken away instead. The first tap still asks, as
    // nothing has been tried since; the second tells the reason at once.
    world.Nearby.SetBlocked(false);
    world.Nearby.SetAllowed(false);
    visitor().Tap("ConnectButton_0");
    Close("Bluetooth is off. Shall I switch it on?", "Yes");
    Close(forbidden);
    visitor().Tap("ConnectButton_0");
    Close(forbidden);

    world.Nearby.SetAllowed(true);
    visitor().Tap("ConnectButton_0");
    Close(forbidden);  // as far as anybody knew; who closes it asks again
    visitor().WaitFor("DisConnButton_0", 1min);
}

// Here the message comes without a tap, as soon as the menu is open, and a tap brings it back.
// Plugging Bluetooth in must both remove the message and connect the brush.
TEST_F(BrushPagesTest, SaysThatADeviceHasNoBluetoothUntilItHas) {
    constexpr const char* missing = "This device has no Bluetooth.";
    Bring();
    world.Nearby.PullOut();
    OpenMenu();
    Close(missing);
    visitor().Tap("ConnectButton_0");
    visitor().WaitFor(missing);
    world.Nearby.PlugIn();
    visitor().WaitFor("DisConnButton_0", 1min);
    EXPECT_FALSE(visitor().Sees(missing));
}

TEST_F(BrushPagesTest, ShowsTheNameThatAnotherPhoneHasGivenMeanwhile) {
    OpenMenuWithBrush();
    visitor().WaitFor("MX-1");
    world.Wait(5s);
    world.Runtime.Phone.SetOnline(false);
    world.Wait(1s);
    // Changes the record in the backend directly, as another phone would, while this one is
    // offline. Coming back online has to fetch it within 30 s.
    world.Backend.Kids.FindFamily("ada@example.org")->named_molarixes.at(0).name = "Flash";
    world.Runtime.Phone.SetOnline(true);
    visitor().WaitFor("Flash", 30s);
}

// Tells a lost link from one that was ended by hand. The sibling's signal of -30 is stronger than
// the -50 of the brush in use, so the serial numbers show whether the nearer or the familiar brush
// was taken.
TEST_F(BrushPagesTest, SeeksAgainWhatWasLostAtOnceAndWhatWasLetGoAfterAWhile) {
    OpenMenuWithBrush();
    Sim::SimBrush& sibling = world.Nearby.AddBrush({.Rssi = -30});
    // A lost link: the search starts again by itself and has to prefer the familiar brush to the
    // stronger one.
    world.Brush().HangUp();
    visitor().WaitFor("ConnectButton_0", 5s);
    visitor().WaitFor("DisConnButton_0", 1min);
    EXPECT_EQ(world.Sdk.GetSerial(1), world.Brush().GetSerialNumber());

    // Ended by hand: after 25 s nothing has connected by itself. A tap then takes the strongest
    // brush, which is the sibling. The last step shows that the search does resume unasked, as 40
    // s after another such tap a brush is connected again.
    visitor().Tap("DisConnButton_0");
    world.Wait(25s);
    EXPECT_TRUE(visitor().Sees("ConnectButton_0"));
    visitor().Tap("ConnectButton_0");
    visitor().WaitFor("DisConnButton_0", 1min);
    EXPECT_EQ(world.Sdk.GetSerial(1), sibling.GetSerialNumber());

    visitor().Tap("DisConnButton_0");  // by mistake
    world.Wait(40s);
    EXPECT_TRUE(visitor().Sees("DisConnButton_0"));
}

// With two players the play button needs both links, and the launch needs both motors running.
TEST_F(BrushPagesTest, TwoPlayersBeginOnceBothBrushesRun) {
    Bring(1);
    OpenMenu(AppState::Glimmora);
    // The number of players is set before the scene is loaded again, so that the new menu is built
    // for two.
    AppStartHook::Current().SetSinglePlayer(false);
    AppSystem::LoadSceneAfterClean("MenuForTwo", AppScenes::Current().Get(AppState::Glimmora));
    world.Wait(2s);
    visitor().WaitFor("DisConnButton_0", 1min);
    Close("Player 2");  // whose brush nobody had to ask for
    Bring(2);
    visitor().Tap("ConnectButton_1");
    visitor().WaitFor("DisConnButton_1", 1min);
    world.Wait(1s);
    EXPECT_THAT(FaultsInEveryLanguage(), IsEmpty());
    // Both links break at once. The play button has to go until both are back, and the second
    // brush must return to the second slot.
    for (const int player : {1, 2}) world.Brush(player).HangUp();
    world.Wait(1s);
    EXPECT_FALSE(visitor().Sees("icons/play"));
    visitor().WaitFor("icons/play", 1min);
    EXPECT_EQ(world.Sdk.GetSerial(2), world.Brush(2).GetSerialNumber());

    visitor().Tap("icons/play");
    Close("Switch on your brush and off we go!", "Cancel");
    EXPECT_EQ(menu().launches, 0);
    // The popup asks one player after the other: it names player 1 until that brush runs, then
    // player 2. The launch waits for the second motor.
    visitor().Tap("icons/play");
    EXPECT_TRUE(visitor().Sees("Player 1"));
    world.Brush(1).PressButton();
    visitor().WaitFor("Player 2", 2s);
    EXPECT_EQ(menu().launches, 0) << "the second brush rests";
    world.Brush(2).PressButton();
    world.Wait(2s);
    EXPECT_EQ(menu().launches, 1);
}

// Goes through an update from refusal to success: first the battery is too weak, then the family
// declines, then it agrees and passes the time with the quiz.
TEST_F(BrushPagesTest, ABrushIsUpdatedWhileAChildPlaysAQuiz) {
    OfferFirmware();
    world.Brush().Battery().SetCharge(0.02f);
    OpenMenuWithBrush();
    Close(
        "There is an update for the brush, but its battery is nearly empty.\n\nCharge it first, then connect it "
        "again.");
    // After either refusal the button for connecting is back. The offer is made on a connection,
    // so the test has to connect anew to see it again.
    world.Brush().Battery().SetCharge(0.9f);
    visitor().WaitFor("ConnectButton_0");
    visitor().Tap("ConnectButton_0");
    Close(
        "There is an update for your brush!\n\nIt takes a few minutes, and without it the brush can't play. Leave it "
        "close by. Shall we start?",
        "Cancel");
    world.Wait(5s);
    EXPECT_EQ(world.Brush().GetFirmwareVersion(), "1.4.2.") << "nobody wanted it";

    visitor().WaitFor("ConnectButton_0");
    visitor().Tap("ConnectButton_0");
    visitor().WaitFor("OK", 1min);
    visitor().Tap("OK");
    // Slows the transfer down, so that the quiz can be opened, left and continued before the
    // update ends.
    world.Nearby.SetWeather({.Slowness = 5, .Discovery = 40s});
    visitor().WaitFor("Play a quiz while you wait", 1min);
    EXPECT_THAT(FaultsInEveryLanguage(), IsEmpty());
    visitor().Press(KeyCode::Back);
    EXPECT_EQ(menu().ways, 0) << "nobody leaves the page below";
    visitor().Tap("Play a quiz while you wait");
    visitor().Tap("Start");
    EXPECT_THAT(FaultsInEveryLanguage(), IsEmpty());
    // The quiz is closed and opened again in the middle. It must return to its question; there is
    // no second tap on "Start".
    visitor().Tap("icons/close");
    visitor().Tap("Play a quiz while you wait");
    visitor().Tap("A) 20 seconds");
    visitor().Tap("B) 2 minutes");
    EXPECT_THAT(FaultsInEveryLanguage(), IsEmpty());
    visitor().Tap("Next");
    // Waits on the brush itself and not on the screen, since the open quiz still covers the news.
    // Closing the quiz uncovers it.
    world.Runtime.Loop.RunUntil([this] { return world.Brush().GetFirmwareVersion() == "2.0.0"; }, 10min);
    visitor().Tap("icons/close");
    Close("Done! Your brush is up to date.");
    visitor().WaitFor("DisConnButton_0", 1min);
}

// The same update, but offered through the simulated backend, with no firmware folder mounted.
// Version 9.0.0 tells this image from the one that OfferFirmware writes.
TEST_F(BrushPagesTest, TheBackendOffersUpdates) {
    Sim::OfferNewFirmware(world);
    OpenMenuWithBrush();
    Close(
        "There is an update for your brush!\n\nIt takes a few minutes, and without it the brush can't play. Leave it "
        "close by. Shall we start?");
    Close("Done! Your brush is up to date.");
    EXPECT_EQ(world.Brush().GetFirmwareVersion(), "9.0.0");
}

// What matters happens after the last line: the world is taken down while the transfer is still
// running, and that must end cleanly. The expectation itself says that the phone stays awake
// meanwhile.
TEST_F(BrushPagesTest, TheAppCanBeClosedDuringAnUpdate) {
    ComeToTheMiddleOfAnUpdate();
    EXPECT_EQ(world.Runtime.Phone.GetSleepTimeout(), Phone::NeverSleep);
}

// Bluetooth goes off while the quiz is open. The update has to give up with a message and let the
// phone sleep again; once Bluetooth is back, the app offers to finish what was begun.
TEST_F(BrushPagesTest, AnUpdateThatWasInterruptedIsFinishedLater) {
    ComeToTheMiddleOfAnUpdate();
    EXPECT_EQ(world.Runtime.Phone.GetSleepTimeout(), Phone::NeverSleep);
    visitor().Tap("Play a quiz while you wait");
    world.Nearby.SwitchOff();
    visitor().WaitFor("OK", 5min);
    EXPECT_THAT(FaultsInEveryLanguage(), IsEmpty());
    EXPECT_NE(world.Runtime.Phone.GetSleepTimeout(), Phone::NeverSleep);
    visitor().Tap("OK");
    world.Nearby.SwitchOn();
    Close("The last update was interrupted. Let's finish it now.");
    Close("Done! Your brush is up to date.");
    EXPECT_EQ(world.Brush().GetFirmwareVersion(), "2.0.0");
}

// Nothing is tapped between the failure and the final news. Each message has to go by itself when
// its cause is over: first the brush comes back into reach, then Bluetooth comes on again.
TEST_F(BrushPagesTest, AnUpdateGoesOnWhenItsBrushComesBackWhileSomebodyReadsWhyItDoesNot) {
    ComeToTheMiddleOfAnUpdate();
    world.Brush().Rssi = Sim::Peripheral::OutOfReach;
    world.Brush().HangUp();
    visitor().WaitFor("The update didn't work this time.\n\nCharge the brush, lay it close by and connect it again.",
                      5min);
    Bring();
    visitor().WaitFor("Play a quiz while you wait", 1min);
    world.Nearby.SwitchOff();
    visitor().WaitFor("Bluetooth is off. As soon as it is on again, the update goes on by itself.", 10s);
    world.Nearby.SwitchOn();
    visitor().WaitFor("Play a quiz while you wait", 1min);
    Close("Done! Your brush is up to date.");
    EXPECT_EQ(world.Brush().GetFirmwareVersion(), "2.0.0");
}

// The app loses the focus for two minutes in the middle of the transfer and has to complete it
// afterwards.
TEST_F(BrushPagesTest, AnUpdateGoesOnAfterACall) {
    ComeToTheMiddleOfAnUpdate();
    world.Runtime.Phone.SetFocus(false);
    world.Wait(2min);
    world.Runtime.Phone.SetFocus(true);
    world.Runtime.Loop.RunUntil([this] { return visitor().Sees("OK"); }, 5min);
    // When the news appears, the brush must already be connected again and report the new version.
    // News that came with the last byte sent would be too early.
    EXPECT_EQ(world.Sdk.GetConnectionState(1), ConnectionState::Ready) << "it is done when the new firmware runs";
    EXPECT_EQ(world.Sdk.GetFirmwareRevision(1), "2.0.0");
    Close("Done! Your brush is up to date.");
}

// The brush waits in its bootloader and no firmware has been offered, so the app can't finish the
// job. It says so unasked, and again on a tap.
TEST_F(BrushPagesTest, ABrushThatWaitsForAFirmwareThatNobodyHasSaysSo) {
    constexpr const char* message =
        "This brush is waiting for an update that this device doesn't have. It can be finished on the device where it "
        "began, or with a newer version of this app.";
    OpenMenuWithBrush();
    world.Brush().StartBootloader();
    Close(message);
    visitor().Tap("ConnectButton_0");
    Close(message);
}

// A motor that starts launches a game, unless the page with the modes was open at the time. The
// button switches the motor on and off in turn, so the presses below go on, off, on.
TEST_F(BrushPagesTest, TheBrushStartsAGameWorldAlsoInsideTheKidsApp) {
    Bring();
    OpenMenu(AppState::Glimmora);
    visitor().WaitFor("DisConnButton_0", 1min);
    world.Wait(1s);
    const auto press = [this] {
        world.Brush().PressButton();
        world.Wait(2s);
    };
    menu().modes->SetActive(true);
    press();
    // The motor still runs when the page closes. That must not count as a start, even 2 s later.
    menu().modes->SetActive(false);
    world.Wait(2s);
    EXPECT_EQ(menu().launches, 0) << "somebody has tried a mode";
    // Switches the motor off again, so that the next press is a fresh start.
    press();
    // Two popups are opened before the launch, and the launch has to close both.
    GlobalUIController::GenericAgeRequest({});
    world.Runtime.Scene.Build(nullptr, [](GameObject& root) { root.Add<RateAppPopup>(); });
    RateAppPopup::ShowRateAppPopup();
    press();
    EXPECT_EQ(menu().launches, 1);
    EXPECT_FALSE(visitor().Sees("For parents")) << "it would cover the game";
    EXPECT_FALSE(visitor().Sees("How do you like the app?"));
}

// As before the motor starts while a mode is being tried, but now the brush page is inactive and
// can't watch it happen. When the page returns it finds a running motor and still must not launch.
TEST_F(BrushPagesTest, AMenuThatWasCoveredWhileSomebodyTriedTheBrushStartsNothing) {
    Bring();
    OpenMenu(AppState::Glimmora);
    visitor().WaitFor("DisConnButton_0", 1min);
    world.Wait(1s);
    GameObject& brushes = MXConnectUI::Instance()->Object();
    menu().modes->SetActive(true);
    brushes.SetActive(false);
    world.Brush().PressButton();
    world.Wait(2s);
    menu().modes->SetActive(false);
    brushes.SetActive(true);
    world.Wait(2s);
    EXPECT_EQ(menu().launches, 0);
}

// The counterpart: a brush that was away and comes back running does launch, whether or not the
// page with the modes was open when the link broke. What was noted about the old link must not
// outlive it.
TEST_F(BrushPagesTest, ABrushThatHasSleptStartsAGameAlsoAfterParentsWereBusy) {
    Bring();
    OpenMenu(AppState::Glimmora);
    visitor().WaitFor("DisConnButton_0", 1min);
    for (const bool isBusy : {false, true}) {
        // Launches add up over both rounds, so each round compares with its own beginning.
        const int before = menu().launches;
        menu().modes->SetActive(isBusy);
        world.Wait(1s);
        world.Brush().Rssi = Sim::Peripheral::OutOfReach;
        world.Brush().HangUp();
        world.Wait(5s);
        menu().modes->SetActive(false);
        world.Wait(1s);
        // Pressed while out of reach: the app misses the start and sees a running motor on
        // connecting.
        world.Brush().PressButton();
        Bring();
        visitor().WaitFor("DisConnButton_0", 1min);
        world.Wait(2s);
        EXPECT_EQ(menu().launches, before + 1) << isBusy;
        // Switches the motor off, so that the press in the next round switches it on.
        world.Brush().PressButton();
        world.Wait(1s);
    }
}

// One press does both things that the popup asks for. The brush connects with its motor running,
// the popup closes and the game begins with no further tap.
TEST_F(BrushPagesTest, WhoeverIsAskedForTheBrushPlaysByPressingItsButton) {
    OpenMenu(AppState::Glimmora);
    world.Wait(1s);
    MXConnectUI::Instance()->AskForBrush();
    EXPECT_TRUE(visitor().Sees("Your toothbrush isn't here yet. Press its button and hold it close!"));
    world.Brush().PressButton();
    Bring();
    visitor().WaitFor("DisConnButton_0", 1min);
    world.Wait(2s);
    EXPECT_EQ(menu().launches, 1);
    EXPECT_FALSE(MXConnectUI::Instance()->IsPopupActive());
}

// The brush runs while the news is still open. The launch may neither cover the news nor be
// forgotten: it comes within a second after "OK", without another press.
TEST_F(BrushPagesTest, WhoeverSwitchesAnUpdatedBrushOnPlaysOnceTheNewsAreRead) {
    OfferFirmware();
    Bring();
    OpenMenu(AppState::Glimmora);
    visitor().WaitFor("OK", 1min);
    visitor().Tap("OK");
    visitor().WaitFor("Done! Your brush is up to date.", 10min);
    world.Brush().PressButton();
    world.Wait(2s);
    EXPECT_EQ(menu().launches, 0);
    visitor().Tap("OK");
    world.Wait(1s);
    EXPECT_EQ(menu().launches, 1);
}

// Compares the cards on the page, the setting stored in the brush and the mode that the SDK
// reports. Choices travel both ways, from the page to the brush and back.
TEST_F(BrushPagesTest, TheBrushRunsAsChosen) {
    OpenMenuWithBrush();
    menu().modes->SetActive(true);
    world.Wait(1s);
    EXPECT_THAT(FaultsInEveryLanguage(), IsEmpty());
    for (const auto& [card, mode] :
         {std::pair("Strong", Sim::MotorMode::Power), {"Gentle", Sim::MotorMode::Sensitive}}) {
        visitor().Tap(card);
        world.Wait(2s);
        EXPECT_EQ(world.Brush().Settings().Get(Sim::Setting::MotorMode), static_cast<int>(mode));
    }
    // Two taps 100 ms apart: the later one has to win, even if the first is still on its way to
    // the brush.
    visitor().Tap("Strong");
    world.Wait(100ms);
    visitor().Tap("Gentle");
    world.Wait(5s);
    EXPECT_EQ(world.Sdk.GetMotorMode(1), MotorMode::Sensitive) << "a slip of the finger";
    world.Brush().SelectMode(Sim::MotorMode::Power);
    world.Wait(5s);
    EXPECT_EQ(world.Sdk.GetMotorMode(1), MotorMode::Power) << "chosen on the brush itself";
    world.Nearby.SwitchOff();
    world.Wait(2s);
    menu().modes->SetActive(true);
    // Without this a popup about the missing link could cover the page's own message.
    MXConnectUI::Instance()->AllowPopups = false;
    world.Wait(1s);
    visitor().Tap("Strong");
    visitor().WaitFor("Connect your brush first.");
}

// Measures a stroke that is pressed too hard and follows the result through a new attempt and a
// lost link.
TEST_F(BrushPagesTest, FindsOutHowHardAChildPresses) {
    OpenMenuWithBrush();
    menu().calibration->SetActive(true);
    world.Wait(1s);
    EXPECT_THAT(FaultsInEveryLanguage(), IsEmpty());
    world.Brush().Hand().SwitchOn().Brush(Sim::Direction::Up, 30s, {.Newtons = Sim::Stroke::TooHard});
    visitor().WaitFor("Just brush!");
    EXPECT_THAT(FaultsInEveryLanguage(), IsEmpty());
    visitor().WaitFor("This is how hard you press", 15s);
    EXPECT_THAT(FaultsInEveryLanguage(), IsEmpty());
    // The measured value is shared through MXConnectUI. It must reflect the hard stroke, and it
    // has to be empty again once a new attempt fails for want of a link.
    EXPECT_GT(MXConnectUI::Instance()->CalibratedPressure, 7);

    visitor().Tap("Once more");
    world.Nearby.SwitchOff();
    world.Wait(15s);
    EXPECT_FALSE(MXConnectUI::Instance()->CalibratedPressure);

    // Before a child is chosen nothing but this page looks after the brush.
    world.Nearby.SwitchOn();
    visitor().WaitFor("DisConnButton_0", 1min);
    // From here on the page has to measure without MXConnectUI. The connection is made before, and
    // the value has no shared place left to go to.
    MXConnectUI::Instance()->Object().Destroy();
    world.Brush().Hand().SwitchOn().Brush(Sim::Direction::Up, 30s, {.Newtons = Sim::Stroke::TooHard});
    visitor().WaitFor("This is how hard you press", 15s);
    // A result belongs to its connection, so it has to leave the screen when the link is gone.
    world.Nearby.SwitchOff();
    world.Wait(5s);
    EXPECT_FALSE(visitor().Sees("This is how hard you press"));
}

// Brings about one obstacle after the other and expects the page to name it. The steps build on
// each other: each reason shows only if the ones before it have been cleared or replaced.
TEST_F(BrushPagesTest, SaysWhyItFeelsNoPressure) {
    Bring();
    OpenMenu();
    menu().calibration->SetActive(true);
    const auto says = [this](const char* reason) {
        visitor().WaitFor(reason, 1min);
        EXPECT_THAT(FaultsInEveryLanguage(), IsEmpty());
    };
    says("Connect your brush first.");
    visitor().WaitFor("DisConnButton_0", 1min);
    world.Wait(1s);
    visitor().Tap("Start");
    says("The brush was off. It feels pressure only while it runs.");

    account().SetHideFeedbackMessages(true);
    EXPECT_TRUE(visitor().Sees("Warnings when you press too hard"));
    says("The warnings about pressure are switched off. Without them the pressure isn't shown.");
    account().SetHideFeedbackMessages(false);
    // The low battery below would otherwise also bring up the general warning, over the page that
    // is being read.
    MXConnectUI::Instance()->AllowPopups = false;
    world.Brush().Battery().SetCharge(0.02f);
    says("The brush's battery is too weak to feel pressure.\nCharge it first, then connect it again.");
    // Charging alone isn't enough. The sensor stays off for the rest of this connection, so the
    // reason changes from the battery to connecting anew.
    world.Brush().Battery().SetCharge(0.9f);
    says("The brush doesn't feel pressure just now. It has to be disconnected and connected again.");

    // The electric brush is put out of reach first, so that the tap can find no other than the
    // newly added model. Both pages must then turn it down with the same words.
    world.Sdk.DisconnectMolarix(1);
    world.Brush().Rssi = Sim::Peripheral::OutOfReach;
    world.Nearby.AddBrush({.Model = Sim::Model::Ibis});
    world.Wait(5s);
    visitor().Tap("ConnectButton_0");
    says("This is only for electric brushes.");
    menu().calibration->SetActive(false);
    menu().modes->SetActive(true);
    says("This is only for electric brushes.");
}

class AdultsTest : public BrushPagesTest {
protected:
    // The base class has built the world by now but made no account for this edition. The user is
    // registered through the backend's own interface and logged in with its reply, so ids and data
    // are those that the backend knows.
    AdultsTest() : BrushPagesTest("Molarix Adults") {
        const auto reply = Ask<UserInfoResponseJSON>([](auto answer) {
            MX_AdultAPIHandler::Instance()->RegisterNewUser({"eva@example.org", "Secrets7", "Eva", "Moore", "de", "AT"},
                                                            answer);
        });
        account().SetUserAccountLoginData(*reply.Value());
    }
};

// On the first connection adults are asked for a mode, and "Clean" has to arrive in the brush as
// Power. Then a brushing without a game is recorded, from a start by hand to its end with the
// motor.
TEST_F(AdultsTest, ChooseAModeAtFirstAndMayBrushWithoutAGame) {
    Bring();
    OpenMenu();
    visitor().WaitFor("Your brush has two cleaning modes.", 1min);
    EXPECT_THAT(FaultsInEveryLanguage(), IsEmpty());
    visitor().Tap("Clean");
    visitor().Tap("Confirm");
    world.Wait(2s);
    EXPECT_EQ(world.Brush().Settings().Get(Sim::Setting::MotorMode), static_cast<int>(Sim::MotorMode::Power));

    EXPECT_THAT(account().GetAccountInfo().named_molarixes, IsEmpty()) << "only families name their brushes";

    MXConnectUI& brushes = *MXConnectUI::Instance();
    // Begun by hand while the motor is still off, which the app allows for a while. The 40 s of
    // brushing follow at once.
    brushes.ToggleBackgroundBrushing();
    world.Brush().Hand().SwitchOn().Brush(Sim::Direction::Up, 40s).SwitchOff();
    world.Wait(35s);
    // After 35 of 40 s it is still recording and the phone may not sleep. A minute later the motor
    // has stopped, and both must be over.
    EXPECT_TRUE(brushes.IsBackgroundBrushing());
    EXPECT_EQ(world.Runtime.Phone.GetSleepTimeout(), Phone::NeverSleep);
    world.Wait(1min);
    EXPECT_FALSE(brushes.IsBackgroundBrushing());
    EXPECT_NE(world.Runtime.Phone.GetSleepTimeout(), Phone::NeverSleep);
    EXPECT_EQ(menu().launches, 0);
    // Asserted and not just expected, since the next line takes the first session of the list.
    ASSERT_EQ(world.Backend.Sdk.Sessions().size(), 1u);
    const Bytes brushing = world.Backend.Sdk.Session(world.Backend.Sdk.Sessions().front());
    EXPECT_EQ(Sim::FiledBrushing::Read(brushing)->target, Chronos::GetPlayTime());
}

// Tests of recording without a game. The setting marks the first choice of a mode as made;
// otherwise its popup would stand in the way of each test.
class AdultsBrushingTest : public AdultsTest {
protected:
    AdultsBrushingTest() { world.Settings.Set("FirstRunBrushmodeInstantiated", 1); }

    // As they are filed, oldest first.
    std::vector<Sim::FiledBrushing> Filed() {
        // Reads each session that the backend holds and sorts them by their start, so that
        // ElementsAre can compare them in the order of brushing. A session that can't be read has
        // no place here, as the result is dereferenced unchecked.
        std::vector<Sim::FiledBrushing> all;
        for (const std::string& id : world.Backend.Sdk.Sessions()) {
            all.push_back(*Sim::FiledBrushing::Read(world.Backend.Sdk.Session(id)));
        }
        std::ranges::sort(all, {}, &Sim::FiledBrushing::start);
        return all;
    }
    // Takes the app away as a phone call does: focus goes first and the pause follows, and both
    // return in reverse order. Time runs on meanwhile, and so does a brush.
    void Call(Engine::Duration length) {
        world.Runtime.Phone.SetFocus(false);
        world.Runtime.Phone.SetPaused(true);
        world.Wait(length);
        world.Runtime.Phone.SetPaused(false);
        world.Runtime.Phone.SetFocus(true);
    }
    // Matches a brushing by who recorded it and for how long, give or take a second. Brushed(20s,
    // true) takes one of 19 to 21 s that the brush recorded alone.
    static auto Brushed(std::chrono::seconds time, bool isAlone) {
        return AllOf(Field(&Sim::FiledBrushing::offline, isAlone),
                     Property(&Sim::FiledBrushing::Seconds, FloatNear(static_cast<float>(time.count()), 1)));
    }
    static MXConnectUI& Brushes() { return *MXConnectUI::Instance(); }
};

// One brushing of 240 s is filed in three pieces. The first 20 s pass before the app opens and the
// call takes 45 s, both recorded by the brush alone. The rest, before and after the call, stays a
// single piece of about 173 s, since 45 s is far below the longest absence of five minutes.
TEST_F(AdultsBrushingTest, CountsFromTheFirstLookAtTheAppAndThroughACall) {
    world.Brush().Hand().SwitchOn().Brush(Sim::Direction::Up, 4min).SwitchOff();
    world.Wait(20s);
    OpenMenuWithBrush();
    EXPECT_TRUE(Brushes().IsBackgroundBrushing()) << "it ran before the app was there";
    world.Wait(30s);
    Call(45s);
    world.Wait(10s);
    EXPECT_TRUE(Brushes().IsBackgroundBrushing());
    world.Wait(3min);
    EXPECT_FALSE(Brushes().IsBackgroundBrushing());
    world.Wait(20s);
    EXPECT_THAT(Filed(), ElementsAre(Brushed(20s, true), Brushed(173s, false), Brushed(45s, true)))
        << "alone, with the app, and alone again during the call";
}

// The app opens 95 s into a brushing of 120 s. Less than 30 s are left for it, and they still have
// to be filed; together both pieces must come to 120 s, within 3.
TEST_F(AdultsBrushingTest, KeepsTheLastSecondsOfWhoOpensTheAppLate) {
    world.Brush().Hand().SwitchOn().Brush(Sim::Direction::Up, 2min).SwitchOff();
    world.Wait(95s);
    OpenMenuWithBrush();
    world.Wait(1min);
    const std::vector<Sim::FiledBrushing> pieces = Filed();
    ASSERT_THAT(pieces, testing::SizeIs(2));
    EXPECT_LT(pieces[1].Seconds(), 30);
    EXPECT_NEAR(pieces[0].Seconds() + pieces[1].Seconds(), 120, 3);
}

// Without a motor nothing begins by itself, so the button decides what the app records. The first
// 20 s lie before it and the next 20 s between its two taps. The later 50 s, with the brush
// connected but the button untouched, are recorded by the brush and fetched afterwards.
TEST_F(AdultsBrushingTest, CountsABrushWithoutAMotorBeforeAndWithoutTheButton) {
    Sim::SimBrush& brush = world.Nearby.AddBrush({.Model = Sim::Model::Ibis});
    OpenMenu();
    visitor().WaitFor("DisConnButton_0", 1min);
    world.Wait(1s);
    brush.Hand().Brush(Sim::Direction::Up, 60s);
    world.Wait(20s);
    Brushes().ToggleBackgroundBrushing();
    world.Wait(20s);
    Brushes().ToggleBackgroundBrushing();
    world.Wait(1min);
    brush.Hand().Brush(Sim::Direction::Up, 50s);
    world.Wait(90s);
    EXPECT_THAT(Filed(), ElementsAre(Brushed(20s, true), Brushed(20s, false), Brushed(51s, true)));
}

// The phone sleeps for an hour, longer than the longest absence, so the old recording must not run
// on into the new brushing. Four pieces follow: about 40 s up with the app and 60 s alone, then 40
// s left alone and 80 s with the app.
TEST_F(AdultsBrushingTest, EndsWhenThePhoneIsPutAwayUntilTheNextMorning) {
    OpenMenuWithBrush();
    world.Brush().Hand().SwitchOn().Brush(Sim::Direction::Up, 100s).SwitchOff();
    world.Wait(40s);
    world.Runtime.Phone.SetFocus(false);
    world.Runtime.Phone.SetPaused(true);
    world.Wait(1h);
    world.Brush().Hand().SwitchOn().Brush(Sim::Direction::Left, 2min).SwitchOff();
    world.Wait(40s);
    world.Runtime.Phone.SetPaused(false);
    world.Runtime.Phone.SetFocus(true);
    world.Wait(3min);
    const std::vector<Sim::FiledBrushing> all = Filed();
    EXPECT_THAT(all, testing::SizeIs(4)) << "with the app and then alone, alone and then with the app";
    // The evening goes up and the morning left, so a piece with both directions would have joined
    // the two.
    for (const Sim::FiledBrushing& brushing : all) {
        EXPECT_TRUE(brushing.up == 0 || brushing.left == 0) << "two brushings in one";
    }
}

// Stopping by hand has to hold for as long as the motor runs on. Only after it was off does the
// next start count again.
TEST_F(AdultsBrushingTest, EndsByHandUntilTheBrushWasOff) {
    OpenMenuWithBrush();
    world.Brush().PressButton();
    world.Wait(5s);
    ASSERT_TRUE(Brushes().IsBackgroundBrushing());
    Brushes().ToggleBackgroundBrushing();
    world.Wait(10s);
    EXPECT_FALSE(Brushes().IsBackgroundBrushing());
    // Off and on again, with 2 s each for the app to notice; this lifts the stop by hand.
    world.Brush().PressButton();
    world.Wait(2s);
    world.Brush().PressButton();
    world.Wait(2s);
    EXPECT_TRUE(Brushes().IsBackgroundBrushing());
    world.Brush().PressButton();
    world.Wait(2s);

    // Begun by hand with the motor off. The app gives up after 15 s, so at 13 s it still waits,
    // and the message must come soon after.
    Brushes().ToggleBackgroundBrushing();
    world.Wait(13s);
    EXPECT_TRUE(Brushes().IsBackgroundBrushing()) << "there is time to switch it on";
    const char* message =
        "The brush wasn't switched on, so nothing was recorded. Recording begins by itself as soon as it runs.";
    visitor().WaitFor(message, 20s);
    EXPECT_FALSE(Brushes().IsBackgroundBrushing());
    // The start of the motor both begins a new recording and solves the popup, which closes
    // without a tap.
    world.Brush().PressButton();
    world.Wait(2s);
    EXPECT_TRUE(Brushes().IsBackgroundBrushing());
    EXPECT_FALSE(visitor().Sees(message)) << "it runs";
}

// Disconnecting by hand ends the recording too, as 30 s without a link is more than the 15 s
// allowed. The 40 s before it are filed, though the brush runs on.
TEST_F(AdultsBrushingTest, LetGoOfABrushThatRecords) {
    OpenMenuWithBrush();
    world.Brush().Hand().SwitchOn().Brush(Sim::Direction::Up, 5min);
    world.Wait(40s);
    ASSERT_TRUE(Brushes().IsBackgroundBrushing());
    visitor().Tap("DisConnButton_0");
    world.Wait(30s);
    EXPECT_FALSE(world.Brush().IsConnected());
    EXPECT_FALSE(Brushes().IsBackgroundBrushing());
    EXPECT_THAT(Filed(), ElementsAre(Brushed(40s, false)));
}

// The brush is stopped by hand in the app while it runs, then switched off and on where the app
// can't see it. Being away lifts the stop as well, so the running brush is recorded when it
// returns.
TEST_F(AdultsBrushingTest, CountsTheNextTimeOfABrushThatWasCarriedAwayAfterStop) {
    OpenMenuWithBrush();
    Sim::SimBrush& brush = world.Brush();
    brush.PressButton();
    world.Wait(5s);
    Brushes().ToggleBackgroundBrushing();
    brush.Rssi = Sim::Peripheral::OutOfReach;
    brush.HangUp();
    world.Wait(5s);
    brush.PressButton();
    world.Wait(1min);
    brush.PressButton();
    world.Wait(5s);
    brush.Rssi = -50;
    world.Wait(20s);
    EXPECT_TRUE(Brushes().IsBackgroundBrushing());
}

// Without a motor, 60 s of rest end a recording. The pause of 50 s is too short for that, and so
// are the first 50 s after the last stroke.
TEST_F(AdultsBrushingTest, MayForgetToStopABrushWithoutAMotor) {
    Sim::SimBrush& brush = world.Nearby.AddBrush({.Model = Sim::Model::Ibis});
    OpenMenu();
    visitor().WaitFor("DisConnButton_0", 1min);
    world.Wait(1s);
    Brushes().ToggleBackgroundBrushing();
    brush.Hand().Brush(Sim::Direction::Up, 60s).Pause(50s).Brush(Sim::Direction::Left, 60s);
    world.Wait(170s + 50s);
    EXPECT_TRUE(Brushes().IsBackgroundBrushing()) << "there was one pause, and this may be another";
    world.Wait(20s);
    EXPECT_FALSE(Brushes().IsBackgroundBrushing());
    // The time shown is 60 + 50 + 60 = 170 s: the pause in the middle counts, while the rest at
    // the end is subtracted. The filed brushing counts the strokes alone, 120 s and a little.
    EXPECT_NEAR(Brushes().GetBackgroundSeconds(), 170, 2);
    EXPECT_THAT(Filed(), ElementsAre(Brushed(122s, false))) << "each time it takes a second to be still";
}

// Popups about updates may not keep a brushing from being recorded. The offer goes away while
// somebody brushes and returns afterwards; the news stays unanswered during the second brushing,
// which is filed all the same.
TEST_F(AdultsBrushingTest, DoesNotWaitForAnswersAboutUpdates) {
    constexpr const char* offer =
        "There is an update for your brush.\n\nIt takes a few minutes, and without it the app can't use the brush. "
        "Please leave it close by. Start now?";
    constexpr const char* news = "Your brush is up to date.";
    OfferFirmware();
    OpenMenuWithBrush();
    visitor().WaitFor(offer);
    world.Brush().Hand().SwitchOn().Brush(Sim::Direction::Up, 2min).SwitchOff();
    world.Wait(10s);
    EXPECT_FALSE(visitor().Sees(offer)) << "somebody is brushing";
    visitor().WaitFor(offer, 2min);
    EXPECT_THAT(Filed(), ElementsAre(Brushed(2min, false)));

    visitor().Tap("OK");
    visitor().WaitFor(news, 10min);
    world.Brush().Hand().SwitchOn().Brush(Sim::Direction::Left, 1min).SwitchOff();
    world.Wait(90s);
    EXPECT_THAT(Filed(), ElementsAre(Brushed(2min, false), Brushed(1min, false)));
}

// The partner's brush is running and has the stronger signal, but the first request still seeks
// the adult's own. It ends with a message and no connection, even a minute later. Asking a second
// time is taken as consent to another brush.
TEST_F(AdultsBrushingTest, AskTwiceForAnotherBrushThanTheirOwn) {
    OpenMenuWithBrush();
    Sim::SimBrush& partners = world.Nearby.AddBrush({.Rssi = -30});
    partners.Hand().SwitchOn().Brush(Sim::Direction::Up, 5min);
    world.Brush().Rssi = Sim::Peripheral::OutOfReach;
    world.Brush().HangUp();
    visitor().WaitFor("ConnectButton_0", 5s);
    Brushes().AskForBrush();
    visitor().WaitFor("The brush was not found. Is it switched on and nearby?", 30s);
    world.Wait(1min);
    EXPECT_EQ(Sdk().GetSerial(1), "") << "the partner's is nobody else's";
    visitor().Tap("OK");
    Brushes().AskForBrush();
    visitor().WaitFor("DisConnButton_0", 10s);
    EXPECT_EQ(Sdk().GetSerial(1), partners.GetSerialNumber());
}

// The own brush comes back with -60 beside a partner's at -30, and has to be preferred while
// nobody asks for another.
TEST_F(AdultsBrushingTest, GoesOnWithABrushThatComesBackBesideAnother) {
    OpenMenuWithBrush();
    Sim::SimBrush& brush = world.Brush();
    Sim::SimBrush& partners = world.Nearby.AddBrush({.Rssi = -30});
    brush.Hand().SwitchOn().Brush(Sim::Direction::Up, 2min).SwitchOff();
    world.Wait(40s);
    brush.Rssi = Sim::Peripheral::OutOfReach;
    brush.HangUp();
    world.Wait(25s);
    brush.Rssi = -60;
    world.Wait(2min);
    // The gap of 25 s is longer than the app waits for a link, so a new recording begins
    // afterwards. The brush fills the gap itself: 40 + 25 + 54 s make up nearly all of the 120.
    EXPECT_THAT(Filed(), ElementsAre(Brushed(40s, false), Brushed(25s, true), Brushed(54s, false)));

    brush.Rssi = Sim::Peripheral::OutOfReach;
    brush.HangUp();
    visitor().WaitFor("ConnectButton_0", 5s);
    world.Wait(1min);
    // A minute of quiet search leaves the partner's brush alone. The tap that follows is a
    // request, and now it is taken at once.
    EXPECT_TRUE(visitor().Sees("ConnectButton_0"));
    visitor().Tap("ConnectButton_0");
    visitor().WaitFor("DisConnButton_0", 10s);
    EXPECT_EQ(Sdk().GetSerial(1), partners.GetSerialNumber()) << "somebody asks for it";
}

// Two brushings of 2 min wait in the brush while a third is under way. They may be fetched only
// when the motor rests, so that the transfer doesn't meet a recording.
TEST_F(AdultsBrushingTest, BringsInWhatWasBrushedWithoutThePhone) {
    for (int i = 0; i < 2; ++i) {
        world.Brush().Hand().SwitchOn().Brush(Sim::Direction::Up, 60s).Brush(Sim::Direction::Left, 60s).SwitchOff();
        world.Wait(5min);
    }
    world.Brush().Hand().SwitchOn().Brush(Sim::Direction::Down, 50s).SwitchOff();
    OpenMenuWithBrush();
    world.Wait(10s);
    // Ten seconds after connecting the old data must still be in the brush, as the third brushing
    // isn't over.
    EXPECT_TRUE(Sdk().IsOfflineDataAvailable(1)) << "somebody is brushing";
    world.Wait(2min);
    EXPECT_FALSE(Sdk().IsOfflineDataAvailable(1));
    EXPECT_THAT(Filed(), ElementsAre(Brushed(2min, true), Brushed(2min, true), Brushed(48s, false)));
    // The fetched brushings must belong to the user who is logged in, just like the one recorded
    // with the app.
    EXPECT_THAT(Filed(), Each(Field(&Sim::FiledBrushing::user, account().GetUserId())));
}

// This model gets a text that speaks of its charger, and the warning comes unasked after the
// connection.
TEST_F(AdultsBrushingTest, HearThatTheirBrushHasAChargerOfItsOwn) {
    Sim::SimBrush& brush = world.Nearby.AddBrush({.Model = Sim::Model::Avocet});
    brush.Battery().SetCharge(0.02f);
    OpenMenu();
    Close("The brush's battery is low.\nPlease put it on its charger.");
}

TEST_F(AdultsBrushingTest, SwitchTheWarningsAboutPressureOff) {
    OpenMenuWithBrush();
    menu().calibration->SetActive(true);
    world.Wait(1s);
    EXPECT_THAT(FaultsInEveryLanguage(), IsEmpty());
    // The switch has no text to tap by, so it is found by its type and tapped in the middle of its
    // area on the screen. The page must then name the switched-off warnings as its reason.
    visitor().TapAt(menu().calibration->GetBelow<Toggle>().at(0)->GetBox().AreaOnScreen().Center());
    visitor().WaitFor("The warnings about pressure are switched off. Without them the pressure isn't shown.");
    EXPECT_THAT(FaultsInEveryLanguage(), IsEmpty());
}

// Adults get a plain message during an update and no quiz. The setting again keeps the first
// choice of a mode from covering the offer.
TEST_F(AdultsTest, WaitForAnUpdateWithoutAQuiz) {
    OfferFirmware();
    world.Settings.Set("FirstRunBrushmodeInstantiated", 1);
    OpenMenuWithBrush();
    Close(
        "There is an update for your brush.\n\nIt takes a few minutes, and without it the app can't use the brush. "
        "Please leave it close by. Start now?");
    visitor().WaitFor("Your brush is being updated.\n\nPlease leave it close by until it is done.");
    EXPECT_THAT(FaultsInEveryLanguage(), IsEmpty());
    EXPECT_FALSE(visitor().Sees("Play a quiz while you wait"));
    Close("Your brush is up to date.");
}

// Walks through the quiz with the answers of its key, looking for faults in every language before
// and after each step, so a new question is covered once it has its letter in the key.
TEST_F(BrushPagesTest, EveryQuestionOfTheQuizFits) {
    OpenMenu();
    MXConnectUI::Instance()->AllowPopups = false;
    QuizController& quiz = menu().Put<QuizController>(Fill());
    quiz.RestartQuiz();
    quiz.ShowQuiz();
    visitor().Tap("Start");
    for (const char answer : Quiz::AnswerKey) {
        visitor().Tap("Answer_" + std::string(1, answer));
        EXPECT_THAT(FaultsInEveryLanguage(), IsEmpty());
        visitor().Tap("Next");
    }
    visitor().WaitFor("All questions answered!");
    EXPECT_THAT(FaultsInEveryLanguage(), IsEmpty());
    quiz.ShowUpdateEnd();
    // A finished quiz has to make way for the news when the update ends. One that was started
    // again stays open, as the second call below shows.
    EXPECT_FALSE(quiz.Object().IsActive()) << "the news can be read";
    quiz.ShowQuiz();
    visitor().Tap("Play again");
    visitor().WaitFor("Who will play with you?");
    quiz.ShowUpdateEnd();
    EXPECT_TRUE(quiz.Object().IsActive()) << "one under way can go on";
}

class WinterTest : public BrushPagesTest {
protected:
    // Starts the world at noon on 6 December, a day on which the app offers its winter dress.
    WinterTest()
        : BrushPagesTest("Zenda Molarix",
                         {.VirtualTime = true, .Seed = 1, .Start = std::chrono::sys_days(2026y / 12 / 6) + 12h}) {}
};

TEST_F(WinterTest, GamesDressUpForThoseWhoLikeIt) {
    OpenMenu(AppState::Glimmora);
    visitor().WaitFor("Happy holidays!\n\nThe game can dress up for winter. Try the switch beside the present!");
    // A tap near the corner, away from the message, to get it out of the way before the page is
    // checked.
    visitor().TapAt({20, 20});
    world.Wait(1s);
    EXPECT_THAT(FaultsInEveryLanguage(), IsEmpty());
    const bool wasActive = AppStartHook::Current().IsChristmasActive();
    // The switch is labelled with its present state, so the text to tap depends on how the app
    // began. One change has to ask the menu for exactly one refresh.
    visitor().Tap(wasActive ? "ON" : "OFF");
    EXPECT_NE(AppStartHook::Current().IsChristmasActive(), wasActive);
    EXPECT_EQ(menu().refreshes, 1);
}

// Until CustomStart has given the panel its medals, a tap where the first one will be must do
// nothing. After it, and 3 s for the panel to arrive, the same tap counts once.
TEST_F(BrushPagesTest, AnImpatientFingerFindsNoMedalsWhileThePanelStillComes) {
    ScorePanelManager& panel = world.Runtime.Scene.Build(nullptr, [](GameObject& root) -> ScorePanelManager& {
        return AddCanvas(root, Cover::Global).Put<ScorePanelManager>(Fill());
    });
    world.Wait(100ms);
    // Looks up the place anew for each tap, since the medal may have moved with the panel in
    // between.
    const auto tapFirstMedal = [&] { world.Visitor.TapAt(panel.GetFirstMedal().AreaOnScreen().Center()); };
    int rewards = 0;
    panel.RewardPressed.Add(&panel, [&rewards] { ++rewards; });
    tapFirstMedal();
    EXPECT_EQ(rewards, 0);
    panel.CustomStart({.Medals = {ScorePanelManager::MedalType::REWARD}});
    world.Wait(3s);
    tapFirstMedal();
    EXPECT_EQ(rewards, 1);
}

}  // namespace
}  // namespace App
