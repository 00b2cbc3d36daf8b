#include "app/account/UserAccount.h"

#include <algorithm>

#include "app/account/MX_AdultAPIHandler.h"
#include "app/account/MolarixAPIHandler.h"
#include "app/account/OfflinePrefix.h"
#include "app/shell/Chronos.h"
#include "app/shell/CloudServices.h"
#include "app/shell/Names.h"
#include "app/shell/Services.h"
#include "engine/core/Guid.h"
#include "engine/core/Text.h"
#include "engine/device/Phone.h"
#include "engine/storage/DataFolder.h"
#include "sdk/facade/BrushSdkController.h"

namespace App {

using Molarix::Mobile::UIKit::BrushSdkController;

struct deviceIDJson {
    std::string device_id;
};
JSON_RECORD(deviceIDJson, device_id)

struct versionJson {
    std::string email;
    std::string game;
    std::string os_version;
    std::string game_version;
    std::string device_id;
};
JSON_RECORD(versionJson, email, game, os_version, game_version, device_id)

struct molarixIDJson {
    std::string login_email;
    std::vector<std::string> molarix_id;
};
JSON_RECORD(molarixIDJson, login_email, molarix_id)

namespace {

constexpr std::string_view StaffDomain = "@molarix.example";
constexpr std::string_view ReportFolder = "stats";
// Left for the run that begins because another family has signed in: whether that is new.
constexpr std::string_view SignedUpKey = "SignedUpBeforeStart";

HttpRequest ToDashboard(std::string_view path, std::string body) {
    return {.Method = HttpRequest::Kind::Post,
            .Url = Services::Current().BackendUrl + "/dashboard" + std::string(path),
            .Headers = {{"Content-Type", "application/json"}},
            .Body = std::move(body),
            .Timeout = timeoutLimit};
}

AccountInfo ConvertFromMXAUserData(const UserInfoResponseJSON& user) {
    return {.token = user.token,
            .user_id = user.id,
            .email = user.email,
            .first_name = user.first_name,
            .last_name = user.family_name,
            .confirmed = user.confirmed,
            .registration_start = user.registered_at};
}

MolarixAPIHandler& Backend() {
    return *MolarixAPIHandler::Instance();
}

}  // namespace

std::string UserAccount::GetDeviceID() {
    const std::string& id = Services::Current().Phone.Description().Id;
    if (!id.empty()) return id;
    constexpr std::string_view file = "device-id";
    DataFolder& data = Services::Current().Data;
    if (!data.Exists(file)) data.Write(file, Guid::New().ToString());
    return data.ReadText(file);
}

UserAccount::UserAccount()
    : lastMolarixDevice(Services::Current().Settings, "LastMolarixDevice"),
      lastMolarixFirmware(Services::Current().Settings, "LastMolarixFirmware"),
      lastMolarixAddress(Services::Current().Settings, "LastMolarixAddress"),
      insurance{{Services::Current().Settings, "InsuranceCustomerID"},
                {Services::Current().Settings, "InsuranceSubID"},
                {Services::Current().Settings, "PolicyID"}},
      token(Services::Current().Settings, "token"),
      userId(Services::Current().Settings, "user_id"),
      playerEmail(Services::Current().Settings, std::string(AppStartHook::Current().GetSavedEmailKey())),
      activeProfile(Services::Current().Settings, "CurrentActiveProfile"),
      hasR8Brush(Services::Current().Settings, "hasR8Brush"),
      hideFeedbackMessages(Services::Current().Settings, "HideETBFeedback"),
      isTargetDurationUnsent(Services::Current().Settings, "TargetDurationUnsent") {}

void UserAccount::OnFirstCreated() {
    AppStartHook::Current().LoggingOut.Add(this, &UserAccount::ForgetReports);
    Settings& settings = Services::Current().Settings;
    loggedInThisSession = settings.Has(SignedUpKey);
    hasSignedUpBeforeStart = settings.Get(SignedUpKey, 0) != 0;
    settings.Delete(SignedUpKey);
    tasks.Start(RegisterDevice());
    RefreshAll();
}

Task<> UserAccount::RegisterDevice() {
    const Reply<std::string> reply = co_await AskBackend(ToDashboard("/device", ToJson(deviceIDJson{GetDeviceID()})));
    if (reply.Value()) isDeviceRegistered = *reply.Value() == R"({"response": "device exists"})";
    isWaitingForDevice = false;
}

Task<> UserAccount::SendVersion() {
    CloudServices::Current().SetUser(userId, {{"current_theme", "Light"}});
    const PhoneDescription& phone = Services::Current().Phone.Description();
    const versionJson version{GetPlayerEmail(), phone.ProductName, phone.OperatingSystem, phone.AppVersion,
                              GetDeviceID()};
    co_await AskBackend(ToDashboard("/heartbeat", ToJson(version)));
    const std::string pushToken = CloudServices::Current().GetPushToken();
    if (!IsAdultApp() || pushToken.empty()) co_return;
    MX_AdultAPIHandler::Instance()->UpdateDeviceInfo(
        {phone.DeviceModel, GetDeviceID(), phone.OperatingSystem, pushToken});
}

void UserAccount::SendBrushes(const std::vector<std::string>& serials) {
    std::vector<std::string> brushes = BrushesAmong(serials);
    if (!IsUserLoggedIn() || brushes.empty()) return;
    tasks.Start(SendToDashboard({GetPlayerEmail(), std::move(brushes)}));
}

Task<> UserAccount::SendToDashboard(molarixIDJson brushes) {
    co_await AskBackend(ToDashboard("/update", ToJson(brushes)));
}

std::string UserAccount::GetUserId() const {
    const std::string instead = accountInfo.role == "admin" ? GetAPIUserIDOverride() : "";
    return instead.empty() ? userId.Get() : instead;
}

std::string UserAccount::GetFullName() const {
    const auto& [first, last] = std::tie(accountInfo.first_name, accountInfo.last_name);
    return std::string(Trim(IsFamilyNameFirst() ? last + " " + first : first + " " + last));
}

bool UserAccount::IsMolarixStaff() const {
    return GetPlayerEmail().ends_with(StaffDomain);
}

void UserAccount::RefreshAll() {
    if (!IsUserLoggedIn()) return;
    tasks.Start(SendVersion());
    RefreshAccountInfo();
}

void UserAccount::RefreshAccountInfo() {
    isWaitingForAccountInfo = true;
    GlobalUIController::ShowLoadingLayer();
    SendUnsentTargetDuration();
    if (IsAdultApp()) {
        MX_AdultAPIHandler::Instance()->GetUserInfo(Receiver(this, &UserAccount::MXA_UserInfoResponse));
    } else {
        Backend().RetrieveAccountInfo(Receiver(this, &UserAccount::AccountInfoResponse));
    }
    if (!accountInfo.user_id.empty()) return;
    // Until the answer comes, or without one, this phone knows what it has heard last.
    accountInfo = ReadAccountBackup().value_or(AccountInfo{
        .token = GetToken(), .user_id = userId, .email = GetPlayerEmail(), .targed_duration = Chronos::GetPlayTime()});
    brushNames.AddUnsentTo({});
}

void UserAccount::OnFrame() {
    const bool isOnline = AppStartHook::Current().HasInternetConnection();
    if (!std::exchange(wasOnline, isOnline) && isOnline) isRefreshDue = true;
    const BrushSdkController* sdk = BrushSdkController::Instance();
    const bool isPlaying = sdk != nullptr && sdk->IsInGameplay();
    if (!isRefreshDue || !isOnline || isPlaying || isWaitingForAccountInfo || !IsUserLoggedIn()) return;
    isRefreshDue = false;
    SendUnsentTargetDuration();
    if (IsAdultApp()) {
        MX_AdultAPIHandler::Instance()->GetUserInfo(Receiver(this, &UserAccount::TakeUserQuietly));
    } else {
        Backend().RetrieveAccountInfo(Receiver(this, &UserAccount::TakeAccountQuietly));
        Backend().RetrieveProfiles(Receiver(this, &UserAccount::TakeProfiles));
    }
}

void UserAccount::TakeAccountQuietly(const Reply<AccountInfo>& reply) {
    if (!reply.Value()) return;
    TakeAccount(*reply.Value());
    UpdateAccountInfo();
    BrushRenamed.Raise();  // perhaps, on another phone
}

void UserAccount::TakeUserQuietly(const Reply<UserInfoResponseJSON>& reply) {
    if (reply.Value()) accountInfo = ConvertFromMXAUserData(*reply.Value());
}

void UserAccount::MXA_UserInfoResponse(const Reply<UserInfoResponseJSON>& reply) {
    GlobalUIController::HideLoadingLayer();
    isWaitingForAccountInfo = false;
    TakeUserQuietly(reply);
}

void UserAccount::AccountInfoResponse(const Reply<AccountInfo>& reply) {
    isWaitingForAccountInfo = false;
    if (reply.Value()) {
        TakeAccountQuietly(reply);
        Backend().RetrieveProfiles(Receiver(this, &UserAccount::ProfileInfoResponse));  // hides the loading layer
        return;
    }
    GlobalUIController::HideLoadingLayer();
}

// Brushes that were named while the backend could not be reached keep their names.
void UserAccount::TakeAccount(const AccountInfo& account) {
    const std::vector<molarixData> known = std::exchange(accountInfo, account).named_molarixes;
    // The address may have changed; that of an account which a tester looks at is not the login's.
    if (account.user_id == userId.Get() && !account.email.empty()) playerEmail = ToLower(account.email);
    brushNames.AddUnsentTo(known);
}

void UserAccount::UpdateAccountInfo() {
    if (brushNames.HasUnsent() && IsUserLoggedIn())
        Backend().UpdateAccountInfo(Receiver(this, &UserAccount::AccountUpdateResponse));
}

void UserAccount::AccountUpdateResponse(const Reply<AccountInfo>& reply) {
    if (!reply.Value()) return;
    brushNames.ForgetSent(reply.Value()->named_molarixes);
    BrushRenamed.Raise();
}

void UserAccount::RenameMolarix(const std::string& molarixID, const std::string& name, ReplyTo<AccountInfo> answer) {
    renaming = {molarixID, brushNames.Change(molarixID, name), std::move(answer)};
    Backend().UpdateAccountInfo(Receiver(this, &UserAccount::RenameResponse));
}

void UserAccount::RenameResponse(const Reply<AccountInfo>& reply) {
    if (reply.Value()) {
        brushNames.ForgetSent(reply.Value()->named_molarixes);
    } else if (reply.Failure().Why == Failure::Reason::Refused) {
        brushNames.Restore(renaming.Id, renaming.Before);
    }
    BrushRenamed.Raise();
    if (!renaming.Answer(reply)) LoadingOverlay::Hide();  // the page that waited has gone
}

void UserAccount::EndLogin(const std::string& email) {
    playerEmail = email;
    token = "";
    AppStartHook::Current().Reset();
}

// False when the app has to start anew, as somebody else was here before.
bool UserAccount::StoreLogin(const std::string& newToken, const std::string& newUserId, const std::string& email,
                             bool isNew) {
    const bool isSomebodyElse = IsSomebodyElse(newUserId);
    const auto store = [=, emailKey = AppStartHook::Current().GetSavedEmailKey()] {
        Settings& settings = Services::Current().Settings;
        settings.Set("token", std::string_view(newToken));
        settings.Set("user_id", std::string_view(newUserId));
        settings.Set(emailKey, std::string_view(ToLower(Trim(email))));
        if (isSomebodyElse) settings.Set(SignedUpKey, isNew ? 1 : 0);
        settings.Save();
    };
    isSomebodyElse ? AppStartHook::Current().LogoutAndReset(store) : store();
    return !isSomebodyElse;
}

void UserAccount::SetUserAccountLoginData(const UserInfoResponseJSON& reply) {
    if (!StoreLogin(reply.token, reply.id, reply.email)) return;
    loggedInThisSession = true;
    accountInfo = ConvertFromMXAUserData(reply);
    tasks.Start(SendVersion());
}

void UserAccount::SetUserAccountLoginData(const AccountInfo& reply, bool isNew) {
    if (!StoreLogin(reply.token, reply.user_id, reply.email, isNew)) return;
    loggedInThisSession = true;
    accountInfo = reply;
    KeepAccountBackup(reply);
    tasks.Start(SendVersion());
    if (BrushSdkController* sdk = BrushSdkController::Instance()) sdk->SetUserInfo(userId, "", 1);
    Backend().RetrieveProfiles(Receiver(this, &UserAccount::ProfileInfoResponse));
}

void UserAccount::ProfileInfoResponse(const Reply<std::vector<ProfileInfo>>& reply) {
    GlobalUIController::HideLoadingLayer();
    TakeProfiles(reply);
}

void UserAccount::TakeProfiles(const Reply<std::vector<ProfileInfo>>& reply) {
    if (!reply.Value()) return;
    profileInfo = *reply.Value();
    linkedMolarixes.clear();
    for (const ProfileInfo& profile : profileInfo) {
        for (const std::string& id : profile.profile_ids) {
            std::string brush = ToLower(id);
            if (!brush.contains(OfflinePrefix)) continue;
            Replace(brush, OfflinePrefix, "");
            linkedMolarixes[brush] = profile.name;
        }
    }
}

std::string UserAccount::GetActiveProfile() const {
    const std::string name = activeProfile;
    if (profileInfo.empty() || !AppStartHook::Current().HasInternetConnection()) return name;
    return std::ranges::find(profileInfo, name, &ProfileInfo::name) != profileInfo.end() ? name : "";
}

void UserAccount::WelcomeMolarix(const std::string& molarixID) {
    newMolarixes.push_back(molarixID);
    Backend().RetrieveAccountInfo(Receiver(this, &UserAccount::NameNewMolarixes));
}

void UserAccount::NameNewMolarixes(const Reply<AccountInfo>& reply) {
    if (reply.Value()) TakeAccount(*reply.Value());
    for (const std::string& id : std::exchange(newMolarixes, {})) {
        if (FindMolarix(id) != nullptr) continue;
        AddMolarixDefaultName(id);
        Backend().AddNewMolarix({id, FindMolarix(id)->name});
    }
    UpdateAccountInfo();
}

bool UserAccount::IsLastBrushR8() const {
    const std::string id = lastMolarixDevice;
    return id.starts_with("MXN") || id.starts_with("MXA");
}

void UserAccount::SetHideFeedbackMessages(bool hide) {
    hideFeedbackMessages = hide;
    if (BrushSdkController* sdk = BrushSdkController::Instance()) sdk->SetPressureFeedback(!hide);
}

void UserAccount::SendTargetDuration() {
    isTargetDurationUnsent = true;
    if (!IsUserLoggedIn()) return;
    ++targetDurationsOnTheirWay;
    if (IsAdultApp()) {
        MX_AdultAPIHandler::Instance()->UpdateBrushingTimer(
            {Chronos::GetPlayTime()}, Receiver(this, &UserAccount::TargetDurationAnswered<UserInfoResponseJSON>));
    } else {
        Backend().UpdateTargetDuration(Receiver(this, &UserAccount::TargetDurationAnswered<bool>));
    }
}

bool UserAccount::IsReferralReady() const {
    const AppStartHook& app = AppStartHook::Current();
    const std::string region = app.GetCurrentRegion();
    const bool isOffered = app.GetCurrentApp() == AppType::MOLARIXAPP && (region == "DE" || region == "AT");
    return isOffered && !accountInfo.coupon.code.empty();
}

void UserAccount::ForgetReports() {
    DataFolder& data = Services::Current().Data;
    for (const std::string& file : data.List(ReportFolder)) data.Delete(std::filesystem::path(ReportFolder) / file);
}

}  // namespace App
