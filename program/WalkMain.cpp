/*
 * Walks through an edition of the app without showing it, touching whatever it finds, and prints
 * faults, dead ends and things left untouched. One Walker lasts for the whole run and remembers
 * pages, while each family gets a new world and a new seed, so that later ones add to what earlier
 * ones found. The run ends when nothing is left untouched, when several families in a row find
 * nothing new, or at the limits below. The exit status tells scripts whether the walk was good.
 */
#include <fmt/format.h>

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <string>
#include <vector>

#include "app/shell/AppState.h"
#include "app/shell/Editions.h"
#include "engine/core/EnumName.h"
#include "engine/core/Waits.h"
#include "program/Rooms.h"
#include "sim/world/Walker.h"
#include "sim/world/World.h"

using namespace std::chrono_literals;

namespace {

constexpr int Height = 1920;
constexpr int MostTouches = 80000;
constexpr int MostFamilies = 100;  // one after the other, each with a fresh phone
constexpr int MostVainFamilies = 4;

// Or the number of all states.
App::AppState FindState(std::string_view name) {
    // Names are compared with those of the enum, one value after the other. Count is no state, so
    // main takes it to mean that none is to be opened.
    int value = 0;
    while (value < static_cast<int>(App::AppState::Count) &&
           Engine::EnumName(static_cast<App::AppState>(value)) != name) {
        ++value;
    }
    return static_cast<App::AppState>(value);
}

// It may have been sent on a journey, and most games want its motor to run.
Engine::Task<> KeepBrushAwake(Sim::SimBrush& brush) {
    // Waits first, so a new world has 20 s to itself. The motor is only switched on if it is off,
    // as the switch may be a toggle to the brush.
    while (true) {
        co_await Engine::Delay(20s);
        brush.WakeUp();
        if (!brush.Motor().IsRunning()) brush.Hand().SwitchOn();
    }
}

}  // namespace

// molarix-walk EDITION WIDTH HOUR FOLDER [STATE]    touches everything in the app, from that hour on; see tools/walk
int main(int count, char** arguments) {
    // Status 2 means that the arguments are wrong, as opposed to 1 for a walk that went badly.
    if (count < 5) return 2;
    const auto* const edition = std::ranges::find(App::Editions, std::string_view(arguments[1]), &App::Edition::Name);
    if (edition == App::Editions.end()) return 2;
    const auto start = FindState(count > 5 ? arguments[5] : "");
    const std::filesystem::path folder = arguments[4];
    std::filesystem::create_directories(folder);
    Sim::Walker walker(folder, true);
    // The day is fixed and the hour is in UTC, so runs with the same arguments start at the same
    // moment.
    const Engine::Instant begin = std::chrono::sys_days(2026y / 6 / 1) + std::chrono::hours(std::atoi(arguments[3]));
    int touches = 0;
    int vainFamilies = 0;  // in a row, who have found nothing new
    for (int family = 0; family < MostFamilies && vainFamilies < MostVainFamilies && touches < MostTouches; ++family) {
        const int width = std::atoi(arguments[2]);
        Sim::World world({.Edition = edition->Product,
                          .Rooms = Rooms(),
                          .Loop = {.VirtualTime = true, .Seed = static_cast<std::uint64_t>(family) + 1, .Start = begin},
                          .Screen = {.Width = width / 2, .Height = Height / 2, .IsHidden = true}});
        world.Wait(1s);
        if (start != App::AppState::Count) world.Open(start);
        // Declared after the world, so the task that uses its brush ends first.
        Engine::TaskScope bathroom;
        bathroom.Start(KeepBrushAwake(world.Brush()));
        // Has to be taken before the walk, to compare with afterwards.
        const auto known = std::pair(walker.PageCount(), walker.Untouched().size());
        // Each family gets only what is left: after 79500 touches, that is 500.
        touches += walker.Walk(world, MostTouches - touches);
        // Any change in either number starts the count again, so only four vain families in a row
        // end the run.
        vainFamilies = known == std::pair(walker.PageCount(), walker.Untouched().size()) ? vainFamilies + 1 : 0;
        if (walker.Untouched().empty()) break;
    }
    for (const auto& [fault, way] : walker.Faults()) fmt::print("{}\n    {}\n", fault, way);
    const auto deadEnds = walker.DeadEnds();
    for (const std::string& way : deadEnds) fmt::print("No way back\n    {}\n", way);
    const std::vector<std::string> untouched = walker.Untouched();
    // Of a whole edition, hardly anything stays untouched.
    const bool isHardlyWalked = untouched.size() > walker.PageCount();
    // With 60 things untouched on 50 pages, an edition counts as hardly walked; with 50 on 50 it
    // doesn't. They are listed then, or whenever a state was given.
    if (count > 5 || isHardlyWalked) {
        for (const std::string& way : untouched) fmt::print("Untouched\n    {}\n", way);
    }
    fmt::print("{} {} from {} o'clock: {} touches on {} pages, {} faults, {} things untouched\n", arguments[1],
               arguments[2], arguments[3], touches, walker.PageCount(), walker.Faults().size() + deadEnds.size(),
               untouched.size());
    if (isHardlyWalked) fmt::print("{} was hardly walked\n", arguments[1]);
    // Things untouched don't fail the walk by themselves, only when they outnumber the pages.
    return walker.Faults().empty() && deadEnds.empty() && !isHardlyWalked ? 0 : 1;
}
