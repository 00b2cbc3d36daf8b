/*
 * Lets testers set the drain and fill speeds of the mix game with sliders, and keeps a table of
 * the speeds tried. Each slider writes through a reference straight into the speeds it was given,
 * so those must outlive the bar. LogSession works without the bar: it reads the table, adds a
 * numbered row and writes the whole back.
 */
#include "games/minigames/mix/TestingBar.h"

#include <fmt/chrono.h>
#include <fmt/format.h>

#include <string>

#include "app/shell/TimeTexts.h"
#include "engine/core/Text.h"
#include "engine/storage/DataFolder.h"

namespace App {

namespace {

constexpr float HighestSpeed = 5;
constexpr const char* Table = "Logs/TreasureGame_SpeedTest_Logs.csv";

}  // namespace

void TestingBar::OnCreated() {
    PutPanel(*this, Fill());
    PutSpeed(0.5f, "DRAIN", speeds.Drain);
    PutSpeed(0, "FILL", speeds.Fill);
}

void TestingBar::PutSpeed(float place, std::string_view name, float& speed) {
    Box& row = Put<Box>(Part({{0, place}, {1, 0.5f}}, {.Left = 30, .Bottom = 12, .Right = 30, .Top = 12}));
    const auto describe = [name](float value) { return fmt::format("{} {:.2f}", name, value); };
    Label& text = row.Put<Label>(Part({{0, 0}, {0.35f, 1}}), describe(speed), Texts::Small);
    Slider& slider = PutSlider(row, Part({{0.35f, 0}, {0.65f, 1}}), {.High = HighestSpeed}, speed);
    // The handler holds only a view of the name, so the name must live as long as the slider, as a
    // literal does.
    slider.Changed.Add(&text, [&text, &speed, describe](float value) {
        speed = value;
        text.SetText(describe(value));
    });
}

void LogSession(DataFolder& data, WallTime time, const MixBars::Speeds& speeds) {
    std::string rows = data.Exists(Table) ? data.ReadText(Table) : "";
    if (rows.empty()) rows = "SESSION ID,TIMESTAMP,DRAIN SPEED,FILL SPEED\n";
    // The last line is that of the last session, or of the headers.
    const std::string_view last = Split(Trim(rows), '\n').back();
    // The headers don't start with a number, so -1 + 1 gives 0, while a last row 7 gives 8. This
    // is read before rows grows, since last is only a view.
    const int id = ToNumber<int>(Split(last, ',').front()).value_or(-1) + 1;
    rows += fmt::format("{},{:%Y-%m-%d %H:%M:%S},{},{}\n", id, ToCalendar(time), speeds.Drain, speeds.Fill);
    data.Write(Table, rows);
}

}  // namespace App
