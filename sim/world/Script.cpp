/*
 * Runs an app in a simulated world by lines of text. Run splits off the first word, finds it in
 * Commands and passes the rest to that entry, which takes its arguments apart with TakeWord and
 * TakeLastWord and acts on the world. What can't be read or doesn't happen in time ends in an
 * exception. The options, the folder and an offered update belong to the script and outlive a
 * restart; the world, the added brushes and a running measurement don't.
 */
#include "sim/world/Script.h"

#include <fmt/format.h>

#include <algorithm>
#include <chrono>
#include <cstdlib>
#include <stdexcept>
#include <vector>

#include "app/shell/Localization.h"
#include "engine/core/EnumName.h"
#include "engine/core/Loop.h"
#include "engine/core/Text.h"
#include "engine/storage/Files.h"
#include "sim/world/NewFirmware.h"
#include "sim/world/Toddler.h"

namespace Sim {

namespace {

using Engine::Bitmap;
using Engine::Vector2;

constexpr int FilmColumns = 6;

// Takes "100" from "100 200" and leaves "200". Without a space, find gives npos, which min turns
// into the length: the whole text is the word and nothing is left.
std::string_view TakeWord(std::string_view& rest) {
    const std::size_t end = std::min(rest.find(' '), rest.size());
    const std::string_view word = rest.substr(0, end);
    rest = Engine::Trim(rest.substr(end));
    return word;
}

std::string_view TakeLastWord(std::string_view& rest) {
    // Without a space, npos + 1 wraps round to 0, so a single word is taken whole.
    const std::size_t start = rest.rfind(' ') + 1;
    const std::string_view word = rest.substr(start);
    rest = Engine::Trim(rest.substr(0, start));
    return word;
}

float ToNumber(std::string_view word) {
    // A copy, because strtof needs a closing zero, which a view into a longer line doesn't have.
    const std::string text(word);
    char* end = nullptr;
    const float number = std::strtof(text.c_str(), &end);
    // The number must fill the word: "12" passes, while "12px" stops at the p and is refused.
    if (text.empty() || *end != '\0') throw std::runtime_error("\"" + text + "\" is no number");
    return number;
}

Duration ToDuration(std::string_view seconds) {
    return std::chrono::duration_cast<Duration>(std::chrono::duration<float>(ToNumber(seconds)));
}

// By its name, whatever the case.
template <typename Enum>
Enum ToEnum(std::string_view word) {
    // Only values from 0 to 31 are tried, so an enumerator beyond them can't be named in a script.
    // Gaps, whose name is empty, are passed over.
    for (int value = 0; value < 32; ++value) {
        const std::string name(Engine::EnumName(static_cast<Enum>(value)));
        if (!name.empty() && Engine::ToLower(name) == Engine::ToLower(word)) return static_cast<Enum>(value);
    }
    throw std::runtime_error("There is no \"" + std::string(word) + "\"");
}

// Copies row by row without checking bounds; the sheet must have room for the whole picture at
// that place.
void PutInto(Bitmap& sheet, const Bitmap& picture, int left, int bottom) {
    for (int y = 0; y < picture.Height(); ++y) {
        std::copy_n(picture.Row(y), picture.Width(), sheet.Row(bottom + y) + left);
    }
}

}  // namespace

const char* const Script::Help = R"(go STATE                 changes the app's state: MainMenu, Game1…
size WIDTH HEIGHT        another screen
language CODE            de, ja, debug…
tap TEXT                 also by the name of an object; tap 100 200: by pixels from the lower left
hold TEXT SECONDS
drag TEXT X Y            by that many pixels
type TEXT
key NAME                 back, enter…
wait SECONDS
see TEXT                 waits for it, and fails when it doesn't come
gone TEXT                waits until it has gone, and fails when it stays
brush PLAYER             lets the player's brush connect
brush PLAYER SIDE SECONDS
another MODEL            one more brush, awake nearby: Petrel, Plover…; the first of them is brush 3
reach BRUSH DBM          how well it is heard: -50 beside the phone, -105 not at all
battery BRUSH PERCENT
button BRUSH             presses it: its motor starts or rests
lose BRUSH               its link breaks off
interrupt BRUSH          leaves it in the middle of an update
has PLAYER BRUSH         waits until the player has that brush, and fails when it is another
bluetooth STATE          on, off, blocked by a switch, or forbidden to the app
update                   a newer firmware for the first brush, from the next restart on
leave SECONDS            another app lies in front for that long
picture FILE.png
film FILE.png COUNT SECONDS   that many pictures, at that distance, on one sheet
speed                    draws every frame until the next speed, which says how long they took
speed SECONDS            likewise, for that long
texts                    says what is to be read
faults                   says what looks wrong
toddler SECONDS SEED     lets one tap, drag and press Back
restart [PRODUCT]        closes the app and starts it again, or another edition: Molarix Adults
)";

