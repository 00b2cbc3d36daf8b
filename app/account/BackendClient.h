#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <utility>

#include "app/shell/AppStartHook.h"
#include "app/shell/GlobalUIController.h"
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

// The same for an answer that is one record or a list of them.
template <typename T>
Task<Reply<T>> AskBackendFor(HttpRequest request) {
    const Reply<std::string> reply = co_await AskBackend(std::move(request));
    if (!reply.Value()) co_return reply.Failure();
    std::optional<T> record = FromJson<T>(*reply.Value());
    if (!record) co_return Failure{Failure::Reason::Unreachable, "The answer cannot be read"};
    co_return *std::move(record);
}

// The same for an answer that only says that all is well.
Task<Reply<bool>> TellBackend(HttpRequest request);

// Where the debug menu may send the app instead: another root, and the data of another user. Empty
// without such a wish. Only a root that nobody on the way can tamper with counts.
std::string GetAPIRootOverride();
std::string GetAPIUserIDOverride();

// What the clients of the kids' and the adults' backend have in common: every request is answered
// once, and never before the call returns. A login that has run out is no answer: the user is
// told, and signed out.
template <typename Client>
class BackendClient : public SingleInstance<Client> {
protected:
    using ExpiryTest = bool (*)(const Failure& refusal);
    explicit BackendClient(ExpiryTest isLoginExpired) : isLoginExpired(isLoginExpired) {}

    template <typename T>
    void Answer(ReplyTo<T> answer, Task<Reply<T>> work) {
        requests.Start(Deliver(std::move(answer), std::move(work)));
    }

private:
    template <typename T>
    Task<> Deliver(ReplyTo<T> answer, Task<Reply<T>> work) {
        const Reply<T> reply = co_await std::move(work);
        if (!reply.Value() && isLoginExpired(reply.Failure())) {
            GlobalUIController::HideLoadingLayer();
            GlobalUIController::ShowErrorMessage(Key("_ServerResponse_Error_AuthenticationFailed"),
                                                 Receiver(this, &BackendClient::SignOut));
        } else if (!answer(reply)) {
            GlobalUIController::HideLoadingLayer();  // the page that had asked for it has gone
        }
    }
    void SignOut(PopupAnswer) { AppStartHook::Current().LogoutAndReset(); }

    const ExpiryTest isLoginExpired;
    TaskScope requests;
};

}  // namespace App
