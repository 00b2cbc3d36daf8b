#pragma once

#include <string>

#include "app/session/SideBars.h"
#include "engine/core/Task.h"

namespace App {

// What lies over a round: the way out, the time that is left, what has been collected, a bar for each
// side of the mouth, and one line of words to the child, which has a strip of its own.
//
//     hud = &canvas.Put<RoundHud>(Fill(), RoundHud::Look{.ValuePicture = "icons/star"});
//     hud->Say(Key("_BrushAlert_GoodBrush"), 2);
//
// BrushingRound lets it show time, sides and the countdown.
class RoundHud final : public Widget {
public:
    struct Look {
        std::string ValuePicture;  // none: nothing is collected
        bool HasRestart = false;
        bool HasSides = true;
        float WordsTop = 0;  // where words to the child hide nothing, from above; 0: right below the sides
    };

    explicit RoundHud(Look look) : look(std::move(look)) {}

    Event<> QuitWanted;
    Event<> RestartWanted;

    // Rounded up, so that 0:00 is the end.
    void ShowTime(float secondsLeft);
    void ShowValue(int value);
    void ShowSides(const std::array<float, SideCount>& seconds, float sideSeconds);
    void PointAt(Direction side) const;
    // Large, over everything; 0 hides it.
    void ShowNumber(int number) const;

    // For so many seconds, or until it is replaced. Without `replaces` it is dropped while another
    // timed line shows.
    void Say(Wording text, float seconds = 0, bool replaces = true);
    // The last seconds, one after the other, once nothing else is to be read there.
    void CountDown(int seconds) { Say(std::to_string(seconds), 0, false); }
    void Silence();
    bool IsSpeaking() const { return line->Object().IsActive(); }
    bool IsSaying(const Wording& text) const { return IsSpeaking() && words->GetText() == text.Text(); }

    // Once the round is over, only the way out stays.
    void ShowOnlyQuit() const;

    void OnCreated() override;

private:
    Task<> SilenceLater(float seconds);

    const Look look;
    Box* top = nullptr;
    Label* time = nullptr;
    Label* value = nullptr;
    SideBars* sides = nullptr;
    Image* line = nullptr;
    Label* words = nullptr;
    Label* number = nullptr;
    bool isTimed = false;
    int shownSeconds = -1;
    int shownValue = 0;
    TaskScope speaking;
};

}  // namespace App
