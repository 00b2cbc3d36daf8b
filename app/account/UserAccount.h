#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "app/account/AccountInfo.h"
#include "app/account/AdultRecords.h"
#include "app/account/BackendClient.h"
#include "app/account/BrushNames.h"
#include "app/account/ProfileInfo.h"
#include "app/shell/Namespace.h"
#include "engine/core/Event.h"
#include "engine/scene/Reply.h"
#include "engine/scene/SingleInstance.h"
#include "engine/storage/Setting.h"

namespace App {

struct molarixIDJson;

// The family that is signed in: its login, its children, its brushes.
//
// What has to outlive the run lies in the settings, where only the owner of the phone can read it.
// Signing out empties them and makes a new account.
class UserAccount final : public SingleInstance<UserAccount> {
public:
    UserAccount();

    // By which the makers know this phone; it outlives every login.
    static std::string GetDeviceID();

    bool IsUserLoggedIn() const { return !GetToken().empty(); }
    std::string GetToken() const { return token; }
    std::string GetUserId() const;
    // In lower case. It stays when the login ends.
    std::string GetPlayerEmail() const { return playerEmail; }
    std::string GetFullName() const;
    bool IsMolarixStaff() const;
    // Whether the last one here had another account, also when its login has run out.
    bool IsSomebodyElse(const std::string& id) const { return !userId.Get().empty() && userId.Get() != id; }
    // Keeps what the backend has answered to a login or a registration. Somebody else finds nothing of
    // the last account, and the app starts anew.
    void SetUserAccountLoginData(const AccountInfo& reply, bool isNew = false);
    void SetUserAccountLoginData(const UserInfoResponseJSON& reply);
    // Starts the app anew and asks for the password. Whoever has it finds everything as it was.
    void EndLogin() { EndLogin(GetPlayerEmail()); }
    void EndLogin(const std::string& email);  // with a new address
    bool WasLoggedInThisSession() const { return loggedInThisSession; }
    // Whether the app has just started anew for a family that signed up, and hasn't told it so.
    bool HasSignedUpBeforeStart() const { return hasSignedUpBeforeStart; }
    // Whether somebody had an account on this phone before; the backend is asked at the start.
    bool IsDeviceRegistered() const { return isDeviceRegistered; }
    bool IsWaitingForDevice() const { return isWaitingForDevice; }

    const AccountInfo& GetAccountInfo() const { return accountInfo; }
    // While the backend is asked, what is known of the account may be old.
    bool IsWaitingForAccountInfo() const { return isWaitingForAccountInfo; }
    void RefreshAll();
    void RefreshAccountInfo();
    // What the backend knows, with the brushes that were named here and that it hasn't got yet.
    void TakeAccount(const AccountInfo& account);
    // The same in the background, once nobody plays. It happens by itself when the internet is back.
    void RefreshSoon() { isRefreshDue = true; }

    void OnFrame() override;

    // The children, as the backend knows them; nobody until they could be read in this run.
    const std::vector<ProfileInfo>& GetProfileInfo() const { return profileInfo; }
    // Takes any answer that lists them, and hides the loading layer.
    void ProfileInfoResponse(const Reply<std::vector<ProfileInfo>>& reply);
    // The name of the child that is playing; empty when the account has no such child.
    std::string GetActiveProfile() const;
    // The same also while the account isn't known to have it.
    std::string GetChosenProfile() const { return activeProfile; }
    // The id is for children whom only a game knows, and not the app.
    void SetActiveProfile(const std::string& name, const std::string& id = {}) {
        activeProfile = name;
        activeId = id;
    }
    const std::string& GetChosenId() const { return activeId; }
    void ResetCurrentProfile() { SetActiveProfile(""); }

