#pragma once

#include "engine/core/Time.h"
#include "engine/ui/Look.h"
#include "games/minigames/mix/MixBars.h"

namespace Engine {
class DataFolder;
}

namespace App {

// For testers: how fast the glasses are filled and drunk, to be changed during the game.
class TestingBar final : public Widget {
public:
    explicit TestingBar(MixBars::Speeds& speeds) : speeds(speeds) {}

    void OnCreated() override;

private:
    void PutSpeed(float place, std::string_view name, float& speed);

    MixBars::Speeds& speeds;
};

// Adds a line to the table of the speeds that were tried.
void LogSession(DataFolder& data, WallTime time, const MixBars::Speeds& speeds);

}  // namespace App
