/*
 * Carries HTTP requests over a kept libcurl connection and follows redirects by itself. Exchange
 * fixes one deadline, then calls ExchangeOnce for each hop and rewrites the request with Redirect
 * in between. ExchangeOnce sets up the easy handle anew, lets Perform drive it through the multi
 * handle, and turns failures into HttpError. Meanwhile curl hands headers and body to the
 * callbacks of Answer. HangUp may come from another thread: the flag it sets and the wake-up that
 * follows end the loop in Perform.
 */
#include "engine/net/CurlLine.h"

#include <algorithm>
#include <array>
#include <string_view>
#include <utility>

namespace Engine {

namespace {

using Reason = HttpError::Reason;

// Counts hops after the first exchange, so one call makes at most eleven exchanges.
constexpr int MostRedirects = 10;
// An older connection is not reused for the next request; a transfer that is under way is not cut
// off.
constexpr long LongestLifeOfConnectionSeconds = 300;

template <auto Function>
struct Free {
    void operator()(auto* resource) const { Function(resource); }
};
using HeaderList = std::unique_ptr<curl_slist, Free<curl_slist_free_all>>;
using Form = std::unique_ptr<curl_mime, Free<curl_mime_free>>;

// Throws before anything is sent if a header holds a line break, which would end it early and let
// the rest pass as a header of its own.
HeaderList MakeHeaders(const HttpHeaders& headers) {
    // Without it a long body waits for a word from the server that few ever send.
    HeaderList list(curl_slist_append(nullptr, "Expect:"));
    for (const auto& [name, value] : headers) {
        // To curl "Name:" means to leave the header out, while "Name;" sends it without a value.
        const std::string line = value.empty() ? name + ";" : name + ": " + value;
        if (line.find_first_of("\r\n") != std::string::npos) {
            throw HttpError(Reason::Other, "A header with a line break: " + name);
        }
        curl_slist_append(list.get(), line.c_str());
    }
    return list;
}

// Curl copies names and contents into the form, so it does not depend on the parts afterwards. The
// size is passed along, so content may hold zero bytes.
Form MakeForm(CURL* curl, const std::vector<HttpPart>& parts) {
    Form form(curl_mime_init(curl));
    for (const HttpPart& part : parts) {
        curl_mimepart* const field = curl_mime_addpart(form.get());
        curl_mime_name(field, part.Name.c_str());
        curl_mime_data(field, part.Content.data(), part.Content.size());
        if (!part.FileName.empty()) curl_mime_filename(field, part.FileName.c_str());
        if (!part.ContentType.empty()) curl_mime_type(field, part.ContentType.c_str());
    }
    return form;
}

// Whether the server that moved would get a POST as a GET, without what it was to receive. Its
// answer would look like a receipt.
bool LosesItsBody(const HttpRequest& request, int status) {
    // That happens on 301 and 302. 307 and 308 repeat the request as it is, and 303 asks for a GET
    // openly.
    return status < 303 && request.Method == HttpRequest::Kind::Post;
}

// Turns a request into the one that a redirect asks for.
void Redirect(HttpRequest& request, int status, const std::string& target) {
    // 303 points to a result that is to be fetched, so a DELETE becomes a GET too. Other statuses
    // keep method, body and parts.
    if (status == 303) {
        request.Method = HttpRequest::Kind::Get;
        request.Body.clear();
        request.Parts.clear();
    }
    // Compares scheme, host and port, so it must come before Url is overwritten. A step from http
    // to https on the same host counts as another server.
    if (ServerAddress(target) != ServerAddress(request.Url)) {
        // Any other header may hold a key of the first server.
        constexpr std::array harmless{"Accept", "Accept-Language", "Content-Type"};
        // Names must match letter for letter: "accept" is dropped as well.
        std::erase_if(request.Headers,
                      [&](const auto& header) { return std::ranges::find(harmless, header.first) == harmless.end(); });
    }
    request.Url = target;
}

// The codes for NoConnection come up before the request is sent. Those for Interrupted can come
// later, when the server may already have acted on it.
Reason ReasonOf(CURLcode code) {
    switch (code) {
        case CURLE_OPERATION_TIMEDOUT:
            return Reason::TimedOut;
        case CURLE_COULDNT_RESOLVE_HOST:
        case CURLE_COULDNT_RESOLVE_PROXY:
        case CURLE_COULDNT_CONNECT:
        case CURLE_SSL_CONNECT_ERROR:
        case CURLE_PEER_FAILED_VERIFICATION:
            return Reason::NoConnection;
        case CURLE_SEND_ERROR:
        case CURLE_RECV_ERROR:
        case CURLE_GOT_NOTHING:
        case CURLE_PARTIAL_FILE:
            return Reason::Interrupted;
        default:
            return Reason::Other;
    }
}

}  // namespace

// Empty gives false, which is how Exchange stops when there is no redirect. Other text that does
// not parse throws HttpError.
bool IsTamperProof(const std::string& url) {
    if (url.empty()) return false;
    const ServerAddress server(url);
    return server.Scheme == "https" || (server.Scheme == "http" && server.IsThisMachine());
}

ServerAddress::ServerAddress(const std::string& url) {
    const std::unique_ptr<CURLU, Free<curl_url_cleanup>> parsed(curl_url());
    if (curl_url_set(parsed.get(), CURLUPART_URL, url.c_str(), 0) != CURLUE_OK) {
        throw HttpError(Reason::Other, "Not a URL");
    }
    const auto part = [&parsed](CURLUPart which) {
        char* text = nullptr;
        // The flag fills in the port of the scheme where the URL names none, so that addresses
        // with and without ":443" compare equal.
        curl_url_get(parsed.get(), which, &text, CURLU_DEFAULT_PORT);
        const std::unique_ptr<char, Free<curl_free>> owner(text);
        return std::string(text != nullptr ? text : "");
    };
    Scheme = part(CURLUPART_SCHEME);
    Host = part(CURLUPART_HOST);
    Port = part(CURLUPART_PORT);
}

// What the server has sent so far.
struct CurlLine::Answer {
    HttpResponse Response;
    std::size_t MostBytes;
    // Tells the stop that TakeBody forces apart from other write errors.
    bool IsTooLong = false;

