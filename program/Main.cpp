/*
 * Starts the app from the command line, either in a window for somebody to play or as a scripted
 * first day that ends by itself. main lets ReadOptions judge the arguments, installs the signal
 * handlers and hands over to Play or PlayFirstDay. Play locks the edition's folder, builds a
 * simulated world on it, swaps in this machine's own devices where it can or is asked to, and runs
 * the loop until isTold is set. A standard exception that leaves either of them ends in main,
 * which turns it into a message and status 1.
 */
#include <fmt/format.h>

#include <csignal>
#include <exception>
#include <optional>
#include <sstream>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "app/settings/DebugMenu.h"
#include "app/shell/Editions.h"
#include "engine/device/DesktopMessage.h"
#include "engine/storage/FolderLock.h"
#include "engine/storage/Resources.h"
#include "program/AwaitedMotor.h"
#include "program/Rooms.h"
#include "sim/world/DeskPlayers.h"
#include "sim/world/NewFirmware.h"
#include "sim/world/Script.h"

using namespace std::chrono_literals;

namespace {

constexpr std::string_view Usage = R"(molarix [--edition NAME] [--bluetooth] [--backend URL]
molarix --regions
molarix --update [--edition NAME]
molarix --trial

Opens the kids' app in a window. The brushes and the backend are simulated, unless told otherwise:
  --edition NAME  another of the product's editions: adults, glimmora, magic, sky, paint or dance
  --bluetooth     a real brush nearby, with this machine's Bluetooth
  --backend URL   a backend that runs elsewhere, such as tools/backend
  --regions       a brush with all sensors, which tell the app where in the mouth it is: try the coach
  --update        a new phone, and a newer firmware for the simulated brush; leaves nothing behind
  --trial         plays a first day without a window; takes no time, leaves nothing behind, and
                  fails when anything on the way does
)";

// Edition always points at an entry of the table: it starts at the default one, and ReadOptions
// returns nothing rather than options with a pointer past the end.
struct Options {
    const App::Edition* Edition = &App::EditionOf(App::AppType::MOLARIXAPP);
    bool UsesBluetooth = false;
    bool IsTrial = false;
    bool DetectsRegions = false;
    bool HasUpdate = false;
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
        } else if (argument == "--regions") {
            options.DetectsRegions = true;
        } else if (argument == "--update") {
            options.HasUpdate = true;
        } else if (argument == "--backend" && i + 1 < count) {
            // The value is taken along with the option, hence ++i. As the last argument, the
            // option has no value, misses this branch and is refused below. All slashes at the end
            // go, so that a path can be appended with its own.
            options.Backend = arguments[++i];
            while (options.Backend.ends_with('/')) options.Backend.pop_back();
        } else if (argument == "--edition" && i + 1 < count) {
            const std::string_view name = arguments[++i];
            // Points into the table itself. For an unknown name that is its end, which must not be
            // read, so the function returns before anybody can.
            options.Edition = std::ranges::find(App::Editions, name, &App::Edition::Name);
            if (options.Edition == App::Editions.end()) {
                fmt::print(stderr, "There is no edition \"{}\".\n\n", name);
                return std::nullopt;
            }
        } else {
            return std::nullopt;
        }
    }
    // Both stand alone: count includes the program's name, so "--regions" makes 2 and passes,
    // while "--regions --bluetooth" makes 3 and is refused.
    if ((options.IsTrial || options.DetectsRegions) && count != 2) return std::nullopt;
    // An invented firmware is for invented brushes.
    if (options.HasUpdate && (options.UsesBluetooth || !options.Backend.empty())) return std::nullopt;
    return options;
}

// Whether somebody wants the program to end: with Ctrl-C, by closing the terminal, by logging out or by the system's
// task manager.
volatile std::sig_atomic_t isTold = 0;

