/*
 * Turns a picture into a camera image once, at construction; each shot then returns the same
 * image.
 */
#include "sim/world/FileCamera.h"

#include "engine/graphics/Bitmap.h"
#include "engine/graphics/Pictures.h"

namespace Sim {

namespace {

constexpr Engine::Pixel Wall{0xbf, 0xd8, 0xe6, 255};

}  // namespace

FileCamera::FileCamera(const std::string& picture) {
    const Engine::Bitmap& seen = Engine::GetPicture(picture)->Picture->Pixels();
    image = {seen.Width(), seen.Height(), {}};
    for (int y = 0; y < seen.Height(); ++y) {
        for (int x = 0; x < seen.Width(); ++x) {
            // The image is opaque: a dot with alpha 127 becomes wall, one with 128 keeps its full
            // colour.
            const Engine::Pixel dot = seen.At(x, y).A < 128 ? Wall : seen.At(x, y);
            image.Dots.insert(image.Dots.end(), {dot.R, dot.G, dot.B, 255});
        }
    }
}

}  // namespace Sim