    // Curl calls this for each header line, the status line and the closing blank line included. A
    // return value other than size would abort the transfer.
    static std::size_t TakeHeader(const char* data, std::size_t, std::size_t size, Answer* answer) {
        std::string_view line(data, size);
        HttpHeaders& headers = answer->Response.Headers;
        if (line.starts_with("HTTP/")) headers.clear();  // what came before was not the final answer
        const std::size_t colon = line.find(':');
        if (colon == std::string_view::npos) return size;
        const std::string_view name = line.substr(0, colon);
        // From "Accept: a\r\n" this leaves "a". Where nothing follows the colon, min turns npos
        // into the line's length, and below npos + 1 wraps to 0: both give an empty value.
        line.remove_prefix(std::min(line.find_first_not_of(" \t", colon + 1), size));
        headers.emplace_back(name, line.substr(0, line.find_last_not_of(" \t\r\n") + 1));
        return size;
    }

    static std::size_t TakeBody(const char* data, std::size_t, std::size_t size, Answer* answer) {
        std::string& body = answer->Response.Body;
        // The body never outgrows MostBytes, so the subtraction cannot wrap as a sum might. With a
        // limit of 10 and 8 bytes held, 2 more fit and 3 do not.
        answer->IsTooLong = size > answer->MostBytes - body.size();
        if (answer->IsTooLong) return 0;
        body.append(data, size);
        return size;
    }
};

HttpResponse CurlLine::Exchange(HttpRequest request) {
    // Set once, so all redirects share the one timeout.
    const Clock::time_point end = Clock::now() + request.Timeout;
    for (int redirects = 0;; ++redirects) {
        HttpResponse response = ExchangeOnce(request, end);
        const char* redirect = nullptr;
        curl_easy_getinfo(easy.get(), CURLINFO_REDIRECT_URL, &redirect);
        // The text belongs to the handle, so it is copied before the next exchange uses that
        // again.
        const std::string target = redirect != nullptr ? redirect : "";
        // When a redirect is not followed, the caller gets the redirect itself as the answer, with
        // its 3xx status.
        if (redirects == MostRedirects || !IsTamperProof(target)) return response;
        if (LosesItsBody(request, response.Status)) return response;
        Redirect(request, response.Status, target);
    }
}

HttpResponse CurlLine::ExchangeOnce(const HttpRequest& request, Clock::time_point end) {
    const auto left = std::chrono::duration_cast<std::chrono::milliseconds>(end - Clock::now()).count();
    // Curl takes a timeout of 0 as no limit at all, so a spent deadline must end here.
    if (left <= 0) throw HttpError(Reason::TimedOut, "Timeout was reached");

    // Curl keeps bare pointers to headers, form and answer, so they have to live until Perform
    // returns.
    const HeaderList headers = MakeHeaders(request.Headers);
    Form form;
    Answer answer{.Response = {}, .MostBytes = request.MostBytes};
    // Clears the options of the last request, such as a custom "DELETE", but keeps the connection
    // open.
    curl_easy_reset(easy.get());
    Set(CURLOPT_URL, request.Url.c_str());
    Set(CURLOPT_PROTOCOLS_STR, "http,https");
    // Goes past any proxy, also one set in the environment, which would take "localhost" for
    // itself.
    if (ServerAddress(request.Url).IsThisMachine()) Set(CURLOPT_NOPROXY, "*");
    // Signals concern the whole process, and the line may run on any thread.
    Set(CURLOPT_NOSIGNAL, 1L);
    Set(CURLOPT_TIMEOUT_MS, static_cast<long>(left));
    Set(CURLOPT_LOW_SPEED_LIMIT, 1L);
    // Rounded up, because 0 would switch the check off: 500 ms becomes 1 s, and 1500 ms becomes 2
    // s.
    Set(CURLOPT_LOW_SPEED_TIME,
        static_cast<long>(std::chrono::ceil<std::chrono::seconds>(request.LongestSilence).count()));
    Set(CURLOPT_MAXLIFETIME_CONN, LongestLifeOfConnectionSeconds);
    Set(CURLOPT_HTTPHEADER, headers.get());
    Set(CURLOPT_HEADERFUNCTION, &Answer::TakeHeader);
    Set(CURLOPT_HEADERDATA, &answer);
    Set(CURLOPT_WRITEFUNCTION, &Answer::TakeBody);
    Set(CURLOPT_WRITEDATA, &answer);
    if (request.Method == HttpRequest::Kind::Delete) Set(CURLOPT_CUSTOMREQUEST, "DELETE");
    if (request.Method == HttpRequest::Kind::Post && !request.Parts.empty()) {
        form = MakeForm(easy.get(), request.Parts);
        Set(CURLOPT_MIMEPOST, form.get());
    } else if (request.Method == HttpRequest::Kind::Post) {
        // With the size given, zero bytes in the body are sent too. Curl does not copy the body;
        // the request outlives the transfer.
        Set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(request.Body.size()));
        Set(CURLOPT_POSTFIELDS, request.Body.data());
    }

