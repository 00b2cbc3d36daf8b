/*
 * Tests the object store through real files: what reads back after reopening, what becomes of
 * damaged rows, how ids with quotes are treated and when a file is replaced by an empty one.
 * Several tests change the file behind the store's back, by a second SQLite connection or by
 * overwriting its bytes, and then look at it through the repositories again.
 */
#include "sdk/persistence/ObjectStore.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <sqlite3.h>

#include "engine/storage/DataFolder.h"
#include "engine/storage/TemporaryFolder.h"

namespace Molarix::Mobile::SDK::Persistence::ObjectStore {
namespace {

class ObjectStoreTest : public testing::Test {
protected:
    // Changes the file as another program would.
    void Execute(const char* statements) const {
        sqlite3* connection = nullptr;
        ASSERT_EQ(sqlite3_open(file.c_str(), &connection), SQLITE_OK);
        EXPECT_EQ(sqlite3_exec(connection, statements, nullptr, nullptr, nullptr), SQLITE_OK);
        sqlite3_close(connection);
    }

    Engine::TemporaryFolder temporary;
    // Uses the path of temporary, which therefore has to be declared before it.
    std::filesystem::path file = temporary.Path() / "BrushSdk.sqlite";
};

TEST_F(ObjectStoreTest, KeepsTheCalibrationsOfRegions) {
    Core::OnlineRegionCalibrationData region("A1");
    region.UserInfo.UserId = "user";
    region.CalibrationData = {{1, 2}, Core::LogisticRegressionModel{{{0.1f, 2}, {3}}, {4}}, "0000000b", true};
    Core::OnlineMagnetometerCalibrationData magnetometer("A1");
    magnetometer.CalibrationData = {{1, 2, 3}, {4, 5, 6.5f}, ""};
    {
        const Repositories store = Open(file);
        store.RegionCalibration->Update(region);
        store.RegionCalibration->Update(Core::OnlineRegionCalibrationData("A2"));
        store.MagnetometerCalibration->Update(magnetometer);
    }
    // The block above has closed the first store, so everything from here on was read from the
    // file.
    const Repositories store = Open(file);
    const auto stored = store.RegionCalibration->GetById("A1");
    ASSERT_TRUE(stored && stored->CalibrationData.LogisticRegressionModel);
    EXPECT_EQ(stored->UserInfo.UserId, "user");
    EXPECT_EQ(stored->Version(), "0000000b");
    EXPECT_TRUE(stored->CalibrationData.IsValid);
    EXPECT_EQ(stored->CalibrationData.OnnxModel, (Engine::Bytes{1, 2}));
    EXPECT_EQ(stored->CalibrationData.LogisticRegressionModel->Coefficients,
              (std::vector<std::vector<float>>{{0.1f, 2}, {3}}));
    EXPECT_FALSE(store.RegionCalibration->GetById("A2")->CalibrationData.LogisticRegressionModel);

    const auto sensor = store.MagnetometerCalibration->GetById("A1");
    ASSERT_TRUE(sensor);
    EXPECT_EQ(sensor->CalibrationData.Offset, Engine::Vector3(1, 2, 3));
    EXPECT_EQ(sensor->CalibrationData.Scale, Engine::Vector3(4, 5, 6.5f));
    // The calibration went in with an empty version and without saying that it is valid; both
    // expected values are set by the reading code.
    EXPECT_EQ(sensor->Version(), Core::NoCalibrationVersion);
    EXPECT_TRUE(sensor->CalibrationData.IsValid);
    EXPECT_THAT(store.AccelerometerCalibration->GetAll(), testing::IsEmpty());
}

TEST_F(ObjectStoreTest, ADamagedRecordHidesNoOther) {
    const Repositories store = Open(file);
    for (const char* id : {"aa", "bb", "cc", "dd"}) store.BrushingSessions->Add({id, SessionType::Online, {1}});
    // Each statement breaks a row in another way: "aa" keeps only the first two bytes of a gzip
    // header, "bb" gets a type that doesn't exist, and "cc" loses its content, which leaves empty
    // bytes to unpack. Only "dd" remains.
    Execute(
        "UPDATE BrushingSessionEntity SET CompressedData = x'1f8b' WHERE Id = 'aa';"
        "UPDATE BrushingSessionEntity SET SessionType = 7 WHERE Id = 'bb';"
        "UPDATE BrushingSessionEntity SET CompressedData = NULL WHERE Id = 'cc';");
    ASSERT_EQ(store.BrushingSessions->GetAll().size(), 1);
    EXPECT_EQ(store.BrushingSessions->GetAll()[0].Id, "dd");
    EXPECT_FALSE(store.BrushingSessions->GetById("aa"));
}

TEST_F(ObjectStoreTest, AnIdIsNeverPartOfAStatement) {
    const Repositories store = Open(file);
    store.Logs->Add({"a", {}});
    store.Logs->Add({"' OR '1'='1", {}});
    // Pasted between quotes, this id would make the condition Id = '' OR '1'='1', which holds for
    // every row. As a bound value it matches just the one log with that id; the next one matches
    // none, so "a" remains.
    store.Logs->Delete("' OR '1'='1");
    store.Logs->Delete("x' OR 'a'='a");
    EXPECT_EQ(store.Logs->GetAll().size(), 1);
}

TEST_F(ObjectStoreTest, AFileThatIsNotOursGivesWayToAnEmptyOne) {
    for (const char* change : {"PRAGMA user_version = 1", "PRAGMA user_version = 3", "DROP TABLE SdkLogEntity",
                               "ALTER TABLE SdkLogEntity ADD COLUMN Size INTEGER"}) {
        // The store is a temporary that closes at the end of the statement. The next line shows
        // that a plain reopening keeps the session, so the empty result after the change is due to
        // the change.
        Open(file).BrushingSessions->Update({"aa", SessionType::Online, {1}});
        EXPECT_EQ(Open(file).BrushingSessions->GetAll().size(), 1);
        Execute(change);
        EXPECT_EQ(Open(file).BrushingSessions->GetAll().size(), 0) << change;
    }
    Engine::DataFolder folder(temporary.Path());
    Open(file).BrushingSessions->Update({"aa", SessionType::Online, {1}});
    std::string damaged = folder.ReadText("BrushSdk.sqlite");
    constexpr std::size_t lastByteOfSchemaFormat = 47;
    // SQLite keeps the schema format as a big-endian number in bytes 44 to 47 of the header, so
    // this makes it 99, beyond the formats that SQLite knows. The rest of the file stays intact.
    damaged[lastByteOfSchemaFormat] = 99;
    folder.Write("BrushSdk.sqlite", damaged);
    EXPECT_EQ(Open(file).BrushingSessions->GetAll().size(), 0);

    // Not even a SQLite header is left here. The store that takes its place has to be usable, not
    // just empty, hence the log that is added.
    folder.Write("BrushSdk.sqlite", std::string(5000, 'x'));
    const Repositories store = Open(file);
    store.Logs->Add({"a", {}});
    EXPECT_EQ(store.Logs->GetAll().size(), 1);
    // SQLite makes a missing file but not a missing folder, so there is nothing to fall back on
    // and the error reaches the caller.
    EXPECT_ANY_THROW(Open(temporary.Path() / "missing" / "BrushSdk.sqlite"));
}

}  // namespace
}  // namespace Molarix::Mobile::SDK::Persistence::ObjectStore
