#pragma once

#include <array>
#include <memory>
#include <vector>

#include "engine/audio/SoundClip.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/scene/Component.h"
#include "games/racing/RaceBooster.h"
#include "games/racing/RaceDrive.h"
#include "games/racing/RaceTrack.h"

namespace App {

class CarScript;
class ChunkInfoHolder;
class RaceHud;
class RaceTreasure;

// One race, of one child or of two, each with a brush, a car and half of the screen. It runs in the
// frame of all brushing games, whose clock lets the finish come in sight.
class RacingLogic final : public Component {
public:
    void OnStart() override;
    void OnFrame() override;
    void OnQuit() override { Quit(); }

    int GetCoins(int player) const { return players[player].Coins; }
    const RaceDrive& GetDrive(int player) const { return *players[player].Drive; }
    bool HasEnded() const { return hasEnded; }

private:
    struct Player {
        int Index = 0;
        std::unique_ptr<RaceDrive> Drive;
        std::unique_ptr<RaceBooster> Booster;
        std::vector<CarScript*> Cars;  // the same one, as each player sees it
        Engine::Camera* Camera = nullptr;
        SpriteRenderer* Magnet = nullptr;
        int Coins = 0;
        int ShoweredChunk = -1;    // in this boost
        float WaitingSeconds = 0;  // for the brush
    };

    void AddPlayer(int index);
    void AddCamera(Player& player);
    void AddMagnet(Player& player);
    void PlaceChunks();
    void AddFinish(float x);

    void Race(Player& player);
    void OnChunkEntered(const Player& player);
    void Boost(Player& player);
    void ShowPlayer(Player& player);
    static Vector2 Fidget(const Player& player);
    void LightFireworks();
    void Cheer();

    void Quit();
    void SendResult();
    void End();
    Task<> ShowResults();
    void ShowResult(int player, int place);

    int playerCount = 1;
    std::unique_ptr<RaceTrack> track;
    std::vector<Player> players;
    std::vector<ChunkInfoHolder*> chunks;  // that are there
    int nextChunk = 0;
    RaceTreasure* treasure = nullptr;
    std::vector<float> finishes;
    bool isFinishInSight = false;
    float untilFirework = 0;
    bool isResultSent = false;
    bool hasEnded = false;
    float cheerSeconds = 0;  // since the finish
    int resultsSeen = 0;
    bool asksAboutApp = false;  // once they have
    RaceHud* hud = nullptr;
    std::shared_ptr<const SoundClip> boostSound;
};

void BuildRace(GameObject& root);

}  // namespace App
