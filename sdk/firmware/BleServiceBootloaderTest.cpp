/*
 * Runs the bootloader service against simulated brushes and then asks the brushes what became of
 * them. A test puts a brush into its bootloader with ConnectToBootloader, which also points the
 * service at it, and builds an image that Parse turns into a Firmware. Upload then drives the
 * event loop until the service has given its result and the brush has had time to restart.
 * OnAnswer lets a test lose or spoil what a brush says on the way. The service is shared by all
 * rounds of a test, while each round has a brush of its own.
 */
#include "sdk/firmware/BleServiceBootloader.h"

#include "sdk/ble/BleTest.h"

namespace Molarix::Mobile::SDK {
namespace {

using Engine::Bytes;
using Engine::Version;
using Sim::FirmwareImage;
using Sim::Model;
using Sim::Transmission;

// Given to the simulated brush as well as to the configuration, so that both sides agree on them.
constexpr Engine::Byte RebootCode = 0x21;
constexpr Engine::Byte ActivationCode = 0x42;
// The two versions differ, so the version a brush reports afterwards tells whether it runs the new
// firmware or kept the old.
constexpr Version OldVersion{1, 0, 1};
constexpr Version NewVersion{1, 9, 7};

class BleServiceBootloaderTest : public BleTest {
protected:
    BleServiceBootloader service{gateway};
    // A member and not a local of Use, as the service has a pointer to a configuration and uploads
    // run after Use has returned.
    Core::DeviceConfiguration configuration;

    Sim::SimBrush& ConnectToBootloader(Model model) {
        Sim::SimBrush& brush = central.AddBrush({.Model = model,
                                                 .Firmware = OldVersion.ToString(),
                                                 .RebootCode = RebootCode,
                                                 .ActivationCode = ActivationCode});
        // The restart comes before the connection, and the loop runs for a second so that the
        // brush can come up in its bootloader first.
        brush.StartBootloader();
        loop.RunFor(1s);
        Use(brush);
        return brush;
    }
    void Use(const Sim::SimBrush& brush) {
        Connect(brush);
        // The cast relies on the simulator and the SDK numbering their models alike; Parse does so
        // too.
        configuration = Core::DeviceConfiguration(static_cast<Core::DeviceModel>(brush.Options().Model));
        configuration.Bootloader = {.RebootCode = RebootCode, .ActivationCode = ActivationCode};
        service.SetAddress(brush.GetAddress());
        service.SetDeviceConfiguration(configuration);
    }

    static Firmware Parse(const FirmwareImage& image) {
        Firmware firmware("image");
        firmware.ParseFirmwareFile(image.GetFile());
        // Set by hand after the parsing, from the model the image was made for, which lets a test
        // offer it to a brush of another model.
        firmware.DeviceInfo = Core::DeviceInfo(static_cast<Core::DeviceModel>(image.Model));
        return firmware;
    }

    std::optional<BootloaderErr> Upload(const FirmwareImage& image) { return Upload(Parse(image)); }
    std::optional<BootloaderErr> Upload(Firmware firmware) {
        // Declared before the scope, so it is destroyed after it: the task that writes the result
        // can't outlive it.
        std::optional<BootloaderErr> result;
        Engine::TaskScope scope;
        scope.Start(Await(service.UploadFirmware(std::move(firmware)), result));
        loop.RunUntil([&result] { return result.has_value(); });
        // The request to restart is sent without waiting, so the result can be there before the
        // brush is back. Without this time the checks on its version and state could come too
        // early.
        loop.RunFor(2s);
        return result;
    }
    // A test body is no coroutine and can't await, so this one does it and leaves the result where
    // the loop's condition sees it.
    static Engine::Task<> Await(Engine::Pending<BootloaderErr> upload, std::optional<BootloaderErr>& result) {
        result = co_await upload;
    }

