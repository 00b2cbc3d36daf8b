#pragma once

#include <map>
#include <string>
#include <vector>

#include "app/shell/Namespace.h"
#include "engine/core/Event.h"

namespace App {

// What people do in the app, for its makers, and messages from them.
//
// Nothing leaves this machine: events are kept for whoever wants to look at them, and messages
// come from tests and testers.
class CloudServices final : public Tracked {
public:
    using Values = std::map<std::string, std::string>;
    struct LoggedEvent {
        std::string Name;
        Values Parameters;
    };
    struct Message {
        std::string Title;  // without title and text there is nothing to be shown
        std::string Text;
        Values Data;
    };

    // A phone without internet does without, for this run.
    explicit CloudServices(bool isOnline);
    ~CloudServices();
    static CloudServices& Current();

    void LogEvent(std::string name, Values parameters);
    void SetUser(std::string id, Values properties);

    // By which messages find this phone.
    std::string GetPushToken() const { return isOnline ? "this-machine" : ""; }
    void Deliver(const Message& message);

    const std::vector<LoggedEvent>& GetEvents() const { return events; }
    const std::string& GetUser() const { return user; }

private:
    static constexpr std::size_t MostEvents = 1000;

    const bool isOnline;
    std::vector<LoggedEvent> events;
    std::string user;
    Values properties;
};

}  // namespace App
