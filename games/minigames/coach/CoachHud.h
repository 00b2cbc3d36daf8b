#pragma once

#include <deque>

#include "engine/ui/Look.h"
#include "games/minigames/coach/CoachResults.h"

namespace App {

// What the coach shows around the mouth: the time, a friend who speaks, and a few buttons.
class CoachHud final : public Widget {
public:
    // Before the lesson a single number; later the time that is left.
    void ShowCountdown(int seconds, float share);
    void ShowTime(float secondsLeft, float share, bool isOnTheWay);

    // The friend says something; it goes by itself, or as soon as it has been read and something else waits.
    void Say(Wording text, bool isPraise);
    void ShowFriend(std::size_t index);
    // It brushes along with the child, and jumps until the child does.
    void MoveFriend(bool isBrushing);
    void ShowFlip(bool leadsToFront);
    void ExplainFlip();

    CoachResults& GetResults() const { return *results; }
    void ShowLesson(bool show) { lesson->Object().SetActive(show); }

    Event<> QuitPressed;
    Event<> FlipPressed;

    void OnCreated() override;
    void OnFrame() override;

private:
    struct Saying {
        Wording Text;
        bool IsPraise;
    };

    void ShowNext();
    void PutClock();
    void PutFriend();
    void PutButtons();
    void ToggleSound();

    Box* lesson = nullptr;
    Image* ring = nullptr;
    Label* clock = nullptr;
    Image* face = nullptr;
    float friendsSeconds = 0;  // of brushing, or of waiting
    bool isFriendBrushing = false;
    Image* bubble = nullptr;
    Label* words = nullptr;
    float wordSeconds = 0;  // until they go
    float saidSeconds = 0;  // for how long they have been there
    std::deque<Saying> waiting;
    Image* flip = nullptr;
    Image* sound = nullptr;
    CoachResults* results = nullptr;
};

}  // namespace App
