/*
 * Runs the quiz on one sheet that is built once and then switches between two boxes, the choice of
 * a character and the game. The Quiz member holds question and score; the buttons lead from
 * StartQuiz through CheckAnswer and Continue to the next question or to EndQuiz, whose button
 * begins anew. OnFrame draws the figure apart from that, by character, mood and time. OnCreated
 * leaves header and questions empty, so RestartQuiz has to run before the sheet is of use.
 */
#include "app/session/QuizController.h"

#include <fmt/format.h>

#include <cmath>

#include "app/shell/GlobalSoundManager.h"
#include "app/shell/PopupPanel.h"
#include "engine/ui/BackKey.h"

namespace App {

namespace {

// The index is the character's number, and the name becomes part of its picture names, as in
// "quiz/girl-chosen".
constexpr std::array Names{"girl", "boy"};
constexpr int FrameCount = 8;
// With eight frames, each mood lasts one second.
constexpr float FramesASecond = 8;

constexpr Color AnswerColor = Color::Rgb(0x8fd0ff);
constexpr Color RightColor = Palette::Leaf;
constexpr Color WrongColor = Palette::Berry;

// Where the child stands while it thinks, explains, and cheers at the end; and what it says.
constexpr Place FigureAlone = At(Anchor::Top, {0, 0}, {170, 196});
constexpr Place FigureBeside = At(Anchor::TopLeft, {50, 0}, {170, 196});
// The figure beside it ends at 50 + 170 = 220, which leaves a gap of 30.
constexpr Place CommentBeside = At(Anchor::TopLeft, {250, 0}, {540, 196});
constexpr Place FigureAtEnd = At(Anchor::Top, {0, 0}, {350, 403});
// Begins 17 below the large figure, which is 403 high.
constexpr Place CommentAtEnd = At(Anchor::Top, {0, -420}, {740, 120});

}  // namespace

// One sheet for upright and lying screens.
void QuizController::OnCreated() {
    Image& panel = PutPopupPanel(*this, {860, 1040}).Panel;
    Button& close = PutIconButton(panel, At(Anchor::TopRight, {-24, -24}, {92, 92}), GetPicture("icons/close"));
    close.Clicked.Add(this, &QuizController::Exit);
    panel.Object().Add<BackKey>().Pressed.Add(this, &QuizController::Exit);
    header = &panel.Put<Label>(At(Anchor::TopLeft, {50, -30}, {650, 150}), Wording(), Texts::Heading);
    header->FitBetween(30, Texts::Heading.Size);

    // This box and the game's fill the same area, so only one of them may be active at a time.
    choice = &panel.Put<Box>(Fill({.Bottom = 150, .Top = 190}));
    for (int i = 0; i < 2; ++i) {
        const float side = i == 0 ? -190 : 190;
        Image& card = choice->Put<Image>(At(Anchor::Top, {side, -40}, {340, 400}), Shapes::Rounded(40), Palette::Mist);
        // SelectCharacter finds this picture as the card's first child, so nothing may be put on
        // the card before it.
        card.Put<Image>(At(Anchor::Center, {0, 0}, {260, 299}), Sprite());
        characters[static_cast<std::size_t>(i)] = &card.Object().Add<Button>();
        characters[static_cast<std::size_t>(i)]->Clicked.Add(this, [this, i] { SelectCharacter(i); });
    }
    PutButton(*choice, At(Anchor::Bottom, {0, 20}, {420, 130}), Key("_Quiz_Start"))
        .Clicked.Add(this, &QuizController::StartQuiz);

    game = &panel.Put<Box>(Fill({.Bottom = 150, .Top = 190}));
    figure = &game->Put<Image>(FigureAlone);
    comment = &game->Put<Label>(CommentBeside, Wording(), Texts::Body);
    comment->FitBetween(28, Texts::Body.Size);
    for (int i = 0; i < Quiz::OptionCount; ++i) {
        // The rows begin at 210, 332 and 454, below the figure's 196; buttons 110 high leave 12
        // between them.
        const float down = 210 + 122.0f * static_cast<float>(i);
        Button& answer = PutButton(*game, At(Anchor::Top, {0, -down}, {740, 110}), Wording(), AnswerColor);
        answer.Object().Name = std::string("Answer_") + static_cast<char>('A' + i);
        answer.Caption->FitBetween(28, 44);
        answer.Clicked.Add(this, [this, i] { CheckAnswer(i); });
        answers[static_cast<std::size_t>(i)] = &answer;
    }
    next = &PutButton(*game, At(Anchor::Bottom, {0, 0}, {420, 115}), Wording(), Palette::Sun);
    next->Clicked.Add(this, &QuizController::Continue);

    progressText = &panel.Put<Label>(At(Anchor::Bottom, {0, 70}, {740, 50}), Wording(), Texts::Centered);
    progressText->FitBetween(28, Texts::Centered.Size);
    bar = &PutProgressBar(panel, At(Anchor::Bottom, {0, 34}, {640, 32}));
}

void QuizController::ShowQuiz() {
    Object().SetActive(true);
    // The pictures are loaded when the quiz is first shown, not when the sheet is created, and
    // later showings find them in place.
    if (!pictures) StartRoutine(LoadCharacters());
}

Task<> QuizController::LoadCharacters() {
    pictures = co_await LoadPictures("quiz");
}

void QuizController::Exit() {
    // Only hides the sheet: question, score and colours stay, so ShowQuiz can go on from there.
    Object().SetActive(false);
}

void QuizController::RestartQuiz() {
    // A fresh Quiz sets question, score and the mark for a first try back together.
    quiz = {};
    header->SetText(Key("_Quiz_CharacterSelect"));
    choice->Object().SetActive(true);
    game->Object().SetActive(false);
    SelectCharacter(0);
}

// Goes over both cards, so that the one chosen before loses its highlight.
void QuizController::SelectCharacter(int chosen) {
    character = chosen;
    for (std::size_t i = 0; i < characters.size(); ++i) {
        const bool isChosen = static_cast<int>(i) == chosen;
        const GameObject& card = characters[i]->Object();
        card.Get<Image>()->Tint = isChosen ? Palette::Sun : Palette::Mist;
        card.Child(0).Get<Image>()->Sprite = GetPicture(fmt::format("quiz/{}{}", Names[i], isChosen ? "-chosen" : ""));
    }
}

void QuizController::StartQuiz() {
    GlobalSoundManager::PlayButtonSound(true);
    choice->Object().SetActive(false);
    game->Object().SetActive(true);
    SetNextQuestion();
}

void QuizController::SetNextQuestion() {
    // Keys count from 0 and the shown number from 1: "_Quiz_Question_0" is headed "1.".
    const std::string key = "_Quiz_Question_" + std::to_string(quiz.GetQuestion());
    header->SetText(Wording("%1. %2").With("%1", std::to_string(quiz.GetQuestion() + 1)).With("%2", Key(key)));
    comment->SetText({});
    // EndQuiz leaves the comment large and in another place, and the button with another caption,
    // so each question sets them all back.
    comment->SetStyle(Texts::Body);
    comment->GetBox().SetPlace(CommentBeside);
    figure->GetBox().SetPlace(FigureAlone);
    next->Object().SetActive(false);
    next->Caption->SetText(Key("_Quiz_Continue"));
    for (std::size_t i = 0; i < answers.size(); ++i) {
        // The end of a round hides the answers and a right answer locks them; both must be undone
        // here.
        answers[i]->Object().SetActive(true);
        answers[i]->IsInteractable = true;
        SetColor(*answers[i], AnswerColor);
        answers[i]->Caption->SetText(Wording("%1) %2")
                                         .With("%1", std::string(1, static_cast<char>('A' + i)))
                                         .With("%2", Key(fmt::format("{}_AnswerOption_{}", key, i))));
    }
    Play(Mood::Idle);
}

void QuizController::CheckAnswer(int option) {
    const bool isRight = quiz.Answer(option);
    GlobalSoundManager::PlayButtonSound(isRight);
    Play(isRight ? Mood::Right : Mood::Wrong);
    figure->GetBox().SetPlace(FigureBeside);
    Button& chosen = *answers[static_cast<std::size_t>(option)];
    // After a wrong answer the buttons stay open and the next button stays hidden, so the child
    // has to try on.
    if (!isRight) {
        SetColor(chosen, WrongColor);
        return comment->SetText(Key("_Quiz_IncorrectAnswer"));
    }
    // Locked, so that no further answer reaches the quiz for this question. Wrong tries lose their
    // colour again, and only the right one stands out.
    for (Button* answer : answers) {
        answer->IsInteractable = false;
        SetColor(*answer, answer == &chosen ? RightColor : AnswerColor);
    }
    // The quiz still stands at the answered question, as it moves on only in Continue; the
    // explanation's key relies on that.
    comment->SetText(Wording("%1 %2")
                         .With("%1", Key("_Quiz_CorrectAnswer"))
                         .With("%2", Key(fmt::format("_Quiz_Question_{}_Explanation", quiz.GetQuestion()))));
    next->Object().SetActive(true);
}

void QuizController::Continue() {
    // After the end the same button serves to begin anew.
    if (quiz.IsOver()) return RestartQuiz();
    quiz.Continue();
    // After the last question, number 24, the quiz stands at 25 and is over, so no question may be
    // set: there are no texts or answers for it.
    quiz.IsOver() ? EndQuiz() : SetNextQuestion();
}

void QuizController::EndQuiz() {
    header->SetText(Key("_Quiz_Complete"));
    figure->GetBox().SetPlace(FigureAtEnd);
    comment->GetBox().SetPlace(CommentAtEnd);
    comment->SetStyle(Texts::Heading);
    comment->SetText(Key("_Quiz_YouScored")
                         .With("%#SCORE#%", std::to_string(quiz.GetScore()))
                         .With("%#COUNT#%", std::to_string(Quiz::QuestionCount)));
    for (Button* answer : answers) answer->Object().SetActive(false);
    next->Caption->SetText(Key("_Quiz_Restart_Prompt"));
    Play(Mood::Right);
}

// Setting the time back lets a mood start from its first frame, even when it follows itself, as
// with two wrong answers in a row.
void QuizController::Play(Mood newMood) {
    mood = newMood;
    moodTime = 0;
}

void QuizController::OnFrame() {
    constexpr std::array moods{"idle", "right", "wrong"};
    const int frame = static_cast<int>(moodTime * FramesASecond);
    // Right and wrong play once and fall back to idle, which repeats in the same way. Half a
    // second gives frame 4, a full second gives 8, for which there is no picture.
    if (frame >= FrameCount) return Play(Mood::Idle);
    figure->Sprite = GetPicture(fmt::format("quiz/{}-{}-{}", Names[static_cast<std::size_t>(character)],
                                            moods[static_cast<std::size_t>(mood)], frame));
    // Added after drawing, so that a new mood shows its frame 0 first.
    moodTime += FrameSeconds();
}

void QuizController::ShowProgress(float share, Wording timeLeft) {
    // ShowUpdateEnd hides the bar, so a further update has to bring it back.
    bar->Object().SetActive(true);
    bar->SetValue(share);
    progressText->SetText(quiz.IsOver() ? Key("_Quiz_UpdatingMessage") : std::move(timeLeft));
}

void QuizController::ShowUpdateEnd() {
    bar->Object().SetActive(false);
    progressText->SetText(Key("_Quiz_Update_Complete"));
    // A quiz still under way stays open, so the child can finish it.
    if (quiz.IsOver()) Exit();
}

}  // namespace App
