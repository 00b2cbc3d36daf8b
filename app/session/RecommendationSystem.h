#pragma once

#include <array>
#include <string>

#include "app/session/GameAdvice.h"
#include "app/shell/AppStartHook.h"
#include "engine/core/Event.h"
#include "engine/scene/SingleInstance.h"
#include "engine/ui/Look.h"

namespace Engine {
class Group;
}

namespace App {

// Asks a child how it liked its first game, and tells it what to try next.
class RecommendationSystem final : public SingleInstance<RecommendationSystem> {
public:
    void ShowRecommendation(const std::array<float, SideCount>& secondsBrushed, AppState played, std::string child,
                            int age);
    static bool IsOpen();
    void Exit();  // without an answer
    // The child has answered or left, and goes on from where it was asked.
    Event<> Answered;

private:
    enum class Rating { Easy, Ok, Hard, None };

    void OnFirstCreated() override;
    void PutFeedbackPanel(Ground page);
    void PutAdvicePanel(Ground page);
    void ChangeSelection(Rating rating);
    void FeedbackResponse();
    void ShowMiniGameRecommendation(DifficultyLevel wanted);
    void RecommendOneOf(const GameAdvice& target, Wording reason);
    void Recommend(AppState game, Wording reason);
    void LogRecommendation(std::string recommended) const;
    void ContinueToRecommendedGame();

    // Of the game just played, and of who played it.
    AppState played = AppState::Login;
    std::array<float, SideCount> secondsBrushed{};
    std::string profile;
    int age = 0;

    Rating selection = Rating::None;
    AppState recommended = AppState::MainMenu;

    Box* page = nullptr;
    Image* feedback = nullptr;
    Label* question = nullptr;
    Box* faces = nullptr;
    std::array<Image*, 3> buttons{};
    Group* submitLook = nullptr;
    Image* advice = nullptr;
    Label* reasonText = nullptr;
    Image* gamePicture = nullptr;
};

}  // namespace App
