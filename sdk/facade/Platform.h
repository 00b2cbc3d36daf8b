#pragma once

namespace Engine {
class BleCentral;
class DataFolder;
class HttpClient;
class Phone;
class Resources;
class Settings;
}  // namespace Engine

namespace Molarix::Mobile::SDK {

// What the SDK uses of the machine that it runs on.
struct Platform {
    Engine::Phone& Phone;
    Engine::DataFolder& Data;
    const Engine::Settings& Settings;
    const Engine::Resources& Resources;
    Engine::BleCentral& Bluetooth;
    Engine::HttpClient& Network;
};

}  // namespace Molarix::Mobile::SDK
