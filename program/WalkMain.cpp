#include <fmt/format.h>

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <string>

#include "app/shell/AppState.h"
#include "app/shell/Localization.h"
#include "engine/core/EnumName.h"
#include "engine/core/Waits.h"
#include "program/Editions.h"
#include "program/Rooms.h"
#include "sim/world/Walker.h"
#include "sim/world/World.h"

using namespace std::chrono_literals;

namespace {

constexpr int Height = 1920;
constexpr int MostTouches = 8000;
constexpr int MostFamilies = 100;  // one after the other, each with a fresh phone

// Or the number of all values.
template <typename Enum>
Enum Find(std::string_view name, auto count) {
    int value = 0;
    while (value < static_cast<int>(count) && Engine::EnumName(static_cast<Enum>(value)) != name) ++value;
    return static_cast<Enum>(value);
}

// It may have been sent on a journey, and most games want its motor to run.
Engine::Task<> KeepBrushAwake(Sim::SimBrush& brush) {
    while (true) {
        co_await Engine::Delay(20s);
        if (!brush.Announce() && !brush.IsConnected()) {
            brush.PutOnCharger();
            brush.TakeFromCharger();
        }
        if (!brush.Motor().IsRunning()) brush.Hand().SwitchOn();
    }
}

}  // namespace

// molarix-walk EDITION LANGUAGE WIDTH FOLDER [STATE]    touches everything in the app; see tools/walk
int main(int count, char** arguments) {
    if (count < 5) return 2;
    const auto* const edition = std::ranges::find(Editions, std::string_view(arguments[1]), &Edition::Name);
    const auto language = Find<App::ELanguage>(arguments[2], App::LanguageCount);
    if (edition == Editions.end() || static_cast<std::size_t>(language) == App::LanguageCount) return 2;
    const auto start = Find<App::AppState>(count > 5 ? arguments[5] : "", App::AppState::Count);
    const std::filesystem::path folder = arguments[4];
    std::filesystem::create_directories(folder);
    Sim::Walker walker(folder);
    int touches = 0;
    for (int family = 0; family < MostFamilies && touches < MostTouches; ++family) {
        const int width = std::atoi(arguments[3]);
        Sim::World world({.Edition = edition->Product,
                          .Rooms = Rooms(),
                          .Screen = {.Width = width / 2, .Height = Height / 2, .IsHidden = true}});
        world.Wait(1s);
        App::Localization::Instance()->SwitchLanguage(language);
        if (start != App::AppState::Count) world.Open(start);
        Engine::TaskScope bathroom;
        bathroom.Start(KeepBrushAwake(world.Brush()));
        touches += walker.Walk(world, MostTouches - touches);
        if (walker.Untouched().empty()) break;
    }
    for (const auto& [fault, way] : walker.Faults()) fmt::print("{}\n    {}\n", fault, way);
    const auto deadEnds = walker.DeadEnds();
    for (const std::string& way : deadEnds) fmt::print("No way back\n    {}\n", way);
    if (count > 5) {
        for (const std::string& way : walker.Untouched()) fmt::print("Untouched\n    {}\n", way);
    }
    fmt::print("{} {} {}: {} touches on {} pages, {} faults, {} things untouched\n", arguments[1], arguments[2],
               arguments[3], touches, walker.PageCount(), walker.Faults().size() + deadEnds.size(),
               walker.Untouched().size());
    return walker.Faults().empty() && deadEnds.empty() ? 0 : 1;
}
