#pragma once

#include "engine/core/Event.h"
#include "engine/net/HttpClient.h"

// Lets others see which requests are answered, and how.
class Traffic final : public Engine::HttpClient {
public:
    explicit Traffic(Engine::HttpClient& network) : network(network) {}

    Engine::Event<std::string, int> Answered;  // path and status

    Engine::Task<Engine::HttpResponse> Send(Engine::HttpRequest request, Engine::CancelToken token = {}) override {
        const std::string url = request.Url;
        Engine::HttpResponse response = co_await network.Send(std::move(request), std::move(token));
        Answered.Raise(url, response.Status);
        co_return response;
    }

private:
    Engine::HttpClient& network;
};
