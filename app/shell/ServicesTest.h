#pragma once

#include "app/shell/Services.h"
#include "engine/core/Loop.h"
#include "engine/device/Phone.h"
#include "engine/net/HttpClient.h"
#include "engine/storage/Resources.h"
#include "engine/storage/Settings.h"
#include "engine/storage/TemporaryFolder.h"

namespace App {

// A phone on which the app has never run, for tests. Without a network of its own, nothing answers.
struct TestServices {
    class Nowhere final : public HttpClient {
        Task<HttpResponse> Send(HttpRequest, CancelToken) override {
            throw HttpError(HttpError::Reason::NoConnection, "There is no network");
            co_return HttpResponse();
        }
    };

    explicit TestServices(HttpClient* network = nullptr)
        : All(Phone, Data, Settings, Resources, network != nullptr ? *network : NoNetwork, "http://127.0.0.1") {}

    Loop MainLoop{{.VirtualTime = true, .Seed = 1}};
    TemporaryFolder Folder;
    DataFolder Data{Folder.Path()};
    Engine::Settings Settings{Data};
    Engine::Resources Resources{SOURCE "/resources"};
    Engine::Phone Phone;
    Nowhere NoNetwork;
    Services All;
};

}  // namespace App
