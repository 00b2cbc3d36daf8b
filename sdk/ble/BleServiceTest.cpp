/*
 * Checks that a service passes on only the events of its own channel. The fixture records each
 * event that the service raises as a word in trace, and HeardOf sends the four kinds of central
 * events for one characteristic and returns what came through. BleServiceStatus is used because
 * the constructor of BleService is protected.
 */
#include "sdk/ble/BleService.h"

#include "sdk/ble/BleServiceStatus.h"
#include "sdk/ble/BleTest.h"

namespace Molarix::Mobile::SDK {
namespace {

using Engine::BleCharacteristic;
using Engine::Bytes;
using testing::ElementsAre;
using testing::IsEmpty;

class BleServiceTest : public BleTest {
protected:
    BleServiceStatus service{gateway};
    std::vector<std::string> trace;

    void SetUp() override {
        BleTest::SetUp();
        // No brush is connected; the address only has to match that of the events fed in.
        service.SetAddress("A");
        service.NotificationsEnabled.Add(this, [this] { trace.push_back("enabled"); });
        service.NotificationReceived.Add(this, [this] { trace.push_back("notified"); });
        service.CharacteristicRead.Add(this,
                                       [this](const std::string& uuid, auto) { trace.push_back("read " + uuid); });
        service.CharacteristicWritten.Add(this, [this] { trace.push_back("written"); });
    }
    std::vector<std::string> HeardOf(const BleCharacteristic& characteristic) {
        trace.clear();
        Central().OnSubscribed(characteristic);
        Central().OnNotification(characteristic, Bytes{1});
        Central().OnRead(characteristic, Bytes{1});
        Central().OnWritten(characteristic);
        return trace;
    }
};

TEST_F(BleServiceTest, HearsOnlyOfItsOwnBrushAndCharacteristic) {
    const std::string& own = service.ServiceUuid();
    const std::string& read = service.ReadUuid();
    EXPECT_EQ(own, "54022202-0200-afb1-e511-542660cd3e69");
    EXPECT_THAT(HeardOf({"A", own, read}), ElementsAre("enabled", "notified", "read " + read, "written"));
    // Reads are matched by address and service alone, so this is the one event that gets through
    // for another characteristic.
    EXPECT_THAT(HeardOf({"A", own, "other"}), ElementsAre("read other"));
    EXPECT_THAT(HeardOf({"B", own, read}), IsEmpty());
    // Addresses are compared with regard to case.
    EXPECT_THAT(HeardOf({"a", own, read}), IsEmpty());
    EXPECT_THAT(HeardOf({"A", "other", read}), IsEmpty());
}

TEST(BleService, CompletesShortUuids) {
    EXPECT_EQ(BleService::FullUuid("E628"), "5402e628-0200-afb1-e511-542660cd3e69");
    EXPECT_EQ(BleService::FullUuid("e628"), "5402e628-0200-afb1-e511-542660cd3e69");
}

}  // namespace
}  // namespace Molarix::Mobile::SDK
