#pragma once

#include <optional>
#include <vector>

#include "engine/audio/SoundClip.h"
#include "games/dance/Dance_BrusherProfile.h"
#include "games/dance/Dance_ChoreographerScript.h"
#include "games/dance/Dance_Curtain.h"
#include "games/dance/Dance_LogicSystem.h"
#include "games/frame/BrushingRound.h"

namespace App {

class Dance_BackGroundManager;
class Dance_Dancer;
class Dance_GameUIManager;

// One dance, of one child or of two: the arrow shows a side, whoever brushes it dances well, and
// onlookers dance along.
class Dance_GameSessionManager final : public BrushingRound {
public:
    Dance_GameSessionManager();

    void OnStart() override;

    Direction GetShownSide() const { return choreographer->GetCurrentDirection(); }
    const Dance_LogicSystem& GetLogic(int player) const { return players[static_cast<std::size_t>(player - 1)].Logic; }

private:
    struct Player {
        Dance_BrusherProfile* Child = nullptr;
        Dance_Dancer* Dancer = nullptr;
        Dance_LogicSystem Logic;
        std::vector<Dance_Dancer*> Crowd = {};
        int FinalScore = 0;
        float LostUntil = 0;  // the time until which it reads that its brush is away

        Box* Results = nullptr;  // its part of the screen after the dance
        Ref<GameObject> Page = {};
        bool HasSeenAll = false;
    };

    void PutPlayers();
    void PutCrowd();
    Task<> Load();

    bool IsReady() override { return isLoaded && Dance_Curtain::IsOpen(); }
    void Count(int number) override;
    void BeginPlay() override;
    void Play(const Brushing& brushing) override;
    void TellLostBrush(int player) override;
    void Animate(float seconds) override;
    void Announce(Direction side);
    void TakeSide(Direction side);
    void DoSuper(int player);
    void ShowAlert(const Brushing& brushing, const Dance_LogicSystem& logic) const;

    // Each side is explained once to every child, while it brushes.
    void Teach(Direction side);
    void Explain(int lesson, Direction side);
    void StepLesson(float seconds);

    void Book() override;
    void ShowResult() override;
    Task<> Cheer();
    void OpenResults();
    // Each child looks at its own pages, and whoever has seen them waits for the other.
    static Box& OpenPage(Player& player);
    void ShowStars(Player& player);
    void ShowPanel(Player& player);
    void LeavePanel(Player& player);
    void OfferRaffle();
    void Celebrate();

    Player& Of(int player) { return players[static_cast<std::size_t>(player - 1)]; }
    // From those that the first player has brushed least.
    Dance_ChoreographerScript::Ranking Ranking() const { return players.front().Logic.SortDirections(); }

    std::vector<Player> players;
    std::optional<Dance_ChoreographerScript> choreographer;
    Dance_BackGroundManager* stage = nullptr;
    Dance_GameUIManager* hud = nullptr;
    Ref<GameObject> results;
    std::shared_ptr<const SoundClip> song;
    bool isLoaded = false;
    bool isRecord = false;      // of the first player
    bool asksAboutApp = false;  // once both have seen their stars

    struct Lesson {
        int Id = 0;
        float Seconds = 0;      // that it is seen
        float GoodSeconds = 0;  // in which the child has done it
    };
    std::optional<Lesson> lesson;
    int lessonsShown = 0;
};

}  // namespace App
