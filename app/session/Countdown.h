#pragma once

#include <optional>

namespace App {

// Counts whole seconds down to 1, one number a second, and is complete a second later.
class Countdown {
public:
    void Start(float seconds);
    // Completes it at once.
    void Finish();
    void Cancel() { *this = {}; }

    bool IsActive() const { return isActive; }
    bool IsComplete() const { return isComplete; }

    // The number that is to be shown from now on, if it changes with this step.
    std::optional<int> Step(float seconds);

private:
    float secondsLeft = 0;
    int shown = 0;  // 0 before the first number
    bool isActive = false;
    bool isComplete = false;
};

}  // namespace App
