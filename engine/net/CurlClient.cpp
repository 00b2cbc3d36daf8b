/*
 * Sends a request over an idle connection to its server, or a new one, and keeps the connection
 * for later only if the exchange came to its end.
 */
#include "engine/net/CurlClient.h"

#include <utility>

#include "engine/core/Waits.h"

namespace Engine {

// Holds a line for one exchange and hangs up when nobody waits for the answer any more.
class CurlClient::Call {
public:
    explicit Call(Server& server) : server(server) {
        if (server.IdleLines.empty()) {
            line = std::make_shared<CurlLine>();
        } else {
            line = std::move(server.IdleLines.back());
            server.IdleLines.pop_back();
        }
    }
    Call(const Call&) = delete;
    Call& operator=(const Call&) = delete;
    ~Call() {
        // The line is null only after Finish has moved it away; a failed or cancelled exchange
        // still holds it here.
        if (line != nullptr) line->HangUp();
    }

    const std::shared_ptr<CurlLine>& Line() const { return line; }
    void Finish() { server.IdleLines.push_back(std::move(line)); }

private:
    Server& server;
    std::shared_ptr<CurlLine> line;
};

Task<HttpResponse> CurlClient::Send(HttpRequest request, CancelToken token) {
    Server& server = servers[ServerAddress(request.Url)];
    const Gate::Pass pass = co_await server.Lines.Enter(token);
    Call call(server);
    // The work shares ownership of the line, so the line outlives this coroutine if a cancel ends
    // it first.
    HttpResponse response =
        co_await Outside([line = call.Line(), request = std::move(request)] { return line->Exchange(request); }, token,
                         Loop::WorkKind::Waits);
    call.Finish();
    co_return response;
}

}  // namespace Engine
