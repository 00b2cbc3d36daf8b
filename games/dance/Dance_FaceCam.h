#pragma once

#include <memory>
#include <string>

#include "app/shell/Namespace.h"
#include "engine/device/FrontCamera.h"
#include "engine/graphics/Bitmap.h"
#include "engine/graphics/Sprite.h"
#include "engine/ui/Widget.h"

namespace Engine {
class Image;
class PixelPicture;
}  // namespace Engine

namespace App {

// Shows what the phone's front camera sees, as long as it is there. Where that is nothing, it says so.
class Dance_FaceCam final : public Widget {
public:
    // The present picture, square; empty before there is one.
    Bitmap SnapImage() const;
    // The middle of a picture, as large as it can be.
    static Bitmap CropSquare(const CameraImage& image);

    void OnCreated() override;
    void OnDisabled() override { camera.reset(); }
    void OnFrame() override;

private:
    std::unique_ptr<FrontCamera> camera;
    std::shared_ptr<PixelPicture> picture;
    Image* view = nullptr;
    GameObject* note = nullptr;
};

// The photos that children have for a face, a file for each by the child's name.
namespace Dance_Photos {

// Nothing for a file that is missing or damaged.
Sprite Load(const std::string& name);
void Save(const std::string& name, const Bitmap& square);
// As it is shown on a head.
Sprite Round(Bitmap square);
// Deletes all others.
void KeepOnly(const std::vector<std::string>& names);

}  // namespace Dance_Photos

}  // namespace App
