#pragma once

#include <array>

namespace App {

// What a hand does wrong: it brushes too fast, or presses too hard. A word is due once that has gone on
// for half a second. Who does both hears of them in turn.
class HandFaults {
public:
    enum Fault { TooFast, TooHard };

    bool Note(Fault fault, bool isSo, float seconds, bool maySpeak) {
        lasting[fault] = isSo ? lasting[fault] + seconds : 0;
        const bool isOthersTurn = lastSaid == fault && lasting[1 - fault] > Patience;
        if (!maySpeak || lasting[fault] <= Patience || isOthersTurn) return false;
        lastSaid = fault;
        return true;
    }
    bool IsFaultless() const { return lasting == std::array<float, 2>{}; }

private:
    static constexpr float Patience = 0.5f;

    std::array<float, 2> lasting{};
    Fault lastSaid = TooHard;
};

}  // namespace App
