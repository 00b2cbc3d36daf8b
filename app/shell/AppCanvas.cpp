/*
 * Adds a canvas whose Cover value becomes its order among layers.
 */
#include "app/shell/AppCanvas.h"

namespace App {

Canvas& AddCanvas(GameObject& object, Cover cover) {
    Canvas& canvas = object.Add<Canvas>();
    canvas.OrderInLayer = static_cast<int>(cover);
    return canvas;
}

}  // namespace App