    const CURLcode code = Perform();
    // Comes first, since curl reports the same case only as a failed write.
    if (answer.IsTooLong) throw HttpError(Reason::Other, "The answer is too long");
    if (code != CURLE_OK) throw HttpError(ReasonOf(code), curl_easy_strerror(code));
    long status = 0;
    curl_easy_getinfo(easy.get(), CURLINFO_RESPONSE_CODE, &status);
    answer.Response.Status = static_cast<int>(status);
    return std::move(answer.Response);
}

CURLcode CurlLine::Perform() {
    curl_multi_setopt(multi.get(), CURLMOPT_MAXCONNECTS, 1L);
    curl_multi_add_handle(multi.get(), easy.get());
    int running = 1;
    // Ends when the transfer is done, on an error of the multi handle, or after HangUp, even if
    // that came before the first round.
    while (!hungUp && curl_multi_perform(multi.get(), &running) == CURLM_OK && running > 0) {
        curl_multi_poll(multi.get(), nullptr, 0, 1000, nullptr);
    }
    int left = 0;
    const CURLMsg* const message = curl_multi_info_read(multi.get(), &left);
    // No message means that the transfer did not finish, as after HangUp. The result is copied out
    // because removing the handle invalidates the message.
    const CURLcode code = message != nullptr ? message->data.result : CURLE_ABORTED_BY_CALLBACK;
    curl_multi_remove_handle(multi.get(), easy.get());
    return code;
}

void CurlLine::HangUp() {
    // Must be set before the wake-up, or the loop could wake, see no flag and sleep again for up
    // to a second. It is never cleared.
    hungUp = true;
    curl_multi_wakeup(multi.get());
}

}  // namespace Engine
