#pragma once

#include <array>
#include <optional>
#include <vector>

#include "games/minigames/MiniGame.h"
#include "games/minigames/Playground.h"
#include "games/minigames/map/SketchWalk.h"

namespace App {

// A ladybird with a pencil walks where the child brushes, and draws its way in the sides' colours.
// What a line closes in is painted, and becomes a little picture.
class MapGame_Logic final : public MiniGame {
public:
    static void Build(GameObject& root);

    explicit MapGame_Logic(Playground& ground) : MiniGame(UIKit::BrushingSpeed::Good), ground(ground) {}

    void OnStart() override;

protected:
    void Play(const Brushing& brushing) override;
    void Animate(float seconds) override;
    void Cheer() override;

private:
    using Node = SketchWalk::Node;

    Vector2 PlaceOf(Vector2 onGrid) const { return corner + onGrid * step; }
    void PutNodes();
    void PutGarden();
    void MoveGarden();
    void MoveLadybird(float seconds);
    // Stretches a line between two places of the grid.
    void Draw(SpriteRenderer& line, Vector2 from, Vector2 to) const;
    void OnNodeReached(Node from);
    void HelpOn(Direction side);
    void PaintFields();

    Playground& ground;
    Vector2 corner;  // of the grid, its first node
    float step = 0;
    float pointsPerNode = 0;
    std::optional<SketchWalk> walk;
    std::array<std::array<SpriteRenderer*, SketchWalk::GridWidth>, SketchWalk::GridWidth> nodes{};

    struct Visitor {
        SpriteRenderer* Picture;
        float Phase;
    };

    std::array<SpriteRenderer*, SideCount> flowers{};  // one grows while its side is brushed
    std::vector<Visitor> visitors;
    SpriteRenderer* rainbow = nullptr;  // behind the drawing
    SpriteRenderer* ladybird = nullptr;
    SpriteRenderer* newLine = nullptr;  // from the last node to the ladybird
    Direction heading = Direction::UP;
    bool isWalking = false;
    Direction wayOn = Direction::UP;  // from the edge
    int pointsOfHelp = 0;             // to be reached while it is shown
    std::vector<GameObject*> stamps;  // in closed fields
    float untilToken = 20;
    float time = 0;
    float stepsTime = 0;
};

void AddMapGame(AppScenes& app);

}  // namespace App
