/*
 * Shows the live front camera as a mirrored square and turns stored photos into round faces.
 * OnFrame crops each camera image it gets into one picture, which the view's sprite shares and
 * SnapImage reads. Photos lie on disk as square PNG files; Load rounds them after decoding, so the
 * file itself never carries the circle or its outline.
 */
#include "games/dance/Dance_FaceCam.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "app/shell/Services.h"
#include "engine/device/Phone.h"
#include "engine/graphics/Picture.h"
#include "engine/storage/DataFolder.h"
#include "engine/ui/Look.h"

namespace App {

namespace {

constexpr float Outline = 0.06f;  // of the radius
constexpr std::string_view Folder = "GlimmoraDance/ProfileImages";

std::string FileOf(const std::string& name) {
    // A slash would be read as a folder, so "A/B" is filed as ProfileImage_A-B.png. KeepOnly
    // compares by this same rule.
    std::string file = fmt::format("ProfileImage_{}.png", name);
    std::ranges::replace(file, '/', '-');
    return file;
}

std::string PathOf(const std::string& name) {
    return fmt::format("{}/{}", Folder, FileOf(name));
}

}  // namespace

void Dance_FaceCam::OnCreated() {
    Put<Image>(Fill(), Shapes::Rounded(40), Palette::Ink);
    note = &Put<Label>(Fill(40), Key("_NOCAMERA"), Texts::Centered, Palette::Paper).Object();
    view = &Put<Image>(Fill(14));
    view->KeepsAspect = true;
    view->Object().SetActive(false);
    // As in a mirror.
    view->Object().Transform.Scale.X = -1;
    camera = Services::Current().Phone.OpenFrontCamera();
}

void Dance_FaceCam::OnFrame() {
    if (camera == nullptr) return;
    const std::optional<CameraImage> image = camera->TakeImage();
    if (!image) return;
    Bitmap square = CropSquare(*image);
    if (picture == nullptr) {
        // The sprite keeps this picture, so later images need only replace its pixels through
        // Change.
        picture = std::make_shared<PixelPicture>(std::move(square));
        view->Sprite = Sprite(picture);
        view->Object().SetActive(true);
        note->SetActive(false);
    } else {
        picture->Change() = std::move(square);
    }
}

Bitmap Dance_FaceCam::SnapImage() const {
    return picture != nullptr ? picture->Pixels() : Bitmap();
}

Bitmap Dance_FaceCam::CropSquare(const CameraImage& image) {
    const int side = std::min(image.Width, image.Height);
    // An image of 640 by 480 gives side 480, left 80 and low 0. Rows must follow each other
    // without padding, four bytes to a dot.
    const int left = (image.Width - side) / 2;
    const int low = (image.Height - side) / 2;
    Bitmap square(side, side);
    for (int y = 0; y < side; ++y) {
        const std::uint8_t* dot = &image.Dots[(static_cast<std::size_t>(low + y) * image.Width + left) * 4];
        for (int x = 0; x < side; ++x, dot += 4) square.At(x, y) = {dot[0], dot[1], dot[2], 255};
    }
    return square;
}

Sprite Dance_Photos::Load(const std::string& name) {
    const DataFolder& data = Services::Current().Data;
    if (!data.Exists(PathOf(name))) return {};
    std::optional<Bitmap> photo = DecodePng(data.Read(PathOf(name)));
    // Round measures both directions by the width, so a photo that is not square counts as none.
    return photo && photo->Width() == photo->Height() ? Round(std::move(*photo)) : Sprite();
}

void Dance_Photos::Save(const std::string& name, const Bitmap& square) {
    Services::Current().Data.Write(PathOf(name), EncodePng(square));
}

// With the dark outline that everything drawn has.
Sprite Dance_Photos::Round(Bitmap square) {
    const float radius = static_cast<float>(square.Width()) / 2;
    for (int y = 0; y < square.Height(); ++y) {
        for (int x = 0; x < square.Width(); ++x) {
            const float way = std::hypot(static_cast<float>(x) + 0.5f - radius, static_cast<float>(y) + 0.5f - radius);
            Pixel& dot = square.At(x, y);
            if (way > radius * (1 - Outline)) dot = Pixel::From(Palette::Ink);
            // With radius 50, ink begins beyond 47 and the edge fades from 49 to 50: a dot at 49.5
            // gets alpha 127. This comes after the ink, or the ink's own alpha would replace the
            // fade.
            dot.A = static_cast<std::uint8_t>(255 * std::clamp(radius - way, 0.0f, 1.0f));
        }
    }
    return Sprite(std::make_shared<PixelPicture>(std::move(square)));
}

void Dance_Photos::KeepOnly(const std::vector<std::string>& names) {
    DataFolder& data = Services::Current().Data;
    for (const std::string& file : data.List(Folder)) {
        if (std::ranges::find(names, file, FileOf) == names.end()) data.Delete(fmt::format("{}/{}", Folder, file));
    }
}

}  // namespace App
