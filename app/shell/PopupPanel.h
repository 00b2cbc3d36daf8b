#pragma once

#include "app/shell/Namespace.h"
#include "engine/ui/Look.h"

namespace App {

// A panel in the middle of a page that is darkened and rests meanwhile. It comes with a little
// spring whenever it is shown.
//
//     const PopupPanel popup = PutPopupPanel(page, {820, 600});
//     PutButton(popup.Panel, At(Anchor::Bottom, {0, 50}, {400, 120}), Key("_GenericPopup_Confirm"));
//     popup.Ground.Object().Destroy();
struct PopupPanel {
    Image& Ground;
    Image& Panel;
};

PopupPanel PutPopupPanel(Ground page, Vector2 size);

// As wide as popups are on that page.
float PopupWidth(const Box& page);

}  // namespace App
