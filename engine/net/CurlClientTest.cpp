/*
 * Sends requests through the client to small HTTP servers on this machine and checks what arrives
 * on both sides. Many routes echo the request as text, so the answer's body shows what really went
 * out. A test adds its routes, starts the server and calls Send, which runs the loop until the
 * exchange is over and leaves either a response or the name of a failure in the fixture.
 */
#include "engine/net/CurlClient.h"

#include <gtest/gtest.h>
#include <httplib.h>
#include <openssl/evp.h>
#include <openssl/x509.h>

#include <memory>
#include <semaphore>
#include <string>
#include <thread>
#include <vector>

#include "engine/core/EnumName.h"
#include "engine/core/Loop.h"
#include "engine/core/Task.h"

namespace Engine {
namespace {

// A server of its own thread on some free port of this machine.
template <typename Server = httplib::Server>
class TestServer {
public:
    // The port is bound here, before Start, so Url can be used at once. Until Start, a client can
    // connect but gets no answer.
    template <typename... Args>
    explicit TestServer(Args... args) : routes(args...), port(routes.bind_to_any_port("127.0.0.1")) {}
    // Stopping makes the listening call return, without which the join would wait forever. A
    // server that was never started has no thread to join.
    ~TestServer() {
        routes.stop();
        if (thread.joinable()) thread.join();
    }

    Server& Routes() { return routes; }
    void Start() {
        // Returns only when the server is running, so that a test may send right away.
        thread = std::thread([this] { routes.listen_after_bind(); });
        while (!routes.is_running()) std::this_thread::yield();
    }
    std::string Url(const std::string& path) const { return "http://127.0.0.1:" + std::to_string(port) + path; }

private:
    Server routes;
    int port;
    std::thread thread;
};

// Members go in reverse order: the servers stop and join their threads first, and only then do the
// ports and semaphores disappear that the handlers use.
class CurlClientTest : public testing::Test {
protected:
    // What the servers' threads use.
    std::vector<int> ports;
    std::binary_semaphore arrived{0};
    std::binary_semaphore released{0};

    TestServer<> here;
    TestServer<> there;
    Loop loop{{.VirtualTime = true, .Seed = 1}};
    CurlClient client;
    TaskScope scope;
    HttpResponse response;
    std::string failure;

    // Turns the two expected exceptions into text that a test can compare. The request is taken by
    // value because the coroutine may go on after the caller's expression has ended.
    Task<> Ask(HttpRequest request, CancelToken token) {
        try {
            response = co_await client.Send(std::move(request), token);
        } catch (const Cancelled&) {
            failure = "cancelled";
        } catch (const HttpError& error) {
            failure = EnumName(error.GetReason());
        }
    }

