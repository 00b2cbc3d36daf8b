/*
 * Drives the bootloaders through a simulated phone, from the connection to the start of a new
 * firmware, and compares the answers byte for byte in hex. The fixture brings a brush into its
 * bootloader and subscribes to the right characteristic, and Tell then sends a request and returns
 * what was heard. Time is virtual and the seed fixed, so that long waits cost little and runs can
 * be repeated.
 */
#include "sim/brush/Bootloader.h"

#include <gmock/gmock.h>

#include <numeric>

#include "sim/brush/Phone.h"
#include "sim/brush/Uuids.h"

namespace Sim {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class BootloaderTest : public testing::Test {
protected:
    // The loop must come before the central, because parts of a brush such as its battery and
    // clock ask the current loop for the time while they are built.
    Engine::Loop loop{{.VirtualTime = true, .Seed = 1}};
    SimCentral central;
    Phone phone{central};

    SimBrush& ConnectToBootloader(Model model) {
        SimBrush& brush = central.AddBrush({.Model = model, .RebootCode = 0x77, .ActivationCode = 0x88});
        brush.StartBootloader();
        phone.Wait(1s);
        uuid = brush.Model().IsEarly() ? Uuid::EarlyBootloader : Uuid::Bootloader;
        Connect(brush);
        return brush;
    }
    // This serves again after each restart. The uuid must be set before, as the subscription uses
    // it.
    void Connect(SimBrush& brush) {
        phone.Connect(brush);
        phone.Subscribe(uuid);
        // The brush may grant less than is asked for: Plover ends at 150.
        central.RequestMtu(brush.GetAddress(), 517);
        phone.Wait(100ms);
    }
    std::vector<std::string> Tell(std::string_view request, Duration patience = 100ms) {
        return phone.Tell(uuid, request, patience);
    }