// Nested in Script so that the entries may use its private members. Run is a plain function
// pointer, so an entry can't capture anything and gets the script handed in.
struct Script::Command {
    std::string_view Name;
    void (*Run)(Script& script, std::string_view rest);
};

const Script::Command Script::Commands[] = {
    {"go", [](Script& script, std::string_view rest) { script.world->Open(ToEnum<App::AppState>(rest)); }},
    {"size",
     [](Script& script, std::string_view rest) {
         // Taken in a statement of its own, because TakeWord shortens rest and the height must be
         // read afterwards.
         const int width = static_cast<int>(ToNumber(TakeWord(rest)));
         script.world->Runtime.Screen.Resize(width, static_cast<int>(ToNumber(rest)));
         script.world->Wait(100ms);
     }},
    {"language",
     [](Script& script, std::string_view rest) {
         // The app may have just started and have no Localization yet.
         script.world->Runtime.Loop.RunUntil([] { return App::Localization::Instance() != nullptr; });
         App::Localization::Instance()->SwitchLanguage(ToEnum<App::ELanguage>(rest));
         script.world->Wait(100ms);
     }},
    {"tap",
     [](Script& script, std::string_view rest) {
         // A point has nothing but digits and spaces, and at least one space: "100 200" is one,
         // while "7" and "Level 2" are looked up as texts.
         const bool isPoint = rest.find_first_not_of("0123456789 ") == rest.npos && rest.contains(' ');
         if (!isPoint) return script.world->Visitor.Tap(rest);
         const float x = ToNumber(TakeWord(rest));
         script.world->Visitor.TapAt({x, ToNumber(rest)});
     }},
    {"hold",
     [](Script& script, std::string_view rest) {
         // Numbers are taken from the end, since the text before them may contain spaces.
         const Duration time = ToDuration(TakeLastWord(rest));
         script.world->Visitor.Hold(rest, time);
     }},
    {"drag",
     [](Script& script, std::string_view rest) {
         // From the end y comes first: "Big tooth 10 -20" gives -20, then 10, and leaves "Big
         // tooth".
         const float y = ToNumber(TakeLastWord(rest));
         const float x = ToNumber(TakeLastWord(rest));
         script.world->Visitor.Drag(rest, {x, y});
     }},
    {"type", [](Script& script, std::string_view rest) { script.world->Visitor.Type(std::string(rest)); }},
    {"key", [](Script& script, std::string_view rest) { script.world->Visitor.Press(ToEnum<Engine::KeyCode>(rest)); }},
    {"wait", [](Script& script, std::string_view rest) { script.world->Wait(ToDuration(rest)); }},
    {"see", [](Script& script, std::string_view rest) { script.world->Visitor.WaitFor(rest, 30s); }},
    {"gone",
     [](Script& script, std::string_view rest) {
         const auto hasGone = [&] { return !script.world->Visitor.Sees(rest); };
         if (!script.world->Runtime.Loop.RunUntil(hasGone, 30s)) throw std::runtime_error("It is still there");
     }},
    {"brush",
     [](Script& script, std::string_view rest) {
         const int player = static_cast<int>(ToNumber(TakeWord(rest)));
         if (rest.empty()) return script.world->TakeBrush(player);
         const Direction side = ToEnum<Direction>(TakeWord(rest));
         const Duration time = ToDuration(rest);
         script.world->Brush(player).Hand().SwitchOn().Brush(side, time);
         // Waits as long as the stroke lasts, so the next line of the script finds it done.
         script.world->Wait(time);
     }},
    {"another",
     [](Script& script, std::string_view rest) {
         // Only the address is kept. The brush belongs to the world, so Restart empties this list
         // before the world goes.
         script.moreBrushes.push_back(&script.world->Nearby.AddBrush({.Model = ToEnum<Model>(rest)}));
     }},
    {"reach",
     [](Script& script, std::string_view rest) {
         SimBrush& brush = script.Brush(TakeWord(rest));
         brush.Rssi = static_cast<int>(ToNumber(rest));
     }},
    {"battery",
     [](Script& script, std::string_view rest) {
         SimBrush& brush = script.Brush(TakeWord(rest));
         // A script counts in percent, the battery in parts of one: 80 becomes 0.8.
         brush.Battery().SetCharge(ToNumber(rest) / 100);
     }},
    {"button", [](Script& script, std::string_view rest) { script.Brush(rest).PressButton(); }},
    {"lose", [](Script& script, std::string_view rest) { script.Brush(rest).HangUp(); }},
    {"interrupt", [](Script& script, std::string_view rest) { script.Brush(rest).StartBootloader(); }},
    {"has", [](Script& script, std::string_view rest) { script.ExpectBrush(rest); }},
    {"bluetooth", [](Script& script, std::string_view rest) { script.SetBluetooth(rest); }},
    {"update", [](Script& script, std::string_view) { script.isUpdateOffered = true; }},
    {"leave",
     [](Script& script, std::string_view rest) {
         script.world->Runtime.Phone.SetPaused(true);
         script.world->Wait(ToDuration(rest));
         script.world->Runtime.Phone.SetFocus(true);
     }},
    {"picture", [](Script& script, std::string_view rest) { script.world->SavePicture(rest); }},
    {"film", [](Script& script, std::string_view rest) { script.Film(rest); }},
    {"speed", [](Script& script, std::string_view rest) { script.MeasureFrames(rest); }},
    {"texts",
     [](Script& script, std::string_view) {
         for (const std::string& text : script.world->Visitor.Texts()) fmt::print("{}\n", text);
     }},
    {"faults",
     [](Script&, std::string_view) {
         for (const std::string& fault : Engine::FindFaults()) fmt::print("{}\n", fault);
     }},
    {"toddler",
     [](Script& script, std::string_view rest) {
         const Duration time = ToDuration(TakeWord(rest));
         Toddler(*script.world, static_cast<std::uint64_t>(ToNumber(rest))).Play(time);
     }},
    {"restart", [](Script& script, std::string_view rest) { script.Restart(rest); }},
};

