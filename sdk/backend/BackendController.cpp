/*
 * Starts uploads and downloads when the app, a brush, a session or the login changes, and applies
 * the answers to the stores. A run walks through the records of one repository, hands each to the
 * gateway and starts a separate task that waits for the answer. These tasks share a token with
 * their run, and a weak pointer to it shows whether the run is still going on. Uploaded records
 * are deleted and downloaded ones updated only after a good answer, so a broken run loses nothing
 * and can simply be repeated.
 */
#include "sdk/backend/BackendController.h"

#include <algorithm>
#include <functional>
#include <utility>

#include "engine/core/Waits.h"
#include "sdk/backend/BackendAnswers.h"
#include "sdk/core/logging/Logger.h"

namespace Molarix::Mobile::SDK {

using Core::AppState;
using Core::ConnectionState;
using Core::LogDebug;

namespace {

// Looked for in answers with status 400 to tell a log that is to be deleted from one that is to be
// kept.
constexpr std::string_view RequestCorruptedMessage = "Delete corrupted file";

// After weeks without the backend there are hundreds of records, each of which takes a few
// milliseconds to read: one in a frame is enough.
constexpr Engine::Duration BetweenRecords = std::chrono::milliseconds(20);
// Counted from a call of ScheduleUploads, whether or not that call could send anything.
constexpr Engine::Duration BetweenTries = std::chrono::minutes(1);

}  // namespace

BackendController::BackendController(const Services& services) : services(services) {
    services.AppState.AppStateChanged.Add(this, &BackendController::OnAppStateChanged);
    services.Backend.UserAuthenticated.Add(this, &BackendController::OnUserAuthenticated);
    services.Devices.DeviceRegistered.Add(this, &BackendController::OnDeviceRegistered);
    services.Sessions.SessionsEnded.Add(this, &BackendController::ScheduleUploads);
    services.Users.UserInfoChanged.Add(this, [this](const Core::DeviceHandle&, const Core::UserInfo& user) {
        // Here plain services would mean the constructor's parameter, which the lambda doesn't
        // capture, so the member has to be named through this.
        this->services.Backend.SetUserInfo(user.UserId);
    });
}

// Leaving the app only sends what is there, while starting it or coming back also fetches. States
// not named here change nothing.
void BackendController::OnAppStateChanged(const Core::AppStateChange& change) {
    if (change.AppState == AppState::Started || change.AppState == AppState::Focused) {
        ScheduleUploads();
        ScheduleDownloads();
    } else if (change.AppState == AppState::Defocused) {
        ScheduleUploads();
    } else if (change.AppState == AppState::Quitting) {
        services.Backend.StopPendingTasks();
    }
}

void BackendController::OnDeviceRegistered(Device& device) {
    LogDebug("New device registered.");
    device.ConnectionStateChanged.Add(this, &BackendController::OnConnectionStateChanged);
}

void BackendController::OnConnectionStateChanged(Device&, ConnectionState state) {
    // Ready is dealt with first. The comparison below goes by the order of the enum and takes in
    // the remaining states from Connecting upwards.
    if (state == ConnectionState::Ready) {
        tasks.Start(SyncSoon());
    } else if (state >= ConnectionState::Connecting) {
        LogDebug("BLE connection in progress, stopping backend tasks.");
        // Requests under way are cancelled. Their handlers then see no status 200 and leave the
        // records where they are, and the next Ready starts new runs.
        services.Backend.StopPendingTasks();
    }
}

Engine::Task<> BackendController::SyncSoon() {
    // AreBackendRequestsAllowed asks the connector whether it is still connecting, so the question
    // is put one frame after the event and not from within it.
    co_await Engine::NextFrame();
    ScheduleDownloads();
    ScheduleUploads();
}

// Also resumes what was held up by a missing login: the gateway refuses requests until it is
// logged in, which ends a run early, and this event begins new ones.
void BackendController::OnUserAuthenticated() {
    ScheduleUploads();
    ScheduleDownloads();
}

// More than a question: it also passes the pause on to the gateway and starts a test when the
// backend isn't known to be reachable. Callers ask it again before each stored record, because a
// connection may begin or the network may go between two of them.
bool BackendController::AreBackendRequestsAllowed() {
    const BleGateway& bluetooth = services.Bluetooth;
    // The connector is only asked when the Bluetooth interface is usable.
    const bool isConnecting = IsUsable(bluetooth.GetInterfaceState()) && bluetooth.GetConnector().IsConnecting();
    const bool isPaused =
        !services.Phone.IsOnline() || (services.AppState.GetAppState() > AppState::InputFieldFocused && isConnecting);
    // Set on each call and not only for a pause, as this is also how a pause is lifted again.
    services.Backend.SetPauseRequests(isPaused);
    if (isPaused) return false;
    if (services.Backend.IsReachable()) return true;
    LogDebug("Backend not available.");
    // The answer comes later, so this call still says no. A successful test leads to a login, and
    // that event calls the schedulers again.
    services.Backend.TestReachability();
    return false;
}

// The guard is weak and the returned token is the only strong pointer at first. With three records
// the walking task and three handlers come to hold it, and the guard expires when the last of them
// has finished, not when the last request has been sent.
BackendController::Run BackendController::Begin(RunGuard& guard, std::string_view busy) {
    if (!guard.expired()) {
        LogDebug(busy);
        return nullptr;
    }
    // Only its lifetime matters, so it points to an empty value.
    const Run run = std::make_shared<const std::monostate>();
    guard = run;
    return run;
}

template <typename Record>
bool BackendController::AskAbout(Record record, const Transfer<Record>& transfer, const Run& run) {
    // Taken before the record is moved into the handler below.
    const Core::LogContext context{{"id", std::invoke(&Record::Id, record)}};
    const std::optional<Answer> answer = (services.Backend.*transfer.Ask)(record);
    LogDebug(answer ? transfer.Item : transfer.Aborted, context);
    // The handler runs on its own, so the next record needn't wait for this answer. It gets a copy
    // of the run and thereby keeps the guard from expiring.
    if (answer) tasks.Start((this->*transfer.Handle)(std::move(record), *answer, run));
    return answer.has_value();
}

// The transfer is taken by value because callers pass temporaries, which are gone when the
// coroutine resumes. The repository is a reference and has to outlive the run.
template <typename Record>
Engine::Task<> BackendController::AskAboutAll(const IRepository<Record>& repository, Transfer<Record> transfer,
                                              Run run) {
    for (const std::string& id : repository.GetIds()) {
        if (!AreBackendRequestsAllowed()) co_return LogDebug(transfer.Aborted);
        // Loaded only when its turn comes. A record deleted since the list of ids was made gives
        // nothing and is passed over.
        std::optional<Record> record = repository.GetById(id);
        // When the gateway refuses one record, the run ends, and what is left waits for the next
        // one.
        if (record && !AskAbout(*std::move(record), transfer, run)) co_return;
        co_await Engine::Delay(BetweenRecords);
    }
}

template <typename Record>
void BackendController::StartRun(RunGuard& guard, std::string_view busy, const IRepository<Record>& repository,
                                 const Transfer<Record>& transfer) {
    if (Run run = Begin(guard, busy)) tasks.Start(AskAboutAll(repository, transfer, std::move(run)));
}

Engine::Task<> BackendController::UploadSessions(Run run) {
    const Transfer<StoredSession> upload{.Item = "Uploading brushing session.",
                                         .Aborted = "Uploading brushing session aborted.",
                                         .Ask = &BackendGateway::PostBrushingSession,
                                         .Handle = &BackendController::OnPostBrushingSessionResponse};
    co_await AskAboutAll(*services.Stores.BrushingSessions, upload, run);
    // The walk above may have been cut short without saying so, hence the new question before the
    // rest.
    if (!AreBackendRequestsAllowed()) co_return;
    // Sessions that aren't in the store and so weren't met by the walk. They are already in
    // memory, so no pause for reading is needed between them.
    const std::vector<StoredSession> unstored = services.Sessions.GetUnstoredSessions();
    for (const StoredSession& session : unstored) AskAbout(session, upload, run);
}

// One for each kind of brush: whoever asks about an older one gets the newest again.
std::vector<Firmware> BackendController::ReadNewestFirmware() const {
    std::vector<Firmware> newest;
    // Of two images for the same model and bootloader, with firmware 1.2 and 1.3, the one with 1.3
    // stays, in whichever order they come. The same model with another bootloader keeps an entry
    // of its own.
    for (Firmware& image : services.Stores.Firmware->GetAll()) {
        const Core::DeviceInfo& target = image.DeviceInfo;
        const auto known = std::ranges::find_if(newest, [&target](const Firmware& other) {
            return other.DeviceInfo.DeviceModel == target.DeviceModel &&
                   other.DeviceInfo.BootloaderVersion == target.BootloaderVersion;
        });
        if (known == newest.end()) {
            newest.push_back(std::move(image));
        } else if (known->DeviceInfo.FirmwareVersion < target.FirmwareVersion) {
            *known = std::move(image);
        }
    }
    return newest;
}

void BackendController::ScheduleUploads() {
    // Started before the check, so that a call that isn't allowed to send still brings another
    // try.
    nextTry.Start(BetweenTries, [this] { TryAgain(); });
    if (!AreBackendRequestsAllowed()) return;
    // Has to be found out before the runs below start, or they would themselves count as busy.
    const bool isBusy = !logs.expired() || !sessions.expired();
    // Three calls during one run lead to a single run afterwards: the first sets the flag and
    // starts the waiting task, and the others find it set.
    if (isBusy && !std::exchange(isUploadWanted, true)) tasks.Start(UploadAfterThisRun());
    // Logs and sessions have guards of their own, so one kind can start while the other is still
    // busy.
    StartRun(logs, "Logs upload already in progress.", *services.Stores.Logs,
             {.Item = "Uploading log.",
              .Aborted = "Uploading log aborted.",
              .Ask = &BackendGateway::PostLog,
              .Handle = &BackendController::OnPostLogResponse});
    if (Run run = Begin(sessions, "Brushing sessions upload already in progress.")) {
        tasks.Start(UploadSessions(std::move(run)));
    }
}

// It knows nothing of what has come since it began.
Engine::Task<> BackendController::UploadAfterThisRun() {
    co_await Engine::Until([this] { return logs.expired() && sessions.expired(); });
    // Cleared before the new runs start, so that a call arriving during them can ask for a further
    // one.
    isUploadWanted = false;
    ScheduleUploads();
}

// Whoever looks at the app after an outage misses the last brushing.
void BackendController::TryAgain() {
    // Logs alone don't count. When no session waits, nothing is scheduled here and the next event
    // has to start the uploads.
    const bool isWaiting =
        !services.Stores.BrushingSessions->GetIds().empty() || !services.Sessions.GetUnstoredSessions().empty();
    if (isWaiting && services.AppState.IsActive()) ScheduleUploads();
}

void BackendController::ScheduleDownloads() {
    if (!AreBackendRequestsAllowed()) return;
    StartRun(pressureCalibrations, "Pressure calibration data download already in progress.",
             *services.Stores.PressureCalibration,
             {.Item = "Downloading pressure calibration data.",
              .Aborted = "Downloading pressure calibration data aborted.",
              .Ask = &BackendGateway::GetPressureCalibrationData,
              .Handle = &BackendController::OnGetPressureCalibrationResponse});
    if (services.Features.RegionDetection) {
        StartRun(regionCalibrations, "Region calibration data download already in progress.",
                 *services.Stores.RegionCalibration,
                 {.Item = "Downloading region calibration data.",
                  .Aborted = "Downloading region calibration data aborted.",
                  .Ask = &BackendGateway::GetRegionCalibrationData,
                  .Handle = &BackendController::OnGetRegionCalibrationResponse});
    }
    const Transfer<Firmware> download{.Item = "Downloading firmware.",
                                      .Aborted = "Downloading firmware aborted.",
                                      .Ask = &BackendGateway::GetFirmware,
                                      .Handle = &BackendController::OnGetFirmwareResponse};
    // Firmware goes without a run, so its handlers get a null token. The images are already loaded
    // and are asked about in one go, up to the first refusal.
    for (Firmware& image : ReadNewestFirmware()) {
        if (!AskAbout(std::move(image), download, nullptr)) return;
    }
}

// The parameters are values because the coroutine outlives its caller. The nameless Run is kept in
// its frame too, which is what holds the guard until the answer has been dealt with.
Engine::Task<> BackendController::OnPostLogResponse(SdkLog log, Answer answer, Run) {
    const BackendResponse response = co_await answer;
    const Core::LogContext context{
        {"id", log.Id}, {"requestId", response.RequestId}, {"statusCode", response.StatusCode}};
    // Such a log would be refused each time, so it is deleted as if it had been taken. A 400
    // without that message keeps the log for another try.
    const bool isCorrupted = response.StatusCode == 400 && response.Text.contains(RequestCorruptedMessage);
    if (response.StatusCode != 200 && !isCorrupted) {
        LogDebug("Log upload failed.", context);
        co_return;
    }
    LogDebug(isCorrupted ? "Removing corrupted log." : "Log uploaded.", context);
    services.Stores.Logs->Delete(log.Id);
}

Engine::Task<> BackendController::OnPostBrushingSessionResponse(StoredSession session, Answer answer, Run) {
    const BackendResponse response = co_await answer;
    const Core::LogContext context{
        {"id", session.Id}, {"requestId", response.RequestId}, {"statusCode", response.StatusCode}};
    if (response.StatusCode != 200) {
        LogDebug("Brushing session upload failed.", context);
        co_return;
    }
    LogDebug("Brushing session uploaded.", context);
    services.Sessions.ForgetUnstoredSession(session);
    // What was sent when the app was left may have gone on since: the whole is still to be sent.
    const std::optional<StoredSession> stored = services.Stores.BrushingSessions->GetById(session.Id);
    // If 60 seconds were sent and the stored session has since grown to 90, the two differ and the
    // longer one stays for the next run. A session that was never stored has nothing to compare
    // and passes as well.
    if (!stored || *stored == session) {
        if (services.SessionFiles != nullptr) services.SessionFiles->RenameUploadedSession(session);
        services.Stores.BrushingSessions->Delete(session.Id);
    }
    // Raised even when a longer version is still waiting, since the backend has taken something.
    SessionUploaded.Raise();
}

Engine::Task<> BackendController::OnGetPressureCalibrationResponse(Core::OnlinePressureCalibrationData known,
                                                                   Answer answer, Run) {
    const BackendResponse response = co_await answer;
    const Core::LogContext context{{"id", known.Id()}};
    if (response.StatusCode == 204) LogDebug("Calibration data up to date.", context);
    // Covers 204 as well as failures. The stored calibration stays in use in both cases.
    if (response.StatusCode != 200) co_return;
    auto calibration = ReadPressureCalibration(response.Text);
    if (!calibration) {
        Core::LogWarning("Unreadable calibration data.", context);
        co_return;
    }
    // The answer's reader fills in no user, so the current one is entered when the answer arrives.
    calibration->UserInfo = services.Users.GetUserInfo();
    services.Stores.PressureCalibration->Update(*calibration);
    LogDebug("Downloaded latest calibration data.", context);
}

Engine::Task<> BackendController::OnGetRegionCalibrationResponse(Core::OnlineRegionCalibrationData known, Answer answer,
                                                                 Run) {
    const BackendResponse response = co_await answer;
    const Core::LogContext context{{"id", known.Id()}};
    if (response.StatusCode == 204) LogDebug("Calibration data up to date.", context);
    if (response.StatusCode != 200) co_return;
    // Parsing and unzipping a model takes time, so it is done away with from the loop. The text is
    // copied into the lambda, which then depends on nothing in this coroutine.
    const auto calibration = co_await Engine::Outside([text = response.Text] { return ReadRegionCalibration(text); });
    if (!calibration) {
        Core::LogWarning("Unreadable calibration data.", context);
        co_return;
    }
    if (!calibration->UnsupportedModelType.empty()) {
        LogDebug("Unsupported embedded region model type.",
                 {{"id", known.Id()}, {"Type", calibration->UnsupportedModelType}});
    }
    // There is no co_await between the three updates, so no other task on the loop can find new
    // and old calibrations mixed.
    services.Stores.RegionCalibration->Update(calibration->Region);
    services.Stores.AccelerometerCalibration->Update(calibration->Accelerometer);
    services.Stores.MagnetometerCalibration->Update(calibration->Magnetometer);
    LogDebug("Downloaded latest calibration data.", context);
}

Engine::Task<> BackendController::OnGetFirmwareResponse(Firmware known, Answer answer, Run) {
    const BackendResponse response = co_await answer;
    const Core::LogContext context{{"id", known.Id()}, {"statusCode", response.StatusCode}};
    if (response.StatusCode != 200) {
        LogDebug("Downloading firmware failed.", context);
        co_return;
    }
    const std::optional<Firmware> firmware =
        co_await Engine::Outside([text = response.Text] { return ReadFirmware(text); });
    // The empty name has to be tested first: such a firmware was never parsed, so its model says
    // nothing and mustn't be compared with the known one.
    if (firmware && firmware->Filename.empty()) {
        LogDebug("Firmware up to date.", context);
    } else if (!firmware || firmware->DeviceInfo.DeviceModel != known.DeviceInfo.DeviceModel) {
        Core::LogWarning("The backend sent no firmware for this model.", context);
    } else {
        // The id of the new image is used from here on, as it may differ from that of the known
        // one.
        services.Stores.Firmware->Update(*firmware);
        LogDebug("Downloaded latest firmware.", {{"id", firmware->Id()}});
    }
}

}  // namespace Molarix::Mobile::SDK
