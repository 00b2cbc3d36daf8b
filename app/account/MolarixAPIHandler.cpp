/*
 * Turns each call for the account, the children, the games and the pet into an HTTP request, and
 * the text that comes back into a typed reply. The helpers at the top build requests; the readers
 * check an answer and turn it into a record or a Failure. Answer takes a request or a coroutine
 * together with the receiver, and the coroutines use AskBackend where one step depends on another.
 * User id, token and active child come from the shared UserAccount while a request is being built,
 * so they have to be right at that moment. Some readers do more than read: they also keep a backup
 * of the account or take over the brushing time.
 */
#include "app/account/MolarixAPIHandler.h"

#include <fmt/format.h>

#include <algorithm>
#include <initializer_list>
#include <map>

#include "app/account/KeptReport.h"
#include "app/account/KidsRequests.h"
#include "app/account/TargetDuration.h"
#include "app/account/UserAccount.h"
#include "app/shell/Chronos.h"
#include "app/shell/Editions.h"
#include "app/shell/Localization.h"
#include "app/shell/Services.h"
#include "engine/core/EnumName.h"
#include "engine/core/Text.h"

namespace App {

using Kind = HttpRequest::Kind;
using Query = std::vector<std::pair<std::string, std::string>>;

namespace {

constexpr Duration ShortTimeout = std::chrono::seconds(3);  // for what a page can do without

// The instance is dereferenced unchecked, so UserAccount has to exist before a request is built
// that needs the user id or the token.
UserAccount& Account() {
    return *UserAccount::Instance();
}

// Root, path and query are joined with nothing between them: the path has to begin with a slash,
// and FormQuery has to bring the question mark.
HttpRequest WithoutLogin(Kind method, std::string_view path, const Query& query, std::string body = {}) {
    return {.Method = method,
            .Url = fmt::format("{}{}{}", GetAPIRoot(API::Kids), path, FormQuery(query)),
            .Headers = {{"Content-Type", "application/json"}},
            .Body = std::move(body),
            .Timeout = timeoutLimit};
}

// The token is read here and not when the request is sent, so a request built earlier keeps the
// token of that moment.
HttpRequest Ask(Kind method, std::string_view path, const Query& query, std::string body = {}) {
    HttpRequest request = WithoutLogin(method, path, query, std::move(body));
    request.Headers.emplace_back("Auth", Account().GetToken());
    return request;
}

HttpRequest Get(std::string_view path, const Query& query = {}) {
    return Ask(Kind::Get, path, query);
}

HttpRequest Post(std::string_view path, const Query& query, std::string body) {
    return Ask(Kind::Post, path, query, std::move(body));
}

// Serves for logging in and also as a test of a password: ChangeAccount and ChangePassword only
// look at whether it succeeds.
HttpRequest LoginRequest(std::string email, std::string password) {
    return WithoutLogin(Kind::Post, "/account/login",
                        {{"game_name", std::string(MolarixAPIHandler::GetCurrentGameID())}},
                        ToJson(AccountLogin{std::move(email), std::move(password)}));
}

// Each part is encoded by itself and the slashes are added afterwards, so the separators are never
// encoded along with a name. The parts "7" and "Ann" give "/7/Ann".
std::string PathOf(std::initializer_list<std::string_view> parts) {
    std::string path;
    for (const std::string_view part : parts) path += "/" + EncodePathPart(part);
    return path;
}

// Where the pet of a child lives: of the one that is playing, if none is named.
std::string PetPath(std::string_view what, const std::string& profile = {}) {
    // With "rewards", user 7 and child Ann the path is "/game_profile/rewards/7/Ann". Only the
    // user and the child are encoded; the first part goes in as it is, because it may hold slashes
    // of its own, as "derizoduve/items" does.
    const std::string child = profile.empty() ? Account().GetActiveProfile() : profile;
    return fmt::format("/game_profile/{}{}", what, PathOf({Account().GetUserId(), child}));
}

// How answers are read that need more than ReadAnswer.

Failure Unreadable(std::string what) {
    // Text that came but cannot be used gets the reason Unreachable, not Refused, so nobody takes
    // it for a no from the backend.
    return {Failure::Reason::Unreachable, std::move(what)};
}

// The common part of all account answers. A record without a user id counts as a failure, even if
// it could be read.
Reply<AccountInfo> ReadAccount(const Reply<std::string>& answer) {
    const Reply<AccountInfo> reply = ReadAnswer<AccountInfo>(answer);
    if (!reply.Value()) return reply;
    AccountInfo account = *reply.Value();
    if (account.user_id.empty()) return Unreadable("The answer is no account");
    // Only the account that is signed in goes to the backup, so an answer about another one does
    // not replace it. The copy is taken before the names of the brushes are tidied, as the backend
    // sent them.
    if (account.user_id == Account().GetUserId()) KeepAccountBackup(account);
    TidyNamedMolarixes(account);
    return account;
}

// ReadAccount is content with a user id. Whoever logs in also needs a token and an e-mail, so an
// account that lacks one of them becomes a failure here; earlier failures pass through unchanged.
Reply<AccountInfo> ReadLogin(const Reply<std::string>& answer) {
    const Reply<AccountInfo> reply = ReadAccount(answer);
    const AccountInfo* account = reply.Value();
    if (account == nullptr || (!account->token.empty() && !account->email.empty())) return reply;
    return Unreadable("The answer is no login");
}

// The brushing time as it was when the account was asked for. Another one that is on its way, or chosen
// meanwhile, is newer than the answer.
int SentPlayTime() {
    // Zero marks a brushing time that has not reached the backend yet. ReadPresentAccount then
    // finds it different from the real time and leaves the answer's time alone.
    return Account().IsTargetDurationUnsent() ? 0 : Chronos::GetPlayTime();
}

Reply<AccountInfo> ReadPresentAccount(const Reply<std::string>& answer, int playTimeBefore) {
    const Reply<AccountInfo> reply = ReadAccount(answer);
    // The answer's time is taken only if nothing has changed since the question. With 120 before
    // and 120 now it is taken; with 120 before and 180 now, somebody has chosen meanwhile and the
    // 180 stays.
    if (reply.Value() && Chronos::GetPlayTime() == playTimeBefore) TakeTargetDuration(reply.Value()->targed_duration);
    return reply;
}

// Falls back on the backup whatever the failure was, and passes the failure on only if there is no
// backup. The brushing time is never taken from the backup, as that happens only for a real
// answer.
Reply<AccountInfo> ReadAccountOrBackup(const Reply<std::string>& answer, int playTimeBefore) {
    const Reply<AccountInfo> reply = ReadPresentAccount(answer, playTimeBefore);
    if (reply.Value()) return reply;
    const std::optional<AccountInfo> backup = ReadAccountBackup();
    return backup ? Reply<AccountInfo>(*backup) : reply;
}

// For answers that hold no more than one thing.
template <typename Record, typename T>
Reply<T> ReadMemberOf(const Reply<std::string>& answer, T Record::* member) {
    // Record and T are deduced from the member pointer, so ReadMember needs nothing but the
    // member.
    const Reply<Record> reply = ReadAnswer<Record>(answer);
    if (!reply.Value()) return reply.Failure();
    return reply.Value()->*member;
}
// The member is a template argument and not a parameter, which leaves a plain function of one
// answer, the form in which a reader is handed to Answer.
template <auto Member>
auto ReadMember(const Reply<std::string>& answer) {
    return ReadMemberOf(answer, Member);
}

Reply<std::vector<ProfileInfo>> ReadProfiles(const Reply<std::string>& answer) {
    const Reply<profileListJSON> reply = ReadAnswer<profileListJSON>(answer);
    if (!reply.Value()) return reply.Failure();
    // A missing list and an empty one are different: the first is a failure, the second means that
    // there are no children.
    if (!reply.Value()->profiles) return Unreadable("The answer is no list of children");
    return *reply.Value()->profiles;
}

// Some answers are a record where others would be empty.
template <typename T>
Reply<T> ReadUnlessEmpty(const Reply<std::string>& answer) {
    // Text of nothing but brackets and blanks counts as nothing: "{}", "[ ]", "[{}]" and also no
    // text at all. The receiver gets a failure for it and not a record without content.
    if (answer.Value() && answer.Value()->find_first_not_of("{}[] \t\r\n") == std::string::npos) {
        return Unreadable("There is nothing");
    }
    return ReadAnswer<T>(answer);
}

// The text is compared letter by letter, with the blank after the colon. Any other answer that
// succeeds gives false; only a request that fails gives a failure.
Reply<bool> ReadPasswordReset(const Reply<std::string>& answer) {
    if (!answer.Value()) return answer.Failure();
    return *answer.Value() == R"({"response": "success"})";
}

// Changes something of the account, once the old password has proved right.
Task<Reply<MolarixAPIHandler::AccountChange>> ChangeAccount(std::optional<HttpRequest> login, HttpRequest change) {
    using enum MolarixAPIHandler::AccountChange;
    // Without a login the change goes out at once. With one, nothing is changed until the login
    // has succeeded.
    if (login) {
        const Reply<std::string> reply = co_await AskBackend(*std::move(login));
        // Only a refusal says something about the password. Other failures, such as a lost
        // connection, are passed on as they are, so that nobody is told of a wrong password
        // because of them.
        if (!reply.Value() && reply.Failure().Why != Failure::Reason::Refused) co_return reply.Failure();
        if (!reply.Value()) co_return WrongPassword;
    }
    const Reply<std::string> reply = co_await AskBackend(std::move(change));
    if (reply.Value()) co_return Done;
    // This case is known only by the words in the failure's text; if the backend words it
    // differently, it arrives as an ordinary failure.
    if (reply.Failure().Text.contains("Email is already in use")) co_return EmailInUse;
    co_return reply.Failure();
}

// The answer may get lost, now or when somebody tried the same before. Then the new password tells.
Task<Reply<MolarixAPIHandler::AccountChange>> ChangePassword(HttpRequest oldLogin, HttpRequest change,
                                                             HttpRequest newLogin) {
    using enum MolarixAPIHandler::AccountChange;
    // All three requests are parameters by value, so they live in the coroutine's frame while it
    // waits for the backend.
    const Reply<MolarixAPIHandler::AccountChange> reply =
        co_await ChangeAccount(std::move(oldLogin), std::move(change));
    // A wrong old password is in doubt too. Say the first try changed the password but its answer
    // got lost: on the second try the old password is refused, the login with the new one
    // succeeds, and the result is Done.
    const bool isInDoubt = reply.Value() ? *reply.Value() == WrongPassword : !IsUndone(reply.Failure());
    if (isInDoubt && (co_await AskBackend(std::move(newLogin))).Value()) co_return Done;
    // If the new password does not work either, the first result stands. Done thus means that the
    // change was confirmed or that the new password works now.
    co_return reply;
}

// Takes the finished request and replaces only the time limit that WithoutLogin has set.
HttpRequest Soon(HttpRequest request) {
    request.Timeout = ShortTimeout;
    return request;
}

// Kind and steps become the path: "durations/week" and 2 give "/report/durations/week/2". The user
// id goes in front of whatever the caller has put into the query.
HttpRequest GetReport(std::string_view kind, int stepsBack, Query query) {
    query.insert(query.begin(), {"user_id", Account().GetUserId()});
    // Only the frequency reports go without a first day of the week; the surfaces get it for a
    // month as well as for a week.
    if (!kind.starts_with("frequencies")) query.emplace_back("week_starts_on", "Monday");
    query.emplace_back("include_offline", "true");
    query.emplace_back("region", AppStartHook::Current().GetCurrentRegion());
    return Get(fmt::format("/report/{}/{}", kind, stepsBack), query);
}

Query ScoresQuery(std::string_view game) {
    return {{"user_id", Account().GetUserId()}, {"game_id", std::string(game)}};
}

// The family's brushing time comes along with the scores.
template <typename Record>
Reply<std::vector<MXAPI_GameDataModel::gameScoreSetJSON<Record>>> ReadScores(const Reply<std::string>& answer) {
    using Sets = std::vector<MXAPI_GameDataModel::gameScoreSetJSON<Record>>;
    const Reply<Sets> reply = ReadAnswer<Sets>(answer);
    if (!reply.Value()) return reply;
    Sets sets = *reply.Value();
    std::erase_if(sets, [](const auto& set) { return set.display_name.empty(); });  // whose would they be?
    for (auto& set : sets) {
        // Sets without a display name are gone by now, so there is always a name to fill in. A
        // name of blanks counts as missing.
        if (Trim(set.scores_data.Name).empty()) set.scores_data.Name = set.display_name;
        if (Trim(set.scores_data.displayName).empty()) set.scores_data.displayName = set.display_name;
    }
    // The time is read from the first set that is left. Without the check, an answer without
    // usable sets would be read past its end.
    if (!sets.empty()) TakeTargetDuration(sets[0].target_duration);
    return sets;
}

HttpRequest AskForAccount() {
    return Get("/account/info",
               {{"user_id", Account().GetUserId()}, {"game_name", std::string(MolarixAPIHandler::GetCurrentGameID())}});
}

HttpRequest AskForProfiles() {
    return Get("/account/profiles", {{"user_id", Account().GetUserId()}, {"version", "2"}});
}

// Only looks: ReadScores would also take over the account's brushing time.
Task<Reply<std::string>> FindName(std::string child) {
    using Sets = std::vector<MXAPI_GameDataModel::gameScoreSetJSON_MolarixApp>;
    // Asks for the scores of MolarixApp whichever game is running, and does not depend on the
    // active child.
    const auto sets = ReadAnswer<Sets>(
        co_await AskBackend(Get("/data/scores", ScoresQuery(MXAPI_GameDataModel::MolarixApp::GameId))));
    if (!sets.Value()) co_return sets.Failure();
    // Id and name are tested in the same pass, so the first set that fits by either of them wins.
    const auto found = std::ranges::find_if(
        *sets.Value(), [&child](const auto& set) { return set.scores_data._id == child || set.display_name == child; });
    // An empty name means that the backend has answered and knows no such child; a failure means
    // that nothing is known.
    co_return found != sets.Value()->end() ? found->display_name : "";
}

// The backend deletes by name, so a known id is first turned into the name the child has now. If
// Ann was renamed Anna on another phone, the request has to say Anna.
Task<Reply<std::vector<ProfileInfo>>> DeleteChild(std::string name, std::string id) {
    if (!id.empty()) {
        const Reply<std::string> known = co_await FindName(std::move(id));
        if (!known.Value()) co_return known.Failure();
        // The child has gone already, so nothing is deleted and the present list is the answer.
        if (known.Value()->empty()) co_return ReadProfiles(co_await AskBackend(AskForProfiles()));
        name = *known.Value();
    }
    // This comes before the request, while the name can still be compared; the reset stays even if
    // the deletion then fails.
    if (Account().GetActiveProfile() == name) Account().ResetCurrentProfile();
    const Reply<std::string> reply = co_await AskBackend(Ask(Kind::Delete, "/account/profiles" + PathOf({name}),
                                                             {{"user_id", Account().GetUserId()}, {"version", "2"}}));
    // A 404 means that the child disappeared between the search and the deletion. That answer
    // holds no list, so the list is asked for separately; other failures go on to ReadProfiles and
    // come out as failures.
    const bool isGone = !reply.Value() && reply.Failure().Status == 404;
    co_return ReadProfiles(isGone ? co_await AskBackend(AskForProfiles()) : reply);
}

Reply<popupData> ReadPopup(const Reply<std::string>& answer) {
    const Reply<popupData> reply = ReadUnlessEmpty<popupData>(answer);
    // An end equal to a default WallTime means that none was given. It becomes the latest possible
    // time, so that the popup does not look long over when compared with the present.
    if (!reply.Value() || reply.Value()->end_ts != WallTime()) return reply;
    popupData popup = *reply.Value();
    popup.end_ts = WallTime::max();
    return popup;
}

// The list comes alone or with the date of the next puzzle.
Reply<JigsawPuzzlesJSON> ReadJigsaws(const Reply<std::string>& answer) {
    // The plain list is tried first and gets an empty date. If that fails, the text is read as the
    // record with both, and if that fails too, its failure is the one reported.
    const Reply<std::vector<Jigsaw>> jigsaws = ReadAnswer<std::vector<Jigsaw>>(answer);
    if (jigsaws.Value()) return JigsawPuzzlesJSON{"", *jigsaws.Value()};
    return ReadAnswer<JigsawPuzzlesJSON>(answer);
}

Reply<std::vector<DerizoduveBrushDates>> ReadBrushDates(const Reply<std::string>& answer) {
    // The map sorts by the text of the dates, and the result keeps that order.
    const auto reply = ReadAnswer<std::map<std::string, int>>(answer);
    if (!reply.Value()) return reply.Failure();
    std::vector<DerizoduveBrushDates> dates;
    // A date that cannot be read becomes a default WallTime; its count stays in the list.
    for (const auto& [date, count] : *reply.Value()) dates.push_back({FromWallText(date).value_or(WallTime()), count});
    return dates;
}

Reply<std::optional<DerizoduveGetRewardList>> ReadClaim(const Reply<std::string>& answer) {
    using Claim = std::optional<DerizoduveGetRewardList>;
    // The remark about today's reward is looked for in successful answers and in failures alike,
    // before anything is parsed. Claimed already is thus a success without a list, and not a
    // failure.
    const std::string& text = answer.Value() ? *answer.Value() : answer.Failure().Text;
    if (text.contains("reward of today already obtained")) return Claim();
    const auto rewards = ReadAnswer<DerizoduveGetRewardList>(answer);
    if (!rewards.Value()) return rewards.Failure();
    return Claim(*rewards.Value());
}

}  // namespace

std::string_view MolarixAPIHandler::GetCurrentGameID() {
    return EditionOf(AppStartHook::Current().GetCurrentApp()).ApiAppID;
}

// Gives the base class the test by which it tells a login that has run out.
MolarixAPIHandler::MolarixAPIHandler() : BackendClient(IsLoginExpired) {}

void MolarixAPIHandler::UserLoginAccount(std::string email, std::string password, ReplyTo<AccountInfo> answer) {
    Answer(answer, LoginRequest(std::move(email), std::move(password)), ReadLogin);
}

// A login with the same e-mail and password goes along with the registration. The data is copied
// and not moved, because several arguments read it and their order of evaluation is not fixed.
void MolarixAPIHandler::UserRegisterAccount(SignUpJson data, ReplyTo<AccountInfo> answer) {
    Answer(answer,
           Register(WithoutLogin(Kind::Post, "/account/register",
                                 {{"game_name", std::string(MolarixAPIHandler::GetCurrentGameID())}}, ToJson(data)),
                    LoginRequest(data.email, data.password_input), ReadLogin));
}

// Built by hand because it goes to another root than the kids' API. It carries no token, since
// whoever has forgotten the password is not signed in.
void MolarixAPIHandler::ResetPassword(std::string email, ReplyTo<bool> answer) {
    Answer(answer,
           HttpRequest{.Method = Kind::Post,
                       .Url = Services::Current().BackendUrl + "/dashboard/passwordreset",
                       .Headers = {{"Content-Type", "application/json"}},
                       .Body = ToJson(RetrievePasswordJSON{std::move(email)}),
                       .Timeout = timeoutLimit},
           ReadPasswordReset);
}

void MolarixAPIHandler::UpdatePassword(std::string oldPassword, std::string newPassword,
                                       ReplyTo<AccountChange> answer) {
    // Both logins copy this e-mail; moving it into one could leave the other without it, as the
    // order of the arguments is open. The change carries the present token, not one that the login
    // might bring.
    const std::string email = Account().GetPlayerEmail();
    HttpRequest change = Post("/subscription_management/password" + PathOf({Account().GetUserId()}), {},
                              ToJson(UpdatePasswordJSON{newPassword}));
    Answer(answer, ChangePassword(LoginRequest(email, std::move(oldPassword)), std::move(change),
                                  LoginRequest(email, std::move(newPassword))));
}

void MolarixAPIHandler::UpdateSubscriptionManagementUserInfo(SubscriptionUserInfoUpdateData data,
                                                             std::optional<std::string> oldPassword,
                                                             ReplyTo<AccountChange> answer) {
    std::map<std::string, std::string> changes;  // the backend would take a null for a new value
    if (data.first_name) changes["first_name"] = *data.first_name;
    if (data.last_name) changes["last_name"] = *data.last_name;
    if (data.email) changes["email"] = *data.email;
    std::optional<HttpRequest> login;
    // The login uses the present e-mail, even when a new one is among the changes, because the new
    // one is not valid before the change is made.
    if (oldPassword) login = LoginRequest(Account().GetPlayerEmail(), *std::move(oldPassword));
    Answer(answer, ChangeAccount(std::move(login), Post("/subscription_management" + PathOf({Account().GetUserId()}),
                                                        {}, ToJson(changes))));
}

void MolarixAPIHandler::AcceptTerms(const AccountInfo& account, bool alsoMarketing, ReplyTo<AccountInfo> answer) {
    HttpRequest request = WithoutLogin(Kind::Post, "/account/info", {{"user_id", account.user_id}},
                                       ToJson(termInfoJson{true, alsoMarketing}));
    // The token comes from the account passed in, because the shared one does not yet stand for
    // whoever is logging in. That is why the request starts from WithoutLogin and not from Ask.
    request.Headers.emplace_back("Auth", account.token);
    Answer(answer, std::move(request), ReadLogin);
}

void MolarixAPIHandler::RetrieveAccountInfo(ReplyTo<AccountInfo> answer) {
    // The brushing time is noted while the question is being asked. Read inside the lambda, it
    // would only be compared with itself, and a choice made meanwhile would be lost.
    Answer(answer, AskForAccount(), [playTime = SentPlayTime()](const Reply<std::string>& reply) {
        return ReadAccountOrBackup(reply, playTime);
    });
}

void MolarixAPIHandler::UpdateAccountInfo(ReplyTo<AccountInfo> answer) {
    Answer(answer, ChangeAccountInfo());
}

Task<Reply<AccountInfo>> MolarixAPIHandler::ChangeAccountInfo() {
    // The pass is held until the coroutine ends, so a second update waits here and reads the
    // account only after the first has written it.
    const Gate::Pass pass = co_await accountChange.Enter();
    const int playTime = SentPlayTime();
    const Reply<AccountInfo> present = ReadPresentAccount(co_await AskBackend(AskForAccount()), playTime);
    // The backup is not used here: sending names from an old copy could overwrite newer ones.
    if (!present.Value()) co_return present;
    // Has to come before the update is put together, which takes its names from the shared account
    // and not from the answer.
    Account().TakeAccount(*present.Value());
    // The brushing time is read again after the answer. If 120 is still unsent here and the
    // backend says 180, the 180 was not taken over and 120 is sent.
    const AccountInfoUpdateJSON update{Chronos::GetPlayTime(),
                                       static_cast<int>(Localization::Instance()->GetLanguage()),
                                       Account().GetAccountInfo().named_molarixes};
    co_return ReadAccount(
        co_await AskBackend(Post("/account/info", {{"user_id", Account().GetUserId()}}, ToJson(update))));
}

// Sends this one value without reading the account first, and does not wait for the gate.
void MolarixAPIHandler::UpdateTargetDuration(ReplyTo<bool> answer) {
    Answer(answer, Post("/account/info", {{"user_id", Account().GetUserId()}},
                        ToJson(AccountTargetDurationJSON{Chronos::GetPlayTime()})));
}

// Only writes to the support with the reason "delete_account"; nobody is signed out here.
void MolarixAPIHandler::SendDeleteAccountRequest(std::string text, ReplyTo<bool> answer) {
    Answer(answer, Post("/contact_support", {}, ToJson(ContactSupportReason{"delete_account", std::move(text)})));
}

void MolarixAPIHandler::AddNewMolarix(UserMolarix brush, ReplyTo<UserMolarix> answer) {
    Answer(answer, Post("/account/current_molarix_id", {}, ToJson(brush)));
}

// Needs no login, so it can be asked before anybody has signed in. An empty answer arrives as a
// failure.
void MolarixAPIHandler::GetLatestAppVersion(ReplyTo<PopupVersionInfo> answer) {
    const std::string language = ToUpper(EnumName(Localization::Instance()->GetLanguage()));
    Answer(answer, Soon(WithoutLogin(Kind::Get, "/popups/versions", {{"system", "google"}, {"language", language}})),
           ReadUnlessEmpty<PopupVersionInfo>);
}

// Only puts the address together and sends nothing. Empty arguments are left out; if all are
// empty, the link still ends in a question mark.
std::string MolarixAPIHandler::GetMultiRedirectLink(std::string_view linkType, std::string_view language,
                                                    std::string_view campaign) {
    Query query;
    if (!linkType.empty()) query.emplace_back("link_type", linkType);
    if (!language.empty()) query.emplace_back("language", language);
    if (!campaign.empty()) query.emplace_back("utm_campaign", campaign);
    return GetAPIRoot(API::Kids) + "/redirect_link/" + (query.empty() ? "?" : FormQuery(query));
}

void MolarixAPIHandler::RetrieveProfiles(ReplyTo<std::vector<ProfileInfo>> answer) {
    Answer(answer, AskForProfiles(), ReadProfiles);
}

void MolarixAPIHandler::EditProfile(std::string name, editProfileJSON data, ReplyTo<std::vector<ProfileInfo>> answer) {
    Answer(answer,
           Post("/account/profiles" + PathOf({name}), {{"user_id", Account().GetUserId()}, {"version", "2"}},
                ToJson(data)),
           ReadProfiles);
}

void MolarixAPIHandler::DeleteProfile(std::string name, std::string id, ReplyTo<std::vector<ProfileInfo>> answer) {
    Answer(answer, DeleteChild(std::move(name), std::move(id)));
}

void MolarixAPIHandler::RetrieveName(std::string child, ReplyTo<std::string> answer) {
    Answer(answer, FindName(std::move(child)));
}

// Only the summary also tells KeptReport whether it is about the present week; the other reports
// do not pass this.
void MolarixAPIHandler::RetrieveSummary(int weeksBack, ReplyTo<WeekSummary> answer) {
    Answer(answer, GetReport("summary/week", weeksBack, {}), KeptReport<WeekSummary>({"summary"}, weeksBack == 0));
}

// The child is part of the key, so that the reports of two children stay apart.
void MolarixAPIHandler::RetrieveWeeklyBrushTimes(std::string profile, int weeksBack, ReplyTo<weeklyBrushTimes> answer) {
    Answer(answer, GetReport("durations/week", weeksBack, {{"profile", profile}}),
           KeptReport<weeklyBrushTimes>({"durations", profile}));
}

void MolarixAPIHandler::RetrieveFrequencyReport(std::string profile, int monthsBack,
                                                ReplyTo<MonthFrequencyReport> answer) {
    Answer(answer, GetReport("frequencies/month", monthsBack, {{"profile", profile}}),
           KeptReport<MonthFrequencyReport>({"frequencies", profile}));
}

void MolarixAPIHandler::RetrieveSurfaceAverages(std::string profile, RangeType range, int stepsBack,
                                                ReplyTo<surfaceCoverageReport> answer) {
    // The name serves twice: MONTH gives "surfaces/month" in the path and "month" in the key,
    // which keeps weeks and months apart.
    const std::string rangeName = ToLower(EnumName(range));
    Answer(answer, GetReport("surfaces/" + rangeName, stepsBack, {{"profile", profile}}),
           KeptReport<surfaceCoverageReport>({"surfaces", profile, rangeName}));
}

template <typename Record>
void MolarixAPIHandler::PostAllGameData(std::vector<Record> records, ScoresOf<Record> answer) {
    std::vector<MXAPI_GameDataModel::gameScoreSetJSON<Record>> sets;
    for (Record& record : records) {
        // The name is copied before the record is moved, since the members in braces are
        // initialized in the order in which they are written. The other way round, the name could
        // be empty.
        sets.push_back({.display_name = record.displayName, .scores_data = std::move(record)});
    }
    Answer(answer, Post("/data/scores", ScoresQuery(Record::GameId), ToJson(sets)), ReadScores<Record>);
}

template <typename Record>
void MolarixAPIHandler::RetrieveGameData(ScoresOf<Record> answer, std::string profile) {
    Query query = ScoresQuery(Record::GameId);
    // Without a profile the query names no child at all; there is no falling back on the active
    // one, as PetPath does.
    if (!profile.empty()) query.emplace_back("profile_name", std::move(profile));
    Answer(answer, Get("/data/scores", query), ReadScores<Record>);
}

// The bodies of these templates are visible only in this source file, so each record type has to
// be instantiated here. One that is missing from the list compiles elsewhere but fails to link.
#define SCORES_OF(Record)                                                                      \
    template void MolarixAPIHandler::PostAllGameData(std::vector<MXAPI_GameDataModel::Record>, \
                                                     ScoresOf<MXAPI_GameDataModel::Record>);   \
    template void MolarixAPIHandler::RetrieveGameData<MXAPI_GameDataModel::Record>(            \
        ScoresOf<MXAPI_GameDataModel::Record>, std::string);
SCORES_OF(MolarixApp)
SCORES_OF(Glimmora)
SCORES_OF(GlimmoraMagic)
SCORES_OF(GlimmoraSky)
SCORES_OF(GlimmoraPaint)
SCORES_OF(GlimmoraDance)
#undef SCORES_OF

void MolarixAPIHandler::PostScores(std::string_view game, std::string sets, ReplyTo<std::string> answer) {
    Answer(answer, Post("/data/scores", ScoresQuery(game), std::move(sets)));
}

// Goes around ReadScores: no set is dropped, no name is filled in and no brushing time is taken
// over.
void MolarixAPIHandler::RetrieveScores(std::string_view game, ReplyTo<std::string> answer) {
    Answer(answer, Get("/data/scores", ScoresQuery(game)));
}

void MolarixAPIHandler::RetrieveRewardsSummary(ReplyTo<RewardStatement> answer) {
    Answer(answer, Get("/rewards/statement", {{"user_id", Account().GetUserId()}}));
}

void MolarixAPIHandler::RedeemRewards(RedemptionType method, std::string email, ReplyTo<bool> answer) {
    Query query{{"user_id", Account().GetUserId()}, {"redeem_method", ToLower(EnumName(method))}};
    // The e-mail is sent for PayPal only; with any other method it is ignored.
    if (method == RedemptionType::PAYPAL) query.emplace_back("redeem_email", std::move(email));
    Answer(answer, Post("/rewards/redeem", query, ""));
}

void MolarixAPIHandler::LogRecommendationEvent(std::vector<Recommendation> recommendations, ReplyTo<bool> answer) {
    Answer(answer, Post("/recommendations/given", {}, ToJson(RecommendationLogJSON{std::move(recommendations)})));
}

void MolarixAPIHandler::RetrieveCampaigns(ReplyTo<std::vector<campaign>> answer) {
    Answer(answer, Get("/campaigns"), ReadMember<&campaignsResponse::campaigns>);
}

void MolarixAPIHandler::PostCampaignFlag(std::string campaign, ReplyTo<bool> answer) {
    const flagJSON body{Account().GetUserId(), "", campaign};
    Answer(answer, Post("/account/flags", {{"flag", campaign}}, ToJson(body)));
}

void MolarixAPIHandler::CheckUserCampaignFlags(ReplyTo<std::vector<std::string>> answer) {
    Answer(answer, Post("/account/flags", {{"flag", ""}}, ToJson(flagJSON{Account().GetUserId(), "", ""})),
           ReadMember<&userFlags::flags>);
}

void MolarixAPIHandler::GetAvailablePopups(ReplyTo<popupData> answer) {
    Answer(answer, Get("/popups"), ReadPopup);
}

void MolarixAPIHandler::GetFeaturedGame(ReplyTo<FeaturedGameJSON> answer) {
    Answer(answer, Soon(Get("/data/featured_game")));
}

void MolarixAPIHandler::GetAvailableJigsawsInformation(ReplyTo<JigsawPuzzlesJSON> answer) {
    Answer(answer, Soon(Get("/data/puzzle_pics")), ReadJigsaws);
}

// The same path as the list of puzzles; the name in the query makes it a request for one picture.
void MolarixAPIHandler::GetJigsawsBytes(std::string name, ReplyTo<std::string> answer) {
    Answer(answer, Get("/data/puzzle_pics", {{"pic_name", std::move(name)}}));
}

// Reports the completion although it is a GET, so it must not be sent just to look something up.
void MolarixAPIHandler::SendBonusFeatureCompletion(ReplyTo<std::string> answer) {
    Answer(answer, Get("/data/puzzle_reward"));
}

// Here user and child follow "/game_profile" directly, and the profile has to be given: an empty
// one is not replaced by the active child.
void MolarixAPIHandler::RetrieveDerizoduveData(std::string profile, ReplyTo<DerizoduveProfileData> answer) {
    Answer(answer, Get("/game_profile" + PathOf({Account().GetUserId(), profile}), {{"version", "2"}}));
}

void MolarixAPIHandler::GetDerizoduveBrushingDatesData(ReplyTo<std::vector<DerizoduveBrushDates>> answer) {
    Answer(answer, Get(PetPath("brush_data")), ReadBrushDates);
}

void MolarixAPIHandler::PostDerizoduveEvolutionState(DerizoduveEvolutionStateUpdate state,
                                                     ReplyTo<DerizoduveDetails> answer, std::string profile) {
    Answer(answer, Post(PetPath("derizoduve/evolution", profile), {}, ToJson(state)));
}

// Eating means taking the food out of the pet's items, hence the path that ends in "delete".
void MolarixAPIHandler::SendDerizoduveFoodData(std::string food, ReplyTo<DerizoduveDetails> answer) {
    Answer(answer, Post(PetPath("derizoduve/items/delete"), {}, ToJson(ForItem<FoodName>{{std::move(food)}})));
}

void MolarixAPIHandler::PostDerizoduveItemTransaction(std::vector<ItemStruct> bought,
                                                      ReplyTo<DerizoduveDetails> answer) {
    Answer(answer, Post(PetPath("derizoduve/items"), {}, ToJson(bought)));
}

void MolarixAPIHandler::SendNewDerizoduveDisplayData(DerizoduveDisplaySkin skin, ReplyTo<DerizoduveDetails> answer) {
    Answer(answer, Post(PetPath("derizoduve/items/activate_skin"), {},
                        ToJson(ForItem<DerizoduveDisplaySkin>{std::move(skin)})));
}

void MolarixAPIHandler::SendNuboTokens(int tokens, ReplyTo<int> answer, std::string profile) {
    Answer(answer, Post(PetPath("nubo_tokens", profile), {}, ToJson(DerizoduveTokenIAP{tokens})),
           ReadMember<&DerizoduveTokenTransactionResponse::nubo_token_balance>);
}

void MolarixAPIHandler::RetrieveDerizoduveRewardData(ReplyTo<DerizoduveGetRewardList> answer) {
    Answer(answer, Get(PetPath("rewards"), {{"version", "2"}}));
}

// The same path as RetrieveDerizoduveRewardData: the GET there only looks, the POST here claims.
void MolarixAPIHandler::SendNewDerizoduveRewardData(ReplyTo<std::optional<DerizoduveGetRewardList>> answer) {
    Answer(answer, Post(PetPath("rewards"), {{"version", "2"}}, ""), ReadClaim);
}

}  // namespace App
