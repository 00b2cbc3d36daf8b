/*
 * Takes simulated brushes through a firmware update, from the offer to the new image, and disturbs
 * it on the way with cancels, drops, losses and other brushes. The fixture stores images, connects
 * a SimBrush and then looks at both sides: the status that the controller gives for the handle,
 * and what the brush itself holds. A test moves on by running the loop, either for a fixed time or
 * until a state is reached. Where a brush is put away before the next is added, it is so that a
 * later search can't find the old one.
 */
#include "sdk/control/FirmwareController.h"

#include "sdk/brush/DeviceTest.h"
#include "sdk/firmware/BootloaderCodes.h"
#include "sdk/persistence/Stores.h"
#include "sim/brush/Uuids.h"

namespace Molarix::Mobile::SDK {
namespace {

using Core::ConnectionState;
using Core::DeviceHandle;
using Engine::Version;
using Sim::FirmwareImage;
using Sim::Model;
using State = FirmwareUpdateState;

// Both ends must agree on the two codes: the constructor puts them into the settings, and AddBrush
// into the brush.
constexpr int RebootCode = 0x21;
constexpr int ActivationCode = 0x42;
constexpr Version OldVersion{1, 0, 1};
constexpr Version NewVersion{1, 9, 7};

// One model of each generation, and what its images are called before the version.
const struct {
    Sim::Model Model;
    std::string Image;
} Generations[] = {
    {Model::Ibis, "MXH3~1.3~"},
    {Model::Plover, "MolarixAdult~9.7.14~"},
    {Model::Gannet, "MXQ1~1.0~"},
    {Model::Dunlin, "MXVF.1.0~1.0~"},
};

class FirmwareControllerTest : public DeviceTest {
protected:
    // The codes have to be in the settings before ReadBootloaderCodes is called with them. The
    // members are built before this body runs, so the controller already exists when the codes
    // arrive.
    FirmwareControllerTest() {
        settings.Set("BootloaderRebootCode", RebootCode);
        for (const std::string model : {"Curlew", "Avocet", "Gannet", "Shrike", "Dunlin"}) {
            settings.Set("BootloaderActivationCode." + model, ActivationCode);
        }
        ReadBootloaderCodes(settings, configurations);
    }

    Sim::SimBrush& AddBrush(Model model, Version firmware = OldVersion) {
        return central.AddBrush({.Model = model,
                                 .Firmware = firmware.ToString(),
                                 .RebootCode = RebootCode,
                                 .ActivationCode = ActivationCode});
    }
    void Store(const std::string& name, const FirmwareImage& image) {
        // The name must end in its separator, as the version goes right behind it: "MXQ1~1.0~" and
        // 1.9.7 give "MXQ1~1.0~1.9.7".
        Store(name + image.Version.ToString(), image.GetFile());
    }
    void Store(const std::string& name, Engine::Bytes file) {
        Firmware firmware(name);
        firmware.ParseFirmwareFile(std::move(file));
        repositories.Firmware->Update(firmware);
    }

    // EXPECT notes a missing offer but does not stop the test, which then goes on with the handle.
    DeviceHandle FindOffer() {
        const DeviceHandle handle = Connect();
        EXPECT_EQ(Status(handle).State, State::Available);
        return handle;
    }
    DeviceHandle StartUpdate() {
        const DeviceHandle handle = FindOffer();
        EXPECT_TRUE(controller.StartFirmwareUpdate(handle));
        return handle;
    }
    // Takes whatever is offered until nothing is left to offer. Who is patient also connects the
    // brush again whenever the app has given it up.
    bool Update(const DeviceHandle& handle, bool isPatient = false) {
        // The status is read before an offer is taken, so a pass that starts an update can't also
        // end the wait. Ready alone would not do, because a brush with an open offer is Ready too;
        // None has to come with it.
        return loop.RunUntil(
            [&] {
                const FirmwareUpdateStatus status = Status(handle);
                if (status.State == State::Available) controller.StartFirmwareUpdate(handle);
                if (isPatient && !devices.AutoReconnectInProgress(handle)) devices.Discover(handle);
                return devices.GetConnectionState(handle) == ConnectionState::Ready && status.State == State::None;
            },
            30min);
    }
    // The brush is the next one's to find, or nobody's.
    void PutAway(const DeviceHandle& handle, Sim::SimBrush& brush) {
        // A brush left in reach could be found by the next search in place of the one just added.
        devices.ReleaseHandle(handle);
        brush.Rssi = Sim::Peripheral::OutOfReach;
    }

