#pragma once

#include "app/shell/GenericPopupController.h"
#include "engine/scene/SingleInstance.h"

namespace App {

// Asks whether somebody likes the app. Who does is asked for a good word in the store, who does
// not for an e-mail that says why.
class FeedBack final : public SingleInstance<FeedBack> {
public:
    void Ask();

private:
    void Feedback_Continue(PopupAnswer answer);
    void Feedback_Complete_GoToStore(PopupAnswer answer);
    void Feedback_Complete_GoToEmail(PopupAnswer answer);
};

}  // namespace App
