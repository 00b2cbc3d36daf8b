/*
 * Checks answers against the key and scores those that are right at the first try.
 */
#include "app/session/Quiz.h"

#include <utility>

namespace App {

bool Quiz::Answer(int option) {
    // Option 1 is 'B', which is right for question 0. The quiz must not be over here.
    const bool isRight = AnswerKey[static_cast<std::size_t>(question)] == 'A' + option;
    // The exchange stands first, so that any answer uses up the first try.
    if (!std::exchange(hasErred, true) && isRight) ++score;
    return isRight;
}

void Quiz::Continue() {
    hasErred = false;
    ++question;
}

}  // namespace App
