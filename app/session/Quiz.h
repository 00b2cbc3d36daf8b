#pragma once

#include <string_view>

namespace App {

// A round of the quiz about teeth. Each question is left only by its right answer; it counts when
// that was the first one.
class Quiz {
public:
    static constexpr std::string_view AnswerKey = "BACCBACBBABACCABABBCCACBA";
    static constexpr int QuestionCount = static_cast<int>(AnswerKey.size());
    static constexpr int OptionCount = 3;

    int GetQuestion() const { return question; }  // from 0
    int GetScore() const { return score; }
    bool IsOver() const { return question == QuestionCount; }

    // Whether it is the right one.
    bool Answer(int option);
    void Continue();

private:
    int question = 0;
    int score = 0;
    bool hasErred = false;
};

}  // namespace App
