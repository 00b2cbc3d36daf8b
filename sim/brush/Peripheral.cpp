/*
 * Passes the peripheral's wishes to its link while it has one; without one, wishes are dropped and
 * questions get a fixed answer.
 */
#include "sim/brush/Peripheral.h"

#include "sim/brush/Link.h"

namespace Sim {

void Peripheral::HangUp() {
    if (link != nullptr) link->HangUp();
}

void Peripheral::Notify(const std::string& uuid, Bytes value) {
    if (link != nullptr) link->Notify(uuid, std::move(value));
}

void Peripheral::RequestInterval(Duration interval) {
    if (link != nullptr) link->SetInterval(interval);
}

Duration Peripheral::GetInterval() const {
    // Without a link the next meeting never comes, hence the longest duration and not zero.
    return link != nullptr ? link->GetInterval() : Duration::max();
}

int Peripheral::GetMtu() const {
    return link != nullptr ? link->GetMtu() : 0;
}

}  // namespace Sim
