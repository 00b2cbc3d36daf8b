#pragma once

#include <memory>
#include <string_view>

#include "engine/core/Ref.h"
#include "engine/core/Task.h"
#include "engine/device/Phone.h"
#include "sdk/backend/BackendGateway.h"
#include "sdk/ble/BleGateway.h"
#include "sdk/brush/DeviceController.h"
#include "sdk/control/SessionController.h"
#include "sdk/core/host/AppState.h"
#include "sdk/core/host/SdkFeatureFlags.h"
#include "sdk/core/host/UserInfoProvider.h"
#include "sdk/persistence/Repositories.h"
#include "sdk/persistence/SessionFiles.h"

namespace Molarix::Mobile::SDK {

// Decides when the SDK talks to its backend, and what becomes of the answers.
//
// Sessions and logs are uploaded, newer firmware and calibrations are fetched. Each upload
// leaves the phone only when the backend has taken it; what fails stays for the next run, and
// every change in the life of the app, of a brush or of a session brings one. While the app is
// used and a session waits, another comes after a while. While a brush is being connected, the
// radio is its own; what is only sought may stay away all evening.
class BackendController final : public Engine::Tracked {
public:
    struct Services {
        BackendGateway& Backend;
        const Engine::Phone& Phone;
        const BleGateway& Bluetooth;
        Core::AppStateTracker& AppState;
        Core::UserInfoProvider& Users;
        DeviceController& Devices;
        SessionController& Sessions;
        Repositories& Stores;
        // Only in the partner's edition, which keeps the files of uploaded sessions.
        Persistence::SessionFiles* SessionFiles;
        const Core::SdkFeatureFlags& Features;
    };

    explicit BackendController(const Services& services);

    // The backend has taken a session.
    Engine::Event<> SessionUploaded;

    void ScheduleUploads();
    void ScheduleDownloads();

private:
    using Answer = BackendGateway::Answer;
    // Lives as long as any answer of a run is outstanding; another run of its kind waits for that.
    using Run = std::shared_ptr<const std::monostate>;
    using RunGuard = std::weak_ptr<const std::monostate>;

    // What is done with each record of one kind.
    template <typename Record>
    struct Transfer {
        std::string_view Item;
        std::string_view Aborted;
        std::optional<Answer> (BackendGateway::*Ask)(const Record&);
        Engine::Task<> (BackendController::*Handle)(Record, Answer, Run);
    };
    // Nothing while the last run is under way.
    static Run Begin(RunGuard& guard, std::string_view busy);
    // Whether the backend could be asked about it now.
    template <typename Record>
    bool AskAbout(Record record, const Transfer<Record>& transfer, const Run& run);
    template <typename Record>
    Engine::Task<> AskAboutAll(const IRepository<Record>& repository, Transfer<Record> transfer, Run run);
    template <typename Record>
    void StartRun(RunGuard& guard, std::string_view busy, const IRepository<Record>& repository,
                  const Transfer<Record>& transfer);

    Engine::Task<> UploadSessions(Run run);
    std::vector<Firmware> ReadNewestFirmware() const;
    Engine::Task<> UploadAfterThisRun();
    void TryAgain();

    bool AreBackendRequestsAllowed();

    Engine::Task<> OnPostLogResponse(SdkLog log, Answer answer, Run run);
    Engine::Task<> OnPostBrushingSessionResponse(StoredSession session, Answer answer, Run run);
    Engine::Task<> OnGetPressureCalibrationResponse(Core::OnlinePressureCalibrationData known, Answer answer, Run run);
    Engine::Task<> OnGetRegionCalibrationResponse(Core::OnlineRegionCalibrationData known, Answer answer, Run run);
    Engine::Task<> OnGetFirmwareResponse(Firmware known, Answer answer, Run run);

    void OnAppStateChanged(const Core::AppStateChange& change);
    void OnDeviceRegistered(Device& device);
    void OnConnectionStateChanged(Device& device, Core::ConnectionState state);
    void OnUserAuthenticated();
    Engine::Task<> SyncSoon();

    const Services services;
    RunGuard logs;
    RunGuard sessions;
    RunGuard pressureCalibrations;
    RunGuard regionCalibrations;
    bool isUploadWanted = false;  // once the present run is over
    Engine::Timer nextTry;
    Engine::TaskScope tasks;
};

}  // namespace Molarix::Mobile::SDK