// The world gets a copy of the options, and Restart builds the next one from the same set. With
// the folder owned by the script, the app finds its files again after a restart.
Script::Script(WorldOptions given) : options(std::move(given)) {
    options.Folder = folder.Path();
    world = std::make_unique<World>(options);
}

void Script::Run(std::string_view line) {
    std::string_view rest = Engine::Trim(line);
    // Empty lines and those that begin with # do nothing.
    if (rest.empty() || rest.starts_with('#')) return;
    const std::string_view name = TakeWord(rest);
    const auto* const command = std::ranges::find(Commands, name, &Command::Name);
    if (command == std::end(Commands)) throw std::runtime_error("No such command: " + std::string(name));
    command->Run(*this, rest);
}

SimBrush& Script::Brush(std::string_view number) {
    const auto index = static_cast<std::size_t>(ToNumber(number));
    if (index == 1 || index == 2) return world->Brush(static_cast<int>(index));
    // Numbers from 3 on count through the added brushes: 3 is the first in the list, 4 the second.
    // 0 is refused here too.
    if (index < 3 || index - 3 >= moreBrushes.size()) throw std::runtime_error("There is no such brush");
    return *moreBrushes[index - 3];
}

void Script::ExpectBrush(std::string_view rest) {
    const int player = static_cast<int>(ToNumber(TakeWord(rest)));
    const std::string& serial = Brush(rest).GetSerialNumber();
    // Waits for any brush at all. If the player then has the wrong one, the command fails at once
    // instead of hoping for a change.
    const auto isThere = [&] { return !world->Sdk.GetSerial(player).empty(); };
    if (!world->Runtime.Loop.RunUntil(isThere, 1min)) throw std::runtime_error("The player has no brush");
    if (world->Sdk.GetSerial(player) != serial) throw std::runtime_error("The player has another brush");
}