    FirmwareUpdateStatus Status(const DeviceHandle& handle) { return controller.GetFirmwareUpdateStatus(handle); }
    using DeviceTest::WaitFor;
    // Without the using line above, this overload would hide those of DeviceTest.
    bool WaitFor(const DeviceHandle& handle, State state) {
        return loop.RunUntil([&] { return Status(handle).State == state; }, 5min);
    }

    // The controller keeps references to these members, so they stand before it: they are built
    // earlier and destroyed later.
    Core::SdkConfiguration configuration;
    Core::ScreenTimeout screenTimeout{phone};
    Repositories repositories = Persistence::OpenRepositories(folder, true);
    FirmwareController controller{devices, *repositories.Firmware, *repositories.SeenDevices, screenTimeout,
                                  configuration};
};

TEST_F(FirmwareControllerTest, BringsEveryGenerationToItsNewFirmware) {
    const int sleepTimeout = phone.GetSleepTimeout();
    for (const auto& [model, name] : Generations) {
        SCOPED_TRACE(name);
        Sim::SimBrush& brush = AddBrush(model);
        const FirmwareImage image{.Model = model, .Version = NewVersion, .Blocks = 30};
        Store(name, image);
        // The older 1.8.0 is stored last, so an offer of 1.9.7 shows that the version decides and
        // not the order of storing.
        Store(name, {.Model = model, .Version = {1, 8, 0}});
        const DeviceHandle handle = FindOffer();
        EXPECT_EQ(Status(handle).FirmwareVersion, NewVersion);
        EXPECT_TRUE(repositories.SeenDevices->GetById(brush.GetSerialNumber()));

        EXPECT_TRUE(controller.StartFirmwareUpdate(handle));
        ASSERT_TRUE(WaitFor(handle, State::Updating));
        EXPECT_EQ(phone.GetSleepTimeout(), Engine::Phone::NeverSleep);
        ASSERT_TRUE(WaitFor(handle, State::Success));
        // Success is known before the last restart, so the brush has to be Ready again before its
        // new version is read.
        ASSERT_TRUE(WaitFor(handle, ConnectionState::Ready));
        EXPECT_EQ(Status(handle).State, State::None);
        EXPECT_EQ(devices.GetDeviceInfo(handle).FirmwareVersion, NewVersion);
        EXPECT_EQ(brush.Firmware().GetContent(), image.GetPayload());
        EXPECT_THAT(brush.GetComplaints(), testing::IsEmpty());
        loop.RunFor(1s);
        EXPECT_EQ(phone.GetSleepTimeout(), sleepTimeout);
    }
}

TEST_F(FirmwareControllerTest, OffersWhatABrushNeedsAndCanTake) {
    // Takes back the code that the constructor gave this model, for the last case below.
    configurations.GetConfiguration(Core::DeviceInfo(Core::DeviceModel::Shrike))->Bootloader = {};
    // The image stored is 1.9.7 in each case. A Kestrel at 1.8.0 is offered it, but one at 1.9.7
    // only with experimental firmware on. The Avocet goes by another rule: 1.1.30 gets an offer
    // and 1.1.40 gets none, though 1.9.7 is newer than both. The Gannet's image has 2.0 in its
    // name where Generations has 1.0.
    const struct {
        std::string_view Why;
        Sim::Model Model;
        std::string Name;
        Version Firmware;
        bool IsOffered;
        bool IsExperimental = false;
    } cases[] = {
        {"newer", Model::Kestrel, "MolarixElectric~1.0.0~", {1, 8, 0}, true},
        {"the same", Model::Kestrel, "MolarixElectric~1.0.0~", NewVersion, false},
        {"the same, but experimental", Model::Kestrel, "MolarixElectric~1.0.0~", NewVersion, true, true},
        {"for another bootloader", Model::Gannet, "MXQ1~2.0~", {1, 0, 0}, false},
        {"older than the board needs", Model::Avocet, "MXA1~1.0~", {1, 1, 30}, true},
        {"all that the board needs", Model::Avocet, "MXA1~1.0~", {1, 1, 40}, false},
        {"a bootloader that would not obey", Model::Shrike, "MXT1~1.0~", {1, 0, 0}, false},
    };
    for (const auto& [why, model, name, firmware, isOffered, isExperimental] : cases) {
        SCOPED_TRACE(why);
        // Written in every pass, so the experimental case does not carry over into the next.
        configuration.UseExperimentalFirmware = isExperimental;
        Sim::SimBrush& brush = AddBrush(model, firmware);
        Store(name, {.Model = model, .Version = NewVersion});
        // FindOffer would not do here, as it expects an offer in every case.
        const DeviceHandle handle = Connect();
        EXPECT_EQ(Status(handle).State, isOffered ? State::Available : State::None);
        PutAway(handle, brush);
    }
}

TEST_F(FirmwareControllerTest, OffersAgainWhatABrushHasNotHeard) {
    Sim::SimBrush& brush = AddBrush(Model::Gannet);
    Store("MXQ1~1.0~", {.Model = Model::Gannet, .Version = NewVersion});
    const DeviceHandle handle = FindOffer();

    // Loses what the phone sends and lets through what the brush sends, so the brush can't hear
    // the command to restart.
    central.GetAir().Said.Add(this, [](Sim::Transmission& said) { said.IsLost = !said.IsFromPeripheral; });
    EXPECT_TRUE(controller.StartFirmwareUpdate(handle));
    loop.RunFor(3s);
    central.GetAir().Said.RemoveAll(this);
    // After 3 seconds the controller still expects the restart. As none comes, the status has to
    // fall back to Available, and the second try can be heard.
    EXPECT_EQ(Status(handle).State, State::Rebooting);
    ASSERT_TRUE(WaitFor(handle, State::Available));
    EXPECT_TRUE(Update(handle));
    EXPECT_EQ(brush.GetFirmwareVersion(), NewVersion.ToString());
}

TEST_F(FirmwareControllerTest, WaitsForABrushThatHasToRestartToClearItsMemory) {
    // Built by hand because AddBrush has no way to pass ErasesWhileStarting. The codes must still
    // match the settings.
    Sim::SimBrush& brush = central.AddBrush({.Model = Model::Dunlin,
                                             .Firmware = OldVersion.ToString(),
                                             .RebootCode = RebootCode,
                                             .ActivationCode = ActivationCode,
                                             .ErasesWhileStarting = true});
    Store("MXVF.1.0~1.0~", {.Model = Model::Dunlin, .Version = NewVersion});
    const DeviceHandle handle = Discover();
    EXPECT_TRUE(Update(handle));
    EXPECT_EQ(brush.GetFirmwareVersion(), NewVersion.ToString());
}

TEST_F(FirmwareControllerTest, StopsInTheBackgroundAndGoesOnWithTheNextConnection) {
    Sim::SimBrush& brush = AddBrush(Model::Plover);
    Store("MolarixAdult~9.7.14~", {.Model = Model::Plover, .Version = NewVersion, .Blocks = 50});
    const DeviceHandle handle = StartUpdate();
    ASSERT_TRUE(WaitFor(handle, State::Updating));
    // The app leaves the front while the 50 blocks are being sent. Within the minute the link must
    // be gone and the phone allowed to sleep.
    phone.SetFocus(false);
    loop.RunFor(1min);
    EXPECT_FALSE(brush.IsConnected());
    EXPECT_NE(phone.GetSleepTimeout(), Engine::Phone::NeverSleep);
    phone.SetFocus(true);
    loop.RunFor(1s);
    // Update without patience does not call Discover, so the search has to be started here.
    devices.Discover(handle);
    EXPECT_TRUE(Update(handle));
    EXPECT_EQ(brush.GetFirmwareVersion(), NewVersion.ToString());
}

TEST_F(FirmwareControllerTest, KnowsWhatToOfferAsSoonAsTheBrushIsReady) {
    AddBrush(Model::Avocet, {1, 1, 30});
    Store("MXA1~1.0~", {.Model = Model::Avocet, .Version = NewVersion});
    const DeviceHandle handle = devices.GetDevice();
    // Its first status comes only after the last command.
    bool isPrepared = false;
    // Listens before Discover, or the first status could slip through. The order of the checks
    // matters: the awaited reply sets the flag, a status that comes before it is emptied, and an
    // empty notification is then lost.
    central.GetAir().Said.Add(this, [&](Sim::Transmission& said) {
        if (said.Value == Engine::Bytes{0xa0, 0x18, 0, 0x28, 0, 0x90, 1} && said.IsFromPeripheral) isPrepared = true;
        if (said.Characteristic.Characteristic == Sim::Uuid::Status && !isPrepared) said.Value.clear();
        if (said.About == Sim::Transmission::Subject::Notification && said.Value.empty()) said.IsLost = true;
    });
    devices.Discover(handle);
    ASSERT_TRUE(WaitFor(handle, ConnectionState::Ready));
    // The loop does not run between Ready and this look, so the offer must be known by then.
    EXPECT_EQ(Status(handle).State, State::Available);
}

TEST_F(FirmwareControllerTest, StopsForGoodWhenSomebodyCancels) {
    for (const auto& [model, name] : Generations) {
        const FirmwareImage image{.Model = model, .Version = NewVersion, .Blocks = 20};
        Store(name, image);
        // Cancels at 0, 800 and so on up to 7200 milliseconds: ten moments for each generation,
        // each with a new brush.
        for (Engine::Duration moment = 0s; moment < 8s; moment += 800ms) {
            SCOPED_TRACE(name + " " + std::to_string(moment / 1ms));
            Sim::SimBrush& brush = AddBrush(model);
            const DeviceHandle handle = StartUpdate();
            loop.RunFor(moment);
            // With 5 blocks written at the cancel, 6 may be there a minute later; 7 would mean
            // that the upload went on.
            const int written = brush.Firmware().GetBlocksWritten();
            controller.CancelFirmwareUpdate(handle);
            devices.Disconnect(handle);
            loop.RunFor(1min);
            EXPECT_FALSE(brush.IsConnected());
            EXPECT_FALSE(devices.AutoReconnectInProgress(handle));
            EXPECT_LE(brush.Firmware().GetBlocksWritten(), written + 1) << "but for one on the air";

            // Has to be read before the next connection, which gives a brush in its bootloader the
            // image. A brush that was not left there may come back with its old firmware, so its
            // content is not compared.
            const bool isLeftInBootloader = brush.IsInBootloader();
            devices.Discover(handle);
            EXPECT_TRUE(WaitFor(handle, ConnectionState::Ready, 2min));
            if (isLeftInBootloader) EXPECT_EQ(brush.Firmware().GetContent(), image.GetPayload());
            PutAway(handle, brush);
        }
    }
}

TEST_F(FirmwareControllerTest, LetsGoOfABrushInTheMiddle) {
    AddBrush(Model::Plover);
    Store("MolarixAdult~9.7.14~", {.Model = Model::Plover, .Version = NewVersion, .Blocks = 50});
    const DeviceHandle handle = StartUpdate();
    ASSERT_TRUE(WaitFor(handle, State::Updating));
    loop.RunFor(500ms);
    // Nobody cancels here: the handle goes away during the upload. The phone must still be allowed
    // to sleep again, and the brush stays in reach for the Connect at the end.
    devices.ReleaseHandle(handle);
    loop.RunFor(30s);
    EXPECT_NE(phone.GetSleepTimeout(), Engine::Phone::NeverSleep);
    Connect();
}

TEST_F(FirmwareControllerTest, GetsThereOverABadLink) {
    Sim::Weather weather = Sim::Weather::Bad();
    weather.DropsPerMinute = 3;
    for (const auto& [model, name] : Generations) {
        SCOPED_TRACE(name);
        Sim::SimBrush& brush = AddBrush(model);
        const FirmwareImage image{.Model = model, .Version = NewVersion, .Blocks = 20};
        Store(name, image);
        const DeviceHandle handle = FindOffer();
        // The weather turns only after the offer is found, and is reset before the next brush is
        // added, so the search for an offer is not part of the trial.
        central.SetWeather(weather);
        // Patience is needed, as the controller may give up a brush whose link keeps dropping, and
        // the test then has to connect it again.
        EXPECT_TRUE(Update(handle, true));
        EXPECT_EQ(brush.Firmware().GetContent(), image.GetPayload());
        central.SetWeather({});
        PutAway(handle, brush);
    }
}

TEST_F(FirmwareControllerTest, GoesOnByItselfAfterADropAtAnyMoment) {
    for (const auto& [model, name] : Generations) {
        const FirmwareImage image{.Model = model, .Version = NewVersion, .Blocks = 3};
        Store(name, image);
        // Drops the link at 0, 450 and so on up to 8550 milliseconds, twenty moments for each
        // generation.
        for (Engine::Duration moment = 0s; moment < 9s; moment += 450ms) {
            SCOPED_TRACE(name + " " + std::to_string(moment / 1ms));
            Sim::SimBrush& brush = AddBrush(model);
            const DeviceHandle handle = StartUpdate();
            loop.RunFor(moment);
            brush.HangUp();
            // A late drop can find the new version already in place, with no update left to wait
            // for. Otherwise Update runs without patience, so the reconnection has to come from
            // the controller.
            if (brush.GetFirmwareVersion() != NewVersion.ToString()) EXPECT_TRUE(Update(handle));
            EXPECT_EQ(brush.Firmware().GetContent(), image.GetPayload());
            PutAway(handle, brush);
        }
    }
}

TEST_F(FirmwareControllerTest, TakesNoOtherBrushForTheOneThatRestarts) {
    for (const auto& [model, name] : Generations) {
        Store(name, {.Model = model, .Version = NewVersion, .Blocks = 3});
        for (Engine::Duration moment = 0s; moment < 9s; moment += 1500ms) {
            SCOPED_TRACE(name + " " + std::to_string(moment / 1ms));
            Sim::SimBrush& brush = AddBrush(model);
            const DeviceHandle handle = StartUpdate();
            // Added once the update has begun, or Connect might have picked it. A search that went
            // by signal strength alone could take it for the brush that restarts.
            Sim::SimBrush& nearer = central.AddBrush({.Rssi = -20});
            loop.RunFor(moment);
            brush.HangUp();
            if (brush.GetFirmwareVersion() != NewVersion.ToString()) EXPECT_TRUE(Update(handle));
            EXPECT_TRUE(WaitFor(handle, ConnectionState::Ready));
            // Ready could also be reached with the wrong brush, so the version is read from the
            // one that the update was started on.
            EXPECT_EQ(brush.GetFirmwareVersion(), NewVersion.ToString());
            PutAway(handle, brush);
            // PutAway takes only the updated brush out of reach; this one would disturb the next
            // round.
            nearer.Rssi = Sim::Peripheral::OutOfReach;
        }
    }
}

TEST_F(FirmwareControllerTest, WaitsForTheBrushWhileAnotherIsAwakeNearby) {
    Sim::SimBrush& brush = AddBrush(Model::Plover);
    Store("MolarixAdult~9.7.14~", {.Model = Model::Plover, .Version = NewVersion});
    const DeviceHandle handle = StartUpdate();
    central.AddBrush({.Rssi = -40});
    ASSERT_TRUE(WaitFor(handle, State::Updating));
    // Goes out of reach before it hangs up, so it can't be found again at once. When it returns at
    // -60 it is still weaker than the other brush at -40, and must be chosen all the same.
    brush.Rssi = Sim::Peripheral::OutOfReach;
    brush.HangUp();
    loop.RunFor(8s);
    brush.Rssi = -60;
    EXPECT_TRUE(Update(handle));
    EXPECT_EQ(brush.GetFirmwareVersion(), NewVersion.ToString());
}

TEST_F(FirmwareControllerTest, SetsTheChosenModeAgain) {
    Sim::SimBrush& brush = AddBrush(Model::Plover);
    Store("MolarixAdult~9.7.14~", {.Model = Model::Plover, .Version = NewVersion});
    const DeviceHandle handle = FindOffer();
    const auto mode = [&brush] { return brush.Settings().Get(Sim::Setting::MotorMode); };
    const int before = mode();
    // Picks a mode other than the present one: Power gives Sensitive, anything else gives Power.
    const Core::MotorMode chosen =
        devices.GetMotorMode(handle) == Core::MotorMode::Power ? Core::MotorMode::Sensitive : Core::MotorMode::Power;
    brush.SelectMode(static_cast<Sim::MotorMode>(chosen));
    // Gives the app time to hear of the mode, which the brush itself has not saved.
    loop.RunFor(2s);
    controller.StartFirmwareUpdate(handle);
    ASSERT_TRUE(WaitFor(handle, State::Updating));
    EXPECT_EQ(mode(), before) << "it was not saved";
    phone.SetFocus(false);  // which ends the update; the next connection goes on with it
    loop.RunFor(10s);
    // The next connection gets its handle from a new search, so the mode can't hang on the old
    // one. The controller keeps it by serial number.
    devices.ReleaseHandle(handle);
    phone.SetFocus(true);
    loop.RunFor(2s);
    const DeviceHandle next = Discover();
    ASSERT_TRUE(WaitFor(next, ConnectionState::Ready));
    loop.RunFor(2s);
    EXPECT_EQ(brush.GetFirmwareVersion(), NewVersion.ToString());
    EXPECT_EQ(mode(), static_cast<int>(chosen));
    EXPECT_EQ(devices.GetMotorMode(next), chosen);
}

// Sound in every sum, but the brush won't start what doesn't begin with its model.
Engine::Bytes Unstartable(const FirmwareImage& image) {
    Engine::Bytes file = image.GetFile();
    // The search starts at 1, so an id at the very start of the file is passed over. Swapping
    // turns an id that begins with AB into one with BA, and leaves the length and the sum of the
    // bytes as they were. The two characters must differ, or nothing would change.
    const std::size_t title = Engine::ToText(file).find(Sim::ModelFacts::Of(image.Model).ImageId, 1);
    std::swap(file.at(title), file.at(title + 1));
    return file;
}

TEST_F(FirmwareControllerTest, LeavesABrushAloneThatDoesNotStartItsImageUntilThereIsABetterOne) {
    for (const auto& [model, name] : Generations) {
        SCOPED_TRACE(name);
        Sim::SimBrush& brush = AddBrush(model);
        Store(name + "1.9.0", Unstartable({.Model = model}));
        const DeviceHandle handle = StartUpdate();
        loop.RunFor(5min);
        // Disconnected or any lower state will do. After 5 minutes the controller must have
        // stopped seeking the brush and let the phone sleep.
        EXPECT_LE(devices.GetConnectionState(handle), ConnectionState::Disconnected);
        EXPECT_FALSE(devices.AutoReconnectInProgress(handle));
        EXPECT_NE(phone.GetSleepTimeout(), Engine::Phone::NeverSleep);
        EXPECT_EQ(brush.GetFirmwareVersion(), OldVersion.ToString());

        Store(name + "1.9.1", FirmwareImage{.Model = model, .Version = {1, 9, 1}}.GetFile());
        // StartFirmwareUpdate is not called again: connecting must be enough for the brush to get
        // the better image.
        devices.Discover(handle);
        EXPECT_TRUE(WaitFor(handle, ConnectionState::Ready));
        EXPECT_EQ(brush.GetFirmwareVersion(), "1.9.1");
        PutAway(handle, brush);
    }
}

TEST_F(FirmwareControllerTest, UpdatesSeveralBrushesAtOnce) {
    std::vector<DeviceHandle> handles;
    std::vector<Sim::SimBrush*> brushes;
    for (const auto& [model, name] : Generations) {
        brushes.push_back(&AddBrush(model));
        Store(name, {.Model = model, .Version = NewVersion});
        handles.push_back(Discover());
        ASSERT_TRUE(WaitFor(handles.back(), State::Available));
    }
    // All are started before one is waited for. Update runs the loop that they share, so the
    // others move on while the first is watched.
    for (const DeviceHandle& handle : handles) controller.StartFirmwareUpdate(handle);
    for (const DeviceHandle& handle : handles) EXPECT_TRUE(Update(handle));
    for (const Sim::SimBrush* brush : brushes) EXPECT_EQ(brush->GetFirmwareVersion(), NewVersion.ToString());
}

}  // namespace
}  // namespace Molarix::Mobile::SDK
