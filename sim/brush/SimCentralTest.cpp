/*
 * Drives the adapter through its own calls and compares what the phone noted: advertisements,
 * notifications, and news in the order in which it came. Time is virtual, so a wait runs the loop
 * for that span and lets delayed answers fall due. What was heard is emptied between steps, so
 * that an exact list speaks of one step alone.
 */
#include "sim/brush/SimCentral.h"

#include <gmock/gmock.h>

#include "sim/brush/Phone.h"
#include "sim/brush/Uuids.h"

namespace Sim {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

class SimCentralTest : public testing::Test {
protected:
    // The order counts: the adapter's constructor asks for the current loop, and the phone is
    // built on the adapter.
    Engine::Loop loop{{.VirtualTime = true, .Seed = 1}};
    SimCentral central;
    Phone phone{central};
};

TEST_F(SimCentralTest, HearsWhatIsNearWhileItScans) {
    SimBrush& brush = central.AddBrush({.Model = Model::Ibis, .Rssi = -50});
    // Must never be heard: all advertisements below have to come from the first brush.
    central.AddBrush({.Rssi = Peripheral::OutOfReach});
    phone.Wait(1s);
    EXPECT_THAT(phone.Advertisements, IsEmpty());

    central.StartScan();
    phone.Wait(1s);
    // One comes every 40 to 50 ms, which makes twenty or more in a second.
    ASSERT_GT(phone.Advertisements.size(), 10u);
    for (const Engine::BleAdvertisement& heard : phone.Advertisements) {
        EXPECT_EQ(heard.Address, brush.GetAddress());
        EXPECT_EQ(heard.Name, "Molarix");
        EXPECT_EQ(heard.Data->at(0), 0x54);
        EXPECT_NEAR(heard.Rssi, -50, 5);
    }

    central.StopScan();
    // A short grace after the stop; only what comes later would be wrong.
    phone.Wait(100ms);
    phone.Advertisements.clear();
    phone.Wait(1s);
    EXPECT_THAT(phone.Advertisements, IsEmpty());
}

TEST_F(SimCentralTest, DoesOneThingAfterTheOther) {
    SimBrush& brush = central.AddBrush({.SerialNumber = "K1"});
    phone.Connect(brush);
    const auto in = [&brush](const std::string& service, const std::string& uuid) {
        return Engine::BleCharacteristic{brush.GetAddress(), service, uuid};
    };
    phone.TakeNews();
    // All four are asked without a wait between them, and the answers must keep that order,
    // failures included.
    central.Subscribe(in(Uuid::StatusService, Uuid::Status));
    // The serial number can only be read, so this fails.
    central.Write(in(Uuid::InformationService, Uuid::SerialNumber), Bytes{1});
    central.Subscribe(in(Uuid::StatusService, "none"));
    central.Read(in(Uuid::InformationService, "none"));
    phone.Wait(1s);
    EXPECT_THAT(phone.News, ElementsAre("subscribed", "error: Failed to write characteristic: " + Uuid::SerialNumber,
                                        "error: Characteristic not found for Subscribe: none",
                                        "error: Failed to read characteristic: none"));
    // Shows that the failures have neither held up later requests nor changed the value.
    EXPECT_EQ(phone.Read(Uuid::SerialNumber), "K1");
}

TEST_F(SimCentralTest, TellsOfEveryLostConnection) {
    SimBrush& brush = central.AddBrush();
    const auto connectAgain = [&] {
        phone.Connect(brush);
        phone.TakeNews();
    };

    connectAgain();
    brush.HangUp();
    phone.Wait(1s);
    EXPECT_THAT(phone.News, ElementsAre("disconnected"));

    connectAgain();
    // Nobody hangs up here; the link has to notice by itself within the ten seconds.
    brush.Rssi = Peripheral::OutOfReach;
    phone.Wait(10s);
    EXPECT_THAT(phone.News, ElementsAre("disconnected"));
    phone.TakeNews();
    // An attempt that comes to nothing is told like a loss, though no "connected" went before.
    central.Connect(brush.GetAddress());
    phone.Wait(30s);
    EXPECT_THAT(phone.News, ElementsAre("disconnected"));

    brush.Rssi = -60;
    connectAgain();
    central.SwitchOff();
    phone.Wait(1s);
    EXPECT_THAT(phone.TakeNews(), ElementsAre("disconnected", "error: Bluetooth LE Not Enabled"));
    // With the adapter off there is just the one answer, and no second error.
    central.Connect(brush.GetAddress());
    phone.Wait(1s);
    EXPECT_THAT(phone.TakeNews(), ElementsAre("disconnected"));
    // Switching off left the adapter initialised, so it says by itself that it is ready.
    central.SwitchOn();
    phone.Wait(1s);
    EXPECT_THAT(phone.TakeNews(), ElementsAre("ready"));
    connectAgain();
    EXPECT_TRUE(brush.IsConnected());

    central.ShutDown();
    phone.Wait(1s);
    EXPECT_THAT(phone.TakeNews(), ElementsAre("disconnected", "shut down"));
    // Says nothing on its own; the refusal shows at the next Initialise.
    central.SetAllowed(false);
    central.Initialise();
    phone.Wait(1s);
    EXPECT_THAT(phone.TakeNews(), ElementsAre("error: Bluetooth LE Not Authorized"));
}

TEST_F(SimCentralTest, FailsToTalkToThoseWhoAreNotConnected) {
    central.Connect("nobody");
    // The link has had no time to come up, so the read is refused. The attempt to connect brings
    // news of its own, hence Contains.
    central.Read({"nobody", Uuid::InformationService, Uuid::SerialNumber});
    phone.Wait(1s);
    EXPECT_THAT(phone.News, testing::Contains("error: Failed to read characteristic"));

    phone.Connect(central.AddBrush());
    phone.TakeNews();
    // Turns bad only after connecting, so that the subscription alone meets it.
    central.SetWeather({.Failing = 1});
    phone.Subscribe(Uuid::Status);
    EXPECT_THAT(phone.News, ElementsAre("error: Failed to get notification descriptor: " + Uuid::Status));
}

TEST_F(SimCentralTest, ConnectsAgainRightAfterLettingGo) {
    SimBrush& brush = central.AddBrush();
    phone.Connect(brush);
    phone.TakeNews();
    central.Disconnect(brush.GetAddress());
    // Without a wait the broken link may still be listed, and it must not pass for a live one.
    // Both pieces of news have to come, the old end first.
    central.Connect(brush.GetAddress());
    phone.Wait(1s);
    EXPECT_THAT(phone.News, ElementsAre("disconnected", "connected"));
}

TEST_F(SimCentralTest, SpoilsWhatIsSaidInBadWeather) {
    SimBrush& brush = central.AddBrush();
    // Forgets the packets from before the change, then gathers those of ten seconds.
    const auto packetsIn = [&](Weather weather) {
        central.SetWeather(weather);
        phone.TakeNotifications();
        phone.Wait(10s);
        return phone.TakeNotifications();
    };
    phone.Connect(brush);
    phone.Subscribe(Uuid::Status);
    // Ten seconds with a packet every 50 ms.
    EXPECT_THAT(packetsIn({}), SizeIs(200));
    // Not quite none, as a few may have been on their way when the weather changed.
    EXPECT_THAT(packetsIn({.Lost = 1}), SizeIs(testing::Lt(3u)));
    EXPECT_NEAR(packetsIn({.Lost = 0.5f}).size(), 100, 20);
    // Half of the 200 come twice, which adds 100.
    EXPECT_NEAR(packetsIn({.Doubled = 0.5f}).size(), 300, 20);
    // A whole packet has at least 20 bytes, as SendStatus writes byte 19.
    EXPECT_THAT(packetsIn({.Cut = 1}), testing::Contains(SizeIs(testing::Lt(20u))));
    // One drop a second on average, so the connection hardly lasts ten. It has to be the last
    // weather, as no packets come afterwards.
    packetsIn({.DropsPerMinute = 60});
    EXPECT_FALSE(brush.IsConnected());
}

TEST_F(SimCentralTest, LetsATestListenAndInterfere) {
    SimBrush& brush = central.AddBrush();
    int heard = 0;
    central.GetAir().Said.Add(&central, [&heard](Transmission& said) {
        // The first notification makes the count 1 and passes, the second makes it 2 and is lost,
        // and so on in turn.
        if (said.About == Transmission::Subject::Notification) said.IsLost = ++heard % 2 == 0;
    });
    phone.Connect(brush);
    phone.Subscribe(Uuid::Status);
    phone.Wait(10s);
    // The count includes the lost ones, so about half of it arrives.
    EXPECT_NEAR(phone.Notifications.size(), heard / 2, 2);
}

TEST_F(SimCentralTest, SurvivesACrowd) {
    central.AddCrowd(100);
    central.StartScan();
    phone.Wait(2s);
    // A set, because each of them advertises many times in two seconds.
    std::set<std::string> pretenders;
    for (const Engine::BleAdvertisement& heard : phone.Advertisements) {
        // Differs from the name of a real brush in its capitals alone.
        if (heard.Name == "mOLARIX") pretenders.insert(heard.Address);
    }
    ASSERT_GT(pretenders.size(), 5u);
    for (const std::string& address : pretenders) central.Connect(address);
    phone.Wait(10s);
    EXPECT_THAT(phone.TakeNews(), testing::Contains("connected"));
}

TEST(SimCentral, RepeatsARun) {
    // Builds everything anew, the loop included, so that no draw of the first run carries over
    // into the second. The fixture is left out because it would bring a loop of its own.
    const auto run = [] {
        Engine::Loop loop{{.VirtualTime = true, .Seed = 7}};
        SimCentral central;
        Phone phone(central);
        SimBrush& brush = central.AddBrush();
        central.SetWeather(Weather::Bad());
        phone.Connect(brush);
        phone.Subscribe(Uuid::Status);
        brush.Hand().BrushFreely(30s, 3);
        phone.Wait(30s);
        return phone.Notifications;
    };
    // Compares each byte of each packet, with bad weather and free brushing drawn from the same
    // seed.
    EXPECT_EQ(run(), run());
}

TEST_F(SimCentralTest, TellsOfTheEndOfALinkHoweverOftenItIsBroken) {
    SimBrush& brush = central.AddBrush();
    phone.Connect(brush);
    phone.TakeNews();
    central.DisconnectAll();
    // The link is broken already, so this finds no live one, while the next call goes through
    // whatever is still listed. Neither may add a second "disconnected".
    central.Disconnect(brush.GetAddress());
    central.DisconnectAll();
    phone.Wait(1s);
    EXPECT_THAT(phone.TakeNews(), testing::ElementsAre("disconnected"));
}

}  // namespace
}  // namespace Sim
