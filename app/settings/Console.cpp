/*
 * Shows the newest log entries in a window above the pages. Take stores each entry and sets
 * hasChanged, as do the controls for clearing and collapsing, and OnFrame then redraws once,
 * however many entries came in that frame. Show creates or destroys the single instance.
 */
#include "app/settings/Console.h"

#include "app/shell/AppCanvas.h"
#include "app/shell/LogRecord.h"
#include "engine/scene/Scene.h"

namespace App {

namespace {

constexpr std::size_t MostEntries = 200;
constexpr std::size_t RowCount = 14;
constexpr float RowHeight = 34;
constexpr float TitleHeight = 60;
constexpr float ButtonHeight = 80;

Color ColorOf(LogLevel level) {
    if (level == LogLevel::Error) return Color::Rgb(0xff0000);
    if (level == LogLevel::Warning) return Color::Rgb(0xffeb04);
    return Colors::White;
}

}  // namespace

// Asking for the state it is already in changes nothing. Hiding the window does not stop the
// recording.
void Console::Show(Scene& scene, bool show) {
    if (!show && Instance() != nullptr) Instance()->Object().Destroy();
    if (!show || Instance() != nullptr) return;
    LogRecord::Current().SetRecording(true);
    scene.Build(nullptr, [](GameObject& root) { root.Add<Console>(); });
}

void Console::OnFirstCreated() {
    Object().Name = "Console";
    // With 14 rows this makes 60 + 476 + 80 + 30 = 646.
    constexpr float height = TitleHeight + RowCount * RowHeight + ButtonHeight + 30;
    Image& window =
        AddCanvas(Object(), Cover::Loader)
            .Put<Image>(Along(Anchor::Bottom, height, 20), Shapes::Rounded(20), Colors::Black.WithAlpha(0.8f));
    // Lets touches through to the page below. The title, button and check box take their own.
    window.CatchesTouches = false;
    TouchArea& title = window.Put<TouchArea>(Along(Anchor::Top, TitleHeight));
    title.Put<Label>(Fill(), "Console", Texts::Centered, Palette::Paper);
    title.Dragged.Add(this, [&title, &window](const Finger& finger) {
        window.GetBox().SetPosition(window.GetBox().GetPosition() + title.WayOf(finger));
    });
    Box& lines = window.Put<Box>(Fill({.Left = 20, .Right = 20, .Top = TitleHeight}));
    // Rows are made from the top down, so the last in the list is the lowest on the screen.
    for (Place at = Along(Anchor::Top, RowHeight); rows.size() < RowCount; at.Position.Y -= RowHeight) {
        Label& row = lines.Put<Label>(at, Wording(), TextStyle{.Size = 24});
        row.FitBetween(24, 24);
        row.Shorten();
        rows.push_back(&row);
    }
    Box& buttons = window.Put<Box>(Along(Anchor::Bottom, ButtonHeight, 10));
    PutButton(buttons, Part({{0, 0}, {0.4f, 1}}), "Clear", Palette::Plum).Clicked.Add(this, [this] {
        entries.clear();
        hasChanged = true;
    });
    Image& plate = buttons.Put<Image>(Part({{0.45f, 0}, {0.55f, 1}}), Shapes::Rounded(20), Palette::Paper);
    PutCheckBox(plate, Fill(10), "Collapse").Changed.Add(this, [this](bool collapse) {
        collapses = collapse;
        hasChanged = true;
    });
    LogRecord::Current().Recorded.Add(this, &Console::Take);
}

void Console::Take(LogLevel level, const std::string& text) {
    // Drops the oldest at 200, so that a long session does not fill the memory.
    if (entries.size() == MostEntries) entries.pop_front();
    entries.push_back({level, text});
    hasChanged = true;
}

void Console::OnFrame() {
    if (std::exchange(hasChanged, false)) ShowEntries();
}

void Console::ShowEntries() {
    // Goes backwards through rows and entries together, which puts the newest at the bottom. The
    // index is tested before it is lowered, so an empty list never enters the loop.
    auto row = rows.rbegin();
    for (std::size_t i = entries.size(); i-- > 0 && row != rows.rend();) {
        // Of A, B, B, B this keeps A and the first B. The very first entry has none before it to
        // compare with.
        if (collapses && i > 0 && entries[i].Text == entries[i - 1].Text) continue;
        (*row)->SetText(entries[i].Text);
        (*row)->Tint = ColorOf(entries[i].Level);
        ++row;
    }
    // Empties the rows left over, which may still show text from before a clear or collapse.
    for (; row != rows.rend(); ++row) (*row)->SetText(Wording());
}

}  // namespace App
