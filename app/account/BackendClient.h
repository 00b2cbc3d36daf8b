#pragma once

#include <concepts>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <utility>

#include "app/shell/AppStartHook.h"
#include "app/shell/GlobalUIController.h"
#include "app/shell/LoadingOverlay.h"
#include "app/shell/Namespace.h"
#include "engine/core/Task.h"
#include "engine/net/HttpClient.h"
#include "engine/net/Json.h"
#include "engine/scene/Receiver.h"
#include "engine/scene/Reply.h"
#include "engine/scene/SingleInstance.h"
#include "engine/ui/Wording.h"

namespace App {

template <typename T>
using ReplyTo = Receiver<Reply<T>>;

inline constexpr Duration timeoutLimit = std::chrono::seconds(15);

// Asks one of the makers' services, and tells an answer from a failure. Without a network nothing
// is sent; and where a user's id is overridden, nothing that would change his data.
Task<Reply<std::string>> AskBackend(HttpRequest request);

// Whether nothing has been done for certain, so that the same can be asked again.
inline bool IsUndone(const Failure& failure) {
    return failure.Why == Failure::Reason::Refused || failure.Status == 503;
}

// Signs up, or logs in to the account that is there already: the answer may get lost, now or when somebody
// tried the same before. Then the password tells.
template <typename T>
Task<Reply<T>> Register(HttpRequest registration, HttpRequest login, Reply<T> (*read)(const Reply<std::string>&)) {
    const Reply<T> reply = read(co_await AskBackend(std::move(registration)));
    const auto mayBeThere = [](const Failure& failure) {
        return !IsUndone(failure) || failure.Text.contains("already exists");
    };
    if (reply.Value() || !mayBeThere(reply.Failure())) co_return reply;
    const Reply<T> known = read(co_await AskBackend(std::move(login)));
    co_return known.Value() ? known : reply;
}

// What an answer says: its text, that all is well, or the record or list that it holds.
template <typename T>
Reply<T> ReadAnswer(const Reply<std::string>& reply) {
    if (!reply.Value()) return reply.Failure();
    if constexpr (std::same_as<T, std::string>) {
        return reply;
    } else if constexpr (std::same_as<T, bool>) {
        return true;
    } else {
        std::optional<T> record = FromJson<T>(*reply.Value());
        if (!record) return Failure{Failure::Reason::Unreachable, "The answer cannot be read"};
        return *std::move(record);
    }
}

// Where the debug menu may send the app instead: another root, and the data of another user. Empty
// without such a wish. Only a root that nobody on the way can tamper with counts.
std::string GetAPIRootOverride();
// What is in use: the override, or that of the app's own backends.
enum class API { Kids, Adults };
std::string GetAPIRoot(API api);
std::string GetAPIUserIDOverride();

// The token of who is signed in; empty without a login.
std::string LoginInUse();
// Ends the login, so that the app starts by asking for it.
void AskForPassword();

// What the clients of the kids' and the adults' backend have in common: every request is answered
// once, and never before the call returns. A login that has run out is no answer: the user is
// told, and signed out. Where nobody was signed in, or somebody has signed in again since the
// question, a refusal is an answer like any other.
template <typename Client>
class BackendClient : public SingleInstance<Client> {
protected:
    using ExpiryTest = bool (*)(const Failure& refusal);
    explicit BackendClient(ExpiryTest isLoginExpired) : isLoginExpired(isLoginExpired) {}

    // Hands on what the backend answers, as the reader understands it.
    template <typename T, typename Reader = Reply<T> (*)(const Reply<std::string>&)>
    void Answer(ReplyTo<T> answer, HttpRequest request, Reader read = ReadAnswer<T>) {
        requests.Start(Send(std::move(request),
                            [this, answer = std::move(answer), read, login = LoginInUse()](
                                const Reply<std::string>& reply) { Deliver(answer, Reply<T>(read(reply)), login); }));
    }
    // The same for what takes more than one request.
    template <typename T>
    void Answer(ReplyTo<T> answer, Task<Reply<T>> work) {
        requests.Start(Await(std::move(answer), std::move(work), LoginInUse()));
    }

private:
    static Task<> Send(HttpRequest request, std::function<void(const Reply<std::string>&)> take) {
        take(co_await AskBackend(std::move(request)));
    }
    template <typename T>
    Task<> Await(ReplyTo<T> answer, Task<Reply<T>> work, std::string login) {
        Deliver(answer, co_await std::move(work), login);
    }
    template <typename T>
    void Deliver(const ReplyTo<T>& answer, const Reply<T>& reply, const std::string& login) {
        const bool isAboutLogin = !login.empty() && login == LoginInUse();
        if (isAboutLogin && !reply.Value() && isLoginExpired(reply.Failure())) {
            EndWaiting();
            GlobalUIController::ShowErrorMessage(Key("_ServerResponse_Error_AuthenticationFailed"),
                                                 Receiver(this, &BackendClient::SignOut));
        } else if (!answer(reply)) {
            EndWaiting();  // the page that had asked for it has gone
        }
    }
    static void EndWaiting() {
        GlobalUIController::HideLoadingLayer();
        LoadingOverlay::Hide();
    }

    void SignOut(PopupAnswer) { AskForPassword(); }

    const ExpiryTest isLoginExpired;
    TaskScope requests;
};

}  // namespace App
