#pragma once

#include "app/shell/CorporateColors.h"
#include "engine/ui/Look.h"

namespace App {

// How a switch says what it is.
struct SlideToggleLook {
    Wording OnText = Key("_GenericText_On");
    Wording OffText = Key("_GenericText_Off");
    Color OnColour = CorporateColors::brivonBlue;
    Color OffColour = CorporateColors::molarixLightGrey;
};

// A switch with its state written beside the knob.
//
//     PutSlideToggle(row, At(Anchor::Right, {}, {260, 96}), isOn).Changed.Add(this, &Page::SwitchSound);
Toggle& PutSlideToggle(Ground ground, const Place& at, bool isOn, SlideToggleLook look = {});

}  // namespace App
