#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "app/account/BackendClient.h"
#include "app/account/Delivery.h"
#include "app/account/ProfileInfo.h"
#include "engine/core/Event.h"
#include "engine/core/Signal.h"
#include "engine/scene/SingleInstance.h"
#include "games/frame/ChildStore.h"

namespace App {

// Brings the children of the open game to the backend and back. It stands beside the store.
//
//     ChildStore::Instance()->SAVE();
//     ChildSync::Instance()->SendScore();  // after a round, when everything is saved
//
// Nothing that a child has reached is lost on the way, and nothing counts twice. Each sending asks
// first, and puts what was added here since the last answer on top of the backend's record. What
// was agreed on last lies beside the save: the difference is what still has to be sent, also after
// a crash. Delivery.h tells how a lost answer is dealt with, and another phone that sends at the same time.
//
// The backend may be put back to an older copy. A record with fewer rounds than were agreed on, and
// nothing new, is what is agreed on from then on, and all that the child has beyond it is news.
class ChildSync final : public SingleInstance<ChildSync> {
public:
    // Those who play.
    void SendScore();
    // Everybody; afterwards the children are those of the account.
    void SyncAllProfiles();
    // A full sync has ended.
    Event<> Synced;
    bool IsSyncing() const { return isSyncing; }
    // Whether the children have been those of the account once, since the game was opened.
    bool HasList() const { return hasList; }

    // Whose progress the backend doesn't know yet, by the key of the game's save. The game need not
    // be open.
    static std::vector<std::string> GetUnsent(std::string_view saveKey);
    // Whether something of it may have arrived, or not.
    static bool IsInDoubt(std::string_view saveKey);
    // Whether another phone may still write over what has arrived: worth a look after Arrival::WritingTime.
    static bool IsUnseen(std::string_view saveKey);

private:
    struct OnlineChild;
    struct Answer;
    // What was agreed on about a child. Records are JSON texts.
    struct Mark {
        std::string Id;
        std::string Name;
        bool IsUnsent = false;
        std::string Last;  // as far as the backend knows what has been reached here
        // On its way, without an answer yet: the child as it was, what was sent for it, and what the
        // backend showed until then.
        std::string Before;
        std::string Sent;
        std::string Shown;
        // Of the last half minute, the newest last; and what the newest one has brought.
        std::vector<Arrival> Arrivals;
        std::string Written;

        void End(bool hasArrived);
        void EndWriting();
    };
    friend JSON_RECORD(Mark, Id, Name, IsUnsent, Last, Before, Sent, Shown, Arrivals, Written);

    static std::vector<Mark> ReadMarks(std::string_view saveKey);

    void OnFirstCreated() override;
    void OnDestroyed() override { requests.Clear(); }  // an answer may come in the same frame
    void Begin();
    // One exchange after the other, so that answers come in order.
    Task<> Work();
    Task<bool> Exchange(std::vector<Ref<GameChild>> children, bool isFull);
    // With what is to be sent, if anything; the answer has the records of all children.
    Task<Reply<Answer>> Ask(std::string sets = {});
    void TakeScores(const Reply<std::string>& reply) { scores.Set(reply); }
    void TakeAccount(const Reply<std::vector<ProfileInfo>>& reply) { account.Set(reply); }

    // Everybody for a full sync, else those to send and those in doubt.
    std::vector<Ref<GameChild>> TakeNext();
    // What goes to the backend for a child that has reached something since; empty for others.
    std::string Pack(const GameChild& child, const Answer& answer);
    // Whether the backend keeps figures as they are sent.
    bool IsAsSent(const GameChild& child, const Answer& answer);
    // Then what was sent is news again.
    static void FindWrittenOver(Mark& mark, const std::string& shown);
    // Whether a record is one from before.
    static bool IsOlder(const std::string& shown, const std::string& agreed);
    // A record as a child has it that was filled from it.
    static std::string AsTaken(const std::string& record);
    void TakeChildren(const Answer& answer, const std::vector<Ref<GameChild>>& sent, bool isFull);
    void Fill(GameChild& child, const OnlineChild& online);
    // Another phone may have deleted a child, and made a new one of that name: then this is the new one.
    static const OnlineChild* FindSuccessor(const GameChild& child, const Answer& answer);
    // Whether the answer lacks a child that the backend knew.
    static bool IsMissing(const Answer& answer);
    // Lets those go whom the account has no more, and brings in who is new.
    void TakeList(const Answer& answer, const std::vector<ProfileInfo>& known);

    Mark& MarkOf(const GameChild& child);
    bool HasNews(const GameChild& child);
    void NoteChanges();

    std::vector<Mark> marks;
    std::vector<Ref<GameChild>> toSend;
    bool isSyncing = false;
    bool hasList = false;
    Patience patience;
    Signal<Reply<std::string>> scores;
    Signal<Reply<std::vector<ProfileInfo>>> account;
    TaskScope requests;
};

}  // namespace App
