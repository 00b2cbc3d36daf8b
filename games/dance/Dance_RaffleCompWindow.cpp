/*
 * Shows one of four messages about the prize draw and passes the family's answer on to
 * Dance_RaffleComp. The mode given at construction picks a row of Layouts, which decides texts,
 * picture, footer and second button. Both buttons end in Closed, on which the owner takes the
 * window away; replies from the backend are not waited for.
 */
#include "games/dance/Dance_RaffleCompWindow.h"

#include <fmt/format.h>

#include <array>

#include "app/shell/GlobalSoundManager.h"
#include "engine/graphics/Pictures.h"

namespace App {

namespace {

using enum Dance_RaffleComp::WindowMode;

struct Layout {
    std::string_view Texts;
    const char* Picture;
    bool HasFooter;
    bool HasSecondary;
};
// Indexed by the value of WindowMode, so the rows must keep the order of that enum.
constexpr std::array Layouts{
    Layout{"CompIntro", "rewards/present-0", false, true}, Layout{"CompEntry", "rewards/medal-great", true, true},
    Layout{"CompFail", "icons/tooth", true, true}, Layout{"CompEnd", "icons/coin", false, false}};

}  // namespace

void Dance_RaffleCompWindow::OnCreated() {
    const Layout& layout = Layouts[static_cast<std::size_t>(mode)];
    // CompFail and "Body" give the key "_SpringRaffle_CompFail_Body".
    const auto text = [&layout](std::string_view part) {
        return Key(fmt::format("_SpringRaffle_{}_{}", layout.Texts, part));
    };
    Put<Image>(Fill(), Palette::Ink.WithAlpha(0.6f));
    Image& panel = PutPanel(*this, At(Anchor::Center, {0, 0}, {1100, 960}));
    panel.Put<Image>(At(Anchor::Top, {0, -30}, {220, 220}), GetPicture(layout.Picture)).KeepsAspect = true;
    panel.Put<Label>(At(Anchor::Top, {0, -260}, {980, 100}), text("Header"), Texts::Title).FitBetween(36, 64);
    panel.Put<Label>(At(Anchor::Top, {0, -370}, {940, 200}), text("Body"), Texts::Centered).FitBetween(28, 40);
    if (layout.HasFooter) {
        // Cut down to whole days, since year_month_day takes no time of day. It is written day
        // first: 5 March begins with 05/03.
        const std::chrono::year_month_day end(
            std::chrono::floor<std::chrono::days>(Dance_RaffleComp::Instance()->GetEnd()));
        const std::string date = fmt::format("{:02}/{:02}/{}", static_cast<unsigned>(end.day()),
                                             static_cast<unsigned>(end.month()), static_cast<int>(end.year()));
        panel.Put<Label>(At(Anchor::Top, {0, -575}, {940, 50}), text("Footer").With("%#DATE#%", date), Texts::Centered)
            .FitBetween(28, 32);
    }
    // Sits higher, at 180 instead of 100, when the second button needs the room below.
    PutButton(panel, At(Anchor::Bottom, {0, layout.HasSecondary ? 180.0f : 100.0f}, {640, 130}), text("MainButton"))
        .Clicked.Add(this, &Dance_RaffleCompWindow::Primary);
    if (!layout.HasSecondary) return;
    PutButton(panel, At(Anchor::Bottom, {0, 36}, {640, 110}), text("SecondaryButton").With(":", ":\n"), Palette::Mist)
        .Clicked.Add(this, &Dance_RaffleCompWindow::Secondary);
}

void Dance_RaffleCompWindow::Primary() {
    GlobalSoundManager::PlayButtonSound(true);
    Dance_RaffleComp& raffle = *Dance_RaffleComp::Instance();
    // After a failed dance the family has joined already; this keeps it in for the next try.
    if (mode == Intro || mode == CompFail) raffle.Join(true);
    if (mode == CompEntry) raffle.Enter();
    if (mode == CompEnd) raffle.CollectReward();
    Closed.Raise();
}

void Dance_RaffleCompWindow::Secondary() {
    GlobalSoundManager::PlayButtonSound(false);
    Dance_RaffleComp& raffle = *Dance_RaffleComp::Instance();
    // For CompEntry nothing is recorded here, so the draw is offered again after the next dance
    // that was brushed well.
    if (mode == Intro) raffle.Join(false);
    if (mode == CompFail) raffle.GiveUp();
    Closed.Raise();
}

}  // namespace App
