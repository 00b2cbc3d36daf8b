/*
 * Follows one brushing from the search for a brush to the backend's answer and prints the progress
 * with the time since the start. ShowBrushing awaits its stages one after the other, while
 * OnRequestEnded is called from outside and sets the signal that the last stage waits for. Say
 * finishes a line and Write leaves it open, so that at a terminal the readings can replace each
 * other in place.
 */
#include "program/BrushingView.h"

#include <fmt/format.h>

#include <cstdio>

#include "engine/core/EnumName.h"
#include "engine/core/Loop.h"
#include "engine/core/Waits.h"

using namespace std::chrono_literals;
using Engine::EnumName;
using namespace Molarix::Mobile::UIKit;

namespace {

constexpr int Player = 1;
constexpr Engine::Duration Refresh = 100ms;
constexpr Engine::Duration LongestRest = 5s;
constexpr Engine::Duration LongestUpload = 15s;

}  // namespace

Engine::Task<> BrushingView::ShowBrushing() {
    co_await WaitForBrush();
    co_await ShowSession();
    upload.Reset();  // older sessions may have arrived meanwhile
    // Take comes back empty when LongestUpload has passed without a request to the sessions
    // endpoint that ended with 200.
    isUploaded = (co_await upload.Take(LongestUpload)).has_value();
    Say(isUploaded
            ? "The backend has the session."
            : "Nothing was uploaded. Sessions count from 30 seconds on; they are kept until the backend answers.");
}

Engine::Task<> BrushingView::WaitForBrush() {
    Say("Looking for a brush.");
    co_await Engine::Delay(1s);
    if (!sdk.IsBluetoothEnabled()) Say("Bluetooth is off, or this machine has none. Waiting for it.");
    while (sdk.GetConnectionState(Player) != ConnectionState::Ready) {
        // Relies on the order of ConnectionState: what lies above Disconnected counts as an
        // attempt under way, and ConnectMolarix is not called again during it.
        const bool isSeeking = sdk.GetConnectionState(Player) > ConnectionState::Disconnected;
        if (sdk.IsBluetoothEnabled() && !isSeeking) sdk.ConnectMolarix(Player);
        co_await Engine::Delay(1s);
    }
    const auto brush = sdk.GetDeviceInfo(Player);
    Say(fmt::format("Connected to a {}, number {}, firmware {}, battery {}.", EnumName(brush.DeviceModel),
                    brush.SerialNumber, brush.FirmwareVersion.ToString(), EnumName(sdk.GetBatteryLevel(Player))));
}

Engine::Task<> BrushingView::ShowSession() {
    const Engine::Loop& loop = Engine::Loop::Current();
    sdk.StartOnlineSession(Player);
    Say("The session has begun: brush!");
    // Lies in the future, so the difference below is negative at first. Who never brushes is given
    // up after 65 seconds; from the first stroke on, five seconds of rest are enough to end the
    // session.
    Engine::SteadyTime restsSince = loop.Now() + 1min;  // there is time to begin
    while (loop.Now() - restsSince < LongestRest) {
        if (sdk.GetDirection(Player) != BrushingDirection::None) restsSince = loop.Now();
        ShowReadings();
        co_await Engine::Delay(Refresh);
    }
    sdk.EndOnlineSession(Player);
    Say("The session is over.");
}

void BrushingView::OnRequestEnded(const std::string& url, const std::string& outcome) {
    // Without the query the address ends in its endpoint: "/v1/sessions?page=2" is shown as
    // "sessions" and is recognised as an upload below.
    const std::string endpoint = url.substr(0, url.find('?'));
    Say(fmt::format("Backend, {}: {}", endpoint.substr(endpoint.find("/v1/") + 4), outcome));
    if (endpoint.ends_with("/sessions") && outcome == "200") upload.Set();
}

void BrushingView::ShowReadings() {
    const auto status = sdk.GetDeviceStatus(Player);
    std::string now =
        fmt::format("direction {:<5}  speed {:<4}  pressure {:<4}  motor {}", EnumName(status.BrushingDirection),
                    EnumName(sdk.GetSpeed(Player)), EnumName(sdk.GetPressure(Player)), EnumName(status.MotorState));
    // Readings come ten times a second. A terminal shows them on one line, but a file would fill
    // up, so it gets a line only when something has changed.
    if (isWatched) {
        Write(now);  // the next line takes its place
    } else if (now != readings) {
        Say(now);
        readings = std::move(now);
    }
}

void BrushingView::Say(std::string_view text) {
    Write(text);
    fmt::print("\n");
    std::fflush(stdout);
}

void BrushingView::Write(std::string_view text) const {
    const std::int64_t tenths = Engine::Milliseconds(Engine::Loop::Current().Now() - start) / 100;
    // 753 tenths become 1:15.3, as 753 / 600 is 1, 75 % 60 is 15 and 753 % 10 is 3.
    const std::string time = fmt::format("{}:{:02}.{}", tenths / 600, tenths / 10 % 60, tenths % 10);
    constexpr const char* clearLine = "\r\x1b[K";
    fmt::print("{}{}  {}", isWatched ? clearLine : "", time, text);
    // An unfinished line could otherwise stay in the buffer and not be seen.
    std::fflush(stdout);
}
