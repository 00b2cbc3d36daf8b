#include "sdk/persistence/Stores.h"

#include <fmt/format.h>
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <functional>
#include <numeric>

#include "engine/core/Encoding.h"
#include "engine/core/Loop.h"
#include "engine/core/TimeText.h"
#include "engine/storage/TemporaryFolder.h"
#include "sdk/persistence/SessionFiles.h"

namespace Molarix::Mobile::SDK::Persistence {
namespace {

using Engine::Bytes;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::UnorderedElementsAre;

Bytes Text(std::string_view text) {
    return Engine::Copy(Engine::ToBytes(text));
}

Firmware MakeImage(std::string name, Bytes payload) {
    Firmware firmware(std::move(name));
    const auto checksum = std::accumulate(payload.begin(), payload.end(), std::uint32_t(0));
    firmware.ParseFirmwareFile(Engine::ByteWriter()
                                   .Append(Engine::ToBytes("MXVF\1\4\7\1\1\2"))
                                   .Append(Bytes(10))
                                   .Little(checksum)
                                   .Little(static_cast<std::uint32_t>(payload.size()))
                                   .Append(payload)
                                   .Take());
    return firmware;
}

Core::SeenDevice MakeDevice(std::string serialNumber, std::string_view firmwareVersion) {
    return {.DeviceInfo = {std::move(serialNumber), "MXVF", "1.2", firmwareVersion}, .UserInfo = {}, .LastSeen = {}};
}

Core::OnlinePressureCalibrationData MakeCalibration(const std::string& serialNumber, int loadedCurrent) {
    Core::OnlinePressureCalibrationData calibration(serialNumber);
    calibration.CalibrationData.LoadedCurrent = loadedCurrent;
    calibration.CalibrationData.Version = "0000000a";
    calibration.Coefficients.DirectionModifiers.Left = 0.5f;
    return calibration;
}

template <typename Record>
std::vector<std::string> Ids(const IRepository<Record>& repository) {
    std::vector<std::string> ids;
    for (const Record& record : repository.GetAll()) ids.push_back(std::invoke(&Record::Id, record));
    return ids;
}

class StoresTest : public testing::Test {
protected:
    Engine::Loop loop{{.VirtualTime = true, .Seed = 1}};
    Engine::TemporaryFolder temporary;
    Engine::DataFolder folder{temporary.Path()};
};

// What both stores promise.
class EitherStoreTest : public StoresTest, public testing::WithParamInterface<bool> {
protected:
    Repositories Restart() { return OpenRepositories(folder, GetParam()); }
};
INSTANTIATE_TEST_SUITE_P(, EitherStoreTest, testing::Values(false, true),
                         [](const auto& info) { return info.param ? "ObjectStore" : "Files"; });

TEST_P(EitherStoreTest, KeepsEveryKindOfRecordAcrossRestarts) {
    {
        const Repositories stores = Restart();
        stores.BrushingSessions->Add({"aa", SessionType::Online, Text("morning")});
        stores.BrushingSessions->Add({"bb", SessionType::Offline, Text("evening")});
        stores.Logs->Add({"BrushSdkLog_1", Text("{}")});
        stores.Firmware->Add(MakeImage("MXVF~1.1.2~1.4.7", {1, 2, 3}));
        stores.SeenDevices->Add(MakeDevice("A1", "3.4"));
        stores.PressureCalibration->Add(MakeCalibration("A1", 30));
    }
    const Repositories stores = Restart();
    const auto morning = stores.BrushingSessions->GetById("aa");
    ASSERT_TRUE(morning);
    EXPECT_EQ(morning->Type, SessionType::Online);
    EXPECT_EQ(morning->RawSessionData, Text("morning"));
    EXPECT_EQ(stores.BrushingSessions->GetById("bb")->Type, SessionType::Offline);
    EXPECT_EQ(stores.Logs->GetById("BrushSdkLog_1")->Data, Text("{}"));

    const auto image = stores.Firmware->GetById("Dunlin~1.1.2~1.4.7");
    ASSERT_TRUE(image);
    EXPECT_EQ(Engine::Copy(image->Data()), (Bytes{1, 2, 3}));
    EXPECT_EQ(image->DeviceInfo.HardwareVersion, "MXVF");

    const auto device = stores.SeenDevices->GetById("A1");
    ASSERT_TRUE(device);
    EXPECT_EQ(device->DeviceInfo, MakeDevice("A1", "3.4").DeviceInfo);

    const auto calibration = stores.PressureCalibration->GetById("A1");
    ASSERT_TRUE(calibration);
    EXPECT_EQ(calibration->CalibrationData.LoadedCurrent, 30);
    EXPECT_EQ(calibration->Version(), "0000000a");
    EXPECT_EQ(calibration->Coefficients.DirectionModifiers.Left, 0.5f);
    EXPECT_EQ(calibration->Coefficients.TimeoutSeconds, 2.5f);
}

TEST_P(EitherStoreTest, AddKeepsUpdateReplacesAndDeleteRemoves) {
    const Repositories stores = Restart();
    for (const int current : {1, 2}) stores.PressureCalibration->Add(MakeCalibration("A1", current));
    for (const char* content : {"first", "second"}) {
        stores.BrushingSessions->Add({"aa", SessionType::Online, Text(content)});
        stores.Firmware->Add(MakeImage("MXVF~1.1.2~1.4.7", Text(content)));
    }
    EXPECT_EQ(stores.PressureCalibration->GetById("A1")->CalibrationData.LoadedCurrent, 1);
    EXPECT_EQ(stores.BrushingSessions->GetById("aa")->RawSessionData, Text("first"));
    EXPECT_EQ(Engine::Copy(stores.Firmware->GetAll()[0].Data()), Text("first"));

    stores.PressureCalibration->Update(MakeCalibration("A1", 3));
    stores.BrushingSessions->Update({"aa", SessionType::Online, Text("third")});
    stores.Firmware->Update(MakeImage("MXVF~1.1.2~1.4.7", Text("third")));
    stores.Firmware->Update(MakeImage("MXVF~1.1.2~1.4.8", {}));
    EXPECT_EQ(stores.PressureCalibration->GetAll()[0].CalibrationData.LoadedCurrent, 3);
    EXPECT_EQ(stores.BrushingSessions->GetAll()[0].RawSessionData, Text("third"));
    EXPECT_EQ(Engine::Copy(stores.Firmware->GetById("Dunlin~1.1.2~1.4.7")->Data()), Text("third"));
    EXPECT_THAT(Ids(*stores.Firmware), UnorderedElementsAre("Dunlin~1.1.2~1.4.7", "Dunlin~1.1.2~1.4.8"));

    stores.PressureCalibration->Delete("A1");
    stores.BrushingSessions->Delete("aa");
    stores.BrushingSessions->Delete("unknown");
    stores.Firmware->Delete("Dunlin~1.1.2~1.4.7");
    EXPECT_FALSE(stores.PressureCalibration->GetById("A1"));
    EXPECT_FALSE(stores.BrushingSessions->GetById("aa"));
    EXPECT_THAT(Ids(*Restart().Firmware), ElementsAre("Dunlin~1.1.2~1.4.8"));
    EXPECT_THAT(Ids(*Restart().PressureCalibration), IsEmpty());
}

TEST_P(EitherStoreTest, StoresTheImagesOfTheAppThatAreSound) {
    Engine::DataFolder app(temporary.Path() / "app");
    const Bytes image = MakeImage("MXVF~1.1.2~1.4.7", {1, 2, 3}).RawData;
    app.Write("firmware.txt", ".hidden\nMXVF~1.1.2~1.4.7\r\nMXVF~9.9.9~9.9.9\nMXVF~1.1.2~1.4.8\nMXVF~1.1.2~1.4.9\n");
    app.Write("firmware/MXVF~1.1.2~1.4.7.bin", image);
    app.Write("firmware/MXVF~1.1.2~1.4.8.bin", "damaged");
    app.Write("firmware/MXVF~1.1.2~1.4.9.bin", image);

    const Repositories stores = Restart();
    Engine::TaskScope tasks;
    tasks.Start(StoreInAppFirmware(Engine::Resources(app.PathOf("")), *stores.Firmware));
    EXPECT_TRUE(loop.RunUntil([&] { return tasks.IsEmpty(); }));
    EXPECT_THAT(Ids(*stores.Firmware), UnorderedElementsAre("Dunlin~1.1.2~1.4.7", "Dunlin~1.1.2~1.4.9"));
}

TEST_F(StoresTest, SessionsAreFilesNamedByIdAndTime) {
    const Repositories stores = OpenRepositories(folder, false);
    loop.SetUtc(Engine::FromIsoText("2024-03-05T14:07:09.1234567Z")->Utc);
    stores.BrushingSessions->Add({"5f2c", SessionType::Online, Text("brushing")});
    stores.BrushingSessions->Add({"6a3d", SessionType::Offline, Text("brushing")});
    EXPECT_EQ(Engine::Gunzip(folder.Read("sensorsData/session_5f2c_2024-03-05T14-07-09_1234567Z.bin")),
              Text("brushing"));
    EXPECT_THAT(folder.List("offline"), ElementsAre("offlineSession_6a3d_2024-03-05T14-07-09_1234567Z.bin"));

    // The partner edition keeps what was uploaded, out of sight.
    SessionFiles sessions{LocalFileGateway(folder)};
    sessions.RenameUploadedSession({"5f2c", SessionType::Online, Text("the beginning")});
    loop.RunFor(std::chrono::seconds(1));
    sessions.Add({"5f2c", SessionType::Online, Text("brushing")});
    sessions.RenameUploadedSession({"5f2c", SessionType::Online, Text("brushing")});
    sessions.RenameUploadedSession({"77", SessionType::Online, Text("from the object store")});
    sessions.Delete("5f2c");
    EXPECT_THAT(Ids(sessions), ElementsAre("6a3d"));
    EXPECT_THAT(folder.List("sensorsData"), ElementsAre("uploaded_session_5f2c_2024-03-05T14-07-10_1234567Z.bin",
                                                        "uploaded_session_77_2024-03-05T14-07-10_1234567Z.bin"));
}

TEST_F(StoresTest, ReadsWhatEarlierRunsAndVersionsLeft) {
    const Bytes packed = Engine::Gzip(Text("hello"));
    folder.Write("sensorsData/session_old_x.dat", packed);
    folder.Write("sensorsData/session_whole_x.tmp", packed);
    folder.Write("sensorsData/session_cut_x.tmp", Bytes(packed.begin(), packed.end() - 4));
    folder.Write("sensorsData/session_bad_x.bin", "no gzip");
    folder.Write("sensorsData/noid.bin", packed);
    folder.Write("sensorsData/.session_hidden_x.bin", packed);
    folder.Write("Logs/a.bin", packed);
    folder.Write("Logs/ZEDudaZaz_1.dat", "old");
    folder.Write("Logs/b.tmp", "being written");
    folder.Write("Firmware/SeenDevices.dat",
                 "A1, MXH2,1.4.2,2.11.0\nA1,MXH2,1.4.2,2.12.0\nA2,MXH2,1.4.2,2.x\nA3,MXH2,1.4.2,2.1,9\n");
    folder.Write("PressureCalibration/CalibrationData.dat",
                 "A1;x\nA2;{;{}\nA3;{\"LoadedCurrent\":1};{}\nA3;{\"LoadedCurrent\":2};{\"ThresholdForce\":4}\n");
    folder.Write("Firmware/AvailableFirmware.dat", "cleared\nMXVF,1.4\nMXVF,1.1.2,1.4.7\nMXVF,1.1.2,1.4.8\n");
    folder.Write("Firmware/MXVF~1.1.2~1.4.8.bin", MakeImage("x", {}).RawData);

    const Repositories stores = OpenRepositories(folder, false);
    EXPECT_THAT(Ids(*stores.BrushingSessions), UnorderedElementsAre("old", "whole"));
    EXPECT_THAT(folder.List("sensorsData"), testing::Not(testing::Contains("session_cut_x.tmp")));
    EXPECT_EQ(stores.Logs->GetAll().size(), 2);
    EXPECT_EQ(stores.Logs->GetById("a")->Data, Text("hello"));
    EXPECT_EQ(stores.Logs->GetById("ZEDudaZaz_1")->Data, Text("old"));
    EXPECT_THAT(Ids(*stores.Firmware), ElementsAre("Dunlin~1.1.2~1.4.8"));

    stores.SeenDevices->Update(MakeDevice("A4", "2.1"));
    EXPECT_EQ(folder.ReadText("Firmware/SeenDevices.dat"), "A1,MXH2,1.4.2,2.11.0\nA4,MXVF,1.2,2.1\n");

    const auto calibration = stores.PressureCalibration->GetAll();
    ASSERT_EQ(calibration.size(), 1);
    EXPECT_EQ(calibration[0].CalibrationData.LoadedCurrent, 2);
    EXPECT_EQ(calibration[0].Coefficients.ThresholdForce, 4);
    EXPECT_EQ(calibration[0].Coefficients.FilterAlpha, 0.9f);
}

TEST_F(StoresTest, AValueNeverBreaksItsLine) {
    {
        const Repositories stores = OpenRepositories(folder, false);
        Core::OnlinePressureCalibrationData calibration("A1");
        calibration.CalibrationData.Version = "1;\n2";
        stores.PressureCalibration->Add(calibration);
        stores.PressureCalibration->Add(MakeCalibration("A;2", 1));
        stores.PressureCalibration->Add(MakeCalibration("", 1));
        EXPECT_TRUE(stores.PressureCalibration->GetById("A;2"));
        stores.SeenDevices->Update(MakeDevice("A1\nA2", "1.0"));
        stores.Firmware->Update(MakeImage("MXVF~1.1.2~1.4.7,\n", {}));
        stores.Firmware->Update(MakeImage("../../MXVF", {}));
    }
    const Repositories stores = OpenRepositories(folder, false);
    EXPECT_THAT(Ids(*stores.PressureCalibration), ElementsAre("A1"));
    EXPECT_EQ(stores.PressureCalibration->GetAll()[0].Version(), "1;\n2");
    EXPECT_THAT(Ids(*stores.SeenDevices), IsEmpty());
    EXPECT_THAT(Ids(*stores.Firmware), IsEmpty());
}

TEST_F(StoresTest, AFullDiskIsToldAndChangesNothing) {
    const Repositories stores = OpenRepositories(folder, false);
    stores.PressureCalibration->Add(MakeCalibration("A1", 1));

    const std::string session = fmt::format("session_aa_{}.bin", Engine::ToFileNameText(loop.UtcNow()));
    temporary.LeaveNoSpaceFor("sensorsData/" + session);
    temporary.LeaveNoSpaceFor("Firmware/AvailableFirmware.dat");
    temporary.LeaveNoSpaceFor("PressureCalibration/CalibrationData.dat");
    EXPECT_THROW(stores.BrushingSessions->Add({"aa", SessionType::Online, Text("x")}), Engine::FileError);
    EXPECT_THROW(stores.Firmware->Add(MakeImage("MXVF~1.1.2~1.4.7", {})), Engine::FileError);
    EXPECT_THROW(stores.PressureCalibration->Update(MakeCalibration("A1", 2)), Engine::FileError);
    EXPECT_FALSE(stores.BrushingSessions->GetById("aa"));
    EXPECT_THAT(folder.List("sensorsData"), IsEmpty());
    EXPECT_THAT(folder.List("Firmware"), IsEmpty());
    EXPECT_EQ(stores.PressureCalibration->GetById("A1")->CalibrationData.LoadedCurrent, 1);
    EXPECT_EQ(OpenRepositories(folder, false).PressureCalibration->GetAll()[0].CalibrationData.LoadedCurrent, 1);
}

}  // namespace
}  // namespace Molarix::Mobile::SDK::Persistence
