/*
 * Plays one wireless connection with timers. The supervision timer first paces the tries to
 * connect, then the looks at the signal. A request waits in requests, crosses by toPeripheral, is
 * carried out by Perform and returns through toPhone, which also carries notifications and the
 * final call of ended, so that they keep their order. A request stays at the front until its
 * answer has arrived, which holds back the next. End stops the other timers and lets the
 * peripheral go.
 */
#include "sim/brush/Link.h"

#include <algorithm>

namespace Sim {

using Subject = Transmission::Subject;

namespace {

constexpr Duration BetweenTries = 100ms;
constexpr Duration LongestTry = 20s;
constexpr Duration LongestSilence = 4s;
constexpr Duration BetweenLooks = 1s;

}  // namespace

Link::Link(Air& air, std::string address, Peripheral* peripheral, std::function<void(Link&)> ended)
    : air(air), address(std::move(address)), peripheral(peripheral), ended(std::move(ended)) {
    // The timers capture this, so a link has to stay where it was built.
    TryToConnect();
}

Link::~Link() {
    // Takes back the pointer to this link, which would otherwise dangle; OnDisconnected is not
    // called here.
    if (IsUp()) peripheral->link = nullptr;
}

void Link::TryToConnect() {
    supervision.Start(BetweenTries, [this] {
        // Until it connects, silence adds up the tries: at 100 ms each, the 200th in vain reaches
        // 20 s and ends the link.
        silence += BetweenTries;
        if (peripheral != nullptr && peripheral->Announce() && air.Reaches(peripheral->Rssi)) {
            silence = {};
            // Set before OnConnected, so that an interval the peripheral requests in there reaches
            // this link.
            peripheral->link = this;
            characteristics = peripheral->Describe();
            peripheral->OnConnected();
            toPhone.Add(TravelTime(), [this] { ReportConnection(); });
            Supervise();
        } else if (silence < LongestTry) {
            TryToConnect();
        } else {
            End({});
        }
    });
}

// A phone first looks at everything and then tells it in one go.
void Link::ReportConnection() {
    if (air.Listener != nullptr) air.Listener->OnConnected(address);
    // Looking takes a travel time for each characteristic, but at least Weather.Discovery: ten at
    // 50 ms make 500 ms.
    toPhone.Add(std::max(TravelTime() * static_cast<int>(characteristics.size()), air.Weather.Discovery), [this] {
        std::string service;
        for (const Characteristic& each : characteristics) {
            // Checked anew in each round, since a listener may end the link or be taken away
            // during the calls below.
            if (air.Listener == nullptr || hasEnded) return;
            // A service is told when its name changes, so its characteristics have to stand side
            // by side in the list.
            if (each.Service != service) air.Listener->OnServiceDiscovered(address, service = each.Service);
            air.Listener->OnCharacteristicDiscovered({address, each.Service, each.Uuid});
        }
    });
}

void Link::Supervise() {
    supervision.Start(BetweenLooks, [this] {
        // One look within reach starts the count afresh; four in a row without make 4 s and break
        // the link.
        silence = peripheral->Rssi > Peripheral::OutOfReach ? Duration::zero() : silence + BetweenLooks;
        if (silence >= LongestSilence || air.Random.Chance(air.Weather.DropsPerMinute / 60)) {
            Break();
        } else {
            Supervise();
        }
    });
}

void Link::Ask(Transmission request) {
    requests.push_back(std::move(request));
    // With others in the queue a request is already under way, and its answer will send the next.
    if (requests.size() == 1) SendRequest();
}

void Link::SendRequest() {
    // Carry comes first, because the lateness read below and the loss read later belong to the
    // carried request.
    air.Carry(requests.front());
    toPeripheral.Start(TravelTime() + requests.front().Lateness, [this] { HandToPeripheral(); });
}

void Link::HandToPeripheral() {
    Transmission answer = requests.front();
    // What the peripheral notifies from within Perform enters toPhone before the answer, and so
    // arrives before it. It may also hang up in there, hence the check that follows.
    if (!answer.IsLost) Perform(answer);
    if (hasEnded) return;
    answer.IsFromPeripheral = true;
    if (!answer.IsLost) air.Carry(answer);
    // Worked out beforehand, since the answer is moved away in the call below and arguments have
    // no fixed order.
    const Duration travelTime = TravelTime() + answer.Lateness;
    toPhone.Add(travelTime, [this, answer = std::move(answer)] {
        // Even a lost answer passes through here, or its request would block the queue for good.
        // The request goes before Report, so that a listener that asks again finds the queue in
        // order.
        requests.pop_front();
        if (!requests.empty() && !hasEnded) SendRequest();
        if (!answer.IsLost) Report(answer);
    });
}

// Turns the request into its answer.
void Link::Perform(Transmission& request) {
    const Characteristic* const asked = Find(request.Characteristic);
    switch (request.About) {
        case Subject::Read: {
            const std::optional<Bytes> value = asked != nullptr && asked->Read ? asked->Read() : std::nullopt;
            request.HasFailed = !value;
            request.Value = value.value_or(Bytes());
            break;
        }
        case Subject::Write:
            request.HasFailed = asked == nullptr || !asked->Write || !asked->Write(request.Value);
            break;
        case Subject::Subscribe:
            request.HasFailed = asked == nullptr || !asked->Notifies;
            if (!request.HasFailed) subscribed.insert(asked->Uuid);
            break;
        case Subject::Mtu:
            // LargestMtu must be at least 23, as clamp needs its bounds in order.
            mtu = std::clamp(request.Mtu, 23, peripheral->LargestMtu);
            break;
        case Subject::Notification:
            break;
    }
}

void Link::Report(const Transmission& answer) {
    Engine::BleListener* const listener = air.Listener;
    if (listener == nullptr) return;
    if (answer.HasFailed) {
        const bool isUnknown = answer.About == Subject::Subscribe && Find(answer.Characteristic) == nullptr;
        const std::string_view text =
            isUnknown ? Engine::BleErrorText::NotFoundForSubscribe : FailureText(answer.About);
        listener->OnError(std::string(text) + ": " + answer.Characteristic.Characteristic);
        return;
    }
    switch (answer.About) {
        case Subject::Read:
            listener->OnRead(answer.Characteristic, answer.Value);
            break;
        case Subject::Write:
            listener->OnWritten(answer.Characteristic);
            break;
        case Subject::Subscribe:
            listener->OnSubscribed(answer.Characteristic);
            break;
        case Subject::Mtu:
            listener->OnMtuChanged(address, mtu);
            break;
        case Subject::Notification:
            listener->OnNotification(answer.Characteristic, answer.Value);
            break;
    }
}

void Link::Notify(const std::string& uuid, Bytes value) {
    if (!subscribed.contains(uuid)) return;
    // This finds an entry, because Perform subscribes only to what is in the list, and the list
    // stays the same while connected.
    const auto from = std::ranges::find(characteristics, uuid, &Characteristic::Uuid);
    Transmission notification{.Characteristic = {address, from->Service, uuid}, .Value = std::move(value)};
    // Three bytes of the MTU go to the header of a notification: at 23, a longer value is cut to
    // 20 bytes.
    notification.Value.resize(std::min<std::size_t>(notification.Value.size(), mtu - 3));
    air.Carry(notification);
    if (notification.IsLost) return;
    const Duration delay = TravelTime() + notification.Lateness;
    for (int copy = 0; copy < notification.Copies; ++copy) {
        toPhone.Add(delay, [this, notification] { Report(notification); });
    }
}

void Link::Break() {
    // After a hang-up, toPhone still holds the call of ended; clearing it then would mean that
    // ended is never called.
    if (hasEnded) return;
    toPhone.Clear();
    End({});
}

void Link::HangUp() {
    End(TravelTime());
}

void Link::End(Duration after) {
    // The first end wins, which keeps ended from being called twice.
    if (std::exchange(hasEnded, true)) return;
    toPeripheral.Stop();
    supervision.Stop();
    if (IsUp()) {
        // Cleared first, so that the peripheral already counts as unconnected in OnDisconnected.
        peripheral->link = nullptr;
        peripheral->OnDisconnected();
    }
    // Queued behind whatever is still on its way to the phone, so with a hang-up the phone hears
    // that first.
    toPhone.Add(after, [this] { ended(*this); });
}

// Whatever the signal swallows is said again at the next meeting.
Duration Link::TravelTime() {
    // Needs a peripheral. Each try that fails costs another interval: at 50 ms and a slowness of
    // 1, arriving on the third takes 150 ms. The limit lets it end even when nothing gets through.
    constexpr int MostTries = 20;
    int tries = 1;
    while (tries < MostTries && !air.Reaches(peripheral->Rssi)) ++tries;
    return std::chrono::duration_cast<Duration>(interval * (air.Weather.Slowness * static_cast<float>(tries)));
}

const Characteristic* Link::Find(const Engine::BleCharacteristic& which) const {
    const auto found = std::ranges::find_if(characteristics, [&which](const Characteristic& each) {
        return each.Service == which.Service && each.Uuid == which.Characteristic;
    });
    return found != characteristics.end() ? &*found : nullptr;
}

}  // namespace Sim
