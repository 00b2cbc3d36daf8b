#include <fmt/format.h>

#include <optional>
#include <string>
#include <string_view>
#include <utility>

#include "engine/ble/BluezCentral.h"
#include "engine/core/Loop.h"
#include "engine/device/Phone.h"
#include "engine/net/CurlClient.h"
#include "engine/storage/Resources.h"
#include "engine/storage/Settings.h"
#include "engine/storage/TemporaryFolder.h"
#include "program/BrushingView.h"
#include "program/Traffic.h"
#include "sdk/core/host/SdkSettings.h"
#include "sim/backend/BackendLine.h"
#include "sim/brush/SimCentral.h"

using namespace std::chrono_literals;

namespace {

constexpr std::string_view Usage = R"(molarix [--bluetooth] [--backend URL] [--trial]

Connects to a toothbrush and shows how it is used. The brush, the one who brushes and the
backend are simulated, unless told otherwise:
  --bluetooth    a real brush nearby, with this machine's Bluetooth
  --backend URL  a backend that runs elsewhere, such as tools/backend
  --trial        takes no time, leaves nothing behind, and fails when the session gets lost
)";

struct Options {
    bool UsesBluetooth = false;
    bool IsTrial = false;
    std::string Backend;
};

std::optional<Options> ReadOptions(int count, char** arguments) {
    Options options;
    for (int i = 1; i < count; ++i) {
        const std::string_view argument = arguments[i];
        if (argument == "--bluetooth") {
            options.UsesBluetooth = true;
        } else if (argument == "--trial") {
            options.IsTrial = true;
        } else if (argument == "--backend" && i + 1 < count) {
            options.Backend = arguments[++i];
            while (options.Backend.ends_with('/')) options.Backend.pop_back();
        } else {
            return std::nullopt;
        }
    }
    if (options.IsTrial && options.UsesBluetooth) return std::nullopt;  // no brush is that fast
    return options;
}

}  // namespace

int main(int count, char** arguments) {
    const std::optional<Options> options = ReadOptions(count, arguments);
    if (!options) {
        fmt::print("{}", Usage);
        return 2;
    }
    std::optional<Engine::TemporaryFolder> trial;
    if (options->IsTrial) trial.emplace();
    const auto pathOf = [&trial](const char* name) {
        return trial ? trial->Path() / name : Engine::DataFolder::PathForApp(name);
    };

    Engine::DataFolder data(pathOf("molarix"));
    Engine::DataFolder backendData(pathOf("molarix-backend"));
    Engine::Settings preferences(data);
    Engine::Resources resources;
    Engine::Loop loop({.VirtualTime = options->IsTrial});
    Engine::Phone phone(Engine::PhoneDescription::OfThisMachine("Zenda Molarix", "1.0.0"));

    Sim::SimCentral nearby;
    nearby.AddBrush({.Address = "C0:01:02:03:04:05"}).Hand().Pause(6s).BrushTeeth(40s);
    Engine::BluezCentral adapter;
    Sim::Backend backend(backendData);
    Sim::BackendLine line(backend);
    Engine::CurlClient internet;
    Traffic traffic(options->Backend.empty() ? static_cast<Engine::HttpClient&>(line) : internet);

    auto settings = Molarix::Mobile::SDK::Core::SdkSettings::Parse(resources.ReadText("brushsdksettings").value());
    if (!options->Backend.empty()) settings.Configuration.BackendConfiguration.BaseUrl = options->Backend;
    Molarix::Mobile::UIKit::BrushSdkController sdk(
        {phone, data, preferences, resources,
         options->UsesBluetooth ? static_cast<Engine::BleCentral&>(adapter) : nearby, traffic},
        std::move(settings));

    BrushingView view(sdk);
    traffic.Ended.Add(&view, &BrushingView::OnRequestEnded);
    sdk.Initialise("molarix", "EU", "", false);
    phone.SetFocus(true);
    Engine::TaskScope tasks;
    do {
        tasks.Start(view.ShowBrushing());
        loop.RunUntil([&tasks] { return tasks.IsEmpty(); }, 24h);
    } while (options->UsesBluetooth);
    phone.Quit();
    return view.IsUploaded() ? 0 : 1;
}
