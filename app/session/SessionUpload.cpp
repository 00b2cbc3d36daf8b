/*
 * Sends a child's profile to the backend and takes over the answer if nothing has changed
 * meanwhile. Send keeps one Post per child: if one is under way, it is only told that there is
 * news, and sends the fresh profile when its answer comes instead of using that answer. A Post
 * ends by destroying its own object.
 */
#include "app/session/SessionUpload.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "app/account/MolarixAPIHandler.h"
#include "app/profiles/GameData.h"
#include "app/profiles/ProfileRecord.h"
#include "app/shell/AppStartHook.h"

namespace App {

namespace {

using Record = MXAPI_GameDataModel::gameScoreSetJSON_MolarixApp;

// What is under way for one child.
class Post final : public Component {
public:
    explicit Post(std::string child) : child(std::move(child)) {}

    const std::string& GetChild() const { return child; }
    void SendAgain() { hasNews = true; }

    void OnCreated() override { Send(); }

private:
    void Send() {
        const BrusherProfile* profile = GameData::Instance()->GetProfileFromName(child);
        if (profile == nullptr) return Object().Destroy();
        hasNews = false;
        // This copy lets OnAnswer see whether the profile changed while the request ran.
        sent = *profile;
        MolarixAPIHandler::Instance()->PostSingleGameData(BuildGameData(sent), Receiver(this, &Post::OnAnswer));
    }

    void OnAnswer(const Reply<std::vector<Record>>& answer) {
        // Comes before the answer is looked at, so news goes out even after a failed request.
        if (hasNews) return Send();
        BrusherProfile* profile = GameData::Instance()->GetProfileFromName(child);
        const Record* record = answer.Value() != nullptr ? FindRecord(*answer.Value()) : nullptr;
        if (record != nullptr && IsWhole(*record) && profile != nullptr && *profile == sent) {
            *profile = ConvertOnlineData(*record);
            // These two keep their local values, whatever the converted record holds.
            profile->gameID = sent.gameID;
            profile->gender = sent.gender;
            GameData::Instance()->SAVE();
        }
        // A failed or unfitting answer leaves the profile as it is, and nothing is sent again from
        // here.
        Object().Destroy();
    }

    // A single record is the child's, also when the backend has another name for it.
    const Record* FindRecord(const std::vector<Record>& records) const {
        const auto found = std::ranges::find(records, child, &Record::display_name);
        if (found != records.end()) return &*found;
        return records.size() == 1 ? &records.front() : nullptr;
    }

    // The backend has just been told so much; an answer that knows less would take it from the child.
    bool IsWhole(const Record& record) const { return record.scores_data.GamesPlayed >= sent.GamesPlayed; }

    std::string child;
    BrusherProfile sent;
    bool hasNews = false;
};

}  // namespace

void SessionUpload::Send(const std::string& child) {
    // Offline nothing is queued: the call has no effect, and a later Send must bring the profile.
    if (!AppStartHook::Current().HasInternetConnection()) return;
    for (Post* post : Instance()->Object().GetBelow<Post>()) {
        if (post->GetChild() == child) return post->SendAgain();
    }
    Instance()->Object().AddChild("Post").Add<Post>(child);
}

}  // namespace App
