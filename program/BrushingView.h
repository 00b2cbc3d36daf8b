#pragma once

#include <unistd.h>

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
    explicit BrushingView(Molarix::Mobile::UIKit::BrushSdkController& sdk)
        : sdk(sdk), isWatched(isatty(STDOUT_FILENO)) {}

    Engine::Task<> ShowBrushing();
    bool IsUploaded() const { return isUploaded; }  // the session of the last brushing

    void OnRequestEnded(const std::string& url, const std::string& outcome);

private:
    Engine::Task<> WaitForBrush();
    Engine::Task<> ShowSession();
    void ShowReadings();
    void Say(std::string_view text);
    void Write(std::string_view text) const;

    Molarix::Mobile::UIKit::BrushSdkController& sdk;
    const bool isWatched;  // by somebody at a terminal, not by a file
    std::string readings;  // that were shown last
    Engine::SteadyTime start = Engine::Loop::Current().Now();
    Engine::Signal<> upload;
    bool isUploaded = false;
};
