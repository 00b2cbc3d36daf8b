#pragma once

#include <string>
#include <string_view>

#include "sim/brush/InOrder.h"
#include "sim/brush/Peripheral.h"

namespace Sim {

class SimBrush;

// A characteristic to which the phone writes requests, and from which it hears the answers.
//
// Requests that make no sense are refused at once. To what a brush can't or won't do it says
// nothing, and while it writes into its flash it doesn't listen.
class Channel {
public:
    Channel(SimBrush& brush, std::string uuid) : brush(brush), uuid(std::move(uuid)) {}
    Channel(const Channel&) = delete;
    Channel& operator=(const Channel&) = delete;
    virtual ~Channel() = default;

    bool Receive(ByteView request);

    // A phone comes or goes: whatever was being said is over.
    virtual void Reset() { answers.Clear(); }

protected:
    virtual bool MakesSense(ByteView request) const = 0;
    // Does what is asked, and writes the answer if there is one.
    virtual void Execute(ByteView request, Engine::ByteWriter& answer) = 0;

    void Say(Bytes message);
    void WorkFor(Duration time);
    void Refuse(std::string_view why);

    // Three numbers: the shortest and longest interval, and the time that ends a connection.
    void ChangeInterval(Engine::ByteReader& request);

    SimBrush& brush;

private:
    std::string uuid;
    ByteView current;
    InOrder answers;
    Engine::SteadyTime busyUntil{};
};

}  // namespace Sim
