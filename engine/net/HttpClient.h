#pragma once

#include <cstddef>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/core/Cancel.h"
#include "engine/core/Task.h"
#include "engine/core/Time.h"

namespace Engine {

using HttpHeaders = std::vector<std::pair<std::string, std::string>>;

// One field or file of a form.
struct HttpPart {
    std::string Name;
    std::string Content;
    std::string FileName = {};     // only for files
    std::string ContentType = {};  // only for files
};

struct HttpRequest {
    enum class Kind { Get, Post, Delete };

    Kind Method = Kind::Get;
    std::string Url;
    HttpHeaders Headers = {};
    std::string Body = {};                          // of a POST, sent as it is
    std::vector<HttpPart> Parts = {};               // of a POST that sends a form instead
    Duration Timeout = 25s;                         // for the whole exchange
    Duration LongestSilence = Timeout;              // without a byte on the way, in steps of a second
    std::size_t MostBytes = std::size_t(64) << 20;  // of the answer's body
};

struct HttpResponse {
    int Status = 0;
    HttpHeaders Headers = {};
    std::string Body = {};

    // The value of a header, whatever its case; empty when there is none.
    std::string_view Header(std::string_view name) const;
};

// Why there is no answer. A request that was called off throws Cancelled instead.
class HttpError final : public std::runtime_error {
public:
    enum class Reason {
        TimedOut,
        NoConnection,  // not reached or not trusted: nothing was sent
        Interrupted,   // the connection broke on the way
        Other,
    };
    HttpError(Reason reason, const std::string& text) : std::runtime_error(text), reason(reason) {}

    Reason GetReason() const { return reason; }

private:
    Reason reason;
};

// Speaks HTTP with real servers or, in tests, with a simulated backend.
//
//     const HttpResponse response = co_await client.Send({.Url = address}, cancel.Token());
//
// Any answer is an answer, whatever its status. Without one, HttpError or Cancelled is thrown.
class HttpClient {
public:
    virtual ~HttpClient() = default;

    virtual Task<HttpResponse> Send(HttpRequest request, CancelToken token = {}) = 0;
};

// Whether nobody on the way can change what comes from there: it is https, or this machine.
bool IsTamperProof(const std::string& url);

// A text as one part of a path: whatever it holds, the path goes on behind it.
std::string EncodePathPart(std::string_view text);

// "?name=value&other=value", encoded as a form does; nothing without values.
std::string FormQuery(const std::vector<std::pair<std::string, std::string>>& values);

}  // namespace Engine