    // Brushes by their ids, in lower case: whose are the brushings that they remember?
    const std::map<std::string, std::string>& GetLinkedMolarixes() const { return linkedMolarixes; }
    // A brush that the family has named, in any case of its id.
    const molarixData* FindMolarix(std::string_view molarixID) const { return brushNames.Find(molarixID); }
    // Gives a brush its first name and colour; it is the last one of the account from then on.
    void AddMolarixDefaultName(const std::string& molarixID) { brushNames.AddFirst(molarixID); }
    // The same for one that comes up, unless another phone turns out to have named it: asks first.
    void WelcomeMolarix(const std::string& molarixID);
    // If the backend refuses the name, the brush keeps its old one.
    void RenameMolarix(const std::string& molarixID, const std::string& name, ReplyTo<AccountInfo> answer);
    Event<> BrushRenamed;  // here or by another phone, or not, if the backend has refused it
    // Tells the parents' dashboard which brushes the children use.
    void SendBrushes(const std::vector<std::string>& serials);
    // Sends the names of the brushes if they have changed; without success it does so next time.
    void UpdateAccountInfo();

    Setting<std::string> lastMolarixDevice;
    Setting<std::string> lastMolarixFirmware;
    Setting<std::string> lastMolarixAddress;
    bool IsLastBrushR8() const;  // of the newest generation
    bool HasR8Brush() const { return hasR8Brush || IsMolarixStaff(); }
    void SetHasR8Brush() { hasR8Brush = true; }
    // Whether messages about pressure and the like stay away while somebody brushes.
    bool GetHideFeedbackMessages() const { return hideFeedbackMessages; }
    void SetHideFeedbackMessages(bool hide);

    // A brushing time that was chosen here counts, whatever the backend says, until that has agreed.
    bool IsTargetDurationUnsent() const { return isTargetDurationUnsent; }
    void SendTargetDuration();

    bool IsReferralReady() const;  // whether friends can be invited here

    // What the dental insurance knows an adult by.
    struct InsuranceDetails {
        Setting<std::string> bs_customer_id;
        Setting<std::string> subscription_id;
        Setting<std::string> policy_id;
    };
    InsuranceDetails insurance;

private:
    void OnFirstCreated() override;
    Task<> RegisterDevice();
    Task<> SendVersion();
    Task<> SendToDashboard(molarixIDJson brushes);
    void AccountInfoResponse(const Reply<AccountInfo>& reply);
    void AccountUpdateResponse(const Reply<AccountInfo>& reply);
    void RenameResponse(const Reply<AccountInfo>& reply);
    void MXA_UserInfoResponse(const Reply<UserInfoResponseJSON>& reply);
    void TakeProfiles(const Reply<std::vector<ProfileInfo>>& reply);
    void NameNewMolarixes(const Reply<AccountInfo>& reply);
    void TakeAccountQuietly(const Reply<AccountInfo>& reply);
    void TakeUserQuietly(const Reply<UserInfoResponseJSON>& reply);
    bool StoreLogin(const std::string& token, const std::string& userId, const std::string& email, bool isNew = false);
    void SendUnsentTargetDuration() {
        if (isTargetDurationUnsent) SendTargetDuration();
    }
    template <typename T>
    void TargetDurationAnswered(const Reply<T>& reply) {
        if (--targetDurationsOnTheirWay == 0 && reply.Value()) isTargetDurationUnsent = false;
    }
    void ForgetReports();

    Setting<std::string> token;
    Setting<std::string> userId;
    Setting<std::string> playerEmail;
    Setting<std::string> activeProfile;
    std::string activeId;
    Setting<bool> hasR8Brush;
    Setting<bool> hideFeedbackMessages;
    Setting<bool> isTargetDurationUnsent;
    int targetDurationsOnTheirWay = 0;

    AccountInfo accountInfo;
    BrushNames brushNames{accountInfo.named_molarixes};
    std::vector<ProfileInfo> profileInfo;
    std::map<std::string, std::string> linkedMolarixes;
    bool isWaitingForAccountInfo = false;
    bool isDeviceRegistered = false;
    bool isWaitingForDevice = true;
    bool loggedInThisSession = false;
    bool hasSignedUpBeforeStart = false;
    std::vector<std::string> newMolarixes;  // which the account may know
    bool isRefreshDue = false;
    bool wasOnline = true;
    struct {
        std::string Id;
        BrushNames::Name Before;
        ReplyTo<AccountInfo> Answer;
    } renaming;
    TaskScope tasks;
};

}  // namespace App
