#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "app/account/AccountInfo.h"
#include "app/account/BackendClient.h"
#include "app/account/BrushingReports.h"
#include "app/account/MXAPI_GameDataModel.h"
#include "app/account/PetRecords.h"
#include "app/account/ProfileInfo.h"
#include "app/account/RewardRecords.h"
#include "app/account/VersionInfo.h"
#include "engine/core/Gate.h"

namespace App {

// Speaks with the backend of the kids' app and of the game worlds, for the account that is signed
// in and, where a child is concerned, for the one that is playing.
//
//     MolarixAPIHandler::Instance()->GetFeaturedGame(Receiver(this, &GamesPage::FeaturedGameResult));
//
// Every request is answered once. A login that has run out is no answer: the parents are told, and
// signed out.
class MolarixAPIHandler final : public BackendClient<MolarixAPIHandler> {
public:
    MolarixAPIHandler();

    // The running app or game, as the makers' services call it.
    static std::string_view GetCurrentGameID();

    // Where an answer to a question of the account page leads.
    enum class AccountChange { Done, WrongPassword, EmailInUse };
    enum class RangeType { WEEK, MONTH };

    // Account
    void UserLoginAccount(std::string email, std::string password, ReplyTo<AccountInfo> answer);
    void UserRegisterAccount(SignUpJson data, ReplyTo<AccountInfo> answer);
    // Whether an e-mail with a link is on its way; false when nobody has that address.
    void ResetPassword(std::string email, ReplyTo<bool> answer);
    void UpdatePassword(std::string oldPassword, std::string newPassword, ReplyTo<AccountChange> answer);
    // Asks for the old password only when it is given.
    void UpdateSubscriptionManagementUserInfo(SubscriptionUserInfoUpdateData data,
                                              std::optional<std::string> oldPassword, ReplyTo<AccountChange> answer);
    // Takes the new terms on behalf of somebody who is logging in.
    void AcceptTerms(const AccountInfo& account, bool alsoMarketing, ReplyTo<AccountInfo> answer);
    // Without the backend, as it was answered last.
    void RetrieveAccountInfo(ReplyTo<AccountInfo> answer);
    // Sends the names of the brushes, the brushing time and the language. It reads the account first, so
    // that what another phone has changed stays; without that nothing is sent.
    void UpdateAccountInfo(ReplyTo<AccountInfo> answer);
    void UpdateTargetDuration(ReplyTo<bool> answer = {});
    void SendDeleteAccountRequest(std::string text, ReplyTo<bool> answer);
    void AddNewMolarix(UserMolarix brush, ReplyTo<UserMolarix> answer = {});
    void GetLatestAppVersion(ReplyTo<PopupVersionInfo> answer);
    // A link to one of the makers' pages, such as "terms_and_conditions".
    static std::string GetMultiRedirectLink(std::string_view linkType, std::string_view language,
                                            std::string_view campaign = {});

    // Children: each answer lists them all.
    void RetrieveProfiles(ReplyTo<std::vector<ProfileInfo>> answer);
    void EditProfile(std::string name, editProfileJSON data, ReplyTo<std::vector<ProfileInfo>> answer);
    // Whoever has the id now, whatever its name is; only where none is known yet, the name counts. A
    // child that another phone has deleted is no failure.
    void DeleteProfile(std::string name, std::string id, ReplyTo<std::vector<ProfileInfo>> answer);
    // What a child is called now, found by its id or, while it has none, by its name; empty when it has gone.
    void RetrieveName(std::string child, ReplyTo<std::string> answer);

    // Statistics, of the present week or month or of one that many before it.
    void RetrieveSummary(int weeksBack, ReplyTo<WeekSummary> answer);
    void RetrieveWeeklyBrushTimes(std::string profile, int weeksBack, ReplyTo<weeklyBrushTimes> answer);
    void RetrieveFrequencyReport(std::string profile, int monthsBack, ReplyTo<MonthFrequencyReport> answer);
    void RetrieveSurfaceAverages(std::string profile, RangeType range, int stepsBack,
                                 ReplyTo<surfaceCoverageReport> answer);

    // Progress in games. The answer has the records of all children.
    template <typename Record>
    using ScoresOf = ReplyTo<std::vector<MXAPI_GameDataModel::gameScoreSetJSON<Record>>>;
    template <typename Record>
    void PostAllGameData(std::vector<Record> records, ScoresOf<Record> answer);
    template <typename Record>
    void PostSingleGameData(Record record, ScoresOf<Record> answer) {
        PostAllGameData(std::vector<Record>{std::move(record)}, std::move(answer));
    }
    template <typename Record>
    void RetrieveGameData(ScoresOf<Record> answer, std::string profile = {});
    // The same as JSON, for who has to know what an answer lacks.
    void PostScores(std::string_view game, std::string sets, ReplyTo<std::string> answer);
    void RetrieveScores(std::string_view game, ReplyTo<std::string> answer);

    // Rewards, campaigns and news
    void RetrieveRewardsSummary(ReplyTo<RewardStatement> answer);
    // Whether the backend has agreed. The e-mail is where PayPal pays to.
    void RedeemRewards(RedemptionType method, std::string email, ReplyTo<bool> answer);
    void LogRecommendationEvent(std::vector<Recommendation> recommendations, ReplyTo<bool> answer = {});
    void RetrieveCampaigns(ReplyTo<std::vector<campaign>> answer);
    void PostCampaignFlag(std::string campaign, ReplyTo<bool> answer = {});
    void CheckUserCampaignFlags(ReplyTo<std::vector<std::string>> answer);
    void GetAvailablePopups(ReplyTo<popupData> answer);
    void GetFeaturedGame(ReplyTo<FeaturedGameJSON> answer);

    // The jigsaw
    void GetAvailableJigsawsInformation(ReplyTo<JigsawPuzzlesJSON> answer);
    void GetJigsawsBytes(std::string name, ReplyTo<std::string> answer);  // of a PNG or JPEG file
    void SendBonusFeatureCompletion(ReplyTo<std::string> answer = {});

    // The pet, and the tokens that every game brings
    void RetrieveDerizoduveData(std::string profile, ReplyTo<DerizoduveProfileData> answer);
    void GetDerizoduveBrushingDatesData(ReplyTo<std::vector<DerizoduveBrushDates>> answer);
    void PostDerizoduveEvolutionState(DerizoduveEvolutionStateUpdate state, ReplyTo<DerizoduveDetails> answer,
                                      std::string profile = {});
    void SendDerizoduveFoodData(std::string food, ReplyTo<DerizoduveDetails> answer);  // it is eaten
    void PostDerizoduveItemTransaction(std::vector<ItemStruct> bought, ReplyTo<DerizoduveDetails> answer);
    void SendNewDerizoduveDisplayData(DerizoduveDisplaySkin skin, ReplyTo<DerizoduveDetails> answer);
    // For the child that is playing, or another one. The answer is the new balance.
    void SendNuboTokens(int tokens, ReplyTo<int> answer = {}, std::string profile = {});
    void RetrieveDerizoduveRewardData(ReplyTo<DerizoduveGetRewardList> answer);
    // Claims the gift of the day; no list when it had been claimed before.
    void SendNewDerizoduveRewardData(ReplyTo<std::optional<DerizoduveGetRewardList>> answer);

private:
    Task<Reply<AccountInfo>> ChangeAccountInfo();

    Gate accountChange;
};

}  // namespace App
