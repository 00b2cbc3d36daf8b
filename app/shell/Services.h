#pragma once

#include <string>

#include "app/shell/Namespace.h"

namespace Engine {
class DataFolder;
class HttpClient;
class Phone;
class Resources;
class Settings;
}  // namespace Engine

namespace App {

// What the app uses of the machine and of the world outside. It exists before everything else of
// the app, and to the end.
//
//     Services::Current().Settings.Get("LanguageIndex", 0);
struct Services {
    Services(Engine::Phone& phone, Engine::DataFolder& data, Engine::Settings& settings,
             const Engine::Resources& resources, Engine::HttpClient& network, std::string backendUrl);
    Services(const Services&) = delete;
    Services& operator=(const Services&) = delete;
    ~Services();

    static Services& Current();

    Engine::Phone& Phone;
    Engine::DataFolder& Data;
    Engine::Settings& Settings;
    const Engine::Resources& Resources;
    Engine::HttpClient& Network;
    const std::string BackendUrl;  // where all of the makers' services are found, without a last "/"
};

}  // namespace App
