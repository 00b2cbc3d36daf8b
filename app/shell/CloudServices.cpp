/*
 * Records events and the user in memory and turns suitable messages into alerts, all of it only
 * when online. The instance made last is the one that Current returns, so one must exist before it
 * is called.
 */
#include "app/shell/CloudServices.h"

#include <utility>

#include "app/shell/GlobalUIController.h"
#include "engine/core/Text.h"

namespace App {

namespace {

CloudServices* current = nullptr;

}  // namespace

CloudServices::CloudServices(bool isOnline) : isOnline(isOnline) {
    current = this;
}

CloudServices::~CloudServices() {
    current = nullptr;
}

CloudServices& CloudServices::Current() {
    return *current;
}

void CloudServices::LogEvent(std::string name, Values parameters) {
    if (!isOnline) return;
    // The oldest event makes room, so at most 1000 are kept.
    if (events.size() == MostEvents) events.erase(events.begin());
    events.push_back({std::move(name), std::move(parameters)});
}

void CloudServices::SetUser(std::string id, Values given) {
    if (!isOnline) return;
    user = std::move(id);
    properties = std::move(given);
}

void CloudServices::Deliver(const Message& message) {
    const auto wish = message.Data.find("show_popup");
    // "True" counts as well; a message without the entry isn't shown.
    const bool isWanted = wish != message.Data.end() && ToLower(wish->second) == "true";
    if (!isOnline || !isWanted || (message.Title.empty() && message.Text.empty())) return;
    GlobalUIController::ShowTextAlert(message.Title + "\n" + message.Text);
}

}  // namespace App
