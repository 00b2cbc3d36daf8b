/*
 * Plays a Bluetooth adapter between a listener and simulated peripherals. While it scans, a timer
 * for each station makes it advertise again and again; a connection is a link that stays in the
 * list until it reports its own end, and requests find it by address. What the adapter says of
 * itself waits 200 ms in a queue. Whether it can be switched on depends on its being there,
 * allowed and not blocked, and whether the listener hears of that depends on its having been
 * initialised.
 */
#include "sim/brush/SimCentral.h"

#include <fmt/format.h>

#include <algorithm>

namespace Sim {

using Subject = Transmission::Subject;

namespace {

constexpr Duration BetweenAdvertisements = 40ms;
constexpr Duration AdapterTime = 200ms;  // until it has done what it was told

}  // namespace

// A loop must exist already; the air takes its seed from it.
SimCentral::SimCentral() : air(Engine::Loop::Current().GetRandom()()) {}

SimCentral::~SimCentral() = default;

SimBrush& SimCentral::AddBrush(BrushOptions options) {
    // Must be settled before the brush is built, which makes its serial number from the address if
    // it was given none.
    if (options.Address.empty()) options.Address = NewAddress();
    return Add(std::make_unique<SimBrush>(std::move(options)));
}

Stranger& SimCentral::AddStranger(StrangerOptions options) {
    if (options.Address.empty()) options.Address = NewAddress();
    return Add(std::make_unique<Stranger>(std::move(options), air.Random()));
}

void SimCentral::AddCrowd(int count) {
    for (int i = 0; i < count; ++i) AddStranger(StrangerOptions::Any(air.Random));
}

template <typename T>
T& SimCentral::Add(std::unique_ptr<T> peripheral) {
    T& added = *peripheral;
    // Held by pointer, because the timers keep references to stations, which must stay valid when
    // the vector grows.
    stations.push_back(std::make_unique<Station>(std::move(peripheral)));
    // One that joins during a scan would otherwise stay silent until the next StartScan.
    if (isScanning) AdvertiseLater(*stations.back(), BetweenAdvertisements);
    return added;
}

std::string SimCentral::NewAddress() {
    // Four bytes are drawn and the last counts the stations, so the first 256 stations can't be
    // given the same address twice. After that the count wraps and only the draw tells them apart.
    const std::uint64_t drawn = air.Random();
    return fmt::format("C0:{:02X}:{:02X}:{:02X}:{:02X}:{:02X}", drawn & 0xff, drawn >> 8 & 0xff, drawn >> 16 & 0xff,
                       drawn >> 24 & 0xff, stations.size() & 0xff);
}

void SimCentral::AdvertiseLater(Station& station, Duration delay) {
    station.Advertising.Start(delay, [this, &station] { Advertise(station); });
}

void SimCentral::Advertise(Station& station) {
    // StopScan only clears the flag; each timer runs out here.
    if (!isScanning) return;
    const Peripheral& peripheral = *station.Owner;
    // Booked before the checks, so that a peripheral that is connected, silent or out of reach is
    // heard again as soon as it can be.
    AdvertiseLater(station, BetweenAdvertisements + air.Random.Range(0, 10) * 1ms);
    const std::optional<Peripheral::Announcement> announced = peripheral.Announce();
    if (!announced || !air.Reaches(peripheral.Rssi) || air.Listener == nullptr) return;
    const int rssi = peripheral.Rssi + air.Random.Range(-3, 4);
    air.Listener->OnAdvertisement({peripheral.GetAddress(), announced->Name, rssi, announced->Data});
}

void SimCentral::SwitchOff() {
    if (!std::exchange(isOn, false)) return;
    isScanning = false;
    DisconnectAll();
    if (isInitialised) TellOff();
}

void SimCentral::SwitchOn() {
    // The exchange stands last, so that the adapter counts as on only when nothing forbids it. One
    // that is on already doesn't say again that it is ready.
    if (!isThere || isBlocked || !isAllowed || std::exchange(isOn, true)) return;
    if (isInitialised) Tell(&Engine::BleListener::OnReady);
}

void SimCentral::SetBlocked(bool blocked) {
    isBlocked = blocked;
    // Lifting the block doesn't switch the adapter on; that takes a SwitchOn.
    if (blocked) SwitchOff();
}

void SimCentral::PullOut() {
    // Comes first, because TellOff chooses between "not found" and "not enabled" by it.
    isThere = false;
    SwitchOff();
}

void SimCentral::PlugIn() {
    isThere = true;
    SwitchOn();
}

void SimCentral::TellOff() {
    TellError(isThere ? Engine::BleErrorText::NotEnabled : Engine::BleErrorText::NotFound);
}

void SimCentral::Initialise() {
    if (!isAllowed) return TellError(Engine::BleErrorText::NotAuthorized);
    // Noted even when the adapter is off, so that a later SwitchOn can say that it is ready.
    isInitialised = true;
    if (!isOn) return TellOff();
    Tell(&Engine::BleListener::OnReady);
}

void SimCentral::ShutDown() {
    isInitialised = false;
    isScanning = false;
    DisconnectAll();
    Tell(&Engine::BleListener::OnShutDown);
}

void SimCentral::Tell(void (Engine::BleListener::*what)()) {
    news.Add(AdapterTime, [this, what] {
        // The listener is looked up when the news is due, as it may have changed or gone since.
        if (air.Listener != nullptr) (air.Listener->*what)();
    });
}

// Keeps only a view, so the text must live until it is told.
void SimCentral::TellError(std::string_view text) {
    news.Add(AdapterTime, [this, text] {
        if (air.Listener != nullptr) air.Listener->OnError(text);
    });
}

// When the adapter is off it says so; when it is merely not initialised, the refusal is silent.
bool SimCentral::IsUsable() {
    if (!isOn) TellOff();
    return isOn && isInitialised;
}

void SimCentral::StartScan() {
    if (!IsUsable()) return;
    isScanning = true;
    for (const auto& station : stations) {
        AdvertiseLater(*station, air.Random.Range(0, 40) * 1ms);
    }
}

void SimCentral::Connect(const std::string& address) {
    if (!isOn || !isInitialised) {
        // A failed attempt ends in the same news as a lost connection. The address is copied, as
        // the caller's string may be gone by then.
        news.Add(AdapterTime, [this, address] {
            if (air.Listener != nullptr) air.Listener->OnDisconnected(address);
        });
        return;
    }
    if (FindLink(address) != nullptr) return;
    const auto station =
        std::ranges::find_if(stations, [&address](const auto& each) { return each->Owner->GetAddress() == address; });
    // An unknown address gets a link too, with no peripheral behind it, so that the outcome comes
    // from the link.
    Peripheral* const peripheral = station != stations.end() ? (*station)->Owner.get() : nullptr;
    links.push_back(std::make_unique<Link>(air, address, peripheral, [this](Link& link) { OnLinkEnded(link); }));
    links.back()->SetInterval(interval);
}

// Skips links that have ended but are still listed, so that an address can be connected again at
// once.
Link* SimCentral::FindLink(const std::string& address) const {
    const auto found = std::ranges::find_if(
        links, [&address](const auto& each) { return each->GetAddress() == address && !each->HasEnded(); });
    return found != links.end() ? found->get() : nullptr;
}

void SimCentral::OnLinkEnded(Link& link) {
    const auto ended = std::ranges::find(links, &link, &std::unique_ptr<Link>::get);
    // The link itself is calling, so the loop takes it over instead of its being destroyed here;
    // its address is still read below. The listener comes last, because it may connect again and
    // so change the list.
    Engine::Loop::Current().Retire(std::move(*ended));
    links.erase(ended);
    if (air.Listener != nullptr) air.Listener->OnDisconnected(link.GetAddress());
}

void SimCentral::Disconnect(const std::string& address) {
    if (Link* const link = FindLink(address)) link->Break();
}

void SimCentral::DisconnectAll() {
    // Walks the list itself, so a link may report its end only after Break has returned.
    for (const auto& link : links) link->Break();
}

void SimCentral::SetHighConnectionPriority(bool high) {
    // Kept for links that are made later, too.
    interval = high ? Link::FastInterval : Link::NormalInterval;
    for (const auto& link : links) link->SetInterval(interval);
}

void SimCentral::Read(const Engine::BleCharacteristic& characteristic) {
    Ask({.About = Subject::Read, .Characteristic = characteristic});
}

void SimCentral::Write(const Engine::BleCharacteristic& characteristic, ByteView value) {
    Ask({.About = Subject::Write, .Characteristic = characteristic, .Value = Engine::Copy(value)});
}

void SimCentral::Subscribe(const Engine::BleCharacteristic& characteristic) {
    Ask({.About = Subject::Subscribe, .Characteristic = characteristic});
}

void SimCentral::RequestMtu(const std::string& address, int size) {
    Ask({.About = Subject::Mtu, .Characteristic = {address, {}, {}}, .Mtu = size});
}

void SimCentral::Ask(Transmission request) {
    request.IsFromPeripheral = false;
    Link* const link = FindLink(request.Characteristic.Address);
    if (link != nullptr && link->IsUp()) return link->Ask(std::move(request));
    // A link that is not up yet fails like none at all. For the MTU nothing is said.
    if (request.About != Subject::Mtu) TellError(FailureText(request.About));
}

}  // namespace Sim
