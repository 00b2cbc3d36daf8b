#pragma once

#include <optional>
#include <vector>

#include "app/shell/Namespace.h"
#include "engine/ui/TouchArea.h"

namespace Engine {
class Label;
}

namespace App {

// A drum of times to brush, from two to four minutes. It follows the finger, runs on a little and
// comes to rest on one of them, or turns to the one that is tapped.
//
//     UITimeScroller& drum = page.Put<UITimeScroller>(At(Anchor::Center, {}, {400, 500}));
//     …
//     Chronos::Relativify(drum.RetrieveValue());
class UITimeScroller final : public TouchArea {
public:
    static constexpr int StartValue = 120;  // seconds
    static constexpr int ValueToIncrementBy = 30;
    static constexpr int TotalSides = 5;

    // Seconds.
    int RetrieveValue() const { return StartValue + ValueToIncrementBy * GetSide(); }

    void OnCreated() override;
    void OnEnabled() override;  // shows the time that is in force
    void OnFrame() override;

private:
    static constexpr float AngleStep = 45;  // degrees from one side to the next

    int GetSide() const;
    void Grasp(const Finger&);
    void Turn(const Finger& finger);
    void LetGo(const Finger&) { isHeld = false; }
    void Show();

    std::vector<Label*> sides;
    float angle = 0;
    float speed = 0;  // degrees in a second
    bool isHeld = false;
    std::optional<int> picked;  // by a tap
    int shownSide = -1;
};

}  // namespace App
