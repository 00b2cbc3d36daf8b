#pragma once

#include <curl/curl.h>

#include <atomic>
#include <chrono>
#include <memory>
#include <string>

#include "engine/net/HttpClient.h"

namespace Engine {

// The server that a URL leads to.
struct ServerAddress {
    explicit ServerAddress(const std::string& url);

    std::string Scheme;
    std::string Host;
    std::string Port;

    bool IsThisMachine() const { return Host == "localhost" || Host == "127.0.0.1" || Host == "[::1]"; }
    auto operator<=>(const ServerAddress&) const = default;
};

// One connection that is kept from request to request. Whoever holds it may use it on any
// thread, but for one exchange at a time.
class CurlLine {
public:
    HttpResponse Exchange(HttpRequest request);

    // Ends the exchange at once, also before it began; the line is then of no more use. Safe
    // from any thread.
    void HangUp();

private:
    using Clock = std::chrono::steady_clock;  // a worker has no other
    struct Answer;

    HttpResponse ExchangeOnce(const HttpRequest& request, Clock::time_point end);
    CURLcode Perform();
    template <typename Value>
    void Set(CURLoption option, Value value) {
        curl_easy_setopt(easy.get(), option, value);
    }

    std::unique_ptr<CURLM, decltype(&curl_multi_cleanup)> multi{curl_multi_init(), curl_multi_cleanup};
    std::unique_ptr<CURL, decltype(&curl_easy_cleanup)> easy{curl_easy_init(), curl_easy_cleanup};
    std::atomic<bool> hungUp = false;
};

}  // namespace Engine
