/*
 * Puts a button with a sign on it that shows whether sound is allowed; a click toggles the setting
 * and then reads it again for the sign.
 */
#include "app/shell/SoundButton.h"

#include "app/shell/GlobalSoundManager.h"
#include "engine/graphics/Pictures.h"

namespace App {

Button& PutSoundButton(Ground ground, const Place& at) {
    Button& button = PutIconButton(ground, at, Sprite());
    button.Object().Name = "Sound";
    Image& sign = button.Put<Image>(Fill(button.GetBox().GetSize().Y * 0.2f));
    sign.CatchesTouches = false;
    const auto show = [&sign] {
        sign.Sprite = GetPicture(GlobalSoundManager::GetAllowSound() ? "icons/sound-on" : "icons/sound-off");
    };
    show();
    // show is copied into the handler, as the local one is gone after the return.
    button.Clicked.Add(&sign, [show] {
        GlobalSoundManager::ToggleSound();
        show();
    });
    return button;
}

}  // namespace App
