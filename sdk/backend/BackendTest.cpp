/*
 * Runs the stores, the gateway and the controllers of the SDK against a simulated backend, and
 * checks that records reach it, that a bad line loses none of them, and that only fitting firmware
 * and calibrations are taken. Start builds a Run and schedules uploads; a test then adds records,
 * lets the loop run, and compares what is left in the stores with what the backend holds. Trouble
 * is made on the line between the two, through IsDown, Delay and Answer, which stay as set until
 * the test changes them. The data folder and the backend outlive a Run, so another Start is like
 * opening the app again.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <string>
#include <vector>

#include "engine/core/Encoding.h"
#include "engine/core/Guid.h"
#include "engine/net/CurlClient.h"
#include "sdk/backend/BackendController.h"
#include "sdk/brush/DeviceTest.h"
#include "sdk/persistence/Stores.h"
#include "sim/backend/BackendLine.h"
#include "sim/backend/LocalServer.h"
#include "sim/brush/Firmware.h"

// A phone with stored records, and a backend that is not always there.

namespace Molarix::Mobile::SDK {
namespace {

using testing::Contains;
using testing::Each;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;
using testing::StartsWith;

class BackendTest : public DeviceTest {
protected:
    // One run of the app; the next one finds what this one has stored.
    struct Run {
        // The stores are opened on the test's folder, in a kind that depends on RegionDetection.
        // The controller gets the session files only with OrtivoSdk and a null pointer otherwise.
        explicit Run(BackendTest& test, Engine::HttpClient& network)
            : stores(Persistence::OpenRepositories(test.folder, test.features.RegionDetection)),
              sessionFiles(Persistence::LocalFileGateway(test.folder)),
              sessions(test.devices, test.gateway, test.phone, test.appState, test.screenTimeout,
                       *stores.BrushingSessions, test.users, test.features),
              backend(network, {.BaseUrl = test.baseUrl, .UserId = "anna"}),
              controller({backend, test.phone, test.gateway, test.appState, test.users, test.devices, sessions, stores,
                          test.features.OrtivoSdk ? &sessionFiles : nullptr, test.features}) {}

        // The order of these members matters: sessions is built from an entry of stores, and
        // controller from all that stand above it. Destruction goes the other way, so the
        // controller ends first.
        Repositories stores;
        Persistence::SessionFiles sessionFiles;
        SessionController sessions;
        BackendGateway backend;
        BackendController controller;
    };

    // Notes each answer of the backend as its path without the service's prefix, a space and the
    // status, for example "logs 200", in the order in which the answers are given.
    BackendTest() {
        backend.Answered.Add(this, [this](const Sim::Call& call, const Engine::HttpResponse& response) {
            asked.push_back(call.Path.substr(Sim::SdkService::Prefix.size()) + " " + std::to_string(response.Status));
        });
    }

    // Ends the run before, if there is one, and begins another on the same folder. The reference
    // that is returned belongs to the new run and is dead after the next Start.
    Repositories& Start(Engine::HttpClient& network) {
        run.reset();
        run.emplace(*this, network).controller.ScheduleUploads();
        return run->stores;
    }
    Repositories& Start() { return Start(line); }

    // What people do all the time, and what brings the next run.
    void Refocus() {
        // Two seconds in the background, then five in the foreground, which is time enough for a
        // few requests on a line without much delay.
        phone.SetFocus(false);
        loop.RunFor(2s);
        phone.SetFocus(true);
        loop.RunFor(5s);
    }
    // Hands out the list and empties it, so that each call tells only of what came since the last
    // one. Some tests call it just to forget what was asked so far.
    std::vector<std::string> Asked() { return std::exchange(asked, {}); }
    static Engine::Bytes ToData(std::string_view text) { return Engine::Copy(Engine::ToBytes(text)); }

    Core::ScreenTimeout screenTimeout{phone};
    // The backend's files lie in a folder of their own, where tests put what it is to offer and
    // delete what it has received.
    Engine::DataFolder backendFolder{temporary.Path() / "backend"};
    Sim::Backend backend{backendFolder};
    Sim::BackendLine line{backend};
    // Read, like the features, when a Run is built, so a change takes effect with the next Start.
    std::string baseUrl = "http://localhost";
    std::vector<std::string> asked;
    // Declared last and so destroyed first, while the line and the screen timeout it refers to
    // still exist.
    std::optional<Run> run;
};

// An answer decides what becomes of a record: delivered ones are deleted, refused ones stay for
// another try, and a 400 deletes a log only if its text asks for that.
TEST_F(BackendTest, SendsWhatIsStoredAndKeepsOnlyWhatWasRefused) {
    Repositories& stores = Start();
    stores.BrushingSessions->Add({"session1", SessionType::Online, ToData("brushed")});
    stores.BrushingSessions->Add({"session2", SessionType::Offline, ToData("brushed alone")});
    stores.BrushingSessions->Add({"../session3", SessionType::Online, ToData("no name for a file")});
    stores.Logs->Add({"log1", ToData("a line\n")});
    loop.RunFor(5s);
    // The health test and the login come before any record, and logs before sessions. The 500 is
    // the first of the sessions although the odd id was added last, which fits an order by id, as
    // '.' sorts before 's'.
    EXPECT_THAT(Asked(), ElementsAre("health 200", "account/login 200", "logs 200", "sessions 500", "sessions 200",
                                     "sessions 200"));
    EXPECT_EQ(Engine::ToText(backend.Sdk.Session("session2")), "brushed alone");
    EXPECT_EQ(stores.BrushingSessions->GetAll().size(), 1u);
    EXPECT_THAT(stores.Logs->GetAll(), IsEmpty());

    stores.Logs->Add({"log2", ToData("damaged on the way")});
    // This answer now stands for the backend's own. The status stays 400 in both steps and only
    // the text differs, so it must be the text that lets the log go.
    line.Answer = Engine::HttpResponse{.Status = 400, .Body = "Bad request"};
    Refocus();
    EXPECT_EQ(stores.Logs->GetAll().size(), 1u);
    line.Answer->Body = "Delete corrupted file";
    Refocus();
    EXPECT_THAT(stores.Logs->GetAll(), IsEmpty());
    // The session refused at the beginning has outlived both answers.
    EXPECT_EQ(stores.BrushingSessions->GetAll().size(), 1u);
}

// With OrtivoSdk an uploaded session leaves the store but its data stays in a file marked as
// uploaded, whichever kind of store holds the sessions.
TEST_F(BackendTest, LeavesThePartnerTheFilesOfUploadedSessions) {
    features.OrtivoSdk = true;
    for (const bool usesObjectStore : {false, true}) {
        features.RegionDetection = usesObjectStore;
        Repositories& stores = Start();
        stores.BrushingSessions->Add({Engine::Guid::New().ToString(), SessionType::Online, ToData("brushed")});
        loop.RunFor(5s);
        EXPECT_THAT(stores.BrushingSessions->GetAll(), IsEmpty());
        // The folder is not emptied between the two runs: the first leaves one file and the second
        // adds another, so the order of the loop matters.
        EXPECT_THAT(folder.List("sensorsData"), SizeIs(usesObjectStore ? 2 : 1));
        EXPECT_THAT(folder.List("sensorsData"), Each(StartsWith("uploaded_")));
    }
}

// One that was sent when the app was left may be over before the answer comes.
TEST_F(BackendTest, SendsTheWholeOfASessionThatWentOnWhileItsBeginningWasOnTheWay) {
    features.OrtivoSdk = true;
    Repositories& stores = Start();
    loop.RunFor(5s);
    // Set only now, when the health test and the login are over, so that it is the session itself
    // that is slow.
    line.Delay = 5s;
    const std::string id = Engine::Guid::New().ToString();
    stores.BrushingSessions->Add({id, SessionType::Online, ToData("the beginning")});
    run->controller.ScheduleUploads();
    loop.RunFor(2s);
    // Two seconds into a delay of five, the record changes under the same id while its earlier
    // data is on the way.
    stores.BrushingSessions->Update({id, SessionType::Online, ToData("the whole")});
    loop.RunFor(4s);
    EXPECT_EQ(Engine::ToText(backend.Sdk.Session(id)), "the beginning");
    // Six seconds after the start the first upload is answered, but that answer is for older data.
    // Deleting the record here would lose the rest of the session.
    EXPECT_THAT(stores.BrushingSessions->GetAll(), SizeIs(1));
    loop.RunFor(2min);
    EXPECT_EQ(Engine::ToText(backend.Sdk.Session(id)), "the whole");
    EXPECT_THAT(stores.BrushingSessions->GetAll(), IsEmpty());
}

// Each trouble is tried on a run that has yet to log in and on one that has. During it the session
// must stay stored without a flood of requests, and afterwards it must arrive.
TEST_F(BackendTest, LosesNothingWhateverHappensToTheBackend) {
    struct Trouble {
        const char* Name;
        void (*Begin)(Sim::Backend& backend, Sim::BackendLine& line);
    };
    // The entries with an Answer replace what the backend would say. The one with status 200 and a
    // web page shows that the status alone must not pass for a delivery. The last entry leaves the
    // line alone and makes the backend forget its logins, so the app has to get a new one by
    // itself.
    const Trouble troubles[] = {
        {"down", [](auto&, auto& line) { line.IsDown = true; }},
        {"too slow", [](auto&, auto& line) { line.Delay = 40s; }},
        {"out of order", [](auto&, auto& line) { line.Answer = {.Status = 503}; }},
        {"refusing everybody", [](auto&, auto& line) { line.Answer = {.Status = 401}; }},
        {"hidden by a hotel's network",
         [](auto&, auto& line) { line.Answer = {.Status = 200, .Body = "\n<html>Welcome!"}; }},
        {"restarted", [](auto& backend, auto&) { backend.Sdk.ForgetLogins(); }},
    };
    for (const bool isLoggedIn : {false, true}) {
        for (const Trouble& trouble : troubles) {
            SCOPED_TRACE(std::string(trouble.Name) + (isLoggedIn ? ", after the login" : ", from the start"));
            const std::string id = Engine::Guid::New().ToString();
            Repositories& stores = Start();
            // Without this the trouble begins before the loop has run, and so meets the health
            // test and the login too.
            if (isLoggedIn) loop.RunFor(5s);
            trouble.Begin(backend, line);
            stores.BrushingSessions->Add({id, SessionType::Online, ToData("brushed")});
            Asked();
            Refocus();
            loop.RunFor(2min);
            // Refocus and the wait make 127 seconds, in which a client that retried every few
            // seconds would exceed the limit.
            EXPECT_LT(Asked().size(), 10u) << "it keeps asking";
            // The session is either still stored or delivered. A sum of 0 would mean that it is
            // lost, and 2 that it was delivered but not deleted.
            EXPECT_EQ(stores.BrushingSessions->GetAll().size() + backend.Sdk.Sessions().size(), 1u);

            line.IsDown = false;
            line.Delay = 50ms;
            line.Answer.reset();
            Refocus();
            loop.RunFor(1min);  // a try from before may still wait for its answer
            EXPECT_THAT(backend.Sdk.Sessions(), ElementsAre(id));
            EXPECT_THAT(stores.BrushingSessions->GetAll(), IsEmpty());
            // The backend is shared by all rounds, and the next one expects to find its own id
            // alone.
            backendFolder.Delete("sessions/" + id);
        }
    }
}

// The second session is added and scheduled one second into an upload that takes three. That
// request must not be dropped because a run is under way, and no change of focus comes to make up
// for it.
TEST_F(BackendTest, SendsAlsoWhatCameWhileOthersWereOnTheirWay) {
    Repositories& stores = Start();
    loop.RunFor(5s);
    line.Delay = 3s;
    for (const char* id : {"session1", "session2"}) {  // two children finish one after the other
        stores.BrushingSessions->Add({id, SessionType::Online, ToData("brushed")});
        run->controller.ScheduleUploads();
        loop.RunFor(1s);
    }
    loop.RunFor(20s);
    EXPECT_THAT(backend.Sdk.Sessions(), ElementsAre("session1", "session2"));
}

// The outage begins after a login and lasts ten minutes. The pause between two tries must
// therefore not have grown so long that 90 seconds pass without one.
TEST_F(BackendTest, SendsWhatWaitedAsSoonAsAnOutageIsOver) {
    Repositories& stores = Start();
    Refocus();
    line.IsDown = true;
    stores.BrushingSessions->Add({"session1", SessionType::Online, ToData("brushed")});
    run->controller.ScheduleUploads();
    loop.RunFor(10min);
    line.IsDown = false;
    loop.RunFor(90s);  // nobody touches the phone
    EXPECT_THAT(backend.Sdk.Sessions(), ElementsAre("session1"));
}

// No brush is added to the simulated radio, so each search ends with NotFound and the handler
// begins the next. Uploads must go on although the search never rests.
TEST_F(BackendTest, SendsAlsoWhileABrushIsSoughtInVain) {
    Repositories& stores = Start();
    loop.RunFor(5s);
    const Core::DeviceHandle brush = Discover();
    devices.Find(brush)->ConnectionStateChanged.Add(this, [&](Device&, Core::ConnectionState state) {
        // Posted to the loop so that the new search begins after the handling of this change of
        // state, not within it.
        if (state == Core::ConnectionState::NotFound) loop.Post([&] { devices.Discover(brush); });
    });
    line.Delay = 3s;
    for (const char* id : {"session1", "session2"}) {
        stores.BrushingSessions->Add({id, SessionType::Online, ToData("brushed")});
        run->controller.ScheduleUploads();
        loop.RunFor(5s);
        // Two seconds more than the line's delay, so the session may not wait for the search to
        // end.
        EXPECT_THAT(backend.Sdk.Sessions(), Contains(id));
    }
}

// A brush that is found and being connected goes first: neither the upload begun before nor the
// one scheduled during the connecting may reach the backend until the brush is ready.
TEST_F(BackendTest, LeavesTheRadioToABrushThatIsBeingConnected) {
    Repositories& stores = Start();
    central.AddBrush();
    loop.RunFor(5s);
    line.Delay = 3s;
    stores.BrushingSessions->Add({"session1", SessionType::Online, ToData("brushed")});
    run->controller.ScheduleUploads();
    loop.RunFor(1s);
    const Core::DeviceHandle brush = Discover();
    loop.RunFor(100ms);
    // Asks for an upload in the middle of the connecting, which must be put off and not forgotten.
    run->controller.ScheduleUploads();
    EXPECT_TRUE(WaitFor(brush, Core::ConnectionState::Ready));
    EXPECT_THAT(backend.Sdk.Sessions(), IsEmpty());
    loop.RunFor(5s);
    EXPECT_THAT(backend.Sdk.Sessions(), ElementsAre("session1"));
}

// Looks at a run of many small uploads, where stopping only before the run began would not be
// enough.
TEST_F(BackendTest, BreaksOffALongRunForABrush) {
    Repositories& stores = Start();
    central.AddBrush();
    loop.RunFor(5s);
    for (int i = 0; i < 100; ++i) {
        stores.BrushingSessions->Add({"session" + std::to_string(i), SessionType::Online, ToData("brushed")});
    }
    run->controller.ScheduleUploads();
    loop.RunFor(500ms);
    const Core::DeviceHandle brush = Discover();
    ASSERT_TRUE(WaitFor(brush, Core::ConnectionState::Connecting));
    const std::size_t sent = backend.Sdk.Sessions().size();
    // Shows that the run was well under way when the connecting began, so the standstill that
    // follows means something.
    EXPECT_GT(sent, 10);
    loop.RunFor(300ms);
    EXPECT_EQ(backend.Sdk.Sessions().size(), sent);
    ASSERT_TRUE(WaitFor(brush, Core::ConnectionState::Ready));
    loop.RunFor(10s);
    // The rest goes out once the brush is ready, without another call to ScheduleUploads.
    EXPECT_THAT(backend.Sdk.Sessions(), SizeIs(100));
}

// A file is taken only if its name, its content and the firmware already stored fit together, and
// only from an acceptable server.
TEST_F(BackendTest, FetchesFirmwareForItsBrushesAndNoOthers) {
    const auto makeImage = [](Sim::Model model, Engine::Version version) {
        return Sim::FirmwareImage{.Model = model, .Version = version}.GetFile();
    };
    Firmware known("MolarixElectric~1.0.0~2.0.0");
    known.ParseFirmwareFile(makeImage(Sim::Model::Kestrel, {2, 0, 0}));
    // Nothing may be taken in either round: the first address is plain http to another host, and
    // the second offers as its newest fitting name 2.2.0, whose image is for a Plover and not a
    // Kestrel.
    for (const char* address : {"http://firmware.example", "http://localhost"}) {
        baseUrl = address;
        Start().Firmware->Update(known);
        backendFolder.Write("firmware/MolarixElectric~1.0.0~2.1.0", makeImage(Sim::Model::Kestrel, {2, 1, 0}));
        backendFolder.Write("firmware/MolarixElectric~1.0.0~2.2.0", makeImage(Sim::Model::Plover, {2, 2, 0}));
        backendFolder.Write("firmware/MolarixAdult~1.0.0~3.0.0", makeImage(Sim::Model::Plover, {3, 0, 0}));
        backendFolder.Write("firmware/MolarixElectric~2.0.0~2.3.0", makeImage(Sim::Model::Kestrel, {2, 3, 0}));
        loop.RunFor(5s);
        EXPECT_EQ(run->stores.Firmware->GetAll().size(), 1u) << "not what it says, or from anywhere";
    }
    // Now 2.1.0 is the newest that fits. 2.3.0 stays out because the middle part of its name is
    // 2.0.0, while the stored one has 1.0.0.
    backendFolder.Delete("firmware/MolarixElectric~1.0.0~2.2.0");
    Refocus();
    EXPECT_TRUE(run->stores.Firmware->GetById("Kestrel~1.0.0~2.1.0"));
    EXPECT_EQ(run->stores.Firmware->GetAll().size(), 2u);

    Asked();
    Refocus();
    // Two versions are stored for this model by now, 2.0.0 and 2.1.0, yet there is one request and
    // not one for each.
    EXPECT_THAT(Asked(), Contains("firmware 200").Times(1)) << "an older one would bring the newest again";

    const Engine::Bytes plover = makeImage(Sim::Model::Plover, {3, 0, 0});
    // Here name and image agree, but on a model that nobody asked for, so the count stays at 2.
    line.Answer = {.Status = 200,
                   .Body = R"({"filename":"MolarixAdult~1.0.0~3.0.0","data":")" +
                           Engine::ToBase64(Engine::Gzip(plover)) + R"("})"};
    Refocus();
    EXPECT_EQ(run->stores.Firmware->GetAll().size(), 2u);
}

// Newer calibrations replace the stored ones, one region answer also fills the two sensor stores,
// and useless answers change nothing.
TEST_F(BackendTest, FetchesNewerCalibrations) {
    const char* const pressure = R"({"MolarixID":"10001","CalibrationData":{"UnloadedCurrent":5,"IsValid":true,
        "Version":"0000000B"},"PressureCoefficients":{"ThresholdForce":2.5,"DirectionModifiers":{"Up":0.5}}})";
    const std::string region = R"({"UserInfo":{"UserId":"anna"},"DeviceInfo":{"SerialNumber":"10001"},
        "RegionCalibrationData":{"Version":"00000002","IsValid":true,"OnnxModel":")" +
                               Engine::ToBase64(Engine::Gzip(ToData("model"))) + R"(",
            "EmbeddedModel":{"Type":"LogisticRegression","LrCoefficients":COEFFICIENTS,"LrIntercept":[0.5]}},
        "AccelerometerCalibrationData":{"Version":"00000002","Offset":[1,2,3],"Scale":[4,5,6]},
        "MagnetometerCalibrationData":{"Version":"00000002","Offset":[7,8,9],"Scale":[1,1,1]}})";
    const auto offerRegion = [&](const char* coefficients, std::string version) {
        // Works on a copy of the template. Only the first "00000002" is replaced, which is the
        // region's version; those of the accelerometer and the magnetometer stay.
        std::string text = region;
        text.replace(text.find("COEFFICIENTS"), 12, coefficients);
        text.replace(text.find("00000002"), 8, version);
        backendFolder.Write("calibration/region/10001.json", text);
    };
    backendFolder.Write("calibration/pressure/10001.json", pressure);
    offerRegion("[1,2]", "00000002");
    features.RegionDetection = true;

    Repositories& stores = Start();
    stores.PressureCalibration->Add(Core::OnlinePressureCalibrationData("10001"));
    // The backend has no file for this one.
    stores.PressureCalibration->Add(Core::OnlinePressureCalibrationData("10002"));
    stores.RegionCalibration->Add(Core::OnlineRegionCalibrationData("10001"));
    loop.RunFor(5s);
    const auto newPressure = stores.PressureCalibration->GetById("10001");
    EXPECT_EQ(newPressure->CalibrationData.UnloadedCurrent, 5);
    EXPECT_EQ(newPressure->Coefficients.DirectionModifiers.Up, 0.5f);
    // The answer names no user, so this is filled in on the app's side.
    EXPECT_EQ(newPressure->UserInfo.UserId, "anna");
    const auto newRegion = [&] { return stores.RegionCalibration->GetById("10001")->CalibrationData; };
    EXPECT_EQ(Engine::ToText(newRegion().OnnxModel), "model");
    using Rows = std::vector<std::vector<float>>;
    EXPECT_EQ(newRegion().LogisticRegressionModel->Coefficients, Rows({{1, 2}})) << "a flat list is one row";
    EXPECT_EQ(stores.AccelerometerCalibration->GetById("10001")->CalibrationData.Scale, Engine::Vector3(4, 5, 6));
    EXPECT_EQ(stores.MagnetometerCalibration->GetById("10001")->CalibrationData.Offset, Engine::Vector3(7, 8, 9));

    Asked();
    offerRegion("[[1,2],[3,4]]", "00000003");
    Refocus();
    EXPECT_EQ(newRegion().LogisticRegressionModel->Coefficients, Rows({{1, 2}, {3, 4}}));
    // One for 10001, whose stored version is already the newest, and one for 10002, for which
    // there is nothing.
    EXPECT_THAT(Asked(), Contains("calibration/pressure 204").Times(2));
    // From no text at all to objects that name the right brush but carry no calibration, all with
    // status 200. The versions checked below must survive each of them.
    for (const char* nonsense :
         {"", "[]", "{}", R"({"MolarixID":"10001"})", R"({"DeviceInfo":{"SerialNumber":"10001"}})"}) {
        line.Answer = {.Status = 200, .Body = nonsense};
        Refocus();
    }
    EXPECT_EQ(newRegion().Version, "00000003");
    EXPECT_EQ(stores.PressureCalibration->GetById("10001")->Version(), "0000000B");
}

// The one test that uses the curl client and a local server in place of the simulated line. The
// server needs to exist before Start, because its address goes into the run.
TEST_F(BackendTest, SpeaksHttp) {
    Sim::LocalServer server(backend);
    Engine::CurlClient network;
    baseUrl = server.Url();
    Repositories& stores = Start(network);
    const std::string session(100'000, 'x');
    stores.BrushingSessions->Add({"session1", SessionType::Online, ToData(session)});
    loop.RunFor(1s);
    EXPECT_EQ(Engine::ToText(backend.Sdk.Session("session1")), session);
    EXPECT_THAT(stores.BrushingSessions->GetAll(), IsEmpty());
}

}  // namespace
}  // namespace Molarix::Mobile::SDK