int Play(const Options& options) {
    const bool isDance = options.Edition->Name == "dance";
    const auto folder = Engine::DataFolder::PathForApp("molarix-" + std::string(options.Edition->Name));
    const Engine::DataFolder data(folder);  // makes it
    // The folder's name contains the edition's, so different editions can be open together, and
    // only a second window of the same one fails here. The lock is taken before the world uses the
    // folder and, being declared earlier, is released after the world is gone.
    const Engine::FolderLock lock(folder, Engine::FolderLock::Patience::GivesUp);
    if (!lock.IsHeld()) throw std::runtime_error("it is open already, in another window");
    // The build info goes in last, after all the rooms it shares the app with.
    std::vector rooms = Rooms();
    rooms.push_back(App::DebugMenu::AddBuildInfo);
    Sim::WorldOptions world{
        .Edition = options.Edition->Product,
        .Rooms = std::move(rooms),
        .Folder = options.HasUpdate ? "" : folder,
        .BackendFolder = options.HasUpdate ? "" : Engine::DataFolder::PathForApp("molarix-backend"),
        .Loop = {},
        .Screen = {.Title = "Molarix", .Width = isDance ? 960 : 540, .Height = isDance ? 540 : 960, .KeepsShape = true},
        .DetectsRegions = options.DetectsRegions,
        .UsesBluetooth = options.UsesBluetooth,
        .BackendUrl = options.Backend,
    };
    // Has to happen before the next line moves the options into the world.
    if (!options.UsesBluetooth) world.Screen.Title.append(" - ").append(Sim::DeskPlayers::Manual);
    Sim::World app(std::move(world));
    if (options.HasUpdate) Sim::OfferNewFirmware(app);
    app.Runtime.Phone.UseProgramsOfThisMachine();
    // A reference, so what is appended lands in the phone. The spelling is the one ReadOptions
    // understands: with both options given, the list gains "--bluetooth", "--backend" and the URL,
    // three separate arguments.
    std::vector<std::string>& forSiblings = app.Runtime.Phone.EditionOptions;
    if (options.UsesBluetooth) forSiblings.emplace_back("--bluetooth");
    if (!options.Backend.empty()) forSiblings.insert(forSiblings.end(), {"--backend", options.Backend});
    // Without encryption a backend is on this machine.
    if (options.Backend.starts_with("https://")) app.Runtime.Phone.UseNetworkOfThisMachine();
    // The capture copies the simulated opener before the assignment replaces it. Each call tries
    // this machine's camera first and falls back to the copy when there is none.
    app.Runtime.Phone.OpenFrontCamera = [simulated = app.Runtime.Phone.OpenFrontCamera] {
        std::unique_ptr<Engine::FrontCamera> camera = Engine::FrontCamera::OfThisMachine();
        return camera != nullptr ? std::move(camera) : simulated();
    };
    // Refers to parts of the world, so it is declared after it and destroyed before it.
    Sim::DeskPlayers players(app.Runtime.Screen, app.Sdk, app.Brush(1), app.Brush(2));
    players.FindAwaitedMotor = FindAwaitedMotor;
    // The signal handler can only set a flag, so the loop has to look at it. The limit of 24 h *
    // 365, or 8760 hours, merely stands for no limit.
    app.Runtime.Loop.RunUntil([] { return isTold != 0; }, 24h * 365);
    return 0;
}

// The script is built outside the try block, so a failure there is reported by main, with its
// "can't start". Failures on the way are reported here.
int PlayFirstDay() {
    Sim::Script script({.Rooms = Rooms()});
    std::string line;
    try {
        for (std::istringstream story(Engine::Resources::Current().ReadText("trial").value());
             std::getline(story, line);) {
            // Printed before it is run, so that the last line on the output is the one that
            // failed.
            fmt::print("{}\n", line);
            script.Run(line);
        }
        return 0;
    } catch (const std::exception& error) {
        fmt::print(stderr, "{}\n", error.what());
        return 1;
    }
}

}  // namespace

int main(int count, char** arguments) {
    if (count == 2 && arguments[1] == std::string_view("--help")) {
        fmt::print("{}", Usage);
        return 0;
    }
    const std::optional<Options> options = ReadOptions(count, arguments);
    if (!options) {
        fmt::print(stderr, "{}", Usage);
        return 2;
    }
    // Captures nothing, or it would not convert to the plain function pointer that std::signal
    // takes. A volatile sig_atomic_t is what a handler may write; anything more has to wait for
    // the loop.
    const auto end = [](int) { isTold = 1; };
    for (const int signal : {SIGINT, SIGTERM}) std::signal(signal, end);
    // std::signal returns the handler it replaces, which is the way to learn that the signal was
    // ignored before. In that case it is ignored again, and closing the terminal does not end the
    // program.
    if (std::signal(SIGHUP, end) == SIG_IGN) std::signal(SIGHUP, SIG_IGN);  // as nohup wants it
    try {
        return options->IsTrial ? PlayFirstDay() : Play(*options);
    } catch (const std::exception& error) {
        fmt::print(stderr, "Molarix can't start: {}\n", error.what());
        // Who opened it from another edition sees no terminal.
        if (!options->IsTrial) Engine::ShowDesktopMessage("Molarix can't start", error.what());
        return 1;
    }
}
