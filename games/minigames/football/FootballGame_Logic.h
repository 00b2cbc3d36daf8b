#pragma once

#include <optional>
#include <vector>

#include "games/minigames/MiniGame.h"
#include "games/minigames/Playground.h"
#include "games/minigames/football/FootballMatch.h"

namespace App {

class PlayerCharacterController;
class Scoreboard;

// A penalty every ten seconds. Who brushes the side on the scoreboard long enough scores.
class FootballGame_Logic final : public MiniGame {
public:
    static void Build(GameObject& root);

    explicit FootballGame_Logic(Playground& ground) : ground(ground) {}

    void OnStart() override;

protected:
    void OnSessionStarted() override { Ask(); }
    void Play(const Brushing& brushing) override;
    void Animate(float seconds) override;
    void Cheer() override;

private:
    // The way of ball and keeper in the second of a shot.
    struct Shot {
        float Points = 0;  // none: the keeper has it
        Vector2 Target;
        Vector2 KeeperEnd;
        float Seconds = 0;
        bool HasArrived = false;
    };

    void PutSky();
    void PutStadium();
    void ShowStadium(float seconds);
    void Ask();
    void Shoot();
    void MoveShot(float seconds);
    void Judge();

    Playground& ground;
    std::optional<FootballMatch> match;
    std::optional<Shot> shot;
    Scoreboard* board = nullptr;
    PlayerCharacterController* kicker = nullptr;
    PlayerCharacterController* keeper = nullptr;
    SpriteRenderer* ball = nullptr;
    std::vector<GameObject*> clouds;
    SpriteRenderer* stands = nullptr;
    SpriteRenderer* field = nullptr;
    std::vector<SpriteRenderer*> lamps;
    ParticleSystem* song = nullptr;  // of the fans, at the end
    float untilFlash = 0;            // of somebody's camera
    int goalCount = 0;
    bool isBrushing = false;
    float bounceOfStands = 0;
    float bounce = 0;  // of the ball, while the kicker waits
};

void AddFootballGame(AppScenes& app);

}  // namespace App
