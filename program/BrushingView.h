#pragma once

#include <string>
#include <string_view>

#include "engine/core/Event.h"
#include "engine/core/Signal.h"
#include "engine/core/Task.h"
#include "sdk/facade/BrushSdkController.h"

// Shows in the terminal how somebody brushes: the readings of player 1's brush as they change,
// the session, and how it reaches the backend.
//
// A session begins when the brush is ready and ends when nobody has brushed for a while.
class BrushingView final : public Engine::Tracked {
public:
    explicit BrushingView(Molarix::Mobile::UIKit::BrushSdkController& sdk) : sdk(sdk) {}

    Engine::Task<> ShowBrushing();
    bool IsUploaded() const { return isUploaded; }  // the session of the last brushing

    // What the backend has answered to a request.
    void OnAnswered(const std::string& url, int status);

private:
    Engine::Task<> WaitForBrush();
    Engine::Task<> ShowSession();
    void ShowReadings();
    void Say(std::string_view line);

    Molarix::Mobile::UIKit::BrushSdkController& sdk;
    std::string readings;  // as they stand on the terminal's last line
    Engine::SteadyTime start = Engine::Loop::Current().Now();
    Engine::Signal<> upload;
    bool isUploaded = false;
};
