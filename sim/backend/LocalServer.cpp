#include "sim/backend/LocalServer.h"

#include <httplib.h>

#include <atomic>
#include <chrono>
#include <future>
#include <stdexcept>
#include <thread>

#include "engine/core/Loop.h"
#include "engine/core/Waits.h"

namespace Sim {

namespace {

constexpr std::size_t MostConnections = 100;
constexpr std::size_t MostBytes = std::size_t(64) << 20;  // of a request's body

using Answer = std::shared_ptr<std::promise<Engine::HttpResponse>>;

// Runs on the loop. The request is taken by value because a delay suspends the coroutine, and a
// reference could dangle by then.
Engine::Task<> AnswerInTime(Backend& backend, Engine::HttpRequest request, Answer answer) {
    if (backend.Delay != std::chrono::seconds()) co_await Engine::Delay(backend.Delay);
    answer->set_value(backend.Answer(request));
}

}  // namespace

// The server's threads hand each request to the main loop and wait for the answer.
class LocalServer::Routes {
public:
    Routes(Backend& backend, int port) : backend(backend) {
        const auto answer = [this](const httplib::Request& request, httplib::Response& response) {
            Answer(request, response);
        };
        server.Get(".*", answer).Post(".*", answer).Delete(".*", answer);
        // By default two servers could share a port, and each would get some of the requests.
        server.set_socket_options([](socket_t socket) {
            const int yes = 1;
            setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof(yes));
        });
        // A connection keeps its thread while nobody asks, and an app has several of them.
        server.new_task_queue = [] { return new httplib::ThreadPool(MostConnections); };
        server.set_payload_max_length(MostBytes);
        constexpr const char* here = "127.0.0.1";
        // Binding happens here and not in the thread, so that a taken port can be thrown to the
        // caller and the real number is known when AnyPort was asked for.
        boundPort = port == AnyPort ? server.bind_to_any_port(here) : server.bind_to_port(here, port) ? port : -1;
        if (boundPort < 0) throw std::runtime_error("Port " + std::to_string(port) + " is taken");
        thread = std::thread([this] { server.listen_after_bind(); });
        while (!server.is_running()) std::this_thread::yield();
    }
    ~Routes() {
        // Comes before stop and join: a handler may be waiting for a loop that no longer runs, and
        // join would then wait for it forever.
        isStopping = true;
        server.stop();
        thread.join();
    }

    int Port() const { return boundPort; }

private:
    void Answer(const httplib::Request& from, httplib::Response& to) {
        using Kind = Engine::HttpRequest::Kind;
        // What is neither POST nor DELETE counts as Get.
        Engine::HttpRequest request{.Method = from.method == "POST"     ? Kind::Post
                                              : from.method == "DELETE" ? Kind::Delete
                                                                        : Kind::Get,
                                    .Url = from.target,
                                    .Headers = {from.headers.begin(), from.headers.end()},
                                    .Body = from.body};
        for (const auto& [name, part] : from.files) {
            request.Parts.push_back({part.name, part.content, part.filename, part.content_type});
        }
        // Shared, since a handler that leaves during shutdown may do so before the loop has set
        // the value.
        const auto promise = std::make_shared<std::promise<Engine::HttpResponse>>();
        std::future<Engine::HttpResponse> answer = promise->get_future();
        // Once the scope is gone, a request still queued in the loop does nothing and doesn't
        // touch the backend.
        Engine::Loop::Current().Post([&backend = backend, promise, request, scope = std::weak_ptr(answers)] {
            if (const auto tasks = scope.lock()) tasks->Start(AnswerInTime(backend, request, promise));
        });
        // Wakes every 20 ms to look at the flag, however long the backend's delay is.
        while (answer.wait_for(std::chrono::milliseconds(20)) != std::future_status::ready) {
            if (isStopping) return;
        }
        const Engine::HttpResponse response = answer.get();
        to.status = response.Status;
        if (!response.Body.empty()) to.set_content(response.Body, "application/json");
    }

    Backend& backend;
    httplib::Server server;
    int boundPort = 0;
    std::atomic<bool> isStopping = false;
    std::thread thread;
    const std::shared_ptr<Engine::TaskScope> answers = std::make_shared<Engine::TaskScope>();
};

LocalServer::LocalServer(Backend& backend, int port)
    : routes(std::make_unique<Routes>(backend, port)), url("http://127.0.0.1:" + std::to_string(routes->Port())) {}

// Stands here because the unique_ptr needs the complete Routes to delete it.
LocalServer::~LocalServer() = default;

}  // namespace Sim