void Script::SetBluetooth(std::string_view state) {
    SimCentral& phone = world->Nearby;
    // Checked before anything is changed, so a misspelt state leaves the phone as it was.
    if (state != "on" && state != "off" && state != "blocked" && state != "forbidden") {
        throw std::runtime_error("Bluetooth is on, off, blocked or forbidden");
    }
    // Both are set each time, which lifts what an earlier state left behind: "on" after "blocked"
    // also removes the block. They come before the switch, so the phone is free when it is turned
    // on.
    phone.SetBlocked(state == "blocked");
    phone.SetAllowed(state != "forbidden");
    state == "on" ? phone.SwitchOn() : phone.SwitchOff();
}

void Script::Restart(std::string_view edition) {
    // Without a product the last edition stays, even one chosen by an earlier restart.
    if (!edition.empty()) options.Edition = edition;
    // The measurement refers to the world's runtime and the list points to its brushes, so both go
    // before the world does.
    frames.reset();
    moreBrushes.clear();
    // Read while the old world still exists, so the new one goes on at the same time of day.
    options.Loop.Start = world->Runtime.Loop.UtcNow();
    // The old world has to be gone before the next is built, because both work in the same folder.
    world.reset();
    world = std::make_unique<World>(options);
    // Repeated at each restart, since the new world's resources don't have the mount of the one
    // before.
    if (isUpdateOffered) OfferNewFirmware(*world);
}

void Script::Film(std::string_view rest) {
    // Step and count are taken from the end; what is left in rest is the file's name.
    const Duration step = ToDuration(TakeLastWord(rest));
    const int count = std::max(1, static_cast<int>(ToNumber(TakeLastWord(rest))));
    const Vector2 size = world->Runtime.Screen.Size();
    const auto width = static_cast<int>(size.X);
    const auto height = static_cast<int>(size.Y);
    // Rounds up: 8 pictures need (8 + 5) / 6 = 2 rows. With fewer than six, the sheet is only as
    // wide as their number.
    const int rows = (count + FilmColumns - 1) / FilmColumns;
    Bitmap sheet(std::min(count, FilmColumns) * width, rows * height);
    for (int i = 0; i < count; ++i) {
        // No wait before the first picture, so 8 pictures cover 7 steps of time.
        if (i > 0) world->Wait(step);
        // Rows are counted from the bottom, but the film reads from the top. Of 8 pictures, number
        // 0 goes to row 1 and number 7 to column 1 of row 0.
        PutInto(sheet, world->Runtime.Stage.TakePicture(), i % FilmColumns * width,
                (rows - 1 - i / FilmColumns) * height);
    }
    Engine::WriteFile(rest, Engine::EncodePng(sheet));
}

void Script::MeasureFrames(std::string_view seconds) {
    // With a time, a new measurement replaces one that may be running, and is reported below as
    // soon as the time is over. Without one, the command ends a running measurement or else begins
    // one.
    if (!seconds.empty()) {
        frames.emplace(world->Runtime);
        world->Wait(ToDuration(seconds));
    }
    if (frames) {
        fmt::print("{}", frames->Report());
        frames.reset();
    } else {
        frames.emplace(world->Runtime);
    }
}

}  // namespace Sim
