#pragma once

#include <array>
#include <optional>
#include <string>

#include "app/session/StayInMenu.h"
#include "engine/ui/Look.h"
#include "engine/ui/SameSize.h"
#include "sdk/facade/BrushValues.h"

namespace App {

using Molarix::Mobile::UIKit::MotorMode;

// Chooses how the motor of player 1's brush runs. In the settings a tap is enough, and the page
// follows what is changed on the brush itself; at the first run the choice is confirmed.
//
// It needs a place 840 wide and 1100 high.
class ETB_ModeSelect final : public Widget {
public:
    enum class DisplayMode { FIRSTRUN, SETTINGSMENU };

    explicit ETB_ModeSelect(DisplayMode mode = DisplayMode::SETTINGSMENU) : mode(mode) {}

    // Over everything else on that page's canvas; it is gone once it is answered.
    static GameObject& ShowFirstRun(Ground page);

    void OnCreated() override;
    void OnEnabled() override { stay.emplace(); }
    void OnFrame() override;
    void OnDisabled() override { stay.reset(); }

private:
    struct Card {
        MotorMode Mode{};
        Image* Ground = nullptr;
    };

    void PutCard(Card& card, MotorMode of, float side, const char* icon, Wording label, Wording caption);
    void Select(MotorMode chosen);
    void Apply();
    void FollowBrush();
    void ShowBrush();

    const DisplayMode mode;
    std::optional<StayInMenu> stay;  // who chooses a mode tries it
    std::optional<MotorMode> selected;
    std::optional<float> choiceAge;  // in seconds, while the brush has yet to follow
    std::array<Card, 2> cards;
    SameSize names;
    SameSize captions;
    Label* intro = nullptr;
    Label* question = nullptr;
    Label* details = nullptr;
};

// Whether player 1 has a brush at hand that has a motor.
bool CanSetUpBrush();
// Why not: there is no brush, or it has no motor.
Wording GetSetUpObstacle();

// Whether somebody who presses too hard is warned; on every page that can switch it.
void PutFeedbackSwitch(Ground ground, float top);
const char* LabelOf(MotorMode mode);

}  // namespace App