    void OnAnswer(std::function<void(Transmission&)> change) {
        // The handler gets the transmission by reference and can change it. It is registered under
        // the fixture, whose handlers RemoveAll(this) takes off again.
        central.GetAir().Said.Add(this, [change = std::move(change)](Transmission& said) {
            if (said.About == Transmission::Subject::Notification) change(said);
        });
    }
};

TEST_F(BleServiceBootloaderTest, GivesEveryModelItsFirmware) {
    // The upper bound is included: the last model's number equals the count.
    for (int number = static_cast<int>(Model::Ibis); number <= Core::ModelCount; ++number) {  // the first two take none
        const Model model = static_cast<Model>(number);
        SCOPED_TRACE(Sim::ModelFacts::Of(model).ModelNumber);
        Sim::SimBrush& brush = ConnectToBootloader(model);
        const FirmwareImage image{.Model = model, .Version = NewVersion, .Blocks = 5};
        EXPECT_EQ(Upload(image), BootloaderErr::Ok);
        EXPECT_EQ(service.Status.Progress, 1);
        EXPECT_EQ(brush.Firmware().GetContent(), image.GetPayload());
        EXPECT_EQ(brush.GetFirmwareVersion(), NewVersion.ToString());
        EXPECT_FALSE(brush.IsInBootloader());
        EXPECT_THAT(brush.GetComplaints(), testing::IsEmpty());
    }
}

// Both the first block count that one byte can't hold and a long transfer.
TEST_F(BleServiceBootloaderTest, GivesLongFirmwares) {
    for (const Model model : {Model::Kestrel, Model::Dunlin}) {
        Sim::SimBrush& brush = ConnectToBootloader(model);
        // The second and third generations compare the block number in one byte: 256 is expected
        // as 0, 257 as 1 and 258 as 2.
        EXPECT_EQ(Upload(FirmwareImage{.Model = model, .Version = NewVersion, .Blocks = 258}), BootloaderErr::Ok);
        EXPECT_EQ(brush.GetFirmwareVersion(), NewVersion.ToString());
    }
}

TEST_F(BleServiceBootloaderTest, SendsABrushBackToItsFirmwareIfTheImageIsNotForIt) {
    Firmware odd = Parse({.Model = Model::Curlew});
    // Data and header are shortened together, so that they still agree and only the size of the
    // last block is wrong.
    odd.RawData.pop_back();
    --odd.Header.TotalBytes;
    const struct {
        std::string_view Why;
        Model Brush;
        Firmware Image;
    } cases[] = {
        {"empty", Model::Ibis, Firmware("MXH3~1.3~1.9.7")},
        {"half a block", Model::Curlew, odd},
        {"of another model", Model::Gannet, Parse({.Model = Model::Curlew})},
        {"of other hardware", Model::Plover, Parse({.Model = Model::Kestrel})},
    };
    for (const auto& [why, model, image] : cases) {
        SCOPED_TRACE(why);
        Sim::SimBrush& brush = ConnectToBootloader(model);
        EXPECT_EQ(Upload(image), BootloaderErr::IsNotOk);
        // A refused brush is restarted too. It has to come up with its old firmware whole, so the
        // refusal must come before the memory is prepared.
        EXPECT_FALSE(brush.IsInBootloader());
        EXPECT_EQ(brush.GetFirmwareVersion(), OldVersion.ToString());
        EXPECT_TRUE(brush.Firmware().CanStart());
    }
}

TEST_F(BleServiceBootloaderTest, RepeatsABlockWhoseAnswerIsLostOrSpoilt) {
    const std::function<void(Transmission&)> troubles[] = {
        [](Transmission& answer) { answer.IsLost = true; },
        [](Transmission& answer) { answer.Value.pop_back(); },
    };
    for (const Model model : {Model::Ibis, Model::Kestrel, Model::Avocet}) {
        for (const auto& trouble : troubles) {
            SCOPED_TRACE(Sim::ModelFacts::Of(model).ModelNumber);
            Sim::SimBrush& brush = ConnectToBootloader(model);
            int answers = 0;  // since the first block was written; the second is about the next block
            OnAnswer([&](Transmission& answer) {
                // Counting starts once a block is written, and the comparison with exactly 2 makes
                // the trouble strike once, so the repetition gets through.
                if (brush.Firmware().GetBlocksWritten() >= 1 && ++answers == 2) trouble(answer);
            });
            const FirmwareImage image{.Model = model, .Version = NewVersion};
            EXPECT_EQ(Upload(image), BootloaderErr::Ok);
            // Equal content shows that the repetition neither left out a block nor stored one
            // twice.
            EXPECT_EQ(brush.Firmware().GetContent(), image.GetPayload());
            // The handler refers to locals of this round and has to go before they do. Left in
            // place, it would also act on the next round's answers.
            central.GetAir().Said.RemoveAll(this);
        }
    }
}

}  // namespace
}  // namespace Molarix::Mobile::SDK
