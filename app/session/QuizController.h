#pragma once

#include <array>
#include <string>

#include "app/session/Quiz.h"
#include "app/shell/Namespace.h"
#include "engine/graphics/Pictures.h"
#include "engine/ui/Look.h"

namespace App {

// Questions about teeth, for children who wait for their brush's update. Its own progress line says
// how that goes.
class QuizController final : public Widget {
public:
    void RestartQuiz();  // from the choice of a character
    void ShowQuiz();     // goes on where it was left
    void Exit();

    void ShowProgress(float share, Wording timeLeft);
    void ShowUpdateEnd();  // a quiz that is over closes itself

    void OnCreated() override;
    void OnFrame() override;

private:
    enum class Mood { Idle, Right, Wrong };

    void SelectCharacter(int character);
    void StartQuiz();
    void SetNextQuestion();
    void CheckAnswer(int option);
    void Continue();
    void EndQuiz();
    void Play(Mood next);
    Task<> LoadCharacters();

    Quiz quiz;
    int character = 0;
    Mood mood = Mood::Idle;
    float moodTime = 0;
    PictureGroup pictures;

    Label* header = nullptr;
    Box* choice = nullptr;
    std::array<Button*, 2> characters{};
    Box* game = nullptr;
    Image* figure = nullptr;
    Label* comment = nullptr;
    std::array<Button*, Quiz::OptionCount> answers{};
    Button* next = nullptr;
    Label* progressText = nullptr;
    Slider* bar = nullptr;
};

}  // namespace App
