/*
 * Moves a picture along with one finger and lets it glide home after that finger has gone; Follow
 * does both, frame by frame.
 */
#include "games/pet/HeldTool.h"

#include <algorithm>

#include "engine/core/MoveTowards.h"
#include "engine/ui/Input.h"

namespace App {

namespace {

constexpr float ReturnSpeed = 1500;  // canvas units a second

}  // namespace

HeldTool::HeldTool(Image& picture, float waitBeforeReturn)
    : picture(&picture), home(picture.GetBox().GetPosition()), wait(waitBeforeReturn) {}

Vector2 HeldTool::GetPlace() const {
    return picture->GetBox().GetPosition();
}

bool HeldTool::Follow(float seconds) {
    const auto& fingers = Input::Current().Fingers();
    // Two fingers that land together take nothing; once one holds the tool, others make no
    // difference.
    if (!finger && fingers.size() == 1) finger = fingers.front().Id;
    const auto found = finger ? std::ranges::find(fingers, *finger, &Finger::Id) : fingers.end();
    if (found == fingers.end()) {
        finger.reset();
        untilReturn -= seconds;
        if (untilReturn <= 0) GoHome(seconds);
        return false;
    }
    // Refilled in every held frame, so the wait begins when the finger leaves.
    untilReturn = wait;
    // Its place is told from the middle of the page.
    picture->GetBox().SetPosition(picture->Object().Parent()->Get<Box>()->FromScreen(found->Position));
    return true;
}

void HeldTool::GoHome(float seconds) {
    Vector2 place = GetPlace();
    MoveTowards(place, home, ReturnSpeed * seconds);
    picture->GetBox().SetPosition(place);
}

}  // namespace App
