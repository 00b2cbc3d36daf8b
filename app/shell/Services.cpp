/*
 * Keeps a pointer to the living Services, set by its constructor and cleared by its destructor, so
 * that Current() can hand it out. Current() dereferences it unchecked and needs a living instance.
 */
#include "app/shell/Services.h"

#include <utility>

namespace App {

namespace {

Services* current = nullptr;

}  // namespace

Services::Services(Engine::Phone& phone, Engine::DataFolder& data, Engine::Settings& settings,
                   const Engine::Resources& resources, Engine::HttpClient& network, std::string backendUrl)
    : Phone(phone),
      Data(data),
      Settings(settings),
      Resources(resources),
      Network(network),
      BackendUrl(std::move(backendUrl)) {
    current = this;
}

Services::~Services() {
    current = nullptr;
}

Services& Services::Current() {
    return *current;
}

}  // namespace App
