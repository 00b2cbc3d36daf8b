#pragma once

#include "engine/core/Bytes.h"
#include "engine/core/Ref.h"
#include "engine/core/Signal.h"
#include "engine/core/Task.h"
#include "sdk/ble/BleService.h"

namespace Molarix::Mobile::SDK {

// Carries the requests to a brush's bootloader, one at a time, and the answers back.
//
// Nothing ties an answer to its request but the order: it is the next thing that the brush says
// after the request was sent. What it said before is forgotten.
class BootloaderChannel final : public Engine::Tracked {
public:
    explicit BootloaderChannel(BleService& service);

    // Does not wait: for a request after which the brush restarts.
    void Send(Engine::ByteView request);
    // Whether the brush has confirmed it.
    Engine::Task<bool> Write(Engine::Bytes request);
    // The answer; empty when none came.
    Engine::Task<Engine::Bytes> Ask(Engine::Bytes request);

private:
    void OnNotification(Engine::ByteView data) { answer.Set(Engine::Copy(data)); }

    BleService& service;
    Engine::Signal<> written;
    Engine::Signal<Engine::Bytes> answer;
};

}  // namespace Molarix::Mobile::SDK