    // Clears what the last request left, so an empty failure means that this one succeeded. The
    // result refers to the fixture's response and changes with the next Send.
    const HttpResponse& Send(HttpRequest request) {
        response = {};
        failure.clear();
        scope.Start(Ask(std::move(request), {}));
        EXPECT_TRUE(loop.RunUntil([this] { return scope.IsEmpty(); }));
        return response;
    }
};

std::string Describe(const httplib::Request& request) {
    std::string text = request.method + " " + request.target + " " + request.body;
    for (const char* name : {"Auth", "Accept", "Content-Type"}) text += "|" + request.get_header_value(name);
    return text;
}

TEST_F(CurlClientTest, SendsWhatItIsGivenAndKeepsTheConnection) {
    const auto echo = [this](const httplib::Request& request, httplib::Response& answer) {
        // Two requests from the same remote port came over the same connection.
        ports.push_back(request.remote_port);
        answer.status = 418;
        answer.set_header("X-Tea", "green");
        answer.set_content(Describe(request), "text/plain");
    };
    here.Routes().Get("/tea", echo).Post("/tea", echo).Delete("/tea", echo);
    here.Routes().Post("/form", [](const httplib::Request& request, httplib::Response& answer) {
        const auto& picture = request.get_file_value("picture");
        answer.set_content(request.get_file_value("claim").content + picture.filename + picture.content_type +
                               std::to_string(picture.content.size()),
                           "text/plain");
    });
    here.Start();

    // Covers what a query has to escape: the space becomes +, the & becomes %26 and the two bytes
    // of the accented letter %C3%A9, while the hyphen and the dot stay.
    const std::string query = FormQuery({{"user-id", "a b&\xc3\xa9"}, {"version", "1.0"}});
    Send({.Url = here.Url("/tea" + query), .Headers = {{"Auth", "key"}, {"Accept", "application/json"}}});
    // An error status is still an answer and not a failure. The header is found although it is
    // asked for in lower case.
    EXPECT_EQ(response.Status, 418);
    EXPECT_EQ(response.Header("x-tea"), "green");
    EXPECT_EQ(response.Body, "GET /tea?user-id=a+b%26%C3%A9&version=1.0 |key|application/json|");
    Send({.Method = HttpRequest::Kind::Post,
          .Url = here.Url("/tea"),
          .Headers = {{"Content-Type", "application/json; charset=utf-8"}},
          .Body = "{\"a\":\"\xc3\xa9+/\"}"});
    EXPECT_EQ(response.Body, "POST /tea {\"a\":\"\xc3\xa9+/\"}||*/*|application/json; charset=utf-8");
    Send({.Method = HttpRequest::Kind::Delete, .Url = here.Url("/tea")});
    EXPECT_EQ(response.Body, "DELETE /tea ||*/*|");
    EXPECT_EQ(ports, std::vector(3, ports.front())) << "all over one connection";

    // The length is given because the data has a zero byte in the middle; without it the string
    // would end after four bytes. The 7 at the end of the answer shows that all of it arrived.
    const std::string picture("\x89PNG\0\r\n", 7);
    Send({.Method = HttpRequest::Kind::Post,
          .Url = here.Url("/form"),
          .Parts = {{"claim", "17"}, {"picture", picture, "receipt.png", "image/png"}}});
    EXPECT_EQ(response.Body, "17receipt.pngimage/png7");
}

TEST_F(CurlClientTest, FollowsRedirectsWithoutCarryingKeysToAnotherServer) {
    there.Routes().Get("/there", [](const httplib::Request& request, httplib::Response& answer) {
        answer.set_content(Describe(request), "text/plain");
    });
    there.Start();
    // A 303 asks for a GET at the new place, so the body is dropped. The other server differs only
    // in its port, which is enough for Auth to stay behind, while Accept goes along.
    here.Routes().Post("/away", [&](const httplib::Request&, httplib::Response& answer) {
        answer.set_redirect(there.Url("/there"), 303);
    });
    here.Routes().Post("/moved", [&](const httplib::Request&, httplib::Response& answer) {
        answer.set_redirect(there.Url("/there"), 302);
    });
    here.Routes().Get("/open", [](const httplib::Request&, httplib::Response& answer) {
        answer.set_redirect("http://example.com/");
    });
    here.Routes().Get(
        "/file", [](const httplib::Request&, httplib::Response& answer) { answer.set_redirect("file:///etc/passwd"); });
    here.Routes().Get("/round",
                      [](const httplib::Request&, httplib::Response& answer) { answer.set_redirect("/round"); });
    here.Start();

    Send({.Method = HttpRequest::Kind::Post,
          .Url = here.Url("/away"),
          .Headers = {{"Auth", "key"}, {"Accept", "text/plain"}},
          .Body = "body"});
    EXPECT_EQ(response.Body, "GET /there ||text/plain|");
    // After a POST, a 302 is handed back instead of followed, so the caller learns that the body
    // was not taken.
    Send({.Method = HttpRequest::Kind::Post, .Url = here.Url("/moved"), .Body = "body"});
    EXPECT_EQ(response.Status, 302) << "what was sent has not arrived anywhere";
    // Plain http to another machine, a file, and a circle without end: none raises a failure, and
    // the caller gets the 302 itself.
    for (const char* path : {"/open", "/file", "/round"}) {
        EXPECT_EQ(Send({.Url = here.Url(path)}).Status, 302) << path;
    }
}

TEST_F(CurlClientTest, TellsFailuresApart) {
    // Tells the test that the request has arrived, then holds the answer back until the test lets
    // go.
    here.Routes().Get("/never", [&](const httplib::Request&, httplib::Response&) {
        arrived.release();
        released.acquire();
    });
    here.Routes().Get("/long", [](const httplib::Request&, httplib::Response& answer) {
        answer.set_content(std::string(2000, 'x'), "text/plain");
    });
    // Promises 2000 bytes and gives up before the first, so the connection breaks in the middle of
    // an answer.
    here.Routes().Get("/broken", [](const httplib::Request&, httplib::Response& answer) {
        answer.set_content_provider(2000, "text/plain",
                                    [](std::size_t, std::size_t, httplib::DataSink&) { return false; });
    });
    here.Start();

    Send({.Url = there.Url("/"), .Timeout = 50ms});  // listens, but has not started
    EXPECT_EQ(failure, "TimedOut");
    Send({.Url = "http://127.0.0.1:1/"});
    EXPECT_EQ(failure, "NoConnection");
    Send({.Url = here.Url("/broken")});
    EXPECT_EQ(failure, "Interrupted");
    // The limit is inclusive: 2000 bytes fail with a limit of 1999 and pass with 2000.
    Send({.Url = here.Url("/long"), .MostBytes = 1999});
    EXPECT_EQ(failure, "Other");
    Send({.Url = here.Url("/long"), .MostBytes = 2000});
    EXPECT_EQ(failure, "");
    // The line break would make a second header out of one value, so the request has to fail
    // instead of being sent.
    Send({.Url = here.Url("/long"), .Headers = {{"X-Name", "a\r\nAuth: key"}}});
    EXPECT_EQ(failure, "Other");
    Send({.Url = "file:///etc/passwd"});
    EXPECT_EQ(failure, "Other");

    CancelSource source;
    scope.Start(Ask({.Url = here.Url("/never")}, source.Token()));
    // Blocks this thread until the server has the request. The loop stands still meanwhile, so the
    // exchange has to run on another thread.
    arrived.acquire();
    source.Cancel();
    // The cancel must come through while the server still holds its answer back.
    loop.RunFor(1s);
    EXPECT_EQ(failure, "cancelled");
    // Lets the handler return; otherwise the server's thread could not be joined at the end.
    released.release();
}

TEST_F(CurlClientTest, TrustsNoServerThatOnlyVouchesForItself) {
    // The key and the certificate are declared before the server that uses them, so they are freed
    // after it.
    const std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)> key(EVP_EC_gen("P-256"), EVP_PKEY_free);
    const std::unique_ptr<X509, decltype(&X509_free)> certificate(X509_new(), X509_free);
    // Valid from a minute ago until an hour from now, and made out to the very address asked for
    // below, so that neither date nor name is a reason to refuse it.
    X509_gmtime_adj(X509_getm_notBefore(certificate.get()), -60);
    X509_gmtime_adj(X509_getm_notAfter(certificate.get()), 3600);
    X509_set_pubkey(certificate.get(), key.get());
    X509_NAME* const name = X509_get_subject_name(certificate.get());
    X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, reinterpret_cast<const unsigned char*>("127.0.0.1"), -1, -1,
                               0);
    // Issuer and subject are the same and the signature is made with its own key: nobody else
    // vouches for it.
    X509_set_issuer_name(certificate.get(), name);
    X509_sign(certificate.get(), key.get(), EVP_sha256());

    TestServer<httplib::SSLServer> impostor(certificate.get(), key.get());
    ASSERT_TRUE(impostor.Routes().is_valid());
    impostor.Start();
    // Cuts "http" off the address and puts "https" in its place.
    Send({.Url = "https" + impostor.Url("/").substr(4)});
    // A refused certificate counts as a connection that never came about.
    EXPECT_EQ(failure, "NoConnection");
}

}  // namespace
}  // namespace Engine
