/*
 * Turns the service's callbacks into exchanges that a coroutine can await. A confirmed write sets
 * one signal and a notification the other; Write waits for the first, and Ask for both in turn. As
 * each Write resets both signals, a request must be finished before the next one starts.
 */
#include "sdk/firmware/BootloaderChannel.h"

#include <utility>

#include "engine/core/Encoding.h"
#include "sdk/core/logging/Logger.h"

namespace Molarix::Mobile::SDK {

using namespace std::chrono_literals;

using Core::LogDebug;
using Core::LogTrace;
using Engine::Bytes;

namespace {

constexpr Engine::Duration ConfirmationTime = 1000ms;
constexpr Engine::Duration AnswerTime = 2000ms;

}  // namespace

BootloaderChannel::BootloaderChannel(BleService& service) : service(service) {
    service.CharacteristicWritten.Add(this, [this] { written.Set(); });
    service.NotificationReceived.Add(this, &BootloaderChannel::OnNotification);
}

void BootloaderChannel::Send(Engine::ByteView request) {
    LogTrace("Writing data.", {{"request", Engine::ToUpperHex(request)}});
    service.WriteCharacteristic(service.ReadUuid(), request);
}

Engine::Task<bool> BootloaderChannel::Write(Bytes request) {
    // Both are reset before sending: a late answer to an earlier request is forgotten, while one
    // that overtakes the confirmation is kept for Ask.
    written.Reset();
    answer.Reset();
    Send(request);
    const bool isConfirmed = (co_await written.Take(ConfirmationTime)).has_value();
    if (!isConfirmed) LogDebug("Writing bootloader data timed out.");
    co_return isConfirmed;
}

Engine::Task<Bytes> BootloaderChannel::Ask(Bytes request) {
    // An unconfirmed request gives an empty answer at once, without the further wait of 2000 ms.
    if (!co_await Write(std::move(request))) co_return Bytes();
    const std::optional<Bytes> received = co_await answer.Take(AnswerTime);
    if (!received) LogDebug("Reading bootloader data timed out.");
    LogTrace("Data read.", {{"response", Engine::ToUpperHex(received.value_or(Bytes()))}});
    co_return received.value_or(Bytes());
}

}  // namespace Molarix::Mobile::SDK
