#pragma once

#include <functional>
#include <optional>

#include "app/shell/Namespace.h"
#include "engine/graphics/Sprite.h"
#include "engine/scene/Receiver.h"
#include "engine/ui/Widget.h"
#include "engine/ui/Wording.h"

namespace App {

// How somebody has left a popup.
enum class PopupAnswer { Exit = -1, Cancel = 0, Confirm = 1 };

// What a popup says.
struct PopupMessage {
    Wording Text;
    Wording Header = {};
    Sprite Picture = {};
    Wording ConfirmLabel = {};  // without one, there is no such button
    Wording CancelLabel = {};
    // Confirming destroys something: it is red, and stands where nobody taps without reading.
    bool IsDeletion = false;
    // It closes by itself once that holds.
    std::function<bool()> IsSolved = {};
};

// A message or a question over a page. One with two buttons asks until it is answered; any other
// can be left by a tap, too.
//
//     popup.Show({.Text = Key("_ICR"), .ConfirmLabel = Key("_GenericText_OK")},
//                Receiver(this, &Page::OnAnswer));
//
// It closes after the answer, unless whoever hears that puts another message into it.
class GenericPopupController final : public Widget {
public:
    void Show(PopupMessage message, Receiver<PopupAnswer> answered = {});
    // Without an answer.
    void Hide();
    bool IsShown() const { return bool(sheet); }

    void OnCreated() override;
    void OnFrame() override;

private:
    void Build();
    void Exit();
    void Answer(PopupAnswer answer);

    PopupMessage message;
    Receiver<PopupAnswer> receiver;
    Ref<GameObject> sheet;
    Vector2 builtFor;  // the page's size
    int showCount = 0;
};

}  // namespace App
