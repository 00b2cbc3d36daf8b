#pragma once

#include <array>
#include <optional>
#include <string_view>
#include <vector>

#include "games/minigames/MiniGame.h"
#include "games/minigames/Playground.h"
#include "games/minigames/runner/RunnerTrack.h"

namespace App {

// A child runs over planks above the water. The side being brushed is its lane; how fast it runs
// depends on the hand.
class Runner_Logic final : public MiniGame {
public:
    static void Build(GameObject& root);

    explicit Runner_Logic(Playground& ground) : MiniGame(UIKit::BrushingSpeed::Slow), ground(ground) {}

    void OnStart() override;

protected:
    void Play(const Brushing& brushing) override;
    void Animate(float seconds) override;
    void Cheer() override;

private:
    enum class Gait { Stand, Walk, Run };
    // What is seen of a tile; the same pictures serve again and again.
    struct Plank {
        SpriteRenderer* Floor;
        SpriteRenderer* Edge;
        SpriteRenderer* Thing;
        SpriteRenderer* Lanterns;  // at the edge
        bool IsGrey = false;
    };
    using PlankRow = std::array<Plank, SideCount>;

    void PutWater();
    void PutPlanks();
    void LayRow();
    void MovePlanks();
    float LaneX(int lane) const;
    float RowY(float row) const;
    void BuildBridges();
    void ChangeLane(int lane);
    void HelpAround(bool isBlocked);
    std::string_view GetMove() const;
    void ScrollToken(float rows);
    void PointAtToken() const;

    Playground& ground;
    Rect area;
    float tileSize = 0;
    float pointsPerRow = 0;
    std::optional<RunnerTrack> track;
    std::vector<PlankRow> planks;
    GameObject* water = nullptr;
    std::vector<SpriteRenderer*> waves;  // all of it
    ParticleSystem* lights = nullptr;    // rise from the path at the end

    GameObject* runner = nullptr;  // at its feet
    SpriteRenderer* body = nullptr;
    SpriteRenderer* buoy = nullptr;
    Gait gait = Gait::Stand;
    int lane = 1;
    float place = 0;  // on the track, in rows
    float sinceChange = 1;
    bool isBlocked = false;
    std::optional<int> closedLane;  // that the runner has left, or has to leave
    std::ptrdiff_t sidesDone = 0;
    float time = 0;

    SpriteRenderer* token = nullptr;
    float untilToken = 20;
};

void AddRunnerGame(AppScenes& app);

}  // namespace App