    std::string uuid;
};

std::string Hex(ByteView bytes) {
    return Engine::ToHex(bytes);
}

TEST_F(BootloaderTest, FirstGenerationTakesRows) {
    SimBrush& brush = ConnectToBootloader(Model::Ibis);
    const auto packet = [](Byte command, ByteView data = {}) {
        Engine::ByteWriter written;
        written.Little(Byte(1)).Little(command).Little(static_cast<std::uint16_t>(data.size())).Append(data);
        const Bytes& sofar = written.Written();
        // The sum is complete before Little appends it to the same buffer, so it covers only the
        // bytes before it.
        written.Little(static_cast<std::uint16_t>(-std::accumulate(sofar.begin(), sofar.end(), 0))).Little(Byte(0x17));
        return Hex(written.Written());
    };
    const std::string done = "01000000ffff17";
    EXPECT_EQ(packet(0x38), "01380000c7ff17");
    EXPECT_THAT(Tell(packet(0x37, Bytes{1})), ElementsAre("01050000faff17"));  // too early
    EXPECT_THAT(Tell("01380000c6ff17"), ElementsAre("01080000f7ff17"));        // wrong checksum
    // The data is eight bytes long, hence the length 08 00 after the status.
    EXPECT_THAT(Tell(packet(0x38)), ElementsAre(testing::StartsWith("01000800")));
    EXPECT_THAT(Tell(packet(0x35)), IsEmpty());

    const Bytes payload = FirmwareImage{.Model = Model::Ibis, .Version = {1, 9, 0}, .Blocks = 3}.GetPayload();
    for (ByteView left = payload; !left.empty();) {
        // WriteBlock leaves the block empty, so this holds before each row and not only before the
        // first.
        EXPECT_THAT(Tell(packet(0x39)), ElementsAre("01040000fbff17"));  // nothing to program
        // A row of 131 bytes goes out as ten packets of 13 and one of a single byte. The minimum
        // keeps the last step within the row.
        for (ByteView row = left.first(131); !row.empty(); row = row.subspan(std::min<std::size_t>(13, row.size()))) {
            EXPECT_THAT(Tell(packet(0x37, row.first(std::min<std::size_t>(13, row.size())))), ElementsAre(done));
        }
        EXPECT_THAT(Tell(packet(0x39)), ElementsAre(done));
        left = left.subspan(131);
    }
    EXPECT_EQ(brush.Firmware().GetContent(), payload);
    Tell(packet(0x3b), 2s);
    EXPECT_FALSE(brush.IsInBootloader());
    EXPECT_EQ(brush.GetFirmwareVersion(), "1.9.0");
}

TEST_F(BootloaderTest, SecondGenerationTakesChunksThatFillAMessage) {
    SimBrush& brush = ConnectToBootloader(Model::Plover);
    ASSERT_EQ(phone.Mtu, 150);
    const auto chunk = [](ByteView data) {
        Bytes request = {0xf2, static_cast<Byte>(data.size())};
        request.insert(request.end(), data.begin(), data.end());
        // The sum covers the two bytes of head as well. With 144 bytes of data the request has 147
        // bytes and fills the message, so no zeros follow.
        request.push_back(static_cast<Byte>(std::accumulate(request.begin(), request.end(), 0)));
        return Hex(request);
    };
    const Bytes payload = FirmwareImage{.Model = Model::Plover, .Blocks = 3}.GetPayload();
    EXPECT_THAT(Tell("f0"), ElementsAre("1a6705010001000000"));
    EXPECT_THAT(Tell(chunk(ByteView(payload).first(144))), ElementsAre("1b00"));  // not cleared
    // Clearing takes 500 ms, longer than the usual patience of 100 ms, so the answer is not heard
    // yet. The next request arrives while the brush is busy and is refused, and the answer heard
    // then belongs to this one.
    EXPECT_THAT(Tell("f1"), IsEmpty());
    EXPECT_THAT(Tell("f5", 1s), ElementsAre("1a"));  // that was the answer to the former
    EXPECT_EQ(brush.GetComplaints().back(), "busy: f5");

    for (int block = 0; block < 3; ++block) {
        const std::string request = chunk(ByteView(payload).subspan(block * 144, 144));
        std::string spoilt = request;
        // Digit 20 is the upper half of byte 10, which lies in the data. The checksum stays as it
        // was and no longer fits.
        spoilt[20] = spoilt[20] == '0' ? '1' : '0';
        EXPECT_THAT(Tell(spoilt), ElementsAre("1b00"));
        // 0x90 is 144, a whole block. A larger count would show that the spoilt chunk had left
        // something behind.
        EXPECT_THAT(Tell(request), ElementsAre("1a90"));
        EXPECT_THAT(Tell("f300000000f3"), ElementsAre("1a0" + std::to_string(block + 1)));
    }
    EXPECT_EQ(brush.Firmware().GetContent(), payload);
    Tell("f4", 2s);
    EXPECT_EQ(brush.GetFirmwareVersion(), "2.0.0");
}

class LateBootloaderTest : public BootloaderTest {
protected:
    // Sends a block in pieces that get no answer, and returns the answer to the closing request:
    // the outcome and the number of blocks written.
    std::vector<std::string> SendBlock(ByteView block) {
        Tell("01f3");
        for (; !block.empty(); block = block.subspan(std::min<std::size_t>(232, block.size()))) {
            phone.Write(uuid, *Engine::FromHex("01f2" + Hex(block.first(std::min<std::size_t>(232, block.size())))));
        }
        // Lets the pieces arrive before the end of the block is announced.
        phone.Wait(2s);
        return Tell("01f4");
    }
};

TEST_F(LateBootloaderTest, OpensOnlyToThoseWhoKnowTheWords) {
    SimBrush& brush = central.AddBrush({.Model = Model::Curlew, .RebootCode = 0x77, .ActivationCode = 0x88});
    uuid = Uuid::Bootloader;
    Connect(brush);
    // The size is right and only the code is wrong, so the refusal comes from Execute and not from
    // MakesSense.
    Tell("01fc76", 2s);
    EXPECT_FALSE(brush.IsInBootloader());
    Tell("02fc77", 2s);
    ASSERT_TRUE(brush.IsInBootloader());
    EXPECT_EQ(Hex(*brush.Announce()->Data), "540262334b55");
    Connect(brush);
    EXPECT_THAT(Tell("03fe87"), ElementsAre("03fe8700"));
    // Without activation, preparing the memory is refused in silence.
    EXPECT_THAT(Tell("04f1"), IsEmpty());
    EXPECT_THAT(Tell("05fe88"), ElementsAre("05fe8801"));
    EXPECT_THAT(Tell("06f3"), ElementsAre("06f300"));
    // The bootloader is active but its memory is not prepared: fa says so, and no block is
    // written.
    EXPECT_THAT(Tell("07f4"), ElementsAre("07f4fa00"));
}

TEST_F(LateBootloaderTest, TakesBlocksAndStartsOnlyWhatIsWhole) {
    for (const Model model : {Model::Avocet, Model::Dunlin}) {
        SimBrush& brush = ConnectToBootloader(model);
        const std::string before = brush.GetFirmwareVersion();
        const int size = brush.Firmware().GetBlockSize();
        const Bytes payload = FirmwareImage{.Model = model, .Version = {1, 3, 7}, .Blocks = 2}.GetPayload();
        ASSERT_EQ(payload.size(), std::size_t(2 * size));
        const ByteView first = ByteView(payload).first(size);
        const ByteView second = ByteView(payload).subspan(size);

        Tell("01fe88");
        EXPECT_THAT(Tell("01f1", 2s), ElementsAre("01f101"));
        // 100 bytes are less than a block, which gives fb for missing data.
        EXPECT_THAT(SendBlock(first.first(100)), ElementsAre("01f4fb00"));
        Bytes spoilt = Engine::Copy(first);
        // Changing the last byte keeps the size right, so that only the check of the content can
        // refuse the block, with f3.
        ++spoilt.back();
        EXPECT_THAT(SendBlock(spoilt), ElementsAre("01f4f300"));
        EXPECT_THAT(SendBlock(first), ElementsAre("01f40101"));
        EXPECT_THAT(SendBlock(first), ElementsAre("01f40101"));  // once more changes nothing

        Tell("01fc", 2s);
        // One block of two is not a whole firmware, so the brush comes back in its bootloader.
        ASSERT_TRUE(brush.IsInBootloader());
        Connect(brush);
        Tell("01fe88");
        // Erases the block written before the restart, so both have to be sent again.
        Tell("01f1", 2s);
        SendBlock(first);
        EXPECT_THAT(SendBlock(second), ElementsAre("01f40102"));
        // The new version counts only after the restart.
        EXPECT_EQ(brush.GetFirmwareVersion(), before);
        Tell("01fc", 2s);
        EXPECT_FALSE(brush.IsInBootloader());
        EXPECT_EQ(brush.GetFirmwareVersion(), "1.3.7");
        EXPECT_EQ(brush.Firmware().GetContent(), payload);
    }
}

TEST_F(LateBootloaderTest, MayHaveToRestartBeforeItIsErased) {
    SimBrush& brush = central.AddBrush({.Model = Model::Dunlin, .ActivationCode = 0x88, .ErasesWhileStarting = true});
    uuid = Uuid::Bootloader;
    brush.StartBootloader();
    // The first round erases, restarts the brush and answers 0; the second finds the memory erased
    // and answers 1. Each needs a connection and an activation of its own.
    for (const std::string_view answer : {"01f100", "01f101"}) {
        phone.Wait(2s);
        Connect(brush);
        Tell("01fe88");
        EXPECT_THAT(Tell("01f1", 2s), ElementsAre(answer));
    }
}

}  // namespace
}  // namespace Sim
