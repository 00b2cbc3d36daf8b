#pragma once

#include <string>
#include <utility>

#include "engine/core/Event.h"
#include "engine/net/HttpClient.h"

// Lets others see what becomes of each request.
class Traffic final : public Engine::HttpClient {
public:
    explicit Traffic(Engine::HttpClient& network) : network(network) {}

    Engine::Event<std::string, std::string> Ended;  // its URL, and the status or why there is none

    Engine::Task<Engine::HttpResponse> Send(Engine::HttpRequest request, Engine::CancelToken token = {}) override {
        const std::string url = request.Url;
        try {
            Engine::HttpResponse response = co_await network.Send(std::move(request), std::move(token));
            Ended.Raise(url, std::to_string(response.Status));
            co_return response;
        } catch (const Engine::HttpError& error) {
            Ended.Raise(url, error.what());
            throw;
        }
    }

private:
    Engine::HttpClient& network;
};
